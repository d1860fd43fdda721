/*
 * Adds up the costs of growth steps and compares them with what is held. StepCost::Add merges
 * prices, and LevelPlan builds its running total with it. Payment by the player is checked through
 * ZKUserInfo::GetResourceValue, while a caller's own Held function can replace it in Payable.
 */
#include "state/items/level_plan.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/items/items.hpp"

static constexpr std::int64_t Gold = Extension::ToID(Defines::ItemCoinType::Gold);

void StepCost::Add(const StepCost& more) {
  gold += more.gold;
  for (auto& price : more.materials) {
    // Unused material columns of a table row arrive as zeros and are dropped here.
    if (price.itemType < 1 || price.count < 1) continue;
    auto known = std::ranges::find(materials, price.itemType, &ItemPrice::itemType);
    if (known == materials.end()) materials.push_back(price);
    else known->count += price.count;
  }
}
std::vector<ItemPrice> StepCost::All() const {
  auto all = materials;
  if (gold) all.push_back({Gold, gold});
  return all;
}
static bool Covers(const LevelPlan::Held& held, const StepCost& cost) {
  return held(Gold) >= cost.gold &&
         std::ranges::all_of(cost.materials, [&](auto& price) { return held(price.itemType) >= price.count; });
}
bool StepCost::IsPayable() const { return Covers(&ZKUserInfo::GetResourceValue, *this); }
// With most at 10, a price of 20 and 50 held, the result is 2. The scarcest item decides, and a
// cost without prices gives most.
int StepCost::PayableTimes(int most) const {
  std::int64_t times = most;
  for (auto& price : All())
    if (price.count > 0) times = std::min(times, ZKUserInfo::GetResourceValue(price.itemType) / price.count);
  return int(std::max<std::int64_t>(times, 0));
}

StepCost LevelPlan::Cost(int steps) const {
  StepCost sum;
  for (int i = 0; i < std::min(steps, Steps()); ++i) sum.Add(steps_[std::size_t(i)]);
  return sum;
}
int LevelPlan::Payable() const { return Payable(&ZKUserInfo::GetResourceValue); }
int LevelPlan::Payable(const Held& held) const {
  // Steps draw on the same stock, so the total is compared, not each step: with 100 gold and steps
  // of 60 and 50, the total of 110 fails and the result is 1.
  StepCost sum;
  for (int step = 0; step < open_; ++step) {
    sum.Add(steps_[std::size_t(step)]);
    if (!Covers(held, sum)) return step;
  }
  return open_;
}
