// The summer event: stamps for each day, talks by the sea, a dungeon and a shop.
#include "core/device_manager.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "engine/world/particles.hpp"
#include "model/popups/events.hpp"
#include "state/events/events.hpp"
#include "state/events/time_events.hpp"
#include "state/icons.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/user_info.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Define::EPOPUP_TYPE;
using Defines::TimeEventType;

namespace {

// What is inside looks different each summer.
class SummerEventMainUI final : public Component {
 public:
  // PopupSummerEvent compares this with the formType of the event's row to find the form to show.
  Setting<Defines::SummerEventFormType> formType{this, "formType"};
  Setting<int> view{this, "view", 2}, album{this, "album", 3};  // pictures of ui/scene/eventbackground
  Link<Image> viewImg{this, "viewImg"}, albumImg{this, "albumImg"};
  Link<Image> backImg{this, "backImg"};                      // covers all until it has opened
  Link<Particles> effectOpen{this, "effectOpen"}, effectOther{this, "effectOther"};  // as it opens, and from then on
  Link<Button> btnClose{this, "btnClose"}, btnStamp{this, "btnStamp"}, btnSunbed{this, "btnSunbed"},
      btnDungeon{this, "btnDungeon"}, btnShop{this, "btnShop"};
  Link<Node> stampReddotObj{this, "stampReddotObj"}, sunbedReddotObj{this, "sunbedReddotObj"},
      dungeonReddotObj{this, "dungeonReddotObj"};
  Link<ZWTMPro> nickNameText{this, "nickNameText"};
  Link<Figure> companion{this, "companion"};  // whoever waits at the sunbed
  Link<Node> albumObj{this, "albumObj"};
  Link<Button> btnAlbumOpen{this, "btnAlbumOpen"}, btnAlbumClose{this, "btnAlbumClose"};

  // The form does not close itself. The popup answers this with its PressBackButton, so the close
  // button obeys the same rules as the back key: nothing while it opens, and the album goes first.
  Event<> OnClose;
  // True from the start of Open() to its end. The popup ignores the way back for that long.
  bool isLoading = false;                                    // it opens

  // An event that is not in the table leaves info_ empty. UpdateUI then changes nothing, and the
  // ways on answer with a notice or do nothing.
  void Init(int eventID) {
    info_ = Tables().SummerEventInfo.Find(&SummerEventInfoScript::summerEventID, eventID);
    UpdateUI();
    Run(ShowCompanion(eventID));
  }

