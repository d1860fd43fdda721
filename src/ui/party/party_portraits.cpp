/*
 * Draws party members as portraits with icon, level and, where linked, region. The Init functions
 * pick a unit from the player's own data or from another player's record and pass its numbers to
 * UpdateUI, which shows the widgets or turns them off. The level comes from one of two curves,
 * chosen by the awake value. Nothing here subscribes to changes, so callers draw again when the
 * data changes.
 */
#include "ui/party/party_portraits.hpp"

#include "model/rules/item_numbers.hpp"
#include "model/rules/parties.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/party/parties.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using Defines::UnitRegionType;

static const Registered<PartyUnitProfileUI> partyUnitProfileUI("PartyUnitProfileUI");
static const Registered<PartyUnitProfileAwakenUI> partyUnitProfileAwakenUI("PartyUnitProfileAwakenUI");
static const Registered<UnitProfileUI> unitProfileUI("UnitProfileUI");

static void ShowLevel(const Link<ZWTMPro>& text, int awake, int overcome, std::int64_t exp) {
  if (!text) return;
  // Experience 0 still shows a level; only a negative value hides the text.
  text->node().SetActive(exp >= 0);
  text->SetText(awake < 0 ? DataManager::GetUserLevel(exp) : DataManagerExtension::GetUnitLevel(exp, awake, overcome));
}
static void ShowIcon(ResourceIconUI& icon, int unitID) {
  icon.node().SetActive(true);
  icon.Init(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unitID));
}
template <class T>
static void Hide(const Link<T>& widget) {
  if (widget) widget->node().SetActive(false);
}

void PartyUnitProfileUI::Init(const UserFullData& player) {
  // A reused portrait must not keep the region of the player shown before.
  regionType_ = UnitRegionType::None;
  // An index of 0 wraps to a huge number, which the size check below turns into an empty portrait,
  // just like an index beyond the party.
  auto place = std::size_t(index - 1);
  if (place >= player.partyUnitInfo.size() || !player.partyUnitInfo[place]) return UpdateUI(0);
  auto& unit = *player.partyUnitInfo[place];
  // For the player's own record it stays None, so ShowRegion falls through to GetUnitRegion.
  if (player.AccountID != ZKUserInfo::GetAccountID()) regionType_ = unit.regionType;
  UpdateUI(unit.UnitID, unit.awake, unit.overcome, player.unitLevelExp);
}
void PartyUnitProfileUI::MyUnitInit(Defines::PartyType party) {
  auto unit = ZKUserInfo::GetPartyUnitInfo(party, index - 1);
  node().SetActive(bool(unit));
  if (unit) UpdateUI(unit->UnitID, unit->awake, unit->overcome, ZKUserInfo::my.gameProgressInfo->unitLevelExp);
}
void PartyUnitProfileUI::UpdateUI(int unitID, int awake, int overcome, std::int64_t exp) {
  if (unitID <= 0) {
    // Off leaves the region icon alone, so it is hidden here.
    Hide(regionIcon);
    return Off();
  }
  ShowLevel(levelText, awake, overcome, exp);
  if (regionIcon) ShowRegion(unitID);
  ShowIcon(*profileIcon, unitID);
}
void PartyUnitProfileUI::ShowRegion(int unitID) {
  regionIcon->node().SetActive(true);
  auto unit = DataManager::GetUnitInfo(unitID);
  if (!unit) return;
  // A region fixed in the unit's row wins, then the one the other player chose, and last what
  // GetUnitRegion gives.
  auto region = unit->regionType != UnitRegionType::None ? unit->regionType
                : regionType_ != UnitRegionType::None    ? regionType_
                                                         : DataManagerExtension::GetUnitRegion(*unit);
  Run(Icons::LoadRegionTypeAsync(regionIcon, region, "a"));
}
void PartyUnitProfileUI::Off() {
  Hide(levelText);
  Hide(profileIcon);
}

void PartyUnitProfileAwakenUI::MyUnitInit(const Party& party) {
  auto unit = ZKUserInfo::GetUnitInfo(ExtendedHelper::GetUnitID(party, index - 1));
  // This also switches to the picture of an empty place when there is no unit; the portrait's own
  // node stays active.
  ShowUnit(bool(unit));
  if (unit) UpdateUI(unit->UnitID, unit->awake, unit->overcome, ZKUserInfo::my.gameProgressInfo->unitLevelExp);
}
void PartyUnitProfileAwakenUI::UpdateUI(int unitID, int awake, int overcome, std::int64_t exp) {
  if (unitID < 1) return Off();
  ShowUnit(true);
  ShowLevel(levelText, awake, overcome, exp);
  ShowIcon(*profileIcon, unitID);
  // The marks are drawn only for a unit that has a row in the table.
  if (DataManager::GetUnitInfo(unitID)) marks_.Show(unitID, awake);
}
void PartyUnitProfileAwakenUI::ShowUnit(bool shown) {
  unitInfoParent->SetActive(shown);
  // The empty picture needs both an empty place and the setting; otherwise an empty place shows
  // nothing.
  noneParent->SetActive(!shown && bUseNoneObj);
}

void UnitProfileUI::Init(std::int64_t itemType, std::int64_t exp) {
  profileUI->Init(itemType);
  // Without experience the level text is left untouched, not hidden as in ShowLevel.
  if (exp > 0 && levelText) levelText->SetText(DataManager::GetUserLevel(exp));
  if (!nameText) return;
  auto item = DataManager::GetItemInfoScriptData(itemType);
  nameText->node().SetActive(bool(item));
  if (item) nameText->SetStringID(item->nameID);
}
