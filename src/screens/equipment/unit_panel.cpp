/*
 * Shows the chosen unit with its strength and slots, beside a list to choose another, and keeps
 * all of it in step with the EquipSelection that it is given. A choice in the list sets
 * currentUnit there, which redraws the stats and the slots; a unit set from elsewhere takes the
 * same path and is then marked in the list. A tapped slot just fires OnSelectEquipItem and leaves
 * the choice of the item to the listener. The ids shown_ and listedFor_ tell a choice made in the
 * list from one made outside. Init has to run before anything else, since the handlers read the
 * selection through a stored pointer.
 */
#include "screens/equipment/unit_panel.hpp"

#include "core/notices.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/units.hpp"
#include "model/rules/items.hpp"
#include "model/rules/numbers.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_filter.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// Ties the slot to the shared selection. The address is kept, so the selection must outlive the
// slot.
void EquipItemSlotUI::Init(ItemEquipType slot, EquipSelection& screen) {
  slotType = slot;
  screen_ = &screen;
  slotText->SetPlain(GameTexts::GetEquipSlotString(slot));
  screen.currentUnit.Watch(this, [this](auto&) { UpdateUI(); });
  screen.currentItem.Changed().Subscribe(this, [this](auto&) { UpdateUI(); });
  screen.filter.Watch(this, [this](EquipTab tab) {           // each tab of the bag has its own slots
    // The ETC tab leaves the slots as the tab before it set them.
    if (tab != EquipTab::ETC) node().SetActive(ZKUserInfo::TabOf(slotType) == tab);
  });
}
// Works without a selection. Both a UID of 0 and one that isn't among the player's items show the
// slot's name in place of an item.
void EquipItemSlotUI::Init(ItemEquipType slot, std::int64_t itemUID) {
  slotType = slot;
  SelectUID = itemUID;
  slotText->SetPlain(GameTexts::GetEquipSlotString(slot));
  auto item = itemUID ? ZKUserInfo::GetItemInfo(itemUID) : nullptr;
  equipItemUI->node().SetActive(bool(item));
  slotText->node().SetActive(!item);
  if (item) equipItemUI->Init(item);
}
// Reads screen_, so it is reached just through the watchers that the first Init sets up. It reuses
// the second Init to fill the slot, then adds the frame and the lock, which depend on the
// selection.
void EquipItemSlotUI::UpdateUI() {
  auto& unit = screen_->currentUnit.Get();
  Init(slotType, unit ? ExtendedHelper::GetEquipItemUID(*unit, slotType) : 0);
  auto item = ZKUserInfo::GetItemInfo(SelectUID);
  auto& chosen = screen_->currentItem.Get();
  selectObj->SetActive(item && chosen && chosen->ItemUID == SelectUID);
  lockObj->SetActive(unit && slotType == ItemEquipType::Artifact && !ZKUserInfo::CheckArtifactUnlock(*unit));
}