 private:
  void Start() override {
    albumObj->SetActive(false);
    Run(Icons::LoadAFKBackgroundImage(viewImg, view));
    Run(Icons::LoadAFKBackgroundImage(albumImg, album));
    btnClose->clicked.SubscribeFirst(0.5, this, [this] { OnClose.Fire(); });
    btnAlbumOpen->clicked.SubscribeFirst(1, this, [this] { albumObj->SetActive(true); });
    btnAlbumClose->clicked.SubscribeFirst(0.5, this, [this] { albumObj->SetActive(false); });
    btnStamp->clicked.SubscribeFirst(0.5, this, [this] { OpenStamps(); });
    btnSunbed->clicked.SubscribeFirst(0.5, this, [this] { OpenSunbed(); });
    btnDungeon->clicked.SubscribeFirst(0.5, this, [this] { OpenDungeon(); });
    btnShop->clicked.SubscribeFirst(0.5, this, [this] { Run(OpenShop()); });
    auto& events = Managers::Server().Events();
    // The events carry different answers, hence a handler that takes any arguments and ignores
    // them. UpdateUI reads the state anew from ZKUserInfo.
    auto refresh = [this](auto&&...) { UpdateUI(); };
    events.OnEndSummerEventDungeonAck.Subscribe(this, refresh);
    events.OnImmediatlyClearSummerEventDungeonAck.Subscribe(this, refresh);
    events.OnRewardSummerEventCummunityAck.Subscribe(this, refresh);
    events.OnAttendanceEventStampAck.Subscribe(this, refresh);
    events.OnBuyEventStampAck.Subscribe(this, refresh);
    events.OnChangeUserEventStampDataNot.Subscribe(this, refresh);
    events.OnChangeSummerEventNot.Subscribe(this, refresh);
    Run(Open());
  }
  // Waits 0.1 seconds, then as long as the opening effect lasts. With a duration of 1.5 the form
  // can be left after about 1.6 seconds. Each step after a wait counts on the one before, and
  // isLoading must fall last, or the popup could be closed halfway.
  Task<> Open() {
    isLoading = true;
    effectOther->node().SetActive(false);
    co_await Seconds(0.1);
    // The fade is not awaited. It runs beside the effect, and the wait below has the same length,
    // so both are over when the cover goes.
    Tweens::Fade(*backImg, 0, effectOpen->duration);
    co_await Seconds(effectOpen->duration);
    // A faded cover is merely transparent and would still lie over the form, so it is switched
    // off.
    for (Node* over : {&backImg->node(), &effectOpen->node()}) over->SetActive(false);
    effectOther->node().SetActive(true);
    isLoading = false;
  }
  Task<> ShowCompanion(int eventID) {
    auto mine = ZKUserInfo::GetSummerEventCommuntyData(eventID);
    // The next day to be talked through, but no later than the last one the player can have
    // reached. A rewardIndex of 2 gives day 3 if the last is 5, and day 2 if the last is 2.
    // Without data of the event it is day 1.
    int day = mine ? std::min(mine->rewardIndex + 1, ZKUserInfo::GetLastCommunityDayIndex(mine->dayIndex, eventID)) : 1;
    // Keeps the day at 1 or above, should the smaller of the two numbers be 0.
    auto lines = DataManager::GetSummerEventDialoguesByDay(eventID, std::max(day, 1));
    // Lines without a unit are passed over; the first one with a unit decides who waits. If no
    // line has one, the figure is left as it is.
    auto spoken = std::ranges::find_if(lines, [](auto& line) { return line->unitID > 0; });
    if (spoken == lines.end()) co_return;
    // The unit's data has to be loaded and set before the idle animation can play on it.
    companion->SetData(co_await Icons::GetUnitDetailData((*spoken)->unitID));
    companion->Play("idle", true);
  }
  void UpdateUI() {
    // A server event can come in while there is no row, and all the marks below are looked up
    // through it.
    if (!info_) return;
    nickNameText->SetText(ZKUserInfo::my.accountInfo->NickName);
    // Each mark goes by a different number of the same row: the dungeon's, the stamp board's and
    // the event's own.
    dungeonReddotObj->SetActive(ZKUserInfo::CheckSummerDungeonReddot(info_->dungeonID));
    stampReddotObj->SetActive(ZKUserInfo::CheckSummerStampReddot(info_->stampID));
    sunbedReddotObj->SetActive(ZKUserInfo::CheckSummerSunbedReddot(info_->summerEventID));
  }

  // Ways on -----------------------------------------------------------------------------------------

  static void NotYet() {
    constexpr int NotOpen = 61860;
    ShowPush(NotOpen);
  }
  // Asks two things in turn: whether the event is open, which fails with a client error, and
  // whether the player has data of it yet, which fails with the milder notice. The event found
  // here is handed on to the stamp board.
  void OpenStamps() {
    auto event = info_ ? ZKUserInfo::GetUserTimeEvent(TimeEventType::SummerEvent, info_->summerEventID) : nullptr;
    if (!ZKUserInfo::CheckOpenUserTimeEvent(event))
      return Managers::Popup().ShowClientError(Errors::E_Client_CheckUserTimeEvent);
    if (!ZKUserInfo::GetSummerEventCommuntyData(info_->summerEventID)) return NotYet();
    auto stamps = New<PBSummerEventStampRally>();
    stamps->stampID = info_->stampID;
    stamps->timeEvent = event;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSummerEventStampRally, stamps);
  }
  void OpenSunbed() {
    if (!info_ || !ZKUserInfo::GetSummerEventCommuntyData(info_->summerEventID)) return NotYet();
    auto sunbed = New<PBSummerEventSunbed>();
    sunbed->summerEventID = info_->summerEventID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSummerEventSunbed, sunbed);
  }
  // Each lookup runs only if the one before found something, so the single test of the record also
  // covers a missing event row and a missing dungeon.
  void OpenDungeon() {
    auto dungeon = info_ ? DataManager::GetSummerDungeonInfo(info_->dungeonID) : nullptr;
    auto record = dungeon ? ZKUserInfo::GetSummerEventDungeonInfo(info_->dungeonID) : nullptr;
    if (!record) return NotYet();
    auto entrance = New<PBSummerEventDungeonEntrance>();
    entrance->dungeonInfoScript = dungeon;
    entrance->partyType = dungeon->partyType;
    // A best of 0 opens with the script of wave 1, a best of 9 with that of wave 9. The entrance
    // takes the dungeon's number from this script, so it must not be looked up with 0.
    entrance->dungeonWaveScript = DataManager::GetSummerEventDungeonListByWave(
        info_->dungeonID, std::max(1, record->weeklyBestClearWave));
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSummerEventDungeonEntrance, entrance);
  }
  Task<> OpenShop() {  // also with the goods as they were, if there are no news of them
    if (!info_) co_return;
    // Held until the coroutine ends, on whichever way out, so input stays blocked while the
    // request is under way.
    InputBlock still;
    // The answer is not looked at, so the shop opens after a failed request too.
    co_await asked_.Send(GetShopInfoReq(Managers::Device().MartketType()));
    // One of these may have opened during the wait. The shop then stays away rather than lie on
    // top of it.
    for (auto open : {EPOPUP_TYPE::PopupSummerShop, EPOPUP_TYPE::PopupSummerEventStampRally,
                      EPOPUP_TYPE::PopupSummerEventSunbed, EPOPUP_TYPE::PopupSummerEventDungeonEntrance})
      if (Managers::Popup().IsPopupActive(open)) co_return;
    auto shop = New<PBSummerShop>();
    shop->summerEventID = info_->summerEventID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSummerShop, shop);
  }

  // The event's row, set by Init. Empty before that, and also if the table does not know the
  // event.
  Ref<SummerEventInfoScript> info_;
  RequestGuard asked_{btnShop};
};

