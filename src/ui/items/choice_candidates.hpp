#pragma once
// Units or weapons of which the player chooses: those of a banner, or any others by their item numbers.
//
//   candidates->SetItemList(LackedFirst(items));
//   candidates->OnItemClick.Subscribe(this, [this](ChoiceCandidate* item) { candidates->Mark({item->itemType}); });
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

class ChoiceCandidate final : public BaseScrollViewItem<std::int64_t> {
 public:
  Link<Image> image{this, "image"}, rarityCover{this, "rarityCover"};
  Link<ZWTMPro> nameText{this, "nameText"}, awakeText{this, "awakeText"};  // how far the player's own has been awakened
  Link<Node> unitObj{this, "unitObj"};                       // what only a unit has
  Link<Image> elementIcon{this, "elementIcon"}, regionIcon{this, "regionIcon"};
  Link<Node> friendShipAwakeIcon{this, "friendShipAwakeIcon"};  // he has told a story
  Link<Node> selectObj{this, "selectObj"};
  std::int64_t itemType = 0;
  void Init(const std::int64_t& item, int index) override;

 private:
  void ShowUnit(const UnitInfoScript& unit);
};

// Those that he lacks, then his own, the least awakened ones first
std::vector<std::int64_t> LackedFirst(std::vector<std::int64_t> items);

class ChoiceCandidates final : public BaseScrollView<ChoiceCandidate, std::int64_t> {
 public:
  void Show(int gachaType);                                  // what this banner offers
  void Mark(const std::vector<std::int64_t>& chosen);
  Task<> GiveWay(Handle<Node> panel);                        // the list fades, and the panel beside it takes its place
  void ComeBack();

 private:
  void InitFirstItem(ChoiceCandidate& item) override;
  CancelSource leaving_;
};
