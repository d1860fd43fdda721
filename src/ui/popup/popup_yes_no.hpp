#pragma once
#include "model/popups/common.hpp"
#include "ui/popup/question_popup.hpp"

class PopupYesNo final : public QuestionPopup<PBYesNo> {
 public:
  Link<Node> back{this, "back"};                      // what shrinks when it closes with an animation
  Link<CanvasGroup> titmeImage{this, "titmeImage"};
  void ClosePopupBoxWithAni();
};
