#pragma once
// The words in which an answer of the game server is written. README.md shows how.
#include "game_hub.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/records.hpp"
#include "model/rules/rewards.hpp"
#include "tables/constants.hpp"

namespace sample {

using enum Errors;
using namespace Defines;
using ExtendedHelper::ItemOf, ExtendedHelper::RewardsOf;
using DataManager::GetConstValue;
using Items = List<Ref<ItemData>>;

constexpr auto Gold = Extension::ToID(ItemCoinType::Gold);
constexpr auto Tarnvel = Extension::ToID(ItemMaterialType::Tarnvel);

[[noreturn]] inline void Refuse(Errors code = S_OK) { throw Refusal{code}; }
template <class T>
T Need(T what, Errors otherwise = S_OK) {        // a condition, a record, a row...
  if (!what) Refuse(otherwise);
  return what;
}

// What a fight can bring. The client tells it, and sums over all players must not overflow.
inline bool IsScore(std::int64_t score) { return score >= 0 && score <= 1'000'000'000'000'000; }

template <class Enum>
bool IsKnown(Enum value) { return !EnumName(value).empty(); }  // a request may hold any number

// An answer: `my` is the visit of the player who asks, `ask` his packet and `say` the reply's, which already repeats
// what was asked.
#define ANSWER(name) ANSWER_BY(name, name)
#define ANSWER_BY(name, reply)                                                                                     \
  static void name(Visit& my, const P##name##Req& ask, P##reply##Ack& say);                                        \
  static const Answered<P##name##Req, P##reply##Ack> name##Answered(name);                                         \
  static void name([[maybe_unused]] Visit& my, [[maybe_unused]] const P##name##Req& ask,                           \
                   [[maybe_unused]] P##reply##Ack& say)

// What a feature does at some moment of a player's life, in any order with the others:
//   AT(SignIn) { my.Record(&EventBingoData::eventUID, uid); }
#define AT(moment) AT_LINE(moment, __LINE__)
#define AT_LINE(moment, line) AT_NAMED(moment, line)
#define AT_NAMED(moment, line)                                                     \
  static void At##moment##line(Visit& my);                                         \
  static const Arranged At##moment##line##Arranged(Moment::moment, At##moment##line); \
  static void At##moment##line([[maybe_unused]] Visit& my)

template <class Request, class Reply>
struct Answered {
  explicit Answered(void (*answer)(Visit&, const Request&, Reply&)) {
    GameHub::Answers()[Request::Layout.name] = [answer](Visit& my, const Record& ask, Record& say) {
      answer(my, static_cast<const Request&>(ask), static_cast<Reply&>(say));
    };
  }
};
struct Arranged {
  Arranged(Moment moment, void (*what)(Visit&)) { GameHub::Arrangements()[moment].push_back(what); }
};

}  // namespace sample
