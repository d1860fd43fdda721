// A new name: typed and checked first, then repeated so that the player can think it over.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/utf16.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/texts.hpp"
#include "state/items/items.hpp"
#include "state/social/profile.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/string_tables.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace {

// Lets the player change his nickname on two pages of one popup: the first takes and checks the
// name, the second repeats it and sends it. The text of nickName stays the single source, so the
// checks, the repeated label and the request all read it through Name(). The popup doesn't close
// on the reply to its own request but on the server events that Start subscribes to.
class PopupNicknameChange final : public PopupBase {
 public:
  Link<ZWTMPro> descTxt{this, "descTxt"};
  Link<Node> changeObj{this, "changeObj"}, ConfirmObj{this, "ConfirmObj"};
  Link<InputField> nickName{this, "nickName"};
  Link<ZWTMPro> nicknameCount{this, "nicknameCount"};
  Link<Label> nickNameConfirm{this, "nickNameConfirm"};
  Link<Button> okBtn{this, "okBtn"}, ConfirmBtn{this, "ConfirmBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    constexpr int TakesTicket = 42259, Free = 17854;
    free_ = ZKUserInfo::IsNicknameFree();
    hasTicket_ = ZKUserInfo::GetResourceValue(Extension::ToID(Defines::ItemTicketType::ChangeNickName)) > 0;
    widest_ = Managers::Get<StringTables>().GetNickNameMaxLangth();
    descTxt->SetStringID(hasTicket_ && !free_ ? TakesTicket : Free);
    ShowPage(false);
    nickName->characterLimit = widest_;
    nicknameCount->SetText(int(engine::Utf16Length(nickName->text.Get())), widest_);
    nickName->text.Changed().Subscribe(this, [this](auto&) { CheckWidth(); });
    okBtn->clicked.Subscribe(this, [this] {
      if (!IsValid()) return;
      nickNameConfirm->text = Name();
      ShowPage(true);
    });
    ConfirmBtn->clicked.Subscribe(this, [this] { Run(Change()); });
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    Managers::Server().Events().OnChangeNickNameAck.Subscribe(this, [this] { Close(); });
    // Signing in again brings no word on the request itself, so the name of the account is
    // compared: if it's the typed one, the change went through, otherwise the popup stays open.
    GameServerEvents::OnSignUserAck.Subscribe(this, [this] { if (IsOwn()) Close(); });  // that answer may be lost
  }
  // Each page is a button and its content, switched together so that OK and Confirm are never both
  // active.
  void ShowPage(bool confirm) {
    for (auto* part : {&okBtn->node(), changeObj.get()}) part->SetActive(!confirm);
    for (auto* part : {&ConfirmBtn->node(), ConfirmObj.get()}) part->SetActive(confirm);
  }
  const std::string& Name() const { return nickName->text.Get(); }
  bool IsOwn() const { return Name() == std::string(ZKUserInfo::my.accountInfo->NickName); }

  void CheckWidth() {
    auto fits = Extension::FirstOfWidth(Name(), widest_);
    // Setting the shortened text is a change too and leads back into CheckWidth. That second pass
    // finds that the name fits and writes the count, so this one can return without it.
    if (fits.size() < Name().size()) return nickName->text.Set(std::string(fits));
    nicknameCount->SetText(Extension::CountDbString(Name()), widest_);
  }
  bool IsValid() {
    constexpr int NicknameLength = 17921, Forbidden = 17922, TheSame = 42301;
    // The first check that fails picks the message, and 0 means accepted. A name of one letter
    // gives 17921 before the word list or the present name is looked at.
    int refusal = engine::Utf16Length(Name()) < 2 || Extension::CountDbString(Name()) > widest_ ? NicknameLength
                  : Managers::String().HasSlang(Name(), SlangList::Nickname)                    ? Forbidden
                  : IsOwn()                                                                     ? TheSame
                                                                                                : 0;
    if (refusal) ShowPush(refusal);
    return !refusal;
  }
  Task<> Change() {                              // a refused name can be typed anew
    // A press while an answer is pending does nothing, and without a free change or a ticket no
    // request goes out.
    if (asked_.Waiting() || !IsValid() || !(free_ || hasTicket_)) co_return;
    bool taken;
    // A free change goes first, even when the player holds a ticket.
    if (free_) taken = co_await asked_.Send(ChangeNickNameReq(Name())) == Errors::S_OK;
    else taken = co_await asked_.Send(ChangeNickNameItemReq(Name())) == Errors::S_OK;
    if (!taken) ShowPage(false);
  }

  // Built from ConfirmBtn, so it must stay declared below it: members are constructed in the order
  // of their declaration.
  RequestGuard asked_{ConfirmBtn};
  int widest_ = 0;
  bool free_ = false, hasTicket_ = false;
};

}  // namespace

static const RegisteredPopup<PopupNicknameChange> registered("PopupNicknameChange");
