// Sure stones: each leads a piece of equipment to one level, at once and at no other cost.
#include "core/request_guard.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/equipment/awaken_steps.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "ui/items/pick_one.hpp"
#include "ui/popup/examples.hpp"

using namespace Defines;
using Define::EEQUIP_RESULT_TYPE, Define::EPOPUP_TYPE;

namespace {

// Takes a piece of equipment to a fixed enhancement or awakening level in two popups each: one to
// pick the stone, and one to preview the result and ask for it. The picker passes item and stone
// on and sends nothing itself. The second popup draws the change on a copy of the item, and its
// button works only if that drawing succeeded. After a successful answer, the item from that
// answer goes to the result popup and the preview closes. The last picker, for promotion
// materials, hands its choice to a callback instead.
void ShowSuccess(const Ref<ItemData>& item, int notice) {
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipItemResult,
                                 ResultOf(item, nullptr, EEQUIP_RESULT_TYPE::SUCCESS, notice));
}

// Which stone -----------------------------------------------------------------------------------

class PopupEquipFixEnhanceSelect final : public PickOne<PBEquipFixEnhanceUISelect> {
  void Start() override { PickOne::Start(), Offer(arg->itemList); }
  // Nothing is spent yet; the request is sent only from the popup opened here.
  void Confirm(const Ref<ItemData>& stone) override {
    auto next = New<PBEquipFixEnhanceUIResult>();
    next->selectItemData = arg->selectItemData;
    next->fixEnhanceItemData = stone;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipFixEnhanceResult, next);
  }
};

class PopupEquipFixAwakenSelect final : public PickOne<PBEquipFixAwakenUISelect> {
 public:
  Link<ZWTMPro> textWarning{this, "textWarning"};            // how far it must be enhanced first

 private:
  void Start() override {
    PickOne::Start();
    // Hidden until a stone has been looked at, as only Picks can tell whether the warning applies.
    textWarning->node().SetActive(false);
    Offer(arg->itemList);
  }
  // Answers whether this stone suits the item and updates the warning along the way. Something
  // without a row as an awakening stone is refused before the warning is touched, so the warning
  // keeps its earlier state.
  bool Picks(const Ref<ItemData>& stone) override {
    auto fixed = DataManager::TryGetFixAwakenInfo(*stone);
    if (!fixed) return false;
    // The check is made for the step just below the stone's level: a stone for level 3 asks
    // whether the item can awaken from 2.
    bool able = DataManager::IsAbleToAwake(arg->selectItemData, fixed->fixAwakeLevel - 1);
    textWarning->node().SetActive(!able);
    // The same step is looked up by the stone's rarity and group, and its enhancement condition
    // fills the warning. For a stone of level 3 this is the row with awake 2.
    auto step = Tables().EquipAwakeInfo.Find([&](auto& step) {
      return step.awake == fixed->fixAwakeLevel - 1 && step.rarity == fixed->rarity &&
             step.equipGroup == fixed->equipGroup;
    });
    // The number is set even when the warning is hidden. Without a matching row the old text
    // remains.
    if (step) textWarning->SetText(step->enhanceCondition);
    return able;
  }
  void Confirm(const Ref<ItemData>& stone) override {
    auto next = New<PBEquipFixAwakenUIResult>();
    next->selectItemData = arg->selectItemData;
    next->fixAwakenItemData = stone;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipFixAwakenResult, next);
  }
};

// What it does ----------------------------------------------------------------------------------

template <class Arg>
class FixedGrowth : public PopupOf<Arg> {
 public:
  ItemHead head{this};
  Link<EquipItemUI> resultItemImageUI{this, "resultItemImageUI"};
  Link<Button> cancelBtn{this, "cancelBtn"}, collectionBtn{this, "collectionBtn"};

 protected:
  // Called once, from Start, with an item that isn't null. It must also return false if the stone
  // is missing, because Grow dereferences both without checking.
  virtual bool Draw(const Ref<ItemData>& item) = 0;          // false: the stone doesn't do anything
  virtual Task<> Grow() = 0;

  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { this->Close(); });
    collectionBtn->clicked.SubscribeFirst(0.5, this, [this] { this->Run(Grow()); });
    auto& item = this->arg->selectItemData;
    // The order matters: Draw runs only after the item is known to exist and its head was shown.
    // If any part fails, the button is disabled, which keeps Grow from being started by a click.
    collectionBtn->interactable = item && head.Show(item) && Draw(item);
  }
  // Declared after collectionBtn, as it is built from it.
  RequestGuard asked_{collectionBtn};
};

class PopupEquipFixEnhanceResult final : public FixedGrowth<PBEquipFixEnhanceUIResult> {
 public:
  Link<ZWTMPro> curLvlText{this, "curLvlText"}, nextLvlText{this, "nextLvlText"};
  MainStatChange stat{this};

 private:
  bool Draw(const Ref<ItemData>& item) override {
    // A missing stone and one without a row end the same way, before anything of the preview is
    // drawn.
    auto fixed = arg->fixEnhanceItemData ? DataManager::TryGetFixEnhanceInfo(*arg->fixEnhanceItemData) : nullptr;
    if (!fixed) return false;
    // A copy, so the preview doesn't change the level of the player's own item. For an item at 8
    // and a stone for 12, the picture and the next level show 12 while the current level still
    // reads 8.
    auto then = New<ItemData>(*item);
    then->enhance = fixed->fixLevel;
    resultItemImageUI->Init(then);
    curLvlText->SetText(item->enhance);
    nextLvlText->SetText(fixed->fixLevel);
    stat.Show(*item, fixed->fixLevel);
    return true;
  }
  Task<> Grow() override {
    constexpr int Enhanced = 16375;
    // The item is named by its UID, but the stone by its type, so the request doesn't say which
    // stack it is taken from.
    auto answer =
        co_await asked_.Send(EquipFixEnhanceReq(arg->selectItemData->ItemUID, arg->fixEnhanceItemData->ItemType));
    // A failed request leaves the popup open and the item's preview as it was.
    if (answer != Errors::S_OK) co_return;
    // Shows the item from the answer, not the copy made for the preview.
    ShowSuccess(answer->resultEquip, Enhanced);
    Close();
  }
};

