#pragma once
// What is over, still open or on sale, by the device's calendar.
#include "client.hpp"

namespace Extension {

inline bool IsTimeOver(DateTime time) { return time < Clock::Utc(); }
inline bool IsTimeOverOneMinute(DateTime time) { return IsTimeOver(time + TimeSpan::Minutes(1)); }

}  // namespace Extension

namespace ExtendedHelper {

inline bool CheckSeasonEndTime(const SeasonData& season) { return Extension::IsTimeOver(season.endTime); }
bool CheckSeasonEndTime(const List<Ref<SeasonData>>& seasons);  // one of them at least
bool CheckOpenTime(const ShopInfo& goods);
inline bool CheckOpenTime(const PopupShopData& offer) { return offer.endTime > Clock::Utc(); }
inline TimeSpan GetRemainTime(DateTime time) { return time - Clock::Utc(); }

// A minigame keeps its records in hundredths of a second: 12345 is 2:03.45
TimeSpan ToTimeSpan(std::int32_t record);
std::int32_t ToRecord(TimeSpan time);

// Purchases, counted since the last reset
inline std::int64_t GetBuyCount(const UserPurchaseInfo& purchases) { return purchases.buyCount - purchases.initCount; }
Text GetProductID(const GoodsProductSet& product, Defines::MarketType market);  // its id in that store
// False when it isn't sold there.
bool GetProductID(const GoodsProductSet& product, Text& productID, Defines::MarketType market);

}  // namespace ExtendedHelper
