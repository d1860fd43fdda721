// A claw machine: each grab catches one to five dolls. Many grabs can follow each other.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/popups/minigames.hpp"
#include "model/rules/rewards.hpp"
#include "screens/minigames/game_parts.hpp"
#include "state/events/event_records.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/resource_bars.hpp"

using Defines::TimeEventType;

namespace {

// Plays one grab from the claw's descent to its return. The outcome is known beforehand: the
// caller passes the number of dolls, and a matching animation is picked for it.
class ClawMachineAni final : public Component {
 public:
  Link<Machine> machine{this, "machine"};
  Link<Label> emoticon{this, "emoticon"};                    // of who works the machine
  Link<Button> skipBack{this, "skipBack"};                   // a tap makes a single grab faster

  // A grab that catches so many. `caught` is called as the claw begins to go back.
  Task<> Grab(int dolls, bool quick, std::function<void()> caught = {}) {
    // Several animations may exist for one number of dolls, and one is picked at random. If there
    // is none, the catch and the drop are left out, but `caught` is still called and the claw
    // still goes back.
    auto views = Tables().EventClawMachineView.All(&EventClawMachineViewScript::dollCount, dolls);
    view_ = views.empty() ? nullptr : views[std::size_t(Random::Range(0, int(views.size())))];
    // Set anew for each grab, which also ends the speed of 3 that a tap may have left behind.
    machine->SetSpeed(quick ? 2 : 1);
    skipBack->node().SetActive(!quick);
    if (view_) {
      if (!quick) Minigames::PlaySound("claw");
      co_await machine->Play(view_->aniname);
      Minigames::PlaySound("drop");
      co_await machine->Play(view_->aniname + "_drop");
    }
    // Calling an empty std::function throws, and the callback is optional.
    if (caught) caught();
    co_await machine->Play("back");
    SetEmoticon(0);
    machine->Rest();
    skipBack->node().SetActive(false);
  }

 private:
  void Start() override {
    SetEmoticon(0);
    skipBack->node().SetActive(false);
    skipBack->clicked.Subscribe(this, [this] { machine->SetSpeed(3); });
    // The machine reports moments while Grab waits for it. The face for each comes from the chosen
    // view, so without a view it does not change.
    machine->happened.Subscribe(this, [this](auto& moment) {
      if (view_ && moment == "catch") SetEmoticon(view_->emoticonStart);
      if (view_ && moment == "drop") SetEmoticon(view_->emoticonDrop);
    });
  }
  void SetEmoticon(int index) {
    constexpr const char* Moods[] = {"☺", "❢", "☻", "♪"};
    // Indexes from the table are held within the four faces: 7 shows the last one, -1 the first.
    emoticon->text = Moods[std::clamp(index, 0, int(std::size(Moods)) - 1)];
  }
  // A member rather than a local of Grab, since the handler in Start reads it while the animation
  // plays.
  Ref<EventClawMachineViewScript> view_;
};

// Single grabs and series share Play, which asks the server first and then animates its answer.
// Three flags steer the popup: playing_ is set during either kind, running_ only during a series,
// and stopped_ once the player has asked a series to end.
class PopupEventClawMachine final : public PopupOf<PBEventSubID> {
 public:
  Link<ZWTMPro> remaningTime{this, "remaningTime"};
  Link<UserResourceInfoUI> coinResource{this, "coinResource"}, dollResource{this, "dollResource"};
  Link<ClawMachineAni> clawMachineAin{this, "clawMachineAin"};
  Link<Button> btnClose{this, "btnClose"}, btnStart{this, "btnStart"}, continuityOpen{this, "continuityOpen"};
  Link<MilestoneList> lineCompleteRewardScrollView{this, "lineCompleteRewardScrollView"};
  Link<MilestoneRow> lastLineReward{this, "lastLineReward"};
  Link<Button> btnRewardNotice{this, "btnRewardNotice"}, btnCloseRewardNotice{this, "btnCloseRewardNotice"};
  Link<Node> closeRewardNotice{this, "closeRewardNotice"};   // tells of the rewards

  Link<Node> continueSetObj{this, "continueSetObj"};         // how many grabs
  CountPicker count{this, "itemCountSlider", "btnPlus", "btnMinus"};
  Link<Button> btnMax{this, "btnMax"}, continuityStart{this, "continuityStart"},
      continuitySetClose{this, "continuitySetClose"};
  Link<ZWTMPro> txt_Count{this, "txt_Count"}, txtcostCount{this, "txtcostCount"};

  Link<Node> continueIngObj{this, "continueIngObj"};         // how they go,
  Link<Node> continueEffectObj{this, "continueEffectObj"};   // as long as they do
  Link<ZWTMPro> txtcontiuneCount{this, "txtcontiuneCount"}, txtGetDollCount{this, "txtGetDollCount"};
  Link<Button> continuityStop{this, "continuityStop"}, continuityClose{this, "continuityClose"};

