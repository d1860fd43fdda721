#include "model/rules/rewards.hpp"

#include "model/rules/numbered.hpp"
#include "model/rules/records.hpp"

namespace ExtendedHelper {
namespace {

constexpr auto mailTypes = NUMBERED(PostData, itemType, 5);
constexpr auto mailCounts = NUMBERED(PostData, count, 5);
constexpr auto mailEnhances = NUMBERED(PostData, enhance, 5);
constexpr auto mailAwakes = NUMBERED(PostData, awake, 5);

using FloorColumns = std::pair<std::int64_t FOCRewardScript::*, std::int64_t FOCRewardScript::*>[5];
using Floor = FOCRewardScript;
constexpr FloorColumns clearColumns = {{&Floor::floor01Type, &Floor::floor01Count},
                                       {&Floor::floor02Type, &Floor::floor02Count},
                                       {&Floor::floor03Type, &Floor::floor03Count},
                                       {&Floor::floor04Type, &Floor::floor04Count},
                                       {&Floor::floor05Type, &Floor::floor05Count}};
constexpr FloorColumns treasureColumns = {{&Floor::treasure01Type, &Floor::treasure01Count},
                                          {&Floor::treasure02Type, &Floor::treasure02Count},
                                          {&Floor::treasure03Type, &Floor::treasure03Count},
                                          {&Floor::treasure04Type, &Floor::treasure04Count},
                                          {&Floor::treasure05Type, &Floor::treasure05Count}};
std::vector<FloorReward> Filled(const Floor& floor, const FloorColumns& columns) {
  std::vector<FloorReward> rewards;
  for (auto [type, count] : columns)
    if (floor.*type) rewards.push_back({floor.*type, floor.*count});
  return rewards;
}

using Recipe = ItemCraftScript;
constexpr Numbered materialTypes{&Recipe::material1Type, &Recipe::material2Type, &Recipe::material3Type,
                                 &Recipe::material4Type, &Recipe::material5Type, &Recipe::material6Type};
constexpr Numbered materialCosts{&Recipe::cost1Count, &Recipe::cost2Count, &Recipe::cost3Count,
                                 &Recipe::cost4Count, &Recipe::cost5Count, &Recipe::cost6Count};

}  // namespace

std::vector<MailReward> GetRewardList(const PostData& mail) {
  std::vector<MailReward> rewards;
  for (int n = 1; n <= mailCounts.size(); ++n)
    if (auto count = mailCounts.Get(mail, n))
      rewards.push_back({mailTypes.Get(mail, n), count, mailEnhances.Get(mail, n), mailAwakes.Get(mail, n)});
  return rewards;
}
List<Ref<ItemData>> GetRewardItemDataList(const PostData& mail, std::int64_t accountID) {
  auto items = List<Ref<ItemData>>::Empty();
  for (auto& reward : GetRewardList(mail)) {
    auto item = New<ItemData>();
    item->AccountID = accountID;
    item->ItemUID = -1;
    item->ItemType = reward.itemType;
    item->ItemCount = reward.count;
    item->enhance = reward.enhance;
    item->awake = reward.awake;
    items.push_back(item);
  }
  return items;
}
List<Ref<ItemData>> GetRewardItemDataList(const List<Ref<PostData>>& mails, std::int64_t accountID) {
  auto all = List<Ref<ItemData>>::Empty();
  for (auto& mail : mails)
    for (auto& item : GetRewardItemDataList(*mail, accountID)) all.push_back(item);
  return all;
}

std::vector<FloorReward> ClearRewardList(const FOCRewardScript& floor) { return Filled(floor, clearColumns); }
std::vector<FloorReward> TreasureRewardList(const FOCRewardScript& floor) { return Filled(floor, treasureColumns); }

Ref<ItemData> GetResultItem(const ItemCraftScript& recipe) { return ItemOf(recipe.resultType, recipe.resultCount); }
List<Ref<ItemData>> GetMaterialList(const ItemCraftScript& recipe) {
  auto items = List<Ref<ItemData>>::Empty();
  for (int n = 1; n <= materialTypes.size(); ++n)
    if (auto type = materialTypes.Get(recipe, n)) {
      auto item = New<ItemData>();
      item->ItemType = type;
      item->UsedCount = materialCosts.Get(recipe, n);
      items.push_back(item);
    }
  return items;
}

}  // namespace ExtendedHelper
