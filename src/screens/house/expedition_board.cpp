// The expeditions that are under way, and the places for more.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/tutorial_lock.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "screens/house/expedition_rows.hpp"
#include "state/clock.hpp"
#include "state/house/agit.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/story/lessons.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"

using Define::EPOPUP_TYPE;
using Expedition = Expeditions::Record;
using Slot = Ref<Expedition>;

constexpr int NoneLeftToday = 62391;

namespace {

// Both the button of a free place and the one on the popup come here. The daily limit is checked
// first, and a selection popup that is already open isn't opened a second time.
void ChooseRequest() {
  if (!Expeditions::MayStart()) return ShowPush(NoneLeftToday);
  if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupAgitExpeditionRequestSelect))
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitExpeditionRequestSelect);
}

}  // namespace

// One place on the board. Init decides between READY and LOCK for an empty place, while UpdateTime
// moves a running expedition from ING to COMPLETE. Everything that depends on the state is
// switched by the watch in Start, so setting the state is enough.
class AgitExpeditionScrollViewItem final : public BaseScrollViewItem<Slot> {
 public:
  enum class State { READY, LOCK, ING, COMPLETE };

  Link<Node> prepareObj{this, "prepareObj"}, lockObj{this, "lockObj"}, ingObj{this, "ingObj"};
  Link<ZWTMPro> lockText{this, "lockText"}, time2{this, "time2"},
      additionalRewardPercent{this, "additionalRewardPercent"};
  Link<ResourceRewardUI> rewardOrigin{this, "rewardOrigin"}, additionalReward{this, "additionalReward"};
  Link<Figure> skeletonGraphic{this, "skeletonGraphic"};
  Link<Node> doingEffect{this, "doingEffect"}, completeEffect{this, "completeEffect"};  // behind the figure
  Link<ResourceSmallProfileUI> unitImageOrigin{this, "unitImageOrigin"};
  Link<Button> expeditionBtn{this, "expeditionBtn", Optional}, immediatelyBtn{this, "immediatelyBtn"},
      completeBtn{this, "completeBtn"};

  Value<State> state;
  Slot Info;

