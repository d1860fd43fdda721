#pragma once
// What both ranker wars have in common: ladders on which the winner of a duel takes the place of a better one, and
// opponents who fight with the party that they have left there for their defence.
#include "../answer.hpp"
#include "../residents.hpp"

namespace sample {

struct War {
  PartyType attack, defence;
  ConstDefType resetMinutes;                     // until a new defence can be changed again
  std::int64_t GameProgressInfo::*power;         // of the party that attacks
};
inline constexpr War guildWar{PartyType::RankerWar, PartyType::RankerWarDefence,
                              ConstDefType::ArenaDefenecePartyReSetTime, &GameProgressInfo::PvPPartyBattlePoint};
inline constexpr War worldWar{PartyType::WordRankerArena, PartyType::WorldRankerArenaDefence,
                              ConstDefType::TotalArenaDefenecePartyReSetTime,
                              &GameProgressInfo::PvPWorldRankerBattlePoint};

Ref<ArenaDefenceData> DefenceOf(Player& player, const War& war);  // none until he has left one
Ref<UserFullData> DefenderOf(Player& player, const War& war);     // as he stands against a challenger
void MeasureParty(Player& player, const War& war);                // for all who see his power
inline UserDataType KindOf(const Player& player) { return LivesHere(player) ? UserDataType::AI : UserDataType::Player; }

int GuildWarRank(Visit& my, Player& player);
bool HasBannedUnit(Visit& my, const Party& party);  // that the world war has closed to him for this season

template <class Place>
Ref<Place> PlaceOf(const List<Ref<Place>>& ladder, std::int64_t accountID) {
  return Find(ladder, &Place::accountID, accountID);
}

// Draws three opponents from those not far above a player, or below him when there are too few. `Offer` keeps them.
template <class Offer, class Place>
void FindOpponents(Visit& my, const List<Ref<Place>>& ladder, int myRank) {
  constexpr int Reach = 6, Offered = 3;
  std::vector<Ref<Place>> near;
  for (auto& place : ladder)
    if (place->accountID != my.Id() && my.hub.players.Find(place->accountID) && place->warRank >= myRank - Reach &&
        (place->warRank < myRank || near.size() < Offered))
      near.push_back(place);
  while (near.size() > Offered) near.erase(near.begin() + my.Draw(0, int(near.size()) - 1));
  auto& offers = my.All<Offer>() = List<Ref<Offer>>::Empty();
  for (auto& place : near) {
    auto offer = New<Offer>();
    offer->accountID = my.Id();
    offer->matchIndex = int(offers.size()) + 1;
    offer->matchRank = place->warRank;
    offer->matchAccountID = place->accountID;
    offer->userType = place->userType;
    offers.push_back(offer);
  }
}
// Before the account goes: who was to fight him looks for others.
template <class Offer>
void Withdraw(Visit& my) {
  for (auto& other : my.hub.players.All()) {
    auto& offers = other->All<Offer>();
    if (Has(offers, &Offer::matchAccountID, my.Id())) offers = List<Ref<Offer>>::Empty();
  }
}
template <class Match, class Offer>
Ref<Match> Show(Visit& my, const Offer& offer, const War& war) {
  auto match = New<Match>();
  match->accountID = offer.matchAccountID;
  match->matchIndex = offer.matchIndex;
  match->matchRank = offer.matchRank;
  if (auto* player = my.hub.players.Find(offer.matchAccountID)) match->playData = DefenderOf(*player, war);
  return match;
}

// The latest of the fights that a player began or had to take, the newest first
template <class Log>
List<Ref<Log>> FightsOf(std::int64_t player, const List<Ref<Log>>& all, std::int64_t Log::*attacker,
                        std::int64_t Log::*defender) {
  constexpr std::size_t Shown = 50;
  auto fights = List<Ref<Log>>::Empty();
  for (auto log = all.end(); log != all.begin() && fights.size() < Shown;)
    if (--log; (**log).*attacker == player || (**log).*defender == player) fights.push_back(*log);
  return fights;
}

// Whether he stood below the other one, whose place is his now.
template <class Place>
bool TakePlace(Place& winner, Place& loser) {
  if (winner.warRank <= loser.warRank) return false;
  std::swap(winner.warRank, loser.warRank);
  return true;
}

}  // namespace sample
