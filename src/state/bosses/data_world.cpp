/*
 * Tracks how the player and the guild stand in the areas of a season, and what the player's five
 * parties may still do. The record lists in DataWorldInfo are searched by area, account or party,
 * and the answers are mostly worked out on demand rather than stored. Much depends on the current
 * season state: it decides whether a ranking is hidden and whether a party's record belongs to now
 * or to earlier, so the same lists give other answers once the state moves on. Rewards and names
 * of areas come from the tables.
 */
#include "state/bosses/data_world.hpp"

#include "core/game_connection.hpp"
#include "core/managers.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/records.hpp"
#include "state/guild/guild.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Area = DataWorldRankingInfo;

// Both the list of other parties and the count of parties still free go through this array, so a
// party missing here would be missing from both.
static constexpr std::array parties{PartyType::DataWorldDungeon1, PartyType::DataWorldDungeon2,
                                    PartyType::DataWorldDungeon3, PartyType::DataWorldDungeon4,
                                    PartyType::DataWorldDungeon5};
static constexpr auto targets = NUMBERED(DataWorldGuildTarget, targetDungeon, 3);
static constexpr auto buffUnits = NUMBERED(DataWorldBuffUnit, unitID, 3);
static constexpr int viewResult = int(Defines::DataWorldSeasonState::ViewResult);

static int State() { return ZKUserInfo::SeasonState(SeasonType::DataWorld); }

// Areas -----------------------------------------------------------------------------------------

void DataWorldInfo::SetMyDataWorldSuccessInfo(const Ranking& data) {
  // Account and area together identify a record, so the player's records of other areas are not
  // replaced.
  Replace(myDataWorldSuccessRankInfo, data, &Area::accountID, &Area::dungeonIndex);
}
void DataWorldInfo::SetMyDataWorldFailInfo(const Ranking& data) {
  Replace(myDataWorldFailRankInfo, data, &Area::accountID, &Area::dungeonIndex);
}
DataWorldInfo::Ranking DataWorldInfo::GetMySuccessAreaInfoByDungeonID(int dungeonID) const {
  return Find(myDataWorldSuccessRankInfo, &Area::dungeonIndex, dungeonID);
}
DataWorldInfo::Ranking DataWorldInfo::GetMyGuildSuccessDataByDungeonID(int dungeonID) const {
  return Find(myGuildDataWorldSuccessRankInfo, &Area::dungeonIndex, dungeonID);
}
DataWorldInfo::Rankings DataWorldInfo::GetAreaRankingList(int dungeonID) const {
  return FindAll(areaRankingInfo, &Area::dungeonIndex, dungeonID);
}
DataWorldInfo::Rankings DataWorldInfo::GetAreaPreRanker() const {
  // The negated count puts the highest season first.
  return SortedByKey(dataWorldAreaPreTopRanker, [](auto& ranker) { return -ranker.seasonCount; });
}
DataWorldInfo::Rankings DataWorldInfo::GetDataWorldAreaConquestDungeon() const {
  // Before the first attack the result is absent even if the guild already holds areas.
  if (myDataWorldPartyAttackInfo.empty()) return {};
  auto areas = FindAll(myDataWorldSuccessRankInfo);
  // The guild's areas follow the player's own without a check for duplicates, so an area in both
  // lists appears twice.
  for (auto& area : myGuildDataWorldSuccessRankInfo) areas.push_back(area);
  return areas;
}
Ref<DataWorldRandomArea> DataWorldInfo::GetRandomBuffAreaByDungeonID(int dungeonID) const {
  return Find(randomBuffAreaList, &DataWorldRandomArea::dungeonIndex, dungeonID);
}
int DataWorldInfo::GetRecommendAreaDungeonIndex(int index) const {
  // Callers count the targets from 0 but the numbered fields start at 1, hence the shift. An index
  // outside 0 to 2 gives -1.
  return targets.Get(*recommendAreaList, index + 1, -1);
}
int DataWorldInfo::FindSameRecommendArea(int dungeonID) const {
  for (int i = 0; i < targets.size(); ++i)
    if (GetRecommendAreaDungeonIndex(i) == dungeonID) return i;
  return -1;
}

