// The story of the newcomers: a card for each chapter. The one that is chosen flies to its own page, with the chapter's
// scenes.
#include "core/game_server_events.hpp"
#include "core/game_connection.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "state/clock.hpp"
#include "state/events/newbie_event.hpp"
#include "state/events/time_events.hpp"
#include "state/icons.hpp"
#include "state/local_data.hpp"
#include "ui/events/event_scenarios.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/bubble.hpp"

using Defines::TimeEventType;

namespace {

// Shows the newcomers' chapters as cards and moves between the list and the page of one chapter
// with a short flight. The same card class serves the list, the flying card and the place where it
// lands. Begin stops the running flight and gives a new token, Enter or Leave then runs with that
// token and gives up once a later Begin has cancelled it. page_ tells the back button which way to
// go, and ShowChapters resets everything to the list.
class NewbieStoryChaperUI final : public Component {
 public:
  Link<Image> unitImage{this, "unitImage"};
  Link<ZWTMPro> chaperNumberTxt{this, "chaperNumberTxt"}, chapterTitleNameTxt{this, "chapterTitleNameTxt"},
      lockName{this, "lockName"};
  Link<Node> lockObj{this, "lockObj"}, redDoObj{this, "redDoObj"}, effect{this, "effect"};  // it can be entered

  // Set by Show. ShowState, Look and Number read it without a check, so Show has to come first.
  Ref<EventInfoScript> info;
  // Fills what all three kinds of card share and puts out lock, dot and effect. Cards of the list
  // get these back from ShowState; the flying and the landed card stay without them.
  void Show(const Ref<EventInfoScript>& chapter) {
    constexpr int Numbers = 72273;                           // the text of chapter 0
    info = chapter;
    Run(Icons::Show(unitImage, Icons::Named("ui/scene/eventnewbie", "eventnewbie_bx_100{}", Number())));
    // The texts of the chapters lie in a row: chapter 3 takes 72273 + 3 = 72276.
    chaperNumberTxt->SetStringID(Numbers + Number());
    chapterTitleNameTxt->SetStringID(chapter->titleStr);
    lockObj->SetActive(false);
    redDoObj->SetActive(false);
    effect->SetActive(false);
  }
  // What the card of the list tells besides: when it opens, or that another chapter comes first
  void ShowState() {
    constexpr int OpensOn = 73450, AnotherFirst = 73438;
    auto schedule = ZKUserInfo::GetUserTimeEvent(TimeEventType::EventDungeon, info->eventSubID, Number(), false);
    // The first scene of the chapter stands for the whole chapter. If the table has none, the date
    // alone decides about the lock.
    auto first = Tables().EventDungeonInfo.Find(&EventDungeonInfoScript::eventSubID, info->eventSubID);
    bool tooEarly = schedule->startTime > ZKUserInfo::GetTime(Define::TimeType::UTC);
    lockObj->SetActive(tooEarly || (first && !ZKUserInfo::IsStoryReached(*first)));
    effect->SetActive(!lockObj->ActiveSelf());
    // When both reasons hold, the date wins. The month and day are filled in for that text alone,
    // as the other one gets no values.
    lockName->SetStringID(tooEarly ? OpensOn : AnotherFirst);
    if (tooEarly) lockName->SetText(schedule->startTime.Month(), schedule->startTime.Day());
    redDoObj->SetActive(
        ZKUserInfo::CheckNewbieStoryChapterRedDot(ZKUserInfo::GetUserTimeEvent(TimeEventType::EventNewbie), Number()));
  }
  // Remembers the chapter's number on the device and puts the dot out at once, without waiting for
  // the next ShowState. With no dot lit, nothing is written.
  void Look() {                                              // at what is new
    if (!redDoObj->ActiveSelf()) return;
    LocalData::Set(LocalData::KeyType::PopupNewbieStoryEnterCheck, Number());
    redDoObj->SetActive(false);
  }
  int Number() const { return info->eventSubID2; }
};

struct ChapterVoice {                                        // what is said on a chapter's page
  int chapter = 0;
  std::vector<int> stringID;
  template <class V> void Fields(V& v) { v("chapter", chapter); v("stringID", stringID); }
};

class PopupNewbieStory final : public PopupOf<PBNewbieStory> {
 public:
  Link<ZWTMPro> eventEndTimeText{this, "eventEndTimeText"};
  Link<Button> closeBtn{this, "closeBtn"};
  // The page with all chapters, and the one about a single chapter
  Link<CanvasGroup> chapterListGroup{this, "chapterListGroup"}, chapterDetailUI{this, "chapterDetailUI"};
  Link<NewbieStoryChaperUI> OriginNewbieStoryChapterUI{this, "OriginNewbieStoryChapterUI"};
  // The chapter that flies from one page to the other, and the place where it lands
  Link<NewbieStoryChaperUI> moveChapterUI{this, "moveChapterUI"}, chapterDetailListUI{this, "chapterDetailListUI"};
  Link<EventScenarioScrollView> NewbieStoryScrollView{this, "NewbieStoryScrollView"};
  Link<ResourceIconUI> chapterRewardIconUI{this, "chapterRewardIconUI"};
  Link<UnitVoiceUIHelper> unitVoiceUIHelper{this, "unitVoiceUIHelper"};
  Setting<std::vector<ChapterVoice>> chapterDatas{this, "chapterDatas"};

