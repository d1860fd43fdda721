#pragma once
// A question with a yes and a no button. Closing it in another way means no, unless the record says otherwise.
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

template <class Arg>
class QuestionPopup : public PopupOf<Arg> {
 public:
  Link<Label> textTitle{this, "textTitle"};
  Link<ZWTMPro> textDesc{this, "textDesc"};          // may be absent
  Link<Button> CancelBtn{this, "CancelBtn"};
  Link<Button> OkBtn{this, "OkBtn"};
  Link<Label> textCancelBtn{this, "textCancelBtn"};
  Link<Label> textOkBtn{this, "textOkBtn"};

 protected:
  void Start() override {
    constexpr int TemplateTitle = 10269;             // leaves the title as it was drawn
    auto& arg = *this->arg;
    auto& strings = Managers::String();
    OkBtn->clicked.Subscribe(this, [this] { answer_ = Yes; this->Close(); });
    CancelBtn->clicked.Subscribe(this, [this] { answer_ = No; this->PressBackButton(); });
    if (arg.strName != TemplateTitle) textTitle->text = strings.GetString(arg.strName);
    textOkBtn->text = strings.GetString(arg.strYesBtn);
    textCancelBtn->text = strings.GetString(arg.strNoBtn);
    if (textDesc) textDesc->SetText(arg.strDesc);
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    auto& arg = *this->arg;
    if constexpr (requires { arg.subjectClosed; })
      if (!answer_ && arg.subjectClosed) return arg.subjectClosed();
    if (auto& call = answer_ == Yes ? arg.subjectYes : arg.subjectNo) call();
  }

 private:
  enum { None, Yes, No } answer_ = None;
};
