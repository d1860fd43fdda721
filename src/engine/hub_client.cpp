/*
 * Keeps one hub connection going over a succession of sockets: the Link stays, while each attempt
 * gets a fresh Line that is dropped when it ends. Connect starts Negotiate, which hands over to
 * Talk; Talk passes bytes to Received, which cuts them into records for Take. Socket work runs
 * inside EachFrame, which polls, then checks the time limits in Watch, then calls the owner's
 * events and handlers in Deliver. Work that has waited compares its line with the link's current
 * one, so that a line given up can't change the state of its successor.
 */
#include "engine/hub_client.hpp"

// Clang has these, but Boost 1.74 looks for them in another place.
#define BOOST_ASIO_HAS_CO_AWAIT 1
#define BOOST_ASIO_HAS_STD_COROUTINE 1
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "engine/fields.hpp"
#include "engine/http.hpp"
#include "engine/loop.hpp"
#include "engine/time.hpp"

namespace engine {
namespace {

namespace net = boost::asio;
namespace websocket = boost::beast::websocket;
using net::ip::tcp;
using net::use_awaitable;
using boost::system::error_code;
using Json = nlohmann::json;

constexpr char End = '\x1e';                       // ends every record
// In seconds. ConnectWithin limits each negotiate request and also the whole way from a new Line
// to the hub's welcome.
constexpr double PingEvery = 15, ConnectWithin = 30, CloseWithin = 5;
constexpr std::size_t MostBytes = 64 << 20, MostAtOnce = 1 << 16;  // of one record, and received in one go
constexpr int MostRedirects = 10;
// Without this limit a hub that sends faster than it is read would hold up the frame; what is left
// waits for the next one.
constexpr auto FrameShare = std::chrono::milliseconds(10);  // of receiving, while a hub keeps talking

net::io_context& Io() {
  static auto& io = *new net::io_context;          // outlives every connection that is still open at exit
  return io;
}

struct Address {
  bool secure;
  std::string host, port, target;

  explicit Address(std::string_view text) {        // begins with ws:// or wss://
    secure = text.starts_with("wss");
    text.remove_prefix(text.find("//") + 2);
    auto place = text.substr(0, text.find_first_of("/?"));
    target = text.substr(place.size());
    if (!target.starts_with('/')) target = "/" + target;
    auto colon = place.rfind(':');
    if (colon != place.npos && place.find(']', colon) != place.npos) colon = place.npos;  // inside [::1]
    host = place.substr(0, colon);
    port = colon == place.npos ? secure ? "443" : "80" : place.substr(colon + 1);
  }
};

// Turns "a+b=" into "a%2Bb%3D", as a bare + or = could be misread in a query. The characters are
// unsigned because isalnum is undefined for negative values.
std::string UrlEncoded(std::string_view text) {
  std::string out;
  for (unsigned char c : text)
    std::isalnum(c) || c == '-' || c == '_' || c == '.' ? out += char(c) : out += fmt::format("%{:02X}", c);
  return out;
}

// A socket with TLS or without: one type, so that all above it is compiled once.
class Wire {
 public:
  using executor_type = tcp::socket::executor_type;
  Wire() : socket_(Io()) {}
  executor_type get_executor() { return socket_.get_executor(); }

