// Friends and those who may become it: requests in both directions, a search, strangers worth knowing, and the daily
// gifts.
#include "core/cool_down.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "engine/ui/input_field.hpp"
#include "model/rules/numbers.hpp"
#include "screens/social/chat_line.hpp"
#include "state/clock.hpp"
#include "state/seasons.hpp"
#include "state/social/friends.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/drop_down.hpp"
#include "ui/widgets/user_profile.hpp"

using namespace Defines;
using Person = Ref<FriendAccountData>;
using People = List<Person>;

// Lists the player's friends, requests, search results and suggested strangers in five tabs, and
// sends what he decides about them to the server. A click only sends a request; the event of its
// answer redraws the popup from ZKUserInfo, where the lists are kept. Select sets the tab and
// UpdateUI fills it, while lighter changes only refresh the rows in place. The rows share
// PersonRow, which shows the player and leaves the buttons to Redraw. While a request of the popup
// waits, neither the tab nor the popup can be left by its buttons.
constexpr int AskUnfriend = 14483, NobodyFound = 23787, AskPartWays = 14482;

namespace {

// The number of the present day, which goes with the two requests that send gifts. Taking a gift
// doesn't need it.
int Today() { return ZKUserInfo::SeasonCount(SeasonType::Day); }

// Where the answer is no, the other one has done something meanwhile: the list is asked for anew.
template <class Packet>
Task<> AskOf(RequestGuard& guard, Request<Packet> request) {
  // Success needs nothing here, since the popup's subscriptions handle the answers. Any other
  // result reloads the friends, and that answer brings the rows up to date.
  if (co_await guard.Send(request) != Errors::S_OK) Managers::Server().Send(GetFriendInfoReq());
}

// A player as he stands in any of the lists ---------------------------------------------------------

class PersonRow : public BaseScrollViewItem<Person> {
 public:
  Link<UserProfileUI> profile{this, "profile"};
  Link<Node> onlineObj{this, "onlineObj"}, offlineObj{this, "offlineObj"};
  Link<Label> lastSeenText{this, "lastSeenText"}, powerText{this, "powerText"};
  Link<Button> infoBtn{this, "infoBtn"}, sendBtn{this, "sendBtn"};
  // Whom the row shows now. Show can replace him at any time, so a coroutine that waits has to
  // copy what it needs beforehand.
  Person info;

  void Init(const Person& person, int) override { Show(person); }
  void Show(const Person& person) {
    // This comes first because Redraw, at the end, reads info and not the argument.
    info = person;
    bool here = person->playType == UserPlayType::Connect;
    profile->Init(*person);
    onlineObj->SetActive(here);
    offlineObj->SetActive(!here);
    if (!here)
      lastSeenText->text =
          ZKUserInfo::GetTimeOverString(ZKUserInfo::GetTime(Define::TimeType::ServerUTC) - person->lastPlayTime);
    powerText->text = Extension::ValueToString(person->TotalBattlePoint);
    Redraw();
  }
  void Refresh() {                               // something has changed between the two
    auto now = ZKUserInfo::GetFriendInfo(info->FriendID);
    // Without a record there is no relation left, so the old info stays with its state set to
    // None. A friend's row then remains in place, but offers sendBtn instead of deleteBtn.
    if (!now) info->FriendState = FriendStateType::None;  // one of them thought better of it
    now ? Show(now) : Redraw();
  }

 protected:
  virtual void Redraw() = 0;
  // One guard for all requests of the row, whichever button has started them.
  RequestGuard asked_{sendBtn};
};

// A row of the friends, the search and both request tabs. Its buttons follow from FriendState
// alone and not from the tab, so somebody found by search who is a friend already gets the buttons
// of a friend.
class FriendListScrollViewItem final : public PersonRow {
 public:
  Link<Button> deleteBtn{this, "deleteBtn"}, acceptBtn{this, "acceptBtn"}, refuseBtn{this, "refuseBtn"},
      cancelBtn{this, "cancelBtn"};
  Link<Button> giftSendBtn{this, "giftSendBtn"}, giftRecvBtn{this, "giftRecvBtn"};
  Link<Node> giftTakenObj{this, "giftTakenObj"};

 private:
  static constexpr double Window = 3;            // clicks that follow sooner don't count

