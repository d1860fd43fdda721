/*
 * Plays the server of a SignalR hub on the loopback address, in one class without threads or
 * locks. Pump accepts new sockets and reads from those it has: Open answers the WebSocket upgrade,
 * Frame cuts frames out of the bytes, and Take joins their text into records and passes the calls
 * on to messages and received. Send goes the other way, through Write, which frames the text, and
 * Put, which pushes it out. Nothing arrives unless the test lets the loop run.
 */
#pragma once
// The server's end of a hub, for tests that decide what it answers. It works once a frame, in the test's own thread.
#include <netinet/in.h>
#include <openssl/sha.h>
#include <sys/socket.h>
#include <unistd.h>

#include <nlohmann/json.hpp>

#include "client.hpp"
#include "engine/base64.hpp"
#include "model/codec.hpp"

class SmallHub {
 public:
  // May be left empty. text is the call's first argument, or an empty string when it has none.
  std::function<void(const std::string& message, const std::string& text)> received;
  std::vector<std::string> messages;  // the names of all that came
  std::string address;

  SmallHub() {
    listener_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
    // The port is left at 0, so the kernel picks a free one, and getsockname reads it back for
    // address.
    sockaddr_in at{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof at;
    bind(listener_, reinterpret_cast<sockaddr*>(&at), size);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&at), &size);
    listen(listener_, 8);
    address = fmt::format("ws://127.0.0.1:{}/Hub", ntohs(at.sin_port));
    // The callback stays with the loop and may outlive the hub. here_ dies with the hub, and the
    // expired weak pointer then keeps Pump from running on a dead this.
    Loop::Add(Loop::Phase::Messages, [this, here = std::weak_ptr(here_)] { if (!here.expired()) Pump(); });
  }
  ~SmallHub() { Drop(); close(listener_); }

  void Drop() {  // every connection, without a word
    for (auto& client : clients_) close(client.socket);
    clients_.clear();
  }
  bool Connected() const { return !clients_.empty(); }

  // To everybody
  void Send(const std::string& message, Errors code, const Record* packet = nullptr) {
    Json arguments{int(code)};
    if (packet) arguments.push_back(ToBase64(Encode(packet)));
    for (auto& client : clients_) Write(client, Json{{"type", 1}, {"target", message}, {"arguments", arguments}}.dump() + '\x1e');
  }

 private:
  // bytes holds raw input not yet cut into frames, text the unpacked text not yet ended by a
  // separator. open follows the WebSocket handshake, greeted the hub's own. A socket of -1 waits
  // for Pump to erase it.
  struct Client { int socket = -1; std::string bytes, text; bool open = false, greeted = false; };

  static void Write(Client& client, const std::string& text, char kind = '\x81') {
    std::string head{kind};
    if (text.size() < 126) head += char(text.size());
    else {
      // Lengths from 126 on go into 2 or 8 further bytes, highest first: 300 is sent as 126, 1,
      // 44.
      int bytes = text.size() < 65536 ? 2 : 8;
      head += char(bytes == 2 ? 126 : 127);
      for (int i = bytes; i-- > 0;) head += char(text.size() >> 8 * i);
    }
    Put(client, head + text);
  }
  static void Put(Client& client, std::string_view bytes) {
    while (!bytes.empty()) {
      auto sent = send(client.socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
      if (sent > 0) bytes.remove_prefix(std::size_t(sent));
      else if (errno != EAGAIN) return;
    }
  }

  void Pump() {
    for (int client; (client = accept4(listener_, nullptr, nullptr, SOCK_NONBLOCK)) >= 0;) clients_.push_back({client});
    for (std::size_t i = 0; i < clients_.size(); ++i) Read(i);
    // Closed clients go only after the reading, so that the indices of the others don't shift
    // during the loop.
    std::erase_if(clients_, [](auto& client) { return client.socket < 0; });
  }
  void Read(std::size_t at) {
    char part[65536];
    for (ssize_t size; (size = recv(clients_[at].socket, part, sizeof part, 0)) >= 0;) {
      if (size == 0) return Close(clients_[at]);
      clients_[at].bytes.append(part, std::size_t(size));
    }
    if (!clients_[at].open && !Open(clients_[at])) return;
    // received may call Drop, which empties clients_, so the index is checked again before each
    // frame.
    while (at < clients_.size() && Frame(clients_[at])) {}
  }
  static void Close(Client& client) { close(std::exchange(client.socket, -1)); }

  static bool Open(Client& client) {
    if (client.bytes.find("\r\n\r\n") == std::string::npos) return false;
    auto from = client.bytes.find("Sec-WebSocket-Key: ") + 19;
    auto key = client.bytes.substr(from, client.bytes.find('\r', from) - from) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    std::string digest(20, '\0');
    SHA1(reinterpret_cast<const unsigned char*>(key.data()), key.size(), reinterpret_cast<unsigned char*>(digest.data()));
    Put(client, "HTTP/1.1 101 X\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: " + ToBase64(digest) + "\r\n\r\n");
    client.bytes.clear();
    return client.open = true;
  }

  bool Frame(Client& client) {
    auto& bytes = client.bytes;
    auto byte = [&](std::size_t i) { return std::size_t(std::uint8_t(bytes[i])); };
    // A client's frames are masked, so the smallest has 2 bytes of head and 4 of mask. An
    // unfinished frame stays in bytes for a later turn.
    if (client.socket < 0 || bytes.size() < 6) return false;
    std::size_t head = 2, size = byte(1) & 127;
    if (int more = size == 126 ? 2 : size == 127 ? 8 : 0) {
      if (bytes.size() < std::size_t(6 + more)) return false;
      for (size = 0; head < std::size_t(2 + more); ++head) size = size << 8 | byte(head);
    }
    if (bytes.size() < head + 4 + size) return false;
    std::string text = bytes.substr(head + 4, size);
    for (std::size_t i = 0; i < size; ++i) text[i] = char(text[i] ^ bytes[head + i % 4]);
    auto kind = byte(0) & 15;
    bytes.erase(0, head + 4 + size);
    if (kind == 8) return Close(client), false;
    // Kinds 0 to 2 carry data, while pings and pongs are dropped. The final flag isn't needed,
    // because Take finds the ends of records by their separator.
    if (kind < 3) Take(client, text);
    return true;
  }

  void Take(Client& client, const std::string& text) {
    client.text += text;
    std::vector<std::string> records;
    for (std::size_t end; (end = client.text.find('\x1e')) != std::string::npos; client.text.erase(0, end + 1))
      records.push_back(client.text.substr(0, end));
    for (auto& record : records) {
      // The first record is the hub's handshake, answered with an empty object whatever it holds.
      if (!std::exchange(client.greeted, true)) { Write(client, "{}\x1e"); continue; }
      auto json = ReadJson(record);
      if (json.value("type", 0) != 1) continue;
      auto& arguments = json.at("arguments");
      messages.push_back(json.at("target"));
      if (received) received(messages.back(), arguments.empty() ? "" : arguments[0].get<std::string>());
    }
  }

  int listener_;
  std::shared_ptr<int> here_ = std::make_shared<int>();
  std::vector<Client> clients_;
};
