// Bingo: capsules open the numbers of a board. Complete lines bring rewards, and so does their number over all boards.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/popups/minigames.hpp"
#include "model/rules/rewards.hpp"
#include "screens/minigames/bingo_board.hpp"
#include "state/events/event_records.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/resource_bars.hpp"

using Defines::TimeEventType;

namespace {

// The scene sets index, which ties this item to one entry of Bingo::Lines. Init fills in the
// reward once, Show follows the board, and the popup itself switches getEffect when the line is
// completed.
class BingoLineRewardListItem final : public Component {     // beside the line that it is for
 public:
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<Node> completeObj{this, "completeObj"}, getEffect{this, "getEffect"};
  Setting<int> index{this, "index"};                         // the line's number, from 1

  // The index is held within 1 to 12, so the array access stays in range whatever the scene says.
  // Index 7 gives Lines[6], the second column: 2, 7, 12, 17 and 22.
  Bingo::Cells Cells() const {
    return Bingo::Lines[std::size_t(std::clamp(index.value, 1, int(Bingo::Lines.size())) - 1)];
  }
  // The table may have no reward for this line. Then row is null and only the reward is hidden.
  void Init(const Ref<EventBingoRewardScript>& row) {
    getEffect->SetActive(false);
    rewardUI->node().SetActive(bool(row));
    if (row) rewardUI->Init(row->rewardType, row->rewardCount);
  }
  void Show(Bingo::Cells board) { completeObj->SetActive(Bingo::Holds(board, Cells())); }
};

// The board lives in the player's EventBingoData, not here. A draw or a reset sends a request, and
// UpdateUI then reads the record afresh and redraws everything. What was open before a draw is
// kept aside, so that the show can tell new lines from old ones.
class PopupEventBingo final : public PopupOf<PBEventSubID> {
 public:
  Link<ZWTMPro> title{this, "title"}, subTitle{this, "subTitle"}, remaningTime{this, "remaningTime"};
  Link<ZWTMPro> txtCompleteLine{this, "txtCompleteLine"};    // lines so far
  Link<EventBingoScrollView> bingoScrollView{this, "bingoScrollView"};
  Link<Node> dimmObject{this, "dimmObject"};                 // behind the numbers while one is chosen
  Links<BingoLineRewardListItem> lineRewardList{this, "lineRewardList"};
  Link<MilestoneList> lineCompleteRewardScrollView{this, "lineCompleteRewardScrollView"};
  Link<Machine> slotMachineAin{this, "slotMachineAin"};
  Link<BingoCapsuleOpenEffect> efCapsuleOpen{this, "efCapsuleOpen"};
  Link<UserResourceInfoUI> normalResource{this, "normalResource"}, magicResource{this, "magicResource"},
      materialTopBar{this, "materialTopBar"};  // capsules, and what a new board costs
  Link<ZWTMPro> txtCapsuleCountMultiNormal{this, "txtCapsuleCountMultiNormal"}, txtRestCount{this, "txtRestCount"};
  Link<Button> btnClose{this, "btnClose"}, btnCapsuleNormal{this, "btnCapsuleNormal"},
      btnCapsuleMultiNormal{this, "btnCapsuleMultiNormal"};
  Link<Button> btnCapsuleMagic{this, "btnCapsuleMagic"};     // the player chooses the number,
  Link<Button> rbtnReleaseSelectMode{this, "rbtnReleaseSelectMode"};  // or not after all
  Link<Button> btnReset{this, "btnReset"};