  void Start() override {
    auto on = [this](const Link<Button>& button, std::function<void()> then) {
      button->clicked.SubscribeFirst(Window, this, std::move(then));
    };
    infoBtn->clicked.SubscribeFirst(1, this, [this] { LookAtPlayer(info->FriendID); });
    on(deleteBtn, [this] { Run(Part()); });
    // The id is read at the click and goes into the request, so it doesn't matter whom the row
    // shows when the answer comes.
    on(acceptBtn, [this] { Run(AskOf(asked_, AcceptFriendReq(info->FriendID))); });
    // Refusing, taking back and parting all send DeleteFriendReq; what it ends depends on how the
    // two stand at that moment.
    on(refuseBtn, [this] { Run(AskOf(asked_, DeleteFriendReq(info->FriendID))); });
    on(cancelBtn, [this] { Run(TakeBack()); });
    on(sendBtn, [this] { Run(AskOf(asked_, SendFriendReq(info->FriendID))); });
    on(giftSendBtn, [this] { Run(AskOf(asked_, SendFriendGiftReq(info->FriendID, Today()))); });
    on(giftRecvBtn, [this] { Run(AskOf(asked_, RecvFriendGiftReq(info->FriendID))); });
  }
  Task<> TakeBack() {                            // unless the other one has said yes meanwhile
    std::int64_t friendID = info->FriendID;      // the row may show somebody else by then
    // The state is asked for first because the same request would also end a friendship. Say the
    // row still shows Send, but the other one has accepted: the lookup then finds Friend, and
    // nothing is deleted.
    co_await asked_.Send(GetFriendInfoReq());
    auto now = ZKUserInfo::GetFriendInfo(friendID);
    if (now && now->FriendState == FriendStateType::Send) asked_.Send(DeleteFriendReq(friendID));
  }
  Task<> Part() {
    auto mate = info;                            // here, too
    auto question = New<PBYesNo>();
    question->strName = AskPartWays;
    question->strDesc = Format(Managers::String().GetString(AskUnfriend), mate->NickName.str());
    // Any answer but Yes leaves all as it was. The id comes from the copy, since the list may have
    // been renewed while the question stood.
    if (co_await Ask(question) == Answer::Yes) asked_.Send(DeleteFriendReq(mate->FriendID));
  }
  void Redraw() override {
    // The states exclude each other: Friend shows parting and gifts, Receive accepting and
    // refusing, Send taking back, None asking.
    auto state = info->FriendState;
    bool mate = state == FriendStateType::Friend;
    deleteBtn->node().SetActive(mate);
    acceptBtn->node().SetActive(state == FriendStateType::Receive);
    refuseBtn->node().SetActive(state == FriendStateType::Receive);
    cancelBtn->node().SetActive(state == FriendStateType::Send);
    sendBtn->node().SetActive(state == FriendStateType::None);
    giftSendBtn->node().SetActive(mate);
    giftRecvBtn->node().SetActive(mate);
    giftSendBtn->interactable = info->sendState == GiftState::None;
    // From the player's side, Send means that the friend's gift waits and Recv that it has been
    // taken. So the button works only in between, and giftTakenObj appears afterwards.
    giftRecvBtn->interactable = info->recvState == GiftState::Send;
    giftTakenObj->SetActive(mate && info->recvState == GiftState::Recv);
  }
};

// A row of the strangers' tab, where the player can only look at somebody or ask him.
class FriendRecommandListScrollViewItem final : public PersonRow {
 public:
  Link<Node> sendObj{this, "sendObj"}, sentObj{this, "sentObj"};

