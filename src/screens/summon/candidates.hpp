#pragma once
// The units or weapons of which a banner lets the player choose. Those that he lacks come first.
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

class ChoiceCandidate final : public BaseScrollViewItem<std::int64_t> {
 public:
  Link<Image> image{this, "image"}, rarityCover{this, "rarityCover"};
  Link<ZWTMPro> nameText{this, "nameText"}, awakeText{this, "awakeText"};  // how far the player's own has been awakened
  Link<Node> selectObj{this, "selectObj"};
  std::int64_t itemType = 0;
  void Init(const std::int64_t& item, int index) override;
};

class ChoiceCandidates final : public BaseScrollView<ChoiceCandidate, std::int64_t> {
 public:
  void Show(int gachaType);
  void Mark(const std::vector<std::int64_t>& chosen);

 private:
  void InitFirstItem(ChoiceCandidate& item) override;
};
