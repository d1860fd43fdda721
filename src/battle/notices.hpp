#pragma once
// What a fight tells the eye: numbers and labels over the units' heads, the marks of a new target, a message. The step
// only notes them; the next frame shows them, as many as the pools have widgets for.
#include <deque>

#include "battle/types.hpp"

struct DamageParticleData {
  EDAMAGE_TYPE type{};
  std::int64_t calcHp = 0;
  bool isCritical = false, isAvoid = false;
  Vec3 position;
};
struct HealParticleData {
  std::int64_t calcHp = 0;
  Vec3 position;
  bool isMoveRight = false;
  std::int64_t accountID = 0;  // of the healed side
};

class BattleNotices {
 public:
  explicit BattleNotices(DungeonBattleInfo& rules) : rules_(rules) {}
  void Show();  // each frame

  void AddDamageParticle(const DamageParticleData& notice);
  void AddHealParticle(const HealParticleData& notice);
  void AddTextDotNotice(Vec3 position, EDOT_DAMAGE_TYPE kind);
  void AddTextCCNotice(Vec3 position, CcType kind);
  void AddAggroLookParticle(const Node& from, const Node& to);
  void AddAggroIconParticle(Vec3 position, int aggroTargetUnitID);
  void SendPushMessage(int stringID);

  Node& GetParticleParentObject();  // whatever effects the fight has are below it
  void ClearParticle();

 private:
  struct DotNotice {
    Vec3 position;
    EDOT_DAMAGE_TYPE dot{};
  };
  struct CCNotice {
    Vec3 position;
    CcType cc{};
  };
  DungeonBattleInfo& rules_;
  std::deque<DamageParticleData> damage_;
  std::deque<HealParticleData> heals_;
  std::deque<DotNotice> dots_;
  std::deque<CCNotice> controls_;
  Handle<Node> particleParentObj_;
};
