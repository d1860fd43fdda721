/*
 * Works out what the shop's buy buttons show and why goods are locked. PurchaseCountOf gives the
 * purchases left and their limit, PriceOf gives a text or an item to pay with, and the templates
 * in the header put both on a button. GetGoodsOpenErrorString turns a lock's reason into a
 * sentence with the player's progress or the goal in it. What has already been bought comes from
 * the shop data through Purchases, so counts and rising prices are as fresh as that data.
 */
#include "ui/extension/goods_price.hpp"

#include "core/collection_counts.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/equipment/ignition.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/purchasing.hpp"
#include "state/shop/shop.hpp"
#include "state/story/story_places.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::GoodsOpenError;

constexpr int FreeLabel = 25938, BuyEarlierFirst = 26278;

namespace DataManager {

static std::int64_t Purchases(const ShopInfo& goods) {
  return ZKUserInfo::my.shopData->CalcCurrentBuyCount(goods.ShopUID);
}

// Purchase count --------------------------------------------------------------------------------

std::optional<PurchaseCount> PurchaseCountOf(const ShopInfo& goods) {
  static const std::map<BuyInitType, int> lines{{BuyInitType::Daily, 26188},
                                                {BuyInitType::Weekly, 26189},
                                                {BuyInitType::Monthly, 26190},
                                                {BuyInitType::Once, 25864},
                                                {BuyInitType::PointPackage, 25864},
                                                {BuyInitType::ShopDayRewardPackage, 28707},
                                                {BuyInitType::WorldRankerArena, 41031},
                                                {BuyInitType::WorldBoss, 45853},
                                                {BuyInitType::DataWorld, 60601}};
  if (goods.buyInitType == BuyInitType::Normal) return {};
  auto line = lines.find(goods.buyInitType);
  // Starts as if nothing had been bought. A type that the map lacks still gets its count, with
  // stringID 0.
  PurchaseCount count{
      .stringID = line == lines.end() ? 0 : line->second, .left = goods.buyCount, .limit = goods.buyCount};
  bool notYetOpen = goods.shopType == ShopType::PopupShop &&
                    (goods.shopOpenType == ShopOpenType::Point || goods.shopOpenType == ShopOpenType::Lock);
  // Popup goods still waiting for their condition show the full count, and their purchases aren't
  // looked up.
  if (notYetOpen) return count;
  // Here the limit doesn't come from buyCount, and it has to be replaced before what is left is
  // counted from it.
  if (goods.shopType == ShopType::WorldBossSpecial) count.limit = GetNameHuntBuyCount(goods);
  // With a limit of 5 and 2 purchases, 3 are left.
  count.left = count.limit - Purchases(goods);
  return count;
}

// Price -----------------------------------------------------------------------------------------

// A price that rises with each purchase; what is sold out has no next one and keeps the last.
static Ref<ItemData> RisingPrice(const ShopInfo& goods) {
  auto bought = Purchases(goods);
  // Prices are counted from 0, so the number of purchases is also the index of the next price.
  // After 3 purchases this asks for index 3, the fourth price; if that has no ItemType, index 2 is
  // shown, the price paid last. Before the first purchase there is no earlier price to go back to.
  auto next = GetGoodsCost(goods.costType, goods.costID, bought);
  return next->ItemType || !bought ? next : GetGoodsCost(goods.costType, goods.costID, bought - 1);
}

GoodsPrice PriceOf(const ShopInfo& goods) {
  // Has to be handled here, as the overload below has no case for Free and would return neither
  // text nor item.
  if (goods.costType == ShopCostType::Free) return {.text = Managers::String().GetString(FreeLabel)};
  return PriceOf(goods, goods);
}
GoodsPrice PriceOf(const ShopInfo& sale, const ShopInfo& normal) {
  // The normal goods decide the kind of price, while the product and the cost come from the sale.
  // For a single offer both are the same goods.
  switch (normal.costType) {
    case ShopCostType::Cash: return {.text = Managers::Purchasing().GetProductLocalizedPriceString(sale.ShopUID)};
    // A fixed price: it stays at index 0 however many were bought.
    case ShopCostType::GameItem: return {.item = GetGoodsCost(sale.costType, sale.costID, 0)};
    case ShopCostType::IncreaseCostGameItem: return {.item = RisingPrice(sale)};
    default: return {};
  }
}

// Locks -----------------------------------------------------------------------------------------

static int SoldOut(BuyInitType period) {
  // Kept apart from the texts in PurchaseCountOf, so a new type of limit needs a line in both
  // places. 0 means that there is no text for it.
  switch (period) {
    case BuyInitType::Normal: return 26290;
    case BuyInitType::Daily: return 26291;
    case BuyInitType::Weekly: return 26292;
    case BuyInitType::Monthly: return 26293;
    case BuyInitType::Once: return 26289;
    case BuyInitType::ShopDayRewardPackage: return 28706;
    case BuyInitType::WorldRankerArena: return 41032;
    case BuyInitType::WorldBoss: return 45854;
    case BuyInitType::DataWorld: return 60602;
    default: return 0;
  }
}

// What shopOpenCondition means depends on the error: the number of a unit, a weapon or a rarity.
// shopOpenVal is the goal to reach, or the stage for a story. The helpers are lambdas, so units
// and weapons are looked up just for the errors that name them.
std::string GetGoodsOpenErrorString(const ShopInfo& goods, GoodsOpenError error) {
  auto text = [](int stringID, const auto&... values) {
    return Format(Managers::String().GetString(stringID), values...);
  };
  // A unit or weapon that isn't found gives an empty text instead of a sentence with a gap.
  auto named = [&](int stringID, const auto& row) {  // unit or weapon, and how far it must have grown
    return row ? text(stringID, Managers::String().GetString(row->nameID), goods.shopOpenVal) : "";
  };
  auto weapon = [&]() -> Ref<ItemInfoScript> {    // by its whole number, as the lock has it, or by the end of it
    // The first row that matches in either way wins, so the order of the list matters if two
    // weapons share the same ending.
    for (auto& row : GetIgnitionItemList())
      if (row->ItemType == goods.shopOpenCondition || ExtendedHelper::GetItemType3ID(*row) == goods.shopOpenCondition)
        return row;
    return {};
  };
  auto unit = [&] { return GetUnitInfo(std::int32_t(goods.shopOpenCondition)); };
  auto rarity = std::int32_t(goods.shopOpenCondition);
  auto rarityText = [&] { return GameTexts::GetEquipItemRarityToString(rarity, 0); };

  switch (error) {
    case GoodsOpenError::RemainPurchaseCount:
      // Tested first, so that 0 isn't looked up as a text.
      return SoldOut(goods.buyInitType) ? Managers::String().GetString(SoldOut(goods.buyInitType)) : "";
    case GoodsOpenError::PreRelayPackage: return Managers::String().GetString(BuyEarlierFirst);
    case GoodsOpenError::Story:
      // One number holds both chapter and stage; the two helpers take it apart.
      return text(26277, DataManagerExtension::GetChapter(goods.shopOpenVal),
                  DataManagerExtension::GetStage(goods.shopOpenVal));
    case GoodsOpenError::AwakeUnit: return named(26390, unit());
    case GoodsOpenError::AwakeIgnitionWeapon: return named(26391, weapon());
    case GoodsOpenError::Gacha:
      // First how far the player is, then the goal; the rarity texts below keep this order after
      // the name of the rarity.
      return text(28671, Managers::Collection().GetCollectionGachaTotalCount(), goods.shopOpenVal);
    case GoodsOpenError::SummonUnit: return named(28672, unit());
    case GoodsOpenError::SummonIgnitionWeapon: return named(28673, weapon());
    case GoodsOpenError::SummonUnitRarity:
      return text(28674, rarityText(), Managers::Collection().GetCollectionSummonUnitGachaByRarity(ItemRarity(rarity)),
                  goods.shopOpenVal);
    case GoodsOpenError::SummonIgnitionWeaponRarity:
      return text(28675, rarityText(),
                  Managers::Collection().GetCollectionSummonIgnitionGachaByRarity(ItemRarity(rarity)),
                  goods.shopOpenVal);
    case GoodsOpenError::Level: return text(54596, goods.shopOpenVal);
    case GoodsOpenError::NameHuntState: return text(55370);
    // Reasons without a sentence of their own end here, and the caller gets an empty text.
    default: return "";
  }
}

}  // namespace DataManager
