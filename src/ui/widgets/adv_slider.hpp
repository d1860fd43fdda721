#pragma once
// Picks how many: a slider with buttons for one more, one less and all.
#include "ui/text/zw_tmpro.hpp"

class AdvSlider final : public Component {
 public:
  Link<Slider> slider{this, "slider"};
  Link<Button> plusButton{this, "plusButton"};
  Link<Button> minusButton{this, "minusButton"};
  Link<Button> maxValue{this, "maxValue"};                   // may be absent
  Link<ZWTMPro> countText{this, "countText"};                // may be absent
  Setting<int> defaultValue{this, "defaultValue"};           // the least, and what it starts with
  Setting<bool> countDifferValue{this, "countDifferValue"};  // shows how many more than the least
  Setting<bool> setMaxValue{this, "setMaxValue"};            // starts with all

  std::function<void(float)> getValue;                       // hears of a change at once, and a frame later

  void Init(float max) { Init(max, defaultValue); }
  void Init(float max, int least);
  void SetAppointedValue(float count) { SetValue(count - slider->value); }
  void SetValue(float change);                               // so many more
  void SetValueConst(float value) { slider->value = value; }
  void UpdateUI();

 private:
  void Start() override;
  void Tell() { if (getValue) getValue(slider->value); }
};
