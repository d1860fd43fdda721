#pragma once
// The game server: answers every request as features/ say. What has no answer there is refused.
#include <deque>

#include "seasons.hpp"
#include "visit.hpp"

namespace sample {

class GameHub final : public HubServer {
 public:
  using Answer = std::function<void(Visit& my, const Record& ask, Record& say)>;
  static std::map<std::string, Answer>& Answers();  // by the name of the request's packet
  static std::map<Moment, std::vector<void (*)(Visit&)>>& Arrangements();

  explicit GameHub(Players& players);
  Players& players;
  Seasons seasons;
  std::function<std::string(std::int64_t accountID)> chatAddress;  // each speaks through one of his own
  Ref<ServerShopData> shop;                      // all that is sold
  List<Ref<UserTimeEvent>> events;               // that every player takes part in
  List<Ref<PopupBanner>> news;
  bool rich = false;                             // new players have some of everything, and all is open to them
  bool prologue = false;                         // new players begin with it
  bool gifts = false;                            // for who comes back each day, and news
  std::set<std::int64_t> blocked;                // accounts that may not play for now
  Event<const std::string&, const Record&> asked;  // every request, by name

  // What tests make go wrong, or right
  std::map<std::string, Errors> refuse;          // requests that are refused, and why
  std::set<std::string> ignore;                  // requests that get no answer
  std::deque<double> luck;                       // of the next draws, from 0 to below 1

  void Notice(const std::string& name) { for (auto& caller : Callers()) caller->Notice(name); }
  // To another player, who hears of it when he is there.
  template <class Push>
  void Tell(std::int64_t accountID, const Push& push) {
    for (auto& caller : Callers())
      if (caller->player && caller->player->Id() == accountID) caller->Send(Push::Layout.name + 1, Errors::S_OK, &push);
  }
  bool IsHere(std::int64_t accountID) const;

 private:
  void Received(Caller& caller, const std::string& message, const std::string& packet) override;
  Errors Reply(Caller& caller, const std::string& stem, const Record& request, Ref<Record>& reply);
};

Ref<ServerShopData> ReadShop(const std::string& text);  // of the content's shop.json

}  // namespace sample
