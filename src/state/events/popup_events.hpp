#pragma once
// Which events the event popup shows, which of them the player has not opened yet, and the banners.
#include "client.hpp"

namespace ZKUserInfo {

// Kinds of events with a tab in the event popup, and those with a popup of their own
constexpr auto GePopupEventList() {
  using enum Defines::TimeEventType;
  return std::array{Attendence,  EventShop,             mission,         PuzzleEvent,
                    MarbleEvent, AutoAttendanceMission, AllRepeatMission};
}
constexpr auto GeIndependentPopupEventList() {
  using enum Defines::TimeEventType;
  return std::array{BingoEvent, ClawMachine, VendingMahcine, CookieMake, CookiePresent};
}

List<Ref<UserTimeEvent>> GetAllPopupEventActiveEventList();  // by kind, in the order above
List<Ref<UserTimeEvent>> GetReturnUserActiveEventList();     // for a player who comes back

// New until the player opens it, on this device
bool GetCheckNewPopupEvent(const UserTimeEvent& event);
bool GetCheckNewPopupEventList(const List<Ref<UserTimeEvent>>& events);
void SavePopupEventUUID(const UserTimeEvent& event);

List<Ref<PopupBanner>> GetAllPopupBannerEnableList();
void ShowNews();  // the banners, if there are any, and then what the shop offers

// Plays the movie of the newest ancient once; ends when it was closed, or at once when there is none.
Task<> OpenLastestAncientMovie(bool isPrologue);

}  // namespace ZKUserInfo

namespace ExtendedHelper {
inline bool IsPopupEvent(Defines::TimeEventType type) {
  return std::ranges::count(ZKUserInfo::GePopupEventList(), type) > 0;
}
inline bool IsIndependentPopupEvent(Defines::TimeEventType type) {
  return std::ranges::count(ZKUserInfo::GeIndependentPopupEventList(), type) > 0;
}
}  // namespace ExtendedHelper
