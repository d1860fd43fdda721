/*
 * Presents one item number as either a unit or a weapon. The type inside the number decides which
 * nodes are visible; table rows then supply name, rarity and pictures. Units go through
 * LargeFigure, which waits for figure data and falls back to a portrait, and weapons load a single
 * image. The free functions at the end work from the number alone, so they serve without a
 * FeaturedItem.
 */
#include "ui/items/featured_item.hpp"

#include "model/popups/common.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

Task<> LargeFigure::Load(Ref<UnitInfoScript> unit) {
  // Numbers this request. If a second unit is asked for while the first still loads, turn_ becomes
  // 2, and the first, holding 1, gives up after its wait without touching the nodes.
  int turn = ++turn_;
  auto figure = co_await Icons::GetUnitDetailData(unit);
  if (turn != turn_) co_return;
  figure_->node().SetActive(bool(figure));
  // Exactly one of the two is visible, which is what IsFigure relies on.
  portrait_->node().SetActive(!figure);
  if (!figure) co_return portrait_->Init(unit->unitID);
  figure_->SetData(figure);
  figure_->Play("idle", true);
}

void FeaturedItem::Start() {
  weaponInfoButton->clicked.SubscribeFirst(1, this, [this] {
    auto tip = New<PBDetailToolTipCommon>();
    // Read at the click, so one subscription serves whichever item was shown last.
    tip->itemType = shown_;
    tip->awake = 6;                                          // as it is when it has fully grown
    tip->enhance = 30;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupDetailToolTipCommon, tip);
  });
}

void FeaturedItem::Show(std::int64_t itemType) {
  shown_ = itemType;
  auto item = DataManager::GetItemInfoScriptData(itemType);
  bool isUnit = ExtendedHelper::GetItemType(itemType) == ItemType::Unit;
  auto unit = isUnit ? DataManager::GetUnitInfo(ExtendedHelper::GetItemType2ID(itemType)) : nullptr;
  unitObj->SetActive(isUnit);
  classIcon->node().SetActive(isUnit);
  weaponImage->node().SetActive(!isUnit);
  weaponInfoButton->node().SetActive(!isUnit);
  // By now the nodes fit the kind of item, but without a row the texts and pictures keep what they
  // had.
  if (!item || (isUnit && !unit)) return;
  nameText->SetPlain(NameOf(itemType));
  // Units have no tier here and pass 0.
  rarityText->SetPlain(GameTexts::GetEquipItemRarityToString(int(item->rarity), isUnit ? 0 : int(item->itemTier)));
  rarityText->SetColor(GameTexts::GetEquipItemRarityToStringColor(int(item->rarity)));
  if (unit) {
    figure_.Show(unit);
    Run(Icons::LoadClassTypeIconAsync(classIcon, unit->classType, "b"));
    Run(Icons::LoadRegionTypeAsync(regionIcon, unit->regionType, "d"));
  } else Run(Icons::LoadResourceIconAsync(weaponImage, itemType, Icons::Scale::Large));
  // For a unit the second half isn't evaluated, so the region sign loaded above isn't replaced.
  // For a weapon the call both loads the sign and tells whether there is one.
  regionIcon->node().SetActive(isUnit || ShowWhoWears(regionIcon, itemType));
}

// A unit without a row falls through to the name lookup for items.
std::string NameOf(std::int64_t itemType) {
  if (ExtendedHelper::GetItemType(itemType) == ItemType::Unit)
    if (auto unit = DataManager::GetUnitInfo(ExtendedHelper::GetItemType2ID(itemType)))
      return Managers::String().GetString(unit->nameID);
  return Managers::String().GetString(DataManager::GetItemName(itemType));
}

static Ref<IgnitionWeaponInfoScript> WeaponRow(std::int64_t weapon) {
  return Tables().IgnitionWeaponInfo.Find(&IgnitionWeaponInfoScript::itemType, weapon);
}
bool ShowWhoWears(Handle<Image> icon, std::int64_t weapon, const std::string& regionStyle) {
  auto row = WeaponRow(weapon);
  if (!row) return false;
  // The loading runs on the icon itself, since a free function has no component of its own. Any
  // other target type starts nothing and returns false.
  if (row->targetType == EquipLimitTargetType::UnitID)
    icon->Run(Icons::GetBattleSkillIconImage(icon, row->targetID, SkillType::FriendShip, "_b"));
  else if (row->targetType == EquipLimitTargetType::UnitRegion)
    icon->Run(Icons::LoadRegionTypeAsync(icon, row->targetID, regionStyle));
  else return false;
  return true;
}
std::string WhoWears(std::int64_t weapon) {
  auto row = WeaponRow(weapon);
  if (row && row->targetType == EquipLimitTargetType::UnitRegion)
    return GameTexts::GetRegionTypeString(UnitRegionType(row->targetID));
  auto unit =
      row && row->targetType == EquipLimitTargetType::UnitID ? DataManager::GetUnitInfo(row->targetID) : nullptr;
  // Empty when the weapon has no row, another target type or an unknown unit.
  return unit ? Managers::String().GetString(unit->nameID) : "";
}

static const Registered<FeaturedItem> registered("FeaturedItem");
