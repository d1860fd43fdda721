// The free tickets for an ancient's dungeon.
#include "../answer.hpp"
#include "../gifts.hpp"

namespace sample {
namespace {

// As many each day as the pass allows; what is left of yesterday's doesn't add up.
AT(NewDay) {
  constexpr auto Free = Given(ItemTicketType::AncientEventDungeonFree);
  auto events = my.Events(TimeEventType::AncientSeasonPass);
  if (events.empty()) return;
  auto most = GetConstValue(
      Has(my->seasonPassData, &SeasonPassData::eventUID, events[0]->UUID, &SeasonPassData::buySeasonPass, true)
          ? ConstDefType::AncientEventDungeonPrimiumFreeCount
          : ConstDefType::AncientEventDungeonFreeCount);
  if (auto lacking = most - my.Held(Free); lacking > 0) my.Gain(Free, lacking);
}

}  // namespace
}  // namespace sample
