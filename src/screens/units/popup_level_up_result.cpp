// The account's old and new level.
#include "model/popups/common.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

// Shows the two levels it is given and closes itself after delaytime, 3 seconds by default.
class PopupLevelUpResult final : public PopupOf<PBLevelUpResult> {
 public:
  Link<ZWTMPro> preLevel{this, "preLevel"};
  Link<ZWTMPro> nextLevel{this, "nextLevel"};
  Setting<float> delaytime{this, "delaytime", 3};

  // Left empty so that the back button does nothing; the end of PlayAnimation is the only way here
  // that closes the popup.
  void PressBackButton() override {}

 private:
  void Start() override {
    preLevel->SetText(arg->beforeLevel);
    nextLevel->SetText(arg->afterLevel);
    Run(PlayAnimation());
  }
  Task<> PlayAnimation() {
    co_await Seconds(delaytime);
    Close();
  }
};

static const RegisteredPopup<PopupLevelUpResult> registered("PopupLevelUpResult", {
    .example = Examples::Of<PBLevelUpResult>([](auto& arg) { arg.beforeLevel = 9, arg.afterLevel = 10; })});
