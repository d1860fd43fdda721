/*
 * Counts the runs that a ticket type allows and starts an event dungeon, keeping the choice in
 * EventStoryFight.
 */
#include "state/story/event_story.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/dungeons/paid_run.hpp"
#include "state/items/items.hpp"

using Define::ECONTENT_TYPE, Defines::ItemTicketType;

namespace ZKUserInfo {

std::int64_t GetFreeEventRuns(std::int64_t ticketType) {
  // Only this ticket type has a second resource for free runs; others get 0.
  bool ancient = ticketType == Extension::ToID(ItemTicketType::AncientEventDungeon);
  return ancient ? GetResourceValue(Extension::ToID(ItemTicketType::AncientEventDungeonFree)) : 0;
}
std::int64_t GetEventRuns(std::int64_t ticketType) {
  return GetFreeEventRuns(ticketType) + GetResourceValue(ticketType);
}

void StartEventRun(std::int64_t story) {
  auto dungeon = DataManager::GetEventDungeonInfoByStoryUID(story);
  if (!dungeon) return;
  // A refusal leads back to the last run.
  EnsureChosen<EventStoryFight>().content = ECONTENT_TYPE::EVENT_REPEAT_DUNGEON;
  // The count goes in as a function and can be read afresh. The dungeon number is stored only in
  // the last callback, so until then the earlier one stays.
  StartPaidRun(EventDungeonStartReq(story), [ticket = dungeon->ticketType] { return GetEventRuns(ticket); }, [=] {
    EnsureChosen<EventStoryFight>().dungeonID = story;
    Managers::Scene().LoadScene(Define::Scene::EventDungeon);
  });
}

}  // namespace ZKUserInfo
