/*
 * Looks up a worn item by its UID, null without loaded data.
 */
#include "state/arena/match_user.hpp"

#include "model/lists.hpp"

Ref<ItemData> MatchUserInfo::GetItemInfo(std::int64_t itemUID) const {
  return userFullData ? Find(userFullData->equipItems, &ItemData::ItemUID, itemUID) : nullptr;
}