void EquipUnitStatUI::Init(EquipSelection& screen) {
  constexpr int NoArtifactYet = 63328;
  screen_ = &screen;
  slots_.Clear();
  // Makes a slot for each value from Weapon to Artifact, both included, so these have to stay
  // consecutive in the enum.
  for (int i = int(ItemEquipType::Weapon); i <= int(ItemEquipType::Artifact); ++i) {
    auto& slot = slots_.Add();
    slot.Init(ItemEquipType(i), screen);
    // The handler keeps a reference to this copy, which holds because slots_ is cleared only at
    // the start of Init. A locked slot explains itself, and an empty one does nothing.
    slot.node().GetOrAdd<Button>().clicked.SubscribeFirst(0.3, this, [this, &slot] {
      if (slot.lockObj->ActiveSelf()) ShowPush(NoArtifactYet, PushState::DOWN);
      else if (slot.SelectUID) OnSelectEquipItem.Fire(slot.SelectUID);
    });
  }
  screen.currentUnit.Watch(this, [this](auto& unit) { UpdateUI(unit); });

  filterButton->clicked.SubscribeFirst(0.5, this, [] {
    auto filter = New<CharacterFilterInfo>();
    filter->info = ZKUserInfo::GetUnitRarityOrderByDescending();
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupCharacterFilter, filter);
  });
  equipPresetBtn->clicked.SubscribeFirst(1, this, [this] {
    auto arg = New<PBEquipPrest>();
    if (auto& unit = screen_->currentUnit.Get()) arg->unitUID = unit->UnitID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipPreset, arg);
  });
  ZKUserInfo::my.characterFilter->Subscribe([this] {
    // The list is filled first, so that the first item is one that passes the new filter. If none
    // does, the unit shown stays.
    FillList();
    if (auto* first = unitScrollView->GetFirstItem()) unitScrollView->selectUnit.Set(first->info->UnitID);
  }, this);
  unitScrollView->KeepSelectedInView();
  FillList();
  ZKUserInfo::my.OnChangeUnit.SubscribeMerged(this, [this](int) { FillList(); });
  screen.currentItem.Changed().Subscribe(this, [this](auto&) { FillList(); });  // what a unit wears is in its power
  unitScrollView->selectUnit.Changed().Subscribe(this, [this](int unitID) {
    auto unit = ZKUserInfo::GetUnitInfo(unitID);
    // UpdateUI also sets selectUnit, which can lead back here; the unit is then already the
    // current one, and this return ends the circle.
    if (!unit || unit == screen_->currentUnit.Get()) return;
    screen_->currentUnit.Set(unit);
    listedFor_ = unitID;                                     // he was chosen here, so the list can stay
  });
}
void EquipUnitStatUI::FillList() {
  auto units = ZKUserInfo::my.characterFilter->GetFilteredList(ZKUserInfo::GetUnitRarityOrderByDescending());
  auto& shown = unitScrollView->GetItem();
  auto same = [](auto& unit, auto& item) { return unit->UnitID == item->info->UnitID; };
  // The exchange notes for whom the list is now filled and yields the unit before. If the list was
  // filled for unit 3 and unit 5 was set from outside, 3 != 5 sets the whole list anew. Otherwise
  // it is set again only if the units or their order differ.
  if (std::exchange(listedFor_, shown_) != shown_ || !std::ranges::equal(units, shown, same))
    return unitScrollView->SetItemList(units);
  for (auto& item : shown) item->Refresh();                  // the player may be looking further down
}

void EquipUnitStatUI::UpdateUI(const Ref<UnitData>& unit) {
  auto row = unit ? DataManager::GetUnitInfo(unit->UnitID) : nullptr;
  // Without a unit or its table row the panel keeps what it showed.
  if (!row) return;
  unitScrollView->selectUnit.Set(unit->UnitID);
  auto total = [&](Define::ETOTAL_STATE stat) {
    return Extension::ValueToString(DataManagerExtension::GetTotalStat(*unit, stat));
  };
  auto item = ExtendedHelper::GetUnitItemTypeNum(*row);
  rarityText->SetPlain(GameTexts::GetEquipItemRarityToString(DataManager::GetItemRarity(item), 0));
  battlePowerText->SetText(Extension::ValueToString(DataManagerExtension::GetBattlePoint(*unit)));
  atkText->SetText(total(Define::ETOTAL_STATE::ATK));
  hpText->SetText(total(Define::ETOTAL_STATE::LIFE));
  defText->SetText(total(Define::ETOTAL_STATE::DEF));
  marks_.Show(unit->UnitID, unit->awake);
  Run(Icons::LoadRegionTypeAsync(regionTypeIcon, DataManagerExtension::GetUnitRegion(*row), "a"));
  // What stands above can change while the unit stays, such as its power after a change of
  // equipment. Picture, name and class icon are set just when another unit comes; the exchange
  // records it for FillList as well.
  if (std::exchange(shown_, unit->UnitID) == unit->UnitID) return;
  profile->Init(item);
  nameText->SetStringID(row->nameID);
  Run(Icons::LoadClassTypeIconAsync(elementIcon, row->classType, "a"));
}

static const Registered<EquipItemSlotUI> slot("EquipItemSlotUI");
static const Registered<EquipUnitStatUI> panel("EquipUnitStatUI");
