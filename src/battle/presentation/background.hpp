#pragma once
// One background behind a battle, exchanged on request; loads come one after the other.
#include "battle/types.hpp"
#include "engine/ui/graphic.hpp"
#include "engine/world/particles.hpp"

class LoadBackground final : public Component {
 public:
  void SetBackgroundRoot(std::string name) { folderRoot = std::move(name); }
  Task<> Init(std::string folder) { return LoadBg(std::move(folder)); }
  Task<> LoadBg(std::string folder);

 private:
  void ShowLandscape(bool shown);

  std::string folderRoot = "scenes/afktraining/afk_background/";
  Handle<Node> backgroundObj;
  Handle<Node> landscape_;  // the map's own, which a background hides
  bool loading = false;
};

// A picture behind a skill. It can be darkened; its particles stand still meanwhile.
class PlaySkillDarkBackground final : public Component {
 public:
  Setting<Color> skillColor{this, "skillColor", {0.5f, 0.5f, 0.5f, 1}}, nomalColor{this, "nomalColor"};
  Links<Particles> particleList{this, "particleList"};
  void StopBackground(bool stop);

 private:
  void Start() override { for (auto& particles : particleList) particles->Play(); }
  bool dark_ = false;
};
