// Achievements: groups with levels of their own, which the points of their achievements raise.
#include <cmath>
#include <set>

#include "core/request_guard.hpp"
#include "model/popups/missions.hpp"
#include "model/rules/progress.hpp"
#include "model/rules/records.hpp"
#include "state/missions/achievements.hpp"
#include "state/user_info.hpp"
#include "tables/ordered_map.hpp"
#include "tables/sorted.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_list.hpp"

using namespace Defines;

namespace {

using Row = AchievementInfoScript;
using Rows = std::vector<Ref<Row>>;

// The uid belongs to one level, so each level has rewards of its own. A level without reward rows
// gives an empty list.
List<Ref<ItemData>> RewardsOf(const Row& level) {
  auto items = List<Ref<ItemData>>::Empty();
  for (auto& reward : Tables().AchievementReward.All(&AchievementRewardScript::uid, level.uid))
    items.push_back(ExtendedHelper::ItemOf(reward->rewardType, reward->rewardVal));
  return items;
}

// What is shown ------------------------------------------------------------------------------------

// Each group at the level that it is at. Those with something to collect come first, those that are complete last.
Rows GroupsToShow() {
  Rows open, complete;
  // The levels of a group itself come first.
  for (auto& [group, levels] : GroupBy(DataManager::SortedBy(&Row::uid, Tables().AchievementInfo.All()), &Row::group)) {
    // Finds the first level that is still unclaimed. With levels 1 and 2 of 4 claimed that is
    // level 3; with all four claimed it is level 4, which passes as the highest. The search relies
    // on the group's own levels standing before the rows of its achievements.
    auto shown = std::ranges::find_if(
        levels, [](auto& level) { return !IsClearAchievement(*level) || IsAchievementGroupMaxLevel(*level); });
    // A claimed level can only have been found as the highest one, so being claimed here means
    // that the whole group is complete.
    if (shown != levels.end()) (IsClearAchievement(**shown) ? complete : open).push_back(*shown);
  }
  // The stable partition keeps the table's order among the groups with a red dot and among those
  // without. The complete ones are added after it and so stay at the end.
  std::ranges::stable_partition(open, [](auto& level) { return IsAchievementGroupRedDot(level->group); });
  open.insert(open.end(), complete.begin(), complete.end());
  return open;
}

// Each achievement of a group at its first open level, or at its last one when all are done.
struct GroupAchievements {
  // In the order of the list: those to claim, those still going, then those that are done.
  Rows shown;
  // Whether at least one row of the list can be claimed; it decides if the button for claiming all
  // of them is shown.
  bool claimable = false;
};
GroupAchievements AchievementsOf(int group) {
  Rows open, done;
  // All levels of an achievement share one mission, so the first row met stands for the rest. An
  // achievement of three levels gives one entry, not three.
  std::set<std::int64_t> seen;
  for (auto& row : DataManager::SortedBy(&Row::uid, Tables().AchievementInfo.All(&Row::group, group))) {
    // Rows of the group's own levels are dropped by the first test, before their mission gets into
    // the set.
    if (ExtendedHelper::IsAchievementGroupMission(row->uid) ||
        !seen.insert(ExtendedHelper::GetAchievementMission(row->uid)).second)
      continue;
    // A finished achievement is shown at its last level, whichever row led to it. One that is
    // neither finished nor has a current level is left out.
    if (IsAllClearAchievement(*row)) done.push_back(GetLastAchievement(*row));
    else if (auto current = GetCurrentAchievementInfo(*row)) open.push_back(current);
  }
  // What comes back is the rest that failed the test, not the claimable part. If 2 of 5 rows can
  // be claimed, it begins at index 2.
  auto ready = std::ranges::stable_partition(open, [](auto& row) { return ConfirmClearAchievementInfo(*row); });
  // The rest begins at the very front only if nothing can be claimed. This has to be read before
  // the insert below, which may invalidate the iterators.
  bool claimable = ready.begin() != open.begin();
  open.insert(open.end(), done.begin(), done.end());
  return {open, claimable};
}

// A group ------------------------------------------------------------------------------------------

class AchievementsGroupScrollViewItem final : public BaseScrollViewItem<Ref<Row>> {
 public:
  Link<Toggle> toggle{this, "toggle"};
  Link<ZWTMPro> titleText{this, "titleText"}, levelText{this, "levelText"};
  Link<Node> redDot{this, "redDot"}, clearObj{this, "clearObj"};