  net::awaitable<void> Open(const Address& to) {
    // The TLS stream refers to the socket, so it goes before the socket is closed and opened anew.
    tls_.reset();
    socket_.close();
    co_await Connect(to);
    // Cut may come during the name lookup, which closing the socket doesn't stop; Connect then
    // returns without a connection, and nothing below may run on it.
    if (cut_) throw boost::system::system_error(net::error::operation_aborted);
    socket_.set_option(tcp::no_delay(true));
    if (!to.secure) co_return;
    // Built at the first TLS connection and then shared, so the system's certificates are loaded
    // once.
    static net::ssl::context trusted = [] {
      net::ssl::context context(net::ssl::context::tls_client);
      context.set_default_verify_paths();
      context.set_verify_mode(net::ssl::verify_peer);
      return context;
    }();
    tls_.emplace(socket_, trusted);
    // Verifying the chain alone would accept a valid certificate issued for some other host.
    tls_->set_verify_callback(net::ssl::host_name_verification(to.host));
    // Servers with several names on one address choose their certificate by this name.
    SSL_set_tlsext_host_name(tls_->native_handle(), to.host.c_str());
    co_await tls_->async_handshake(net::ssl::stream_base::client, use_awaitable);
  }
  // Closing makes pending reads and writes fail, which ends Talk. The flag covers the moments when
  // no socket operation is pending, and it is never reset.
  void Cut() {
    cut_ = true;
    error_code ignored;
    socket_.close(ignored);
  }

  template <class Buffers, class Token>
  auto async_read_some(const Buffers& buffers, Token&& token) {
    // The choice between TLS and plain socket is made when the operation starts; the handler goes
    // on unchanged, so coroutines and callbacks both work.
    return net::async_initiate<Token, void(error_code, std::size_t)>(
        [this](auto handler, const Buffers& to) {
          tls_ ? tls_->async_read_some(to, std::move(handler)) : socket_.async_read_some(to, std::move(handler));
        }, token, buffers);
  }
  template <class Buffers, class Token>
  auto async_write_some(const Buffers& buffers, Token&& token) {
    return net::async_initiate<Token, void(error_code, std::size_t)>(
        [this](auto handler, const Buffers& from) {
          tls_ ? tls_->async_write_some(from, std::move(handler)) : socket_.async_write_some(from, std::move(handler));
        }, token, buffers);
  }

  // What the WebSocket needs to end a connection.
  friend void beast_close_socket(Wire& wire) { wire.Cut(); }
  template <class Handler>
  friend void async_teardown(boost::beast::role_type, Wire& wire, Handler&& handler) {
    wire.Cut();
    // Posted, since a completion handler must not run inside the call that starts the operation.
    net::post(wire.get_executor(), [handler = std::forward<Handler>(handler)]() mutable { handler(error_code()); });
  }

 private:
  net::awaitable<void> Connect(const Address& to) {
    error_code named;
    // A numeric address needs no lookup; "[::1]" is parsed as "::1".
    auto number =
        net::ip::make_address(to.host.starts_with('[') ? to.host.substr(1, to.host.size() - 2) : to.host, named);
    if (!named) {
      co_await socket_.async_connect({number, std::uint16_t(std::stoi(to.port))}, use_awaitable);
      co_return;
    }
    tcp::resolver resolver(Io());
    auto found = co_await resolver.async_resolve(to.host, to.port, use_awaitable);
    // async_connect opens the socket again for each address it tries, so without this test a cut
    // line would connect after all.
    if (!cut_) co_await net::async_connect(socket_, found, use_awaitable);
  }

  tcp::socket socket_;
  // Declared after the socket it refers to, so that it is destroyed first.
  std::optional<net::ssl::stream<tcp::socket&>> tls_;
  bool cut_ = false;
};

// What was sent can still fail: when the hub says that it could do nothing with it.
struct Call : SendResult { std::optional<std::string> given; };  // what the hub itself gave back, as JSON

// One connection, from its first byte to its last. A lost one is never used again.
struct Line {
  std::string address, token;                      // where, and as whom; hubs may send their callers on to another
  websocket::stream<Wire> socket;
  std::string unread;                              // the start of a record whose end hasn't come yet
  std::string why;                                 // it was cut
  struct Outgoing { std::string record; std::shared_ptr<SendResult> result; };
  // The front record is the buffer of the running write. A deque doesn't move its elements when
  // others are appended, so Write may add to it meanwhile.
  std::deque<Outgoing> outgoing;
  std::map<std::string, std::shared_ptr<Call>> unanswered;  // by the number of the call
  // In turn: the hub has accepted the protocol; a write is under way; the owner wants to close;
  // the hub hasn't forbidden a reconnect.
  bool up = false, writing = false, closing = false, mayReturn = true;
  double heard = Clock::Real(), spoke = heard, until = heard + ConnectWithin;

