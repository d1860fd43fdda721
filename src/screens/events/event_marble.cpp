// A dice board: the server rolls, and the token walks as it says. Many rolls can be made in a row.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/sound_events.hpp"
#include "core/sound_manager.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "model/rules/records.hpp"
#include "screens/events/marble_parts.hpp"
#include "state/events/event_records.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/events/base_event_form.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/resource_bars.hpp"

using Define::EPOPUP_TYPE;
using Defines::MarbleAction;
using Sounds = SoundEventDispatcher::ESOUND_TYPE;

namespace {

std::int64_t Held(std::int64_t item) { return ZKUserInfo::GetResourceValue(item); }
void Sound(Sounds sound) { SoundEventDispatcher::SoundEvent.Fire(sound); }

// The board screen. Roll is the heart of it: it asks the server, collects the gains, plays the
// dice, lets Walk move the token and then brings the display in line with the record. RollOnce
// calls it a single time, Repeat in a loop with recoveries between. The player's record is fetched
// anew through Mine each time, while board_ keeps the script row of the event shown.
class EventMarble : public BaseEventForm {
 public:
  Links<MarblePointUI> points{this, "points"};
  Link<Node> icon{this, "icon"};                             // the token
  Link<DiceRollAnimation> animation{this, "animation"};
  Link<ZWTMPro> hpText{this, "hpText"}, txtCompleteLine{this, "txtCompleteLine"};  // stamina, and rounds
  Link<Image> hpProgress{this, "hpProgress"};
  // How many dice the player has, and how much of what gives stamina
  Link<UserResourceInfoUI> materialTopBar{this, "materialTopBar"}, staminaItemUI{this, "staminaItemUI"};
  Link<Button> btnRoll{this, "btnRoll"}, btnRecovery{this, "btnRecovery"}, btnRepeatRoll{this, "btnRepeatRoll"};
  Link<Button> skipBack{this, "skipBack"};                   // over all: a tap ends the walk
  Link<EventMarbleCompleteRewardScrollView> lineCompleteRewardScrollView{this, "lineCompleteRewardScrollView"};
  Link<EventMarbleCompleteRewardScrollViewItem> lastLineReward{this, "lastLineReward"};
  Link<Node> repeatObj{this, "repeatObj"};                   // while many rolls are made
  Link<ZWTMPro> repeatCountText{this, "repeatCountText"}, repeatMoveText{this, "repeatMoveText"};
  Link<Button> repeatCancelBtn{this, "repeatCancelBtn"};
  Setting<float> jumpPower{this, "jumpPower", 30};
  Setting<Ref<AudioClip>> bgm{this, "bgm"}, diceMoveAudioClip{this, "diceMoveAudioClip"};
  Setting<bool> repeats{this, "repeats", true};              // a board may offer single rolls only

  // Ties the cells and rewards to the board's rows, puts the parts that show only during a roll
  // out of sight, and then draws the player's state.
  void SetEventForm(const Ref<UserTimeEvent>& event) override {
    BaseEventForm::SetEventForm(event);
    int board = event->eventSubID;
    // Without a record of the player board_ stays null, even if the table knows the board. The
    // subscriptions test board_ for this reason before they call methods that use Mine without a
    // test.
    board_ = Mine() ? Tables().EventMarbleInfo.Find(&EventMarbleInfoScript::subEventType, board) : nullptr;
    if (!board_) return;
    for (auto& cell : points)
      cell->Init(Tables().EventMarblePointInfo.Find(
          &EventMarblePointInfoScript::subEventType, board, [&](auto& row) { return row.marblePoint == cell->point; }));
    std::vector<Ref<EventMarbleCompleteInfoScript>> rounds;
    for (auto& row : Tables().EventMarbleCompleteInfo.All(&EventMarbleCompleteInfoScript::subEventType, board))
      rounds.push_back(row);
    // The last row in table order is shown apart as the final reward and taken out of the list.
    // Rows for 1, 5 and 10 rounds put 10 here and leave 1 and 5 below; a board without rows passes
    // null.
    lastLineReward->Init(rounds.empty() ? nullptr : rounds.back());
    if (!rounds.empty()) rounds.pop_back();
    lineCompleteRewardScrollView->SetItemList(rounds);
    repeatObj->SetActive(false);
    skipBack->node().SetActive(false);
    animation->node().SetActive(false);
    // UpdateUI moves the bar from where it stands, so it starts empty and runs up to its value
    // when the form opens.
    hpProgress->fillAmount = 0;
    UpdateUI();
    lineCompleteRewardScrollView->ShowNext(Mine()->rewardCycle);
    Managers::Sound().Play(bgm.value, Define::Sound::AnotherBgm);
  }

