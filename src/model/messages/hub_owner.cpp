#include "model/messages/hub_owner.hpp"

#include <stdexcept>

#include "engine/base64.hpp"
#include "engine/log.hpp"
#include "model/codec.hpp"

using namespace engine;

namespace {

struct NotConnected final : Hub {
  bool Connected() const override { return false; }
  std::shared_ptr<SendResult> Send(const std::string&, std::optional<std::string>) override {
    return std::make_shared<SendResult>(SendResult{SendResult::Failed});
  }
  void On(const std::string&, Handler) override {}
};

}  // namespace

Hub& HubOwner::HubInstance() const {
  static NotConnected none;
  return hub_ ? *hub_ : none;
}

void HubOwner::SetHubInstance(std::shared_ptr<Hub> hub) {
  EndWaits();
  hub_ = std::move(hub);
}

void HubOwner::EndWaits() {
  ++*losses_;
  questions_.clear();
}

// Also without the owner, which may go before an answer comes
Awaited HubOwner::Ask(const RequestData& request) {
  auto turn = std::make_shared<Awaited::Turn>();
  auto sent = Post(HubInstance(), request);
  Awaited asked{turn, [hub = hub_, sent, losses = losses_, before = *losses_] {
                  return !hub || !hub->Connected() || sent->state == SendResult::Failed || *losses != before;
                }};
  if (request.reply >= 0) {
    questions_[request.reply].push_back({turn, sent});
    Asked(request.message, asked, sent);
  }
  return asked;
}

ReplyWait::~ReplyWait() = default;
Awaited::Turn Awaited::Result() const {
  if (!turn_) return {.error = Errors::E_Client_Unknown};
  if (turn_->over) return *turn_;          // also when the connection was lost, or reported a failure, right afterwards
  return {.error = Errors::E_Client_ConnectFailedServer};
}

// Questions of a kind are answered in the order in which they were asked, without those that never reached the server.
void HubOwner::Settle(int message, Awaited::Turn result) {
  auto& waiting = questions_[message];
  while (!waiting.empty()) {
    auto [turn, sent] = std::move(waiting.front());
    waiting.pop_front();
    if (sent->state == SendResult::Failed) continue;
    *turn = std::move(result);
    return;
  }
}

void HubOwner::NotHandled(const char* message) { throw std::logic_error(std::string(message) + " has no handler"); }

// Who fights in the world's war is answered in another way than who looks on, and rankings of players and of guilds have
// an answer each.
static std::string_view AnsweredLike(std::string_view message) {
  if (message == "GetWorldRankerArenaPlayerDataAck") return "GetWorldRankerArenaDataAck";
  if (message == "GetRangkingAccountAck" || message == "GetRangkingGuildAck") return "GetRangkingAck";
  return message;
}

class Dispatcher {
 public:
  // number: of the message that the question expects
  Dispatcher(HubOwner& owner, int number, const IncomingMessage& message)
      : owner_(owner), number_(number), message_(message) {}

  void operator()(int code, const std::string& text) const {
    auto error = Errors(code);
    LogDebug("<- {} {}", message_.name, code == Hub::Unreadable ? "unreadable" : EnumName(error));
    Awaited::Turn nothing{.over = true, .error = Errors::E_Client_Unknown};
    Ref<Record> packet;
    if (code == Hub::Unreadable || (message_.packet && !(packet = Read(text)))) return owner_.Settle(number_, nothing);
    try { message_.handle(owner_, error, packet.get()); }
    catch (...) { owner_.Settle(number_, nothing); throw; }
    owner_.Settle(number_, {true, true, error, AnsweredLike(message_.name) == message_.name ? packet : nullptr});
  }

 private:
  Ref<Record> Read(const std::string& text) const {
    try {
      auto bytes = FromBase64(text);
      if (!bytes) throw CodecError("the text is no Base64");
      auto packet = Decode(*message_.packet, *bytes);
      return packet ? packet : throw CodecError("there is no packet in it");
    } catch (const CodecError& failure) {
      LogError("{} : {}", message_.name, failure.what());
      return {};
    }
  }

  HubOwner& owner_;
  int number_;
  const IncomingMessage& message_;
};

void Listen(HubOwner& owner, std::span<const IncomingMessage> messages) {
  for (auto& message : messages) {
    auto expected = std::ranges::find(messages, AnsweredLike(message.name), &IncomingMessage::name);
    owner.HubInstance().On(message.name, Dispatcher(owner, int(expected - messages.begin()), message));
  }
}

void ListenToNotice(HubOwner& owner, const char* name, void (*handle)(HubOwner& owner)) {
  owner.HubInstance().On(name, [&owner, handle](int, const std::string&) { handle(owner); });
}

std::shared_ptr<SendResult> Post(Hub& hub, const RequestData& request) {
  LogDebug("-> {}{}", request.message, hub.Connected() ? "" : ", without a connection");
  if (!request.packet) return hub.Send(request.message);
  return hub.Send(request.message, ToBase64(Encode(request.packet.get())));
}
