// Deletes the player's account: first what would be lost, on every channel, then the nickname as a proof
// that it is meant.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/service_info.hpp"
#include "engine/utf16.hpp"
#include "model/popups/common.hpp"
#include "net/game/game_server_manager.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/string_tables.hpp"

using Define::EPOPUP_TYPE;

constexpr int NicknameLength = 17921;

namespace {

// Has two steps in one window: okBtn leads from the list of accounts to the nickname, and
// ConfirmBtn sends the request. Here the nickname is checked for its length alone, and then goes
// to the server.
class PopupWithdrawal final : public PopupBase {
 public:
  Link<Node> InfoObj{this, "InfoObj"};
  Link<Node> infoListContent{this, "infoListContent"};
  Link<Label> infoListItemOrigin{this, "infoListItemOrigin"};
  Setting<int> infoStringID{this, "infoStringID", 35154};
  Link<Node> ConfirmObj{this, "ConfirmObj"};
  Link<InputField> nickName{this, "nickName"};
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Button> okBtn{this, "okBtn"};
  Link<Button> ConfirmBtn{this, "ConfirmBtn"};
  Setting<int> nicknameMin{this, "nicknameMin", 2};

 private:
  void Start() override {
    // Serves as the pattern for the lines and stays hidden itself; AddLine turns on each copy.
    infoListItemOrigin->node().SetActive(false);
    for (auto& account : ZKUserInfo::my.channelData) AddLine(*account);
    ShowStep(false);
    nickName->characterLimit = Managers::Get<StringTables>().GetNickNameMaxLangth();
    okBtn->clicked.Subscribe(this, [this] { ShowStep(true); });
    ConfirmBtn->clicked.Subscribe(this, [this] { Confirm(); });
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    Managers::Server().Events().OnWidthDrawUserUIDAck.Subscribe(this, [this](auto) { Close(); });
  }

  void AddLine(const AccountSimpleData& account) {
    auto& line = *infoListItemOrigin->node().Copy(infoListContent.get()).Get<Label>();
    auto channel = Managers::ServiceInfo().GetServiceChannelInfo(account.channel);
    auto& mine = ZKUserInfo::my.accountInfo;
    // A channel the service no longer lists appears as its number. For the account in play the
    // name is taken from accountInfo, for the others from the channel list.
    line.text = Format(Managers::String().GetString(infoStringID),
                       channel ? channel->channelName.str() : std::to_string(account.channel), account.accountID,
                       mine && mine->AccountID == account.accountID ? mine->NickName : account.NickName);
    line.node().SetActive(true);
  }
  void ShowStep(bool confirm) {
    for (auto* part : {&okBtn->node(), InfoObj.get()}) part->SetActive(!confirm);
    for (auto* part : {&ConfirmBtn->node(), ConfirmObj.get()}) part->SetActive(confirm);
  }

  void Confirm() {
    // Counts UTF-16 units: a Hangul syllable is 1, an emoji beyond the basic plane 2. One such
    // emoji therefore meets a minimum of 2.
    int length = int(Utf16Length(nickName->text.Get()));
    if (length >= nicknameMin && length <= Managers::Get<StringTables>().GetNickNameMaxLangth()) return OnClickChange();
    ShowPush(NicknameLength);
  }
  void OnClickChange() {
    auto& signedIn = Managers::Auth().SignInData();
    // A second press while the first request waits sends nothing.
    if (!signedIn || asked_.Waiting()) return;
    // Set before the request goes out, because the connection may end before the answer comes.
    // ListAccounts then knows that an empty list means the account is deleted.
    Managers::GameServer().withdraws = true;
    Prefs::Save();
    asked_.Send(WidthDrawUserUIDReq(signedIn->PlatformType, nickName->text.Get()));
  }
  // Declared after ConfirmBtn, which it is built from: members are constructed in the order of
  // their declaration.
  RequestGuard asked_{ConfirmBtn};
};

static const RegisteredPopup<PopupWithdrawal> registered("PopupWithdrawal");

}  // namespace
