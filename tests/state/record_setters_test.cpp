/*
 * Checks what the setters do to the lists in ZKUserInfo::my when the server sends one changed
 * record. Each test puts a starting list in place, passes records to a setter and compares the
 * list afterwards, in most cases with its order, as some setters keep a record's place and others
 * move it to the end. Side effects are checked as well: marks in Prefs, flags in LocalData and the
 * event for pets. The small builders at the top fill just the fields that the setters under test
 * look at.
 */
#include "state/record_setters.hpp"

#include "make.hpp"
#include "recorders.hpp"
#include "state/local_data.hpp"
#include "state/social/posts.hpp"

using namespace Defines;
using namespace ZKUserInfo;

namespace {

Ref<PostData> Post(std::int64_t uid, UserPostRecvType status) {
  return Make<PostData>([&](auto& post) { post.PostUID = uid, post.recv = status; });
}
Ref<UnitData> Unit(int id, std::int64_t weapon = 0, std::int64_t ring = 0) {
  return Make<UnitData>([&](auto& unit) { unit.UnitID = id, unit.weapon = weapon, unit.ring = ring; });
}
Ref<AccountStatData> Stat(int type, std::int64_t value) {
  return Make<AccountStatData>([&](auto& stat) { stat.statType = EStatType(type), stat.totalVal = value; });
}
// Flattens the index into pairs in list order, so a comparison with it also checks where entries
// were added.
std::vector<std::pair<std::int64_t, int>> Worn() {
  std::vector<std::pair<std::int64_t, int>> worn;
  for (auto& entry : my.itemEquipInfo) worn.emplace_back(entry->itemUID, entry->unitID);
  return worn;
}
using Pairs = std::vector<std::pair<std::int64_t, int>>;

}  // namespace

TEST_F(PlayerTest, OnlyUnitsThatAreNewToThePlayerAreMarked) {
  // The catalogue knows unit 2 alone, and its prefab name is needed for the key that is checked at
  // the end.
  Tables().UnitInfo.Replace(List<Ref<UnitInfoScript>>{
      Make<UnitInfoScript>([](auto& row) { row.unitID = 2, row.prefabName = "hero"; })});
  my.Units = {Unit(1), Unit(3)};
  SetUnitInfo(Unit(1, 5));
  EXPECT_EQ(my.Units[0]->weapon, 5);  // in its old place
  EXPECT_TRUE(my.newUnitList.empty());
  SetUnitInfo(Unit(2));
  SetUnitInfo(Unit(4));  // a unit that the catalogue lacks is marked, too
  EXPECT_EQ(Values(my.Units, &UnitData::UnitID), (std::vector{1, 3, 2, 4}));
  EXPECT_EQ(my.newUnitList, (std::vector{2, 4}));
  // The key ends in the prefab name and the account ID, which PlayerTest sets to 7.
  EXPECT_EQ(Prefs::GetInt("NewOwn_hero7"), 1);
}

TEST_F(PlayerTest, AKnownPostNeverBecomesNewAgain) {
  struct Case {
    UserPostRecvType stored, given, after;
  };
  using enum UserPostRecvType;
  // New is ignored once a post was read, but Reward still gets through, so a post can move on and
  // not back.
  for (auto& one : {Case{Read, New, Read}, Case{Read, Reward, Reward}, Case{New, Read, Read}}) {
    my.Posts = {Post(1, one.stored)};
    SetPostInfo(Post(1, one.given));
    EXPECT_EQ(my.Posts[0]->recv, one.after);
  }
  auto kept = my.Posts = {Post(1, Read)};
  SetPostInfo(Post(1, Read));
  EXPECT_EQ(my.Posts[0], kept[0]);
  SetReadPost(1);
  // Reading a post doesn't collect its reward, so it still counts.
  EXPECT_EQ(GetNotRewardPostCount(), 1);
}

