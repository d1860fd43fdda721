#pragma once
// The stats that something gives to the whole account, a line each.
#include "ui/items/stat_lines.hpp"

class CollectionInfoUI final : public Component {
 public:
  Link<BaseStatDesc> originItem{this, "originItem"};         // copied for each stat
  Link<Node> noneObj{this, "noneObj", Optional};

  using Stat = std::pair<Defines::EStatType, std::int64_t>;
  void Show(const std::vector<Stat>& stats);                 // those of type NONE are left out
  void UpdateUI(Defines::AccountStatType source, bool sort = false);           // by their kind, or as they were gained
  void UpdateUI(Defines::AccountStatType source, Defines::GodInventoryCategory group);
  Task<> Enter();                                            // line by line
  bool IsEmpty() const { return lines_.size() == 0; }

 private:
  Copies<BaseStatDesc> lines_{originItem};
};
