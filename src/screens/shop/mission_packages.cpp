// Packages that pay for missions: each step has a reward for everybody and one for who has bought the package.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/shop/package_pages.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/missions/mission_progress.hpp"
#include "state/missions/package_missions.hpp"
#include "state/shop/goods.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/reward_marks.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Step = Ref<MissionPackageScript>;

constexpr int AllRewardsTaken = 46002;

namespace {

// Tells that the goal is reached, whether or not the reward was taken; IsClaimed tells that it
// was. A mission that the manager doesn't hold counts as not achieved.
bool IsAchieved(int missionID) {
  auto mission = Managers::Mission().GetMission(missionID);
  return mission && Managers::Mission().ConfirmClearMission(*mission);
}
bool IsClaimed(int missionID) { return Managers::Mission().IsClearMission(missionID); }

// The missions of a package without those that only its buyer has, in the order in which they are reached.
std::vector<Step> StepsOf(int packageID) {
  // The steps are copied, so sorting doesn't disturb the list they come from. Steps with equal
  // ClearVal keep their order. Each step needs its row in the package missions, because the sort
  // reads it without a test.
  auto steps = DataManager::GetMissionPackageNormalMissionList(packageID);
  std::vector<Step> sorted(steps.begin(), steps.end());
  std::ranges::stable_sort(sorted, {},
                           [](auto& step) { return DataManager::GetPackageMission(step->missionID)->ClearVal; });
  return sorted;
}

// A step: both rewards, and a tap that takes everything that is ready.
class PackageStep : public BaseScrollViewItem<Step> {
 public:
  Link<ResourceRewardUI> normalReward{this, "normalReward"}, primeumReward{this, "primeumReward"};
  Link<Button> normalBtn{this, "normalBtn"}, premiumBtn{this, "premiumBtn"};

  void Init(const Step& step, int index) override {
    normal_ = step;
    index_ = index;
    // Finds the buyer's counterpart of the step: same package, same RewardIndex, and a mission
    // whose openValue is the package's number. For step 5 of package 3 that is a row with package
    // 3 and index 5 whose mission has openValue 3.
    premium_ = Find(Tables().MissionPackage.Rows(), [&](auto& row) {
      auto mission = DataManager::GetPackageMission(row.missionID);
      return row.packageID == step->packageID && row.RewardIndex == step->RewardIndex && mission &&
             mission->openValue == step->packageID;
    });
    // Without a counterpart nothing is drawn. The empty premium_ also holds back the later
    // redraws, since UpdateUI reads it without a test.
    if (!premium_) return;
    ShowReward(*normalReward, *normal_);
    ShowReward(*primeumReward, *premium_);
    UpdateUI(index);
  }

 protected:
  // Called only when both steps are set.
  virtual void UpdateUI(int index) = 0;
  // The missions whose rewards can be taken now, in the whole package and not only in this step.
  virtual std::vector<int> Ready() const = 0;
  bool IsOwned() const { return ZKUserInfo::CheckBuyMissionPackage(normal_->packageID); }
  void Start() override {
    // The step is passed as a pointer to a member, so a press reads the step that the item holds
    // at that moment; Init may have replaced it since Start.
    auto claim = [this](const Link<Button>& button, Step PackageStep::*step) {
      button->clicked.SubscribeFirst(1, this, [this, step] {
        // A press on a step that was already taken does nothing. A press on one that isn't reached
        // yet still claims whatever else in the package is ready.
        if (!(this->*step) || IsClaimed((this->*step)->missionID)) return;
        List<std::int32_t> ready;
        for (int id : Ready()) ready.push_back(id);
        // An empty list is not sent, so a press with nothing to take causes no request.
        if (!ready.empty()) asked_.Send(ClearMissionListReq(ready));
      });
    };
    claim(normalBtn, &PackageStep::normal_);
    claim(premiumBtn, &PackageStep::premium_);
    // Tests premium_ because Start may run before Init has given the item a step. The index is
    // kept for this, as a change of the player's data brings none.
    auto redraw = [this] { if (premium_) UpdateUI(index_); };
    ZKUserInfo::my.OnChangeResult.Subscribe(this, redraw);
    redraw();                                      // its tab may be chosen long after the window opened
  }
  Step normal_, premium_;

