#pragma once
// The ancient event: a unit to choose, a season pass with missions, and its dungeon.
#include "client.hpp"

namespace ZKUserInfo {

Ref<ChoiceAncientData> GetChoiceAncientData(const UserTimeEvent& event);  // none before the player chose
int GetChoiceAncientUnitID(const ChoiceAncientData& choice);
int GetAncientDungeonFreeMaxCount(int seasonPassID);
void ReqAncientPassMission();  // claims all daily missions that are done

bool CheckAncientPassReddot();
bool CheckAncientDungeon();  // the player can play on in it

}  // namespace ZKUserInfo

namespace DataManager {

// Ancients that can be chosen
List<Ref<AncientSelectInfoScript>> GetAncientSelectInfoList();
Ref<AncientSelectInfoScript> GetAncientInfo(std::int32_t index);
Ref<AncientSelectInfoScript> GetLastestAncientInfo();

}  // namespace DataManager
