#pragma once
// The one door to asset bundles and to the assets in them.
//
// A loaded asset is kept for as many release passes as its life count says, counted from when it was
// last asked for; a scene change forgets all of them.
#include "core/assets/bundle_pool.hpp"

namespace ZKAsset {

AssetBundlePool& Bundles();
Task<Ref<Bundle>> LoadAssetBundle(std::string bundle);

void LoadDefaultAssetBundle();  // those that the package lists: open from the start to the end
void ReleaseReference();        // one release pass, unless the player's memory option keeps everything
void Clear();

namespace detail {
using Reader = Ref<Shared> (*)(Bundle& bundle, const std::string& asset);
Task<Ref<Shared>> Load(std::string bundle, std::string asset, int lifeCount, Reader read);
Ref<Shared> LoadDefault(const std::string& bundle, const std::string& asset, Reader read);
template <class T>
Ref<Shared> Read(Bundle& bundle, const std::string& asset) { return bundle.Load<T>(asset); }
template <class T>
Ref<T> As(const Ref<Shared>& asset) { return dynamic_cast<T*>(asset.get()) ? Ref<T>(asset) : nullptr; }
}  // namespace detail

// None when there is no such asset, or it is of another kind. It never fails.
template <class T>
Task<Ref<T>> LoadAsset(std::string bundle, std::string asset, int lifeCount = 1) {
  co_return detail::As<T>(co_await detail::Load(std::move(bundle), std::move(asset), lifeCount, detail::Read<T>));
}
// At once, from a bundle that is open.
template <class T>
Ref<T> LoadDefaultAsset(const std::string& bundle, const std::string& asset) {
  return detail::As<T>(detail::LoadDefault(bundle, asset, detail::Read<T>));
}

}  // namespace ZKAsset
