/*
 * Does the work of a table that needs no row type: taking rows in, making them late and indexing
 * them. A file for a table without a key is checked and kept in unread_ until Read asks for rows.
 * A keyed table reads its file at once, so a duplicate key shows while loading.
 */
#include "tables/table.hpp"

#include "model/field_value.hpp"
#include "model/table_file.hpp"

TableBase::TableBase(const char* name, const char* bundle, const char* file, TableFile kind,
                     const RecordType& rowType, const char* key) noexcept
    : name(name), bundle(bundle), file(file), kind(kind), rowType(rowType), key_(key) {
  if (key) rows_ = List<Ref<Record>>::Empty();
}

void TableBase::Replace(List<Ref<Record>> rows) {
  // Indexes hold positions in the old rows and can't outlast them.
  indexes_.clear();
  unread_ = {};
  rows_ = std::move(rows);
  if (!key_) return;

  auto& field = *rowType.Find(key_);
  std::vector<KeyIndex::Place> places;
  for (std::uint32_t i = 0; i < rows_.size(); ++i)
    if (auto& row = rows_[i])
      VisitField(*row, field, [&]<class T>(const T& value) {
        if constexpr (std::is_integral_v<T>) places.push_back({std::int64_t(value), i});
      });
  auto& index = indexes_.emplace_back(field.offset, places);
  // Keys 4, 9, 4 give two places for 4 and throw; the new rows are already in place by then.
  for (auto& place : places)
    if (index.Find(place.key).size() > 1)
      throw std::runtime_error(std::string(name) + " has two rows for " + std::to_string(place.key));
}

const KeyIndex& TableBase::Index(std::uint64_t field, KeyOf key, const void* which) const {
  for (auto& index : indexes_)
    if (index.Field() == field) return index;
  std::vector<KeyIndex::Place> places;
  auto& rows = Read();
  places.reserve(rows.size());
  for (std::uint32_t i = 0; i < rows.size(); ++i)
    if (auto& row = rows[i]) places.push_back({key(*row, which), i});
  // Adding an index may move the others, so a returned reference holds only until the next one is
  // built.
  return indexes_.emplace_back(field, std::move(places));
}

bool TableBase::ReplaceByFile(std::string file) {
  if (!HoldsTable(rowType, file)) return false;
  Replace(key_ ? ReadTable(rowType, file) : List<Ref<Record>>());
  // Comes after Replace, which empties unread_.
  if (!key_) unread_ = std::move(file);
  return true;
}
// Emptying unread_ in the same step keeps the next Read from parsing again.
void TableBase::MakeRows() const { rows_ = ReadTable(rowType, std::exchange(unread_, {})); }

void TableBase::Clear() {
  // An unread file counts as present, so an empty list takes its place and the table stays
  // present.
  if (!unread_.empty()) Replace(List<Ref<Record>>::Empty());
  rows_.clear();
  indexes_.clear();
}