  // Calls still waiting for an answer fail with their line, even those already Sent; this is what
  // wakes Invoke after a loss.
  ~Line() {
    for (auto& [number, one] : unanswered) one->state = SendResult::Failed;
  }
  // Only notes the reason and closes the socket. Ended follows later, when Talk fails, so callers
  // can still use the line after this.
  void Cut(std::string reason) { why = std::move(reason); socket.next_layer().Cut(); }
};

}  // namespace

struct HubClient::Link : std::enable_shared_from_this<Link> {
  HubClient* owner;
  std::string address;
  std::unordered_map<std::string, Handler> handlers;
  std::deque<std::function<void()>> news;          // for the owner, in its order
  std::shared_ptr<Line> line;
  bool connected = false;                          // as far as the owner has been told
  // Retries planned since the last welcome; above 0, the owner has already been told of the loss.
  std::size_t tries = 0;
  // Negative while no retry is waiting.
  double retryAt = -1;
  // Goes on counting over reconnects, so a number is not used twice by one client.
  std::int64_t invocations = 0;

  // Connecting ----------------------------------------------------------------------------------

  void Connect() {
    // Otherwise Watch would connect again in the next frame.
    retryAt = -1;
    line = std::make_shared<Line>();
    line->address = address;
    engine::Start(Negotiate(shared_from_this(), line));
  }
  // http addresses are asked for a connection first.
  static Task<> Negotiate(std::shared_ptr<Link> self, std::shared_ptr<Line> line) {
    std::string failure;
    // An answer may name another http address, which is asked in turn. The first ten answers are
    // followed; an eleventh ends the attempt unread.
    for (int asked = 0; failure.empty() && line->address.starts_with("http"); ++asked) {
      auto query = line->address.find('?');
      auto place = line->address.substr(0, query),
           more = query == line->address.npos ? "" : "&" + line->address.substr(query + 1);
      HttpCall call{.url = place + (place.ends_with('/') ? "" : "/") + "negotiate?negotiateVersion=1" + more,
                    .method = "POST",
                    .timeout = ConnectWithin};
      if (!line->token.empty()) call.headers.push_back("Authorization: Bearer " + line->token);
      HttpRequest request(std::move(call));
      co_await request.Finished();
      if (self->line != line) co_return;           // nobody wants it any more
      // Close only marked and cut the line; Ended must still clear it, or Closed would wait
      // forever.
      if (line->closing) co_return self->Ended("");
      auto follow = [&] {
        auto offer = ReadJson(request.Text());
        if (offer.contains("url")) {
          line->address = offer["url"].get<std::string>();
          line->token = offer.value("accessToken", line->token);
        } else {
          // An offer with neither field throws, which Guarded below turns into a refusal.
          std::string id = offer.contains("connectionToken") ? offer["connectionToken"] : offer.at("connectionId");
          line->address = "ws" + place.substr(4) + "?id=" + UrlEncoded(id) + more;
        }
      };
      if (!request.Ok()) failure = request.Error();
      else if (asked == MostRedirects) failure = "the hub sends its callers in circles";
      else if (!Guarded("the offer of the hub", follow)) failure = "the hub refuses";
    }
    if (failure.empty() && !line->address.starts_with("ws")) failure = "this is not the address of a hub";
    if (!failure.empty()) self->Ended(failure);
    else net::co_spawn(Io(), Talk(self, line), [self, line](std::exception_ptr failure) {
      // Closing the socket makes Talk fail with a mere "aborted", so a reason given to Cut goes
      // first. A line the owner has dropped ends without a word.
      if (self->line == line) self->Ended(!line->why.empty() || !failure ? line->why : Describe(failure));
    });
  }
  // Leaves its loop only by an exception. Both pointers are taken by value, so link and line live
  // as long as the coroutine.
  static net::awaitable<void> Talk(std::shared_ptr<Link> self, std::shared_ptr<Line> line) {
    Address to(line->address);
    auto& socket = line->socket;
    co_await socket.next_layer().Open(to);
    socket.read_message_max(MostBytes);
    if (!line->token.empty())
      socket.set_option(websocket::stream_base::decorator([token = line->token](websocket::request_type& request) {
        request.set(boost::beast::http::field::authorization, "Bearer " + token);
      }));
    co_await socket.async_handshake(to.host + ":" + to.port, to.target, use_awaitable);
    // The hub expects this record before any other; its reply goes to Welcome.
    self->Write({R"({"protocol":"json","version":1})"});
    // The buffer can be emptied each time because Received copies the bytes. Reads needn't match
    // records: one may bring several, or a piece.
    for (boost::beast::flat_buffer buffer;; buffer.clear()) {
      co_await socket.async_read_some(buffer, MostAtOnce, use_awaitable);
      auto data = buffer.data();
      if (self->line == line) self->Received({static_cast<const char*>(data.data()), data.size()});
    }
  }
  void Ended(std::string reason) {
    // Cleared first, so that the link counts as free for a new connection.
    auto ended = std::exchange(line, nullptr);
    bool wasUp = ended->up || tries > 0;           // else it is the first connect, which is not repeated
    bool wanted = owner && !ended->closing && ended->mayReturn;
    // With retries {0, 2, 10, 30} a loss waits 0 seconds, the failures after it 2, 10 and 30, and
    // the next failure is final.
    if (wasUp && wanted && tries < owner->retries.size()) {
      retryAt = Clock::Real() + owner->retries[tries];
      // Only the first end of a loss is told as reconnecting.
      if (tries++ > 0) return;
      Tell([this, reason] { connected = false; owner->reconnecting.Fire(reason); });
    } else if (tries = 0; !ended->closing) {
      // `connected` changes when the news is delivered, so Connected() agrees with the events. Two
      // pieces of news let Deliver look at the owner again before `closed`.
      Tell([this, reason] { connected = false; owner->error.Fire(reason); });
      Tell([this] { connected = false; owner->closed.Fire(); });
    }
  }

