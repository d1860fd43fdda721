// Hit areas and summoned units. What a pool doesn't have yet is loaded first; by then those whom it was for may be
// gone, and it goes back.
#include "battle/effects/hit_area.hpp"
#include "battle/pools.hpp"
#include "battle/unit/operations.hpp"
#include "core/resource_manager.hpp"
#include "state/units/unit_catalogue.hpp"

namespace UnitLogicExtension {

// Hit areas -----------------------------------------------------------------------------------------

namespace {

Task<> OpenArea(UnitRef unit, AttackArea area) {
  // Other shapes have no collider in the pools, so nothing is opened for them.
  if (area.colliderType != ECOLLIDER_TYPE::BOX && area.colliderType != ECOLLIDER_TYPE::OVAL) co_return;
  auto& pools = Managers::Get<BattlePools>();
  auto* collider = pools.PopCollider(area.colliderType);
  // The wait can outlast the unit or its battle, which is why they are tested only afterwards.
  if (!collider) collider = co_await pools.CreateCollider(area.colliderType);
  if (!collider) co_return;
  if (!unit || !unit->owner || !unit->battleInfo) {
    // The collider is already taken out of the pool, so it has to go back before leaving.
    pools.PushCollider(*collider);
    co_return;
  }
  auto& node = collider->node();
  node.SetParent(&unit->battleInfo->node(), false);
  node.SetWorldPosition(area.position);
  // An oval gets half its size in Z: 4, 4, 4 becomes 4, 4, 2.
  node.scale = area.colliderType == ECOLLIDER_TYPE::OVAL ? area.size * Vec3{1, 1, 0.5f} : area.size;
  collider->Init(*unit, area.skillID, area.unitState, area.tick, area.delayTime, area.duration, area.damage, area.heal,
                 area.utility);
  unit->owner->AddObject(*collider);
  if (area.areaParticle) AddAreaEffect(*unit, *collider, area);
}

}  // namespace

void AddMoveAreaDamage(UnitLogic& unit, AttackArea area) { Start(OpenArea(&unit, std::move(area))); }

// Summons -------------------------------------------------------------------------------------------

namespace {

// Takes its arguments by value, since references could dangle once the coroutine waits for the
// prefab. The owner must exist at the call, because its unit ID is read before any check.
Task<> Summon(UnitRef owner, Vec3 position, UnitPlayType playType, std::string prefabName, std::int32_t lifeTime) {
  auto row = DataManager::GetUnitInfo(owner->UnitID());
  if (!row) co_return;
  auto original = co_await Managers::Resource().LoadAsyncGameObject(
      "player/" + row->assetPath + "/" + row->prefabName.str(), prefabName + ".prefab");
  // The summoner may have gone or left its side during the load.
  if (!original || !owner || !owner->owner) co_return;
  auto& side = *owner->owner;
  auto& made = original->Create(&side.node());
  auto* unit = made.Get<UnitLogic>();
  if (!unit) {
    // The object was already created under the side's node, so a prefab without UnitLogic must be
    // removed again.
    made.Destroy();
    co_return;
  }
  UnitBaseData data;
  data.unitID = owner->UnitID();
  data.level = owner->GetLevel();
  data.skillLevel = owner->unitBaseData.skillLevel;
  unit->isSummoned = true;
  unit->Init(data, 0, side, playType, lifeTime);
  unit->place.SetUnitPosition(position);
  // Joining heals it, so it gets its summoner's hit points right after
  side.OnChangeParty.Once(unit, [unit, hp = owner->hp] { unit->hp = hp; });
  // Joins last, so that the one-time handler above is in place when the party changes. The hit
  // points it sets are those the summoner had when the handler was made.
  side.AddUnitObject(*unit);
}

}  // namespace

void SummonUnit(UnitLogic& owner, Vec3 position, UnitPlayType playType, std::string prefabName, std::int32_t lifeTime) {
  Start(Summon(&owner, position, playType, std::move(prefabName), lifeTime));
}

}  // namespace UnitLogicExtension
