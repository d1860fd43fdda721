/*
 * Serves HTTP and WebSockets with coroutines on one io_context, which moves only while the owner
 * calls Poll or Wait. Accept starts a Serve for each connection, and Serve answers requests in
 * turn until the connection ends or a request asks for an upgrade. Then Talk takes over the
 * socket, hands it to the owner through opened and passes messages on until reading fails. The
 * callbacks run inside Poll or Wait, so a slow one holds up all connections.
 */
#include "web_server.hpp"

#include <utility>

// Clang has these, but Boost 1.74 looks for them in another place.
#define BOOST_ASIO_HAS_CO_AWAIT 1
#define BOOST_ASIO_HAS_STD_COROUTINE 1
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>

#include "engine/log.hpp"

namespace sample {
namespace {

namespace net = boost::asio;
namespace http = boost::beast::http;
namespace websocket = boost::beast::websocket;
using net::ip::tcp;
using net::use_awaitable;
using boost::system::error_code;
using Request = http::request<http::string_body>;

constexpr std::size_t MostBytes = 16 << 20, MostOfMessage = 4 << 20;  // of one request, and of a socket's message
constexpr std::size_t MostWaiting = 64 << 20;  // that a socket's other side hasn't read yet
constexpr auto RestWhenFull = std::chrono::milliseconds(100);

// "a%20b" becomes "a b". A percent sign without a hex number behind it stays as it is, and so does
// a plus sign.
std::string Decoded(std::string_view text) {
  std::string out;
  for (std::size_t i = 0; i < text.size(); ++i) {
    unsigned code;
    if (text[i] == '%' && std::sscanf(std::string(text.substr(i + 1, 2)).c_str(), "%2x", &code) == 1)
      out += char(code), i += 2;
    else out += text[i];
  }
  return out;
}

// The query stays encoded here: decoded now, an escaped & inside a value would look like the end
// of that value.
WebCall CallOf(const Request& request) {
  std::string_view target(request.target().data(), request.target().size());
  auto query = std::min(target.find('?'), target.size());
  return {std::string(request.method_string()), Decoded(target.substr(0, query)),
          std::string(target.substr(std::min(query + 1, target.size()))), request.body()};
}

}  // namespace

std::string WebCall::Value(std::string_view name) const {
  for (std::string_view rest = query; !rest.empty();) {
    auto one = rest.substr(0, rest.find('&'));
    rest.remove_prefix(std::min(one.size() + 1, rest.size()));
    // In "q=a%26b&tl=fr", "q" gives "a&b". The check for = keeps "t" from matching "tl", and of
    // two equal names the first counts.
    if (one.starts_with(name) && one.substr(name.size()).starts_with('=')) return Decoded(one.substr(name.size() + 1));
  }
  return {};
}

namespace {

struct Socket final : WebSocket, std::enable_shared_from_this<Socket> {
  websocket::stream<tcp::socket> stream;
  // The front message stays in place until its write is over, because the write only refers to its
  // bytes.
  std::deque<std::string> outgoing;
  std::size_t waiting = 0;                       // bytes of what goes out
  // A stream takes one write at a time; while writing is set, Send only queues and Close only
  // leaves its wish.
  bool writing = false, closing = false;

  explicit Socket(tcp::socket socket) : stream(std::move(socket)) {}

  void Send(std::string message) override {
    waiting += message.size();
    // The new message counts too. Past the limit it is dropped and the connection is cut, so a
    // reader that stalls can't fill the memory.
    if (waiting > MostWaiting) return Cut();
    outgoing.push_back(std::move(message));
    if (!writing) WriteNext();
  }
  void Close() override {
    closing = true;
    if (!writing) WriteNext();
  }
  // No closing handshake: the read that waits in Talk fails, and from there closed is called.
  void Cut() override {
    error_code ignored;
    stream.next_layer().close(ignored);
  }
  void WriteNext() {
    writing = !outgoing.empty();
    if (writing)
      stream.async_write(net::buffer(outgoing.front()), [self = shared_from_this()](error_code failure, std::size_t) {
        if (failure) return;
        self->waiting -= self->outgoing.front().size();
        self->outgoing.pop_front();
        self->WriteNext();
      });
    else if (closing) stream.async_close(websocket::close_code::normal, [self = shared_from_this()](error_code) {});
  }
};

}  // namespace

struct WebServer::Parts {
  WebServer* owner;
  net::io_context io;
  tcp::acceptor acceptor{io};

