/*
 * Judges what is open by story progress and training floor, leads into stages, and makes popups
 * wait their turn. Progress is one story UID, which the stage functions split into chapter, stage
 * and save point. They store these in Chosen<StoryRun> and then load a scene, while MoveScene only
 * sends a request to the server. The lookups at the end read floors and capture rewards from the
 * player's data.
 */
#include "state/story/story.hpp"

#include "core/game_connection.hpp"
#include "core/managers.hpp"
#include "core/notices.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/content_open.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story_places.hpp"
#include "state/story/story_run.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using SceneType = Define::Scene;

constexpr int FinishFirst = 27344, OpensAtLevel = 26716;

namespace ZKUserInfo {

// Progress is a single number that grows along the story, so reaching a UID clears all that come
// before it.
bool IsClearDungeon(std::int64_t storyUID) { return my.gameProgressInfo->completeStoryUID >= storyUID; }
bool IsPrologueCleared() { return IsClearDungeon(DataManager::GetPrologueLastScenarioUID()); }
// Without training data no floor counts as cleared, not even the lowest.
bool IsClearAFKTraingFloor(int floor) { return my.traningData->data && my.traningData->data->floor >= floor; }
bool IsStoryHardOpen() {
  auto first = DataManager::GetStoryHardFirstChapter();
  return first && IsClearAFKTraingFloor(first->OpenAFKTrainingFloor);
}

bool OpenContens(ContentsStoryLimit content) {
  auto lock = Tables().LockContents.Find([=](auto& row) { return row.lockContentsType == content; });
  // Content that has no lock row is open from the start.
  if (!lock || IsClearDungeon(lock->openStoryType)) return true;
  // The lock holds a full story UID, so it serves both as the mark to reach and as the key to the
  // scene whose title the player is told.
  auto event = DataManager::GetSubStoryEvent(lock->openStoryType);
  auto& strings = Managers::String();
  ShowPush(Format(strings.GetString(FinishFirst), strings.GetString(event ? event->TitleID : 0)), PushState::NORMAL);
  return false;
}

// Stages ----------------------------------------------------------------------------------------

static void Enter(const StoryRun& run) {
  // The run is stored before the load begins, so that it is in place when the scene comes up.
  Chosen<StoryRun> = run;
  Managers::Scene().LoadScene(SceneType::GameScene);
}
static void EnterRaid(int chapter, int stage) {  // the stage comes afterwards
  Chosen<StoryRun> = {chapter, stage, -1};
  Managers::Scene().LoadScene(SceneType::TUTORIAL_BOSS_RAID);
}

void ScenarioSelectStage() {
  auto story = my.gameProgressInfo->currentStoryUID;
  int chapter = DataManagerExtension::GetChapter(story), stage = DataManagerExtension::GetStage(story);
  // The prologue's fourth stage is the boss raid until tutorial 100 is cleared; after that it is
  // entered like any other stage, with its save point.
  if (chapter == 0 && stage == 4 && !CheckClearTutorial(100)) EnterRaid(chapter, stage);
  else Enter({chapter, stage, DataManagerExtension::GetSavePoint(story)});
}

void RestartStage() {
  auto& run = Chosen<StoryRun>.value();
  // This is a reference: the assignment below changes the player's progress, which
  // ScenarioSelectStage then reads.
  auto& current = my.gameProgressInfo->currentStoryUID;
  auto stage = DataManagerExtension::ConvertStoryUid(1, 1, run.chapter, run.stage);
  // Dividing by 100 drops the save point: endings 4507 and 4500 both become 45, so a save within
  // the chosen stage survives. Only another stage is overwritten, and it then starts from its
  // beginning.
  if (current / 100 != stage / 100) current = stage;  // the one before led here, and nothing is saved yet
  ScenarioSelectStage();
}

void GoToNextStage() {
  constexpr std::pair BeforeRaid{0, 1};        // the prologue's fight against a boss follows this stage
  auto story = my.gameProgressInfo->currentStoryUID;
  std::pair now{DataManagerExtension::GetChapter(story), DataManagerExtension::GetStage(story)};
  auto next = DataManager::GetNextSubStoryEvent(story);
  // The next scene still lies in the same stage, so the stage is not over.
  if (next && std::pair(next->Chapter, next->Stage) == now) return;
  // The prologue's end leads to the training field even when a next stage exists. A floor of 0
  // means that training has not begun, so floor, save point and current point all start at 1;
  // later floors are left alone.
  if (story == DataManager::GetPrologueLastScenarioUID()) {
    auto& training = *my.traningData->data;
    if (training.floor == 0) training.floor = training.savePoint = training.currentPoint = 1;
    return Managers::Scene().ReturnAfkScene();
  }
  // No scene follows in the open chapters, so the player goes back to the field.
  if (!next) return Managers::Scene().ReturnAfkScene();
  if (now == BeforeRaid) EnterRaid(next->Chapter, next->Stage);
  else Enter({next->Chapter, next->Stage});
}

void MoveScene(int chapter, int stageID) {
  // An unknown chapter gives -1, which no player's level is below.
  int level = DataManager::CheckStoryStartChapter(1, 1, chapter);
  if (GetUserLevel() < level)
    return ShowPush(Format(Managers::String().GetString(OpensAtLevel), level), PushState::DOWN);
  Managers::Server().Send(StartStoryReq(DataManagerExtension::ConvertStoryUid(1, 1, chapter, stageID)));
}

static bool ComesFirst(Define::EPOPUP_TYPE popup) {
  using enum Define::EPOPUP_TYPE;
  auto& popups = Managers::Popup();
  if (Managers::TutorialPlays()) return false;
  if (popup == PopupPushGetReward)                           // can wait until he looks at the field again
    return !popups.IsShowPopup() && !popups.IsWaitPopup() && !my.bossRaidInfo->CurrentRoomInfo &&
           Managers::Scene().CurrentSceneType() == SceneType::AFKTrainingScene;
  if (popup == PopupLevelUpResult && popups.IsWaitPopup(PopupAFKTrainingReward)) return false;  // it lies on that
  // The order of this list is the rank. A popup waits only for those ahead of it: the level result
  // waits for the two chapter popups but not for the reward. One that is not listed waits for all
  // five.
  for (auto before : {PopupScenarioChapterStart, PopupScenarioChapterClear, PopupLevelUpResult, PopupGetReward,
                      PopupAgitCitizenAwakeResult}) {
    // Stopping here keeps a popup from waiting for itself or for later ones.
    if (before == popup) break;
    if (popups.IsPopupActive(before) || popups.IsWaitPopup(before)) return false;
  }
  return true;
}
void ShowInTurn(Define::EPOPUP_TYPE popup, Ref<PopupArg> arg, bool darkened) {
  // The values are passed as parameters, so the coroutine's frame owns them. Captures would belong
  // to the temporary lambda, which is gone once this statement ends, while the task may still be
  // waiting.
  Start([](auto popup, auto arg, bool darkened) -> Task<> {
    // Taken before any wait, so that it stands for the visit in which the popup was asked for.
    auto visit = Managers::Server().Visit();     // it is for nobody else
    if (!ComesFirst(popup)) co_await Until([=] { return visit.Cancelled() || ComesFirst(popup); });
    // The wait ends on cancellation too, so this has to be asked again before anything is shown.
    if (!visit.Cancelled()) Managers::Popup().ShowPopupBox(popup, arg, darkened);
  }(popup, std::move(arg), darkened));
}

// Floors of challenge ---------------------------------------------------------------------------

int GetFOCTreasureClearCount(int floorNumber) {
  // Listed one by one because the member names carry a leading zero. Only the state Cleared
  // counts, and an unknown floor gives 0.
  static constexpr Numbered treasures{&FloorOfChallengeData::treasure01, &FloorOfChallengeData::treasure02,
                                      &FloorOfChallengeData::treasure03, &FloorOfChallengeData::treasure04,
                                      &FloorOfChallengeData::treasure05};
  auto floor = Find(my.challengeDataList, &FloorOfChallengeData::floorNumber, floorNumber);
  return floor ? int(std::ranges::count_if(
                     treasures, [&](auto treasure) { return (*floor).*treasure == FOCTreasureStateType::Cleared; }))
               : 0;
}
void SetChallengeData(const Ref<FloorOfChallengeData>& floor) {
  MoveToEnd(my.challengeDataList, floor, &FloorOfChallengeData::floorNumber);
}

Ref<StoryCaptureReward> GetCaptureReward(std::int64_t captureID) {
  // Looking up with find leaves the collection unchanged when there is no such reward.
  auto at = my.storyCaptureReward.find(captureID);
  return at == my.storyCaptureReward.end() ? nullptr : at->second;
}

}  // namespace ZKUserInfo
