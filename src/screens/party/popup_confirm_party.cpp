// Takes over a party that somebody else fought with.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "model/operations.hpp"
#include "model/popups/party.hpp"
#include "state/party/parties.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Until the server has accepted the party nothing visible happens: a refused request leaves the
// popup open, so confirm can be pressed again. The notice, the optional move to the editor and
// closing all come after S_OK.
class PopupConfirmParty final : public PopupOf<PBConfirmParty> {
 public:
  Link<ZWTMPro> descText{this, "descText"};
  Link<PartyUnitProfileAwakenUI> myPartySlot1{this, "myPartySlot1"}, myPartySlot2{this, "myPartySlot2"},
      myPartySlot3{this, "myPartySlot3"}, myPartySlot4{this, "myPartySlot4"}, myPartySlot5{this, "myPartySlot5"};
  Link<Button> cancleBtn{this, "cancleBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  void Start() override {
    constexpr int ThenEdit = 57528;
    cancleBtn->clicked.SubscribeFirst(1, this, [this] { Close(); });
    confirmBtn->clicked.SubscribeFirst(1, this, [this] { Run(TakeOver()); });
    if (arg->bGoPartySet) descText->SetStringID(ThenEdit);
    // Each slot gets the whole party, not a single member. With no party the slots stay as laid
    // out, and TakeOver returns without sending.
    for (auto* slot : {&myPartySlot1, &myPartySlot2, &myPartySlot3, &myPartySlot4, &myPartySlot5})
      if (arg->party) (*slot)->MyUnitInit(*arg->party);
  }
  Task<> TakeOver() {
    constexpr int Done = 57527;
    if (!arg->party) co_return;
    // The party is copied because its PartyID is rewritten to the type the player saves under; the
    // argument's own party keeps its number.
    auto party = CopyInstance(*arg->party);
    party->PartyID = arg->type;
    // Lives until the coroutine ends, so it spans the wait for the answer and goes away on the
    // failing path too.
    InputBlock still;
    if (co_await asked_.Send(SetPartyReq(party)) != Errors::S_OK) co_return;
    ShowPush(Done);
    if (arg->bGoPartySet) {
      auto editor = New<PBPartyInfo>();
      editor->partyType = arg->type;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPartyInfo, editor);
      Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupRicePotDecInfo);
    }
    Close();
  }
  RequestGuard asked_{confirmBtn};
};

}  // namespace

static const RegisteredPopup<PopupConfirmParty> registered("PopupConfirmParty", {
    .example = Examples::Of<PBConfirmParty>([](auto& arg) {
      arg.party = ZKUserInfo::GetPartyInitData();
      arg.party->CharacterType1 = Examples::Aren;
      arg.party->CharacterType2 = Examples::Mir;
      arg.type = Defines::PartyType::RicePot;
    })});
