// Parties, and the growth of units.
#include "model/popups/party.hpp"
#include "model/popups/units.hpp"
#include "model/rules/parties.hpp"
#include "net/game/replies/reply.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "state/shop/shop.hpp"
#include "state/units/units.hpp"

using Define::EPOPUP_TYPE;
using Grown = Defines::PopupUnitSkillGrowUpSuccess_ESTATE;

constexpr int NewHomeRegion = 62416, NotYourCompanion = 80052, Bookmarked = 80054, BookmarkRemoved = 80053;

namespace {

// The default of -1 goes to the popup as preLevel when the caller has no earlier level to give, as
// for a special skill that was just learnt.
Ref<PBUnitSkillGrowUpSuccess> ShowSkill(const Ref<SkillData>& skill, Grown how, int before = -1) {
  auto arg = New<PBUnitSkillGrowUpSuccess>();
  arg->skillData = skill;
  arg->state = how;
  arg->preLevel = before;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUnitSkillGrowUpSuccess, arg);
  return arg;
}

// Its unit is worth more or less by it, though its own record stays as it was.
void SetSkill(const Ref<SkillData>& skill, const Ref<ResultData>& changes) {
  ZKUserInfo::SetSkillData(skill);
  Apply(changes);
  // Fired last, when both the skill and the changes are in place, so listeners can work out values
  // anew from them. The -1 stands where a unit ID would go, because the unit that owns the skill
  // isn't looked up here.
  ZKUserInfo::my.OnChangeUnit.Fire(-1);
}

// The caller has to read the earlier level before calling, since SetSkill replaces the stored
// skill first. Both kinds of answer for normal skills end here and so fire the same event.
void SkillGrew(GameServerClient& client, const Ref<SkillData>& skill, const Ref<ResultData>& changes, int before) {
  SetSkill(skill, changes);
  ShowSkill(skill, Grown::SKILLLEVELUP, before);
  // The list is captured by value because the callback may run after this function has returned
  // and the answer is gone.
  if (auto gained = Gained(changes); !gained.empty())
    WhenOpen(EPOPUP_TYPE::PopupUnitSkillGrowUpSuccess, [gained] { ShowRewards(gained); });
  client.OnUnitLearnNormalSkillAck.Fire();
}

// The unit comes beside the changes, which don't name it.
void SetGrown(const Ref<UnitData>& unit, const Ref<ResultData>& changes) {
  // The unit has to be stored here, or its growth would be missing from the state when
  // OnChangeUnit fires with its ID.
  ZKUserInfo::SetUnitInfo(unit);
  Apply(changes);
  ZKUserInfo::my.OnChangeUnit.Fire(unit->UnitID);
}

// Shared by both awakening answers, so a change here affects the two alike. The unit is stored
// before the shop check and the popup, and the event for the screens comes last.
void Awoke(GameServerClient& client, const Ref<UnitData>& unit, const Ref<ResultData>& changes) {
  SetGrown(unit, changes);
  ZKUserInfo::my.shopData->CheckAndSendPopupShopDataForFirstAwake(*unit);
  auto arg = New<PBUnitAwakeSuccess>();
  arg->unitData = unit;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUnitAwakeSuccess, arg);
  client.OnUnitAwakeAck.Fire(unit);
}

void ShowReturned(const Ref<ResultData>& changes) {
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
}

}  // namespace

// Parties ---------------------------------------------------------------------------------------

