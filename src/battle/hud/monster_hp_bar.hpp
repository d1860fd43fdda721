#pragma once
// The bar of one strong enemy at the edge of the screen: who he is, his hit points with what he just lost, and his
// shield in segments. Whoever shows it feeds it.
#include "engine/ui/widget_tweens.hpp"
#include "ui/text/zw_tmpro.hpp"

class MonsterHpBarUI;

// Rules of a fight that calls its boss otherwise than the rest of the world does.
class INamesBoss {
 public:
  virtual void NameBoss(MonsterHpBarUI& bar) const = 0;
};

class MonsterHpBarUI final : public Component {
 public:
  Setting<bool> setName{this, "setName", true};
  Link<Image> profile{this, "profile"}, hpbar{this, "hpbar"}, preHpBar{this, "preHpBar"};
  Link<ZWTMPro> monsterName{this, "monsterName", Optional}, shildCountText{this, "shildCountText", Optional};
  Link<Node> shieldObj{this, "shieldObj", Optional};
  Link<Image> shildBack{this, "shildBack", Optional};
  Links<Image> shildCache{this, "shildCache"};
  Setting<float> maxSize{this, "maxSize", 342};                    // of all segments

  static constexpr Color Red{1, 48 / 255.f, 48 / 255.f, 1};
  void Init(int unitID, float hpRate);
  void UpdateUI(float hpRate);
  void UpdateShield(std::int64_t current, std::int64_t max);       // 0 and 0: none
  void SetName(int nameID, Color color = Red) { if (monsterName) monsterName->SetStringID(nameID, color); }

 private:
  void OnEnable() override { follows_ = false; }
  Task<> FollowLoss();
  bool follows_ = false;
};
