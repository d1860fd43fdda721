/*
 * Checks helpers that work on collections, on scene objects and on purchase limits. The first
 * three tests build their own input and need no player, while the last one runs on PlayerTest
 * because the limits are worked out from the global ZKUserInfo::my. The sequence tests depend on
 * lazy evaluation: counters in the lambdas show when a condition or a maker is called, and Walked
 * is what sets them going.
 */
#include "../../state/make.hpp"
#include "../../state/recorders.hpp"
#include "model/rules/sequences.hpp"
#include "state/shop/shop.hpp"
#include "ui/extension/purchase_limits.hpp"
#include "ui/extension/scene_objects.hpp"

using namespace Extension;

namespace {

using Numbers = std::vector<int>;
// One call is one full walk, so the counters in the tests below can be read as calls per walk. The
// const reference also demands that a sequence can be walked while const.
Numbers Walked(const auto& sequence) {
  Numbers items;
  for (auto&& item : sequence) items.push_back(item);
  return items;
}

}  // namespace

TEST(Collections, ShuffleKeepsAllItems) {
  // The fixed seed makes the order repeatable. Without it a correct shuffle could now and then
  // return the original order and fail the EXPECT_NE.
  Random::Seed(5);
  Numbers items{1, 2, 3, 4, 5, 6, 7, 8}, sorted = items;
  Shuffle(items);
  EXPECT_NE(items, sorted);
  EXPECT_TRUE(std::ranges::is_permutation(items, sorted));
  // Seeding twice with the same number gives the same first draw, so the draw after Shuffle(one)
  // shows whether the generator was moved on.
  Random::Seed(5);
  auto first = Random::Next();
  Random::Seed(5);
  Numbers one{1};
  Shuffle(one);
  EXPECT_EQ(Random::Next(), first);  // nothing was drawn
}

TEST(Collections, SequencesAreWorkedOutInEachWalk) {
  Numbers source{1, 2};
  int asked = 0, made = 0;
  auto yes = [&] { return ++asked, true; };
  auto make = [&] { return ++made + 100; };
  auto sequence = AppendIf(
      PrependIf(source, yes, Numbers{8, 9}), [&] { return ++asked, false; }, make);
  EXPECT_EQ(asked, 0);
  EXPECT_EQ(Walked(sequence), (Numbers{8, 9, 1, 2}));
  EXPECT_EQ(Walked(sequence), (Numbers{8, 9, 1, 2}));
  // Two walks with two conditions make four calls. The second condition says no, so make is left
  // uncalled and made stays 0.
  EXPECT_EQ(asked, 4);
  EXPECT_EQ(made, 0);
  EXPECT_EQ(Walked(PrependWith(AppendWith(source, make), 7)), (Numbers{7, 1, 2, 101}));
  // A condition may also take the source itself, here to look at its size.
  EXPECT_EQ(Walked(PrependIf(
                source, [](const Numbers& all) { return all.size() == 2; }, 0)),
            (Numbers{0, 1, 2}));

  Numbers seen;
  auto failing = Examine(source, [&](int item) {
    seen.push_back(item);
    if (item == 2) throw std::runtime_error("no");
  });
  EXPECT_THROW(Walked(AppendIf(failing, yes, make)), std::runtime_error);
  EXPECT_EQ(seen, source);
  EXPECT_EQ(asked, 4);  // the failure came before the condition's turn

  // The cast has to drop both the record of another type and the null, as the loop dereferences
  // what it gets.
  List<Ref<Record>> records{New<ItemData>(), New<UnitData>(), nullptr, New<ItemData>()};
  int items = 0;
  for (auto item : FilterCast<ItemData>(records)) items += item->ItemType == 0;
  EXPECT_EQ(items, 2);
}

