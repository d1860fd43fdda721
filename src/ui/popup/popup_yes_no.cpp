/*
 * The yes-no question with a closing animation of its own; the buttons, texts and answer come from
 * QuestionPopup.
 */
#include "model/popups/common.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/question_popup.hpp"

class PopupYesNo final : public QuestionPopup<PBYesNo> {
 public:
  Link<Node> back{this, "back"};                      // what shrinks when it closes with an animation
  Link<CanvasGroup> titmeImage{this, "titmeImage"};
  void ClosePopupBoxWithAni();
};

void PopupYesNo::ClosePopupBoxWithAni() {
  // The popup is passed as a parameter and not captured: a parameter is kept in the coroutine,
  // while captures would die with the temporary lambda at the first wait.
  Run([](PopupYesNo* popup) -> Task<> {
    Tween::ScaleY(*popup->back, 0.3f, 0.1f).SetEase(Ease::InOutBack);
    Tweens::Fade(popup->back->GetOrAdd<CanvasGroup>(), 0, 0.1f);
    co_await Seconds(0.1);
    Tweens::Fade(*popup->titmeImage, 0, 0.05f);
    co_await Seconds(0.05);
    // Closes only after both fades, 0.15 seconds in all, since the tweens need the nodes until
    // then.
    popup->Close();
  }(this));
}

static const RegisteredPopup<PopupYesNo> registered(
    "PopupYesNo", {.window = true, .stopsGame = false, .example = Examples::Of<PBYesNo>([](auto& arg) {
                                                         arg.strDesc = "Do you want to leave the harbour?";
                                                       })});