  // Records -------------------------------------------------------------------------------------

  void Received(std::string_view part) {
    line->heard = Clock::Real();
    auto& unread = line->unread;
    // The old rest holds no End, so the search begins at the new bytes. With "ab" unread, the part
    // "c", End, "d" yields the record "abc" and leaves "d".
    auto from = unread.size();
    unread += part;
    std::size_t start = 0;
    for (auto end = unread.find(End, from); end != unread.npos; end = unread.find(End, start)) {
      auto record = std::string_view(unread).substr(start, end - start);
      start = end + 1;
      // A bad first record shows that the other side speaks something else; later ones are logged
      // and skipped.
      if (!line->closing && !Guarded("a record of the hub", [&] { Take(ReadJson(record)); }) && !line->up)
        line->Cut("this is no hub");
    }
    // Only now, as the records taken above are views into this string.
    unread.erase(0, start);
    // read_message_max limits single messages, not a record spread over many.
    if (unread.size() > MostBytes) line->Cut("the hub sends a record without end");
  }
  void Take(const Json& record) {
    // The first record is the reply to the protocol record and has no type.
    if (!line->up) return Welcome(record);
    int type = 0;
    ReadValue(record.at("type"), type);
    // Other types, such as the ping 6, need no action: Received has already noted the time.
    switch (type) {
      case 1: return Invoke(record.at("target"), record.at("arguments"));
      case 3: return Answered(record);
      case 7: line->mayReturn = record.value("allowReconnect", false); line->Cut("the hub closes the connection");
    }
  }
  void Welcome(const Json& record) {
    if (record.contains("error")) return line->Cut("the hub refuses: " + record["error"].get<std::string>());
    line->up = true;
    // The next loss gets the full list of retries again.
    tries = 0;
    Tell([this] { connected = true; owner->connected.Fire(); });
  }
  // A message carries nothing, a code, or a code and a text.
  void Invoke(const std::string& target, const Json& arguments) {
    int code = 0;
    std::string text;
    // [] gives code 0 and no text, [3, null] gives 3 and no text. Arguments after the second are
    // ignored.
    bool readable = arguments.is_array() && (arguments.empty() || ReadValue(arguments[0], code)) &&
                    (arguments.size() < 2 || arguments[1].is_null() || ReadValue(arguments[1], text));
    if (!readable) {
      LogWarning("the arguments of {} can't be read", target);
      code = Unreadable;
    }
    Tell([this, target, code, text = std::move(text)] {
      // Looked up on delivery, so a handler set after the message arrived still gets it.
      auto found = handlers.find(target);
      if (found == handlers.end()) return LogWarning("the hub sends {}, which nobody expects", target);
      auto handler = found->second;                // it may be replaced while it runs
      handler(code, text);
    });
  }

