#pragma once
// All that the client talks to, on this machine: the service information, the content to download, the game
// server, the chat server and the store. It runs in a program of its own, or inside a test, where it does its part once
// a frame, before the client's:
//
//   SampleServer server;
//   App().serviceUrl = server.Address("Service");
//   server.game.refuse["SetPartyReq"] = Errors::E_SetParty_NotUnit;
#include "chat_hub.hpp"
#include "game_hub.hpp"
#include "store.hpp"

namespace sample {

struct ServerOptions {
  int port = 0;                                  // 0: any that is free
  bool orAnotherPort = false;                    // when that one is taken
  fs::path content = "build/content/network";    // what clients download
  fs::path players;                              // where players are remembered; nowhere when empty
  std::string name = "Sample world";
  bool rich = false;                             // new players have some of everything, and all is open to them
  bool prologue = false;                         // and begin with it
  std::set<std::int64_t> blocked;                // accounts that may not play for now
};

class SampleServer {
 public:
  explicit SampleServer(ServerOptions options = {});
  ~SampleServer();
  std::string Address(const std::string& path = "") const;
  void Poll();
  void Wait(double seconds) { web_.Wait(seconds); }

 private:
  WebServer web_;                                // goes last: the hubs' connections live in it

 public:
  Players players;
  GameHub game{players};
  ChatHub chat{players};
  Store store{players};
  std::function<void(AGameService&)> service;    // what a test changes in the service information
  std::function<void(const WebCall&, WebAnswer&)> sent;  // and in every answer
  int files = 0;                                 // that were asked for

 private:
  WebAnswer Answer(const WebCall& call);
  std::string ServiceInformation(const WebCall& call) const;
  fs::path content_;
  std::string name_;
  bool changed_ = false;                         // since it was saved
  double saved_ = 0;
};

}  // namespace sample
