// The screen that saves power while the party fights on: covered, silent, at ten frames a second. Its button stands in
// the corner of the fights that go on by themselves, and it comes by itself when nobody touches the screen.
#include "battle/mode.hpp"
#include "battle/scene.hpp"
#include "core/assets/asset.hpp"
#include "core/device_manager.hpp"
#include "core/game_connection.hpp"
#include "core/option.hpp"
#include "core/service_info.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/input.hpp"
#include "model/popups/hub.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/dungeons/tower.hpp"
#include "state/icons.hpp"
#include "state/story/story.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/animations.hpp"

using Define::EPOPUP_TYPE;

namespace {

int TrainingFloor() {
  auto& training = ZKUserInfo::GetAFKData().data;
  return training ? training->floor : 0;
}

}  // namespace

class PopupLock final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Image> cover{this, "cover"};
  Setting<bool> coverLoad{this, "coverLoad", true};          // the picture in the player's language
  Setting<int> reflashMinute{this, "reflashMinute", 10};     // between two releases of what isn't needed any more

  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    Restore();
    ShowClearedFloors();
  }

 private:
  static constexpr float FadeSeconds = 0.5f;

  void Start() override {
    closeBtn->clicked.SubscribeFirst(3, this, [this] { Run(Unlock()); });
    if (coverLoad) {
      auto language = std::string(EnumName(Managers::ServiceInfo().Language()));
      Run(Icons::Show(cover, {"ui/multilanguege/" + language, "ml_lock_cover"}, Icons::IfMissing::Keep));
    }
    cover->color = cover->color->WithAlpha(0);
    Run(Sleep());
    Run(ReleaseAssets());
    Run(CloseWithVisit());
  }
  Task<> Sleep() {
    constexpr int SlowFrames = 10;
    Managers::Sound().SetSound(Define::Sound::Master, 0);
    co_await Tweens::Fade(*cover, 1, FadeSeconds).Ended();
    if (!Closing()) Managers::Device().SetTargetFrameRate(SlowFrames);
  }
  Task<> Unlock() {
    co_await Tweens::Fade(*cover, 0, FadeSeconds).Ended();
    PressBackButton();
  }
  Task<> CloseWithVisit() {                  // who was signed out has no party that fights on
    auto visit = Managers::Server().Visit();
    co_await Until([=] { return visit.Cancelled(); });
    Close();
  }
  Task<> ReleaseAssets() {
    for (float wait = 60;; wait = float(reflashMinute) * 60) {
      co_await Seconds(wait);
      ZKAsset::ReleaseReference();
    }
  }

  // The screen wakes however this ends: the scene may change under it, too.
  void OnDestroy() override { Restore(); }
  void Restore() {
    if (std::exchange(restored_, true)) return;
    auto& option = Managers::Option();
    Managers::Sound().SetSound(Define::Sound::Master,
                               float(option.GetGamePlayOption(Defines::GamePlayOption::Sound, 0)));
    option.FrameInit();
  }
  void ShowClearedFloors() const {
    int now = TrainingFloor();
    bool told = Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupAFKFloorClearInfo);
    if (AFKCurFloor < 1 || AFKCurFloor >= now || told) return;
    auto floors = New<PBAFKFloorClearInfo>();
    floors->prevfloor = AFKCurFloor;
    floors->curfloor = now;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAFKFloorClearInfo, floors);
  }
  const int AFKCurFloor = TrainingFloor();                   // when it opened
  bool restored_ = false;
};

class IngameLockBtn final : public Component {
 public:
  Link<Button> button{this, "button"};
  Setting<float> touchDelayMinute{this, "touchDelayMinute", 1};  // without a touch, until it locks by itself

 private:
  void Start() override {
    auto scene = CurrentScene<IGameData>();
    if (!scene || !scene->Mode().locksScreen) return node().SetActive(false);
    if (!scene->Mode().home)
      scene->OnLoadingComplete.Subscribe(this, [](bool) {
        if (auto& run = Chosen<TowerRun>; run && run->locked) Lock();
      });
    button->clicked.SubscribeFirst(3, this, Lock);
    watches_ = ZKUserInfo::IsPrologueCleared();
  }
  static void Lock() {
    if (Locked()) return;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupLock);
  }
  static bool Locked() {
    return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupLock) ||
           Managers::Popup().IsWaitPopup(EPOPUP_TYPE::PopupLock);
  }

  void Update() override {
    auto& popups = Managers::Get<PopupStack>();
    if (Input::PointerDown()) untouched_ = 0;                // also in a popup, for which the time stands still
    if (!watches_ || Locked() || (popups.IsShowPopup() && popups.IsGameStopPopup()) || popups.IsOpenPopupTutorials() ||
        Managers::Option().GetGamePlayOption(Defines::GamePlayOption::InGame, int(Defines::InGame::AutoLockScreen)) ==
            1)
      return;
    untouched_ += Clock::Delta();
    if (untouched_ <= touchDelayMinute * 60) return;
    untouched_ = 0;
    Lock();
  }
  float untouched_ = 0;
  bool watches_ = false;
};

static const RegisteredPopup<PopupLock> popup("PopupLock",
                                              {.onlyOnce = true, .stopsGame = false, .staysCurrent = true});
static const Registered<IngameLockBtn> button("IngameLockBtn");
