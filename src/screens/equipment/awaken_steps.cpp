/*
 * Shows what a piece of equipment gives at each awakening, from none to its highest. The panel's
 * Init keeps the item and lets the list build one step per awakening. The two share selectAwake: a
 * click on a step sets it, the list moves its mark, and the panel redraws the options through
 * UpdateUI. ShowAwakeOptions writes the lines for weapons and armour and can also set two
 * awakenings side by side.
 */
#include "screens/equipment/awaken_steps.hpp"

#include "engine/ui/controls.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/equipment.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/lists/scroll_to_item.hpp"

using Defines::ItemEquipGroupType;

void ShowAwakeOptions(Copies<AwakeStatDescUI>& lines, const ItemData& item, int awake, int then) {
  lines.Clear();
  auto now = DataManager::GetItemOptionStat(item.ItemType, awake);
  auto next = then >= 0 ? DataManager::GetItemOptionStat(item.ItemType, then) : std::vector<DataManager::OptionLine>();
  auto bound = ZKUserInfo::GetEquipUnitStatByItemUID(item.ItemUID);
  // The two awakenings are paired by index, and skipping a line does not shift the pairs: values
  // 10, 0, 5 now and 12, 3, 8 next give 10 with 12 and 5 with 8. A missing partner counts as 0.
  // The last argument is 0 for an option open to all units; for a unit-only one it is the bound
  // unit's ID, or -1 if there is none.
  for (std::size_t i = 0; i < now.size(); ++i)
    if (now[i].value > 0)
      lines.Add().InitNext(now[i].stat, now[i].value, i < next.size() ? next[i].value : 0, awake,
                           now[i].unitOnly < 1 ? 0
                           : bound             ? bound->unitID
                                               : -1);
}

// The steps -------------------------------------------------------------------------------------

void AwakenStatInfoScrollViewItem::Init(const AwakenStep& step, int) {
  // Kept because the click handler and Mark read the awakening from the row.
  info = step;
  awake0Obj->SetActive(step.awake == 0);
  // Cleared first, or a row filled again would add its stars to the old ones. Awakening 3 gives
  // three stars, 0 gives none.
  stars_.Clear();
  for (int i = 0; i < step.awake; ++i)
    Run(Icons::LoadWeaponGradeIconAsync(&stars_.Add(), step.rarity, Icons::GradeSize::M));
}

void AwakenStatInfoScrollView::InitFirstItem(AwakenStatInfoScrollViewItem& item) {
  // Reads the awakening at the time of the click, so a row that has been filled anew selects its
  // present step.
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { selectAwake.Set(item.info.awake); });
}
void AwakenStatInfoScrollView::Start() {
  selectAwake.Watch(this, [this](int) { Mark(); });
}
void AwakenStatInfoScrollView::Mark() {
  for (auto& item : GetItem()) item->selectObj->SetActive(item->info.awake == selectAwake);
}
void AwakenStatInfoScrollView::Show(const ItemData& item, const ItemInfoScript& row) {
  std::vector<AwakenStep> steps;
  // Both ends are included: a highest awakening of 5 gives six steps, 0 to 5.
  for (int awake = 0; awake <= DataManager::GetEquipMaxAwake(row); ++awake) steps.push_back({awake, int(row.rarity)});
  SetItemList(steps);
  for (auto& step : GetItem()) {
    step->currentObj->SetActive(step->info.awake == item.awake);
    // The last step has nothing to lead to.
    step->nextObj->SetActive(step != GetItem().back());
    if (step->info.awake == item.awake) Run(ScrollToItem(View(), step->node()));
  }
  // Another item may have the same awakening as the value already held, yet its options must be
  // drawn. Hence the selection is forced and not merely set.
  selectAwake.Force(item.awake);
  // The rows have just been filled, so they are marked here without relying on a change of the
  // selection.
  Mark();
}

// What the chosen one gives ---------------------------------------------------------------------

void AwakenStatInfoUI::Start() {
  for (auto* button : {&closeBtn, &closeBackBtn})
    (*button)->clicked.Subscribe(this, [this] { node().SetActive(false); });
  scrollview->selectAwake.Watch(this, [this](int awake) { UpdateUI(awake); });
}
void AwakenStatInfoUI::Init(const Ref<ItemData>& item) {
  // Must be set before the list is shown, because Show forces a selection and UpdateUI then reads
  // the item from here.
  item_ = item;
  node().SetActive(true);
  if (auto row = DataManager::GetItemInfoScriptData(item->ItemType)) scrollview->Show(*item, *row);
}
void AwakenStatInfoUI::StayFor(const ItemData& item) {
  // Compares the unique ID and not the type, so a second piece of the same kind also closes the
  // panel.
  if (!item_ || item_->ItemUID != item.ItemUID) node().SetActive(false);
}
void AwakenStatInfoUI::UpdateUI(int awake) {
  auto row = item_ ? DataManager::GetItemInfoScriptData(item_->ItemType) : nullptr;
  if (!row) return;
  auto passive = BasePassiveText(row->ItemType, awake);
  ignitionObj->SetActive(!passive.empty());
  ignitionStatText->SetPlain(passive);
  // Both kinds are cleared whatever the item is, so changing from an ignition weapon to armour
  // leaves no lines of the former behind.
  options_.Clear();
  ignitionOptions_.Clear();
  auto group = ExtendedHelper::GetItemEquipGroupType(item_->ItemType);
  if (group == ItemEquipGroupType::EquipWeapon || group == ItemEquipGroupType::EquipArmor)
    ShowAwakeOptions(options_, *item_, awake);
  if (group == ItemEquipGroupType::IngnitionWeapon)
    for (auto& option : DataManager::GetIgnitionWeaponItemOptionStat(item_->ItemType))
      if (option->value > 0) ignitionOptions_.Add().Init(*option, option->value, awake, -1);
  // The heading appears only if at least one line of either kind was added.
  awakeTitle->SetActive(options_.size() + ignitionOptions_.size() > 0);
  // Remaining momentum from the player's scrolling would work against the move back to the top.
  scrollrect->StopMovement();
  Tweens::AnchoredY(*scrollrect->content, 0, 0.2f);
}
static const Registered<AwakenStatInfoScrollViewItem> step("AwakenStatInfoScrollViewItem");
static const Registered<AwakenStatInfoScrollView> steps("AwakenStatInfoScrollView");
static const Registered<AwakenStatInfoUI> panel("AwakenStatInfoUI");