  // Once stop has been pressed the popup may close, even though the last grab is still going on. A
  // single grab does not hold it back. If the choice of how many is open, only that is closed.
  void PressBackButton() override {
    if (running_ && !stopped_) return;                       // it is stopped first
    if (continueSetObj->ActiveSelf()) return continueSetObj->SetActive(false);
    PopupBase::PressBackButton();
  }

 private:
  void Start() override {
    btnClose->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    // Hidden before the early return below, so these panels are out of the way even without a
    // game.
    for (auto* later : {continueSetObj.get(), continueIngObj.get(), closeRewardNotice.get()}) later->SetActive(false);
    auto event = ZKUserInfo::GetUserTimeEvent(TimeEventType::ClawMachine, arg->subID);
    // The player needs both the event and a play record. If either is missing, game_ stays null,
    // the start buttons are off and no handler that needs it is attached.
    game_ = event && Mine() ? Tables().EventClawMachine.Find(&EventClawMachineScript::subEventID, arg->subID) : nullptr;
    for (auto* button : {btnStart.get(), continuityOpen.get()}) button->interactable = bool(game_);
    if (!game_) return;
    btnStart->clicked.SubscribeFirst(1, this, [this] { Run(PlayOnce()); });
    continuityOpen->clicked.Subscribe(this, [this] { if (!playing_) AskHowMany(); });
    continuitySetClose->clicked.SubscribeFirst(0.3, this, [this] { continueSetObj->SetActive(false); });
    btnMax->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
    continuityStart->clicked.SubscribeFirst(3, this, [this] { Run(PlayMany(count.Count())); });
    // This only leaves a mark, which PlayMany looks at before each further grab.
    continuityStop->clicked.Subscribe(this, [this] {         // after the grab that goes on
      stopped_ = true;
      continuityStop->node().SetActive(false);
    });
    continuityClose->clicked.Subscribe(this, [this] { continueIngObj->SetActive(false); });
    btnRewardNotice->clicked.SubscribeFirst(1, this, [this] { if (!running_) closeRewardNotice->SetActive(true); });
    btnCloseRewardNotice->clicked.SubscribeFirst(1, this, [this] { closeRewardNotice->SetActive(false); });
    // During play the screen is brought up to date by Busy, and by PlayMany after each grab, so
    // changes in between are passed over.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { if (!playing_) UpdateUI(); });
    Minigames::ShowTimeLeft(*remaningTime, *event, [this] { return playing_ || continueIngObj->ActiveSelf(); });
    ShowMilestones();
    UpdateUI();
    lineCompleteRewardScrollView->ShowFrom(Mine()->rewardDollCount);
  }

  Ref<EventClawMachinePlayData> Mine() const { return ZKUserInfo::GetClawMachinePlayData(arg->subID); }
  // Has a side effect: without a coin it also tells the player so. Ask it only when a grab is
  // really about to begin.
  bool HasCoin() const {
    if (ZKUserInfo::GetItemInfoByItemType(game_->coinItemType)) return true;
    constexpr int NothingToPlayWith = 34398;
    // The comma runs the notice and then returns false.
    return ShowPush(NothingToPlayWith, PushState::DOWN), false;
  }

  void ShowMilestones() {
    std::vector<Milestone> goals;
    for (auto& row : Tables().EventClawMachineComplete.All(&EventClawMachineCompleteScript::subEventID, arg->subID))
      goals.push_back({row->completeCount,
                       ExtendedHelper::RewardsOf(*row),
                       [id = arg->subID] {
                         auto mine = ZKUserInfo::GetClawMachinePlayData(id);
                         return std::pair(int(mine->dollCount), int(mine->rewardDollCount));
                       },
                       [this](RequestGuard& asked) { Run(Take(asked)); }});
    lastLineReward->node().SetActive(!goals.empty());
    // The last goal in the table's order has a place of its own and leaves the list. Of five
    // goals, four go into the list and the fifth into lastLineReward. With no goals that place is
    // hidden.
    if (!goals.empty()) {
      lastLineReward->Init(goals.back());
      goals.pop_back();
    }
    lineCompleteRewardScrollView->SetItemList(goals);
  }
  Task<> Take(RequestGuard& asked) {
    // The full UpdateUI is needed here, as the reward may belong to the list or to the separate
    // last row.
    if (co_await asked.Send(ClawMachineRewardReq(arg->subID)) == Errors::S_OK) UpdateUI();
  }
  void UpdateUI() {
    coinResource->Init(game_->coinItemType);
    dollResource->Init(game_->dollRewardType);
    lineCompleteRewardScrollView->UpdateUI();
    // The row is active only if ShowMilestones gave it a goal; otherwise there is nothing to
    // refresh.
    if (lastLineReward->node().ActiveSelf()) lastLineReward->UpdateUI();
    for (auto* button : {btnStart.get(), continuityOpen.get()}) button->interactable = !playing_;
  }

  // Playing -----------------------------------------------------------------------------------------