// The state from which on the ranking of an area is hidden; none for an area that never hides it.
static std::optional<int> BlindFrom(int dungeonID) {
  auto row = DataManager::GetDataWorldAreaInfoListByDungeonID(dungeonID);
  return row && row->areaRankBlind ? std::optional(int(row->areaRankBlindStartState)) : std::nullopt;
}
// Hidden from the area's start state up to, but not including, ViewResult, when the ranking shows
// again. With a start state of 3, state 2 counts as IsDataWorldBlindPre and state 3 as hidden.
bool DataWorldInfo::IsDataWorldBlind(int dungeonID) {
  auto from = BlindFrom(dungeonID);
  return from && State() < viewResult && State() >= *from;
}
bool DataWorldInfo::IsDataWorldBlindPre(int dungeonID) {
  auto from = BlindFrom(dungeonID);
  return from && State() < *from;
}
// The states before ViewResult map to consecutive string ids, so state 2 gives 58791; other values
// fall back to string 22. GetOpenStateDayString counts from the same base.
int DataWorldInfo::GetBlindDayOfWeek(int state) { return state >= 0 && state < viewResult ? 58789 + state : 22; }

// Buff units and guild members ------------------------------------------------------------------

bool DataWorldInfo::IsBuffUnit(int unitID) const {
  return std::ranges::any_of(buffUnits, [&](auto unit) { return (*buffUnitList).*unit == unitID; });
}
int DataWorldInfo::GetBuffUnitCount() const {
  // A slot with 0 holds no unit and is not counted.
  return int(std::ranges::count_if(buffUnits, [&](auto unit) { return (*buffUnitList).*unit > 0; }));
}
// The count is checked first because a sum of 0 could also come from a member who fought without
// dealing damage; -1 keeps the two cases apart.
std::int64_t DataWorldInfo::GetGuildUserTotalDealData(std::int64_t accountID) const {
  return GetGuildMemberDataWorldPlayCount(accountID)
             ? SumOf(&Area::dealGuild, myGuildUserBattleLogDatas, &Area::accountID, accountID)
             : -1;
}
int DataWorldInfo::GetGuildMemberDataWorldPlayCount(std::int64_t accountID) const {
  return CountOf(myGuildUserBattleLogDatas, &Area::accountID, accountID);
}
bool DataWorldInfo::CheckDataWorldGuildJoinable() {
  // The comparison is strict: in season 5, a member who joined in season 4 may take part, and one
  // who joined in season 5 may not. The guild data and the member's own entry must be loaded
  // before this is called.
  return ZKUserInfo::my.guildData->myGuilmemberInfo->joinGuildDataWorldSeason <
         ZKUserInfo::SeasonCount(SeasonType::DataWorld);
}

// Parties ---------------------------------------------------------------------------------------

