// The notice that most actions end with.
#include "ui/popup/banner_popup.hpp"

#include "ui/popup/examples.hpp"

using Defines::PopupPush_STATE;

// Shows a short banner with one of three effects, chosen by the state in its argument, and takes
// it away by itself. Start runs two tasks side by side: WakeUP brings the text in, while Leave
// waits out the time, calls onClose and closes.
class PopupPush final : public PopupOf<PBPush, BannerPopup> {
 public:
  Link<Node> effectUp{this, "effectUp"};
  Link<Node> effectNormal{this, "effectNormal"};
  Link<Node> effectDown{this, "effectDown"};

 private:
  void Start() override {
    effectUp->SetActive(arg->state == PopupPush_STATE::UP);
    effectNormal->SetActive(arg->state == PopupPush_STATE::NORMAL);
    effectDown->SetActive(arg->state == PopupPush_STATE::DOWN);
    Place(arg->position);
    Run(WakeUP(arg->strDesc, arg->colorDesc));
    Run(Leave());
  }
  Task<> Leave() {
    if (arg->state == PopupPush_STATE::NORMAL) co_await SlideAway(arg->pushTime);
    else co_await Shrink();
    if (arg->onClose) arg->onClose();  // only when it had its time
    Close();
  }
  Task<> Shrink() {
    // The text fade ends at pushTime and the banner goes after it. With a pushTime of 2 and an
    // aniOutTime of 0.3 the text fades from 1.7 to 2.0 and the banner shrinks until 2.3.
    co_await Seconds(arg->pushTime - aniOutTime);
    FadeText(0, aniOutTime);
    co_await Seconds(aniOutTime);
    Tween::ScaleX(back->node(), 0, aniOutTime);
    FadeBanner();
    co_await Seconds(aniOutTime);
  }
};

static const RegisteredPopup<PopupPush> registered(
    "PopupPush", {.window = true, .stopsGame = false, .example = Examples::Of<PBPush>([](auto& arg) {
                                                        arg.strDesc = "The party has been saved.";
                                                      })});
