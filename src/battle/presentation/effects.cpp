// Effects and marks. What a pool doesn't have yet is loaded first; by then those whom it was for may be gone, and it
// goes back.
#include "battle/effects/hit_area.hpp"
#include "battle/mode.hpp"
#include "battle/pools.hpp"
#include "battle/presentation/camera.hpp"
#include "battle/presentation/particle.hpp"
#include "battle/unit/operations.hpp"

namespace UnitLogicExtension {

// Effects -------------------------------------------------------------------------------------------

namespace {

// Stands in where a look names no duration, for the life of a particle as well as for the fill of
// a mark.
constexpr float DefaultSeconds = 5;

// The request is passed by value into a coroutine that may wait for a load, so the unit and the
// parent are held by handles that can turn null in the meantime.
struct Spawn {
  ParticleLook look;
  std::optional<UnitRef> unit;         // whose it is
  std::optional<Handle<Node>> parent;  // else it lies among the effects of the battle
  Vec3 position;
  float moveTime = Unlimited;  // from the unit to its position
  std::function<void(ZRParticle&)> after;

  // An empty optional means that there never was a unit or parent; a filled one with a null handle
  // means that it is gone. Only the second makes an orphan, so an effect at a bare position
  // passes.
  bool IsOrphan() const { return (unit && !*unit) || (parent && !*parent); }
};

// In a story nothing shows before the fight.
bool IsShown(IGameData& scene) {
  return !scene.Mode().chapter || (scene.BattleInfo && scene.BattleInfo->battleStat.Get() == EBATTLE_STATE::BATTLE);
}

// With a parent the particle sits at the parent's origin and spawn.position isn't used. Otherwise
// it gets a world position, at once or by a flight that starts at the unit.
void Place(ZRParticle& particle, IGameData& scene, const Spawn& spawn) {
  auto& node = particle.node();
  // A flight still running would pull the node away from the place that is set below.
  Tween::Kill(node);  // of its last use
  if (spawn.parent) {
    node.SetParent(spawn.parent->get(), false);
    node.position = {};
    return;
  }
  node.SetParent(&scene.BattleInfo->notices.GetParticleParentObject(), false);
  if (spawn.moveTime > 0 && spawn.unit) {
    node.SetWorldPosition((*spawn.unit)->Position());
    // Attack speed shortens the flight: a moveTime of 1 at a factor of 2 takes half a second.
    Tween::MoveWorld(node, spawn.position, spawn.moveTime / (*spawn.unit)->numbers.GetAtkSpeedPer());
  } else {
    node.SetWorldPosition(spawn.position);
  }
}

// Facing right is written out too, since a pooled part may still be turned from its last use.
void Flip(Node* part, Define::FlipParamType type, bool isLeft) {
  if (!part) return;
  if (type == Define::FlipParamType::RotationFlip) part->rotation = Quat::Euler({0, isLeft ? 180.f : 0.f, 0});
  if (type == Define::FlipParamType::ScaleFlip) part->scale = {isLeft ? -1.f : 1.f, 1, 1};
}

void SetUp(ZRParticle& particle, const Spawn& spawn) {
  auto& look = spawn.look;
  // Speed has to be set before Init, which multiplies it into the particle systems.
  particle.speed = look.speed.value_or(1);
  particle.delay = look.delay;
  // This is filled even when the look has no duration, so Update has a limit to go by. The delay
  // isn't counted in it.
  particle.durationTime = look.duration.value_or(DefaultSeconds);
  // Without a unit this sets null and so clears the owner of the last use.
  particle.SetOwner(spawn.unit.value_or(nullptr).get());
  particle.relativeLayer = look.relativeLayer;
  particle.lookAtCamera = look.lookAtCamera;
  auto& carrier = *particle.particleParent;
  // A delayed effect starts hidden, and ZRParticle::Update shows the carrier once the delay has
  // run out. That is why the searches below include hidden nodes.
  carrier.SetActive(look.delay <= 0);
  // Only the sideways part is mirrored: an offset of (2, 0, 1) becomes (-2, 0, 1) to the left.
  carrier.position = {look.isLeft ? -look.offset.x : look.offset.x, look.offset.y, look.offset.z};
  particle.Init(look.isAutoRelease);
  if (auto* head = carrier.GetInChildren<Particles>(Hidden::Include)) Flip(&head->node(), look.flipType, look.isLeft);
  if (auto* figure = carrier.GetInChildren<Figure>(Hidden::Include)) Flip(&figure->node(), look.flipType, look.isLeft);
}

// Gives up quietly when a lock popup is up, a name is empty or there are no pools. Who called
// isn't told whether anything appeared.
Task<> SpawnParticle(Spawn spawn) {
  auto& look = spawn.look;
  bool locked = Managers::Has<PopupManager>() && Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupLock);
  if (locked || look.path.empty() || look.assetName.empty() || !Managers::Has<BattlePools>()) co_return;
  auto& pools = Managers::Get<BattlePools>();
  auto* particle = pools.PopParticle(look.path, look.assetName);
  if (!particle) particle = co_await pools.CreateParticle(look.path, look.assetName);
  if (!particle) co_return;
  // The scene is asked for only now, because the load may have taken longer than the battle.
  auto scene = CurrentScene<IGameData>();
  // The particle is out of the pool already, so each of these cases has to hand it back.
  if (!scene || !scene->BattleInfo || !IsShown(*scene) || spawn.IsOrphan()) {
    particle->PushPool();
    co_return;
  }
  Place(*particle, *scene, spawn);
  SetUp(*particle, spawn);
  // Comes after SetUp, since the callbacks use effectBase and durationTime, which are filled
  // there.
  if (spawn.after) spawn.after(*particle);
  // A parent without a unit comes from AddParticleFixPos only; such an effect takes the layer of
  // its parent.
  bool onScreen = spawn.parent && !spawn.unit;
  // The particle is used again, and its last use may have raised it to another layer.
  particle->node().SetLayer(look.overlay ? Define::LAYER_NUM_FX : onScreen ? (*spawn.parent)->layer : 0);
}

// The lambda holds a UnitRef and asks it again, as it may run long after the call. An effect
// without a behaviour has no effectBase and is left alone.
auto InitEffect(UnitLogic& unit) {
  return [unit = UnitRef(&unit)](ZRParticle& particle) {
    if (particle.effectBase && unit) particle.effectBase->Init(*unit);
  };
}

}  // namespace

