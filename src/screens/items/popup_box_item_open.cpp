// Opens boxes, and takes what an hour of training brings: how many at once, and from some boxes what of it.
#include "core/request_guard.hpp"
#include "model/popups/items.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/house/citizens.hpp"
#include "state/items/boxes.hpp"
#include "state/items/capacity.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/friendship_skills.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/items/pick_one.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/reward_list.hpp"

using namespace Defines;
using ExtendedHelper::GetItemType;

namespace {

// How many of the boxes the player has room for: equipment, jewels and relics take some.
std::int64_t RoomFor(std::int64_t box, std::int64_t count) {
  using enum Define::InventoryType;
  // Lowers the count only for inventories that the box can fill, reckoning with one free space for
  // each box. If 20 boxes bring equipment and jewels, with 12 and 5 spaces free, the count goes
  // from 20 to 12 and then to 5. A box that affects none of them keeps its full count.
  auto limit = [&](Define::InventoryType inventory, std::int64_t room) {
    if (DataManagerExtension::CheckAffectedInventoryTypeBoxItem(box, inventory)) count = std::min(count, room);
  };
  limit(Equipment, ZKUserInfo::GetMaxInventory() - ZKUserInfo::CurEquipItemCount());
  limit(PetJewel, ZKUserInfo::GetMaxJewelInventory() - ZKUserInfo::CurJewelItemCount());
  limit(AgitRelic, ZKUserInfo::GetMaxAgitRelicInventory() - ZKUserInfo::CurAgitRelicItemCount());
  // An inventory may hold more than its maximum, which makes the room negative: 100 - 103 = -3
  // becomes 0.
  return std::max<std::int64_t>(count, 0);
}

// A number of one item, chosen with a slider.
template <class Base>
class UseSeveral : public Base {
 public:
  CountPicker count{this, "slider", "plusBtn", "minusBtn"};
  Link<Button> minBtn{this, "minBtn"}, maxBtn{this, "maxBtn"};
  Link<ZWTMPro> countText{this, "countText"};

 protected:
  static constexpr int FromLevel = 905159;
  // Gives 0 if the popup was opened without an item.
  std::int64_t Item() const { return this->arg->itemData ? this->arg->itemData->ItemType : 0; }
  // Looks the item up by its uid instead of trusting the argument's copy, and gives 0 if it is no
  // longer there. Needs itemData to be set.
  std::int64_t Held() const {
    auto item = ZKUserInfo::GetItemInfo(this->arg->itemData->ItemUID);
    return item ? ExtendedHelper::GetAvailableCount(*item) : 0;
  }
  // Sets up the slider from 1 to most and keeps the buttons and the text in step with it. Meant to
  // be called once for each popup, as a second call would subscribe the two buttons again. The use
  // button is held by reference and must live as long as the picker.
  void Offer(std::int64_t most, Selectable& useBtn, std::function<void(int)> changed = {}) {
    minBtn->clicked.Subscribe(this, [this] { count.Set(1); });
    maxBtn->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
    auto needed = DataManager::GetBoxItemOpenExpValue(Item());
    // Settled once, when the count is offered. Without progress data the player counts as not far
    // enough.
    bool grown = ZKUserInfo::my.gameProgressInfo && ZKUserInfo::my.gameProgressInfo->unitLevelExp >= needed;
    count.Offer(1, most, [this, most, needed, grown, changed, &useBtn](int chosen) {
      // At 1 the two buttons that lower the count are off, at most the two that raise it. With a
      // most of 1 all four are off.
      for (auto* button : {&minBtn, &count.minus}) (*button)->interactable = chosen > 1;
      for (auto* button : {&maxBtn, &count.plus}) (*button)->interactable = chosen < most;
      // Being able to pick a number is not enough: with no room or no boxes, or below the needed
      // level, the use button stays off.
      useBtn.interactable = most > 0 && grown;
      // The slider begins at 1 even if most is 0, so the smaller of the two is shown, which is
      // then 0. Below the needed level, the text names that level instead of a count.
      if (grown) countText->SetText(std::min<std::int64_t>(chosen, most), most);
      else countText->SetPlain(Format(Managers::String().GetString(FromLevel), DataManagerExtension::GetLevel(needed)));
      if (changed) changed(chosen);
    });
  }
};

// Boxes whose content is settled ----------------------------------------------------------------

class PopupBoxItemRepeatOpen final : public UseSeveral<PopupOf<PBBoxItemInfo>> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, limitOpenText{this, "limitOpenText"};
  Link<Image> boxImg{this, "boxImg"};
  Link<Button> cancelBtn{this, "cancelBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  void Start() override {
    constexpr std::int64_t MostDraws = 10;
    cancelBtn->clicked.Subscribe(this, [this] { Close(); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Open()); });
    auto row = DataManager::GetItemInfoScriptData(Item());
    if (!row) return Close();
    bool draws = GetItemType(Item()) == ItemType::GachaBox;
    titleText->SetStringID(row->nameID);
    limitOpenText->node().SetActive(draws);
    // A GachaBox is limited by the number of draws, other boxes by the free room. Holding 37 of a
    // GachaBox offers 10.
    Offer(draws ? std::min(Held(), MostDraws) : RoomFor(Item(), Held()), *confirmBtn);
    Run(Icons::LoadResourceIconAsync(boxImg, Item(), Icons::Scale::Medium));
  }
  // Checks the inventory once more for the number actually chosen, because the slider's limit was
  // reckoned when the popup opened and leaves room out for a GachaBox.
  Task<> Open() {
    if (!CheckInventoryUseBoxItem(Item(), count.Count())) co_return;
    Errors error;
    // Each kind of box has its own request. For another kind nothing is sent, and the popup stays
    // open behind the error.
    switch (GetItemType(Item())) {
      case ItemType::GachaBox: error = co_await asked_.Send(OpenRandGachaBoxReq(Item(), count.Count())); break;
      case ItemType::PackageBox: error = co_await asked_.Send(OpenPackageBoxReq(Item(), count.Count())); break;
      case ItemType::RandomBox: error = co_await asked_.Send(OpenRandPackageBoxReq(Item(), count.Count())); break;
      default: co_return Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
    }
    // After an error the popup stays open with its count, so the player can try again.
    if (error == Errors::S_OK) Close();
  }
  RequestGuard asked_{confirmBtn};
};

