#pragma once
// Effects in the world: sparks and clouds that live for a while, marks on the ground that fill up, and
// the trail of something that flies. Without a window they only keep time.
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/draw/drawn.hpp"
#include "engine/fields.hpp"
#include "engine/node.hpp"

namespace engine {

// Gives off particles while it runs and is alive until the last one faded. An effect is often a
// tree of these.
class Particles final : public Component, public Drawn {
 public:
  Setting<std::string> look{this, "look", "spark"};  // spark, ring, beam, smoke; disc, square, fan lie on the ground
  Setting<float> duration{this, "duration", 0.5f};   // seconds it gives off particles
  Setting<bool> loop{this, "loop"};
  Setting<float> lifetime{this, "lifetime", 0.5f};   // of one particle
  Setting<int> count{this, "count", 12};             // alive at once
  Setting<float> spread{this, "spread", 1};          // how far one flies in its life
  Setting<Vec3> size{this, "size", {0.2f, 0.2f, 0.2f}};
  Setting<Color> color{this, "color"};
  Setting<float> speed{this, "speed", 1};            // of its time
  Setting<bool> realTime{this, "realTime"};          // goes on while the game stands still
  Setting<bool> silent{this, "silent"};              // gives off nothing itself; the ones below it may

  void Play();                                       // from the start; it plays by itself when it is shown
  void Stop() { stopped_ = true; }                   // what flies fades out
  bool paused = false;
  bool Alive(bool withChildren = true) const;
  std::map<std::string, float> numbers;              // for its look: "_Duration" fills a mark, "_Angle" opens a fan

  struct Particle { Vec3 at; float life, size; };    // in its own measure; life from 0 to 1
  std::vector<Particle> Flying() const;              // follow from the time: nothing is stored
  void Draw(Painter& painter) const override;
  const Component& Self() const override { return *this; }
  std::string_view Layer() const override;

 private:
  void OnEnable() override { Play(); }
  void Update() override;
  void DrawMark(Painter& painter) const;
  bool Giving() const { return !stopped_ && !silent && (loop || time_ < duration); }

  float time_ = 0, fading_ = 0;
  bool stopped_ = false;
};

// The last places of an object that moves.
class Trail final : public Component, public Drawn {
 public:
  Setting<float> seconds{this, "seconds", 0.4f};
  Setting<float> width{this, "width", 0.1f};
  Setting<Color> color{this, "color"};
  struct Point { Vec3 at; float age; };
  const std::vector<Point>& Points() const { return points_; }  // the latest last
  void Draw(Painter& painter) const override;
  const Component& Self() const override { return *this; }

 private:
  void OnEnable() override { points_.clear(); }
  void LateUpdate() override;
  std::vector<Point> points_;
};

}  // namespace engine
