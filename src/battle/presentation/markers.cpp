/*
 * Flies a trail in an arc from one node to another, and lets an icon rise while its picture loads.
 * Each needs its Init once after it is made, and each destroys its own node when its time is up.
 */
#include "battle/presentation/markers.hpp"

#include "battle/presentation/camera.hpp"
#include "core/resource_manager.hpp"
#include "engine/ui/graphic.hpp"

namespace {

constexpr Vec3 Chest{0, 1.5f, 0};
// The trail outlives its flight by 0.1 seconds, so it reaches the goal before it goes.
constexpr float FlightSeconds = 0.5f, TrailSeconds = 0.6f;

}  // namespace

void AggroLookParticle::Init(const Node& from, const Node& to) {
  src = from.WorldPosition() + Chest;
  // Held as a handle: if the goal vanishes, the trail stops where it is and still ends on time.
  desc = &to;
  node().SetWorldPosition(src);
}
void AggroLookParticle::Update() {
  currentTime += Clock::Delta();
  if (desc) {
    // The turning point lies below the middle, so the path bends upwards: from (0, 1.5, 0) to (4,
    // 1.5, 0) it is (2, 0.5, 0), and the top is about 2.7 high.
    Vec3 end = desc->WorldPosition() + Chest, center = (src + end) * 0.5f - Vec3{0, reduceHeight, 0};
    node().SetWorldPosition(center + Slerp(src - center, end - center, std::min(1.f, currentTime / FlightSeconds)));
  }
  if (currentTime >= TrailSeconds) node().Destroy();
}

void AggroIconParticle::Init(int aggroTargetUnitID) {
  Run(LoadProfile(aggroTargetUnitID));
  Tween::MoveWorld(node(), node().WorldPosition() + Vec3{0, 0.3f, 0}, 0.5f);
  Run([](Node& self) -> Task<> {
    co_await Seconds(1);
    self.Destroy();
  }(node()));
}
Task<> AggroIconParticle::LoadProfile(int aggroTargetUnitID) {
  profile->SetActive(false);                 // its picture may come late
  auto face = co_await Managers::Resource().LoadSpriteAsync(
      "ui/scene/profilebattle", fmt::format("profilebattle_1_{}", aggroTargetUnitID));
  // The icon may have been destroyed during the load. Without a picture the profile stays hidden.
  if (!face || !profile) co_return;
  if (auto* picture = profile->Get<Image>()) picture->sprite = face;
  profile->SetActive(true);
}

static const Registered<AggroLookParticle> trail("AggroLookParticle");
static const Registered<AggroIconParticle> icon("AggroIconParticle");
