// Units: awakening, overcoming, skills.
#include "../answer.hpp"
#include "model/rules/one_of.hpp"
#include "region_buffs.hpp"
#include "state/equipment/growth_needs.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"

namespace sample {
namespace {

using DataManager::GetItemRarityEnum, DataManager::GetUnitRarity;

// Awakening -------------------------------------------------------------------------------------

// Both tables price a step by the unit's rarity.
template <class Row>
Price PiecesOf(const Row& row, const UnitData& unit, ItemPieceType kind) {
  std::int64_t counts[] = {0, row.normalMaterialCount, row.higherMaterialCount, row.rareMaterialCount, row.heroMaterialCount, row.legendMaterialCount, row.AncientMaterialCount};
  return {Extension::ToID(kind, unit.UnitID), counts[int(GetUnitRarity(unit.UnitID))]};
}
template <class Row>
Price GoldOf(const Row& row, const UnitData& unit) {
  std::int64_t counts[] = {0, row.normalGold, row.higherGold, row.rareGold, row.heroGold, row.legendGold, row.AncientGold};
  return {Gold, counts[int(GetUnitRarity(unit.UnitID))]};
}
Ref<UnitAwakeInfoScript> AwakeRow(const UnitData& unit, Errors otherwise) {
  return Need(Tables().UnitAwakeInfo.Find(&UnitAwakeInfoScript::awaken, unit.awake), otherwise);
}

ANSWER(UnitAwake) {
  auto unit = Need(my.Unit(ask.unitID), E_UnitAwake_NoneUnit);
  Need(unit->awake < GetConstValue(ConstDefType::UnitMaxAwaken), E_UnitAwake_MaxAwaken);
  auto row = AwakeRow(*unit, E_UnitAwake_NoneAwakeScript);
  auto pieces = PiecesOf(*row, *unit, ItemPieceType::Unit);
  std::vector<Price> prices = {GoldOf(*row, *unit)};
  if (GetUnitRarity(ask.unitID) != ItemRarity::Legend) prices.push_back({row->heroItemType1, row->heroItemVal1});
  else if (DataManager::CheckLegendPieceUseUnit(ask.unitID)) {  // pieces for all legends stand in for its own
    auto own = std::min(my.Held(pieces.itemType), pieces.count);
    prices.push_back({Extension::ToID(ItemMaterialType::LegendUnitPiece), pieces.count - own});
    pieces.count = own;
  }
  prices.push_back(pieces);
  my.Pay(prices, E_UnitAwake_UniPiece);
  ++unit->awake;
  say.unitData = unit;
  my.Count(CollectionType::UnitCollection, 2);
}
ANSWER(UnitAwake2) {
  auto unit = Need(my.Unit(ask.unitID), E_UnitAwake2_NoneUnit);
  Need(unit->awake >= GetConstValue(ConstDefType::UnitMaxAwaken), E_UnitAwake2_NotConditionAwaken2);
  Need(unit->awake < GetConstValue(ConstDefType::UnitMaxAwaken2), E_UnitAwake2_MaxAwaken2);
  auto row = AwakeRow(*unit, E_UnitAwake2_NoneAwake2Script);
  my.Pay({PiecesOf(*row, *unit, ItemPieceType::Awake2), GoldOf(*row, *unit)}, E_UnitAwake2_NoneAwake2Material);
  ++unit->awake;
  say.unitData = unit;
  my.Count(CollectionType::UnitCollection, 9);
}
ANSWER(UnitAwakeRevolution) {
  auto unit = Need(my.Unit(ask.unitID), E_UnitAwakeRevolution_NoneUnit);
  Need(unit->awake > 5 && !unit->revolution, E_UnitAwakeRevolution_MaxAwaken);
  auto row = Need(Tables().UnitRevolutionInfo.Find(&UnitRevolutionInfoScript::revolution, unit->revolution), E_UnitAwakeRevolution_AwakenRevolutionScript);
  bool legend = GetUnitRarity(ask.unitID) >= ItemRarity::Legend;
  my.Pay(legend ? std::vector<Price>{{row->legendItemType1, row->legendItemVal1}, {row->legendItemType2, row->legendItemVal2}, {Gold, row->legendGold}}
                : std::vector<Price>{{row->heroItemType1, row->heroItemVal1}, {row->heroItemType2, row->heroItemVal2}, {Gold, row->heroGold}},
         E_UnitAwakeRevolution_EnoughtMaterial);
  ++unit->revolution;
  say.unitData = unit;
  my.Tell(unit);
}

// Overcoming ------------------------------------------------------------------------------------

std::vector<Price> OvercomePrices(const UnitData& unit, int from, int to) {  // none: a row is missing
  std::vector<Price> prices;
  auto rarity = GetUnitRarity(unit.UnitID);
  for (auto& row : Tables().UnitOvercomeInfo.All(&UnitOvercomeInfoScript::unitRarity, rarity))
    if (row->overcome >= from && row->overcome < to)
      prices.insert(prices.end(), {{DataManager::GetUnitOverComeItemType(rarity), row->materialCount}, {Gold, row->gold}});
  return int(prices.size()) == (to - from) * 2 ? prices : std::vector<Price>();
}
ANSWER(OvercomeUnit) {
  auto unit = Need(my.Unit(ask.unitID), E_OvercomeUnit_NoneUnit);
  Need(unit->awake >= GetConstValue(ConstDefType::UnitMaxAwaken), E_OvercomeUnit_UnitMaxAwaken);
  auto goal = unit->overcome + ask.overcomeCount;
  Need(ask.overcomeCount > 0 && Tables().UnitOvercomeInfo.Find(&UnitOvercomeInfoScript::overcome, goal, [&](auto& row) {
    return row.unitRarity == GetUnitRarity(ask.unitID);
  }), E_OvercomeUnit_MaxOvercome);
  auto prices = OvercomePrices(*unit, unit->overcome, goal);
  Need(!prices.empty(), E_OvercomeUnit_GetUnitOvercomeScript);
  my.Pay(prices, E_OvercomeUnit_CheckUsedCountItem);
  unit->overcome = goal;
  say.unitData = unit;
}
// What was paid comes back, but for the gold.
Items Returned(Visit& my, const std::vector<Price>& prices) {
  std::map<std::int64_t, std::int64_t> sums;
  for (auto& price : prices) if (price.itemType != Gold && price.itemType > 0) sums[price.itemType] += price.count;
  Items back;
  for (auto [itemType, count] : sums) if (count) back.push_back(ItemOf(itemType, count));
  return my.Gain(back);
}
ANSWER(InitOvercomeUnit) {
  auto unit = Need(my.Unit(ask.unitID), E_OvercomeUnit_NoneUnit);
  say.rewards = Returned(my, OvercomePrices(*unit, 0, unit->overcome));
  unit->overcome = 0;
  say.unitData = unit;
}

// Skills ----------------------------------------------------------------------------------------

struct Skill {
  Ref<SkillinfoScript> row;
  int unitID = 0;                                // whose region and level count: its partner's for a friendship skill
  bool friendship = false;
};
Skill SkillOf(int skillID, Errors otherwise) {
  Skill skill{Need(Tables().Skillinfo.Find(&SkillinfoScript::skillID, skillID), otherwise)};
  skill.friendship = DataManagerExtension::IsFriendShipSkill(skill.row->skillType);
  if (skill.friendship) {
    if (auto pair = Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendShipSkillID, skillID)) skill.unitID = pair->friendshipUnit;
  } else if (auto known = Tables().UnitSkill.Find(&UnitSkillScript::skillID, skillID)) skill.unitID = known->unitID;
  return skill;
}
std::int64_t BookOf(int skillID) { return ExtendedHelper::GetItemTypeNum(ItemType::SkillBook, 0, skillID); }
Ref<UnitLearnSkillScript> LearnRow(int skillID, int level) {
  return Tables().UnitLearnSkill.Find(&UnitLearnSkillScript::unitRarity, GetItemRarityEnum(BookOf(skillID)), [&](auto& row) { return row.skillLevel == level; });
}
std::vector<Price> PricesOf(const Skill& skill, const UnitLearnSkillScript& row) {
  using M = ItemMaterialType;
  constexpr M plain[] = {M::SkillAncient, M::SkillRegular, M::SkillFamily, M::SkillVorn, M::SkillOkrund};
  constexpr M friends[] = {M::ZubSkillAncient, M::ZubSkillRegular, M::ZubSkillFamily, M::ZubSkillVorn, M::ZubSkillOkrund};
  auto unit = DataManager::GetUnitInfo(skill.unitID);
  auto region = unit ? std::clamp(int(unit->regionType), 0, 4) : 0;
  std::vector<Price> prices = {{Extension::ToID((skill.friendship ? friends : plain)[region], row.materialRarity), row.materialCount}, {Gold, row.costGold}};
  if (skill.row->skillType == SkillType::Metamorphosis)
    prices.push_back({Extension::ToID(region ? M::SkillIgnition : M::AncinetSkillIgnition), row.ignitionSkillMaterialCount});
  return prices;
}
bool IsReady(Visit& my, const Skill& skill, const UnitLearnSkillScript& row) {
  auto partner = my.Unit(skill.unitID);
  auto grade = partner ? partner->friendshipGrade : 0;
  auto level = partner ? DataManagerExtension::GetUnitLevel(my->gameProgressInfo->unitLevelExp, partner->awake, partner->overcome) : 0;
  switch (skill.row->skillType) {
    case SkillType::FriendShip: return grade >= row.friendShipActiveSkill;
    case SkillType::FriendShipPassive: return grade >= row.friendShipPassiveSkill;
    case SkillType::GodsWarter1: return level >= row.UnitLevelConditionGodsWarterSkill1;
    case SkillType::GodsWarter2: return level >= row.UnitLevelConditionGodsWarterSkill2;
    case SkillType::Passive: return level >= row.UnitLevelConditionPassive;
    case SkillType::UltimateSkill: return level >= row.UnitLevelConditionUltimateSkill;
    default: return true;
  }
}

Ref<SkillData> Learn(Visit& my, int skillID, int goal) {
  auto known = Need(Find(my->skillDatas, &SkillData::skillID, skillID), E_UnitLearnNormalSkill_NoneUnit);
  auto skill = SkillOf(skillID, E_UnitLearnNormalSkill_NotNormalSkill);
  auto most = GetConstValue(skill.friendship ? ConstDefType::FriendshipSkillMaxLevel
                            : skill.row->skillType == SkillType::Metamorphosis ? ConstDefType::IgnitionSkillMax : ConstDefType::SkillMaxLevel);
  if (!goal) goal = known->skillLevel + 1;
  Need(goal > known->skillLevel && goal <= most, E_UnitLearnNormalSkill_MaxLevel);
  std::vector<Price> prices;
  for (int level = known->skillLevel; level < goal; ++level) {
    auto row = Need(LearnRow(skillID, level), E_UnitLearnNormalSkill_NoneLearnScript);
    Need(IsReady(my, skill, *row), skill.friendship ? E_UnitLearnNormalSkill_FriendshipGrade : E_UnitLearnNormalSkill_UnitLevel);
    for (auto& price : PricesOf(skill, *row)) prices.push_back(price);
  }
  my.Pay(prices, E_UnitLearnNormalSkill_CostMaterial);
  my.Count(CollectionType::UnitCollection, 1, goal - known->skillLevel);
  known->skillLevel = goal;
  for (auto& row : Tables().SkillLevelupReward.All(&SkillLevelupRewardScript::skillID, skillID))
    if (row->rewardLevel > known->rewardLevel && row->rewardLevel <= goal) my.Gain(row->rewardType, row->rewardCount);
  known->rewardLevel = std::max(known->rewardLevel, goal);
  return known;
}
ANSWER(UnitLearnNormalSkill) { say.skillData = Learn(my, ask.skillID, 0); }
ANSWER(UnitLearnNormalSkillTargetLevel) { say.skillData = Learn(my, ask.skillID, std::max(ask.skillTargetLevel, 1)); }

ANSWER(UnitLearnSpecialSkill) {
  Need(SkillOf(ask.skillID, E_UnitLearnSpecialSkill_NotSpecialSkill).friendship, E_UnitLearnSpecialSkill_NotSpecialSkill);
  Need(!Has(my->skillDatas, &SkillData::skillID, ask.skillID), E_UnitLearnSpecialSkill_MaxLevel);
  my.Pay(BookOf(ask.skillID), 1, E_UnitLearnSpecialSkill_NoneSkillBook);
  say.skillData = my.Record(&SkillData::skillID, ask.skillID);
  say.skillData->skillLevel = 1;
  my.Count(CollectionType::MissionCustomCollection1, 1);
}
ANSWER(InitSkillLevel) {
  say.skillData = Need(Find(my->skillDatas, &SkillData::skillID, ask.skillID), E_UnitLearnNormalSkill_NoneUnit);
  auto skill = SkillOf(ask.skillID, E_UnitLearnNormalSkill_NotNormalSkill);
  std::vector<Price> paid;
  for (int level = 1; level < say.skillData->skillLevel; ++level)
    if (auto row = LearnRow(ask.skillID, level)) for (auto& price : PricesOf(skill, *row)) paid.push_back(price);
  say.rewards = Returned(my, paid);
  say.skillData->skillLevel = 1;
}

// The skills that a protagonist takes into a party.
constexpr Numbered active{&ZubEquipSkill::skillID1, &ZubEquipSkill::skillID2, &ZubEquipSkill::skillID3, &ZubEquipSkill::skillID4, &ZubEquipSkill::skillID5};
constexpr Numbered passive{&ZubEquipSkill::passiveID1, &ZubEquipSkill::passiveID2};

ANSWER(ZubEquipSkill) {
  Need(my.Unit(ask.zubUnitID) && DataManager::IsZub(ask.zubUnitID), E_ZubEquipSkill_NoneUnit);
  bool isPassive = ask.slot >= ZubEquipSkillSlot::passiveSkill1;
  auto set = my.Record(&ZubEquipSkill::unitID, ask.zubUnitID, &ZubEquipSkill::partyType, ask.partyType);
  auto* place = Need(isPassive ? passive.Find(*set, int(ask.slot) - 10) : active.Find(*set, int(ask.slot)), E_ZubEquipSkill_NotEquipSlot);
  if (auto row = Tables().FriendshipSkillSlotOpen.Find(&FriendshipSkillSlotOpenScript::zubequipSlot, ask.slot))
    Need(my.Level() >= row->openLevel, E_ZubEquipSkill_NotOpenSkillSlotLevel);
  if (ask.skillID) {
    Need(SkillOf(ask.skillID, E_ZubEquipSkill_NotFriendshipSkill).row->skillType == (isPassive ? SkillType::FriendShipPassive : SkillType::FriendShip), E_ZubEquipSkill_NotEquipSlot);
    Need(Has(my->skillDatas, &SkillData::skillID, ask.skillID), E_ZubEquipSkill_NotZubEquipSkill);
    auto leave = [&](auto& places) {             // two skills change places
      for (auto other : places) if ((*set).*other == ask.skillID) (*set).*other = *place;
    };
    isPassive ? leave(passive) : leave(active);
  }
  *place = ask.skillID;
  say.equipData = set;
  if (ask.skillID) my.Count(CollectionType::UnitCollection, 6);
}
ANSWER(AllZubEquipSkill) {
  auto set = New<::ZubEquipSkill>(*Need(ask.zubEquipSkill));
  Need(my.Unit(set->unitID), E_ZubEquipSkill_NoneUnit);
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
  Need(GetUnitRarity(ask.UnitID) == ItemRarity::Ancient, E_SelectUnitRegionType_NotAncientUnit);
  if (unit->regionType != UnitRegionType::None) {  // the first choice is free
    auto row = Need(Tables().UnitRegionSelectMaterial.Find(&UnitRegionSelectMaterialScript::unitID, ask.UnitID), E_SelectUnitRegionType_NoneMaterialValue);
    my.Pay({{row->materialItemType, row->materialItemCount}, {Gold, row->costGold}}, E_SelectUnitRegionType_NoneMaterialValue);
  }
  unit->regionType = ask.selectRegionType;
  my.Tell(unit);
  CountRegions(my);
}
ANSWER(BuyUnitCelebrationVoice) {
  auto row = Need(Tables().UnitCelebrationVoiceList.Find(&UnitCelebrationVoiceListScript::celebrationVoiceID, ask.celebrationVoiceID),
                  E_BuyUnitCelebrationVoiceReq_GetUnitCelebrationVoiceListScript);
  Need(!Has(my->userBuyUnitCelebrationVoices, &UserBuyUnitCelebrationVoice::celebrationVoiceID, ask.celebrationVoiceID), E_BuyUnitCelebrationVoiceReq_UserBuyUnitCelebrationVoice);
  if (my.CanPay({{row->buyItemType, row->buyItemCost}})) my.Pay(row->buyItemType, row->buyItemCost);
  else my.Pay(Extension::ToID(ItemCashType::TotalCash), row->buyDiamondCostValue, E_BuyUnitCelebrationVoiceReq_CheckUsedCountItem);
  say.newVoice = my.Record(&UserBuyUnitCelebrationVoice::celebrationVoiceID, ask.celebrationVoiceID);
}

}  // namespace
}  // namespace sample
