// What the week gives more of: a line for each in the hub, and a popup that tells them in full, with those of the next
// week.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/popups/events.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/weekly_buffs.hpp"

using Define::EPOPUP_TYPE;

namespace {

class GuideWeeklyContentUI final : public Component {
 public:
  Link<Button> button{this, "button"};
  Link<NextBuffContentInfo> buffInfoObj{this, "buffInfoObj"};

 private:
  void Start() override {
    button->clicked.SubscribeFirst(
        1, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupBurningTime, New<PBBurningTime>()); });
    // A new week begins with a day.
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this](auto&&...) { Init(); });
    Init();
  }
  void Init() {
    auto buffs = WeeklyBuffs::Now();
    node().SetActive(!buffs.empty());
    lines_.Clear();
    for (auto& buff : buffs) lines_.Add().SetNextBuffText(buff->BuffTitle);
  }
  Copies<NextBuffContentInfo> lines_{buffInfoObj};
};

class PopupBurningTime final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<WeeklyBuffUI> weeklyBuffUI{this, "weeklyBuffUI"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    weeklyBuffUI->Init();
  }
};

const Registered<GuideWeeklyContentUI> guide("GuideWeeklyContentUI");
const RegisteredPopup<PopupBurningTime> popup("PopupBurningTime");

}  // namespace
