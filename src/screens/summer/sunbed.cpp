// Talks by the sea, one a day. Who has listened to the end gets something; later they can be heard again.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "screens/minigames/game_parts.hpp"
#include "state/icons.hpp"
#include "state/minigames/summer_event.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

using Line = Ref<SummerEventDialogueScript>;

// Init is called once with what the answer does; Show is called for line after line, with null
// while the text is still being typed.
class SummerEventDialogueSelectButton final : public Component {  // an answer
 public:
  Link<Button> selectBtn{this, "selectBtn"};
  Link<ZWTMPro> selectText{this, "selectText"};
  Link<Node> selectedObj{this, "selectedObj"};

  void Show(const Line& answer) {                            // none hides it
    node().SetActive(bool(answer));
    // A hidden answer keeps its old text, which nobody sees before the next Show replaces it.
    if (answer) selectText->SetStringID(answer->descStrID);
  }
  void Init(std::function<void()> chosen) {
    selectBtn->clicked.SubscribeFirst(1, this, [this, chosen] { Run(Select(chosen)); });
  }

 private:
  void Start() override { selectedObj->SetActive(false); }
  Task<> Select(std::function<void()> chosen) {
    constexpr float Answering = 0.3f;
    selectedObj->SetActive(true);                            // for as long as the talk is open
    Tween::PunchScale(selectBtn->node(), {0.06f, 0.06f, 0}, Answering, 2);
    // The choice is passed on only after the pause, so that the mark and the punch are seen before
    // the next line hides the button.
    co_await Seconds(Answering);
    chosen();
  }
};

// One of two answers: a first tap chooses it, a second one gives it.
class SummerEventSunbedDialogueSelectButton final : public Component {
 public:
  Link<Button> selectBtn{this, "selectBtn"};
  Link<Node> selectedObj{this, "selectedObj"};
  Link<SummerEventSunbedDialogueSelectButton> otherBtn{this, "otherBtn"};

  // Tapping A marks it and tapping A again gives it. Tapping A and then B moves the mark to B and
  // gives nothing, so B needs a second tap of its own.
  void Init(std::function<void()> given) {
    Choose(false);
    selectBtn->clicked.SubscribeFirst(0.5, this, [this, given] {
      if (chosen_) given();
      else Choose(true);
      // The other one loses its mark on either tap, so that both are never chosen at once.
      otherBtn->Choose(false);
    });
  }

 private:
  // The flag and the mark are set in one step and can't drift apart.
  void Choose(bool chosen) { selectedObj->SetActive(chosen_ = chosen); }
  bool chosen_ = false;
};

// A talk is a set of nodes: rows with the same index are one spoken line and its answers, and
// nextIndex leads from a row to the next node. Show puts a node on the screen, Follow and GoOn
// pick the row to go on from, and GoTo either shows the next node or ends the talk.
class PopupSummerEventSunbed final : public PopupOf<PBSummerEventSunbed> {
 public:
  Link<Figure> skeleton{this, "skeleton"};                   // who speaks
  Link<Image> backImg{this, "backImg"};
  // The third one goes on with the dialogue.
  Link<Button> closeBtn{this, "closeBtn"}, skipBtn{this, "skipBtn"}, dialogBtn{this, "dialogBtn"};
  Link<ZWTMPro> dayText{this, "dayText"}, nameText{this, "nameText"}, dialogueText{this, "dialogueText"};
  Link<SummerEventDialogueSelectButton> selectOneBtn{this, "selectOneBtn"}, selectTwoBtn{this, "selectTwoBtn"};
  Setting<float> typingDelay{this, "typingDelay", 0.01f}, lockDelayTime{this, "lockDelayTime", 0.3f};

