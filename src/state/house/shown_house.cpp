/*
 * Copies the player's own house into the shown slot and tells by account id whether a shown house
 * is theirs.
 */
#include "state/house/shown_house.hpp"

#include "model/operations.hpp"
#include "state/house/agit.hpp"
#include "state/user_info.hpp"

bool ShownHouse::CheckMyAgit() const { return agitData->AccountID == ZKUserInfo::my.accountInfo->AccountID; }

void ShowOwnHouse() {
  auto& own = House();
  Chosen<ShownHouse> = {CopyInstance(*own.agitData), own.agitArrangements, own.agitRelic};
}
