/*
 * Lists constellations, opens one at a time to show its rewards, and has a panel for the stats
 * gained. ConstellationGroupUI switches between the filtered list and selectItem, a single row
 * that is drawn open and holds the reward list. A reward cell sends the claim itself; the answer
 * makes the cells redraw from the current data, so no claim state is kept here. A row or cell has
 * to get its data through Init before it can draw.
 */
#include "screens/units/constellation_groups.hpp"

#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "state/units/stats.hpp"
#include "ui/text/game_texts.hpp"

using DataManager::IsCompleteConstellation, DataManager::IsRewardConstellation;

namespace {

constexpr double PressPause = 0.5;

// Earned but not yet taken. The red dot of a row and the scrolling to a reward both rest on this.
bool IsClaimable(const ConstellationRow& constellation, const ConstellationReward& reward) {
  return !IsCompleteConstellation(*reward) && IsRewardConstellation(constellation, reward);
}
template <class Handler>
void AfterClaims(Component* owner, Handler handler) {        // and after refused ones
  // The answer isn't matched to a constellation, so every subscribed cell redraws, whichever claim
  // it was for. The handler is copied into both subscriptions.
  auto& events = Managers::Server().Events();
  events.OnOpenRewardConstellationAck.Subscribe(owner, [=](auto&&...) { handler(); });
  events.OnOpenRewardConstellationErrorAck.Subscribe(owner, [=](auto&&...) { handler(); });
}

}  // namespace

// Rewards -----------------------------------------------------------------------------------------

void ConstellationRewardScrollViewItem::Start() {
  // info_ is read at the press, not captured here, so a cell that has been filled again claims the
  // reward it shows now.
  rewardBtn->clicked.SubscribeFirst(PressPause, this, [this] {
    asked_.Send(OpenRewardConstellationReq(info_->constellationID, int(info_->constellationIndex)));
  });
  AfterClaims(this, [this] { UpdateUI(); });
}
void ConstellationRewardScrollViewItem::Init(const ConstellationRow& constellation, const ConstellationReward& reward) {
  constellation_ = constellation;
  info_ = reward;
  UpdateUI();
}
void ConstellationRewardScrollViewItem::UpdateUI() {
  enum State : std::size_t { Normal, Reward, Complete };
  // Start subscribes to the answers, and one may arrive before Init has given the cell a reward.
  if (!info_) return;
  // Complete is asked first, so that a reward already taken never gets the claim button, whatever
  // the second check says.
  auto state = IsCompleteConstellation(*info_)                ? Complete
               : IsRewardConstellation(constellation_, info_) ? Reward
                                                              : Normal;
  // The state is the index: 0 Normal, 1 Reward, 2 Complete. If only two colours are set, a
  // completed reward keeps the colour that the title had.
  if (state < titleColors->size()) titleText->SetColor(titleColors.value[state]);
  titleText->SetStringID(GameTexts::GetConstellationOpenString(info_->openType));
  titleText->SetText(info_->openValue);
  descText->SetText(GameTexts::GetStatTypeString(info_->addStatType));
  valueText->SetText(GameTexts::GetStatValueToString(info_->addStatType, info_->addStatValue));
  normalBtn->node().SetActive(state == Normal);
  rewardBtn->node().SetActive(state == Reward);
  completeBtn->node().SetActive(state == Complete);
}

void ConstellationRewardScrollView::Show(const ConstellationRow& constellation) {
  // Stored before the list is set, because SetItem and ScrollToClaimable read it.
  constellation_ = constellation;
  SetItemList(DataManager::GetConstellationRewardsByID(constellation->constellationID));
  ReloadData();
}
void ConstellationRewardScrollView::SetItem(ConstellationRewardScrollViewItem& cell, int index) {
  cell.Init(constellation_, itemDataList[std::size_t(index)]);
}
void ConstellationRewardScrollView::Start() {
  // Each replaced list scrolls to what can be claimed, so the player needn't search for it.
  OnItemListReplace.Subscribe(this, [this](int) { Run(ScrollToClaimable()); });
  BaseRecycleAbleScrollView::Start();
}
Task<> ConstellationRewardScrollView::ScrollToClaimable() {
  constexpr float RowHeight = 62, Seconds = 0.5f;
  co_await EndOfFrame();
  auto first = std::ranges::find_if(itemDataList, [this](auto& reward) { return IsClaimable(constellation_, reward); });
  // With the first claimable reward at index 3, the content moves to 3 * 62 = 186. If there is
  // none, row is 0 and the list returns to its top.
  auto row = first == itemDataList.end() ? 0 : first - itemDataList.begin();
  // Ends any movement left from the player's scrolling, which would work against the tween.
  GetScrollRect().StopMovement();
  auto& content = *GetScrollRect().content;
  Tweens::Anchored(content, {content.AnchoredPosition().x, float(row) * RowHeight}, Seconds);
}

// Constellations ----------------------------------------------------------------------------------

void ConstellationGroupScrollViewItem::Start() { AfterClaims(this, [this] { UpdateUI(); }); }

