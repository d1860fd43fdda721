// The account among the options: who the player is, the providers that can keep his account, and the way out.
#include "core/build_info.hpp"
#include "core/device_manager.hpp"
#include "core/notices.hpp"
#include "core/open_address.hpp"
#include "core/service_info.hpp"
#include "engine/format.hpp"
#include "engine/ui/input.hpp"
#include "model/popups/hub.hpp"
#include "net/auth/auth_manager.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/social_login.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

using Define::EPOPUP_TYPE, Defines::AuthType;

constexpr int LeaveAsGuest = 28727, LeaveAccount = 917067;

namespace {

constexpr int Account = 18365;

// Without a title the box keeps PBConfirm's own: the default argument builds a throwaway PBConfirm
// at the call just to read it.
void Tell(std::string text, int title = PBConfirm().strTitleID) {
  auto box = New<PBConfirm>();
  box->strTitleID = title;
  box->strDesc = std::move(text);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, box);
}
std::string Say(int id) { return Managers::String().GetString(id); }

// Start wires the buttons, and UpdateUI redraws what depends on the provider in use. Signing in or
// out is left to the popup that Connect opens; a sign-in comes back through OnSignIn, and Register
// then has the server link the two accounts.
class OptionUserAccountInfo final : public Component {
 public:
  Link<ZWTMPro> accountText{this, "accountText"}, logoutBtnText{this, "logoutBtnText"};
  Link<Label> version{this, "version"};
  Links<SignInUI> listSignInUI{this, "listSignInUI"};
  Link<Button> accountCopyBtn{this, "accountCopyBtn"}, couponBtn{this, "couponBtn"}, logoutBtn{this, "logoutBtn"};
  Link<Button> withdrawalBtn{this, "withdrawalBtn"}, customerServiceBtn{this, "customerServiceBtn"};
  Link<Button> policyBtn{this, "policyBtn"}, termsBtn{this, "termsBtn"};
  Setting<bool> bUseWithrawal{this, "bUseWithrawal", true};
  Setting<double> offset{this, "offset", 0.3};     // clicks that follow sooner don't count

 private:
  void Start() override {
    auto& auth = Managers::Auth();
    if (auth.SignInData()) Managers::GameServer().GetServerList(*auth.SignInData());
    accountText->SetText(ZKUserInfo::GetAccountID());
    couponBtn->node().SetActive(Managers::Device().MartketType() != Defines::MarketType::IOS);
    version->text = ResourceServerInfoData::Read().value_or(ResourceServerInfoData()).Label();

    auto on = [this](const Link<Button>& button, std::function<void()> then) {
      button->clicked.SubscribeFirst(offset, this, std::move(then));
    };
    auto open = [](EPOPUP_TYPE popup) { return [=] { Managers::Popup().ShowPopupBox(popup); }; };
    on(accountCopyBtn, [this] { Copy(); });
    on(couponBtn, open(EPOPUP_TYPE::PopupCoupon));
    on(withdrawalBtn, open(EPOPUP_TYPE::PopupWithdrawal));
    on(logoutBtn, [this] { Run(OnSignOut()); });
    on(customerServiceBtn, [] { OpenAddress(Managers::ServiceInfo().GetcustomerServiceAddress()); });
    on(policyBtn, [] { OpenAddress(Managers::ServiceInfo().GetpolicyAddress()); });
    on(termsBtn, [] { OpenAddress(Managers::ServiceInfo().GettermsAddress()); });
    for (auto& row : listSignInUI)
      row->signInBtn->clicked.SubscribeFirst(offset, this, [type = row->type.value] { Connect(type, {}); });

    // The leading colons matter: plain Start would find this class's own method. Register is
    // static, copies the data into its coroutine and holds the panel by Handle, so it doesn't lean
    // on the event's reference after its first wait.
    auth.OnSignIn.Subscribe(this, [this](auto& data) {
      if (data.IsSiginIn) ::Start(Register(data, this));
      else Tell(Format(Say(23830), std::string(EnumName(data.AuthType))) + "\n" + data.Error);
    });
    UpdateUI();
  }

