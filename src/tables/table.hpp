#pragma once
// One table of static game data: its rows in the order of their file.
//
// A table is absent until it was loaded, which differs from being empty. A file may hold empty
// places; they keep their position, and searches pass over them.
#include <functional>

#include "model/record.hpp"

struct TableBase {
  const char* name;
  const char* bundle;
  const char* file;
  const RecordType& (*rowType)();
  virtual void Replace(List<Ref<Record>> rows) = 0;
  virtual std::size_t Count() const = 0;

  TableBase(const char* name, const char* bundle, const char* file, const RecordType& (*rowType)())
      : name(name), bundle(bundle), file(file), rowType(rowType) {}

 protected:
  ~TableBase() = default;
};

template <class Row>
class Table final : public TableBase {
 public:
  using TableBase::TableBase;

  const List<Ref<Row>>& Rows() const { return rows_; }
  void Replace(List<Ref<Row>> rows) { rows_ = std::move(rows); }
  void Replace(List<Ref<Record>> rows) override {
    rows_ = List<Ref<Row>>::Empty();
    rows_.Make().reserve(rows.size());
    for (auto& row : rows) rows_.push_back(Ref<Row>(row));
  }
  void Clear() { rows_ = List<Ref<Row>>::Empty(); }
  std::size_t Count() const override { return rows_.size(); }

  template <class Match>
  Ref<Row> Find(Match&& match) const {  // the first, or none
    for (auto& row : rows_) if (row && match(*row)) return row;
    return {};
  }
  template <class Match>
  List<Ref<Row>> All(Match&& match) const {
    auto found = List<Ref<Row>>::Empty();
    for (auto& row : rows_) if (row && match(*row)) found.push_back(row);
    return found;
  }
  auto begin() const { return rows_.begin(); }
  auto end() const { return rows_.end(); }

 private:
  List<Ref<Row>> rows_;
};