// Holds one form for each look of the event and shows the one that fits the event's row. The form
// does the work; the popup decides when it may be left.
class PopupSummerEvent final : public PopupOf<PBSummerEvent> {
 public:
  Links<SummerEventMainUI> forms{this, "forms"};             // one of them is seen

  // The order matters: while the form opens the press is swallowed, an open album takes it next,
  // and after that the popup itself closes. Without a form the press goes straight to the popup.
  void PressBackButton() override {
    if (ui_ && ui_->isLoading) return;
    if (ui_ && ui_->albumObj->ActiveSelf()) return ui_->albumObj->SetActive(false);
    PopupBase::PressBackButton();
  }

 private:
  void Start() override {
    auto row = arg->timeEvent ? Tables().SummerEventInfo.Find(&SummerEventInfoScript::summerEventID,
                                                              arg->timeEvent->eventSubID)
                              : nullptr;
    // All forms are hidden first, so none that was left visible in the layout shows through. If
    // two had the same formType, the later one would be taken.
    for (auto& form : forms) {
      form->node().SetActive(false);
      if (row && form->formType == row->formType) ui_ = form;
    }
    // No event, no row or no fitting form: there is nothing to show, so the popup closes at once.
    if (!ui_) return Close();
    ui_->node().SetActive(true);
    ui_->OnClose.Subscribe(this, [this] { PressBackButton(); });
    ui_->Init(row->summerEventID);
  }
  Handle<SummerEventMainUI> ui_;
};

const Registered<SummerEventMainUI> form("SummerEventMainUI");
const RegisteredPopup<PopupSummerEvent> popup(
    "PopupSummerEvent", {.example = Examples::Of<PBSummerEvent>([](auto& arg) {
                           // Takes the player's own event if there is one, and otherwise makes one
                           // with sub ID 1 so that the example has a row to look up.
                           arg.timeEvent = ZKUserInfo::GetUserTimeEvent(TimeEventType::SummerEvent);
                           if (arg.timeEvent) return;
                           arg.timeEvent = New<UserTimeEvent>();
                           arg.timeEvent->eventSubID = 1;
                         })});

// The way in, as long as the event runs. It begins with a movie.
Ref<UserTimeEvent> Running() { return ZKUserInfo::GetUserTimeEvent(TimeEventType::SummerEvent); }
// Nothing is awaited here; co_return is what makes this a coroutine. The button is drawn again
// right after the popup has been asked for.
Task<> Enter(MenuButton& button) {
  ZKUserInfo::ShowEventPopup(Running());
  button.UpdateUI();
  co_return;
}
// Shown and marked are worked out from the running event on each call. The mark tests Running()
// first because it reads the event's sub ID, which a missing event does not have.
const MenuRow entrance("summerEventJoinBtn",
                       {.menu = Menu::Offers,
                        .place = 65,
                        .text = 942432,
                        .icon = "☀",
                        .press = Enter,
                        .shown = [] { return ZKUserInfo::CheckOpenUserTimeEvent(Running()); },
                        .marked = [] { return Running() && ZKUserInfo::CheckSummerReddot(Running()->eventSubID); },
                        .changes = On<&GameServerEvents::OnChangeSummerEventNot>});

}  // namespace
