// A run through a dungeon has failed. Whoever opens it says what the two answers do; without that the way leads home.
#include "model/popups/dungeons.hpp"
#include "ui/popup/question_popup.hpp"

class PopupDungeonFail final : public QuestionPopup<PBDungeonFail> {
  void Start() override {
    constexpr int Understood = 10267;
    if (!arg->subjectYes && !arg->subjectNo) {
      arg->subjectYes = arg->subjectNo = [] { Managers::Scene().ReturnAfkScene(); };
      arg->strYesBtn = Understood;
      CancelBtn->node().SetActive(false);
    }
    QuestionPopup::Start();
    textDesc->SetStringID(arg->strDesc);
  }
};

static const RegisteredPopup<PopupDungeonFail> registered("PopupDungeonFail");
