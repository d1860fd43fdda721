#pragma once
// Toggles that narrow a list: one for all of a group and one for each value. When all are on or all are off, everything
// passes.
//
//   ToggleFilter regions{regionAllBtn, {{regionRegularBtn, 1}, {regionFamilyBtn, 2}}};
//   regions.Wire(this, [this] { ShowList(); });
//   if (regions.Passes(unit.region)) ...
#include "engine/ui/controls.hpp"

class ToggleFilter {
 public:
  struct Value {
    Link<Toggle>* toggle;
    int value;
    Toggle& operator*() const { return **toggle; }
  };
  ToggleFilter(Link<Toggle>& all, std::vector<Value> values) : all_(all), values_(std::move(values)) {}

  void Wire(Component* owner, std::function<void()> changed) {
    all_->clicked.Subscribe(owner, [this, changed] {
      for (auto& value : values_) (*value).isOn.Set(all_->isOn);
      changed();
    });
    for (auto& value : values_)
      (*value).clicked.Subscribe(owner, [this, value, changed] {
        if (!(*value).isOn) all_->isOn.Set(false);
        changed();
      });
  }
  void Choose(const std::function<bool(int)>& chosen) {
    for (auto& value : values_) (*value).isOn.Set(chosen(value.value));
    all_->isOn.Set(AllOn());
  }
  bool NarrowsNothing() const { return AllOn() || std::ranges::none_of(values_, IsOn); }
  bool Passes(int value) const {
    return NarrowsNothing() || std::ranges::any_of(values_, [=](auto& one) { return one.value == value && IsOn(one); });
  }
  const std::vector<Value>& Values() const { return values_; }

 private:
  static bool IsOn(const Value& value) { return (*value).isOn; }
  bool AllOn() const { return std::ranges::all_of(values_, IsOn); }
  Link<Toggle>& all_;
  std::vector<Value> values_;
};
