#pragma once
// A connection to a hub: messages by name, each with a result code and at most one text.
#include <climits>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/shared.hpp"

namespace engine {

// How a send went; it is settled in a later frame, or at once when there is no connection.
struct SendResult {
  enum { Pending, Sent, Failed } state = Pending;
};

class Hub {
 public:
  using Handler = std::function<void(int code, const std::string& text)>;
  static constexpr int Unreadable = INT_MIN;  // the code of a message whose arguments make no sense

  virtual ~Hub() = default;
  virtual bool Connected() const = 0;
  // Never throws: the result tells what went wrong.
  virtual std::shared_ptr<SendResult> Send(const std::string& message, std::optional<std::string> argument = {}) = 0;
  virtual void On(const std::string& message, Handler handler) = 0;  // one handler for a name; kept over reconnects
};

}  // namespace engine
