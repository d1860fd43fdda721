/*
 * Shows how long maintenance will last, in two notices that compare EndMaintenance with the UTC
 * clock. PopupMaintenanceBox runs from Show() through SetMaintenance() and CountDown() to Close():
 * it measures the time left once, counts it off in a task and reports back through a stored
 * callback. CloseNoticeUI has no callback and works the time out afresh on its one-second tick,
 * while its static checks tell a caller whether the service counts as closed.
 */
#include "scenes/boot/maintenance.hpp"

#include "core/open_address.hpp"
#include "core/service_info.hpp"
#include "engine/format.hpp"

constexpr int MaintenanceTitle = 25320, WhyItIsClosed = 25326, ComeBackLater = 25327, OpenPageLabel = 25323,
              QuitLabel = 25322, TimeLeft = 25328, NoticeTitle = 27702, TimeLeftTitle = 27703, NewsLabel = 27704,
              CloseLabel = 13304, HoursMinutesSeconds = 27752;

namespace {

constexpr double ClickWindow = 0.3;
constexpr double ShortestCountdown = 10;  // the owner asks the server again: not every second while it takes longer

std::string Service(int id) { return Managers::ServiceInfo().GetServiceString(id); }
void OpenPage() { OpenAddress(Managers::ServiceInfo().GetHomePageAddress()); }

}  // namespace

// While patching ---------------------------------------------------------------------------------

void PopupMaintenanceBox::Start() {
  btnPage->clicked.SubscribeFirst(ClickWindow, this, OpenPage);
  btnQuit->clicked.SubscribeFirst(ClickWindow, this, [] { Loop::Quit(); });
  titleText->text = Service(MaintenanceTitle);
  descText->text = Service(WhyItIsClosed) + "\n" + Service(ComeBackLater);
  pageText->text = Service(OpenPageLabel);
  quitText->text = Service(QuitLabel);
}

// A second call replaces the stored callback without running the earlier one.
void PopupMaintenanceBox::Show(const TotalServiceStateInfo& state, OnCloseCallback callback) {
  node().SetActive(true);
  closeCallback_ = std::move(callback);
  SetMaintenance(state.EndMaintenance);
}
void PopupMaintenanceBox::Show(const ServiceStateInfo& state, OnCloseCallback callback) {
  TotalServiceStateInfo total;
  total.ServiceState = state.ServiceState;
  total.serverStateType = state.serverStateType;
  total.StartMaintenance = state.StartMaintenance;
  total.EndMaintenance = state.EndMaintenance;
  Show(total, std::move(callback));
}

// The result can be zero or negative when the reported end has already passed; CountDown() allows
// for that.
void PopupMaintenanceBox::SetMaintenance(DateTime end) {
  double left = (end - Clock::Utc()).TotalSeconds();
  Run(CountDown(left, countdown_.Renew()));
}
Task<> PopupMaintenanceBox::CountDown(double left, CancelToken cancel) {
  // wait keeps the box up for ten seconds when the end has already passed. With left = 2.5 it
  // starts at 0 and the loop runs for 2.5, 1.5 and 0.5, three seconds in all; with left = -5 it
  // starts at 10 and the box shows zero for ten seconds.
  for (double wait = left > 0 ? 0 : ShortestCountdown; left > 0 || wait > 0; --left, --wait) {
    SetRemainTimer(left);
    co_await Seconds(1);
    // Close() may have cancelled the token during the wait; going on would write to a closed box
    // and close it again.
    if (cancel.Cancelled()) co_return;
  }
  SetRemainTimer(0);
  Close();
}
// Days are folded into the hours: 93784 seconds are 1 day, 2 hours, 3 minutes and 4 seconds, shown
// as 26, 03 and 04.
void PopupMaintenanceBox::SetRemainTimer(double seconds) {
  auto left = TimeSpan::Seconds(std::max(0.0, seconds));
  noticeText->text = Format(Service(TimeLeft), fmt::format("{:02}", left.Days() * 24 + left.Hours()),
                            fmt::format("{:02}", left.Minutes()), fmt::format("{:02}", left.Seconds()));
}

void PopupMaintenanceBox::Close() {
  countdown_.Cancel();
  // The member is emptied before the call, so a second Close(), even from inside the callback,
  // finds nothing to run. The node goes off afterwards, so a Show() made inside the callback would
  // end up hidden.
  if (auto callback = std::exchange(closeCallback_, {})) callback();
  node().SetActive(false);
}

// In place of signing in -------------------------------------------------------------------------

bool CloseNoticeUI::CheckCloseServer() {
  // The null test has to come first, because ChecktMaintenanceTime() dereferences the state.
  return !Managers::ServiceInfo().TotalServiceState() || ChecktMaintenanceTime();
}
bool CloseNoticeUI::ChecktMaintenanceTime() {
  return ServiceInfoManager::IsMaintenance(*Managers::ServiceInfo().TotalServiceState());
}

void CloseNoticeUI::Show() {
  // Without a state the description keeps its present text and the notice still opens.
  if (auto state = Managers::ServiceInfo().TotalServiceState())
    descText->text = Managers::ServiceInfo().GetServerString(state->noticeStrID);
  node().SetActive(true);
}

void CloseNoticeUI::Start() {
  cafeBtn->clicked.Subscribe(this, OpenPage);
  closeBtn->clicked.Subscribe(this, [] { Loop::Quit(); });
  title->text = Service(NoticeTitle);
  timeTitle->text = Service(TimeLeftTitle);
  cafeBtnText->text = Service(NewsLabel);
  closeBtnText->text = Service(CloseLabel);
  Every(1, this, [this] { UpdateTime(); }, FirstTick::AtOnce);
}
void CloseNoticeUI::UpdateTime() {
  auto state = Managers::ServiceInfo().TotalServiceState();
  // isOver_ is set in the tick that writes zero, so later ticks stop here. It isn't reset, so a
  // later EndMaintenance no longer changes the display.
  if (isOver_ || !state) return;
  auto left = std::max(state->EndMaintenance - Clock::Utc(), TimeSpan());
  isOver_ = left == TimeSpan();
  timeDesc->text = Format(Service(HoursMinutesSeconds), int(left.TotalHours()), left.Minutes(), left.Seconds());
}

static const Registered<PopupMaintenanceBox> box("PopupMaintenanceBox");
static const Registered<CloseNoticeUI> notice("CloseNoticeUI");
