// Rankings of players and guilds, in the player's channel or in all of them.
#include "../answer.hpp"
#include "../residents.hpp"
#include "account_stats.hpp"
#include "state/units/account_stats.hpp"

namespace sample {
namespace {

// What a ranking counts, and the fields that tell a place in it and how far that rose since yesterday
template <class Entry>
struct Ranking {
  // Pointers to fields let one function, Ranked, write the result into whichever pair of fields a
  // ranking uses.
  std::int64_t (*value)(const Entry&);
  std::int32_t Entry::*place, Entry::*risen;
};

template <class Entry>
List<Ref<Entry>> Ranked(Visit& my, RankPageType type, const List<Ref<Entry>>& entries, const Ranking<Entry>& ranking,
                        std::int64_t Entry::*id) {
  // The value is negated because the sort runs upward and the greatest should stand first.
  auto sorted = SortedByKey(entries, [&](auto& entry) { return -ranking.value(entry); });
  for (int place = 1; auto& entry : sorted) {
    auto number = [&](const char* what) -> std::int64_t& {
      // Three counters in the world for each entry of a ranking: the day it was last ranked, its
      // place then, and its last place from before that day.
      return my.hub.players.world.Number(fmt::format("ranking {} of {}, {}", int(type), (*entry).*id, what));
    };
    auto &day = number("day"), &now = number("now"), &before = number("before");
    // exchange hands back the old day, so only the first ranking of a day moves the last known
    // place to before. Later ones that day leave it, and the rise is still measured against the
    // same place.
    if (std::exchange(day, my.Today()) != my.Today()) before = now;
    // From place 5 to 3 gives a rise of 2, from 3 to 5 gives -2. An entry without an earlier place
    // shows 0.
    now = (*entry).*ranking.place = place++;
    (*entry).*ranking.risen = before ? int(before - now) : 0;
  }
  return sorted;
}

using A = AccountSimpleData;
// The order is that of the rank types 1 to 3: Players takes the entry at type - 1, and Strengthen
// counts along with it.
constexpr Ranking<A> rankings[] = {
    {[](const A& one) { return one.unitLevelExp; }, &A::unitLevelExpRanking, &A::unitLevelExpRankingDiff},
    {[](const A& one) { return one.mainBattlePoint; }, &A::mainBattlePointRanking, &A::mainBattlePointRankingDiff},
    {[](const A& one) { return std::int64_t(one.completeRicePotFloorID); }, &A::ricepotRanking,
     &A::ricepotRankingDiff}};

void Players(Visit& my, const PGetRangkingReq& ask, PGetRangkingAccountAck& say) {
  Residents(my);
  auto all = List<Ref<A>>::Empty();
  for (auto& player : my.hub.players.All()) {
    if (ask.channel == RankPageChannelType::MyChannel && player->data->accountInfo->Channel != my->accountInfo->Channel)
      continue;
    all.push_back(player->Card()[0]);
    // The floor comes from a record of its own, so it is put on the card here, before the third
    // ranking reads it.
    all.back()->completeRicePotFloorID = player->One<RicePotPlayData>()->completeFloorID;
  }
  // Types outside 1 to 3 are drawn to the nearest one, which keeps the index within the three
  // rankings.
  int type = std::clamp(int(ask.rankType), 1, 3);
  say.ranker = Ranked(my, RankPageType(type), all, rankings[type - 1], &A::accountID);
  say.myRanker = Find(say.ranker, &A::accountID, my.Id());
}

// His places in his own channel add to all his units.
void Strengthen(Visit& my) {
  // Runs each ranking as if the player had asked for it and gathers his three places in one
  // record. Limited to his own channel, the list contains him, so myRanker can be followed.
  auto places = New<A>();
  for (int type = 0; auto& ranking : rankings) {
    PGetRangkingReq ask;
    ask.rankType = RankPageType(++type);
    ask.channel = RankPageChannelType::MyChannel;
    PGetRangkingAccountAck answer;
    // This also moves the counters of the day, so places are recorded even if nobody opens the
    // rankings.
    Players(my, ask, answer);
    (*places).*ranking.place = (*answer.myRanker).*ranking.place;
  }
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetRankingAccountStats(*places, stats);
  SetAccountStats(my, AccountStatType::RankLevel, stats);
}
// Places shift while he is away, so they are taken anew when he comes and again when the day
// changes.
AT(SignIn) { Strengthen(my); }
AT(NewDay) { Strengthen(my); }

void Guilds(Visit& my, const PGetRangkingReq& ask, PGetRangkingGuildAck& say) {
  using G = GuildSimpleData;
  static constexpr Ranking<G> byLevel{[](const G& one) { return one.guildExp; }, &G::guildExpRanking,
                                      &G::guildExpRankingDiff},
      byPower{[](const G& one) { return one.totalBattlePoint; }, &G::totalBattlePointRanking,
              &G::totalBattlePointRankingDiff};
  auto all = List<Ref<G>>::Empty();
  for (auto& guild : my.hub.players.Guilds()) {
    auto entry = New<G>();
    CopySame(*guild, *entry);
    // CopySame may bring values under these names, so both start from zero before the members are
    // added up.
    entry->totalBattlePoint = entry->memberCount = 0;
    for (auto* member : my.hub.players.MembersOf(guild->guildUID)) {
      ++entry->memberCount;
      entry->totalBattlePoint += member->data->gameProgressInfo->TotalBattlePoint;
      // Only the leader's ID stands in the guild, and his name is picked up while passing over the
      // members.
      if (member->Id() == guild->masterUID) entry->masterNickname = member->data->accountInfo->NickName;
    }
    all.push_back(entry);
  }
  // Whatever is not GuildLevel is ranked by power.
  say.ranker = ask.rankType == RankPageType::GuildLevel
                   ? Ranked(my, RankPageType::GuildLevel, all, byLevel, &G::guildUID)
                   : Ranked(my, RankPageType::GuildPower, all, byPower, &G::guildUID);
  // A player without a guild gets the list alone, with myRanker left as it was.
  if (my.player->guild)
    if (auto mine = Find(say.ranker, &G::guildUID, my.player->guild->guildInfo->guildUID)) say.myRanker = mine;
}

// Players and guilds come in answers of their own.
[[maybe_unused]] const bool known = [] {
  // Entered by hand under the name of the request, since the kind of answer handed in decides
  // which ranking is meant. The pointer cast gives null for another kind; the reference cast after
  // it throws if it is no guild answer either.
  GameHub::Answers()["PGetRangkingReq"] = [](Visit& my, const Record& ask, Record& say) {
    auto& ranking = dynamic_cast<const PGetRangkingReq&>(ask);
    if (auto* players = dynamic_cast<PGetRangkingAccountAck*>(&say)) Players(my, ranking, *players);
    else Guilds(my, ranking, dynamic_cast<PGetRangkingGuildAck&>(say));
  };
  return true;
}();

}  // namespace
}  // namespace sample
