// The season of an ancient: the ways to his summon, his pass, his dungeon, and all that tells of him.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "model/popups/summon.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "state/content_open.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/story/story.hpp"
#include "state/user_info.hpp"
#include "ui/events/event_scenarios.hpp"
#include "ui/items/featured_item.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// The text with which the popup is ended when the countdown runs out.
constexpr int SeasonOver = 71827;

namespace {

// The latest ancient is stored as an item type, from which the ID is taken. 0 means that there is
// none.
int CurrentAncient() {
  auto ancient = DataManager::GetLastestAncientInfo();
  return ancient ? ExtendedHelper::GetItemType2ID(ancient->ancientInteType) : 0;
}

// The popup is a hub: UpdateUI decides which ways are visible, WireWays what they open, and Begin
// talks to the server. All of them lean on arg->ancientEvent, which Start checks first.
class PopupAncientMain final : public PopupOf<PBAncientMain> {
 public:
  Link<Button> btnClose{this, "btnClose"}, btnGacha{this, "btnGacha"}, btnAncientPass{this, "btnAncientPass"},
      btnDungeon{this, "btnDungeon"};
  Link<Button> btnSkillView{this, "btnSkillView"}, btnReplay{this, "btnReplay"},
      btnSemiTutorialOpen{this, "btnSemiTutorialOpen"};
  Link<Node> semiTutorial{this, "semiTutorial"}, ancientPassReddot{this, "ancientPassReddot"},
      ancientDungeonReddot{this, "ancientDungeonReddot"};
  Link<ZWTMPro> txtRemainTime{this, "txtRemainTime"}, txtDungeonTitle{this, "txtDungeonTitle"};
  Link<FeaturedItem> featured{this, "featured"};