 private:
  using BaseEventForm::UpdateUI;
  void Start() override {
    // The test comes before the request, so a roll that can't be paid ends with a notice and
    // nothing is sent.
    btnRoll->clicked.SubscribeFirst(1, this, [this] { if (CanRoll()) Run(RollOnce()); });
    btnRecovery->clicked.SubscribeFirst(1, this, [this] {
      if (!Mine()->stamina) return ShowPush(NoStamina);
      asked_.Send(MarbleStaminaRecoveryReq(Info->eventSubID, 1));
    });
    btnRepeatRoll->clicked.SubscribeFirst(0.5, this, [this] { if (CanRoll()) AskHowMany(); });
    repeatCancelBtn->clicked.Subscribe(this, [this] {
      cancelled_ = true;                                     // after the walk that goes on
      repeatCancelBtn->node().SetActive(false);
    });
    skipBack->clicked.Subscribe(this, [this] { skip_ = true; });
    auto& events = Managers::Server().Events();
    // While many rolls run, blockUI holds this back: UpdateUI places the token and would cut its
    // jump short. Roll updates the display after each walk anyway.
    events.OnMarbleCompleteCycleRewardAck.Subscribe(this, [this] { if (board_ && !blockUI) UpdateUI(); });
    events.OnMarbleStaminaRecoveryAck.Subscribe(this, [this] {  // also between many rolls
      if (!board_) return;
      UpdateUI();
      Sound(Sounds::EVENT_MARBLE_RECOVERY);
    });
    // Only the buttons follow a changed resource. A full update would also put the token on its
    // final cell, though it may still be walking there.
    ZKUserInfo::my.OnChangeResource.Subscribe(this, [this] { if (board_) ShowButtons(); });
    NextUpdate(this, [this] { if (board_) PlaceToken(); });  // the cells have their places now
  }
  void OnDisable() override {
    Managers::Sound().SetFocusAnotherBgm(false);
    // Gains that no popup has shown yet are shown on the way out. ShowGains empties the list, so
    // they don't come up a second time.
    if (!gains_.empty()) ShowGains();                        // a new day closes the window, whatever goes on there
  }

  Ref<EventMarbleData> Mine() const { return Info ? ZKUserInfo::GetEventMarble(Info->eventSubID) : nullptr; }
  // The record counts what was used: with 100 at most and 70 in the record, 30 are left.
  int Stamina() const { return board_->staminaMax - Mine()->stamina; }
  // Tells the player what is missing, stamina before dice, and gives false. It is both a test and
  // a notice, so it belongs at a tap and not in code that merely draws.
  bool CanRoll() const {
    constexpr int NoDice = 38145;
    if (Stamina() < board_->staminaReduceCount) return ShowPush(NoStamina), false;
    if (!Held(board_->diceItemType)) return ShowPush(NoDice), false;
    return true;
  }

  // Needs board_ and the player's record; neither is tested here, so callers must be sure of them.
  void UpdateUI() {
    auto mine = Mine();
    hpText->SetText(Stamina(), board_->staminaMax);
    txtCompleteLine->SetText(mine->completeCycle);
    // A board with a maximum of 0 would divide by zero, so its bar stays empty.
    Tweens::Fill(*hpProgress, board_->staminaMax ? float(Stamina()) / float(board_->staminaMax) : 0, 0.5f);
    materialTopBar->Init(board_->diceItemType);
    staminaItemUI->Init(board_->staminaChargeItemType);
    ShowButtons();
    PlaceToken();
  }
  void ShowButtons() {
    // The recovery button takes over only when stamina is short and there is an item to recover
    // with. Without such an item the roll button stays, and a tap on it brings the notice from
    // CanRoll.
    bool rolls = Stamina() >= board_->staminaReduceCount || !Held(board_->staminaChargeItemType);
    btnRoll->node().SetActive(rolls);
    btnRecovery->node().SetActive(!rolls);
    btnRepeatRoll->node().SetActive(rolls && repeats);
  }

