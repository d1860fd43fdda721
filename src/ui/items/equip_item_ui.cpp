/*
 * Fills an item card from one piece of item data and switches its optional marks on or off. Init
 * stores the item first, because the methods it then calls read it back from info, while the table
 * row is handed to those that need it. Texts and marks are set at once; pictures arrive later
 * through coroutines. An item without a table row turns the card into an empty cell. The forge and
 * artifact marks share one way of showing a grade, and hasUnitStat remains readable afterwards.
 */
#include "ui/items/equip_item_ui.hpp"

#include "model/rules/items.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/equipment/equipment.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/text/time_left.hpp"

using namespace Defines;

// Here, so that it is compiled once and not in every screen.
EquipItemUI::EquipItemUI() = default;

void EquipItemUI::Init(const Ref<ItemData>& item) {
  info = item;
  auto row = item ? DataManager::GetItemInfoScriptData(item->ItemType) : nullptr;
  if (!row) {
    // Two loops, because the members of a braced list must share one type and these are links to
    // nodes, those below links to images.
    for (auto* part : {&enhanceObj, &acceImageObj, &eventTimeObj, &NonBindObj, &timeRewardObj, &equipArtifactObj,
                       &unitStatParent, &selectUnitObj})
      Show(*part, false);
    for (auto* part : {&iconImage, &stat1, &stat2, &stat3}) Show(*part, false);
    Show(itemCount, false);
    if (transcendObj) marks_.ShowItem({});
    // Makes a picture that is still loading fail the check at the end of ShowIcon, so that it
    // can't appear in the empty cell. It also makes the next item load its picture anew.
    pictured_ = 0;
    return ShowFrame(ItemRarity::Normal);
  }
  Show(enhanceObj, item->enhance > 0);
  if (enhanceText) enhanceText->SetText(item->enhance);
  if (transcendObj) marks_.ShowItem(*item);
  ShowFrame(row->rarity);
  ShowAmount(*row);
  ShowMarks(*row);
  ShowForged(*row);
  ShowArtifact();
  ShowUnit(*row);
  if (iconImage) Run(ShowIcon());
}

void EquipItemUI::ShowFrame(ItemRarity rarity) {
  // The frames are numbered from 0, one below the rarity's own number, and held within 0 to 5: a
  // rarity of 4 gives weapon_gradebx_3, and one of 0 still gives weapon_gradebx_0.
  int grade = std::clamp(int(rarity) - 1, 0, 5);
  if (rarityImage)
    Run(Icons::Show(rarityImage, Icons::Named("ui/resource/weapon", "weapon_gradebx_{}", grade),
                    Icons::IfMissing::Keep));
}
// Hides the old picture while the new one loads. An item that equals pictured_ skips the loading
// and is just made visible.
Task<> EquipItemUI::ShowIcon() {
  // Copied before the wait, since info may hold another item by the time the picture has come.
  auto item = info->ItemType;
  if (std::exchange(pictured_, item) != item) {
    iconImage->node().SetActive(false);
    co_await Icons::LoadResourceIconAsync(iconImage, item, Icons::Scale::Medium);
  }
  // If the card got another item meanwhile, pictured_ differs and this call leaves the node to the
  // later one.
  if (iconImage && pictured_ == item) iconImage->node().SetActive(true);
}

// Amounts appear for items of the etc type, hours for those that IsImmediateClearRewardItem
// accepts; the hours come out of the item number itself, through GetItemType3ID.
void EquipItemUI::ShowAmount(const ItemInfoScript& row) {
  bool counted = ExtendedHelper::IsEtcTypeItem(ExtendedHelper::GetItemType(row.ItemType));
  Show(itemCount, counted);
  if (counted && itemCount) itemCount->SetText(Extension::ValueToString(ExtendedHelper::GetAvailableCount(*info)));
  bool timed = ExtendedHelper::IsImmediateClearRewardItem(row.ItemType);
  Show(timeRewardObj, timed);
  if (timed && timeRewardText) ShowHours(*timeRewardText, ExtendedHelper::GetItemType3ID(row.ItemType));
}
void EquipItemUI::ShowMarks(const ItemInfoScript& row) {
  bool accessory = ExtendedHelper::GetItemEquipGroupType(row.ItemType) == ItemEquipGroupType::Accessory;
  Show(acceImageObj, accessory);
  if (accessory && acceImage)
    Run(Icons::Show(acceImage, Icons::Named("ui/scene/equip", "equip_set_icon_{}", row.setID)));
  // Either limit is enough: a limited-time type or a positive limitedExpItem.
  Show(eventTimeObj, row.limitedTimeItem != LimitedTimeItemType::Not || row.limitedExpItem > 0);
  Show(NonBindObj, info->bindType == ItemBindType::None);
}