// Hangs under the unit's node and so moves along with it.
void AddParticleTarget(UnitLogic& unit, ParticleLook look) {
  Start(SpawnParticle({.look = std::move(look), .unit = &unit, .parent = &unit.node(), .after = InitEffect(unit)}));
}
// Stays where the unit stood at the call. Auto release lets it go back before its time is up, once
// its behaviour or its first particle system is over.
void AddParticleObject(UnitLogic& unit, ParticleLook look) {
  look.isAutoRelease = look.lookAtCamera = true;
  Start(
      SpawnParticle({.look = std::move(look), .unit = &unit, .position = unit.Position(), .after = InitEffect(unit)}));
}
// Overrides what the look says about layer, camera, delay and duration, so it starts at once and
// has the default five seconds. The effect's behaviour isn't given the unit here.
void AddParticleScene(UnitLogic& unit, ParticleLook look) {
  look.overlay = look.lookAtCamera = false;
  look.delay = 0;
  look.duration.reset();
  Start(SpawnParticle({.look = std::move(look), .unit = &unit, .position = unit.Position()}));
}
// With no unit there is no owner: the effect neither waits while a side stands still nor goes back
// when somebody dies.
void AddParticleAt(Vec3 position, ParticleLook look) {
  Start(SpawnParticle({.look = std::move(look), .position = position}));
}
void AddParticleFixPos(ParticleLook look) {
  auto scene = CurrentScene<IGameData>();
  if (!scene || !scene->CameraExntension) return;
  look.overlay = look.lookAtCamera = false;
  look.delay = 0;
  look.relativeLayer = Define::RelativeLayerType::NONE;
  Start(SpawnParticle({.look = std::move(look), .parent = scene->CameraExntension->focusLayerTop.get()}));
}

// Marks of dangerous ground -------------------------------------------------------------------------

