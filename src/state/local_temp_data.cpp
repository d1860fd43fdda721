#include "state/local_temp_data.hpp"

#include "model/rules/parties.hpp"
#include "state/user_info.hpp"

LocalTempDataManager& Managers::LocalTempData() {
  static LocalTempDataManager data;
  return data;
}

bool LocalTempAgitData::CheckMyAgit() const {
  return Managers::LocalTempData().agitData.agitData->AccountID == ZKUserInfo::my.accountInfo->AccountID;
}

void LocalTempDataManager::Init() {
  ClearRicePotData();
  ClearDailyDungeon();
  ClearArenaData();
  ClearChallenge();
  ClearBossScoreData();
  ClearBossScoreArg();
  ClearWaveDungeonData();
  ClearSummerDungeonData();
  ClearRegionWaveDungeonData();
  ClearAgitData();
  ClearEventData();
  ClearRicePotHardData();
  ClearWorldBossDungeonData();
  ClearUnitTempData();
  localConstDef_.clear();
  FirstMain = false;
}

void LocalTempDataManager::ClearRicePotData() {
  ricePotDropDict.clear();
  ricePotDecompDict.clear();
  ricepotFloorId = ricePotMonsterKillCount = ricePotBossKillCount = 0;
  ricePotPlayTime = 0;
  ricePotLockCover = false;
}

bool LocalTempDataManager::AddRicePotDrop(const Ref<ItemData>& item) {
  auto [stored, isNew] = ricePotDropDict.emplace(std::pair(item->ItemType, item->bindType), item);
  if (isNew) stored->second = New<ItemData>(*item);
  else stored->second->ItemCount += item->ItemCount;
  return isNew;
}
void LocalTempDataManager::AddRicePotDecompList(const Ref<ItemData>& item) {
  auto [stored, isNew] = ricePotDecompDict.emplace(item->ItemType, item);
  if (!isNew) stored->second->ItemCount += item->ItemCount;
}

bool LocalTempDataManager::CheckArenaRepeat() const {
  return arena.arenaRepeatCount >= 1 && arena.arenaRepeatCount > arena.arenaCurrentRepeatCount;
}

void LocalTempDataManager::ClearBossScoreData() {
  lastestBossRaidScore = bossScorePrebestScore = bossScoreWeekPrebestScore = 0;
  lastestBossRaidPhase = bossScorePrePhase = bossScoreWeekPrePhase = 0;
  damageLogList.clear();
}

void LocalTempDataManager::SetSummerDungeonData(int dungeonID, const LocalTempSummerDungeonData& data) {
  auto [at, isNew] = summerDungeonDataDic.emplace(dungeonID, data);
  if (isNew) return;
  using Waves = LocalTempSummerDungeonData;
  for (auto wave : {&Waves::lastestSummerEventDungeonWave, &Waves::dayPreBestSummerEventDungeonWave,
                    &Waves::weeklyBestSummerEventDungeonWave})
    if (data.*wave > 0) at->second.*wave = data.*wave;
}

void LocalTempDataManager::ClearRegionWaveDungeonData() {
  lastestRegionDungeonWave = dayPreBestRegionDungeonWave = seasonBestRegionDungeonWave =
      restartRegionDungeonWave = 0;
  restartRegionRandomBox = {};
}

void LocalTempDataManager::ClearEventData() {
  ClawMachinRewards = {};
  ClawMachinDollCount = 0;
}

void LocalTempDataManager::ClearUnitTempData() {
  currentAgitExpeditionUnitInfo = nullptr;
  beforeUnitIDs.clear();
}

bool LocalTempDataManager::IsChanged(int before, int after, const std::vector<int>& beforeList) {
  if (after < 1) return false;
  bool wasEmpty = before <= 0;
  return wasEmpty || (!beforeList.empty() && std::ranges::find(beforeList, after) == beforeList.end());
}

int LocalTempDataManager::GetChangedPartySlotUnitID(const Party& party) const {
  auto slots = ExtendedHelper::GetPartyUnitListWithNone(party);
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
