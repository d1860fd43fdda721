// A jewel comes out of a pet's socket only for gold.
#include "core/notices.hpp"
#include "engine/ui/controls.hpp"
#include "model/popups/common.hpp"
#include "model/popups/pets.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "state/items/items.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

// Asks whether to take a jewel out, or to replace it when isShift is set, and names the price in
// gold. The buttons don't act themselves: OK merely sets clickYes_, and OnClosePopup then chooses
// between subjectYes, subjectNo and a notice that the gold is too little.
class PopupUnequipJewel final : public PopupOf<PBUnequipJewel> {
 public:
  Link<ZWTMPro> descTxt{this, "descTxt"}, goldTxt{this, "goldTxt"};
  Link<Button> OkBtn{this, "OkBtn"}, CancelBtn{this, "CancelBtn"};

 private:
  void Start() override {
    constexpr int TakeOut = 41450, Replace = 41611;
    descTxt->SetStringID(arg->isShift ? Replace : TakeOut);
    goldTxt->SetText(Extension::ValueToString(Cost()));
    CancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    OkBtn->clicked.Subscribe(this, [this] {
      // Has to be set before Close, since OnClosePopup reads it; closing in another way counts as
      // a no.
      clickYes_ = true;
      Close();
    });
  }
  void OnClosePopup() override {
    constexpr int TooLittleGold = 41618;
    PopupBase::OnClosePopup();
    if (!clickYes_) {
      if (arg->subjectNo) arg->subjectNo();
    } else if (ZKUserInfo::GetResourceValue(Extension::ToID(Defines::ItemCoinType::Gold)) >= Cost()) {
      if (arg->subjectYes) arg->subjectYes();
    } else {
      ShowConfirm(TooLittleGold);
    }
  }
  // Without costInfo the price is 0, which a balance of 0 already covers.
  int Cost() const { return arg->costInfo ? arg->costInfo->GoldCost : 0; }
  bool clickYes_ = false;
};

static const RegisteredPopup<PopupUnequipJewel> registered("PopupUnequipJewel");
