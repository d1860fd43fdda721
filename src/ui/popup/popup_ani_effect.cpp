// Plays an effect over the whole screen, then closes or offers its button. The two types differ only
// in whether the game stands still meanwhile.
#include "core/resource_manager.hpp"
#include "model/popups/common.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

class PopupAniEffect : public PopupOf<PBAniEffect> {
 public:
  Link<Button> OkBtn{this, "OkBtn"};
  // The wait before the button appears, used when the record gives no positive btnDelaytime.
  Setting<float> delaytime{this, "delaytime", 3};

  void PressBackButton() override {
    // The back key works only once the button is there, so it can't cut the effect short.
    if (OkBtn->node().ActiveSelf()) Close();
  }

 protected:
  void Start() override {
    OkBtn->node().SetActive(false);
    OkBtn->clicked.Subscribe(this, [this] { Close(); });
    Run(PlayAnimation());
  }

 private:
  Task<> PlayAnimation() {
    if (!co_await MakeEffect()) co_return Close();  // without it there would be nothing to see or press
    // A positive endDelaytime wins over the button. With endDelaytime 2 and btnDelaytime 1 the
    // popup closes after two seconds and the button never appears.
    if (arg->endDelaytime > 0) {
      co_await Seconds(arg->endDelaytime);
      co_return Close();
    }
    co_await Seconds(arg->btnDelaytime > 0 ? arg->btnDelaytime : delaytime);
    OkBtn->node().SetActive(true);
  }
  // False when the address or the name is empty or the prefab doesn't load. PlayAnimation then
  // closes the popup at once.
  Task<bool> MakeEffect() {
    if (arg->effectAddress.empty() || arg->effectName.empty()) co_return false;
    auto original = co_await Managers::Resource().LoadAsyncGameObject(arg->effectAddress, arg->effectName + ".prefab");
    if (!original) co_return false;
    auto& effect = original->Create(&node());
    if (auto* rect = effect.rect()) {
      rect->Stretch();
      // Placed before its siblings and deaf to touches, so that the effect doesn't get in the way
      // of the button.
      effect.SetAsFirstSibling();
      effect.GetOrAdd<CanvasGroup>().blocksTouches = false;
    }
    effect.SetActive(true);
    co_return true;
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // Runs on every way of closing, also when no effect could be made, so whoever waits for the
    // end isn't left waiting.
    if (arg->subjectEnd) arg->subjectEnd();
  }
};

class PopupAniEffectNoStop final : public PopupAniEffect {
  void Start() override {                        // what goes by itself lets touches through
    PopupAniEffect::Start();
    // With a button to come the popup must keep taking touches, so this is limited to the kind
    // that closes by itself.
    if (arg->endDelaytime > 0) node().GetOrAdd<CanvasGroup>().blocksTouches = false;
  }
};
class PopupAniEffectStop final : public PopupAniEffect {};

static constexpr auto Example = Examples::Of<PBAniEffect>([](auto& arg) {
  arg.effectAddress = "ui_effect/spine/ingame/content_alert/mission_alert";
  arg.effectName = "mission_complet_Alert";
});
static const RegisteredPopup<PopupAniEffectNoStop> noStop(
    "PopupAniEffectNoStop", {.stopsGame = false, .example = Example});
static const RegisteredPopup<PopupAniEffectStop> stop("PopupAniEffectStop", {.example = Example});
