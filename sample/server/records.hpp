#pragma once
// Records of any type, kept by type and saved with whoever they belong to.
//
//   player.Records().One<RicePotPlayData>()->playFloorID        made when it is first asked for
//   world.All<GuildBoardInfo>().push_back(post)
#include <map>
#include <unordered_map>

#include "client.hpp"
#include "model/field_value.hpp"

namespace sample {

// The field with a list of records of a type, and the one with a single record; null: there is none.
const Field* ListOf(const RecordType& owner, const RecordType& type);
const Field* PlaceOf(const RecordType& owner, const RecordType& type);

// A record as a new account has it: its own records new, its lists empty, and marked with whose it is.
void Fresh(Record& record, std::int64_t accountID);
// Sets the fields that both have under one name.
void CopySame(const Record& from, Record& to);
const RecordType* TypeNamed(const std::string& name);  // null: there is none

class RecordStore {
 public:
  template <class T>
  List<Ref<T>>& All() { return reinterpret_cast<List<Ref<T>>&>(ListOf(T::Layout)); }
  template <class T>
  Ref<T> One() {
    auto& all = All<T>();
    if (all.empty()) all.push_back(New<T>());
    return all[0];
  }

  std::int64_t& Number(std::string_view name) {
    auto known = numbers_.find(name);
    return known == numbers_.end() ? numbers_[std::string(name)] : known->second;
  }

  void Remove(const std::function<bool(const Record&)>& which);
  std::string Json() const;                      // {"BookmarkData": [...], "numbers": {...}}
  void Read(const std::string& json);            // throws CodecError

 private:
  List<AnyRecord>& ListOf(const RecordType& type);
  std::unordered_map<const RecordType*, List<AnyRecord>> lists_;
  std::map<std::string, std::int64_t, std::less<>> numbers_;
};

}  // namespace sample
