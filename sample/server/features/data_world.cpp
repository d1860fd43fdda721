// The data world: in a season of some days players and guilds take areas from each other. Who stands among
// the first when a day ends holds an area on, and is paid for it; the others have lost it.
#include "../answer.hpp"
#include "../guilds.hpp"
#include "../profiles.hpp"
#include "../residents.hpp"
#include "model/rules/parties.hpp"
#include "red_dots.hpp"
#include "state/party/party_types.hpp"

namespace sample {
namespace {

using Attack = DataWorld;  // a player's best one on an area in a season
using Area = DataWorldAreaInfoScript;
// Ranks the attacks of players and guilds on the areas of a season, decides who holds or has lost
// an area, and pays for the days that have ended. No ranking is stored: Ranking builds it anew
// from the attack lists of all players, for whichever season and day is asked. A fight goes from
// StartDataWorld, which checks, takes the entry and leaves a mark, to EndDataWorld, which keeps
// the attack and binds the party to the area. IsLost frees parties and areas again, and PaidDays
// remembers how far the rewards have been paid.
constexpr int LastDay = 6;  // then the results are told
constexpr auto Ticket = Extension::ToID(ItemTicketType::DataWorld);
constexpr auto attackers = NUMBERED(Attack, unitID, 6);
constexpr auto buffUnits = NUMBERED(DataWorldBuffUnit, unitID, 3);

int Season(const Visit& my) { return my.Season(SeasonType::DataWorld)->seasonCount; }
int Today(const Visit& my) { return my.Season(SeasonType::DataWorld)->seasonState; }
bool OfGuilds(const Area& area) { return area.areaType == DataWorldAreaType::Guild; }
Ref<Area> AreaOf(int index) { return Tables().DataWorldAreaInfo.Find(&Area::index, index); }
// 0 stands for no guild, and PlaceOf counts on it: it finds no place for 0.
std::int64_t GuildOf(const Player& player) { return player.guild ? player.guild->guildInfo->guildUID : 0; }

// The people of the world attack, too, each some of the areas as soon as they are open.
void AttackOfResidents(Visit& my, int season) {
  // Comes first, since residents without a guild are passed over on guild areas below.
  FoundGuildsOfResidents(my);
  int number = 0;
  for (auto* player : Residents(my)) {
    auto& all = player->All<Attack>();
    // Taken before the loop adds anything, so one attack in the season is enough to leave a
    // resident alone. That makes it harmless to call this before each ranking.
    bool fought = bool(Find(all, &Attack::seasonCount, season));
    ++number;
    for (auto& area : Tables().DataWorldAreaInfo) {
      // Leaves out a third of the pattern, a different one for neighbouring residents: number 1
      // skips the areas with index 2, 5 and 8, number 2 those with 1, 4 and 7.
      if (fought || (number + area->index) % 3 == 0 || (OfGuilds(*area) && !GuildOf(*player))) continue;
      auto attack = New<Attack>();
      attack->accountID = player->Id();
      attack->guildUID = GuildOf(*player);
      attack->seasonCount = season;
      attack->dungeonIndex = area->index;
      // Dated to the day the area opens, so that rankings of earlier days do not show it.
      attack->seasonState = area->dungeonOpenState;
      // The score follows from the power and falls with the map: 12000 on mapID 3 makes 4000.
      attack->totalPower = player->data->gameProgressInfo->TotalBattlePoint;
      (OfGuilds(*area) ? attack->dealGuild : attack->dealAccount) = attack->totalPower / area->mapID;
      all.push_back(attack);
    }
  }
}

// Rankings ------------------------------------------------------------------------------------------

struct Place {
  std::int64_t who = 0, deal = 0;  // an account, or a guild with what all its members did
  Player* best = nullptr;          // his attack, or the guild's strongest
  // Only the strongest single attack, while deal is the sum. Members with 300 and 500 give a deal
  // of 800 and the attack with 500.
  Ref<Attack> attack;
  int rank = 0;
};
using Places = std::vector<Place>;

// As it stood when that day ended
Places Ranking(Visit& my, const Area& area, int season, int day) {
  AttackOfResidents(my, season);
  Places places;
  for (auto& player : my.hub.players.All())
    for (auto& attack : player->All<Attack>()) {
      // Attacks up to and including that day count. As Keep replaces an older attack, a player who
      // fights again today vanishes from yesterday's ranking.
      if (attack->seasonCount != season || attack->dungeonIndex != area.index || attack->seasonState > day) continue;
      auto deal = OfGuilds(area) ? attack->dealGuild : attack->dealAccount;
      // The guild is the one noted in the attack, so a score stays with it when the member moves
      // on.
      auto who = OfGuilds(area) ? attack->guildUID : player->Id();
      auto known = std::ranges::find(places, who, &Place::who);
      auto& place = known == places.end() ? places.emplace_back(Place{.who = who}) : *known;
      if (!place.attack || deal > (OfGuilds(area) ? place.attack->dealGuild : place.attack->dealAccount))
        place.best = player.get(), place.attack = attack;
      place.deal += deal;
    }
  // Equal deals keep the order in which they were found and still get different ranks, since ranks
  // simply count up from 1.
  std::ranges::stable_sort(places, std::greater(), &Place::deal);
  for (int rank = 1; auto& place : places) place.rank = rank++;
  return places;
}
// The pointer leads into the given list, so the caller has to keep that list in a variable for as
// long as the place is used.
const Place* PlaceOf(const Places& places, std::int64_t who) {
  auto place = std::ranges::find(places, who, &Place::who);
  return who && place != places.end() ? &*place : nullptr;
}
// A limitCount of -1 means that everybody holds. With a limit of 10, rank 10 holds and rank 11
// does not.
bool Holds(const Area& area, const Place& place) { return area.limitCount == -1 || place.rank <= area.limitCount; }
std::int64_t Self(const Visit& my, const Area& area) { return OfGuilds(area) ? GuildOf(*my.player) : my.Id(); }

// He stood too low when a day ended, and nothing was done about it since.
bool IsLost(Visit& my, const Area& area) {
  auto self = Self(my, area);
  // The area is lost only if both rankings say so: with a limit of 10, rank 12 yesterday and 11
  // now is lost, rank 12 yesterday and 9 now is not.
  auto before = Ranking(my, area, Season(my), Today(my) - 1), now = Ranking(my, area, Season(my), Today(my));
  auto *old = PlaceOf(before, self), *place = PlaceOf(now, self);
  // Only old is tested for null. Whoever has a place up to yesterday also has one up to today,
  // because the later day takes in the same attacks and more.
  return old && !Holds(area, *old) && !Holds(area, *place) &&
         (OfGuilds(area) || place->attack->seasonState < Today(my));
}

Ref<DataWorldRankingInfo> Tell(const Visit& my, const Area& area, const Place& place) {
  auto entry = New<DataWorldRankingInfo>();
  // Copied first, because the lines below replace the values of the single attack with those of
  // the place, such as the summed deal.
  CopySame(*place.attack, *entry);
  entry->accountID = place.best->Id();
  entry->ranking = place.rank;
  entry->dealAccount = place.deal;
  entry->dealGuild = OfGuilds(area) ? place.deal : 0;
  entry->simpleInfo = place.best->Card()[0];
  // Stays blank when no guild has the UID of the attack.
  entry->guildSimpleInfo = New<GuildSimpleData>();
  for (auto& guild : my.hub.players.Guilds())
    if (guild->guildUID == place.attack->guildUID) CopySame(*guild, *entry->guildSimpleInfo);
  return entry;
}

// The season ----------------------------------------------------------------------------------------

// One area of each kind is blessed, another one in each season.
List<Ref<DataWorldRandomArea>> Blessed(int season) {
  auto blessed = List<Ref<DataWorldRandomArea>>::Empty();
  for (auto& first : Tables().DataWorldAreaInfo) {
    // The first area met of a group stands for the whole group; the later ones are passed over.
    if (Find(blessed, &DataWorldRandomArea::rewardGroup, first->randomRewardGroup)) continue;
    auto group = Tables().DataWorldAreaInfo.All(&Area::randomRewardGroup, first->randomRewardGroup);
    auto area = New<DataWorldRandomArea>();
    area->seasonCount = season;
    area->rewardGroup = first->randomRewardGroup;
    // Goes round the group by season: with 4 areas, season 5 takes position 1 and season 6
    // position 2. Nothing is drawn, so PayArea gets the same result for a season long past.
    area->dungeonIndex = group[std::size_t(season) % group.size()]->index;
    blessed.push_back(area);
  }
  return blessed;
}
Ref<DataWorldBuffUnit> BuffUnits(int season) {
  auto chosen = New<DataWorldBuffUnit>();
  chosen->seasonCount = season;
  Ref<DataWorldBuffUnitScript> row;
  // The last matching row wins, which gives the newest one as long as the table is sorted by
  // season.
  for (auto& one : Tables().DataWorldBuffUnit)
    if (one->seasonCount <= season) row = one;
  if (!row) return chosen;
  auto units = Tables().DataWorldBuffUnitInfo.All(&DataWorldBuffUnitInfoScript::group, row->targetGroup);
  // Ends at whichever is smallest: the wanted count, the fields there are, or the units in the
  // group. With 5 units, season 4 picks positions 4, 0 and 1.
  for (int i = 0; i < std::min(row->buffUnitCount, buffUnits.size()) && std::size_t(i) < units.size(); ++i)
    *buffUnits.Find(*chosen, i + 1) = units[std::size_t(season + i) % units.size()]->unitID;
  return chosen;
}
Ref<DataWorldGuildTarget> TargetsOf(const Visit& my) {
  auto guild = GuildOf(*my.player);
  auto& all = my.hub.players.world.All<DataWorldGuildTarget>();
  auto targets = guild ? Find(all, &DataWorldGuildTarget::guildUID, guild) : nullptr;
  // Targets of an earlier season count as none. The blank ones made here are only returned, not
  // stored.
  if (!targets || targets->seasonCount != Season(my)) {
    targets = New<DataWorldGuildTarget>();
    targets->guildUID = guild;
    targets->seasonCount = Season(my);
  }
  return targets;
}
AT(NewDay) { my->gameProgressInfo->dataWorldFreeTicket = 0; }

// Parties that have lost a player's area are free again; a guild's have to be called back.
template <class Lists>
void TellParties(Visit& my, Lists& say) {
  for (auto& party : my.All<DataWorldParty>()) {
    auto area = party->seasonCount == Season(my) ? AreaOf(party->dungeonIndex) : nullptr;
    if (!area) continue;
    bool lost = IsLost(my, *area);
    // A lost area of his own is told only as lost, a lost guild area in both lists, since its
    // party remains bound until DataWorldGuildPartyCancel.
    if (!lost || OfGuilds(*area)) say.myDataWorldParty.push_back(party);
    if (lost) say.myDataWorldFailRankerParty.push_back(party);
  }
}

ANSWER(GetDataWorldInfo) {
  for (auto& area : Tables().DataWorldAreaInfo) {
    auto places = Ranking(my, *area, Season(my), Today(my));
    auto* place = PlaceOf(places, Self(my, *area));
    // Without a place there is neither a held nor a lost area to tell of.
    if (!place) continue;
    auto& held = OfGuilds(*area) ? say.myGuildDataWorldTopRankings : say.myDataWorldRankings;
    auto& lost = OfGuilds(*area) ? say.myGuildDataWorldTopFailRankings : say.myDataWorldFailRankings;
    (IsLost(my, *area) ? lost : held).push_back(Tell(my, *area, *place));
  }
  TellParties(my, say);
  say.dataWorldRandomArea = Blessed(Season(my));
  say.dataWorldBuffUnit = BuffUnits(Season(my));
  say.dataWorldGuildTarget = TargetsOf(my);
}
ANSWER(GetDataWorldDungeonInfo) {
  auto area = AreaOf(ask.dungeonIndex);
  if (!area) return;
  for (auto& place : Ranking(my, *area, Season(my), Today(my)))
    say.dataWorldDungeonRankings.push_back(Tell(my, *area, place));
  // Up to five earlier seasons, never before the first: in season 8 these are 3 to 7. Only the
  // winner as of the last day is told.
  for (int season = std::max(1, Season(my) - 5); season < Season(my); ++season)
    if (auto places = Ranking(my, *area, season, LastDay); !places.empty())
      say.dataWorldPreTopRankers.push_back(Tell(my, *area, places[0]));
}

// Attacks -------------------------------------------------------------------------------------------

template <class Request>
std::int64_t FightOf(const Request& ask) {
  // Area 12 with party type 3 gives 1203, which stays unique while party types are below 100.
  // EndDataWorld compares it with the mark left at the start.
  return ask.dungeonIndex * 100 + int(ask.partyType);
}

ANSWER(StartDataWorld) {
  // The client may still show an earlier day, so its view of season and day has to agree with the
  // server's.
  Need(ask.sesasonCount == Season(my) && ask.seasonState == Today(my), E_StartDataWorld_NotSameSeasonState);
  auto area = Need(AreaOf(ask.dungeonIndex), E_StartDataWorld_GetDataWorldAreaInfo);
  Need(Today(my) <= LastDay, E_StartDataWorld_seasonStateClose);
  Need(Today(my) >= area->dungeonOpenState, E_StartDataWorld_DungeonOpenState);
  Need(DataManagerExtension::GetDataWorldAreaType(ask.partyType) == area->areaType,
       OfGuilds(*area) ? E_StartDataWorld_CheckDataWorldGuildPartyType : E_StartDataWorld_CheckDataWorldUserPartyType);
  if (OfGuilds(*area)) {
    Need(GuildOf(*my.player), E_StartDataWorld_NotJoinGuild);
    // Who joined during this season has to wait for the next one.
    Need(my.player->guild->guildMemberInfo->joinGuildDataWorldSeason < Season(my),
         E_StartDataWorld_NotJoinDataWorldSeason);
  }
  for (auto& party : my.All<DataWorldParty>()) {
    if (party->seasonCount != Season(my)) continue;
    auto fought = AreaOf(party->dungeonIndex);
    // Only a lost area of his own frees its party by itself.
    bool free = fought && IsLost(my, *fought) && !OfGuilds(*fought);
    Need(free || PartyType(party->partyID) != ask.partyType, E_StartDataWorld_PlayParty);
    // The same area may be attacked again only after it was lost, even with another party.
    Need(party->dungeonIndex != ask.dungeonIndex || IsLost(my, *area), E_StartDataWorld_PlayDungeon);
  }
  // Stands behind the checks, so a refused start costs neither a free entry nor a ticket.
  auto& used = my->gameProgressInfo->dataWorldFreeTicket;
  if (used < GetConstValue(ConstDefType::DataWorldDungeonPlayCount)) ++used;
  else my.Pay(Ticket, 1, E_StartDataWorld_CheckDataWorldTicket);
  my.Number("dataWorldFight") = FightOf(ask);
}

// What a player does for his guild adds up.
Ref<Attack> AttackWith(const Visit& my, const Area& area, PartyType type, std::int64_t score) {
  auto attack = New<Attack>();
  attack->accountID = my.Id();
  attack->guildUID = GuildOf(*my.player);
  attack->seasonCount = Season(my);
  attack->dungeonIndex = area.index;
  attack->seasonState = Today(my);
  if (OfGuilds(area)) {
    auto before = Find(my.All<Attack>(), &Attack::seasonCount, Season(my), &Attack::dungeonIndex, area.index);
    // With 300 from before and 200 now the new attack carries 500. It can therefore replace the
    // old one without losing anything.
    attack->dealGuild = score + (before ? before->dealGuild : 0);
  } else {
    // Stands alone, without regard to an earlier score on this area.
    attack->dealAccount = score;
  }
  attack->totalPower = PowerOf(*my.player, *PartyOf(*my.player, type));
  if (auto party = Find(my->partys, &Party::PartyID, type))
    for (auto [slot, unitID] : ExtendedHelper::GetPartyUnitList(*party))
      if (slot < attackers.size()) *attackers.Find(*attack, slot + 1) = unitID;
  return attack;
}
void Keep(const Visit& my, const Ref<Attack>& attack) {
  // The three keys leave a player one attack for each area and season.
  Replace(my.All<Attack>(), attack, &Attack::accountID, &Attack::seasonCount, &Attack::dungeonIndex);
}

ANSWER(EndDataWorldPreRank) {
  auto area = Need(AreaOf(ask.dungeonIndex), E_EndDataWorldPreRank_GetDataWorldAreaInfo);
  Need(IsScore(ask.endScore) && ask.seasonState == Today(my), E_EndDataWorldPreRank_NotSameSeasonState);
  auto mine = AttackWith(my, *area, ask.partyType, ask.endScore);
  auto& all = my.All<Attack>();
  // Ranking reads the stored lists, so the attack has to be put in for a moment. The copy allows
  // it to be taken out again.
  auto before = all.Copy();
  Keep(my, mine);
  auto places = Ranking(my, *area, Season(my), Today(my));
  // Must come before the Need below, which can end the answer early and would leave the trial
  // attack in the list.
  all = before;  // it was only a look
  auto* place = Need(PlaceOf(places, Self(my, *area)), E_StartDataWorld_NotJoinGuild);  // he may have left it
  say.rankPreview = Tell(my, *area, *place);
}
ANSWER(EndDataWorld) {
  auto area = Need(AreaOf(ask.dungeonIndex), E_EndDataWorld_GetDataWorldAreaInfo);
  Need(IsScore(ask.endScore) && ask.sesasonCount == Season(my) && ask.seasonState == Today(my),
       E_EndDataWorld_NotSameSeasonState);
  // Taking the mark makes a repeated request harmless: without it a guild score of 200 would be
  // added twice. The ranking is still told.
  bool first = std::exchange(my.Number("dataWorldFight"), 0) == FightOf(ask);  // else he missed the answer
  if (ask.save && first) {
    Keep(my, AttackWith(my, *area, ask.partyType, ask.endScore));
    auto& parties = my.All<DataWorldParty>();
    // Clears whichever party was bound to this area before, and bindings from other seasons. The
    // record for this party is then reused or made, which also releases it from a lost area.
    std::erase_if(parties.Make(),
                  [&](auto& old) { return old->dungeonIndex == ask.dungeonIndex || old->seasonCount != Season(my); });
    auto party = my.Record(&DataWorldParty::partyID, int(ask.partyType));
    party->dungeonIndex = ask.dungeonIndex;
    party->seasonCount = Season(my);
    party->seasonState = Today(my);
    my.Count(CollectionType::DataWorld, 1);
  }
  auto places = Ranking(my, *area, Season(my), Today(my));
  auto* place = PlaceOf(places, Self(my, *area));
  if (ask.save && place && !OfGuilds(*area)) say.myDataWorldRanking = Tell(my, *area, *place);
  else say.myDataWorldRanking = nullptr;  // whatever comes is taken for an area of his own
}

// What the areas pay --------------------------------------------------------------------------------

void PayArea(Visit& my, const Area& area, const Place& place, int season, int day,
             List<Ref<DataWorldReward>>& rewards) {
  auto row = Tables().DataWorldAreaReward.Find(&DataWorldAreaRewardScript::index, area.index);
  // An area without a row in the reward table pays nothing.
  if (!row) return;
  auto reward = New<DataWorldReward>();
  reward->accountID = my.Id();
  reward->seasonCount = season;
  reward->seasonState = day;
  reward->ranking = place.rank;
  reward->dungeonIndex = area.index;
  CopySame(*row, *reward);
  // The fourth reward belongs to the blessed areas only. It has to be cleared before Gain, or it
  // would be handed out and logged.
  if (!Find(Blessed(season), &DataWorldRandomArea::dungeonIndex, area.index))
    reward->itemType4 = reward->itemCount4 = 0;
  my.Gain(RewardsOf(*reward));
  rewards.push_back(reward);
  my.All<DataWorldReward>().push_back(reward);
}
// The days of a season for which he was paid
std::int64_t& PaidDays(const Visit& my, int season) { return my.Number(fmt::format("data world {} paid", season)); }
// Holds a copy of the place, since the ranking it comes from is gone by the time it is paid.
struct Due {
  int season, day;
  Ref<Area> area;
  Place place;
};
// Where he has fought, or anybody for his guild: nowhere else can he have a place.
std::set<int> FoughtIn(Visit& my, int season) {
  // Their attacks have to exist before areas are collected, in case one was made for his guild.
  AttackOfResidents(my, season);
  auto guild = GuildOf(*my.player);
  std::set<int> areas;
  for (auto& player : my.hub.players.All())
    for (auto& attack : player->All<Attack>())
      if (attack->seasonCount == season && (player.get() == my.player || (guild && attack->guildUID == guild)))
        areas.insert(attack->dungeonIndex);
  return areas;
}
DateTime EndOf(const Visit& my, int season, int day) {
  // Days count from 0, so day 0 ends one day after the season's start and day 6 after seven.
  return my.hub.seasons.StartOf(SeasonType::DataWorld, season) + TimeSpan::Days(day + 1);
}
// This season, the last one, and earlier ones in which he fought before he stayed away
std::set<int> UnpaidSeasons(Visit& my) {
  // An ordered set: a season named twice is handled once, and the oldest is paid first.
  std::set<int> seasons{Season(my) - 1, Season(my)};
  for (auto& attack : my.All<Attack>())
    if (PaidDays(my, attack->seasonCount) <= LastDay) seasons.insert(attack->seasonCount);
  return seasons;
}
std::vector<Due> DueRewards(Visit& my) {
  std::vector<Due> due;
  for (int season : UnpaidSeasons(my)) {
    auto fought = FoughtIn(my, season);
    // A past season has all 7 days behind it; in the current one today is still running and is
    // left out.
    int ended = season < Season(my) ? LastDay + 1 : Today(my);
    // PaidDays is the number of days settled and so also the next one due: with 2 paid and today
    // 4, days 2 and 3 follow.
    for (int day = int(PaidDays(my, season)); day < ended; ++day)
      for (auto& area : Tables().DataWorldAreaInfo) {
        // Spares a full ranking for areas where he cannot have a place.
        if (!fought.contains(area->index)) continue;
        // For a guild area he must have belonged to the guild when that day ended, not just now.
        if (OfGuilds(*area) && !WasMember(*my.player, EndOf(my, season, day))) continue;
        auto places = Ranking(my, *area, season, day);
        auto* place = PlaceOf(places, Self(my, *area));
        if (place && Holds(*area, *place)) due.push_back({season, day, area, *place});
      }
  }
  return due;
}
ANSWER(GetDataWorldRankReward) {
  for (auto& due : DueRewards(my)) PayArea(my, *due.area, due.place, due.season, due.day, say.dataWorldRewards);
  // Moved on only after the payments, and also for days that brought him nothing, so the same
  // request finds nothing due the next time.
  for (int season : UnpaidSeasons(my)) PaidDays(my, season) = season < Season(my) ? LastDay + 1 : Today(my);
}
// Uses the same reckoning as the payment, so the notice disappears once the rewards are fetched.
const WaitsFor rewards(ContentsType::DataWorld, [](Visit& my) { return !DueRewards(my).empty(); });
ANSWER(GetDataWorldRewardInfo) {
  say.myDataWorldRewardInfo = FindAll(my.All<DataWorldReward>(), &DataWorldReward::seasonCount, Season(my));
}

// Guilds --------------------------------------------------------------------------------------------

ANSWER(GetDataWorldGuildUserInfo) {
  auto& own = OwnGuild(my, E_StartDataWorld_NotJoinGuild);
  // Members may be residents, whose attacks would otherwise be missing until somebody asks for a
  // ranking.
  AttackOfResidents(my, Season(my));
  for (auto* member : my.hub.players.MembersOf(own.guildInfo->guildUID)) {
    say.guildMembers.push_back(CardOf(my.hub, *member));
    for (auto& attack : member->All<Attack>())
      if (attack->seasonCount == Season(my) && attack->seasonState == Today(my)) {
        auto entry = New<DataWorldRankingInfo>();
        CopySame(*attack, *entry);
        entry->accountID = member->Id();
        entry->dealGuild = std::max(attack->dealGuild, attack->dealAccount);  // the log tells of both kinds
        say.dataWorldGuildUserInfos.push_back(entry);
      }
  }
}
ANSWER(SetDataWorldGuildTarget) {
  auto& own = OwnGuildAsManager(my, E_SetDataWorldGuildTarget_NotGuildMaster);
  auto& wish = *Need(ask.dataWorldGuildTarget, E_SetDataWorldGuildTarget_DataWorldGuildTargetisNull);
  for (int index : {wish.targetDungeon1, wish.targetDungeon2, wish.targetDungeon3}) {
    // 0 leaves a target open; any other index has to name an existing guild area.
    auto area = index ? AreaOf(index) : nullptr;
    Need(!index || (area && OfGuilds(*area)), E_SetDataWorldGuildTarget_CheckGuildTargetDungeon);
  }
  auto targets = New<DataWorldGuildTarget>(wish);
  // Guild and season are set here, whatever the client sent along. Replace then leaves one entry
  // for each guild.
  targets->guildUID = own.guildInfo->guildUID;
  targets->seasonCount = Season(my);
  Replace(my.hub.players.world.All<DataWorldGuildTarget>(), targets, &DataWorldGuildTarget::guildUID);
  say.dataWorldGuildTarget = targets;
}
ANSWER(DataWorldGuildPartyCancel) {
  auto& parties = my.All<DataWorldParty>();
  auto party = Need(
      Find(parties, &DataWorldParty::partyID, int(ask.partyType), &DataWorldParty::seasonCount, Season(my)),
      E_DataWorldGuildPartyCancel_NotDataWorldPlay);
  auto area = AreaOf(party->dungeonIndex);
  Need(area && OfGuilds(*area), E_DataWorldGuildPartyCancel_DataWorldAreaTypeGuild);
  // A party on an area the guild still holds cannot be called back.
  Need(IsLost(my, *area), E_DataWorldGuildPartyCancel_CheckFailRanker);
  // Without this entry StartDataWorld finds the party free. The lists told next no longer contain
  // it.
  std::erase(parties.Make(), party);
  TellParties(my, say);
}

}  // namespace
}  // namespace sample
