#pragma once
// Short-lived marks of a new target: a trail that flies to it, and an icon with its face.
#include "battle/types.hpp"

class AggroLookParticle final : public Component {
 public:
  void Init(const Node& from, const Node& to);

 private:
  void Update() override;
  Handle<const Node> desc;
  Vec3 src;
  float currentTime = 0, reduceHeight = 1;
};

class AggroIconParticle final : public Component {
 public:
  Link<Node> profile{this, "profile"};
  void Init(int aggroTargetUnitID);
  Task<> LoadProfile(int aggroTargetUnitID);
};
