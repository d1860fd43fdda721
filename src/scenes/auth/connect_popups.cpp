// Popups without controls: each covers the screen while something runs, and leaves by itself.
#include "core/managers.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/popups/common.hpp"
#include "model/popups/hub.hpp"
#include "net/auth/auth_manager.hpp"
#include "net/game/game_server_manager.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

using SignType = Defines::PopupSocialConnect_ESiIGN_TYPE;

constexpr int Reconnecting = 24973, SigningInAgain = 24974;

namespace {

class WaitingPopup : public PopupBase {
 public:
  void PressBackButton() final {}
};

// Signs in, out, or for good; closes on the first report, whatever it is of.
class PopupSocialConnect final : public PopupOf<PBSocialConnect, WaitingPopup> {
  void Start() override {
    auto& auth = Managers::Auth();
    auth.OnSignIn.Subscribe(this, [this](auto&) { Close(); });
    auth.OnSignOut.Subscribe(this, [this] { Close(); });
    auth.OnWithdrawal.Subscribe(this, [this] { Close(); });
    Run(Connect());
  }
  Task<> Connect() {
    auto& auth = Managers::Auth();
    co_await Until([&] { return auth.IsInit(); });
    switch (arg->signType) {
      case SignType::SignIn: auth.SignIn(arg->type); break;
      case SignType::SignOut: auth.SignOut(); break;
      case SignType::Withdrawal: auth.Withdrawal(); break;
    }
  }
};

// While the connection to the game server comes back and the player is signed in again.
class PopupReconnectServer final : public WaitingPopup {
 public:
  Link<ZWTMPro> progressText{this, "progressText"};

 private:
  void Start() override { Run(Follow()); }
  Task<> Follow() {
    auto& server = Managers::GameServer();
    for (; server.Server() && !server.IsConnectGameServer(); co_await NextFrame())
      progressText->SetStringID(server.Server()->bTryConnectGameServer ? Reconnecting : SigningInAgain);
    Close();
  }
};

// Covers the way into a battle: its action changes the scene, and that takes the popup along.
class PopupConnectDummyDedicated final : public WaitingPopup {
  void InitPopupbox(Ref<PopupArg> arg) override { arg_ = dynamic_cast<PBAction*>(arg.get()); }
  void Start() override {
    if (auto* cover = node().Get<Image>()) Tweens::Fade(*cover, 1, 0.3f);
    if (arg_ && arg_->action) arg_->action();
  }
  Ref<PBAction> arg_;
};

static const RegisteredPopup<PopupSocialConnect> social(
    "PopupSocialConnect", {.example = Examples::Of<PBSocialConnect>([](auto& arg) {
                             arg.type = Defines::AuthType::GooglePlayAuth;  // nothing comes of it
                           })});
static const RegisteredPopup<PopupReconnectServer> reconnect(
    "PopupReconnectServer", {.window = true, .reused = true, .mustStopGame = true, .outlastsScenes = true});
static const RegisteredPopup<PopupConnectDummyDedicated> dummy("PopupConnectDummyDedicated");

}  // namespace
