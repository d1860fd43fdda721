// Small popups around a run through a hard dungeon: how often it is repeated or swept, whether to leave, what it has
// dropped.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "model/popups/common.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/records.hpp"
#include "scenes/tower/hard_tower_rules.hpp"
#include "screens/dungeons/hard_tower.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "state/items/items.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"

using Defines::ContentsType;

namespace {

// Asks how many runs to make, confirms leaving a series of them, and lists what has dropped. The
// popups meet in one shared HardTowerRun: the repeat popup writes its target count, the exit and
// reward popups read the counts, and the result popup replaces the whole run on a retry. Both
// popups that ask for a number build on RunsPopup, which handles the picker and the buttons and
// leaves to the subclass what enter does.
HardTowerRun& Dungeon() { return EnsureChosen<HardTowerRun>(); }

// Gives a new vector at each call, so the result popup can sort it without disturbing the order in
// the run.
std::vector<Ref<ItemData>> Drops() {       // of all runs, a line for each grade
  std::vector<Ref<ItemData>> items;
  for (auto& drop : Dungeon().listItem) items.push_back(ExtendedHelper::ItemOf(drop->itemType, drop->itemCount));
  return items;
}

// How many runs: as many as there are tickets -----------------------------------------------------------

template <class Arg>
class RunsPopup : public PopupOf<Arg> {
 public:
  CountPicker count{this, "slider", "plusBtn", "minusBtn"};
  Link<Button> minBtn{this, "minBtn"}, maxBtn{this, "maxBtn"}, cancelBtn{this, "cancelBtn"}, enterBtn{this, "enterBtn"};
  Link<ZWTMPro> repeatText{this, "repeatText"};

 protected:
  // What the chosen number is used for. The enter button is dead at 0, so an implementation can
  // count on at least one run.
  virtual void Enter() = 0;
  void Start() override {
    // Close belongs to a base that depends on Arg, so the compiler finds it only through this.
    cancelBtn->clicked.Subscribe(this, [this] { this->Close(); });
    // Zero is a place the picker can stand on but not a number to enter with: the callback below
    // turns the enter button off there.
    minBtn->clicked.Subscribe(this, [this] { count.Set(0); });
    maxBtn->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
    enterBtn->clicked.SubscribeFirst(0.5, this, [this] { Enter(); });
    // The ticket count is passed as a function and not as a number, so the picker can ask for it
    // when it needs it. With 5 tickets and 3 runs chosen, the text gets 3 and 5 and the enter
    // button works.
    count.Offer(0, ZKUserInfo::GetRicepotHardTicket, [this](int runs) {
      enterBtn->interactable = runs > 0;
      repeatText->SetText(runs, count.Most());
    });
  }
};

class PopupRicepotHardImmediatelyClear final : public RunsPopup<PBRicepotHardImmediatelyClear> {
  void Enter() override { Run(Sweep()); }
  // A task of its own because Enter cannot wait. The popup stays open while the request is under
  // way, and closes after it.
  Task<> Sweep() {
    co_await asked_.Send(RicePotHardImmediatelyDungeonClearReq(arg->dungeonID, count.Count()));
    Close();
  }
  RequestGuard asked_{enterBtn};
};
class PopupRicepotHardRepeat final : public RunsPopup<PBAction> {
  // The target is written before the action is called, so that whatever the action starts already
  // finds it in the run. The action may be missing; the count is then just stored.
  void Enter() override {
    Dungeon().repeatDungeonTargetCount = count.Count();
    if (arg->action) arg->action();
    Close();
  }
};

class PopupRicepotHardRepeatExit final : public PopupOf<PBAction> {
 public:
  Link<ZWTMPro> currentText{this, "currentText"};
  Link<Button> cancelBtn{this, "cancelBtn"}, exitBtn{this, "exitBtn"};

  // The action runs here and not in the click, after the popup's own closing is done. Every way of
  // closing passes through, but only the exit button has set clickYes_, so cancelling calls
  // nothing.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (clickYes_ && arg->action) arg->action();
  }

 private:
  void Start() override {
    currentText->SetText(Dungeon().repeatDungeonCurrentCount, Dungeon().repeatDungeonTargetCount);
    exitBtn->clicked.SubscribeFirst(0.5, this, [this] { clickYes_ = true; Close(); });
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
  }
  bool clickYes_ = false;
};

