/*
 * Brings the stage's map and the assets that battles share into memory. AsyncLoadSubScene loads
 * scenes beside the active one, then folds all of them into a single scene without cameras, while
 * the other functions fetch bundles, notices, the chat window and common prefabs. Loads suspend,
 * so scenes are held through handles across the awaits. A missing map bundle or camera agent ends
 * the load with an exception.
 */
#include "scenes/battle/loading.hpp"

#include "battle/map/trigger.hpp"
#include "battle/pool_manager.hpp"
#include "battle/unit/unit.hpp"
#include "core/resource_manager.hpp"

namespace {

constexpr int FramesToSettle = 5;

struct BaseMapData : Shared {              // a map that several stages share
  std::string scenePath, sceneAssetbundlePath, sceneName;
  template <class V> void Fields(V& v) {
    v("scenePath", scenePath); v("sceneAssetbundlePath", sceneAssetbundlePath); v("sceneName", sceneName);
  }
};

Task<Scene*> LoadBeside(std::string bundle, std::string scene) {
  if (!co_await Managers::Resource().LoadAssetBundle(bundle))
    throw std::runtime_error("the bundle of map " + scene + " is missing");
  co_return co_await Scene::Load(scene, Scene::Mode::Beside);
}

template <class T>
std::vector<T*> FindInScenes() {           // hidden ones, too; those that outlive scenes stay out of it
  auto found = Scene::FindAll<T>(Hidden::Include);
  // Objects in the persistent scene are dropped here, so the callers below, which destroy what
  // they find, can't remove a trigger or camera that outlives scenes.
  std::erase_if(found, [](T* one) { return one->node().scene() == &Scene::Persistent(); });
  return found;
}

void ReleaseAssets() {
  ZKAsset::ReleaseReference();
  Bundle::ReleaseUnused();
}

}  // namespace

Task<> GameScene::AsyncLoadSubScene(std::string stage) {
  Handle<Scene> caller = &Scene::Active(), map;
  if (auto shared = co_await Managers::Resource().LoadAsync<BaseMapData>("map_data", stage + "_map.asset")) {
    map = co_await LoadBeside(shared->sceneAssetbundlePath, shared->sceneName);
    co_await EndOfFrame();
    // This runs before the stage's own scene is loaded; later, the search would find and destroy
    // the stage's triggers as well.
    for (auto* trigger : FindInScenes<BaseTrigger>()) trigger->node().Destroy();  // the stage has its own
    co_await EndOfFrame();
  }
  Handle<Scene> own = co_await LoadBeside("scene/" + stage, stage);
  // Without a shared map the stage's own scene serves as the map, and the merge below is skipped,
  // since a scene can't be merged into itself.
  if (!map) map = own;
  // The map becomes active before the caller's scene, active until now, is merged away.
  Scene::SetActive(*map);
  ReleaseAssets();
  if (own != map) Scene::Merge(*own, *map);
  ReleaseAssets();
  Scene::Merge(*caller, *map);
  for (auto* camera : FindInScenes<Camera>()) camera->node().DestroyNow();
  co_await Frames(FramesToSettle);
  ReleaseAssets();
}

Task<> GameScene::AsyncLoadBasicAsset() {
  auto& resources = Managers::Resource();
  for (auto* bundle : {"common/collider", "unit/common/Mesh", "unit/common/shader", "unit/common/test_dummy",
                       "unit/common/textures", "unit/common/textures_materials"})
    co_await resources.LoadAssetBundle(bundle);
  for (auto* marker : {"AggroLookParticle.prefab", "AggroIconParticle.prefab"})
    co_await resources.LoadAsyncGameObject("common", marker);
  co_await Managers::Pool().CreateNotices();
  co_await resources.Instantiate("sceneparts/mainscene", "ChatWindowUI", nullptr);
  // The battle can't go on without this one, whereas the result of the chat window isn't checked.
  if (!co_await resources.Instantiate("common", "ControlAdventureAgent", nullptr))
    throw std::runtime_error("the agent of the battle camera is missing");
}

Task<Ref<StateManagerGraph>> GameScene::AsyncLoadBasicNode() {
  auto common = co_await Managers::Resource().LoadAsyncGameObject("player/unit/common", "bolt_common.prefab");
  // Read from the prefab itself, without making a unit; a missing prefab gives an empty reference.
  co_return common ? common->Original().Get<UnitLogic>()->statSo->stateManager : nullptr;
}

Task<Ref<Template>> GameScene::AsyncLoadBasicPet() {
  return Managers::Resource().LoadAsyncGameObject("common", "IngamePetSpine.prefab");
}
