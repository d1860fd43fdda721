#pragma once
// What one screen leaves for the next: selections, results of the last battle, things already shown.
// Everybody reads and writes the fields; the player's real state is ZKUserInfo. Whatever Init doesn't
// reset survives a new sign-in.
#include <set>

#include "state/damage_log.hpp"
#include "state/pref_flag.hpp"

struct PBBossScoreDungeonReward;

struct LocalTempUnitBattleLog {
  int unitID = 0;
  float hpRate = 0, damageRate = 0, defenseRate = 0, healRate = 0;
};
using UnitBattleLogs = std::vector<LocalTempUnitBattleLog>;

struct LocalTempArenaResultInfo {
  std::int64_t accountID = 0;
  std::string nick;
  bool isWin = false;
  UnitBattleLogs listBattleLog;
};

struct LocalTempArena {  // a series of arena battles
  bool isStop = false;
  bool arenaGradeUpEndCondition = false, arenaGradeDownEndCondition = false;  // when it stops
  bool arenaMaxOverMedalEndCondition = false, arenaLoseCondition = false;
  int arenaRepeatCount = 0, arenaCurrentRepeatCount = 0;  // battles asked for, and done
  int arenaWin = 0, arenaLose = 0;
  int arenaStartRank = 0, arenaStartPoint = 0;
  int arenaUseTicket = 0, arenaUseCash = 0;
  bool isRankeChange = false;
  int myRank = 0, enemyRank = 0;  // before a ranker-war duel
  std::vector<LocalTempArenaResultInfo> listBattleLog;
};

struct LocalTempChallenge {
  int floorNumber = 0;
  UnitBattleLogs lastBattleInfo;
};

struct LocalTempDailyDungeon {
  Defines::DailyDungeonType dungeonType{};
  int dungeonLevel = 0;
  UnitBattleLogs lastBattleInfo;
};

struct LocalRicePotHardDungeon {
  int dungeonId = 0, wave = 0;
  int repeatDungeonTargetCount = 0, repeatDungeonCurrentCount = 0;
  List<Ref<AFKTraningRewardData>> listItem = List<Ref<AFKTraningRewardData>>::Empty();
};

struct LocalTempSummerDungeonData {
  int lastestSummerEventDungeonWave = 0, dayPreBestSummerEventDungeonWave = 0,
      weeklyBestSummerEventDungeonWave = 0;
};

struct LocalTempAgitData {  // the house on screen, which may be another player's
  Ref<AgitData> agitData;
  List<Ref<AgitArrangement>> agitArrangements;
  List<Ref<AgitRelic>> agitRelic;

  static inline const PrefFlag agitCollectionHide{"AgitCollectionHide"};
  static inline const PrefFlag agitDecoEditHide{"AgitDecoEditHide"};

  bool CheckMyAgit() const;
};

struct LocalTempDataManager {
  void Init();  // at start, after signing in, and when the local data was deleted

  // Rice-pot tower
  std::map<std::pair<std::int64_t, Defines::ItemBindType>, Ref<ItemData>>
      ricePotDropDict;                                      // drops of this run
  std::map<std::int64_t, Ref<ItemData>> ricePotDecompDict;  // what it decomposed, by item type
  int ricepotFloorId = 0;
  int ricePotMonsterKillCount = 0, ricePotBossKillCount = 0;
  float ricePotPlayTime = 0;
  bool ricePotLockCover = false;  // the power-saving screen showed when the run began
  bool ricePotBossAceel = false;
  void ClearRicePotData();
  bool AddRicePotDrop(const Ref<ItemData>& item);  // whether it is the first of its kind
  void AddRicePotDecompList(const Ref<ItemData>& item);
  // Takes an item for decomposition, unless it is kept for a collection that still needs it.
  bool CheckAutoDecomposition(const Ref<ItemData>& item, bool keepForCollections,
                              List<Ref<ItemData>>& decompose);
  // Tells what was decomposed, one after the other.
  Task<> ItemDecompositionPushAlram(List<Ref<ItemData>> items);

  bool userEnterToRevolution = false;
  int AFKCurFloor = -1;  // the training floor when the power-saving screen opened

  LocalTempArena arena;
  void ClearArenaData() { arena = {}; }
  bool CheckArenaRepeat() const;  // a series still has battles to go

  LocalTempChallenge challenge;
  void ClearChallenge() { challenge = {}; }
  LocalTempDailyDungeon dailyDungeon;
  void ClearDailyDungeon() { dailyDungeon = {}; }
  LocalRicePotHardDungeon ricePotHard;
  void ClearRicePotHardData() { ricePotHard = {}; }

  // Boss battles
  std::int64_t lastestBossRaidScore = 0, bossScorePrebestScore = 0, bossScoreWeekPrebestScore = 0;
  std::int64_t lastestBossRaidPhase = 0, bossScorePrePhase = 0, bossScoreWeekPrePhase = 0;
  std::vector<DamageLog> damageLogList;
  void ClearBossScoreData();
  std::vector<Ref<PBBossScoreDungeonReward>> bossScoreDungeonRewardList;  // last week's, still to be shown
  void ClearBossScoreArg() { bossScoreDungeonRewardList.clear(); }
  Defines::BossScoreDungeonType selectBossScoreType{};
  Define::ECONTENT_TYPE selecPvpContentType{};
  Defines::PartyType selectGuildDungeonParty{};
  Defines::GuildBoss selectGuildBoss{};

  std::string version;
  int versionCode = 0;

