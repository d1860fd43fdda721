#pragma once
// What the owners of the game, chat and sign-server connections have in common. Each owner implements
// the handlers of its hub (SignalRGameServerAck and its likes, written from the schema); a message that
// arrives is decoded, handed to its handler, and then acknowledged with its result code.
#include <span>

#include "engine/event.hpp"
#include "engine/hub.hpp"
#include "engine/task.hpp"
#include "model/records.hpp"

class HubOwner {
 public:
  HubOwner() = default;
  HubOwner(const HubOwner&) = delete;

  engine::Hub& HubInstance() const;  // before the first connect, one that refuses every send
  operator engine::Hub&() const { return HubInstance(); }
  void SetHubInstance(std::shared_ptr<engine::Hub> hub);
  void EndWaits() { ++*losses_; }    // the connection was lost or closed: nobody waits for its replies any more

 protected:
  virtual ~HubOwner() { EndWaits(); }
  engine::Event<Errors>& Acknowledgement(int message) { return acknowledgements_[message]; }
  engine::Task<bool> Await(int message);
  [[noreturn]] static void NotHandled(const char* message);

 private:
  friend class Dispatcher;
  struct Turn { bool over = false, success = false; };
  void Settle(int message, bool success);  // ends the waits for this message

  std::shared_ptr<engine::Hub> hub_;
  std::map<int, engine::Event<Errors>> acknowledgements_;
  std::map<int, std::shared_ptr<Turn>> turns_;
  std::shared_ptr<int> losses_ = std::make_shared<int>(0);
};

template <class Message>
class HubListener : public HubOwner {
 public:
  // Fires with the result code each time this message was handled.
  engine::Event<Errors>& SubscribeAck(Message ack) { return Acknowledgement(int(ack)); }
  engine::Event<Errors>& OnNextAck(Message ack) { return Acknowledgement(int(ack)); }

  // Waits for the next message of this kind: true when it reports success. It always ends: a reply that
  // can't be read, a handler that failed and a lost connection give false.
  engine::Task<bool> AwaitDelay(Message ack) { return Await(int(ack)); }
};

// One message that a hub sends: its packet (absent when it carries the result code alone), and the call of its handler.
struct IncomingMessage {
  const char* name;
  const RecordType* packet;
  void (*handle)(HubOwner& owner, Errors error, const Record* packet);
};
// Binds the messages on the owner's present hub; each is acknowledged under its place in the list.
void Listen(HubOwner& owner, std::span<const IncomingMessage> messages);
void ListenToNotice(HubOwner& owner, const char* name, void (*handle)(HubOwner& owner));

// Sends a packet under its name. How it went may be ignored.
std::shared_ptr<engine::SendResult> SendPacket(engine::Hub& hub, const char* message, const Record& packet);