  // The token ---------------------------------------------------------------------------------------

  MarblePointUI* CellOf(int number) const {
    auto cell = std::ranges::find(points, number, [](auto& cell) { return cell->point.value; });
    return cell == points.end() ? nullptr : cell->get();
  }
  // The middle is worked out in the cell's own space and then turned into a world position, so it
  // is right wherever the cell has its pivot.
  static Vec3 MiddleOf(const MarblePointUI& cell) {
    auto middle = cell.node().rect()->Area().Center();
    return cell.node().ToWorld({middle.x, middle.y, 0});
  }
  void PlaceToken() {
    // A position below 1 is taken as the first cell, so a token that hasn't moved yet stands on
    // the board too.
    auto* cell = CellOf(std::max(1, int(Mine()->currentPoint)));
    if (!cell) return;
    // A jump that is still running would go on writing its own position over the one set here.
    Tween::Kill(*icon);
    icon->SetWorldPosition(MiddleOf(*cell));
    TurnFrom(*cell);
  }
  void TurnFrom(const MarblePointUI& cell) {                 // to the cell after it; up and down it looks as before
    constexpr float TurnSeconds = 0.3f;
    auto* next = CellOf(cell.NextPoint());
    // Compares the two cells sideways. From x 100 to x 40 the way is -60 and the token turns by
    // 180 degrees; a way to the right turns it back to 0. Without a next cell the way is 0 and it
    // stays as it is.
    auto way = next ? next->node().WorldPosition().x - cell.node().WorldPosition().x : 0;
    if (way != 0) Tween::Rotate(*icon, {0, way < 0 ? 180.f : 0, 0}, TurnSeconds);
  }
  // One cell after the other, unless the player has seen enough.
  Task<> Walk(List<Ref<EventMarbleAction>> moves, bool quick) {
    constexpr float StepSeconds = 0.3f, QuickSeconds = 0.1f, SkillSeconds = 0.5f, AgainSeconds = 1.5f;
    constexpr int OnceMore = 38250;
    // Cleared here and not after the walk, so a tap that came before the first step, such as
    // during the dice, doesn't end this walk.
    skip_ = false;
    for (auto& move : moves) {
      ++moved_;
      // The token stops where it is; Roll then calls UpdateUI, which puts it on the cell of the
      // record.
      if (skip_) break;
      auto* cell = CellOf(move->currentPoint);
      if (cell) {
        // The jump works in the space of the token's parent, so the world position of the cell has
        // to be converted first.
        Tween::Jump(*icon, icon->Parent()->ToLocal(MiddleOf(*cell)), jumpPower, 1, quick ? QuickSeconds : StepSeconds);
        TurnFrom(*cell);
      }
      Managers::Sound().PlayAudioClipEffectSound(diceMoveAudioClip.value);
      co_await Seconds(StepSeconds);
      // The start cell comes first: a move that reaches it sounds as a completed round, whatever
      // its action is. Moves back or forward by a cell's effect get a pause of their own, so that
      // the next jump can be told from the dice's steps.
      if (move->currentPoint == board_->startPoint) Sound(Sounds::EVENT_MARBLE_ADD_COMPLETE_CYCLE);
      else if (move->action == MarbleAction::EndReroll) Sound(Sounds::EVENT_MARBLE_ONE_MORE);
      else if (move->action == MarbleAction::EndBack || move->action == MarbleAction::EndNext) {
        Sound(move->action == MarbleAction::EndBack ? Sounds::EVENT_MARBLE_BACK_MOVE : Sounds::EVENT_MARBLE_NEXT_MOVE);
        co_await Seconds(SkillSeconds);
      }
    }
    // Looks at the list and not at how far the token came, so the notice of another roll appears
    // even if the walk was ended by a tap.
    if (moves.empty() || moves.back()->action != MarbleAction::EndReroll) co_return;
    ShowPush(OnceMore);
    co_await Seconds(AgainSeconds);
  }

