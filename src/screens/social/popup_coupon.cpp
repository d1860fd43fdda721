// A code that the player types in for a gift. The answer is told wherever he is by then.
#include "core/game_connection.hpp"
#include "engine/ui/input_field.hpp"
#include "model/popups/common.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

class PopupCoupon final : public PopupBase {
 public:
  Link<InputField> inpuField{this, "inpuField"};
  Link<Button> cancelBtn{this, "cancelBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { Close(); });
    confirmBtn->clicked.Subscribe(this, [this] { Confirm(); });
  }
  void Confirm() {
    if (!inpuField->text->empty()) {
      Managers::Server().Send(CouponCodeReq(inpuField->text.Get()));
      return Close();
    }
    auto push = New<PBPush>();
    push->strDesc = Managers::String().GetString(26345);
    push->pushTime = 1.5f;
    push->state = Defines::PopupPush_STATE::NORMAL;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPush, push);
  }
};

const RegisteredPopup<PopupCoupon> popup("PopupCoupon");

}  // namespace
