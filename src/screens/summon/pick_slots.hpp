#pragma once
// The places for what the player picks on a banner, filled or empty.
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"
#include "ui/lists/base_scroll_view.hpp"

class EventMultiPreviewScrollViewItem final : public BaseScrollViewItem<std::int64_t> {
 public:
  Link<Image> image{this, "image"};
  Link<Image> regionTypeIcon{this, "regionTypeIcon"};        // of the unit, or whom the weapon serves
  Link<Node> coverImage{this, "coverImage"}, selectObj{this, "selectObj"};
  std::int64_t itemType = 0;                                 // 0: empty
  void Init(const std::int64_t& item, int index) override;
};

class EventMultiPreviewScrollView final : public BaseScrollView<EventMultiPreviewScrollViewItem, std::int64_t> {
 public:
  void SetPreviewItemList(std::vector<std::int64_t> items);  // and empty places for those that are missing
  void Select(EventMultiPreviewScrollViewItem* chosen);

 private:
  void InitFirstItem(EventMultiPreviewScrollViewItem& item) override;
};

std::vector<std::int64_t> GetPicks(const GachaInfoScript& banner);  // that the player has saved for it