TEST(SceneObjects, AreFoundByNameAndType) {
  auto& root = Scene::Active().AddRoot("root");
  auto& box = root.AddChild("box");
  auto& inner = box.AddChild("go");
  auto& button = inner.Add<Button>();
  EXPECT_EQ(FindChild<Button>(&root, "go", true), &button);
  EXPECT_EQ(FindChild<Button>(&root, "go"), nullptr);  // no grandchildren
  // Without a name the type alone decides, and the button's node is a direct child of box.
  EXPECT_EQ(FindChild<Button>(&box), &button);
  EXPECT_EQ(FindChild(&root, "", true), &root);
  // Turning off box hides the button below it from the search, although inner itself was not
  // turned off and is still valid.
  box.SetActive(false);
  EXPECT_EQ(FindChild<Button>(&root, "go", true), nullptr);
  EXPECT_TRUE(IsValid(&inner));

  std::vector<Button*> copies;
  Handle<Button> origin = &button;
  EXPECT_EQ(AddGameObject(copies, origin, &root)->node().Parent(), &root);
  // This destroys the button along with its node. The handle then refers to nothing, so
  // AddGameObject returns null and leaves the one earlier copy in the list.
  inner.DestroyNow();
  EXPECT_EQ(AddGameObject(copies, origin), nullptr);
  EXPECT_EQ(copies.size(), 1u);
}

struct Extensions : PlayerTest {};

TEST_F(Extensions, GoodsCanBeBoughtUpToTheirLimit) {
  using namespace Defines;
  auto& shop = *ZKUserInfo::my.shopData;
  // Counted against the limit are 5 - 2 = 3 purchases: a daily limit of 3 is used up, one of 4 is
  // still open.
  shop.dicUserPurchaseInfo[1] =
      Make<UserPurchaseInfo>([](auto& info) { info.ShopUID = 1, info.buyCount = 5, info.initCount = 2; });
  // For day reward packages this state decides and not the limit: goods 7 are closed despite a
  // limit of 9, goods 8 have no entry and are open with 0.
  shop.shopDayRewardData = {Make<ShopDayRewardPackageData>(
      [](auto& data) { data.goodsID = 7, data.shopDayRewardState = ShopDayRewardState::Progress; })};
  struct {
    BuyInitType reset;
    RelayPackageType relay;
    int goods;
    std::int64_t limit;
    bool open;
  } cases[] = {{BuyInitType::Daily, RelayPackageType::Not, 1, 3, false},
               {BuyInitType::Daily, RelayPackageType::Not, 1, 4, true},
               {BuyInitType::Normal, RelayPackageType::Not, 1, 0, true},
               {BuyInitType::Normal, RelayPackageType::Package, 1, 3, false},
               {BuyInitType::ShopDayRewardPackage, RelayPackageType::Not, 7, 9, false},
               {BuyInitType::ShopDayRewardPackage, RelayPackageType::Not, 8, 0, true}};
  for (auto& c : cases) {
    auto goods = Make<ShopInfo>([&](auto& info) {
      info.ShopUID = 1, info.goodsID = c.goods, info.buyInitType = c.reset, info.relayPackageType = c.relay,
      info.buyCount = c.limit;
    });
    EXPECT_EQ(shop.IsGoodsRemainBuyCount(*goods), c.open) << c.goods << " " << c.limit;
  }

  auto slot = Make<LimitedShopItemInfoScript>(
      [](auto& row) { row.slotGroup = 8, row.userItemCount = 3, row.buyItemCount = 10; });
  EXPECT_FALSE(ExtendedHelper::IsRandomShopRemainUserPurchasedCount(*slot));
  // The counters carry the slot group in their names. For group 8 the player has 3 - 2 = 1 left
  // and the server 10 - 4 = 6; group 9 below gives 0, not the row's full 10.
  ZKUserInfo::my.limitedRandomShopInfo =
      Make<LimitedRandomShopInfo>([](auto& info) { info.userBuyCount8 = 2, info.buyCount8 = 4; });
  EXPECT_EQ(ExtendedHelper::GetRandomShopRemainUserPurchasedCount(*slot), 1);
  EXPECT_EQ(ExtendedHelper::GetRandomShopRemainServerPurchasedCount(*slot), 6);
  slot->slotGroup = 9;
  EXPECT_EQ(ExtendedHelper::GetRandomShopRemainServerPurchasedCount(*slot), 0);
}
