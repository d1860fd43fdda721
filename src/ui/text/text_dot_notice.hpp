#pragma once
// What floats over a unit when lasting damage hits it. It comes from a pool and goes back by itself.
#include "client.hpp"

class TextDotNotice final : public Component {
 public:
  Setting<std::vector<Define::EDOT_DAMAGE_TYPE>> kinds{this,
                                                       "kinds"};  // whom the texts are for, in their order
  Links<Label> texts{this, "texts"};
  std::function<void()> giveBack;

  void Init(Define::EDOT_DAMAGE_TYPE kind);

 private:
  Task<> Float(Handle<Label> text);
  void GiveBack() {
    if (giveBack) giveBack();
  }
  std::vector<float> heights_;  // at which the texts start
};
