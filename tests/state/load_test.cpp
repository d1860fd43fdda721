/*
 * Checks how tables are read from files and how the indexes are then built from them. `Files`
 * takes the place of the asset manager, serves texts from a map and records each look-up, so the
 * tests can see which files were asked for and how many at a time. The index tests need no files:
 * they empty all tables, fill in a few rows, call BuildIndexes and look at the groups. Tables,
 * indexes and load state are global and outlive a test, which is why rows are cleared before new
 * ones go in.
 */
#include <gtest/gtest.h>

#include "core/managers.hpp"
#include "core/text_assets.hpp"
#include "../tables/fill.hpp"
#include "state/tables/indexes.hpp"
#include "state/tables/load.hpp"

using namespace Defines;
using namespace std::string_literals;
using Strings = std::vector<std::string>;

namespace {

// The files of a world. Every look-up takes a frame when `slow`.
struct Files final : TextAssets {
  // Registers itself as the manager and listens to both load streams, so `announced` gets one name
  // per look-up, whether or not the file exists.
  Files() {
    Managers::Set<TextAssets>(this);
    for (auto* stream : {&OnLoadByteAsset, &OnLoadTextAsset})
      subscriptions.push_back(stream->Subscribe([this](auto& name) { announced.push_back(name); }));
  }
  // The manager and the subscriptions hold a pointer to this object, so both have to be released
  // before it goes.
  ~Files() {
    Managers::Set<TextAssets>(nullptr);
    for (auto& subscription : subscriptions) subscription.End();
  }
  // `running` goes up before the wait and down after it, so `most` is the highest number of
  // look-ups that were open together. The name is taken by value and lives in the coroutine, so it
  // can still be used after the wait.
  Task<std::optional<std::string>> LoadTextAsset(std::string, std::string asset) override {
    most = std::max(most, ++running);
    if (slow) co_await NextFrame();
    --running;
    // Listed files come first. `otherwise` stands in for JSON only, so a missing .bytes file stays
    // missing and the loader has to turn to the JSON one.
    if (auto found = content.find(asset); found != content.end()) co_return found->second;
    co_return otherwise&& asset.ends_with(".json") ? std::optional(*otherwise) : std::nullopt;
  }

  std::map<std::string, std::string> content;
  std::optional<std::string> otherwise;  // the text of every other JSON file
  bool slow = false;
  int running = 0, most = 0;
  Strings announced;
  std::vector<Subscription> subscriptions;
};

// Gives an empty text for a task that hasn't failed.
std::string FailureOf(const Task<>& task) { return task.Failure() ? Describe(task.Failure()) : ""; }

void EmptyTables() {
  // An empty list also counts as loaded, so a table left out by a test is there without rows.
  for (auto* table : TablesInLoadOrder()) table->Replace(List<Ref<Record>>::Empty());
}

}  // namespace

TEST(TableLoad, TakesTheJsonFileOnlyWithoutAMessagePackList) {
  struct Case {
    std::optional<std::string> bytes, json;
    int rows;
    // How many files were asked for: 1 if the .bytes file was enough, 2 if the JSON file was
    // needed as well.
    std::size_t looked;
    const char* error;
  };
  const auto noFile = std::optional<std::string>();
  auto& table = Tables().AccessoryFusionMaterial;
  for (auto& [bytes, json, rows, looked, error] :
       std::vector<Case>{{"\x91\x91\x91\x03"s, "[]", 1, 1, ""},  // the row has one of ten fields
                         {"\x91\x90"s, "[{}]", 0, 1, ""},        // empty counts as found
                         {"\xc0"s, "[{}]", 1, 2, ""},            // no list in it
                         {"\x91\x91"s, "[{}, {}]", 2, 2, ""},    // cut off
                         {noFile, R"([{"accessoryRarity": 3}])", 1, 2, ""},
                         {noFile, noFile, 5, 2, ""},  // keeps what it had
                         {noFile, " ", 5, 2, "AccessoryFusionMaterial"}}) {
    Files files;
    if (bytes) files.content["accessoryFusionMaterial.bytes"] = *bytes;
    if (json) files.content["accessoryFusionMaterial.json"] = *json;
    // Five rows that none of the files contain: finding 5 afterwards means the load left the table
    // alone. That holds without any file and also when the JSON can't be read.
    Fill(table, "accessoryRarity\n 1\n 1\n 1\n 1\n 1");
    auto load = DataManager::Load(table);
    EXPECT_TRUE(load.Done());  // files that are there make no wait
    EXPECT_EQ(table.Count(), std::size_t(rows));
    EXPECT_EQ(files.announced.size(), looked);
    // An empty text is found in any other, so this line says nothing for the cases without an
    // error. The next one makes sure that these didn't fail.
    EXPECT_NE(FailureOf(load).find(error), std::string::npos) << FailureOf(load);
    EXPECT_EQ(FailureOf(load).empty(), !*error);
  }
}

