// Ysola hands out missions: of the day, of the week, challenges, and special ones. Once a day she says hello.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "engine/prefs.hpp"
#include "screens/missions/ysola_list.hpp"
#include "state/clock.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/missions/ysola_missions.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/lists/tab_pages.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/time_left.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;

namespace {

// Start leads to Begin, either directly or through the greeting, and Begin connects the tabs,
// whose choice calls Show. The server's events are followed from the start, so claims and renewals
// also reach the icons and counts while the greeting is still up.
class PopupYsolaEventMission final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<TabButton> ysolaDailyBtn{this, "ysolaDailyBtn"}, ysolaWeeklyBtn{this, "ysolaWeeklyBtn"};
  Link<TabButton> ysolaChallengeBtn{this, "ysolaChallengeBtn"}, ysolaSpecialBtn{this, "ysolaSpecialBtn"};
  Link<ZWTMPro> ysolaTitleText{this, "ysolaTitleText"}, initTimeText{this, "initTimeText"};
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"};      // of the event that brings them
  Link<ZWTMPro> initCountText{this, "initCountText"};        // how often special ones can be renewed
  Link<YsolaMissionListBox> ysolaMissionBox{this, "ysolaMissionBox"};
  Link<Node> ysolaBox{this, "ysolaBox"};                     // the greeting
  Link<Image> ysolaImage{this, "ysolaImage"};
  Link<ZWTMPro> helloText{this, "helloText"};
  Setting<float> openAniWaitTime{this, "openAniWaitTime", 2}, closeAniTime{this, "closeAniTime", 0.2f};

