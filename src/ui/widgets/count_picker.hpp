#pragma once
// How many: a slider with buttons for one more and one less. It is a part of a popup's class:
//
//   CountPicker count{this, "repeatSlider", "plusBtn", "minusBtn"};    its members
//   count.Offer(1, most, [this](int count) { costText->SetText(price * count); });
#include "engine/ui/controls.hpp"

class CountPicker {
 public:
  CountPicker(Component* owner, const char* sliderName, const char* plusName, const char* minusName)
      : slider(owner, sliderName), plus(owner, plusName), minus(owner, minusName), owner_(owner) {}

  Link<Slider> slider;
  Link<Button> plus, minus;

  int Count() const { return int(std::lround(slider->value)); }
  int Most() const { return int(slider->maxValue); }
  void Set(int count) { slider->value.Set(float(count)); }

  // Starts with the least, and tells that too. May be offered again. Its buttons are grey where it ends.
  void Offer(int least, std::int64_t most, std::function<void(int)> changed) {
    changed_ = std::move(changed);
    Wire();
    slider->wholeNumbers = true;
    slider->minValue = float(least);
    slider->maxValue = float(std::max<std::int64_t>(least, most));
    slider->value.SetSilently(float(least));
    Change();
  }
  void Limit(std::int64_t most) {                            // of what he has now; the count stays as far as it can
    slider->maxValue = std::max(float(slider->minValue), float(most));
    slider->value.SetSilently(std::min(float(slider->value), float(slider->maxValue)));
    Change();
  }

 private:
  void Change() {
    plus->interactable = Count() < Most();
    minus->interactable = Count() > int(slider->minValue);
    changed_(Count());
  }
  void Wire() {
    if (std::exchange(wired_, true)) return;
    plus->clicked.Subscribe(owner_, [this] { Set(Count() + 1); });
    minus->clicked.Subscribe(owner_, [this] { Set(Count() - 1); });
    slider->value.Changed().Subscribe(owner_, [this](float) { Change(); });
  }
  Component* owner_;
  std::function<void(int)> changed_;
  bool wired_ = false;
};
