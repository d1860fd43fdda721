#pragma once
// Every asset bundle that is open. Overlapping requests open a bundle once; a missing one is downloaded.
#include "core/managers.hpp"
#include "engine/assets/bundle.hpp"

class AssetBundlePool {
 public:
  Task<Ref<Bundle>> Load(std::string name);   // with what it depends on; none when it can't be had
  Ref<Bundle> Find(std::string_view key) const;  // only if it is open
  void Add(std::string key, Ref<Bundle> bundle); // one that is never closed
  void Clear();                               // closes all but the permanent ones

  static std::string KeyOf(std::string_view name);  // "UI/Buff" is kept as "ui/buff/root"

 private:
  struct Item : Shared {
    std::string key;
    Ref<Bundle> bundle;
    bool over = false, loading = false, permanent = false;  // over: open, or failed
  };
  Ref<Item> Known(const std::string& key);  // what could not be had is forgotten, and asked for anew
  Ref<Item> Make(const std::string& key);
  static Task<> OpenWith(Ref<Item> target, std::vector<Ref<Item>> needed);
  static Task<> Open(Ref<Item> item);         // downloads it first when it is missing
  static Ref<Bundle> FromFile(std::string key);
  static void TellFailure();

  std::map<std::string, Ref<Item>, std::less<>> items_;
};