 private:
  void Start() override {
    infoBtn->clicked.Subscribe(this, [this] { LookAtPlayer(info->FriendID); });
    sendBtn->clicked.Subscribe(this, [this] { asked_.Send(SendFriendReq(info->FriendID)); });
  }
  void Redraw() override {
    // Looked up by id instead of read from info, so a request sent from this row shows at the next
    // Refresh.
    auto state = ZKUserInfo::GetFriendState(info->FriendID);
    infoBtn->interactable = info->playType == UserPlayType::Connect;
    sendBtn->node().SetActive(state != FriendStateType::Friend);
    // Once asked, the button stays visible but dead, and sentObj takes the place of sendObj.
    sendBtn->interactable = state == FriendStateType::None;
    sendObj->SetActive(state == FriendStateType::None);
    sentObj->SetActive(state == FriendStateType::Send);
  }
};

// Refresh redraws the rows that exist without setting the list again, so neither their order nor
// the scrolling changes.
template <class Row>
class PeopleList : public BaseScrollView<Row, Person> {
 public:
  void Refresh() { for (auto item : this->GetItem()) if (item) item->Refresh(); }
};
class FriendListScrollView final : public PeopleList<FriendListScrollViewItem> {};
class FriendRecommandListScrollView final : public PeopleList<FriendRecommandListScrollViewItem> {};

// The popup -----------------------------------------------------------------------------------------

enum EFRIEND_TAP_STATE { FRIEND_LIST, FRIEND_SEARCH, FRIEND_RECOMMAND, FRIEND_RECEIVE, FRIEND_SEND };
// The numbers are the places in orderDropDown, so OrderTexts has to keep the same order.
enum ORDER_TYPE { NAME, RANK, POWER, LASTLOGIN };
constexpr int OrderTexts[] = {14475, 12669, 12668, 12667};
// Select leaves emptyText alone where there is a 0: the strangers' tab has recommendedEmptyObj
// instead.
constexpr int EmptyTexts[] = {23785, 23786, 0, 23788, 23789};  // of the tabs

// Every order descends; who is equal stays where he was.
void Sort(People& people, ORDER_TYPE order) {
  // Compares what key returns, the greater first. For LASTLOGIN that is a pair: someone connected
  // (true, 10:00) comes before someone offline (false, 12:00), and the time decides only among
  // equals.
  auto by = [&](auto key) { std::ranges::stable_sort(people.Make(), std::greater(), key); };
  switch (order) {
    case NAME: return by([](auto& one) { return one->NickName.str(); });
    case RANK: return by([](auto& one) { return one->unitLevelExp; });
    case POWER: return by([](auto& one) { return one->TotalBattlePoint; });
    case LASTLOGIN:
      return by([](auto& one) { return std::pair(one->playType == UserPlayType::Connect, one->lastPlayTime); });
  }
}

class PopupFriends final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, findBtn{this, "findBtn"}, refreshBtn{this, "refreshBtn"},
      giftBtn{this, "giftBtn"};
  Links<Toggle> menu{this, "menu"};              // as EFRIEND_TAP_STATE has them
  Link<Node> newObj{this, "newObj"}, searchObj{this, "searchObj"}, giftObj{this, "giftObj"}, countObj{this, "countObj"};
  Link<InputField> nickNameInput{this, "nickNameInput"};
  Link<DropDown> orderDropDown{this, "orderDropDown"};
  Link<FriendListScrollView> friendScrollView{this, "friendScrollView"};
  Link<FriendRecommandListScrollView> recommendedScrollView{this, "recommendedScrollView"};
  Link<Node> friendEmptyObj{this, "friendEmptyObj"}, recommendedEmptyObj{this, "recommendedEmptyObj"};
  Link<ZWTMPro> emptyText{this, "emptyText"}, giftSendText{this, "giftSendText"}, giftRecvText{this, "giftRecvText"},
      countText{this, "countText"};
  Setting<int> recommandRefleshMinute{this, "recommandRefleshMinute", 30};

  // closeBtn comes through here as well, so neither way closes the popup while an answer is
  // awaited.
  void PressBackButton() override { if (!Busy()) Close(); }

 private:
  // Has to ask every guard of the popup; one left out would let the tab change under its request.
  bool Busy() const { return asked_.Waiting() || giving_.Waiting() || taking_.Waiting(); }

