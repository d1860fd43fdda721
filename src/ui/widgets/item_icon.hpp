#pragma once
// The picture of anything that a player can own, by its item number.
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"

class RelicIcon;
class BindUnitIcon;

class ResourceIconUI : public Component {
 public:
  ResourceIconUI();
  Setting<Icons::Scale> scaleType{this, "scaleType", Icons::Scale::Medium};
  Link<Image> imgIcon{this, "imgIcon", Optional};            // the one on the same object when there is none
  Setting<bool> isToolTip{this, "isToolTip", false};         // a tap opens the item's tooltip
  Setting<bool> iconloadActive{this, "iconloadActive", true};  // nothing is seen until the new picture is there
  std::int64_t itemType = 0;

  virtual void Init(std::int64_t item);
  virtual void ClickButton();

  void SetGray() { imgIcon->material = Material::Gray(); }
  void SetAlphaInvisible() { SetAlpha(0); }
  void SetAlphaVisible() { SetAlpha(1); }
  void SetOffRaycastTarget() { imgIcon->touchable = false; }
  static bool CheckBindUnitIcon(std::int64_t item);          // a piece of a unit: the unit's face in a frame

 protected:
  void Awake() override;
  void Start() override;
  virtual Task<> ShowPicture();

 private:
  Task<> UpdateImg(int turn);
  Task<> ShowRelic(int turn);
  Task<> ShowUnitPiece(int turn);
  void SetAlpha(float alpha) { imgIcon->color = imgIcon->color->WithAlpha(alpha); }
  void Hide();

  Handle<RelicIcon> relicIcon_;
  Handle<BindUnitIcon> bindUnitIcon_;
  int toolTipPopupUid_ = -1;
  int turn_ = 0;                                             // of Init: a late picture of an earlier item is dropped
  bool isUpdate_ = false;
};

// In the rows of recycling lists; units can be shown by their portrait.
class ResourceRecycleIconUI final : public ResourceIconUI {
 public:
  using ResourceIconUI::Init;
  void Init(std::int64_t item, bool asProfile) { profile_ = asProfile; Init(item); }

 private:
  Task<> ShowPicture() override;
  bool profile_ = false;
};

// A relic: its grade, its picture and the pattern of its set.
class RelicIcon final : public Component {
 public:
  Link<Image> relicSlotback{this, "relicSlotback"}, relicSlotIcon{this, "relicSlotIcon"},
      relicPatternIcon{this, "relicPatternIcon"};
  // Of a fusion that kept it, and that bettered it.
  Link<Node> goodEffect{this, "goodEffect"}, grateEffect{this, "grateEffect"};
  void Init(std::int64_t item, bool slotback, Define::AgitRelicResult fusionResult);

 private:
  void Start() override;
  std::int64_t relicitemType_ = -1;
};

// A piece that is bound to a unit: the unit's icon in a frame.
class BindUnitIcon final : public Component {
 public:
  Link<Image> iconImg{this, "iconImg"}, backImg{this, "backImg"};
  Task<> InitIcon(std::int64_t item, Icons::Scale scale);
};
