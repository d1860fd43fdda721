// The player's house: who and what is where, its levels and looks, and what it gives each day.
#include "../answer.hpp"
#include "../gifts.hpp"
#include "account_stats.hpp"
#include "state/house/citizens.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/account_stats.hpp"
#include "state/units/partners.hpp"
#include "state/units/unit_stats.hpp"

namespace sample {
namespace {

// Sets up a player's house at sign-in and then lets requests change its floors, level and skin and
// collect two rewards a day. What stands where is kept in `my->agitArrangements`, while level,
// skin and the days of the last rewards are in `my->agitData`. A floor is sent whole, checked
// against what the player holds on the other floors too, and told back through `TellFloor`. The
// `AfterAnswer` hooks follow the decorations: new ones enter a collection that gives account
// stats, and lent ones whose time is over leave the floors and that collection again.
constexpr auto Fish = Given(ItemMaterialType::CitizenReward, 1), Lantern = Given(AgitDecoType::AgitDecoFloor, 5);

AT(SignIn) {
  // A level below 1 marks a house that was not set up yet. It becomes 1 here, so the gifts in this
  // block come once and later sign-ins skip them.
  if (my->agitData->agitLevel < 1) {
    my->agitData->agitLevel = 1;
    my.Gain(Tables().AgitSkinInfo.Find(&AgitSkinInfoScript::skinIndex, 0)->skinItemType);
    for (auto citizen : {103, 107}) my.Gain(ExtendedHelper::GetItemTypeNum(ItemType::Citizen, 0, citizen));
    for (auto decoration : {Given(AgitDecoType::AgitDecoFloor, 1), Given(AgitDecoType::AgitDecoFloor, 4),
                            Given(AgitDecoType::AgitDecoWall, 1)})
      my.Gain(decoration);
    my.Gain(Lantern);  // for a week
    // `Gain` has to come first, as the end date is set on the record it put into `my->items`. The
    // date alone ends nothing: the hook that takes things back also asks `IsLent`.
    Find(my->items, &ItemData::ItemType, Lantern)->limitedTime = Clock::Utc() + TimeSpan::Days(7);
    my.Gain(Given(ItemMaterialType::AgitRoomLevelUp), 30);
  }
  // Outside the block above, so it runs at each sign-in and the nine slots, three rows of three
  // kinds, exist whatever the house's age. `OpenSlot` only looks a slot up and fails when there is
  // none.
  for (int row = 1; row <= 3; ++row)
    for (int kind = 1; kind <= 3; ++kind) my.Record(&AgitRelic::slotType, row, &AgitRelic::slotIndex, kind);
}

// Rooms -----------------------------------------------------------------------------------------

bool IsWhatItSays(const AgitArrangement& object) {
  // The limits of a room are counted by `agitObjectType`, but ownership is checked by `objectUID`,
  // so the two have to agree.
  switch (object.agitObjectType) {
    case AgitObjectType::Unit:
      // The number is built again from the unit's ID and must come out the same. Otherwise two
      // numbers could lead to one unit, and `CheckOwned`, which counts by number, would let it
      // stand twice.
      return object.objectUID ==
             ExtendedHelper::GetItemTypeNum(ItemType::Unit, ExtendedHelper::GetItemType2ID(object.objectUID));
    case AgitObjectType::Citizen: return ExtendedHelper::GetItemType(object.objectUID) == ItemType::Citizen;
    default: return ExtendedHelper::GetItemType(object.objectUID) == ItemType::AgitDeco;
  }
}
// Nothing is placed twice, and not more of anything than there is.
void CheckOwned(Visit& my, const List<Ref<AgitArrangement>>& all) {
  std::map<std::int64_t, std::int64_t> placed;
  for (auto& object : all) ++placed[object->objectUID];
  for (auto [object, count] : placed) {
    bool isUnit = ExtendedHelper::GetItemType(object) == ItemType::Unit;
    // A unit is held once or not at all, so the bool becomes 1 or 0. A unit on floors 1 and 2 has
    // a count of 2 against 1 and is refused; a decoration held three times may stand three times.
    auto held = isUnit ? std::int64_t(bool(my.Unit(ExtendedHelper::GetItemType2ID(object)))) : my.Held(object);
    Need(count <= held, isUnit ? E_ArrangeDecoAgitData_NoneUnit : E_ArrangeDecoAgitData_NoneDecoCount);
  }
}

// All that is on it, which replaces what the client knew.
void TellFloor(Visit& my, int floor) {
  // One answer can tell the same floor more than once: `TakeBack` does so for two equal
  // decorations on it. Without this the client would get the floor's objects twice.
  RemoveAll(my.changes->changeAgitArrangements, &AgitArrangement::agitFloor, floor);  // as it was told just before
  auto objects = FindAll(my->agitArrangements, &AgitArrangement::agitFloor, floor);
  for (auto& object : objects) my.Tell(object);
  if (!objects.empty()) return;
  // With no object left, no record would mention the floor and the client would keep its old
  // picture. A record with only the account and the floor says that it is bare.
  auto nothing = New<AgitArrangement>();
  nothing->AccountID = my.Id();
  nothing->agitFloor = floor;
  my.Tell(nothing);
}

ANSWER(ArrangeDecoAgitData) {
  auto room = Need(DataManager::GetAgitSpaceExpandScript(my->agitData->agitLevel, ask.floor),
                   E_ArrangeDecoAgitData_NoneRoomData);
  // Entries of type `None` are dropped, so a request with nothing else in it clears the floor.
  auto objects = FindAll(ask.changeDeco, [](auto& object) { return object.agitObjectType != AgitObjectType::None; });
  auto living = [&](AgitObjectType type) {
    return CountOf(objects, [=](auto& object) { return object.agitObjectType == type; });
  };
  Need(living(AgitObjectType::Unit) <= room->unitMaxCount && living(AgitObjectType::Citizen) <= room->citizenMaxCount,
       E_ArrangeDecoAgitData_UnitCount);
  Need(std::ranges::all_of(objects, [](auto& object) { return IsWhatItSays(*object); }),
       E_ArrangeDecoAgitData_NoneDecoCount);
  // The house as it would be: the other floors as they are, and this one replaced by what was
  // sent. It is stored only after `CheckOwned` has passed, so a refused request leaves the old
  // arrangement.
  auto all = FindAll(my->agitArrangements, [&](auto& object) { return object.agitFloor != ask.floor; });
  for (auto& object : objects) {
    object->AccountID = my.Id();
    object->agitFloor = ask.floor;
    // An object that comes without a number gets the next one of the counter; one that has a
    // number keeps it.
    if (!object->decoUID) object->decoUID = ++my.Number("lastHouseObject");
    all.push_back(object);
  }
  CheckOwned(my, all);
  my->agitArrangements = all;
  TellFloor(my, ask.floor);
}

ANSWER(AgitLevelUp) {
  auto& level = my->agitData->agitLevel;
  auto row = Need(DataManager::GetAgitLevelUpScript(level), E_StartAgitTowerLevelUp_NoneAgitTowerLevelUpScript);
  // Without a row for the next level this is the last one, and the request ends before anything is
  // paid.
  Need(DataManager::GetAgitLevelUpScript(level + 1), E_StartAgitTowerLevelUp_NoneAgitTowerLevelUpScript);
  // The price stands in the row of the level being left: going from 3 to 4 costs what row 3 says.
  my.Pay({{row->costType, row->costVal}, {Gold, row->costGold}}, E_StartAgitTowerLevelUp_NoneMaterial);
  ++level;
}

ANSWER(SelectAgitSkin) {
  auto skin = Need(Tables().AgitSkinInfo.Find(&AgitSkinInfoScript::skinIndex, int(ask.skinType)),
                   E_SelectAgitSkin_NoneAgitSkinScript);
  Need(my.Held(skin->skinItemType), E_SelectAgitSkin_NoneAgitSkinItem);
  my->agitData->agitSkinType = skin->skinIndex;
}

// Decorations -----------------------------------------------------------------------------------

bool IsDecoration(const ItemData& item) { return ExtendedHelper::GetItemType(item) == ItemType::AgitDeco; }
// An item without a script row counts as not lent, so it is collected for good and the expiry hook
// passes it by.
bool IsLent(const ItemData& item) {
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  return row && row->limitedTimeItem != LimitedTimeItemType::Not;
}
// Both collections go into one list, because they share one `AccountStatType`; with only one of
// them the other's share would be missing. Call it after a change to either.
void SetDecorationStats(Visit& my) {
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetAgitCollectionStat(my->agitCollectionData, stats);
  AccountStats::GetAgitEventCollectionStat(my->agitCollectionEventData, stats);
  SetAccountStats(my, AccountStatType::AgitCollection, stats);
}

// One that was owned once strengthens the account for ever; a lent one does while it is there.
void CollectDecorations(Visit& my) {
  bool isNew = false;
  for (auto& item : FindAll(my->items, IsDecoration)) {
    auto row = Tables().AgitCollectionStat.Find(&AgitCollectionStatScript::collectionItemID, item->ItemType);
    if (!row) continue;
    int id = row->agitCollectionID;
    // An entry in either collection is enough to skip the item, so this can run at sign-in and
    // after answers without entering anything twice.
    if (Has(my->agitCollectionData, &AgitCollectionData::agitCollectionID, id) ||
        Has(my->agitCollectionEventData, &AgitCollectionEventData::agitCollectionID, id))
      continue;
    isNew = true;
    if (!IsLent(*item)) {
      my.Tell(my.Record(&AgitCollectionData::agitCollectionID, id));
      continue;
    }
    auto lent = my.Record(&AgitCollectionEventData::agitCollectionID, id);
    // The entry ends together with the item that it stands for.
    lent->endTime = item->limitedTime;
    my.Tell(lent);
  }
  if (isNew) SetDecorationStats(my);
}
AT(SignIn) { CollectDecorations(my); }
AT(AfterAnswer) {
  if (Has(my.changes->changeItems,
          [](auto& change) { return ExtendedHelper::GetItemType(change.data) == ItemType::AgitDeco; }))
    CollectDecorations(my);
}

void TakeBack(Visit& my, const Ref<ItemData>& item) {
  my.UseUp(item);
  // The places are gathered before the removal, since afterwards nothing tells which floors had
  // the item. The floors are told after it, so that what is sent no longer contains the item.
  auto placed = FindAll(my->agitArrangements, &AgitArrangement::objectUID, item->ItemType);
  RemoveAll(my->agitArrangements, &AgitArrangement::objectUID, item->ItemType);
  for (auto& object : placed) TellFloor(my, object->agitFloor);
  auto row = Tables().AgitCollectionStat.Find(&AgitCollectionStatScript::collectionItemID, item->ItemType);
  if (!row) return;
  // Only the collection of lent things loses its entry; what was collected for good stays.
  RemoveFirst(my->agitCollectionEventData, &AgitCollectionEventData::agitCollectionID, row->agitCollectionID);
  my.changes->removeAgitEventCollectionData.push_back(row->agitCollectionID);
}
// Those whose time is over
AT(AfterAnswer) {
  // The items are gathered first, so `TakeBack` can use them up without disturbing a walk through
  // `my->items`. The stats are then set once for the lot.
  auto over = FindAll(my->items,
                      [](auto& item) { return IsDecoration(item) && IsLent(item) && item.limitedTime < Clock::Utc(); });
  for (auto& item : over) TakeBack(my, item);
  if (!over.empty()) SetDecorationStats(my);
}

// Each day --------------------------------------------------------------------------------------

std::int64_t MostPoints(const UnitData& unit) {  // of friendship, in the unit's grade
  // The grade names the highest level allowed, and the most points of the levels up to it are the
  // limit. If the grade allows level 10 and levels 9, 10 and 11 stand at 900, 1000 and 1100, the
  // result is 1000. Without a grade row it is 0, and the daily reward then treats the unit as
  // full.
  auto grade = Tables().FriendshipGrade.Find(&FriendshipGradeScript::friendshipGrade, unit.friendshipGrade);
  std::int64_t points = 0;
  for (auto& row :
       Tables().FriendshipLevel.All(&FriendshipLevelScript::unitRarity, DataManager::GetUnitRarity(unit.UnitID)))
    if (grade && row->friendshipLevel <= grade->friendshipLevel) points = std::max(points, row->friendshipPoint);
  return points;
}

ANSWER(AgitUnitDayReward) {
  Need(my->agitData->unitRewardDaySeason < my.Today(), E_AgitUnitDayReward_Reward);
  auto level = Need(DataManager::GetAgitLevelUpScript(my->agitData->agitLevel),
                    E_AgitUnitDayReward_GetAgitLevelUpScript);
  for (auto& placed : FindAll(my->agitArrangements, &AgitArrangement::agitObjectType, AgitObjectType::Unit)) {
    auto unit = my.Unit(ExtendedHelper::GetItemType2ID(placed->objectUID));
    if (!unit || !DataManager::GainsFriendship(unit->UnitID)) continue;
    auto most = MostPoints(*unit);
    if (unit->friendshipPoint >= most) {
      say.maxUnitList.push_back(unit->UnitID);
      continue;
    }
    // The bonus is cut at the limit: 95 points and a bonus of 10 with a limit of 100 give 100.
    unit->friendshipPoint = std::min(unit->friendshipPoint + level->bonusUnitFriendShipPoint, most);
    my.Tell(unit);
    say.friendShipPoint.push_back(unit);
  }
  // The day is used up even if no unit was placed or all were full.
  my->agitData->unitRewardDaySeason = my.Today();
}

ANSWER(AgitCitizenDayReward) {
  Need(my->agitData->citizenRewardDaySeason < my.Today(), E_AgitCitizenDayReward_Reward);
  std::int64_t all = 0;
  for (auto& placed : FindAll(my->agitArrangements, &AgitArrangement::agitObjectType, AgitObjectType::Citizen)) {
    // A placed citizen that is no longer among the items ends the request here, before the gain
    // and the date below, so nothing is paid in part.
    auto citizen = Need(Find(my->items, &ItemData::ItemType, placed->objectUID), E_AgitCitizenDayReward_Reward);
    auto earned = New<CitizenRewardInfo>();
    earned->objectUID = placed->objectUID;
    earned->seafishRewardCount = ZKUserInfo::GetAgitCitizenRewardValue(*citizen);
    all += earned->seafishRewardCount;
    say.citizenRewardInfo.push_back(earned);
  }
  // The reply lists what each citizen earned, but the gain is made once: 3 and 5 become a single
  // gain of 8.
  my.Gain(Fish, all);
  my->agitData->citizenRewardDaySeason = my.Today();
}

}  // namespace
}  // namespace sample
