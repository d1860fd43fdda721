// The way into the data world.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "screens/dataworld/areas.hpp"
#include "state/seasons.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/countdown.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using namespace DataWorlds;

namespace {

// Shows the level needed and the time left, and leads on to the map once the server has sent the
// data world's state.
class PopupDataWorld final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, enterBtn{this, "enterBtn"};
  Link<ZWTMPro> limitLevelText{this, "limitLevelText"}, remainTimeText{this, "remainTimeText"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    enterBtn->clicked.SubscribeFirst(2, this, [this] { Run(Enter()); });
    auto row = Tables().LockContentsNew.Find(&LockContentsNewScript::lockContentsType, ContentsOpenType::DataWorld);
    // Shows -1 if the table has no row for the data world.
    limitLevelText->SetText(row ? row->openVal : -1);
    auto season = Season();
    // Without a season there is no end to count down to: the label goes off and the countdown is
    // not started.
    remainTimeText->node().SetActive(bool(season));
    if (season)
      ends_.To(season->endTime, [this](TimeSpan left) {
        remainTimeText->SetText(left.Days(), left.Hours(), left.Minutes(), left.Seconds());
      });
  }
  Task<> Enter() {
    constexpr int NewDayComes = 58733;
    if (IsDayOver()) {
      // Not waited for. The player gets the notice at once and has to press again, by which time
      // the new season may be known.
      ZKUserInfo::AskForSeasons();
      co_return ShowPush(NewDayComes);
    }
    InputBlock still;
    if (co_await asked_.Send(GetDataWorldInfoReq()) != Errors::S_OK) co_return;
    // The map needs the answer fetched above. This popup closes only if the map did open, so a
    // failure leaves the player here rather than with nothing.
    if (co_await OpenPopup(EPOPUP_TYPE::PopupDataWorldMap, PopupArg::empty())) Close();
  }
  // Built from enterBtn and so declared after it.
  RequestGuard asked_{enterBtn};
  Countdown ends_{this};
};

Task<> ToDataWorld(MenuButton& button) {  // it shows the season, so that has to be the present one
  // While the day still runs, the left side is false and nothing is sent. Otherwise the popup
  // waits for the seasons and stays shut if they cannot be had.
  if (IsDayOver() && co_await ZKUserInfo::AskForSeasons() != Errors::S_OK) co_return;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDataWorld);
}

}  // namespace
static const MenuRow menu("DataWorldJoinBtn", {.menu = Menu::Challenge,
                                               .place = 80,
                                               .text = 901158,
                                               .icon = "⌬",
                                               .content = ContentsOpenType::DataWorld,
                                               .closedBy = Defines::ServerEventType::DataWorldArea,
                                               .closedText = 77494,
                                               .pause = 3,
                                               .press = ToDataWorld,
                                               .rewards = {{ContentsType::DataWorld, ContentsOpenType::DataWorld}}});
static const RegisteredPopup<PopupDataWorld> lobby("PopupDataWorld");
