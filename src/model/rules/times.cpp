/*
 * Tells whether seasons and goods are still running by comparing end times with Clock::Utc,
 * converts minigame records to and from a TimeSpan, and picks a product's id for a store.
 */
#include "model/rules/times.hpp"

namespace ExtendedHelper {

bool CheckSeasonEndTime(const List<Ref<SeasonData>>& seasons) {
  return std::any_of(seasons.begin(), seasons.end(), [](auto& season) { return CheckSeasonEndTime(*season); });
}
bool CheckOpenTime(const ShopInfo& goods) {
  // Goods without a buying period stay open whatever their endTime says.
  return goods.buyPeriod == Defines::BuyPeriod::None || goods.endTime > Clock::Utc();
}

TimeSpan ToTimeSpan(std::int32_t record) {
  constexpr auto hundredth = TimeSpan::PerSecond / 100;
  return {record * hundredth};
}
// 2:03.456 gives 2 * 6000 + 3 * 100 + 456 / 10 = 12345; the last digit is dropped.
std::int32_t ToRecord(TimeSpan time) { return time.Minutes() * 6000 + time.Seconds() * 100 + time.Milliseconds() / 10; }

Text GetProductID(const GoodsProductSet& product, Defines::MarketType market) {
  switch (market) {
    case Defines::MarketType::ONESTORE: return product.productOneStore;
    case Defines::MarketType::GALAXYSTORE: return product.productSamsungStore;
    default: return product.productAOS;
  }
}
bool GetProductID(const GoodsProductSet& product, Text& productID, Defines::MarketType market) {
  // Overwritten even when the answer is false.
  productID = GetProductID(product, market);
  return !productID.empty();
}

}  // namespace ExtendedHelper
