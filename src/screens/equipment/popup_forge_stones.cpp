// Which stone the next forging takes, and which stats a protecting one keeps.
#include "core/notices.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/items.hpp"
#include "model/rules/records.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/items.hpp"
#include "ui/items/equip_item_list.hpp"
#include "ui/items/option_stats.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// These two ids steer the whole choice: Choose compares the tapped stone with them, and
// PopupProtectedForge uses the second both to count the player's stones and to report its result.
constexpr std::int64_t UsualStone = Extension::ToID(ItemMaterialType::WeaponForgeStone),
                       ProtectStone = Extension::ToID(ItemMaterialType::ProtectForgeStone);

// One row of the protecting popup, filled there in Start. It holds no logic of its own; whether it
// is kept is decided by kept_, and protectImgae just mirrors that.
class ProtectedForgeBtn final : public Component {
 public:
  Link<ForgeStatDescUI> forgeStatdesc{this, "forgeStatdesc"};
  Link<Node> protectImgae{this, "protectImgae"};
  int line = 0;                                              // of the forged stats, from 1
};
static const Registered<ProtectedForgeBtn> button("ProtectedForgeBtn");

namespace {

class PopupSelectForgeStone final : public PopupOf<PBSelectForgeStone> {
 public:
  Link<EquipItemSelectScrollView> contentObj{this, "contentObj"};
  Link<Button> selectBtn{this, "selectBtn"}, cancelBtn{this, "cancelBtn"};

 private:
  void Start() override {
    // Nothing is chosen at first, so confirming stays off until a card has been tapped and chosen_
    // holds a real id.
    contentObj->beginsWithFirst = selectBtn->interactable = false;
    cancelBtn->clicked.SubscribeFirst(1, this, [this] { Close(); });
    selectBtn->clicked.SubscribeFirst(1, this, [this] { Choose(chosen_); });
    contentObj->OnItemClick.Subscribe(this, [this](EquipItemScrollViewItem* card) {
      contentObj->Choose(card);
      chosen_ = card->info->ItemType;
      selectBtn->interactable = true;
    });
    auto stones = List<Ref<ItemData>>::Empty();
    for (auto stone : arg->materialList)
      stones.push_back(ExtendedHelper::ItemOf(stone, ZKUserInfo::GetResourceValue(stone)));
    contentObj->SetItemList(stones);
  }
  // The usual stone ends the choice here, with an empty list of kept stats. The protecting one
  // needs a second popup, and this one stays open beneath it, so cancelling there leads back to
  // the choice. Other ids do nothing.
  void Choose(std::int64_t stone) {
    if (stone == UsualStone) {
      if (arg->selectAction) arg->selectAction(stone, {});
      Close();
    } else if (stone == ProtectStone) {
      auto next = New<PBProtectedForge>();
      next->materialType = stone;
      next->itemUID = arg->itemUID;
      // The caller's action is copied into the callback and runs even if this popup is gone by
      // then. The handle is tested because a plain pointer could dangle.
      next->selectAction = [self = Handle<PopupSelectForgeStone>(this), done = arg->selectAction](
                               std::int64_t chosen, const List<std::int32_t>& kept) {
        if (done) done(chosen, kept);
        if (self) self->Close();
      };
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupProtectedForge, next);
    }
  }
  std::int64_t chosen_ = 0;
};

class PopupProtectedForge final : public PopupOf<PBProtectedForge> {
 public:
  Link<Node> optionListObj{this, "optionListObj"};
  Link<ProtectedForgeBtn> origin{this, "origin"};            // copied for each stat
  Link<ZWTMPro> warnText{this, "warnText"};                  // so many stats, so many stones
  Link<Button> selectBtn{this, "selectBtn"}, cancelBtn{this, "cancelBtn"};

 private:
  void Start() override {
    cancelBtn->clicked.SubscribeFirst(1, this, [this] { Close(); });
    selectBtn->clicked.SubscribeFirst(1, this, [this] { Confirm(); });
    // Counted once at opening; Toggle measures the kept stats against this number.
    auto stones = ZKUserInfo::GetItemInfoByItemType(ProtectStone);
    stones_ = stones ? ExtendedHelper::GetAvailableCount(*stones) : 0;
    buttons_.Clear();
    auto item = ZKUserInfo::GetItemInfo(arg->itemUID);
    auto forged = ZKUserInfo::GetForgeDataByItemUID(arg->itemUID);
    // If the item or its forge data is missing, the loop doesn't run: no buttons appear, and
    // confirming stays off because nothing can be kept.
    for (int line = 1; item && forged && line <= 3; ++line) {
      auto [stat, value] = DataManager::GetEquipmentForgeStatValue(*forged, line);
      if (stat == EStatType::NONE) continue;
      // The tap handler and kept_ hold the address of this copy, so buttons_ must not be cleared
      // or refilled while kept_ still has entries.
      auto& button = buttons_.Add();
      button.line = line;
      button.forgeStatdesc->Init(ExtendedHelper::GetItemEquipGroupType(item->ItemType), stat, value, true);
      button.protectImgae->SetActive(false);
      button.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &button] { Toggle(button); });
    }
    ShowCount();
  }
  // One stat always changes. Who wants to keep one too many gives up the first.
  void Toggle(ProtectedForgeBtn& button) {
    constexpr int TooFewStones = 71116;
    // With three stats two can be kept, with one stat none. It can't fall below zero, because a
    // tap needs a button to exist.
    std::size_t most = buttons_.size() - 1;
    // A tap on a kept stat takes it out, and the erase count of 1 skips the adding below.
    if (std::erase(kept_, &button) == 0 && most > 0) {
      // With A and B kept out of three, a tap on C drops A and leaves B and C. The number kept
      // doesn't grow, so the stones needn't be checked again.
      if (kept_.size() >= most) {
        kept_.front()->protectImgae->SetActive(false);
        kept_.erase(kept_.begin());
      } else if (stones_ <= std::int64_t(kept_.size())) {
        // One more stat needs one more stone: with one stone and one stat kept, 1 <= 1 refuses the
        // second. It returns before anything is changed.
        return ShowPush(TooFewStones);
      }
      kept_.push_back(&button);
    }
    // The mark is read back from the list, so it is right whether the stat was added, taken out or
    // couldn't be kept.
    button.protectImgae->SetActive(std::ranges::count(kept_, &button) > 0);
    ShowCount();
  }
  void ShowCount() {
    selectBtn->interactable = !kept_.empty();
    warnText->SetText(kept_.size(), kept_.size());
  }
  void Confirm() {
    auto lines = List<std::int32_t>::Empty();
    for (auto* button : kept_) lines.push_back(button->line);
    if (arg->selectAction) arg->selectAction(ProtectStone, lines);
    Close();
  }
  Copies<ProtectedForgeBtn> buttons_{origin};
  std::vector<ProtectedForgeBtn*> kept_;                     // in the order in which they were chosen
  std::int64_t stones_ = 0;
};

static const RegisteredPopup<PopupSelectForgeStone> stone("PopupSelectForgeStone", {
    .example = Examples::Of<PBSelectForgeStone>([](auto& arg) { arg.materialList = {UsualStone, ProtectStone}; })});
static const RegisteredPopup<PopupProtectedForge> protect("PopupProtectedForge", {
    .example = Examples::Of<PBProtectedForge>([](auto& arg) { arg.itemUID = Examples::SwordUID; })});

}  // namespace
