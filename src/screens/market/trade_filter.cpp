/*
 * Decides which market things and listings the player gets to see, and runs the panel on which he
 * sets that. The panel turns its slider and toggles into three bit masks, and setupBtn sends them
 * out through applied; resetting or closing alone sends nothing. PassesGrade judges a kind of
 * thing by its table row, and Passes adds the enhancement and awakening of one listing.
 */
#include "screens/market/trade_filter.hpp"

#include "state/items/item_catalogue.hpp"

using Defines::TradeItemCategory;

// Bit 0 lets any value pass. Without it 0 fails, since bit 0 stands for no value, and the bound of
// 32 keeps the shift within an int.
static bool Holds(int flag, int value) { return flag & 1 || (value >= 1 && value < 32 && flag >> value & 1); }

bool TradeFilter::PassesGrade(std::int64_t itemType) const {
  auto row = DataManager::GetItemInfoScriptData(itemType);
  return row && row->tradeItemCategory != TradeItemCategory::NotTrade &&
         (grade & 1 || (int(row->rarity) <= 5 && Holds(grade, int(row->rarity))));
}
bool TradeFilter::Passes(const TradeItemData& listing) const {
  auto row = DataManager::GetItemInfoScriptData(listing.itemType);
  if (!PassesGrade(listing.itemType)) return false;
  // PassesGrade has already turned down a missing row, so row can be read here. What comes after
  // Ring is judged by its grade alone.
  if (row->tradeItemCategory > TradeItemCategory::Ring) return true;
  // The lowest level whose bit is set is the least enhancement: with 1 << 13 a listing at 12 fails
  // and one at 20 passes. Level 0 is skipped, as its bit means all.
  auto least = std::ranges::find_if(Levels, [this](int level) { return level && enhance >> level & 1; });
  bool strong = enhance & 1 || (least != std::end(Levels) && listing.enhance >= *least);
  return strong && (awaken & 1 || (listing.awake <= 6 && Holds(awaken, listing.awake)));
}

// The panel -------------------------------------------------------------------------------------

void TradeFilterUI::Init() {
  constexpr double Window = 0.3;
  enhanceSlider->wholeNumbers = true;
  enhanceSlider->maxValue = float(std::size(TradeFilter::Levels) - 1);
  for (std::size_t i = 0; i < texts.size(); ++i) texts[i]->SetText(TradeFilter::Levels[i]);
  enhanceSlider->value.Watch(this, [this](float place) {
    for (std::size_t i = 0; i < texts.size(); ++i) texts[i]->SetColor({1, 1, 1, float(i) <= place ? 1 : 0.5f});
  });
  minusBtn->clicked.SubscribeFirst(0.1, this, [this] { enhanceSlider->value.Set(enhanceSlider->value - 1); });
  plusBtn->clicked.SubscribeFirst(0.1, this, [this] { enhanceSlider->value.Set(enhanceSlider->value + 1); });
  Wire(awaken, this);
  Wire(grade, this);
  resetBtn->clicked.SubscribeFirst(Window, this, [this] { ResetFilter(); });
  cleanBtn->clicked.SubscribeFirst(Window, this, [this] { Close(); });
  setupBtn->clicked.SubscribeFirst(Window, this, [this] {
    applied.Fire(Filter());
    Close();
  });
  ResetFilter();
}

// "All" and the others exclude each other, and one of them is always on.
void TradeFilterUI::Wire(const Links<Toggle>& choices, Component* owner) {
  for (std::size_t i = 0; i < choices.size(); ++i)
    choices[i]->clicked.Subscribe(owner, [&choices, i] {
      if (i == 0 && choices[0]->isOn)
        for (std::size_t other = 1; other < choices.size(); ++other) choices[other]->isOn.Set(false);
      // Also reached when the last of the others, or "all" itself, is switched off: nothing is on
      // then, so "all" comes back.
      bool any = std::any_of(choices.begin() + 1, choices.end(), [](auto& one) { return one->isOn.Get(); });
      choices[0]->isOn.Set(!any);
    });
}
int TradeFilterUI::Chosen(const Links<Toggle>& choices) {
  int flag = 0;
  for (std::size_t i = 0; i < choices.size(); ++i) flag |= int(choices[i]->isOn) << i;
  return flag;
}
TradeFilter TradeFilterUI::Filter() const {
  // Place 6 holds level 13 and so gives 1 << 13.
  return {1 << TradeFilter::Levels[std::size_t(enhanceSlider->value.Get())], Chosen(awaken), Chosen(grade)};
}
void TradeFilterUI::ResetFilter() {
  enhanceSlider->value.Set(0);
  for (auto* choices : {&awaken, &grade})
    for (auto& choice : *choices) choice->isOn.Set(choice == (*choices)[0]);
}

static const Registered<TradeFilterUI> registered("TradeFilterUI");
