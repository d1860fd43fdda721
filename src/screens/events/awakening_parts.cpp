// The parts in which a companion or a weapon is awakened, the missions of each, and the ways in.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/times.hpp"
#include "state/events/awakening.hpp"
#include "state/events/events.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/events/event_missions.hpp"
#include "ui/items/featured_item.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"

using Define::EPOPUP_TYPE;
using Defines::TimeEventType;

// Shows the parts of an awakening, opens and clears them through the server, lists the missions of
// a part, and adds an entrance for each of the two events to the menu. The main popup fills its
// list with AwakenPart values, and a row opens the mission popup with two callbacks. That popup
// sends no clear request itself: it notes the wish, closes, and the row then plays the effect and
// asks the server. What a row shows is worked out afresh from the mission manager and the player's
// items. The popups are templates over their argument, and small overloads tell the companion
// event from the weapon event.
constexpr int ClearPartBefore = 57957, EventOver = 45809;

namespace {

// The popups of the two events differ in what they are opened with.
Awakening EventOf(const PBEventAwakenMain&) { return Awakening::Unit; }
// The overload is picked by the type of the argument alone, so a new popup argument needs its own
// line here before the templates below accept it.
Awakening EventOf(const PBEventAwakenMission&) { return Awakening::Unit; }
Awakening EventOf(const PBEventAwakenIgnitionMain&) { return Awakening::Weapon; }
Awakening EventOf(const PBEventAwakenIgnitionMission&) { return Awakening::Weapon; }
// Decided when compiling: an argument with a unitID gives that, any other must have an itemType.
// The result is what GetAwakenParts expects as the chosen one.
template <class Arg>
std::int64_t ChosenOf(const Arg& arg) {
  if constexpr (requires { arg.unitID; }) return arg.unitID;
  else return arg.itemType;
}
// Differs from ChosenOf for companions alone: a unit id has to be turned into an item number
// before FeaturedItem can show it, while a weapon is already known by one.
template <class Arg>
std::int64_t ItemOf(const Arg& arg) {                        // as it is featured
  if constexpr (requires { arg.unitID; }) return ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, arg.unitID);
  else return arg.itemType;
}

// The two events have separate requests for opening a part. Any answer but S_OK, a refusal
// included, counts as false.
Task<bool> Open(AwakenPart part) {
  auto& server = Managers::Server();
  if (part.event == Awakening::Unit)
    co_return co_await server.Send(OpenAwakenEventPartMissionReq(part.missionID)) == Errors::S_OK;
  co_return co_await server.Send(OpenIgnitionAwakenEventPartMissionReq(part.missionID)) == Errors::S_OK;
}
// Clearing goes through the ordinary mission request, so it needs no split by event.
Task<bool> Clear(AwakenPart part) {
  co_return co_await Managers::Server().Send(ClearMissionReq(part.missionID)) == Errors::S_OK;
}

// A part --------------------------------------------------------------------------------------------------

class EventAwakenMainScrollViewItem final : public BaseScrollViewItem<AwakenPart> {
 public:
  Link<ZWTMPro> partText{this, "partText"}, requireText{this, "requireText"};
  Link<Node> requireObj{this, "requireObj"};
  Link<ResourceIconUI> requireItemIcon{this, "requireItemIcon"};
  // A part as it is at first, opened, and cleared
  Link<Node> partObj{this, "partObj"}, brokenEffectObj1{this, "brokenEffectObj1"},
      brokenEffectObj2{this, "brokenEffectObj2"};
  Link<Button> lockBtn{this, "lockBtn"}, openBtn{this, "openBtn"}, entryBtn{this, "entryBtn"};
  // Seconds that the effects play before the server is asked; 1 unless set otherwise.
  Setting<float> openAniTime{this, "openAniTime", 1}, clearAniTime{this, "clearAniTime", 1};