  void Answered(const Json& record) {
    // Taken out of the map, so that ~Line doesn't fail a call that was answered. An unknown number
    // gives an empty node.
    auto call = line->unanswered.extract(record.value("invocationId", ""));
    if (!call) return;
    if (record.contains("error")) {
      LogWarning("the hub could not do what it was asked: {}", record["error"].dump());
      call.mapped()->state = SendResult::Failed;
    } else {
      // A hub that returns nothing leaves the text "null", so Invoke still sees an answer.
      call.mapped()->given = record.value("result", Json()).dump();
    }
  }

  void Write(Line::Outgoing one) {
    one.record += End;
    line->outgoing.push_back(std::move(one));
    // A WebSocket allows one write at a time; while one runs, its callback takes up the next
    // record.
    if (!line->writing) WriteNext(line);
  }
  static void WriteNext(const std::shared_ptr<Line>& line) {
    line->writing = !line->outgoing.empty();
    if (line->writing) {
      line->spoke = Clock::Real();
      line->socket.async_write(net::buffer(line->outgoing.front().record), [line](error_code failure, std::size_t) {
        if (failure) return;                       // the reader notices, too, and ends the connection
        // An error from the hub may arrive before this callback, and Failed must not turn into
        // Sent. Pings and the protocol record have no result.
        if (auto& result = line->outgoing.front().result; result && result->state == SendResult::Pending)
          result->state = SendResult::Sent;
        line->outgoing.pop_front();
        WriteNext(line);
      });
    } else if (line->closing) {
      // Reached only with an empty queue, so a wanted close goes out after all waiting records.
      line->socket.async_close(websocket::close_code::normal, [line](error_code) {});
    }
  }

  // Each frame ----------------------------------------------------------------------------------

  void Tell(std::function<void()> what) { if (owner) news.push_back(std::move(what)); }
  void Watch() {
    auto now = Clock::Real();
    if (retryAt >= 0 && now >= retryAt) Connect();
    if (!line || !owner) return;
    // `until` holds the connect limit at first; Close replaces it with its own.
    if (line->closing ? now > line->until : !line->up && now > line->until) line->Cut("the hub takes too long");
    else if (line->up && now - line->heard > owner->serverTimeout) line->Cut("the hub has gone silent");
    else if (line->up && now - line->spoke > PingEvery) Write({R"({"type":6})"});
  }
  void Deliver() {
    while (owner && !news.empty()) {
      // Taken out before the call, since a handler may call Close, which empties the queue.
      auto one = std::move(news.front());
      news.pop_front();
      Guarded("hub message", one);
    }
  }

