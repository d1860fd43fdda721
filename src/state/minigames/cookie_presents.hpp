#pragma once
// The presents of the cookie event: up to seven, each for up to two kinds of cookies.
#include "client.hpp"

namespace DataManagerExtension {

struct PresentProgress {
  std::int32_t delivered, needed;
  bool operator==(const PresentProgress&) const = default;
};
// Whether the player has delivered that item of a present; both count from 1.
bool IsAlreadyData(const EventCookiePresentData& data, std::int32_t present, std::int32_t item);
PresentProgress GetPresentProgress(const EventCookiePresentData& data, std::int32_t present,
                                   const EventCookiePresentScript& row);

}  // namespace DataManagerExtension