  // part_ has to be stored before UpdateUI, which reads nothing else to know its part.
  void Init(const AwakenPart& part, int) override {
    part_ = part;
    partText->SetStringID(part.nameID);
    requireObj->SetActive(part.requireItemCount > 0);
    requireItemIcon->Init(part.requireItemType);
    UpdateUI();
  }
  // Draws the row from the current state without changing it, so it can be called at any time
  // except while an effect plays, which it would switch off.
  void UpdateUI() {
    auto& missions = Managers::Mission();
    auto held = ZKUserInfo::GetItemTotalCount(part_.requireItemType);
    // The amount held is capped at the need: with 15 held and 10 needed it shows 10 and 10.
    requireText->SetText(std::min(held, part_.requireItemCount), part_.requireItemCount);
    // `live` means that the part's mission has been begun, `open` that it may be begun now. A part
    // that needs 0 items passes the first half of `open` at once, so IsReached decides.
    bool cleared = missions.IsClearMission(part_.missionID), live = bool(missions.GetMission(part_.missionID)),
         open = held >= part_.requireItemCount && part_.IsReached();
    partObj->SetActive(!cleared);
    brokenEffectObj1->SetActive(!cleared && live);
    brokenEffectObj2->SetActive(cleared);
    // Holding 3 of 10 shows the lock. With 10 held and the part reached, openBtn takes its place.
    // Once the mission is live entryBtn is shown, even if the held amount has dropped to 0.
    lockBtn->node().SetActive(!open && !live && !cleared);   // what was opened stays so without the item
    openBtn->node().SetActive(open && !cleared && !live);
    entryBtn->node().SetActive(live);
  }

 private:
  void Start() override {
    lockBtn->clicked.SubscribeFirst(1, this, [] { ShowPush(ClearPartBefore, PushState::DOWN); });
    // When the server agrees, the missions are shown at once. Otherwise UpdateUI takes the effect
    // away again, since the part is still not live.
    openBtn->clicked.SubscribeFirst(2, this, [this] {
      Begin(brokenEffectObj1, openAniTime, Open, [this](bool opened) { opened ? ShowMissions() : UpdateUI(); });
    });
    entryBtn->clicked.SubscribeFirst(2, this, [this] { ShowMissions(); });
    // A change that arrives while the effect plays is passed over, because UpdateUI would hide the
    // effect. Begin's own callback catches up afterwards.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { if (!busy_) UpdateUI(); });
  }

  // The stone breaks, then the server is asked, even if the player has left meanwhile.
  void Begin(const Link<Node>& effect, float seconds, Task<bool> (*ask)(AwakenPart), std::function<void(bool)> then) {
    // Tests and sets the flag in one go, so a second start during the effect or the request does
    // nothing.
    if (std::exchange(busy_, true)) return;
    effect->SetActive(true);
    Tween::PunchScale(*effect, {0.6f, 0.6f, 0}, seconds, 4);
    // The coroutine captures nothing and gets all it needs as parameters. Parameters are copied
    // into its frame, whereas captures would die with the temporary lambda at the first wait.
    engine::Start(
        [](Handle<EventAwakenMainScrollViewItem> item, AwakenPart part, float seconds, auto ask, auto then) -> Task<> {
          co_await Seconds(seconds);
          // The request is made before the row is looked at, and it uses the copied part, so it
          // doesn't depend on the row still being there.
          bool done = co_await ask(part);
          // `then` holds a bare pointer to the row, so it must not run once the row is gone.
          if (!item) co_return;
          // Released before `then`, so that whatever it starts finds the row free.
          item->busy_ = false;
          then(done);
        }(this, part_, seconds, ask, std::move(then)));
  }
  // Hides the stone at once and lets the second effect play. UpdateUI runs whatever the answer
  // was: if the mission still doesn't count as cleared, the stone comes back.
  void ClearPart() {
    partObj->SetActive(false);
    Begin(brokenEffectObj2, clearAniTime, Clear, [this](bool) { UpdateUI(); });
  }

  // The two events have their own popup and argument type; what they have in common is filled in
  // by Show.
  void ShowMissions() {
    if (part_.event == Awakening::Unit) {
      auto missions = New<PBEventAwakenMission>();
      missions->unitID = int(part_.chosen);
      Show(EPOPUP_TYPE::PopupEventAwakenMission, missions);
    } else {
      auto missions = New<PBEventAwakenIgnitionMission>();
      missions->itemType = part_.chosen;
      Show(EPOPUP_TYPE::PopupEventAwakenIgnitionMission, missions);
    }
  }
  template <class Arg>
  void Show(EPOPUP_TYPE popup, const Ref<Arg>& missions) {
    // The mission popup may outlive this row, so the callbacks hold a handle and check it instead
    // of keeping `this`.
    Handle<EventAwakenMainScrollViewItem> item = this;
    missions->partID = part_.number;
    missions->subjectClose = [item] { if (item) item->UpdateUI(); };
    missions->subjectClearPart = [item] { if (item) item->ClearPart(); };
    Managers::Popup().ShowPopupBox(popup, missions);
  }

  AwakenPart part_;
  bool busy_ = false;
};
class EventAwakenMainScrollView final : public BaseScrollView<EventAwakenMainScrollViewItem, AwakenPart> {};