  void Init(const Slot& info, int index) override {
    Info = info;
    auto units = ZKUserInfo::my.agitData->GetAgitExpeditionUnitIdList(info->expeditionIndex);
    bool runs = info->expeditionState == Defines::AgitExpeditionStateType::Doing;
    // Cleared for empty places too, since the cell may have shown a running expedition before.
    units_.Clear();
    if (runs) {
      ShowRewards(*info, rewards_);
      additionalReward->Init(info->bonusRewardItemType, info->bonusRewardItemCount);
      additionalRewardPercent->SetText(
          Expeditions::BonusChance(info->expeditionStartPoint, info->expeditionMaxPoint) * 100);
      for (int unit : units) units_.Add().Init(unit, -1);
      ShowLeader();
      // Whether it is still under way or already done depends on the time alone, so UpdateTime
      // sets the state.
      return UpdateTime();
    }
    // The index counts from 0, so the place at index 3 needs a level that allows at least 4
    // expeditions. That level goes into the lock text.
    if (auto opens = Tables().AgitLevelInfo.Find([=](auto& row) { return row.expeditionProgressMaxCount > index; }))
      lockText->SetText(opens->agitLevel);
    state.Set(index < Expeditions::Places() ? State::READY : State::LOCK);
  }
  void UpdateTime() {
    if (!Info || Info->expeditionState != Defines::AgitExpeditionStateType::Doing) return;
    // Time past the end is cut to zero, so the clock doesn't run below 0 and zero ticks can stand
    // for COMPLETE.
    auto left = std::max(Info->endTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC), TimeSpan());
    state.Set(left.ticks ? State::ING : State::COMPLETE);
    // Days are folded into the hours: one day, 2 hours and 5 minutes left show as 26 hours and 5
    // minutes.
    time2->SetText(int(left.TotalHours()), left.Minutes(), left.Seconds());
  }

 private:
  void Start() override {
    state.Watch(this, [this](State now) {
      prepareObj->SetActive(now == State::READY);
      lockObj->SetActive(now == State::LOCK);
      ingObj->SetActive(now == State::ING || now == State::COMPLETE);
      doingEffect->SetActive(now == State::ING);
      completeEffect->SetActive(now == State::COMPLETE);
      immediatelyBtn->node().SetActive(now == State::ING);
      completeBtn->node().SetActive(now == State::COMPLETE);
      Move();
    });
    // This link is optional, so the cell also works in a layout without the button.
    if (expeditionBtn) expeditionBtn->clicked.SubscribeFirst(1, this, [] { ChooseRequest(); });
    completeBtn->clicked.SubscribeFirst(1, this, [this] { Complete(); });
    immediatelyBtn->clicked.SubscribeFirst(1, this, [this] {
      auto question = New<PBAgitExpeditionComplete>();
      question->expeditionData = Info;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitExpeditionComplete, question);
    });
    Run(Count());
  }
  Task<> Count() {
    // The wait is the loop's step, so the first update comes at once and the others a second
    // apart. Before the first Init there is no Info, and UpdateTime returns without doing
    // anything.
    for (;; co_await RealSeconds(1)) UpdateTime();
  }
  void Complete() {
    // Without room for the relics nothing is sent, and the expedition stays complete on the board.
    if (!Expeditions::HasRoomForRelics(*Info)) return;
    // Handed over before the request, because the answer makes the popup refill its cells.
    Expeditions::SetExpeditionInfo(*Info);
    asked_.Send(CompleteAgitExpeditionReq(Info->expeditionIndex));
  }
  // Who is worth most on this way goes in front.
  void ShowLeader() {
    auto leader = Expeditions::Leader(*Info);
    skeletonGraphic->node().SetActive(bool(leader));
    if (leader) Run(ShowFigure(leader));
  }
  Task<> ShowFigure(Ref<UnitInfoScript> unit) {
    co_await Icons::LoadUnitSpine(skeletonGraphic.get(), unit, "wp_01", "run", true);
    // The expedition may have ended while the figure was loading, and loading starts it with
    // "run", so the pose is chosen again by the present state.
    Move();
  }
  void Move() { skeletonGraphic->Play(state == State::COMPLETE ? "win" : "run", true); }

  RequestGuard asked_{completeBtn};
  Copies<ResourceRewardUI> rewards_{rewardOrigin};
  Copies<ResourceSmallProfileUI> units_{unitImageOrigin};
};

class AgitExpeditionScrollView final : public BaseScrollView<AgitExpeditionScrollViewItem, Slot> {
 public:
  Event<> OnCheckClearEvent;  // one has come back
  // Asks the cells rather than the records, since a cell turns COMPLETE by the clock without any
  // change to its record.
  bool AnyComplete() const {
    return std::any_of(GetItem().begin(), GetItem().end(),
                       [](auto& item) { return item->state == AgitExpeditionScrollViewItem::State::COMPLETE; });
  }

 private:
  void InitFirstItem(AgitExpeditionScrollViewItem& item) override {
    // Passes on only the step to COMPLETE, which happens on the cell's own clock, so the popup
    // learns of it without polling.
    item.state.Changed().Subscribe(this, [this](auto state) {
      if (state == AgitExpeditionScrollViewItem::State::COMPLETE) OnCheckClearEvent.Fire();
    });
  }
};

// Holds the board together: the server's answers refill the list, and the cells report when an
// expedition ends so that the button for all of them can be switched on.
class PopupAgitExpedition final : public PopupBase {
 public:
  Link<AgitExpeditionScrollView> scrollView{this, "scrollView"};
  Link<Button> closeBtn{this, "closeBtn"}, expeditionBtn{this, "expeditionBtn"}, allClearBtn{this, "allClearBtn"};
  Link<ZWTMPro> expeditionCount{this, "expeditionCount"};

