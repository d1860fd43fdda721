// Where players find things, for the screens that tell it: the table ItemDropInfo follows from those that give them.
#include <nlohmann/json.hpp>

#include "model/rules/numbered.hpp"
#include "world.hpp"

using Define::EItemDropType;
using namespace Defines;

namespace {

// rows keeps the order of the calls, while known_ remembers what is already among them, so both
// have to grow together in Add.
class Finds {
 public:
  List<Ref<Record>> rows;

  void Add(std::int64_t item, EItemDropType place, std::int64_t arg1 = 0, std::int64_t arg2 = 0) {
    // An empty reward column of 0 ends here, so callers can pass all their columns unasked. The
    // place and both arguments belong to the key: an item may have many rows, but the same find
    // has one.
    if (item <= 0 || !known_.insert({item, place, arg1, arg2}).second) return;
    auto row = New<ItemDropInfo>();
    row->itemType = item, row->dropType = place, row->arg1 = arg1, row->arg2 = arg2;
    rows.push_back(row);
  }
  void AddFights() {
    using enum EItemDropType;
    for (auto& row : Tables().RealTimeDropResult) Add(row->itemType, RICEPOT_REALTIME, row->dungeonArea);
    // Monsters are joined with their drops by dropGroup. Two monsters of one dungeon that share a
    // group repeat the same finds, which Add drops.
    for (auto& monster : Tables().RicepotHardMonster)
      for (auto& row : Tables().RicepotHardDropReward.All(&RicepotHardDropRewardScript::dropGroup, monster->dropGroup))
        Add(row->itemType, RICEPOT_HARD, monster->DungeonID);
    for (auto& row : Tables().RegionFloorWaveReward)
      for (auto item : {row->rewardType, row->rewardType2, row->rewardType3, row->rewardType4})
        Add(item, REGION_DUNGEON, row->DungoenID);
    for (auto& row : Tables().DailyFixRewardInfo)
      Add(row->RewardType, DAILY_DUNGEON_FIX, int(row->dungeonType), row->dungeonLevel);
    for (auto& row : Tables().DailyViewReward)
      Add(row->RewardType, DAILY_DUNGEON_RAND, int(row->dungeonType), row->dungeonLevel);
    for (auto& row : Tables().BossScoreDailyReward)
      for (auto item : {row->rewardIteamType1, row->rewardIteamType2}) Add(item, BOSS_RAID_DAY, int(row->BossType));
    for (auto& row : Tables().BossScoreRankingReward)
      for (auto item : {row->rewardIteamType1, row->rewardIteamType2}) Add(item, BOSS_RAID_RANK, int(row->BossType));
    for (auto& row : Tables().GuildDungeonReward) Add(row->rewardType, GUILD_DUNGEON, row->dungeonLevel);
  }
  void AddShop(const Json& shop) {               // what isn't sold in a tab can't be looked up there
    std::set<std::int64_t> sold;
    // Goods without a subTab count as 0 and are left out, as are those paid with "Cash". Goods
    // that don't name a costType stay in.
    for (auto& goods : shop.value("shopInfos", Json::array()))
      if (goods.value("subTab", 0) > 0 && goods.value("costType", "") != "Cash")
        sold.insert(goods["goodsID"].get<int>());
    for (auto& row : Tables().GoodsRewardGroup)
      if (sold.count(row->goodsID)) Add(row->rewardType, EItemDropType::SHOP, row->goodsID);
  }
  void AddCrafts() {
    // The last column is a value of a condition and need not be an item, so each value is looked
    // up in ItemInfo before it counts as a material.
    constexpr Numbered materials{&ItemCraftScript::material1Type, &ItemCraftScript::material2Type,
                                 &ItemCraftScript::material3Type, &ItemCraftScript::material4Type,
                                 &ItemCraftScript::material5Type, &ItemCraftScript::materialEquipConditionValue1};
    for (auto& row : Tables().ItemCraft) {
      // The two kinds of row point at each other: that of the result names its first material, and
      // that of a material names the result.
      Add(row->resultType, EItemDropType::ITEM_CRAFT, row->material1Type);
      for (auto material : materials)
        if (Tables().ItemInfo.Find(&ItemInfoScript::ItemType, std::int64_t((*row).*material)))
          Add((*row).*material, EItemDropType::ITEM_CRAFT_MATERIAL, row->resultType);
    }
  }
  void AddDecompositions() {
    using enum EItemDropType;
    // Picks the place by the group of equipment: whatever is neither of the two groups named here
    // counts as plain equipment. The callers hand over three places for fixed rewards, or three
    // for random ones.
    auto add = [&](ItemEquipGroupType group, std::int64_t item, EItemDropType equipment, EItemDropType accessory,
                   EItemDropType ignition) {
      Add(item, group == ItemEquipGroupType::Accessory         ? accessory
                : group == ItemEquipGroupType::IngnitionWeapon ? ignition
                                                               : equipment);
    };
    for (auto& row : Tables().EquipDecompFixReward)
      add(row->equipGroup, row->rewardItemType, EQUIP_DECOMP, ACCESSORY_DECOMP, INGNITION_DECOMP);
    for (auto& row : Tables().EquipDecompRatioReward)
      add(row->equipGroup, row->rewardType, EQUIP_DECOMP_RAND, ACCESSORY_DECOMP_RAND, INGNITION_DECOMP_RAND);
    for (auto& row : Tables().PetDecomposition) Add(row->itemType, PET_DECOMP);
  }
  void AddExpeditions() {
    for (auto& row : Tables().AgitExpeditionRewardItem) Add(row->rewardItemType, EItemDropType::AGIT_EXPEDITION);
  }

 private:
  std::set<std::tuple<std::int64_t, EItemDropType, std::int64_t, std::int64_t>> known_;
};

}  // namespace

// The tables read by these steps must be filled before the call. PackTable comes last, when all
// rows are there.
void AddFinds(World& world) {
  Finds finds;
  finds.AddFights();                             // in the order in which screens list them
  finds.AddDecompositions();
  finds.AddShop(ReadSource(world, world.source / "shop.json"));
  finds.AddCrafts();
  finds.AddExpeditions();
  PackTable(world, Tables().ItemDropInfo, finds.rows);
}
