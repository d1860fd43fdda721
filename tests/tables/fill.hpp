#pragma once
// Rows of a table as text. The first line names the fields, every other line is a row; a field that
// isn't named keeps its default, "-" is an empty place in the file.
//
//   Fill(Tables().UnitLevel, R"(
//     unitlevel  unitExp
//     1          0
//     2          100)");
#include <sstream>

#include "client.hpp"

inline void Fill(TableBase& table, std::string_view text) {
  auto rows = List<Ref<Record>>::Empty();
  std::vector<const Field*> fields;
  std::istringstream lines{std::string(text)};
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::vector<std::string> values;
    for (std::string word; words >> word;) values.push_back(word);
    if (values.empty()) continue;
    if (fields.empty()) {
      for (auto& name : values) {
        fields.push_back(table.rowType.Find(name));
        if (!fields.back()) throw std::runtime_error(std::string(table.name) + " has no field " + name);
      }
      continue;
    }
    rows.push_back(values[0] == "-" ? nullptr : table.rowType.make());
    for (std::size_t i = 0; rows.back() && i < fields.size(); ++i) {
      auto& row = *rows.back();
      auto& value = values.at(i);
      switch (fields[i]->type.kind) {
        case FieldKind::Bool: FieldOf<bool>(row, *fields[i]) = value != "0"; break;
        case FieldKind::Int32:
        case FieldKind::Stars:
        case FieldKind::Enum: FieldOf<std::int32_t>(row, *fields[i]) = std::stoi(value); break;
        case FieldKind::Int64:
        case FieldKind::UInt64: FieldOf<std::int64_t>(row, *fields[i]) = std::stoll(value); break;
        case FieldKind::Float32: FieldOf<float>(row, *fields[i]) = std::stof(value); break;
        case FieldKind::Text:
        case FieldKind::Words: FieldOf<Text>(row, *fields[i]) = value; break;
        default: throw std::runtime_error("no text form for " + std::string(fields[i]->name));
      }
    }
  }
  table.Replace(rows);
}

// One field of all rows, to compare in one line: Column(list, &ItemData::ItemType)
template <class Rows, class Row, class F>
std::vector<F> Column(const Rows& rows, F Row::* field) {
  std::vector<F> values;
  for (auto& row : rows) values.push_back((*row).*field);
  return values;
}
