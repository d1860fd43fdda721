// A waiting notice; whoever opened it closes it through its record.
#include "model/popups/common.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

class PopupNetWait final : public PopupOf<PBNetWait> {
 public:
  Link<ZWTMPro> desc{this, "desc"};
  void PressBackButton() override {}

 private:
  void Start() override {
    if (arg->desc != -1) desc->SetStringID(arg->desc);
    if (arg->_ack) arg->_ack->Once(this, [this](int) { Close(); });
  }
};

static const RegisteredPopup<PopupNetWait> registered("PopupNetWait");
