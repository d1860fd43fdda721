/*
 * Tells how far a present of the cookie event is delivered, from one number per present whose bits
 * stand for its items.
 */
#include "state/minigames/cookie_presents.hpp"

#include "model/rules/flags.hpp"
#include "model/rules/numbered.hpp"

using namespace Defines;

namespace DataManagerExtension {

// A present that doesn't exist counts as delivered.
bool IsAlreadyData(const EventCookiePresentData& data, std::int32_t present, std::int32_t item) {
  // The fallback -1 has all bits set.
  return ExtendedHelper::CheckBitFlag(NUMBERED(EventCookiePresentData, present, 7).Get(data, present, -1), item);
}
PresentProgress GetPresentProgress(const EventCookiePresentData& data, std::int32_t present,
                                   const EventCookiePresentScript& row) {
  // With both values positive and only item 1 delivered, the result is {1, 2}.
  std::int32_t needed = (row.Present1Value > 0) + (row.Present2Value > 0);
  if (row.ConditionGroup || !needed) return {1, 1};
  return {IsAlreadyData(data, present, 1) + IsAlreadyData(data, present, 2), needed};
}

}  // namespace DataManagerExtension
