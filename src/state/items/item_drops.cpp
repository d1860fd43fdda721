/*
 * Looks up where items come from and names those sources for screens and developers. The three
 * lookups filter one drop table and hand their result to OrAbsent. FarmingName maps a drop type to
 * a string id, and the two checks and GetFarmingName rest on that id. What arg1 holds depends on
 * the drop type, for instance a floor, a dungeon ID or a story chapter, so read it together with
 * dropType.
 */
#include "state/items/item_drops.hpp"

#include "core/managers.hpp"
#include "state/story/story_places.hpp"

using From = Define::EItemDropType;

namespace DataManager {

static List<Ref<ItemDropInfo>> OrAbsent(List<Ref<ItemDropInfo>> sources) {
  return sources.empty() ? List<Ref<ItemDropInfo>>() : sources;
}

List<Ref<ItemDropInfo>> GetItemDropInfo(std::int64_t itemType) {
  return OrAbsent(Tables().ItemDropInfo.All(&ItemDropInfo::itemType, itemType));
}
List<Ref<ItemDropInfo>> GetRicePotItemDropInfo(std::int64_t floor) {
  // Sources of other types may carry the same number in arg1, so the filter on dropType keeps a
  // floor from matching, say, a dungeon ID.
  return OrAbsent(Tables().ItemDropInfo.All(
      &ItemDropInfo::arg1, floor, [](auto& source) { return source.dropType == From::RICEPOT_REALTIME; }));
}
List<Ref<ItemDropInfo>> GetRicePotHardItemDropInfo(std::int64_t dungeonID) {
  return OrAbsent(Tables().ItemDropInfo.All(
      &ItemDropInfo::arg1, dungeonID, [](auto& source) { return source.dropType == From::RICEPOT_HARD; }));
}

// The string id of a source's name; 0 for those that screens don't list.
static constexpr int Fight = 1547;
// A type that returns Fight here also becomes a drop type for IsDropType.
static int FarmingName(From source) {
  switch (source) {
    case From::FIELD:
    case From::DAILY_DUNGEON_FIX:
    case From::DAILY_DUNGEON_RAND:
    case From::BOSS_RAID_DAY:
    case From::BOSS_RAID_RANK:
    case From::RICEPOT_REALTIME:
    case From::REGION_DUNGEON:
    case From::GUILD_DUNGEON:
    case From::RICEPOT_HARD: return Fight;
    case From::ITEM_CRAFT: return 19742;
    case From::AGIT_EXPEDITION: return 20995;
    case From::EQUIP_DECOMP:
    case From::EQUIP_DECOMP_RAND: return 21012;
    case From::ACCESSORY_DECOMP:
    case From::ACCESSORY_DECOMP_RAND: return 21013;
    case From::INGNITION_DECOMP:
    case From::INGNITION_DECOMP_RAND: return 21014;
    case From::SHOP: return 23836;
    case From::PET_DECOMP: return 49790;
    default: return 0;
  }
}
// FIELD gives 1547 and passes both checks, SHOP gives 23836 and passes just IsGetType,
// STORY_REWARD gives 0 and passes neither.
bool IsDropType(const ItemDropInfo& source) { return FarmingName(source.dropType) == Fight; }
bool IsGetType(const ItemDropInfo& source) { return FarmingName(source.dropType); }
std::string GetFarmingName(const ItemDropInfo& source) {
  auto name = FarmingName(source.dropType);
  // Ask IsGetType first to avoid this exception.
  if (!name) throw std::out_of_range("items don't come from there");
  return Managers::String().GetString(name);
}
std::string GetDropDesc(const ItemDropInfo& source) {
  switch (source.dropType) {
    case From::FIELD: return Format("필드{0}{1}", Defines::DropTier(source.arg1), source.arg2);
    case From::STORY_REWARD:
      return Format("스토리{0}-{1}", DataManagerExtension::GetChapter(source.arg1),
                    DataManagerExtension::GetStage(source.arg2));
    case From::ITEM_CRAFT_MATERIAL: return "제작";
    default: throw std::out_of_range("there is no label for that source");
  }
}

}  // namespace DataManager
