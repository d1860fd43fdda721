/*
 * Takes the game from one scene to another behind the loading image. LoadScene starts Change
 * unless one is under way; Change clears the old scene, shows the image, passes through the
 * releasing scene, then loads the bundle and the scene. The new scene reports through
 * SetCurrentScene, which sets current_ and lifts the moveScene_ lock; if current_ is empty after
 * the load, the change has failed. A failure leads to a panel that offers another try and, for
 * scenes other than AFKTrainingScene, the way back. Names and bundles come from one table.
 */
#include "scenes/change/scene_switch.hpp"

#include "battle/pool_manager.hpp"
#include "core/input_manager.hpp"
#include "core/option.hpp"
#include "core/resource_manager.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/input.hpp"
#include "scenes/change/loading_image.hpp"

namespace {

using SceneType = Define::Scene;

// A null bundle marks a scene that GetSceneAssetBundleName refuses; ResourceRelease has one, as it
// is loaded by its name alone.
struct Place { SceneType scene; const char *name, *bundle; };
constexpr Place places[] = {
    {SceneType::Unknown, "", ""},
    {SceneType::AFKTrainingScene, "AFKTrainingScene", "scenes/afktraining"},
    {SceneType::Login, "", ""},
    {SceneType::GameScene, "GameScene", "scenes/play"},
    {SceneType::Loading, "LoadingScene", "scenes/loading"},
    {SceneType::RicePotScene, "RicePotMultiBase", "scenes/ricepot"},
    {SceneType::RicePotSceneUI, "RicepotUIScene", "scenes/ricepotui"},
    {SceneType::Arena, "ArenaMultiBase", "scenes/arena"},
    {SceneType::ArenaUI, "ArenaUIScene", "scenes/arenaui"},
    {SceneType::Challenge, "Challenge", "scenes/challenge"},
    {SceneType::Agit, "AgitScene", "scenes/agit"},
    {SceneType::DailyDungeonScene, "DailyDungeon", "scenes/dailydungeon"},
    {SceneType::GuildWar, "GuildWarMultiBase", "scenes/guildwar"},
    {SceneType::GuildWarUI, "GuildWarUIScene", "scenes/guildwarui"},
    {SceneType::RankerWar, "RankerWarLocalBase", "scenes/rankerwar"},
    {SceneType::RankerWarUI, "RankerWarUIScene", "scenes/rankerwarui"},
    {SceneType::BossRaid, "BossRaidMultiBase", "scenes/bossraid"},
    {SceneType::BossRaidUI, "BossRaidUIScene", "scenes/bossraidui"},
    {SceneType::FieldUI, "FieldUIScene", "scenes/fieldui"},
    {SceneType::Field, "FieldMultiBase", "scenes/field"},
    {SceneType::TUTORIAL_BOSS_RAID, "BossRaid", "scenes/bossraid_single"},
    {SceneType::ResourceRelease, "ResourceReleaseScene", nullptr},
    {SceneType::BossScoreDungeon, "BossScoreDungeonLocalBase", "scenes/bossscoredungeon"},
    {SceneType::BossScoreDungeonUI, "BossScoreDungeonUIScene", "scenes/bossscoredungeonui"},
    {SceneType::EventDungeon, "EventDungeonScene", "scenes/eventdungeon"},
    {SceneType::Auth, "AuthScene", "scenes/auth"},
    {SceneType::WorldRankerWar, "WorldRankerWarLocalBase", "scenes/worldrankerwar"},
    {SceneType::WorldRankerWarUIScene, "WorldRankerWarUIScene", "scenes/worldrankerwarui"},
    {SceneType::SeasonAfkTraining, "SeasonAfkTraining", "scenes/seasonafktraining"},
    {SceneType::SingleRegionFloor, "SingleRegionFloor", "scenes/signleregionfloor"},
    {SceneType::GuildBoss, "GuildBossLocalBase", "scenes/guildboss"},
    {SceneType::RicePotLocalScene, "RicePotLocalScene", "scenes/ricepotrepeat"},
    {SceneType::GuildBossUIScene, "GuildBossUIScene", "scenes/guildbossui"},
    {SceneType::HardStoryDungeon, "HardStoryDungeonScene", "scenes/hardstorydungeonscene"},
    {SceneType::RicePotHardScene, "RicePotHardScene", "scenes/ricepothardscene"},
    {SceneType::WorldBoss, "WorldBossLocalBase", "scenes/worldBoss"},
    {SceneType::WorldBossUIScene, "WorldBossUIScene", "scenes/worldbossui"},
    {SceneType::OtherBoss, "OtherBossLocalBase", "scenes/otherboss"},
    {SceneType::OtherBossUIScene, "OtherBossUIScene", "scenes/otherbossui"},
    {SceneType::DataWorldDungeon, "DataWorldDungeonLocalBase", "scenes/dataworlddungeon"},
    {SceneType::DataWorldDungeonUI, "DataWorldDungeonUIScene", "scenes/dataworlddungeonui"},
    {SceneType::SummerEventDungeon, "SummerEventDungeonScene", "scenes/summereventdungeonscene"},
    {SceneType::SummerEventDungeonUI, "SummerEventDungeonSceneUI", "scenes/summereventdungeonsceneui"},
    {SceneType::EventScoreDungeon, "EventScoreDungeon", "scenes/eventscoredungeon"},
    {SceneType::EventScoreDungeonUI, "EventScoreDungeonUI", "scenes/eventscoredungeonui"},
    {SceneType::OtherBossTrialDungeon, "OtherBossTrialDungeon", "scenes/otherbosstrialdungeon"},
    {SceneType::OtherBossTrialDungeonUI, "OtherBossTrialDungeonUI", "scenes/otherbosstrialdungeonui"},
    {SceneType::OtherBossScoreDungeon, "OtherBossScoreDungeon", "scenes/otherbossscoredungeon"},
    {SceneType::OtherBossScoreDungeonUI, "OtherBossScoreDungeonUI", "scenes/otherbossscoredungeonui"},
};
// A scene without a row throws, so a new value of the enum needs its row here before LoadScene can
// reach it.
const Place& PlaceOf(SceneType scene) {
  for (auto& place : places) if (place.scene == scene) return place;
  throw std::out_of_range(fmt::format("there is no scene {}", int(scene)));
}

void Leave() {  // the scene that there is
  engine::Input::ResetFrame();
  Managers::Input().Clear();
  Managers::Sound().Clear();
  // There may be no scene yet. The scene clears itself before the pools are cleared, so it can
  // still use them while it does.
  if (auto* scene = Managers::Scene().CurrentScene()) scene->Clear();
  Managers::Pool().Clear();
  Managers::Popup().ClearPopupBox();
}

}  // namespace

