#pragma once
// How far the player is with one category of the god inventory: its two levels, and what they give to the whole
// account.
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"
#include "ui/items/collection_info_ui.hpp"

class GodInventoryCollectionInfoUI final : public Component {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, groupLevelText{this, "groupLevelText"},
      progressGroupClearCount{this, "progressGroupClearCount"};
  Link<Image> collectionGroupImage{this, "collectionGroupImage"}, groupExpBar{this, "groupExpBar"};
  Link<Button> statInfoBtn{this, "statInfoBtn"}, enhanceBtn{this, "enhanceBtn"};  // enhancing stands beside the list
  Link<Node> levelsObj{this, "levelsObj"};                   // events have none
  // What level and collection give: lists of stats, or the word that they give none
  Link<Node> levelEffectObj{this, "levelEffectObj"}, collectionEffectObj{this, "collectionEffectObj"},
      noneObj{this, "noneObj"};
  Link<CollectionInfoUI> levelStats{this, "levelStats"}, collectionStats{this, "collectionStats"},
      enhanceStats{this, "enhanceStats"}, nextStats{this, "nextStats"};
  Link<ZWTMPro> enhanceGroupLevelText{this, "enhanceGroupLevelText"}, enhanceBtnText{this, "enhanceBtnText"};
  Link<Node> nextObj{this, "nextObj"}, CompleteEffect{this, "CompleteEffect"};  // what comes next; a level was reached

  // Tells of a level that the player has reached since he saw the category last.
  void Show(Defines::GodInventoryCategory category);
  bool IsLowCollectionLevel() const;                         // too low for enhancing

 private:
  struct Levels { int group = 0, enhance = 0; };
  void Start() override;
  void ShowEnhancement();
  void Shine();
  void Celebrate(Levels before);
  Defines::GodInventoryCategory category_ = Defines::GodInventoryCategory::Pocket;
  std::map<Defines::GodInventoryCategory, Levels> seen_;
};
