/*
 * Scales a wall and its collider to one side of an area and shows the wall's particles when the
 * party touches it. The wall is loaded after the start and stays hidden; until it is there,
 * entering and leaving do nothing.
 */
#include "battle/map/fence.hpp"

#include "battle/side.hpp"
#include "core/resource_manager.hpp"
#include "engine/world/collider.hpp"
#include "engine/world/particles.hpp"

void Fence::SetSize(Vec3 size, bool alongDepth) {
  constexpr float WallLength = 6.3f;         // as it was drawn
  alongDepth_ = alongDepth;
  // A side 12.6 long scales the node to 2; the collider keeps 6.3 along it because that scale
  // stretches it too.
  node().scale = alongDepth ? Vec3{1, 1, size.z / WallLength} : Vec3{size.x / WallLength, 1, 1};
  node().GetOrAdd<Collider>().size = alongDepth ? Vec3{size.x, size.y, WallLength} : Vec3{WallLength, size.y, size.z};
}

Task<> Fence::LoadWall() {
  auto made = co_await Managers::Resource().Instantiate("particle/velmo_wall", "velmo_wall", &node());
  if (!made) co_return;
  if (!alongDepth_) made->rotation = Quat::Euler({0, 90, 0});
  made->SetActive(false);
  wall_ = made;
}

void Fence::Enter(UnitLogic& unit) {
  if (!wall_ || !unit.owner || unit.owner->IsMonster) return;
  wall_->SetActive(true);
  for (auto* effect : wall_->GetAllInChildren<Particles>()) effect->Play();
}
void Fence::Exit(UnitLogic& unit) {
  if (wall_ && IsLocalLeader(unit)) for (auto* effect : wall_->GetAllInChildren<Particles>()) effect->Stop();
}