 private:
  static void ShowReward(ResourceRewardUI& cell, const MissionPackageScript& step) {
    // A mission without a reward row leaves the cell as it is.
    if (auto reward = DataManager::GetMissionReward(step.missionID)) cell.Init(reward->rewardType, reward->rewardVal);
  }
  int index_ = 0;
  RequestGuard asked_{normalBtn, premiumBtn};
};

// Pages -----------------------------------------------------------------------------------------

class MissionPage : public BasePackageShop {
 public:
  Link<Node> lockObj{this, "lockObj"};

  // Shows the package of this type that is open now, if there is one. ShowSteps is called only
  // with at least one step, so the pages may use the first and the last without a test.
  void Init(const Ref<ShopInfo>& goods) override {
    BasePackageShop::Init(goods);
    packageInfo_ = DataManager::GetCurrentOpenMissionPackageInfo(Type());
    auto steps = packageInfo_ ? StepsOf(packageInfo_->packageID) : std::vector<Step>();
    if (!steps.empty()) ShowSteps(steps);
    UpdateUI();
  }
  // Runs after Init and whenever the player's data change, so a purchase removes the lock and the
  // buy button while the page is open.
  void UpdateUI() override {                     // the steps see to themselves
    if (!packageInfo_) return;
    bool owned = ZKUserInfo::CheckBuyMissionPackage(packageInfo_->packageID);
    lockObj->SetActive(!owned);
    price.buy2Button->node().SetActive(!owned);
  }

 protected:
  // Tells which kind of package the page belongs to; Init uses it to find the open one, and
  // Congratulate to see whether another follows.
  virtual MissionType Type() const = 0;
  virtual void ShowSteps(std::vector<Step>& steps) = 0;
  Ref<MissionPackageInfoScript> packageInfo_;

 private:
  void Start() override {
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
    // Any answer to a claim can be the one that completes the package, including a claim made from
    // a single step. told_ keeps later answers from congratulating again.
    Managers::Server().Events().OnClearMissionListAck.Subscribe(
        this, [this](Errors) { if (!told_ && IsAllClaimed()) Congratulate(); });
  }
  // Asks for the package's full list of missions rather than the selection that StepsOf makes. An
  // empty list counts as unfinished.
  bool IsAllClaimed() const {
    std::vector<int> all;
    for (auto& row : DataManager::GetMissionPackageMissionList(packageInfo_->packageID)) all.push_back(row->missionID);
    return !all.empty() && Managers::Mission().IsAllClearMission(all);
  }
  // The next package takes its place: the shop of packages opens anew, after the player has seen what he got.
  void Congratulate() {
    told_ = true;
    // If no package of this type is open any more, a short message is enough and the window stays.
    if (!DataManager::GetCurrentOpenMissionPackageInfo(Type()))
      return ShowPush(Format(Managers::String().GetString(AllRewardsTaken), packageInfo_->packageID), 3);
    auto done = New<PBConfirm>();
    done->strDesc = Managers::String().GetString(packageInfo_->completeStringID);
    done->subjectConfirm = [] {
      // The inner lambda is a temporary that is gone while its coroutine still waits. It captures
      // nothing, neither the page nor packageInfo_, so nothing is missing when it goes on after
      // the shop's window has been closed.
      engine::Start([]() -> Task<> {
        co_await Until([] { return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupGetReward); });
        Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPackageShop);
      }());
    };
    // The old window goes first; its page would still show the finished package behind the
    // question.
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupPackageShop);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, done);
  }
  bool told_ = false;
};

// The story's package ---------------------------------------------------------------------------

class StoryPackageScrollVeiwItem final : public PackageStep {
 public:
  Link<Node> lockObj_pri{this, "lockObj_pri"}, completeObj_pri{this, "completeObj_pri"},
      checkObj_pri{this, "checkObj_pri"};
  Link<Node> completeObj_norm{this, "completeObj_norm"}, checkObj_norm{this, "checkObj_norm"};
  Setting<bool> isHasGuage{this, "isHasGuage", true};
  Link<Node> leftgaugeRect{this, "leftgaugeRect", Optional}, rightgaugeRect{this, "rightgaugeRect", Optional},
      handleRect{this, "handleRect", Optional};
  Link<ZWTMPro> Level_off{this, "Level_off"}, Level_on{this, "Level_on"};

