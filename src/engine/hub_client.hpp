#pragma once
// A hub over a WebSocket, in the SignalR JSON protocol.
#include <vector>

#include "engine/event.hpp"
#include "engine/hub.hpp"
#include "engine/task.hpp"

namespace engine {

// Start, Send and Close return at once. What comes of them, and every message, is told once a frame
// before the updates, in the order in which it happened, and never inside a call of this class.
// Whatever is lost ends in `closed`: a first connect that fails, and a connection whose last retry failed.
// A wanted close is told to nobody.
class HubClient final : public Hub {
 public:
  // http(s) addresses are asked for a connection first; ws(s) addresses are the connection.
  explicit HubClient(std::string address);
  ~HubClient() override;  // cuts the connection and tells nobody

  double serverTimeout = 30;                       // a connection silent for so many seconds is lost
  std::vector<double> retries;                     // seconds before each attempt to win back a lost connection
  static inline const std::vector<double> DefaultRetries{0, 2, 10, 30};

  Event<> connected;                               // for the first time, or again
  Event<const std::string&> reconnecting;          // lost, and to be won back; once for each loss
  Event<const std::string&> error;                 // lost for good; `closed` follows
  Event<> closed;

  void Start();                                    // nothing while a connection is open or sought
  void Lose();                                     // the connection counts as lost, and is won back
  void Close();                                    // sends what waits to be sent first; nothing is received any more
  Task<> Closed();                                 // ends when nothing is open any more

  bool Connected() const override;
  double Heard() const;                            // when something came last,
  bool Hears() const;                              // and whether it was a part of a message that isn't whole yet
  std::shared_ptr<SendResult> Send(const std::string& message, std::optional<std::string> argument = {}) override;
  void On(const std::string& message, Handler handler) override;
  // Awaits what the hub itself gives back, as JSON: none when it refuses or the connection is lost.
  Task<std::optional<std::string>> Invoke(std::string method, std::string argument);

 private:
  struct Link;
  std::shared_ptr<Link> link_;
};

}  // namespace engine
