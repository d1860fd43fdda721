#pragma once
// An item as a card: frame, picture, growth, amount, and marks for what is special about it. Templates leave out the
// marks that they don't want to show.
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/awaken_marks.hpp"
#include "ui/widgets/item_icon.hpp"

class EquipItemUI : public Component {
 public:
  EquipItemUI();
  Link<Image> rarityImage{this, "rarityImage"}, iconImage{this, "iconImage"};
  Link<Node> enhanceObj{this, "enhanceObj"};
  Link<ZWTMPro> enhanceText{this, "enhanceText"};
  Link<Image> transcendObj{this, "transcendObj", Optional};  // copied for each awakening
  Link<ZWTMPro> itemCount{this, "itemCount", Optional};
  Link<Node> acceImageObj{this, "acceImageObj", Optional};   // the set of an accessory
  Link<Image> acceImage{this, "acceImage", Optional};
  Link<Node> eventTimeObj{this, "eventTimeObj", Optional};   // it won't last for ever
  Link<Node> NonBindObj{this, "NonBindObj", Optional};       // it can still be traded
  Link<Node> timeRewardObj{this, "timeRewardObj", Optional};
  Link<ZWTMPro> timeRewardText{this, "timeRewardText", Optional};

  // The grades of random stats
  Link<Image> stat1{this, "stat1", Optional}, stat2{this, "stat2", Optional}, stat3{this, "stat3", Optional};
  Link<Node> equipArtifactObj{this, "equipArtifactObj", Optional};
  Links<Image> artifactStats{this, "artifactStats", Optional};

  // The unit that it strengthens, or that wears the artifact
  Link<Node> unitStatParent{this, "unitStatParent", Optional};
  Link<Node> selectUnitObj{this, "selectUnitObj", Optional};  // or has yet to be chosen
  Link<Image> unitStatImage{this, "unitStatImage", Optional};

  Ref<ItemData> info;                                        // none: an empty cell
  bool hasUnitStat = false;

  virtual void Init(const Ref<ItemData>& item);

 protected:
  void ShowFrame(Defines::ItemRarity rarity);
  template <class T>
  static void Show(const Link<T>& part, bool shown) {
    if constexpr (std::is_same_v<T, Node>) { if (part) part->SetActive(shown); }
    else if (part) part->node().SetActive(shown);
  }

 private:
  Task<> ShowIcon();
  void ShowAmount(const ItemInfoScript& row);
  void ShowMarks(const ItemInfoScript& row);
  void ShowForged(const ItemInfoScript& row);
  void ShowArtifact();
  void ShowUnit(const ItemInfoScript& row);
  void ShowUnitIcon(int unitID);
  static void ShowGrade(const Handle<Image>& mark, bool shown, int grade);

  AwakenMarks marks_{transcendObj, Icons::GradeSize::M};
  std::int64_t pictured_ = 0;                                // the item whose picture it has
};
