// The tables of static game data.
#include "cpp.hpp"

namespace {

class Writer : CppWriter {
 public:
  using CppWriter::CppWriter;

  void All() const {
    Put("tables/tables.hpp", fmt::format(R"(#pragma once
// Written by the schema compiler.
#include "model/records.hpp"
#include "tables/table.hpp"

// Every table of static game data, by its name: Tables().ItemInfo.
struct TableSet {{
{}}};
TableSet& Tables();
std::span<TableBase* const> TablesInLoadOrder();
)", Each(schema_.records, [](auto& record) { return Member(record); })));
    Put("tables/tables.cpp", fmt::format(R"(// Written by the schema compiler.
#include "tables/tables.hpp"

TableSet& Tables() {{
  static auto& tables = *new TableSet;
  return tables;
}}

std::span<TableBase* const> TablesInLoadOrder() {{
  static TableBase* const all[] = {{
{}  }};
  return all;
}}
)", Each(schema_.loadOrder, [](auto& name) { return fmt::format("      &Tables().{},\n", name.text); })));
  }

 private:
  static std::string Member(const RecordDecl& record) {
    bool json = record.kind == RecordDecl::JsonTable;
    if (!json && record.kind != RecordDecl::Table) return "";
    bool keyed = !record.by.empty();
    auto type = keyed ? fmt::format("KeyedTable<&::{}::{}>", record.type, Safe(record.by))
                      : fmt::format("Table<::{}>", record.type);
    return fmt::format("  {} {}{{\"{}\", \"{}\", \"{}\", TableFile::{}{}}};\n", type, record.name, record.name,
                       record.bundle, record.file, json ? "JsonOnly" : "MessagePackOrJson",
                       keyed ? ", \"" + record.by + "\"" : "");
  }
};

}  // namespace

void WriteTables(const Schema& schema, const std::string& folder) { Writer(schema, folder).All(); }
