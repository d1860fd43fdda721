// What the house is worth: its levels, its looks, and what it gives each day.
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "core/tutorial_lock.hpp"
#include "core/zelv_setting.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/house/house_alarms.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/story/lessons.hpp"
#include "state/units/friendship_progress.hpp"
#include "state/units/partners.hpp"
#include "state/user_info.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_cell.hpp"

using Defines::AgitObjectType;
using Level = AgitLevelInfoScript;

namespace {

// The two questions aren't opposites. A house with both kinds of unit answers true to each, and
// one without units answers false to each.
bool AnyUnit(bool befriends) {  // that earns friendship here, or doesn't
  return Has(House().agitArrangements, [=](auto& object) {
    return object.agitObjectType == AgitObjectType::Unit &&
           DataManager::GainsFriendship(ExtendedHelper::GetItemType2ID(object.objectUID)) == befriends;
  });
}

}  // namespace

// Lets the player leaf through the levels of the house and collect the day's rewards. The level
// shown is kept in level_ and may differ from the one the house has.
class PopupAgitCurrentInfo final : public PopupBase {
 public:
  Link<ZWTMPro> currentLevelText{this, "currentLevelText"}, agitDesc1{this, "agitDesc1"},
      agitDesc2{this, "agitDesc2"}, agitDesc3{this, "agitDesc3"}, agitDesc4{this, "agitDesc4"},
      agitDesc5{this, "agitDesc5"}, agitDesc6{this, "agitDesc6"};
  Link<Button> minusBtn{this, "minusBtn"}, plusBtn{this, "plusBtn"}, unitRewardBtn{this, "unitRewardBtn"},
      citizenRewardBtn{this, "citizenRewardBtn"}, closeBtn{this, "closeBtn"};
  Link<Node> unitRewardEnabledBtn{this, "unitRewardEnabledBtn"},
      citizenRewardEnabledBtn{this, "citizenRewardEnabledBtn"};  // nobody there has anything to give
  Setting<Color> originColor{this, "originColor"};

 private:
  // The close button and the answers from the server also come through here, so the tutorial's
  // lock holds back each of them.
  void PressBackButton() override {
    if (!lock_.Holds()) Close();
  }
  void Start() override {
    lock_.Hold(this, ZKUserInfo::HouseKeeping, TutorialEventType::TutorialAgitEnd);
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // ShowLevel ignores a level without a row and leaves level_ alone, so stepping past either end
    // does no harm.
    minusBtn->clicked.Subscribe(this, [this] { ShowLevel(level_ - 1); });
    plusBtn->clicked.Subscribe(this, [this] { ShowLevel(level_ + 1); });
    unitRewardBtn->clicked.SubscribeFirst(3, this, [] { House().SendAgitUnitDayRewardReq({}); });
    citizenRewardBtn->clicked.SubscribeFirst(3, this, [] { House().SendAgitCitizenDayRewardReq({}); });
    // Read once on opening. There is no refresh after a claim, because the answer to it closes the
    // popup.
    unitRewardBtn->interactable = !HouseAlarms::ClaimedToday(House().agitData->unitRewardDaySeason);
    citizenRewardBtn->interactable = !HouseAlarms::ClaimedToday(House().agitData->citizenRewardDaySeason);
    unitRewardEnabledBtn->SetActive(!AnyUnit(true));
    citizenRewardEnabledBtn->SetActive(House().Placed(AgitObjectType::Citizen).empty());
    auto& events = Managers::Server().Events();  // the reward is shown in its own popup
    // The events carry different arguments, and this handler accepts any of them, so one serves
    // for all three.
    auto leave = [this](auto&&...) { PressBackButton(); };
    events.OnAgitUnitDayRewardAck.Subscribe(this, leave);
    events.OnAgitCitizenDayRewardAck.Subscribe(this, leave);
    events.OnGetSeasonDataAck.Subscribe(this, leave);
    ShowLevel(House().agitData->agitLevel);
  }
  // Mixes two kinds of value. Friendship, places and expeditions belong to the level being viewed,
  // while the rewards of citizens and guardians and the numbers placed are those of the house now.
  // Gray marks a level other than the current one.
  void ShowLevel(int level) {
    auto row = DataManager::GetAgitLevelUpScript(level);
    if (!row) return;
    level_ = level;
    currentLevelText->SetText(level);
    currentLevelText->SetColor(level == House().agitData->agitLevel ? originColor.value : ZelvSetting::Instance().gray);
    // Adds up the first reward of each guardian at its own level: two that give 40 and 60 make
    // 100. One whose level has no row adds nothing.
    std::int64_t guardians = 0;
    for (auto& guardian : House().agitSeafishs)
      if (auto gives = DataManager::GetSeafishLevelInfo(guardian->seafishID, guardian->seafishLevel))
        guardians += gives->seafishReward1Val;
    agitDesc1->SetText(row->bonusUnitFriendShipPoint);
    agitDesc2->SetText(ZKUserInfo::GetAllAgitCitizenRewardValue());
    agitDesc3->SetText(guardians);
    // With 3 units placed and a viewed level that has room for 5, the text gets 3 and 5.
    agitDesc4->SetText(House().Placed(AgitObjectType::Unit).size(), DataManager::GetAgitUnitCount(level));
    agitDesc5->SetText(House().Placed(AgitObjectType::Citizen).size(), DataManager::GetAgitCitizenCount(level));
    agitDesc6->SetText(row->expeditionProgressMaxCount);
    minusBtn->node().SetActive(bool(DataManager::GetAgitLevelUpScript(level - 1)));
    plusBtn->node().SetActive(bool(DataManager::GetAgitLevelUpScript(level + 1)));
  }
  TutorialLock lock_;
  int level_ = 0;
};

