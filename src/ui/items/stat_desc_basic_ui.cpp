/*
 * Builds the full stat panel of one piece of equipment. Init shows the main stat first and hides
 * the whole panel if there is none. It then fills the base passive, the options, the ignition
 * options and the set bonuses in turn, passing a running line index from one to the next, and ends
 * with the forge section and a scroll back to the top.
 */
#include "ui/items/stat_desc_basic_ui.hpp"

#include "engine/ui/widget_tweens.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/equipment.hpp"
#include "state/equipment/forge.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/text/game_texts.hpp"

using Defines::ItemEquipGroupType;

static const Registered<StatDescBasicUI> registered("StatDescBasicUI");

void StatDescBasicUI::Init(const ItemData& item, int selectUnit, const Ref<UnitData>& wearer) {
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  node().SetActive(row && ShowMainStat(item));
  if (!node().ActiveSelf()) return;

  // One count runs through all lists, for the stripes behind every second line.
  int index = ShowBasePassive(item) ? 2 : 1;
  index = ShowOptions(item, *row, selectUnit, index);
  index = ShowIgnitionOptions(item, index);
  // Without a wearer the -1 makes all set lines look alike, while 0 would show them all as not
  // reached.
  int worn = wearer ? SetBonuses::Worn(*wearer, row->setID) : -1;
  setOptionTitle->SetActive(setOptions_.Show(row->setID, {.worn = worn, .stripe = index}) > 0);

  if (forgeOptionUI) {
    bool forge = DataManager::CheckPossibleForgeItem(item.ItemType);
    forgeOptionUI->node().SetActive(forge);
    if (forge) forgeOptionUI->Init(item);
  }
  if (!scrollrect) return;
  // Stopped first, so that leftover scroll speed doesn't work against the tween to the top.
  scrollrect->StopMovement();
  Tweens::AnchoredY(*scrollrect->content, 0, 0.2f);
}

bool StatDescBasicUI::ShowMainStat(const ItemData& item) {
  auto lines = DataManager::GetItemBaseStat(item);
  if (lines.empty()) return false;
  auto stat = lines[0].stat;
  // The gain is today's value less the one computed from the item's initial stats: 120 now and 100
  // at first give 20. A gain of 0 hides the offset object.
  auto value = DataManager::StatCalculate(stat, lines),
       gain = value - DataManager::StatCalculate(stat, DataManager::GetItemInitBaseStat(item));
  stat1TitleText->SetText(GameTexts::GetStatTypeString(stat));
  stat1ValueText->SetText(GameTexts::GetStatValueToString(stat, value));
  if (!stat1OffsetText) return true;
  stat1OffsetObj->SetActive(gain > 0);
  stat1OffsetText->SetText(GameTexts::GetStatValueToString(stat, gain));
  return true;
}

bool StatDescBasicUI::ShowBasePassive(const ItemData& item) {
  auto passive = BasePassiveText(item.ItemType, item.awake);
  ignitionObj->SetActive(!passive.empty());
  if (passive.empty()) return false;
  ignitionStatText->SetPlain(passive);
  if (auto* back = ignitionBackObj ? ignitionBackObj.get() : ignitionObj->Get<Image>()) back->SetEnabled(false);
  return true;
}

int StatDescBasicUI::ShowOptions(const ItemData& item, const ItemInfoScript& row, int selectUnit, int index) {
  // Cleared before the group test, so that an item without options doesn't keep the lines of the
  // one shown before.
  options_.Clear();
  auto group = ExtendedHelper::GetItemEquipGroupType(item);
  if (group != ItemEquipGroupType::EquipWeapon && group != ItemEquipGroupType::EquipArmor) return index;
  // The two lists are read in step by index: entry i of both must be the same option, and first
  // must be at least as long as now.
  auto now = DataManager::GetItemOptionStat(item.ItemType, item.awake),
       first = DataManager::GetItemOptionStat(item.ItemType, 0);
  auto chosen = ZKUserInfo::GetEquipUnitStatByItemUID(item.ItemUID);
  // An explicit unit wins over the one the item is set for; -1 means neither is known. Options
  // that aren't tied to a unit get 0 instead.
  int unitID = selectUnit > 0 ? selectUnit : chosen ? chosen->unitID : -1;
  for (std::size_t i = 0; i < now.size(); ++i)
    if (now[i].value > 0)
      options_.Add().Init({now[i].stat, now[i].value, first[i].value, item.awake, now[i].unitOnly > 0 ? unitID : 0},
                          index++);
  return index;
}

int StatDescBasicUI::ShowIgnitionOptions(const ItemData& item, int index) {
  ignitionOptions_.Clear();
  auto options = DataManager::GetIgnitionWeaponItemOptionStat(item.ItemType);
  // Options without a value take no index either, so the stripes keep alternating.
  for (auto& option : options)
    if (option->value > 0) ignitionOptions_.Add().Init(*option, option->value, item.awake, index++);
  if (awakeTitle) awakeTitle->SetActive(!options.empty());
  return index;
}