void ConstellationGroupScrollViewItem::Init(const ConstellationRow& constellation, bool open) {
  info = constellation;
  open_ = open;
  UpdateUI();
}
void ConstellationGroupScrollViewItem::UpdateUI() {
  if (!info) return;
  // A closed row takes colour 0, an open one colour 1.
  if (std::size_t(open_) < nameTextColors->size()) nameText->SetColor(nameTextColors.value[open_]);
  nameText->SetStringID(info->nameStrID);
  descText->SetStringID(info->descStrID);
  unit1ProfileUI->Init(info->node1UnitID);
  unit2ProfileUI->Init(info->node2UnitID);
  unit3ProfileUI->Init(info->node3UnitID);
  unit4ProfileUI->Init(info->node4UnitID);
  unit5ProfileUI->Init(info->node5UnitID);
  bool claimable = std::ranges::any_of(DataManager::GetConstellationRewardsByID(info->constellationID),
                                       [this](auto& reward) { return IsClaimable(info, reward); });
  normalIconObj->SetActive(!open_);
  // The dot is only for closed rows; an open one shows the rewards themselves.
  reddotIconObj->SetActive(!open_ && claimable);
  selectIconObj->SetActive(open_);
  selectObj->SetActive(open_);
  rewardScrollView->node().SetActive(open_);
  // This also runs after each answer to a claim, so the open row sets its reward list anew.
  if (open_) rewardScrollView->Show(info);
}

void ConstellationGroupScrollView::CreatePoolItem(ConstellationGroupScrollViewItem& cell) {
  // Captures the cell and not its constellation, since cells are pooled and may show another one
  // by the time they are pressed.
  cell.dropDownBtn->clicked.SubscribeFirst(PressPause, this, [this, &cell] { OnSelectItemChanged.Fire(cell.info); });
  cell.node().GetOrAdd<Button>().clicked.SubscribeFirst(PressPause, this, [this, &cell] { OnItemClick.Fire(&cell); });
}

void ConstellationGroupUI::Start() {
  // The number is the member count to filter by, and 0 stands for all. Switching also reports the
  // toggle that goes off; it is ignored, so the filter runs just for the one that goes on.
  for (auto [toggle, units] : {std::pair{&allToggle, 0}, {&toggle1, 2}, {&toggle2, 3}, {&toggle3, 4}, {&toggle4, 5}})
    (*toggle)->isOn.Changed().Subscribe(this, [this, units](bool on) { if (on) FilterBy(units); });
  scrollView->OnSelectItemChanged.Subscribe(this,
                                            [this](const ConstellationRow& constellation) { Open(constellation); });
  selectItem->dropDownBtn->clicked.SubscribeFirst(PressPause, this, [this] { Close(); });
}
void ConstellationGroupUI::Show() {
  // Setting a toggle that is on already would change nothing and so not call the subscriber, hence
  // the direct call. Otherwise the change itself leads to FilterBy(0).
  if (allToggle->isOn) FilterBy(0);
  else allToggle->isOn = true;
}
void ConstellationGroupUI::UpdateUI() {                      // the open one draws itself
  // FilterBy closes the open constellation, so a refresh must not reach it while the player is
  // looking at one.
  if (!selectItem->node().ActiveSelf()) FilterBy(memberCount_);
}
void ConstellationGroupUI::FilterBy(int memberCount) {
  // Remembered so that UpdateUI can repeat the same filter.
  memberCount_ = memberCount;
  Close();
  auto groups = DataManager::GetConstellationGroupInfos();
  auto rewards = DataManager::GetConstellationRewards();
  std::vector<ConstellationRow> shown =
      FindAll(groups, [=](auto& row) { return !memberCount || row.memberCount == memberCount; });
  std::ranges::sort(shown, {}, [&](auto& row) {              // those with a reward to take first
    // false sorts before true, hence the negation; within both groups the lower ID comes first. Of
    // 1, 2 and 3 with a reward waiting on 3, the order is 3, 1, 2.
    return std::pair(!DataManager::IsReddotConstellation(groups, rewards, row->constellationID), row->constellationID);
  });
  scrollView->SetItemList(shown);
  scrollView->ReloadData();
}
void ConstellationGroupUI::Open(const ConstellationRow& constellation) {
  scrollView->node().SetActive(false);
  selectItem->node().SetActive(true);
  // Drawn as open, which also fills its reward list. The row in the hidden list stays closed.
  selectItem->Init(constellation, true);
}
void ConstellationGroupUI::Close() {
  selectItem->node().SetActive(false);
  scrollView->node().SetActive(true);
}

// Stats -------------------------------------------------------------------------------------------

void ConstellationRewardStatUI::Start() {
  closeBtn->clicked.SubscribeFirst(PressPause, this, [this] { node().SetActive(false); });
}
void ConstellationRewardStatUI::Show() {
  node().SetActive(true);
  UpdateUI();
}
void ConstellationRewardStatUI::UpdateUI() {
  auto stats = ZKUserInfo::GetAccountStatData(Defines::AccountStatType::Constellation);
  scrollView->SetItemList(stats);
  // An empty list gets a notice in its place.
  noneObj->SetActive(stats.empty());
}

static const Registered<ConstellationRewardScrollViewItem> reward("ConstellationRewardScrollViewItem");
static const Registered<ConstellationRewardScrollView> rewards("ConstellationRewardScrollView");
static const Registered<ConstellationGroupScrollViewItem> group("ConstellationGroupScrollViewItem");
static const Registered<ConstellationGroupScrollView> groups("ConstellationGroupScrollView");
static const Registered<ConstellationGroupUI> panel("ConstellationGroupUI");
static const Registered<ConstellationRewardStatScrollViewItem> stat("ConstellationRewardStatScrollViewItem");
static const Registered<ConstellationRewardStatScrollView> stats("ConstellationRewardStatScrollView");
static const Registered<ConstellationRewardStatUI> statPanel("ConstellationRewardStatUI");
