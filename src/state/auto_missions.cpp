/*
 * Collects the missions of a list that exist but aren't yet met, and asks the server to clear them
 * in a single request. An empty collection sends nothing.
 */
#include "state/auto_missions.hpp"

#include "core/game_connection.hpp"
#include "core/missions.hpp"
#include "tables/queries/friendship.hpp"
#include "tables/queries/mission_lists.hpp"

namespace ZKUserInfo {

// The running ones of the list whose condition isn't met yet.
static List<std::int32_t> Unfinished(const auto& rows) {
  auto open = List<std::int32_t>::Empty();
  // A mission that the manager doesn't know is skipped, like one already met.
  for (auto& row : rows)
    if (auto mission = Managers::Mission().GetMission(row->missionID); mission && !Managers::Mission().ConfirmClearMission(*mission))
      open.push_back(row->missionID);
  return open;
}
static void Clear(const List<std::int32_t>& missions) {
  if (!missions.empty()) GameServerHubClient::ClearAutoMissionReq(Managers::Server().Connection(), missions);
}

void CheckFriendshipMissionAutoClear() {
  // The friendship levels are only checked when some mission is still open.
  if (auto open = Unfinished(DataManager::GetgiftCountMissionList()); !open.empty() && DataManager::GetFriendshipAllClearLevel()) Clear(open);
}
void CheckGuildDungeonMissionAutoClear() { Clear(Unfinished(DataManager::GetguildDungeonCountMissionList())); }

}  // namespace ZKUserInfo
