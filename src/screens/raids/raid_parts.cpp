#include "screens/raids/raid_parts.hpp"

#include "core/game_connection.hpp"
#include "core/zelv_setting.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "model/rules/records.hpp"
#include "state/party/party_rules.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_power.hpp"
#include "tables/constants.hpp"

using Defines::ConstDefType, Defines::PartyType;

namespace Raids {

int FreeEntries() { return int(DataManager::GetConstValue(ConstDefType::WeaklyMultiRaidFreeTicketMax)) - ZKUserInfo::my.gameProgressInfo->weeklyRaidDungeonFreeTicket; }
void ShowDifficulty(ZWTMPro& text, int difficulty) {
  constexpr int Normal = 19235;
  constexpr Color Colors[]{{0.36f, 0.75f, 0.54f, 1}, {0.89f, 0.4f, 0.31f, 1}};
  if (difficulty < 0 || difficulty >= std::ssize(Colors)) return;
  text.SetStringID(Normal + difficulty);
  text.SetColor(Colors[difficulty]);
}
void ShowLevel(ZWTMPro& text, const MultiRaidUserClientData& user) {
  text.SetText(std::min<std::int64_t>(DataManager::GetConstValue(ConstDefType::UnitMaxLevel), DataManager::GetUserLevel(user.userData->unitLevelExp)));
}
void ShowUnit(ResourceRewardUI& cell, std::int64_t unitID) {
  cell.node().SetActive(unitID > 0);
  if (unitID > 0) cell.Init(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, int(unitID)), -1);
}

}  // namespace Raids

void RaidMemberUI::Show(const MultiRaidUserClientData& user) {
  nickName->text = user.userData->NickName;
  Raids::ShowLevel(*levelText, user);
  Raids::ShowUnit(*unit1, user.selectUnit1);
  Raids::ShowUnit(*unit2, user.selectUnit2);
}

void BossRaidUnitInfoScrollViewItem::Init(const Ref<UnitData>& unit, int) {
  Info = unit;
  Raids::ShowUnit(*profile, unit->UnitID);
  powerText->SetPlain(Extension::ValueToString(DataManagerExtension::GetBattlePoint(*unit)));
  auto party = ZKUserInfo::CopyOfParty(PartyType::MultiRaid);
  button->interactable = ExtendedHelper::GetPartyUnitIndex(*party, unit->UnitID) < 0;
  selectObj->SetActive(false);
}

void RaidUnitPicker::Start() {
  units->OnItemClick.Subscribe(this, [this](BossRaidUnitInfoScrollViewItem* item) { if (item) Choose(item->Info->UnitID); });
  cancelBtn->clicked.Subscribe(this, [this] { node().SetActive(false); });
  confirmBtn->clicked.Subscribe(this, [this] { Confirm(); });
}
void RaidUnitPicker::Pick(int slot) {
  slot_ = slot;
  if (node().ActiveSelf()) return;
  node().SetActive(true);
  units->SetItemList(ZKUserInfo::GetUnitRarityOrderByDescending());
  Choose(-1);
}
void RaidUnitPicker::Choose(int unitID) {
  unitID_ = unitID;
  for (auto& item : units->GetItem()) item->selectObj->SetActive(item->Info->UnitID == unitID);
  confirmBtn->interactable = unitID > 0;
}
void RaidUnitPicker::Confirm() {
  auto party = ZKUserInfo::CopyOfParty(PartyType::MultiRaid);
  ExtendedHelper::ChangeParty(*party, slot_, unitID_);
  Managers::Server().Send(SetPartyReq(party));
  node().SetActive(false);
}

static const Registered<RaidMemberUI> member("RaidMemberUI");
static const Registered<BossRaidUnitInfoScrollViewItem> item("BossRaidUnitInfoScrollViewItem");
static const Registered<BossRaidUnitInfoScrollView> list("BossRaidUnitInfoScrollView");
static const Registered<RaidUnitPicker> picker("RaidUnitPicker");
