#include "ui/popup/openers.hpp"

#include "core/device_manager.hpp"
#include "model/popups/minigames.hpp"

using Define::EPOPUP_TYPE;

void ShowIndependentPopupEvent(Defines::TimeEventType event, int eventSubID) {
  if (eventSubID < 0) return;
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

void ShowSelectServerPopup(Ref<PopupArg> servers) {
  Managers::Popup().ShowPopupBox(Managers::Device().CheckKoreanBuild() ? EPOPUP_TYPE::PopupSelectServerGroup
                                                                       : EPOPUP_TYPE::PopupSelectServer,
                                 servers);
}