  Ref<Row> Info;
  void Init(const Ref<Row>& level, int = 0) override {
    // A null level leaves the row as it was. Renew relies on this when it finds neither a current
    // nor a last level.
    if (!level) return;
    Info = level;
    UpdateUI();
  }
  void UpdateUI() {
    titleText->SetStringID(Info->titleString);
    levelText->SetText(Info->level);
    clearObj->SetActive(IsComplete());
    // A complete group never has the dot. Otherwise it shows if either of the two checks finds
    // something.
    redDot->SetActive(!IsComplete() && (IsAchievementGroupRedDot(Info->group) || IsAchievementGroupClearble(*Info)));
  }
  // Moves the row on to the group's current level after a claim, or to its last level when none is
  // current. AchievementsUI reads Info from this row, so the row has to be renewed before the
  // panel.
  void Renew() {
    auto next = GetCurrentAchievementGroupInfo(*Info);
    Init(next ? next : GetLastAchievementGroup(*Info));
  }
  // Looks at the last level of the group rather than at Info, so the answer is the same whichever
  // level the row shows.
  bool IsComplete() const {
    auto last = GetLastAchievementGroup(*Info);
    return last && IsClearAchievement(*last);
  }
};
class AchievementsGroupScrollView final : public BaseScrollView<AchievementsGroupScrollViewItem, Ref<Row>> {
  void InitFirstItem(AchievementsGroupScrollViewItem& item) override {
    item.toggle->SetGroup(&node().GetOrAdd<ToggleGroup>());
    // Choosing one toggle of the group also switches the former one off. Only the change to on is
    // passed on, so one choice fires OnItemClick once.
    item.toggle->isOn.Changed().Subscribe(&item, [this, &item](bool on) { if (on) OnItemClick.Fire(&item); });
  }
};

// An achievement -----------------------------------------------------------------------------------

class AchievementsScrollViewItem final : public BaseScrollViewItem<Ref<Row>> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, missionText{this, "missionText"}, levelText{this, "levelText"},
      achievementText{this, "achievementText"};
  Link<ResourceRewardScrollView> scrollView{this, "scrollView"};
  Link<Button> acceptBtn{this, "acceptBtn"};
  Link<Node> clearObj{this, "clearObj"};

  void Init(const Ref<Row>& level, int) override {
    Info = level;
    bool claimed = IsClearAchievement(*level);
    auto progress = ProgressOf(*level);
    titleText->SetStringID(level->titleString);
    missionText->SetStringID(level->missionString);
    missionText->SetText(level->clearVal);
    // Despite its name this label takes the points of the achievement, not its level.
    levelText->SetText(level->recievedPoint);
    clearObj->SetActive(claimed);
    // Exactly one of three things is shown: the mark of a claimed level, the button for one that
    // can be claimed, or the progress of one that is still open.
    acceptBtn->node().SetActive(!claimed && progress.IsComplete());
    achievementText->node().SetActive(!claimed && !progress.IsComplete());
    // Has to come after the lines above, which need the real progress. The text is visible only
    // while the level is incomplete, so for this type it reads as none of one.
    if (level->achieveType == MissionAchieveType::Achieve) progress = {0, 1};
    achievementText->SetPlain(progress.Text());
    scrollView->SetItemList(RewardsOf(*level));
  }

 private:
  void Start() override {
    // Info is read at the click, so the request names the level that the last Init put into this
    // row.
    acceptBtn->clicked.SubscribeFirst(2, this, [this] { asked_.Send(ClearAchievementListReq({Info->uid})); });
  }
  Ref<Row> Info;
  RequestGuard asked_{acceptBtn};
};
class AchievementsScrollView final : public BaseScrollView<AchievementsScrollViewItem, Ref<Row>> {};

// The chosen group ---------------------------------------------------------------------------------

class AchievementsUI final : public Component {
 public:
  Link<ZWTMPro> levelText{this, "levelText"}, achievementText{this, "achievementText"},
      percentText{this, "percentText"};
  Link<Image> mainGaugeRect{this, "mainGaugeRect"};
  Link<Node> clearObj{this, "clearObj"};
  Link<Button> groupAcceptBtn{this, "groupAcceptBtn"};       // the level's reward
  Link<Button> acceptBtn{this, "acceptBtn"};                 // of all achievements that are done
  Link<ResourceRewardScrollView> scrollView{this, "scrollView"};
  Link<AchievementsScrollView> achievementsScrollView{this, "achievementsScrollView"};

  // Keeps the row itself and not its level, so that a later Renew of the row brings the new level
  // here as well.
  void Choose(AchievementsGroupScrollViewItem& group) {
    curItem_ = &group;
    UpdateUI();
  }
  // Before the first choice there is no row to read, and nothing is done.
  void Renew() { if (curItem_) UpdateUI(); }

