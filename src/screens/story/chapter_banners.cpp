// Short notices at the milestones of the story: a chapter begins, a chapter is done, a friend's own story is told.
#include "engine/ui/widget_tweens.hpp"
#include "model/popups/story.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/story/chapters.hpp"
#include "state/story/lessons.hpp"
#include "state/story/story_run.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Chapters ------------------------------------------------------------------------------------------

// It unrolls, stays for a while and goes.
class ChapterBanner : public PopupBase {
 public:
  // Both are filled from the chapter of the chosen StoryRun; if that chapter has no row, they keep
  // the text of the layout.
  Link<ZWTMPro> chapterText{this, "chapterText"}, chapterTitleText{this, "chapterTitleText"};
  Link<RectTransform> rect{this, "rect"};
  Setting<float> delayTime{this, "delayTime", 1.5f};

 protected:
  void Start() override {
    if (auto chapter = DataManager::GetChapterInfo(EnsureChosen<StoryRun>().chapter)) {
      chapterText->SetText(chapter->chapterID);
      chapterTitleText->SetStringID(chapter->chapterNameStringID);
    }
    Run(Show());
  }
  // A step between unrolling and waiting. Show awaits it, so delayTime starts to count only when
  // the override has finished.
  virtual Task<> Unrolled() { co_return; }

 private:
  // Runs the whole life of the banner. With the default delay and no extra step it takes 0.2 s to
  // open, 1.5 s to be read and 0.2 s to roll up, 1.9 s in all. It leaves through the virtual
  // PressBackButton, so a derived banner can add what follows.
  Task<> Show() {
    constexpr float Height = 230;
    // Height zero is set before the first tween, so the banner unrolls from nothing.
    rect->SetSize({rect->Size().x, 0});
    co_await Unroll(Height);
    co_await Unrolled();
    co_await Seconds(delayTime);
    co_await Unroll(0);
    PressBackButton();
  }
  // Only the height is animated; the width is handed back as it is. Used both ways, with 230 to
  // open and 0 to close.
  Task<> Unroll(float height) {
    return Tweens::Size(*rect, {rect->SizeDelta().x, height}, 0.2f).SetEase(Ease::InQuad).Ended();
  }
};

class PopupScenarioChapterStart final : public ChapterBanner {
 public:
  // Reached from a back press and from the end of Show, so the Closing test keeps the tutorial
  // from being opened a second time. The tutorial is opened only for a player who has not learnt
  // it yet.
  void PressBackButton() override {
    if (Closing()) return;
    Close();
    if (!ZKUserInfo::Learnt(TeamFormationTutorialID)) Managers::Tutorial().OpenTutorial(TeamFormationTutorialID, true);
  }
};

class PopupScenarioChapterClear final : public ChapterBanner {
 public:
  Link<Node> stampObj{this, "stampObj"};
  Link<UIOpenAni> stampAni{this, "stampAni"};

 private:
  // The punch waits 0.5 s and lasts 0.5 s, so this banner stays about one second longer than the
  // one for a chapter's start.
  Task<> Unrolled() override {
    stampObj->SetActive(true);
    stampAni->Play();
    co_await Tween::PunchRotation(*stampObj, {0, 0, 10}, 0.5f, 10, 1).SetDelay(0.5f).Ended();
  }
};

// Friends -------------------------------------------------------------------------------------------

Ref<FriendShipStoryInfoScript> StoryOf(const PBSubStoryClear& clear) {
  // The result is empty when no row has this storyID, so both callers test it before use.
  return Tables().FriendShipStoryInfo.Find([&](auto& row) { return row.storyID == clear.storyID; });
}

// Two lines, one after the other, then the curtain falls.
class PopupSubStoryClearEffect final : public PopupOf<PBSubStoryClear> {
 public:
  Link<CanvasGroup> backCg{this, "backCg"};
  Link<Button> OkBtn{this, "OkBtn"};
  Link<ZWTMPro> textDesc{this, "textDesc"}, textDesc2{this, "textDesc2"};
  Link<UIOpenAni> textDescAni{this, "textDescAni"}, textDesc2Ani{this, "textDesc2Ani"};
  Setting<float> endDelaytime{this, "endDelaytime", 4};  // 0: the player closes it himself,
  Setting<float> delaytime{this, "delaytime", 3};        // after this
  Setting<float> stringNexttime{this, "stringNexttime", 1.5f};

