/*
 * Shows a chapter of the normal story as a list of stages, a list of events and a reward box.
 * StoryNormalUI::Init fills the stage list and sets selectSubStroy; the change leads to ShowStage,
 * which fills the event list and picks an event through OnItemClick, and SelectEvent then shows
 * its rewards. Taps on items enter the same path. StoryNormalUI::Awake ties these steps together.
 */
#include "screens/story/normal_panel.hpp"

#include "core/notices.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"
#include "ui/rewards/reward_show.hpp"

using namespace DataManagerExtension;

// An event's uid is the uid of its stage plus EventID, so taking the EventID away gives the stage
// again. StoryNormalUI::Init and Begin both count on this.
static std::int64_t UidOf(const SubScenarioEventInfo& event) {
  return ConvertStoryUid(1, 1, event.Chapter, event.Stage) + event.EventID;
}
static std::int64_t Completed() { return ZKUserInfo::my.gameProgressInfo->completeStoryUID; }

// Stages --------------------------------------------------------------------------------------------

void SubStoryScrollViewItem::Init(const Ref<SubstoryinfoScript>& stage, int) {
  info = stage;
  // The links for the chosen look are optional, so each link is tested before it is used.
  for (auto* title : {&noneTitle, &completeTitle, &selectTitle}) if (*title) (*title)->SetStringID(stage->title);
  for (auto* number : {&noneNumberText, &completeNumberText, &selectNumberText})
    if (*number) (*number)->SetText(GetChapter(*stage), GetStage(*stage));
  bool cleared = ZKUserInfo::IsClearDungeon(stage->subStoryUID);
  noneObj->SetActive(!cleared);
  completeObj->SetActive(cleared);
  selectObj->SetActive(select_);
  // If progress stands at stage 4 of chapter 2, stage 5 of chapter 2 gets the effect, as long as
  // it is not cleared itself.
  effectWhenLastStory->SetActive(!cleared && GetChapter(*stage) == GetChapter(Completed()) &&
                                 GetStage(*stage) == GetStage(Completed()) + 1);
  lockImg->SetActive(levelLimit);
}
void SubStoryScrollViewItem::Select(bool chosen) {
  selectObj->SetActive(chosen);
  // Plays only on the change from not chosen to chosen, so select_ must still hold the old state
  // here.
  if (chosen && !select_ && selectAnimation) selectAnimation->StartPlay();
  select_ = chosen;
}

void SubStoryScrollView::Awake() {
  BaseScrollView::Awake();
  selectSubStroy.Watch(this, [this](std::int64_t stage) {
    // One pass marks the new stage and unmarks the former one, because every item compares its own
    // uid.
    for (auto& item : GetItem()) item->Select(item->info->subStoryUID == stage);
  });
}
void SubStoryScrollView::InitFirstItem(SubStoryScrollViewItem& item) {
  // The item is captured, not its stage, so a tap uses the stage that the item holds at that
  // moment.
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { selectSubStroy.Set(item.info->subStoryUID); });
}
void SubStoryScrollView::InitItem(SubStoryScrollViewItem& item, const Ref<SubstoryinfoScript>& stage, int index) {
  // Has to come before Init, which reads levelLimit for the lock.
  item.levelLimit = levelLimit;
  item.Init(stage, index);
}

// Events --------------------------------------------------------------------------------------------

void SubStoryEventScrollViewItem::Init(const Ref<SubScenarioEventInfo>& event, int) {
  Info = event;
  auto next = DataManager::GetNextSubStoryEvent(Completed());
  // next can be null; then no event counts as the next one.
  bool cleared = ZKUserInfo::IsClearDungeon(UidOf(*event)), isNext = next && UidOf(*next) == UidOf(*event);
  title->SetStringID(event->TitleID);
  descText->SetStringID(event->DescID, cleared ? clearDescColor : nonClearDescColor);
  // Events that are neither cleared nor next in turn show no button.
  startBtn->node().SetActive(cleared || isNext);
  startTextObj->SetActive(isNext);
  retryTextObj->SetActive(cleared);
  clearBackgroundObj->SetActive(cleared);
  lastStoryEffectObj->SetActive(isNext);
  // A newly filled item starts unmarked; StoryNormalUI::SelectEvent turns the mark on afterwards.
  selectObj->SetActive(false);
  lockImg->SetActive(levelLimit);
}

// From the save point before it
void SubStoryEventScrollViewItem::Begin() {
  using enum Define::Scene;
  constexpr int NotFromHere = 27831;
  auto here = Managers::Scene().CurrentSceneType();
  // From any other scene the player gets a message and no request is sent.
  if (here != AFKTrainingScene && here != GameScene && here != Agit && here != HardStoryDungeon)
    return ShowPush(NotFromHere, PushState::DOWN);
  // Takes 1 off the uid, but nothing for event 0, so the result doesn't fall below the stage's own
  // uid. In a stage with uid U, event 3 sends U + 2, while events 1 and 0 both send U.
  asked_.Send(StartStoryReq(UidOf(*Info) - std::min(Info->EventID, 1)));
}

