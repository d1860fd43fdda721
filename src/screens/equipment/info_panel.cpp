/*
 * Draws the chosen item and runs what its buttons do. Item, unit and mode are read through the
 * shared EquipSelection, so Init has to run before anything asks for them; a new item or mode
 * redraws the whole panel, a new unit just the stats and the buttons. Clicks start tasks that may
 * ask the player, send a request and, once it succeeds, fire Worn or the screen's Changed. Boxes
 * and artifacts mostly open popups of their own. Which buttons can be pressed at all is settled by
 * the Show methods, and the click handlers count on that.
 */
#include "screens/equipment/info_panel.hpp"

#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/items.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/items.hpp"
#include "model/rules/records.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/equipment/equipment.hpp"
#include "state/equipment/forge.hpp"
#include "state/house/citizens.hpp"
#include "state/items/boxes.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/levels.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using ExtendedHelper::GetItemType;

constexpr int MeetSeabirdFirst = 61256, FullyAwakened = 74541, OptionsFixedYet = 74532;

namespace {

// Whole item ids, built at compile time from a material type and 0. The info button is shown for
// exactly these two, and its click picks the popup by comparing with the first.
constexpr std::int64_t UnitPiece = Extension::ToID(ItemMaterialType::LegendUnitPiece, 0);
constexpr std::int64_t WeaponPiece = Extension::ToID(ItemMaterialType::LegendIgnitionWeaponPiece, 0);

// The item's name becomes the title and the text id gives the question. Callers go on only with
// Answer::Yes, so closing the question in another way changes nothing.
Task<Answer> AskAbout(Ref<ItemData> item, int text) {
  auto question = New<PBYesNo>();
  question->strName = DataManager::GetItemName(item->ItemType);
  question->strDesc = Managers::String().GetString(text);
  return Ask(question);
}
bool IsArtifact(const Ref<ItemData>& item) { return DataManager::CheckPossibleArtifactItem(item->ItemType); }
// Takes parts of different types in one call, as long as each has a node: Show(artifact,
// artifactOptionUI, artifactInfoBtn) switches a component and a button together.
template <class... Buttons>
void Show(bool shown, Buttons&... buttons) { (buttons->node().SetActive(shown), ...); }

}  // namespace

// The pointer is set before the subscriptions because each callback reads through it. It is a
// plain pointer, so the selection must live as long as this panel uses it.
void EquipItemInfoUI::Init(EquipSelection& screen) {
  screen_ = &screen;
  screen.currentItem.Watch(this, [this](auto&) { UpdateUI(); });
  screen.state.Changed().Subscribe(this, [this](EquipMode) { UpdateUI(); });
  // The item stays the same here, so its description need not be drawn again. With no item there
  // is nothing to compare, and ShowButtons would read through null.
  screen.currentUnit.Changed().Subscribe(this, [this](auto&) {
    if (!Item()) return;
    panel.statUI->Init(*Item(), 0, Unit());
    ShowButtons();
  });
}

void EquipItemInfoUI::Start() {
  WireWearing();
  WireBoxes();
  WireArtifacts();
  Every(60, this, [this] {                                   // some things last for a while only
    // No item and no table row both end in a null row; the limit on show is then left as it is.
    if (auto row = Item() ? DataManager::GetItemInfoScriptData(Item()->ItemType) : nullptr) panel.ShowLimit(*row);
  });
}

// Wearing and locking ---------------------------------------------------------------------------

void EquipItemInfoUI::WireWearing() {
  equipBtn->clicked.Subscribe(this, [this] { Run(Equip()); });
  // Uid 0 stands for nothing: Wear still finds the slot from the chosen item and sends 0 in place
  // of an item, which empties that slot.
  unEquipBtn->clicked.Subscribe(this, [this] { Run(Wear(0)); });
  unEquipAllBtn->clicked.SubscribeFirst(1, this, [this] { Run(TakeOffAll()); });
  equipAllBtn->clicked.SubscribeFirst(1, this, [this] {
    auto arg = New<PBAllEquipFilter>();
    arg->itemUID = Item()->ItemUID;
    arg->itemType = Item()->ItemType;
    arg->equipSlot = ExtendedHelper::GetItemEquipType(Item()->ItemType);
    // The popup can outlive the panel, so it holds a handle and tests it before it fires Worn.
    arg->onEquipAll = [self = Handle<EquipItemInfoUI>(this)] { if (self) self->Worn.Fire(); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAllEquipFilter, arg);
  });
  compareBtn->clicked.SubscribeFirst(1, this, [this] {
    auto arg = New<PBDetailToolTipCommon>();
    arg->itemType = Item()->ItemType;
    arg->itemData = Item();
    arg->selectUnitdata = Unit();
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDetailToolTipCommon, arg);
  });
  // The two buttons show the two states of one lock, so both send the same request and only one of
  // them is visible at a time.
  for (auto* button : {&lockedBtn, &unlockedBtn})
    (*button)->clicked.SubscribeFirst(0.5, this, [this] { Run(ToggleLock()); });
  selectUnitBtn->clicked.SubscribeFirst(0.5, this, [this] {
    auto arg = New<PBEquipUnitSelect>();
    arg->itemUID = Item()->ItemUID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipUnitSelect, arg);
  });
}

