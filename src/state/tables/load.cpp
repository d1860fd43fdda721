/*
 * Fills the static tables in stages that wait for one another: the tables in load order, batch by
 * batch, then the JSON tables beside the passive skills, then the indexes over the finished rows.
 * Load picks the source of one table, MessagePack bytes where its kind allows them and JSON text
 * otherwise. Both stages restart the counters in loadState.
 */
#include "state/tables/load.hpp"

#include "core/assets/bundle_pool.hpp"
#include "core/managers.hpp"
#include "core/passive_skills.hpp"
#include "core/patch/patcher.hpp"
#include "core/text_assets.hpp"
#include "model/table_file.hpp"
#include "state/tables/indexes.hpp"

namespace DataManager {
namespace {

constexpr std::size_t Batch = 10;

// Whether the table has a MessagePack file that can be read, and what is wrong with one that can't; without one the
// JSON file counts.
Task<bool> FromBytes(TableBase& table, std::string& damage) {
  std::string file;
  try {
    file = co_await Managers::Get<TextAssets>().LoadBytes(table.bundle, table.file);
  } catch (const std::exception&) {
    // The damage stays empty here, which lets Load tell bytes that could not be fetched from bytes
    // that could not be decoded.
    co_return false;
  }
  try {
    co_return table.ReplaceByFile(std::move(file));
  } catch (const CodecError& error) {
    // Kept for Load, which throws it only if the JSON text turns out empty too.
    damage = error.what();
    LogError("table {}: {}", table.name, damage);
  }
  co_return false;
}

}  // namespace

std::array<TableBase*, 9> JsonTables() {
  auto& t = Tables();
  return {&t.ConstellationPosition, &t.DataWorldAreaPosition,  &t.ErrorDescript,
          &t.ItemDropInfo,          &t.PartyFormation,         &t.RicepotHardDungeonPosition,
          &t.SubScenarioEventInfo,  &t.UnitFriendShipPosition, &t.UnitSkillDetailInfo};
}

Task<> Load(TableBase& table) {
  std::string damage;
  if (table.kind == TableFile::MessagePackOrJson && co_await FromBytes(table, damage)) co_return;
  auto text = co_await Managers::Get<TextAssets>().LoadScript(table.bundle, table.file);
  if (text.empty()) {
    auto bundle = AssetBundlePool::KeyOf(table.bundle);
    // The patcher knows this bundle but has no place for it, so the empty text means an absent
    // download and not an empty table.
    if (damage.empty() && ZKPatcher::IsExistAssetBundle(bundle) && ZKPatcher::PlaceOf(bundle).empty())
      damage = "its file has not arrived";
    if (!damage.empty()) throw std::runtime_error(fmt::format("table {}: {}", table.name, damage));
    if (table.kind == TableFile::MessagePackOrJson) LogWarning("table {} has no file", table.name);
    co_return;
  }
  // The rows are read completely before Replace, so text that can't be parsed leaves the table as
  // it was.
  List<Ref<Record>> rows;
  try {
    rows = ReadTableJson(table.rowType, text);
  } catch (const std::exception& error) {
    throw std::runtime_error(fmt::format("table {}: {}", table.name, error.what()));
  }
  table.Replace(std::move(rows));
}

Task<> LoadAllParser() {
  loadState.cntLoad = 0;
  loadState.maxCnt = int(TablesInLoadOrder().size());
  auto tables = TablesInLoadOrder();
  for (auto* table : tables) table->Clear();
  for (std::size_t at = 0; at < tables.size(); at += Batch) {
    std::vector<Task<>> batch;
    // With 23 tables the batches hold 10, 10 and 3; the minimum keeps the last one within the
    // list.
    for (auto* table : tables.subspan(at, std::min(Batch, tables.size() - at))) batch.push_back(Load(*table));
    co_await All(std::move(batch));
  }
}

Task<> LoadPostParser() {
  loadState.cntLoad = 0;
  loadState.maxCnt = int(JsonTables().size());
  std::vector<Task<>> files;
  for (auto* table : JsonTables()) table->Clear();
  for (auto* table : JsonTables()) files.push_back(Load(*table));
  if (Managers::Has<PassiveSkills>()) files.push_back(Managers::Get<PassiveSkills>().Load());
  co_await All(std::move(files));
  BuildIndexes();
}

Task<> LoadScript() {
  co_await LoadAllParser();
  co_await LoadPostParser();
  loadState.loadingComplete = true;
  auto stories = Tables().Substoryinfo.All();  // without empty places
  // Stable, so stories with equal subStoryUID keep their order.
  std::stable_sort(stories.begin(), stories.end(), [](auto& a, auto& b) { return a->subStoryUID < b->subStoryUID; });
  Tables().Substoryinfo.Replace(stories);
}

}  // namespace DataManager
