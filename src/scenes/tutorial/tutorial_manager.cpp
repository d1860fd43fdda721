/*
 * Decides which tutorial may open, shows it and carries out what its steps ask for. The shared
 * state is playTutorialID, where -1 means that none plays: the Check methods claim it if it is
 * free, and Init or Show then opens the tutorial it names. OpenTutorial and OpenForceTutorial wait
 * a moment and take it over without asking. Saving and completing both lead to End, which tells
 * the listeners and frees it. OnTutorialEvent turns the events of steps into these calls, popups
 * or requests to the server.
 */
#include "scenes/tutorial/tutorial_manager.hpp"

#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/option.hpp"
#include "model/popups/arena.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/hub.hpp"
#include "model/popups/missions.hpp"
#include "model/popups/story.hpp"
#include "scenes/tutorial/steps.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/content_open.hpp"
#include "state/local_data.hpp"
#include "state/party/party_skills.hpp"
#include "state/shop/shop.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "state/story/tutorials.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_stack.hpp"

using Define::EPOPUP_TYPE, Defines::TutorialType;

namespace {

PopupStack& Popups() { return Managers::Get<PopupStack>(); }

void SetMenuVisible(bool visible) {
  if (auto* scene = Managers::Scene().CurrentScene()) scene->SetMenuVisible(visible);
}

}  // namespace

// Which may open ----------------------------------------------------------------------------------

int TutorialManager::GetNewOpenAutoTutorialID() const {
  if (playTutorialID != -1) return -1;
  // The first match in table order wins: of type Auto, not yet read and open by its conditions.
  // Nothing is claimed here; CheckOpenAutoTutorial does that.
  for (auto& row : Tables().TutorialInfo)
    if (row->tutorialType == TutorialType::Auto && !ZKUserInfo::CheckTutorialClearList(row->tutorialID) &&
        DataManagerExtension::CheckOpenTutorial(*row))
      return row->tutorialID;
  return -1;
}
bool TutorialManager::CheckOpenAutoTutorial() {
  int next = GetNewOpenAutoTutorialID();
  if (next != -1) playTutorialID = next;
  return next != -1;
}
// A true result has claimed the slot, so the caller must go on to Init, which frees it again if
// the tutorial was already read.
bool TutorialManager::CheckOpenTriggerTutorial(int tutorialID) {
  if (playTutorialID != -1) return false;
  auto row = DataManager::GetTriggerTutorial(tutorialID);
  if (!row || !DataManagerExtension::CheckOpenTutorial(*row)) return false;
  playTutorialID = tutorialID;
  return true;
}
bool TutorialManager::CheckPopupTutorial(int tutorialID) {
  // Tutorials already read are ruled out here, since CheckPopupTutorial::StartTutorial goes
  // straight to Show, without the test in Init.
  if (playTutorialID != -1 || ZKUserInfo::CheckTutorialClearList(tutorialID)) return false;
  playTutorialID = tutorialID;
  return true;
}

// Opening -----------------------------------------------------------------------------------------

void TutorialManager::Init() {
  if (ZKUserInfo::CheckClearTutorial(playTutorialID) || ZKUserInfo::CheckTutorialClearList(playTutorialID)) {
    playTutorialID = -1;  // nothing is shown that could end it, and battles stand still as long as it plays
    return;
  }
  SetMenuVisible(false);
  Popups().CloseAllPopupBox();
  ::Start(Show());
}
Task<> TutorialManager::Show() {
  // The id is kept because another tutorial may take the slot during the wait. With 5 kept and 7
  // now playing, a failed 5 leaves the 7 in place.
  int shown = playTutorialID;
  if (!co_await Popups().TutorialShowPopupBox(shown) && playTutorialID == shown) playTutorialID = -1;
}
Task<> TutorialManager::Breathe() {
  // A count rather than a flag, since two openings can wait at once: it goes 0, 1, 2 and reaches 0
  // only when both are through.
  ++coming;
  co_await Seconds(0.25);
  --coming;
}
// The lambda's values are parameters, not captures: the lambda object is gone after this
// statement, while the parameters live on in the coroutine. The slot is taken without asking
// whether another tutorial plays or this one was read.
void TutorialManager::OpenTutorial(int tutorialID, bool closeAllPopup) {
  ::Start([](TutorialManager& self, int tutorialID, bool closeAllPopup) -> Task<> {
    co_await self.Breathe();
    self.playTutorialID = tutorialID;
    if (closeAllPopup) Popups().CloseAllPopupBox();
    co_await self.Show();
  }(*this, tutorialID, closeAllPopup));
}
void TutorialManager::OpenForceTutorial(int tutorialID) { ::Start(OpenForced(tutorialID)); }
Task<> TutorialManager::OpenForced(int tutorialID) {
  co_await Breathe();
  auto row = Tables().TutorialInfo.Find(&TutorialInfoScript::tutorialID, tutorialID);
  if (!row) co_return;
  // Must come before playTutorialID is set, because saving runs End, which puts -1 there. The
  // predecessor is saved even when the tutorial itself turns out to be read.
  if (row->preTutorialID != -1) SaveTutorialServer(row->preTutorialID);
  if (ZKUserInfo::CheckTutorialClearList(tutorialID)) co_return;
  playTutorialID = tutorialID;
  co_await Show();
}

