// Who dealt how much in the fight that has just ended.
#include "state/chosen.hpp"
#include "state/damage_log.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/damage_table.hpp"

namespace {

// Lists the damage of each unit from the shared log of the last fight.
class PopupDamageInfo final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<DamageTable> units{this, "units"};

 private:
  void Start() override {
    // The button takes the same way out as the back key, so both behave alike.
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    units->Show(EnsureChosen<DamageLogs>());
  }
};

}  // namespace
static const RegisteredPopup<PopupDamageInfo> registered(
    "PopupDamageInfo", {.example = Examples::Of<PopupArg>([](auto&) {
                          // Damage stands in the log as a negative number: here Mir has dealt
                          // 500,000, more than Aren's 200,000.
                          Chosen<DamageLogs> = {{Examples::Aren, -200'000}, {Examples::Mir, -500'000}};
                        })});
