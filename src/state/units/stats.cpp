/*
 * Searches the player's records in my for stats by source and kind, and adds up their totals where
 * several sources count together. Nothing is cached here, so results follow the records as they
 * stand at the call.
 */
#include "state/units/stats.hpp"

#include "model/lists.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

Ref<AccountStatData> GetAccountStatData(AccountStatType source, EStatType stat) {
  return Find(my.accountStatData, &AccountStatData::accountStatType, source, &AccountStatData::statType, stat);
}
List<Ref<AccountStatData>> GetAccountStatData(AccountStatType source) {
  return FindAll(my.accountStatData, &AccountStatData::accountStatType, source);
}
Ref<AccountUnitStatData> GetAccountUnitStatData(AccountStatType source, EStatType stat) {
  return Find(my.accountUnitStatData, &AccountUnitStatData::accountStatType, source,
              &AccountUnitStatData::statType, stat);
}
List<Ref<AccountUnitStatData>> GetAccountUnitStatData(AccountStatType source) {
  return FindAll(my.accountUnitStatData, &AccountUnitStatData::accountStatType, source);
}
std::int64_t GetAccountStatSumTotalValue(EStatType stat) {
  return SumOf(&AccountStatData::totalVal, my.accountStatData, &AccountStatData::statType, stat);
}
std::int64_t GetExpBuff() {
  return SumOf(&AccountStatData::totalVal, my.accountStatData, &AccountStatData::statType,
               EStatType::AFK_EXP_UP, [](auto& stat) {
                 // Just these two sources count. With 5 and 3 from them and 10 from a third, the
                 // result is 8, while GetAccountStatSumTotalValue gives 18 for the same stat.
                 return stat.accountStatType == AccountStatType::AgitCollection ||
                        stat.accountStatType == AccountStatType::AgitSeafish;
               });
}
Ref<GodWaterData> GetGodWaterData(GodWarterEnhanceType type) {
  return Find(my.godWaterData, &GodWaterData::enhanceType, type);
}

}  // namespace ZKUserInfo
