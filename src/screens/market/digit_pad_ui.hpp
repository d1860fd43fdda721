#pragma once
// The keys that a number is typed with, and the number above them.
#include "engine/ui/controls.hpp"
#include "screens/market/digit_pad.hpp"
#include "ui/text/zw_tmpro.hpp"

class DigitPadUI final : public Component {
 public:
  Link<ZWTMPro> padText{this, "padText"};
  Links<Button> number{this, "number"};              // 0 to 9
  Link<Button> plusBtn{this, "plusBtn"}, minusBtn{this, "minusBtn"}, clearBtn{this, "clearBtn"};
  Link<Button> deleteBtn{this, "deleteBtn"}, maxBtn{this, "maxBtn"};  // the one or the other
  Event<> OnTyped;

  static constexpr std::int64_t Endless = std::numeric_limits<std::int64_t>::max();
  void Edit(DigitPad& pad, std::int64_t most = Endless);  // from now on; the pad must live as long as this

 private:
  void Start() override;
  void Redraw();
  DigitPad* pad_ = nullptr;
  std::int64_t most_ = Endless;
};
