#pragma once
// Another player as an opponent, with everything he has.
#include "client.hpp"

struct MatchUserInfo {
  Ref<UserFullData> userFullData;

  std::int64_t GetAccountID() const { return userFullData ? userFullData->AccountID : 0; }
  Ref<ItemData> GetItemInfo(std::int64_t itemUID) const;  // of what his units wear
  bool IsUnequipItemFromItemUID(std::int64_t itemUID) const { return !GetItemInfo(itemUID); }
};
