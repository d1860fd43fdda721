/*
 * Checks the list widgets: how they reuse items when data changes, how they spread the making or
 * showing of items over frames, and how a recycling list covers long data with few rows. Small
 * item types record what the base classes hand them. MakeView and MakeList build the scene around
 * a list, and Loop moves time on, as delayed lists do their work in later frames. The last two
 * tests cover a folding item and a button's effect.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "bare.hpp"
#include "client.hpp"
#include "engine/ui/widgets.hpp"
#include "ui/lists/base_delay_ui.hpp"
#include "ui/lists/base_dict_scroll_view.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/folding_list.hpp"

namespace {

struct Cell : BaseScrollViewItem<int> {
  void Init(const int& info, int) override { value = info; }
  int value = 0;
};
// Counts the items that are newly made. Items taken from the hidden ones don't pass through here,
// which is how a test tells reuse from creation.
struct Numbers : BaseScrollView<Cell, int> {
  void InitFirstItem(Cell&) override { ++made; }
  int made = 0;
};
// Keeps first use and later updates apart: inits grows in Init alone, so it shows whether a key
// kept its item or had it set up again.
struct Amount : BaseDictScrollViewItem<int> {
  void Init(const int& info) override { data = info; ++inits; }
  void UpdateData() override {}
  void UpdateData(const int& info) override { data = info; }
  int inits = 0;
};
struct Amounts : BaseDictScrollView<std::string, Amount, int> {};
struct Row : Component { int index = -1; };
struct Rows : BaseRecycleAbleScrollView<Row, int> {
  void SetItem(Row& row, int index) override { row.index = itemDataList[std::size_t(index)]; }
};
const Registered<Cell> cell("Cell");
const Registered<Amount> amount("Amount");
const Registered<Row> row("Row");

template <class View>
View& MakeView(Vec2 size) {
  auto& canvas = Scene::Active().AddRoot("canvas");
  canvas.Add<Canvas>();
  auto& node = canvas.AddChild("view");
  auto& view = node.Add<View>();
  // The view may have brought its own RectTransform, so this takes the existing one if there is
  // one.
  node.GetOrAdd<RectTransform>().SetSize(size);
  view.content.Set(&node.AddChild("content").Add<RectTransform>());
  return view;
}
template <class List, class Item>
List& MakeList() {
  auto& view = MakeView<ScrollView>({300, 200});
  auto& original = view.node().AddChild("origin").Add<Item>();
  auto& list = view.node().Add<List>();
  // The list types spell this member differently, and the check picks the name that the given type
  // has.
  if constexpr (requires { list.Origin; }) list.Origin.Set(&original);
  else list.origin.Set(&original);
  // The original is just a pattern for copies and must not show up as an item.
  original.node().SetActive(false);
  return list;
}
std::vector<int> Shown(const Numbers& list) {
  std::vector<int> values;
  for (auto& item : list.GetItem()) values.push_back(item->value);
  return values;
}
using Ints = std::vector<int>;

}  // namespace

TEST(ScrollList, ItemsKeepTheirValueAndHiddenOnesAreUsedAgain) {
  auto& list = MakeList<Numbers, Cell>();
  Ints replaced;
  list.OnItemListReplace.Subscribe(&list, [&](int count) { replaced.push_back(count); });
  list.SetItemList(Ints{1, 2, 3});
  auto* second = list.GetItem()[1].get();
  // Value 2 keeps its object although the list around it changes, and 3 has to be moved in front
  // of it. The item of 1 is hidden and kept.
  list.SetItemList(Ints{3, 2});
  EXPECT_EQ(list.GetItem()[1].get(), second);
  EXPECT_LT(list.GetItem()[0]->node().SiblingIndex(), second->node().SiblingIndex());
  list.SetItemList(Ints{4, 2, 5});
  EXPECT_EQ(Shown(list), (Ints{4, 2, 5}));
  EXPECT_EQ(list.made, 4);  // the hidden 1, then a new one: 3 goes only after all were placed
  // The unknown 9 is ignored. The deletion is reported too, as the 2 before the final 0 in
  // replaced.
  list.DeleteItem(Ints{2, 9});
  EXPECT_EQ(Shown(list), (Ints{4, 5}));
  list.SetItemList(nullptr);
  EXPECT_EQ(list.GetFirstItem(), nullptr);
  EXPECT_EQ(replaced, (Ints{3, 2, 3, 2, 0}));
}

TEST(ScrollList, ItemsComeOneAFrameOrFadeIn) {
  auto& list = MakeList<Numbers, Cell>();
  list.ImmediateRefresh = false;
  Ints inits, replaced;
  // Frame numbers are recorded instead of values, so the checks below can tell in which frame an
  // item came.
  list.OnItemInit.Subscribe(&list, [&](Cell*) { inits.push_back(int(Clock::Frame())); });
  list.OnItemListReplace.Subscribe(&list, [&](int) { replaced.push_back(int(Clock::Frame())); });
  int now = int(Clock::Frame());
  // No frame passes before the next call, so 7 is dropped without being set up. The report of a
  // replaced list comes after the last item, not with the call.
  list.SetItemList(Ints{7});  // replaced by the next
  list.SetItemList(Ints{1, 2, 3});
  Loop::Frames(8, 0.02);
  EXPECT_EQ(inits, (Ints{now + 1, now + 2, now + 3}));
  EXPECT_EQ(replaced, (Ints{now + 5}));

  list.itemFadeAni = true;
  list.SetItemList(Ints{1, 2});
  // The very short frame makes the items without giving the fade time to move.
  Loop::Frame(0.001);
  auto opacity = [&](int i) { return float(list.GetItem()[std::size_t(i)]->node().Get<CanvasGroup>()->alpha); };
  EXPECT_EQ(opacity(0), 0);
  Loop::Frames(5, 0.02);
  // Later items begin their fade later, so the first is ahead. Skipping brings them all to full
  // opacity at once.
  EXPECT_GT(opacity(0), opacity(1));
  list.SkipRefreshAni();
  EXPECT_EQ(opacity(1), 1);
}

TEST(DictList, KeysKeepTheirItemsAndNewOnesAppearInTurn) {
  auto& list = MakeList<Amounts, Amount>();
  using Map = std::vector<std::pair<std::string, int>>;
  // Reads the active children in their order in the scene, so both hidden items and wrong
  // positions show up in the text.
  auto shown = [&] {
    std::string text;
    auto& content = list.scrollRect->content->node();
    for (std::size_t i = 0; i < content.ChildCount(); ++i)
      if (content.ChildAt(i).ActiveSelf()) text += std::to_string(content.ChildAt(i).Get<Amount>()->data) + " ";
    return text;
  };
  list.UpdateData(Map{{"a", 1}, {"b", 2}});
  // Key b keeps its item and is updated without another Init. The item of a is free and serves c,
  // so the content still has two children.
  list.UpdateData(Map{{"b", 3}, {"c", 4}});
  EXPECT_EQ(shown(), "3 4 ");
  EXPECT_EQ(list.scrollRect->content->node().ChildCount(), 2u);
  EXPECT_EQ(list.scrollRect->content->node().ChildAt(0).Get<Amount>()->inits, 1);
  // From here on an update hides the items first and then reveals them one after another.
  list.immediateRefresh = false;
  list.UpdateData(Map{{"a", 1}, {"b", 2}, {"c", 3}});
  EXPECT_EQ(shown(), "");
  Loop::Frames(6, 0.01);
  EXPECT_EQ(shown(), "1 ");
  Loop::Frames(5, 0.01);
  EXPECT_EQ(shown(), "1 2 3 ");
}

TEST(DictList, AnUpdateThatShowsAllEndsTheReveal) {
  auto& list = MakeList<Amounts, Amount>();
  list.immediateRefresh = false;
  list.initiationAnime = true;
  list.useFade = true;
  std::vector<std::pair<std::string, int>> same{{"a", 1}, {"b", 2}};
  list.UpdateData(same);
  Loop::Frames(6, 0.01);
  // As in the test above, six frames reveal just the first item, so this update with the same keys
  // falls into a running reveal. It has to show the second item directly and stop the old reveal
  // from fading it in later.
  list.UpdateData(same);
  Loop::Frames(6, 0.01);
  auto& second = list.scrollRect->content->node().ChildAt(1);
  EXPECT_TRUE(second.ActiveSelf());
  EXPECT_FALSE(second.Get<CanvasGroup>());  // it didn't fade in once more
}

TEST(RecyclingList, ShowsNewDataAfterAReload) {
  auto& view = MakeView<RecyclingView>({300, 200});
  view.cell.Set(&view.node().AddChild("cell"));
  view.cell->Add<RectTransform>().SetSize({300, 50});
  view.cell->Add<Row>();
  auto& list = view.node().Add<Rows>();
  int reloads = 0;
  list.OnItemListReplace.Subscribe(&list, [&](int) { ++reloads; });
  Ints many(1000);
  // Item i holds 100 + i, so the row at index 1 must show 101.
  std::iota(many.begin(), many.end(), 100);
  list.SetItemList(many);
  Loop::Frames(3, 0.02);
  auto rows = list.node().GetAllInChildren<Row>();
  // Rows of 50 in a view of 200 need about four cells, so fewer than ten must do for 1000 items.
  ASSERT_GT(rows.size(), 3u);
  EXPECT_LT(rows.size(), 10u);
  EXPECT_EQ(rows[1]->index, 101);
  // New data alone leaves the rows as they are; they change with ReloadData.
  list.SetItemList(Ints{5});
  EXPECT_EQ(rows[1]->index, 101);
  list.ReloadData();
  Loop::Frames(2, 0.02);
  // The rows are collected anew, because the earlier pointers may refer to cells that the reload
  // took away.
  EXPECT_EQ(list.node().GetAllInChildren<Row>().size(), 1u);
  EXPECT_EQ(reloads, 2);
  list.SetItemList(Ints{6, 7});
  list.ReloadData();
  // The reload is cut off here and must be completed once the list is active again.
  list.node().SetActive(false);              // before its cells were made
  Loop::Frames(2, 0.02);
  list.node().SetActive(true);
  Loop::Frames(4, 0.02);
  EXPECT_EQ(list.node().GetAllInChildren<Row>().size(), 2u);
}

TEST(Lists, AnItemUnfoldsBelowItsTitle) {
  auto& item = Bare<FriendShipZubScrollViewItem>("FriendShipZubScrollViewItem");
  item.Init({2, 5}, 0);
  EXPECT_FALSE(item.statObj->ActiveSelf());
  item.ToggleOnOff();
  EXPECT_TRUE(item.statObj->ActiveSelf());
  Loop::Frames(3, 0.1);
  // The arrow turns over several frames, while the content appears at once. A half turn may be
  // read as 180 or -180, hence the absolute value.
  EXPECT_NEAR(std::abs(item.arrow->rotation.Euler().z), 180, 0.1);
  item.ToggleOnOff();
  EXPECT_FALSE(item.statObj->ActiveSelf());
}

TEST(GrowthButton, TheResultWaitsForItsEffect) {
  struct Step final : BaseDelayUI { void ActionAfterClickButton() override {} };
  auto& node = Scene::Active().AddRoot("panel");
  auto& step = node.Add<Step>();
  step.delayButton.Set(&node.AddChild("button").Add<Button>());
  step.enchanceEffect.Set(&node.AddChild("lights").Add<Particles>());
  step.enchanceEffect->duration = 0.5f;
  bool told = false;
  // The step and the flag are parameters and not captures: the lambda is gone after this
  // statement, while the coroutine goes on and needs references that stay in its own frame.
  Start([](Step& step, bool& told) -> Task<> {
    co_await step.PlayEffect();
    told = true;
  }(step, told));
  // After 0.4 s the effect of 0.5 s is still running; after 0.7 s it is over and the waiting code
  // has gone on.
  Loop::Frames(4, 0.1);
  EXPECT_FALSE(told);
  Loop::Frames(3, 0.1);
  EXPECT_TRUE(told);
}
