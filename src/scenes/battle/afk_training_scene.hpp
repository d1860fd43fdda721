#pragma once
// The training field: where the player arrives after signing in and returns to from every other mode.
#include "core/scene/base_scene.hpp"
#include "engine/world/camera.hpp"

class AFKTrainingSceneInit final : public BaseScene {
 public:
  Link<Node> startPoint{this, "startPoint"};  // the middle of the battle

  void Clear() override {}

 private:
  void Init() override;
  void Start() override { Run(Loading()); }
  Task<> Loading();
  Task<> ShowParty();
};
