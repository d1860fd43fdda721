/*
 * Takes the player from the start of the program to the sign-in scene. Prepare runs the patch,
 * then loads the texts and tables, then the sign-in scene's bundle, and starts over from the patch
 * if one of these throws and the player wants to retry. Patch finds out what is missing, asks
 * before downloading and leaves the transfer to Download. The patcher reports back through a
 * delegate, whose callbacks fill a shared outcome and move the progress bar. A timer samples the
 * bytes done, from which the shown speed is worked out.
 */
#include "core/boot/patch_scene.hpp"

#include <numeric>

#include "core/option.hpp"
#include "core/patch/asset_path.hpp"
#include "core/patch/patcher.hpp"
#include "core/resource_manager.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/scene/scene_switch.hpp"
#include "core/service_info.hpp"
#include "core/sound_manager.hpp"
#include "engine/format.hpp"
#include "tables/load.hpp"
#include "ui/text/string_tables.hpp"

using Defines::AssetbundleLabel;

namespace {
constexpr float MiB = 1 << 20;
std::string Service(int id) { return Managers::ServiceInfo().GetServiceString(id); }
}  // namespace

void ResourceDownloadSceneInit::Start() {
  // Taken before SetBar first changes it, since this is the width of a full bar.
  width_ = downloadBarPercent->Width();
  optionalDownloadBox->node().SetActive(false);
  introMovie->node().SetActive(false);
  if (loadingText) loadingText->node().SetActive(false);
  Run(Prepare());
}

Task<> ResourceDownloadSceneInit::Prepare() {
  for (;;) {
    // Carries the message out of the handler, because C++ allows no co_await inside a catch block.
    std::string failure;
    try {
      co_await Patch();
      co_await LoadTables();
      if (!co_await Managers::Resource().LoadAssetBundle(SceneSwitch::GetSceneAssetBundleName(Define::Scene::Auth)))
        throw std::runtime_error("the sign-in scene is missing");
      break;
    } catch (const std::exception& e) {
      failure = e.what();
    }
    if (!co_await FailurePanel::AskRetry("The game's content could not be loaded.\n" + failure)) co_return;
  }
  // The lambda captures nothing, so the scene change needs nothing from this object.
  engine::Start([]() -> Task<> { co_await Scene::Load(SceneSwitch::GetSceneName(Define::Scene::Auth)); }());
}

Task<> ResourceDownloadSceneInit::Patch() {
  downlaodObj->SetActive(true);
  downloadNotice->text = Service(25312);
  // Like the other exceptions here, this ends in the retry question of Prepare.
  if (Managers::ServiceInfo().CDNInfo().empty()) throw std::runtime_error("the service names no place for it");
  ZKAssetPath::SetSourceAssetBundleURL();
  SetBar(19);
  co_await ZKPatcher::UpdateAssetBundle();
  ZKPatcher::UpdatePatch();
  // Optional files alone are enough to bring up the box.
  bool missing = !ZKPatcher::GetDownloadList().empty() || !ZKPatcher::GetDownloadList(AssetbundleLabel::OPTIONAL).empty();
  if (missing && !Managers::ServiceInfo().IsReview()) {
    optionalDownloadBox->Show();
    co_await Until([this] { return optionalDownloadBox->bConfirm; });
  }
  co_await Download();
  downlaodObj->SetActive(false);
}

