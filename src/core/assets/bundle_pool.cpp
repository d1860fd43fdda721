/*
 * Load turns a name into a key and shares one item per key among all who ask. For a new key it
 * starts opening the dependencies that nobody has asked for yet, and OpenWith opens the target
 * once all of them are over. Open takes the file from disk, or moves its download to the front and
 * tries once more. An item is over whether it succeeded or failed, so waiting code must look at
 * its bundle afterwards.
 */
#include "core/assets/bundle_pool.hpp"

#include "core/patch/asset_path.hpp"
#include "core/patch/patcher.hpp"
#include "core/scene_loading.hpp"
#include "model/popups/common.hpp"

constexpr int DataMissing = 43523;

std::string AssetBundlePool::KeyOf(std::string_view name) {
  std::string key(name);
  // The unsigned char matters: std::tolower is undefined for negative values, which a plain char
  // may have.
  std::transform(key.begin(), key.end(), key.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return key + "/root";
}

Ref<Bundle> AssetBundlePool::FromFile(std::string key) {
  auto path = ZKPatcher::WholePlaceOf(key);
  return path.empty() ? nullptr : Bundle::Open(path);
}

Task<> AssetBundlePool::Open(Ref<Item> item) {
  // Tells OpenWith that somebody is already opening this item.
  item->loading = true;
  try {
    item->bundle = FromFile(item->key);
    if (!item->bundle) {
      // Shared with the callback, which may run after this coroutine has gone. It may also run at
      // once, and then no download notice is shown.
      auto ended = std::make_shared<bool>(false);
      ZKPatcher::ChangeDownloadPriority(item->key, [ended] { *ended = true; });
      if (!*ended) SceneLoading::ShowBackgroundDownload.Fire();
      co_await Until([ended] { return *ended; });
      item->bundle = FromFile(item->key);
    }
  } catch (...) {
    LogFailure("bundle " + item->key, std::current_exception());
  }
  item->loading = false;
  // Reached after an exception too, because Load and OpenWith wait for nothing but this flag.
  item->over = true;
}

void AssetBundlePool::TellFailure() {
  // A confirm popup that is open or queued counts as well, so several failures in a row don't
  // stack up boxes.
  bool somebodyElseTells = !Managers::Has<SceneManagerEx>() || !Managers::Scene().CurrentScene() ||
                           Managers::Scene().MoveScene() ||
                           Managers::Popup().CheckContainPopup(Define::EPOPUP_TYPE::PopupConfirm) ||
                           Managers::Popup().IsWaitPopup(Define::EPOPUP_TYPE::PopupConfirm);
  if (somebodyElseTells) return;
  auto box = New<PBConfirm>();
  box->strDesc = Managers::String().GetString(DataMissing);
  box->subjectConfirm = [] { Managers::Scene().ReturnAfkScene(); };
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupConfirm, box);
}

Ref<AssetBundlePool::Item> AssetBundlePool::Known(const std::string& key) {
  auto known = items_.find(key);
  if (known == items_.end()) return nullptr;
  auto item = known->second;
  // An item still opening is shared. One that is over without a bundle is removed, so that the
  // next request tries again, while those who hold the old item still see its failure.
  if (!item->over || item->bundle) return item;
  items_.erase(known);
  return nullptr;
}
Ref<AssetBundlePool::Item> AssetBundlePool::Make(const std::string& key) {
  auto& item = items_[key] = Ref<Item>(new Item);
  item->key = key;
  return item;
}

Task<> AssetBundlePool::OpenWith(Ref<Item> target, std::vector<Ref<Item>> needed) {
  // Also true for an empty list, so a bundle without dependencies is opened right away.
  auto open = [&] { return std::all_of(needed.begin(), needed.end(), [](auto& one) { return one->over; }); };
  if (!open()) co_await Until(open);
  bool failed = std::any_of(needed.begin(), needed.end(), [](auto& one) { return !one->bundle; });
  if (failed) {
    target->over = true;
    TellFailure();
  } else if (!target->loading && !target->over) {
    co_await Open(target);
  }
}

Task<Ref<Bundle>> AssetBundlePool::Load(std::string name) {
  auto key = name == ZKAssetPath::PlatformName() ? name : KeyOf(name);
  // KeyOf appends "/root", so key and name are equal just for the platform's own bundle, which
  // skips this check.
  if (key != name && !ZKPatcher::IsExistAssetBundle(key)) co_return nullptr;
  auto target = Known(key);
  if (!target) {
    // Registered before its dependencies, so that an overlapping request finds this item and makes
    // no second one.
    target = Make(key);
    std::vector<Ref<Item>> needed;  // the list holds the whole closure
    for (auto& dependency : ZKPatcher::GetAllDependencies(key)) {
      // A target that waited for itself would never be opened.
      if (dependency == key) continue;
      auto other = Known(dependency);
      needed.push_back(other ? other : Make(dependency));
      if (!other) Start(Open(needed.back()));
    }
    Start(OpenWith(target, std::move(needed)));  // goes on when nobody waits for it any more
  }
  if (!target->over) co_await Until([target] { return target->over; });
  co_return target->bundle;
}

Ref<Bundle> AssetBundlePool::Find(std::string_view key) const {
  auto item = items_.find(key);
  // Gives none for an item that is still opening or has failed, too.
  return item == items_.end() ? nullptr : item->second->bundle;
}
void AssetBundlePool::Add(std::string key, Ref<Bundle> bundle) {
  auto& item = items_[std::move(key)];
  // The first bundle under a key stays; a second one is ignored.
  if (item) return;
  item = Ref<Item>(new Item);
  item->bundle = std::move(bundle);
  item->over = item->permanent = true;
}
void AssetBundlePool::Clear() {
  for (auto& [key, item] : items_)
    if (item->bundle && !item->permanent) item->bundle->Close();
  // Coroutines that still wait hold their own reference, so their items outlive the removal.
  std::erase_if(items_, [](auto& entry) { return !entry.second->permanent; });
}
