#pragma once
// One table of static game data: its rows in the order of their file.
//
//   Tables().ItemInfo.Find(&ItemInfoScript::ItemType, number)          the first row with that value
//   Tables().BaseStat.Find([&](auto& row) { return ...; })             the first row that matches
//   Tables().UnitSkill.All(&UnitSkillScript::unitID, unit)             all of them, as a new list
//   for (auto& row : Tables().ShopInfo) ...
//
// A question by value builds an index the first time and is fast from then on. A table is absent
// until it was loaded, which differs from being empty. A file may hold empty places; they keep their
// position in Rows(), and everything else passes over them.
#include <bit>
#include <concepts>
#include <span>

#include "model/record.hpp"
#include "tables/key_index.hpp"

enum class TableFile { MessagePackOrJson, JsonOnly };

// What needs no row type stands here, once for all 427 tables.
class TableBase {
 public:
  const char* const name;
  const char* const bundle;
  const char* const file;
  const TableFile kind;
  const RecordType& rowType;

  void Replace(List<Ref<Record>> rows);  // throws when a key stands twice
  void Clear();                          // an absent table stays absent
  std::size_t Count() const { return Read().size(); }
  bool Present() const { return !unread_.empty() || rows_.Present(); }

  // Takes a MessagePack file; false when it holds no list, CodecError when it can't be read. Rows need
  // five times the memory of their file and most tables serve a screen that isn't opened in a session,
  // so the file is checked and kept, and its rows are made when they are first asked for.
  bool ReplaceByFile(std::string file);

 protected:
  TableBase(const char* name, const char* bundle, const char* file, TableFile kind, const RecordType& rowType,
            const char* key) noexcept;

  const List<Ref<Record>>& Read() const {
    if (!unread_.empty()) MakeRows();
    return rows_;
  }
  using KeyOf = std::int64_t (*)(const Record& row, const void* field);
  const KeyIndex& Index(std::uint64_t field, KeyOf key, const void* which) const;  // built when there is none

 private:
  void MakeRows() const;

  mutable List<Ref<Record>> rows_;
  mutable std::vector<KeyIndex> indexes_;  // each of one field, named by its offset
  mutable std::string unread_;  // the file of rows that nobody has asked for yet
  const char* key_;
};

template <class Row>
class Table : public TableBase {
 public:
  Table(const char* name, const char* bundle, const char* file, TableFile kind = TableFile::MessagePackOrJson,
        const char* key = nullptr) noexcept
      : TableBase(name, bundle, file, kind, Row::Layout, key) {}

  // A Ref is laid out alike for all records.
  std::span<const Ref<Row>> Rows() const { return reinterpret_cast<const List<Ref<Row>>&>(Read()); }
  using TableBase::Replace;
  void Replace(const List<Ref<Row>>& rows) { TableBase::Replace(reinterpret_cast<const List<Ref<Record>>&>(rows)); }

  template <class Match>
    requires std::predicate<Match&, const Row&>
  Ref<Row> Find(Match&& match) const {
    for (auto& row : *this)
      if (match(*row)) return row;
    return {};
  }
  template <class F, class K>
  Ref<Row> Find(F Row::* field, K value) const {
    return Find(field, value, [](auto&) { return true; });
  }
  template <class F, class K, class Match>
  Ref<Row> Find(F Row::* field, K value, Match&& match) const {
    for (auto& place : Index(field).Find(std::int64_t(value)))
      if (auto& row = Rows()[place.row]; match(*row)) return row;
    return {};
  }

  List<Ref<Row>> All() const {
    return All([](auto&) { return true; });
  }
  template <class Match>
    requires std::predicate<Match&, const Row&>
  List<Ref<Row>> All(Match&& match) const {
    auto found = List<Ref<Row>>::Empty();
    for (auto& row : *this)
      if (match(*row)) found.push_back(row);
    return found;
  }
  template <class F, class K>
  List<Ref<Row>> All(F Row::* field, K value) const {
    return All(field, value, [](auto&) { return true; });
  }
  template <class F, class K, class Match>
  List<Ref<Row>> All(F Row::* field, K value, Match&& match) const {
    auto found = List<Ref<Row>>::Empty();
    for (auto& place : Index(field).Find(std::int64_t(value)))
      if (auto& row = Rows()[place.row]; match(*row)) found.push_back(row);
    return found;
  }

  class Iterator {  // passes over empty places
   public:
    Iterator(const Ref<Row>* at, const Ref<Row>* end) : at_(at), end_(end) { Pass(); }
    const Ref<Row>& operator*() const { return *at_; }
    Iterator& operator++() {
      ++at_;
      Pass();
      return *this;
    }
    bool operator==(const Iterator& other) const { return at_ == other.at_; }

   private:
    void Pass() {
      while (at_ != end_ && !*at_) ++at_;
    }
    const Ref<Row>* at_;
    const Ref<Row>* end_;
  };
  Iterator begin() const { return {Rows().data(), Last()}; }
  Iterator end() const { return {Last(), Last()}; }

 private:
  const Ref<Row>* Last() const { return Rows().data() + Rows().size(); }
  template <class F>
  const KeyIndex& Index(F Row::* field) const {
    auto key = [](const Record& row, const void* which) {
      return std::int64_t(static_cast<const Row&>(row).**static_cast<F Row::* const*>(which));
    };
    return TableBase::Index(std::bit_cast<std::uint64_t>(field), key, &field);
  }
};

// A table whose rows are told apart by one field. It is there, and empty, before it is loaded.
template <auto Key>
class KeyedTable;
template <class Row, class K, K Row::* Key>
class KeyedTable<Key> final : public Table<Row> {
 public:
  using Table<Row>::Table;
  using Table<Row>::Find;
  Ref<Row> Find(K key) const { return Find(Key, key); }
};
