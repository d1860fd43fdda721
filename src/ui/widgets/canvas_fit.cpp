/*
 * Compares the screen's shape with the 1280 by 720 design and sizes canvases, pictures and panels
 * from that. The ScreenFit functions hold the shared arithmetic: they pick the side to match,
 * measure the safe area along it, and give the canvas size that results. Components that follow
 * the screen subscribe to Screen::Changed and also fit themselves once, as no change may come. The
 * others work from an explicit call, at their start, or on each frame.
 */
#include "ui/widgets/canvas_fit.hpp"

#include "core/zelv_setting.hpp"

static const Registered<UICanvas> uiCanvas("UICanvas");
static const Registered<UIAnchorControl> uiAnchorControl("UIAnchorControl");
static const Registered<UIImageAspect> uiImageAspect("UIImageAspect");
static const Registered<ImagePreserveAspectScaler> imagePreserveAspectScaler("ImagePreserveAspectScaler");
static const Registered<UIBackgroundAutoSize> uiBackgroundAutoSize("UIBackgroundAutoSize");
static const Registered<FollowOriginScale> followOriginScale("FollowOriginScale");
static const Registered<TabletDeviceCoverImage> tabletDeviceCoverImage("TabletDeviceCoverImage");
static const Registered<ContentWidthResolution> contentWidthResolution("ContentWidthResolution");
static const Registered<RawImageUVAnimation> rawImageUVAnimation("RawImageUVAnimation");
static const Registered<MaterialChanger> materialChanger("MaterialChanger");
static const Registered<ArgGameObject> argGameObject("ArgGameObject");
static const Registered<ArgInt> argInt("ArgInt");

namespace ScreenFit {

// 2400 by 1080 gives 2.22 against 1.78, so height is matched; 1024 by 768 gives 1.33, so width is.
// An equal shape counts as height.
bool MatchesHeight() {
  auto screen = Screen::Size();
  return screen.x / screen.y >= targetResolution.x / targetResolution.y;
}
// Only the matched side counts: at 2400 by 1080 a safe height of 1000 gives 1.08, while a safe
// area that is merely narrower gives 1.
float SafeAreaRatio() {
  auto screen = Screen::Size();
  auto safe = Screen::SafeArea();
  return MatchesHeight() ? screen.y / safe.height : screen.x / safe.width;
}
// With that 1.08 the canvas is 777.6 units high and 2400 / 1080 * 777.6 = 1728 wide.
Vec2 CanvasSize() {
  auto screen = Screen::Size();
  auto size = targetResolution * SafeAreaRatio();
  return MatchesHeight() ? Vec2{screen.x / screen.y * size.y, size.y} : Vec2{size.x, size.x / screen.x * screen.y};
}

}  // namespace ScreenFit

void UICanvas::Awake() {
  auto* canvas = node().Get<Canvas>();
  if (canvasType.value == UICanvas_ECANVAS::MASTER) MasterCanvas = canvas;
  if (canvasType.value == UICanvas_ECANVAS::POPUP) PopupCanvas = canvas;
}
void UICanvas::Start() {
  Screen::Changed().Subscribe(this, [this] { SetAspectRatio(); });
  SetAspectRatio();
}
void UICanvas::SetAspectRatio() {
  auto& scaler = node().GetOrAdd<CanvasScaler>();
  bool height = ScreenFit::MatchesHeight();
  float ratio = ScreenFit::SafeAreaRatio();
  auto design = ScreenFit::targetResolution;
  scaler.match = height ? 1 : 0;
  // Only the matched side grows. At a ratio of 1.08 the reference is 1280 by 777.6, so 720 units
  // take up 1000 of the 1080 pixels.
  scaler.referenceResolution = height ? Vec2{design.x, design.y * ratio} : Vec2{design.x * ratio, design.y};
}

void UIAnchorControl::Start() {
  for (auto& rect : rectList) {
    if (!rect) continue;
    rect->SetAnchors(anchorMin, anchorMax);
    rect->SetOffsetMin(offsetMin);
    rect->SetOffsetMax(offsetMax);
  }
}

