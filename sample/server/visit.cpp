/*
 * Carries out what a request does to its player: looks up his things, takes payment, hands out
 * gains and notes the changes in the change set. Refusals are thrown, so they end the request from
 * any depth. Seasons, luck and the features' arrangements come from the hub, which visits share.
 * Methods that go through player directly need a player who has signed in.
 */
#include "visit.hpp"

#include "game_hub.hpp"
#include "model/rules/records.hpp"
#include "state/units/level_curves.hpp"

namespace sample {

Ref<UnitData> Visit::Unit(std::int64_t unitID) const { return Find((*this)->units, &UnitData::UnitID, unitID); }
Ref<ItemData> Visit::Item(std::int64_t itemUID) const { return Find((*this)->items, &ItemData::ItemUID, itemUID); }
std::int64_t Visit::Held(std::int64_t itemType) const { return player->Held(itemType); }
int Visit::Level() const { return DataManager::GetUserLevel((*this)->gameProgressInfo->unitLevelExp); }

// What is asked for in several places counts together.
bool Visit::CanPay(std::vector<Price> prices) const {
  std::map<std::int64_t, std::int64_t> left;     // taken from step by step: a sum of prices could overflow
  for (auto& price : prices) {
    if (!price.itemType || price.count <= 0) continue;
    // try_emplace keeps what is left from an earlier price of the same type. With 100 held and
    // prices of 60 and 50, the first leaves 40 and the second fails.
    auto& held = left.try_emplace(price.itemType, Held(price.itemType)).first->second;
    if (held < price.count) return false;
    held -= price.count;
  }
  return true;
}
void Visit::Pay(std::vector<Price> prices, Errors otherwise) {
  // Checked as a whole before the first Spend, so that a refusal leaves nothing half paid.
  if (!CanPay(prices)) throw Refusal{otherwise};
  for (auto& price : prices) player->Spend(*changes, price.itemType, price.count);
}
void Visit::UseUp(const Ref<ItemData>& item) { player->UseUp(*changes, item); }

Ref<ItemData> Visit::Gain(std::int64_t itemType, std::int64_t count) {
  return Gain(*ExtendedHelper::ItemOf(itemType, count));
}
Ref<ItemData> Visit::Gain(const ItemData& like) { return player->Gain(*changes, like); }
List<Ref<ItemData>> Visit::Gain(const List<Ref<ItemData>>& items) {
  for (auto& item : items) Gain(*item);
  return items;
}

void Visit::Count(Defines::CollectionType deeds, int slot, std::int64_t by) {
  player->Count(*changes, deeds, slot, by);
}

// Numbers set in hub.luck are used up in order, one for each call, so a test must set them in the
// order of the draws.
double Visit::Luck() {
  if (hub.luck.empty()) return Random::Range(0, 1 << 30) / double(1 << 30);
  auto next = hub.luck.front();
  hub.luck.pop_front();
  return next;
}

Ref<SeasonData> Visit::Season(Defines::SeasonType type) const { return hub.seasons.Now(type); }
List<Ref<UserTimeEvent>> Visit::Events(Defines::TimeEventType type) const {
  auto now = Clock::Utc();
  // The start belongs to the event, the end doesn't: two events that follow each other never run
  // at once.
  return FindAll((*this)->userTimeEvent,
                 [&](auto& event) { return event.eventType == type && event.startTime <= now && now < event.endTime; });
}
Ref<UserTimeEvent> Visit::Event(Defines::TimeEventType type, int subID) const {
  return Find(Events(type), &UserTimeEvent::eventSubID, subID);
}
static Ref<UserTimeEvent> OrOver(const Ref<UserTimeEvent>& event) {
  return event ? event : throw Refusal{Errors::E_Client_CheckUserTimeEvent};
}
Ref<UserTimeEvent> Visit::Running(Defines::TimeEventType type, int subID) const { return OrOver(Event(type, subID)); }
Ref<UserTimeEvent> Visit::Running(Defines::TimeEventType type) const { return OrOver(Find(Events(type))); }

bool Visit::IsNewcomer() const { return hub.gifts && !hub.rich && (*this)->afkTraningData->floor < 2; }

void Visit::Arrange(Moment moment) {
  for (auto* what : GameHub::Arrangements()[moment]) what(*this);
}

// Storing the new number and comparing the old one is a single step. With day 11 stored and day 12
// today, 12 is stored and the day's arrangements run; a second visit that day finds 12 and skips
// them. The week is compared first but arranged last, after Dawn and NewDay.
void Visit::BeginDay() {
  auto& progress = *(*this)->gameProgressInfo;
  bool newWeek = std::exchange(progress.weeklySeasonCount, Week()) != Week();
  if (std::exchange(progress.dailySeasonCount, Today()) != Today()) {
    Arrange(Moment::Dawn);
    Arrange(Moment::NewDay);
  }
  if (newWeek) Arrange(Moment::NewWeek);
}

// Either spelling of the field is filled, and a record with neither stays as it is.
void Visit::Mark(::Record& record) const {
  for (auto* name : {"AccountID", "accountID"})
    if (auto* owner = record.Type().Find(name)) FieldOf<std::int64_t>(record, *owner) = Id();
}

}  // namespace sample
