/*
 * Fills two stat sheets of an item. The first shows base stat, options and set bonuses, and the
 * skills of an ignition weapon; the second shows the base stat and the ignition part alone. Both
 * draw their transcend options through IgnitionTranscendLine, which greys out what the weapon
 * hasn't reached. The lists are emptied before they are filled, so a sheet can be given one item
 * after another.
 */
#include "ui/items/equip_item_stat_info.hpp"

#include "model/rules/items.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/item_catalogue.hpp"

using Defines::ItemEquipGroupType;

void EquipItemStatInfoUI::Init(const ItemData& item, int piecesWorn) {
  base_.Clear();
  options_.Clear();
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  if (!row) return;
  // A base stat that is missing or 0 gets no line.
  if (auto main = DataManager::CalculateAndGetItemBaseStat(item, item.enhance); main && main->value)
    base_.Add().Init(main->stat, main->value);
  for (auto& option : DataManager::GetItemOptionStat(item.ItemType, item.awake))
    if (option.value) options_.Add().Init({option.stat, option.value, option.value, item.awake, 0}, 0);
  optionStatLineObj->SetActive(options_.size() > 0);
  // The result is the second number of the set count, after the pieces worn; 0 hides the set part.
  int pieces = bonuses_.Show(row->setID, {.worn = piecesWorn});
  setStatLineObj->SetActive(pieces > 0);
  setStatCount->SetText(piecesWorn, pieces);
  ShowIgnition(item);
  // Back to the start, as the sheet may have been scrolled for the item before.
  rect->content->SetAnchoredPosition({});
}

static bool IsIgnitionWeapon(const ItemData& item) {
  return ExtendedHelper::GetItemEquipGroupType(item.ItemType) == ItemEquipGroupType::IngnitionWeapon;
}
static Color ColorOf(const IgnitionWeaponTranscendScript& option, const ItemData& weapon) {
  // An option for transcend 3 is grey at enhance 2 and has the default colour from 3 on.
  return option.transcend > weapon.enhance ? Color(0.5f, 0.5f, 0.5f, 1) : Color();
}

void EquipItemStatInfoUI::ShowIgnition(const ItemData& item) {
  bool ignition = IsIgnitionWeapon(item);
  ignitionObj->SetActive(ignition);
  // Emptied before the return, or another item would keep the option lines of the weapon shown
  // before it.
  transcend_.Clear();
  if (!ignition) return;
  auto skills = DataManager::GetIgnitionSkillDesc(item);
  ignitionActiveDesc->SetStringID(skills.active);
  ignitionPassiveDesc->SetStringID(skills.passive);
  for (auto& option : skills.options) transcend_.Add().Init(*option, item);
}

void IgnitionTranscendLine::Init(const IgnitionWeaponTranscendScript& option, const ItemData& weapon) {
  ignitionTranscendCount->SetText(option.transcend);
  ignitionTrascendDesc->SetStringID(option.transcendAddEffectStr, ColorOf(option, weapon));
}

void IgnitionWeaponTranscendStatUI::Init(const ItemData& item) {
  base_.Clear();
  options_.Clear();
  if (auto main = DataManager::CalculateAndGetItemBaseStat(item, item.enhance); main && main->value)
    base_.Add().Init(main->stat, main->value);
  bool ignition = IsIgnitionWeapon(item);
  for (auto* part : {ignitionActiveLine.get(), ignitionPassiveLine.get(), &ignitionActiveDesc->node(),
                     &ignitionPassiveDesc->node()})
    part->SetActive(ignition);
  // Other items get an empty description, so that the next line hides the options' part for them
  // too.
  auto skills = ignition ? DataManager::GetIgnitionSkillDesc(item) : DataManager::IgnitionSkillDesc();
  ignitionTranscendLine->SetActive(!skills.options.empty());
  if (!ignition) return;
  ignitionActiveDesc->SetStringID(skills.active);
  ignitionPassiveDesc->SetStringID(skills.passive);
  for (auto& option : skills.options) options_.Add().Init(*option, item);
}

static const Registered<EquipItemStatInfoUI> registered("EquipItemStatInfoUI");
static const Registered<IgnitionTranscendLine> option("IgnitionTranscendLine");
static const Registered<IgnitionWeaponTranscendStatUI> sheet("IgnitionWeaponTranscendStatUI");
