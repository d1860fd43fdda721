/*
 * Lets the player browse constellations and see the stat totals won from them.
 * ConstellationGroupUI filters a recycled list by number of units, and the list's event carries
 * the same kind of row that Open takes. One cell type serves both as a list entry and as the
 * single opened row, told apart by the flag of its Init. That cell links to the reward list, whose
 * cells are filled from a constellation and one of its rewards. The stat list stands apart and is
 * fed with account stats.
 */
#pragma once
// The constellations as a list, each with the ladder of rewards that the growth of its units opens; and the stats that
// the player has won from all of them.
#include "core/request_guard.hpp"
#include "screens/units/constellation_nodes.hpp"
#include "state/units/constellations.hpp"
#include "ui/items/stat_lines.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/lists/base_scroll_view.hpp"

using ConstellationRow = Ref<ConstellationGroupInfoScript>;
using ConstellationReward = Ref<ConstellationRewardScript>;

class ConstellationRewardScrollViewItem final : public Component {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"}, valueText{this, "valueText"};
  Setting<std::vector<Color>> titleColors{this, "titleColors"};  // to come, to be taken, taken; so are the buttons:
  Link<Button> normalBtn{this, "normalBtn"}, rewardBtn{this, "rewardBtn"}, completeBtn{this, "completeBtn"};
  void Init(const ConstellationRow& constellation, const ConstellationReward& reward);

 private:
  void Start() override;
  void UpdateUI();
  ConstellationRow constellation_;
  ConstellationReward info_;
  // Built from rewardBtn, so it has to stay declared after that link: members are constructed in
  // the order of their declaration.
  RequestGuard asked_{rewardBtn};
};
class ConstellationRewardScrollView final
    : public BaseRecycleAbleScrollView<ConstellationRewardScrollViewItem, ConstellationReward> {
 public:
  void Show(const ConstellationRow& constellation);

 private:
  void Start() override;
  void SetItem(ConstellationRewardScrollViewItem& cell, int index) override;
  Task<> ScrollToClaimable();
  // The items of this list are bare rewards, while a cell's Init also wants the constellation, so
  // it is kept here beside them.
  ConstellationRow constellation_;
};

class ConstellationGroupScrollViewItem final : public Component {
 public:
  Link<ZWTMPro> nameText{this, "nameText"}, descText{this, "descText"};
  Setting<std::vector<Color>> nameTextColors{this, "nameTextColors"};  // closed, open
  Link<Node> normalIconObj{this, "normalIconObj"}, reddotIconObj{this, "reddotIconObj"},
      selectIconObj{this, "selectIconObj"}, selectObj{this, "selectObj"};
  Link<Button> dropDownBtn{this, "dropDownBtn"};
  Link<ConstellationUnitProfileUI> unit1ProfileUI{this, "unit1ProfileUI"}, unit2ProfileUI{this, "unit2ProfileUI"},
      unit3ProfileUI{this, "unit3ProfileUI"}, unit4ProfileUI{this, "unit4ProfileUI"},
      unit5ProfileUI{this, "unit5ProfileUI"};
  Link<ConstellationRewardScrollView> rewardScrollView{this, "rewardScrollView"};
  ConstellationRow info;

  // The list's SetItem leaves the flag out, so its cells are filled as closed ones; a cell that is
  // to stand open needs true passed here.
  void Init(const ConstellationRow& constellation, bool open = false);
  void UpdateUI();

 private:
  void Start() override;
  bool open_ = false;
};

class ConstellationGroupScrollView final
    : public BaseRecycleAbleScrollView<ConstellationGroupScrollViewItem, ConstellationRow> {
 public:
  Event<ConstellationRow> OnSelectItemChanged;               // it is to be opened

 private:
  void CreatePoolItem(ConstellationGroupScrollViewItem& cell) override;
  void SetItem(ConstellationGroupScrollViewItem& cell, int index) override {
    // The index must lie within itemDataList: the subscript does no check, and the cast would turn
    // a negative index into a huge one.
    cell.Init(itemDataList[std::size_t(index)]);
  }
};

class ConstellationGroupUI final : public Component {
 public:
  // By the number of their units: all, then 2 to 5
  Link<Toggle> allToggle{this, "allToggle"}, toggle1{this, "toggle1"}, toggle2{this, "toggle2"},
      toggle3{this, "toggle3"}, toggle4{this, "toggle4"};
  Link<ConstellationGroupScrollView> scrollView{this, "scrollView"};
  Link<ConstellationGroupScrollViewItem> selectItem{this, "selectItem"};  // the open one, in place of the list

  void Show();                                               // all constellations
  void UpdateUI();                                           // a reward was taken

 private:
  void Start() override;
  // Takes the count of units itself, not the number in a toggle's name: toggle1 stands for 2 and
  // toggle4 for 5.
  void FilterBy(int memberCount);
  void Open(const ConstellationRow& constellation);
  void Close();
  int memberCount_ = 0;                                      // 0: any
};

class ConstellationRewardStatScrollViewItem final : public BaseScrollViewItem<Ref<AccountStatData>> {
 public:
  Link<BaseStatDesc> statDesc{this, "statDesc"};
  // The index is left unnamed because the stat type and its total are enough to fill the cell.
  void Init(const Ref<AccountStatData>& stat, int) override { statDesc->Init(stat->statType, stat->totalVal); }
};
// The empty body is enough: the class just fixes the cell and data types, so that the template
// gets a name that other components can link to.
class ConstellationRewardStatScrollView final
    : public BaseScrollView<ConstellationRewardStatScrollViewItem, Ref<AccountStatData>> {};

class ConstellationRewardStatUI final : public Component {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Node> noneObj{this, "noneObj"};
  Link<ConstellationRewardStatScrollView> scrollView{this, "scrollView"};

  void Show();
  void UpdateUI();

 private:
  void Start() override;
};
