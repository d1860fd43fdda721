#pragma once
// Notices that stay for some seconds, slide away and are gone. Whoever shows them copies a hidden original.
#include "battle/effects/timed.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "ui/text/zw_tmpro.hpp"

class TimedNotice : public Component {
 public:
  Setting<float> timer{this, "timer", 5}, moveDuration{this, "moveDuration", 0.5f};
  Setting<int> offset{this, "offset", 30};             // to the right

 protected:
  explicit TimedNotice(Ease ease) : ease_(ease) {}
  void OnEnable() override { RunWhileActive(Leave()); }

 private:
  Task<> Leave();
  Ease ease_;
};

// Tells that a boss has got an effect.
class BuffNoticeUI final : public TimedNotice {
 public:
  BuffNoticeUI() : TimedNotice(Ease::OutExpo) {}
  Link<Image> backImage{this, "backImage"};
  Link<ZWTMPro> desc{this, "desc"};
  void Init(const BuffInfo& buff);
};
class DebuffNoticeUI final : public TimedNotice {
 public:
  DebuffNoticeUI() : TimedNotice(Ease::OutExpo) {}
  Link<Image> backImage{this, "backImage"};
  Link<ZWTMPro> desc{this, "desc"};
  void Init(const DeBuffInfo& debuff);
};

// Tells who fell, and by whom.
class KillDeathInfoUI final : public TimedNotice {
 public:
  KillDeathInfoUI() : TimedNotice(Ease::InOutCirc) { timer = 3; }
  Link<Image> skillUnitImage{this, "skillUnitImage"}, deathUnitImage{this, "deathUnitImage"};
  void Init(int skillUnitID, int deathUnitID);
};