namespace {

constexpr const char* Marks = "particle/range";

// Until the mark is hidden
Task<> Fill(ZRParticle& mark, std::vector<Handle<Particles>> parts) {
  // The loop has no end of its own and relies on RunWhileActive to stop it. The value is the share
  // of time gone: 1 second of 4 gives 0.25.
  for (;; co_await NextFrame())
    for (auto& part : parts)
      if (part) part->numbers["_Duration"] = mark.currentTime / mark.durationTime.value_or(DefaultSeconds);
}

// The unit becomes the owner, so the mark goes back to the pool when the unit dies before the time
// is up.
void Mark(UnitLogic& unit, Vec3 position, std::string assetName, float duration,
          std::function<void(ZRParticle&)> after) {
  ParticleLook look{.path = Marks, .assetName = std::move(assetName), .duration = duration};
  Start(SpawnParticle({.look = std::move(look), .unit = &unit, .position = position, .after = std::move(after)}));
}

}  // namespace

void AddAttackAreaEffect(UnitLogic& unit, Vec3 position, ECOLLIDER_TYPE shape, Vec3 size, float duration) {
  bool oval = shape == ECOLLIDER_TYPE::OVAL;
  // A size of (2, 1, 2) becomes (2.6, 0.65, 2.6) for an oval and (3, 1.5, 3) for other shapes.
  Vec3 startSize = oval ? size * Vec3{1.3f, 0.65f, 1.3f} : size * 1.5f;
  auto asset = std::string(oval ? "range_circle_" : "range_square_") + (unit.owner->IsMonster ? "red" : "blue");
  // Captures by value, because the callback may run after this function has returned.
  Mark(unit, position, asset, duration, [=](ZRParticle& mark) {
    std::vector<Handle<Particles>> parts;
    for (auto* part : mark.particleParent->GetAllInChildren<Particles>(Hidden::Include)) {
      // Written at each use, since a pooled mark still has the size of the last one.
      part->size = startSize;
      parts.push_back(part);
    }
    mark.RunWhileActive(Fill(mark, std::move(parts)));
  });
}
void AddAttackAreaEffect(UnitLogic& unit, Vec3 position, float coneDistance, float coneAngle, float duration) {
  Mark(unit, position, "range_fan_shaped_blue", duration, [=](ZRParticle& mark) {
    for (auto* part : mark.particleParent->GetAllInChildren<Particles>(Hidden::Include)) {
      // A distance of 4 gives a size of 10 on each axis; below, an angle of 60 is drawn as 56.
      part->size = Vec3{1, 1, 1} * (coneDistance * 2.5f);
      part->numbers["_Sector"] = 1;
      part->numbers["_Angle"] = coneAngle - 4;
    }
  });
}

// Effects that graphs describe ----------------------------------------------------------------------

ParticleLook LookOf(const GetParticleInfoNode& info, bool isLeft) {
  // The graph's offset is flat: its y becomes depth, so (3, 2) turns into (3, 0, 2). Delay and
  // duration count only when their switches are on.
  return {.path = info.assetBundle,
          .assetName = info.objectName,
          .isLeft = isLeft,
          .overlay = info.overlayParticle,
          .offset = {info.offset.x, 0, info.offset.y},
          .delay = info.isDelay ? info.delay : 0,
          .duration = info.isControlDuration ? std::optional(info.duration) : std::nullopt,
          .lookAtCamera = info.lookAtCamera,
          .relativeLayer = info.relativeLayer,
          .flipType = info._flipParamType};
}

// The area must have an areaParticle, which is read without a test. The side it faces is taken at
// the call, not when the load is done.
void AddAreaEffect(UnitLogic& unit, ProjectileLogic& collider, const AttackArea& area) {
  auto& info = *area.areaParticle;
  bool follows = info.particleType == Define::EPARTICLE_TYPE::TARGET;
  // The hit area may be gone before the particle is there; then the effect stays at its place and
  // its behaviour isn't started.
  auto after = [collider = Handle(&collider), follows](ZRParticle& particle) {
    if (!collider) return;
    if (particle.effectBase) particle.effectBase->Init(*collider);
    // Place has put the particle under the battle's common node, so it can move over to the hit
    // area only now.
    if (follows) particle.node().SetParent(&collider->node());
  };
  Start(SpawnParticle({.look = LookOf(info, unit.looks.IsLeft()),
                       .unit = &unit,
                       .position = area.position,
                       .moveTime = area.moveTime,
                       .after = after}));
}

}  // namespace UnitLogicExtension
