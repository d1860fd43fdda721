// Tells the player that the account is blocked, why, and for how long.
#include "core/notices.hpp"
#include "core/open_address.hpp"
#include "core/service_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace {

// A type without a text of its own gives 0, and InitPopupbox then leaves descText as it is.
int ReasonOf(Defines::BlockType type) {  // 0: what the template says
  switch (type) {
    case Defines::BlockType::HackTool: return 27803;
    case Defines::BlockType::Investigation: return 27804;
    case Defines::BlockType::Refund: return 27822;
    case Defines::BlockType::RefundOK: return 49751;
    default: return 0;
  }
}

}  // namespace

class PopupBlockConfirm final : public PopupOf<PBBlockConfirm> {
 public:
  Link<ZWTMPro> descText{this, "descText"};
  Link<ZWTMPro> timeDesc{this, "timeDesc"};  // days, hours and minutes
  Link<Label> userId{this, "userId"};
  Link<Button> copyAccountUID{this, "copyAccountUID"};
  Link<Button> qnABtn{this, "qnABtn"};
  Link<Button> ConfirmBtn{this, "ConfirmBtn"};

  void InitPopupbox(Ref<PopupArg> given) override {
    // Must come first: it puts the record into arg, which the lines below read.
    PopupOf::InitPopupbox(given);
    // Without a user the reason and the id stay as the template has them. The countdown needs only
    // endTime and runs all the same.
    if (!arg->BlockUser) return;
    if (int reason = ReasonOf(arg->BlockUser->blockType)) descText->SetStringID(reason);
    userId->text = std::to_string(arg->BlockUser->userUid);
  }

 private:
  void Start() override {
    ConfirmBtn->clicked.Subscribe(this, [this] { Close(); });
    copyAccountUID->clicked.Subscribe(this, [this] { CopyAccount(); });
    qnABtn->clicked.Subscribe(this, [] { OpenAddress(Managers::ServiceInfo().GetcustomerServiceAddress()); });
    // The first tick comes at once. Otherwise the template's own text would stand there for a
    // second.
    Every(
        1, this, [this] { UpdateText(); }, FirstTick::AtOnce);
  }
  // Copies what the label shows, which is the id that InitPopupbox wrote there.
  void CopyAccount() { CopyAndTell(userId->text); }
  void UpdateText() {
    // Once the end was shown, later ticks change nothing.
    if (isOver_) return;
    auto left = arg->endTime - Clock::Utc();
    // A time already past is cut to zero, so the text never shows negative numbers. An endTime of
    // five minutes ago gives 0 days, 0 hours and 0 minutes on the first tick, and that tick is
    // also the last to write.
    if (left.ticks <= 0) {
      left = {};
      isOver_ = true;
    }
    timeDesc->SetText(left.Days(), left.Hours(), left.Minutes());
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // The button and the back key both end here, so the callback runs either way.
    if (arg->subjectConfirm) arg->subjectConfirm();
  }
  bool isOver_ = false;
};

static const RegisteredPopup<PopupBlockConfirm> registered("PopupBlockConfirm", {
    .example = Examples::Of<PBBlockConfirm>([](auto& arg) {
      arg.endTime = Clock::Utc() + TimeSpan::Days(3);
      arg.BlockUser = New<BlockUser>();
      arg.BlockUser->userUid = 100'200'300;
      arg.BlockUser->blockType = Defines::BlockType::Investigation;
    })});
