#pragma once
// A request to a hub, and what becomes of it. The functions of messages.hpp make them, one for each message
// that can be sent; each knows the packet that answers it.
#include <functional>

#include "engine/hub.hpp"
#include "engine/task.hpp"
#include "model/records.hpp"

struct RequestData {
  const char* message;
  Ref<Record> packet;   // absent when it carries nothing
  int reply = -1;       // the number of the message that answers it
  bool step = false;    // leads the player away from where he is, or can't be taken back
};
template <class Packet>  // the packet of that message; void when nothing answers
struct Request : RequestData {};

// Sends it without waiting for what comes of it.
std::shared_ptr<engine::SendResult> Post(engine::Hub& hub, const RequestData& request);

// Reads as the result code. Where nothing came back, because the connection was lost or the answer made no
// sense, that is an error of the client.
template <class Packet>
struct Reply {
  Errors error;
  bool came;
  Ref<Packet> packet;   // what it brought; absent when nothing came, or nothing but the result code
  operator Errors() const { return error; }
  const Packet* operator->() const { return packet.operator->(); }
};

// An answer that is still awaited.
class Awaited {
 public:
  struct Turn { bool over = false, came = false; Errors error{}; Ref<Record> packet; };

  Awaited() = default;  // nothing was sent
  Awaited(std::shared_ptr<const Turn> turn, std::function<bool()> lost)
      : turn_(std::move(turn)), lost_(std::move(lost)) {}
  bool Over() const { return !turn_ || turn_->over || lost_(); }
  Turn Result() const;

 private:
  std::shared_ptr<const Turn> turn_;
  std::function<bool()> lost_;  // it can't come any more
};

// What sending gives. co_await it for the Reply, which always comes; or leave it, and the request is on its way all the
// same.
class ReplyWait : public engine::Wait {
 public:
  explicit ReplyWait(Awaited awaited) : awaited_(std::move(awaited)) {}

 protected:
  ~ReplyWait();
  Awaited awaited_;

 private:
  bool Ready() override { return awaited_.Over(); }
};
template <class Packet>
class SentRequest final : public ReplyWait {
 public:
  using ReplyWait::ReplyWait;
  Reply<Packet> await_resume() const {
    ReplyWait::await_resume();
    auto result = awaited_.Result();
    return {result.error, result.came, Ref<Packet>(result.packet)};
  }
};