Task<> ResourceDownloadSceneInit::Download() {
  struct Outcome { bool over = false, start = false; std::string error; };
  // Shared by the callbacks and this coroutine, so it stays valid for whichever lasts longer.
  auto outcome = std::make_shared<Outcome>();
  ZKPatcher::SetDelegate({
      .start = [outcome](auto) { outcome->start = true; },
      .downloadProgress = [self = Handle(this)](auto done, auto all) { if (self) self->ShowProgress(done, all); },
      .complete = [outcome] { outcome->over = true; },
      .error = [outcome](auto& error) { outcome->over = true; outcome->error = error; },
  });
  ZKPatcher::StartUpdate();
  // Read straight after StartUpdate, so the movie and the download depend on the start callback
  // having run within that call.
  if (outcome->start) {
    downloadNotice->text = Service(20321);
    auto& option = Managers::Option();
    auto volume = option.GetGamePlayOption(Defines::GamePlayOption::Sound, 1);
    // The volume is a percentage: 50 gives 0.5. Below 1 it becomes full volume, and silence comes
    // from the separate switch read in the next line.
    introMovie->mp->volume = volume >= 1 ? float(volume) / 100 : 1.f;
    introMovie->mp->mute = option.GetGamePlayOption(Defines::GamePlayOption::Sound, 0) == 0;
    introMovie->node().SetActive(true);
    introMovie->PlayMovie();
    // Both go back together: in a retry an old sampled_ above the new done_ would make the
    // unsigned difference wrap around to a huge speed.
    done_ = sampled_ = 0;
    Every(1, this, [this] { SampleSpeed(); }, FirstTick::AtOnce);
    co_await ZKPatcher::DownloadPatchAssetBundle();
    introMovie->StopAndEndMovie();
  }
  // Detached before the throw, so that a failed attempt leaves no callbacks behind for the next
  // one.
  ZKPatcher::SetDelegate({});
  if (!outcome->error.empty()) throw std::runtime_error("These files could not be downloaded: " + outcome->error);
}

void ResourceDownloadSceneInit::SampleSpeed() {
  // Bytes since the last tick, one second ago: 5 MiB done after 3 MiB gives a sample of 2 MiB. The
  // ten newest are kept, and ShowProgress shows their mean.
  samples_.push_back(done_ - sampled_);
  sampled_ = done_;
  if (samples_.size() > 10) samples_.erase(samples_.begin());
}
void ResourceDownloadSceneInit::ShowProgress(std::uint64_t done, std::uint64_t all) {
  // Without a total there is no share to show, and the division below would be by zero.
  if (!all) return;
  done_ = done;
  auto speed = samples_.empty() ? 0.f : float(std::accumulate(samples_.begin(), samples_.end(), std::uint64_t())) / float(samples_.size()) / MiB;
  downloadProgressText->node().SetActive(true);
  downloadProgressText->text = Format(Service(13298), float(done) / MiB, float(all) / MiB, speed);
  float share = float(done) / float(all);
  downloadBarPer->text = fmt::format("{:.2f}%", share * 100);
  // The bar never gets narrower than 22 here. With a full width of 400, 25% gives 100, while 5%
  // would give 20 and is raised to 22.
  SetBar(std::max(22.f, share * width_));
}
void ResourceDownloadSceneInit::SetBar(float width) { downloadBarPercent->SetWidth(width); }

Task<> ResourceDownloadSceneInit::LoadTables() {
  Managers::Sound().Play(audioClip.value, Define::Sound::Bgm);
  if (loadingImage) loadingImage->node().SetActive(false);
  auto caption = Service(20323);
  if (loadingText) {
    loadingText->node().SetActive(true);
    loadingText->text = caption;
  }
  // A retry after the tables were loaded, for instance when just the sign-in bundle failed,
  // doesn't load them again.
  if (DataManager::loadState.loadingComplete) co_return;
  // Serves texts and byte assets alike, so the caption shows one count for both.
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
  co_await Seconds(0.1);
  co_await Managers::Get<StringTables>().LoadStringInfo();
  co_await DataManager::LoadScript();
  // Not waited for, so these two don't hold up the sign-in. The name is a parameter because a
  // coroutine copies those into its frame, while captures would go with the temporary lambda.
  for (auto* bundle : {"scene/world/common/skybox", "scene/world/common/skybox/texture"})
    engine::Start([](std::string name) -> Task<> { co_await Managers::Resource().LoadAssetBundle(name); }(bundle));
}

static const Registered<ResourceDownloadSceneInit> registered("ResourceDownloadSceneInit");
