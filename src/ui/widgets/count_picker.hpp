#pragma once
// How many: a slider with buttons for one more and one less. It is a part of a popup's class:
//
//   CountPicker count{this, "repeatSlider", "plusBtn", "minusBtn"};    its members
//   count.Offer(1, [] { return Tickets(); }, [this](int count) { costText->SetText(price * count); });
#include "engine/ui/controls.hpp"
#include "state/user_info.hpp"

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
  // How many there can be is asked anew with all that the player gets or spends; the count stays as far as it can.
  void Offer(int least, std::function<std::int64_t()> most, std::function<void(int)> changed) {
    most_ = std::move(most);
    changed_ = std::move(changed);
    Wire();
    slider->wholeNumbers = true;
    slider->minValue = float(least);
    slider->value.SetSilently(float(least));
    Limit();
  }
  void Offer(int least, std::int64_t most, std::function<void(int)> changed) {
    Offer(least, [most] { return most; }, std::move(changed));
  }

 private:
  void Limit() {
    slider->maxValue = std::max(float(slider->minValue), float(most_()));
    slider->value.SetSilently(std::min(float(slider->value), float(slider->maxValue)));
    Change();
  }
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
    ZKUserInfo::my.OnChangeResult.Subscribe(owner_, [this] { Limit(); });
  }
  Component* owner_;
  std::function<std::int64_t()> most_;
  std::function<void(int)> changed_;
  bool wired_ = false;
};