  template <class Work>
  void Spawn(Work work) {
    net::co_spawn(io, std::move(work), [](std::exception_ptr) {});  // the other side went, or sent nonsense
  }

  net::awaitable<void> Accept() {
    for (;;) {
      // Taken as a code, a failed accept doesn't throw and so doesn't end the loop.
      error_code failure;
      auto socket = co_await acceptor.async_accept(net::redirect_error(use_awaitable, failure));
      if (!failure) Spawn(Serve(std::move(socket)));
      else co_await net::steady_timer(io, RestWhenFull).async_wait(use_awaitable);  // until somebody has gone
    }
  }
  net::awaitable<void> Serve(tcp::socket socket) {
    socket.set_option(tcp::no_delay(true));
    // Kept across requests, since a read may already have fetched the beginning of the next one.
    for (boost::beast::flat_buffer buffer;;) {
      http::request_parser<http::string_body> parser;
      parser.body_limit(MostBytes);
      co_await http::async_read(socket, buffer, parser, use_awaitable);
      auto request = parser.release();
      if (websocket::is_upgrade(request)) {
        co_await Talk(std::make_shared<Socket>(std::move(socket)), std::move(request));
        co_return;
      }
      // Stays at 500 unless the callback returns an answer.
      WebAnswer answer{.status = 500};
      engine::Guarded("web request", [&] { answer = owner->answer(CallOf(request)); });
      http::response<http::string_body> response(
          http::status(answer.status), request.version(), std::move(answer.body));
      response.set(http::field::content_type, answer.type);
      response.keep_alive(request.keep_alive());
      // HEAD gets the length that the body would have, but not the body.
      if (request.method() == http::verb::head)
        response.content_length(response.body().size()), response.body().clear();
      else response.prepare_payload();
      co_await http::async_write(socket, response, use_awaitable);
      if (!response.keep_alive()) co_return;
    }
  }
  net::awaitable<void> Talk(std::shared_ptr<Socket> socket, Request request) {
    socket->stream.read_message_max(MostOfMessage);
    co_await socket->stream.async_accept(request, use_awaitable);
    // Comes before the first read, so that the owner can set received in time for the first
    // message.
    owner->opened(socket, CallOf(request));
    try {
      for (boost::beast::flat_buffer buffer;; buffer.clear()) {
        co_await socket->stream.async_read(buffer, use_awaitable);
        engine::Guarded("web message", [&] {
          socket->received({static_cast<const char*>(buffer.data().data()), buffer.size()});
        });
      }
    } catch (const boost::system::system_error&) {}
    // A callback that captured the socket would keep it alive for good, so both are let go. closed
    // is taken out before it is called and thus can't run twice.
    socket->received = {};
    if (auto closed = std::exchange(socket->closed, {})) closed();
  }
};

WebServer::WebServer(int port, bool orAnother) : parts_(std::make_unique<Parts>()) {
  parts_->owner = this;
  auto listen = [this](int number) {
    tcp::endpoint here(net::ip::address_v4::loopback(), std::uint16_t(number));
    parts_->acceptor = tcp::acceptor(parts_->io, here);
  };
  try {
    listen(port);
  } catch (const boost::system::system_error&) {
    if (!orAnother) throw;
    // Port 0 lets the system choose; Port() tells which one it became.
    listen(0);
  }
  parts_->Spawn(parts_->Accept());
}
// Stands here because unique_ptr needs the complete Parts to delete it.
WebServer::~WebServer() = default;

int WebServer::Port() const { return parts_->acceptor.local_endpoint().port(); }
void WebServer::Poll() {
  // An io_context that ran out of work stays stopped, and poll would do nothing without the
  // restart.
  parts_->io.restart();
  parts_->io.poll();
}
void WebServer::Wait(double seconds) {
  parts_->io.restart();
  // Returns after one handler at most, or when the time is over: 0.05 seconds become 50000
  // microseconds.
  parts_->io.run_one_for(std::chrono::microseconds(std::int64_t(seconds * 1e6)));
}

}  // namespace sample
