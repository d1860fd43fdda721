/*
 * Turns a numbered family of fields into an array of pointers to members. The NUMBERED macro or a
 * braced list supplies the pointers, the deduction guide works out the types and the length, and
 * Find and Get turn a number from 1 into an index from 0. The table holds no record, so each
 * access has to name the one it applies to.
 */
#pragma once
// Records number some of their fields: typeCnt1 to typeCnt9. Such a family is named once,
//
//   constexpr auto typeCounts = NUMBERED(GuildInfo, typeCnt, 9);
//   constexpr Numbered floorTypes{&FOCRewardScript::floor01Type, &FOCRewardScript::floor02Type, ...};
//
// and from then on read by number, or walked: for (auto count : typeCounts) sum += guild.*count;
#include <concepts>
#include <cstddef>

template <class R, class T, std::size_t N>
struct Numbered {
  T R::*fields[N];

  static constexpr int size() { return int(N); }
  constexpr auto begin() const { return fields; }
  constexpr auto end() const { return fields + N; }

  // The field of that number, counted from 1; none outside the family.
  constexpr T* Find(R& record, int number) const {
    // In a family of 9, number 9 is fields[8], while 0 and 10 give nullptr. The pointer leads into
    // the record itself, so writing through it changes the record.
    return number >= 1 && number <= size() ? &(record.*fields[number - 1]) : nullptr;
  }
  // Returns a copy; out of range it returns `outside`, by default a value-initialised T such as 0.
  constexpr T Get(const R& record, int number, T outside = {}) const {
    return number >= 1 && number <= size() ? record.*fields[number - 1] : outside;
  }
};
// All pointers must share one record type and one field type. Three of them give N = 1 + 2.
template <class R, class T, std::same_as<T R::*>... Rest>
Numbered(T R::*, Rest...) -> Numbered<R, T, 1 + sizeof...(Rest)>;

// The count is pasted into a macro name, so it has to be a plain literal from 1 to 30.
#define NUMBERED(R, name, count) \
  Numbered { FIELDS_##count(R, name) }
#define FIELDS_1(R, name) &R::name##1
// Each step puts the shorter list first, which keeps the fields in rising order: FIELDS_2(Party,
// CharacterType) gives &Party::CharacterType1, &Party::CharacterType2.
#define FIELDS_2(R, name) FIELDS_1(R, name), &R::name##2
#define FIELDS_3(R, name) FIELDS_2(R, name), &R::name##3
#define FIELDS_4(R, name) FIELDS_3(R, name), &R::name##4
#define FIELDS_5(R, name) FIELDS_4(R, name), &R::name##5
#define FIELDS_6(R, name) FIELDS_5(R, name), &R::name##6
#define FIELDS_7(R, name) FIELDS_6(R, name), &R::name##7
#define FIELDS_8(R, name) FIELDS_7(R, name), &R::name##8
#define FIELDS_9(R, name) FIELDS_8(R, name), &R::name##9
#define FIELDS_10(R, name) FIELDS_9(R, name), &R::name##10
#define FIELDS_11(R, name) FIELDS_10(R, name), &R::name##11
#define FIELDS_12(R, name) FIELDS_11(R, name), &R::name##12
#define FIELDS_13(R, name) FIELDS_12(R, name), &R::name##13
#define FIELDS_14(R, name) FIELDS_13(R, name), &R::name##14
#define FIELDS_15(R, name) FIELDS_14(R, name), &R::name##15
#define FIELDS_16(R, name) FIELDS_15(R, name), &R::name##16
#define FIELDS_17(R, name) FIELDS_16(R, name), &R::name##17
#define FIELDS_18(R, name) FIELDS_17(R, name), &R::name##18
#define FIELDS_19(R, name) FIELDS_18(R, name), &R::name##19
#define FIELDS_20(R, name) FIELDS_19(R, name), &R::name##20
#define FIELDS_21(R, name) FIELDS_20(R, name), &R::name##21
#define FIELDS_22(R, name) FIELDS_21(R, name), &R::name##22
#define FIELDS_23(R, name) FIELDS_22(R, name), &R::name##23
#define FIELDS_24(R, name) FIELDS_23(R, name), &R::name##24
#define FIELDS_25(R, name) FIELDS_24(R, name), &R::name##25
#define FIELDS_26(R, name) FIELDS_25(R, name), &R::name##26
#define FIELDS_27(R, name) FIELDS_26(R, name), &R::name##27
#define FIELDS_28(R, name) FIELDS_27(R, name), &R::name##28
#define FIELDS_29(R, name) FIELDS_28(R, name), &R::name##29
#define FIELDS_30(R, name) FIELDS_29(R, name), &R::name##30
