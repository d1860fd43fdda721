#pragma once
// Asset bundles: zip files whose entries are assets, read by exact name.
//
//   auto bundle = Bundle::Open(path);
//   auto box = bundle->Load<Template>("box.prefab");
//
// An asset type is a Template, a record with Fields (a settings asset), or any shared type with
//
//   static Ref<T> Read(const AssetFile& file);
//
// Templates and settings name other assets as "bundle:asset" and built-in ones by name alone, in
// fields of the type Setting<Ref<AudioClip>>.
#include <map>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/fields.hpp"
#include "engine/files.hpp"
#include "engine/log.hpp"
#include "engine/scene.hpp"
#include "engine/task.hpp"

namespace engine {

class Bundle;

struct AssetFile {
  std::string name;
  std::string content;
  const Bundle& bundle;  // for the files that belong with it
};

struct TextAsset : Shared {
  std::string text;  // or bytes
  static Ref<TextAsset> Read(const AssetFile& file) {
    Ref<TextAsset> asset(new TextAsset);
    asset->text = file.content;
    return asset;
  }
};

Ref<Template> ReadTemplate(const AssetFile& file);
void ReadSettings(const AssetFile& file, const std::function<bool(const Json&)>& read);

template <class T>
Ref<T> ReadAsset(const AssetFile& file) {
  if constexpr (std::is_same_v<T, Template>) return ReadTemplate(file);
  else if constexpr (requires { T::Read(file); }) return T::Read(file);
  else {
    Ref<T> settings(new T);
    ReadSettings(file, [&](const Json& values) { return ReadValue(values, *settings); });
    return settings;
  }
}

class Bundle : public Shared {
 public:
  static Ref<Bundle> Open(const fs::path& file);  // none when it is missing or damaged
  static Ref<Bundle> Find(std::string_view name);  // an open one, in any case: "ui/scene/common"
  ~Bundle() override;

  const std::string& Name() const { return name_; }
  bool Has(const std::string& asset) const;
  std::vector<std::string> Assets() const;
  std::string File(const std::string& asset) const;  // its bytes; throws when it has none

  // None when there is no such asset, or it is of another kind. The same asset is the same object
  // as long as anybody holds it.
  template <class T>
  Ref<T> Load(const std::string& asset) {
    return Ref<T>(Load(asset, typeid(T), [](const AssetFile& file) { return Ref<Shared>(ReadAsset<T>(file)); }));
  }

  // Assets in use outlive their bundle and go with their last holder.
  void Close();
  static void ReleaseUnused();                        // of all bundles: what nobody else holds
  static std::string AddressOf(const Shared* asset);  // as templates name it; "" when no open bundle has it

 private:
  struct Archive;
  explicit Bundle(std::unique_ptr<Archive> archive);
  Ref<Shared> Load(const std::string& asset, std::type_index type, Ref<Shared> (*read)(const AssetFile&));

  std::string name_;
  std::unique_ptr<Archive> archive_;
  std::map<std::pair<std::string, std::type_index>, Ref<Shared>> loaded_;
};

// Writes a bundle; equal assets give equal bytes.
void WriteBundle(const fs::path& file, const std::string& name, const std::map<std::string, std::string>& assets);

// What ships inside the program, by name without an extension: Resources::Load<TextAsset>("version").
// Once opened, it also serves scenes by name, after the open bundles ("GameScene.scene").
namespace Resources {
void Open(const fs::path& file);
Ref<Bundle> All();  // none before
template <class T>
Ref<T> Load(const std::string& name) {
  auto all = All();
  return all ? all->template Load<T>(name) : nullptr;
}
}  // namespace Resources

namespace detail {
struct AssetPlace {
  Ref<Bundle> bundle;
  std::string asset;
};
AssetPlace FindAsset(const std::string& address);  // no bundle when it is not open
}  // namespace detail

template <class T>
bool ReadValue(const Json& json, Ref<T>& asset) {
  std::string address;
  if (!ReadValue(json, address)) return false;
  auto place = detail::FindAsset(address);
  asset = place.bundle ? place.bundle->template Load<T>(place.asset) : nullptr;
  return bool(asset);
}
template <class T>
void WriteValue(Json& json, const Ref<T>& asset) {
  if (auto address = Bundle::AddressOf(asset.get()); !address.empty()) WriteValue(json, address);
}

}  // namespace engine
