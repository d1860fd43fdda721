#include "ui/items/equip_item_stat_info.hpp"

#include "model/rules/items.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/text/game_texts.hpp"

using Defines::ItemEquipGroupType;

void EquipItemStatInfoUI::Init(const ItemData& item, int piecesWorn) {
  base_.Clear();
  options_.Clear();
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  if (!row) return;
  if (auto main = DataManager::CalculateAndGetItemBaseStat(item, item.enhance); main && main->value)
    base_.Add().Init(main->stat, main->value);
  for (auto& option : DataManager::GetItemOptionStat(item.ItemType, item.awake))
    if (option.value) options_.Add().Init(option.stat, option.value);
  optionStatLineObj->SetActive(options_.size() > 0);
  int pieces = bonuses_.Show(row->setID, {.worn = piecesWorn});
  setStatLineObj->SetActive(pieces > 0);
  setStatCount->SetText(piecesWorn, pieces);
  ShowIgnition(item);
  rect->content->SetAnchoredPosition({});
}

void EquipItemStatInfoUI::ShowIgnition(const ItemData& item) {
  constexpr Color Closed{0.5f, 0.5f, 0.5f, 1}, Open{1, 1, 1, 1};
  bool ignition = ExtendedHelper::GetItemEquipGroupType(item.ItemType) == ItemEquipGroupType::IngnitionWeapon;
  ignitionObj->SetActive(ignition);
  transcend_.Clear();
  if (!ignition) return;
  auto skills = DataManager::GetIgnitionSkillDesc(item);
  ignitionActiveDesc->SetStringID(skills.active);
  ignitionPassiveDesc->SetStringID(skills.passive);
  for (auto& option : skills.options)
    transcend_.Add().SetStringID(option->transcendAddEffectStr, option->transcend > item.enhance ? Closed : Open);
}

static const Registered<EquipItemStatInfoUI> registered("EquipItemStatInfoUI");