// Boxes from which one thing is chosen ----------------------------------------------------------

class PopupBoxItemSelectReward final : public UseSeveral<PopupOf<PBBoxItemInfo>> {
 public:
  Link<ResourceSelectRewardScrollView> scrollview{this, "scrollview"};
  Link<Node> countObj{this, "countObj"};                     // once something was chosen
  Link<ZWTMPro> rewardName{this, "rewardName"};
  Link<Button> cancelBtn{this, "cancelBtn"}, openBtn{this, "openBtn"};

 private:
  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { Close(); });
    openBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Open()); });
    if (!Item()) return Close();
    // Off until a reward is chosen. Offer switches it on later, if the room and the level allow
    // it.
    openBtn->interactable = false;
    countObj->SetActive(false);
    scrollview->OnItemClick.Subscribe(this, [this](ResourceRewardScrollViewItem* card) {
      rewardName->SetPlain(GameTexts::GetItemName(*card->itemData));
      // The old choice is 0 only at the first click, so the count is offered once. A later click
      // changes the reward and its name but keeps the number already picked.
      if (!std::exchange(chosen_, card->itemData->ItemType)) OfferCount();
    });
    scrollview->SetItemList(Choices());
  }
  void OfferCount() {
    countObj->SetActive(true);
    auto limit = DataManager::GetBoxItemMaxValueScript(Item());
    Offer(RoomFor(Item(), limit ? std::int64_t(limit->MaxValue) : Held()), *openBtn);
  }
  List<Ref<ItemData>> Choices() const {                      // the rarest first, without books that were read
    auto rewards = DataManager::GetBoxItemRewardList(Item());
    auto learned = DataManager::GetLearnedFirendshipSkillBooks();
    auto choices = List<Ref<ItemData>>::Empty();
    for (auto& reward : rewards) if (!std::ranges::count(learned, reward->ItemType)) choices.push_back(reward);
    // A stable sort keeps the order of the reward list among equals: rarities 3, 5, 3 become 5,
    // then the first 3, then the second.
    std::stable_sort(choices.begin(), choices.end(), [](auto& a, auto& b) {
      return DataManager::GetItemRarity(a->ItemType) > DataManager::GetItemRarity(b->ItemType);
    });
    return choices;
  }
  Task<> Open() {
    // Nothing is sent without a choice or if the chosen number does not fit.
    if (!chosen_ || !CheckInventoryUseBoxItem(Item(), count.Count())) co_return;
    if (co_await asked_.Send(OpenSelectBoxReq(Item(), chosen_, count.Count())) == Errors::S_OK) Close();
  }
  // 0 until a reward was clicked; both the click handler and Open rely on that.
  std::int64_t chosen_ = 0;
  RequestGuard asked_{openBtn};
};

// Hours of training -----------------------------------------------------------------------------

