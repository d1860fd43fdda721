#pragma once
// Help of two or three pages that are turned by buttons. Those of the page that is shown blink, to tell where to
// tap. Steps of tutorials have them, and popups with a help panel of their own.
#include "engine/ui/controls.hpp"

class TutorialButtonBlinker final : public Component {
 public:
  void TurnBlinkerOn();
  void TurnBlinkerOff();                   // the image stays as faint as it is

 private:
  Task<> Blink();
  bool isOn = false;
};

class TutorialPagesController : public Component {
 public:
  void SetButtonFirstBlink();
  void ResetPages();                       // to the first; the buttons blink on
  bool IsLastPage() const { return isLastPage; }

 protected:
  struct Turn { Button* button; std::size_t on, to; };  // a button, its page and where it leads
  virtual std::vector<Node*> Pages() const = 0;
  virtual std::vector<Turn> Turns() const = 0;

 private:
  void Start() override;
  void ShowPage(std::size_t page);
  void BlinkOn(std::size_t page);
  bool isLastPage = false;
};

class Tutorial2PagesController final : public TutorialPagesController {
 public:
  Link<Button> firstPageBtn{this, "firstPageBtn"}, secondPageBtn{this, "secondPageBtn"};
  Link<Node> firstPage{this, "firstPage"}, secondPage{this, "secondPage"};

 private:
  std::vector<Node*> Pages() const override { return {firstPage.get(), secondPage.get()}; }
  std::vector<Turn> Turns() const override { return {{firstPageBtn.get(), 0, 1}, {secondPageBtn.get(), 1, 0}}; }
};

class Tutorial3PagesController final : public TutorialPagesController {
 public:
  Link<Button> firstPageBtn{this, "firstPageBtn"}, secondPageNxtBtn{this, "secondPageNxtBtn"};
  Link<Button> secondPageBckBtn{this, "secondPageBckBtn"}, thirdPageBtn{this, "thirdPageBtn"};
  Link<Node> firstPage{this, "firstPage"}, secondPage{this, "secondPage"}, thirdPage{this, "thirdPage"};

 private:
  std::vector<Node*> Pages() const override { return {firstPage.get(), secondPage.get(), thirdPage.get()}; }
  std::vector<Turn> Turns() const override {
    return {{firstPageBtn.get(), 0, 1},
            {secondPageNxtBtn.get(), 1, 2},
            {secondPageBckBtn.get(), 1, 0},
            {thirdPageBtn.get(), 2, 1}};
  }
};
