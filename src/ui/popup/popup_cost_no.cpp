// A question with a price. Who can't pay it can only say no.
#include "core/zelv_setting.hpp"
#include "model/popups/common.hpp"
#include "state/items/items.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/question_popup.hpp"
#include "ui/widgets/reward_cell.hpp"

class PopupCostNo final : public QuestionPopup<PBCostNo> {
 public:
  Link<ResourceRewardUI> cash{this, "cash"};

 private:
  void Start() override {
    QuestionPopup::Start();
    cash->Init(arg->itemType, arg->costCount);
    if (ZKUserInfo::GetResourceValue(arg->itemType) >= arg->costCount) return;
    cash->textCount->SetColor(ZelvSetting::Instance().errorColor);
    OkBtn->interactable = false;
  }
};

static const RegisteredPopup<PopupCostNo> registered("PopupCostNo", {.example = Examples::Of<PBCostNo>([](auto& arg) {
  arg.strDesc = "Do you want to hire her?";
  arg.itemType = Examples::Coin;
  arg.costCount = 2500;
})});