  void PressBackButton() override {
    if (!Opens()) PopupBase::PressBackButton();              // an answer that doesn't come holds nobody
  }

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    dialogBtn->clicked.SubscribeFirst(1, this, [this] { GoOn(); });
    skipBtn->clicked.SubscribeFirst(1, this, [this] { if (!Locked()) End(); });
    selectOneBtn->Init([this] { Follow(1); });
    selectTwoBtn->Init([this] { Follow(2); });
    opened_ = Clock::Game();
    auto mine = Mine();
    // Without a record the last day counts as -1. Below 1 there is no talk: the stage is cleared,
    // skipping is hidden, and only closing is left.
    int last = mine ? LastDay() : -1;
    skipBtn->node().SetActive(last > 0);
    if (last < 1) return Show({});
    // The day after the last reward, but none that hasn't come yet. With 2 rewards taken and last
    // day 5 it is day 3; with 5 taken it stays at 5, and that talk is heard again.
    int day = std::min(mine->rewardIndex + 1, last);
    day_ = DataManager::GetSummerEventDialoguesByDay(arg->summerEventID, day);
    dayText->SetText(day);
    // A talk begins at index 1, so a day's rows need a node with that number.
    Show(NodeOf(1));
  }
  Ref<UserSummerEventCommuntyData> Mine() const { return ZKUserInfo::GetSummerEventCommuntyData(arg->summerEventID); }
  int LastDay() const { return ZKUserInfo::GetLastCommunityDayIndex(Mine()->dayIndex, arg->summerEventID); }
  // For the first moments after opening no tap counts, so that the one that opened the popup can't
  // also close it or skip a line.
  bool Opens() const { return Clock::Game() - opened_ < lockDelayTime; }
  bool Locked() const { return asked_.Waiting() || Opens(); }

  // Lines -------------------------------------------------------------------------------------------

  // A line, and up to two answers to it
  List<Line> NodeOf(int index) const { return FindAll(day_, &SummerEventDialogueScript::index, index); }
  void Show(List<Line> lines) {
    lines_ = lines;
    auto line = Find(lines, &SummerEventDialogueScript::isButton, false);
    for (auto* answer : {selectOneBtn.get(), selectTwoBtn.get()}) answer->Show(nullptr);
    nameText->SetPlain("");
    dialogueText->SetPlain("");
    // One row is a line alone and three are a line with two answers; both leave the button on. Two
    // rows are a line with one answer, which has to be tapped itself.
    dialogBtn->interactable = lines.size() != 2;             // a single answer is the only way on
    if (!line) return skeleton->node().SetActive(false);
    nameText->SetStringID(line->nameID);
    Run(Icons::LoadAFKBackgroundImage(backImg, std::max(0, int(line->backImgIndex))));
    // The number rises once for the node, and both tasks get the same one. When the next node
    // raises it again, whatever is still loading or typing for this one is out of date.
    Run(ShowSpeaker(line, ++turn_));
    Run(Type(line, turn_));
  }
  Task<> ShowSpeaker(Line line, int turn) {
    constexpr Color Dimmed{0.45f, 0.45f, 0.45f, 1};
    // The figure is loaded only when somebody else speaks. A line without a speaker merely hides
    // it and keeps speaker_, so the same unit can return without loading.
    if (line->unitID > 0 && line->unitID != speaker_) {
      auto figure = co_await Icons::GetUnitDetailData(line->unitID);
      // The talk may have moved on during the load; a late figure must not replace that of the
      // newer line.
      if (turn != turn_) co_return;
      speaker_ = line->unitID;
      skeleton->SetData(figure);
      skeleton->Play("idle", true);
    }
    skeleton->node().SetActive(line->unitID > 0);
    skeleton->tint = line->isDimmed ? Dimmed : Color{};
  }
  Task<> Type(Line line, int turn) {                         // the answers come once all is said
    auto text = Managers::String().GetString(line->descStrID);
    // The time grows with the text, so the speed stays the same: 50 characters at 0.01 take half a
    // second.
    co_await Tweens::Type(*dialogueText->text(), text, typingDelay * float(CountCharacters(text))).Ended();
    // GoOn doesn't wait for the typing to end, so the line may have been left by now, and its turn
    // is over before lines_ is read for answers.
    if (turn != turn_) co_return;
    selectOneBtn->Show(lines_.size() > 1 ? lines_[1] : nullptr);
    selectTwoBtn->Show(lines_.size() > 2 ? lines_[2] : nullptr);
  }
  void Follow(std::size_t answer) {
    // The bound covers a node with fewer answers than buttons.
    if (!Locked() && answer < lines_.size()) GoTo(lines_[answer]->nextIndex);
  }
  void GoOn() {
    constexpr int Answer = 62775;
    if (Locked() || lines_.empty()) return;
    int next = lines_[0]->nextIndex;
    // A line that leads to itself is a question: going on would only repeat it, so the player is
    // told to answer.
    next == lines_[0]->index ? ShowPush(Answer) : GoTo(next);
  }
  void GoTo(int next) {
    constexpr int ToTheReward = -1, Leave = -2;
    // Table values below zero aren't nodes. Leaving takes the way of the back button and asks for
    // no reward; the other one goes through End.
    if (next == Leave) return PressBackButton();
    if (next == ToTheReward) return End();
    Show(NodeOf(next));
  }

  // The end -----------------------------------------------------------------------------------------

  void End() {
    // Skipping and the last line both come here. A talk heard again has nothing left to give, as
    // with 5 rewards of 5 days, so it closes without a request.
    if (!Mine() || Mine()->rewardIndex >= LastDay()) return PressBackButton();
    Run(TakeReward());
  }
  Task<> TakeReward() {
    auto answer = co_await asked_.Send(RewardSummerEventCummunityReq(arg->summerEventID));
    if (answer != Errors::S_OK) co_return Close();
    if (!answer->rewards.empty())
      Minigames::ShowRewards(answer->rewards, [self = Handle(this)] {
        if (self) self->Close();
      });
  }

  List<Line> day_ = List<Line>::Empty(), lines_ = List<Line>::Empty();
  double opened_ = 0;
  int turn_ = 0, speaker_ = 0;                               // only the latest line is written
  // The answers aren't given to the guard; Follow asks Locked instead, which also covers a request
  // under way.
  RequestGuard asked_{skipBtn, dialogBtn};
};

const Registered<SummerEventDialogueSelectButton> answer("SummerEventDialogueSelectButton");
const Registered<SummerEventSunbedDialogueSelectButton> answerOfTwo("SummerEventSunbedDialogueSelectButton");
const RegisteredPopup<PopupSummerEventSunbed> popup(
    "PopupSummerEventSunbed", {.example = Examples::Of<PBSummerEventSunbed>([](auto& arg) { arg.summerEventID = 1; })});

}  // namespace
