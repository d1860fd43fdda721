/*
 * Builds whole node classes out of a lambda that is given as a template argument. Each With holds
 * one value and its name, and the node keeps them in a tuple. Fields walks that tuple to read or
 * write the values, and std::apply spreads it behind the unit when the lambda is called. So the
 * With entries have to stand in the order of the lambda's parameters.
 */
#pragma once
// Nodes that one expression tells: a question or a deed, and the settings that it reads.
//
//   const RegisteredNode<Asks<[](UnitLogic& unit, int count) { return unit.skills.ancientSkillUseCount >= count; },
//                             With<"count">>> ancientSkill("CheckAncientSkillUseCount");
#include <algorithm>
#include <tuple>

#include "battle/graph/shapes.hpp"

// A string literal can't be a template argument itself, so its characters are copied into a type
// that can. N counts the closing zero: "time" gives 5, and text can be used as a C string.
template <std::size_t N>
struct SettingName {
  constexpr SettingName(const char (&name)[N]) { std::copy_n(name, N, text); }
  char text[N];
};
// The initial value is an int that is converted to T, so a fraction can't be given here.
template <SettingName Name, class T = int, int initial = 0>
struct With {
  T value = T(initial);
  template <class V> void Fields(V& v) { v(Name.text, value); }
};

template <auto Test, class... Settings>
class Asks final : public CheckNode {
 public:
  bool Check(UnitLogic& unit) override {
    return std::apply([&](auto&... setting) { return bool(Test(unit, setting.value...)); }, settings_);
  }
  template <class V>
  void Fields(V& v) {
    CheckNode::Fields(v);
    std::apply([&](auto&... setting) { (setting.Fields(v), ...); }, settings_);
  }

 private:
  std::tuple<Settings...> settings_;
};

template <auto Deed, class... Settings>
class Does final : public ActNode {
 public:
  void Act(UnitLogic& unit) override { std::apply([&](auto&... setting) { Deed(unit, setting.value...); }, settings_); }
  template <class V>
  void Fields(V& v) {
    ActNode::Fields(v);
    std::apply([&](auto&... setting) { (setting.Fields(v), ...); }, settings_);
  }

 private:
  std::tuple<Settings...> settings_;
};

// The kind of value follows from what the lambda returns, so changing its return type also changes
// which inputs may ask this node.
template <auto Answer, class... Settings>
class Tells final : public ValueNode<decltype(Answer(std::declval<UnitLogic&>(), std::declval<Settings>().value...))> {
 public:
  auto Get(UnitLogic& unit) -> decltype(Answer(unit, std::declval<Settings>().value...)) override {
    return std::apply([&](auto&... setting) { return Answer(unit, setting.value...); }, settings_);
  }
  template <class V> void Fields(V& v) { std::apply([&](auto&... setting) { (setting.Fields(v), ...); }, settings_); }

 private:
  std::tuple<Settings...> settings_;
};