 private:
  std::vector<int> Ready() const override {
    return Managers::Mission().GetMissionPackageClearableMissionList(normal_->packageID);
  }
  void UpdateUI(int) override {
    bool achieved = IsAchieved(normal_->missionID), claimed = IsClaimed(normal_->missionID);
    bool owned = IsOwned();
    // Without the purchase both are false, whatever the missions say, so the buyer's side shows
    // only its lock.
    bool premium = owned && IsAchieved(premium_->missionID), premiumClaimed = owned && IsClaimed(premium_->missionID);
    Explain(*normalReward, !achieved);
    completeObj_norm->SetActive(achieved);
    checkObj_norm->SetActive(claimed);
    Explain(*primeumReward, !premium);
    // The mark for a ready reward gives way to the check once it is taken; on the normal side it
    // follows the goal alone.
    completeObj_pri->SetActive(premium && !premiumClaimed);
    checkObj_pri->SetActive(premiumClaimed);
    lockObj_pri->SetActive(!owned);

    // A taken reward counts as reached as well, so the step stays lit even if its mission no
    // longer reports the goal.
    bool reached = achieved || claimed || premium || premiumClaimed;
    // The chapter is held in the fifth and sixth digits from the right: 1120010 / 10000 is 112,
    // and 112 % 100 gives chapter 12.
    int chapter = int(DataManager::GetPackageMission(normal_->missionID)->ClearVal / 10'000 % 100);
    for (auto* level : {Level_off.get(), Level_on.get()}) level->SetText(chapter);
    Level_off->node().SetActive(!reached);
    Level_on->node().SetActive(reached);
    if (!isHasGuage) return;
    // The gauge is drawn in halves, and each item draws its own. With steps 1 to 3 of 5 reached,
    // items 1 and 2 show both halves, item 3 the left half and the handle, and items 4 and 5
    // nothing. The last step has no next one, so the handle rests there when it is reached.
    auto next = DataManager::GetMissionPackageMissionByRewardIndex(normal_->packageID, normal_->RewardIndex + 1);
    bool further = next && (IsAchieved(next->missionID) || IsClaimed(next->missionID));
    if (leftgaugeRect) leftgaugeRect->SetActive(reached);
    if (rightgaugeRect) rightgaugeRect->SetActive(further);
    if (handleRect) handleRect->SetActive(reached && !further);
  }
};
class StoryPackageScrollVeiw final : public BaseScrollView<StoryPackageScrollVeiwItem, Step> {};

// Sets the first and the last step apart from the list, which scrolls only those between them.
class MissionPackage final : public MissionPage {
 public:
  Link<StoryPackageScrollVeiw> scroll{this, "scroll"};
  Link<StoryPackageScrollVeiwItem> firstReward{this, "firstReward"}, finalReward{this, "finalReward"};
  Link<ZWTMPro> lockText{this, "lockText"};

 private:
  MissionType Type() const override { return MissionType::MissionPackage; }
  void ShowSteps(std::vector<Step>& steps) override {
    auto crystals = Extension::ToID(ItemCashType::Cash);
    // Adds up the crystals among the package's goods: rows of 300 and 200 crystals show 500, and
    // rewards of other types are skipped.
    lockText->SetText(SumOf(&GoodsRewardGroupScript::rewardCount,
                            DataManager::GetGoodsRewardListByGoodsID(Info->goodsID),
                            &GoodsRewardGroupScript::rewardType, crystals));
    firstReward->Init(steps.front(), 0);
    // With a single step the first cell shows it already, so the last one is hidden.
    finalReward->node().SetActive(steps.size() > 1);
    finalReward->Init(steps.back(), 0);
    // Five steps leave three for the list. With two or fewer the list is emptied; the test is
    // needed because a single step would make the range end before it begins.
    scroll->SetItemList(steps.size() > 2 ? std::vector<Step>(steps.begin() + 1, steps.end() - 1) : std::vector<Step>());
  }
};

// The package whose steps have missions of their own --------------------------------------------

class MissionPackage2ScrollViewItem final : public PackageStep {
 public:
  Link<ZWTMPro> title1Text{this, "title1Text"};
  // The place in these lists, and in missionText, is the same for one mission, so all three need
  // equally many entries.
  Links<Node> missionObj{this, "missionObj"}, missionClearObj{this, "missionClearObj"};
  Links<ZWTMPro> missionText{this, "missionText"};
  Link<Node> clearObj_norm{this, "clearObj_norm"}, clearObj_pri{this, "clearObj_pri"};
  Link<Node> completeObj_norm{this, "completeObj_norm"}, completeObj_pri{this, "completeObj_pri"},
      lockObj{this, "lockObj", Optional};

