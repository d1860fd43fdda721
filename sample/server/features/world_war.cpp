// The world ranker war: two tiers with a ladder each. Every hour a rank earns points, which decide the season; who
// doesn't fight may bet on others.
#include "../mail.hpp"
#include "../gifts.hpp"
#include "model/rules/one_of.hpp"
#include "model/rules/parties.hpp"
#include "state/arena/rankings.hpp"
#include "wars.hpp"

namespace sample {
namespace {

using State = WorldRankerArenaSeasonState;
using Tier = WorldRankArenaTier;
using Place = WorldRankerArenaPlayAllData;       // its contentsGroup is the tier
using Ladder = List<Ref<Place>>;
using Entry = WorldRankerArenaPlayAccountData;

constexpr auto Ticket = Given(ItemTicketType::WorldRankerArena);
constexpr auto BettingCoin = Extension::ToID(ItemCoinType::BettingCoin);

// Shared by all players: places, matches, logs and counters of the war lie here, not with one
// account.
RecordStore& World(const Visit& my) { return my.hub.players.world; }
int Season(const Visit& my) { return my.Season(SeasonType::WorldRankerArena)->seasonCount; }
State StateNow(const Visit& my) { return State(my.Season(SeasonType::WorldRankerArena)->seasonState); }
bool IsLeague(Tier tier) { return tier == Tier::Tier1 || tier == Tier::Tier2; }
bool IsFought(const Visit& my) { return IsOneOf(StateNow(my), State::PlayAndLike, State::Play); }

// Places --------------------------------------------------------------------------------------------

Ladder PlacesIn(const Visit& my, int season, Tier tier) {
  // The list is sorted anew, but its entries are the stored places themselves. Changing one
  // through it changes the ladder for everybody.
  return SortedByKey(FindAll(World(my).All<Place>(), &Place::seasonCount, season, &Place::contentsGroup, int(tier)),
                     [](auto& place) { return place.warRank; });
}
Tier TierOf(Visit& my, Player& player) {         // the best of the guild war fight in the first one
  return GuildWarRank(my, player) <= GetConstValue(ConstDefType::JoinWorldRankerArenaCheckRank) ? Tier::Tier1
                                                                                                : Tier::Tier2;
}
// Puts a player at the end of his tier's ladder: after 12 places he gets rank 13. It doesn't look
// whether he has a place already, so callers must do that first.
Ref<Place> Join(Visit& my, Player& player, int season) {
  auto tier = TierOf(my, player);
  auto place = New<Place>();
  place->seasonCount = season;
  place->contentsGroup = int(tier);
  place->accountID = player.Id();
  place->userType = KindOf(player);
  place->warRank = place->pointRanking = int(PlacesIn(my, season, tier).size()) + 1;
  place->worldRankerTicketTime = Clock::Utc();
  World(my).All<Place>().push_back(place);
  MeasureParty(player, worldWar);
  return place;
}

void RankByPoints(const Ladder& ladder) {
  // The negative key puts the most points first. Equal points still get different numbers, so
  // there is exactly one first place in a ladder that isn't empty.
  for (int rank = 1; auto& place : SortedByKey(ladder, [](auto& place) { return -place.Point; }))
    place->pointRanking = rank++;
}
// Pays all the hours at the rank held now. They must therefore be counted before ranks are
// swapped, or the winner of a duel would also earn for the time the other one stood there.
void EarnHours(const Visit& my, int season, std::int64_t hours) {
  for (auto tier : {Tier::Tier1, Tier::Tier2}) {
    auto ladder = PlacesIn(my, season, tier);
    for (auto& place : ladder) place->Point += hours * DataManager::GetWorldrankarenapoint(place->warRank, tier);
    RankByPoints(ladder);
  }
}
// Hours count while the war is fought, whether anybody looks or not.
void CountHours(const Visit& my, int season, DateTime now) {
  // Points start only after the delay, and stop at the end of Play, so the days on which results
  // are shown earn nothing. Before the start the hours are negative or 0 and fail the comparison
  // below.
  auto begin = my.Season(SeasonType::WorldRankerArena)->startTime +
               TimeSpan::Minutes(double(GetConstValue(ConstDefType::WorldRankerArenaPointDelayTime)));
  auto end = my.hub.seasons.EndOf(SeasonType::WorldRankerArena, int(State::Play));
  auto hours = std::int64_t((std::min(now, end) - begin).TotalHours());
  // The counter belongs to the season and remembers the hours already paid. With 5 counted and 8
  // gone by, 3 are paid and 8 is stored; another call within the same hour does nothing.
  auto& counted = World(my).Number(fmt::format("world war {}, hours", season));
  if (hours > counted) EarnHours(my, season, hours - std::exchange(counted, hours));
}
void CountHours(const Visit& my) { CountHours(my, Season(my), Clock::Utc()); }

// The residents fight from the start, and had a season among themselves before.
void Begin(Visit& my) {
  // Runs its course once a season: as soon as one place of the season exists, it returns at once.
  // Anything that adds a place must call it first, or the residents would be left out.
  auto& all = World(my).All<Place>();
  if (Has(all, &Place::seasonCount, Season(my))) return;
  // Only at the very first start. The residents get places in the season before, so that there is
  // one to close and to take winners from.
  if (all.empty()) for (auto* player : Residents(my)) Join(my, *player, Season(my) - 1);
  // The last hours of the one that was fought before, however long ago: all seasons are equally long.
  CountHours(my, all.back()->seasonCount, my.Season(SeasonType::WorldRankerArena)->endTime);
  // Has to follow the count above, which finds the earlier season by the last place in the list.
  // These new places would become the last ones.
  for (auto* player : Residents(my)) Join(my, *player, Season(my));
}
// The way to a current ladder: it opens the season and pays the hours due before sorting. PlacesIn
// alone does neither.
Ladder Places(Visit& my, Tier tier) {
  Begin(my);
  CountHours(my);
  return PlacesIn(my, Season(my), tier);
}
// Only looks, and is null for who hasn't joined. Within this namespace it hides the template of
// the same name from wars.hpp, which is why that one is called as sample::PlaceOf.
Ref<Place> PlaceOf(const Visit& my, const Player& player) {
  return Find(World(my).All<Place>(), &Place::seasonCount, Season(my), &Place::accountID, player.Id());
}
Ref<Place> MyPlace(Visit& my) {                  // who comes while the war is fought takes part, with some free tickets
  Begin(my);
  CountHours(my);
  auto mine = PlaceOf(my, *my.player);
  if (!mine && IsFought(my)) mine = Join(my, *my.player, Season(my));
  // The number holds the season whose free tickets he got. It is only touched when he has a place,
  // so who comes too early doesn't lose them.
  if (mine && std::exchange(my.Number("worldWarTickets"), Season(my)) != Season(my))
    my.Gain(Ticket, GetConstValue(ConstDefType::WorldRankerArenaFreeTicket));
  return mine;
}
// Null also for who stands in the other tier. Asking can make him join, as MyPlace does.
Ref<Place> MyPlaceIn(Visit& my, Tier tier) {
  auto mine = MyPlace(my);
  return mine && mine->contentsGroup == int(tier) ? mine : nullptr;
}

Ref<Entry> EntryOf(const Visit& my, const Place& place) {
  auto entry = New<Entry>();
  CopySame(place, *entry);
  entry->arenaPoint = place.Point;
  auto* player = my.hub.players.Find(place.accountID);
  // An account that is gone gets empty data rather than null, since the search by nickname reads
  // playData of the entries without a check.
  entry->playData = player ? player->Card()[0] : New<AccountSimpleData>();
  return entry;
}
List<Ref<Entry>> EntriesOf(const Visit& my, const Ladder& ladder) {
  auto entries = List<Ref<Entry>>::Empty();
  for (auto& place : ladder) entries.push_back(EntryOf(my, *place));
  return entries;
}
List<Ref<Entry>> ByPoints(const List<Ref<Entry>>& entries) {
  return SortedByKey(entries, [](auto& entry) { return entry.pointRanking; });
}

// The winners of the seasons before this one, the oldest first
List<Ref<Entry>> Winners(Visit& my, Tier tier) {
  // Closes the season before, if that hasn't happened yet. Its last hours can still change who has
  // the most points.
  Begin(my);
  // First by points, not by rank on the ladder: holding a good rank for long counts more than
  // taking it at the end.
  auto won = FindAll(World(my).All<Place>(), &Place::contentsGroup, int(tier), &Place::pointRanking, 1,
                     [&](auto& place) { return place.seasonCount < Season(my); });
  return EntriesOf(my, SortedByKey(won, [](auto& place) { return place.seasonCount; }));
}
Ref<Entry> LastWinner(Visit& my, Tier tier) {
  auto winners = Winners(my, tier);
  return winners.empty() ? nullptr : winners.back();
}

// Bets ----------------------------------------------------------------------------------------------

using Match = WorldRankerArenaBetMatch;

// Pairs neighbours on the ladder who have no match this season yet, so matches already made, with
// their bets, stay as they are when others join later.
List<Ref<Match>> Matches(Visit& my, Tier tier) {
  // What each side starts with, as if others had bet. It gives the first bets something to win
  // from.
  constexpr std::int64_t OthersOnFirst = 300, OthersOnSecond = 200;
  auto& all = World(my).All<Match>();
  auto known = FindAll(all, &Match::seasonCount, Season(my), &Match::contentsGroup, int(tier));
  auto alone = Places(my, tier);                 // also who joined since
  RemoveAll(alone, [&](auto& place) {
    return Has(known, &Match::accountID1, place.accountID) || Has(known, &Match::accountID2, place.accountID);
  });
  // Of five who are alone, the first four make two matches. The fifth waits until a later call
  // finds him a partner.
  for (std::size_t i = 0; i + 1 < alone.size(); i += 2) {
    auto match = New<Match>();
    match->seasonCount = Season(my);
    match->contentsGroup = int(tier);
    // One counter for all seasons and tiers. Stakes and the marks of paid bets refer to a match by
    // this number alone, so it must not repeat.
    match->betUID = ++World(my).Number("lastBet");
    match->accountID1 = alone[i]->accountID, match->bettingCoin1 = OthersOnFirst;
    match->accountID2 = alone[i + 1]->accountID, match->bettingCoin2 = OthersOnSecond;
    all.push_back(match);
    known.push_back(match);
  }
  return known;
}
using Stake = WorldRankerArenaLikeData;

// The better rank wins. Who backed it shares all that was staked.
std::int64_t RewardOf(const Match& match, const Stake& stake) {
  // The coins of the match already include the stake. A bet of 100 on the first side makes 400
  // against 200 and brings 100 * 600 / 400 = 150; on the second side, 300 against 300, it brings
  // 200. Fractions are dropped, and an empty side gives 0 instead of a division by zero.
  auto side = stake.targetAccountID == match.accountID1 ? match.bettingCoin1 : match.bettingCoin2;
  return side ? stake.bettingCoin * (match.bettingCoin1 + match.bettingCoin2) / side : 0;
}
bool Won(const Visit& my, const Match& match, const Stake& stake) {
  auto rank = [&](std::int64_t accountID) {
    // Looks in the season of the match, as old bets are settled after a new one has begun. Who has
    // no place there any more ranks last, and if both are gone, neither side wins.
    auto place = Find(World(my).All<Place>(), &Place::seasonCount, match.seasonCount, &Place::accountID, accountID);
    return place ? place->warRank : INT_MAX;
  };
  return rank(stake.targetAccountID) <
         rank(stake.targetAccountID == match.accountID1 ? match.accountID2 : match.accountID1);
}
// Can't be asked twice: it marks the bets as paid while adding them up, so the caller has to hand
// out the result.
std::int64_t CoinsWon(Visit& my) {               // by bets that weren't paid yet
  std::int64_t coins = 0;
  for (auto& stake : my.All<Stake>()) {
    // Must come before the mark below. Otherwise a bet of the running season would be closed
    // before its result is known.
    if (stake->seasonCount == Season(my) && StateNow(my) != State::ViewResult) continue;
    auto match = Find(World(my).All<Match>(), &Match::betUID, stake->targetBetUID);
    // Marked whether won or lost, so a lost bet is settled for good as well.
    bool paid = std::exchange(my.player->beside.Number(fmt::format("bet {} paid", stake->targetBetUID)), 1);
    if (match && !paid && Won(my, *match, *stake)) coins += RewardOf(*match, *stake);
  }
  return coins;
}

List<Ref<WorldRankerArenaBettingData>> Bets(Visit& my, Tier tier) {
  auto bets = List<Ref<WorldRankerArenaBettingData>>::Empty();
  auto ladder = Places(my, tier);
  for (auto& match : Matches(my, tier)) {
    auto first = sample::PlaceOf(ladder, match->accountID1), second = sample::PlaceOf(ladder, match->accountID2);
    // A match is left out of the list when one of its two players is no longer on the ladder.
    if (!first || !second) continue;
    auto bet = New<WorldRankerArenaBettingData>();
    CopySame(*match, *bet);
    bet->targetAccountData1 = EntryOf(my, *first);
    bet->targetAccountData2 = EntryOf(my, *second);
    if (auto stake = Find(my.All<Stake>(), &Stake::targetBetUID, match->betUID)) {
      bet->myBetAccountID = stake->targetAccountID;
      bet->myBettingCoin = stake->bettingCoin;
      // Until the results are shown, the outcome is only that of the present ranks. The possible
      // reward is given for either outcome then, afterwards only for a bet that was won.
      bool over = StateNow(my) == State::ViewResult, won = Won(my, *match, *stake);
      bet->bettingResult = won ? BettingMatchState::Win : BettingMatchState::Lose;
      if (won || !over) bet->myRewardCoin = RewardOf(*match, *stake);
    }
    bets.push_back(bet);
  }
  return bets;
}
ANSWER(GetLikeWorldRankerArenaPlayer) { say.likeData = Bets(my, ask.rankTier); }
ANSWER(LikeWorldRankerArenaPlayer) {
  Need(StateNow(my) == State::PlayAndLike, E_LikeWorldRankerArenaPlayer_seasonStatePlayAndLike);
  auto match = Need(Find(Matches(my, ask.rankTier), &Match::betUID, ask.betUID));
  // Who fights in the match himself can't bet on his rival, only on himself. For a target from
  // outside the match this value means nothing, but then the first half of the check below
  // refuses.
  auto rival = ask.targetAccountID == match->accountID1 ? match->accountID2 : match->accountID1;
  Need(IsOneOf(ask.targetAccountID, match->accountID1, match->accountID2) && rival != my.Id(),
       E_LikeWorldRankerArenaPlayer_SelectWorldRankerArenaPlayData);
  Need(ask.coinCount >= GetConstValue(ConstDefType::WorldRankerArenaMinimumBettingCount));
  auto known = Find(my.All<Stake>(), &Stake::targetBetUID, ask.betUID);
  // More can be added to a bet, but only on the same side, since there is one stake for a match.
  Need(!known || known->targetAccountID == ask.targetAccountID, E_LikeWorldRankerArenaPlayer_SameLikePlayer);
  my.Pay(BettingCoin, ask.coinCount);
  auto stake = my.Record(&Stake::targetBetUID, ask.betUID);
  stake->seasonCount = Season(my);
  stake->targetAccountID = ask.targetAccountID;
  // The stake and its side of the match grow by the same amount. RewardOf divides by that side and
  // counts on the stake being in it.
  stake->bettingCoin += ask.coinCount;
  (ask.targetAccountID == match->accountID1 ? match->bettingCoin1 : match->bettingCoin2) += ask.coinCount;
  say.likeData = Bets(my, ask.rankTier);
}

// Units that may not fight --------------------------------------------------------------------------

// Each season bars two, of those that nobody begins with.
Ref<LBanResult> BannedUnits(Tier tier, int season) {
  // Worked out from tier and season alone and stored nowhere, so the same question gets the same
  // answer as long as the table of units doesn't change.
  auto units = Tables().UnitInfo.All([](auto& row) {
    return row.isUser && row.onList && !row.isMaster &&
           !Tables().StartParty.Find(&StartPartyScript::unitID, row.unitID);
  });
  if (units.size() < 2) return nullptr;
  // Moves on by two units a season and starts again at the end of the list: with first = 7 and 5
  // units, those at 2 and 3 are barred. A season below 0 would become a huge unsigned number,
  // hence the max.
  auto first = std::size_t(std::max(0, season)) * 2 + std::size_t(tier);
  auto banned = New<LBanResult>();
  banned->LeagueType = int(tier);
  banned->winUnitID = units[first % units.size()]->unitID;
  banned->useUnitID = units[(first + 1) % units.size()]->unitID;
  // These shares come from the same number, not from counted fights: 55 to 84 here and 35 to 74
  // below. For first = 7 they are 74 and 72.
  banned->winUnitPercent = 55 + int(first * 7 % 30);
  banned->useUnitPercent = 35 + int(first * 11 % 40);
  return banned;
}
ANSWER(GetWorldRankerArenaBanInfo) { say.benResult = BannedUnits(ask.rankTier, Season(my)); }
ANSWER(GetWorldRankerArenaNextSeasonBanInfo) {
  Need(IsLeague(ask.rankTier));
  say.benResult = StateNow(my) == State::ViewResult ? BannedUnits(ask.rankTier, Season(my) + 1) : nullptr;
}

// The lobby -----------------------------------------------------------------------------------------

Items SeasonReward(const Place& place) {
  // Goes by the ranking in points. An end below 1 leaves the range open, so it takes in the ranks
  // from its start downwards. Without a fitting row the reward is empty.
  auto row = Tables().Worldrankarena.Find(&WorldrankarenaScript::rankTier, Tier(place.contentsGroup), [&](auto& row) {
    return row.rankRangeStart <= place.pointRanking && (row.rankRangeEnd < 1 || place.pointRanking <= row.rankRangeEnd);
  });
  return row ? RewardsOf(*row) : Items();
}

// The results are shown for two days. Who comes later finds his reward in the mail.
AT(NewDay) {
  // The last season whose reward he has had, either here or when he looked at the results. At most
  // one missed season is settled in a run.
  auto paid = my.Number("worldWarPaid");
  auto missed = Find(World(my).All<Place>(), &Place::accountID, my.Id(),
                     [&](auto& place) { return place.seasonCount > paid && place.seasonCount < Season(my); });
  if (!missed) return;
  Begin(my);                                     // counts the season's last hours
  my.Number("worldWarPaid") = missed->seasonCount;
  Send(my, *my.player,
       {Said(my, {"The World Ranker War", "La guerre mondiale", "세계 순위전"}),
        Said(my, {"The season has ended. This is yours.", "La saison est finie. Ceci est à vous.",
                  "시즌이 끝났습니다. 당신의 보상입니다."}),
        SeasonReward(*missed)});
}

// Works for both kinds of answer, as long as they have the fields used here.
template <class Reply>
void Describe(Visit& my, Tier tier, Reply& say) {
  say.rankerData = EntriesOf(my, Places(my, tier));
  say.pointrankingData = ByPoints(say.rankerData);
}
template <class Reply>
void Welcome(Visit& my, Tier tier, Reply& say) {
  Describe(my, tier, say);
  say.preSeasonNumberOne = LastWinner(my, tier);
  // CoinsWon has marked the bets by now, so the coins must be paid in this same step.
  if (auto coins = CoinsWon(my)) say.likeRewards.push_back(my.Gain(BettingCoin, coins));
}

// Who fights in that tier is answered in his own way.
ANSWER(GetWorldRankerArenaData) {
  Need(IsLeague(ask.rankTier) && StateNow(my) != State::Wait, E_GetWorldRankerArenaData_seasonState);
  auto mine = MyPlaceIn(my, ask.rankTier);
  if (!mine) return Welcome(my, ask.rankTier, say);
  auto own = New<PGetWorldRankerArenaPlayerDataAck>();
  Fresh(*own, my.Id());
  own->changeData = my.changes;
  own->myRank = mine;
  own->arenaDefenceData = DefenceOf(*my.player, worldWar);
  MeasureParty(*my.player, worldWar);
  Welcome(my, ask.rankTier, *own);
  // Shares its number with the mail, so the reward comes only one way. The state is tested first:
  // otherwise the season would be marked as paid while it is still being fought.
  if (StateNow(my) == State::ViewResult && std::exchange(my.Number("worldWarPaid"), Season(my)) != Season(my))
    own->userRewards = my.Gain(SeasonReward(*mine));
  mine->attackWarRank = 0;                       // he has seen it now
  my.instead = own;
}
ANSWER(RefreshWorldRankerArenaData) {
  Need(IsLeague(ask.rankTier));
  say.myRank = MyPlaceIn(my, ask.rankTier);
  Describe(my, ask.rankTier, say);
}
ANSWER(CheckWorldRankerArenaRanking) {           // asked from everywhere: nobody joins by it
  auto mine = PlaceOf(my, *my.player);
  if (!mine) return;
  CountHours(my);
  auto& change = *say.myRankChange;
  change.rankTier = Tier(mine->contentsGroup);
  change.warRank = mine->warRank;
  change.attackWarRank = mine->attackWarRank;
  change.point = mine->Point;
  change.ranking = mine->pointRanking;
}
ANSWER(GetTopRankerRecord) { say.topRankerAccountData = Winners(my, ask.rankTier); }
ANSWER(GetWorldRankerWinner) {
  // A tier without a winner adds null, so the answer has two entries in the order of the tiers.
  for (auto tier : {Tier::Tier1, Tier::Tier2}) say.winner.push_back(LastWinner(my, tier));
}
ANSWER(GetFindWorldRaker) {
  say.findPlayer = Need(Find(EntriesOf(my, Places(my, ask.rankTier)),
                             [&](auto& entry) { return entry.playData->NickName == ask.nickName; }));
}

// Tickets come with time.
ANSWER(WorldRankArenaTicketTimeCheck) {
  auto mine = say.myRank = MyPlace(my);
  if (!mine) return;
  auto interval = TimeSpan::Minutes(double(GetConstValue(ConstDefType::WorldRankerArenaTicketAddTime)));
  // Can be negative, when he holds more than the maximum. Then nothing is added, and the clock
  // below starts again from now.
  auto room = GetConstValue(ConstDefType::WorldRankerArenaTicketMax) - my.Held(Ticket);
  auto due = (Clock::Utc() - mine->worldRankerTicketTime).ticks / interval.ticks;
  if (auto come = std::min(room, due); come > 0) my.Gain(Ticket, come);
  // Moves on by whole intervals only, to keep the time already waited. With 30 minutes for a
  // ticket, 70 gone by and room for 5, he gets 2 and 10 minutes remain. With room for 1, he gets 1
  // and the rest lapses.
  mine->worldRankerTicketTime =
      due >= room ? Clock::Utc() : mine->worldRankerTicketTime + TimeSpan{interval.ticks * due};
}

// Duels ---------------------------------------------------------------------------------------------

using Opponents = List<Ref<WorldRankerArenaMatchAccountData>>;
Opponents Offered(Visit& my) {
  auto opponents = Opponents::Empty();
  for (auto& offer : my.All<WorldRankerArenaMatchData>()) {
    auto shown = Show<WorldRankerArenaMatchAccountData>(my, *offer, worldWar);
    // The rank shown is that of the draw, but the time of the last change is read anew, since the
    // protection in a challenge depends on it.
    if (auto* player = my.hub.players.Find(offer->matchAccountID))
      if (auto place = PlaceOf(my, *player)) shown->rankChangeTime = place->rankChangeTime;
    opponents.push_back(shown);
  }
  return opponents;
}
Opponents Others(Visit& my) {
  auto mine = MyPlace(my);
  if (!mine) return Opponents::Empty();
  FindOpponents<WorldRankerArenaMatchData>(my, Places(my, Tier(mine->contentsGroup)), mine->warRank);
  return Offered(my);
}
ANSWER(GetWorldRankerArenaMatchingData) {
  // Opponents once drawn stay until he asks for others or fights, so opening the screen again
  // doesn't change them. An empty list, as Withdraw leaves it, leads to a new draw.
  say.matchUsers = my.All<WorldRankerArenaMatchData>().empty() ? Others(my) : Offered(my);
}
ANSWER(RefrashWorldRankerArenaMatchingData) { say.matchUsers = Others(my); }
AT(Farewell) { Withdraw<WorldRankerArenaMatchData>(my); }

ANSWER(WorldRankerArenaChallengeData) {
  Need(IsFought(my), E_WorldRankerArenaChallengeData_seasonState);
  Need(MyPlaceIn(my, ask.rankTier), E_WorldRankerArenaChallengeData_SelectWorldRankerArenaPlayData);
  Need(my.Held(Ticket), E_WorldRankerArenaChallengeData_GetItemTicketTypeNum);
  auto party = Find(my->partys, &Party::PartyID, worldWar.attack);
  Need(party, E_WorldRankerArenaChallengeData_GetPartyUnitDataList);
  Need(!HasBannedUnit(my, *party), E_GetWorldRankerArenaPlayerData_WorldRankerArenaBanUnitInclude);
  // Index and account must both fit a stored offer, so only opponents drawn for him can be
  // challenged.
  auto offer = Find(my.All<WorldRankerArenaMatchData>(), &WorldRankerArenaMatchData::matchIndex, ask.selIndex,
                    &WorldRankerArenaMatchData::matchAccountID, ask.matchAccountID);
  auto theirs = sample::PlaceOf(Places(my, ask.rankTier), ask.matchAccountID);
  if (!offer || !theirs || theirs->warRank != offer->matchRank) {  // somebody was faster
    // Answered with a code instead of a refusal, because the answer also has to carry the newly
    // drawn opponents.
    my.code = E_WorldRankerArenaChallengeData_NotMatchAccountID;
    say.matchUsers = Others(my);
    return;
  }
  auto shield = TimeSpan::Seconds(double(GetConstValue(ConstDefType::WorldRankerArenaProtectionTime)));
  Need(theirs->rankChangeTime + shield <= Clock::Utc(),
       E_WorldRankerArenaChallengeData_SelectWorldRankerArenaPlayDataProtection);
  // The result is accepted only for this opponent, and a later challenge replaces him.
  my.Number("worldWarOpponent") = ask.matchAccountID;
  say.matchAccountData = Show<WorldRankerArenaMatchAccountData>(my, *offer, worldWar);
}
void PayDuel(Visit& my) {
  // Must be read before paying. The clock isn't kept up while the tickets are full, and without a
  // new start all that idle time would at once count as tickets due.
  bool full = my.Held(Ticket) >= GetConstValue(ConstDefType::WorldRankerArenaTicketMax);
  my.Pay(Ticket, 1);
  // Only now one begins to come.
  if (auto mine = PlaceOf(my, *my.player); mine && full) mine->worldRankerTicketTime = Clock::Utc();
}
constexpr auto DuelIsPaid = "worldWarDuelPaid";
ANSWER(WorldRankerArenaTicketConsume) {
  PayDuel(my);
  // Tells the request with the result that the ticket is paid, so that it doesn't take a second
  // one.
  my.Number(DuelIsPaid) = 1;
}

// Notes the ranks as they are at the call, so it has to come before the places are swapped.
void Remember(Visit& my, const Place& mine, const Place& theirs, bool won) {
  auto log = New<WorldRankerArenaLog>();
  auto* other = my.hub.players.Find(theirs.accountID);
  log->seasonCount = Season(my);
  log->attackRank = mine.warRank;
  log->attackAccountID = my.Id();
  log->attackNickName = my->accountInfo->NickName;
  log->deffenceRank = theirs.warRank;
  log->deffenceAccountID = theirs.accountID;
  log->deffenceNickName = other ? other->data->accountInfo->NickName : "";
  log->deffenceUserType = theirs.userType;
  log->attackerWin = won;
  log->matchTime = Clock::Utc();
  World(my).All<WorldRankerArenaLog>().push_back(log);
}

// Who missed the answer tells his result again: it counts once.
ANSWER(ResultWorldRankerArenaChallengeData) {
  // Also pays the hours up to now, while both still hold their old ranks.
  auto mine = say.myRank = MyPlace(my);
  auto& result = *Need(ask.arenaMatchPlayData);
  // Clearing the opponent makes the result count once: told again, it finds 0, changes nothing and
  // merely gets new opponents. The check above comes first, so a request without a result doesn't
  // use up the duel.
  auto opponent = std::exchange(my.Number("worldWarOpponent"), 0);
  auto theirs = mine ? sample::PlaceOf(Places(my, Tier(mine->contentsGroup)), result.matchUserID) : nullptr;
  if (theirs && opponent == result.matchUserID) {
    if (!std::exchange(my.Number(DuelIsPaid), 0)) PayDuel(my);  // that request was lost
    bool won = result.state == RankWarMatchState::Win;
    Remember(my, *mine, *theirs, won);
    my.Count(CollectionType::ContentsPlayCollection, int(ContentsPlayCollectionType::WorldRankerArenaPlayCount));
    if (won)
      my.Count(CollectionType::ContentsPlayCollection, int(ContentsPlayCollectionType::WorldRankerArenaWinCount));
    // Beating somebody who stands lower counts as a win but moves nobody. If rank 8 beats rank 5,
    // they swap, and the loser's attackWarRank becomes 5, the rank he lost.
    if (won && TakePlace(*mine, *theirs)) {
      theirs->attackWarRank = mine->warRank;
      // Both times are set, so winner and loser alike are protected from challenges for a while.
      mine->rankChangeTime = theirs->rankChangeTime = Clock::Utc();
    }
  }
  say.matchData = Others(my);
}
ANSWER(GetWorldRankerArenaLog) {
  say.rankWarlogs = FightsOf(my.Id(), World(my).All<WorldRankerArenaLog>(), &WorldRankerArenaLog::attackAccountID,
                             &WorldRankerArenaLog::deffenceAccountID);
}

}  // namespace

// Goes by the tier and season of his own place. Without a place nothing is barred, and asking
// doesn't make him join.
bool HasBannedUnit(Visit& my, const Party& party) {
  auto mine = PlaceOf(my, *my.player);
  auto banned = mine ? BannedUnits(Tier(mine->contentsGroup), mine->seasonCount) : nullptr;
  return banned && std::ranges::any_of(ExtendedHelper::GetPartyUnitList(party), [&](auto& place) {
           return IsOneOf(place.unitID, banned->winUnitID, banned->useUnitID);
         });
}

}  // namespace sample
