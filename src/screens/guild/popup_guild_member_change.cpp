// The guild master gives a member another rank.
#include "core/game_connection.hpp"
#include "engine/ui/controls.hpp"
#include "model/popups/common.hpp"
#include "ui/popup/tooltip_panel.hpp"

using Define::EPOPUP_TYPE, Defines::GuildMemberType;

// Offers three ranks for one guild member and sends the chosen one to the server after a yes. Init
// keeps the member and gives each button its rank and its question through Offer. The tooltip
// closes as soon as the question is shown, so the request is sent from the question's own
// callback.
class PopupGuildMemberChange final : public TooltipPanel {
 public:
  Link<Button> stateMasterBtn{this, "stateMasterBtn"};
  Link<Button> stateSubMasterBtn{this, "stateSubMasterBtn"};
  Link<Button> stateNormalBtn{this, "stateNormalBtn"};

  void Init(const PBToolTipTouchOff& arg) override {
    info_ = arg.guildMemberinfo;
    Offer(*stateMasterBtn, GuildMemberType::Master, 12656);
    Offer(*stateSubMasterBtn, GuildMemberType::subMaster, 12657);
    Offer(*stateNormalBtn, GuildMemberType::memeber, 12658);
  }

 private:
  void Offer(Button& button, GuildMemberType rank, int question) {
    // The rank that he already holds can't be chosen.
    button.interactable = info_->memberType != rank;
    button.clicked.SubscribeFirst(3, this, [=, this] {
      constexpr int AskContinue = 12653;
      auto ask = New<PBYesNo>();
      ask->strName = AskContinue;
      ask->strDesc = Format(Managers::String().GetString(question), info_->NickName);
      // Keeps copies of the rank and the account id instead of this, because the tooltip is closed
      // before the answer comes.
      ask->subjectYes = [rank, member = info_->AccountID] {
        // Making someone master has a request of its own.
        if (rank == GuildMemberType::Master) Managers::Server().Send(AppointmentGuildMasterReq(member));
        else Managers::Server().Send(ChangeGuildMemberReq(member, rank));
      };
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYesNo, ask);
      CloseTooltip();
    });
  }
  Ref<GuildMemberAccountInfo> info_;
};

static const Registered<PopupGuildMemberChange> registered("PopupGuildMemberChange");