// Sets the present level beside the next one with the price of the step. The rows are read once in
// Start; only the price is shown anew when the player's resources change.
class PopupAgitLevelUp final : public PopupBase {
 public:
  Link<ZWTMPro> currentLevelText{this, "currentLevelText"}, nextLevelText{this, "nextLevelText"},
      agitDesc1{this, "agitDesc1"}, agitDesc3{this, "agitDesc3"}, agitDesc5{this, "agitDesc5"},
      agitDesc6{this, "agitDesc6"}, agitDesc7{this, "agitDesc7"}, agitDesc8{this, "agitDesc8"};
  Link<ResourceRewardUI> resource{this, "resource"};  // with what the player holds
  Link<ZWTMPro> useCountText{this, "useCountText"}, currentGoldText{this, "currentGoldText"},
      requireGoldText{this, "requireGoldText"};
  Link<Button> levelUpBtn{this, "levelUpBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    int level = House().agitData->agitLevel;
    auto now = DataManager::GetAgitLevelUpScript(level), next = DataManager::GetAgitLevelUpScript(level + 1);
    // At the highest level there is no next row, so the popup closes before anything is filled in.
    if (!now || !next) return Close();
    currentLevelText->SetText(level);
    nextLevelText->SetText(level + 1);
    agitDesc1->SetStringID(next->Desc);
    // Takes a pointer to a field and reads that field from both rows, giving the pair (present,
    // next) that show puts into a text. The numbers of places come from their own functions, so
    // their pairs are built by hand.
    auto both = [&](auto field) { return std::pair((*now).*field, (*next).*field); };
    auto show = [](ZWTMPro& text, auto values) { text.SetText(values.first, values.second); };
    show(*agitDesc3, both(&Level::bonusUnitFriendShipPoint));
    show(*agitDesc5, std::pair(DataManager::GetAgitUnitCount(level), DataManager::GetAgitUnitCount(level + 1)));
    show(*agitDesc6, std::pair(DataManager::GetAgitCitizenCount(level), DataManager::GetAgitCitizenCount(level + 1)));
    show(*agitDesc7, both(&Level::expeditionProgressMaxCount));
    show(*agitDesc8, both(&Level::expeditionCompleteMaxCount));
    ShowCost(*now);
    // The row is captured by value because the locals of Start are gone when this runs.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this, now] { ShowCost(*now); });
    levelUpBtn->clicked.SubscribeFirst(3, this, [this] { Run(LevelUp()); });
    Managers::Server().Events().OnAgitLevelUpAck.Subscribe(this, [this] { Close(); });  // this level is reached
  }
  // Expects the row of the present level, which holds the price for leaving it. Having exactly the
  // price counts as enough: the error colour appears only when less is held.
  void ShowCost(const Level& row) {
    auto& colors = ZelvSetting::Instance();
    auto held = ZKUserInfo::GetResourceValue(row.costType),
         gold = ZKUserInfo::GetResourceValue(Extension::ToID(Defines::ItemCoinType::Gold));
    resource->Init(row.costType, held);
    useCountText->SetText(row.costVal);
    useCountText->SetColor(held < row.costVal ? colors.errorColor : colors.collectionActive);
    currentGoldText->SetText(gold);
    requireGoldText->SetText(row.costGold);
    requireGoldText->SetColor(gold < row.costGold ? colors.errorColor : colors.collectionActive);
    levelUpBtn->interactable = held >= row.costVal;
  }
  Task<> LevelUp() {   // the house itself tells how it went
    InputBlock still;  // nobody pays twice, or furnishes a room whose columns are about to move
    co_await asked_.Send(AgitLevelUpReq());
    // Runs after a refusal as well as a success; the input block ends after it, with the
    // coroutine.
    Close();
  }
  RequestGuard asked_{levelUpBtn};
};

