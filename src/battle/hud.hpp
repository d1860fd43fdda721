#pragma once
// The widgets that the battle binds and feeds. Each is a component of its template; the battle display
// derives its own from them.
#include "battle/types.hpp"

class IGameUI : public Component {           // the whole display over a fight
 public:
  virtual void SetPlayingScenario(bool plays) = 0;  // a cutscene plays: nothing of it is seen
};
class IDamageParticle : public Component {
 public:
  virtual void Init(EDAMAGE_TYPE type, std::int64_t damage, bool isCritical, bool isAvoid) = 0;
};
class IHealParticle : public Component {
 public:
  virtual void Init(std::int64_t heal, bool isMoveRight, bool isLocalPlayer) = 0;
};
class ITextDotNotice : public Component {
 public:
  virtual void Init(EDOT_DAMAGE_TYPE type) = 0;  // NONE: the effect was resisted
};
class ITextCCNotice : public Component {
 public:
  virtual void Init(CcType type) = 0;
};
class IIngameHpbarUI : public Component {
 public:
  virtual void Init(UnitLogic& unit, int monsterGrade) = 0;
  virtual void OffHpBar() = 0;               // the bar alone
};
class IUnitSelectIcon : public Component {
 public:
  virtual void Init(UnitLogic& unit) = 0;
};
class IIngamePetSpine : public Component {   // the pet that flies beside a side
 public:
  virtual void Init(DungeonPlayerInfo& side, int petID, DateTime boostEnd) = 0;
  virtual void FrameMove(float delta) = 0;
  virtual void Deactive() = 0;
  virtual void SetBoost(DateTime boostEnd) = 0;
  virtual bool petInit() const = 0;          // ready to move
  virtual Vec3 GetPrevPosition() const = 0;
};
