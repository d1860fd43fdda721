// A movie over the whole screen. What it leads to opens over it before it closes.
#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "engine/audio/movie.hpp"
#include "model/popups/common.hpp"
#include "model/popups/events.hpp"
#include "ui/extension/movies.hpp"
#include "ui/popup/popup_base.hpp"

using Define::EPOPUP_TYPE;

// Plays a movie, mutes the listed sound channels meanwhile and then leads on to the popup named in
// its argument. The player's Finished, a skip and the back key all meet in PressBackButton, where
// isEnded_ lets GoOn run just once. GoOn opens the next popup, waits for it and only then closes
// this one. OnClosePopup lifts the mutes, so they end as well when somebody else closes the popup.
class PopupMovie final : public PopupOf<PBMovie> {
 public:
  Link<Button> skipBtn{this, "skipBtn"}, screenBtn{this, "screenBtn"};
  Link<MoviePlayer> currentMediaPlayer{this, "currentMediaPlayer"};
  Link<Node> videoParent{this, "videoParent"}, videoLetterBoxParent{this, "videoLetterBoxParent"};
  Setting<std::vector<Define::Sound>> soundListToMute{this, "soundListToMute"};

 private:
  void Start() override {
    for (auto channel : soundListToMute.value) Managers::Sound().SetBgmMute(channel);
    for (auto* button : {&skipBtn, &screenBtn}) {
      (*button)->clicked.Subscribe(this, [this] { if (arg->skip) StopAndEndMovie(); });
      (*button)->node().SetActive(arg->skip);
    }
    if (!currentMediaPlayer) return LogError("mp missing");
    currentMediaPlayer->Finished.Subscribe(this, [this] { EndMovie(); });
    PlayVideo();
  }
  void PlayVideo() {
    videoParent->SetActive(true);
    ExtendedHelper::PlayMovie(*currentMediaPlayer, arg->path);
    videoLetterBoxParent->SetActive(arg->isLetterBox);
  }
  void StopAndEndMovie() {
    // Should stopping also fire Finished, EndMovie runs twice, and isEnded_ makes the second run
    // harmless.
    if (currentMediaPlayer->IsPlaying()) currentMediaPlayer->Stop();
    EndMovie();
  }
  void EndMovie() {
    videoParent->SetActive(false);
    videoLetterBoxParent->SetActive(false);
    PressBackButton();
  }
  void PressBackButton() override {
    if (!std::exchange(isEnded_, true)) Run(GoOn());
  }

  Task<> GoOn() {
    Managers::Sound().SetBgmMuteOff(Define::Sound::Bgm);
    auto next = arg->afterOpenPopup;
    if (next != EPOPUP_TYPE{}) {
      // A popup that is open already is not asked for again. A refused one ends the wait before it
      // begins, since Opened would wait for something that nobody has queued.
      if (!Managers::Popup().IsPopupActive(next) && !ShowPopup(next)) co_return Close();
      co_await Opened(next);
    }
    Close();
  }
  bool ShowPopup(EPOPUP_TYPE next) {
    // ShowPopupBox gives -1 for a refused request and a positive id otherwise.
    if (next != EPOPUP_TYPE::PopupSummerEvent) return Managers::Popup().ShowPopupBox(next) >= 0;
    if (!arg->timeEvent) return false;
    auto summer = New<PBSummerEvent>();
    summer->timeEvent = arg->timeEvent;
    return Managers::Popup().ShowPopupBox(next, summer) >= 0;
  }
  void OnClosePopup() override {  // whoever closes it
    PopupBase::OnClosePopup();
    for (auto channel : soundListToMute.value) Managers::Sound().SetBgmMuteOff(channel);
  }
  bool isEnded_ = false;  // the movie, a skip or the back key led on
};

static const RegisteredPopup<PopupMovie> registered("PopupMovie");