  // Rolls -------------------------------------------------------------------------------------------

  // Throws the dice; false when the server refused. What it brings is the player's from then on.
  Task<bool> Roll(bool quick) {
    auto answer = co_await asked_.Send(MarbleStartReq(Info->eventSubID));
    if (answer != Errors::S_OK) co_return false;
    // Collected before the dice and the walk are shown, so OnDisable still has them if the window
    // closes midway. Costs arrive as negative counts: of -1 dice and +50 of a reward, only the 50
    // are kept.
    for (auto& change : answer->addDatas->changeItems)       // without what the roll has cost
      if (change->changeData->ItemCount > 0) ExtendedHelper::AddItem(gains_, *change->changeData);
    skipBack->node().SetActive(true);
    co_await animation->Roll(answer->resultRoll);
    constexpr Sounds starts[] = {Sounds::EVENT_MARBLE_START_ROLL1, Sounds::EVENT_MARBLE_START_ROLL2,
                                 Sounds::EVENT_MARBLE_START_ROLL3};
    Sound(starts[Random::Range(0, 3)]);
    co_await Walk(answer->marbleMoveInfo, quick);
    skipBack->node().SetActive(false);
    // Comes after the walk because it sets the token down at once; done earlier, it would give the
    // result away.
    UpdateUI();
    co_return true;
  }
  void ShowGains() {
    auto rewards = New<PBGetReward>();
    // The exchange leaves gains_ empty while the popup gets the full list, so later rolls start a
    // new sum.
    rewards->resourceItemDataList = std::exchange(gains_, List<Ref<ItemData>>::Empty());
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, rewards);
  }
  Task<> RollOnce() {
    // A refused roll opens no popup, and neither does one that brought nothing.
    if (co_await Roll(false) && !gains_.empty()) ShowGains();
  }

  void AskHowMany() {
    auto ask = New<PBMarbleRepeat>();
    ask->marbleData = Mine();
    ask->marbleScriptInfo = board_;
    // The popup holds a handle to the form, not the form itself. If the form is gone by the time
    // the player confirms, the action does nothing.
    ask->startAction = [self = Handle(this)](int count) { if (self) self->Run(self->Repeat(count)); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupMarbleRepeat, ask);
  }
  // Recovers as often as it needs to. Whatever ends it, the player sees what he has got, and may leave again.
  Task<> Repeat(int count) {
    blockUI.Set(true);
    cancelled_ = false;
    moved_ = 0;
    repeatObj->SetActive(true);
    repeatCancelBtn->node().SetActive(true);
    // done grows only right before a roll, so a recovery costs none of the rolls asked for. With 3
    // rolls wanted and stamina for 2, the loop makes roll 1, roll 2, a recovery and roll 3. One
    // charge may not be enough; then the next turn recovers again.
    for (int done = 0; done < count && !cancelled_;) {
      if (Stamina() < board_->staminaReduceCount) {
        // A refusal leaves the loop with break, here and after a roll, so that the lines below
        // still remove the overlay and release the window.
        if (co_await asked_.Send(MarbleStaminaRecoveryReq(Info->eventSubID, 1)) != Errors::S_OK) break;
        continue;
      }
      // Counts up first, so the text reads 1 of 3 during the first roll.
      repeatCountText->SetText(++done, count);
      repeatMoveText->SetText(moved_);
      if (!co_await Roll(true)) break;
    }
    repeatObj->SetActive(false);
    blockUI.Set(false);
    UpdateUI();
    ShowGains();
  }

