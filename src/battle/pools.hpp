#pragma once
// Where the battle gets what it needs by the dozen. A pool that has none left answers none.
#include "battle/hud.hpp"

class ZRParticle;

class BattlePools {
 public:
  virtual IDamageParticle* PopDamageParticle() = 0;
  virtual IHealParticle* PopHealParticle() = 0;
  virtual ITextDotNotice* PopDotNotice() = 0;
  virtual ITextCCNotice* PopCCParticle() = 0;

  // None: nobody made that one yet.
  virtual ZRParticle* PopParticle(const std::string& path, const std::string& assetName) = 0;
  virtual Task<ZRParticle*> CreateParticle(std::string path, std::string assetName) = 0;
  virtual void PushParticle(ZRParticle& particle) = 0;
  virtual void ForgetHidden() = 0;  // effects that somebody else has hidden and that would come back

  virtual ProjectileLogic* PopCollider(ECOLLIDER_TYPE shape) = 0;
  virtual Task<ProjectileLogic*> CreateCollider(ECOLLIDER_TYPE shape) = 0;
  virtual void PushCollider(ProjectileLogic& area) = 0;
  virtual void PushUnit(UnitLogic& unit) = 0;

 protected:
  ~BattlePools() = default;
};
