#pragma once
// A web server for this machine alone, with WebSockets. Whoever owns it polls it; it has no thread.
#include <functional>
#include <memory>
#include <string>

#include "engine/files.hpp"

namespace sample {

struct WebCall {
  std::string method, path, query, body;     // the path decoded, without its query
  std::string Value(std::string_view name) const;  // of the query: "" when it has none of that name
};
struct WebAnswer {
  int status = 200;
  std::string body, type = "application/json";
};

class WebSocket {
 public:
  std::function<void(std::string_view message)> received;
  std::function<void()> closed;              // by the other side, or by Cut

  virtual ~WebSocket() = default;
  virtual void Send(std::string message) = 0;
  virtual void Close() = 0;                  // politely, when all is sent
  virtual void Cut() = 0;                    // as when a cable is pulled
};

class WebServer {
 public:
  std::function<WebAnswer(const WebCall&)> answer;
  std::function<void(std::shared_ptr<WebSocket>, const WebCall&)> opened;

  explicit WebServer(int port = 0, bool orAnother = false);  // 0: any that is free; so is another when it is taken
  ~WebServer();                              // cuts all connections
  int Port() const;
  void Poll();                               // does what there is to do
  void Wait(double seconds);                 // until there is something to do

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

}  // namespace sample