 private:
  void Start() override;
  Task<> Begin();
  void UpdateUI();
  void OpenDungeon();
  void WireWays();
  Countdown ends_{this};
  // Sends the choice of the ancient in Begin, whose result decides whether the popup stays.
  RequestGuard asked_{this};
};

// The close button is wired before the event is checked. Everything after the check may use
// arg->ancientEvent without asking again, so nothing that needs it should move above that line.
void PopupAncientMain::Start() {
  btnClose->clicked.Subscribe(this, [this] { PressBackButton(); });
  btnSemiTutorialOpen->clicked.Subscribe(this, [this] { semiTutorial->SetActive(!semiTutorial->ActiveSelf()); });
  if (!arg->ancientEvent) return Close();
  WireWays();
  // The first callback writes the time left, the second ends the popup through the stack when the
  // season is over.
  ends_.To(
      arg->ancientEvent->endTime,
      [this](TimeSpan left) { txtRemainTime->SetText(left.Days(), left.Hours(), left.Minutes()); },
      [this] { Run(Managers::Get<PopupStack>().End(this, SeasonOver)); });
  // Passes, tickets and red dots can change with a result from the server, so the whole view is
  // drawn again.
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
  UpdateUI();
  // Comes after UpdateUI, so the popup is already filled in when the dungeon opens above it.
  if (arg->isDungeonPopup) OpenDungeon();
  Run(Begin());
}
// Until the player chooses another one it is the first ancient of the season.
Task<> PopupAncientMain::Begin() {
  auto pass = ZKUserInfo::GetAncientSeasonPassEvent();
  auto ancient = DataManager::GetLastestAncientInfo();
  if (!ancient) co_return Close();
  // Sent only if there is a pass and no ancient was chosen for it yet. The order of the conditions
  // matters: without a pass nothing is sent and the popup stays, while a refused request closes
  // it.
  if (pass && !ZKUserInfo::GetChoiceAncientData(*pass) &&
      co_await asked_.Send(SetChoiceAcientDataReq(pass->eventSubID, ancient->index)) != Errors::S_OK)
    co_return Close();
  // Reached with a choice in place, or without a pass.
  ZKUserInfo::ReqAncientPassMission();
}

void PopupAncientMain::UpdateUI() {
  auto ancient = DataManager::GetLastestAncientInfo();
  // Without an ancient the view is left as it is; closing is up to Begin.
  if (!ancient) return;
  txtDungeonTitle->SetStringID(ancient->titleStrID);
  featured->Show(ancient->ancientInteType);
  // The pass has an event of its own, which can be absent while the ancient's event runs.
  btnAncientPass->node().SetActive(bool(ZKUserInfo::GetAncientSeasonPassEvent()));
  // The same condition as in OpenDungeon, so the button is hidden when a click would do nothing.
  btnDungeon->node().SetActive(
      bool(ZKUserInfo::GetUserTimeEvent(TimeEventType::EventDungeon, arg->ancientEvent->eventSubID2)));
  ancientPassReddot->SetActive(ZKUserInfo::CheckAncientPassReddot());
  ancientDungeonReddot->SetActive(ZKUserInfo::CheckAncientDungeon());
}

// The popups opened here learn of the ancient through their arguments, which are built at the
// click, so they name the ancient of that moment.
void PopupAncientMain::WireWays() {
  btnGacha->clicked.Subscribe(this, [this] {
    // Both checks must pass. If either one refuses, the summon isn't opened and this popup stays.
    if (!ZKUserInfo::EnterContent(ContentsOpenType::Summon) || !ZKUserInfo::OpenContens(ContentsStoryLimit::Gacha))
      return;
    auto summon = New<PBGacha>();
    summon->toggleType = Define::ToggleType::Unit;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGacha, summon);
    // Only the summon replaces this popup; the other ways open theirs above it.
    Close();
  });
  btnAncientPass->clicked.Subscribe(this, [] {
    // Asked again at the click, since the pass may have ended after the button was last drawn.
    if (!ZKUserInfo::GetAncientSeasonPassEvent())
      return Managers::Popup().ShowClientError(Errors::E_Client_CheckUserTimeEvent);
    auto pass = New<PBAncientPass>();
    // With 0, when there is no ancient, the pass popup hides its main reward.
    pass->unitID = CurrentAncient();
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAncientPass, pass);
  });
  btnDungeon->clicked.Subscribe(this, [this] { OpenDungeon(); });
  btnSkillView->clicked.Subscribe(this, [] {
    auto skills = New<PBAncientSkill>();
    skills->ancientID = CurrentAncient();
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAncientSkill, skills);
  });
  btnReplay->clicked.Subscribe(this, [] {
    auto movie = New<PBADMovie>();
    movie->ancientID = CurrentAncient();
    // Makes the movie popup use the title for the ancient of the season.
    movie->isLast = true;
    movie->closeStrID = 62332;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupADMovie, movie);
  });
}
// Called by the button and by Start when the popup was asked to go straight to the dungeon.
// Without a running dungeon event it does nothing, so Start needn't check.
void PopupAncientMain::OpenDungeon() {
  if (!ZKUserInfo::GetUserTimeEvent(TimeEventType::EventDungeon, arg->ancientEvent->eventSubID2)) return;
  auto dungeon = New<PBAncientDungeon>();
  // The second sub ID of the ancient's event is the group by which the dungeon popup finds its
  // time event and its stages.
  dungeon->groupSubID = arg->ancientEvent->eventSubID2;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAncientDungeon, dungeon);
}

// His dungeon -----------------------------------------------------------------------------------------------

class PopupAncientDungeon final : public PopupOf<PBAncientDungeon> {
 public:
  Link<Button> btnClose{this, "btnClose"};
  Link<Toggle> toggleNormal{this, "toggleNormal"}, toggleHard{this, "toggleHard"};  // once each, or again and again
  Link<EventScenarioScrollView> scenarioScrollView{this, "scenarioScrollView"};
  Link<ZWTMPro> freeCount{this, "freeCount"}, ticketCounttxt{this, "ticketCounttxt"},
      txtRemainTime{this, "txtRemainTime"};
  Link<ZWTMPro> titleTxt{this, "titleTxt"}, descTxt{this, "descTxt"};
  Link<FeaturedItem> featured{this, "featured"};