class PopupEquipFixAwakenResult final : public FixedGrowth<PBEquipFixAwakenUIResult> {
 public:
  // The marks of an awakening, before and after; each is copied as often as it counts.
  Link<Image> awakeMarkPrevObj{this, "awakeMarkPrevObj"}, awakeMarkAfterObj{this, "awakeMarkAfterObj"};
  Link<AwakeStatDescUI> awakeOrigin{this, "awakeOrigin"};

 private:
  bool Draw(const Ref<ItemData>& item) override {
    auto fixed = arg->fixAwakenItemData ? DataManager::TryGetFixAwakenInfo(*arg->fixAwakenItemData) : nullptr;
    if (!fixed) return false;
    // As with enhancing, only the copy gets the new level; the original is still needed for the
    // marks and options of the present state.
    auto then = New<ItemData>(*item);
    then->awake = fixed->fixAwakeLevel;
    resultItemImageUI->Init(then);
    now_.ShowItem(*item);
    then_.ShowItem(*then);
    // Gets the item's present level and the stone's level, so the options are drawn for this
    // change even if it spans several steps.
    ShowAwakeOptions(options_, *item, item->awake, fixed->fixAwakeLevel);
    return true;
  }
  Task<> Grow() override {
    constexpr int Awakened = 16373;
    // Same form as the request for enhancing: UID of the item, type of the stone.
    auto answer =
        co_await asked_.Send(EquipFixAwakenReq(arg->selectItemData->ItemUID, arg->fixAwakenItemData->ItemType));
    if (answer != Errors::S_OK) co_return;
    ShowSuccess(answer->resultEquip, Awakened);
    Close();
  }
  // Both sets of marks are built from the image links above, so they have to stay below them. They
  // share one size, which keeps before and after comparable.
  AwakenMarks now_{awakeMarkPrevObj, Icons::GradeSize::M}, then_{awakeMarkAfterObj, Icons::GradeSize::M};
  Copies<AwakeStatDescUI> options_{awakeOrigin};
};

// Materials of a promotion ----------------------------------------------------------------------

class PopupEquipPromoteSelect final : public PickOne<PBEquipPromoteSelect> {
  void Start() override { PickOne::Start(), Offer(arg->itemList); }
  // The index from the argument is passed back unchanged, so the caller can tell which choice this
  // answers. Without a callback, confirming does nothing.
  void Confirm(const Ref<ItemData>& item) override { if (arg->selectItem) arg->selectItem(item, arg->index); }
};

// Used only by the examples below. Both ids are worked out at compile time from a material type
// and the number 1.
constexpr std::int64_t EnhanceStone = Extension::ToID(ItemMaterialType::EquipFixEnhance, 1),
                       AwakeStone = Extension::ToID(ItemMaterialType::EquipFixAwake, 1);

// The sword is looked up by UID among the user's items, while the stone is made for the example
// and isn't owned.
static const RegisteredPopup<PopupEquipFixEnhanceSelect> enhance(
    "PopupEquipFixEnhanceSelect", {.example = Examples::Of<PBEquipFixEnhanceUISelect>([](auto& arg) {
                                     arg.selectItemData = ZKUserInfo::GetItemInfo(Examples::SwordUID),
                                     arg.itemList = {Examples::Unowned(EnhanceStone)};
                                   })});
static const RegisteredPopup<PopupEquipFixEnhanceResult> enhanced(
    "PopupEquipFixEnhanceResult", {.example = Examples::Of<PBEquipFixEnhanceUIResult>([](auto& arg) {
                                     arg.selectItemData = ZKUserInfo::GetItemInfo(Examples::SwordUID),
                                     arg.fixEnhanceItemData = Examples::Unowned(EnhanceStone);
                                   })});
static const RegisteredPopup<PopupEquipFixAwakenSelect> awaken("PopupEquipFixAwakenSelect", {
    .example = Examples::Of<PBEquipFixAwakenUISelect>([](auto& arg) {
      arg.selectItemData = ZKUserInfo::GetItemInfo(Examples::SwordUID), arg.itemList = {Examples::Unowned(AwakeStone)};
    })});
static const RegisteredPopup<PopupEquipFixAwakenResult> awakened(
    "PopupEquipFixAwakenResult", {.example = Examples::Of<PBEquipFixAwakenUIResult>([](auto& arg) {
                                    arg.selectItemData = ZKUserInfo::GetItemInfo(Examples::SwordUID),
                                    arg.fixAwakenItemData = Examples::Unowned(AwakeStone);
                                  })});
// Only the list is filled in; the callback and index keep the defaults of the argument.
static const RegisteredPopup<PopupEquipPromoteSelect> promote("PopupEquipPromoteSelect", {
    .example = Examples::Of<PBEquipPromoteSelect>([](auto& arg) { arg.itemList = Examples::Rewards(); })});

}  // namespace