 private:
  struct Tab {
    // Refers to a link of the popup itself, so a Tab is valid only as long as the popup is.
    const Link<TabButton>& button;
    MissionType type;
    int title, begins;                                       // when they begin anew; 0: they end with an event
    TimeEventType event;
  };
  // The order matters: Begin opens the last visible tab for the special missions, so they must
  // stay at the end.
  const Tab tabs_[4] = {
      {ysolaDailyBtn, MissionType::YsolaMissionDay, 30653, 30758, {}},
      {ysolaWeeklyBtn, MissionType::YsolaMissionWeek, 37769, 38129, {}},
      {ysolaChallengeBtn, MissionType::YsolaMission, 30654, 0, TimeEventType::YsolaMission},
      {ysolaSpecialBtn, MissionType::YsolaMissionSpecial, 30655, 0, TimeEventType::YsolaMissionSpecial}};

  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // A tab without missions is hidden. Begin reads this visibility again to decide which tabs can
    // be chosen.
    for (auto& tab : tabs_) tab.button->node().SetActive(!DataManager::GetYsolaMission(tab.type).empty());
    FollowServer();
    UpdateNewIcon();
    auto day = ZKUserInfo::GetSeasonData(SeasonType::Day);
    // The day's season count serves as the mark. If 41 is stored and today is 42, she greets; once
    // 42 is stored she doesn't until the count changes. Without data for the day she greets, and 0
    // is stored.
    bool greeted = day && Prefs::GetInt(ZKUserInfo::YSOLA_TODAY_KEY) == day->seasonCount;
    ysolaBox->SetActive(!greeted);
    ysolaMissionBox->node().SetActive(greeted);
    greeted ? Begin() : Run(StartHello(day ? day->seasonCount : 0));
  }
  void FollowServer() {
    auto& events = Managers::Server().Events();
    events.OnChangeYsolaSpecialMissionAck.Subscribe(this, [this](int) { UpdateNewIcon(); });
    events.OnClearMissionAck.Subscribe(this, [this](int id) {
      auto row = DataManager::GetYsolaMission(id);
      // Claims of all kinds of missions arrive here. An id that isn't one of hers has no row and
      // only refreshes the icons.
      if (row && row->missionType == MissionType::YsolaMissionSpecial) {
        // Ready after a claim means that another special mission can be chosen, which is what the
        // message tells.
        if (DataManager::YsolaSpecialMissionState().state == MissionClearStateType::Ready) TellRenewed();
        YsolaSpecialMissionInitCount();
      }
      UpdateNewIcon();
    });
    events.OnResetSpecialMissionAck.Subscribe(this, [this] {
      TellRenewed();
      YsolaSpecialMissionInitCount();
      UpdateNewIcon();
      // The list is rebuilt only if the special tab is in front. Otherwise Show fills it when the
      // player goes there.
      if (ysolaSpecialBtn->tabToggle->isOn) ysolaMissionBox->Init(MissionType::YsolaMissionSpecial);
    });
  }
  static void TellRenewed() {
    constexpr int ChooseAgain = 34324;
    ShowPush(ChooseAgain);
  }

  Task<> StartHello(int today) {
    // Stored before the first wait, so the greeting counts as given even if the popup is closed
    // while it runs.
    Prefs::SetInt(ZKUserInfo::YSOLA_TODAY_KEY, today);
    helloText->SetText(ZKUserInfo::my.accountInfo->NickName);
    co_await Seconds(openAniWaitTime);
    constexpr float ImageStays = 0.2f;
    // The box folds up in closeAniTime while the picture takes 0.2 seconds longer to fade. The
    // wait below lasts as long as the longer one, 0.4 seconds with the default, because Begin then
    // switches the box off with the picture in it.
    Tween::ScaleY(*ysolaBox, 0, closeAniTime);
    Tweens::Fade(*ysolaImage, 0, closeAniTime + ImageStays);
    co_await Seconds(closeAniTime + ImageStays);
    Begin();
  }
  void Begin() {
    ysolaBox->SetActive(false);
    ysolaMissionBox->node().SetActive(true);
    std::vector<TabChoice<const Tab*>> open;
    for (auto& tab : tabs_) if (tab.button->node().ActiveSelf()) open.push_back({tab.button->tabToggle, &tab});
    // With every tab hidden there is no choice to follow, and front and back need at least one
    // entry.
    if (open.empty()) return;
    // The special tab opens first if it is visible, its event is running and the check agrees. Its
    // visibility also guarantees that open.back() is that tab. In all other cases the first
    // visible tab is opened.
    bool special = ysolaSpecialBtn->node().ActiveSelf() &&
                   ZKUserInfo::GetUserTimeEvent(TimeEventType::YsolaMissionSpecial) && YsolaSpecialMissionInitCheck();
    FollowChoice(this, open, (special ? open.back() : open.front()).value, [this](const Tab* tab) { Show(*tab); });
  }

  void Show(const Tab& tab) {
    ysolaTitleText->SetStringID(tab.title);
    // A tab shows either when its missions begin anew or how long their event still lasts. Those
    // with a begins text never look for an event.
    initTimeText->node().SetActive(tab.begins);
    if (tab.begins) initTimeText->SetStringID(tab.begins);
    initCountText->node().SetActive(tab.type == MissionType::YsolaMissionSpecial);
    YsolaSpecialMissionInitCount();
    auto event = tab.begins ? nullptr : ZKUserInfo::GetUserTimeEvent(tab.event);
    // If the player has no such event, the label is hidden and no countdown is started.
    remainTimeText->node().SetActive(bool(event));
    if (event) ShowTimeLeft(*remainTimeText, event->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC));
    ysolaMissionBox->Init(tab.type);
  }
  void YsolaSpecialMissionInitCount() {
    // The total is one less than the constant: a constant of 4 is shown as 3.
    initCountText->SetText(YsolaSpecialMissionRemainCount(),
                           DataManager::GetConstValue(ConstDefType::YsolaSpecialMissionResetCount) - 1);
  }
  void UpdateNewIcon() {
    for (auto& tab : tabs_) tab.button->newIcon->SetActive(CheckYsolaMissionAlarm(tab.type));
  }
};

const RegisteredPopup<PopupYsolaEventMission> registered("PopupYsolaEventMission");

}  // namespace
