#pragma once
// One background behind a battle, exchanged on request; loads come one after the other.
#include "battle/types.hpp"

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
