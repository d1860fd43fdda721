#pragma once
// A hub in the SignalR JSON protocol: callers send it messages by name and get some from it.
#include <optional>
#include <set>

#include "client.hpp"
#include "web_server.hpp"

namespace sample {

struct Player;

class HubServer {
 public:
  class Caller {
   public:
    Player* player = nullptr;                  // once signed in
    std::int64_t account = 0;                  // for whom it was opened, where the address tells

    void Send(const std::string& message, Errors error, const Record* packet);  // without a packet: the code alone
    void Notice(const std::string& message);   // without anything
    void Write(std::string text);              // as it stands
    void Cut() { socket_->Cut(); }

   private:
    friend class HubServer;
    void Write(const Json& record);
    std::shared_ptr<WebSocket> socket_;
    HubServer* hub_ = nullptr;
    std::string unread_;
    bool welcome_ = false;
  };

  // What tests make go wrong
  std::size_t frameBytes = SIZE_MAX;           // records come in frames of this size
  double delay = 0;                            // seconds until anything is sent

  virtual ~HubServer() = default;
  static WebAnswer Negotiate();
  void Open(std::shared_ptr<WebSocket> socket, std::int64_t account = 0);
  void Poll();
  const std::vector<std::shared_ptr<Caller>>& Callers() const { return callers_; }
  void CutAll() { for (auto& caller : std::vector(callers_)) caller->Cut(); }

 protected:
  // What a message gives back, as JSON.
  virtual std::string Result(const std::string&, const std::string&) { return "null"; }
  virtual void Received(Caller& caller, const std::string& message, const std::string& packet) = 0;

 private:
  void Take(Caller& caller, std::string_view part);
  void Handle(Caller& caller, const Json& record);

  struct Later { double at; std::weak_ptr<WebSocket> socket; std::string text; };
  std::vector<std::shared_ptr<Caller>> callers_;
  std::vector<Later> later_;
  double pinged_ = 0;
};

}  // namespace sample
