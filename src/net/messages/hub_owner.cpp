/*
 * Turns texts from the hub into calls of typed handlers, and lets coroutines wait for the outcome.
 * Listen numbers the messages by their place in the span; the Dispatcher decodes, handles, settles
 * and then acknowledges under that number, which is also what Await expects. Listening binds to
 * the hub held at that moment, so a hub must be set first and listened to anew after a change.
 */
#include "net/messages/hub_owner.hpp"

#include <stdexcept>

#include "engine/base64.hpp"
#include "engine/log.hpp"
#include "model/codec.hpp"

using namespace engine;

namespace {

// Stands in when no hub is set, so callers need no null test. Sending fails at once, and handlers
// registered on it are dropped.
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

Task<bool> HubOwner::Await(int message) {
  auto& next = turns_[message];
  if (!next) next = std::make_shared<Turn>();
  auto turn = next;
  // Comparing the count of losses catches a connection that broke and came back between two
  // checks, when Connected() alone would look fine.
  auto lost = [hub = hub_, losses = losses_, before = *losses_] { return !hub || !hub->Connected() || *losses != before; };
  co_await Until([&] { return turn->over || lost(); });  // without the owner, which may go before an answer comes
  co_return turn->success && !lost();
}

void HubOwner::Settle(int message, bool success) {
  auto turn = turns_.find(message);
  if (turn == turns_.end()) return;
  *turn->second = {true, success};
  // Later waiters get a fresh turn, while those already waiting keep this one through their own
  // shared pointer.
  turns_.erase(turn);
}

void HubOwner::NotHandled(const char* message) { throw std::logic_error(std::string(message) + " has no handler"); }

class Dispatcher {
 public:
  Dispatcher(HubOwner& owner, int number, const IncomingMessage& message)
      : owner_(owner), number_(number), message_(message) {}

  void operator()(int code, const std::string& text) const {
    auto error = Errors(code);
    Ref<Record> packet;
    // A message without a packet type skips decoding, and its handler gets null. Text that can't
    // be read settles as failed without reaching the handler.
    if (code == Hub::Unreadable || (message_.packet && !(packet = Read(text)))) return owner_.Settle(number_, false);
    try { message_.handle(owner_, error, packet.get()); }
    catch (...) { owner_.Settle(number_, false); throw; }
    owner_.Settle(number_, error == Errors::S_OK);
    owner_.Acknowledgement(number_).Fire(error);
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
  int number = 0;
  for (auto& message : messages) owner.HubInstance().On(message.name, Dispatcher(owner, number++, message));
}

void ListenToNotice(HubOwner& owner, const char* name, void (*handle)(HubOwner& owner)) {
  owner.HubInstance().On(name, [&owner, handle](int, const std::string&) { handle(owner); });
}

std::shared_ptr<SendResult> SendPacket(Hub& hub, const char* message, const Record& packet) {
  return hub.Send(message, ToBase64(Encode(&packet)));
}
