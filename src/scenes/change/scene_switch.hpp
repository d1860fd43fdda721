#pragma once
// Changes from scene to scene: what belongs to the old one is torn down, an empty scene in between lets
// go of unused assets, and the loading image covers it all.
#include "core/scene/base_scene.hpp"

class SceneSwitch final : public SceneManagerEx {
 public:
  void LoadScene(Define::Scene scene) override;
  Define::Scene CurrentSceneType() const override { return type_; }
  // For scenes that begin without LoadScene
  void SetCurrentSceneType(Define::Scene scene) override { type_ = scene; }
  BaseScene* CurrentScene() const override { return current_.get(); }
  void SetCurrentScene(BaseScene* scene) override;
  bool MoveScene() const override { return moveScene_; }
  void Clear() { if (current_) current_->Clear(); }

  // Throw for a number that is no scene
  static std::string GetSceneName(Define::Scene scene);
  static std::string GetSceneAssetBundleName(Define::Scene scene);

 private:
  Task<> Change(Define::Scene scene);
  Handle<BaseScene> current_;
  Define::Scene type_ = Define::Scene::Unknown;
  bool moveScene_ = false;
};