// Artifacts pass three tests before they are worn: they need a record of their own, the unit must
// have artifacts unlocked, and an artifact in use needs the player's consent. Other items go
// straight to Wear.
Task<> EquipItemInfoUI::Equip() {
  constexpr int NoArtifactYet = 63328, TakeFromOther = 63319;
  if (IsArtifact(Item())) {
    auto artifact = ZKUserInfo::GetArtifactDataByItemUID(Item()->ItemUID);
    if (!artifact) co_return;
    if (!ZKUserInfo::CheckArtifactUnlock(*Unit())) co_return ShowPush(NoArtifactYet, PushState::DOWN);
    // An equipUnitID above 0 names a wearer. The equip button is hidden while the current unit
    // wears this very item, so the wearer here is somebody else, who would lose it.
    if (artifact->equipUnitID > 0 && co_await AskAbout(Item(), TakeFromOther) != Answer::Yes) co_return;
  }
  co_await Wear(Item()->ItemUID);
}
// The slot comes from the chosen item even when itemUID is 0, so an item must be chosen for taking
// off too. Worn stays silent when the request fails.
Task<> EquipItemInfoUI::Wear(std::int64_t itemUID) {
  auto slot = ExtendedHelper::GetItemEquipSlotType(Item());
  if (co_await asked_.Send(UnitItemMountReq(Unit()->UnitID, slot, itemUID)) == Errors::S_OK) Worn.Fire();
}
Task<> EquipItemInfoUI::TakeOffAll() {
  constexpr int FromEverybody = 28725;
  // Held from before the question, so that the request names the item that was asked about even if
  // another is chosen meanwhile.
  auto item = Item();
  if (co_await AskAbout(item, FromEverybody) != Answer::Yes) co_return;
  if (co_await asked_.Send(EquipReleaseAllReq(item->ItemUID)) == Errors::S_OK) Worn.Fire();
}
// The request names the item but not the wanted state; the notice therefore reads lockItem from
// the answer and not from what was on show.
Task<> EquipItemInfoUI::ToggleLock() {
  constexpr int Locked = 27753, Unlocked = 27754;
  auto answer = co_await lock_.Send(SetLockItemDataReq(Item()->ItemUID));
  if (answer != Errors::S_OK) co_return;
  ShowPush(answer->itemData->lockItem ? Locked : Unlocked);
  screen_->Changed.Fire();
}

// Boxes and pieces ------------------------------------------------------------------------------

