#pragma once
// What one screen leaves for the next: selections, things already shown. Choices for a fight are `Chosen`
// (state/chosen.hpp). Everybody reads and writes the fields; the player's real state is ZKUserInfo. Whatever Init
// doesn't reset survives a new sign-in.
#include <set>

#include "state/pref_flag.hpp"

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

  bool userEnterToRevolution = false;
  int AFKCurFloor = -1;  // the training floor when the power-saving screen opened

  Define::ECONTENT_TYPE selecPvpContentType{};

  std::string version;
  int versionCode = 0;

  Defines::BroadCastType otherBossOpenType{};
  Defines::WorldRankArenaTier selectRankTier{};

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

  // Remembered until the next Init: for the chat, whose limits stay as they were at sign-in. All else asks
  // DataManager::GetConstValue.
  std::int64_t GetLocalConstValue(Defines::ConstDefType type);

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
  bool FirstMain = false;  // the training hub was entered since Init
  int SelectField = 0;
  Define::Scene NextScene = Define::Scene::AFKTrainingScene;  // after a story

  // Kept by the device
  static Defines::GodWarterEnhanceType GodWarterEnhanceType();
  static void SetGodWarterEnhanceType(Defines::GodWarterEnhanceType type);
  static inline const PrefFlag GachaMovieSkip{"GachaMovieSkip"};
  // The shops of the newbie event that the player has opened.
  static inline const PrefFlag NewbieShop[] = {"NewbieShop_0", "NewbieShop_1", "NewbieShop_2", "NewbieShop_3",
                                               "NewbieShop_4"};

 private:
  std::map<Defines::ConstDefType, std::int64_t> localConstDef_;
};

namespace Managers {
LocalTempDataManager& LocalTempData();
}