TEST(TableLoad, RunsTenAtATimeAndStopsAtAFailure) {
  Files files;
  // Without the wait each look-up would end before the next begins, and `most` could never show
  // 10.
  files.slow = true;
  files.otherwise = "[]";
  files.content["AFKMonsterInfo.json"] = "[nonsense";  // in the second ten
  auto load = DataManager::LoadScript();
  // The number of frames is bounded, so a load that hangs fails the test instead of blocking it.
  for (int i = 0; i < 100 && !load.Done(); ++i) Loop::Frame(0.01);
  EXPECT_NE(FailureOf(load).find("AFKMonsterInfo"), std::string::npos) << FailureOf(load);
  // What was loaded before the failure stays, but the tens after it are not begun.
  EXPECT_TRUE(Tables().AdReward.Present());
  EXPECT_FALSE(Tables().AgitDecoInfo.Present());  // of the third ten
  EXPECT_FALSE(DataManager::loadState.loadingComplete);

  // Replacing the map also removes the broken file, so the second load can succeed. One of the new
  // files wraps its rows in `result`, and they have to be found there too.
  files.content = {{"substoryinfo.json", R"([{"subStoryUID": 30}, {"subStoryUID": 10}, {"subStoryUID": 20}])"},
                   {"AutoErrosString.json", R"([{"errorID": 5, "stringID": 900}])"},
                   {"partyFormation.json", R"({"result": [{"FormationID": 1}]})"}};
  files.announced.clear();
  auto again = DataManager::LoadScript();
  for (int i = 0; i < 1000 && !again.Done(); ++i) Loop::Frame(0.01);
  EXPECT_EQ(FailureOf(again), "");
  // Counted over both loads: ten are open together at the peak and never more.
  EXPECT_EQ(files.most, 10);
  // No .bytes file exists, so each table in load order asks twice, while the JSON tables ask once.
  EXPECT_EQ(files.announced.size(), TablesInLoadOrder().size() * 2 + DataManager::JsonTables().size());
  EXPECT_TRUE(DataManager::loadState.loadingComplete);
  // The file has 30, 10, 20; loading sorts the rows by their id.
  EXPECT_EQ(Column(Tables().Substoryinfo, &SubstoryinfoScript::subStoryUID), (std::vector<std::int64_t>{10, 20, 30}));
  EXPECT_EQ(Tables().ErrorDescript.Find(5)->stringID, 900);
  // Unless the file says otherwise.
  EXPECT_TRUE(Tables().PartyFormation.Find(&::PartyFormation::FormationID, 1)->isShow);
}

