#pragma once
// Searching lists of records, and merging records into them by key. Records are told apart by fields
// and their values, by a condition, or by both:
//
//   Find(my.Units, &UnitData::UnitID, unitID)                 the first one itself, or none
//   FindAll(my.Items, [](auto& item) { return item.lockItem; })
//   Replace(my.Partys, party, &Party::PartyID)                where the old one stood, or at the end
//
// Absent places are passed over, and an absent record is never merged in.
#include <algorithm>
#include <concepts>

#include "model/record.hpp"

template <class Records>
using RecordOf = std::remove_reference_t<decltype(**std::declval<const Records&>().begin())>;

template <class T>
bool Matches(const T&) {
  return true;
}
template <class T, std::predicate<const T&> Condition>
bool Matches(const T& record, const Condition& condition) {
  return condition(record);
}
template <class T, class Owner, class F, class V, class... More>
bool Matches(const T& record, F Owner::*field, const V& value, const More&... more) {
  return record.*field == value && Matches(record, more...);
}

template <class Records, class... Key>
Ref<RecordOf<Records>> Find(const Records& list, const Key&... key) {
  for (auto& record : list)
    if (record && Matches(*record, key...)) return record;
  return {};
}
template <class Records, class... Key>
requires requires { typename RecordOf<Records>; }
bool Has(const Records& list, const Key&... key) { return bool(Find(list, key...)); }

template <class Records, class... Key>
List<Ref<RecordOf<Records>>> FindAll(const Records& list, const Key&... key) {
  auto found = List<Ref<RecordOf<Records>>>::Empty();
  for (auto& record : list)
    if (record && Matches(*record, key...)) found.push_back(record);
  return found;
}

template <class Records, class... Key>
  requires requires { typename RecordOf<Records>; }
int CountOf(const Records& list, const Key&... key) {
  int count = 0;
  for (auto& record : list) count += record && Matches(*record, key...);
  return count;
}

// The sum of a field as 64 bits.
template <class Records, class Owner, class F, class... Key>
std::int64_t SumOf(F Owner::*field, const Records& list, const Key&... key) {
  std::int64_t sum = 0;
  for (auto& record : list)
    if (record && Matches(*record, key...)) sum += (*record).*field;
  return sum;
}

// The place of the first one, or null.
template <class T, class... Key>
Ref<T>* FindPlace(List<Ref<T>>& list, const Key&... key) {
  for (auto& record : list)
    if (record && Matches(*record, key...)) return &record;
  return nullptr;
}
// The place of the record that has the same key, or null.
template <class T, class... Fields>
Ref<T>* FindSame(List<Ref<T>>& list, const T& record, Fields... key) {
  return FindPlace(list, [&](const T& other) { return ((other.*key == record.*key) && ...); });
}

template <class T, class... Key>
void RemoveFirst(List<Ref<T>>& list, const Key&... key) {
  if (auto* place = FindPlace(list, key...)) list.Make().erase(list.Make().begin() + (place - list.begin()));
}
template <class T, class... Key>
void RemoveAll(List<Ref<T>>& list, const Key&... key) {
  if (list.Present()) std::erase_if(list.Make(), [&](auto& record) { return record && Matches(*record, key...); });
}

// Puts the record in place of the first one with its key, or at the end. True when it replaced one.
template <class T, class... Fields>
bool Replace(List<Ref<T>>& list, const Ref<T>& record, Fields... key) {
  if (!record) return false;
  auto* place = FindSame(list, *record, key...);
  if (place) *place = record;
  else list.push_back(record);
  return place;
}

// Takes out the first one with the record's key, then puts the record at the end.
template <class T, class... Fields>
void MoveToEnd(List<Ref<T>>& list, const Ref<T>& record, Fields... key) {
  if (!record) return;
  RemoveFirst(list, [&](const T& other) { return ((other.*key == record.get()->*key) && ...); });
  list.push_back(record);
}

// A new list by ascending keys, which are worked out once for each record; equal ones keep their order.
template <class Records, class KeyOf>
List<Ref<RecordOf<Records>>> SortedByKey(const Records& list, KeyOf keyOf) {
  using T = RecordOf<Records>;
  std::vector<std::pair<std::invoke_result_t<KeyOf&, const T&>, Ref<T>>> keyed;
  for (auto& record : list)
    if (record) keyed.emplace_back(keyOf(std::as_const(*record)), record);
  std::stable_sort(keyed.begin(), keyed.end(), [](auto& a, auto& b) { return a.first < b.first; });
  auto sorted = List<Ref<T>>::Empty();
  for (auto& [key, record] : keyed) sorted.push_back(record);
  return sorted;
}