TEST_F(PlayerTest, StatsMoveToTheEndAndVanishAtZero) {
  my.accountStatData = {Stat(1, 5), Stat(2, 5), Stat(3, 5)};
  // The list is now 2, 3, 1 with the values 5, 5, 9; the zero for stat 2 then takes it out and
  // leaves 5, 9.
  SetAccountStatData(Stat(1, 9));
  SetAccountStatData(Stat(2, 0));
  EXPECT_EQ(Values(my.accountStatData, &AccountStatData::totalVal), (std::vector<std::int64_t>{5, 9}));
}

TEST_F(PlayerTest, TheIndexHoldsWhatAUnitWears) {
  SetItemEquipInfo(Unit(1, 10, 11));
  SetItemEquipInfo(Unit(2, 20));
  EXPECT_EQ(Worn(), (Pairs{{10, 1}, {11, 1}, {20, 2}}));
  SetItemEquipInfo(Unit(2, 20, 11));  // the ring moves: both have it until the other one is applied, too
  SetItemEquipInfo(Unit(1, 10));
  // The pair {11, 1} went when unit 1 was applied. Pairs that stay keep their place, and {11, 2}
  // was added behind them.
  EXPECT_EQ(Worn(), (Pairs{{10, 1}, {20, 2}, {11, 2}}));
  // A unit that wears nothing loses all its pairs, and those of unit 1 stay.
  SetItemEquipInfo(Unit(2));
  EXPECT_EQ(Worn(), (Pairs{{10, 1}}));
}

TEST_F(PlayerTest, AChangedPartySlotStartsUntransformed) {
  auto party = [](int third) {
    return Make<Party>([&](auto& p) { p.PartyID = PartyType::Story, p.CharacterType1 = 1, p.CharacterType3 = third; });
  };
  my.metamorphosisDataList = {Make<MetamorphosisData>(
      [](auto& flags) { flags.PartyID = PartyType::Story, flags.TFOff1 = flags.TFOff3 = true; })};
  // The first call has no earlier party to compare with, and the second brings the same units.
  SetParty(party(3));
  SetParty(party(3));
  EXPECT_FALSE(LocalData::HasKey(LocalData::KeyType::MetamorphosisData));  // nothing changed, nothing stored
  // Slot 3 goes from unit 3 to unit 4, so its flag is cleared and the result is stored; slot 1
  // keeps both its unit and its flag.
  SetParty(party(4));
  auto stored = LocalData::Get(LocalData::KeyType::MetamorphosisData);
  ASSERT_EQ(stored.size(), 1u);
  EXPECT_TRUE(stored[0]->TFOff1 && !stored[0]->TFOff3);
}

TEST_F(PlayerTest, RemovalsAndPetsGoByTheirOwnKeys) {
  // Two items share a UID, and one call has to remove both.
  my.Items = {Make<ItemData>([](auto& item) { item.ItemUID = 1; }),
              Make<ItemData>([](auto& item) { item.ItemUID = 1; })};
  RemoveItemInfo(1);
  EXPECT_TRUE(my.Items.empty());
  my.artifactData = {Make<ArtifactData>([](auto& artifact) { artifact.itemUID = 5, artifact.equipUnitID = 6; })};
  // 5 is the artifact's own UID and removes nothing. The key is the unit that wears it, 6.
  RemoveArtifactData(5);
  EXPECT_EQ(my.artifactData.size(), 1u);
  RemoveArtifactData(6);
  EXPECT_TRUE(my.artifactData.empty());
  std::vector<int> pets;
  my.OnChangePetJewel.Subscribe([&](int pet) { pets.push_back(pet); });
  auto pet = Make<PetEquipJewelData>([](auto& jewels) { jewels.petID = 3; });
  SetPetEquipJewelData(pet);
  SetPetEquipJewelData(pet);
  // The event is raised for each call, even when the jewels are the same as before.
  EXPECT_EQ(pets, (std::vector{3, 3}));
}