std::int64_t DataWorldInfo::GetTicketCount() {
  // The field is subtracted, so it acts as the number of plays used: with 5 allowed and a field of
  // 2, 3 are left.
  return DataManager::GetConstValue(ConstDefType::DataWorldDungeonPlayCount) -
         ZKUserInfo::my.gameProgressInfo->dataWorldFreeTicket;
}
// Tests for a different state, not a smaller one; any record not of the current state counts as
// earlier.
static bool OfEarlierState(const DataWorldParty& party) { return party.seasonState != State(); }
Ref<DataWorldParty> DataWorldInfo::GetDataWorldPartyAttackInfo(PartyType party) const {
  return Find(myDataWorldPartyAttackInfo, [&](auto& attack) { return PartyType(attack.partyID) == party; });
}
Ref<DataWorldParty> DataWorldInfo::GetDataWorldPartyAttackInfoByDugeonID(int dungeonID) const {
  return Find(myDataWorldPartyAttackInfo, &DataWorldParty::dungeonIndex, dungeonID);
}
Ref<DataWorldParty> DataWorldInfo::GetDataWorldPartyFailInfo(PartyType party) const {
  return Find(myDataWorldPartyFailInfo,
              [&](auto& fail) { return PartyType(fail.partyID) == party && OfEarlierState(fail); });
}
Ref<DataWorldParty> DataWorldInfo::GetDataWorldPartyFailInfoByDugeonID(int dungeonID) const {
  return Find(myDataWorldPartyFailInfo, &DataWorldParty::dungeonIndex, dungeonID, OfEarlierState);
}
std::vector<PartyType> DataWorldInfo::GetDataWorldPartyList(PartyType party) {
  std::vector others(parties.begin(), parties.end());
  // erase returns how many entries it removed, so a party that isn't one of the five gives an
  // empty list instead of all five.
  return std::erase(others, party) ? others : std::vector<PartyType>();
}
// The order of the checks matters, as a party can have several records. An attack in the current
// state wins, then a loss from an earlier state, then an attack from an earlier state. A party
// that attacked in state 2 is Conquest in state 3, but Fail if a loss from state 2 is recorded
// too.
DataWorldPartyState DataWorldInfo::GetDataWorldPartyState(PartyType party) const {
  auto attacked = [&](auto when) {
    return Has(myDataWorldPartyAttackInfo,
               [&](auto& attack) { return PartyType(attack.partyID) == party && when(attack); });
  };
  if (attacked(std::not_fn(OfEarlierState))) return DataWorldPartyState::Used;
  if (GetDataWorldPartyFailInfo(party)) return DataWorldPartyState::Fail;
  return attacked(OfEarlierState) ? DataWorldPartyState::Conquest : DataWorldPartyState::None;
}
int DataWorldInfo::GetTryablePartyCount() const {
  return int(std::ranges::count(parties, DataWorldPartyState::None,
                                [&](PartyType party) { return GetDataWorldPartyState(party); }));
}
// Needs an attack record, which names the area in the message; without one nothing is shown.
void DataWorldInfo::ShowPartyStateMessage(PartyType party) const {
  auto attack = GetDataWorldPartyAttackInfo(party);
  if (!attack) return;
  auto state = GetDataWorldPartyState(party);
  int message = state == DataWorldPartyState::Used ? 57950 : state == DataWorldPartyState::Conquest ? 57951 : 0;
  auto area = DataManager::GetDataWorldAreaInfoListByDungeonID(attack->dungeonIndex);
  ShowPush(Format(Managers::String().GetString(message), Managers::String().GetString(area ? area->areaNameStr : 0)));
}

Task<bool> DataWorldInfo::SendGuildPartyCancel(PartyType party, RequestGuard& asked) const {
  constexpr int CallBack = 60469;
  // Season and state are read before the question, so the request carries the values from when the
  // player was asked, even if the state changes while the dialog is open.
  int count = ZKUserInfo::SeasonCount(SeasonType::DataWorld), state = State();
  // The order keeps the dialog from opening when there is no loss to call back or a request is
  // still under way. Both this object and the guard must outlive the wait, since the coroutine
  // uses them by reference.
  if (!GetDataWorldPartyFailInfo(party) || asked.Waiting() || co_await Ask(CallBack) != Answer::Yes) co_return false;
  co_return co_await asked.Send(DataWorldGuildPartyCancelReq(count, state, party)) == Errors::S_OK;
}

namespace DataManager {

List<Ref<ItemData>> GetDataWorldAreaReward(std::int32_t dungeonID) {
  static constexpr auto types = NUMBERED(DataWorldAreaRewardScript, itemType, 4);
  static constexpr auto counts = NUMBERED(DataWorldAreaRewardScript, itemCount, 4);
  constexpr int ofTheBuff = 4;
  auto rewards = List<Ref<ItemData>>::Empty();
  auto row = Tables().DataWorldAreaReward.Find(&DataWorldAreaRewardScript::index, dungeonID);
  if (!row) return rewards;
  // The numbered fields count from 1, and a type of 0 marks an unused slot. The fourth slot pays
  // only while the area has a random buff: with slots 1, 2 and 4 filled, the list has three
  // rewards with the buff and two without.
  for (int n = 1; n <= types.size(); ++n) {
    if (!types.Get(*row, n) ||
        (n == ofTheBuff && !ZKUserInfo::my.dataWorldInfo->GetRandomBuffAreaByDungeonID(dungeonID)))
      continue;
    rewards.push_back(ExtendedHelper::ItemOf(types.Get(*row, n), counts.Get(*row, n)));
  }
  return rewards;
}

}  // namespace DataManager

namespace DataManagerExtension {

std::string GetOpenStateDayString(const DataWorldAreaInfoScript& area) {
  constexpr int MondayName = 58789;
  // States 0 to 6 map to seven consecutive string ids, so 6 gives 58795. Other values give an
  // empty text.
  return area.dungeonOpenState >= 0 && area.dungeonOpenState <= 6
             ? Managers::String().GetString(MondayName + area.dungeonOpenState)
             : "";
}

}  // namespace DataManagerExtension
