/*
 * Shows the item's level and base stats, then the progress of its slot. The amount that would be
 * reached picks the level, and both bars are measured against that level's span. A span of zero
 * width stands for no further level and switches to the full display.
 */
#include "ui/items/equip_slot_enhance_info.hpp"

#include "model/rules/items.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/units/level_curves.hpp"

using Defines::ItemEquipGroupType;

namespace {

struct Span { std::int64_t from = 0, to = 0; };              // of one level; alike at the last one
// Without a row, or without one after it, the result is 0 to 0, which Init reads as complete.
template <class Row>
Span SpanOf(const Ref<Row>& row) {
  auto next = row ? DataManagerExtension::NextLevelScript(*row) : nullptr;
  return next ? Span{row->Exp, next->Exp} : Span();
}
Span LevelAt(ItemEquipGroupType group, std::int64_t exp) {
  if (group == ItemEquipGroupType::Accessory) return SpanOf(DataManager::GetEquipSlotAccessoryLevelScript(exp));
  if (group == ItemEquipGroupType::IngnitionWeapon) return SpanOf(DataManager::GetEquipSlotIgnitionLevelScript(exp));
  return {};
}

}  // namespace

void EquipSlotEnhanceInfoUI::Init(const ItemData& item, Defines::ItemEquipType slot, std::int64_t currentExp,
                                  std::int64_t nextExp) {
  levelText->SetText(DataManagerExtension::GetLevel(item), DataManager::GetEquipMaxLevel());
  stats_.Clear();
  for (auto& line : DataManager::GetItemBaseStat(item)) if (line.value) stats_.Add().Init(line.stat, line.value);

  auto [from, to] = LevelAt(ExtendedHelper::GetItemEquipGroupType(slot), nextExp);
  // Zero also for groups that LevelAt doesn't know. The lambda below divides by it, so it may be
  // called just where span is above 0.
  auto span = to - from;
  // The bar moves by whole percents.
  auto share = [&](std::int64_t exp) { return float(std::max<std::int64_t>(exp - from, 0) * 100 / span) * 0.01f; };
  maxLevelExp->SetActive(span <= 0);
  // For a level from 100 to 300, with 80 now and 150 to come, this bar is 0 because 80 lies below
  // the level, the next one is 50 * 100 / 200 = 25 percent, and the text gets 50 and 200.
  curExpBar->fillAmount = span > 0 ? share(currentExp) : 1;
  nextExpBar->fillAmount = span > 0 ? share(nextExp) : 0;
  expText->SetText(span > 0 ? nextExp - from : 0, std::max<std::int64_t>(span, 0));
}

static const Registered<EquipSlotEnhanceInfoUI> registered("EquipSlotEnhanceInfoUI");