class PopupBoxItemImmediateClearReward final : public UseSeveral<PopupOf<PBBoxItemInfo>> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"};
  Link<ResourceIconUI> itemIconUI{this, "itemIconUI"}, rewardIconUI{this, "rewardIconUI"};
  Link<ZWTMPro> rewardValue{this, "rewardValue"}, rewardValueToPercent{this, "rewardValueToPercent"};
  Link<Button> cancelBtn{this, "cancelBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  // What a single item brings. The default with 0 stands for nothing to gain, and Start closes the
  // popup on it.
  struct Reward { std::int64_t itemType = 0, each = 0; };

  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { Close(); });
    confirmBtn->clicked.SubscribeFirst(1, this, [this] { Run(Use()); });
    auto row = DataManager::GetItemInfoScriptData(Item());
    auto reward = RewardOfOne();
    // This also protects the division by reward.each further down from a zero.
    if (!row || reward.each < 1) return Close();
    titleText->SetStringID(row->nameID);
    descText->SetStringID(row->descID);
    itemIconUI->Init(Item());
    rewardIconUI->Init(reward.itemType);
    bool experience = Kind() == ImmediateClearRewardType::Experience;
    rewardValueToPercent->node().SetActive(experience);
    auto most = ZKUserInfo::GetResourceValue(Item());
    // No more are offered than it takes to pass the last level's experience. With 1000 missing and
    // 300 from each, 1000 / 300 + 1 = 4, and 4 * 300 = 1200 covers it. If 500 too much is already
    // there, -500 / 300 + 1 gives 0, which turns the use button off.
    if (experience)
      most = std::min(most, (LastLevelExp() - ZKUserInfo::my.gameProgressInfo->unitLevelExp) / reward.each + 1);
    // The reward is captured by value, because the slider calls this long after Start has
    // returned.
    Offer(most, *confirmBtn, [this, reward](int count) {
      rewardValue->SetText(Extension::ValueToString(reward.each * count));
      rewardValueToPercent->SetText(fmt::format("{:.2f}%", DataManagerExtension::GetExpPercent(reward.each * count)));
    });
  }
  ImmediateClearRewardType Kind() const { return ImmediateClearRewardType(ExtendedHelper::GetItemType2ID(Item())); }
  // Finds the gain from one item in one of two ways: for AgitWindBird from the level of a seafish,
  // otherwise from the training floor that the player has reached. Missing data of either sort
  // gives the empty Reward.
  Reward RewardOfOne() const {
    if (Kind() == ImmediateClearRewardType::AgitWindBird) {
      // The level row must match both the seafish and its level. Its value is taken as it stands,
      // without the reckoning by time used below.
      auto bird = ZKUserInfo::GetAgitSeafishData(1);
      auto level = bird ? Tables().SeafishLevelInfo.Find([&](auto& row) {
        return row.seafishID == bird->seafishID && row.seafishLevel == bird->seafishLevel;
      })
                        : nullptr;
      return level ? Reward{level->seafishReward1Type, level->seafishReward1Val} : Reward();
    }
    auto& training = ZKUserInfo::my.traningData;
    auto floor = training && training->data ? DataManager::TryGetAFKTrainingInfo(training->data->floor) : nullptr;
    auto tick = DataManager::GetConstValue(ConstDefType::AFKTraningRewardTickTime);
    // Below 1 is turned away because the tick is divided by further down.
    if (!floor || tick < 1) return {};
    bool gold = Kind() == ImmediateClearRewardType::Gold;
    // The amount for one tick times the number of ticks in the item's hours. Dividing last keeps
    // the rounding small: 1 for a tick, 8 hours and a tick of 7 give 28800 / 7 = 4114, while 3600
    // / 7 first would give 514 * 8 = 4112. The casts come first so that the product is reckoned in
    // 64 bits.
    std::int64_t each = (gold ? std::int64_t(floor->floorScript->gold) : std::int64_t(floor->floorScript->exp)) *
                        ExtendedHelper::GetItemType3ID(Item()) * 3600 / tick;
    return {gold ? Extension::ToID(ItemCoinType::Gold) : Extension::ToID(ItemExperienceType::UnitExp), each};
  }
  // Reads the row one below the maximum: with a maximum of 100 it is the row of level 99. A
  // missing row gives 0.
  static std::int64_t LastLevelExp() {
    auto last = Tables().UnitLevel.Find(&UnitLevelScript::unitlevel,
                                        int(DataManager::GetConstValue(ConstDefType::UnitMaxLevel)) - 1);
    return last ? std::int64_t(last->unitExp) : 0;
  }
  Task<> Use() {
    // Experience is refused from one level below the maximum on: with a maximum of 100, level 98
    // may still use it and level 99 may not. The popup then closes without sending anything.
    if (Kind() == ImmediateClearRewardType::Experience &&
        ZKUserInfo::GetUserLevel() + 1 >= DataManager::GetConstValue(ConstDefType::UnitMaxLevel)) {
      Managers::Popup().ShowClientError(Errors::E_Client_BoxItemImmediateClearReward);
      co_return Close();
    }
    if (co_await asked_.Send(OpenImmediateClearRewardReq(Item(), count.Count())) == Errors::S_OK) Close();
  }
  RequestGuard asked_{confirmBtn};
};

// The item type is a template parameter so that the lambda can use it without a capture.
template <std::int64_t itemType>
constexpr auto exampleOf = Examples::Of<PBBoxItemInfo>([](auto& arg) { arg.itemData = Examples::Unowned(itemType); });
static const RegisteredPopup<PopupBoxItemRepeatOpen> repeat(
    "PopupBoxItemRepeatOpen", {.example = exampleOf<Examples::Box>});
static const RegisteredPopup<PopupBoxItemSelectReward> choice(
    "PopupBoxItemSelectReward", {.example = exampleOf<16'001'001>});
static const RegisteredPopup<PopupBoxItemImmediateClearReward> training(
    "PopupBoxItemImmediateClearReward", {.example = exampleOf<33'001'008>});

}  // namespace
