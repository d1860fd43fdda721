/*
 * Shows one chapter of the story at a time and lets the player turn between chapters and between
 * the normal and the hard version. Two watched values drive it: a new selectDifficult switches the
 * panels and then forces selectChapter, and that redraws the chapter. chapterOf_ remembers the
 * chapter for each difficulty, so turning back and forth returns to it. An argument may name an
 * event or a hard stage to open at; this target counts for the first drawing only and is cleared
 * afterwards.
 */
#include "screens/story/chapter_screen.hpp"

#include "state/story/chapters.hpp"
#include "state/story/hard_story.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"

using namespace DataManagerExtension;

constexpr int HardLabel = 39221, NormalLabel = 39220;

// The difficulty arrows step by one, so the code relies on Hard being Normal + 1.
static constexpr int Normal = int(Define::StoryDifficult::Normal), Hard = int(Define::StoryDifficult::Hard);

// The hard stage that the player would go on with
static int NextHardChapter() {
  // Chapter 1 for a player without hard progress, otherwise the chapter of the stage after the
  // last completed one, which may be the following chapter. When no stage is left it is the last
  // chapter, and 1 if the table has none.
  auto play = ZKUserInfo::GetStoryHardLastCompletePlayData();
  if (!play) return 1;
  if (auto next = DataManager::GetStoryHardNextStageInfo(play->chapter, LastCompleteStage(*play))) return next->Chapter;
  auto last = DataManager::GetStoryHardLastChapter();
  return last ? last->ChapterID : 1;
}

// A chapter of the normal story
static int LevelFor(int chapterID) { return DataManager::CheckStoryStartChapter(1, Normal, chapterID); }
// Reaching the level is enough: with 20 required, a player of level 19 is locked out and one of
// level 20 is not.
static bool IsLocked(int chapterID) { return ZKUserInfo::GetUserLevel() < LevelFor(chapterID); }

void PopupScenarioUI::Start() {
  // Has to come before the values are watched, so that the first drawing already uses the place
  // found here.
  FindPlace();
  if (backBtn) backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  // An arrow is hidden where it leads nowhere.
  auto turn = [this](const Link<Button>& button, double pause, Value<int>& value, int by) {
    // The value is captured by reference; it is a member of this popup, to which the subscription
    // is bound.
    button->clicked.SubscribeFirst(pause, this, [&value, by] { value.Set(value + by); });
  };
  turn(prevChapterBtn, 0.3, selectChapter, -1);
  turn(nextChapterBtn, 0.3, selectChapter, 1);
  turn(prevDifficultBtn, 0.8, selectDifficult, -1);
  turn(nextDifficultBtn, 0.8, selectDifficult, 1);
  // Subscribed before selectDifficult is watched, because the first ShowDifficulty forces
  // selectChapter and ShowChapter has to hear it.
  selectChapter.Changed().Subscribe(this, [this](int) { ShowChapter(); });
  selectDifficult.Watch(this, [this](int) { ShowDifficulty(); });
  // The first drawing has used the target. Left in place, it would be handed to the panels again
  // at each later turn of a chapter.
  moveStoryUid_ = moveStage_ = 0;
  chapterOf_[1] = NextHardChapter();         // for whoever turns to the hard story himself
  // What the training has reached may be told only now.
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {
    ShowWayToHard();
    // Redraws only when the lock is on show and the level now suffices; other changes of the
    // user's data leave the chapter as it is.
    if (selectDifficult == Normal && levelConditionObj->ActiveSelf() && !IsLocked(selectChapter)) ShowChapter();
  });
}

// The event that follows the given one, or a hard stage
void PopupScenarioUI::FindPlace() {
  // An event ID is raised to at least the first row's, then the next event is looked for. If there
  // is none, the event of the last completed story is taken, then the last event of the list. With
  // no event at all, the screen opens at its defaults.
  if (arg->value > 0) {
    auto stages = Tables().Substoryinfo.Rows();
    auto from = std::max(arg->value, stages.empty() ? 0 : std::int64_t(stages[0]->subStoryUID));
    auto event = DataManager::GetNextSubStoryEvent(from);
    if (!event) event = DataManager::GetSubStoryEvent(ZKUserInfo::my.gameProgressInfo->completeStoryUID);
    if (auto all = DataManager::GetSubStoryEventAll(); !event && !all.empty()) event = all.back();
    if (!event) return;
    moveStoryUid_ = ConvertStoryUid(1, 1, event->Chapter, event->Stage) + event->EventID;
    chapterOf_[0] = event->Chapter;
  } else if (arg->chapter > 0 && arg->stage > 0) {
    selectDifficult.Set(Hard);
    chapterOf_[1] = arg->chapter;
    moveStage_ = arg->stage;
  }
}