  static std::vector<std::weak_ptr<Link>>& All() {
    static auto& all = *new std::vector<std::weak_ptr<Link>>;
    return all;
  }
  static void EachFrame() {
    std::erase_if(All(), [](auto& link) { return link.expired(); });
    auto each = [](void (Link::*call)()) {
      // Goes over a copy, because a handler may create a client and so lengthen the list.
      for (auto& weak : std::vector(All()))
        if (auto link = weak.lock()) (link.get()->*call)();
    };
    // An io_context that ran out of work stays stopped, and poll_one would do nothing from then
    // on.
    Io().restart();
    auto until = std::chrono::steady_clock::now() + FrameShare;
    while (Io().poll_one() && std::chrono::steady_clock::now() < until) {}
    // All links are watched before any handler runs, and what was just received is delivered in
    // the same frame.
    each(&Link::Watch);
    each(&Link::Deliver);
  }
};

HubClient::HubClient(std::string address) : link_(std::make_shared<Link>()) {
  // Registers the frame hook once, with the first client.
  static bool watched = (Loop::Add(Loop::Phase::Messages, Link::EachFrame), true);
  (void)watched;
  link_->owner = this;
  link_->address = std::move(address);
  Link::All().push_back(link_);
}
HubClient::~HubClient() {
  // Without an owner no news is added or delivered; with the line taken away, its coroutines don't
  // reach Ended.
  link_->owner = nullptr;
  if (auto line = std::exchange(link_->line, nullptr)) line->Cut("");
}

bool HubClient::Connected() const { return link_->connected; }
double HubClient::Heard() const { return link_->line ? link_->line->heard : 0; }
bool HubClient::Hears() const { return link_->line && !link_->line->unread.empty(); }

void HubClient::Start() { if (!link_->line && link_->retryAt < 0) link_->Connect(); }

void HubClient::Lose() {
  if (auto& line = link_->line; line && line->up && !line->closing) line->Cut("the hub doesn't answer");
}

void HubClient::Close() {
  // Set here because no event will do it: the news is thrown away below.
  link_->connected = false;
  link_->retryAt = -1;
  link_->news.clear();
  auto& line = link_->line;
  if (!line || line->closing) return;
  // Set before any cut, so that Ended neither retries nor tells anyone.
  line->closing = true;
  line->until = Clock::Real() + CloseWithin;
  // When a write is running, its callback comes to the close by itself.
  if (!line->up) line->Cut("");
  else if (!line->writing) Link::WriteNext(line);
}
Task<> HubClient::Closed() {
  // Holds the link, not the client, so it may wait on after the client is gone.
  co_await Until([link = link_] { return !link->line && link->retryAt < 0; });
}

std::shared_ptr<SendResult> HubClient::Send(const std::string& message, std::optional<std::string> argument) {
  auto result = std::make_shared<Call>();
  // `connected` lags behind the line until the news is delivered, so both are asked.
  if (!link_->connected || !link_->line || !link_->line->up) {
    result->state = SendResult::Failed;
    return result;
  }
  auto number = std::to_string(link_->invocations++);
  link_->line->unanswered[number] = result;
  Json record{{"type", 1}, {"invocationId", number}, {"target", message}, {"arguments", Json::array()}};
  if (argument) record["arguments"].push_back(std::move(*argument));
  // Invalid UTF-8 is replaced; by default dump would throw.
  link_->Write({record.dump(-1, ' ', false, Json::error_handler_t::replace), result});
  return result;
}

Task<std::optional<std::string>> HubClient::Invoke(std::string method, std::string argument) {
  auto call = std::static_pointer_cast<Call>(Send(method, std::move(argument)));
  // Sent is not enough here: the wait lasts until the hub answers or the call fails.
  if (call->state != SendResult::Failed)
    co_await Until([call] { return call->state == SendResult::Failed || call->given; });
  co_return call->given;
}

void HubClient::On(const std::string& message, Handler handler) { link_->handlers[message] = std::move(handler); }

}  // namespace engine
