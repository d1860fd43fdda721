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
  List<Ref<MultiRaidRoomClientData>> raidRooms;    // where players gather
  std::int64_t lastRoom = 0;                       // the newest one's uid
  Event<const std::string&, const Record&> asked;  // every request, by name

  // What tests make go wrong
  std::map<std::string, Errors> refuse;          // requests that are refused, and why
  std::set<std::string> ignore;                  // requests that get no answer

  void Notice(const std::string& name) { for (auto& caller : Callers()) caller->Notice(name); }
  // To another player, who hears of it when he is there.
  template <class Push>
  void Tell(std::int64_t accountID, const Push& push) {
    for (auto& caller : Callers())
      if (caller->player && caller->player->Id() == accountID) caller->Send(Push::Layout.name + 1, Errors::S_OK, &push);
  }

 private:
  void Received(Caller& caller, const std::string& message, const std::string& packet) override;
  std::map<std::string, Answer, std::less<>> answers_;
};

Ref<ServerShopData> ReadShop(const std::string& text);  // of the content's shop.json

// Their own answers, by the name of the request's packet.
using Answers = std::map<std::string, GameHub::Answer, std::less<>>;
Answers GameAnswers();
Answers GuildAnswers();
Answers RaidAnswers();
Answers BossAnswers();
Answers ShopAnswers();

template <class Request, class Reply>
Answers::value_type Own(Errors (*answer)(GameHub::Visit&, const Request&, Reply&)) {
  return {Request::Layout.name, [answer](GameHub::Visit& visit, const Record& request, Record& reply) {
            return answer(visit, static_cast<const Request&>(request), static_cast<Reply&>(reply));
          }};
}

// Sets the fields that both have under one name.
void CopySame(const Record& from, Record& to);
Ref<SeasonData> SeasonOf(Defines::SeasonType type);  // the present one; none for a type without seasons

}  // namespace sample
