#pragma once
// Owning many ignition weapons of a rarity strengthens the whole account, the more the further they are
// awakened.
#include "engine/ui/scroll.hpp"
#include "state/icons.hpp"
#include "ui/items/collection_info_ui.hpp"

// How many weapons are awakened that far.
class IgnitionCollectProgressItem final : public Component {
 public:
  Link<Image> collectGaugeImage{this, "collectGaugeImage"};
  Link<ZWTMPro> collectAwakeText{this, "collectAwakeText"}, collectCountText{this, "collectCountText"};
  void Init(Defines::ItemRarity rarity, int awake, int all);
};

// What so many weapons bring, a line for each awakening.
class IgnitionCollectionPhaseUI final : public Component {
 public:
  Link<ZWTMPro> countText{this, "countText"},
      lockCountText{this, "lockCountText"};       // of one that was reached, or wasn't
  Link<ZWTMPro> statOrigin{this, "statOrigin"};   // copied for each line
  Links<Image> dicPhaseObj{this, "dicPhaseObj"};  // a mark for each line that was reached, up to four
  using Rows = std::vector<Ref<IgnitionCollectionScript>>;
  void Init(Defines::ItemRarity rarity, int weapons, const Rows& rows);

 private:
  Copies<ZWTMPro> lines_{statOrigin};
};

class IgnitionCollectionUI final : public Component {
 public:
  Link<Node> progressByRarityObj{this, "progressByRarityObj"}, progressAllObj{this, "progressAllObj"};
  Link<ZWTMPro> rarityText{this, "rarityText"}, totalCountText{this, "totalCountText"};
  Link<IgnitionCollectProgressItem> progressOrigin{this, "progressOrigin"};  // copied for each awakening
  Link<ScrollView> rect{this, "rect"};
  Link<IgnitionCollectionPhaseUI> phaseOringItem{this,
                                                 "phaseOringItem"};  // copied for each number of weapons
  Link<CollectionInfoUI> effecUI{this, "effecUI"};                   // what the account has of it

  void Init(Defines::ItemRarity rarity);  // None: all

 private:
  void ShowProgress(Defines::ItemRarity rarity, const List<Ref<IgnitionCollectionScript>>& rows);
  Copies<IgnitionCollectProgressItem> progress_{progressOrigin};
  Copies<IgnitionCollectionPhaseUI> phases_{phaseOringItem};
};
