#pragma once
// Numbers and words that pop up where something happened, rise, fade, and go back to their pool.
#include "battle/hud.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/label.hpp"

class DamageParticle final : public IDamageParticle {
 public:
  Link<Label> damageText{this, "damageText"}, missText{this, "missText"};
  Setting<Color> physicalColor{this, "physicalColor"}, magicalColor{this, "magicalColor"},
      criticalColor{this, "criticalColor"};
  Setting<float> fontDelay{this, "fontDelay", 0.1f};
  void Init(EDAMAGE_TYPE type, std::int64_t damage, bool isCritical, bool isAvoid) override;

 private:
  Task<> Show(Label& text, bool isCritical, bool isAvoid, float fade);
};

class HealParticle final : public IHealParticle {
 public:
  Link<Label> text{this, "text"};
  Setting<float> fontExpandSize{this, "fontExpandSize", 1.3f}, fontExpandOffsetSize{this, "fontExpandOffsetSize", 0.4f};
  Setting<float> fontUpValue{this, "fontUpValue", 0.2f}, fontUpOffsetValue{this, "fontUpOffsetValue", 0.2f},
      fontDelay{this, "fontDelay", 0.1f};
  void Init(std::int64_t heal, bool isMoveRight, bool isLocalPlayer) override;

 private:
  Task<> Show();
};

class TextCCNotice final : public ITextCCNotice {
 public:
  Setting<std::vector<CcType>> kinds{this, "kinds"};  // whom the texts are for, in their order
  Links<Label> texts{this, "texts"};
  void Init(CcType type) override;

 private:
  Task<> Show(Label& text);
};

class DotNotice final : public ITextDotNotice {       // the word of lasting damage, from a pool
 public:
  void Init(EDOT_DAMAGE_TYPE type) override;
};