 private:
  void Start() override {
    btnClose->clicked.Subscribe(this, [this] { PressBackButton(); });
    // The list is filled anew by UpdateUI, so its position has to be set after it, not before.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] {
      UpdateUI();
      scenarioScrollView->SetContentPos();
    });
    // Without the event there is no countdown, but the stages are still looked up. When the time
    // runs out nothing is closed from here.
    if (auto event = ZKUserInfo::GetUserTimeEvent(TimeEventType::EventDungeon, arg->groupSubID))
      ends_.To(event->endTime,
               [this](TimeSpan left) { txtRemainTime->SetText(left.Days(), left.Hours(), left.Minutes()); });
    // The chosen value isn't used, because UpdateUI reads toggleHard itself. That lets the same
    // method serve the results from the server.
    FollowChoice<bool>(this, {{toggleNormal, false}, {toggleHard, true}}, false, [this](bool) { UpdateUI(); });
  }
  // Tickets are resources: the type becomes an ID, the ID gives the amount held, and that becomes
  // text.
  static std::string Held(ItemTicketType ticket) {
    return Extension::ValueToString(ZKUserInfo::GetResourceValue(Extension::ToID(ticket)));
  }
  void UpdateUI() {
    auto ancient = DataManager::GetLastestAncientInfo();
    auto pass = ZKUserInfo::GetAncientSeasonPassEvent();
    if (!ancient) return;
    // Free tickets are shown as held and maximum. The maximum belongs to the pass event, so it is
    // 0 without one.
    freeCount->SetText(Held(ItemTicketType::AncientEventDungeonFree),
                       pass ? ZKUserInfo::GetAncientDungeonFreeMaxCount(pass->eventSubID) : 0);
    ticketCounttxt->SetText(Held(ItemTicketType::AncientEventDungeon));
    titleTxt->SetStringID(ancient->titleStrID);
    descTxt->SetStringID(ancient->descStrID);
    featured->Show(ancient->ancientInteType);
    // The group ID alone isn't enough: both the event and its group have to be of the dungeon
    // type.
    auto events = Tables().EventInfo.All(&EventInfoScript::groupSubID, arg->groupSubID, [](auto& row) {
      return row.eventType == TimeEventType::EventDungeon && row.groupType == TimeEventType::EventDungeon;
    });
    // A stage is listed if it belongs to the current ancient, fits the chosen tab (repeat is 1 for
    // hard, 0 for normal) and its event is one of the group's. No match leaves an empty list.
    scenarioScrollView->SetItemList(Tables().EventDungeonInfo.All([&](auto& stage) {
      return stage.selectedIndex == ancient->index && stage.repeat == (toggleHard->isOn ? 1 : 0) &&
             Has(events, &EventInfoScript::eventSubID, stage.eventSubID);
    }));
  }
  Countdown ends_{this};
};

// What the mileage of his banners brings -----------------------------------------------------------------------

class PopupConfirmAncientMileageReward final : public PopupOf<PBonfirmAncientMileageReward> {
 public:
  Link<Button> cancleBtn{this, "cancleBtn"}, confirmBtn{this, "confirmBtn"};
  Link<ZWTMPro> mileageInfoText{this, "mileageInfoText"}, rewardNameText{this, "rewardNameText"};
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};

 private:
  // Shows the price in mileage and the reward, and leaves the exchange itself to the caller's
  // confirmAction.
  void Start() override {
    cancleBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    confirmBtn->clicked.SubscribeFirst(1, this, [this] {
      // The action is optional and runs before Close, while the popup and its argument are still
      // in use.
      if (arg->confirmAction) arg->confirmAction();
      Close();
    });
    // Both buttons are wired by now, so a popup without info can still be closed.
    if (!arg->info) return;
    mileageInfoText->SetText(arg->info->GachaCeiling);
    rewardNameText->SetPlain(NameOf(arg->info->mileageReward));
    rewardUI->Init(arg->info->mileageReward, arg->info->mileageRewardCount);
  }
};

// An event for the examples. It ends three days from now, so that the countdown has time to show.
Ref<UserTimeEvent> AnyEvent() {
  auto event = New<UserTimeEvent>();
  event->eventType = TimeEventType::AncientEvent;
  event->endTime = Clock::Utc() + TimeSpan::Days(3);
  // The same group as in the example of the dungeon popup below.
  event->eventSubID2 = 2;
  return event;
}
static const RegisteredPopup<PopupAncientMain> season(
    "PopupAncientMain", {.example = Examples::Of<PBAncientMain>([](auto& arg) { arg.ancientEvent = AnyEvent(); })});
static const RegisteredPopup<PopupAncientDungeon> dungeon(
    "PopupAncientDungeon", {.example = Examples::Of<PBAncientDungeon>([](auto& arg) { arg.groupSubID = 2; })});
static const RegisteredPopup<PopupConfirmAncientMileageReward> reward(
    "PopupConfirmAncientMileageReward", {.example = Examples::Of<PBonfirmAncientMileageReward>([](auto& arg) {
                                           arg.info = Tables().GachaInfo.Find(&GachaInfoScript::gachaType, 501);
                                         })});

}  // namespace
