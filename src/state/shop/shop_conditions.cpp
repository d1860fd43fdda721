// What keeps goods closed to the player.
#include "core/collection_counts.hpp"
#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/adverts.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/story/hard_story.hpp"
#include "state/story/story_places.hpp"
#include "state/story/tutorials.hpp"
#include "state/units/levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::GoodsOpenError;
using ZKUserInfo::my;

namespace {

constexpr int GuideMissionTutorial = 153;

// FirstSummonUnit passes 0, so a legend that was never awakened is enough, while FirstAwakeUnit
// passes the value of the goods. Units for which IsZub holds do not count, whatever their rarity.
bool HasLegend(int awake) {
  return Has(my.Units, [=](auto& unit) {
    return unit.awake >= awake && !DataManager::IsZub(unit.UnitID) &&
           DataManager::GetUnitRarity(unit.UnitID) == ItemRarity::Legend;
  });
}

// The UID is split into a chapter and a stage, and the stage number picks one of the ten stage
// fields of that chapter's play data. A chapter without play data counts as not cleared, and a
// stage needs a value of at least 1.
bool IsHardStageCleared(std::int64_t storyUID) {
  static constexpr auto stages = NUMBERED(StoryHardChapterPlayData, stage, 10);
  auto chapter = ZKUserInfo::GetStoryHardChapterPlayData(DataManagerExtension::GetChapter(storyUID));
  return chapter && stages.Get(*chapter, DataManagerExtension::GetStage(storyUID)) >= 1;
}

// The name hunt sells by rank, once its season has come so far.
GoodsOpenError NameHunt(const ShopInfo& goods, std::int64_t bought) {
  auto row = Tables().WorldbossRanking.Find(&WorldbossRankingScript::goodsID, goods.goodsID);
  if (!row) return GoodsOpenError::None;
  // States are compared by their order, so a season that has gone past the row's starting state
  // still sells the goods.
  if (ZKUserInfo::SeasonState(SeasonType::WorldBossDungeon) < row->startSeasonState)
    return GoodsOpenError::NameHuntState;
  // The limit comes from GetNameHuntBuyCount, not from goods.buyCount. With a limit of 3, two
  // bought still gives None and three gives RemainPurchaseCount.
  return bought >= DataManager::GetNameHuntBuyCount(goods) ? GoodsOpenError::RemainPurchaseCount : GoodsOpenError::None;
}

}  // namespace

