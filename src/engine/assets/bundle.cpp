/*
 * Opens zip files as named bundles and hands out their entries as shared objects. Each open bundle
 * stands in one global list, through which lookups by name, scenes, addresses and the release of
 * unused assets reach it, until Close takes it out. Load answers from a cache, or else reads the
 * whole entry and keeps what the reader made. Resources::Open has to come first for built-in
 * assets, and it also installs the source of scenes.
 */
#include "engine/assets/bundle.hpp"

#include <zip.h>

#include <algorithm>
#include <nlohmann/json.hpp>

namespace engine {

namespace {
// 512 MiB. File checks the size an entry claims against this before it makes room for it.
constexpr std::uint64_t MaxAssetBytes = 512u << 20;

std::vector<Bundle*>& OpenBundles() {
  // Never destroyed, because a bundle held by a static Ref may close at program end and still
  // needs the list.
  static auto& open = *new std::vector<Bundle*>;
  return open;
}
}  // namespace

struct Bundle::Archive {
  zip_t* zip;
  ~Archive() { zip_discard(zip); }
};

Bundle::Bundle(std::unique_ptr<Archive> archive) : archive_(std::move(archive)) {
  int length = 0;
  // The name is the comment of the archive, not its file name; without a comment it stays empty.
  if (auto* name = zip_get_archive_comment(archive_->zip, &length, 0)) name_.assign(name, std::size_t(length));
  OpenBundles().push_back(this);
}
Bundle::~Bundle() { Close(); }

Ref<Bundle> Bundle::Open(const fs::path& file) {  // reads the list of contents alone: no frame is too short for it
  int failure = 0;
  auto* zip = zip_open(file.c_str(), ZIP_RDONLY, &failure);
  // A missing file gives none silently, any other failure is logged as well.
  if (!zip && failure != ZIP_ER_NOENT) LogWarning("{} is no asset bundle", file.string());
  return Ref<Bundle>(zip ? new Bundle(std::unique_ptr<Archive>(new Archive{zip})) : nullptr);
}
Ref<Bundle> Bundle::Find(std::string_view name) {
  for (auto* bundle : OpenBundles())
    if (std::equal(name.begin(), name.end(), bundle->name_.begin(), bundle->name_.end(),
                   [](auto a, auto b) { return std::tolower(std::uint8_t(a)) == std::tolower(std::uint8_t(b)); }))
      return bundle;
  return {};
}

void Bundle::Close() {
  // Runs again from the destructor after an explicit Close, and then finds nothing left to do.
  std::erase(OpenBundles(), this);
  loaded_.clear();
  archive_.reset();
}
void Bundle::ReleaseUnused() {
  // Repeats until a pass drops nothing: once A is gone, B, which only A and the cache held, can go
  // too.
  for (bool again = true; std::exchange(again, false);)  // an asset may hold others
    for (auto* bundle : std::vector(OpenBundles()))
      for (auto at = bundle->loaded_.begin(); at != bundle->loaded_.end();)
        if (at->second->HeldOnce()) at = bundle->loaded_.erase(at), again = true;
        else ++at;
}

bool Bundle::Has(const std::string& asset) const {
  return archive_ && zip_name_locate(archive_->zip, asset.c_str(), 0) >= 0;
}
std::vector<std::string> Bundle::Assets() const {
  std::vector<std::string> names;
  for (zip_int64_t i = 0, count = archive_ ? zip_get_num_entries(archive_->zip, 0) : 0; i < count; ++i)
    names.emplace_back(zip_get_name(archive_->zip, zip_uint64_t(i), 0));
  return names;
}
std::string Bundle::File(const std::string& asset) const {
  zip_stat_t about;
  if (!archive_ || zip_stat(archive_->zip, asset.c_str(), 0, &about) != 0)
    throw std::runtime_error(name_ + " has no " + asset);
  std::string content;
  std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive_->zip, about.index, 0), zip_fclose);
  if (file && about.size <= MaxAssetBytes) {
    content.resize(about.size);
    zip_int64_t got = 0;
    // One read may give fewer bytes than asked for, so it goes on until the content is full or a
    // read gives none.
    for (std::size_t at = 0; at < content.size(); at += std::size_t(got))
      if ((got = zip_fread(file.get(), content.data() + at, content.size() - at)) <= 0) break;
    char beyond;  // reading past the end compares the checksum
    // An empty entry never enters the loop and leaves got at 0, so it needs its own test.
    if ((content.empty() || got > 0) && zip_fread(file.get(), &beyond, 1) == 0) return content;
  }
  throw std::runtime_error(asset + " of " + name_ + " is damaged");
}

Ref<Shared> Bundle::Load(const std::string& asset, std::type_index type, Ref<Shared> (*read)(const AssetFile&)) {
  // The type is part of the key: one entry loaded as TextAsset and as Template gives two objects.
  std::pair key(asset, type);
  if (auto at = loaded_.find(key); at != loaded_.end()) return at->second;
  if (!Has(asset)) return {};
  Ref<Shared> made;
  Guarded("asset " + asset + " of " + name_, [&] { made = read({asset, File(asset), *this}); });
  // Only successes are kept, so an asset that failed is read again the next time.
  if (made) loaded_[key] = made;
  return made;
}

Ref<Template> ReadTemplate(const AssetFile& file) {
  return Ref<Template>(new Template(ReadJson(file.content), file.name));
}
void ReadSettings(const AssetFile& file, const std::function<bool(const Json&)>& read) {
  if (!read(ReadJson(file.content))) LogWarning("{} has wrong values", file.name);
}

// Built-in resources ----------------------------------------------------------------------------

namespace {
Ref<Bundle>& BuiltIn() {
  static auto& bundle = *new Ref<Bundle>;
  return bundle;
}
Task<Json> SceneText(std::string scene) {
  auto name = scene + ".scene";
  // From the back, so the bundle opened last wins when several have the scene.
  for (auto at = OpenBundles().rbegin(); at != OpenBundles().rend(); ++at)
    if ((*at)->Has(name)) co_return ReadJson((*at)->File(name));
  throw std::runtime_error("there is no scene " + scene);
}
}  // namespace

void Resources::Open(const fs::path& file) {
  BuiltIn() = Bundle::Open(file);
  if (!BuiltIn()) throw std::runtime_error(file.string() + " cannot be read");
  Scene::SetSource(SceneText);
}
Ref<Bundle> Resources::All() { return BuiltIn(); }

// Addresses -------------------------------------------------------------------------------------

detail::AssetPlace detail::FindAsset(const std::string& address) {
  // "ui/common:box.prefab" splits at the first colon into bundle and asset.
  auto colon = address.find(':');
  if (colon == address.npos) return {BuiltIn(), address};
  return {Bundle::Find(address.substr(0, colon)), address.substr(colon + 1)};
}
// The reverse of FindAsset. It searches the caches, so an asset is found only while its open
// bundle still keeps it.
std::string Bundle::AddressOf(const Shared* asset) {
  for (auto* bundle : OpenBundles())
    for (auto& [key, loaded] : bundle->loaded_)
      if (asset && loaded.get() == asset)
        return bundle == BuiltIn().get() ? key.first : bundle->Name() + ":" + key.first;
  return {};
}

}  // namespace engine
