/*
 * Ties the count picker to its text, its button for all and the listener in getValue; a change the
 * picker reports reaches the text first, then the listener.
 */
#include "ui/widgets/adv_slider.hpp"

void AdvSlider::Start() {
  if (maxValue) maxValue->clicked.Subscribe(this, [this] { SetAppointedValue(picker.Most()); });
}
void AdvSlider::Init(std::function<std::int64_t()> most, int least) {
  defaultValue = least;
  picker.Offer(least, std::move(most), [this](int count) {
    UpdateUI();
    if (getValue) getValue(count);
  });
  if (setMaxValue) SetAppointedValue(picker.Most());
}
void AdvSlider::SetAppointedValue(int count) {
  picker.Set(std::clamp(count, defaultValue.value, picker.Most()));
}
void AdvSlider::UpdateUI() {
  // With a least of 1 and a count of 4, countDifferValue shows 3.
  if (countText) countText->SetText(Count() - (countDifferValue ? defaultValue.value : 0));
}

static const Registered<AdvSlider> registered("AdvSlider");
