// The seabirds that guard a house: they come with its levels, grow, and bring something each day.
#include "../answer.hpp"
#include "account_stats.hpp"
#include "boosts.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/units/account_stats.hpp"

namespace sample {
namespace {

// Opens, raises and harvests the guardians in `my->agitSeafish`. Opening and raising end in
// `SetGuardian`, which tells the client and works out the account stats from the whole list, so
// the level must be set before it is called. The daily reward changes no level and only tells the
// record.
void SetGuardian(Visit& my, const Ref<AgitSeafishData>& guardian) {
  my.Tell(guardian);
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetAgitSeafishStat(my->agitSeafish, stats);
  SetAccountStats(my, AccountStatType::AgitSeafish, stats);
}
Ref<AgitSeafishData> Guardian(Visit& my, int id) { return Find(my->agitSeafish, &AgitSeafishData::seafishID, id); }

ANSWER(OpenSeafish) {
  auto row = Need(Tables().SeafishInfo.Find(&SeafishInfoScript::seafishID, ask.seafishID));
  // Opened once at most, and only from the house level in its row.
  Need(!Guardian(my, ask.seafishID) && my->agitData->agitLevel >= row->openAgitLevel);
  say.agitSeafishData = my.Record(&AgitSeafishData::seafishID, ask.seafishID);
  say.agitSeafishData->seafishLevel = 1;
  SetGuardian(my, say.agitSeafishData);
}
ANSWER(LevelupSeafish) {
  auto guardian = Need(Guardian(my, ask.seafishID));
  auto row = Need(DataManager::GetSeafishLevelInfo(ask.seafishID, guardian->seafishLevel));
  // At the last level there is no next row, and the request ends before the payment.
  Need(DataManager::GetSeafishLevelInfo(ask.seafishID, guardian->seafishLevel + 1));
  my.Pay(row->levelupMaterialType, row->levelupMaterialVal, E_LevelupSeafish_Cost);
  ++guardian->seafishLevel;
  say.agitSeafishData = guardian;
  SetGuardian(my, guardian);
}
ANSWER(AgitSeafishDayReward) {
  auto guardian = Need(Guardian(my, ask.seafishID), E_AgitSeafishDayReward_NoneAgitSeafish);
  Need(guardian->rewardDaySeason < my.Today(), E_AgitSeafishDayReward_Reward);
  auto row = Need(DataManager::GetSeafishLevelInfo(ask.seafishID, guardian->seafishLevel),
                  E_AgitSeafishDayReward_GetSeafishLevelInfo);
  // IDs 1 and 2 both use boost 1, ID 3 uses 2, and so on; the lower bound keeps ID 1 from asking
  // for 0.
  auto boost = BoostOf(my, ContentsType::Agit, std::max(ask.seafishID - 1, 1));
  say.rewards = my.Gain({ItemOf(row->seafishReward1Type, row->seafishReward1Val * boost),
                         ItemOf(row->seafishReward2Type, row->seafishReward2Val * boost)});
  // Set after the gain; a second request on the same day fails at the check above.
  guardian->rewardDaySeason = my.Today();
  my.Tell(guardian);
  say.agitSeafishData = guardian;
}

}  // namespace
}  // namespace sample
