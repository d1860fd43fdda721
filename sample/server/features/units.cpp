// Units: awakening, overcoming, skills.
#include "../answer.hpp"
#include "region_buffs.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/skill_growth.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_growth.hpp"
#include "state/units/unit_stats.hpp"

namespace sample {
namespace {

using DataManager::GetUnitRarity;

// Awakening -------------------------------------------------------------------------------------

void Awaken(Visit& my, UnitData& unit, Errors noRow, Errors notEnough) {
  // The step is looked up for the next level, and the callback tells it how many of an item the
  // player holds. Nothing is paid and awake stays as it is if no step is found.
  auto step = DataManager::GetAwakeStep(unit.UnitID, unit.awake + 1, [&](std::int64_t item) { return my.Held(item); });
  Need(step.needed, noRow);
  my.Pay(step.charge.All(), notEnough);
  ++unit.awake;
}

ANSWER(UnitAwake) {
  auto unit = Need(my.Unit(ask.unitID), E_UnitAwake_NoneUnit);
  Need(unit->awake < GetConstValue(ConstDefType::UnitMaxAwaken), E_UnitAwake_MaxAwaken);
  Awaken(my, *unit, E_UnitAwake_NoneAwakeScript, E_UnitAwake_UniPiece);
  say.unitData = unit;
  my.Count(CollectionType::UnitCollection, 2);
}
ANSWER(UnitAwake2) {
  auto unit = Need(my.Unit(ask.unitID), E_UnitAwake2_NoneUnit);
  // Both awakenings raise the same counter, and this one takes over where UnitAwake stops: if
  // UnitMaxAwaken were 5, a unit at 5 would be refused there and accepted here.
  Need(unit->awake >= GetConstValue(ConstDefType::UnitMaxAwaken), E_UnitAwake2_NotConditionAwaken2);
  Need(unit->awake < GetConstValue(ConstDefType::UnitMaxAwaken2), E_UnitAwake2_MaxAwaken2);
  Awaken(my, *unit, E_UnitAwake2_NoneAwake2Script, E_UnitAwake2_NoneAwake2Material);
  say.unitData = unit;
  my.Count(CollectionType::UnitCollection, 9);
}
ANSWER(UnitAwakeRevolution) {
  auto unit = Need(my.Unit(ask.unitID), E_UnitAwakeRevolution_NoneUnit);
  Need(DataManagerExtension::GetUnitRevolutionState(unit) == Define::RevolutionState::Able,
       E_UnitAwakeRevolution_MaxAwaken);
  my.Pay(Need(DataManager::GetRevolutionCost(*unit), E_UnitAwakeRevolution_AwakenRevolutionScript)->All(),
         E_UnitAwakeRevolution_EnoughtMaterial);
  // Raised only after the payment, because the cost is worked out from the unit as it stands
  // before the step.
  ++unit->revolution;
  say.unitData = unit;
  my.Tell(unit);
}

// Overcoming ------------------------------------------------------------------------------------

ANSWER(OvercomeUnit) {
  auto unit = Need(my.Unit(ask.unitID), E_OvercomeUnit_NoneUnit);
  Need(unit->awake >= GetConstValue(ConstDefType::UnitMaxAwaken), E_OvercomeUnit_UnitMaxAwaken);
  auto plan = DataManager::GetOvercomePlan(GetUnitRarity(ask.unitID), unit->overcome);
  // The plan starts from the present overcome level, so Steps limits how many more can be asked
  // for. Zero and negative counts are refused before they reach the cost or the level.
  Need(ask.overcomeCount > 0 && ask.overcomeCount <= plan.Steps(), E_OvercomeUnit_MaxOvercome);
  my.Pay(plan.Cost(ask.overcomeCount).All(), E_OvercomeUnit_CheckUsedCountItem);
  unit->overcome += ask.overcomeCount;
  say.unitData = unit;
}
// What was paid comes back, but for the gold.
Items Returned(Visit& my, const StepCost& paid) {
  Items back;
  for (auto& price : paid.materials) back.push_back(ItemOf(price.itemType, price.count));
  return my.Gain(back);
}
ANSWER(InitOvercomeUnit) {
  auto unit = Need(my.Unit(ask.unitID), E_OvercomeUnit_NoneUnit);
  // The refund depends on the overcome level, so it must be worked out before that is set to 0.
  say.rewards = Returned(my, DataManager::GetOvercomeRefund(GetUnitRarity(ask.unitID), unit->overcome));
  unit->overcome = 0;
  say.unitData = unit;
}

// Skills ----------------------------------------------------------------------------------------

struct Skill {
  Ref<SkillinfoScript> row;
  int unitID = 0;                                // whose region and level count: its partner's for a friendship skill
  bool friendship = false;
};
// The caller names the error for an unknown skill, since learning and equipping report it
// differently. The row of a returned Skill can be used without a test.
Skill SkillOf(int skillID, Errors otherwise) {
  Skill skill{Need(Tables().Skillinfo.Find(&SkillinfoScript::skillID, skillID), otherwise)};
  skill.friendship = DataManagerExtension::IsFriendShipSkill(skill.row->skillType);
  skill.unitID = DataManager::GetSkillOwner(*skill.row);
  return skill;
}
// A friendship skill is measured by the unit's friendship grade, other skills by its level. If the
// player lacks the unit, both count as 0.
bool IsReady(Visit& my, const Skill& skill, const UnitLearnSkillScript& row) {
  auto unit = my.Unit(skill.unitID);
  auto level =
      unit ? DataManagerExtension::GetUnitLevel(my->gameProgressInfo->unitLevelExp, unit->awake, unit->overcome) : 0;
  return (skill.friendship ? unit ? unit->friendshipGrade : 0 : level) >=
         DataManager::GetSkillCondition(row, skill.row->skillType);
}

Ref<SkillData> Learn(Visit& my, int skillID, int goal) {
  auto known = Need(Find(my->skillDatas, &SkillData::skillID, skillID), E_UnitLearnNormalSkill_NoneUnit);
  auto skill = SkillOf(skillID, E_UnitLearnNormalSkill_NotNormalSkill);
  auto most = DataManager::GetSkillMaxLevel(skill.row->skillType);
  // A goal of 0 stands for the next level.
  if (!goal) goal = known->skillLevel + 1;
  Need(goal > known->skillLevel && goal <= most, E_UnitLearnNormalSkill_MaxLevel);
  StepCost cost;
  // The row of a level holds the condition and price for leaving it: going from 2 to 5 reads the
  // rows 2, 3 and 4. All of them are checked before anything is paid, so one unmet condition
  // refuses the whole request at no cost.
  for (int level = known->skillLevel; level < goal; ++level) {
    auto row = Need(DataManager::GetLearnSkillScript(skillID, level), E_UnitLearnNormalSkill_NoneLearnScript);
    Need(IsReady(my, skill, *row),
         skill.friendship ? E_UnitLearnNormalSkill_FriendshipGrade : E_UnitLearnNormalSkill_UnitLevel);
    cost.Add(DataManager::GetSkillCost(*skill.row, *row));
  }
  my.Pay(cost.All(), E_UnitLearnNormalSkill_CostMaterial);
  // Counts the levels gained, so it must run before skillLevel is changed.
  my.Count(CollectionType::UnitCollection, 1, goal - known->skillLevel);
  known->skillLevel = goal;
  for (auto& row : Tables().SkillLevelupReward.All(&SkillLevelupRewardScript::skillID, skillID))
    if (row->rewardLevel > known->rewardLevel && row->rewardLevel <= goal) my.Gain(row->rewardType, row->rewardCount);
  // rewardLevel keeps the highest level ever reached, and InitSkillLevel leaves it alone. A skill
  // that reached 5, was reset and is then raised to 6 brings only the reward for 6.
  known->rewardLevel = std::max(known->rewardLevel, goal);
  return known;
}
ANSWER(UnitLearnNormalSkill) { say.skillData = Learn(my, ask.skillID, 0); }
// A requested 0 is lifted to 1 because Learn would take 0 as the next level. For a skill already
// at level 1 or above, Learn then refuses it.
ANSWER(UnitLearnNormalSkillTargetLevel) { say.skillData = Learn(my, ask.skillID, std::max(ask.skillTargetLevel, 1)); }

ANSWER(UnitLearnSpecialSkill) {
  Need(SkillOf(ask.skillID, E_UnitLearnSpecialSkill_NotSpecialSkill).friendship,
       E_UnitLearnSpecialSkill_NotSpecialSkill);
  // Having a record at all means that the skill is learned; further levels go through Learn.
  Need(!Has(my->skillDatas, &SkillData::skillID, ask.skillID), E_UnitLearnSpecialSkill_MaxLevel);
  my.Pay(DataManager::GetSkillBook(ask.skillID), 1, E_UnitLearnSpecialSkill_NoneSkillBook);
  say.skillData = my.Record(&SkillData::skillID, ask.skillID);
  say.skillData->skillLevel = 1;
  my.Count(CollectionType::MissionCustomCollection1, 1);
}
ANSWER(InitSkillLevel) {
  say.skillData = Need(Find(my->skillDatas, &SkillData::skillID, ask.skillID), E_UnitLearnNormalSkill_NoneUnit);
  auto skill = SkillOf(ask.skillID, E_UnitLearnNormalSkill_NotNormalSkill);
  // Must read the old level before the next line sets it back to 1.
  say.rewards = Returned(my, DataManager::GetSkillRefund(*skill.row, say.skillData->skillLevel));
  say.skillData->skillLevel = 1;
}

// The skills that a protagonist takes into a party.
constexpr Numbered active{&ZubEquipSkill::skillID1, &ZubEquipSkill::skillID2, &ZubEquipSkill::skillID3,
                          &ZubEquipSkill::skillID4, &ZubEquipSkill::skillID5};
constexpr Numbered passive{&ZubEquipSkill::passiveID1, &ZubEquipSkill::passiveID2};

// Relies on the numbering of the slots: whatever lies at or above passiveSkill1 is passive, so an
// active slot must be numbered below it.
bool IsPassive(ZubEquipSkillSlot slot) { return slot >= ZubEquipSkillSlot::passiveSkill1; }
void CheckPlace(Visit& my, ZubEquipSkillSlot slot, int skillID) {  // whether the skill may stand there; 0: none does
  // Checked even when the slot is only being cleared. A slot without a row here has no level
  // requirement.
  if (auto row = Tables().FriendshipSkillSlotOpen.Find(&FriendshipSkillSlotOpenScript::zubequipSlot, slot))
    Need(my.Level() >= row->openLevel, E_ZubEquipSkill_NotOpenSkillSlotLevel);
  if (!skillID) return;
  // The type must match the kind of slot exactly, which also keeps ordinary skills out of both
  // kinds.
  Need(SkillOf(skillID, E_ZubEquipSkill_NotFriendshipSkill).row->skillType ==
           (IsPassive(slot) ? SkillType::FriendShipPassive : SkillType::FriendShip),
       E_ZubEquipSkill_NotEquipSlot);
  Need(Has(my->skillDatas, &SkillData::skillID, skillID), E_ZubEquipSkill_NotZubEquipSkill);
}

ANSWER(ZubEquipSkill) {
  Need(my.Unit(ask.zubUnitID) && DataManager::IsZub(ask.zubUnitID) && IsKnown(ask.partyType), E_ZubEquipSkill_NoneUnit);
  Need(IsKnown(ask.slot), E_ZubEquipSkill_NotEquipSlot);
  CheckPlace(my, ask.slot, ask.skillID);
  bool isPassive = IsPassive(ask.slot);
  // Keyed by unit and party type, so a protagonist has a separate set for each kind of party.
  auto set = my.Record(&ZubEquipSkill::unitID, ask.zubUnitID, &ZubEquipSkill::partyType, ask.partyType);
  // Passive slots are numbered from above 10, and taking 10 off gives the place among the passive
  // fields: slot 11 is place 1, slot 12 is place 2.
  auto* place = isPassive ? passive.Find(*set, int(ask.slot) - 10) : active.Find(*set, int(ask.slot));
  // Clearing a slot must skip the exchange: 0 would match each empty place and copy the old skill
  // into it.
  if (ask.skillID) {
    auto leave = [&](auto& places) {             // two skills change places
      // Runs while the target place still holds its old skill. If slot 1 holds skill 7 and slot 3
      // holds 9, putting 7 into slot 3 leaves 9 in slot 1.
      for (auto other : places) if ((*set).*other == ask.skillID) (*set).*other = *place;
    };
    isPassive ? leave(passive) : leave(active);
  }
  *place = ask.skillID;
  say.equipData = set;
  if (ask.skillID) my.Count(CollectionType::UnitCollection, 6);
}
ANSWER(AllZubEquipSkill) {
  // A copy of the request's set, because it gets the player's own AccountID below and then takes
  // the place of the stored one.
  auto set = New<::ZubEquipSkill>(*Need(ask.zubEquipSkill));
  Need(my.Unit(set->unitID) && DataManager::IsZub(set->unitID) && IsKnown(set->partyType), E_ZubEquipSkill_NoneUnit);
  std::set<int> skills;
  for (auto slot : NamesOf(ZubEquipSkillSlot()).members) {
    auto skillID = IsPassive(ZubEquipSkillSlot(slot.value)) ? passive.Get(*set, int(slot.value) - 10)
                                                            : active.Get(*set, int(slot.value));
    // Empty slots are passed over before CheckPlace, so a slot that is not open yet does no harm
    // as long as it holds nothing.
    if (!skillID) continue;
    CheckPlace(my, ZubEquipSkillSlot(slot.value), skillID);
    // A skill named twice refuses the whole set, where the single-slot answer would exchange
    // places. As Replace comes after the loop, a refused set leaves the stored one as it was.
    Need(skills.insert(skillID).second, E_ZubEquipSkill_DuplicationSkill);
  }
  set->AccountID = my.Id();
  Replace(my->zubEquipSkills, set, &ZubEquipSkill::unitID, &ZubEquipSkill::partyType);
  say.equipData = set;
}

// Marks and regions -----------------------------------------------------------------------------

ANSWER(UnitBookmark) {
  say.changeUnit = Need(my.Unit(ask.unitID), E_UnitBookmarkReq_NoneUnit);
  say.changeUnit->bookmark = ask.bookmark;
}
ANSWER(SelectUnitRegionType) {
  auto unit = Need(my.Unit(ask.UnitID), E_SelectUnitRegionType_NotFindUnitData);
  // Only units of the Ancient rarity have a region to choose.
  Need(GetUnitRarity(ask.UnitID) == ItemRarity::Ancient, E_SelectUnitRegionType_NotAncientUnit);
  if (unit->regionType != UnitRegionType::None) {  // the first choice is free
    auto row = Need(Tables().UnitRegionSelectMaterial.Find(&UnitRegionSelectMaterialScript::unitID, ask.UnitID),
                    E_SelectUnitRegionType_NoneMaterialValue);
    my.Pay({{row->materialItemType, row->materialItemCount}, {Gold, row->costGold}},
           E_SelectUnitRegionType_NoneMaterialValue);
  }
  unit->regionType = ask.selectRegionType;
  my.Tell(unit);
  CountRegions(my);
}
ANSWER(BuyUnitCelebrationVoice) {
  auto row = Need(Tables().UnitCelebrationVoiceList.Find(&UnitCelebrationVoiceListScript::celebrationVoiceID,
                                                         ask.celebrationVoiceID),
                  E_BuyUnitCelebrationVoiceReq_GetUnitCelebrationVoiceListScript);
  Need(!Has(my->userBuyUnitCelebrationVoices, &UserBuyUnitCelebrationVoice::celebrationVoiceID, ask.celebrationVoiceID),
       E_BuyUnitCelebrationVoiceReq_UserBuyUnitCelebrationVoice);
  // The voice's own item is used if there is enough of it; otherwise the whole price is taken in
  // diamonds, never a mix. Only the diamond payment names an error, since CanPay has already
  // confirmed the other.
  if (my.CanPay({{row->buyItemType, row->buyItemCost}})) my.Pay(row->buyItemType, row->buyItemCost);
  else
    my.Pay(Extension::ToID(ItemCashType::TotalCash), row->buyDiamondCostValue,
           E_BuyUnitCelebrationVoiceReq_CheckUsedCountItem);
  // This record is what the check above looks for, so each voice can be bought only once.
  say.newVoice = my.Record(&UserBuyUnitCelebrationVoice::celebrationVoiceID, ask.celebrationVoiceID);
}

}  // namespace
}  // namespace sample
