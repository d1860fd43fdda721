#pragma once
// The game server: answers every request. Those that matter to a player's first hours have an answer of their
// own, in answers.cpp; all others get an empty one that repeats what was asked and brings an empty change set.
#include "hub_server.hpp"
#include "player.hpp"

namespace sample {

class GameHub final : public HubServer {
 public:
  struct Visit {
    GameHub& hub;
    Caller& caller;
    Player* player;                              // none before signing in
    Ref<ResultData> changes;                     // goes out in every change set of the answer
  };
  using Answer = std::function<Errors(Visit& visit, const Record& request, Record& reply)>;

  explicit GameHub(Players& players);
  Players& players;
  std::string chatAddress;
  Ref<ServerShopData> shop;                      // all that is sold
  Event<const std::string&, const Record&> asked;  // every request, by name

  // What tests make go wrong
  std::map<std::string, Errors> refuse;          // requests that are refused, and why
  std::set<std::string> ignore;                  // requests that get no answer

  void Notice(const std::string& name) { for (auto& caller : Callers()) caller->Notice(name); }

 private:
  void Received(Caller& caller, const std::string& message, const std::string& packet) override;
  std::map<std::string, Answer, std::less<>> answers_;
};

Ref<ServerShopData> ReadShop(const std::string& text);  // of the content's shop.json

// Their own answers, by the name of the request's packet.
std::map<std::string, GameHub::Answer, std::less<>> GameAnswers();

}  // namespace sample
