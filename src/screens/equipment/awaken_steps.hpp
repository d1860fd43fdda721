#pragma once
// The options of a piece of equipment at any awakening: a row of steps, and the stats of the one that is chosen.
#include "ui/items/stat_lines.hpp"
#include "ui/lists/base_scroll_view.hpp"

struct AwakenStep {
  int awake;
  int rarity;
};
class AwakenStatInfoScrollViewItem final : public BaseScrollViewItem<AwakenStep> {
 public:
  Link<Node> awake0Obj{this, "awake0Obj"};                   // in place of stars, before any awakening
  Link<Image> transcendObj{this, "transcendObj"};            // copied for each awakening
  Link<Node> selectObj{this, "selectObj"}, currentObj{this, "currentObj"};  // what the item has now
  Link<Node> nextObj{this, "nextObj"};                       // leads to the next one
  AwakenStep info{};
  void Init(const AwakenStep& step, int index) override;

 private:
  Copies<Image> stars_{transcendObj};
};

class AwakenStatInfoScrollView final : public BaseScrollView<AwakenStatInfoScrollViewItem, AwakenStep> {
 public:
  Value<int> selectAwake;
  void Show(const ItemData& item, const ItemInfoScript& row);

 private:
  void Start() override;
  void Mark();
  void InitFirstItem(AwakenStatInfoScrollViewItem& item) override;
};

class AwakenStatInfoUI final : public Component {
 public:
  Link<Node> ignitionObj{this, "ignitionObj"};               // what an ignition weapon can do from the start
  Link<ZWTMPro> ignitionStatText{this, "ignitionStatText"};
  Link<Node> awakeTitle{this, "awakeTitle"};
  Link<AwakeStatDescUI> awakeOrigin{this, "awakeOrigin"};
  Link<IgnitionAwakeStatDescUI> ignitionAwakeOrigin{this, "ignitionAwakeOrigin"};
  Link<AwakenStatInfoScrollView> scrollview{this, "scrollview"};
  Link<ScrollView> scrollrect{this, "scrollrect"};           // the options
  Link<Button> closeBtn{this, "closeBtn"}, closeBackBtn{this, "closeBackBtn"};

  void Init(const Ref<ItemData>& item);                      // shows itself
  void StayFor(const ItemData& item);                        // hides itself if it was opened for another

 private:
  void Start() override;
  void OnDisable() override { node().SetActive(false); }     // it goes with its panel
  void UpdateUI(int awake);
  Ref<ItemData> item_;
  Copies<AwakeStatDescUI> options_{awakeOrigin};
  Copies<IgnitionAwakeStatDescUI> ignitionOptions_{ignitionAwakeOrigin};
};

// The options at one awakening, and what they become at another; -1: at no other.
void ShowAwakeOptions(Copies<AwakeStatDescUI>& lines, const ItemData& item, int awake, int then = -1);
