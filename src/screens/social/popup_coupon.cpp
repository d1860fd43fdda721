// A code that the player types in for a gift. The answer is told wherever he is by then.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "engine/ui/input_field.hpp"
#include "model/popups/common.hpp"
#include "ui/popup/popup_base.hpp"

constexpr int EnterCode = 26345;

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
    ShowPush(EnterCode, 1.5f, PushState::NORMAL);
  }
};

const RegisteredPopup<PopupCoupon> popup("PopupCoupon");

}  // namespace
