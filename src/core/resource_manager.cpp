/*
 * Loads assets from bundles and turns them into nodes, sprites and texts. While the manager lives
 * it also answers sprites that want their atlas: the tag gives both the bundle and the asset name.
 * A load may take several frames, so parents are held by handle and tested again afterwards.
 */
#include "core/resource_manager.hpp"

// Templates may name sprites whose bundle isn't open yet; they get their pictures when it is.
ResourceManager::ResourceManager() {
  atlasWanted_ = AtlasWanted().Subscribe([](const std::string& tag, AtlasAnswer answer) {
    auto bundle = tag.substr(0, tag.rfind('^'));  // "ui^scene^common^sa" lies in "ui/scene/common"
    std::replace(bundle.begin(), bundle.end(), '^', '/');
    // The three values are parameters, not captures: the lambda object is gone once this statement
    // ends, while its coroutine may still wait.
    Start([](std::string bundle, std::string atlas, AtlasAnswer answer) -> Task<> {
      answer(co_await ZKAsset::LoadAsset<SpriteAtlas>(std::move(bundle), std::move(atlas)));
    }(bundle, tag + ".spriteatlas", std::move(answer)));
  });
}

Task<Handle<Node>> ResourceManager::Instantiate(std::string bundle, std::string asset, Handle<Node> parent) {
  // Noted before the wait, to tell a node made without a parent from one whose parent has since
  // gone.
  bool hadParent = bool(parent);
  auto original = co_await LoadAsyncGameObject(bundle, asset + ".prefab");
  if (!original || (hadParent && !parent)) co_return nullptr;  // the parent went meanwhile
  auto& made = original->Create(parent.get());
  made.name = asset;
  co_return &made;
}

// The effect that is there already is used again; another one makes way.
Task<Handle<Node>> ResourceManager::LoadAsyncEffectPrefab(
    Define::EffectPrefabType path, std::string asset, Handle<Node> parent) {
  static constexpr const char* bundles[] = {"ui_effect/gacha", "ui_effect/boss_dungeon", "ui_effect/regionfloor",
                                            "ui_effect/regionfloor"};
  if (!parent) co_return nullptr;
  if (parent->ChildCount()) {
    auto& first = parent->ChildAt(0);
    // Instantiate names the node after its asset, which is what makes this test work.
    if (first.name == asset) co_return &first;
    first.Destroy();
  }
  // As unsigned, a negative value becomes huge and is refused by the same test.
  if (unsigned(path) >= std::size(bundles)) co_return nullptr;
  auto made = co_await Instantiate(bundles[int(path)], asset, parent);
  if (made && parent)                                          // others may have been asked for meanwhile
    for (std::size_t i = 0; i < parent->ChildCount(); ++i)
      if (&parent->ChildAt(i) != made.get()) parent->ChildAt(i).Destroy();
  co_return made;
}

Task<Ref<Sprite>> ResourceManager::LoadSpriteAsync(std::string bundle, std::string sprite) {
  auto atlas = co_await LoadAsync<SpriteAtlas>(bundle, SpriteAtlas::TagOf(bundle) + ".spriteatlas");
  co_return atlas ? atlas->Find(sprite) : nullptr;
}

Task<std::optional<std::string>> ResourceManager::LoadTextAsset(std::string bundle, std::string asset) {
  auto text = co_await LoadAsync<TextAsset>(std::move(bundle), std::move(asset));
  if (!text) co_return std::nullopt;
  co_return text->text;
}
