/*
 * Builds a bot's full player data from tables, so that it has the same shape as a real player's.
 * The bot's own row gives its name, profile and grade; the grade then selects everything else, so
 * bots of one grade share party, skills, items and stats. ForGrade does the copying, with a lambda
 * for each kind of record.
 */
#include "state/arena/ai_player.hpp"

#include "model/rules/items.hpp"
#include "model/rules/parties.hpp"

using namespace Defines;

namespace DataManager {
namespace {

// Fills `list` with one record for each row of the bot's grade.
template <class R, class Row, class Fill>
void ForGrade(List<Ref<R>>& list, const Table<Row>& table, std::int32_t grade, Fill&& fill) {
  // The list is replaced first, so a grade without rows leaves an empty list and nothing from
  // before.
  list = List<Ref<R>>::Empty();
  for (auto& row : table.All(&Row::botGrade, grade)) {
    auto record = New<R>();
    fill(*record, *row);
    list.push_back(record);
  }
}

}  // namespace

Ref<UserFullData> GetAiPlayerData(std::int64_t botID, PartyType partyType) {
  auto bot = Tables().AiUserInfo.Find(&AiUserInfoScript::botID, botID);
  if (!bot) return {};
  auto grade = bot->botGrade;
  auto formation = Tables().AiPartyFormationInfo.Find(&AiPartyFormationInfoScript::botGrade, grade);
  auto party = Tables().AiParty.Find(&AiPartyScript::botGrade, grade);
  // Checked before anything is built, so a caller gets complete data or none.
  if (!formation || !party) return {};

  auto data = New<UserFullData>();
  data->AccountID = botID;
  data->NickName = bot->NickName;
  data->unitLevelExp = bot->unitLevelExp;
  data->profileUnit = bot->profileUnit;
  data->profileBorder = bot->profileBorder;
  data->revolutionRoadType = bot->revolutionRoadType;
  data->playType = UserPlayType::Disconnect;

  ForGrade(data->zubEquipSkills, Tables().AiZubEquipSkill, grade, [&](ZubEquipSkill& skills, auto& row) {
    skills.AccountID = botID;
    skills.unitID = row.unitID;
    skills.skillID1 = row.skillID1;
    skills.skillID2 = row.skillID2;
    skills.passiveID1 = row.passiveID1;
    skills.passiveID2 = row.passiveID2;
  });
  ForGrade(data->skillDatas, Tables().AiSkillData, grade, [&](SkillData& skill, auto& row) {
    skill.AccountID = botID;
    skill.skillID = row.skillID;
    skill.skillLevel = row.skillLevel;
  });

  data->partiPomationLevel = New<PartyFormationInfo>();
  data->partiPomationLevel->AccountID = botID;
  static constexpr auto levels = NUMBERED(AiPartyFormationInfoScript, formationLevel, 10);
  // The fields are numbered from 1, so the loop includes its upper bound. The target is
  // dereferenced untested: formationLevels must have a slot for each of the 10 numbers.
  for (int i = 1; i <= levels.size(); ++i)
    *ExtendedHelper::formationLevels.Find(*data->partiPomationLevel, i) = levels.Get(*formation, i);

  // The party has to exist before the units are read, because the loop below also writes each
  // UnitID into its slot.
  data->partyData = New<Party>();
  data->partyData->AccountID = botID;
  data->partyData->PartyID = partyType;
  data->partyData->selFormation = party->selFormation;
  ForGrade(data->partyUnitInfo, Tables().AiPartyUnitData, grade, [&](PartyUnitData& unit, auto& row) {
    unit.AccountID = botID;
    unit.partyType = partyType;
    unit.partyIndex = row.partyIndex;
    unit.UnitID = row.UnitID;
    unit.awake = row.awake;
    unit.friendshipGrade = row.friendshipGrade;
    unit.friendshipPoint = row.friendshipPoint;
    unit.weapon = row.weapon;
    unit.helmet = row.helmet;
    unit.armor = row.armor;
    unit.gloves = row.gloves;
    unit.boots = row.boots;
    unit.necklace = row.necklace;
    unit.ring = row.ring;
    unit.earring = row.earring;
    unit.ignitionWeapon = row.ignitionWeapon;
    // A partyIndex without a slot is left out of the party, though its unit still stands in
    // partyUnitInfo.
    if (auto* slot = ExtendedHelper::partySlots.Find(*data->partyData, row.partyIndex)) *slot = row.UnitID;
  });

  ForGrade(data->accountStat, Tables().AiAccountStatData, grade, [&](AccountStatData& stat, auto& row) {
    stat.accountStatType = row.accountStatType;
    stat.statType = row.statType;
    stat.totalVal = row.totalVal;
  });
  // Stats of exactly zero are dropped after the copy; negative ones stay.
  std::erase_if(data->accountStat.Make(), [](auto& stat) { return stat->totalVal == 0; });
  ForGrade(data->equipItems, Tables().AiItemData, grade, [&](ItemData& item, auto& row) {
    item.AccountID = botID;
    item.ItemUID = row.ItemUID;
    item.ItemType = row.ItemType;
    item.ItemCount = 1;
    item.awake = row.awake;
    item.enhance = row.enhance;
  });
  // Bots have no pet jewels, so both lists are set empty.
  data->petJewelDatas = List<Ref<PetJewelData>>::Empty();
  data->petEquipJewelItems = List<Ref<ItemData>>::Empty();
  return data;
}

}  // namespace DataManager