void UIImageAspect::Awake() {
  if (!node().Get<Image>()) return;
  size_ = node().rect()->Size();
  Cover();
  // By then the canvas has its new size.
  Screen::Changed().Subscribe(this, [this] { NextUpdate(this, [this] { Cover(); }); });
}
void UIImageAspect::Cover() {
  auto screen = Screen::Size(), design = ScreenFit::targetResolution;
  auto seen = ScreenFit::MatchesHeight() ? Vec2{screen.x / screen.y * design.y, design.y}
                                         : Vec2{design.x, design.x / screen.x * screen.y};
  // Starts from the size kept in Awake, so repeated screen changes don't multiply up. The larger
  // ratio leaves no gap: 1600 by 720 units seen give 1.25 and 1, and a 1280 by 720 picture becomes
  // 1600 by 900.
  node().rect()->SetSize(size_ * std::max(seen.x / design.x, seen.y / design.y));
}

void ImagePreserveAspectScaler::Start() {
  Screen::Changed().Subscribe(this, [this] { test(); });
  test();
}
void ImagePreserveAspectScaler::test() {
  auto* image = node().Get<Image>();
  if (!image || !image->sprite.Get()) return;
  image->preserveAspect = true;
  auto canvas = ScreenFit::CanvasSize();
  Vec2 picture{float(image->sprite->get()->width), float(image->sprite->get()->height)};
  // The larger ratio covers both sides: a 1024 by 1024 picture on a 1600 by 720 canvas gets 1.5625
  // and becomes 1600 by 1600.
  float scale = std::max(canvas.x / picture.x, canvas.y / picture.y);
  if (scale == 0) return;
  image->rect().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  image->rect().SetSizeDelta(picture * scale);
}

void UIBackgroundAutoSize::SetUISize() {
  // Indexed by BGImgFileSizeType, so both must keep the same order.
  constexpr float sides[] = {2048, 1024, 512};
  float side = sides[int(bgimgType.value)];
  node().scale = {originalWidth / side, originalHeghit / side, 1};
}

void FollowOriginScale::Init() {
  // The parent's rectangle is stored in the link, so later calls keep using it. Only the width
  // sets the scale: 800 against 1600 gives 0.5 on all axes.
  if (!targetTrans && node().Parent()) targetTrans.Set(node().Parent()->rect());
  if (!targetTrans) return;
  float scale = targetTrans->Width() / originScreenSize->x;
  node().scale = {scale, scale, scale};
}

void TabletDeviceCoverImage::Start() {
  // 4:3 (1.33) and 16:10 (1.6) show the cover, 16:9 (1.78) hides it.
  auto fit = [this] { node().SetActive(Screen::Size().x / Screen::Size().y < 1.7f); };
  Screen::Changed().Subscribe(this, fit);
  fit();
}

void RawImageUVAnimation::Update() {
  auto* image = node().Get<RawImage>();
  if (!image) return;
  // Scaled by the frame's time, so the speed doesn't depend on the frame rate.
  float step = Clock::Delta() * speed;
  image->uvRect.value.x += step * offset->x;
  image->uvRect.value.y += step * offset->y;
}

void MaterialChanger::DieUI(bool die, bool blood) {
  if (!imageRef) imageRef.Set(node().Get<Image>());
  // Kept even without an image, as Update reads it. Death wins over a hit: with both set, no
  // reddening starts.
  die_ = die;
  if (!imageRef) return;
  imageRef->material = die ? Material::Gray() : nullptr;
  if (die) imageRef->color = ZelvSetting::Instance().grayScaleColor;
  else if (blood) bloodTime_ = 10;
}
void MaterialChanger::Update() {
  if (die_ || !imageRef) return;
  // Written on each frame while alive, so a colour set elsewhere doesn't last. A count of 10 gives
  // ten red frames, then the default colour; after death the grey stays.
  imageRef->color = bloodTime_ > 0 ? redColor.value : Color();
  if (bloodTime_ > 0) --bloodTime_;
}
