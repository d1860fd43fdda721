// Writes what changed, and the lists from which the client learns what to fetch:
//
//   downloadInfo_linux.bson, copy_movie.bson     the files with their checksums
//   asset_bundle_dependency.bson                 what opens with each bundle
//   default_asset_json.bson                      the bundles that ship with the program and open at boot
//   serverinfo/, patchinfo/                      for each build: regions, hosts and client versions, of
//   servers.json
//
// content.json names the bundles that ship with the program and those that are fetched while playing.
#include <zlib.h>

#include <nlohmann/json.hpp>

#include "engine/assets/bundle.hpp"
#include "engine/base64.hpp"
#include "engine/crypto.hpp"
#include "model/codec.hpp"
#include "world.hpp"

namespace {

// Writes bundles, movies and lists into a package folder and a network folder, and leaves alone
// what the last run wrote alike. The Writer loads the hashes and the plan of that run, then Run
// writes resources, bundles and movies, removes files that it didn't write, and only then makes
// the lists, because each earlier step may set changed_. On the way the steps collect file
// records, which become the lists. The new hashes are saved at the very end.
const std::string Platform = "linux";

// A text stands for all bundles with it in their names.
struct Distribution {
  std::vector<std::string> package;  // ships with the program
  std::vector<std::string> first;    // is downloaded before play; all the rest comes while playing
  std::vector<std::string> extra;    // nothing that uses it waits for it
  template <class V>
  void Fields(V& v) {
    v("package", package);
    v("first", first);
    v("extra", extra);
  }
};
// Finds a text anywhere in the name, so an empty text would match every bundle. Bundles are asked
// about by their lower-case folder, so texts for them must be in lower case too.
bool Listed(const std::vector<std::string>& texts, const std::string& bundle) {
  return std::any_of(texts.begin(), texts.end(), [&](auto& text) { return bundle.find(text) != bundle.npos; });
}

std::string FolderOf(std::string bundle) {
  std::transform(bundle.begin(), bundle.end(), bundle.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return bundle;
}

class Writer {
 public:
  explicit Writer(World& world)
      : world_(world), package_(world.output / "package"), network_(world.output / "network") {
    // Without notes before_ stays an empty object: no hash matches, and everything is written.
    if (auto seen = ReadFile(Seen())) Guarded("the last run's notes", [&] { before_ = ReadJson(*seen); });
    fs::remove(Seen());  // after a run that doesn't come to its end, the next one writes all
    auto plan = ReadSource(world, world.source / "content.json");
    ReadValue(plan, distribution_);
    now_["plan"] = plan;
    // A new plan can move a bundle from one list to another while its content stays the same, so
    // it alone is reason enough for new lists.
    changed_ = before_.value("plan", Json()) != plan;
  }

  void Run() {
    WriteOne("resources", "resources", world_.resources, {package_});
    for (auto& [name, bundle] : world_.bundles) AddBundle(name, bundle);
    AddMovies();
    RemoveRest(package_ / Platform);
    RemoveRest(network_ / Platform);
    if (changed_ || !fs::exists(network_ / DownloadList)) WriteLists();
    AddServerLists();
    WriteFile(Seen(), now_.dump());
  }

 private:
  static inline const std::string DownloadList = "downloadInfo_" + Platform + ".bson";
  fs::path Seen() const { return world_.output / "cache/seen.json"; }

  // Writes a bundle unless the last run wrote the very same.
  void WriteOne(const std::string& path, const std::string& name,
                const std::map<std::string, std::string>& assets, const std::vector<fs::path>& folders) {
    std::string all;
    // Name and length go before each content, so that bytes moved from one asset to the next give
    // another hash. The map is sorted, which keeps the hash the same from run to run.
    for (auto& [asset, content] : assets) all += fmt::format("{} {}\n", asset, content.size()) + content;
    auto hash = ToBase64(Crypto::Sha1(all));
    now_[path] = hash;
    for (auto& folder : folders) {
      // Noted before the check below, or RemoveRest would delete the bundles that haven't changed.
      written_.insert(folder / path);
      // Decided for each folder: a bundle that now ships too is written to the package, while its
      // copy in the network folder stays.
      if (before_.value(path, "") == hash && fs::exists(folder / path)) continue;
      fs::remove(folder / path);
      WriteBundle(folder / path, name, assets);
      changed_ = true;
    }
  }

  Ref<PatchFileInfo> About(const fs::path& file, const std::string& path, bool bundle,
                           Defines::AssetbundleLabel label) {
    auto content = ReadFile(file).value_or("");
    auto info = New<PatchFileInfo>();
    info->assetbundle = bundle;
    info->path = path;
    info->crc = std::uint32_t(crc32(0, reinterpret_cast<const Bytef*>(content.data()), uInt(content.size())));
    // Despite the name this is the size in bytes.
    info->mb = std::uint32_t(content.size());
    info->label = label;
    return info;
  }

  void AddBundle(const std::string& name, const PackedBundle& bundle) {
    // A bundle "UI/Main" gets the folder "ui/main" and the file "ui/main/root".
    auto folder = FolderOf(name), path = folder + "/root";
    bool ships = Listed(distribution_.package, folder);
    // The package goes before the other lists, and "extra" takes a bundle out of "first". What no
    // list names is optional.
    bool first = Listed(distribution_.first, folder) && !Listed(distribution_.extra, folder);
    auto label = ships   ? Defines::AssetbundleLabel::STREAMING
                 : first ? Defines::AssetbundleLabel::DEFAULT
                         : Defines::AssetbundleLabel::OPTIONAL;
    std::vector<fs::path> places{network_ / Platform};
    if (ships) places.push_back(package_ / Platform);
    WriteOne(path, folder, bundle.assets, places);
    // Reads the file from disk, so it must come after WriteOne. Both lists share this one record,
    // made from the network's copy.
    auto info = About(network_ / Platform / path, path, true, label);
    files_.push_back(info);
    if (ships) {
      packageFiles_.push_back(info);
      defaults_->assets.push_back(Platform + "/" + folder);
    }
    auto needs = New<AssetBundleDependecy>();
    needs->dependencyList = List<Text>::Empty();
    std::set<std::string> closure;
    AddNeeds(bundle, closure);
    // Needs that run in a circle lead back to the bundle itself, which must not wait for itself.
    for (auto& one : closure)
      if (FolderOf(one) != folder) needs->dependencyList.push_back(FolderOf(one) + "/root");
    dependencies_->data.Make()[path] = needs;
  }
  // Collects needs of needs. A name that is already in the set isn't followed again, which ends
  // circles. An extra bundle is passed over together with what only it needs. A need without a
  // bundle makes at() throw.
  void AddNeeds(const PackedBundle& bundle, std::set<std::string>& closure) const {
    for (auto& need : bundle.needs)
      if (!Listed(distribution_.extra, FolderOf(need)) && closure.insert(need).second)
        AddNeeds(world_.bundles.at(need), closure);
  }

  void AddMovies() {
    auto made = world_.output / "movies";
    for (auto& movie : FilesIn(made)) {
      auto path = fs::relative(movie, made).generic_string();
      auto info = About(movie, path, false, Defines::AssetbundleLabel::DEFAULT);
      bool ships = Listed(distribution_.package, "movie/" + path);
      auto content = ReadFile(movie).value_or("");
      // Movies lie beside the platform folder, not in it, so RemoveRest doesn't see them. The |=
      // keeps a change noted earlier.
      for (auto& folder : ships ? std::vector{network_, package_} : std::vector{network_})
        changed_ |= Renew(folder / "movie" / path, content);
      movies_.push_back(info);
      if (ships) packageMovies_.push_back(info);
    }
  }

  void AddServerLists() {
    auto servers = ReadSource(world_, world_.source / "servers.json");
    auto put = [&](const std::string& file, const char* list) {
      for (auto* build : {"lvglobal", "lumeravia"})
        Renew(network_ / build / file, Json{{list, servers.value(list, Json::array())}}.dump());
    };
    for (auto* kind : {"global", "real", "beta"}) put(fmt::format("serverinfo/{}_serverinfo.json", kind), "centerInfo");
    put("serverinfo/dnsinfo.json", "dnsInfo");
    for (auto& version : servers.value("rvInfo", Json::array())) {
      // Version "1.2.3" gives real_patchinfo123.json; each such file holds the whole list, not
      // just its own version.
      auto digits = version.value("version", "");
      std::erase(digits, '.');
      put("patchinfo/real_patchinfo" + digits + ".json", "rvInfo");
    }
  }

  // Lists are never entered in written_, so files ending in .bson are spared. It must run after
  // the last bundle is written, and a removal calls for new lists.
  void RemoveRest(const fs::path& folder) {
    for (auto& file : FilesIn(folder))
      if (file.extension() != ".bson" && !written_.count(file)) fs::remove(file), changed_ = true;
  }

  void WriteLists() {
    auto time = Clock::Utc();  // the package is the older one: what the network has is newer than it
    auto list = [&](const fs::path& file, const List<Ref<PatchFileInfo>>& files, DateTime when) {
      auto info = New<PatchInfo>();
      info->patchlist = files;
      info->writeTime = when;
      Renew(file, Encode(info));
    };
    auto shipped = time - TimeSpan::Seconds(1);
    list(network_ / DownloadList, files_, time);
    list(network_ / "copy_movie.bson", movies_, time);
    list(package_ / Platform / DownloadList, packageFiles_, shipped);
    list(package_ / Platform / "copy_movie.bson", packageMovies_, shipped);
    Renew(network_ / "asset_bundle_dependency.bson", Encode(dependencies_));
    Renew(package_ / Platform / "default_asset_json.bson", Encode(defaults_));
  }

  World& world_;
  fs::path package_, network_;
  Distribution distribution_;
  Json before_ = Json::object(), now_ = Json::object();
  std::set<fs::path> written_;
  bool changed_ = false;
  // files_ has to be declared before the lists that are copied from it, since members are
  // initialized in the order of their declaration.
  List<Ref<PatchFileInfo>> files_ = List<Ref<PatchFileInfo>>::Empty(), packageFiles_ = files_.Copy();
  List<Ref<PatchFileInfo>> movies_ = files_.Copy(), packageMovies_ = files_.Copy();
  Ref<AssetBundleDependencyInfo> dependencies_ = New<AssetBundleDependencyInfo>();
  Ref<DefaultAssetData> defaults_ = New<DefaultAssetData>();
};

}  // namespace

void WriteWorld(World& world) { Writer(world).Run(); }