// Ending ------------------------------------------------------------------------------------------

void TutorialManager::End(int tutorialID) {
  // Listeners run before the reset to -1. One that opens the next tutorial with OpenTutorial keeps
  // it, because Breathe delays the claim until after the reset.
  OnTutorialComplete.Fire(tutorialID);
  playTutorialID = -1;
}
void TutorialManager::SaveTutorialClient(int tutorialID) {
  if (tutorialID == -1) tutorialID = playTutorialID;
  ZKUserInfo::my.locaTutorialCompleteIndex = tutorialID;
  End(tutorialID);
}
void TutorialManager::SaveTutorialServer(int tutorialID) {
  if (tutorialID == -1) tutorialID = playTutorialID;
  // End follows without waiting for the server's answer. It frees the slot even when the saved id
  // isn't the one that is playing.
  SendUntilAnswered(SetCheckTutorialDataReq(tutorialID));
  End(tutorialID);
}
void TutorialManager::CompleteTutorial() { End(playTutorialID); }
void TutorialManager::ClearCanvas() { Popups().TutorialCanvasClear(); }

// What steps ask ----------------------------------------------------------------------------------

namespace {

void ShowBossInfo() {
  auto scene = CurrentScene<IGameData>();
  if (!scene || LocalData::Get(LocalData::KeyType::AfkBossDirect)) return;
  auto arg = New<PBAFKBossInfo>();
  // Empty when the battle isn't an IFloorBoss; the popup then opens without idle data, and
  // entering does nothing.
  Face<IFloorBoss> floor = scene->BattleInfo.get();
  if (floor) arg->idle = scene->BattleInfo.get();
  arg->bossEnter = [floor] {
    // Tested when the boss is entered, as the stage may have changed while the popup was open.
    if (!floor || !floor->IsLastStage()) return;
    Managers::Option().UnloadUnusedAssets();
    floor->EnterBossStage();
  };
  arg->isTutorial = true;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAFKBossInfo, arg);
}

// A type that isn't listed is ignored; a new one needs its case here, with the argument object its
// popup expects.
void ShowPopup(EPOPUP_TYPE type) {
  auto& popups = Managers::Popup();
  auto tier = War().selectRankTier;
  switch (type) {
    case EPOPUP_TYPE::PopupEquipInfo: popups.ShowPopupBox(type, New<PBEquipInfo>()); break;
    case EPOPUP_TYPE::PopupRankerwarGetreward: popups.ShowPopupBox(type, New<PBRankerwarGetreward>()); break;
    case EPOPUP_TYPE::PopupGuideMission: popups.ShowPopupBox(type, New<PBGuideMission>()); break;
    case EPOPUP_TYPE::PopupAgitExpedition:
    case EPOPUP_TYPE::PopupUserinfo:
    case EPOPUP_TYPE::PopupAgitExpeditionRequestSelect:
    case EPOPUP_TYPE::PopupGacha:
    case EPOPUP_TYPE::PopupAgitCurrentInfo:
    case EPOPUP_TYPE::PopupUserinfoProfileChange: popups.ShowPopupBox(type); break;
    case EPOPUP_TYPE::PopupScenarioUI: {
      auto arg = New<PBScenarioUI>();
      arg->value = ZKUserInfo::my.gameProgressInfo->currentStoryUID;
      popups.ShowPopupBox(type, arg);
      break;
    }
    case EPOPUP_TYPE::PopupTotalRankerwarBanInfo: {
      auto arg = New<PBTotalRankerWarBanInfo>();
      arg->worldRankArenaTier = tier;
      popups.ShowPopupBox(type, arg);
      break;
    }
    case EPOPUP_TYPE::PopupTotalRankerwarBettingInfo:  // its screen goes on from the answer
      Managers::Server().Send(GetLikeWorldRankerArenaPlayerReq(tier));
      break;
    case EPOPUP_TYPE::PopupAFKBossInfo: ShowBossInfo(); break;
    default: break;
  }
}

