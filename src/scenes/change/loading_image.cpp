/*
 * Covers a scene change with a picture that outlives the scenes, and empties memory in a scene
 * between the old and the new one. Get makes the picture on first use and Show resets it; then
 * SceneLoading::Progress moves its bar, and 100 starts the fade that hides it. Pass and Release
 * meet over done_: Pass loads the scene in between and waits, Release runs inside it and sets the
 * flag. A separate component keeps the background download going and shows its progress.
 */
#include "scenes/change/loading_image.hpp"

#include <malloc.h>

#include "core/patch/patcher.hpp"
#include "core/resource_manager.hpp"
#include "engine/audio/movie.hpp"

namespace {
constexpr float LeastBar = 46;
constexpr std::size_t WorthReturning = 64 << 20;  // bytes that were freed
Handle<IngameLoadingImage> instance;
template <class T>
const T& AnyOf(const std::vector<T>& items) { return items[std::size_t(Random::Range(0, int(items.size())))]; }
}  // namespace

// The loading image ------------------------------------------------------------------------------

Task<Handle<IngameLoadingImage>> IngameLoadingImage::Get() {
  if (!instance) {
    auto original = co_await Managers::Resource().LoadAsyncGameObject("default/Prefab", "ingame_loading.prefab");
    if (!original) throw std::runtime_error("the loading image is missing");
    // Awake of the new object sets instance, so it has to run before the return below.
    original->Create();
  }
  co_return instance;
}

void IngameLoadingImage::Awake() {
  instance = this;
  Scene::Keep(node());
  size_ = progressRect->Width();
  SceneLoading::Progress.Subscribe(this, [this](int percent) { Progress(percent); });
  SceneLoading::ShowBackgroundDownload.Subscribe(this, [this] {
    if (backgroundText) backgroundText->node().SetActive(true);
  });
}

void IngameLoadingImage::Show() {
  // Stops a FadeOut that is still waiting; otherwise it would hide the picture that is shown anew
  // here.
  closing_.Cancel();
  node().SetActive(true);
  if (backgroundText) {
    backgroundText->node().SetActive(false);
    backgroundText->SetRefresh();
  }
  auto& group = node().GetOrAdd<CanvasGroup>();
  Tween::Kill(group);
  group.alpha = 1;
  if (!sprites->empty()) characterIamge->sprite = AnyOf(sprites.value);
  target_ = 0;
  SetBar(0);
  bool raid = Managers::Scene().CurrentSceneType() == Define::Scene::TUTORIAL_BOSS_RAID;
  titleText->node().SetActive(raid);
  loadingText->node().SetActive(!raid);
  if (!raid && !tipDescList->empty()) descText->SetStringID(AnyOf(tipDescList.value));
  (raid ? titleText : loadingText)->SetRefresh();
}

void IngameLoadingImage::Progress(int percent) {
  target_ = float(percent);
  if (percent != 100) return;
  // Jumps to the end instead of easing, so the bar is full while the picture fades.
  SetBar(100);
  if (node().Active()) Run(FadeOut());
}
Task<> IngameLoadingImage::FadeOut() {
  auto token = closing_.Renew();  // another change may begin meanwhile
  co_await Seconds(0.3);
  if (token.Cancelled()) co_return;
  co_await Tweens::Fade(node().GetOrAdd<CanvasGroup>(), 0, 0.3f).Ended();
  if (!token.Cancelled()) node().SetActive(false);
}
void IngameLoadingImage::SetBar(float percent) {
  current_ = percent;
  // Never narrower than LeastBar: at a full width of 400, 5 percent would be 20 and is drawn as
  // 46, while 50 percent is 200.
  progressRect->SetWidth(std::max(LeastBar, size_ * percent / 100));
}
void IngameLoadingImage::Update() {
  // Goes a share of the remaining way, equal to the frame's seconds: from 0 towards 80 with frames
  // of 0.1 it reaches 8, then 15.2. The clamp keeps a frame longer than a second from
  // overshooting.
  SetBar(Lerp(current_, target_, Clamp01(Clock::Delta())));
  descText->SetRefresh();
}

// The scene in between ---------------------------------------------------------------------------

Task<> ResourceRelease::Pass() {
  // Cleared before the load, since Release may finish before Load returns; clearing it afterwards
  // could make the wait endless.
  done_ = false;
  co_await Scene::Load("ResourceReleaseScene");
  co_await Until([] { return done_; });
}
Task<> ResourceRelease::Release() {
  for (auto* movie : Scene::FindAll<MoviePlayer>(Hidden::Include)) movie->Stop();
  ZKAsset::Clear();
  co_await NextFrame();
  Bundle::ReleaseUnused();
  if (mallinfo2().fordblks > WorthReturning) malloc_trim(0);  // the next scene would take back what is less
  co_await NextFrame();
  done_ = true;
}

// The background download ------------------------------------------------------------------------

void backgroundDownloadUI::Start() { if (!ZKPatcher::IsDownloading()) ZKPatcher::StartBackgroundDownload(); }
void backgroundDownloadUI::FixedUpdate() {
  bool runs = ZKPatcher::IsDownloading();
  if (runs) {
    auto total = ZKPatcher::GetTotalDownloadMB();
    totalMbText->SetPlain(std::to_string(total));
    // A total of 0 shows 0.0% instead of dividing by it; 30 of 120 shows 25.0%.
    progressText->SetPlain(
        fmt::format(" {:.1f}%", total ? double(ZKPatcher::GetDownloadMB()) / double(total) * 100 : 0.0));
  }
  node().SetActive(runs);
}

static const Registered<IngameLoadingImage> image("IngameLoadingImage");
static const Registered<ResourceRelease> release("ResourceReleaseSceneInit");
static const Registered<backgroundDownloadUI> download("backgroundDownloadUI");
