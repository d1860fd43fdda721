// A picture behind pieces. Each day opens a quiz, and each right answer takes a piece away.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/sound_manager.hpp"
#include "model/popups/events.hpp"
#include "model/rules/rewards.hpp"
#include "state/clock.hpp"
#include "state/events/event_records.hpp"
#include "state/icons.hpp"
#include "state/seasons.hpp"
#include "tables/sorted.hpp"
#include "ui/events/base_event_form.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/reward_cell.hpp"

using Define::EPOPUP_TYPE;
using Quiz = Ref<EventQuizPuzzleScript>;

namespace {

// A player without a record has answered nothing yet, so the first quiz is next.
int Answered(const UserTimeEvent& event) {
  auto record = ZKUserInfo::GetEventQuizPuzzle(event.eventSubID);
  return record ? record->answerCount : 0;
}
int OpenQuizzes(const UserTimeEvent& event) {                // one a day
  auto today = ZKUserInfo::GetSeasonData(Defines::SeasonType::Day);
  // eventSubID2 is the day number of the first quiz. If it is 100, day 102 gives 102 - 100 + 1 = 3
  // open quizzes. The result can be below 1 before the start and beyond the last quiz later; it is
  // only compared with quiz numbers, so neither does harm.
  return today ? today->seasonCount - event.eventSubID2 + 1 : 0;
}

class EventPuzzlePiece final : public Component {
 public:
  Setting<int> quizNumber{this, "quizNumber"};               // whose answer takes it away
  Link<Image> puzzleImage{this, "puzzleImage"};
  Link<UIOpenAni> ani{this, "ani"};
  Link<Node> uishiny{this, "uishiny"};                       // it is the next one

  // Hides or shows the piece at once and gives back the loading of its image, so that the caller
  // can wait for it. With 2 answers, pieces 1 and 2 are hidden and 3 shines.
  Task<> Show(int answered) {
    puzzleImage->node().SetActive(answered < quizNumber);
    Mark(answered);
    return Icons::Show(puzzleImage, Icons::Named("ui/scene/eventpuzzle", "event_puzzle_{}", quizNumber.value),
                       Icons::IfMissing::Keep);
  }
  // Doesn't touch whether the piece is visible. This lets the shine move on while the piece just
  // won still waits for its popup to close.
  void Mark(int answered) { uishiny->SetActive(answered + 1 == quizNumber); }
  void Leave() {
    node().SetAsLastSibling();                               // over the others
    Run(ani->SetActiveFalseWithScale(0.5f));
  }
};

class EventPuzzleScrollViewItem final : public BaseScrollViewItem<Quiz> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<Button> completeBtn{this, "completeBtn"};             // opens the quiz
  Link<Node> completeObj{this, "completeObj"}, lockObj{this, "lockObj"};

  Quiz Info;
  void Init(const Quiz& quiz, int) override { Info = quiz, titleText->SetStringID(quiz->quizTitleID); }
  // Puts the quiz in one of three states, with locked before done. With 2 answered and 4 open,
  // quizzes 1 and 2 are done, 3 and 4 show the button, and 5 is locked. The count is kept for the
  // tap.
  void Show(int answered, int open) {
    answered_ = answered;
    bool locked = open < Info->quizNumber, done = !locked && answered >= Info->quizNumber;
    lockObj->SetActive(locked);
    completeBtn->node().SetActive(!done);
    completeObj->SetActive(done);
  }

 private:
  void Start() override {
    completeBtn->clicked.SubscribeFirst(1, this, [this] {
      constexpr int NotYet = 32188;
      if (Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupEventQuiz)) return;
      // Quizzes are answered in order. With 2 answered, quiz 4 may be open by its day, but a tap
      // on it brings the notice until 3 is solved.
      if (answered_ + 1 != Info->quizNumber) return ShowPush(NotYet, PushState::NORMAL);
      auto quiz = New<PBEventQuiz>();
      quiz->eventSubID = Info->eventSubID;
      quiz->quizNumber = Info->quizNumber;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventQuiz, quiz);
    });
  }
  // The count from the last Show, so it is current only as long as ShowQuizzes runs after each
  // answer.
  int answered_ = 0;
};
class EventPuzzleScrollView final : public BaseScrollView<EventPuzzleScrollViewItem, Quiz> {};

class EventPuzzle final : public BaseEventForm {
 public:
  Link<Image> titleImage{this, "titleImage"}, image{this, "image"};  // the whole picture, under its pieces
  Link<UIOpenAni> imageAni{this, "imageAni"};
  Links<EventPuzzlePiece> pieceList{this, "pieceList"};
  Link<EventPuzzleScrollView> scrollView{this, "scrollView"};
  Link<ZWTMPro> dDayTime{this, "dDayTime", Optional};
  Setting<Define::GameVoiceType> imageVoiceType{this, "imageVoiceType", Define::GameVoiceType::Max};

  // The list must be filled before ShowQuizzes and Speak, since both read its cells. The pictures
  // load beside this and finish later.
  void SetEventForm(const Ref<UserTimeEvent>& event) override {
    BaseEventForm::SetEventForm(event);
    Run(Icons::Show(titleImage, Picture("text"), Icons::IfMissing::Keep));
    Run(ShowPicture());
    scrollView->SetItemList(
        DataManager::SortedBy(&EventQuizPuzzleScript::quizNumber,
                              Tables().EventQuizPuzzle.All(&EventQuizPuzzleScript::eventSubID, event->eventSubID)));
    ShowQuizzes();
    UpdateRemainTime();
    Speak();
  }

