#pragma once
// What all records can do: be copied, be told apart by their key, and have their counts added up. A copy
// shares the texts, lists and records that its source refers to.
#include <concepts>

#include "model/field_value.hpp"

template <class R>
Ref<R> CopyInstance(const R& record) { return Ref<R>(new R(record)); }
template <class R>
void CopyData(R& record, const R& rdata) { record = rdata; }

template <class T>
bool SameValue(const T& a, const T& b) {
  if constexpr (std::is_same_v<T, Text>) return a.Present() == b.Present() && a == b;  // an absent text is no empty one
  else if constexpr (std::equality_comparable<T>) return a == b;
  else return false;  // no key has lists or maps
}

// Whether two records of one type have the same key, whatever their other fields hold. Without a key they never do.
bool CompareKey(const Record& record, const Record& rdata);

// Whether the key fields have these values, given in the order of the key.
template <class... Values>
bool HasKey(const Record& record, const Values&... values) {
  auto& type = record.Type();
  auto next = type.key.begin();
  auto is = [&](auto& wanted) {
    return VisitField(record, type.fields[*next++], [&]<class T>(const T& value) {
      if constexpr (requires { static_cast<T>(wanted); }) return SameValue(value, static_cast<T>(wanted));
      else return false;
    });
  };
  return type.key.size() == sizeof...(values) && (is(values) && ...);
}

// A change to a record is a record of the same type whose counts are what was gained or spent.
void ClearCounts(Record& record);
void AddCounts(Record& record, const Record& addData);
template <class R>
Ref<R> CreateAdd(const R& record) {  // an empty change of this record
  auto change = CopyInstance(record);
  ClearCounts(*change);
  return change;
}
