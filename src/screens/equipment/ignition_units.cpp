/*
 * Shows what an ignition weapon does and lets units put it on or take it off. IgnitionDescInfoUI
 * describes the weapon and acts on all units at once, while IgnitionUnitListUI acts on the
 * selected unit. Each keeps its own weapon_, and the description's Init passes it on to the list.
 * Both also listen to OnChangeUnit, so their buttons follow the units' data whichever of them sent
 * the request.
 */
#include "screens/equipment/ignition_units.hpp"

#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/items.hpp"
#include "model/rules/numbers.hpp"
#include "state/equipment/ignition.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

// One unit --------------------------------------------------------------------------------------

void IgnitionUnitListUI::Start() {
  ignitionCancelBtn->clicked.SubscribeFirst(0.5, this, [this] { SetActiveUnitListUI(false); });
  ignitionEquipBtn->clicked.SubscribeFirst(0.5, this, [this] {
    // The item is looked up at the click, and if the weapon isn't held nothing is sent.
    if (auto held = ZKUserInfo::GetItemInfoByItemType(weapon_->ItemType)) Run(Wear(held->ItemUID));
  });
  // An item UID of 0 stands for no weapon, so Wear serves for taking off as well.
  ignitionUnEquipBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Wear(0)); });
  auto units = ZKUserInfo::GetUnitRarityOrderByDescending();
  unitScrollView->SetItemList(units);
  unitScrollView->KeepSelectedInView();
  // A unit selected before Start is kept. Only without one is the first of the rarity order taken,
  // if the player has units at all.
  if (Unit() < 1 && !units.empty()) unitScrollView->selectUnit.Set(units[0]->UnitID);
  unitScrollView->selectUnit.Watch(this, [this](int) { UpdateUI(); });
  ZKUserInfo::my.OnChangeUnit.SubscribeMerged(this, [this](int) { UpdateUI(); });
}

void IgnitionUnitListUI::SelectUnit(int unitID) {
  // An id that isn't among the player's units leaves the selection alone.
  if (ZKUserInfo::GetUnitInfo(unitID)) unitScrollView->selectUnit.Set(unitID);
}
void IgnitionUnitListUI::SelectOnlyWearer() {
  auto row = Tables().IgnitionWeaponInfo.Find(&IgnitionWeaponInfoScript::itemType, weapon_->ItemType);
  // Only a weapon limited to one particular unit moves the selection. With another kind of limit,
  // targetID isn't a unit's id.
  if (row && row->targetType == EquipLimitTargetType::UnitID) SelectUnit(row->targetID);
}

void IgnitionUnitListUI::SetActiveUnitListUI(bool open, int unitID) {
  auto& group = node().GetOrAdd<CanvasGroup>();
  if (open) {
    // A hidden list starts from full transparency. One already visible fades on from its present
    // alpha, so opening it again doesn't make it blink.
    if (!node().ActiveSelf()) group.alpha = 0;
    node().SetActive(true);
    SelectUnit(unitID);
    Tweens::Fade(group, 1, 0.3f).SetEase(Ease::OutCirc);
  } else if (node().ActiveSelf()) {
    // The node is switched off only when the fade ends, so ActiveSelf stays true for those 0.15
    // seconds.
    Tweens::Fade(group, 0, 0.15f).SetEase(Ease::InQuint).OnComplete([this] { node().SetActive(false); });
  }
}
void IgnitionUnitListUI::Init(const Ref<ItemInfoScript>& weapon) {
  weapon_ = weapon;
  // A weapon the player lacks can't be worn, so the list closes. The weapon is stored all the
  // same, for later calls.
  if (!ZKUserInfo::GetItemInfoByItemType(weapon->ItemType)) return SetActiveUnitListUI(false);
  UpdateUI();
}

void IgnitionUnitListUI::UpdateUI() {
  auto unit = ZKUserInfo::GetUnitInfo(Unit());
  auto row = DataManager::GetUnitInfo(Unit());
  // The subscriptions made in Start can call this before a weapon or a valid unit is set.
  if (!unit || !row || !weapon_) return;
  auto item = ExtendedHelper::GetUnitItemTypeNum(*row);
  profile->Init(item);
  nameText->SetStringID(row->nameID);
  rarityText->SetPlain(GameTexts::GetEquipItemRarityToString(DataManager::GetItemRarity(item), 0));
  battlePowerText->SetText(Extension::ValueToString(DataManagerExtension::GetBattlePoint(*unit)));
  Run(Icons::LoadClassTypeIconAsync(classIcon, row->classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionIcon, DataManagerExtension::GetUnitRegion(*row), "a"));

  // This is whatever ignition weapon the unit wears, not necessarily weapon_. Only one of the two
  // buttons shows, so a unit with another weapon is offered taking that off first.
  auto worn = ZKUserInfo::GetItemInfo(unit->ignitionWeapon);
  ignitionEquipObj->SetActive(bool(worn));
  if (worn) ignitionItemUI->Init(worn);
  ignitionUnEquipBtn->node().SetActive(bool(worn));
  ignitionEquipBtn->node().SetActive(!worn);
  ignitionEquipBtn->interactable = DataManager::MayWearIgnitionWeapon(*row, weapon_->ItemType);
}
Task<> IgnitionUnitListUI::Wear(std::int64_t itemUID) {
  if (co_await asked_.Send(UnitItemMountReq(Unit(), ItemEquipType::IgnitionWeapon, itemUID)) != Errors::S_OK) co_return;
  UpdateUI();
  auto row = DataManager::GetUnitInfo(Unit());
  // Taking off passes 0 and stays silent; only putting on plays the unit's voice.
  if (itemUID && row) Managers::Sound().PlaySoundVoiceUI(Define::GameVoiceType::uEquipItem, row->prefabName);
}