void PopupScenarioUI::ShowWayToHard() {
  nextDifficultBtn->node().SetActive(selectDifficult == Normal && ZKUserInfo::IsStoryHardOpen());
}
void PopupScenarioUI::ShowDifficulty() {
  bool hard = selectDifficult == Hard;
  prevDifficultBtn->node().SetActive(hard);
  ShowWayToHard();
  titleDifficult->SetStringID(hard ? HardLabel : NormalLabel);
  for (auto* normal : {&normalUI->node(), &normalMapUI->node()}) normal->SetActive(!hard);
  for (auto* part : {&hardUI->node(), &hardMapUI->node(), &hardStarCountText->node()}) part->SetActive(hard);
  for (auto& one : normalObjList) one->SetActive(!hard);
  for (auto& one : hardObjList) one->SetActive(hard);
  // Forced because the number may be the same on both sides: going from normal chapter 1 to hard
  // chapter 1 still needs a redraw.
  selectChapter.Force(chapterOf_[hard]);
}

void PopupScenarioUI::ShowChapter() {
  bool hard = selectDifficult == Hard;
  chapterOf_[hard] = selectChapter;
  prevChapterBtn->node().SetActive(selectChapter > 1);
  hard ? ShowHard(selectChapter) : ShowNormal(selectChapter);
}

void PopupScenarioUI::ShowNormal(int chapterID) {
  if (auto chapter = DataManager::GetChapterInfo(chapterID)) {
    titleChapter->SetStringID(chapter->chapterNameStringID);
    chapterNumber->SetText(chapter->chapterID);
  }
  bool limited = IsLocked(chapterID);
  levelConditionObj->SetActive(limited);
  levelCondition->SetText(LevelFor(chapterID));
  // The arrow asks only whether a next chapter exists, so a chapter above the player's level can
  // be looked at, with its condition shown.
  nextChapterBtn->node().SetActive(bool(DataManager::GetChapterInfo(chapterID + 1)));

  auto stages = DataManager::GetSubStoryList(Normal, chapterID);
  auto ahead =
      std::ranges::find_if(stages, [](auto& stage) { return !ZKUserInfo::IsClearDungeon(stage->subStoryUID); });
  normalMapUI->Init(chapterID, int(stages.size()), limited);
  // A zero-based index: with the first three stages cleared it is 3, the fourth stage. With all
  // cleared it equals the number of stages.
  normalMapUI->MoveMap(int(ahead - stages.begin()));
  normalUI->Init(chapterID, moveStoryUid_);
}

void PopupScenarioUI::ShowHard(int chapterID) {
  if (auto chapter = DataManager::GetStoryHardChapterInfo(chapterID)) {
    titleChapter->SetStringID(chapter->ChapterNameStringID);
    chapterNumber->SetText(chapter->ChapterID);
  }
  levelConditionObj->SetActive(false);
  // Compares a chapter's number with the count of chapters, which relies on them being numbered
  // from 1 without gaps.
  nextChapterBtn->node().SetActive(chapterID < int(DataManager::GetStoryHarStoryChapterAllInfo().size()));
  auto play = ZKUserInfo::GetStoryHardChapterPlayData(chapterID);
  int most = 0;
  // The highest StarCount in the reward table is the figure that the collected stars are shown
  // against.
  for (auto& row : Tables().HardStoryStarReward) most = std::max(most, row->StarCount);
  hardStarCountText->SetText(play ? GetHardStoryStageStarCollect(*play) : 0, most);
  hardUI->Init(chapterID, moveStage_);
  hardMapUI->Init(chapterID, int(DataManager::GetStoryHardStageInfo(chapterID).size()), false);
  // With a target stage the map is not moved from here. A negative last stage is raised to 0.
  if (!moveStage_) hardMapUI->MoveMap(play ? std::max(0, LastCompleteStage(*play)) : 0);
}

static const RegisteredPopup<PopupScenarioUI> registered(
    "PopupScenarioUI", {.example = Examples::Of<PBScenarioUI>([](auto& arg) { arg.value = 101010100; })});
