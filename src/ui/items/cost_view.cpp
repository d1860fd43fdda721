#include "ui/items/cost_view.hpp"

#include "model/rules/numbers.hpp"
#include "state/items/items.hpp"

bool CostView::Show(std::vector<Price> materials, std::int64_t gold) {
  bool enough = true;
  materials_.Clear();
  for (auto [item, count] : materials) {
    if (item < 1 || count < 1) continue;
    auto held = ZKUserInfo::GetResourceValue(item);
    enough &= held >= count;
    materials_.Add().Init(item, count, std::min(held, count));
  }
  if (notEnoughNotice) notEnoughNotice->SetActive(!enough);
  requireGold->Init(Gold, gold);
  auto held = ZKUserInfo::GetResourceValue(Gold);
  if (ownGold) ownGold->SetText(Extension::ValueToString(held));
  return enough && held >= gold;
}