  void Start() override {
    std::vector<std::string> orders;
    for (int text : OrderTexts) orders.push_back(Managers::String().GetString(text));
    orderDropDown->SetChoices(std::move(orders));
    // Chosen before the subscription below, so this first choice doesn't run UpdateUI before a tab
    // is selected.
    orderDropDown->Choose(LASTLOGIN);
    orderDropDown->chosen.Changed().Subscribe(this, [this](int) { UpdateUI(); });
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    findBtn->clicked.SubscribeFirst(3, this, [this] { Run(FindPlayer()); });
    // Two limits work together: clicks within 1.5 seconds count once, and rest_ must have run out
    // since the last strangers arrived.
    refreshBtn->clicked.SubscribeFirst(1.5, this, [this] {
      if (rest_.Ready()) asked_.Send(GetRecommendedFriendInfoReq());
    });
    giftBtn->clicked.Subscribe(this, [this] { ExchangeGifts(); });
    for (int tab = 0; tab < int(menu.size()); ++tab)
      menu[std::size_t(tab)]->clicked.Subscribe(this, [this, tab] {
        Select(EFRIEND_TAP_STATE(tab));
        if (HasFriends()) Managers::Server().Send(GetFriendInfoReq());  // somebody may have asked or answered meanwhile
      });

    auto& events = Managers::Server().Events();
    auto renew = [this](auto&&...) {             // the same tab, where the player has scrolled it
      // UpdateUI sets the whole list anew, so the place is read before it and given back after it.
      auto& view = *friendScrollView->node().Get<ScrollView>();
      auto place = view.content->AnchoredPosition();
      UpdateUI();
      view.MoveContent(place);
    };
    // On the search and strangers' tabs only the rows are refreshed. A full UpdateUI would go
    // through Recommend there and might ask for other strangers.
    events.OnGetFriendInfoAck.Subscribe(this, [=, this](Errors) { HasFriends() ? renew() : RefreshRows(); });
    // A gift moves nobody to another list, so counters and rows are enough.
    auto gifts = [this](auto&) { UpdateGiftUI(); friendScrollView->Refresh(); };
    events.OnSendFriendGiftAck.Subscribe(this, gifts);
    events.OnRecvFriendGiftAck.Subscribe(this, gifts);
    events.OnSendFriendGiftAllAck.Subscribe(this, gifts);
    events.OnRecvFriendGiftAllAck.Subscribe(this, gifts);
    events.OnSendFriendAck.Subscribe(this, [this](auto&) { RefreshRows(); });
    events.OnAcceptFriendAck.Subscribe(this, renew);
    events.OnDeleteFriendAck.Subscribe(this, [this](const Person& gone) { Forget(gone); });
    events.OnGetRecommendedFriendInfoAck.Subscribe(this, [this](Errors) {
      // The pause of 5 seconds runs from the answer, also when opening the tab and not the button
      // has asked.
      rest_.Start(5);
      ShowRecommended();
    });
    events.OnGetMyGuildInfoAck.Subscribe(this, [this](auto&&...) { Close(); });
    // What the lost answer would have changed
    GameServerEvents::OnSignUserAck.Subscribe(this, [] { Managers::Server().Send(GetFriendInfoReq()); });
    events.OnGetSeasonDataAck.Subscribe(this, [this](Errors) {
      if (day_.IsOver()) Managers::Server().Send(GetFriendInfoReq());  // gifts can be sent again
    });
    // The tabs act on clicked, so the first one is both marked and selected here.
    menu[FRIEND_LIST]->isOn.Set(true);
    Select(FRIEND_LIST);
  }

  // True on the three tabs that show the player's own lists: friends, received and sent requests.
  bool HasFriends() const { return state_ != FRIEND_SEARCH && state_ != FRIEND_RECOMMAND; }
  void Select(EFRIEND_TAP_STATE tab) {
    // The click has already marked another toggle, so the mark goes back to the tab that is still
    // shown.
    if (Busy()) return menu[state_]->isOn.Set(true);
    // Set before UpdateUI, which chooses by it what to show.
    state_ = tab;
    if (EmptyTexts[tab]) emptyText->SetStringID(EmptyTexts[tab]);
    bool strangers = tab == FRIEND_RECOMMAND, search = tab == FRIEND_SEARCH;
    recommendedScrollView->node().SetActive(strangers);
    refreshBtn->node().SetActive(strangers);
    friendScrollView->node().SetActive(!strangers);
    searchObj->SetActive(search);
    orderDropDown->node().SetActive(!strangers && !search);
    countObj->SetActive(!search);
    UpdateUI();
  }

  // Builds the shown tab from state_ and ZKUserInfo alone, so it can be called again at any time.
  void UpdateUI() {
    friendEmptyObj->SetActive(false);
    recommendedEmptyObj->SetActive(false);
    giftObj->SetActive(state_ != FRIEND_RECOMMAND);
    ShowNumbers();
    switch (state_) {
      case FRIEND_LIST: return ShowSorted(ZKUserInfo::GetFriendList());
      case FRIEND_RECEIVE: return ShowSorted(ZKUserInfo::GetReceiveFriendList());
      case FRIEND_SEND: return ShowSorted(ZKUserInfo::GetSendFriendList());
      // Shown in the order they came; orderDropDown is hidden on this tab.
      case FRIEND_SEARCH: return ShowPeople(ZKUserInfo::my.findFriendList);
      case FRIEND_RECOMMAND: return Recommend();
    }
  }
  void ShowSorted(People people) {
    Sort(people, ORDER_TYPE(orderDropDown->chosen.Get()));
    ShowPeople(people);
  }
  void ShowPeople(const People& people) {
    friendScrollView->SetItemList(people);
    friendEmptyObj->SetActive(people.empty());
  }

  void RefreshRows() {                           // the same people, as they stand to the player now
    friendScrollView->Refresh();
    recommendedScrollView->Refresh();
    ShowNumbers();
  }

