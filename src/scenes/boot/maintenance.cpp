#include "scenes/boot/maintenance.hpp"

#include "core/open_address.hpp"
#include "core/service_info.hpp"
#include "engine/format.hpp"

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
  titleText->text = Service(25320);
  descText->text = Service(25326) + "\n" + Service(25327);
  pageText->text = Service(25323);
  quitText->text = Service(25322);
}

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

void PopupMaintenanceBox::SetMaintenance(DateTime end) {
  double left = (end - Clock::Utc()).TotalSeconds();
  Run(CountDown(left, countdown_.Renew()));
}
Task<> PopupMaintenanceBox::CountDown(double left, CancelToken cancel) {
  for (double wait = left > 0 ? 0 : ShortestCountdown; left > 0 || wait > 0; --left, --wait) {
    SetRemainTimer(left);
    co_await Seconds(1);
    if (cancel.Cancelled()) co_return;
  }
  SetRemainTimer(0);
  Close();
}
void PopupMaintenanceBox::SetRemainTimer(double seconds) {
  auto left = TimeSpan::Seconds(std::max(0.0, seconds));
  noticeText->text = Format(Service(25328), fmt::format("{:02}", left.Days() * 24 + left.Hours()),
                            fmt::format("{:02}", left.Minutes()), fmt::format("{:02}", left.Seconds()));
}

void PopupMaintenanceBox::Close() {
  countdown_.Cancel();
  if (auto callback = std::exchange(closeCallback_, {})) callback();
  node().SetActive(false);
}

// In place of signing in -------------------------------------------------------------------------

bool CloseNoticeUI::CheckCloseServer() {
  return !Managers::ServiceInfo().TotalServiceState() || ChecktMaintenanceTime();
}
bool CloseNoticeUI::ChecktMaintenanceTime() {
  auto state = Managers::ServiceInfo().TotalServiceState();
  auto now = Clock::Utc();
  return state->ServiceState == Defines::ServiceStateType::Maintenance && state->StartMaintenance <= now &&
         now < state->EndMaintenance;
}

void CloseNoticeUI::Show() {
  if (auto state = Managers::ServiceInfo().TotalServiceState())
    descText->text = Managers::ServiceInfo().GetServerString(state->noticeStrID);
  node().SetActive(true);
}

void CloseNoticeUI::Start() {
  cafeBtn->clicked.Subscribe(this, OpenPage);
  closeBtn->clicked.Subscribe(this, [] { Loop::Quit(); });
  title->text = Service(27702);
  timeTitle->text = Service(27703);
  cafeBtnText->text = Service(27704);
  closeBtnText->text = Service(13304);
  Every(1, this, [this] { UpdateTime(); }, FirstTick::AtOnce);
}
void CloseNoticeUI::UpdateTime() {
  auto state = Managers::ServiceInfo().TotalServiceState();
  if (isOver_ || !state) return;
  auto left = std::max(state->EndMaintenance - Clock::Utc(), TimeSpan());
  isOver_ = left == TimeSpan();
  timeDesc->text = Format(Service(27752), left.Hours(), left.Minutes(), left.Seconds());
}

static const Registered<PopupMaintenanceBox> box("PopupMaintenanceBox");
static const Registered<CloseNoticeUI> notice("CloseNoticeUI");
