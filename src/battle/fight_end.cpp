#include "battle/fight_end.hpp"

using Define::EPOPUP_TYPE;

// The answer's handler has shown it; one that makes no sense has none.
Task<> ReadRefusal(bool answerCame) {
  if (!answerCame) Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
  auto shown = [](EPOPUP_TYPE notice) {
    return Managers::Popup().IsWaitPopup(notice) || Managers::Popup().IsPopupActive(notice);
  };
  co_await Until([=] { return !shown(EPOPUP_TYPE::PopupConfirm) && !shown(EPOPUP_TYPE::PopupDungeonFail); });
}
Task<> LeaveRefused(Errors why, bool answerCame) {
  co_await ReadRefusal(answerCame);
  if (auto fight = CurrentScene<IFightEnd>()) fight->GoHomeRefused(why);
}
