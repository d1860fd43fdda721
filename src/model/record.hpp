#pragma once
// What all records of the data model have in common: a table of their fields, from which copying,
// comparing, MessagePack, JSON and the tests follow. The records themselves are written by the
// schema compiler from schema/*.model.
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/shared.hpp"
#include "engine/time.hpp"

using engine::DateTime;
using engine::List;
using engine::Map;
using engine::New;
using engine::Ref;
using engine::Text;
using engine::TimeSpan;

struct Guid {
  std::array<std::uint8_t, 16> bytes{};
  bool operator==(const Guid&) const = default;
};

// The names of an enumeration's members, in the order of their declaration.
struct EnumNames {
  struct Member { std::int32_t value; const char* name; };
  const char* type;
  std::span<const Member> members;
  std::string_view Name(std::int32_t value) const;                 // empty when no member has it
  bool Value(std::string_view name, std::int32_t& value) const;
};

// EnumName gives "" for a value without a member. Both are found through the enumeration's namespace.
#define ENUM_NAME_FUNCTIONS                                                                                    \
  template <class E> requires std::is_enum_v<E>                                                               \
  std::string_view EnumName(E value) { return NamesOf(E()).Name(std::int32_t(value)); }                       \
  template <class E> requires std::is_enum_v<E>                                                               \
  bool EnumFromName(std::string_view name, E& value) {                                                        \
    std::int32_t number;                                                                                      \
    if (!NamesOf(E()).Value(name, number)) return false;                                                      \
    value = E(number);                                                                                        \
    return true;                                                                                              \
  }

enum class FieldKind : std::uint8_t {
  Bool,
  Int32,
  Stars,  // an int32 of which a screen draws one for each
  Int64,
  UInt32,
  UInt64,
  Float32,
  Float64,
  Text,
  Words,  // a Text that a player wrote
  Time,
  Guid,
  Enum,
  Record,
  List,
  Map
};

struct RecordType;
struct FieldType {
  FieldKind kind;
  FieldKind element = FieldKind::Bool;          // of a list or map
  const RecordType* record = nullptr;           // of a record, or of a list or map of them
};
struct Field {
  const char* name;
  std::uint32_t offset;
  FieldType type;
};

struct Record : engine::Shared {
  virtual const RecordType& Type() const = 0;
};

struct RecordType {
  const char* name;
  std::span<const Field> fields;                     // those of a base record first
  Ref<Record> (*make)();
  std::span<const std::uint8_t> key;                 // indexes of the fields that tell two records apart
  std::span<const std::uint8_t> counts;              // indexes of those that changes add up
  const Field* Find(std::string_view fieldName) const;
};

// The place of a field in a record.
template <class T>
T& FieldOf(Record& record, const Field& field) {
  return *reinterpret_cast<T*>(reinterpret_cast<char*>(&record) + field.offset);
}
template <class T>
const T& FieldOf(const Record& record, const Field& field) {
  return FieldOf<T>(const_cast<Record&>(record), field);
}
