#pragma once
// Now and then a run through waves stops, and the player takes one of a few boxes: strength for his party, trouble for
// his enemies, or time. Row is the table's: region floors and the summer event have one each.
#include "battle/mode_faces.hpp"

// Up to three of the five groups that a box can come from, by weight
std::vector<int> DrawBoxGroups(const std::array<int, 5>& weights);
std::size_t DrawBox(const std::vector<int>& weights);        // weights.size(): none

using BoxKind = Defines::ERANDOM_BOX_EFFECT_TYPE;
struct BoxEffect { BoxKind kind{}; int type = 0, value = 0, duration = 0; };
// Applies what a box does to the sides. What it does to the time left is up to the rules.
void ApplyBox(const BoxEffect& box, const DungeonPlayerInfo& own, const DungeonPlayerInfo& enemies);

template <class Row>
class BoxOffer : public IBoxOffer<Row> {
 public:
  using Boxes = List<Ref<Row>>;
  static constexpr float SecondsToChoose = 10;

  const Boxes& GetRandomBox() const override { return offer_; }
  const Boxes& GetRandomBoxHistory() const override { return taken_; }
  void SelectBuff(int box) override { chosen_ = box; }
  float RemainBuffTimer() const override { return std::max(0.f, SecondsToChoose - waited_); }

 protected:
  bool OfferBoxes(Boxes boxes) {             // false: there are none, and nothing stops for them
    offer_ = std::move(boxes);
    chosen_.reset();
    waited_ = 0;
    return !offer_.empty();
  }
  // A step of the pause. Who doesn't choose in time gets the first one.
  bool WaitForChoice(float delta) {
    waited_ += delta;
    if (!chosen_ && waited_ < SecondsToChoose) return false;
    auto index = std::size_t(chosen_.value_or(0));
    if (index < offer_.size()) Take(offer_[index]);
    return true;
  }
  virtual void Apply(const BoxEffect& box) = 0;
  void Take(const Ref<Row>& box, bool works = true) {
    taken_.push_back(box);
    if (works) Apply({box->EffectType, box->ArgType, box->ArgValue, box->Duration});
  }

  // A box for each group that was drawn
  template <class Groups>
  static Boxes Draw(const Table<Row>& boxes, const Groups& row) {
    const std::array<int, 5> groups{row.BuffGroup1, row.BuffGroup2, row.BuffGroup3, row.BuffGroup4, row.BuffGroup5};
    Boxes drawn = Boxes::Empty();
    for (int slot : DrawBoxGroups({row.Frequency1, row.Frequency2, row.Frequency3, row.Frequency4, row.Frequency5})) {
      auto rows = boxes.All(&Row::BuffGroup, groups[std::size_t(slot)]);
      std::vector<int> weights;
      for (auto& box : rows) weights.push_back(box->Frequency);
      if (auto at = DrawBox(weights); at < rows.size()) drawn.push_back(rows[at]);
    }
    return drawn;
  }

 private:
  Boxes offer_ = Boxes::Empty(), taken_ = Boxes::Empty();
  std::optional<int> chosen_;
  float waited_ = 0;
};
