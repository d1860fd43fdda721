// The chapters of the story and the fields of its maps, on two pages.
#include "model/popups/common.hpp"
#include "screens/story/chapter_screen.hpp"
#include "screens/story/field_browser.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/tab_choice.hpp"

namespace {

class PopupScenarioSelect final : public PopupOf<PBBool> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<PopupScenarioUI> scenarioUI{this, "scenarioUI"};
  Link<PopupFieldUI> filedUI{this, "filedUI"};
  Link<Toggle> toggleScenario{this, "toggleScenario"}, toggleField{this, "toggleField"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    for (auto* back : {&scenarioUI->backBtn, &filedUI->backBtn}) if (*back) (*back)->node().SetActive(false);
    FollowChoice<bool>(
        this, {{toggleScenario, false}, {toggleField, true}}, arg->isBool, [this](bool fields) { Show(fields); });
  }
  void Show(bool fields) {
    scenarioUI->node().SetActive(!fields);
    filedUI->node().SetActive(fields);
    auto& stack = Managers::Get<PopupStack>();
    // The back key is for this popup, not for its pages.
    for (PopupBase* page : {static_cast<PopupBase*>(scenarioUI.get()), static_cast<PopupBase*>(filedUI.get())})
      stack.RemoveFocus(*page);
  }
};

const RegisteredPopup<PopupScenarioSelect> registered("PopupScenarioSelect");

}  // namespace
