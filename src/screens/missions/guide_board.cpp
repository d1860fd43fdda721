/*
 * Draws one page of guide missions at a time and sends the requests for their rewards. Init builds
 * the pages, one tab for each and a shared set of cards; Start then connects the tabs and buttons,
 * so Init has to run first. Choosing a tab or a change in the player's data leads to UpdateUI,
 * which marks the tabs and has DrawPage fill the cards again. Claiming changes nothing here
 * directly: the board is redrawn when OnChangeResult fires.
 */
#include "screens/missions/guide_board.hpp"

#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"

using namespace Defines;

// Works on its own copy of the progress, so switching off grouped affects this text alone.
static std::string PlainCount(const MissionInfoScript& mission) {
  auto progress = ProgressInList(mission.missionID);
  progress.grouped = false;
  return progress.Text();
}

// A mission -----------------------------------------------------------------------------------------

void GuideMissionNewViewItem::Init(const GuideMission& mission) {
  // Kept for the button handlers, which are connected once but must act on whichever mission the
  // card shows at the time.
  info_ = mission;
  auto& row = *mission.mission;
  bool clear = mission.IsClear(), ready = mission.IsReady();
  descText->SetStringID(row.Desc);
  clearCountText->SetText(PlainCount(row));
  mainGaugeRect->fillAmount = ProgressInList(row.missionID).Share();
  lockObject->SetActive(mission.IsLocked());
  helpBtn->node().SetActive(mission.place->helpStringID != -1);
  endBtn->SetActive(clear);
  if (completeBox) completeBox->SetActive(ready);
  getRewardBtn->node().SetActive(ready);
  shortcutBtn->node().SetActive(!clear && !ready && row.shortcut != ShortCut::None);
  auto rewards = DataManager::GetMissionRewards(row.missionID);
  // The list is read only for a cell that is shown: with a single reward, the second cell is
  // hidden and rewards[1] is never touched.
  auto show = [&](ResourceRewardUI& cell, std::size_t place, bool shown) {
    cell.node().SetActive(shown);
    if (shown) cell.Init(rewards[place]->rewardType, rewards[place]->rewardVal);
  };
  show(*rewardUI1, 0, !rewards.empty());
  show(*rewardUI2, 1, rewards.size() >= 2);
}

void GuideMissionNewViewItem::Start() {
  shortcutBtn->clicked.SubscribeFirst(1, this, [this] { LeadToMission(info_.mission->shortcut); });
  getRewardBtn->clicked.SubscribeFirst(1, this, [this] { asked_.Send(ClearMissionReq(info_.mission->missionID)); });
  helpBtn->clicked.SubscribeFirst(1, this, [this] { if (explain) explain(info_.place->helpStringID); });
}

// The board -----------------------------------------------------------------------------------------

void GuideMissionNewLayer::Init() {
  pages_ = GuidePagesOf(missionType);
  std::size_t most = 0;
  for (auto& [number, missions] : pages_) {
    most = std::max(most, missions.size());
    auto& tab = tabCopies_.Add();
    tab.tabText->SetStringID(stringIDTab);
    tab.tabText->SetText(number);
    tabList_[number] = &tab;
  }
  // The main mission has its own place, so the largest page needs one card less than it has
  // missions. Pages of 5 and 7 missions give 6 cards, of which the smaller page hides 2. Without
  // pages, most is 0 and no card is made.
  for (std::size_t i = 1; i < most; ++i) {
    auto& card = cards_.Add();
    card.explain = [this](int text) { popupHelp->SetText(text); };
    viewList_.push_back(&card);
  }
  newTabOrigin->node().SetActive(false);
  newViewOrigin->node().SetActive(false);
  popupHelp->node().SetActive(false);
  allRecieveReward->node().SetActive(claimsAll);
  currentOpenPage_ = LatestPage();
  UpdateUI();
}

void GuideMissionNewLayer::Start() {
  for (auto& [number, tab] : tabList_)
    tab->tabToggle->isOn.Changed().Subscribe(this, [this, number = number](bool on) {
      if (!on) return;
      currentOpenPage_ = number;
      UpdateUI();
    });
  // Switched on only after the handlers are connected, so that they hear of it.
  if (auto tab = tabList_.find(currentOpenPage_); tab != tabList_.end()) tab->second->tabToggle->isOn.Set(true);
  getRewardBtn->clicked.SubscribeFirst(
      1, this, [this] { asked_.Send(ClearMissionReq(pages_[currentOpenPage_][0].mission->missionID)); });
  allRecieveReward->clicked.SubscribeFirst(1, this, [this] { ClaimAll(); });
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
}

bool GuideMissionNewLayer::IsAllClear() const {
  // Holds for an empty board too, and therefore also before Init has filled pages_.
  return std::ranges::all_of(pages_,
                             [](auto& page) { return std::ranges::all_of(page.second, &GuideMission::IsClear); });
}

// The last one with a mission that the player can do something for.
int GuideMissionNewLayer::LatestPage() const {
  // Pages come in ascending order, so the last match is the highest number. If none matches, the
  // board opens on page 1.
  int latest = 1;
  for (auto& [number, missions] : pages_)
    for (auto& one : missions)
      if (!one.IsLocked() && one.mission->clearType != MissionClearType::MissionAllClear) latest = number;
  return latest;
}

void GuideMissionNewLayer::UpdateUI() {
  for (auto& [number, missions] : pages_)
    tabList_[number]->newIcon->SetActive(std::ranges::any_of(missions, &GuideMission::IsReady));
  // Page 1 is the fallback even if the table has no such page; find then draws nothing, where
  // operator[] would add an empty one.
  if (auto page = pages_.find(currentOpenPage_); page != pages_.end()) DrawPage(page->second);
}

void GuideMissionNewLayer::DrawPage(const std::vector<GuideMission>& missions) {
  for (std::size_t i = 0; i < viewList_.size(); ++i) {
    viewList_[i]->node().SetActive(i + 1 < missions.size());
    if (i + 1 < missions.size()) viewList_[i]->Init(missions[i + 1]);
  }
  // The main mission is left out, as it has a button of its own; it doesn't enable this one.
  allRecieveReward->interactable =
      std::any_of(missions.begin() + 1, missions.end(), [](auto& one) { return one.IsReady(); });

  auto& main = missions[0];
  mainDesc->SetStringID(stringIDMain);
  mainDesc->SetText(currentOpenPage_);
  mainCount->SetText(PlainCount(*main.mission));
  mainGaugeRect->fillAmount = ProgressInList(main.mission->missionID).Share();
  clearObj->SetActive(main.IsClear());
  getRewardBtn->node().SetActive(main.IsReady());
  auto reward = DataManager::GetMissionReward(main.mission->missionID);
  mainReward->node().SetActive(bool(reward));
  if (reward) mainReward->Init(reward->rewardType, reward->rewardVal);
}

// Those that were claimed before are asked for, too: the server passes over them.
void GuideMissionNewLayer::ClaimAll() {
  List<std::int32_t> complete;
  // Goes by progress alone, the main mission included: shares of 1, 0.5 and 1 send the first and
  // third. If none is full, no request is sent.
  for (auto& one : pages_[currentOpenPage_])
    if (ProgressInList(one.mission->missionID).Share() >= 1) complete.push_back(one.mission->missionID);
  if (!complete.empty()) asked_.Send(ClearMissionListReq(complete));
}

static const Registered<GuideMissionNewHelpPopup> help("GuideMissionNewHelpPopup");
static const Registered<GuideMissionNewViewItem> card("GuideMissionNewViewItem");
static const Registered<GuideMissionNewLayer> board("GuideMissionNewLayer");