template <class Arg>
class PopupAwakenMain final : public PopupOf<Arg> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<FeaturedItem> featured{this, "featured"};
  Link<EventAwakenMainScrollView> scrollView{this, "scrollView"};
  Link<Node> completeObj{this, "completeObj"};

  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (this->arg->subjectClose) this->arg->subjectClose();
  }

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { this->PressBackButton(); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
    featured->Show(ItemOf(*this->arg));
    // The parts are read once. Their progress isn't kept here but asked of the mission manager
    // whenever it is drawn.
    parts_ = ZKUserInfo::GetAwakenParts(EventOf(*this->arg), ChosenOf(*this->arg));
    scrollView->SetItemList(parts_);
    UpdateUI();
    this->Run(EndWithEvent());
  }
  // The choice stands as long as the event runs: in the next one these parts can't be opened.
  Task<> EndWithEvent() {
    bool ofUnit = EventOf(*this->arg) == Awakening::Unit;
    // The time event is looked up by the kind of choice. If the player has none, no watch is kept
    // and the popup simply stays.
    auto event = ZKUserInfo::GetUserTimeEvent(ofUnit ? TimeEventType::AwakenEvent : TimeEventType::IgnitionAwakenEvent);
    if (!event) co_return;
    while (!Extension::IsTimeOver(event->endTime)) co_await Seconds(1);
    // Reached once the end time has passed, which is checked once a second, so the popup ends up
    // to about a second late.
    co_await Managers::Get<PopupStack>().End(this, EventOver);
  }
  // Shows the completion mark when the missions of all the parts are cleared; called again on each
  // change of the player's data, as that may follow a clearing.
  void UpdateUI() {
    completeObj->SetActive(
        std::ranges::all_of(parts_, [](auto& part) { return Managers::Mission().IsClearMission(part.missionID); }));
  }
  std::vector<AwakenPart> parts_;
};

// Its missions --------------------------------------------------------------------------------------------

class EventAwakenMissionScrollViewItem final : public EventMissionScrollViewItem {
  // The base draws the row first, and this then overwrites its count and gauge for missions of the
  // type Achieve. The order matters, as the base would otherwise put its own numbers back.
  void UpdateUI() override {
    EventMissionScrollViewItem::UpdateUI();
    if (!Info || Info->achieveType != Defines::MissionAchieveType::Achieve) return;
    // The goal is always 1 here: a mission that counts to 50000 stands at 0 of 1 until it is
    // complete, then at 1 of 1.
    Progress done{ProgressInList(Info->missionID).IsComplete(), 1};  // it is done or not, whatever it counts
    progressClearCount->SetPlain(done.Text());
    gaugeRect->fillAmount = done.Share();
  }
};
class EventAwakenMissionScrollView final
    : public BaseScrollView<EventAwakenMissionScrollViewItem, Ref<MissionInfoScript>> {};

template <class Arg>
class PopupAwakenMission final : public PopupOf<Arg> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, partClearBtn{this, "partClearBtn"};
  Link<Node> onGoingObj{this, "onGoingObj"};
  Link<ZWTMPro> partString{this, "partString"};
  Link<FeaturedItem> featured{this, "featured"};
  Link<EventAwakenMissionScrollView> scrollView{this, "scrollView"};

  // subjectClose has to run before subjectClearPart. The first redraws the row, which would show
  // the stone again and switch off the effect that the second has just started.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (this->arg->subjectClose) this->arg->subjectClose();
    if (isClearPart_ && this->arg->subjectClearPart) this->arg->subjectClearPart();
  }

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { this->PressBackButton(); });
    // Only notes the wish and closes; OnClosePopup passes it on, so the effect is seen on the row
    // behind.
    partClearBtn->clicked.SubscribeFirst(2, this, [this] {
      isClearPart_ = true;
      this->Close();
    });
    // The id is ignored, since any cleared mission may complete the part or change the order of
    // the list.
    Managers::Server().Events().OnClearMissionAck.Subscribe(this, [this](int) { UpdateUI(); });
    featured->Show(ItemOf(*this->arg));
    // The part is found by its number, not by its place in the list. If none matches, part_ stays
    // as it was made by default.
    for (auto& part : ZKUserInfo::GetAwakenParts(EventOf(*this->arg), ChosenOf(*this->arg)))
      if (part.number == this->arg->partID) part_ = part;
    partString->SetStringID(part_.nameID);
    UpdateUI();
  }
  // Without a begun mission both the ongoing mark and the button are hidden and the list isn't
  // filled. With one, the mark shows until it can be cleared, then the button takes over until it
  // is.
  void UpdateUI() {
    auto& missions = Managers::Mission();
    auto own = missions.GetMission(part_.missionID);
    bool complete = own && missions.ConfirmClearMission(*own);
    onGoingObj->SetActive(own && !complete);
    partClearBtn->node().SetActive(complete && !missions.IsClearMission(part_.missionID));
    if (own) scrollView->SetItemList(EventMissions::OpenFirst(part_.Missions()));
  }
  AwakenPart part_;
  bool isClearPart_ = false;
};

