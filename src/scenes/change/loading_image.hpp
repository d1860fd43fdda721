#pragma once
// What covers a scene change, and the empty scene through which every change passes.
#include "core/managers.hpp"
#include "core/scene_loading.hpp"
#include "engine/ui/widgets.hpp"
#include "ui/text/zw_tmpro.hpp"

// A picture and a tip, with a bar that follows SceneLoading::Progress; 100 fades it out.
class IngameLoadingImage final : public Component {
 public:
  static Task<Handle<IngameLoadingImage>> Get();  // the one that there is, or made from its template
  void Show();

  Setting<std::vector<Ref<Sprite>>> sprites{this, "sprites"};
  Setting<std::vector<int>> tipDescList{this, "tipDescList"};
  Link<Image> characterIamge{this, "characterIamge"};
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<ZWTMPro> loadingText{this, "loadingText"};
  Link<ZWTMPro> descText{this, "descText"};
  Link<ZWTMPro> backgroundText{this, "backgroundText"};
  Link<RectTransform> progressRect{this, "progressRect"};

 private:
  void Awake() override;
  void OnEnable() override { SceneLoading::Shown = true; }
  void OnDisable() override { SceneLoading::Shown = false; }
  void Update() override;
  void Progress(int percent);
  void SetBar(float percent);
  Task<> FadeOut();

  float size_ = 0, target_ = 0, current_ = 0;
  CancelSource closing_;
};

// Lets go of everything that the old scene loaded.
class ResourceRelease final : public Component {
 public:
  static Task<> Pass();  // through the scene and out of it

 private:
  void Start() override { Run(Release()); }
  Task<> Release();
  static inline bool done_ = false;
};

// Downloads what is missing while the player plays, and shows how far it is.
class backgroundDownloadUI final : public Component {
 public:
  Link<ZWTMPro> totalMbText{this, "totalMbText"};
  Link<ZWTMPro> progressText{this, "progressText"};

 private:
  void Start() override;
  void FixedUpdate() override;
};
