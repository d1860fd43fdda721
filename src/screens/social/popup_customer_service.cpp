// The way to the service's questions and answers and to its support, in the browser. It stays until it is closed by its
// button.
#include "core/open_address.hpp"
#include "core/service_info.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

struct PopupCustomerService final : PopupBase {
  Link<Button> closeBtn{this, "closeBtn"}, btnFAQ{this, "btnFAQ"}, btnCS{this, "btnCS"};

  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { Close(); });
    btnFAQ->clicked.SubscribeFirst(1, this, [] { OpenAddress(Managers::ServiceInfo().GetFAQAddress()); });
    btnCS->clicked.SubscribeFirst(1, this, [] { OpenAddress(Managers::ServiceInfo().GetcustomerServiceAddress()); });
  }
  void PressBackButton() override {}
};
const RegisteredPopup<PopupCustomerService> popup("PopupCustomerService");

}  // namespace