void GameServerClient::SetPartyAck(Errors error, const Ref<Party>& party, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The old line-up must be read before SetParty below overwrites it; afterwards there would be
  // nothing left to compare the new members with.
  if (auto before = ZKUserInfo::GetPartyInfo(party->PartyID)) {  // a unit that joined says something
    auto& units = ZKUserInfo::my.beforeUnitIDs;
    // The list is shared state that outlives this call, so it is emptied first; otherwise the
    // units of an earlier change would mix with these.
    units.clear();
    for (auto& [slot, unit] : ExtendedHelper::GetPartyUnitListWithNone(*before)) units.push_back(unit);
  }
  Apply(changes);
  ZKUserInfo::SetParty(party);
  OnSetPartyAck.Fire(party);
}
void GameServerClient::SetPartyWaitUnitAck(Errors error, const Ref<PartyWaitUnitData>& waitUnit,
                                           const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::AddPartyWaitUnitData(waitUnit);
  Apply(changes);
  OnSetPartyWaitUnitAck.Fire();
}
void GameServerClient::PartyFormationEnhanceAck(Errors error, Defines::EnhanceState resultState,
                                                const Ref<PartyFormationInfo>& formation,
                                                const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Only states 1 to 3 have a popup. The description follows from the state: 1 gives 25331, 2
  // gives 25332 and 3 gives 25333. Any other value shows nothing, yet the formation below is still
  // stored and the event still fires.
  if (int state = int(resultState); state >= 1 && state <= 3) {
    auto arg = New<PBFormationResult>();
    arg->type = resultState;
    arg->descStringID = 25330 + state;
    arg->resourceList = ItemsOf(changes);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEnhanceBattleFormationResult, arg);
  }
  ZKUserInfo::my.FormationInfo = formation;
  Apply(changes);
  OnPartyFormationEnhance.Fire(Errors::S_OK);
}

// Skills ----------------------------------------------------------------------------------------

void GameServerClient::ZubEquipSkillAck(Errors error, const Ref<ZubEquipSkill>& equipData,
                                        const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::SetZubEquipSkill(equipData);
  Apply(changes);
  // Listeners learn which party type was touched. The answer for all of them below stores its data
  // the same way but fires without an argument.
  OnZubEquipSkillAck.Fire(equipData->partyType);
}
void GameServerClient::AllZubEquipSkillAck(Errors error, const Ref<ZubEquipSkill>& equipData,
                                           const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::SetZubEquipSkill(equipData);
  Apply(changes);
  OnAllZubEquipSkillAck.Fire();
}
void GameServerClient::UnitLearnSpecialSkillAck(Errors error, const Ref<SkillData>& skillData,
                                                const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  SetSkill(skillData, changes);
  ShowSkill(skillData, Grown::GETSKILL);
  OnUnitLearnSpecialSkillAck.Fire();
}
void GameServerClient::UnitLearnNormalSkillAck(
    Errors error, const Ref<SkillData>& skillData, const Ref<ResultData>& changes) {
  // This answer doesn't look up the earlier level and passes -1; the variant with a target level,
  // below, does.
  if (!Failed(error)) SkillGrew(*this, skillData, changes, -1);
}
void GameServerClient::UnitLearnNormalSkillTargetLevelAck(
    Errors error, const Ref<SkillData>& skillData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Read before SkillGrew replaces the stored skill. If level 3 is held and the answer brings
  // level 7, the popup gets 3 as preLevel and the skill itself shows 7. A skill that wasn't held
  // yet counts as level 0.
  auto held = ZKUserInfo::GetSkillDataInfo(skillData->skillID);
  SkillGrew(*this, skillData, changes, held ? held->skillLevel : 0);
}
void GameServerClient::InitSkillLevelAck(Errors error, const Ref<SkillData>& skillData, const List<Ref<ItemData>>&,
                                         const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  SetSkill(skillData, changes);
  OnInitSkillLevelAck.Fire();
  // The items shown are taken from the changes; the separate item list of the answer is left
  // unnamed and unused. The popup comes after the event, and stays away if nothing was returned.
  ShowReturned(changes);
}

// Units -----------------------------------------------------------------------------------------

