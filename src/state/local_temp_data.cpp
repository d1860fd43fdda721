/*
 * Keeps state that lasts while the application runs, in one shared manager, and answers questions
 * about it. Init brings much of it back to a blank start, using the Clear functions for separate
 * groups. Party changes are found by comparing the remembered unit IDs with the current slots, so
 * those IDs must be stored before the party changes. The GodWarterEnhanceType setting lives in
 * Prefs instead and outlasts Init.
 */
#include "state/local_temp_data.hpp"

#include "model/rules/parties.hpp"
#include "state/arena/rankings.hpp"
#include "state/arena/series.hpp"
#include "state/dungeons/waves.hpp"
#include "state/house/agit.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

LocalTempDataManager& Managers::LocalTempData() {
  static LocalTempDataManager data;
  return data;
}

bool LocalTempAgitData::CheckMyAgit() const {
  // Both the held agit data and the account info must be present, as they are dereferenced at
  // once.
  return Managers::LocalTempData().agitData.agitData->AccountID == ZKUserInfo::my.accountInfo->AccountID;
}

void LocalTempDataManager::Init() {
  Chosen<LocalTempArena>.reset();  // a series would go on
  Chosen<RegionWaves>.reset();
  Chosen<SeasonWaves>.reset();
  ClearAgitData();
  ClearEventData();
  ClearUnitTempData();
  // Drops the cached constants, so GetLocalConstValue reads them from the tables again.
  localConstDef_.clear();
  FirstMain = false;
}

void LocalTempDataManager::ClearEventData() {
  ClawMachinRewards = {};
  ClawMachinDollCount = 0;
}

void LocalTempDataManager::ClearUnitTempData() {
  currentAgitExpeditionUnitInfo = nullptr;
  beforeUnitIDs.clear();
}

// Tells whether a slot got a new unit. With {5, 7} before, a slot going from 5 to 7 is just a move
// and gives false; going from 5 to 8 gives true. A slot that was empty counts as changed by
// whatever unit enters it, and an emptied slot never does.
bool LocalTempDataManager::IsChanged(int before, int after, const std::vector<int>& beforeList) {
  if (after < 1) return false;
  bool wasEmpty = before <= 0;
  return wasEmpty || (!beforeList.empty() && std::ranges::find(beforeList, after) == beforeList.end());
}

int LocalTempDataManager::GetChangedPartySlotUnitID(const Party& party) const {
  auto slots = ExtendedHelper::GetPartyUnitListWithNone(party);
  // Stops at the shorter list; without remembered IDs nothing is compared and the result is -1.
  for (std::size_t i = 0; i < std::min(beforeUnitIDs.size(), slots.size()); ++i)
    if (IsChanged(beforeUnitIDs[i], slots[i].unitID, beforeUnitIDs)) return slots[i].unitID;
  return -1;
}

void LocalTempDataManager::SaveScenarioData(int chapter, int stage, int eventID) {
  SelectChapter = chapter;
  SelectDungeon = stage;
  SaveCheckPoint = eventID;
}

Defines::GodWarterEnhanceType LocalTempDataManager::GodWarterEnhanceType() {
  return Defines::GodWarterEnhanceType(
      Prefs::GetInt("GodWarterEnhanceType", int(Defines::GodWarterEnhanceType::WaveController)));
}
void LocalTempDataManager::SetGodWarterEnhanceType(Defines::GodWarterEnhanceType type) {
  Prefs::SetInt("GodWarterEnhanceType", int(type));
}

std::int64_t LocalTempDataManager::GetLocalConstValue(Defines::ConstDefType type) {
  // One step both finds and reserves the entry, so the table is asked on the first call and later
  // calls return the kept value.
  auto [at, isNew] = localConstDef_.try_emplace(type);
  if (isNew) at->second = DataManager::GetConstValue(type);
  return at->second;
}

void LocalTempDataManager::SetExpeditionInfo(const AgitExpeditionImproveData& expedition) {
  int leader = 0;
  // Starting below zero lets a unit with 0 points lead. Ties keep the earlier one: points of 0, 40
  // and 40 choose the second unit.
  std::int64_t most = -1;
  for (int id : ZKUserInfo::my.agitData->GetAgitExpeditionUnitIdList(expedition.expeditionIndex)) {
    auto unit = ZKUserInfo::GetUnitInfo(id);
    auto points = unit ? DataManager::GetAgitExpeditionUnitPoint(*unit, expedition.recommendUnitGroupID) : 0;
    if (points > most) leader = id, most = points;
  }
  // If no row is found for the leader, the previously chosen unit info stays.
  if (auto row = DataManager::GetUnitInfo(leader)) currentAgitExpeditionUnitInfo = row;
}
