/*
 * Speaks the SignalR JSON protocol over WebSockets. Open ties a socket to a Caller, Take gathers
 * what arrives into whole records, and Handle answers the handshake, pings and calls, passing
 * calls on to Received and Result. What goes out passes through Write, which may split or delay
 * it. Poll has to be called again and again, as it alone sends delayed parts and regular pings.
 */
#include "hub_server.hpp"

#include <nlohmann/json.hpp>

#include "engine/base64.hpp"
#include "model/codec.hpp"

namespace sample {
namespace {
constexpr char End = '\x1e';  // ends every record
constexpr double PingEvery = 15;
const std::string Ping = "{\"type\":6}\x1e";
// In bytes: 4 << 20 is 4194304, or 4 MiB.
constexpr std::size_t MostUnread = 4 << 20;  // of a record whose end hasn't come
}  // namespace

void HubServer::Caller::Send(const std::string& message, Errors error, const ::Record* packet) {
  auto content = packet ? ",\"" + ToBase64(Encode(packet)) + "\"" : "";
  // Written without escaping, so the message name must need none; base64 never does.
  Write(fmt::format(R"({{"type":1,"target":"{}","arguments":[{}{}]}}{})", message, int(error), content, End));
}
void HubServer::Caller::Notice(const std::string& message) {
  Write(Json{{"type", 1}, {"target", message}, {"arguments", Json::array()}});
}
void HubServer::Caller::Write(const Json& record) { Write(record.dump() + End); }
void HubServer::Caller::Write(std::string text) {
  for (std::size_t from = 0; from < text.size();) {
    // With frameBytes at 10, a text of 25 bytes goes out as 10, 10 and 5. It must be above 0, or
    // the loop wouldn't advance.
    auto part = text.substr(from, hub_->frameBytes);
    from += part.size();
    if (hub_->delay > 0) hub_->later_.push_back({Clock::Real() + hub_->delay, socket_, std::move(part)});
    else socket_->Send(std::move(part));
  }
}

WebAnswer HubServer::Negotiate() {
  auto id = Random::NewGuid();
  return {.body = Json{{"negotiateVersion", 1}, {"connectionId", id}, {"connectionToken", id},
                       {"availableTransports", {{{"transport", "WebSockets"}, {"transferFormats", {"Text"}}}}}}.dump()};
}

void HubServer::Open(std::shared_ptr<WebSocket> socket, std::int64_t account) {
  auto caller = std::make_shared<Caller>();
  caller->account = account;
  caller->hub_ = this;
  caller->socket_ = socket;
  callers_.push_back(caller);
  // The callbacks hold a plain pointer, as a shared one would make socket and caller keep each
  // other alive.
  socket->received = [this, caller = caller.get()](std::string_view part) { Take(*caller, part); };
  socket->closed = [this, caller = caller.get()] {
    std::erase_if(callers_, [=](auto& one) { return one.get() == caller; });
  };
}

void HubServer::Take(Caller& caller, std::string_view part) {
  auto& unread = caller.unread_;
  // Earlier bytes are known to hold no End, so the search begins at the new ones. With 5 bytes
  // unread and 3 arriving, an End at index 6 completes a record of 6 bytes and leaves 1.
  auto searched = unread.size();
  unread += part;
  std::size_t start = 0;
  for (auto end = unread.find(End, searched); end != unread.npos; end = unread.find(End, start)) {
    // Broken JSON doesn't throw here but gives a discarded value, on which Handle's first access
    // throws.
    auto record = Json::parse(std::string_view(unread).substr(start, end - start), nullptr, false);
    start = end + 1;
    if (!Guarded("hub record", [&] { Handle(caller, record); })) return caller.Cut();  // this is no client
  }
  unread.erase(0, start);
  if (unread.size() > MostUnread) caller.Cut();
}

void HubServer::Handle(Caller& caller, const Json& record) {
  // The first record is the handshake, and an empty object accepts it.
  if (!std::exchange(caller.welcome_, true)) {
    caller.Write(record.value("protocol", "") == "json" ? Json::object() : Json{{"error", "only json is spoken here"}});
    return;
  }
  if (record.at("type") == 7) return caller.socket_->Close();
  if (record.at("type") == 6) return caller.Write(Ping);  // a client whose time runs fast still hears of us in time
  if (record.at("type") != 1) return;
  auto& arguments = record.at("arguments");
  auto packet = arguments.empty() ? "" : arguments[0].get<std::string>();
  // Starts out as a failure; the error gives way to a result only once both Received and Result
  // have gone through.
  Json answer{{"type", 3}, {"invocationId", record.value("invocationId", "")}, {"error", "the call failed"}};
  Guarded("call of " + record.at("target").get<std::string>(), [&] {
    Received(caller, record["target"], packet);
    auto result = Json::parse(Result(record["target"], packet));
    answer.erase("error");
    answer["result"] = std::move(result);
  });
  // Without an invocationId the client waits for no completion.
  if (record.contains("invocationId")) caller.Write(answer);
}

void HubServer::Poll() {
  auto now = Clock::Real();
  // The list is emptied first, so parts not yet due can be put back in their old order. Those of a
  // socket that is gone are dropped.
  for (auto& one : std::exchange(later_, {})) {
    if (one.at > now) later_.push_back(std::move(one));
    else if (auto socket = one.socket.lock()) socket->Send(std::move(one.text));
  }
  if (now - pinged_ < PingEvery) return;
  pinged_ = now;
  for (auto& caller : callers_) if (caller->welcome_) caller->Write(Ping);
}

}  // namespace sample
