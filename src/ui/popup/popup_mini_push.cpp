// A small rising notice. As long as it is open it shows whatever short texts come, one after another.
#include "ui/popup/banner_popup.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_stack.hpp"

class PopupMiniPush final : public PopupOf<PBMiniPush, BannerPopup> {
 public:
  Setting<int> movePotion{this, "movePotion", 50};  // how far it rises

 private:
  static PopupStack& Stack() { return Managers::Get<PopupStack>(); }

  void Start() override {
    // Decided once at the start. Popups that open or close later don't change it.
    touchLock->SetActive(Stack().GetCountActivePopupbox() == 1);
    Run(ShowAll());
  }
  Task<> ShowAll() {
    // Only the text changes from round to round. Colour, position and times stay those of the
    // record that opened the popup.
    for (auto text = arg->strDesc;;) {
      InitPosition();
      Run(WakeUP(text, arg->colorDesc, Height, 0.15f));
      co_await SleepNormal();
      auto next = Stack().NextMiniPush();
      if (!next) break;
      text = next->strDesc;
    }
    Close();
  }
  void InitPosition() {
    // Undoes the last round, which left the banner risen and faded out.
    back->node().scale.y = 0;
    Group().alpha = 1;
    Place(arg->position);
  }
  Task<> SleepNormal() {
    co_await Seconds(arg->stayTime);
    // With an upTime of 0.6 the rise takes 0.2 seconds while three others wait. The lower bound of
    // 1 prevents a division by zero when none do.
    float rise = arg->upTime / std::max<float>(1, Stack().MiniPushesWaiting());  // hurries while others wait
    Tweens::AnchoredY(*back, back->AnchoredPosition().y + movePotion, rise).SetEase(Ease::OutQuart);
    // The tween runs on its own, so its duration is added to the wait before fading begins.
    co_await Seconds(rise + arg->stayTime);
    FadeText(0, aniOutTime);
    FadeBanner();
    // The next round resets the banner at once, so the fade must be finished first.
    co_await Seconds(aniOutTime);
  }
};

static const RegisteredPopup<PopupMiniPush> registered(
    "PopupMiniPush", {.onlyOnce = true, .example = Examples::Of<PBMiniPush>([](auto& arg) {
                                          arg.strDesc = "Only 12 places are left in your bag.";
                                        })});