  static constexpr int NoStamina = 38144;
  Ref<EventMarbleInfoScript> board_;
  // One guard serves rolls and recoveries alike and is tied to all three buttons that lead to
  // them.
  RequestGuard asked_{btnRoll, btnRecovery, btnRepeatRoll};
  // skip_ ends a single walk and is cleared by the next one; cancelled_ ends the series after the
  // roll in progress and is cleared by Repeat.
  bool skip_ = false, cancelled_ = false;
  // Steps counted by Walk; Repeat sets it to 0, so the text shows those of the current series.
  int moved_ = 0;
  List<Ref<ItemData>> gains_ = List<Ref<ItemData>>::Empty();  // that the player hasn't seen yet
};

// How many rolls, and what they cost
class PopupMarbleRepeat final : public PopupOf<PBMarbleRepeat> {
 public:
  Link<ZWTMPro> repeatCountText{this, "repeatCountText"};
  CountPicker count{this, "repeatSlider", "plusBtn", "minusBtn"};
  Link<Button> maxBtn{this, "maxBtn"}, cancelBtn{this, "cancelBtn"}, confirmBtn{this, "confirmBtn"};
  Link<ResourceIconUI> costResourceIcon1{this, "costResourceIcon1"}, costResourceIcon2{this, "costResourceIcon2"};
  Link<ZWTMPro> costResourceText1{this, "costResourceText1"}, costResourceText2{this, "costResourceText2"};

 private:
  void Start() override {
    constexpr std::int64_t Most = 99;
    cancelBtn->clicked.Once(this, [this] { Close(); });
    confirmBtn->clicked.Once(this, [this] {
      // The count is handed over while the popup is still open; the form starts its rolls from
      // there.
      if (arg->startAction) arg->startAction(count.Count());
      Close();
    });
    maxBtn->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
    Managers::Popup().OnClosePopupSubject.Subscribe(this, [this](bool) {  // a new day closes the event window
      if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupEvent)) Close();
    });
    // Stands after the buttons are connected, so the popup can be closed even when it has nothing
    // to show.
    if (!arg->marbleScriptInfo || !arg->marbleData) return;
    costResourceIcon1->Init(arg->marbleScriptInfo->diceItemType);
    costResourceIcon2->Init(arg->marbleScriptInfo->staminaChargeItemType);
    count.Offer(1, [=, this] { return std::min(Most, GetMarbleRepeatCount()); }, [this](int rolls) { Show(rolls); });
  }
  // How many rolls the player can pay for, by dice and by stamina, with every charge item used. 3
  // items of 20 each, a maximum of 100 and 70 used give 60 + 100 - 70 = 90; at 10 a roll that is
  // 9. With 40 dice the smaller number, 9, is the limit.
  std::int64_t GetMarbleRepeatCount() const {
    auto& board = *arg->marbleScriptInfo;
    // Keeps the division below from a zero cost.
    if (board.staminaReduceCount < 1) return 0;
    auto stamina =
        Held(board.staminaChargeItemType) * board.staminaChargeCount + board.staminaMax - arg->marbleData->stamina;
    return std::min(Held(board.diceItemType), stamina / board.staminaReduceCount);
  }
  void Show(int rolls) {
    auto& board = *arg->marbleScriptInfo;
    // The stamina needed beyond what is left. 9 rolls at 10 with 70 of 100 used need 90 + 70 - 100
    // = 60 more; 2 rolls give -10, so no charge item is shown as spent.
    auto lacks = rolls * board.staminaReduceCount + arg->marbleData->stamina - board.staminaMax;
    repeatCountText->SetText(rolls);
    costResourceText1->SetText(rolls);
    costResourceText2->SetText(lacks < 1 ? 0 : std::max(1, lacks / std::max(1, int(board.staminaChargeCount))));
  }
};

const Registered<EventMarble> form("EventMarble");
const RegisteredPopup<PopupMarbleRepeat> popup(
    "PopupMarbleRepeat", {.example = Examples::Of<PBMarbleRepeat>([](auto& arg) {
                            // The example pairs an empty record with the board of sub type 1, as
                            // Start shows costs only when both are there.
                            arg.marbleData = New<EventMarbleData>();
                            arg.marbleScriptInfo =
                                Tables().EventMarbleInfo.Find(&EventMarbleInfoScript::subEventType, 1);
                          })});

}  // namespace
