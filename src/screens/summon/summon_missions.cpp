// The way to the missions of summoning, which pay again and again while their event runs.
#include "core/game_server_events.hpp"
#include "model/popups/events.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/time_events.hpp"
#include "state/local_data.hpp"
#include "state/server_events.hpp"
#include "ui/menu/menu_button.hpp"

using namespace Defines;

namespace {

// In the hub ------------------------------------------------------------------------------------------------

const LocalData::Key<bool>& opened = LocalData::KeyType::SummonEventMission;

Ref<UserTimeEvent> Running() { return ZKUserInfo::GetUserSystemTimeEvent(SystemEvent::Mission_MemberSummon); }
// Needs a running event, the learnt guide missions and no lock on the event. The first also
// matters to the row below, as its end time is read from Running() without a check.
bool Runs() {
  return Running() && ZKUserInfo::Learnt(ZKUserInfo::GuideMissions) &&
         !ZKUserInfo::GetClientLockSystemEvent(SystemEvent::Mission_MemberSummon);
}
Task<> Open(MenuButton& button) {
  // Fetched before the refresh, and checked only after it: even if the event is over, the press is
  // remembered and the button redrawn.
  auto event = Running();
  // Has to be stored before UpdateUI, because the mark depends on it. Until the first press the
  // row is marked in any case, afterwards only while the event has an alarm.
  LocalData::Set(opened, true);
  button.UpdateUI();
  if (!event) co_return;
  auto arg = New<PBEvent>();
  arg->select = true;
  arg->selectEventType = TimeEventType::AllRepeatMission;
  arg->subID = event->eventSubID;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupEvent, arg);
}
const MenuRow menu("IngameSummonMissionBtn",
                   {.menu = Menu::Offers,
                    .place = 65,
                    .text = 901197,
                    .icon = "✧",
                    .pause = 0.5,
                    .press = Open,
                    .shown = Runs,
                    .marked = [] { return !LocalData::Get(opened) || ZKUserInfo::IsAlarm(*Running()); },
                    .ends = [] { return Running()->endTime; }});

}  // namespace
