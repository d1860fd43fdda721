// The room that the player is in, over the training field: who is there and ready, and what their raid has brought.
#include "battle/scene.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "screens/raids/raid_parts.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/icons.hpp"
#include "state/social/friends.hpp"
#include "tables/constants.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/reward_list.hpp"

using Define::EPOPUP_TYPE;
using namespace Defines;
using State = BossRaidInfo::UI_STATE;
using User = Ref<MultiRaidUserClientData>;

namespace {

// An empty reference is nobody, so this answers false for a free seat and needs no null test
// before it.
bool IsMaster(const User& user) { return user && user->roomUserType == MultiRoomUserType::Master; }
// Needs a current room, since it reads the room's users without a test. The host's own state is
// left out, so a host who sits alone counts as ready: with no other user in the list, none is
// found waiting.
bool AllReady() {
  return std::ranges::none_of(Raids::Info().CurrentRoomInfo->users, [](auto& user) {
    return !IsMaster(user) && user->roomUserState == MultiRoomUserState::Wait;
  });
}

// What the host wishes that a member would bring in place of one of his units
class EmoticonUI final : public Component {
 public:
  Link<Image> emoticonOrigin{this, "emoticonOrigin"};
  Event<int> chosen;

  // Opening starts from a width of 0 only if the strip was hidden; a strip that is still rolling
  // up grows again from the width it has. Closing keeps the node active until the tween ends, or
  // the movement would not be seen. Closing a hidden strip does nothing, which lets AskFor(0, -1)
  // be called freely.
  void Unroll(bool open) {
    constexpr float Seconds = 0.3f;
    bool shown = node().ActiveSelf();
    if (!shown && !open) return;
    if (!shown) node().scale = {0, 1, 1};
    node().SetActive(true);
    Tween::ScaleX(node(), open, Seconds).OnComplete([this, open] { node().SetActive(open); });
  }

 private:
  // Makes one picture for each kind from the template. The kind, 0 to 5, is at once the number of
  // the icon and the value that chosen fires, so the panel can send it on as it is.
  void Start() override {
    constexpr int Kinds = 6;
    emoticons_.Clear();
    for (int kind = 0; kind < Kinds; ++kind) {
      auto& image = emoticons_.Add();
      Run(Icons::Show(&image, Icons::GetBossRaidUnitChangeEmoticon(kind)));
      image.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, kind] { chosen.Fire(kind); });
    }
  }
  Copies<Image> emoticons_{emoticonOrigin};
};

// One seat of the room. Init draws it anew from the room's state; presses on its change buttons
// are only fired as events of the raid, and the panel answers them, because the picker and the
// emoticon strip are shared by all seats.
class BossRaidPlayerPartyItem final : public Component {
 public:
  Setting<int> partyIndex{this, "partyIndex"};               // its seat
  Link<RaidMemberUI> member{this, "member"};
  Link<Button> change1Btn{this, "change1Btn"}, change2Btn{this, "change2Btn"};
  // Mark the units that the host wants to be changed.
  Link<Node> selectUnit1Obj{this, "selectUnit1Obj"}, selectUnit2Obj{this, "selectUnit2Obj"};
  Link<Button> emptySlotBtn{this, "emptySlotBtn"}, friendRegisterBtn{this, "friendRegisterBtn"},
      userKickBtn{this, "userKickBtn"};
  Link<Node> readyObj{this, "readyObj"}, notReadyObj{this, "notReadyObj"};
  Link<Image> changeUnit1EmoticonImage{this, "changeUnit1EmoticonImage"},
      changeUnit2EmoticonImage{this, "changeUnit2EmoticonImage"};

