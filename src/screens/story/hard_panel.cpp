/*
 * Runs the hard story's panel: a list of a chapter's stages and, below it, the conditions, rewards
 * and buttons of the chosen one. The choice is kept as a stage number in selectStage; a press or
 * Init changes it, the items update their marks and SetBottomUI redraws the rest. GetSelectStage
 * turns the number back into a row, so the list has to be filled before a stage is chosen.
 */
#include "screens/story/hard_panel.hpp"

#include "model/popups/common.hpp"
#include "state/story/chapters.hpp"
#include "state/story/hard_story.hpp"

using namespace DataManagerExtension;

// Stages --------------------------------------------------------------------------------------------

void StoryHardStageScrollViewItem::Init(const Ref<HardStoryStageInfoScript>& stage, int) {
  Info = stage;
  for (auto* title : {&noneTitle, &completeTitle, &selectTitle}) if (*title) (*title)->SetStringID(stage->title);
  for (auto* number : {&noneNumberText, &completeNumberText, &selectNumberText})
    if (*number) (*number)->SetText(stage->Chapter, stage->Stage);
  // Starts unmarked; the list sets the mark when selectStage is next sent out.
  selectObj->SetActive(false);
  completeObj->SetActive(IsClearStage(*stage));
  SetMissionClearStar();
}
void StoryHardStageScrollViewItem::SetMissionClearStar() {
  auto conditions = DataManager::GetStoryHardClearMission(Info->Chapter, Info->Stage);
  // Stars beyond the number of conditions are switched off: with three stars and two conditions
  // the third stays dark.
  for (std::size_t i = 0; i < missionClearStarList.size(); ++i)
    missionClearStarList[i]->SetActive(i < conditions.size() && IsStarEarned(*Info, conditions[i]->ClearType));
}

void StoryHardStageScrollView::Awake() {
  BaseScrollView::Awake();
  selectStage.Watch(this, [this](std::int64_t stage) {
    for (auto& item : GetItem()) item->selectObj->SetActive(item->Info->Stage == stage);
  });
}
void StoryHardStageScrollView::InitFirstItem(StoryHardStageScrollViewItem& item) {
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { selectStage.Set(item.Info->Stage); });
}
Ref<HardStoryStageInfoScript> StoryHardStageScrollView::GetSelectStage() const {
  // Searches the items on show, so a number that this chapter lacks, such as the 0 of an empty
  // chapter, gives an empty result.
  for (auto& item : GetItem()) if (item->Info->Stage == selectStage) return item->Info;
  return {};
}

// The panel -----------------------------------------------------------------------------------------

void StoryHardUI::Awake() {
  // Init has to come after this, since its Force is what draws the lower part for the first time.
  storyHardStageScrollView->selectStage.Changed().Subscribe(this, [this](std::int64_t) { SetBottomUI(); });
  startBtn->clicked.SubscribeFirst(1, this, [this] {
    if (auto stage = storyHardStageScrollView->GetSelectStage())
      asked_.Send(StoryHardDungeonStartReq(stage->Chapter, stage->Stage));
  });
  rewardListBtn->clicked.SubscribeFirst(0.5, this, [this] {
    auto stage = storyHardStageScrollView->GetSelectStage();
    if (!stage) return;
    auto chapter = New<PBInt>();
    // Only the chapter is passed on, since the list of rewards belongs to the whole chapter.
    chapter->value = stage->Chapter;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupStoryHardRewardList, chapter);
  });
}

void StoryHardUI::Init(int chapterID, int stage) {
  auto stages = DataManager::GetStoryHardStageInfo(chapterID);
  storyHardStageScrollView->SetItemList(stages);
  auto play = ZKUserInfo::GetStoryHardChapterPlayData(chapterID);
  int last = play ? LastCompleteStage(*play) : -1;
  // Without a given stage, the one after the last completed is chosen, but not beyond the end: of
  // 10 stages, 4 completed gives 5 and 10 completed stays at 10. Without progress it is the first
  // row's stage, or 0 if there are no rows.
  if (stage <= 0) stage = last >= 1 ? std::min(int(stages.size()), last + 1) : stages.empty() ? 0 : stages[0]->Stage;
  // Forced because stage 1 of one chapter may follow stage 1 of another, and the lower part must
  // still change.
  storyHardStageScrollView->selectStage.Force(stage);
}

void StoryHardUI::SetBottomUI() {
  auto stage = storyHardStageScrollView->GetSelectStage();
  startBtn->node().SetActive(stage && CheckStageOpenCondition(*stage));
  rewardListBtn->node().SetActive(bool(stage));
  // All lines are hidden first, so none is left over from a stage that had more conditions.
  for (auto& line : missionDescList) line->node().SetActive(false);
  if (!stage) return rewardInfoBox->Clear();
  ShowConditions(missionDescList, *stage);
  // Whether the stage is cleared goes along with the rewards, so the box can tell the two cases
  // apart.
  rewardInfoBox->Show(DataManager::GetStoryHardRewardList(stage->Chapter, stage->Stage), IsClearStage(*stage));
}

static const Registered<StoryHardStageScrollViewItem> stage("StoryHardStageScrollViewItem");
static const Registered<StoryHardStageScrollView> stages("StoryHardStageScrollView");
static const Registered<StoryHardUI> hard("StoryHardUI");