const Registered<EventAwakenMainScrollViewItem> part("EventAwakenMainScrollViewItem");
const Registered<EventAwakenMainScrollView> parts("EventAwakenMainScrollView");
const Registered<EventAwakenMissionScrollViewItem> mission("EventAwakenMissionScrollViewItem");
const Registered<EventAwakenMissionScrollView> missions("EventAwakenMissionScrollView");

// Fills an example argument of either event, choosing the field the same way as ChosenOf does.
constexpr auto parted = [](auto& arg) {
  if constexpr (requires { arg.unitID; }) arg.unitID = 102;
  else arg.itemType = 3'009'003;
};
// parted has to run first, because the parts are looked up by the chosen one it sets.
constexpr auto opened = [](auto& arg) {                      // its missions run
  parted(arg);
  arg.partID = 1;
  auto part = ZKUserInfo::GetAwakenParts(EventOf(arg), ChosenOf(arg))[0];
  // Adds bare mission data, which is enough for GetMission to find the mission, so the example
  // popup shows its list.
  auto begin = [](int missionID) {
    auto mission = New<MissionData>();
    mission->missionID = missionID;
    Managers::Mission().AddMissionData(mission);
  };
  begin(part.missionID);
  for (auto& row : part.Missions()) begin(row->missionID);
};
const RegisteredPopup<PopupAwakenMain<PBEventAwakenMain>> unit(
    "PopupEventAwakenMain", {.example = Examples::Of<PBEventAwakenMain>(parted)});
const RegisteredPopup<PopupAwakenMain<PBEventAwakenIgnitionMain>> weapon(
    "PopupEventAwakenIgnitionMain", {.example = Examples::Of<PBEventAwakenIgnitionMain>(parted)});
const RegisteredPopup<PopupAwakenMission<PBEventAwakenMission>> ofUnit(
    "PopupEventAwakenMission", {.example = Examples::Of<PBEventAwakenMission>(opened)});
const RegisteredPopup<PopupAwakenMission<PBEventAwakenIgnitionMission>> ofWeapon(
    "PopupEventAwakenIgnitionMission", {.example = Examples::Of<PBEventAwakenIgnitionMission>(opened)});

// The ways in ---------------------------------------------------------------------------------------------

template <TimeEventType type>
Task<> Enter(MenuButton& button) {
  // The event is looked up again on the press, as it may have ended since the button was drawn. In
  // that case the player is told, and the button is redrawn afterwards.
  if (auto event = ZKUserInfo::GetUserTimeEvent(type)) co_return ZKUserInfo::ShowEventPopup(event);
  auto over = New<PBConfirm>();
  over->strDescID = EventOver;
  co_await Confirm(over);
  button.UpdateUI();
}
// The event type is a template parameter, so the lambdas capture nothing and look the event up
// each time they are called.
template <TimeEventType type>
MenuSpec EntranceOf(int place, int text, const char* icon) {
  return {.menu = Menu::Offers, .place = place, .text = text, .icon = icon, .pause = 0.5, .press = Enter<type>,
          .shown = [] { return ZKUserInfo::CheckOpenUserTimeEvent(ZKUserInfo::GetUserTimeEvent(type)); },
          .marked = [] {
            // Without an event there is no mark, and the red dot isn't asked for.
            auto event = ZKUserInfo::GetUserTimeEvent(type);
            return event && ZKUserInfo::CheckAwakenEventRedDot(*event);
          }};
}
// The two rows differ in type, place, text and icon; how they behave comes from EntranceOf.
const MenuRow unitEvent("EventAwakenJoinBtn", EntranceOf<TimeEventType::AwakenEvent>(62, 939010, "✷"));
const MenuRow weaponEvent("EventAwakenIgnitionJoinBtn",
                          EntranceOf<TimeEventType::IgnitionAwakenEvent>(63, 939011, "⚔"));

}  // namespace