 private:
  void Start() override {
    Every(60, this, [this] { UpdateRemainTime(); });
    Managers::Server().Events().OnAnswerEventQuizPuzzleAck.Subscribe(this, [this](int quiz,
                                                                                  const List<Ref<ItemData>>& rewards) {
      constexpr int PieceIsOff = 32197;
      auto reward = New<PBPushGetReward>();
      reward->resourceItemDataList = rewards;
      reward->titleStringID = PieceIsOff;
      reward->autoCloseTime = 2;
      reward->effectOn = true;
      // The piece leaves when the reward popup closes, so that the player sees it go. The handle
      // covers the case that the form is gone by then.
      reward->onClose = [self = Handle(this), quiz] { if (self) self->TakeAway(quiz); };
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPushGetReward, reward);
      // The list moves on right away, behind the popup; it marks the next piece but hides none.
      ShowQuizzes();
    });
  }
  Icons::Icon Picture(const char* part) const {
    return Icons::Named("ui/scene/eventpuzzle", "event_puzzle_{}_{}", part, Info->eventSubID);
  }
  Task<> ShowPicture() {                                     // once its pieces cover it
    int answered = Answered(*Info);
    image->SetEnabled(false);
    // Waits for one piece after the other. The whole picture stays disabled until all have loaded,
    // or it would show what the pieces are there to hide.
    for (auto& piece : pieceList) co_await piece->Show(answered);
    co_await Icons::Show(image, Picture("img"), Icons::IfMissing::Keep);
    image->SetEnabled(true);
    // With no piece left in front, there is nothing to wait for before the picture's animation.
    if (IsComplete()) imageAni->delay.value = 0;
    imageAni->StartPlay();
  }
  void ShowQuizzes() {
    // An answer can arrive before any event is set.
    if (!Info) return;
    int answered = Answered(*Info), open = OpenQuizzes(*Info);
    for (auto& piece : pieceList) piece->Mark(answered);
    for (auto& item : scrollView->GetItem()) item->Show(answered, open);
  }
  void TakeAway(int quiz) { for (auto& piece : pieceList) if (piece->quizNumber == quiz) piece->Leave(); }
  // Compares with the number of pieces in the form, not with the rows of the table, so a form
  // needs one piece for each quiz.
  bool IsComplete() const { return Answered(*Info) == int(pieceList.size()); }
  void UpdateRemainTime() {
    constexpr int DaysLeft = 32040;
    if (!Info || !dDayTime) return;
    dDayTime->SetStringID(DaysLeft);
    // Whole days only: 3 days and 5 hours show as 3. After the end the difference is negative and
    // is held at 0.
    dDayTime->SetText(std::max(0, (Info->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC)).Days()));
  }
  // Whoever is in the picture has something to say when it is complete.
  void Speak() {
    auto* first = scrollView->GetFirstItem();
    // The tests run in this order because an empty list has no first cell to read. Max stands for
    // a form without a voice, and the unit that speaks is taken from the first quiz.
    if (!first || !IsComplete() || first->Info->voiceUnitname.empty() || imageVoiceType == Define::GameVoiceType::Max)
      return;
    Managers::Sound().PlaySoundVoiceBasic(imageVoiceType, first->Info->voiceUnitname);
  }
};

class PopupEventQuiz final : public PopupOf<PBEventQuiz> {
 public:
  Link<ZWTMPro> title{this, "title"}, quizDesc{this, "quizDesc"};
  Link<ResourceRewardUI> rewardOrigin{this, "rewardOrigin"};
  Link<InputField> inpuField{this, "inpuField"};
  Link<Button> cancelBtn{this, "cancelBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { Close(); });
    confirmBtn->clicked.Subscribe(this, [this] { Answer(); });
    Managers::Popup().OnClosePopupSubject.Subscribe(this, [this](bool) {  // a new day closes the event window
      if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupEvent)) Close();
    });
    auto quiz = Tables().EventQuizPuzzle.Find(&EventQuizPuzzleScript::eventSubID, arg->eventSubID,
                                              [&](auto& row) { return row.quizNumber == arg->quizNumber; });
    rewards_.Clear();
    // Without a row the popup stays bare, but its buttons are connected by now and it can be
    // closed.
    if (!quiz) return;
    title->SetStringID(quiz->quizTitleID);
    quizDesc->SetStringID(quiz->quizStringID);
    for (auto& item : ExtendedHelper::RewardsOf(*quiz)) rewards_.Add().Init(item->ItemType, item->ItemCount);
  }
  // Checks only that there is an answer; whether it is right is not decided here. The popup closes
  // without waiting, and a reward arrives through the subscription in EventPuzzle. An empty answer
  // leaves it open for another try.
  void Answer() {
    constexpr int Empty = 32056;
    std::string answer = inpuField->text;
    if (answer.empty()) return ShowPush(Empty, PushState::NORMAL);
    asked_.Send(AnswerEventQuizPuzzleReq(arg->eventSubID, arg->quizNumber, answer));
    Close();
  }
  Copies<ResourceRewardUI> rewards_{rewardOrigin};
  RequestGuard asked_{confirmBtn};
};

const Registered<EventPuzzlePiece> piece("EventPuzzlePiece");
const Registered<EventPuzzleScrollViewItem> quizItem("EventPuzzleScrollViewItem");
const Registered<EventPuzzleScrollView> quizzes("EventPuzzleScrollView");
const Registered<EventPuzzle> form("EventPuzzle");
// The example is the first quiz of event 1, since Start finds its texts and rewards by these two
// numbers.
const RegisteredPopup<PopupEventQuiz> popup("PopupEventQuiz", {.example = Examples::Of<PBEventQuiz>([](auto& arg) {
                                                                 arg.eventSubID = arg.quizNumber = 1;
                                                               })});

}  // namespace
