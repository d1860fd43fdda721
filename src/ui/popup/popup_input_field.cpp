// Asks for one line of text; a number stands in it as an example.
#include "model/popups/common.hpp"
#include "ui/popup/popup_base.hpp"

class PopupInputField final : public PopupOf<PBInputField> {
 public:
  Link<InputField> input{this, "input"};
  Link<Button> CancelBtn{this, "CancelBtn"};
  Link<Button> OkBtn{this, "OkBtn"};

 private:
  void Start() override {
    input->text = std::to_string(Random::Range(0, 10'000));
    OkBtn->clicked.Subscribe(this, [this] {
      // Must be set before Close, because OnClosePopup runs inside that call and reads it.
      clickYes_ = true;
      Close();
    });
    CancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // Cancel and the back key leave clickYes_ false, so the opener hears nothing. The text is
    // passed on as typed, without a check, and may be empty.
    if (clickYes_ && arg->subjectYes) arg->subjectYes(input->text.Get());
  }
  bool clickYes_ = false;
};

static const RegisteredPopup<PopupInputField> registered("PopupInputField");
