// The second scene: brings the content up to date, and reads what the whole game needs of it.
#include <numeric>

#include "core/app_config.hpp"
#include "core/option.hpp"
#include "core/patch/asset_path.hpp"
#include "core/patch/patcher.hpp"
#include "core/resource_manager.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/service_info.hpp"
#include "core/sound_manager.hpp"
#include "engine/audio/clip.hpp"
#include "engine/draw/app.hpp"
#include "engine/format.hpp"
#include "scenes/boot/maintenance.hpp"
#include "scenes/boot/movie_work.hpp"
#include "scenes/boot/notices.hpp"
#include "scenes/change/scene_switch.hpp"
#include "state/tables/load.hpp"
#include "ui/extension/movies.hpp"
#include "ui/text/string_tables.hpp"

constexpr int LookingForNews = 25312, DownloadingWorld = 20321, DownloadProgress = 13298, ReadingWorld = 20323;

// Start() hands over to Prepare(), which runs Patch(), LoadTables() and Leave() in this order and
// begins again with Patch() after a failure. Download progress passes through done_:
// ShowProgress() stores the total, and SampleSpeed() turns its growth into one sample a second,
// from which ShowProgress() averages the speed.
class ResourceDownloadSceneInit final : public Component {
 public:
  Link<MovieWork> introMovie{this, "introMovie"};
  Link<Node> downlaodObj{this, "downlaodObj"};
  Link<Label> downloadNotice{this, "downloadNotice"};
  Link<RectTransform> downloadBarPercent{this, "downloadBarPercent"};
  Link<Label> downloadBarPer{this, "downloadBarPer"};
  Link<Label> downloadProgressText{this, "downloadProgressText"};
  Link<PopupMaintenanceBox> maintenanceBox{this, "maintenanceBox"};
  Link<PopupAppUpdateBox> appUpdateBox{this, "appUpdateBox"};
  Link<PopupOptionalDownload> optionalDownloadBox{this, "optionalDownloadBox"};
  Link<Image> loadingImage{this, "loadingImage", Optional};
  Link<Label> loadingText{this, "loadingText"};
  Setting<Ref<AudioClip>> audioClip{this, "audioClip"};

 private:
  void Start() override;
  Task<> Prepare();                               // until it is done or the player quits
  Task<> Leave(std::string next);
  Task<> AwaitService();  // after a failure: it may have moved, be looked after, or want a newer client
  Task<> Patch();
  Task<> Download();
  void ShowProgress(std::uint64_t done, std::uint64_t all);
  void SampleSpeed();
  Task<> LoadTables();
  void SetBar(float width);

  float width_ = 270;
  // done_ is the latest reported total of the download, sampled_ its value at the last tick.
  std::uint64_t sampled_ = 0, done_ = 0;
  std::vector<std::uint64_t> samples_;            // bytes of the last seconds
};

using Defines::AssetbundleLabel;

namespace {
constexpr float MiB = 1 << 20;
std::string Service(int id) { return Managers::ServiceInfo().GetServiceString(id); }
// When the free space can't be read, fs::space gives the largest possible value, so an unknown
// amount doesn't count as a full disk.
bool LacksRoom() {  // also for what isn't downloaded, as the movies that ship with the program
  std::error_code unknown;
  return DownloadJob::LacksRoom() || fs::space(App().saveFolder, unknown).available < MiB;
}
}  // namespace

void ResourceDownloadSceneInit::Start() {
  // Read before Prepare() starts, because Patch() shrinks the bar and the full width would be
  // lost.
  width_ = downloadBarPercent->Width();
  for (auto* box : {&maintenanceBox->node(), &appUpdateBox->node(), &optionalDownloadBox->node()})
    box->SetActive(false);
  introMovie->node().SetActive(false);
  if (loadingText) loadingText->node().SetActive(false);
  Every(1, this, [this] { SampleSpeed(); });
  Run(Prepare());
}

