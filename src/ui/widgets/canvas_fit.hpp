#pragma once
// Fits canvases, backgrounds and panels to the screen, and leads screens to parts of their templates.
#include "core/managers.hpp"
#include "engine/draw/screen.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/graphic.hpp"

namespace ScreenFit {
inline constexpr Vec2 targetResolution{1280, 720};  // what all screens are drawn for
bool MatchesHeight();          // the screen is at least as wide as the design
float SafeAreaRatio();         // the screen over its safe area, along the matched side
Vec2 CanvasSize();             // what is seen, in canvas units
}  // namespace ScreenFit

enum class UICanvas_ECANVAS { NONE, MASTER, POPUP, FLOATING, TOUCH, VIDIO, TUTORIAL };

// The role of a canvas, and its scale: 1280 by 720 units fit into the safe area.
class UICanvas final : public Component {
 public:
  Setting<UICanvas_ECANVAS> canvasType{this, "canvasType"};
  static inline Handle<Canvas> MasterCanvas, PopupCanvas;    // the one made last
  void SetAspectRatio();

 private:
  void Awake() override;
  void Start() override;
};

class UIAnchorControl final : public Component {
 public:
  Links<RectTransform> rectList{this, "rectList"};
  Setting<Vec2> anchorMin{this, "anchorMin"}, anchorMax{this, "anchorMax", {1, 1}}, offsetMin{this, "offsetMin"},
      offsetMax{this, "offsetMax"};

 private:
  void Start() override;
};

// Makes a background that fits the design cover the screen.
class UIImageAspect final : public Component {
  void Awake() override;
  void Cover();
  Vec2 size_;                                                // as it was made
};

// Covers the screen with a picture of any shape, whole in its middle.
class ImagePreserveAspectScaler final : public Component {
 public:
  void test();

 private:
  void Start() override;
};

enum class BGImgFileSizeType { BG_2048x2048, BG_1024x1024, BG_512x512 };
class UIBackgroundAutoSize final : public Component {
 public:
  Setting<BGImgFileSizeType> bgimgType{this, "bgimgType"};
  Setting<float> originalWidth{this, "originalWidth", 720}, originalHeghit{this, "originalHeghit", 1600};
  void SetUISize();
};

// Scales with the width of another rectangle.
class FollowOriginScale final : public Component {
 public:
  Setting<Vec2> originScreenSize{this, "originScreenSize", {1600, 900}};
  Link<RectTransform> targetTrans{this, "targetTrans"};      // the parent's when there is none
  void Init();
};

// Covers what wide layouts leave open on a narrow screen.
class TabletDeviceCoverImage final : public Component { void Start() override; };

// As wide as asked for 1280 pixels, and wider on a wider screen.
class ContentWidthResolution final : public Component {
 public:
  Setting<float> width{this, "width", 100};

 private:
  void Awake() override {
    node().GetOrAdd<RectTransform>().SetWidth(width * Screen::Size().x / ScreenFit::targetResolution.x);
  }
};

class RawImageUVAnimation final : public Component {
 public:
  Setting<float> speed{this, "speed", 1};
  Setting<Vec2> offset{this, "offset"};

 private:
  void Update() override;
};

// A portrait that reddens when its unit is hit and greys when it dies.
class MaterialChanger final : public Component {
 public:
  Link<Image> imageRef{this, "imageRef"};
  Setting<Color> redColor{this, "redColor", {1, 0.6f, 0.6f, 1}};
  void DieUI(bool die, bool blood);

 private:
  void Update() override;
  int bloodTime_ = 0;                                        // frames
  bool die_ = false;
};

class ArgGameObject final : public Component {
 public:
  Link<Node> arg{this, "arg"};
  Links<Node> argArray{this, "argArray"};
  template <class T>
  T* GetArgComponent() const { return arg->Get<T>(); }
  template <class T>
  T* GetArgComponent(int index) const { return argArray[std::size_t(index)]->Get<T>(); }
};

class ArgInt final : public Component {
 public:
  Setting<std::vector<int>> intArray{this, "intArray"};
  std::optional<int> GetInt(int index) const {
    if (index < 0 || index >= int(intArray->size())) return std::nullopt;
    return intArray.value[std::size_t(index)];
  }
};