 private:
  void PressBackButton() override {
    // The close button comes through here as well, so neither way out works while the tutorial
    // holds the popup.
    if (!lock_.Holds()) Close();
  }
  void Start() override {
    lock_.Hold(this, ZKUserInfo::HouseKeeping, TutorialEventType::TutorialAgitEnd);
    closeBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    expeditionBtn->clicked.SubscribeFirst(1, this, [] { ChooseRequest(); });
    allClearBtn->clicked.SubscribeFirst(1, this, [this] { CompleteAll(); });
    scrollView->OnCheckClearEvent.Subscribe(this, [this] { allClearBtn->interactable = scrollView->AnyComplete(); });
    auto& events = Managers::Server().Events();
    events.OnStartAgitExpeditionAck.Subscribe(this, [this] { UpdateUI(); });
    // The three ways to finish, one, at once or all together, are answered alike: the board is
    // refilled and then the leader is greeted. A start only refills it.
    for (auto* back : {&events.OnCompleteAgitExpeditionAck, &events.OnCompleteImmediatelyAgitExpeditionAck,
                       &events.OnCompleteAgitExpeditionListAck})
      back->Subscribe(this, [this] {
        UpdateUI();
        GreetLeader();
      });
    // Only the count is refreshed here, so the cells aren't rebuilt with each change in the
    // account.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowCount(); });
    UpdateUI();
  }

  void UpdateUI() {
    constexpr int MostPlaces = 20;               // whatever the table says
    int places = 0;
    // The highest number over all levels is taken, so places that the present level doesn't open
    // yet are on the board too, as locked ones.
    for (auto& row : Tables().AgitLevelInfo) places = std::max(places, row->expeditionProgressMaxCount);
    places = std::min(places, MostPlaces);
    auto slots = Expeditions::UnderWay();
    // Compared before the list is padded, as afterwards it would reach the full number of places.
    // With 6 places and 2 under way the button works, and 4 empty records are added; their index
    // then decides whether they are free or locked.
    expeditionBtn->interactable = int(slots.size()) < places;
    while (int(slots.size()) < places) slots.push_back(New<Expedition>());
    scrollView->SetItemList(slots);
    // Has to follow SetItemList, because it reads the states that the cells have just been given.
    allClearBtn->interactable = scrollView->AnyComplete();
    ShowCount();
  }
  void ShowCount() {
    auto& house = *ZKUserInfo::my.agitData->agitData;
    auto level = DataManager::GetAgitLevelUpScript(house.agitLevel);
    // Without a row for the level the limit counts as 0. With a limit of 5 and 2 cleared, the text
    // gets 3 and 5.
    int most = level ? level->expeditionCompleteMaxCount : 0;
    expeditionCount->SetText(most - house.expeditionClearCount, most);
  }
  void CompleteAll() {
    auto back = List<std::int32_t>::Empty();
    for (auto& item : scrollView->GetItem()) {
      if (item->state != AgitExpeditionScrollViewItem::State::COMPLETE) continue;
      // Only the first finished expedition is handed over, though the indices of all finished ones
      // go into the request.
      if (back.empty()) Expeditions::SetExpeditionInfo(*item->Info);
      back.push_back(item->Info->expeditionIndex);
    }
    // With nothing finished no request is sent.
    if (!back.empty()) asked_.Send(CompleteAgitExpeditionListReq(back));
  }

  TutorialLock lock_;
  RequestGuard asked_{allClearBtn};
};

static const Registered<AgitExpeditionScrollViewItem> item("AgitExpeditionScrollViewItem");
static const Registered<AgitExpeditionScrollView> list("AgitExpeditionScrollView");
static const RegisteredPopup<PopupAgitExpedition> registered("PopupAgitExpedition", {.stopsGame = false});
