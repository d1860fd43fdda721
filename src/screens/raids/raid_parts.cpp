/*
 * Holds what the raid screens share: free entries, the look of a difficulty, unit and member
 * portraits, and the picker that puts a unit into the raid party. A room is drawn from
 * ShowRaidMembers through RaidMemberUI down to ShowUnit. The picker runs from Pick over Choose to
 * Confirm and keeps the slot and the chosen unit in between. Confirm sends a changed copy of the
 * party, so the player's own data are not altered here.
 */
#include "screens/raids/raid_parts.hpp"

#include "core/game_connection.hpp"
#include "core/zelv_setting.hpp"
#include "model/lists.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "state/icons.hpp"
#include "state/party/party_rules.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_power.hpp"
#include "tables/constants.hpp"

using Defines::ConstDefType, Defines::PartyType;

namespace Raids {

int FreeEntries() {
  // The stored number counts entries already used: a maximum of 3 with 1 used leaves 2.
  return int(DataManager::GetConstValue(ConstDefType::WeaklyMultiRaidFreeTicketMax)) -
         ZKUserInfo::my.gameProgressInfo->weeklyRaidDungeonFreeTicket;
}
Color DifficultyColor(int difficulty) {
  auto& colors = ZelvSetting::Instance();
  // Only 0 is normal. Any other level gets the hard colour.
  return difficulty == 0 ? colors.bossRaidNormalColor : colors.bossRaidHardColor;
}
std::string DifficultyName(int difficulty) {
  constexpr int Normal = 19235;
  auto color = DifficultyColor(difficulty);
  // Turns a share from 0 to 1 into a byte, rounded by the added half: 0.5 gives 127.5 + 0.5 = 128,
  // written as 80. A share above 1 would need three digits and break the colour tag.
  auto byte = [](float share) { return int(share * 255 + 0.5f); };
  return fmt::format("<color=#{:02x}{:02x}{:02x}>{}</color>", byte(color.r), byte(color.g), byte(color.b),
                     Managers::String().GetString(Normal + difficulty));
}
void ShowLevel(ZWTMPro& text, const MultiRaidUserClientData& user) {
  // Experience can go on beyond the last level, so the shown level is capped.
  text.SetText(std::min<std::int64_t>(DataManager::GetConstValue(ConstDefType::UnitMaxLevel),
                                      DataManager::GetUserLevel(user.userData->unitLevelExp)));
}
void ShowUnit(ResourceRewardUI& cell, std::int64_t unitID) {
  // An ID of 0 or less is an empty place: the cell is hidden and not filled.
  cell.node().SetActive(unitID > 0);
  if (unitID > 0) cell.Init(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, int(unitID)), -1);
}

}  // namespace Raids

void RaidUnitUI::Show(const Ref<UnitData>& unit) {
  auto row = unit ? DataManager::GetUnitInfo(unit->UnitID) : nullptr;
  // Hidden both for an empty place and for a unit the catalogue does not know. The return below
  // must come before the row is read.
  node().SetActive(bool(row));
  if (!row) return;
  Raids::ShowUnit(*profile, unit->UnitID);
  powerText->SetPlain(Extension::ValueToString(DataManagerExtension::GetBattlePoint(*unit)));
  Run(Icons::LoadClassTypeIconAsync(classTypeImage, row->classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionTypeImage, DataManagerExtension::GetUnitRegion(*row), "a"));
  Run(Icons::Show(elementTypeImage, Icons::GetElementTypeIcon(row->elementalType, "a")));
}

void RaidMemberUI::Show(const MultiRaidUserClientData& user) {
  // The name is optional in the layout, while the level and both units are required.
  if (nickName) nickName->text = user.userData->NickName;
  Raids::ShowLevel(*levelText, user);
  Raids::ShowUnit(*unit1, user.selectUnit1);
  Raids::ShowUnit(*unit2, user.selectUnit2);
}

void ShowRaidMembers(const MultiRaidRoomClientData& room, std::initializer_list<const Link<RaidMemberUI>*> seats) {
  // The seat number advances for vacant seats too, so members keep their places: with party
  // indexes 0 and 2 taken, the first and third widgets show and the second is hidden.
  for (int seat = 0; auto* place : seats) {
    auto user = Find(room.users, &MultiRaidUserClientData::partyIndex, seat++);
    (*place)->node().SetActive(bool(user));
    if (user) (*place)->Show(*user);
  }
}

void BossRaidUnitInfoScrollViewItem::Init(const Ref<UnitData>& unit, int) {
  Info = unit;
  unitUI->Show(unit);
  // An index of 0 or more means the unit is in the raid party already, at whichever position. It
  // is marked and can't be pressed, so no unit is brought twice.
  bool taken = ExtendedHelper::GetPartyUnitIndex(*ZKUserInfo::CopyOfParty(PartyType::MultiRaid), unit->UnitID) >= 0;
  partyObj->SetActive(taken);
  button->interactable = !taken;
  selectObj->SetActive(false);
}
void BossRaidUnitInfoScrollViewItem::Select(bool selected) {
  constexpr Vec3 Grown{1.08f, 1.08f, 1};
  selectObj->SetActive(selected);
  Tween::Scale(unitUI->node(), selected ? Grown : Vec3{1, 1, 1}, selected ? 0.5f : 0.2f);
}

void RaidUnitPicker::Start() {
  units->OnItemClick.Subscribe(this, [this](BossRaidUnitInfoScrollViewItem* item) {
    if (item) Choose(item->Info->UnitID);
  });
  cancelBtn->clicked.Subscribe(this, [this] { node().SetActive(false); });
  confirmBtn->clicked.Subscribe(this, [this] { Confirm(); });
}
void RaidUnitPicker::Pick(int slot) {
  // Set before the early return: with the picker open, a press for the other slot redirects the
  // choice and keeps the list and the selection.
  slot_ = slot;
  if (node().ActiveSelf()) return;
  node().SetActive(true);
  units->SetItemList(ZKUserInfo::GetUnitRarityOrderByDescending());
  // No unit has the ID -1, so this clears the marks and disables confirming. It follows
  // SetItemList because Choose walks the cells.
  Choose(-1);
}
void RaidUnitPicker::Choose(int unitID) {
  unitID_ = unitID;
  for (auto& item : units->GetItem()) item->Select(item->Info->UnitID == unitID);
  confirmBtn->interactable = unitID > 0;
}
void RaidUnitPicker::Confirm() {
  // Works on a copy, so a refused request leaves the player's party as it was. The picker closes
  // without waiting for the answer.
  auto party = ZKUserInfo::CopyOfParty(PartyType::MultiRaid);
  ExtendedHelper::ChangeParty(*party, slot_, unitID_);
  Managers::Server().Send(SetPartyReq(party));
  node().SetActive(false);
}

static const Registered<RaidUnitUI> unit("RaidUnitUI");
static const Registered<RaidMemberUI> member("RaidMemberUI");
static const Registered<BossRaidUnitInfoScrollViewItem> item("BossRaidUnitInfoScrollViewItem");
static const Registered<BossRaidUnitInfoScrollView> list("BossRaidUnitInfoScrollView");
static const Registered<RaidUnitPicker> picker("RaidUnitPicker");