  void Init() {
    // The former player is kept for the comparison below, as user_ is already the new one when
    // IsOf is asked. If the same account is still here, for example after a change of its ready
    // state, a wish that is being shown stays.
    auto before = std::exchange(user_, Raids::Info().GetPlayerInfoByIndex(partyIndex));
    if (!before || !IsOf(before->accountID))                 // what the host wished was for him who sat here
      for (auto* image : {&changeUnit1EmoticonImage, &changeUnit2EmoticonImage}) (*image)->node().SetActive(false);
    auto me = Raids::Info().GetMyInfo();
    // Compares references, not account numbers: this works as long as GetMyInfo and
    // GetPlayerInfoByIndex hand out the same object for the player.
    bool own = user_ && user_ == me, other = user_ && !own;
    member->node().SetActive(bool(user_));
    if (user_) member->Show(*user_);
    // Only the host can invite somebody to a free seat.
    emptySlotBtn->node().SetActive(!user_ && IsMaster(me));
    // A player changes his own units; the host asks others to change theirs.
    for (auto* change : {&change1Btn, &change2Btn}) (*change)->node().SetActive(own || (other && IsMaster(me)));
    friendRegisterBtn->node().SetActive(other && !ZKUserInfo::IsFriend(user_->accountID));
    userKickBtn->node().SetActive(other && IsMaster(me));
    // The host shows neither mark, since AllReady doesn't wait for him either.
    readyObj->SetActive(user_ && !IsMaster(user_) && user_->roomUserState == MultiRoomUserState::Ready);
    notReadyObj->SetActive(user_ && !IsMaster(user_) && user_->roomUserState == MultiRoomUserState::Wait);
  }
  bool IsOf(std::int64_t account) const { return user_ && user_->accountID == account; }
  void Select(int unit) {                                    // -1: none
    selectUnit1Obj->SetActive(unit == 0);
    selectUnit2Obj->SetActive(unit == 1);
  }
  // Shows the wish for three seconds and fades it over three more, so it is gone after about six.
  // A running fade is killed first; otherwise its end would hide the new wish too early.
  Task<> SetUnitChangeEmoticon(int unit, int emoticon) {
    auto& image = unit == 0 ? changeUnit1EmoticonImage : changeUnit2EmoticonImage;
    Tween::Kill(image->node());
    co_await Icons::Show(image, Icons::GetBossRaidUnitChangeEmoticon(emoticon));
    image->node().SetActive(true);
    // An earlier fade may have left the picture transparent, so its alpha is set back to 1 while
    // its colour is kept.
    auto shown = image->color.value;
    image->color = Color{shown.r, shown.g, shown.b, 1};
    // The reference names a Link that is a member of the seat, not a local of this coroutine, so
    // the callback can still use it after the coroutine has returned.
    Sequence(image->node()).Interval(3).Append(Tweens::Fade(*image, 0, 3)).Play().OnComplete([&image] {
      image->node().SetActive(false);                        // it leaves no gap between the buttons
    });
  }

 private:
  void Start() override {
    change1Btn->clicked.Subscribe(this, [this] { Change(0); });
    change2Btn->clicked.Subscribe(this, [this] { Change(1); });
    emptySlotBtn->clicked.Subscribe(this, [] {
      auto whom = New<PBInviteUserdArg>();
      whom->type = PartyType::MultiRaid;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupInviteUser, whom);
    });
    // Reads user_ without a test: Init shows this button and the one for kicking only while
    // another player sits here.
    friendRegisterBtn->clicked.Subscribe(this, [this] { asked_.Send(SendFriendReq(user_->accountID)); });
    userKickBtn->clicked.Subscribe(this, [this] { asked_.Send(KickMultiRaidReq(user_->accountID)); });
    // A new friend no longer needs the friend button, so an occupied seat draws itself again.
    Managers::Server().Events().OnSendFriendAck.Subscribe(this, [this](auto&) { if (user_) Init(); });
  }
  // The same two buttons serve two purposes. In another's seat only the host sees them, and the
  // press becomes a request for that account; in the player's own seat it opens the choice of a
  // unit, unless he has declared himself ready. Init hides both on an empty seat, so user_ is set
  // here.
  void Change(int slot) {
    if (!IsOf(ZKUserInfo::GetAccountID())) return Raids::Info().OnUnitChangeRequest.Fire(user_->accountID, slot);
    if (user_->roomUserState == MultiRoomUserState::Ready)
      return Managers::Popup().ShowClientError(Errors::E_Client_Error_MultiRaidReadyStateDoNotChangeUnit);
    Raids::Info().OnBossRaidChangeParty.Fire(slot);
  }
  User user_;
  RequestGuard asked_{friendRegisterBtn, userKickBtn};
};

