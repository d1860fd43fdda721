#pragma once
#include "engine/ui/controls.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

// An item's name in the colour of its rarity, and what that is called; false for an unknown item.
inline bool ShowItemName(std::int64_t itemType, ZWTMPro& name, ZWTMPro& rarity) {
  auto row = DataManager::GetItemInfoScriptData(itemType);
  if (!row) return false;
  name.SetStringID(row->nameID, GameTexts::GetEquipItemRarityToStringColor(int(row->rarity)));
  rarity.SetText(GameTexts::GetEquipItemRarityToString(int(row->rarity), int(row->itemTier)));
  return true;
}

// A popup with an item at its head.
template <class Arg>
class ItemPopup : public PopupOf<Arg> {
 public:
  Link<ResourceIconUI> resourceIcon{this, "resourceIcon"};
  Link<ZWTMPro> itemName{this, "itemName"}, rarityText{this, "rarityText"};
  Link<Button> closeBtn{this, "closeBtn"};

 protected:
  bool ShowItem() {  // false for an unknown one
    closeBtn->clicked.SubscribeFirst(3, this, [this] { this->Close(); });
    resourceIcon->Init(this->arg->itemType);
    return ShowItemName(this->arg->itemType, *itemName, *rarityText);
  }
};
