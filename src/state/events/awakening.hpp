#pragma once
// The two events in which the player chooses a companion, or an ignition weapon, and awakens it part by part.
#include "client.hpp"

enum class Awakening { Unit, Weapon };

// A part is opened when the one before it was cleared and the player has enough of an item. Then it has missions.
struct AwakenPart {
  Awakening event{};
  std::int64_t chosen = 0;                                   // unit id, or item number
  int number = 0, missionID = 0, nameID = 0;
  std::int64_t requireItemType = 0, requireItemCount = 0;
  int previousMission = 0;                                   // of the part before; 0: this is the first

  bool IsReached() const;                                    // the one before it was cleared
  List<Ref<MissionInfoScript>> Missions() const;             // beside its own, which asks for all of them
};

namespace ZKUserInfo {

std::vector<AwakenPart> GetAwakenParts(Awakening event, std::int64_t chosen);  // in their order
bool CheckAwakenEventRedDot(const std::vector<AwakenPart>& parts);  // one can be opened, or a mission collected
bool CheckAwakenEventRedDot(const UserTimeEvent& event);                       // also as long as nobody was chosen

// What choosing brings to who has the unit or weapon already. `held` counts his items.
using HeldItems = std::function<std::int64_t(std::int64_t itemType)>;
List<Ref<ItemData>> GetAwakenGains(Awakening event, std::int64_t chosen, int awake, const HeldItems& held);

// What the player chose; none before that.
Ref<ChoiceAwakenEventData> GetChoiceAwakenData(const UserTimeEvent& event);

}  // namespace ZKUserInfo