void SubStoryEventScrollView::ForceSelecItemByEventID(int eventID) {
  // The first match wins. An ID that no item holds fires nothing, and the reward box stays as
  // ShowStage cleared it.
  for (auto& item : GetItem()) if (item->Info->EventID == eventID) return OnItemClick.Fire(item.get());
}
void SubStoryEventScrollView::InitFirstItem(SubStoryEventScrollViewItem& item) {
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
}
void SubStoryEventScrollView::InitItem(SubStoryEventScrollViewItem& item, const Ref<SubScenarioEventInfo>& event,
                                       int index) {
  item.levelLimit = levelLimit;
  item.Init(event, index);
}

// Rewards -------------------------------------------------------------------------------------------

void StoryRewardBox::Show(const Rewards& rewards, bool received) {
  std::int64_t gold = 0, experience = 0;
  std::vector<Ref<ItemData>> items;
  // Several rows of gold or experience are added up, and the rest go to the list. Gold 100, gold
  // 50 and 2 of another item give gold = 150 and a list with one entry.
  for (auto [item, count] : rewards) {
    if (item == Extension::ToID(Defines::ItemCoinType::Gold)) gold += count;
    else if (item == UnitExpItem) experience += count;
    else items.push_back(ExtendedHelper::ItemOf(item, count));
  }
  node().SetActive(true);
  rewardGoldText->SetPlain(Extension::ValueToString(gold));
  rewardExpPerText->SetText(GetExpPer(experience));
  rewardScrollView->SetItemList(items);
  rewardClearMarker->SetActive(received);
  rewardListText->SetActive(!received);
}
void StoryRewardBox::Clear() {
  rewardGoldText->SetPlain("-");
  rewardExpPerText->SetPlain("-");
  rewardScrollView->SetItemList(nullptr);
  rewardClearMarker->SetActive(false);
  rewardListText->SetActive(true);
  // The box stays hidden until Show turns it on again.
  node().SetActive(false);
}

// The panel -----------------------------------------------------------------------------------------

void StoryNormalUI::Awake() {
  subStoryScrollView->selectSubStroy.Changed().Subscribe(this, [this](std::int64_t stage) { ShowStage(stage); });
  SubStoryEventScrollView->OnItemClick.Subscribe(
      this, [this](SubStoryEventScrollViewItem* item) { SelectEvent(*item); });
}

void StoryNormalUI::Init(int chapterID, std::int64_t moveStoryUID) {
  bool limited = ZKUserInfo::GetUserLevel() < DataManager::CheckStoryStartChapter(1, 1, chapterID);
  // Both flags must be set before the lists are filled, since InitItem copies them into the items.
  subStoryScrollView->levelLimit = SubStoryEventScrollView->levelLimit = limited;
  auto stages = DataManager::GetSubStoryList(1, chapterID);
  subStoryScrollView->SetItemList(stages);
  // Splits the uid into stage and event: if GetSavePoint gives 3 for U + 3, the stage is U and
  // event 3 waits in moveEventID_. It must be stored before the stage is set below, because
  // ShowStage takes it from there.
  moveEventID_ = moveStoryUID > 0 ? GetSavePoint(moveStoryUID) : 0;
  subStoryScrollView->selectSubStroy.Force(moveStoryUID > 0 ? moveStoryUID - moveEventID_
                                           : stages.empty() ? 0
                                                            : stages[0]->subStoryUID);
}

void StoryNormalUI::ShowStage(std::int64_t stage) {
  // An item object may come back with another event. If it were still the current one, SelectEvent
  // would return early and the rewards would stay empty.
  currentSelect_ = nullptr;
  rewardInfoBox->Clear();
  auto events = DataManager::GetSubStoryEventList(stage);
  SubStoryEventScrollView->SetItemList(events);
  // Used once: the next stage that is chosen finds 0 and opens at its first event.
  int chosen = std::exchange(moveEventID_, 0);
  if (!events.empty()) SubStoryEventScrollView->ForceSelecItemByEventID(chosen ? chosen : events[0]->EventID);
}

void StoryNormalUI::SelectEvent(SubStoryEventScrollViewItem& item) {
  // A second tap on the chosen event changes nothing.
  if (currentSelect_ == &item) return;
  if (currentSelect_) currentSelect_->selectObj->SetActive(false);
  currentSelect_ = &item;
  item.selectObj->SetActive(true);
  auto event = UidOf(*item.Info);
  StoryRewardBox::Rewards rewards;
  for (auto& row : DataManager::GetStoryrewardScriptRewardList(event))
    rewards.emplace_back(row->rewardType, row->rewardValue);
  rewardInfoBox->Show(rewards, ZKUserInfo::IsClearDungeon(event));
}

static const Registered<SubStoryScrollViewItem> stage("SubStoryScrollViewItem");
static const Registered<SubStoryScrollView> stages("SubStoryScrollView");
static const Registered<SubStoryEventScrollViewItem> event("SubStoryEventScrollViewItem");
static const Registered<SubStoryEventScrollView> events("SubStoryEventScrollView");
static const Registered<StoryRewardBox> rewards("StoryRewardBox");
static const Registered<StoryNormalUI> normal("StoryNormalUI");
