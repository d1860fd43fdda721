/*
 * Turns the points that a player holds for a season pass into a level, and compares that level
 * with the rewards counted in the pass record. Points are an ordinary item whose type the pass
 * table names, so the level is worked out from the item count on each call and is not stored.
 */
#include "state/events/season_pass.hpp"

#include "model/lists.hpp"
#include "model/rules/records.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

std::int64_t GetSeasonPassAllPoint(std::int64_t eventSubID) {
  auto pass = Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, eventSubID);
  auto points = pass ? GetItemInfoByItemType(pass->seasonPassPointItemType) : nullptr;
  // An unknown pass or a missing point item both count as 0 points.
  return points ? ExtendedHelper::GetAvailableCount(*points) : 0;
}

// The table need not be sorted. Of several steps at the same points the first counts, but beyond the
// end of the ladder the last one.
int GetSeasonPassLevel(std::int64_t eventSubID) {
  auto points = GetSeasonPassAllPoint(eventSubID);
  Ref<SeasonpassRewardInfoScript> reached, top;
  for (auto& step : Tables().SeasonpassRewardInfo.All(&SeasonpassRewardInfoScript::subEventID, eventSubID)) {
    if (step->rewardPoint <= points && (!reached || step->rewardPoint > reached->rewardPoint)) reached = step;
    if (!top || step->rewardPoint >= top->rewardPoint) top = step;
  }
  if (!reached) return 0;
  // With steps at 100, 200 and 200 points, numbered 1 to 3: 150 points give 1, exactly 200 give 2,
  // and 201 give 3. If a step was reached, top is set too.
  return points > top->rewardPoint ? top->seasonpassRewardIndex : reached->seasonpassRewardIndex;
}

bool isAncientSeasonPassReward(int eventSubID) {
  auto pass = GetSeasonPassData(eventSubID);
  // The counter depends on whether the pass was bought. Level 5 with a count of 4 means a reward
  // waits; a count of 5 does not.
  return pass && GetSeasonPassLevel(eventSubID) > (pass->buySeasonPass ? pass->cashRewardCount : pass->baseRewardCount);
}

Ref<SeasonPassData> GetSeasonPassData(std::int64_t subEventID) {
  return Find(my.seasonPassDataList, &SeasonPassData::subEventID, subEventID);
}

}  // namespace ZKUserInfo

namespace DataManager {

SeasonPassFormType GetSeasonpassFormType(std::int32_t eventSubID) {
  auto row = Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, eventSubID);
  return row ? row->formType : SeasonPassFormType::None;
}
Ref<EventInfoScript> GetSeasonpassEventInfo(std::int32_t eventSubID) {
  // The type is tested as well, since events of other types may carry the same sub id.
  return Tables().EventInfo.Find(&EventInfoScript::eventSubID, eventSubID,
                                 [](auto& row) { return row.eventType == TimeEventType::SeasonPass; });
}

}  // namespace DataManager