 private:
  void Start() override {
    groupAcceptBtn->clicked.SubscribeFirst(1, this,
                                           [this] { asked_.Send(ClearAchievementListReq({curItem_->Info->uid})); });
    acceptBtn->clicked.SubscribeFirst(1, this, [this] {
      // GetAllClearAchievementGroup takes its own list type, so the shown rows are copied over and
      // the uids it returns are copied back for the request. An empty result sends nothing.
      auto shown = Achievements::Empty();
      for (auto& row : shown_) shown.push_back(row);
      auto uids = List<std::int64_t>::Empty();
      for (auto uid : GetAllClearAchievementGroup(shown)) uids.push_back(uid);
      if (!uids.empty()) asked_.Send(ClearAchievementListReq(uids));
    });
  }

  void UpdateUI() {
    auto& level = *curItem_->Info;
      int before = GetAchievementPrevGroupLevelPoint(level.group, level.level);
    // Points are counted over all levels, so what the earlier ones took is subtracted from both.
    // If the level before ended at 100, this one ends at 250 and the group has 180, then have is
    // 80 and need is 150. The share is 53.3 percent, rounded to 0.53.
    int have = GetAchievementGroupPoint(level.group) - before, need = level.clearVal - before;
    // A level that needs nothing is full.
    double share = need > 0 ? std::nearbyint(double(std::min(have, need)) / need * 100) / 100 : 1;
    bool complete = curItem_->IsComplete();
    levelText->SetText(level.level);
    // Points beyond the level are cut off here: 200 of 150 is shown as 150 of 150.
    achievementText->SetText(std::min(have, need), need);
    // The share already stands for whole percents, but multiplying can fall just short: 0.29 * 100
    // gives 28.999..., which a plain cast would turn into 28.
    percentText->SetText(int(std::lround(share * 100)));
    mainGaugeRect->fillAmount = float(share);
    // Compares the points themselves, since the share is rounded. The second test keeps the button
    // away once the last level is claimed, when the points still suffice.
    groupAcceptBtn->node().SetActive(have >= need && !complete);
    clearObj->SetActive(complete);
    scrollView->SetItemList(RewardsOf(level));

    auto achievements = AchievementsOf(level.group);
    // Kept for the handler of acceptBtn, which claims from the rows that are on display.
    shown_ = achievements.shown;
    acceptBtn->node().SetActive(achievements.claimable);
    achievementsScrollView->SetItemList(shown_);
  }
  Handle<AchievementsGroupScrollViewItem> curItem_;
  Rows shown_;
  // One guard for both buttons, as both send the same kind of request.
  RequestGuard asked_{groupAcceptBtn, acceptBtn};
};

class PopupAchievements final : public PopupOf<PBAchievements> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<AchievementsGroupScrollView> scrollView{this, "scrollView"};
  Link<AchievementsUI> achievementsUI{this, "achievementsUI"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // Subscribed before the first toggle is switched on below, since that fires OnItemClick and so
    // fills the panel by the same path as a tap.
    scrollView->OnItemClick.Subscribe(this, [this](auto* group) { achievementsUI->Choose(*group); });
    scrollView->SetItemList(GroupsToShow());
    // Without a group there is nothing to choose, and the panel would have no row to read.
    achievementsUI->node().SetActive(scrollView->GetFirstItem());
    if (auto* first = scrollView->GetFirstItem()) first->toggle->isOn.Set(true);
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {  // a new day counts, too
      // The rows come first, because the panel takes its level from the chosen row. They are
      // renewed where they stand: GroupsToShow sorts only in Start, so a group that is completed
      // now moves to the end when the popup is opened again.
      for (auto& group : scrollView->GetItem()) group->Renew();
      achievementsUI->Renew();
    });
  }
  void OnClosePopup() override {
    PopupOf::OnClosePopup();
    // The callback is optional and runs after the popup's own closing steps.
    if (arg->subjectOnClose) arg->subjectOnClose();
  }
};

const Registered<AchievementsGroupScrollViewItem> groupItem("AchievementsGroupScrollViewItem");
const Registered<AchievementsGroupScrollView> groups("AchievementsGroupScrollView");
const Registered<AchievementsScrollViewItem> item("AchievementsScrollViewItem");
const Registered<AchievementsScrollView> list("AchievementsScrollView");
const Registered<AchievementsUI> panel("AchievementsUI");
const RegisteredPopup<PopupAchievements> popup("PopupAchievements");

}  // namespace
