// All floors of the training with what their bosses pay, and the guardian of the chosen one.
#include "model/lists.hpp"
#include "model/popups/hub.hpp"
#include "model/rules/records.hpp"
#include "model/rules/rewards.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/dungeons/monsters.hpp"
#include "state/tables/indexes.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_list.hpp"
#include "ui/widgets/skill_icon.hpp"
#include "ui/widgets/unit_profile.hpp"

using Floor = Ref<AFKTraningDungeonInfo>;

// Without training data floor 1 counts as reached, so no floor from 1 upwards is shown as cleared.
static int ReachedFloor() {
  auto& training = ZKUserInfo::GetAFKData().data;
  return training ? training->floor : 1;
}

// One row of the list, showing a floor with its rewards and monsters. Rows are reused for other
// floors while scrolling, so Init has to set each mark both on and off; a mark set only when it
// applies would linger from the floor shown before.
class AFKFloorRewardScrollViewItem final : public Component {
 public:
  Link<Button> button{this, "button"};
  Link<ZWTMPro> floorText{this, "floorText"};
  Link<ResourceRecycleRewardScrollView> rewardScrollView{this, "rewardScrollView"},
      monsterScrollView{this, "monsterScrollView"};
  Link<Node> clearObj{this, "clearObj"}, specialRewardObj{this, "specialRewardObj"},
      normalRewardObj{this, "normalRewardObj"}, currentObj{this, "currentObj"};
  // The floor this row shows at the moment, null until the first Init. Clicks and Select read it,
  // so it must change together with the contents.
  Floor Info;

  void Init(Floor info, bool chosen) {
    Info = std::move(info);
    auto& row = *Info->floorScript;
    // The reached floor itself is still to be beaten: with floor 12 reached, 11 is cleared and 12
    // is not.
    bool cleared = row.floor < ReachedFloor();
    floorText->SetText(row.floor);
    currentObj->SetActive(chosen);
    clearObj->SetActive(cleared);
    specialRewardObj->SetActive(row.floorClearSpecialRewardType > 0);
    normalRewardObj->SetActive(row.floorClearSpecialRewardType <= 0);

    // The special reward is put in front of the floor's ordinary ones.
    auto rewards = ExtendedHelper::ItemsOf({{row.floorClearSpecialRewardType, row.floorClearSpecialRewardCount}});
    for (auto& item : ExtendedHelper::RewardsOf(row)) rewards.push_back(item);
    rewardScrollView->SetItemList(rewards);
    cleared ? rewardScrollView->AllGet() : rewardScrollView->AllNotGet();
    List<Ref<ItemData>> monsters;
    for (auto& boss : Info->bossMonster) {
      auto monster = DataManager::GetMonsterItem(boss->MonsterID, boss->MonsterLevel);
      // Monsters that come to the same item type are listed once, with the level of the first of
      // them.
      if (!Find(monsters, &ItemData::ItemType, monster->ItemType)) monsters.push_back(monster);
    }
    monsterScrollView->SetItemList(monsters);
  }
};

// Keeps the choice as a floor number rather than as a row, because a row may show another floor
// after scrolling. Select updates the rows that exist now, and SetItem applies the number to those
// filled later.
class AFKFloorRewardScrollView final : public BaseRecycleAbleScrollView<AFKFloorRewardScrollViewItem, Floor> {
 public:
  int currentSelectFloor = 0;
  void Select(int floor) {
    currentSelectFloor = floor;
    // Places without a row, and rows that have not been given a floor yet, are passed over.
    for (auto& item : items)
      if (item && item->Info) item->currentObj->SetActive(item->Info->floorScript->floor == floor);
  }

 private:
  void SetItem(AFKFloorRewardScrollViewItem& item, int index) override {
    auto& floor = itemDataList[std::size_t(index)];
    item.Init(floor, floor->floorScript->floor == currentSelectFloor);
  }
  void CreatePoolItem(AFKFloorRewardScrollViewItem& item) override {
    // Subscribed when the row is created, not when it is filled; otherwise each reuse would add a
    // handler and one click would fire several times. The row is handed on, so the listener reads
    // the floor it shows at the time of the click.
    item.button->clicked.Subscribe(&item, [this, &item] { OnItemClick.Fire(&item); });
  }
};

// Joins the list of floors with a panel for the guardian of the chosen one. Filling the list leads
// to ShowReached, which scrolls to the player's floor and chooses it; a click chooses another.
// Both paths meet in Choose, which keeps the highlighted row and the panel in step.
class PopupAFKFloorReward final : public PopupOf<PBAFKFloorReward> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<AFKFloorRewardScrollView> scrollView{this, "scrollView"};
  Link<ZWTMPro> currentFloorText{this, "currentFloorText"};
  Link<ResourceProfileUI> profileImage{this, "profileImage"};
  Link<SkillIconUI> skillIcon1{this, "skillIcon1"}, skillIcon2{this, "skillIcon2"}, skillIcon3{this, "skillIcon3"},
      skillIcon4{this, "skillIcon4"};
  Link<Node> guardianInfoObj{this, "guardianInfoObj"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    scrollView->OnItemClick.Subscribe(this, [this](auto* item) { Choose(*item->Info); });
    // Has to be subscribed before SetItemList below, or the replacement of the list could pass
    // unnoticed and no floor would be chosen at the start.
    scrollView->OnItemListReplace.Subscribe(this, [this](int) { ShowReached(); });
    scrollView->SetItemList(DataManager::GetAFKTrainingInfoList());
    scrollView->ReloadData();
  }
  void ShowReached() {
    auto& floors = scrollView->GetItemDataList();
    // Looks for the floor by its number, since its place in the list need not match it; ShowItem
    // then gets the place. If the floor is not listed, nothing is scrolled or chosen.
    auto reached = std::ranges::find(floors, ReachedFloor(), [](auto& floor) { return floor->floorScript->floor; });
    if (reached == floors.end()) return;
    scrollView->GetScrollRect().ShowItem(int(reached - floors.begin()));
    Choose(**reached);
  }
  void Choose(const AFKTraningDungeonInfo& floor) {
    int number = floor.floorScript->floor;
    // Choosing the same floor again changes nothing. The number starts at 0, so the first choice
    // of any floor from 1 upwards gets through.
    if (scrollView->currentSelectFloor == number) return;
    scrollView->Select(number);
    auto guardian = Find(floor.bossMonster, &AFKBossMonsterInfoScript::bossDisplay, 1);
    // A floor without a monster to display hides the panel but stays chosen in the list. The texts
    // and icons behind it keep their old values until a floor with a guardian is chosen.
    guardianInfoObj->SetActive(bool(guardian));
    if (!guardian) return;
    currentFloorText->SetText(number);
    profileImage->Init(guardian->MonsterID);
    for (auto* icon : {&skillIcon1, &skillIcon2, &skillIcon3, &skillIcon4})
      (*icon)->Init(guardian->MonsterID, {}, guardian->skillLevel);
  }
};

static const Registered<AFKFloorRewardScrollViewItem> item("AFKFloorRewardScrollViewItem");
static const Registered<AFKFloorRewardScrollView> list("AFKFloorRewardScrollView");
static const RegisteredPopup<PopupAFKFloorReward> registered("PopupAFKFloorReward");