class PopupAgitRank final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
  }
};

// What a visit has brought: one thing
class PopupAgitVisitReward final : public PopupOf<PBDetailRewardList> {
 public:
  Link<ResourceRewardUI> resourceReward{this, "resourceReward"};
  Link<Button> RewardBtn{this, "RewardBtn"};

 private:
  // The back button does nothing, so the reward's own button is the way to close this.
  void PressBackButton() override {}
  void Start() override {
    RewardBtn->clicked.Subscribe(this, [this] { Close(); });
    // Only the first item is shown. An empty list leaves the cell as it was.
    if (!arg->itemList.empty()) resourceReward->Init(arg->itemList[0]);
  }
};

// The rewards of the day ------------------------------------------------------------------------

class AgitUnitRewardProfileUI final : public Component {
 public:
  Link<ResourceIconUI> profileUnit{this, "profileUnit"};
  Link<Node> maxLevelObj{this, "maxLevelObj"};
  void Init(int unit, bool full) {
    profileUnit->Init(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Profile,
                                                     int(Defines::ProfileType::ProfileImage), unit));
    maxLevelObj->SetActive(full);
  }
};
// Shows which units earned friendship today and which have no more to gain. It fills its contents
// at once but keeps them hidden for waitingTime seconds.
class PopupAgitDailyRewardUnit final : public PopupOf<PBAgitDailyRewardUnit> {
 public:
  Link<Node> parent{this, "parent"};  // comes after the hearts over the house
  Link<ZWTMPro> rewardCount{this, "rewardCount"};
  Link<Node> friendshipMaxUnitText{this, "friendshipMaxUnitText"}, notAllowedUnitText{this, "notAllowedUnitText"};
  Link<AgitUnitRewardProfileUI> unitOrigin{this, "unitOrigin"};
  Link<Button> closeBtn{this, "closeBtn"};
  Setting<float> waitingTime{this, "waitingTime", 2};

 private:
  void PressBackButton() override {
    // Until the contents appear, by default after 2 seconds, neither back nor the close button
    // ends the popup.
    if (parent->ActiveSelf()) Close();
  }
  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    if (auto level = DataManager::GetAgitLevelUpScript(House().agitData->agitLevel))
      rewardCount->SetText(level->bonusUnitFriendShipPoint);
    friendshipMaxUnitText->SetActive(!arg->maxUnitList.empty());
    notAllowedUnitText->SetActive(AnyUnit(false));
    units_.Clear();
    std::vector<int> shown;
    // A unit may stand in both lists but gets one portrait, and the mark for full friendship
    // depends on maxUnitList alone. If 105 earned points and the full ones are 105 and 106, two
    // portraits appear, both marked. Units outside the friendship rules are left out.
    auto show = [&](int unit) {
      if (std::find(shown.begin(), shown.end(), unit) != shown.end() || !DataManager::CheckFriendShipUnit(unit)) return;
      shown.push_back(unit);
      units_.Add().Init(
          unit, std::find(arg->maxUnitList.begin(), arg->maxUnitList.end(), unit) != arg->maxUnitList.end());
    };
    // Those that earned points come first, then the full ones not shown yet.
    for (auto& unit : arg->friendShipPoint) show(unit->UnitID);
    for (int unit : arg->maxUnitList) show(unit);
    parent->SetActive(false);
    Run(Appear());
  }
  Task<> Appear() {
    co_await Seconds(waitingTime);
    parent->SetActive(true);
  }
  Copies<AgitUnitRewardProfileUI> units_{unitOrigin};
};