void StartFirstScenario() {
  auto& stages = Tables().Substoryinfo;
  // An empty table has no first row to dereference, so nothing is sent.
  if (stages.begin() == stages.end()) return;
  auto& first = **stages.begin();
  auto story = DataManagerExtension::ConvertStoryUid(
      1, 1, DataManagerExtension::GetChapter(first), DataManagerExtension::GetStage(first));
  Managers::Server().Send(StartStoryReq(story));
}

}  // namespace

void TutorialManager::OnTutorialEvent(const TutorialEvent& event) {
  switch (event.tutorialEventType) {
    case TutorialEventType::InGameMainMenuOnOff: SetMenuVisible(event.arg1 != 0); break;
    // 0 stops the game clock and 1 sets it to normal speed; arg1 is compared and used as a whole
    // number.
    case TutorialEventType::GamePause: Clock::SetScale(float(event.arg1)); break;
    case TutorialEventType::ShowPopup: ShowPopup(event.popupType); break;
    case TutorialEventType::TutorialClosePopup: Popups().ClosePopupBox(event.popupType); break;
    case TutorialEventType::TutorialCloseAllPopup: Popups().CloseAllPopupBox(); break;
    case TutorialEventType::TutorialTeamSettingOpen: ZKUserInfo::PartySetting(); break;
    case TutorialEventType::StartFirstScenario: StartFirstScenario(); break;

    case TutorialEventType::NextStep:
      if (event.eventItem) event.eventItem->Completed();
      break;
    case TutorialEventType::CompleteTutorial: CompleteTutorial(); break;
    case TutorialEventType::SaveTutorialClient: SaveTutorialClient(); break;
    case TutorialEventType::SaveTutorialServer: SaveTutorialServer(); break;
    case TutorialEventType::TutorialMainSave: SaveTutorialServer(MainTutorialID); break;

    case TutorialEventType::AFKBossOpen: OpenForceTutorial(AFKBossClearTutorialID); break;
    case TutorialEventType::GuideMissionTutorial: OpenForceTutorial(GuidMissionTutorialID); break;
    case TutorialEventType::GuideMissionTapChange2:
      ZKUserInfo::my.shopData->CheckAndSendPopupShopDataForFirstPayment();
      ZKUserInfo::my.shopData->CheckAndSendFirstPurchaseEvent();
      break;
    case TutorialEventType::TutorialQuorvel:
      if (DataManager::GetConstValue(Defines::ConstDefType::BossAutoOpenFloor) >= 3)
        OpenForceTutorial(TutorialGachaTutorialID);
      break;
    case TutorialEventType::TutorialAutoBossCheck:
      // Asked here although OpenForced asks it too, because that one saves the preceding tutorial
      // before it looks.
      if (!ZKUserInfo::CheckTutorialClearList(TutorialGachaTutorialID)) OpenForceTutorial(TutorialGachaTutorialID);
      break;
    case TutorialEventType::TutorialBossScoreDungeon: OpenTutorial(BossScoreDungeonTutorialID, false); break;
    case TutorialEventType::TutorialAutoBossChallengeOpen: OpenTutorial(AutoBossChallengeID, true); break;

    // Friendship skills of a protagonist in the story's party, as if the server had answered
    case TutorialEventType::FriendShipSkillForceEquip:
      // Only the first skill slot changes, and listeners are told only if the entry exists.
      if (auto skills = ZKUserInfo::GetZubEquipSkill(event.arg1, Defines::PartyType::Story)) {
        skills->skillID1 = event.arg2;
        Managers::Server().Events().OnZubEquipSkillAck.Fire(Defines::PartyType::Story);
      }
      break;
    case TutorialEventType::FriendShipSkillReset:
      if (auto skills = ZKUserInfo::GetZubEquipSkill(event.arg1, Defines::PartyType::Story))
        skills->skillID1 = skills->skillID2 = skills->skillID3 = skills->skillID4 = skills->skillID5 = 0;
      // Outside the if, so listeners are told even when there was no entry to reset.
      Managers::Server().Events().OnZubEquipSkillAck.Fire(Defines::PartyType::Story);
      break;
    default: break;  // the screens' own
  }
}
