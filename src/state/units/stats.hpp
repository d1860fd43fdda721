#pragma once
// The stats that collections, guild, house and other sources give to the whole account or to a unit.
#include "client.hpp"

namespace ZKUserInfo {

Ref<AccountStatData> GetAccountStatData(Defines::AccountStatType source, Defines::EStatType stat);
List<Ref<AccountStatData>> GetAccountStatData(Defines::AccountStatType source);
// The first record for that stat, whichever unit it is for
Ref<AccountUnitStatData> GetAccountUnitStatData(Defines::AccountStatType source, Defines::EStatType stat);
List<Ref<AccountUnitStatData>> GetAccountUnitStatData(Defines::AccountStatType source);
std::int64_t GetAccountStatSumTotalValue(Defines::EStatType stat);  // from all sources
std::int64_t GetExpBuff();  // of idle training: only the house gives it
Ref<GodWaterData> GetGodWaterData(Defines::GodWarterEnhanceType type);

}  // namespace ZKUserInfo