TEST(TableIndexes, GroupWhatBattlesAsk) {
  EmptyTables();
  auto& t = Tables();
  // Floor 2 gets one monster from each table. Floor 3 has only a boss and makes no group, so two
  // groups remain.
  Fill(t.RicepotMonsterInfo, "floor\n 1\n 1\n 2");
  Fill(t.RicepotBossMonsterInfo, "floor\n 2\n 3");
  Fill(t.UnitSkill, "unitID skillID\n 10 200\n 10 100");
  Fill(t.Skillinfo, "skillID skillType\n 100 1\n 200 3");
  // The arguments follow the order of the unit's skills, not of this table: skill 200 comes first
  // and has two rows.
  Fill(t.UnitSkillArg, "skillID Lv1\n 200 7\n 100 8\n 200 9");
  Fill(t.SeasonWaveInfo, "DungoenID Wave\n 1 2\n 1 1\n 1 2");
  Fill(t.MonsterSpawnInfo, "monsterGroup monsterID\n 4 1\n 4 2");
  Fill(t.AFKTraningFloor, "floor\n 1\n 2");
  Fill(t.AFKTraningSavePoint, "floor savePoint\n 1 30\n 1 10\n 1 20");
  Fill(t.AFKMonsterInfo, "Floor Point\n 2 7\n 2 8\n 2 7");
  Fill(t.ConstValue, "type value\n 237 5\n 79 500000\n 84 100\n 85 4");
  // Reads the tables as they are now, so all rows have to be in place before this call.
  DataManager::BuildIndexes();

  auto& i = DataManager::indexes;
  ASSERT_EQ(i.dicRicepotMonsterGroup.size(), 2u);
  EXPECT_EQ((*i.dicRicepotMonsterGroup.Find(1))->basicMonster.size(), 2u);
  EXPECT_EQ((*i.dicRicepotMonsterGroup.Find(2))->bossMonster.size(), 1u);
  // The rows now live in the groups, and their source tables are emptied.
  EXPECT_EQ(t.RicepotMonsterInfo.Count() + t.RicepotBossMonsterInfo.Count() + t.MonsterSpawnInfo.Count(), 0u);
  EXPECT_EQ(Column(*i.dicUnitSkillInfo.Find(10), &SkillinfoScript::skillID), (std::vector{200, 100}));
  EXPECT_EQ((*i.dicUnitSkillArgInfo.Find(10))[0].args.size(), 2u);
  EXPECT_EQ(i.dicSeasonAfkTraining.Find(1)->begin()->first, 2);  // waves as they come in the file
  EXPECT_EQ(i.dicSeasonAfkTraining.Find(1)->Find(2)->size(), 2u);
  EXPECT_EQ(i.dicMonsterSpawnData.Find(4)->size(), 2u);
  // Unlike the waves, save points are sorted: 30, 10, 20 becomes 10, 20, 30.
  EXPECT_EQ(Column((*i.dicAFKTrainingDungeon.Find(1))->SavePoints, &AFKTraningSavePointScript::savePoint),
            (std::vector{10, 20, 30}));
  EXPECT_EQ((*i.dicAFKTrainingDungeon.Find(2))->pointMonsters.Find(7)->size(), 2u);
  // None of these three values stands in a row as it is; they are worked out from the constants
  // while the indexes are built.
  EXPECT_EQ(DataManager::damage.RegionTypeRegisterRate, 50'000);
  EXPECT_FLOAT_EQ(DataManager::damage.Exponent, 0.5f);
  EXPECT_DOUBLE_EQ(DataManager::damage.EffectRateConst, 50);
}

TEST(TableIndexes, SortMissionsAndItems) {
  EmptyTables();
  auto& t = Tables();
  Fill(t.MissionInfo, R"(
    missionID  missionType  clearType
    501        1            0
    502        1            0
    503        1            0
    600        2            33
    601        25           60
    602        10           0)");
  // 502 has the lowest index and comes first. 501 and 503 share index 3 and keep the order of the
  // missions.
  Fill(t.GuideMission, "missionID index\n 501 3\n 502 1\n 503 3");
  Fill(t.UnitInfo, "unitID isMaster\n 7 1\n 8 0\n 9 1");
  Fill(t.ItemInfo, R"(
    ItemType   gachaCollaboType  tradeItemCategory
    3001001    0                 1
    3009001    2                 0
    3009002    0                 9
    28001000   0                 0
    11000001   0                 0
    11000002   0                 0
    11000003   0                 0)");
  Fill(t.TradeTapType, "tradeItemCategory tapGroup\n 1 1");
  // Two boxes with contents; the third item of that kind, 11000003, has none and still gets an
  // entry, with 0.
  Fill(t.PackageBoxItemList, "packageBoxID itemType\n 1 3009001\n 1 29001001\n 2 3003001\n 2 29001001\n 2 21001001");
  Fill(t.GodInventoryInfo, "godInventoryCategory reward1statType reward2statType\n 1 1 0\n 1 4 1\n 2 5 0");
  DataManager::BuildIndexes();

  auto& i = DataManager::indexes;
  EXPECT_EQ(Column(i.guideMissionList, &MissionInfoScript::missionID), (std::vector{502, 501, 503}));
  // One mission can stand in several lists, and they share the same row instead of copies.
  EXPECT_EQ(i.eventMissionList[0], i.giftCountMissionList[0]);
  EXPECT_EQ(i.guildDungeonCountMissionList.size(), 1u);
  EXPECT_TRUE(i.contentMissionList.Find(602));
  EXPECT_EQ(std::vector(i.zubList.begin(), i.zubList.end()), (std::vector{7, 9}));
  EXPECT_EQ(i.ignitionScriptList.size(), 1u);
  EXPECT_EQ(i.petScriptList.size(), 1u);
  // Category 1 has a row that gives its group. Category 9 has none, so its item is left out and
  // only one group exists.
  EXPECT_EQ((*i.dicTradeGroup.Find(TradeItemGroup::Weapon)->Find(TradeItemCategory::Weapon))[0], 3001001);
  EXPECT_EQ(i.dicTradeGroup.size(), 1u);
  EXPECT_EQ(*i.dicBoxItemAffectedInventory.Find(11000001), 2);  // the ignition weapon takes no room
  // The number is made of bits. 29001001 gives 2 in both boxes, and the other two items of this
  // box add 1 and 4 between them.
  EXPECT_EQ(*i.dicBoxItemAffectedInventory.Find(11000002), 7);
  EXPECT_EQ(*i.dicBoxItemAffectedInventory.Find(11000003), 0);
  // Both rows of category 1 give the stats 1, 0, 4 and 1. The 0 is no stat and the repeated 1 is
  // listed once.
  auto& pocket = *i.dicGodInventoryStat.Find(Define::EGOD_INVENTORY_TAB::Pocket);
  EXPECT_EQ(std::vector(pocket.begin(), pocket.end()), (std::vector{EStatType::ATK, EStatType::LIFE}));
  // All four tabs have a list, though the rows name only two categories.
  EXPECT_EQ(i.dicGodInventoryStat.size(), 4u);
}

TEST(TableIndexes, NameWhatTheDataLacks) {
  struct Case {
    TableBase& table;
    const char* rows;
    const char* named;
  };
  auto& t = Tables();
  // Each case breaks one rule: a unit's skill without a skill row, a guide mission without an
  // index, a mission id given twice, and a floor given twice. The message has to name the row or
  // the table, so that the data can be corrected.
  for (auto& [table, rows, named] : {Case{t.UnitSkill, "unitID skillID\n 10 100", "100"},
                                     Case{t.MissionInfo, "missionID missionType\n 501 1", "501"},
                                     Case{t.MissionInfo, "missionID missionType\n 602 10\n 602 10", "602"},
                                     Case{t.AFKTraningFloor, "floor\n 3\n 3", "idle training floors"}}) {
    // Without this the faulty rows of the case before would still be there and could raise their
    // own error first.
    EmptyTables();
    Fill(table, rows);
    try {
      DataManager::BuildIndexes();
      // Reached only if nothing was thrown, which is the failure here.
      ADD_FAILURE() << named;
    } catch (const std::runtime_error& error) {
      EXPECT_NE(std::string(error.what()).find(named), std::string::npos) << error.what();
    }
  }
}
