#pragma once
// What the owners of the game, chat and sign-server connections have in common. Each owner implements
// the handlers of its hub (SignalRGameServerAck and its likes, written from the schema); a message that
// arrives is decoded and handed to its handler, and then whoever awaits it goes on.
#include <deque>
#include <span>

#include "model/messages/request.hpp"

class HubOwner {
 public:
  HubOwner() = default;
  HubOwner(const HubOwner&) = delete;

  engine::Hub& HubInstance() const;  // before the first connect, one that refuses every send
  operator engine::Hub&() const { return HubInstance(); }
  void SetHubInstance(std::shared_ptr<engine::Hub> hub);
  void EndWaits();                   // the connection was lost or closed: nobody waits for its replies any more
  Awaited Ask(const RequestData& request);

 protected:
  virtual ~HubOwner() { EndWaits(); }
  // Something was asked that will be answered. Marking it as failed ends the wait for it.
  virtual void Asked(const char* message, const Awaited& asked, std::shared_ptr<engine::SendResult> sent) {}
  [[noreturn]] static void NotHandled(const char* message);

 private:
  friend class Dispatcher;
  struct Question {
    std::shared_ptr<Awaited::Turn> turn;
    std::shared_ptr<engine::SendResult> sent;
  };
  void Settle(int message, Awaited::Turn result);  // answers who has waited longest for this message

  std::shared_ptr<engine::Hub> hub_;
  std::map<int, std::deque<Question>> questions_;  // by the number of the message that answers them
  std::shared_ptr<int> losses_ = std::make_shared<int>(0);
};

// One message that a hub sends: its packet (absent when it carries the result code alone), and the call of its handler.
struct IncomingMessage {
  const char* name;
  int answers;                       // the number of the message that its question expects: mostly its own
  const RecordType* packet;
  void (*handle)(HubOwner& owner, Errors error, const Record* packet);
};
// Binds the messages, which stand in the order of their numbers, on the owner's present hub.
void Listen(HubOwner& owner, std::span<const IncomingMessage> messages);
void ListenToNotice(HubOwner& owner, const char* name, void (*handle)(HubOwner& owner));
