#pragma once
// A number that counts up to what it should show, fast at first, then slower.
#include "engine/ui/label.hpp"
#include "engine/companions.hpp"

class ScoreAnimationUI final : public Component, public HasCompanions {
 public:
  Setting<float> gap{this, "gap", 0.1f};             // the part of the way that a step takes,
  Setting<int> minValue{this, "minValue", 1};        // and at least this much
  Setting<float> delay{this, "delay", 0.1f};         // seconds between two steps
  Setting<bool> isVariableMinValue{this, "isVariableMinValue"};  // at least a hundredth of the score
  bool stop = false;

  void SetTargetScore(std::int64_t score);           // counts on to it from what is shown
  void SetCurrentScore(std::int64_t score);          // shows it at once
  std::int64_t TargetScore() const { return targetScore; }
  std::int64_t CurrentScore() const { return currentScore; }  // that is seen now

 private:
  void AddCompanions() override { node().GetOrAdd<Label>(); }
  void Awake() override;
  void Step();
  std::int64_t currentScore = 0, targetScore = 0;
};
