// A message with one button. Its callback runs however it is closed.
#include "model/popups/common.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/wording.hpp"

class PopupConfirm final : public PopupOf<PBConfirm> {
 public:
  Link<Label> titleText{this, "titleText"};
  Link<Label> descText{this, "descText"};
  Link<Label> textOkBtn{this, "textOkBtn"};
  Link<Button> ConfirmBtn{this, "ConfirmBtn"};

 private:
  void Start() override {
    ConfirmBtn->clicked.Subscribe(this, [this] { Close(); });
    titleText->text = WordingOf(arg->strTitle, arg->strTitleID);
    descText->text = WordingOf(arg->strDesc, arg->strDescID);
    textOkBtn->text = Managers::String().GetString(arg->strYesBtn);
    // Comes last, so that the callback finds the texts in place and the button connected.
    if (arg->startBox) arg->startBox();
  }
  void OnClosePopup() override {
    // The base call goes first: this popup has given up its focus before the callback runs, which
    // may well open the next one. The callback gets no argument, so it can't tell the button from
    // the back key.
    PopupBase::OnClosePopup();
    if (arg->subjectConfirm) arg->subjectConfirm();
  }
};

static const RegisteredPopup<PopupConfirm> registered(
    "PopupConfirm", {.window = true, .staysCurrent = true, .example = Examples::Of<PBConfirm>([](auto& arg) {
                                       arg.strDesc = "The lighthouse burns again.";
                                     })});