void GameServerClient::UnitPromotionAck(Errors error, const Ref<GameProgressInfo>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // One event for each changed unit, after all changes are applied. Without changes, or with no
  // unit among them, no event fires although the answer succeeded.
  if (changes) for (auto& unit : changes->changeUnits) OnUnitPromotionAck.Fire(unit->data->UnitID);
}
void GameServerClient::UnitAwakeAck(Errors error, const Ref<UnitData>& unitData, const Ref<ResultData>& changes) {
  if (!Failed(error)) Awoke(*this, unitData, changes);
}
void GameServerClient::UnitAwake2Ack(Errors error, const Ref<UnitData>& unitData, const Ref<ResultData>& changes) {
  if (!Failed(error)) Awoke(*this, unitData, changes);
}
void GameServerClient::UnitAwakeRevolutionAck(
    Errors error, const Ref<UnitData>& unitData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Unlike the two awakenings above, this stores nothing but the changes and opens no popup:
  // unitData goes only to the listeners.
  Apply(changes);
  OnUnitAwakeRevolutionAck.Fire(unitData);
}
void GameServerClient::OvercomeUnitAck(Errors error, const Ref<UnitData>& unitData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The unit is stored first, so that the popup and the event's listeners meet a state that
  // already holds the new level.
  SetGrown(unitData, changes);
  auto arg = New<PBUnitOvercomeLevelUpSuccess>();
  arg->unitData = unitData;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUnitOvercomeLevelUpSuccess, arg);
  OnOvercomeUnitAck.Fire(unitData->UnitID);
}
void GameServerClient::InitOvercomeUnitAck(Errors error, const Ref<UnitData>& unitData, const List<Ref<ItemData>>&,
                                           const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  SetGrown(unitData, changes);
  OnInitOvercomeUnitAck.Fire(unitData->UnitID);
  ShowReturned(changes);
}

// A weapon that only fits the old region comes off.
void GameServerClient::SelectUnitRegionTypeAck(Errors error, const Ref<ResultData>& changes) {
  // Failure has an event of its own here, which carries no error code.
  if (Failed(error)) return OnSelectUnitRegionTypeErrorAck.Fire();
  Apply(changes);
  // Ends as the ID of the last changed unit, which the closing event carries. With changes for
  // units 11 and 12 it is 12; without any it stays 0, so listeners must expect 0.
  int last = 0;
  if (changes)
    for (auto& unit : changes->changeUnits) {
      last = unit->data->UnitID;
      ZKUserInfo::my.OnChangeUnit.Fire(last);
      auto weapon = ZKUserInfo::GetItemInfo(unit->data->ignitionWeapon);
      // A unit without a weapon, or a weapon without a row in the table, leaves this null and is
      // skipped by the test below.
      auto row =
          weapon ? Tables().IgnitionWeaponInfo.Find(&IgnitionWeaponInfoScript::itemType, weapon->ItemType) : nullptr;
      // Only weapons limited by region are taken off. The request passes 0 where the item would
      // stand, and it is made for each changed unit in turn.
      if (row && row->targetType == Defines::EquipLimitTargetType::UnitRegion)
        Ask(UnitItemMountReq(last, Defines::ItemEquipType::IgnitionWeapon, 0));
    }
  ShowPush(NewHomeRegion, 2, PushState::NORMAL);
  OnSelectUnitRegionTypeAck.Fire(last);
}

void GameServerClient::UnitBookmarkAck(Errors error, const Ref<UnitData>& changeUnit) {
  // Has to stand before the general test, which would otherwise return without telling the player
  // anything.
  if (error == Errors::E_UnitBookmarkReq_NoneUnit) return ShowPush(NotYourCompanion, 1, PushState::DOWN);
  if (Failed(error)) return;
  // The answer carries the flag as it is now, not as it was: true shows the text for a bookmark
  // that was set, false the one for a bookmark that was removed.
  ShowPush(changeUnit->bookmark ? Bookmarked : BookmarkRemoved, 1);
  ZKUserInfo::SetUnitInfo(changeUnit);
  OnUnitBookmarkAck.Fire(changeUnit);
}