// Returns the first obstacle it meets, in this order: purchases used up, the earlier package of a
// relay not bought, then the condition of the open type. None means that nothing tested here keeps
// the goods closed.
GoodsOpenError ShopData::CheckGoodsOpenCondition(const ShopInfo& goods) const {
  // World boss specials skip the general count, since NameHunt holds those with the open type
  // NameHuntState to a limit of its own.
  if (goods.shopType != ShopType::WorldBossSpecial && !IsGoodsRemainBuyCount(goods))
    return GoodsOpenError::RemainPurchaseCount;
  if (goods.relayPackageType == RelayPackageType::Package && goods.relayPackageIndex != 0) {
    auto chain = GetRelayPackageList(goods.relayPackageID);
    // Index 0 starts a relay and needs nothing before it; index 2 looks at chain[1], so the list
    // must be in index order. The max keeps a negative index from turning into a huge unsigned
    // one, and a position past the end of the chain skips the test.
    auto before = std::size_t(std::max(0, goods.relayPackageIndex - 1));
    if (before < chain.size() && CalcCurrentBuyCount(chain[before]->ShopUID) == 0)
      return GoodsOpenError::PreRelayPackage;
  }

  // The open type decides how these two are read: needed is the value to reach, and what names the
  // unit, weapon or rarity concerned.
  auto needed = goods.shopOpenVal, what = goods.shopOpenCondition;
  auto unless = [](bool open, GoodsOpenError error) { return open ? GoodsOpenError::None : error; };
  auto& collection = Managers::Collection();
  switch (goods.shopOpenType) {
    case ShopOpenType::Story: return unless(my.gameProgressInfo->completeStoryUID >= needed, GoodsOpenError::Story);
    case ShopOpenType::AwakeUnit: {
      auto unit = ZKUserInfo::GetUnitInfo(std::int32_t(what));
      return unless(unit && unit->awake >= needed, GoodsOpenError::AwakeUnit);
    }
    case ShopOpenType::AwakeIgnitionWeapon: {
      auto weapon = ZKUserInfo::GetItemInfoByItemType(what);
      return unless(weapon && weapon->awake >= needed, GoodsOpenError::AwakeIgnitionWeapon);
    }
    case ShopOpenType::Gacha: return unless(collection.GetCollectionGachaTotalCount() >= needed, GoodsOpenError::Gacha);
    case ShopOpenType::SummonUnit:
      return unless(ZKUserInfo::CheckOwnUnit(std::int32_t(what)), GoodsOpenError::SummonUnit);
    case ShopOpenType::SummonIgnitionWeapon:
      return unless(bool(ZKUserInfo::GetItemInfoByItemType(what)), GoodsOpenError::SummonIgnitionWeapon);
    case ShopOpenType::SummonUnitRarity:
      return unless(collection.GetCollectionSummonUnitGachaByRarity(ItemRarity(what)) >= needed,
                    GoodsOpenError::SummonUnitRarity);
    case ShopOpenType::SummonIgnitionWeaponRarity:
      return unless(collection.GetCollectionSummonIgnitionGachaByRarity(ItemRarity(what)) >= needed,
                    GoodsOpenError::SummonIgnitionWeaponRarity);
    case ShopOpenType::RicePot:
      // A player without rice pot data counts as being at floor 0.
      return unless((my.ricePotPlayData ? my.ricePotPlayData->completeFloorID : 0) >= needed, GoodsOpenError::RicePot);
    case ShopOpenType::FirstPayment:
      // The bar is a cleared tutorial, not a payment. Whether the goods were bought is looked at
      // separately, as in GetFirstPaymentPopupShopData.
      return unless(ZKUserInfo::CheckTutorialClearList(GuideMissionTutorial), GoodsOpenError::FirstPayment);
    case ShopOpenType::Level: return unless(ZKUserInfo::GetUserLevel() >= needed, GoodsOpenError::Level);
    case ShopOpenType::FirstSummonUnit: return unless(HasLegend(0), GoodsOpenError::FirstSummon);
    case ShopOpenType::FirstAwakeUnit: return unless(HasLegend(int(needed)), GoodsOpenError::FirstAwake);
    case ShopOpenType::NameHuntState: return NameHunt(goods, CalcCurrentBuyCount(goods.ShopUID));
    case ShopOpenType::HardStory: return unless(IsHardStageCleared(needed), GoodsOpenError::HardStory);
    // Point and Lock also end up here and pass, so callers that care about them, such as Missed,
    // have to test them themselves.
    default: return GoodsOpenError::None;
  }
}

bool ShopData::IsGoodsRemainBuyCount(const ShopInfo& goods) const {
  // Day reward packages ignore buyCount: they can be bought unless one is in progress, and having
  // no data for the goods counts as not in progress.
  if (goods.buyInitType == BuyInitType::ShopDayRewardPackage) {
    auto package = GetShopDayRewardPackageDataByGoodID(goods.goodsID);
    return !package || package->shopDayRewardState != ShopDayRewardState::Progress;
  }
  // Normal goods outside a relay have no limit. Those in a relay go on to the count below.
  if (goods.buyInitType == BuyInitType::Normal && goods.relayPackageType == RelayPackageType::Not) return true;
  // With a buyCount of 3, two purchases leave one and three leave none.
  return goods.buyCount > CalcCurrentBuyCount(goods.ShopUID);
}

bool ShopData::IsADFreeProductToHide(const ShopInfo* goods) {
  if (!goods || goods->costType != ShopCostType::Advertising) return false;
  // Advertising goods stay visible only while the ad-free check is active and no ad lock event
  // runs; either one failing hides them.
  return !MobileAdsManager::CheckActiveAdFreeForShop() || MobileAdsManager::isClientAdLockEvent();
}
