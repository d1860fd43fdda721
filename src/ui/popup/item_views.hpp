#pragma once
// What item tooltips show of other screens' making. The screens' components derive from these.
#include "core/managers.hpp"

class ItemStatView : public Component {       // the stats of a piece of equipment
 public:
  virtual void Init(const Ref<ItemData>& item, int unitID) = 0;
};
class ItemSourceView : public Component {     // one place where an item comes from
 public:
  virtual void Init(const Ref<ItemDropInfo>& source, bool activeGoButton) = 0;
  std::function<void()> actionContainor;
};
class ForgeOptionView : public Component {
 public:
  virtual void Init(const Ref<TradeItemData>& listing) = 0;
  virtual void Init(const Ref<ItemData>& item) = 0;
  virtual void Init(std::int64_t itemType, std::int64_t itemUID) = 0;
};
class ArtifactOptionView : public Component {
 public:
  virtual void Init(std::int64_t itemType, std::int64_t itemUID) = 0;
};
class ItemCompareView : public Component {    // beside what a unit wears
 public:
  virtual void Init(std::int64_t itemType, const Ref<UnitData>& unit) = 0;
  Event<> ended;
};
class UnitChoiceView : public Component {
 public:
  virtual void SetItemList(const List<Ref<UnitData>>& units) = 0;
  Value<int> selectUnit = -1;
};
