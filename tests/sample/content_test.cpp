// The packed sample world holds together.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "client.hpp"
#include "engine/assets/bundle.hpp"
#include "engine/assets/sprite.hpp"
#include "engine/draw/font.hpp"
#include "model/table_file.hpp"

namespace {

// A relative path: the tests have to run from the folder that contains build, after the content
// was packed.
const fs::path Network = "build/content/network";

Ref<Bundle> Open(const std::string& name) { return Bundle::Open(Network / "linux" / name / "root"); }

// Fills the global tables from their bundles, in the order that TablesInLoadOrder gives.
// ASSERT_TRUE needs a function without a result and leaves only this one, not the test that called
// it.
void LoadTables() {
  for (auto* table : TablesInLoadOrder()) {
    auto bundle = Open(table->bundle);
    ASSERT_TRUE(bundle) << table->bundle;
    auto rows = ReadTable(table->rowType, bundle->File(table->file + std::string(".bytes")));
    EXPECT_TRUE(rows.Present()) << table->name;
    table->Replace(rows);
  }
}

using Numbers = std::set<std::int64_t>;

// Collects the different values of one column, found by its name at run time. 32-bit and 64-bit
// columns both end up as 64-bit numbers, so that item numbers and text numbers can be compared;
// the column must hold one of the two.
template <class Row>
Numbers Column(const Table<Row>& table, std::string_view column) {
  Numbers numbers;
  auto* field = table.rowType.Find(column);
  EXPECT_TRUE(field) << table.name << "." << column;
  for (auto& row : table)
    numbers.insert(field->type.kind == FieldKind::Int64 ? FieldOf<std::int64_t>(*row, *field)
                                                        : FieldOf<std::int32_t>(*row, *field));
  return numbers;
}
// Zero stands for no reference and is let pass. If 7 is known and 0 and 5 are used, only 5 is
// reported.
void AreIn(const Numbers& known, const Numbers& used, const char* what) {
  for (auto number : used) EXPECT_TRUE(!number || known.count(number)) << what << " " << number;
}

}  // namespace

// A row that points to an item, unit, skill, mission or text must find it. A new column with such
// a number needs its own line here to be checked.
TEST(SampleWorld, TablesNameOnlyWhatIsThere) {
  LoadTables();
  auto& t = Tables();
  auto items = Column(t.ItemInfo, "ItemType"), units = Column(t.UnitInfo, "unitID"),
       skills = Column(t.Skillinfo, "skillID");
  for (auto* name : {"floorClearRewardItemType1", "floorClearRewardItemType2", "floorClearRewardItemType3"})
    AreIn(items, Column(t.AFKTraningFloor, name), "item");
  AreIn(items, Column(t.AFKTraningDropInfo, "itemType"), "item");
  AreIn(items, Column(t.MissionReward, "rewardType"), "item");
  AreIn(items, Column(t.Startgamereward, "rewardType"), "item");
  AreIn(items, Column(t.Storyreward, "rewardType"), "item");
  AreIn(items, Column(t.PackageBoxItemList, "itemType"), "item");
  AreIn(items, Column(t.UserResourceBar, "resourceItemType"), "item");
  AreIn(units, Column(t.StartParty, "unitID"), "unit");
  AreIn(units, Column(t.AFKMonsterInfo, "MonsterID"), "unit");
  AreIn(units, Column(t.AFKBossMonsterInfo, "MonsterID"), "unit");
  AreIn(units, Column(t.WorldBossInfo, "bossUnitID"), "unit");
  AreIn(units, Column(t.WorldBossPhaseMonster, "MonsterID"), "unit");
  AreIn(skills, Column(t.UnitSkill, "skillID"), "skill");
  AreIn(Column(t.MissionInfo, "missionID"), Column(t.GuideMission, "missionID"), "mission");

  // Texts aren't a table but a JSON file in a bundle, so their numbers are gathered by hand and
  // then used like a column.
  Numbers texts;
  for (auto& text : ReadJson(Open("string")->File("stringKorean.json"))) texts.insert(text["stringID"].get<int>());
  for (auto* column : {"nameID", "descID"}) {
    AreIn(texts, Column(t.ItemInfo, column), "text");
    AreIn(texts, Column(t.Skillinfo, column), "text");
  }
  for (auto* column : {"dungeonNameID", "bossNameID", "bossDescID", "buffDesc", "clearbuffDesc"})
    AreIn(texts, Column(t.WorldBossInfo, column), "text");
  AreIn(texts, Column(t.UnitInfo, "nameID"), "text");
  AreIn(texts, Column(t.Chapterinfo, "chapterNameStringID"), "text");
  AreIn(texts, Column(t.StatOrderInfo, "statName"), "text");
}

TEST(SampleWorld, EveryAssetCanBeRead) {
  std::vector<std::string> complaints;
  // Loading can succeed and still complain, so warnings are gathered as well; the watcher has to
  // be in place before the first bundle is opened.
  WatchLog([&](LogLevel level, std::string_view line) {
    if (level >= LogLevel::Warning) complaints.emplace_back(line);
  });
  Resources::Open("build/content/package/resources");
  // The vector keeps the bundles alive until the end. Opening them one at a time would leave
  // assets that refer to another bundle without it.
  std::vector<Ref<Bundle>> all;  // open together, so that they find each other
  for (auto& file : fs::recursive_directory_iterator(Network / "linux"))
    if (file.is_regular_file()) all.push_back(Bundle::Open(file.path()));
  for (auto& bundle : all) {
    ASSERT_TRUE(bundle);
    // The ending of the name decides how an asset is loaded. In the font bundle whatever isn't a
    // material must be a font, and one with more than one file.
    for (auto& asset : bundle->Assets()) {
      if (asset.ends_with(".prefab")) EXPECT_TRUE(bundle->Load<Template>(asset)) << asset;
      if (asset.ends_with(".spriteatlas")) EXPECT_TRUE(bundle->Load<SpriteAtlas>(asset)) << asset;
      if (bundle->Name() == "default/font")
        EXPECT_TRUE(asset.ends_with(".mat") ? bool(bundle->Load<Material>(asset))
                                            : bundle->Load<Font>(asset)->files.size() > 1)
            << asset;
      if (asset.ends_with(".scene")) EXPECT_TRUE(ReadJson(bundle->File(asset)).is_structured()) << asset;
    }
  }
  // The watcher refers to the local list, so it is taken off before that list goes away.
  WatchLog({});
  for (auto& complaint : complaints)
    if (complaint.find("there is no component type") == complaint.npos)
      ADD_FAILURE() << complaint;  // screens to come
}

// For each set and stat the rows must climb without a gap. If two pieces give 100, there must be a
// row for three with at least 100, and so on up to eight.
TEST(SampleWorld, AnotherPieceOfASetNeverTakesItsBonusAway) {
  LoadTables();
  // Rows for eight pieces need no successor, since that is as many as can be worn.
  constexpr int Worn = 8;
  auto& bonuses = Tables().EquipSetStat;
  for (auto& bonus : bonuses) {
    auto more = bonuses.Find([&](auto& row) {
      return row.setID == bonus->setID && row.count == bonus->count + 1 && row.statType == bonus->statType;
    });
    if (bonus->count < Worn)
      EXPECT_TRUE(more && more->Value >= bonus->Value) << bonus->setID << " with " << bonus->count;
  }
}
