#pragma once
// Shows which of several things is chosen; a press lays them all open.
//
//   Link<DropDown> orderDropDown{this, "orderDropDown"};
//   orderDropDown->SetChoices({"Name", "Power"});
//   orderDropDown->chosen.Changed().Subscribe(this, [this](int place) { ... });
#include "engine/event.hpp"
#include "engine/ui/controls.hpp"
#include "ui/lists/copies.hpp"

class DropDown final : public Component {
 public:
  Link<Button> openBtn{this, "openBtn"};
  Link<Label> chosenText{this, "chosenText"};
  Link<Button> sheetBtn{this, "sheetBtn"};       // covers the screen under the choices: a press beside them closes it
  Link<RectTransform> choices{this, "choices"};
  Link<Button> choiceBtn{this, "choiceBtn"};     // copied for each

  Value<int> chosen = 0;                         // its place
  void SetChoices(std::vector<std::string> texts);
  void Choose(int place);
  void ShowChosen();                             // after it was set silently
  bool IsOpen() const { return sheetBtn->node().Active(); }

 private:
  void Start() override;
  void OnDisable() override { Close(); }
  void OnDestroy() override;
  void Open();
  void Close() { if (sheetBtn) sheetBtn->node().SetActive(false); }

  std::vector<std::string> texts_;
  Copies<Button> buttons_{choiceBtn};
};
