#pragma once
// What players get by the server's own rules, where no table tells of it. The packer counts on this when it asks
// whether everything in the world can be had. So a feature names what it gives with Given, which knows nothing else:
//
//   constexpr auto Ticket = Given(ItemTicketType::OtherWorldBoss);
#include <algorithm>

#include "model/rules/item_numbers.hpp"

namespace sample {

inline constexpr std::int64_t OwnGifts[] = {
    Extension::ToID(Defines::ItemCoinType::Gold),
    Extension::ToID(Defines::ItemCoinType::TradeCoin),
    Extension::ToID(Defines::ItemExperienceType::UnitExp),
    Extension::ToID(Defines::ItemNameHunt::NameHunt),
    Extension::ToID(Defines::ItemMaterialType::CitizenReward, 1),
    Extension::ToID(Defines::ItemMaterialType::AgitRoomLevelUp),
    Extension::ToID(Defines::ItemTicketType::RicePot),
    Extension::ToID(Defines::ItemTicketType::RicePotHardFree),
    Extension::ToID(Defines::ItemTicketType::OtherWorldBoss),
    Extension::ToID(Defines::ItemTicketType::WorldRankerArena),
    Extension::ToID(Defines::ItemTicketType::EventDeungeonTicket),
    Extension::ToID(Defines::ItemTicketType::AncientEventDungeonFree),
    Extension::ToID(Defines::ItemTicketType::SeasonalEvent),
    Extension::ToID(Defines::GachaMileageType::SeasonalEventMileage),
    Extension::ToID(Defines::AgitDecoType::AgitDecoAmbience, 1),
    Extension::ToID(Defines::AgitDecoType::AgitDecoFloor, 1),
    Extension::ToID(Defines::AgitDecoType::AgitDecoFloor, 4),
    Extension::ToID(Defines::AgitDecoType::AgitDecoFloor, 5),
    Extension::ToID(Defines::AgitDecoType::AgitDecoWall, 1),
    Extension::ToID(Defines::ItemEquipType::Artifact, 1),  // what a lesser one can be raised to
};

template <class Kind>
consteval std::int64_t Given(Kind kind, std::int32_t id = 0) {
  auto item = Extension::ToID(kind, id);
  if (std::ranges::find(OwnGifts, item) == std::end(OwnGifts)) throw "OwnGifts lacks it";
  return item;
}

// Summons bring every unit that players can have, and every ignition weapon, but for ancients, who have their own ways.
inline bool IsDrawn(const ItemInfoScript& item) {
  if (item.rarity == Defines::ItemRarity::Ancient) return false;
  if (ExtendedHelper::GetItemEquipType(item) == Defines::ItemEquipType::IgnitionWeapon) return true;
  return ExtendedHelper::GetItemType(item) == Defines::ItemType::Unit &&
         Tables().UnitInfo.Find(&UnitInfoScript::unitID, ExtendedHelper::GetItemType2ID(item),
                                [](auto& unit) { return unit.onList == 1; });
}

}  // namespace sample