  struct Catch { int dolls; List<Ref<ItemData>> rewards; };
  // One grab, from the coin to the claw's return; none if the server refused it
  Task<std::optional<Catch>> Play(bool quick) {
    // The request comes before any movement, so a refused grab shows no animation.
    auto answer = co_await asked_.Send(ClawMachinePlayReq(arg->subID));
    if (answer != Errors::S_OK) co_return std::nullopt;
    Catch caught{answer->dollCount, answer->rewards};
    // `caught` lives in the coroutine's frame, so the callback may refer to it while the grab is
    // waited for. A quick grab announces its rewards as the claw goes back; a single one leaves
    // that to PlayOnce.
    co_await clawMachineAin->Grab(caught.dolls, quick, [&] { if (quick) Announce(caught); });
    co_return caught;
  }
  static void Announce(const Catch& caught) {
    constexpr int Line = 39863;
    for (auto& item : caught.rewards)
      Managers::Popup().ShowMiniPushPopup(Format(Managers::String().GetString(Line), caught.dolls,
                                                 item->ItemCount, Minigames::NameOf(item->ItemType)),
                                          0.2f, 0.8f);
  }
  Task<> PlayOnce() {
    // playing_ is tested first, so a tap during a grab does not bring up the notice about coins.
    if (playing_ || !HasCoin()) co_return;
    Busy(true);
    if (auto caught = co_await Play(false)) ShowCatch(*caught);
    // Reached after a refusal as well, so the buttons come back on.
    Busy(false);
  }
  // The texts for one to five dolls have consecutive numbers: three dolls give 39864 + 3 - 1 =
  // 39866 and the great prize sound. Any other count falls back on the first text, without a
  // sound.
  static void ShowCatch(const Catch& caught) {
    constexpr int OneDoll = 39864;                           // and one more text for each further one
    bool known = caught.dolls >= 1 && caught.dolls <= 5;
    if (known) Minigames::PlaySound(caught.dolls < 3 ? "small_prize" : "great_prize");
    auto rewards = New<PBGetReward>();
    rewards->resourceItemDataList = caught.rewards;
    rewards->descStringID = known ? OneDoll + caught.dolls - 1 : OneDoll;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupGetReward, rewards);
  }
  // The flag goes first, because UpdateUI sets the buttons by it.
  void Busy(bool busy) {
    playing_ = busy;
    UpdateUI();
  }

  void AskHowMany() {
    constexpr std::int64_t Most = 99;
    auto coins = ZKUserInfo::GetResourceValue(game_->coinItemType);
    // The outcome of an earlier series may still be open; it makes room for the choice.
    continueIngObj->SetActive(false);
    continueSetObj->SetActive(true);
    continuityStart->interactable = coins > 0;
    // The limit is the smaller of the coins and 99: 40 coins allow 40 grabs, 250 allow 99. The
    // cost shown equals the number of grabs, one coin for each.
    count.Offer(1, std::min(coins, Most), [this](int grabs) {
      txt_Count->SetText(grabs);
      txtcostCount->SetText(grabs);
    });
  }
  // Its outcome stays on the screen until the player closes it.
  Task<> PlayMany(int grabs) {
    if (playing_) co_return;
    continueSetObj->SetActive(false);
    continueIngObj->SetActive(true);
    // A stop from an earlier series is cleared first, or the loop below would end before its first
    // grab.
    stopped_ = false;
    running_ = true;
    Busy(true);
    continuityStop->node().SetActive(true);
    continuityClose->node().SetActive(false);
    continueEffectObj->SetActive(true);
    int dolls = 0;
    // Refers to dolls and grabs in the coroutine's frame, so each call shows the current total.
    auto show = [&](int done) {
      txtcontiuneCount->SetText(done, grabs);
      txtGetDollCount->SetText(dolls);
    };
    show(0);
    // The order of the tests matters: HasCoin comes last, so a series that is finished or stopped
    // does not end with a notice about missing coins. If the coins run out midway, the notice
    // appears and the loop ends.
    for (int done = 1; done <= grabs && !stopped_ && HasCoin(); ++done) {
      auto caught = co_await Play(true);
      // A refusal ends the series but keeps the dolls counted so far.
      if (!caught) break;
      dolls += caught->dolls;
      show(done);
      UpdateUI();
    }
    // However the loop ended, the panel stays open with its totals, and the button to close it
    // replaces the one to stop.
    continuityStop->node().SetActive(false);
    continuityClose->node().SetActive(true);
    continueEffectObj->SetActive(false);
    // Cleared before Busy, so neither flag is set when the screen is refreshed. From here on the
    // back button and the reward notice work again.
    running_ = false;
    Busy(false);
  }

  Ref<EventClawMachineScript> game_;
  // Serves the grabs; each reward row brings a guard of its own to Take.
  RequestGuard asked_{btnStart, continuityOpen};
  bool playing_ = false, running_ = false, stopped_ = false;
};

const Registered<ClawMachineAni> machine("ClawMachineAni");
const RegisteredPopup<PopupEventClawMachine> popup(
    "PopupEventClawMachine", {.example = Examples::Of<PBEventSubID>([](auto& arg) { arg.subID = 1; })});

}  // namespace