// What it has dropped ------------------------------------------------------------------------------------

class PopupRicePotHardRewardUI final : public PopupBase {
 public:
  Link<RecycleResourceRewardScrollView> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"}, repeatObj{this, "repeatObj"};
  Link<ZWTMPro> repeatCountText{this, "repeatCountText"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    contentsType = ContentsType::TowerOfChallenge;
    scrollView->weekBuffs = WeekBuffs::AreIn;
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // Subscribed before the first UpdateUI, so that the opening also ends on the last row. With 8
    // items it scrolls to index 7.
    scrollView->OnItemListReplace.Subscribe(this, [this](int) {        // the latest are seen
      scrollView->GetScrollRect().ShowItem(int(scrollView->GetItemDataList().size()) - 1);
    });
    auto& events = Managers::Server().Events();
    events.OnRicePotHardDungeonClearWaveAck.Subscribe(this, [this] { UpdateUI(); });
    events.OnRicePotHardDungeonStartAck.Subscribe(this, [this] { UpdateUI(); });
    UpdateUI();
  }
  // Rebuilds everything from the run instead of adding to what is shown, so it can be called after
  // any event. A target of 0 means that no series is running, and hides the counter.
  void UpdateUI() {
    repeatObj->SetActive(Dungeon().repeatDungeonTargetCount > 0);
    repeatCountText->SetText(Dungeon().repeatDungeonCurrentCount, Dungeon().repeatDungeonTargetCount);
    emptyObj->SetActive(Dungeon().listItem.empty());
    scrollView->SetItemList(Drops());
    scrollView->ReloadData();
  }
};

class PopupRicepotHardResult final : public PopupBase {
 public:
  Link<RecycleResourceRewardScrollView> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<ZWTMPro> resourceText{this, "resourceText"};
  Link<Button> exitBtn{this, "exitBtn"}, retryBtn{this, "retryBtn"};

  // Back is switched off: the player leaves by exit or retry, which both know where to go next.
  void PressBackButton() override {}

 private:
  void Start() override {
    contentsType = ContentsType::TowerOfChallenge;
    scrollView->weekBuffs = WeekBuffs::AreIn;
    // Copied because Retry throws the run away and still needs to know its dungeon.
    dungeonID_ = Dungeon().dungeonId;
    exitBtn->clicked.SubscribeFirst(1, this, [this] { ReturnToHardTower(dungeonID_); });
    retryBtn->clicked.SubscribeFirst(0.5, this, [this] { Retry(); });
    auto tickets = ZKUserInfo::GetRicepotHardTicket();
    resourceText->SetText(tickets);
    // Retry is offered with a ticket left, outside a series and for a known dungeon. With 2
    // tickets, target 0 and dungeon 15 it is shown; with a target of 10 it is not.
    retryBtn->node().SetActive(tickets > 0 && Dungeon().repeatDungeonTargetCount == 0 && dungeonID_ > 0);
    auto drops = Drops();
    // Sorted only here, at the end. The list shown during a run keeps the order of the drops, so
    // that the latest stand last.
    HardTower::SortByRarity(drops);
    emptyObj->SetActive(drops.empty());
    scrollView->SetItemList(drops);
    scrollView->ReloadData();
  }
  void Retry() {
    // A fresh run comes first, without the old drops and counts; only then is the dungeon entered
    // again.
    Chosen<HardTowerRun>.emplace();
    HardTower::Enter(dungeonID_);
  }
  int dungeonID_ = 0;
};

}  // namespace
static const RegisteredPopup<PopupRicepotHardImmediatelyClear> sweep("PopupRicepotHardImmediatelyClear");
static const RegisteredPopup<PopupRicepotHardRepeat> repeat("PopupRicepotHardRepeat");
static const RegisteredPopup<PopupRicepotHardRepeatExit> leave("PopupRicepotHardRepeatExit");
static const RegisteredPopup<PopupRicePotHardRewardUI> rewards("PopupRicePotHardRewardUI");
static const RegisteredPopup<PopupRicepotHardResult> result("PopupRicepotHardResult");
