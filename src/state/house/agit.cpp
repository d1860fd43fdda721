/*
 * Holds the player's house: placed objects, relics, collections and expeditions. The login fills
 * every list at once, and later results are merged into them, by key for most lists and floor by
 * floor for placed objects. The queries at the end read these lists to tell which units are away
 * and whether another expedition can be paid for.
 */
#include "state/house/agit.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"

using namespace Defines;

UserAgitData& House() { return *ZKUserInfo::my.agitData; }

// Replaces the whole state, so changes from results must be applied after it and not before.
void UserAgitData::SetData(const LoginAccountData& login) {
  agitData = login.agitData;
  agitArrangements = login.agitArrangements;
  agitExpeditionDatas = login.agitExpeditionDatas;
  agitExpeditionUnitDatas = login.agitExpditionUnitDatas;
  agitRelic = login.agitRelic;
  agitCollectionData = login.agitCollectionData;
  agitCollectionEventData = login.agitCollectionEventData;
  agitCitizenCollection = login.agitCitizenCollection;
  agitSeafishs = login.agitSeafish;
}

// Merges a result into the state: what it does not mention stays as it was.
void UserAgitData::SetData(const ResultData& result) {
  if (result.agitData) agitData = result.agitData;
  SetAgitArrangement(result.changeAgitArrangements);
  for (auto& collection : result.changeAgitCollectionData)
    Replace(agitCollectionData, collection, &AgitCollectionData::agitCollectionID);
  for (auto& collection : result.changeAgitEventCollectionData)
    Replace(agitCollectionEventData, collection, &AgitCollectionEventData::agitCollectionID);
  // Removals follow the changes, so a collection named in both ends up removed.
  for (int id : result.removeAgitCollectionData)
    RemoveFirst(agitCollectionData, &AgitCollectionData::agitCollectionID, id);
  for (int id : result.removeAgitEventCollectionData)
    RemoveFirst(agitCollectionEventData, &AgitCollectionEventData::agitCollectionID, id);
  for (auto& slot : result.changeAgitExpeditionDatas)
    Replace(agitExpeditionDatas, slot, &AgitExpeditionImproveData::expeditionIndex);
  using Citizens = AgitCitizenCollectionData;
  // The key is the account together with the collection, so the same collection can be held for
  // several accounts. The fish below follow the same rule.
  for (auto& citizens : result.agitCitizenCollection)
    MoveToEnd(agitCitizenCollection, citizens, &Citizens::accountID, &Citizens::citizenCollectionID);
  for (auto& fish : result.agitSeafish)
    MoveToEnd(agitSeafishs, fish, &AgitSeafishData::accountID, &AgitSeafishData::seafishID);
  // This list comes whole rather than as changes. Without the check, a result that lacks it would
  // wipe the units that are away.
  if (result.agitExpditionUnitDatas.Present()) agitExpeditionUnitDatas = result.agitExpditionUnitDatas;
}
void UserAgitData::SetAgitArrangement(const List<Ref<AgitArrangement>>& changed) {
  // Floors are sent whole. All named floors are emptied before anything is added; in a single
  // loop, the second object of a floor would remove the first one again.
  for (auto& object : changed) RemoveAll(agitArrangements, &AgitArrangement::agitFloor, object->agitFloor);
  for (auto& object : changed) agitArrangements.push_back(object);
}
void UserAgitData::SetAgitRelic(const Ref<AgitRelic>& relic) {
  // A slot index is unique just within its slot type, so both form the key.
  Replace(agitRelic, relic, &AgitRelic::slotType, &AgitRelic::slotIndex);
}
List<Ref<AgitArrangement>> UserAgitData::Placed(AgitObjectType type) const {
  return FindAll(agitArrangements, &AgitArrangement::agitObjectType, type);
}

// Expeditions -----------------------------------------------------------------------------------

bool UserAgitData::CheckEnoughFreeTicket() const {
  auto level = DataManager::GetAgitLevelUpScript(agitData->agitLevel);
  // With a maximum of 3, clear counts 0 to 2 still have a free run. A house level without a row
  // has none.
  return level && agitData->expeditionClearCount < level->expeditionCompleteMaxCount;
}
bool UserAgitData::CheckEnoughTicket() {
  return ZKUserInfo::GetResourceValue(Extension::ToID(ItemTicketType::AgitExpedition)) > 0;
}
std::vector<int> UserAgitData::GetAgitExpeditionUnitIdList(int expeditionIndex) const {
  std::vector<int> units;
  for (auto& unit : FindAll(agitExpeditionUnitDatas, &AgitExpeditionUnitData::expeditionIndex, expeditionIndex))
    units.push_back(unit->expeditionUnitID);
  return units;
}
bool UserAgitData::CheckExpeditionInProgressUnit(int unitID) const {
  // Being listed is not enough: the expedition with the unit's index must also be in state Doing.
  // A unit whose expedition is in another state counts as available.
  return Has(agitExpeditionUnitDatas, &AgitExpeditionUnitData::expeditionUnitID, unitID, [&](auto& unit) {
    return Has(agitExpeditionDatas, &AgitExpeditionImproveData::expeditionIndex, unit.expeditionIndex,
               &AgitExpeditionImproveData::expeditionState, AgitExpeditionStateType::Doing);
  });
}
