// The level that all units share, with how far the next one is, and the promotion that all of them get at
// once.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "model/popups/units.hpp"
#include "model/rules/numbers.hpp"
#include "screens/units/unit_page.hpp"
#include "state/units/level_curves.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

// Only the name comes from the chosen unit. Level, bar and numbers are all worked out from the one
// amount of experience that Exp returns.
class UnitInfoLevelUpUI final : public UnitPage {
 public:
  Link<ZWTMPro> nameText{this, "nameText"}, levelText{this, "levelText"}, expLevelText{this, "expLevelText"};
  Link<Node> maxExpText{this, "maxExpText"};  // in place of the numbers, at the last level
  Link<Image> currentExpPercent{this, "currentExpPercent"};
  Link<Button> levelBtn{this, "levelBtn"};    // tells what went beyond the last level

 private:
  static std::int64_t Most() { return DataManager::GetConstValue(Defines::ConstDefType::UnitMaxLevel); }
  // Without progress info the experience counts as 0, so the panel can be drawn before there is
  // any.
  static std::int64_t Exp() {
    return ZKUserInfo::my.gameProgressInfo ? ZKUserInfo::my.gameProgressInfo->unitLevelExp : 0;
  }

  void Wire() override {
    levelBtn->clicked.Subscribe(this, [this] { CheckLimit(); });
  }
  bool Draw(const Ref<UnitData>&, const UnitInfoScript& row) override {
    nameText->SetStringID(row.nameID);
    auto now = DataManager::GetLevelScriptInfo(Exp());
    if (!now) return false;
    auto next = DataManager::GetNextLevelScriptInfo(*now);
    // A missing next row counts as the last level too. The lines below rely on this: next is read
    // only when last is false.
    bool last = now->unitlevel >= Most() || !next;
    levelText->SetText(std::min<std::int64_t>(now->unitlevel, Most()), Most());
    maxExpText->SetActive(last);
    expLevelText->node().SetActive(!last);
    // The bar is filled from 0 to 1, so the percentage is divided by 100; at the last level it is
    // simply full.
    currentExpPercent->fillAmount = last ? 1 : DataManagerExtension::GetCurrentExpPer(Exp()) / 100;
    // Both numbers count from the start of the present level. If it starts at 1000, the next at
    // 1500 and the player has 1200, the text gets 200 and 500.
    if (!last)
      expLevelText->SetText(Extension::ValueToString(Exp() - now->unitExp),
                            Extension::ValueToString(next->unitExp - now->unitExp));
    levelBtn->node().SetActive(Beyond() > 0);
    return true;
  }
  // Experience past the start of the last level. It is negative until that level is reached and 0
  // exactly at its start, so Draw shows the button only for a result above 0.
  static std::int64_t Beyond() {
    auto last = Tables().UnitLevel.Find([](auto& row) { return row.unitlevel == Most(); });
    return last ? Exp() - last->unitExp : 0;
  }
  void CheckLimit() {
    auto arg = New<PBLevelMaxCheck>();
    // Worked out at the tap, so the popup gets the amount as it is then.
    arg->overExp = Beyond();
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupLevelMaxCheck, arg);
  }
};
static const Registered<UnitInfoLevelUpUI> level("UnitInfoLevelUpUI");

class UnitInfoPromotionUpUI final : public UnitPage {
 public:
  Link<ZWTMPro> nameText{this, "nameText"};
  Link<Button> promotionBtn{this, "promotionBtn"};

 private:
  void Wire() override {
    promotionBtn->clicked.Subscribe(this, [this] { asked_.Send(UnitPromotionReq()); });
  }
  bool Draw(const Ref<UnitData>&, const UnitInfoScript& row) override {
    nameText->SetStringID(row.nameID);
    return true;
  }
  RequestGuard asked_{promotionBtn};
};
static const Registered<UnitInfoPromotionUpUI> promotion("UnitInfoPromotionUpUI");

class UnitInfoGrowUpUI final : public UnitPage {
 public:
  Link<Toggle> levelUpToggle{this, "levelUpToggle"}, promotionUpToggle{this, "promotionUpToggle"};
  Link<UnitInfoLevelUpUI> levelUpUI{this, "levelUpUI"};
  Link<UnitInfoPromotionUpUI> promotionUpUI{this, "promotionUpUI"};

 private:
  void Wire() override {
    levelUpToggle->clicked.Subscribe(this, [this] { Show(false); });
    promotionUpToggle->clicked.Subscribe(this, [this] { Show(true); });
    // Show also updates the two panels, which may not have been initialised yet. UpdateUI returns
    // at once while a page has no selection, so the order does not matter.
    Show(false);
  }
  // Has nothing of its own to fill in: the two panels are pages themselves.
  bool Draw(const Ref<UnitData>&, const UnitInfoScript&) override { return true; }
  // The nodes are switched before the updates because UpdateUI skips an inactive page. A panel
  // misses changes while it is hidden, so it has to be drawn when it comes up.
  void Show(bool promotion) {
    levelUpToggle->isOn.Set(!promotion);
    promotionUpToggle->isOn.Set(promotion);
    levelUpUI->node().SetActive(!promotion);
    promotionUpUI->node().SetActive(promotion);
    levelUpUI->UpdateUI();
    promotionUpUI->UpdateUI();
  }
};
static const Registered<UnitInfoGrowUpUI> growth("UnitInfoGrowUpUI");

class PopupLevelMaxCheck final : public PopupOf<PBLevelMaxCheck> {
 public:
  Link<ZWTMPro> overExpText{this, "overExpText"};
  Link<Button> OkBtn{this, "OkBtn"}, CancelBtn{this, "CancelBtn"};

 private:
  void Start() override {
    overExpText->SetText(arg->overExp);
    CancelBtn->clicked.Subscribe(this, [this] { Close(); });
    OkBtn->clicked.Subscribe(this, [this] {
      // The callback may be empty, and CheckLimit does not set one; OK then does no more than
      // close the popup.
      if (arg->OnClickOk) arg->OnClickOk();
      Close();
    });
  }
};
static const RegisteredPopup<PopupLevelMaxCheck> limit(
    "PopupLevelMaxCheck",
    {.window = true, .example = Examples::Of<PBLevelMaxCheck>([](auto& arg) { arg.overExp = 12'345; })});

}  // namespace
