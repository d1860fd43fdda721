/*
 * Turns key presses into edits of a DigitPad that belongs to the caller, and shows its value. Edit
 * must come before the first press, because the keys work through a pointer that starts as null.
 * Edit and each press end in Redraw, which fires OnTyped even if the number stayed the same.
 */
#include "screens/market/digit_pad_ui.hpp"

#include "model/rules/numbers.hpp"

void DigitPadUI::Start() {
  auto on = [this](const Handle<Button>& button, std::function<void()> then) {
    button->clicked.Subscribe(this, [this, then = std::move(then)] { then(), Redraw(); });
  };
  on(clearBtn, [this] { pad_->digits.clear(); });
  on(deleteBtn, [this] { pad_->Delete(); });
  on(maxBtn, [this] { pad_->Set(most_); });
  on(minusBtn, [this] { pad_->Subtract(); });
  on(plusBtn, [this] { if (pad_->Value() < most_) pad_->Add(); });
  for (int digit = 0; digit < int(number.size()); ++digit)
    on(number[std::size_t(digit)], [this, digit] {
      pad_->Type(digit);
      // With a limit of 250, typing 9 after 25 makes 259, which is then cut to 250.
      if (pad_->Value() > most_) pad_->Set(most_);
    });
}
void DigitPadUI::Edit(DigitPad& pad, std::int64_t most) {
  pad_ = &pad;
  most_ = most;
  deleteBtn->node().SetActive(most == Endless);
  maxBtn->node().SetActive(most != Endless);
  Redraw();
}
void DigitPadUI::Redraw() {
  padText->SetText(Extension::ValueToString(pad_->Value()));
  OnTyped.Fire();
}

static const Registered<DigitPadUI> registered("DigitPadUI");