 private:
  void Start() override {
    // Subscribed before the early return below, so the popup can be closed even when there is no
    // game to play.
    btnClose->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    efCapsuleOpen->node().SetActive(false);
    auto event = ZKUserInfo::GetUserTimeEvent(TimeEventType::BingoEvent, arg->subID);
    auto row = Tables().EventInfo.Find(&EventInfoScript::eventType, TimeEventType::BingoEvent,
                                       [&](auto& one) { return one.eventSubID == arg->subID; });
    game_ = Tables().EventBingoInfo.Find(&EventBingoInfoScript::eventSubID, arg->subID);
    // A null game_ stands for each way the event can be absent: no event for the player, no row in
    // either table, or no bingo record. The buttons then stay off and none of the handlers that
    // use game_ or Mine() is attached.
    if (!event || !row || !Mine()) game_ = nullptr;
    for (auto* button : {btnCapsuleNormal.get(), btnCapsuleMultiNormal.get(), btnCapsuleMagic.get(), btnReset.get()})
      button->interactable = bool(game_);
    if (!game_) return;
    btnCapsuleNormal->clicked.SubscribeFirst(1, this, [this] { DrawCapsules(1); });
    btnCapsuleMultiNormal->clicked.SubscribeFirst(1, this, [this] { DrawCapsules(CalculateAbleToUseBingo()); });
    // This only enters the choosing mode. No request goes out until a number is tapped, so leaving
    // the mode again costs nothing.
    btnCapsuleMagic->clicked.Subscribe(this, [this] {
      if (Held(game_->magicCapsuleType) < 1) return ShowPush(NothingToPlayWith, PushState::DOWN);
      Choose(true);
    });
    rbtnReleaseSelectMode->clicked.Subscribe(this, [this] { Choose(false); });
    // Outside the choosing mode a tap is ignored. Within it, the tapped number goes to the server
    // as the only one chosen.
    bingoScrollView->OnItemClick.SubscribeFirst(0.3, this, [this](EventBingoScrollViewItem* cell) {
      if (bingoScrollView->IsChoosing()) Run(Draw(true, {cell->Number()}, 1));
    });
    btnReset->clicked.SubscribeFirst(0.3, this, [this] { Run(AskReset()); });

    title->SetStringID(row->titleStr);
    subTitle->SetStringID(row->descStr);
    Minigames::ShowTimeLeft(*remaningTime, *event, [this] { return drawing_; });
    for (auto& line : lineRewardList)
      line->Init(Tables().EventBingoReward.Find(&EventBingoRewardScript::eventSubID, arg->subID,
                                                [&](auto& one) { return one.lineCompleteNumber == line->index; }));
    // Changes that arrive during a draw are passed over here; the UpdateUI at the end of Draw
    // catches up with them.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { if (!drawing_) ShowHeld(); });
    ShowMilestones();
    UpdateUI();
    Tweens::FadeIn(bingoScrollView->node(), 0.3f);
  }

  Ref<EventBingoData> Mine() const { return ZKUserInfo::GetEventBingo(arg->subID); }
  static std::int64_t Held(std::int64_t item) { return ZKUserInfo::GetResourceValue(item); }
  // No more capsules can be used than there are closed numbers. With 22 of the 25 open and 10
  // capsules held this is min(3, 10) = 3; with a full board it is 0.
  int CalculateAbleToUseBingo() const {
    return int(std::min<std::int64_t>(Bingo::Numbers - std::popcount(std::uint64_t(Mine()->bingoData)),
                                      Held(game_->capsuleType)));
  }

  void ShowMilestones() {
    std::vector<Milestone> goals;
    // Each goal reads the record anew whenever it is asked for its progress, so the list needs no
    // new goals after a draw, only its own UpdateUI.
    for (auto& row : Tables().EventBingoLineReward.All(&EventBingoLineRewardScript::eventSubID, arg->subID))
      goals.push_back({row->lineCompleteCount,
                       ExtendedHelper::RewardsOf(*row),
                       [id = arg->subID] {
                         auto mine = ZKUserInfo::GetEventBingo(id);
                         return std::pair(int(mine->completeLine), int(mine->rewardLine));
                       },
                       [this](RequestGuard& asked) { Run(Take(asked)); }});
    lineCompleteRewardScrollView->SetItemList(goals);
  }
  Task<> Take(RequestGuard& asked) {
    if (co_await asked.Send(BigoCompleteLineRewardReq(arg->subID)) == Errors::S_OK)
      lineCompleteRewardScrollView->UpdateUI();
  }

  // Needs game_ and the record, so it runs only once Start has found both. It also ends the
  // choosing mode, which makes it the common end of a draw, a reset and the opening of the popup.
  void UpdateUI() {
    auto mine = Mine();
    txtCompleteLine->SetText(mine->completeLine);
    ShowHeld();
    bingoScrollView->Show(mine->bingoData);
    Choose(false);
    for (auto& line : lineRewardList) line->Show(mine->bingoData);
    lineCompleteRewardScrollView->UpdateUI();
    // This also catches a board that was already full when the popup opened. Reset calls UpdateUI
    // again after a successful answer, and the new board then ends the round.
    if (mine->bingoData == Bingo::Full) Run(Reset());        // a new board, at no cost
  }
  void ShowHeld() {
    normalResource->Init(game_->capsuleType);
    magicResource->Init(game_->magicCapsuleType);
    materialTopBar->Init(game_->resetCostType);
    // The label reads at least 2, while the button works only from 2 upwards. With one capsule it
    // says 2 and is off.
    txtCapsuleCountMultiNormal->SetText(std::max(2, CalculateAbleToUseBingo()));
    txtRestCount->SetText(game_->resetCostCount);
    btnCapsuleMultiNormal->interactable = !drawing_ && CalculateAbleToUseBingo() > 1;
    for (auto* button : {btnCapsuleNormal.get(), btnCapsuleMagic.get(), btnReset.get()})
      button->interactable = !drawing_;
  }
  // The two buttons take turns: one enters the mode, the other leaves it, and only one of them is
  // active at a time.
  void Choose(bool on) {
    bingoScrollView->SetMagicCapsuleSelectMode(on);
    dimmObject->SetActive(on);
    btnCapsuleMagic->node().SetActive(!on);
    rbtnReleaseSelectMode->node().SetActive(on);
  }