class AgitCitizenRewardProfileUI final : public Component {
 public:
  Link<ResourceIconUI> citizenImage{this, "citizenImage"};
  Link<ZWTMPro> rewardCount{this, "rewardCount"};
};
class PopupAgitDailyRewardCitizen final : public PopupOf<PBAgitDailyRewardCitizen> {
 public:
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<ZWTMPro> rewardCountText{this, "rewardCountText"};
  Link<AgitCitizenRewardProfileUI> citizenRewardOrigin{this, "citizenRewardOrigin"};
  Link<Button> closeBtn{this, "closeBtn"};
  Setting<std::int64_t> rewardItemType{this, "rewardItemType", 6'033'001};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    // Changes of other item types are skipped and several of the right type add up: 50 and 30 make
    // 80. Without a match the total shown is 0.
    std::int64_t all = 0;
    for (auto& change : arg->resourceList)
      if (change->changeData->ItemType == rewardItemType) all += change->changeData->ItemCount;
    rewardUI->Init(rewardItemType, all);
    rewardCountText->SetText(all);
    citizens_.Clear();
    // Each share comes from the citizen's own record; the total above comes from the list of
    // changes and isn't computed from these shares.
    for (auto& earned : arg->citizenRewardInfo) {
      auto& citizen = citizens_.Add();
      citizen.citizenImage->Init(earned->objectUID);
      citizen.rewardCount->SetText(earned->seafishRewardCount);
    }
  }
  Copies<AgitCitizenRewardProfileUI> citizens_{citizenRewardOrigin};
};

static const Registered<AgitUnitRewardProfileUI> unitReward("AgitUnitRewardProfileUI");
static const Registered<AgitCitizenRewardProfileUI> citizenReward("AgitCitizenRewardProfileUI");
static const RegisteredPopup<PopupAgitCurrentInfo> info("PopupAgitCurrentInfo");
static const RegisteredPopup<PopupAgitLevelUp> levelUp("PopupAgitLevelUp");
static const RegisteredPopup<PopupAgitRank> rank("PopupAgitRank");
static const RegisteredPopup<PopupAgitVisitReward> visit("PopupAgitVisitReward", {
    .example = Examples::Of<PBDetailRewardList>([](auto& arg) { arg.itemList = Examples::Rewards(); })});
static const RegisteredPopup<PopupAgitDailyRewardUnit> units("PopupAgitDailyRewardUnit", {
    .example = Examples::Of<PBAgitDailyRewardUnit>([](auto& arg) {
      // One unit for each list, so the example has an earner, 105, and a full one, 106.
      constexpr int Friends[] = {105, 106};
      arg.friendShipPoint.push_back(New<UnitData>());
      arg.friendShipPoint[0]->UnitID = Friends[0];
      arg.maxUnitList = {Friends[1]};
    })});
static const RegisteredPopup<PopupAgitDailyRewardCitizen> citizens("PopupAgitDailyRewardCitizen", {
    .example = Examples::Of<PBAgitDailyRewardCitizen>([](auto& arg) {
      auto fish = New<ChangeItemData>();
      // Has to be the default rewardItemType, or the total would stay at 0. The 80 below matches
      // the two citizens with 40 each.
      fish->changeData = Examples::Unowned(6'033'001);
      fish->changeData->ItemCount = 80;
      arg.resourceList.push_back(fish);
      for (auto citizen : {Examples::Keeper, Examples::Fisher}) {
        auto earned = New<CitizenRewardInfo>();
        earned->objectUID = citizen;
        earned->seafishRewardCount = 40;
        arg.citizenRewardInfo.push_back(earned);
      }
    })});
