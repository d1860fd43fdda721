#pragma once
// The tutorials: which of them may open, how they are shown and saved, and what their steps ask of the game.
//
// A tutorial is content: a row of the table TutorialInfo says when it may open, and the template
// "Tutorial_<id>" holds its steps (scenes/tutorial/steps.hpp). While one plays, playTutorialID tells its id.
#include "core/tutorial.hpp"

// Those that the game opens or asks for by name
enum TutorialID : int {
  StartTutorialID = 1,
  BattleBtnTutorialID,
  AutoBtnTutorialID,
  MireloPartyTutorialID,
  ActiveSkillTutorialID,
  UltimateSkillSkillTutorialID = 7,
  MetamorphosisSkillSkillTutorialID = 9,
  PrologueLastTutorialID = 100,
  ScenarioMoveTutorialID = 150,
  TutorialGachaTutorialID,
  AFKBossClearTutorialID,
  GuidMissionTutorialID,
  MainTutorialID,
  IgnitionInfoTutorialID = 161,
  EquipInfoTutorialID,
  TeamFormationTutorialID = 164,
  RevolutionTutorialID,
  FriendshipTutorialID,
  BossScoreDungeonTutorialID,
  RankerWarTutorialID,
  WorldRankerWarTutorialID,
  SkillTutorialID,
  RicePotTutorialID,
  GuildDungeonBossID,
  GuildTutorialID,
  ItemCraftTutorialID,
  PetTutorialID,
  RegionFloorTutorialID,
  AgitTutorialID,
  RicepotHardTutorialID,
  GodInventoryutorialID,
  AutoBossChallengeID,
  BossScoreLobbyTutorialID
};

class TutorialManager final : public PlayingTutorial {
 public:
  TutorialManager() { OnDispatchTutorial.Subscribe([this](auto& event) { OnTutorialEvent(event); }); }

  Handle<TutorialItem> currentItem;                // the step that is shown
  void SendEvent(const TutorialEvent& event) { OnDispatchTutorial.Fire(event); }
  void SendEvent(TutorialEventType type) { SendEvent({.tutorialEventType = type, .eventItem = currentItem}); }

  // Whether one may open now. "Check" puts it in play, and its caller shows it.
  int GetNewOpenAutoTutorialID() const;            // the next automatic one; -1: none
  bool CheckOpenAutoTutorial();
  bool CheckOpenTriggerTutorial(int tutorialID);   // on a map
  bool CheckPopupTutorial(int tutorialID);         // of a popup or a screen

  void Init();                                     // shows the one in play in place of all popups
  Task<> Show();                                   // shows it above them
  void OpenTutorial(int tutorialID, bool closeAllPopup);
  void OpenForceTutorial(int tutorialID);          // whatever should come before it counts as done

  // The end of a tutorial; -1 is the one in play.
  void SaveTutorialClient(int tutorialID = -1);    // until the next login, which counts from the story
  void SaveTutorialServer(int tutorialID = -1);
  void CompleteTutorial();                         // without saving it
  void ClearCanvas();

 private:
  void OnTutorialEvent(const TutorialEvent& event);
  void End(int tutorialID);
  Task<> OpenForced(int tutorialID);
  Task<> Breathe();                                // between two tutorials
};

namespace Managers {
inline TutorialManager& Tutorial() { return Get<TutorialManager>(); }
}
