// The display over a fight. It is seen in the scene's states that its template names, and neither behind
// popups that cover the screen nor during cutscenes.
#include "battle/hud.hpp"
#include "battle/scene.hpp"
#include "engine/ui/canvas.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/animations.hpp"

// Two sources switch the canvas, the state of the dungeon and the popups, and each change is acted
// on as it is reported. The node stays as it is; only its canvas is turned on or off.
class GameUI final : public IGameUI {
 public:
  Setting<bool> compareDungeonState{this, "compareDungeonState"};
  Setting<int> visibleDungeonState{this, "visibleDungeonState"};  // their sum
  Links<UIOpenAni> entryAniList{this, "entryAniList"};

  void SetPlayingScenario(bool plays) override {
    playsScenario_ = plays;
    Show(!plays);
  }

 private:
  void Start() override {
    auto scene = CurrentScene<IDungeonState>();
    if (!scene) return;
    scene->OnStateObservable().Watch(this, [this](EDUNGEON_STATE state) {
      if (compareDungeonState) {
        // The states are bits: the state fits if it has none outside the mask. A mask of 6 accepts
        // 2 and 4 but not 1.
        fits_ = !(int(state) & ~visibleDungeonState);
        Show(fits_ && !Covered());
      }
      // Asked after Show above, so the entry animations start only if the canvas is on in this
      // state.
      if (state == EDUNGEON_STATE::ENTRY && node().Get<Canvas>()->Enabled()) Enter();
    });
    scene->MenuVisibleObservable().Watch(this, [this](bool menu) { if (!menu) Enter(); });
    auto& popups = Managers::Popup();
    popups.OnClosePopupSubject.Subscribe(this, [this](bool) {
      // Another popup that covers the screen may still be open under the closed one, so this is
      // asked anew.
      if (fits_ && !playsScenario_ && !Covered()) Show(true);
    });
    popups.OnshowPopupSubject.Subscribe(this, [this] { if (fits_ && Covered()) Show(false); });
  }
  static bool Covered() {
    auto* stack = dynamic_cast<PopupStack*>(&Managers::Popup());
    return stack && stack->CheckExistFullPopup();
  }
  void Show(bool shown) { node().Get<Canvas>()->SetEnabled(shown); }
  void Enter() { for (auto& part : entryAniList) if (part) part->StartPlay(); }
  // True from the start, so that popups alone decide where states are not compared.
  bool fits_ = true, playsScenario_ = false;
};

static const Registered<GameUI> registered("GameUI");
