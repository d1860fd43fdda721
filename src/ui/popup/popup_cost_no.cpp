// A question with a price. Who can't pay it can only say no.
#include "core/zelv_setting.hpp"
#include "model/popups/common.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/question_popup.hpp"
#include "ui/widgets/reward_cell.hpp"

class PopupCostNo final : public QuestionPopup<PBCostNo> {
 public:
  Link<ResourceRewardUI> cash{this, "cash"};

 private:
  void Start() override {
    QuestionPopup::Start();
    // The label's own colour is saved before ShowPrice can replace it. It is needed again when the
    // player becomes able to pay.
    payable_ = cash->textCount->text()->color;
    // What the player holds may change while the question is open, so the price is judged anew
    // each time.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowPrice(); });
    ShowPrice();
  }
  void ShowPrice() {
    cash->Init(arg->itemType, arg->costCount);
    // Having exactly the price is enough: for a cost of 2500, 2500 enables the button and 2499
    // disables it.
    OkBtn->interactable = ZKUserInfo::GetResourceValue(arg->itemType) >= arg->costCount;
    cash->textCount->SetColor(OkBtn->interactable ? payable_ : ZelvSetting::Instance().errorColor);
  }

  Color payable_;
};

static const RegisteredPopup<PopupCostNo> registered("PopupCostNo", {.example = Examples::Of<PBCostNo>([](auto& arg) {
  arg.strDesc = "Do you want to hire her?";
  arg.itemType = Examples::Coin;
  arg.costCount = 2500;
})});
