/*
 * Answers what the player can do in the ancient event: which unit was chosen, which pass missions
 * can be collected, and whether a dungeon stage is open. The player's records and time events are
 * matched against table rows, and an absent event or record leads to a plain "no", 0 or nothing.
 * Choices refer to ancients by index, which is resolved through the filtered list at the end. Only
 * the claim of daily missions sends anything to the server.
 */
#include "state/events/ancient_event.hpp"

#include "core/game_connection.hpp"
#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/events/event_records.hpp"
#include "state/events/season_pass.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/story/event_story.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace ZKUserInfo {

// Both the account and the event's own UUID must match, so a choice made in another run of the
// event isn't taken for this one.
Ref<ChoiceAncientData> GetChoiceAncientData(const UserTimeEvent& event) {
  return Find(my.choiceAncientDatas, &ChoiceAncientData::accountID, event.AccountID,
              &ChoiceAncientData::eventUID, event.UUID);
}
// Gives 0 when the chosen index isn't among the ancients that can be chosen.
int GetChoiceAncientUnitID(const ChoiceAncientData& choice) {
  auto ancient = DataManager::GetAncientInfo(choice.selectedIndex);
  return ancient ? ExtendedHelper::GetItemType2ID(ancient->ancientInteType) : 0;
}
int GetAncientDungeonFreeMaxCount(int seasonPassID) {
  auto pass = GetSeasonPassData(seasonPassID);
  if (!pass) return 0;
  return int(DataManager::GetConstValue(pass->buySeasonPass ? ConstDefType::AncientEventDungeonPrimiumFreeCount
                                                            : ConstDefType::AncientEventDungeonFreeCount));
}

// Pass ------------------------------------------------------------------------------------------

static bool Collectable(const MissionInfoScript& row) { return Managers::Mission().IsCollectable(row.missionID); }

// Collects the ids of all daily missions that are ready and claims them in a single request.
// Nothing is sent when the list is empty. Season missions aren't claimed here, though they do
// light the red dot below.
void ReqAncientPassMission() {
  auto pass = GetAncientSeasonPassEvent();
  if (!CheckOpenUserTimeEvent(pass)) return;
  auto done = List<std::int32_t>::Empty();
  for (auto& row : FindAll(DataManager::GetAncientPassDailyMission(pass->eventSubID), Collectable))
    done.push_back(row->missionID);
  if (!done.empty()) Managers::Server().Send(ClearMissionListReq(done));
}
// Without a pass event there is no dot. With one, a missing choice is enough to light it;
// otherwise a pass reward or a collectable daily or season mission does.
bool CheckAncientPassReddot() {
  auto pass = GetAncientSeasonPassEvent();
  return pass && (!GetChoiceAncientData(*pass) || isAncientSeasonPassReward(pass->eventSubID) ||
                  Has(DataManager::GetAncientPassDailyMission(pass->eventSubID), Collectable) ||
                  Has(DataManager::GetAncientPassSeasonMission(pass->eventSubID), Collectable));
}

// Dungeon ---------------------------------------------------------------------------------------

// Within one dungeon event the player must stand exactly before the stage; a stage of another event must
// have been reached.
static bool CanPlay(const EventDungeonInfoScript& stage) {
  // When the earlier stage isn't found, `other` falls back to `own`, so the stage is judged within
  // its own event.
  auto before = DataManager::GetEventDungeonInfoByStoryUID(stage.preClearStoryUID);
  auto own = GetEventDungeonData(stage.eventSubID);
  auto other = before ? GetEventDungeonData(before->eventSubID) : own;
  auto progress = own ? own->clearDungeonID : 0;
  // Story ids serve as progress, so a cleared id at or above this stage means it is done. With 102
  // cleared, stage 103 that follows 102 can be played, 102 cannot be played again, and 104 that
  // follows 103 must wait.
  if (progress >= stage.eventStoryUID) return false;
  if (own == other) return stage.preClearStoryUID == 0 || progress == stage.preClearStoryUID;
  return (other ? other->clearDungeonID : 0) >= stage.preClearStoryUID;
}

// Both the ancient event and its pass must be there. A stage counts only if it belongs to the
// ancient with the lowest index, its event is in the group named by `eventSubID2`, the player has
// that dungeon event, and `CanPlay` agrees.
bool CheckAncientDungeon() {
  auto event = GetAncientEvent();
  auto ancient = event && GetAncientSeasonPassEvent() ? DataManager::GetLastestAncientInfo() : nullptr;
  if (!ancient) return false;
  auto groups = Tables().EventInfo.All(
      [&](auto& row) { return row.groupSubID == event->eventSubID2 && row.groupType == TimeEventType::EventDungeon; });
  return bool(Tables().EventDungeonInfo.Find([&](auto& stage) {
    return stage.selectedIndex == ancient->index && Has(groups, &EventInfoScript::eventSubID, stage.eventSubID) &&
           GetUserTimeEvent(TimeEventType::EventDungeon, stage.eventSubID) && CanPlay(stage);
  }));
}

}  // namespace ZKUserInfo

namespace DataManager {

// A row needs both an `ancientInteType` and an `ignitionItemType` to be offered. The two lookups
// below search this list instead of the table, so they can't return a row that isn't offered.
List<Ref<AncientSelectInfoScript>> GetAncientSelectInfoList() {
  return Tables().AncientSelectInfo.All([](auto& row) { return row.ancientInteType && row.ignitionItemType; });
}
Ref<AncientSelectInfoScript> GetAncientInfo(std::int32_t index) {
  for (auto& row : GetAncientSelectInfoList())
    if (row->index == index) return row;
  return {};
}
// Picks the lowest index, whatever the name suggests; `CheckAncientDungeon` treats an empty result
// as no dungeon.
Ref<AncientSelectInfoScript> GetLastestAncientInfo() {
  return Lowest(&AncientSelectInfoScript::index, GetAncientSelectInfoList());
}

}  // namespace DataManager