std::string SceneSwitch::GetSceneName(SceneType scene) { return PlaceOf(scene).name; }
std::string SceneSwitch::GetSceneAssetBundleName(SceneType scene) {
  auto* bundle = PlaceOf(scene).bundle;
  // The throw comes before the conversion, because a std::string must not be built from a null
  // pointer.
  return bundle ? bundle : throw std::out_of_range(fmt::format("scene {} has no bundle", int(scene)));
}

// A request during a change is dropped, not queued for later.
void SceneSwitch::LoadScene(SceneType scene) { if (!moveScene_) Start(Change(scene)); }

Task<> SceneSwitch::Change(SceneType scene) {
  Tween::KillAll();
  Leave();
  Managers::Option().FrameInit();
  Managers::Sound().SetFocusAnotherBgm(false);
  Managers::Sound().StopEffect();
  // Set before the first co_await, so no other request can slip in while this one is suspended.
  moveScene_ = true;
  type_ = scene;

  // Carries the exception out of the handler, because C++ allows no co_await inside a catch block
  // and the panel below has to be awaited.
  std::exception_ptr failure;
  try {
    auto image = co_await IngameLoadingImage::Get();
    image->Show();
    // Gives the image a frame to appear before the old scene goes.
    co_await NextFrame();
    co_await ResourceRelease::Pass();
    Clock::SetScale(1);                      // what has gone may have stopped it at the last moment
    co_await Seconds(0.1);
    // Comes after Pass, which releases bundles that are not in use; this one has no user until its
    // scene loads.
    if (!co_await Managers::Resource().LoadAssetBundle(GetSceneAssetBundleName(scene)))
      throw std::runtime_error(fmt::format("the bundle of scene {} is missing", GetSceneName(scene)));
    co_await Scene::Load(GetSceneName(scene));
    // Returns without touching moveScene_: SetCurrentScene has lifted the lock already, and if it
    // is set again it belongs to the next change.
    if (current_) co_return;  // which may be on its way to the next one already
    throw std::runtime_error(fmt::format("nothing runs the scene {}", GetSceneName(scene)));
  } catch (...) {
    failure = std::current_exception();
  }
  // Lifted before the player is asked, since LoadScene below would otherwise ignore the new try.
  moveScene_ = false;
  LogFailure("scene change", failure);
  using FailurePanel::What, FailurePanel::Otherwise;
  // AFKTrainingScene is itself the place to go back to, so when it fails there is only another try
  // to offer.
  bool canReturn = scene != SceneType::AFKTrainingScene;
  if (co_await (canReturn ? FailurePanel::Ask(What::NextScene, Otherwise::GoBack)
                          : FailurePanel::AskRetry(What::NextScene)))
    LoadScene(scene);
  else if (canReturn) ReturnAfkScene();
}

void SceneSwitch::SetCurrentScene(BaseScene* scene) {
  current_ = scene;
  moveScene_ = false;  // from here on it can change to another one, also while it wakes
}
