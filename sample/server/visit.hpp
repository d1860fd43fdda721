#pragma once
// A player who asks the game server for something: what he has, and what the answer does to it. Whatever changes here
// is noted in the change set that goes out with the answer.
#include "hub_server.hpp"
#include "model/lists.hpp"
#include "player.hpp"
#include "state/items/level_plan.hpp"

namespace sample {

class GameHub;

// A refusal ends the answer: the client gets the code alone. Without a code it is the request's first own one.
struct Refusal { Errors code; };

using Price = ItemPrice;

enum class Moment {
  NewPlayer,                                     // once in an account's life
  RichStart,                                     // after that, when the server gives new players everything
  Dawn,                                          // before the two next: which events run from now on
  SignIn,                                        // each time, before the answer: what is missing is made here
  NewDay, NewWeek,                               // before the first answer of the player's day or week
  AfterAnswer,                                   // that wasn't refused
  Farewell                                       // before the account is deleted
};

class Visit {
 public:
  GameHub& hub;
  HubServer::Caller& caller;
  Player* player = nullptr;                      // none before signing in
  Ref<ResultData> changes;
  Ref<::Record> instead;                         // another packet than the request's own reply
  Errors code = Errors::S_OK;                    // one that isn't a refusal: the answer keeps its content

  // What he has
  LoginAccountData* operator->() const { return player ? player->data.get() : throw engine::Absent(); }
  std::int64_t Id() const { return player ? player->Id() : 0; }
  Ref<UnitData> Unit(std::int64_t unitID) const;
  Ref<ItemData> Item(std::int64_t itemUID) const;
  std::int64_t Held(std::int64_t itemType) const;
  int Level() const;                             // of the account
  template <class T>
  List<Ref<T>>& All() const { return player->All<T>(); }  // his records of a type, with the sign-in data or beside it
  template <class T>
  Ref<T> One() const { return player->One<T>(); }         // that he has but one of
  // A number of the server's own, 0 at first:  my.Number("worldBossFight") = 3
  std::int64_t& Number(std::string_view name) const { return player->beside.Number(name); }
  // The record with this key; a new one if he has none:  my.Record(&SkillData::skillID, ask.skillID)->skillLevel
  template <class T, class F, class V, class... More>
  Ref<T> Record(F T::*field, V value, More... more) const {
    if (auto known = ::Find(All<T>(), field, value, more...)) return known;
    auto record = New<T>();
    Mark(*record);
    SetFields(*record, field, value, more...);
    All<T>().push_back(record);
    return record;
  }
  // The same, and a new one is told.
  template <class T, class F, class V, class... More>
  Ref<T> Open(F T::*field, V value, More... more) {
    bool known = bool(::Find(All<T>(), field, value, more...));
    auto record = Record(field, value, more...);
    if (!known) Tell(record);
    return record;
  }

  // Costs: all of it is paid, or nothing and the answer is refused
  bool CanPay(std::vector<Price> prices) const;
  void Pay(std::vector<Price> prices, Errors otherwise = Errors::S_OK);
  void Pay(std::int64_t itemType, std::int64_t count, Errors otherwise = Errors::S_OK) {
    Pay({{itemType, count}}, otherwise);
  }
  void UseUp(const Ref<ItemData>& item);         // a single piece, which nobody wears from then on

  // Gains of every kind. Each gives what came of it, for the reply's own list.
  Ref<ItemData> Gain(std::int64_t itemType, std::int64_t count = 1);
  Ref<ItemData> Gain(const ItemData& like);      // with its awakening, enhancement and binding
  List<Ref<ItemData>> Gain(const List<Ref<ItemData>>& items);

  // Changes: the record as it is now goes out with the change set. Tell(unit) announces the unit as new in some
  // screens.
  template <class T>
  void Tell(const Ref<T>& record) { player->Tell(*changes, record); }
  template <class T>
  void TellAll() { for (auto& record : All<T>()) Tell(record); }
  void Count(Defines::CollectionType deeds, int slot, std::int64_t by = 1);  // for missions

  // Odds: a test sets hub.luck. 0 is the best luck: success, and the first row.
  double Luck();                                 // from 0 to below 1
  bool Chance(std::int64_t perMillion) { return Luck() * 1'000'000 < double(perMillion); }
  int Draw(int from, int to) { return from + int(Luck() * (to - from + 1)); }  // both included
  template <class T, class F>
  Ref<T> Draw(const List<Ref<T>>& rows, F T::*weight) {
    double all = 0;
    for (auto& row : rows) all += double(std::max<F>((*row).*weight, 0));
    auto left = Luck() * all;
    for (auto& row : rows)
      if ((left -= double(std::max<F>((*row).*weight, 0))) < 0) return row;
    return {};
  }

  // Time
  Ref<SeasonData> Season(Defines::SeasonType type) const;
  int Today() const { return Season(Defines::SeasonType::Day)->seasonCount; }
  int Week() const { return Season(Defines::SeasonType::Week)->seasonCount; }
  List<Ref<UserTimeEvent>> Events(Defines::TimeEventType type) const;  // that run now
  Ref<UserTimeEvent> Event(Defines::TimeEventType type, int subID) const;
  Ref<UserTimeEvent> Running(Defines::TimeEventType type, int subID) const;  // or the answer says that it is over
  Ref<UserTimeEvent> Running(Defines::TimeEventType type) const;             // the first of its kind
  bool IsNewcomer() const;                       // in his first fights, which gifts, news and films don't interrupt

  void Arrange(Moment moment);                   // everything that features do then
  void BeginDay();                               // and the week, if it is his first visit of it

 private:
  void Mark(::Record& record) const;             // as his
  static void SetFields(auto&) {}
  static void SetFields(auto& record, auto field, auto value, auto... more) {
    record.*field = std::decay_t<decltype(record.*field)>(value);
    SetFields(record, more...);
  }
};

}  // namespace sample