// The weapon ------------------------------------------------------------------------------------

void IgnitionDescInfoUI::Start() {
  ignitionEquipBtn->clicked.SubscribeFirst(0.5, this, [this] {
    unitListUI->SetActiveUnitListUI(true);
    unitListUI->SelectOnlyWearer();
  });
  ignitionEquipAllBtn->clicked.SubscribeFirst(1, this, [this] { Run(PutOnAll()); });
  ignitionUnequipAllBtn->clicked.SubscribeFirst(1, this, [this] { Run(TakeOffAll()); });
  // Units may change before a weapon is set, and UpdateButton reads it through Held, which needs
  // weapon_.
  ZKUserInfo::my.OnChangeUnit.SubscribeMerged(this, [this](int) {
    if (weapon_) UpdateButton();
  });
}
Ref<ItemData> IgnitionDescInfoUI::Held() const { return ZKUserInfo::GetItemInfoByItemType(weapon_->ItemType); }

void IgnitionDescInfoUI::Init(const Ref<ItemInfoScript>& weapon) {
  weapon_ = weapon;
  auto held = Held();
  // A weapon without a main stat hides the line. Otherwise a held one shows its value at its
  // present enhancement, and an unheld one the value from the table.
  baseStatUI->node().SetActive(bool(DataManager::GetMainStat(weapon->ItemType)));
  if (held) {
    if (auto stat = DataManager::CalculateAndGetItemBaseStat(*held, held->enhance))
      baseStatUI->Init(stat->stat, stat->value);
  } else if (auto stat = DataManager::GetMainStat(weapon->ItemType)) baseStatUI->Init(stat->statType, stat->value);
  auto passive = BasePassiveText(weapon->ItemType, held ? held->awake : 0);
  effectDescText->node().SetActive(!passive.empty());
  effectDescText->SetPlain(passive);
  options_.Clear();
  // A held weapon passes its real awakening to each option. An unheld one passes the option's own
  // openAwake, as if it had just reached it: an option that opens at 3 is given 3.
  for (auto& option : DataManager::GetIgnitionAwakeStatList(weapon->ItemType))
    options_.Add().Init(*option, option->value, held ? held->awake : option->openAwake, -1);
  ignitionGuideObj1->SetActive(weapon->rarity == ItemRarity::Legend);
  ignitionEquipBtn->node().SetActive(bool(held));
  UpdateButton();
  unitListUI->Init(weapon);
}

void IgnitionDescInfoUI::UpdateButton() {
  // Counts the units that may wear the weapon and those that do. With 5 able and 2 wearing, both
  // buttons show; with 5 and 5, only taking off is left. For an unheld weapon both counts stay 0,
  // which hides both buttons.
  int able = 0, wearing = 0;
  if (auto held = Held())
    for (auto& unit : ZKUserInfo::my.Units) {
      auto row = DataManager::GetUnitInfo(unit->UnitID);
      able += row && DataManager::MayWearIgnitionWeapon(*row, weapon_->ItemType);
      wearing += unit->ignitionWeapon == held->ItemUID;
    }
  ignitionUnequipAllBtn->node().SetActive(wearing > 0);
  ignitionEquipAllBtn->node().SetActive(wearing < able);
}

Task<bool> IgnitionDescInfoUI::Agrees(int question) {
  auto ask = New<PBYesNo>();
  ask->strName = weapon_->nameID;
  ask->strDesc = Managers::String().GetString(question);
  co_return co_await Ask(ask) == Answer::Yes;
}
Task<> IgnitionDescInfoUI::PutOnAll() {
  constexpr int ForEverybody = 28742;
  // Fetched before the question, because weapon_ may change while it is open; the request then
  // still concerns the weapon that was asked about. The item must be held, which UpdateButton
  // ensures by hiding the button otherwise.
  auto weapon = Held();
  if (co_await Agrees(ForEverybody))
    co_await asked_.Send(EquipMountAllReq(ItemEquipType::IgnitionWeapon, weapon->ItemUID));
}
Task<> IgnitionDescInfoUI::TakeOffAll() {
  constexpr int FromEverybody = 28725;
  // As in PutOnAll, the item is settled before the wait. The button shows only while some unit
  // wears the weapon.
  auto weapon = Held();
  if (co_await Agrees(FromEverybody)) co_await asked_.Send(EquipReleaseAllReq(weapon->ItemUID));
}

static const Registered<IgnitionUnitListUI> units("IgnitionUnitListUI");
static const Registered<IgnitionDescInfoUI> description("IgnitionDescInfoUI");
