/*
 * Builds the bits of player state and the table rows that tests need. Hold, Own and Lock push what
 * they build into the shared ZKUserInfo::my, while Item, PartyOf and Mission just return an object
 * and leave storing it to the test. SetConst and SetRarities put a new set of rows in place of a
 * whole table. PlayerTest's constructor empties ZKUserInfo::my, so the helpers have to run after
 * it, inside a test or a derived fixture.
 */
#pragma once
// What a player is and owns, a line each, for tests that look into the tables.
#include "../tables/fill.hpp"
#include "make.hpp"
#include "recorders.hpp"

using Numbers = std::vector<std::int32_t>;

// Levels 9 to 13, of which 13 is the last.
struct GrowingPlayer : PlayerTest {
  GrowingPlayer() {
    Fill(Tables().UnitLevel, "unitlevel unitExp\n 9 0\n 10 1000\n 11 1500\n 12 2500\n 13 3000");
    Fill(Tables().ConstValue, "type value\n 7 13\n 54 100\n 55 30");
  }
};

inline Ref<ItemData> Item(std::int64_t itemType, int enhance = 0, int awake = 0) {
  return Make<ItemData>(
      [=](auto& item) { item.ItemType = itemType, item.ItemCount = 1, item.enhance = enhance, item.awake = awake; });
}
// ItemUID isn't set here, so a test that looks an item up by its UID has to build the item itself.
inline void Hold(std::int64_t itemType, std::int64_t count, int awake = 0) {
  auto item = Item(itemType, 0, awake);
  item->ItemCount = count;
  ZKUserInfo::my.Items.push_back(item);
}
inline Ref<UnitData> Own(int unitID, int awake = 0, int revolution = 0, int friendshipGrade = 0) {
  auto unit = Make<UnitData>([=](auto& data) {
    data.UnitID = unitID, data.awake = awake, data.revolution = revolution, data.friendshipGrade = friendshipGrade;
  });
  ZKUserInfo::my.Units.push_back(unit);
  return unit;
}
// A shorter list is filled up with zeros: {1, 2} gives the slots 1, 2, 0, 0, 0, 0.
inline Ref<Party> PartyOf(Defines::PartyType type, std::array<int, 6> units) {
  return Make<Party>([&](auto& party) {
    party.PartyID = type;
    std::tie(party.CharacterType1, party.CharacterType2, party.CharacterType3, party.CharacterType4,
             party.CharacterType5, party.CharacterType6) = std::tuple_cat(units);
  });
}
inline Ref<MissionData> Mission(int id, Defines::MissionClearStateType state, std::int64_t rewarded = 0) {
  return Make<MissionData>(
      [=](auto& mission) { mission.missionID = id, mission.clearState = state, mission.rewardClearCount = rewarded; });
}
// The clock stands at PlayerTest::now, so an end one hour later keeps the event running.
inline void Lock(Defines::ServerEventType kind, int value) {  // the server holds it back
  ZKUserInfo::my.serverEvents.push_back(Make<TimeEvent>([=](auto& event) {
    event.eventSubID = int(kind), event.eventSubID2 = value, event.endTime = PlayerTest::now + TimeSpan::Hours(1);
  }));
}

// Rows from an earlier Fill or SetConst are gone afterwards, so pass all the constants a test
// needs in one call.
inline void SetConst(std::initializer_list<std::pair<Defines::ConstDefType, std::int64_t>> values) {
  auto rows = List<Ref<ConstValueScript>>::Empty();
  for (auto [type, value] : values)
    rows.push_back(Make<ConstValueScript>([type, value](auto& row) { row.type = type, row.value = value; }));
  Tables().ConstValue.Replace(rows);
}
// Takes unit IDs and turns them into item types: unit 3 becomes 4'003'000.
inline void SetRarities(std::initializer_list<std::pair<int, Defines::ItemRarity>> units) {
  auto rows = List<Ref<ItemInfoScript>>::Empty();
  for (auto [id, rarity] : units)
    rows.push_back(Make<ItemInfoScript>(
        [id, rarity](auto& row) { row.ItemType = 4'000'000 + id * 1000, row.rarity = rarity; }));
  Tables().ItemInfo.Replace(rows);
}

// A field of a row, or -1 when there is none.
template <class Row, class F>
std::int64_t Of(const Ref<Row>& row, F Row::* field) {
  // A field that holds -1 itself looks the same as a missing row.
  return row ? std::int64_t((*row).*field) : -1;
}