  // Drawing -----------------------------------------------------------------------------------------

  void DrawCapsules(int count) {
    constexpr int BoardIsFull = 34399;
    if (Held(game_->capsuleType) < 1) return ShowPush(NothingToPlayWith, PushState::DOWN);
    if (Mine()->bingoData == Bingo::Full) return ShowPush(BoardIsFull, PushState::DOWN);
    // An empty list leaves the choice of numbers to the server; they come back in selectBingo.
    Run(Draw(false, List<std::int32_t>::Empty(), count));
  }
  // No other draw begins before the show is over, however it goes.
  Task<> Draw(bool magic, List<std::int32_t> chosen, int count) {
    // The exchange tests and sets the flag in one step, before the first wait, so a second tap
    // finds it set. ShowHeld then switches the buttons off.
    if (std::exchange(drawing_, true)) co_return;
    ShowHeld();
    // Taken before the request, because ShowLines compares it with the record as it stands after
    // the answer.
    auto before = Mine()->bingoData;
    auto answer = co_await asked_.Send(CallBigoNumberReq(arg->subID, magic, chosen, count));
    if (answer == Errors::S_OK) {
      Choose(false);
      co_await ShowDraw(answer->selectBingo, magic);
      co_await ShowLines(before);
      Minigames::ShowRewards(answer->rewards);
    }
    // This must come before UpdateUI: the buttons are set from the flag, and Reset, which a full
    // board calls for, does nothing while it is set. A refused request gets here too, having
    // skipped the show.
    drawing_ = false;
    UpdateUI();
  }
  // Each step waits for the one before it. The capsules' step ends only when the player closes it,
  // so the stamps fall on a board that can be seen.
  Task<> ShowDraw(List<std::int32_t> numbers, bool magic) {
    if (numbers.empty()) co_return;
    Minigames::PlaySound("capsule");
    co_await slotMachineAin->Play("play");
    Minigames::PlaySound(magic ? "great_prize" : "small_prize");
    co_await slotMachineAin->Play(magic ? "result_sp" : "result_nl");
    slotMachineAin->Rest();
    co_await efCapsuleOpen->Open(numbers, magic);
    co_await bingoScrollView->StempAni(numbers);
  }
  // A line counts as new if all its numbers are open now and were not before. With 1 to 4 open,
  // drawing 5 completes the first row: 31 holds 31, but 15 does not. The centre, 13, can complete
  // four lines at once.
  Task<> ShowLines(Bingo::Cells before) {                    // side by side
    std::vector<Task<>> lines;
    for (auto line : Bingo::Lines)
      if (Bingo::Holds(Mine()->bingoData, line) && !Bingo::Holds(before, line)) lines.push_back(ShowLine(line));
    if (!lines.empty()) co_await All(std::move(lines));
  }
  // The reward beside the line is found by comparing cells, not by index. Its effect starts once
  // the glow has gone through the line, and lasts one second.
  Task<> ShowLine(Bingo::Cells cells) {
    Minigames::PlaySound("line");
    co_await bingoScrollView->Glow(cells);
    for (auto& line : lineRewardList) if (line->Cells() == cells) line->getEffect->SetActive(true);
    co_await Seconds(1);
    for (auto& line : lineRewardList) line->getEffect->SetActive(false);
  }

  // A new board -------------------------------------------------------------------------------------

  Task<> AskReset() {
    constexpr int Question = 34321, NothingToPay = 34401;
    if (Held(game_->resetCostType) < 1) co_return ShowPush(NothingToPay, PushState::DOWN);
    // The cost is the server's business; this side sends the request only after a yes.
    if (co_await Ask(Question) == Answer::Yes) co_await Reset();
  }
  // Both the paid reset and the free one end here. If the request fails, the old board stays on
  // the screen.
  Task<> Reset() {
    if (!drawing_ && co_await asked_.Send(BigoResetReq(arg->subID)) == Errors::S_OK) UpdateUI();
  }

  static constexpr int NothingToPlayWith = 34398;
  Ref<EventBingoInfoScript> game_;
  // Draws and resets share this one guard. It is declared after the buttons because members are
  // built in that order and it is given them.
  RequestGuard asked_{btnCapsuleNormal, btnCapsuleMultiNormal, btnCapsuleMagic, btnReset};
  bool drawing_ = false;
};

const Registered<BingoLineRewardListItem> line("BingoLineRewardListItem");
const RegisteredPopup<PopupEventBingo> popup("PopupEventBingo",
                                             {.example = Examples::Of<PBEventSubID>([](auto& arg) { arg.subID = 1; })});

}  // namespace
