#pragma once
#include "engine/ui/label.hpp"

class MarqueeTMPText final : public engine::Component {
 public:
  engine::Link<engine::Label> marqueeText{this, "marqueeText"};
  engine::Setting<float> timer{this, "timer", 10};         // seconds of one run
  engine::Link<engine::Label> copy{this, "copy", engine::Optional};  // made when it is needed first

  void Init(std::string text);

 private:
  void Awake() override { if (marqueeText) x_ = marqueeText->rect().AnchoredPosition().x; }
  engine::Task<> Move();
  float x_ = 0;                                            // where the text rests
};
