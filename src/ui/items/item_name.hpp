#pragma once
#include "tables/queries/items.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/zw_tmpro.hpp"

// An item's name in the colour of its rarity, and what that is called; false for an unknown item.
inline bool ShowItemName(std::int64_t itemType, ZWTMPro& name, ZWTMPro& rarity) {
  auto row = DataManager::GetItemInfoScriptData(itemType);
  if (!row) return false;
  name.SetStringID(row->nameID, GameTexts::GetEquipItemRarityToStringColor(int(row->rarity)));
  rarity.SetText(GameTexts::GetEquipItemRarityToString(int(row->rarity), int(row->itemTier)));
  return true;
}
