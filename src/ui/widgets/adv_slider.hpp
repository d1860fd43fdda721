#pragma once
// A count picker as a widget of its own, with a button for all and the count beside it where a screen names them.
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/count_picker.hpp"

class AdvSlider final : public Component {
 public:
  CountPicker picker{this, "slider", "plusButton", "minusButton"};
  Link<Button> maxValue{this, "maxValue", Optional};
  Link<ZWTMPro> countText{this, "countText", Optional};
  Setting<int> defaultValue{this, "defaultValue"};           // the least, and what it starts with
  Setting<bool> countDifferValue{this, "countDifferValue"};  // the text tells how many more than the least
  Setting<bool> setMaxValue{this, "setMaxValue"};            // starts with all

  std::function<void(int)> getValue;                         // hears of what is chosen, also at first

  void Init(int most) { Init([most] { return most; }, defaultValue); }
  void Init(std::function<std::int64_t()> most, int least);
  int Count() const { return picker.Count(); }
  void SetAppointedValue(int count);                         // as near as it comes
  void SetValue(int more) { SetAppointedValue(Count() + more); }

 private:
  void Start() override;
  void UpdateUI();
};
