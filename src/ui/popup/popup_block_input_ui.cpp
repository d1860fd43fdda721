// Covers the screen so that nothing can be touched, until whoever opened it closes it.
#include "ui/popup/popup_base.hpp"

class PopupBlockInputUI final : public PopupBase {
 public:
  Link<Image> blockImage{this, "blockImage"};
  void PressBackButton() override {}
};

static const RegisteredPopup<PopupBlockInputUI> registered("PopupBlockInputUI");
