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

class Dispatcher {
 public:
  Dispatcher(HubOwner& owner, const IncomingMessage& message, bool expected)
      : owner_(owner), message_(message), expected_(expected) {}

  void operator()(int code, const std::string& text) const {
    auto error = Errors(code);
    LogDebug("<- {} {}", message_.name, code == Hub::Unreadable ? "unreadable" : EnumName(error));
    Awaited::Turn nothing{.over = true, .error = Errors::E_Client_Unknown};
    Ref<Record> packet;
    if (code == Hub::Unreadable || (message_.packet && !(packet = Read(text)))) return Settle(nothing);
    try { message_.handle(owner_, error, packet.get()); }
    catch (...) { Settle(nothing); throw; }
    Settle({true, true, error, expected_ ? packet : nullptr});
  }

 private:
  void Settle(const Awaited::Turn& result) const { owner_.Settle(message_.answers, result); }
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
  const IncomingMessage& message_;
  bool expected_;  // else it brings another packet than the question waits for
};

void Listen(HubOwner& owner, std::span<const IncomingMessage> messages) {
  for (auto& message : messages)
    owner.HubInstance().On(message.name, Dispatcher(owner, message, &message == &messages[message.answers]));
}

void ListenToNotice(HubOwner& owner, const char* name, void (*handle)(HubOwner& owner)) {
  owner.HubInstance().On(name, [&owner, handle](int, const std::string&) { handle(owner); });
}

std::shared_ptr<SendResult> Post(Hub& hub, const RequestData& request) {
  LogDebug("-> {}{}", request.message, hub.Connected() ? "" : ", without a connection");
  if (!request.packet) return hub.Send(request.message);
  return hub.Send(request.message, ToBase64(Encode(request.packet.get())));
}
