// Places that players share have a server of their own. Where none answers, the player is told and stays where he is.
#include "engine/ui/controls.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

class PopupConnectDedicated final : public PopupBase {
 public:
  Link<Button> OkBtn{this, "OkBtn"};

 private:
  void Start() override { OkBtn->clicked.Subscribe(this, [this] { Close(); }); }
};

}  // namespace
static const RegisteredPopup<PopupConnectDedicated> registered("PopupConnectDedicated", {.onlyOnce = true});