  // The button doubles as the permission to leave: while it is hidden, a back press does nothing.
  // In the timed run it stays hidden and Tell closes the popup by itself.
  void PressBackButton() override { if (OkBtn->node().ActiveSelf()) Close(); }

 private:
  void Start() override {
    auto story = StoryOf(*arg);
    if (auto unit = story ? DataManager::GetUnitInfo(story->zubID) : nullptr) textDesc->SetStringID(unit->nameID);
    // Hidden before Tell starts, which brings the parts back one at a time.
    for (auto* hidden : {&textDesc->node(), &textDesc2->node(), &OkBtn->node()}) hidden->SetActive(false);
    OkBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    Run(Tell());
  }
  // Two ways to end. With endDelaytime at 0 or below, only the button appears, after delaytime.
  // Otherwise the defaults give the first line at 0 s, the second at 1.5 s, the fade at 4 s and
  // the close at 4.6 s.
  Task<> Tell() {
    if (endDelaytime <= 0) {
      co_await Seconds(delaytime);
      co_return OkBtn->node().SetActive(true);
    }
    textDesc->node().SetActive(true);
    co_await Seconds(stringNexttime);
    textDesc2->node().SetActive(true);
    Run(textDescAni->SetFadeOut());
    // endDelaytime counts from the first line, so the time already spent is taken off: 4 - 1.5
    // leaves 2.5 s.
    co_await Seconds(endDelaytime - stringNexttime);
    // The fade is not awaited; the 0.6 s below outlast its 0.5 s, so the popup does not close in
    // the middle of it.
    Tweens::Fade(*backCg, 0, 0.5f);
    Run(textDesc2Ani->SetFadeOut());
    co_await Seconds(0.6);
    Close();
  }
  // The caller goes on from here, after the base has done its part. subjectEnd may be empty.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (arg->subjectEnd) arg->subjectEnd();
  }
};

class PopupSubStoryClear final : public PopupOf<PBSubStoryClear> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<Button> closeBtn{this, "closeBtn"};
  Setting<float> autoCloseTime{this, "autoCloseTime", 3};  // the button comes after it

  // The popup is reserved and not shown, because the scene is changed right after. This method
  // does not call Close; the button's handler does that first.
  void PressBackButton() override {          // to the friends, at home
    Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupUnitFriendShip, PopupArg::empty());
    Managers::Scene().ReturnAfkScene();
  }

 private:
  void Start() override {
    if (auto story = StoryOf(*arg)) titleText->SetStringID(story->clearStr);
    closeBtn->clicked.Subscribe(this, [this] {
      Close();
      PressBackButton();
    });
    closeBtn->node().SetActive(false);
    Run(OfferWayOut());
  }
  // Holds the button back for autoCloseTime so that the notice is read; despite that name, nothing
  // is closed here.
  Task<> OfferWayOut() {
    co_await Seconds(autoCloseTime);
    closeBtn->node().SetActive(true);
  }
};

// The banners read the chapter from the chosen StoryRun and not from their argument, so the
// example has to make that choice first.
constexpr auto Chapter = [] {
  Chosen<StoryRun> = {1, 1};
  return PopupArg::empty();
};
const RegisteredPopup<PopupScenarioChapterStart> begins("PopupScenarioChapterStart", {.example = Chapter});
const RegisteredPopup<PopupScenarioChapterClear> ends("PopupScenarioChapterClear", {.example = Chapter});
constexpr auto Friend = Examples::Of<PBSubStoryClear>([](auto& arg) { arg.storyID = 1; });
const RegisteredPopup<PopupSubStoryClearEffect> curtain("PopupSubStoryClearEffect", {.example = Friend});
const RegisteredPopup<PopupSubStoryClear> told("PopupSubStoryClear", {.example = Friend});

}  // namespace