Task<> ResourceDownloadSceneInit::Prepare() {
  for (;;) {
    std::string failure;
    try {
      co_await Patch();
      co_await LoadTables();
      // Loaded before leaving, so that a missing bundle leads to the retry question while this
      // scene still stands.
      if (!co_await Managers::Resource().LoadAssetBundle(SceneSwitch::GetSceneAssetBundleName(Define::Scene::Auth)))
        throw std::runtime_error("the sign-in scene is missing");
      // Leave() doesn't return normally: either the scene ends and this task with it, or it throws
      // into the handler below.
      co_await Leave(SceneSwitch::GetSceneName(Define::Scene::Auth));
    } catch (const std::exception& e) {
      // Only the text is kept here, because co_await isn't allowed inside a catch handler; the
      // question is asked after it.
      failure = e.what();
      introMovie->StopAndEndMovie();
    }
    // Room is checked first, since a full disk can show up as many different errors. The storage
    // question then takes the place of the error text.
    bool again = LacksRoom() ? co_await FailurePanel::AskRetry(FailurePanel::What::Storage)
                             : co_await FailurePanel::AskRetry(FailurePanel::What::Content, failure);
    if (!again) co_return;
    ZKAsset::Clear();  // what could not be had is asked for again
    co_await AwaitService();
  }
}

// This task ends with its scene, and goes on only if the next one can't be loaded.
Task<> ResourceDownloadSceneInit::Leave(std::string next) {
  auto failure = std::make_shared<std::exception_ptr>();
  // The name and the exception holder are passed as parameters, so they live in the coroutine's
  // own frame. Captures would be gone with the temporary lambda while the load is still running.
  engine::Start([](auto next, auto failure) -> Task<> {
    try {
      co_await Scene::Load(next);
    } catch (...) {
      *failure = std::current_exception();
    }
  }(std::move(next), failure));
  co_await Until([failure] { return bool(*failure); });
  // Thrown again in this task, so that Prepare() treats a failed scene load like a failed
  // download.
  std::rethrow_exception(*failure);
}

Task<> ResourceDownloadSceneInit::AwaitService() {
  auto& info = Managers::ServiceInfo();
  // The service is asked once before the first test and again each time the box closes; the loop
  // ends when no maintenance state comes back.
  for (co_await info.GetGameServiceInfoReq(); auto state = info.GetMaintenanceStateInfo();
       co_await info.GetGameServiceInfoReq()) {
    // Shared, so that the callback kept by the box doesn't point into a coroutine frame that may
    // be gone.
    auto over = std::make_shared<bool>(false);
    maintenanceBox->Show(*state, [over] { *over = true; });
    co_await Until([over] { return *over; });
  }
  // Without CDN info there is nothing to decide here: Patch() throws on the next round and says
  // why.
  if (info.CDNInfo().empty() || info.ClientState() != Defines::ClientStateType::Update) co_return;
  appUpdateBox->Show(info.GetMarketInfo(App().platform, App().applicationId));
  // This condition is never met. The box offers the store or quitting, and neither leads back to
  // patching.
  co_await Until([] { return false; });
}

Task<> ResourceDownloadSceneInit::Patch() {
  downlaodObj->SetActive(true);
  downloadNotice->text = Service(LookingForNews);
  if (Managers::ServiceInfo().CDNInfo().empty())
    throw std::runtime_error(
        Managers::ServiceInfo().service ? "The service names no place for it." : "The service does not answer.");
  // Set on each pass, because AwaitService() may have brought a new address.
  ZKAssetPath::SetSourceAssetBundleURL();
  // Narrower than the 22 that ShowProgress() uses at least, so the first report doesn't make the
  // bar shrink.
  SetBar(19);
  co_await ZKPatcher::UpdateAssetBundle();
  ZKPatcher::UpdatePatch();
  bool missing =
      !ZKPatcher::GetDownloadList().empty() || !ZKPatcher::GetDownloadList(AssetbundleLabel::OPTIONAL).empty();
  if (missing && !Managers::ServiceInfo().IsReview() && !optionalDownloadBox->bConfirm) {
    optionalDownloadBox->Show();
    co_await Until([this] { return optionalDownloadBox->bConfirm; });
  }
  // Optional content alone opens the box above but doesn't start a download here.
  if (!ZKPatcher::GetDownloadList().empty()) co_await Download();
  downlaodObj->SetActive(false);
}

