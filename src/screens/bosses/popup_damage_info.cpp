// Who dealt how much in the fight that has just ended.
#include "state/local_temp_data.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/damage_table.hpp"

namespace {

class PopupDamageInfo final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<DamageTable> units{this, "units"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    units->Show(Managers::LocalTempData().damageLogList);
  }
};

}  // namespace
static const RegisteredPopup<PopupDamageInfo> registered(
    "PopupDamageInfo",
    {.example = Examples::Of<PopupArg>([](auto&) {
       Managers::LocalTempData().damageLogList = {{Examples::Aren, -200'000}, {Examples::Mir, -500'000}};
     })});
