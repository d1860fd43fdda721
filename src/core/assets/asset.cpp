/*
 * A request for an asset is met from the kept items, else by joining a read of the same key that
 * is under way, else by starting a new read. The read gets the bundle from the pool, makes the
 * object with the reader it was given and raises a flag that the callers wait for. Release passes
 * count the kept assets down. Clear empties both maps and the pool, and reads still under way then
 * finish for their callers alone.
 */
#include "core/assets/asset.hpp"

#include <future>
#include <nlohmann/json.hpp>

#include "core/option.hpp"
#include "core/patch/asset_path.hpp"
#include "model/codec.hpp"

namespace ZKAsset {

namespace {
struct Item { Ref<Shared> asset; int lifeCount; };
struct Loading : Shared { Ref<Shared> asset; bool over = false; };
std::map<std::string, Item> items;             // by bundle and asset
std::map<std::string, Ref<Loading>> underWay;
}  // namespace

AssetBundlePool& Bundles() {
  // Never deleted, so the pool can still be used while the program's static objects are destroyed.
  static auto& pool = *new AssetBundlePool;
  return pool;
}
Task<Ref<Bundle>> LoadAssetBundle(std::string bundle) { return Bundles().Load(std::move(bundle)); }

namespace {
constexpr std::size_t LongText = 100'000;

// The text of a long template is parsed beside the frames: it would take up half of one.
Task<Ref<Shared>> ReadLong(std::string text, std::string asset) {
  // The lambda borrows text from the coroutine's frame. That holds because a future from
  // std::async waits for its thread when it is destroyed, even if this coroutine ends early.
  auto parsed = std::async(std::launch::async, [&] { return ReadJson(text); });
  co_await NextFrame();
  // If one frame was not enough, get() blocks for the rest, and it passes on a parse error to the
  // catch in Read.
  co_return Ref<Shared>(new Template(parsed.get(), asset));
}
Task<> Read(Ref<Loading> loading, std::string key, std::string bundle, std::string asset, int lifeCount,
            detail::Reader read) {
  // After a Clear the same key may belong to a newer read. Comparing the object keeps an old read
  // from storing its result or removing the newer entry.
  auto mine = [&] { return underWay.contains(key) && underWay[key] == loading; };
  try {
    if (auto open = co_await LoadAssetBundle(bundle)) {
      auto text = read == detail::Read<Template> && open->Has(asset) ? open->File(asset) : "";
      if (text.size() < LongText) loading->asset = read(*open, asset);
      else loading->asset = co_await ReadLong(std::move(text), asset);
      // What was left with its scene may lack the parts that it refers to, since they have been forgotten.
      if (lifeCount >= 1 && mine()) items.try_emplace(key, Item{loading->asset, lifeCount});
    }
  } catch (...) {
    LogFailure("asset " + key, std::current_exception());
  }
  // Set after a failure too, or the callers in Load would wait forever; they then get no asset.
  loading->over = true;
  if (mine()) underWay.erase(key);
}
}  // namespace

Task<Ref<Shared>> detail::Load(std::string bundle, std::string asset, int lifeCount, Reader read) {
  auto key = bundle + "/" + asset;
  if (auto kept = items.find(key); kept != items.end()) {
    // The latest request decides, even downwards: an asset kept with 3 and asked for again with 1
    // goes in the next pass. A caller who joins a running read has no such say, as the first
    // caller's count is used.
    kept->second.lifeCount = lifeCount;
    co_return kept->second.asset;
  }
  Ref<Loading> loading;
  if (auto other = underWay.find(key); other != underWay.end()) loading = other->second;
  else {
    // Entered before the read starts, since Read looks itself up here.
    loading = underWay[key] = Ref<Loading>(new Loading);
    Start(Read(loading, key, bundle, asset, lifeCount, read));  // goes on when nobody waits for it any more
  }
  if (!loading->over) co_await Until([loading] { return loading->over; });
  co_return loading->asset;
}

Ref<Shared> detail::LoadDefault(const std::string& bundle, const std::string& asset, Reader read) {
  auto key = bundle + "/" + asset;
  // Unlike Load, this doesn't renew the life count of a kept asset.
  if (auto kept = items.find(key); kept != items.end()) return kept->second.asset;
  auto open = Bundles().Find(AssetBundlePool::KeyOf(bundle));
  if (!open) return nullptr;
  return items.try_emplace(key, Item{read(*open, asset), 1}).first->second.asset;
}

void LoadDefaultAssetBundle() {
  auto bytes = ReadFile(ZKAssetPath::packageBundles() / ZKAssetPath::defaultAssetBson);
  Ref<DefaultAssetData> list;
  if (bytes) Guarded("default assets", [&] { list = Decode<DefaultAssetData>(*bytes); });
  if (!list) return LogError("the package names no default assets");
  auto folder = ZKAssetPath::PlatformName() + "/";
  for (auto& entry : list->assets) {
    // With a platform folder "P/", the entry "P/UI/Buff" loses the folder and becomes the key
    // "ui/buff/root".
    auto key = entry.str().starts_with(folder) ? entry.str().substr(folder.size()) : entry.str();
    key = AssetBundlePool::KeyOf(key);
    auto path = SafeJoin(ZKAssetPath::packageBundles(), key);
    auto bundle = path ? Bundle::Open(*path) : nullptr;
    if (bundle) Bundles().Add(key, bundle);
    else LogError("the default bundle {} is missing", key);
  }
}

void ReleaseReference() {
  if (Managers::Option().GetGamePlayOption(Defines::GamePlayOption::InGame, int(Defines::InGame::Memory)) >= 1) return;
  // A life count of 2 survives the first pass as 1 and is dropped in the second at 0.
  for (auto& [key, item] : items) --item.lifeCount;
  std::erase_if(items, [](auto& entry) { return entry.second.lifeCount < 1; });
}
void Clear() {
  items.clear();
  underWay.clear();
  Bundles().Clear();
}

}  // namespace ZKAsset
