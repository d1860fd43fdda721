#include "battle/presentation/markers.hpp"

#include "core/resource_manager.hpp"
#include "engine/ui/graphic.hpp"

namespace {

constexpr Vec3 Chest{0, 1.5f, 0};
constexpr float FlightSeconds = 0.5f, TrailSeconds = 0.6f;

float Length(Vec3 v) { return std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z); }

// Along the arc from one direction to the other
Vec3 Slerp(Vec3 from, Vec3 to, float t) {
  float a = Length(from), b = Length(to);
  if (a < 1e-5f || b < 1e-5f) return from + (to - from) * t;
  Vec3 p = from / a, q = to / b;
  float angle = std::acos(std::clamp(p.x * q.x + p.y * q.y + p.z * q.z, -1.f, 1.f)), sine = std::sin(angle);
  if (sine < 1e-4f) return from + (to - from) * t;
  return (p * std::sin((1 - t) * angle) + q * std::sin(t * angle)) * ((a + (b - a) * t) / sine);
}

}  // namespace

void AggroLookParticle::Init(const Node& from, const Node& to) {
  src = from.WorldPosition() + Chest;
  desc = &to;
  node().SetWorldPosition(src);
}
void AggroLookParticle::Update() {
  currentTime += Clock::Delta();
  if (desc) {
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
  auto face = co_await Managers::Resource().LoadSpriteAsync("ui/scene/profilebattle", fmt::format("profilebattle_1_{}", aggroTargetUnitID));
  if (!face || !profile) co_return;
  if (auto* picture = profile->Get<Image>()) picture->sprite = face;
}

static const Registered<AggroLookParticle> trail("AggroLookParticle");
static const Registered<AggroIconParticle> icon("AggroIconParticle");
