#pragma once
// The column in which a market's kinds of things are chosen.
#include "engine/ui/controls.hpp"
#include "ui/lists/copies.hpp"

// A group, and below it its categories, which unfold while it is chosen
class TradeGroupCategory final : public Component {
 public:
  Link<Toggle> mainToggle{this, "mainToggle"}, subToggle{this, "subToggle"};
  Link<Node> subCategory{this, "subCategory"};

  // Offers the categories of a group. The choice of the whole group is told as NotTrade.
  void Init(Defines::TradeItemGroup group, int name, std::function<void(Defines::TradeItemCategory)> chosen);
  void Show(bool unfolded);
  void Off();

 private:
  Copies<Toggle> categories_{subToggle};
};

class TradeCategories final : public Component {
 public:
  Link<ToggleGroup> column{this, "column"};          // all toggles of all groups
  Link<TradeGroupCategory> categoryOrigin{this, "categoryOrigin"};
  Event<> OnChosen;

  void Init(int first);                              // the name of the first group, to which no kind belongs
  void Choose(Defines::TradeItemGroup group);
  void Clear();
  std::optional<Defines::TradeItemGroup> Group() const { return group_; }
  Defines::TradeItemCategory Category() const { return category_; }  // NotTrade: all of the group

 private:
  void Take(Defines::TradeItemGroup group, Defines::TradeItemCategory category);
  TradeGroupCategory& Entry(Defines::TradeItemGroup group) const { return *groups_[std::size_t(group)]; }

  std::vector<Handle<TradeGroupCategory>> groups_;
  std::optional<Defines::TradeItemGroup> group_;
  Defines::TradeItemCategory category_{};
};
