// Who dealt how much in the fight that has just ended, the strongest first.
#include "model/rules/numbers.hpp"
#include "state/local_temp_data.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/unit_profile.hpp"

namespace {

class DamageInfoScrollViewItem final : public BaseScrollViewItem<DamageLog> {
 public:
  Link<ResourceProfileUI> profileIcon{this, "profileIcon"};
  Link<ZWTMPro> nameText{this, "nameText"}, damageText{this, "damageText"}, damagePerText{this, "damagePerText"};
  Link<Image> attackPerGague{this, "attackPerGague"};

  void Init(const DamageLog& info, int) override {
    std::int64_t best = 0, sum = 0, dealt = -info.damage;    // the log counts what hit points have lost
    for (auto& unit : Managers::LocalTempData().damageLogList) best = std::max(best, -unit.damage), sum -= unit.damage;
    profileIcon->Init(info.unitID);
    if (auto unit = DataManager::GetUnitInfo(info.unitID)) nameText->SetStringID(unit->nameID);
    damageText->SetText(Extension::ValueToString(dealt));
    damagePerText->SetText(Format("{0:N2}", sum < 1 ? 0 : std::min(100., double(dealt) * 100 / double(sum))));
    attackPerGague->fillAmount = 0;
    Tweens::Fill(*attackPerGague, best < 1 ? 0 : float(dealt) / float(best), 0.1f).SetEase(Ease::OutQuart);
  }
};
class DamageInfoScrollView final : public BaseScrollView<DamageInfoScrollViewItem, DamageLog> {};

class PopupDamageInfo final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<DamageInfoScrollView> scrollview{this, "scrollview"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    auto units = Managers::LocalTempData().damageLogList;
    std::ranges::stable_sort(units, {}, &DamageLog::damage);
    scrollview->SetItemList(units);
  }
};

}  // namespace
static const Registered<DamageInfoScrollViewItem> row("DamageInfoScrollViewItem");
static const Registered<DamageInfoScrollView> list("DamageInfoScrollView");
static const RegisteredPopup<PopupDamageInfo> registered("PopupDamageInfo", {.example = Examples::Of<PopupArg>([](auto&) {
  Managers::LocalTempData().damageLogList = {{1, -200'000}, {2, -500'000}, {3, -300'000}};
})});
