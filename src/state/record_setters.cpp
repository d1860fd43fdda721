#include "state/record_setters.hpp"

#include "model/rules/parties.hpp"
#include "state/bosses/event_score.hpp"
#include "state/items/items.hpp"
#include "state/party/transformations.hpp"
#include "state/units/unit_catalogue.hpp"

namespace ZKUserInfo {

// Other screens show such a unit as new until the player has looked at it.
static void MarkNewUnit(int unitID) {
  if (auto row = DataManager::GetUnitInfo(unitID))
    Prefs::SetInt("NewOwn_" + row->prefabName + std::to_string(GetAccountID()), 1);
  my.newUnitList.push_back(unitID);
}
void SetUnitInfo(const Ref<UnitData>& unit) {
  if (unit && !Replace(my.Units, unit, &UnitData::UnitID)) MarkNewUnit(unit->UnitID);
}

void SetParty(const Ref<Party>& party) {
  if (!party) return;
  if (auto stored = Find(my.Partys, &Party::PartyID, party->PartyID))
    for (int slot : ExtendedHelper::CheckPartyChangeIndex(*stored, *party))
      SetMetamorphosisDataByIndex(party->PartyID, slot, false);
  Replace(my.Partys, party, &Party::PartyID);
}

void SetPostInfo(const Ref<PostData>& post) {
  if (!post) return;
  auto* place = FindSame(my.Posts, *post, &PostData::PostUID);
  if (!place) my.Posts.push_back(post);
  else if (post->recv != Defines::UserPostRecvType::New && post->recv != (*place)->recv) *place = post;
}

void RemoveUserTimeEvent(std::int64_t uuid) {
  RemoveAll(my.userTimeEventList, &UserTimeEvent::UUID, uuid);
  RemoveAll(my.seasonPassDataList, &SeasonPassData::eventUID, uuid);
  RemoveAll(my.cookiePresentData, &EventCookiePresentData::eventUID, uuid);
  RemoveAll(my.eventStampDatas, &UserEventStampData::eventUID, uuid);
  RemoveAll(my.multiSelectGachaData, &MultiSelectGachaData::eventUUID, uuid);
  RemoveAll(my.eventScoreDungeonInfo->eventScoreDungeonDatas, &EventScoreDungeonData::eventUUID, uuid);
}

void SetPetEquipJewelData(const Ref<PetEquipJewelData>& pet) {
  if (Replace(my.petEquipJewelData, pet, &PetEquipJewelData::petID)) my.OnChangePetJewel.Fire(pet->petID);
}

template <class T, class... Fields>
static void SetStat(List<Ref<T>>& stats, const Ref<T>& stat, Fields... key) {
  if (!stat) return;
  MoveToEnd(stats, stat, key...);
  if (stat->totalVal < 1) stats.Make().pop_back();
}
void SetAccountStatData(const Ref<AccountStatData>& stat) {
  SetStat(my.accountStatData, stat, &AccountStatData::accountStatType, &AccountStatData::statType,
          &AccountStatData::groupType);
}
void SetAccountUnitStatData(const Ref<AccountUnitStatData>& stat) {
  using Stat = AccountUnitStatData;
  SetStat(my.accountUnitStatData, stat, &Stat::accountStatType, &Stat::statType, &Stat::affectUnitID, &Stat::groupType);
}

// Equipment worn --------------------------------------------------------------------------------

std::vector<ItemEquipInfo> GetEquipItem(const UnitData& unit) {
  std::vector<ItemEquipInfo> worn;
  for (auto item : {unit.weapon, unit.armor, unit.helmet, unit.gloves, unit.boots, unit.necklace, unit.ring,
                    unit.earring, unit.ignitionWeapon, unit.artifact}) {
    auto& slot = worn.emplace_back();
    slot.itemUID = item;
    slot.unitID = unit.UnitID;
  }
  return worn;
}
void SetItemEquipInfo(const Ref<UnitData>& unit) {
  auto worn = GetEquipItem(*unit);
  RemoveAll(my.itemEquipInfo, &ItemEquipInfo::unitID, unit->UnitID,
            [&](auto& entry) { return std::ranges::find(worn, entry.itemUID, &ItemEquipInfo::itemUID) == worn.end(); });
  for (auto& slot : worn)
    if (slot.itemUID && slot.unitID)
      Replace(my.itemEquipInfo, New<ItemEquipInfo>(slot), &ItemEquipInfo::itemUID, &ItemEquipInfo::unitID);
}

void SetLockItemData(const ItemData& item) {
  if (auto own = GetItemInfo(item.ItemUID)) own->lockItem = item.lockItem;
}

}  // namespace ZKUserInfo
