#pragma once
// Units of which a whole class is chosen at once: its cells are marked and stand first.
//
//   units->SetItemList(list), units->SetDarkUnit(those that can't be chosen);
//   units->selectUnit.Changed().Subscribe(this, [this](int unitID) { ... });
#include "engine/ui/controls.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/awaken_marks.hpp"

class ClassEquipUnitScrollViewItem final : public BaseScrollViewItem<Ref<UnitData>> {
 public:
  Link<Image> image{this, "image"}, elementIcon{this, "elementIcon"}, regionIcon{this, "regionIcon"};
  Link<ZWTMPro> levelTxt{this, "levelTxt"};
  Link<Node> selectObj{this, "selectObj"};
  Links<Node> selectInvisibleList{this, "selectInvisibleList", Optional};  // hidden while it is selected
  Setting<Vec2> selectSize{this, "selectSize"};              // what it grows to then; zero: it doesn't
  Link<Image> transcendObj{this, "transcendObj"};            // copied for each awakening

  Ref<UnitData> info;
  Defines::EUNIT_CLASS_TYPE classType{};
  bool bDark = false;                                        // can't be chosen
  void Init(const Ref<UnitData>& unit, int index) override;
  void Mark(bool selected);
  void SetDark(bool dark);

 private:
  void Awake() override;
  AwakenMarks marks_{transcendObj};
  Vec2 originSize_;
};

class ClassEquipUnitScrollView final : public BaseScrollView<ClassEquipUnitScrollViewItem, Ref<UnitData>> {
 public:
  Value<int> selectUnit = -1;
  void SetDarkUnit(const std::vector<int>& units);

 private:
  void Start() override;
  void InitFirstItem(ClassEquipUnitScrollViewItem& item) override;
  void Choose(int unitID);
};
