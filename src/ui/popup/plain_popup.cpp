// Stands for every popup that has no class of its own yet: it shows its name, and closes.
#include "ui/popup/popup_base.hpp"
#include "engine/ui/widgets.hpp"

class PlainPopup final : public PopupBase {
 public:
  Link<Label> title{this, "title"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    if (title) title->text = std::string(EnumName(popupboxType));
    if (closeBtn) closeBtn->clicked.Subscribe(this, [this] { Close(); });
  }
};

static const Registered<PlainPopup> registered("PlainPopup");
