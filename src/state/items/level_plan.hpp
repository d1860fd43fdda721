#pragma once
// Several steps of growth taken at once: how many of them the player can pay for, and what they cost
// together.
//
//   LevelPlan plan;
//   for (auto& row : rows) plan.Add({{{row->materialType, row->materialCount}}, row->gold});
//   count.Offer(1, [&] { return plan.Payable(); }, [&](int steps) { cost.Show(plan.Cost(steps)); });
#include "client.hpp"

struct ItemPrice {
  std::int64_t itemType, count;
  bool operator==(const ItemPrice&) const = default;
};
struct StepCost {
  std::vector<ItemPrice> materials;
  std::int64_t gold = 0;
  bool operator==(const StepCost&) const = default;
  void Add(const StepCost& more);      // each item stays one price, in the order in which they came
  std::vector<ItemPrice> All() const;  // with the gold
  bool IsPayable() const;              // by the player
  int PayableTimes(int most) const;    // in a row
};

class LevelPlan {
 public:
  using Held = std::function<std::int64_t(std::int64_t itemType)>;

  void Add(StepCost step, bool open = true) {  // no step can be taken before one that isn't open
    if (open && open_ == Steps()) ++open_;
    steps_.push_back(std::move(step));
  }
  int Steps() const { return int(steps_.size()); }
  StepCost Cost(int steps) const;  // of the first ones; of all when there are fewer
  int Payable() const;             // by the player
  int Payable(const Held& held) const;

 private:
  std::vector<StepCost> steps_;
  int open_ = 0;  // the first ones
};
