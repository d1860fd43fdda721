#pragma once
// Mail, floors and recipes keep their items in numbered columns; these give them as lists, one entry
// for each filled column, in order.
#include "client.hpp"

namespace ExtendedHelper {

struct MailReward {
  std::int64_t itemType, count;
  std::int32_t enhance, awake;
};
struct FloorReward {
  std::int64_t itemType, count;
  bool operator==(const FloorReward&) const = default;
};

std::vector<MailReward> GetRewardList(const PostData& mail);
// As items of that account, not owned yet.
List<Ref<ItemData>> GetRewardItemDataList(const PostData& mail, std::int64_t accountID);
List<Ref<ItemData>> GetRewardItemDataList(const List<Ref<PostData>>& mails, std::int64_t accountID);  // of all together

std::vector<FloorReward> ClearRewardList(const FOCRewardScript& floor);
std::vector<FloorReward> TreasureRewardList(const FOCRewardScript& floor);

Ref<ItemData> GetResultItem(const ItemCraftScript& recipe);
List<Ref<ItemData>> GetMaterialList(const ItemCraftScript& recipe);  // UsedCount says how many it takes

}  // namespace ExtendedHelper
