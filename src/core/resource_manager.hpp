#pragma once
// Takes assets out of bundles for screens and managers.
//
//   auto icon = co_await Managers::Resource().LoadSpriteAsync("ui/item", "item_1");
//
// Everything that is missing comes back as none, so a screen tests what it got.
#include "core/assets/asset.hpp"
#include "core/text_assets.hpp"
#include "engine/assets/sprite.hpp"
#include "engine/audio/clip.hpp"

class ResourceManager : public TextAssets {
 public:
  ResourceManager();
  ~ResourceManager() { atlasWanted_.End(); }
  ResourceManager(const ResourceManager&) = delete;

  template <class T>
  Task<Ref<T>> LoadAsync(std::string bundle, std::string asset, int lifeCount = 1) {
    return ZKAsset::LoadAsset<T>(std::move(bundle), std::move(asset), lifeCount);
  }
  Task<Ref<Template>> LoadAsyncGameObject(std::string bundle, std::string asset) {
    return LoadAsync<Template>(std::move(bundle), std::move(asset));
  }
  Task<Handle<Node>> Instantiate(std::string bundle, std::string asset, Handle<Node> parent);  // without ".prefab"
  Task<Handle<Node>> LoadAsyncEffectPrefab(Define::EffectPrefabType path, std::string asset, Handle<Node> parent);
  Task<Ref<AudioClip>> LoadAudioClipAsync(std::string bundle, std::string asset) {
    return LoadAsync<AudioClip>(std::move(bundle), std::move(asset), 2);
  }
  Task<Ref<Sprite>> LoadSpriteAsync(std::string bundle, std::string sprite);
  Task<Ref<Bundle>> LoadAssetBundle(std::string bundle) { return ZKAsset::LoadAssetBundle(std::move(bundle)); }

 protected:
  Task<std::optional<std::string>> LoadTextAsset(std::string bundle, std::string asset) override;

 private:
  Subscription atlasWanted_;
};

namespace Managers {
inline ResourceManager& Resource() { return Get<ResourceManager>(); }
}
