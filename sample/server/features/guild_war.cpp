// The ranker war between guilds: one ladder of all players. What a rank earns each day counts for the player's guild,
// too.
#include "../guilds.hpp"
#include "state/arena/rankings.hpp"
#include "state/items/item_catalogue.hpp"
#include "wars.hpp"

namespace sample {
namespace {

using Place = RankerWarPlayData;
using Ladder = List<Ref<Place>>;

// Paid only when the free duels of the day are used up. RankerWarChallengeData merely checks that
// a duel can be paid, RankerArenaTicketConsume pays it, and ResultRankerWarChallengeData makes up
// for a payment that did not arrive.
constexpr auto Ticket = Extension::ToID(ItemTicketType::RankerWar);

RecordStore& World(const Visit& my) { return my.hub.players.world; }
int Season(const Visit& my) { return my.Season(SeasonType::RankSwapArena)->seasonCount; }
bool IsFought(const Visit& my) {
  return my.Season(SeasonType::RankSwapArena)->seasonState == int(RankSwapArenaState::Play);
}

// Guilds --------------------------------------------------------------------------------------------

Ref<RankerWarPlayGuildData> StandingOf(const Visit& my, std::int64_t guildUID, int season) {
  // A missing standing is created on the spot, so callers may use the result without a check. Even
  // a mere look, as in GuildRanking, can therefore add a record.
  auto& all = World(my).All<RankerWarPlayGuildData>();
  auto standing = Find(all, &RankerWarPlayGuildData::guildUID, guildUID, &RankerWarPlayGuildData::seasonCount, season);
  if (standing) return standing;
  standing = New<RankerWarPlayGuildData>();
  standing->guildUID = guildUID;
  standing->seasonCount = season;
  all.push_back(standing);
  return standing;
}
List<Ref<RankerWarGuildData>> GuildRanking(const Visit& my, int season) {
  auto ranking = List<Ref<RankerWarGuildData>>::Empty();
  for (auto& guild : my.hub.players.Guilds()) {
    auto entry = New<RankerWarGuildData>();
    entry->guildData = guild;
    entry->totalPoint = StandingOf(my, guild->guildUID, season)->totalPoint;
    // Guilds without points get no rank. Points of 300, 0 and 500 give rank 1 to the 500 and rank
    // 2 to the 300, and the third guild is absent. Equal points still get different ranks.
    if (entry->totalPoint > 0) ranking.push_back(entry);
  }
  ranking = SortedByKey(ranking, [](auto& entry) { return -entry.totalPoint; });
  for (int rank = 1; auto& entry : ranking) entry->warRank = rank++;
  return ranking;
}
Ref<RankerWarGuildData> GuildIn(const List<Ref<RankerWarGuildData>>& ranking, const Player& player) {
  // Without a guild nothing matches, and the entry made below carries an empty guildData. Callers
  // get an entry in either case.
  auto guild = player.guild ? player.guild->guildInfo : nullptr;
  auto entry = Find(ranking, [&](auto& one) { return guild && one.guildData->guildUID == guild->guildUID; });
  if (entry) return entry;
  entry = New<RankerWarGuildData>();             // it has no points yet
  entry->guildData = guild;
  return entry;
}

// Players -------------------------------------------------------------------------------------------

Ref<RankerWarAccountData> AccountOf(const Visit& my, Player& player) {
  auto account = player.One<RankerWarAccountData>();
  account->accountID = player.Id();
  account->guildUID = player.guild ? player.guild->guildInfo->guildUID : 0;
  // The week's total belongs to one season, and the first look in a new one clears it. The guild
  // is refreshed above at each call, with 0 for none.
  if (std::exchange(account->seasonCount, Season(my)) != Season(my)) account->weekTotalPoint = 0;
  return account;
}

// The points of a day. Who came to his guild only today earns them for himself alone.
void Earn(const Visit& my, Player& player, int rank) {
  // Fetched first, as this clears the total of an old season before today's points are added, and
  // sets the guildUID that is used below.
  auto account = AccountOf(my, player);
  auto row = DataManager::GetRankerWarPointScript(rank);
  // A day is stored here in spite of the name. CheckRankerWarPointData compares it with today to
  // pay only once a day.
  account->lastUpdateSeasonCount = my.Today();
  account->rewardRank = rank;
  account->todayPoint = row ? row->AdminstratorWarPoint : 0;
  account->weekTotalPoint += account->todayPoint;
  if (player.guild && player.guild->guildMemberInfo->joinGuildDaySeason != my.Today())
    StandingOf(my, account->guildUID, Season(my))->totalPoint += account->todayPoint;
}

Ladder PlacesIn(const Visit& my, int season) {
  return SortedByKey(FindAll(World(my).All<Place>(), &Place::seasonCount, season),
                     [](auto& place) { return place.warRank; });
}
Ref<Place> Join(const Visit& my, Player& player, int season) {
  auto place = New<Place>();
  place->seasonCount = season;
  place->accountID = player.Id();
  place->userType = KindOf(player);
  // The newcomer goes to the bottom: after 40 places he gets 41. The rank is taken before the
  // place is stored, or he would count himself. Nothing here looks for a place he already has, so
  // callers must do that.
  place->warRank = int(PlacesIn(my, season).size()) + 1;
  World(my).All<Place>().push_back(place);
  MeasureParty(player, guildWar);
  return place;
}

int LastSeason(const Visit& my) {                // that was fought
  // Seasons without places are passed over, as nobody was here to open them. -1 means that there
  // was none before this one.
  int last = -1;
  for (auto& place : World(my).All<Place>())
    if (place->seasonCount < Season(my)) last = std::max(last, place->seasonCount);
  return last;
}
// Who lives here claims his points every day, whether anybody looks or not.
void LetResidentsClaim(Visit& my, int season, int days) {
  // All the days are counted with the rank that the place has now, and only for the guild: 3 days
  // at 120 points add 360. A negative number of days adds nothing.
  for (auto& place : PlacesIn(my, season)) {
    auto* player = my.hub.players.Find(place->accountID);
    auto row = DataManager::GetRankerWarPointScript(place->warRank);
    if (player && LivesHere(*player) && player->guild && row)
      StandingOf(my, player->guild->guildInfo->guildUID, season)->totalPoint +=
          std::max(0, days) * row->AdminstratorWarPoint;
  }
}
// The people of the world had their wars before anybody came.
constexpr int DaysOfSeason = 7;
void FightFirstSeason(Visit& my) {
  // The guilds come first, since LetResidentsClaim passes over residents without one.
  FoundGuildsOfResidents(my);
  for (auto* player : Residents(my)) Join(my, *player, Season(my) - 1);
  LetResidentsClaim(my, Season(my) - 1, DaysOfSeason);
}
// The ladder as it stands now: a new season begins with the order in which the last one ended, and days that passed are
// settled first.
Ladder Places(Visit& my) {
  // Join numbers the places anew in the old order, so gaps close: if the second of three is gone,
  // the third becomes second.
  if (PlacesIn(my, Season(my)).empty()) {
    if (LastSeason(my) < 0) FightFirstSeason(my);
    for (auto& place : PlacesIn(my, LastSeason(my)))
      if (auto* player = my.hub.players.Find(place->accountID)) Join(my, *player, Season(my));
  }
  auto places = PlacesIn(my, Season(my));
  // The day is marked before anything is settled, so further calls today return the ladder without
  // paying again.
  auto claimed = int(std::exchange(World(my).Number("guildWarDay"), my.Today()));
  if (claimed == my.Today()) return places;
  // The day on which this season began: with today 105 and a start four whole days ago, it is 101.
  int first = my.Today() - int((Clock::Utc() - my.Season(SeasonType::RankSwapArena)->startTime).TotalDays());
  // Days still owed from the season before, at most a full one. If day 98 was settled last and the
  // season began on 101, these are 99 and 100, so 2 days.
  if (claimed && claimed < first) LetResidentsClaim(my, LastSeason(my), std::min(first - 1 - claimed, DaysOfSeason));
  // Only the days before today, as today follows below through Earn. In the same example 105 - 101
  // gives 4 days, and with 104 settled last it is 105 - 105, so none. At the very first settling
  // claimed is 0, and the count starts with the season.
  LetResidentsClaim(my, Season(my), my.Today() - std::max(first, claimed + 1));
  for (auto& place : places)
    if (auto* player = my.hub.players.Find(place->accountID); player && LivesHere(*player))
      Earn(my, *player, place->warRank);
  return places;
}
Ref<Place> MyPlace(Visit& my) {
  // Places has to come first: it opens the season's ladder, and a player who joined before that
  // would find it no longer empty and keep the old order from being carried over.
  auto mine = PlaceOf(Places(my), my.Id());
  return mine ? mine : Join(my, *my.player, Season(my));
}

// Everybody's floors in the tower fill the pool, from which the best guilds are paid.
std::int64_t Pool(const Visit& my) {
  constexpr std::int64_t ForFloor = 500;
  std::int64_t floors = 0;
  for (auto& player : my.hub.players.All()) floors += player->One<RicePotPlayData>()->completeFloorID;
  // Worked out anew at each call: 1000 floors make 500000, unless the limit is lower.
  return std::min(ForFloor * floors, GetConstValue(ConstDefType::RicepotTarnvelMax));
}
Items GuildReward(const Visit& my, int rank) {
  Items items;
  // A rank that is missing in either table earns nothing, which also covers guilds without a rank.
  auto reward = Find(DataManager::GetCurrentRankerWarRewardDatas(Pool(my)), &RankerWarRewardData::Rank, rank);
  auto row = Tables().AdminWarRankingInfo.Find(&AdminWarRankingInfoScript::ranking, rank);
  if (!reward || !row) return items;
  items = {reward->Tarnvel, reward->RewardItem, ItemOf(row->reward2ItemType, row->reward2ItemVal)};
  RemoveAll(items, [](auto& item) { return item.ItemType <= 0 || item.ItemCount <= 0; });
  return items;
}
Items WeekReward(int rank) {
  // An end below 1 leaves the range open: a row from 101 with end 0 holds for rank 500 as well.
  auto row = Tables().AdminWarWeeklyReward.Find(
      [=](auto& row) { return row.rankRangeStart <= rank && (row.rankRangeEnd < 1 || rank <= row.rankRangeEnd); });
  return row ? RewardsOf(*row) : Items();
}

// Answers -------------------------------------------------------------------------------------------

AT(NewDay) { my->gameProgressInfo->dailyRankerWarFreeTicket = 0; }

ANSWER(GetRankerWarData) {
  // Asked before the list below is read, so that a player who joins just now is already in it.
  say.myRank = MyPlace(my);
  MeasureParty(*my.player, guildWar);
  say.myAccountDataData = AccountOf(my, *my.player);
  for (auto& place : Places(my)) {
    auto* player = my.hub.players.Find(place->accountID);
    if (!player) continue;
    auto entry = New<RankerWarPlayAccountData>();
    entry->warRank = place->warRank;
    entry->userType = place->userType;
    entry->playData = player->Card()[0];
    say.rankerData.push_back(entry);
  }
  int last = LastSeason(my);
  say.currentSeasonData = GuildRanking(my, Season(my));
  say.preSeasonData = GuildRanking(my, last);
  say.myGuildInfo = GuildIn(say.currentSeasonData, *my.player);
  say.ricepotTaxData = Pool(my);
  say.arenaDefenceData = DefenceOf(*my.player, guildWar);
  // Places last from season to season: who stayed away for longer is paid for the one that he fought in.
  auto unpaid = std::exchange(my.Number("guildWarPaid"), last + 1);
  // The mark names the first season not yet paid and was moved on above, so a second call finds
  // nothing. With a mark of 5 and a last season of 7, places of 5 to 7 count and the mark becomes
  // 8. The rest of the reply is filled by now, and leaving early costs only the rewards.
  auto place = Find(World(my).All<Place>(), &Place::accountID, my.Id(),
                    [&](auto& one) { return one.seasonCount >= unpaid && one.seasonCount <= last; });
  if (!place) return;
  say.preSeasonRank = place;
  say.userRewards = WeekReward(place->warRank);
  // The guild's share goes to those who were members when the following season began: for a place
  // in season 7, at the start of season 8.
  if (WasMember(*my.player, my.hub.seasons.StartOf(SeasonType::RankSwapArena, place->seasonCount + 1))) {
    auto guild = GuildIn(GuildRanking(my, place->seasonCount), *my.player);
    for (auto& item : GuildReward(my, guild->warRank)) say.userRewards.push_back(item);
  }
  my.Gain(say.userRewards);
}

using Opponents = List<Ref<RankerWarMatchAccountData>>;
Opponents Offered(Visit& my) {
  auto opponents = Opponents::Empty();
  for (auto& offer : my.All<RankerWarMatchData>())
    opponents.push_back(Show<RankerWarMatchAccountData>(my, *offer, guildWar));
  return opponents;
}
Opponents Others(Visit& my) {
  FindOpponents<RankerWarMatchData>(my, Places(my), MyPlace(my)->warRank);
  return Offered(my);
}
// Opponents once offered stay until they are replaced. Only an empty list, a refresh, a stale
// challenge or a result brings others.
ANSWER(GetRankerWarMatchingData) { say.matchUsers = my.All<RankerWarMatchData>().empty() ? Others(my) : Offered(my); }
ANSWER(RefrashRankerWarMatchingData) { say.matchUsers = Others(my); }
AT(Farewell) { Withdraw<RankerWarMatchData>(my); }

bool HasFreeTicket(const Visit& my) {
  // The field counts the free duels used, not those left: with a limit of 5, the values 0 to 4
  // still allow one. NewDay sets it back.
  return my->gameProgressInfo->dailyRankerWarFreeTicket < GetConstValue(ConstDefType::RankerWarRefreshMax);
}

ANSWER(RankerWarChallengeData) {
  Need(IsFought(my), E_RankerWarChallengeData_RankSwapArenaSeasonNotPlayState);
  Need(HasFreeTicket(my) || my.Held(Ticket), E_RankerWarChallengeData_CostTicket);
  auto offer = Find(my.All<RankerWarMatchData>(), &RankerWarMatchData::matchIndex, ask.selIndex,
                    &RankerWarMatchData::matchAccountID, ask.matchAccountID);
  auto place = PlaceOf(Places(my), ask.matchAccountID);
  if (!offer || !place || place->warRank != offer->matchRank) {  // somebody was faster
    // The code is set without stopping, so that the reply can still bring new opponents.
    my.code = E_RankerWarChallengeData_NotMatchAccountID;
    say.matchUsers = Others(my);
    return;
  }
  // Only a result against this opponent will be counted.
  my.Number("guildWarOpponent") = ask.matchAccountID;
  say.matchAccountData = Show<RankerWarMatchAccountData>(my, *offer, guildWar);
}
void PayDuel(Visit& my) {
  if (HasFreeTicket(my)) ++my->gameProgressInfo->dailyRankerWarFreeTicket;
  else my.Pay(Ticket, 1);
}
constexpr auto DuelIsPaid = "guildWarDuelPaid";
ANSWER(RankerArenaTicketConsume) {
  PayDuel(my);
  my.Number(DuelIsPaid) = 1;
}

void Remember(Visit& my, const Place& mine, const Place& theirs, bool won) {
  auto log = New<RankerWarLog>();
  auto* other = my.hub.players.Find(theirs.accountID);
  log->seasonCount = Season(my);
  log->warRankAttackRank = mine.warRank;
  log->warRankAttackAccountID = my.Id();
  log->warRankAttackNickName = my->accountInfo->NickName;
  log->warRankDeffenceRank = theirs.warRank;
  log->warRankDeffenceAccountID = theirs.accountID;
  // The defender may be gone from the world, and then his name stays empty while his number is
  // kept.
  log->warRankDeffenceNickName = other ? other->data->accountInfo->NickName : "";
  log->warRankDeffenceUserType = theirs.userType;
  log->attackerWin = won;
  log->matchTime = Clock::Utc();
  World(my).All<RankerWarLog>().push_back(log);
}

// Who missed the answer tells his result again: it counts once.
ANSWER(ResultRankerWarChallengeData) {
  auto mine = say.myRank = MyPlace(my);
  auto& result = *Need(ask.rankerWarMatchPlayData);
  // Taking the opponent out is what makes a result count once: a repeated one finds 0, skips the
  // block and still gets rank and opponents.
  auto opponent = std::exchange(my.Number("guildWarOpponent"), 0);
  if (auto theirs = PlaceOf(Places(my), result.matchUserID); theirs && opponent == result.matchUserID) {
    if (!std::exchange(my.Number(DuelIsPaid), 0)) PayDuel(my);  // that request was lost
    bool won = result.state == RankWarMatchState::Win;
    // Written before TakePlace, so that the log shows the ranks with which both went into the
    // duel.
    Remember(my, *mine, *theirs, won);
    my.Count(CollectionType::ContentsPlayCollection, int(ContentsPlayCollectionType::RankerWarPlayCount));
    if (won) my.Count(CollectionType::ContentsPlayCollection, int(ContentsPlayCollectionType::RankerWarWinCount));
    HelpGuild(my, GuildMissionClearType::RankerWarChallenge);
    auto& best = my->gameProgressInfo->bestRankerWarRanking;
    // The best rank is the lowest number, and 0 means none yet: from 12 a new 9 makes 9, and from
    // 0 as well. Without the test for 0, the minimum would stay 0.
    if (won && TakePlace(*mine, *theirs)) best = best ? std::min(best, mine->warRank) : mine->warRank;
  }
  say.matchData = Others(my);
}

ANSWER(CheckRankerWarPointData) {
  auto mine = say.myRankData = MyPlace(my);
  // The player saw an outdated rank. The reply already holds the right one, and nothing is paid or
  // marked.
  if (ask.currentRank != mine->warRank) {
    my.code = E_CheckRankerWarPointData_CurrentRank;
    return;
  }
  Need(AccountOf(my, *my.player)->lastUpdateSeasonCount < my.Today(), E_CheckRankerWarPointData_LastUpdateSeasonCount);
  // Needed before Earn marks the day, so a rank without a reward row does not use it up.
  auto row =
      Need(DataManager::GetRankerWarDailyRewardScript(mine->warRank), E_CheckRankerWarPointData_GetAdminWarDailyReward);
  my.Gain(RewardsOf(*row));
  Earn(my, *my.player, mine->warRank);
  my.Count(CollectionType::ArenaCollection, int(ArenaCollectionType::RankerArenaDailyReward));
  say.currentRank = AccountOf(my, *my.player);
  say.guildData = GuildIn(GuildRanking(my, Season(my)), *my.player);
}

// For each bracket that his best rank has newly reached
ANSWER(RankerWarReward) {
  auto& progress = *my->gameProgressInfo;
  int best = progress.bestRankerWarRanking, paid = progress.rewardRankerWarRanking;
  // With brackets ending at 10, 50 and 100, a best of 40 and 80 paid before, only 50 is due: 10 is
  // not reached, and 100 was paid with the 80.
  auto due = Tables().AdminWarAchieveReward.All(
      [=](auto& row) { return best && row.rankRangeEnd >= best && (!paid || paid > row.rankRangeEnd); });
  Need(!due.empty());
  for (auto& row : due) my.Gain(RewardsOf(*row));
  progress.rewardRankerWarRanking = best;
}

ANSWER(GetRankerWarLog) {
  say.rankWarlogs = FightsOf(my.Id(), World(my).All<RankerWarLog>(), &RankerWarLog::warRankAttackAccountID,
                             &RankerWarLog::warRankDeffenceAccountID);
}

ANSWER(RankerWarGuildMemeberData) {
  if (!my.player->guild) return;
  auto places = Places(my);
  for (auto* player : my.hub.players.MembersOf(my.player->guild->guildInfo->guildUID)) {
    auto member = New<RankerWarGuildAccountData>();
    member->guildMember = CardOf(my.hub, *player);
    // Only members on the ladder get account data. AccountOf also refreshes their guild and clears
    // a total of an old season.
    if (PlaceOf(places, player->Id())) member->rankwarAccountData = AccountOf(my, *player);
    say.rankWarGuildMembers.push_back(member);
  }
}

}  // namespace

int GuildWarRank(Visit& my, Player& player) {
  // Asking can write: days are settled, and a player without a place joins at the bottom, so there
  // is a rank in any case.
  auto place = PlaceOf(Places(my), player.Id());
  return place ? place->warRank : Join(my, player, Season(my))->warRank;
}

}  // namespace sample
