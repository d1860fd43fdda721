// A larger notice with both its effects.
#include "ui/popup/banner_popup.hpp"

#include "ui/popup/examples.hpp"

class PopupGreatePush final : public PopupOf<PBGreatePush, BannerPopup> {
 public:
  Link<Node> effectGreatUp{this, "effectGreatUp"};
  Link<Node> effectUp{this, "effectUp"};

 private:
  void Start() override {
    effectGreatUp->SetActive(true);
    effectUp->SetActive(true);
    Place(arg->position);
    // The text's entrance and the countdown in Leave run side by side; neither waits for the
    // other.
    Run(WakeUP(arg->strDesc, arg->colorDesc));
    Run(Leave());
  }
  Task<> Leave() {
    // Closing waits until the slide is over, or the notice would vanish halfway.
    co_await SlideAway(arg->pushTime);
    Close();
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // Called when the notice has left by itself and also when it was closed earlier.
    if (arg->subjectConfirm) arg->subjectConfirm();
  }
};

static const RegisteredPopup<PopupGreatePush> registered("PopupGreatePush", {
    .example = Examples::Of<PBGreatePush>([](auto& arg) { arg.strDesc = "A new chapter begins"; })});