  // Dungeons that are played like stories
  Define::ECONTENT_TYPE eventDungeonContentType{};
  bool eventDungeonClear = false;
  int revolutionRoadType = 0, revolutionDungeonID = 0;
  std::int64_t scenarioEventDungeonID = 0;
  int reigonFloorDungeonID = 0;
  int memberRevolutionStep = 0, memberRevolutionDungeonID = 0;

  int summerDungeonId = 0;
  std::map<int, LocalTempSummerDungeonData> summerDungeonDataDic;  // by dungeon
  void ClearSummerDungeonData() { summerDungeonDataDic.clear(); }
  LocalTempSummerDungeonData& GetSummerDungeonData(int dungeonID) { return summerDungeonDataDic[dungeonID]; }
  // Keeps the waves that data leaves at 0.
  void SetSummerDungeonData(int dungeonID, const LocalTempSummerDungeonData& data);

  int lastestWaveDungeonWave = 0, dayPreBestWaveDungeonWave = 0, seasonBestWaveDungeonWave = 0;
  void ClearWaveDungeonData() {
    lastestWaveDungeonWave = dayPreBestWaveDungeonWave = seasonBestWaveDungeonWave = 0;
  }
  int lastestRegionDungeonWave = 0, dayPreBestRegionDungeonWave = 0, seasonBestRegionDungeonWave = 0;
  int restartRegionDungeonWave = 0;                              // where a hard floor goes on
  List<Ref<RegionFloorRandomBoxScript>> restartRegionRandomBox;  // the boxes taken there so far
  void ClearRegionWaveDungeonData();

  // Other bosses, world boss, arena, data world
  std::int64_t otherBossOpenAccountID = 0;
  int otherBossCreateCount = 0;
  std::int64_t otherBossScore = 0;
  Defines::BroadCastType otherBossOpenType{};
  std::int64_t worldbossPreScore = 0, worldbossPostScore = 0;
  void ClearWorldBossDungeonData() { worldbossPreScore = worldbossPostScore = 0; }
  Defines::WorldRankArenaTier selectRankTier{};
  Defines::PartyType selectdataWorldDungeonParty{};
  int selectdataWorldDungeonIndex = 0;

  // Red dots and marks of new content
  std::vector<Defines::ContentsType> redDotContentsList;  // where the server has a reward waiting
  void SetRedDotContentsList(const List<Defines::ContentsType>& contents) {
    redDotContentsList.assign(contents.begin(), contents.end());
  }
  bool CheckRedDot(const std::vector<Defines::ContentsType>& contents) const;
  Define::ContentLockState ShowNewContent(int tutorialID) const;
  Event<Defines::ContentsOpenType> OnEnterToNewContent;  // buttons of that content drop their "new" mark
  void EnterToNewContent(Defines::ContentsOpenType content) { OnEnterToNewContent.Fire(content); }

  // Events
  List<Ref<ChangeItemData>> marbleRepeatRewardList;  // of a repeated marble run
  void ClearMarbleRepeatData() { marbleRepeatRewardList = {}; }
  int ClawMachinDollCount = 0;
  List<Ref<ItemData>> ClawMachinRewards;
  void ClearEventData();

  // Units and parties
  std::vector<int> newUnitList;                       // units that the player just got
  Ref<UnitInfoScript> currentAgitExpeditionUnitInfo;  // leads the expedition last opened
  void SetExpeditionInfo(const AgitExpeditionImproveData& expedition);
  std::vector<int> beforeUnitIDs;  // a party's slots before its last change
  void SetBeforeUnitIDs(std::vector<int> unitIDs) { beforeUnitIDs = std::move(unitIDs); }
  int GetChangedPartySlotUnitID(const Party& party) const;  // the first unit that is new in it, or -1
  static bool IsChanged(int before, int after, const std::vector<int>& beforeList);
  void ClearUnitTempData();

  std::int64_t GetLocalConstValue(Defines::ConstDefType type);  // remembered until the next Init

  // Effects and movies that are shown once
  std::set<std::string> skillExOnceDirecting, skillTrOnceDirecting;
  std::set<int> ancientSkillMovieOnceDirecting;  // units
  bool ancientSkillMovieSkip = false;

  // The house
  LocalTempAgitData agitData;
  void ClearAgitData() { agitData = {}; }
  int agitSkin = 0;
  bool agitSkinChange = false;

  // Where the player is and goes
  bool isMainTab = false;                                        // of the main menu
  DateTime recommandFriendData;                                  // when friends were last recommended, UTC
  int SelectChapter = 0, SelectDungeon = 0, SaveCheckPoint = 0;  // the next story scene
  void SaveScenarioData(int chapter, int stage, int eventID);
  bool FirstMain = false, FirstMain2 = false;  // the training hub was entered since Init, and at all
  int SelectField = 0;
  Define::Scene NextScene = Define::Scene::AFKTrainingScene;  // after a story

  // Kept by the device
  static Defines::GodWarterEnhanceType GodWarterEnhanceType();
  static void SetGodWarterEnhanceType(Defines::GodWarterEnhanceType type);
  static inline const PrefFlag GachaMovieSkip{"GachaMovieSkip"};
  // The shops of the newbie event that the player has opened.
  static inline const PrefFlag NewbieShop[] = {"NewbieShop_0", "NewbieShop_1", "NewbieShop_2", "NewbieShop_3",
                                               "NewbieShop_4"};
  static void ClearNewbieShopRedDot() {
    for (auto& shop : NewbieShop) shop = false;
  }

 private:
  std::map<Defines::ConstDefType, std::int64_t> localConstDef_;
};

namespace Managers {
LocalTempDataManager& LocalTempData();
}
