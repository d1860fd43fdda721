#pragma once
// What of the market the player wants to see: from which enhancement on, which awakenings, which rarities.
#include "screens/market/trade.hpp"

// Bit 0 lets everything pass; bit n stands for the value n.
struct TradeFilter {
  static constexpr int Levels[] = {0, 2, 4, 6, 8, 10, 13, 16, 20, 24, 28};
  int enhance = 1, awaken = 1, grade = 1;
  bool PassesGrade(std::int64_t itemType) const;
  bool Passes(const TradeItemData& listing) const;
};

// The panel. What is set there counts once it is applied, and stays set when it is closed.
class TradeFilterUI final : public TradeUI {
 public:
  Link<Slider> enhanceSlider{this, "enhanceSlider"};
  Links<ZWTMPro> texts{this, "texts"};               // one for each of the levels
  Link<Button> minusBtn{this, "minusBtn"}, plusBtn{this, "plusBtn"};
  Links<Toggle> awaken{this, "awaken"}, grade{this, "grade"};  // the first of each means all
  Link<Button> resetBtn{this, "resetBtn"}, setupBtn{this, "setupBtn"}, cleanBtn{this, "cleanBtn"};
  Event<const TradeFilter&> applied;

  void Init() override;
  TradeFilter Filter() const;

 private:
  void ResetFilter();
  static void Wire(const Links<Toggle>& choices, Component* owner);
  static int Chosen(const Links<Toggle>& choices);
};