  // A guest sees every provider that this device has, others only their own.
  void UpdateUI() {
    auto current = Managers::Auth().SaveAuthType();
    bool guest = current == AuthType::GuestAuth;
    logoutBtnText->SetStringID(guest ? LeaveAsGuest : LeaveAccount);
    withdrawalBtn->node().SetActive(!guest && bUseWithrawal);
    for (auto& row : listSignInUI) {
      bool own = row->type == current;
      row->SetTextSignIn(GameTexts::GetStringIDSignInAuth(row->type, own));
      row->signInBtn->interactable = !own;
      // With GoogleAuth in use its own row stays, and the others go, since GoogleAuth < GoogleAuth
      // is false. The comparison leans on the order of AuthType: reordering the enum changes who
      // is offered the other providers.
      row->SetActive(Managers::Auth().HasAuthTypeFlag(row->type) && (own || current < AuthType::GoogleAuth));
    }
  }
  void Copy() { CopyAndTell(accountText->text()->text); }

  static void Connect(AuthType type, Defines::PopupSocialConnect_ESiIGN_TYPE way) {
    auto arg = New<PBSocialConnect>();
    arg->type = type;
    arg->signType = way;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSocialConnect, arg);
  }
  // The provider in use picks the wording of the question. A yes doesn't sign out by itself; it
  // opens the popup of the provider rows, with no provider and the way SignOut.
  Task<> OnSignOut() {
    bool guest = Managers::Auth().SaveAuthType() == AuthType::GuestAuth;
    if (co_await Ask(guest ? 28729 : 23891) == Answer::Yes)
      Connect(AuthType::None, Defines::PopupSocialConnect_ESiIGN_TYPE::SignOut);
  }

  // The provider's account keeps this one from now on, unless it has another one already. Until the server has linked
  // them, the player stays signed in as he was: the provider alone would lead him to a new account.
  static Task<> Register(SignInData provider, Handle<OptionUserAccountInfo> panel) {
    constexpr int BelongsToAnother = 23889, Linked = 23890;
    auto& auth = Managers::Auth();
    auto& server = Managers::Server();
    // Taken before the first request, so that Cancelled covers the whole exchange, waits included.
    auto visit = server.Visit();
    // Pairs with the second SwitchSignIn below. The requests in between run with the earlier
    // sign-in, so a new early return here would leave the switch half done while the visit still
    // lasts.
    auth.SwitchSignIn();
    auto owner = co_await server.Send(CheckSignUserReq(provider.AuthType, provider.UserID));
    if (owner == Errors::S_OK && owner->regDatas->UserUID == 0) {
      auto answer = co_await server.Send(RegistSignUserReq(provider.AuthType, provider.UserID));
      // An answer that never came isn't shown as an error, for the second check below finds out
      // what the server holds.
      if (answer.came && answer != Errors::S_OK) Managers::Popup().ShowServerError(answer);
      co_await Until([&] { return visit.Cancelled() || server.IsConnected(); });  // that answer may have been lost
      owner = co_await server.Send(CheckSignUserReq(provider.AuthType, provider.UserID));
    }
    if (visit.Cancelled()) co_return;        // he has signed out meanwhile
    auth.SwitchSignIn();
    auto user = owner == Errors::S_OK ? owner->regDatas->UserUID : 0;
    // Say the player's own UserUID is 7. An owner of 7 means linked; 9 means that another player
    // has it, so the provider is signed out and he is told; 0, from a failed check or a provider
    // still without an owner, signs out without this notice.
    bool linked = user != 0 && user == ZKUserInfo::my.accountInfo->UserUID;
    if (!linked) auth.SilentSignOut();
    if (user != 0) Tell(Say(linked ? Linked : BelongsToAnother), Account);
    // The panel may be gone after the waits, and its Handle is then empty.
    if (panel) panel->UpdateUI();
  }
};

const Registered<OptionUserAccountInfo> panel("OptionUserAccountInfo");

}  // namespace