class BossRaidResultUI final : public Component {
 public:
  Link<Node> successObj{this, "successObj"}, failObj{this, "failObj"};
  Link<RaidMemberUI> user1{this, "user1"}, user2{this, "user2"}, user3{this, "user3"};
  Link<ResourceRewardScrollView> baseRewardScrollView{this, "baseRewardScrollView"};
  Link<Button> confirmBtn{this, "confirmBtn"};

  // Any state other than Clear and Fail shows neither heading. The players come from the current
  // room and the rewards from the raid's info; the result itself gives only the state.
  void Show(const MultiRaidResultData& result) {
    node().SetActive(true);
    successObj->SetActive(result.playResultState == MultiRaidPlayState::Clear);
    failObj->SetActive(result.playResultState == MultiRaidPlayState::Fail);
    ShowRaidMembers(*Raids::Info().CurrentRoomInfo, {&user1, &user2, &user3});
    baseRewardScrollView->SetItemList(Raids::Info().RewardItemList);
  }

 private:
  void Start() override { confirmBtn->clicked.Subscribe(this, [this] { node().SetActive(false); }); }
};

// The panel ties the parts together: events of the raid redraw it through Follow, events from the
// seats open the picker or the emoticon strip, and its own buttons send requests. What those
// requests change is drawn when the raid's next event arrives, not at the press.
class BossRaidInGameUI final : public Component {
 public:
  Link<Node> partyObj{this, "partyObj"}, openRoomImage{this, "openRoomImage"}, secretRoomImage{this, "secretRoomImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, difficultyText{this, "difficultyText"};
  Link<Image> difficultyImage{this, "difficultyImage"};
  Link<BossRaidPlayerPartyItem> seat1{this, "seat1"}, seat2{this, "seat2"}, seat3{this, "seat3"};
  Link<Button> exitRoomBtn{this, "exitRoomBtn"}, dungeonInfoBtn{this, "dungeonInfoBtn"},
      roomInfoChangeBtn{this, "roomInfoChangeBtn"};
  Link<Button> readyBtn{this, "readyBtn"}, startBtn{this, "startBtn"};
  Link<RaidUnitPicker> unitScrollView{this, "unitScrollView"};
  Link<BossRaidResultUI> result{this, "result"};
  Link<EmoticonUI> emoticonUI{this, "emoticonUI"};

 private:
  void Start() override {
    // Hidden before anything is subscribed; Follow at the end of Start may already show the party
    // again.
    for (Node* later : {partyObj.get(), &unitScrollView->node(), &result->node(), &emoticonUI->node()})
      later->SetActive(false);
    auto& raid = Raids::Info();
    raid.OnBossRaidEvent.Subscribe(this, [this](State state) { Follow(state); });
    raid.OnBossRaidChangeParty.Subscribe(this, [this](int slot) { unitScrollView->Pick(slot); });
    // Each change of somebody's ready state begins a new wait and makes the older ones void,
    // because they compare their turn with wait_.
    Managers::Server().Events().OnChangeReadyStateMultiRaidRoomNot.Subscribe(
        this, [this](auto&&...) { Run(WaitForStart(++wait_)); });
    raid.OnUnitChangeRequest.Subscribe(this, [this](std::int64_t whom, int unit) { AskFor(whom, unit); });
    // Sent before AskFor, which clears the member and unit that the request needs.
    emoticonUI->chosen.Subscribe(this, [this](int emoticon) {
      Managers::Server().Send(SendPartyEmoticonReq(askedWhom_, askedUnit_, emoticon));
      AskFor(0, -1);
    });
    // The answer names the member by account, so it finds his seat wherever he sits; if he has
    // left, no seat matches and nothing is shown.
    Managers::Server().Events().OnSendPartyEmoticonAck.Subscribe(
        this, [this](std::int64_t whom, int unit, int emoticon) {
          for (auto* seat : {&seat1, &seat2, &seat3})
            if ((*seat)->IsOf(whom)) Run((*seat)->SetUnitChangeEmoticon(unit, emoticon));
        });
    exitRoomBtn->clicked.Subscribe(this, [this] { asked_.Send(LeaveMultiRaidRoomReq()); });
    roomInfoChangeBtn->clicked.Subscribe(this, [] { OpenForRoom(EPOPUP_TYPE::PopupBossRaidCreateRoom); });
    dungeonInfoBtn->clicked.Subscribe(this, [] { OpenForRoom(EPOPUP_TYPE::PopupBossRaidLobby); });
    // One button for both directions: it asks for the opposite of the state that the room holds
    // for the player now.
    readyBtn->clicked.SubscribeFirst(1, this, [this] {
      bool ready = Raids::Info().GetMyInfo()->roomUserState == MultiRoomUserState::Ready;
      asked_.Send(ChangeReadyStateMultiRaidRoomReq(ready ? MultiRoomUserState::Wait : MultiRoomUserState::Ready));
    });
    // Asked again at the press, since the button's interactable state dates from the last
    // ShowRoom.
    startBtn->clicked.Subscribe(this, [this] {
      constexpr int SomebodyIsNotReady = 19741;
      if (AllReady()) asked_.Send(StartMultiRaidReq());
      else ShowPush(SomebodyIsNotReady, 2.5f);
    });
    BackKey::Subscribe(this, [this] { return PressBack(); });
    // If the player was in a room before this panel started, the event for it has passed already.
    // ENABLE draws the room without closing popups.
    if (raid.CurrentRoomInfo) Follow(State::ENABLE);
  }
  // Closes what lies in front, and at last leaves the room; the menu below it would ask whether to leave the game.
  bool PressBack() {
    auto& popups = Managers::Get<PopupStack>();
    if (popups.HoldsPlayer() || popups.IsWaitPopup() || popups.systemMenuVisible ||
        CurrentScene<IDungeonState>()->ChatVisibleObservable() || !CurrentScene<IGameData>()->OnLoadingComplete.Last())
      return false;                          // these lie over it
    // One press closes one layer, from front to back: result, picker, question to a member, and
    // then the room. The result comes before the test of partyObj because it can still be open
    // when the party is hidden. False leaves the press to others.
    if (result->node().ActiveSelf()) result->node().SetActive(false);
    else if (!partyObj->ActiveSelf()) return false;
    else if (unitScrollView->node().ActiveSelf()) unitScrollView->node().SetActive(false);
    else if (askedWhom_) AskFor(0, -1);
    else asked_.Send(LeaveMultiRaidRoomReq());
    return true;
  }
  // Call it only while there is a room. The boss may be unknown, so ShowRoom tests the answer.
  static Ref<MultiBossInfoScript> BossOfRoom() {
    auto& room = *Raids::Info().CurrentRoomInfo;
    return DataManager::GetMultiBossRaidInfo(room.contentsID, room.contentsLevel);
  }
  static void OpenForRoom(EPOPUP_TYPE popup) {
    auto arg = New<PBBossRaidInfo>();
    arg->info = BossOfRoom();
    Managers::Popup().ShowPopupBox(popup, arg);
  }

  // Runs on each event of the raid. Creating, joining or changing a room closes the popups, which
  // would otherwise cover the party; other states leave them open. Without a room the picker is
  // closed too, as there is no party left to change.
  void Follow(State state) {
    auto& raid = Raids::Info();
    partyObj->SetActive(bool(raid.CurrentRoomInfo));
    if (state == State::CREATE || state == State::JOIN || state == State::CHANGE)
      Managers::Get<PopupStack>().CloseAllPopupBox();
    if (raid.CurrentRoomInfo) ShowRoom();
    else unitScrollView->node().SetActive(false);
    // Takes the result out of the raid's info, so that the next event doesn't open it again after
    // the player has closed it.
    if (auto end = std::exchange(raid.ResultData, nullptr)) result->Show(*end);
  }
  void ShowRoom() {
    auto& room = *Raids::Info().CurrentRoomInfo;
    if (auto boss = BossOfRoom()) titleText->SetStringID(boss->titleID);
    difficultyText->SetPlain(Raids::DifficultyName(room.contentsLevel));
    difficultyImage->color = Raids::DifficultyColor(room.contentsLevel);
    openRoomImage->SetActive(!room.secretRoom);
    secretRoomImage->SetActive(room.secretRoom);
    auto me = Raids::Info().GetMyInfo();
    // The buttons depend on the player's own role, so without his entry they and the seats stay as
    // they were.
    if (!me) return;
    bool master = IsMaster(me);
    startBtn->node().SetActive(master);
    // Set for everybody, though only the host sees the button.
    startBtn->interactable = AllReady();
    roomInfoChangeBtn->node().SetActive(master);
    readyBtn->node().SetActive(!master);
    for (auto* seat : {&seat1, &seat2, &seat3}) (*seat)->Init();
    // Drops an open question when the player is no longer host or the asked member has left. It
    // comes after the seats' Init, because AskFor marks them by who sits there now. With nobody
    // asked it merely clears the marks.
    if (!master || !Has(room.users, &MultiRaidUserClientData::accountID, askedWhom_)) AskFor(0, -1);
  }
  // Another unit of that member; 0: nobody is asked
  void AskFor(std::int64_t whom, int unit) {
    // The member and unit are kept here until an emoticon is chosen. In the seats, -1 removes the
    // mark, so at most the asked member's seat stays marked.
    askedWhom_ = whom;
    askedUnit_ = unit;
    emoticonUI->Unroll(whom != 0);
    for (auto* seat : {&seat1, &seat2, &seat3}) (*seat)->Select((*seat)->IsOf(whom) ? unit : -1);
  }

  // A full room that is ready won't wait for ever for its host.
  Task<> WaitForStart(int turn) {
    constexpr int StartNow = 19729;
    // Used before and after the pause. The room is tested first, since AllReady reads it without a
    // test.
    auto waits = [] {
      auto room = Raids::Info().CurrentRoomInfo;
      return room && room->roomState == MultiRoomState::Wait &&
             std::int64_t(room->users.size()) == DataManager::GetConstValue(ConstDefType::MultiRaidPartyMax) &&
             AllReady();
    };
    if (!waits()) co_return;
    // Room and host are remembered now, as both can be others after the pause.
    auto room = Raids::Info().CurrentRoomInfo->roomUID;
    auto host = Raids::Info().GetMasterInfo()->accountID;
    if (IsMaster(Raids::Info().GetMyInfo())) ShowPush(StartNow, 3);
    co_await Seconds(11);
    // Sends only if nothing has changed meanwhile. If turn 4 is waiting and somebody changes his
    // state, wait_ becomes 5 and turn 4 ends silently, even if everybody is ready again. The
    // room's number guards against having moved to another full room. There is no test for the
    // host here: the games of the other members send this too, and name him in it.
    if (turn == wait_ && waits() && Raids::Info().CurrentRoomInfo->roomUID == room)
      Managers::Server().Send(TimeOutStartMultiRaidReq(host));
  }
  // The number of the latest wait; older ones find that their turn differs from it.
  int wait_ = 0;
  // The account that the host is asking, or 0 for nobody; askedUnit_ is then -1, otherwise 0 or 1.
  std::int64_t askedWhom_ = 0;
  int askedUnit_ = -1;
  RequestGuard asked_{exitRoomBtn, readyBtn, startBtn};
};

}  // namespace
static const Registered<BossRaidPlayerPartyItem> seat("BossRaidPlayerPartyItem");
static const Registered<EmoticonUI> emoticons("EmoticonUI");
static const Registered<BossRaidResultUI> result("BossRaidResultUI");
static const Registered<BossRaidInGameUI> panel("BossRaidInGameUI");
