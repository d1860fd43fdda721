// Asks before the first bookmark of a unit, until the player wants no more questions.
#include "engine/ui/controls.hpp"
#include "model/popups/units.hpp"
#include "state/local_data.hpp"
#include "ui/popup/popup_base.hpp"

class PopupUnitBookmarkConfirm final : public PopupOf<PBUnitBookmarkConfirmArg> {
 public:
  Link<Button> confirmButton{this, "confirmButton"}, cancleButton{this, "cancleButton"};
  Link<Toggle> toggle{this, "toggle"};  // don't ask again

 private:
  void Start() override {
    cancleButton->clicked.Subscribe(this, [this] { Close(); });
    confirmButton->clicked.Subscribe(this, [this] {
      if (toggle->isOn) LocalData::Set(LocalData::KeyType::UnitBookmark, true);
      if (arg->confirmCallback) arg->confirmCallback();
      Close();
    });
  }
};

static const RegisteredPopup<PopupUnitBookmarkConfirm> registered("PopupUnitBookmarkConfirm");