void EquipItemInfoUI::WireBoxes() {
  boxItemOpenBtn->clicked.SubscribeFirst(1, this, [this] { OpenBox(); });
  boxItemRewardListBtn->clicked.SubscribeFirst(
      1, this, [this] { OpenFor<PBBoxItemInfo>(EPOPUP_TYPE::PopupBoxItemRewardList, Item()); });
  infoBtn->clicked.SubscribeFirst(1, this, [this] {
    if (Item()->ItemType == UnitPiece)
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupLegendUnitPieceInfo, New<PBLegendUnitPieceInfo>());
    else Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupLegendIgnitionPieceInfo);
  });
}
// The order of tests decides the popup: boxes opened at once, then boxes to choose from, then
// rewards that take effect immediately. An item of no such kind ends without a word. Only the
// three kinds of box that hold things have to pass the inventory check first.
void EquipItemInfoUI::OpenBox() {
  auto category = GetItemType(Item());
  bool holdsThings =
      category == ItemType::RandomBox || category == ItemType::PackageBox || category == ItemType::SelectBox;
  if (holdsThings && !CheckInventoryUseBoxItem(Item()->ItemType, 1)) return;
  if (ExtendedHelper::IsImmediatelyOpenBoxItem(category))
    return OpenFor<PBBoxItemInfo>(EPOPUP_TYPE::PopupBoxItemRepeatOpen, Item());
  if (ExtendedHelper::IsSelectOpenBoxItem(category))
    return OpenFor<PBBoxItemInfo>(EPOPUP_TYPE::PopupBoxItemSelectReward, Item());
  if (!ExtendedHelper::IsImmediateClearRewardItem(Item())) return;
  auto kind = ImmediateClearRewardType(ExtendedHelper::GetItemType2ID(Item()->ItemType));
  // Experience is refused one level before the constant: if that were 100, level 98 would pass (99
  // < 100) and level 99 would not.
  if (kind == ImmediateClearRewardType::Experience &&
      ZKUserInfo::GetUserLevel() + 1 >= DataManager::GetConstValue(ConstDefType::UnitMaxLevel))
    return Managers::Popup().ShowClientError(Errors::E_Client_BoxItemImmediateClearReward);
  if (kind == ImmediateClearRewardType::AgitWindBird && !ZKUserInfo::GetAgitSeafishData(1))
    return ShowPush(MeetSeabirdFirst, PushState::NORMAL);
  OpenFor<PBBoxItemInfo>(EPOPUP_TYPE::PopupBoxItemImmediateClearReward, Item());
}
// The three tests behind opens are the same as in OpenBox, so the open button does not appear for
// an item that OpenBox would ignore.
void EquipItemInfoUI::ShowBox() {
  auto category = GetItemType(Item());
  bool opens = ExtendedHelper::IsImmediatelyOpenBoxItem(category) || ExtendedHelper::IsSelectOpenBoxItem(category) ||
               ExtendedHelper::IsImmediateClearRewardItem(Item());
  auto exp = DataManager::GetBoxItemOpenExpValue(Item()->ItemType);
  Show(opens && ExtendedHelper::GetAvailableCount(*Item()) > 0, boxItemOpenBtn);
  // The comparison is made in experience; the level is worked out just for the text. If a box
  // needs 5000 and the player has 4999, the button is visible but dead, and openLevel names the
  // level that 5000 belongs to. A value of 0 or less means no such condition.
  boxItemOpenBtn->interactable = exp <= 0 || ZKUserInfo::my.gameProgressInfo->unitLevelExp >= exp;
  Show(opens && exp > 0, openLevel);
  if (exp > 0) openLevel->SetText(DataManager::GetUserLevel(exp));
  Show(ExtendedHelper::IsImmediatelyOpenBoxItem(category), boxItemRewardListBtn);
}

// Artifacts -------------------------------------------------------------------------------------

void EquipItemInfoUI::WireArtifacts() {
  artifactAwakeBtn->clicked.SubscribeFirst(1, this, [this] {
    // Rarities are compared by their order. Legend is the last step, here as in PopupArtifactGrow,
    // which closes once an artifact gets there.
    if (DataManager::GetItemRarityEnum(Item()->ItemType) >= ItemRarity::Legend)
      return ShowPush(FullyAwakened, PushState::DOWN);
    OpenFor<PBPopupArtifactGrow>(EPOPUP_TYPE::PopupArtifactGrow, Item());
  });
  artifactOptionKeepBtn->clicked.SubscribeFirst(1, this, [this] {
    if (!DataManager::IsOptionChangeableArtifact(Item(), true)) return ShowPush(OptionsFixedYet, PushState::DOWN);
    auto arg = New<PBArtifactKeep>();
    arg->itemData = Item();
    // The artifact on show is used up by the transfer, so the heir takes its place as the chosen
    // item, and that redraws the panel.
    arg->onKept = [self = Handle<EquipItemInfoUI>(this)](const Ref<ItemData>& heir) {
      if (self) self->screen_->currentItem.Set(heir);
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupArtifactKeep, arg);
  });
  artifactOptionChangeBtn->clicked.SubscribeFirst(
      1, this, [this] { OpenFor<PBArtifactChange>(EPOPUP_TYPE::PopupArtifactChange, Item()); });
  artifactOptionGradeUpBtn->clicked.SubscribeFirst(
      1, this, [this] { OpenFor<PBArtifactOptionGradeUp>(EPOPUP_TYPE::PopupArtifactOptionGradeUp, Item()); });
  artifactInfoBtn->clicked.SubscribeFirst(
      1, this, [this] { OpenFor<PBArtifactRandStatList>(EPOPUP_TYPE::PopupArtifactRandStatList, Item()); });
  artifactUnitBtn->clicked.SubscribeFirst(0.5, this, [this] {
    auto artifact = ZKUserInfo::GetArtifactDataByItemUID(Item()->ItemUID);
    // Choosing the wearer as the current unit redraws the buttons through the subscription in
    // Init. Nothing happens when no wearer is found.
    if (auto wearer = artifact ? ZKUserInfo::GetUnitInfo(artifact->equipUnitID) : nullptr)
      screen_->currentUnit.Set(wearer);
  });
}
// An artifact can lack a record. Its options are still drawn then, but the wearer's button is
// hidden and the picture is not loaded.
void EquipItemInfoUI::ShowArtifact() {
  bool artifact = IsArtifact(Item());
  auto data = artifact ? ZKUserInfo::GetArtifactDataByItemUID(Item()->ItemUID) : nullptr;
  Show(artifact, artifactOptionUI, artifactInfoBtn);
  Show(data && data->equipUnitID > 0, artifactUnitBtn);
  if (artifact) artifactOptionUI->Init(Item()->ItemType, Item()->ItemUID);
  if (data && data->equipUnitID > 0)
    Run(Icons::GetBattleSkillIconImage(artifactImage, data->equipUnitID, SkillType::FriendShip, "_b"));
}

