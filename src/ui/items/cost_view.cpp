/*
 * Lists a step's materials beside what the player holds of each, shows the gold, and returns
 * whether both suffice.
 */
#include "ui/items/cost_view.hpp"

#include "model/rules/numbers.hpp"
#include "state/items/items.hpp"

bool CostView::Show(std::vector<Price> materials, std::int64_t gold) {
  bool enough = true;
  std::erase_if(materials, [](auto& price) { return price.itemType < 1 || price.count < 1; });
  materials_.Resize(materials.size());
  for (std::size_t i = 0; i < materials.size(); ++i) {
    auto [item, count] = materials[i];
    auto held = ZKUserInfo::GetResourceValue(item);
    enough &= held >= count;
    // The held amount is capped at the need: 12 held of 5 needed is passed on as 5.
    materials_[i].Init(item, count, std::min(held, count));
  }
  if (notEnoughNotice) notEnoughNotice->SetActive(!enough);
  requireGold->Init(Gold, gold);
  auto held = ZKUserInfo::GetResourceValue(Gold);
  if (ownGold) ownGold->SetText(Extension::ValueToString(held));
  return enough && held >= gold;
}
