/*
 * Fills a reward cell with icon, name, rarity, amount, enhancement and awakening stars, and
 * refreshes it later with as little work as possible. InitCustomValue builds the whole cell from
 * the fields set before it; the UpdateUI methods redraw the parts that can change for the same
 * item. A tap opens the tooltip and hands it a callback, which reads the amount again and then
 * runs the registered actions.
 */
#include "model/rules/items.hpp"
#include "model/rules/numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/level_curves.hpp"
#include "tables/constants.hpp"
#include "ui/popup/item_tooltip.hpp"
#include "ui/widgets/reward_cell.hpp"

static const Registered<ResourceRewardAdvanceUI> registered("ResourceRewardAdvanceUI");

using Define::Notation, Defines::ItemType;

void ResourceRewardAdvanceUI::Start() {
  maxAwake_ = std::size_t(DataManager::GetConstValue(Defines::ConstDefType::EquipAwakeMax));
  auto& button = node().GetOrAdd<Button>();
  if (isToolTip) button.clicked.SubscribeFirst(0.5, this, [this] { if (isToolTip && itemType != 0) ClickButton(); });
}

// Experience is shown as the share of a level that it gives.
std::int64_t ResourceRewardAdvanceUI::Amount(std::int64_t item, std::int64_t amount) {
  // The share is scaled by 10,000 and cut to a whole number, so 0.25 of a level becomes 2500. In
  // advance mode the notation chosen here is replaced below.
  if (item == ExpItemType) {
    amount = std::int64_t(DataManagerExtension::GetExpPercent(amount) * 10'000);
    notation = Notation::Percent;
  }
  if (advanceMode) notation = ExtendedHelper::SetCountAdvance(item);
  return amount;
}

void ResourceRewardAdvanceUI::InitRequire(std::int64_t item, std::int64_t needed) {
  itemType = item;
  // What the player owns becomes the count, to be set against the needed amount.
  count = ZKUserInfo::GetResourceValue(item);
  requireValue = needed;
  if (advanceMode) count = Amount(item, count);
  InitCustomValue();
}

void ResourceRewardAdvanceUI::InitCustomValue() {
  if (!ShowIcon()) return;
  SetShown(textCount, notation != Notation::None);
  auto row = DataManager::GetItemInfoScriptData(itemType);
  // An item without a row gets default class and rarity, so nothing of a former item remains.
  itemClass_ = row ? ExtendedHelper::GetItemType(row) : ItemType();
  itemRarity_ = row ? row->rarity : Defines::ItemRarity();
  ShowName(row);
  ShowRarity(row);
  SetCount();
  if (ExtendedHelper::IsUpgradeItem(itemClass_)) {
    SetEnhance();
    SetAwake(true);
  }
  ShowJewelMarks();
}

std::string ResourceRewardAdvanceUI::Written(std::int64_t value) const {
  return Extension::ValueToString(value, notation, demicalPlaces, decimalround, limitUnitOfNumber, stringFormat.value);
}
void ResourceRewardAdvanceUI::SetCount() {
  if (compareWarning && textCount) textCount->SetColor(Warning(count, useDefaultColor, defaultColor));
  ShowCompared(count);
  SetShown(textCompareCount, count >= 0);
  if (bool shown = count >= 0 && notation != Notation::None; textCount) {
    textCount->node().SetActive(shown);
    // With compareWarning this text holds the requirement: for 3 owned of 10 needed it reads 10,
    // while the 3 goes to ShowCompared. A negative count hides it.
    if (shown) textCount->SetText(Written(compareWarning ? requireValue : count));
  }
  ShowRange(Written(minValue), Written(maxValue));
}

void ResourceRewardAdvanceUI::UpdateUI() {
  SetCount();
  if (!ExtendedHelper::IsUpgradeItem(itemClass_)) return;
  SetEnhance();
  SetAwake(false);
}
void ResourceRewardAdvanceUI::UpdateUI(const Ref<ItemData>& item) {
  if (item->ItemType != itemType) return Init(item);
  // count holds the converted amount, so the new one must be converted before the two are
  // compared.
  if (auto amount = Amount(itemType, item->ItemCount); amount != count) {
    count = amount;
    SetCount();
  }
  if (!ExtendedHelper::IsUpgradeItem(itemClass_)) return;
  if (item->awake != awake) {
    awake = item->awake;
    SetAwake(false);
  }
  if (item->enhance != enhance) {
    enhance = item->enhance;
    SetEnhance();
  }
}

// Stars are kept and hidden; they are never destroyed.
void ResourceRewardAdvanceUI::SetAwake(bool changeGrade) {
  if (!awakeObj) return;
  while (int(awakeList.size()) < awake) awakeList.Add(&AddStar());
  // Going from three stars to one hides two; going back to three shows them again without making
  // new ones.
  for (int i = 0; auto& star : awakeList) if (star) star->node().SetActive(i++ < awake);
  if (changeGrade) Run(ShowGrades(++starTurn_));
}
Task<> ResourceRewardAdvanceUI::ShowGrades(int turn) {
  // Grades load one after another; a newer call raises starTurn_, and the older loop stops before
  // its next star.
  for (int i = 0; i < awake && turn == starTurn_; ++i)
    co_await Icons::LoadWeaponGradeIconAsync(awakeList[std::size_t(i)], int(itemRarity_), Icons::GradeSize::M);
}
void ResourceRewardAdvanceUI::TurnOffAwakeGrade() {
  // The list may be shorter than the maximum, as stars are made on need.
  for (std::size_t i = 0; i < std::min(maxAwake_, awakeList.size()); ++i)
    if (awakeList[i]) awakeList[i]->node().SetActive(false);
}

void ResourceRewardAdvanceUI::ActionContainor() {
  count = ZKUserInfo::GetResourceValue(itemType);
  UpdateUI();
}
void ResourceRewardAdvanceUI::ClickButton() {
  // The tooltip may outlive the cell, so the callback holds a handle and does nothing once the
  // cell is gone.
  auto changed = [self = Handle<ResourceRewardAdvanceUI>(this)] {
    if (!self) return;
    self->ActionContainor();
    // Runs over a copy, so an action may change the list of actions without upsetting the loop.
    for (auto& action : std::vector(self->actions_)) action();
  };
  ShowToolTip(
      node(), toolTipPopupUid_,
      {.itemType = itemType, .itemUID = itemUID, .awake = awake, .enhance = enhance, .actionContainor = changed});
}