// All of it -------------------------------------------------------------------------------------

void EquipItemInfoUI::UpdateUI() {
  stateBar->SetActive(bool(Item()));
  itemSelectNotice->SetActive(!Item());
  if (!Item()) return;
  auto row = panel.Show(Item(), true, Unit());
  if (!row) return;
  panel.ShowLimit(*row);
  bool forge = DataManager::CheckPossibleForgeItem(Item()->ItemType),
       etc = ExtendedHelper::IsEtcTypeItem(GetItemType(Item()));
  Show(forge, forgeOptionUI);
  if (forge) forgeOptionUI->Init(*Item());
  // Either the description or the slot name is shown, not both: things that nobody wears have no
  // slot to name.
  Show(etc, countableItemDesc);
  Show(!etc, typeText);
  if (etc) countableItemDesc->SetStringID(row->descID);
  else typeText->SetPlain(GameTexts::GetEquipSlotString(ExtendedHelper::GetItemEquipType(Item()->ItemType)));
  if (Item()->lockItem) panel.HideCollection();
  Show(Item()->ItemType == UnitPiece || Item()->ItemType == WeaponPiece, infoBtn);
  ShowArtifact();
  ShowBox();
  ShowButtons();
}
void EquipItemInfoUI::ShowButtons() {
  bool wearable = ExtendedHelper::IsEquipItem(Item()) && Unit(), artifact = IsArtifact(Item());
  auto mode = screen_->state.Get();
  bool grows = mode == EquipMode::ARTIFACT_AWAKE || mode == EquipMode::ARTIFACT_OPTION;
  // Uid of what the unit has in this item's slot, 0 if nothing or if the item cannot be worn. With
  // 7 worn and 9 chosen, equip and compare appear; with 7 chosen, only unequip; with an empty
  // slot, only equip. The two growth modes hide equip and unequip.
  auto worn =
      wearable ? ExtendedHelper::GetEquipItemUID(*Unit(), ExtendedHelper::GetItemEquipType(Item()->ItemType)) : 0;
  int wearers = wearable ? CountOf(ZKUserInfo::my.Units,
                                   [this](auto& unit) { return ExtendedHelper::CheckUnitEquipItem(unit, *Item()); })
                         : 0;
  Show(wearable && !grows && worn != Item()->ItemUID, equipBtn);
  Show(wearable && !grows && worn == Item()->ItemUID, unEquipBtn);
  // Counted over all the player's units: with 3 wearers among 10, both buttons are offered; with
  // 0, only equip all; with 10, only unequip all. Artifacts get neither, as their record names a
  // single wearer.
  Show(wearable && !artifact && wearers > 0, unEquipAllBtn);
  Show(wearable && !artifact && wearers < int(ZKUserInfo::my.Units.size()), equipAllBtn);
  Show(worn > 0 && worn != Item()->ItemUID, compareBtn);
  // Asks IsEquipItem and not wearable, so the lock can be changed even when no unit is chosen.
  Show(ExtendedHelper::IsEquipItem(Item()) && Item()->lockItem, lockedBtn);
  Show(ExtendedHelper::IsEquipItem(Item()) && !Item()->lockItem, unlockedBtn);
  Show(DataManager::IsSelectUnitEquipItem(Item()), selectUnitBtn);
  Show(mode == EquipMode::ARTIFACT_AWAKE, artifactAwakeBtn);
  Show(mode == EquipMode::ARTIFACT_OPTION, artifactOptionKeepBtn, artifactOptionChangeBtn, artifactOptionGradeUpBtn);
}

static const Registered<EquipItemInfoUI> registered("EquipItemInfoUI");
