// A button that opens and closes a small help panel beside it.
#include "ui/text/zw_tmpro.hpp"

class HelpMiniPopupBtn final : public Component {
 public:
  Link<Node> helpObj{this, "helpObj"};
  Link<ZWTMPro> descText{this, "descText"};
  Link<Button> helpBtn{this, "helpBtn"};    // the one on the same object when there is none
  Link<Button> closeBtn{this, "closeBtn"};  // may be absent

 private:
  static constexpr double Window = 0.3;  // taps that follow faster don't count
  void Start() override {
    if (!helpBtn) helpBtn.Set(node().Get<Button>());
    helpBtn->clicked.SubscribeFirst(Window, this, [this] { helpObj->SetActive(!helpObj->ActiveSelf()); });
    if (closeBtn) closeBtn->clicked.SubscribeFirst(Window, this, [this] { helpObj->SetActive(false); });
  }
};

static const Registered<HelpMiniPopupBtn> registered("HelpMiniPopupBtn");