Task<> ResourceDownloadSceneInit::Download() {
  downloadNotice->text = Service(DownloadingWorld);
  auto sound = [](Defines::Sound kind) {
    return Managers::Option().GetGamePlayOption(Defines::GamePlayOption::Sound, int(kind));
  };
  ExtendedHelper::SetVolume(*introMovie->mp, float(sound(Defines::Sound::BGM)));
  introMovie->mp->mute = sound(Defines::Sound::TotalSound) == 0;
  introMovie->node().SetActive(true);
  introMovie->PlayMovie();
  // Finished wouldn't come without a running movie, so the end is reported by hand, which also
  // switches the movie's node off again.
  if (!introMovie->IsPlaying()) introMovie->EndMovie();  // there is none
  // Both are reset together because their difference is unsigned: a done_ below sampled_ would
  // wrap round to a huge sample.
  done_ = sampled_ = 0;
  samples_.clear();
  // Reports can arrive when this component is gone, so the handle is tested on each call.
  co_await ZKPatcher::DownloadPatchAssetBundle([self = Handle(this)](auto done, auto all) {
    if (self) self->ShowProgress(done, all);
  });
  introMovie->StopAndEndMovie();
}

// Keeps the growth of done_ over the last ten ticks. The timer also runs outside a download and
// then adds zeros, which is why Download() clears the list.
void ResourceDownloadSceneInit::SampleSpeed() {
  samples_.push_back(done_ - sampled_);
  sampled_ = done_;
  if (samples_.size() > 10) samples_.erase(samples_.begin());
}
void ResourceDownloadSceneInit::ShowProgress(std::uint64_t done, std::uint64_t all) {
  // An empty total would make the share below a division by zero.
  if (!all) return;
  done_ = done;
  // Ten samples adding up to 30 MiB give 3 MiB a second; before the first tick the speed is 0.
  auto speed = samples_.empty() ? 0.f
                                : float(std::accumulate(samples_.begin(), samples_.end(), std::uint64_t())) /
                                      float(samples_.size()) / MiB;
  downloadProgressText->node().SetActive(true);
  downloadProgressText->text = Format(Service(DownloadProgress), float(done) / MiB, float(all) / MiB, speed);
  float share = float(done) / float(all);
  downloadBarPer->text = fmt::format("{:.2f}%", share * 100);
  // With a full width of 270, a share of 0.5 gives 135, while 0.05 would give 13.5 and is raised
  // to 22.
  SetBar(std::max(22.f, share * width_));
}
void ResourceDownloadSceneInit::SetBar(float width) { downloadBarPercent->SetWidth(width); }

Task<> ResourceDownloadSceneInit::LoadTables() {
  Managers::Sound().Play(audioClip.value, Define::Sound::Bgm);
  if (loadingImage) loadingImage->node().SetActive(false);
  auto caption = Service(ReadingWorld);
  if (loadingText) {
    loadingText->node().SetActive(true);
    loadingText->text = caption;
  }
  if (DataManager::loadState.loadingComplete) co_return;
  // One counter serves text and byte assets alike, so the caption runs through both as, say, "(3 /
  // 40)".
  auto count = [this, caption](const std::string&) {
    auto& loaded = DataManager::loadState;
    loaded.Complete();
    if (loadingText) loadingText->text = fmt::format("{} ({} / {})", caption, loaded.cntLoad, loaded.maxCnt);
  };
  struct Counting {  // ends with a failed load, too: the next one is counted anew
    Subscription texts, bytes;
    ~Counting() {
      texts.End();
      bytes.End();
    }
  } counting{TextAssets::OnLoadTextAsset.Subscribe(this, count), TextAssets::OnLoadByteAsset.Subscribe(this, count)};
  struct Hurry {  // each batch of tables takes a frame
    // A higher rate shortens the wait between batches. The destructor calls FrameInit() even when
    // a load throws.
    Hurry() { SetFrameRate(1000); }
    ~Hurry() { Managers::Option().FrameInit(); }
  } hurry;
  co_await Seconds(0.1);
  co_await Managers::Get<StringTables>().LoadStringInfo();
  co_await DataManager::LoadScript();
  // Started without waiting, so the way to sign-in isn't held up and the result isn't looked at.
  // The name is a parameter so that each coroutine owns its copy.
  for (auto* bundle : {"scene/world/common/skybox", "scene/world/common/skybox/texture"})
    engine::Start([](std::string name) -> Task<> { co_await Managers::Resource().LoadAssetBundle(name); }(bundle));
}

static const Registered<ResourceDownloadSceneInit> registered("ResourceDownloadSceneInit");