  // Strangers are worth showing for a while before others are asked for.
  void Recommend() {
    auto age = ZKUserInfo::GetTime(Define::TimeType::UTC) - ZKUserInfo::my.recommandFriendData;
    // With the 30 minutes set by default, a list 29 minutes old is shown again and one of 30 is
    // replaced. An empty list is always asked for.
    if (ZKUserInfo::my.recommandFriendList.empty() || age.TotalMinutes() >= recommandRefleshMinute)
      asked_.Send(GetRecommendedFriendInfoReq());
    else ShowRecommended();
  }
  void ShowRecommended() {
    auto& people = ZKUserInfo::my.recommandFriendList;
    recommendedScrollView->SetItemList(people);
    // The answer is handled on any tab, so the sign for an empty list depends on the strangers'
    // tab being the current one.
    recommendedEmptyObj->SetActive(state_ == FRIEND_RECOMMAND && people.empty());
  }

  Task<> FindPlayer() {
    // An empty name is never sent. Once the request waits, Select refuses other tabs, so the
    // result lands in the search.
    if (Busy() || nickNameInput->text->empty()) co_return;
    if (co_await asked_.Send(FindFriendReq(nickNameInput->text.Get())) != Errors::S_OK) co_return;
    auto& found = ZKUserInfo::my.findFriendList;
    ShowPeople(found);
    if (found.empty()) ShowPush(NobodyFound, PushState::NORMAL);
  }
  void Forget(const Person& person) {
    static constexpr int texts[] = {14478, 0, 0, 14479, 14481};  // of the tabs
    // A 0 means that nothing is said, as on the search and strangers' tabs.
    if (texts[state_]) ShowPush(texts[state_]);
    friendScrollView->DeleteItem(People{person});
    // Only the one row was deleted and ShowPeople didn't run, so the empty sign is worked out here
    // from what remains.
    friendEmptyObj->SetActive(state_ != FRIEND_RECOMMAND && friendScrollView->GetItemCount() == 0);
    ShowNumbers();
  }
  void ShowNumbers() {
    // The mark for waiting requests is set on every tab, not just on theirs.
    newObj->SetActive(!ZKUserInfo::GetReceiveFriendList().empty());
    countText->SetText(ZKUserInfo::GetFriendCount(), DataManager::GetConstValue(ConstDefType::MaxFriends));
    UpdateGiftUI();
  }

  // Gifts: one press sends to everybody who has none yet, and takes what waits.
  static bool CheckRecieveable() { return ZKUserInfo::GetRecieveAbleGiftFriendCount() > 0; }
  // Needs both a friend without a gift and room under the daily limit: with 20 of 20 sent it is
  // false, however many friends still have none.
  static bool CheckSendable() {
    return ZKUserInfo::GetSendAbleGiftFriendCount() > 0 &&
           ZKUserInfo::my.friendsData->giftSendCount < DataManager::GetConstValue(ConstDefType::GiftSendMaxCount);
  }
  void ExchangeGifts() {
    // Sending and taking have a guard each, so one press can have both requests under way.
    if (CheckSendable()) Run(AskOf(giving_, SendFriendGiftAllReq(Today())));
    if (CheckRecieveable()) Run(AskOf(taking_, RecvFriendGiftAllReq()));
  }
  void UpdateGiftUI() {
    auto& gifts = *ZKUserInfo::my.friendsData;
    giftSendText->SetText(gifts.giftSendCount, DataManager::GetConstValue(ConstDefType::GiftSendMaxCount));
    giftRecvText->SetText(gifts.giftReceiveCount, DataManager::GetConstValue(ConstDefType::GiftRecvMaxCount));
    // Only the friends' tab has the button; it works as long as there is something to send or to
    // take.
    giftBtn->node().SetActive(state_ == FRIEND_LIST);
    giftBtn->interactable = CheckRecieveable() || CheckSendable();
  }

  EFRIEND_TAP_STATE state_ = FRIEND_LIST;
  ZKUserInfo::SeenSeason day_{SeasonType::Day};
  CoolDown rest_;                                // of the button that asks for other strangers
  // giving_ and taking_ share giftBtn, while asked_ serves both the search and the strangers.
  RequestGuard asked_{findBtn, refreshBtn}, giving_{giftBtn}, taking_{giftBtn};
};

const Registered<FriendListScrollViewItem> person("FriendListScrollViewItem");
const Registered<FriendListScrollView> people("FriendListScrollView");
const Registered<FriendRecommandListScrollViewItem> stranger("FriendRecommandListScrollViewItem");
const Registered<FriendRecommandListScrollView> strangers("FriendRecommandListScrollView");
const RegisteredPopup<PopupFriends> popup("PopupFriends");

}  // namespace