  // Out of a page to the list, and out of the list; a press during the flight turns it back.
  void PressBackButton() override {
    // From Entering and Detail the way leads back to the list. A second press, while the list is
    // coming back, closes the popup.
    if (page_ == Page::List || page_ == Page::Leaving) return Close();
    Run(Leave(Begin()));
  }

 private:
  enum class Page { List, Entering, Detail, Leaving };

  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // The answer rebuilds all cards, so it also brings the player from a chapter's page back to
    // the list.
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this](auto&&...) { ShowChapters(); });
    ShowChapters();
    // 0 leaves the list open. Should several cards match, each Begin cancels the flight before it
    // and the last card wins.
    if (arg->directDungeonEventSubID)
      for (auto& card : cards_) if (card->info->eventSubID == arg->directDungeonEventSubID) Run(Enter(*card, Begin()));
  }
  void ShowChapters() {
    // The flight has to stop before the cards are cleared below, because Enter and Leave hold on
    // to a card across their waits.
    Begin();
    page_ = Page::List;
    ShowPage(chapterListGroup, true);
    ShowPage(chapterDetailUI, false);
    moveChapterUI->node().SetActive(false);
    // The handles go before the copies they point to.
    cards_.clear();
    copies_.Clear();
    for (auto& chapter : ZKUserInfo::GetNewbieStoryChapters()) {
      auto& card = copies_.Add();
      card.Show(chapter);
      card.ShowState();
      // The card owns this subscription, since the handler refers to the card and must not outlast
      // it.
      card.node().GetOrAdd<Button>().clicked.SubscribeFirst(1, &card, [this, &card] { Choose(card); });
      cards_.push_back(&card);
    }
    auto event = ZKUserInfo::GetUserTimeEvent(TimeEventType::EventNewbie);
    eventEndTimeText->node().SetActive(bool(event));
    if (!event) return;
    auto left = event->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC);
    eventEndTimeText->SetText(left.Days(), left.Hours(), left.Minutes());
  }
  // Sets opacity as well as activity: a flight that was cut short leaves the page half faded, and
  // switching it on alone would keep it so.
  static void ShowPage(const Link<CanvasGroup>& page, bool shown) {
    page->node().SetActive(shown);
    SetOpacity(*page, shown);
  }
  void Choose(NewbieStoryChaperUI& card) {
    // A locked card keeps its red dot too, as Look comes after this test.
    if (card.lockObj->ActiveSelf()) return;
    card.Look();
    Run(Enter(card, Begin()));
  }
  void FillDetail(const EventInfoScript& chapter) {
    auto scenes = Tables().EventDungeonInfo.All(&EventDungeonInfoScript::eventSubID, chapter.eventSubID);
    NewbieStoryScrollView->SetItemList(scenes);
    // The items exist once SetItemList has run. All scenes of a chapter get the same picture,
    // chosen by the chapter's number.
    for (auto& item : NewbieStoryScrollView->GetItem()) {
      item->backGround->node().SetActive(true);
      Run(Icons::Show(item->backGround,
                      Icons::Named("ui/scene/eventnewbie", "eventnewbie_bx_100{}_1", chapter.eventSubID2)));
    }
    // The reward on the page is that of the first scene. A chapter without scenes or without a
    // reward row hides the icon.
    auto reward = scenes.empty() ? nullptr
                                 : Tables().EventDungeonReward.Find(
                                       &EventDungeonRewardScript::eventStoryUID, scenes[0]->eventStoryUID);
    chapterRewardIconUI->node().SetActive(bool(reward));
    if (reward) chapterRewardIconUI->Init(reward->rewardType);
    auto voice = std::ranges::find(chapterDatas.value, chapter.eventSubID2, &ChapterVoice::chapter);
    if (voice != chapterDatas.value.end()) unitVoiceUIHelper->Init(voice->stringID);
  }

  // The flight ------------------------------------------------------------------------------------------

  static constexpr float Fade = 0.1f, Flight = 0.2f;         // seconds

  // Call it for each new flight and pass on the token. Killing the tweens stops the movement;
  // renewing the token makes the earlier Enter or Leave return after its next wait.
  CancelToken Begin() {                                      // whatever flew stops where it is
    for (auto* part : {&chapterListGroup->node(), &chapterDetailUI->node(), &moveChapterUI->node()}) Tween::Kill(*part);
    return flight_.Renew();
  }
  Task<> Enter(NewbieStoryChaperUI& card, CancelToken flight) {
    page_ = Page::Entering;
    moveChapterUI->Show(card.info);
    chapterDetailListUI->Show(card.info);
    // Sets the opacity to 0. The next line then switches the page on again, so it is laid out but
    // can't be seen.
    ShowPage(chapterDetailUI, false);
    chapterDetailUI->node().SetActive(true);                 // unseen yet: it has its places
    FillDetail(*card.info);
    // Fly reads position and width of the landing place, and these are settled once the frame has
    // been laid out.
    co_await EndOfFrame();
    // Asked after each wait: in the meantime a press or a rebuilt list may have begun something
    // else, and this flight must not touch the pages any more.
    if (flight.Cancelled()) co_return;
    Fly(card.node(), chapterDetailListUI->node());
    Tweens::Fade(*chapterListGroup, 0, Fade);
    co_await Seconds(Flight);
    if (flight.Cancelled()) co_return;
    chapterListGroup->node().SetActive(false);
    Tweens::Fade(*chapterDetailUI, 1, Fade);
    co_await Seconds(Fade);
    if (flight.Cancelled()) co_return;
    // The flying card goes last, when the page with the landed card under it has faded in
    // completely.
    moveChapterUI->node().SetActive(false);
    page_ = Page::Detail;
  }
  Task<> Leave(CancelToken flight) {
    page_ = Page::Leaving;
    // The flying card still carries the chapter that Enter gave it. If the list no longer has that
    // chapter, the pages fade without a flight.
    auto* card = CardOf(moveChapterUI->Number());
    // Switched on before the wait, so that the card in the list has its place when Fly asks for
    // it.
    chapterListGroup->node().SetActive(true);
    co_await EndOfFrame();
    if (flight.Cancelled()) co_return;
    if (card) Fly(chapterDetailListUI->node(), card->node());
    Tweens::Fade(*chapterDetailUI, 0, Fade);
    co_await Seconds(Flight);
    if (flight.Cancelled()) co_return;
    chapterDetailUI->node().SetActive(false);
    Tweens::Fade(*chapterListGroup, 1, Fade);
    co_await Seconds(Fade);
    if (flight.Cancelled()) co_return;
    moveChapterUI->node().SetActive(false);
    page_ = Page::List;
  }
  // Puts the flying card exactly over one place and moves it to the other. World positions are
  // used because the two places lie on different pages.
  void Fly(const Node& from, const Node& to) {
    auto& card = moveChapterUI->node();
    // The flying card keeps its own width and is scaled to that of the place: a card 300 wide over
    // a place 450 wide gets the scale 1.5.
    auto sizeOf = [&](const Node& place) { return Vec3{1, 1, 1} * (place.rect()->Width() / card.rect()->Width()); };
    card.SetActive(true);
    card.SetWorldPosition(from.WorldPosition());
    card.scale = sizeOf(from);
    Tween::MoveWorld(card, to.WorldPosition(), Flight);
    Tween::Scale(card, sizeOf(to), Flight);
  }
  // Null if no card of the list has this number.
  NewbieStoryChaperUI* CardOf(int chapter) const {
    for (auto& card : cards_) if (card->Number() == chapter) return card.get();
    return nullptr;
  }

  Copies<NewbieStoryChaperUI> copies_{OriginNewbieStoryChapterUI};
  std::vector<Handle<NewbieStoryChaperUI>> cards_;
  Page page_ = Page::List;
  CancelSource flight_;
};

const Registered<NewbieStoryChaperUI> card("NewbieStoryChaperUI");
const RegisteredPopup<PopupNewbieStory> popup("PopupNewbieStory");

}  // namespace
