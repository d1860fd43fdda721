/*
 * Works on records through the descriptions of their fields, so that the same code serves any
 * record type. The helpers find, fill and copy fields by walking a type's field list, while
 * RecordStore keeps one list of records per type, with named numbers beside them. Json writes both
 * as one text, and Read turns such a text back into records by looking up each type by its name.
 */
#include "records.hpp"

#include <nlohmann/json.hpp>

#include "model/json.hpp"
#include "model/lists.hpp"

namespace sample {

// Types are compared by address. The first field that fits is taken, and the kind tells a list of
// the type from a single record of it.
static const Field* FieldWith(FieldKind kind, const RecordType& owner, const RecordType& type) {
  for (auto& field : owner.fields)
    if (field.type.kind == kind && field.type.record == &type) return &field;
  return nullptr;
}
const Field* ListOf(const RecordType& owner, const RecordType& type) { return FieldWith(FieldKind::List, owner, type); }
const Field* PlaceOf(const RecordType& owner, const RecordType& type) {
  return FieldWith(FieldKind::Record, owner, type);
}

void Fresh(Record& record, std::int64_t accountID) {
  for (auto& field : record.Type().fields)
    VisitField(record, field, [&]<class T>(T& value) {
      if constexpr (std::is_same_v<T, AnyRecord>) {
        value = field.type.record->make();
        // Only the new record itself is marked, under either spelling; records inside it stay as
        // make() leaves them.
        for (auto* name : {"AccountID", "accountID"})
          if (auto* owner = value->Type().Find(name)) FieldOf<std::int64_t>(*value, *owner) = accountID;
      } else if constexpr (requires { value.Present(); value.Make(); }) {
        value.Make();
      }
    });
}

// The name alone isn't enough: FieldOf reaches into the target with the C++ type found in the
// source, so kind, element and record type have to agree too.
void CopySame(const Record& from, Record& to) {
  for (auto& field : to.Type().fields)
    if (auto* same = from.Type().Find(field.name); same && same->type.kind == field.type.kind &&
                                                   same->type.element == field.type.element &&
                                                   same->type.record == field.type.record)
      VisitField(from, *same, [&]<class T>(const T& value) {
        // A record that the source lacks leaves the target's own in place.
        if constexpr (std::is_same_v<T, AnyRecord>) if (!value) return;
        FieldOf<T>(to, field) = value;
      });
}

const RecordType* TypeNamed(const std::string& name) {
  // Built once, on the first call; of two types with one name the later would win.
  static const auto types = [] {
    std::map<std::string, const RecordType*> byName;
    for (auto* type : AllRecordTypes()) byName[type->name] = type;
    return byName;
  }();
  auto found = types.find(name);
  return found == types.end() ? nullptr : found->second;
}

List<AnyRecord>& RecordStore::ListOf(const RecordType& type) {
  // Made on first use, so that callers can append at once. The reference stays valid when other
  // types are added, because an unordered_map doesn't move its elements.
  auto& list = lists_[&type];
  list.Make();
  return list;
}

void RecordStore::Remove(const std::function<bool(const Record&)>& which) {
  for (auto& [type, records] : lists_) RemoveAll(records, which);
}

std::string RecordStore::Json() const {
  std::string text = "{\"numbers\":" + engine::Json(numbers_).dump();
  for (auto& [type, records] : lists_) {
    text += fmt::format(",\"{}\":[", type->name);
    for (bool first = true; auto& record : records) text += (std::exchange(first, false) ? "" : ",") + ToJson(record);
    text += "]";
  }
  return text + "}";
}
// The numbers are replaced, but records are appended to what the lists already hold. Names that
// belong to no known type are skipped.
void RecordStore::Read(const std::string& json) {
  auto all = engine::Json::parse(json);
  for (auto& [name, records] : all.items())
    if (name == "numbers") numbers_ = records.get<decltype(numbers_)>();
    else if (auto* type = TypeNamed(name))
      for (auto& record : records) ListOf(*type).push_back(FromJson(*type, record.dump()));
}

}  // namespace sample
