#pragma once
// A list of units to choose one from: unitList->selectUnit.Changed().Subscribe(this, [this](int unitID) { ... });
#include "core/icons.hpp"
#include "engine/ui/controls.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/text/zw_tmpro.hpp"

// The frame around a star that the player could better now, by the unit's rarity.
class UnitListUI_Grade final : public Component {
 public:
  Link<Node> Ancient{this, "Ancient"}, legend{this, "legend"}, hero{this, "hero"};
  void Init(Defines::ItemRarity rarity);
};

class UnitInfoScrollViewItem final : public BaseScrollViewItem<Ref<UnitData>> {
 public:
  Link<Image> image{this, "image"}, elementIcon{this, "elementIcon"}, regionIcon{this, "regionIcon"}, rarityIcon{this, "rarityIcon"};
  Link<ZWTMPro> nameTxt{this, "nameTxt"}, powerTxt{this, "powerTxt"}, levelText{this, "levelText"};
  Link<Image> transcendObj{this, "transcendObj"};                         // copied for each awakening
  Link<Image> gradPossibleObj{this, "gradPossibleObj"};                   // for each that the player's pieces are enough for
  Link<Node> iconRevolutionObj{this, "iconRevolutionObj"};
  Link<Image> friendShipAwakeIcon{this, "friendShipAwakeIcon"};
  Setting<bool> showGradPossibleUI{this, "showGradPossibleUI", true};
  Setting<bool> showFriendShipAwakeSelect{this, "showFriendShipAwakeSelect", false};

  Link<Node> selectObj{this, "selectObj"};
  Links<Node> selectInvisibleList{this, "selectInvisibleList"};           // hidden while it is selected
  Setting<Vec2> selectSize{this, "selectSize"};                           // what it grows to then; zero: it doesn't

  // The bookmark; there is a second button for the selected unit.
  Link<Button> bookmarkButton{this, "bookmarkButton"}, bookmarkButtonFromSelectObj{this, "bookmarkButtonFromSelectObj"};
  Link<Node> bookmarkOnIcon{this, "bookmarkOnIcon"}, bookmarkOffIcon{this, "bookmarkOffIcon"};
  Link<Node> bookmarkOnIconFromSelectObj{this, "bookmarkOnIconFromSelectObj"};
  Link<Node> bookmarkOffIconFromSelectObj{this, "bookmarkOffIconFromSelectObj"};

  Ref<UnitData> info;
  void Init(const Ref<UnitData>& unit, int index) override;
  void SetSelected(bool selected);
  bool GetSelected() const { return isSelect_; }

 private:
  void Awake() override;
  void Start() override;
  void ShowNumbers();
  void ShowStars(const UnitInfoScript& row);
  void ShowPossibleStars();
  void ShowBookmark();
  void ToggleBookmark();

  Copies<Image> stars_{transcendObj}, possibleStars_{gradPossibleObj};
  Vec2 originSize_;
  int index_ = 0;
  bool isSelect_ = false;
};

class UnitInfoScrollView final : public BaseScrollView<UnitInfoScrollViewItem, Ref<UnitData>> {
 public:
  Value<int> selectUnit = -1;  // the id; -1: none

 private:
  void Start() override;
  void InitFirstItem(UnitInfoScrollViewItem& item) override;
  void InitItem(UnitInfoScrollViewItem& item, const Ref<UnitData>& unit, int index) override;
};
