// The story of an event, page by page: a place, who is there, and what he says, letter by letter. It goes on by itself;
// the player can only hurry it.
#include "engine/utf16.hpp"
#include "model/popups/events.hpp"
#include "state/events/dialogue_event.hpp"
#include "state/icons.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace {

// Plays the pages of a story one after another, each with its pictures, a text typed letter by
// letter, a playing time and a pause. Tell is the main course and waits for Play and Pause, while
// Type runs beside it and is stopped by a token when the page is over. The buttons don't end
// anything themselves: they change the counters that these loops compare, and ForEver is larger
// than the time a loop waits for. The loops then end at their next frame.
constexpr double ForEver = std::numeric_limits<float>::max();

class PopupDialogueEvent final : public PopupOf<PBDialogueEvent> {
 public:
  Link<Image> backGround{this, "backGround"}, unit{this, "unit"};
  // Black between the pages, and until the first one is there
  Link<Image> fadeImage{this, "fadeImage"}, startFadeImage{this, "startFadeImage"};
  Link<Node> textBox{this, "textBox"};
  Link<ZWTMPro> nameText{this, "nameText"}, desc{this, "desc"};
  Link<Button> close{this, "close"};
  Link<Button> skip{this, "skip"}, intervalTimeSkip{this, "intervalTimeSkip"};  // the page, and the pause after it
  Setting<float> startSkipTime{this, "startSkipTime", 1}, typingNormalSpeed{this, "typingNormalSpeed", 0.05f},
      dialogueIntervalMaxTime{this, "dialogueIntervalMaxTime", 3};

 private:
  void Start() override {
    close->clicked.Subscribe(this, [this] { PressBackButton(); });
    skip->clicked.Subscribe(this, [this] { HurryPage(); });
    intervalTimeSkip->clicked.Subscribe(this, [this] { paused_ = ForEver; });
    close->node().SetActive(arg->skip);
    skip->node().SetActive(false);
    intervalTimeSkip->node().SetActive(false);
    textBox->SetActive(false);
    // Transparent from the start; until the first pictures are loaded the dark comes from
    // startFadeImage.
    fadeImage->color = Color{0, 0, 0, 0};
    Run(Tell());
  }

  Task<> Tell() {
    auto pages = DataManager::GetDialogueEventScripts(arg->bundle, arg->eventTpye);
    if (pages.empty()) co_return;
    for (auto& page : pages) {
      // The pictures are waited for before the dark is lifted, so a page doesn't appear with those
      // of the page before.
      co_await ShowPictures(*page);
      startFadeImage->node().SetActive(false);
      if (page->fadeInTime) Cover(1, 0, float(page->fadeInTime));
      // A page without a speaker has no text box and no typing; its playing time and pause run all
      // the same.
      textBox->SetActive(page->unitName != 0);
      auto reading = typing_.Renew();
      if (page->unitName) {
        nameText->SetStringID(page->unitName);
        Run(Type(Managers::String().GetString(page->strID), reading));
      }
      co_await Play(*page);
      co_await Pause();
      // The text may still be typing when the pause is over. Type returns without hiding the skip
      // button when it is cancelled, so that is done here.
      typing_.Cancel();
      skip->node().SetActive(false);
    }
    Close();
  }
  Task<> ShowPictures(const DialogueEventScript& page) {
    std::string folder = page.eventFolderName;
    co_await Icons::Show(backGround, Icons::Named("ui/scene/" + folder, "{}_bg_{}", folder, page.backGround));
    // A number that belongs to a known unit takes the shared picture. Otherwise it is a picture of
    // the event's own folder, as in folder_img_3 for number 3.
    co_await Icons::Show(unit, DataManager::GetUnitInfo(page.unitImage)
                                   ? Icons::Named("ui/scene/DialogueEventCommonUnitImage", "{}", page.unitImage)
                                   : Icons::Named("ui/scene/" + folder, "{}_img_{}", folder, page.unitImage));
  }
  Task<> Play(const DialogueEventScript& page) {
    bool fades = page.fadeOutTime != 0;
    for (played_ = 0; played_ < page.playTime;) {
      co_await NextFrame();
      played_ += Clock::Delta();
      // With a playing time of 5 and a fade of 1 second, the dark begins once 4 seconds have
      // passed. The flag lets it begin once. A hurried page passes this test too, so it also
      // fades, during the pause.
      if (fades && played_ > page.playTime - page.fadeOutTime) {
        fades = false;
        Cover(0, 1, float(page.fadeOutTime));
      }
    }
  }
  Task<> Pause() {
    intervalTimeSkip->node().SetActive(true);
    for (paused_ = 0; paused_ < dialogueIntervalMaxTime; paused_ += Clock::Delta()) co_await NextFrame();
    intervalTimeSkip->node().SetActive(false);
  }
  void Cover(float from, float to, float seconds) {
    // Brings the earlier fade to its end first, so that two tweens don't pull at the same opacity.
    fade_.Complete();
    fadeImage->color = Color{0, 0, 0, from};
    fade_ = Tweens::Fade(*fadeImage, to, seconds);
  }

  // One letter a frame at most
  Task<> Type(std::string text, CancelToken reading) {
    // A member and not a local, so that HurryPage can change the speed in the middle of a text.
    letterTime_ = typingNormalSpeed;
    skip->node().SetActive(true);
    for (std::size_t at = 0; at < text.size();) {
      // Moves past a whole character, which may take several bytes, so that the cut below doesn't
      // split one.
      NextCharacter(text, at);
      desc->SetPlain(text.substr(0, at));
      double shown = 0;
      do {
        co_await NextFrame();
        if (reading.Cancelled()) co_return;
      } while ((shown += Clock::Delta()) <= letterTime_);
    }
    skip->node().SetActive(false);
  }
  void HurryPage() {
    // Presses at the very beginning of a page are ignored, by default during its first second.
    if (played_ < startSkipTime) return;
    played_ = ForEver;
    fade_.Complete();
    // The rest of the text isn't shown at once but at one letter a frame, and it has the pause to
    // finish in.
    letterTime_ = 0;
  }

  double played_ = 0, paused_ = 0, letterTime_ = 0;          // seconds
  CancelSource typing_;
  Tween fade_;
};

// The example gives the popup arguments to open with by itself: the first bundle of the newcomers'
// event, with the close button shown.
const RegisteredPopup<PopupDialogueEvent> popup(
    "PopupDialogueEvent", {.example = Examples::Of<PBDialogueEvent>([](auto& arg) {
                             arg.eventTpye = Defines::TimeEventType::EventNewbie;
                             arg.bundle = 1;
                             arg.skip = true;
                           })});

}  // namespace
