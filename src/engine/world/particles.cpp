/*
 * Moves each effect's clock on and works out from that time alone where its particles are, so
 * nothing about a single particle is kept between frames. Play sets the clock to zero, Update
 * advances it and measures how long ago giving off ended, and Alive and Flying read those two
 * times. The trail is the opposite: it stores a list of past places, which grows and is thinned
 * out once a frame.
 */
#include "engine/world/particles.hpp"

#include <cmath>

#include "engine/time.hpp"

namespace engine {

// Both times go back to zero together, since Flying compares them. A pause is left as it is: a
// paused effect stays at its first moment until paused is cleared.
void Particles::Play() {
  time_ = fading_ = 0;
  stopped_ = false;
}
void Particles::Update() {
  if (paused) return;
  // speed scales the whole clock, so lifetime and duration pass faster or slower with it.
  float step = (realTime ? Clock::RealDelta() : Clock::Delta()) * speed;
  time_ += step;
  // Asked after the time has moved, so the step that crosses duration already counts as fading in
  // full. While it gives off, fading_ is held at 0; after that it is the time since the end.
  fading_ = Giving() ? 0 : fading_ + step;
}

// The last particle is gone once fading_ reaches lifetime, the same limit at which Flying returns
// nothing more. A silent effect can be alive only through those below it.
bool Particles::Alive(bool withChildren) const {
  if (Giving() || (!silent && fading_ < lifetime)) return true;
  // Those below are asked with false, so that none of them searches its own children again.
  if (withChildren)
    for (auto* below : node().GetAllInChildren<Particles>())
      if (below != this && below->Alive(false)) return true;
  return false;
}

// Works out each particle from its index and the time. A count of 0 skips the loop, so nothing is
// divided by it, and a lifetime of 0 has to leave before the fmod.
std::vector<Particles::Particle> Particles::Flying() const {
  std::vector<Particle> flying;
  if (silent || lifetime <= 0) return flying;
  for (int i = 0; i < count; ++i) {
    // Births are spread evenly over one lifetime and repeat with it. With lifetime 0.5 and count
    // 12, number 6 is born at 0.25; at time 0.3 its age is fmod(0.55, 0.5) = 0.05. The added
    // lifetime keeps the argument from going negative before the first birth.
    float born = lifetime * float(i) / float(count), age = std::fmod(time_ + lifetime - born, lifetime);
    // time_ - age is the moment of birth. Number 9 of the same 12 is born at 0.375, so at time 0.3
    // its age comes out as 0.425 and its birth as -0.125, which leaves it out. An age below
    // fading_ means a birth after giving off ended.
    if (time_ - age < 0 || age < fading_) continue;  // not yet begun, or ended with the rest
    // Counts the lives of this index and changes just when its age wraps to 0, so the direction
    // holds through one life and differs in the next.
    auto turn = std::floor((time_ + lifetime - born) / lifetime);
    float angle = 2.39996f * (float(i) + turn * 7), life = age / lifetime;
    float rise = 0.5f + 0.5f * std::sin(float(i) * 12.9898f);
    // Everything starts at the origin and moves out in proportion to life, while the size shrinks
    // from 1 to 0.4. The depth is flattened to 0.3 of the width.
    flying.push_back({Vec3{std::cos(angle), rise, std::sin(angle) * 0.3f} * (spread * life), life, 1 - life * 0.6f});
  }
  return flying;
}

// Ages the old points before adding the new one, so the newest has age 0 and the list stays
// ordered from oldest to latest. An object at rest adds points too, which lets its trail draw
// together at its place.
void Trail::LateUpdate() {
  for (auto& point : points_) point.age += Clock::Delta();
  std::erase_if(points_, [this](auto& point) { return point.age > seconds; });
  points_.push_back({node().WorldPosition(), 0});
}

static const Registered<Particles> particles("Particles");
static const Registered<Trail> trail("Trail");

}  // namespace engine