 private:
  std::vector<int> Ready() const override {
    return Managers::Mission().GetMissionPackage2ClearableMissionList(normal_->packageID);
  }
  void UpdateUI(int index) override {
    // The index counts from 0, so the first step is titled 1.
    title1Text->SetText(index + 1);
    bool owned = IsOwned();
    if (lockObj) lockObj->SetActive(!owned);
    // The step's own mission is a collection of others, and these rows name them. A step without
    // rows counts as complete, because all starts as true.
    auto rows = Tables().MissionAllClear.All(&MissionAllClearScript::missionID, normal_->missionID);
    bool all = true;
    // Places without a mission are hidden. If there are more missions than places, the rest aren't
    // shown, but the loop below still counts them.
    for (std::size_t i = 0; i < missionObj.size(); ++i) {
      missionObj[i]->SetActive(i < rows.size());
      if (i < rows.size()) ShowMission(i, rows[i]->clearMissionID);
    }
    for (auto& row : rows) all &= IsDone(row->clearMissionID);
    Mark(*normalReward, *clearObj_norm, *completeObj_norm, all, IsClaimed(normal_->missionID));
    // The buyer's reward depends on the same missions as the normal one, and on the purchase in
    // addition.
    Mark(*primeumReward, *clearObj_pri, *completeObj_pri, owned && all, owned && IsClaimed(premium_->missionID));
  }
  // A mission that the manager no longer holds can't report its goal, so whether it was claimed
  // decides instead.
  static bool IsDone(int missionID) {
    return Managers::Mission().GetMission(missionID) ? IsAchieved(missionID) : IsClaimed(missionID);
  }
  // The text is the mission's name and the player's progress; without a row for the mission,
  // string 0 stands in for the name.
  void ShowMission(std::size_t place, int missionID) {
    auto mission = DataManager::GetMissionInfoScript(missionID);
    missionText[place]->SetPlain(Managers::String().GetString(mission ? mission->missionString : 0) + " " +
                                 ProgressOf(missionID).Text());
    missionClearObj[place]->SetActive(IsDone(missionID));
  }
  // Ready and taken exclude each other: a claimed reward shows only the second mark, and an
  // unfinished, unclaimed one neither.
  static void Mark(ResourceRewardUI& reward, Node& ready, Node& taken, bool all, bool claimed) {
    Explain(reward, claimed || !all);
    ready.SetActive(all && !claimed);
    taken.SetActive(claimed);
  }
};
class MissionPackage2ScrollView final : public BaseScrollView<MissionPackage2ScrollViewItem, Step> {};

// Only the last step stands apart here; the others, the first included, are in the list.
class MissionPackage2 final : public MissionPage {
 public:
  Link<MissionPackage2ScrollView> scroll{this, "scroll"};
  Link<MissionPackage2ScrollViewItem> finalReward{this, "finalReward"};

 private:
  MissionType Type() const override { return MissionType::MissionPackage2; }
  // The last step is given its index before it is removed: of six steps it gets 5 and is titled 6.
  // Removing it changes only the vector that Init made for this call. With a single step the list
  // is set empty.
  void ShowSteps(std::vector<Step>& steps) override {
    finalReward->Init(steps.back(), int(steps.size()) - 1);
    steps.pop_back();
    scroll->SetItemList(steps);
  }
};

}  // namespace

static const Registered<StoryPackageScrollVeiwItem> storyItem("StoryPackageScrollVeiwItem");
static const Registered<StoryPackageScrollVeiw> storyList("StoryPackageScrollVeiw");
static const Registered<MissionPackage> story("MissionPackage");
static const Registered<MissionPackage2ScrollViewItem> missionItem("MissionPackage2ScrollViewItem");
static const Registered<MissionPackage2ScrollView> missionList("MissionPackage2ScrollView");
static const Registered<MissionPackage2> missions("MissionPackage2");
