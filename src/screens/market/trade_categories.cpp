/*
 * Builds the market's category menu from the table and reports what is chosen in it. Each group
 * has a main toggle for the whole group and, where the table gives more than one, toggles for its
 * categories. Their handlers lead to TradeCategories::Take, which keeps the current group and
 * category, unfolds the new group and fires OnChosen. Init has to come first, since the other
 * methods look up the entries it creates.
 */
#include "screens/market/trade_categories.hpp"

#include "core/managers.hpp"
#include "ui/widgets/unfold.hpp"

using namespace Defines;

// A group ---------------------------------------------------------------------------------------

static void Write(Toggle& toggle, int text) {
  // The label may sit in a node that is still inactive, so hidden ones are searched too.
  toggle.node().GetInChildren<Label>(Hidden::Include)->text = Managers::String().GetString(text);
}

// The name passed in is used only for a group without table rows; otherwise the groupName of the
// last row read replaces it. NotTrade, sent by the main toggle, stands for the whole group.
void TradeGroupCategory::Init(TradeItemGroup group, int name, std::function<void(TradeItemCategory)> chosen) {
  categories_.Clear();
  for (auto& row : Tables().TradeTapType.All(&TradeTapTypeScript::tapGroup, int(group))) {
    name = row->groupName;
    auto& toggle = categories_.Add();
    Write(toggle, row->tapName);
    toggle.isOn.Changed().Subscribe(this, [chosen, category = row->tradeItemCategory](bool on) {
      if (on) chosen(category);
    });
  }
  if (categories_.size() == 1) categories_.Clear();  // the same as the group
  Write(*mainToggle, name);
  mainToggle->isOn.Changed().Subscribe(this, [chosen](bool on) { if (on) chosen(TradeItemCategory::NotTrade); });
  Unfold(*subCategory, 0, 0);
}
void TradeGroupCategory::Show(bool unfolded) { Unfold(*subCategory, unfolded ? categories_.size() : 0); }
// Switching off calls no chosen handler, as those react only to on, so this resets the group
// without reporting a choice.
void TradeGroupCategory::Off() {
  mainToggle->isOn.Set(false);
  for (auto* toggle : subCategory->GetAllInChildren<Toggle>()) toggle->isOn.Set(false);
  Show(false);
}

// All of them -----------------------------------------------------------------------------------

void TradeCategories::Init(int first) {
  for (auto group : {TradeItemGroup::BookMark, TradeItemGroup::Weapon, TradeItemGroup::Armors,
                     TradeItemGroup::Accessory, TradeItemGroup::Materials, TradeItemGroup::ETC}) {
    // The original serves as a pattern: each copy is switched on here, and the pattern is hidden
    // after the loop.
    auto* entry = categoryOrigin->node().Copy(categoryOrigin->node().Parent()).Get<TradeGroupCategory>();
    entry->node().SetActive(true);
    entry->Init(group, first, [this, group](TradeItemCategory category) { Take(group, category); });
    // Comes after entry->Init, which creates the category toggles. Main and category toggles of
    // all groups share one column, so choosing one releases the one before; folded ones are
    // included.
    for (auto* toggle : entry->node().GetAllInChildren<Toggle>(Hidden::Include)) toggle->SetGroup(column.get());
    groups_.push_back(entry);
  }
  categoryOrigin->node().SetActive(false);
}
void TradeCategories::Choose(TradeItemGroup group) { Entry(group).mainToggle->isOn.Set(true); }
// Switching off must be allowed before Off, or the column would hold on to its last toggle. group_
// is emptied first, so during Off no group counts as chosen.
void TradeCategories::Clear() {
  column->allowSwitchOff = true;
  if (group_) Entry(*std::exchange(group_, std::nullopt)).Off();
}
// The same choice twice fires nothing. Within the open group only the category changes; another
// group, or the first one after Clear, folds the old entry, starts at NotTrade and unfolds its
// own.
void TradeCategories::Take(TradeItemGroup group, TradeItemCategory category) {
  if (group == group_) {
    if (std::exchange(category_, category) == category) return;
  } else {
    Clear();
    group_ = group;
    category_ = TradeItemCategory::NotTrade;
    Entry(group).Show(true);
  }
  column->allowSwitchOff = false;                    // one stays on from now on
  OnChosen.Fire();
}

static const Registered<TradeGroupCategory> group("TradeGroupCategory");
static const Registered<TradeCategories> all("TradeCategories");
