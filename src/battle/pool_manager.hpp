#pragma once
// Objects that battles use up by the dozen: effects, hit areas, units and the numbers over their heads.
//
// Idle ones lie switched off in their pool; who takes one gets it shown, at the top of the current scene.
// Pools of effects, units and areas are made when somebody first creates one, and go with the scene. The
// widgets belong to the battle scene, which hands their originals over while it loads.
#include <deque>

#include "battle/pools.hpp"
#include "core/managers.hpp"

template <class T>
class Pool {
 public:
  void Init(T& original, const std::string& name, int count, Node* under);  // takes the original
  explicit operator bool() const { return bool(original_); }
  T* Pop();                                  // none once its original is gone
  void Push(T& object);
  int GetCount() const { return int(idle_.size()); }

 private:
  T* Create();
  Handle<T> original_;
  Handle<Node> root_;
  std::deque<Handle<T>> idle_;               // the one that rested longest goes first
};

class PoolManager final : public BattlePools {
 public:
  ~PoolManager() { if (root_) root_->Destroy(); }
  void Init();
  void Clear();                              // for a scene change

  ZRParticle* PopParticle(const std::string& path, const std::string& assetName) override;
  Task<ZRParticle*> CreateParticle(std::string path, std::string assetName) override;
  void PushParticle(ZRParticle& particle) override;
  void ForgetHidden() override;
  void ClearParticlePool();                  // takes back whatever is out

  UnitLogic* PopUnit(const UnitInfoScript& row);  // still switched off; none: nobody made such a one yet
  Task<UnitLogic*> CreateUnitPool(Ref<UnitInfoScript> row);
  void PushUnit(UnitLogic& unit) override;
  int GetUnitPoolSize() const;               // how many rest in all their pools

  Task<> CreateNotices();                    // all four, from the templates that battles share
  void CreateHealParticle(Node& original);
  void CreateDamageParticle(Node& original);
  void CreateDotParticle(Node& original);
  void CreateCCParticle(Node& original);
  IHealParticle* PopHealParticle() override;
  IDamageParticle* PopDamageParticle() override;
  ITextDotNotice* PopDotNotice() override;
  ITextCCNotice* PopCCParticle() override;
  void PushHealParticle(IHealParticle& widget);
  void PushDamageParticle(IDamageParticle& widget);
  void PushDotNotice(ITextDotNotice& widget);
  void PushCCParticle(ITextCCNotice& widget);

  ProjectileLogic* PopCollider(ECOLLIDER_TYPE shape) override;
  Task<ProjectileLogic*> CreateCollider(ECOLLIDER_TYPE shape) override;
  void PushCollider(ProjectileLogic& area) override;

 private:
  Node& Shelf();                             // where new ones are put together, switched off
  Pool<ProjectileLogic>* AreaPool(ECOLLIDER_TYPE shape);
  Handle<Node> root_, shelf_;
  std::map<std::string, Pool<ZRParticle>> particles_;
  std::map<std::string, Pool<UnitLogic>> units_;
  Pool<ProjectileLogic> boxes_, ovals_;
  Pool<IHealParticle> heal_;
  Pool<IDamageParticle> damage_;
  Pool<ITextDotNotice> dot_;
  Pool<ITextCCNotice> cc_;
};

namespace Managers {
inline PoolManager& Pool() { return Get<PoolManager>(); }
}
