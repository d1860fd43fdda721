/*
 * Opens popups whose type or whose very opening depends on something checked at the time of the
 * call: the kind of event, whether a mission event is running, or the build. The functions share
 * no state and all end at the popup manager. What can't be opened is told by a notice or a client
 * error, except that a negative event id does nothing.
 */
#include "ui/popup/openers.hpp"

#include "core/device_manager.hpp"
#include "core/notices.hpp"
#include "core/screen_covers.hpp"
#include "model/popups/minigames.hpp"
#include "state/events/popup_events.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/ysola_missions.hpp"

using Define::EPOPUP_TYPE;

void ShowIndependentPopupEvent(Defines::TimeEventType event, int eventSubID) {
  if (eventSubID < 0) return;
  // Only events that count as independent must be found among the player's time events. The others
  // open without this check.
  if (ExtendedHelper::IsIndependentPopupEvent(event) && !ZKUserInfo::GetUserTimeEvent(event, eventSubID))
    return Managers::Popup().ShowClientError(Errors::E_Client_CheckUserTimeEvent);
  auto arg = New<PBEventSubID>();
  arg->subID = eventSubID;
  auto type = [event] {
    using enum Defines::TimeEventType;
    switch (event) {
      case BingoEvent: return EPOPUP_TYPE::PopupEventBingo;
      case ClawMachine: return EPOPUP_TYPE::PopupEventClawMachine;
      case VendingMahcine: return EPOPUP_TYPE::PopupEventVendingMachine;
      case CookieMake: return EPOPUP_TYPE::PopupEventCookieMake;
      case CookiePresent: return EPOPUP_TYPE::PopupEventCookiePresent;
      default: return EPOPUP_TYPE::PopupEvent;
    }
  }();
  Managers::Popup().ShowPopupBox(type, arg);
}

// The guard is taken by reference and used after the coroutine has started, so it must outlive the
// request.
Task<> ShowYsolaMissions(RequestGuard& asked) {
  constexpr int Ended = 30558;
  if (!ZKUserInfo::IsOpenYsolaMissionEvent()) co_return ShowPush(Ended, PushState::NORMAL);
  // Lives until the coroutine ends, so it spans the wait for the answer and the opening of the
  // popup.
  InputBlock still;
  if (co_await asked.Send(MissionListReq()) == Errors::S_OK)
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYsolaEventMission);
  else Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
}

void ShowSelectServerPopup(Ref<PopupArg> servers) {
  Managers::Popup().ShowPopupBox(Managers::Device().CheckKoreanBuild() ? EPOPUP_TYPE::PopupSelectServerGroup
                                                                       : EPOPUP_TYPE::PopupSelectServer,
                                 servers);
}
