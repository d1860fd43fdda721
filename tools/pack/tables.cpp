// Tables: a list of rows, one object a row; enumerations by name. A table without a file is empty.
#include <nlohmann/json.hpp>

#include "../schema/schema.hpp"
#include "model/json.hpp"
#include "model/table_file.hpp"
#include "state/tables/load.hpp"
#include "world.hpp"

namespace {

// Puts numbers for the names of enumeration members, and refuses columns that the table has not.
class Names {
 public:
  explicit Names(const fs::path& folder) : schema_(ReadSchema(folder)) { Resolve(schema_); }

  // Works in place and calls itself through the overload for values, so records inside records are
  // reached, too. Anything but an object stays as it is. A type that the schema lacks makes at()
  // throw.
  void ToNumbers(Json& row, const std::string& type) const {
    auto* record = schema_.recordsByType.at(type);
    if (row.is_object())
      for (auto& [name, value] : row.items()) {
        auto field = std::find_if(record->fields.begin(), record->fields.end(),
                                  [&, &n = name](auto& one) { return one.name == n; });
        if (field == record->fields.end()) throw std::runtime_error("there is no column " + name);
        ToNumbers(value, field->type);
      }
  }

 private:
  // The shape decides first: a list hands each element on with its inner type. With members A = 1
  // and B = 2, ["A", "B"] becomes [1, 2]. An enumeration's value that is a number already passes
  // unchanged, and so do plain values.
  void ToNumbers(Json& value, const TypeRef& type) const {
    if (type.shape == TypeRef::List && value.is_array()) {
      for (auto& element : value) ToNumbers(element, type.inner[0]);
    } else if (auto found = schema_.enumsByName.find(type.name);
               found != schema_.enumsByName.end() && value.is_string()) {
      auto& members = found->second->members;
      auto member = std::find_if(members.begin(), members.end(), [&](auto& one) { return value == one.first; });
      if (member == members.end()) throw std::runtime_error(type.name + " has no member " + value.dump());
      value = member->second;
    } else if (schema_.recordsByType.count(type.name)) {
      ToNumbers(value, type.name);
    }
  }

  Schema schema_;
};

// Each row is converted and read on its own, wrapped as a list of one, so that a wrong row costs
// only itself and is told by its number, counted from 1. A missing file reads as an empty object
// of size 0 and gives no rows.
List<Ref<Record>> Rows(World& world, const TableBase& table, const Names& names) {
  auto rows = List<Ref<Record>>::Empty();
  auto file = world.source / "tables" / (table.name + std::string(".json"));
  auto source = ReadSource(world, file);
  for (std::size_t i = 0; i < source.size(); ++i) {
    auto& row = source[i];
    try {
      names.ToNumbers(row, table.rowType.name);
      for (auto& read : ReadTableJson(table.rowType, "[" + row.dump() + "]")) rows.push_back(read);
    } catch (const std::exception& error) {
      world.Mistake(file, fmt::format("row {}: {}", i + 1, error.what()));
    }
  }
  return rows;
}

// The tables in load order come first and those of JsonTables after them; AddTables packs and
// fills them in this order.
std::vector<TableBase*> AllTables() {
  auto inLoadOrder = TablesInLoadOrder();
  std::vector<TableBase*> all(inLoadOrder.begin(), inLoadOrder.end());
  for (auto* table : DataManager::JsonTables()) all.push_back(table);
  return all;
}

}  // namespace

void PackTable(World& world, TableBase& table, const List<Ref<Record>>& rows) {
  auto& assets = world.bundles[table.bundle].assets;
  if (table.kind == TableFile::MessagePackOrJson) assets[table.file + std::string(".bytes")] = WriteTable(rows);
  else {
    std::string text;
    // An empty text marks the first row, which gets no comma before it. No rows at all give
    // {"result": []}, still a valid file.
    for (auto& row : rows) text += (text.empty() ? "" : ",\n") + ToJson(row);
    assets[table.file + std::string(".json")] = "{\"result\": [" + text + "]}";
  }
  Guarded(table.name, [&] { table.Replace(rows); });  // for the steps that look at the tables
}

// Has to run before AddUnits, which goes through the rows in Tables().
void AddTables(World& world) {
  Names names(world.schema);
  std::set<std::string> known;
  for (auto* table : AllTables()) {
    known.insert(table->name);
    PackTable(world, *table, Rows(world, *table, names));
  }
  // For the server.
  for (auto [name, type] :
       {std::pair("shop.json", &ServerShopData::Layout), {"events.json", &LoginAccountData::Layout}}) {
    auto source = ReadSource(world, world.source / name);
    try {
      // Here the whole file is one record, not a list of rows, so the first wrong name ends the
      // conversion of the file. The mistake that is told names no row.
      names.ToNumbers(source, type->name);
    } catch (const std::exception& error) {
      world.Mistake(world.source / name, error.what());
    }
    Renew(world.output / "network" / name, source.dump());
  }
  // Its names are not looked up in the schema: it is only parsed and written out again.
  Renew(world.output / "network/store.json", ReadSource(world, world.source / "store.json").dump());
  // Rows looks for files by the names of tables, so a misspelt file would never be opened.
  // Comparing the names found with the known ones brings it to light.
  for (auto& file : FilesIn(world.source / "tables"))
    if (!known.count(file.stem())) world.Mistake(file, "there is no such table");
}