// Random stats ----------------------------------------------------------------------------------

void EquipItemUI::ShowGrade(const Handle<Image>& mark, bool shown, int grade) {
  // Marks are optional in the template, so one that is missing is passed over.
  if (!mark) return;
  mark->node().SetActive(shown);
  // Being static, this has no component to run the loading on, hence engine::Start. A hidden mark
  // loads nothing.
  if (shown) engine::Start(Icons::LoadForgeGradeIcon(mark, grade));
}
void EquipItemUI::ShowForged(const ItemInfoScript& row) {
  static constexpr auto types = NUMBERED(EquipmentForgeData, statType, 3);
  static constexpr auto values = NUMBERED(EquipmentForgeData, statValue, 3);
  // Stays null for an item that can't be forged or has no forge data; then the three marks below
  // are hidden.
  auto forged =
      DataManager::CheckPossibleForgeItem(row.ItemType) ? ZKUserInfo::GetForgeDataByItemUID(info->ItemUID) : nullptr;
  auto group = ExtendedHelper::GetItemEquipGroupType(row.ItemType);
  int number = 0;
  for (auto* mark : {&stat1, &stat2, &stat3}) {
    // Moves number on, so this must come before the value is read below: the first mark takes
    // statType 1 and statValue 1, the second takes 2 and 2.
    auto type = forged ? types.Get(*forged, ++number) : EStatType::NONE;
    ShowGrade(*mark, type != EStatType::NONE,
              forged ? DataManager::GetEquipForgeStatGrade(group, type, values.Get(*forged, number)) : 0);
  }
}
void EquipItemUI::ShowArtifact() {
  static constexpr auto types = NUMBERED(ArtifactData, statType, 8);
  static constexpr auto values = NUMBERED(ArtifactData, statValue, 8);
  auto artifact = DataManager::CheckPossibleArtifactItem(info->ItemType)
                      ? ZKUserInfo::GetArtifactDataByItemUID(info->ItemUID)
                      : nullptr;
  Show(equipArtifactObj, bool(artifact));
  if (!artifact) return;
  int number = 0;
  // Marks and stats are paired by their order in the template, counted from 1; eight stats can be
  // read. As with forging, the type has to be read first because it advances number.
  for (auto& mark : artifactStats) {
    auto type = types.Get(*artifact, ++number);
    ShowGrade(mark, type != EStatType::NONE,
              DataManager::GetEquipArtifactStatGrade(type, values.Get(*artifact, number)));
  }
}

// Its unit --------------------------------------------------------------------------------------

void EquipItemUI::ShowUnit(const ItemInfoScript& row) {
  auto bound = ZKUserInfo::GetEquipUnitStatByItemUID(info->ItemUID);
  // Being bound isn't enough: the rarity must also lie above Hero. True implies that bound exists,
  // which the last line of this method relies on.
  hasUnitStat = bound && row.rarity > ItemRarity::Hero;
  Show(selectUnitObj, DataManager::IsSelectUnitEquipItem(info));
  // An artifact names its unit itself, but a unit stat goes before it. With an equipUnitID of 0
  // both the parent and the picture are hidden.
  if (auto artifact = ZKUserInfo::GetArtifactDataByItemUID(info->ItemUID); artifact && !hasUnitStat) {
    Show(unitStatParent, artifact->equipUnitID > 0);
    return ShowUnitIcon(artifact->equipUnitID);
  }
  Show(unitStatParent, hasUnitStat);
  if (hasUnitStat) ShowUnitIcon(bound->unitID);
}
void EquipItemUI::ShowUnitIcon(int unitID) {
  Show(unitStatImage, unitID > 0);
  if (unitStatImage && unitID > 0)
    Run(Icons::GetBattleSkillIconImage(unitStatImage, unitID, SkillType::FriendShip, "_b"));
}

static const Registered<EquipItemUI> registered("EquipItemUI");
