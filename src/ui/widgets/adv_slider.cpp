#include "ui/widgets/adv_slider.hpp"

void AdvSlider::Start() {
  plusButton->clicked.Subscribe(this, [this] { SetValue(1); });
  minusButton->clicked.Subscribe(this, [this] { SetValue(-1); });
  slider->value.Changed().SubscribeMerged(this, [this](float) {
    UpdateUI();
    Tell();
  });
  if (maxValue) maxValue->clicked.SubscribeMerged(this, [this] { SetValue(slider->maxValue); });
}
void AdvSlider::Init(float max, int least) {
  slider->maxValue = max;
  defaultValue = least;
  slider->minValue = float(least);
  SetAppointedValue(setMaxValue ? max : float(least));
  UpdateUI();  // the value may be what it was
}
void AdvSlider::SetValue(float change) {
  slider->value = Clamp(slider->value + change, 0, slider->maxValue);
  Tell();
}
void AdvSlider::UpdateUI() {
  if (countText) countText->SetText(int(slider->value) - (countDifferValue ? int(slider->minValue) : 0));
}

static const Registered<AdvSlider> registered("AdvSlider");
