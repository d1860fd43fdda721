/*
 * Keeps the loaded scenes in one list, exchanges them between frames, and turns trees of nodes
 * into JSON and back. Load fetches a scene's text and queues a Change; ChangeScenes later ends the
 * old scenes, builds the new one through ReadTree and sets the state that Load waits for. The
 * persistent scene stays at index 0, and the code that ends scenes relies on that. TreeReader
 * builds a tree unattached, fills its fields and then attaches it; TreeWriter goes the other way.
 */
#include "engine/scene.hpp"

#include <nlohmann/json.hpp>
#include <utility>

#include "engine/hooks.hpp"
#include "engine/log.hpp"
#include "engine/scene_change.hpp"

namespace engine {

// Scenes ----------------------------------------------------------------------------------------

namespace {

// One load on its way, held by both the waiting Load and the queue, so it lasts until the later of
// them lets go.
struct Change {
  enum { Waiting, Done, Failed } state = Waiting;
  std::string name;
  Scene::Mode mode;
  Json text;
  Scene* loaded = nullptr;
};
struct World {
  std::vector<std::unique_ptr<Scene>> scenes;
  Scene* active = nullptr;
  std::vector<std::shared_ptr<Change>> changes;
  std::vector<Handle<Scene>> unloads;
  std::function<Task<Json>(std::string)> source;
};
World& The() {
  // The world is never deleted, so its scenes are not destroyed along with the static objects at
  // exit.
  static auto& world = *new World;
  if (world.scenes.empty()) {
    world.scenes.push_back(std::make_unique<Scene>("persistent"));
    world.scenes.push_back(std::make_unique<Scene>("empty"));
    world.active = world.scenes[1].get();
  }
  return world;
}

// Does nothing for the persistent scene or for one that is no longer in the list, so the same
// pointer may come twice.
void EndScene(Scene* scene) {
  auto& world = The();
  auto at = std::find_if(world.scenes.begin(), world.scenes.end(), [=](auto& s) { return s.get() == scene; });
  if (at == world.scenes.end() || scene == world.scenes[0].get()) return;
  for (auto* root : scene->Roots()) root->DestroyNow();
  Hooks::Free();
  // Searched anew, since destroying nodes may run code that changes the list and makes the first
  // iterator stale.
  world.scenes.erase(std::find_if(world.scenes.begin(), world.scenes.end(), [=](auto& s) { return s.get() == scene; }));
  // With persistent, A and B loaded, ending an active A makes B active. If only the persistent
  // scene is left, a new empty one takes over.
  if (world.active == scene)
    world.active = world.scenes.size() > 1 ? world.scenes.back().get() : &Scene::Create("empty");
}

}  // namespace

// The member name is declared before root_ and so is already set here, while the argument has been
// moved from.
Scene::Scene(std::string sceneName) : name(std::move(sceneName)), root_(name) { root_.scene_ = this; }
Scene::~Scene() { for (auto* node : Roots()) node->DestroyNow(); }

// Gives a list of its own, so a caller can destroy or move the roots while going through it.
std::vector<Node*> Scene::Roots() const {
  std::vector<Node*> roots;
  for (std::size_t i = 0; i < root_.ChildCount(); ++i) roots.push_back(&root_.ChildAt(i));
  return roots;
}
Node& Scene::AddRoot(std::string nodeName) { return root_.AddChild(std::move(nodeName)); }
Scene& Scene::Active() { return *The().active; }
void Scene::SetActive(Scene& scene) { The().active = &scene; }
Scene& Scene::Persistent() { return *The().scenes[0]; }
const std::vector<std::unique_ptr<Scene>>& Scene::All() { return The().scenes; }
Scene* Scene::Find(std::string_view wanted) {
  for (auto& scene : All()) if (scene->name == wanted) return scene.get();
  return nullptr;
}
Scene& Scene::Create(std::string sceneName) {
  auto& world = The();
  world.scenes.push_back(std::make_unique<Scene>(std::move(sceneName)));
  return *world.scenes.back();
}
void Scene::SetSource(std::function<Task<Json>(std::string)> source) { The().source = std::move(source); }
void Scene::Unload(Scene& scene) { The().unloads.push_back(&scene); }
void Scene::Merge(Scene& from, Scene& into) {
  for (auto* node : from.Roots()) node->SetParent(&into.root_, false);
  EndScene(&from);
}

Task<Scene*> Scene::Load(std::string sceneName, Mode mode) {
  if (!The().source) throw std::runtime_error("there is no source of scenes");
  auto change =
      std::make_shared<Change>(Change{.name = sceneName, .mode = mode, .text = co_await The().source(sceneName)});
  // Queued only once the text is there, so a source that throws leaves the present scenes alone.
  The().changes.push_back(change);
  co_await Until([change] { return change->state != Change::Waiting; });
  if (change->state == Change::Failed) throw std::runtime_error("scene " + sceneName + " could not be built");
  co_return change->loaded;
}

void ChangeScenes() {
  // The queue is emptied before the work starts, so what is added to it meanwhile waits for the
  // next call. A handle may have lost its scene since Unload.
  for (auto& scene : std::exchange(The().unloads, {}))
    if (scene) EndScene(scene.get());
  for (auto& change : std::exchange(The().changes, {})) {
    // The old scenes are noted before the new one joins the list, and from index 1 to spare the
    // persistent one. With persistent, A and B, a single load of C makes C active and then ends A
    // and B, so EndScene need not look for another active scene.
    std::vector<Scene*> old;
    if (change->mode == Scene::Mode::Single)
      for (std::size_t i = 1; i < The().scenes.size(); ++i) old.push_back(The().scenes[i].get());
    auto& scene = Scene::Create(change->name);
    if (change->mode == Scene::Mode::Single) The().active = &scene;
    for (auto* ended : old) EndScene(ended);
    bool built = Guarded("scene " + change->name, [&] {
      scene.root().SetActive(false);  // all of it exists before any of it wakes
      if (change->text.is_array()) for (auto& root : change->text) ReadTree(root, &scene.root(), change->name);
      else ReadTree(change->text, &scene.root(), change->name);
      scene.root().SetActive(true);
    });
    LogInfo("{} begins", change->name);
    change->loaded = &scene;
    change->state = built ? Change::Done : Change::Failed;
  }
}
void EndAllScenes() {
  auto& world = The();
  while (world.scenes.size() > 1) {
    // Taken off the list before its nodes go, so code that runs at their end no longer finds it in
    // All().
    auto last = std::move(world.scenes.back());
    world.scenes.pop_back();
    for (auto* root : last->Roots()) root->DestroyNow();
  }
  for (auto* root : world.scenes[0]->Roots()) root->DestroyNow();
  world.active = world.scenes[0].get();
}

Node* Scene::FindNode(std::string_view wanted) {
  Node* found = nullptr;
  // The walk goes on while the function gives true. A scene's holder node has scene_ set and is
  // passed over even if its name fits; a match is stored and gives false, which ends both loops.
  for (auto& scene : All())
    if (!scene->root_.Walk(Hidden::Skip,
                           [&](Node& node) { return node.name != wanted || node.scene_ || !(found = &node); }))
      break;
  return found;
}

// Trees as text ---------------------------------------------------------------------------------

class TreeReader final : public LinkMap {
 public:
  TreeReader(const std::string& file) : file_(file) {}

  // Fields are filled only after Build has made the whole tree, because a link may lead to a node
  // that comes later in the text. The root joins its parent last, so nothing wakes with half its
  // fields set.
  Node& Read(const Json& text, Node* parent) {
    auto made = std::make_unique<Node>();
    Node& node = *made;
    root_ = &node;
    node.live_ = node.active_ = false;
    Build(text, node);
    for (auto& [component, values] : filled_) Fill(*component, *values);
    node.active_ = text.value("active", true);
    (parent ? *parent : Scene::Active().root()).Attach(std::move(made));
    return node;
  }
  // Paths start below the root: "Window/Yes" is looked up from it, and an empty path is the root
  // itself.
  Node* Resolve(const std::string& path) override { return path.empty() ? root_ : root_->Child(path); }
  std::string PathOf(const Node&) override { return {}; }

 private:
  void Build(const Json& text, Node& node) {
    if (!text.is_object()) return Report(node, "an object is expected");
    std::string name;
    if (auto* value = JsonMember(text, "name")) ReadValue(*value, name);
    node.name = name;
    auto read = [&](const char* member, auto& value) {
      if (auto* found = JsonMember(text, member); found && !ReadValue(*found, value))
        Report(node, fmt::format("{} has a wrong value", member));
    };
    read("layer", node.layer);
    read("position", node.position);
    read("scale", node.scale);
    // The text holds three angles, which are turned into a quaternion.
    if (Vec3 turn; text.contains("rotation")) { read("rotation", turn); node.rotation = Quat::Euler(turn); }
    if (auto* components = JsonMember(text, "components"); components && components->is_array())
      for (auto& one : *components) {
        auto type = one.is_object() ? one.value("type", std::string()) : std::string();
        auto* known = ComponentType::Find(type);
        if (!known) { Report(node, fmt::format("there is no component type \"{}\"", type)); continue; }
        auto& component = known->add(node);
        if (one.contains("enabled")) component.SetEnabled(one.value("enabled", true));
        // Only noted for Fill. The pointer leads into the text, which must stay in place until
        // Read is done.
        filled_.emplace_back(&component, &one);
      }
    if (auto* children = JsonMember(text, "children"); children && children->is_array())
      for (auto& one : *children) {
        auto child = std::make_unique<Node>();
        // Linked by hand, since nothing may wake yet. The parent is set before Build so that a
        // report can give the full path. The parent's layer holds unless the child names its own:
        // under layer 5, a child without one gets 5.
        child->parent_ = &node;
        child->live_ = false;
        child->layer = node.layer;
        child->active_ = one.is_object() ? one.value("active", true) : true;
        auto& added = *child;
        node.children_.push_back(std::move(child));
        Build(one, added);
      }
  }
  void Fill(Component& component, const Json& values) {
    for (auto& [name, value] : values.items()) {
      if (name == "type" || name == "enabled") continue;
      // The fields of a component form a linked list; a name that is not among them runs off its
      // end and is reported, and the next member is still read.
      auto* field = TemplateField::Of(component);
      while (field && name != field->name) field = field->next;
      if (!field) Report(component.node(), fmt::format("{} has no field \"{}\"", std::string(values["type"]), name));
      else if (!field->Read(value, *this))
        Report(component.node(),
               fmt::format("{}.{} has a wrong value or target: {}", std::string(values["type"]), name, value.dump()));
    }
  }
  void Report(const Node& node, const std::string& what) { LogWarning("{}: {}: {}", file_, node.Path(), what); }

  const std::string& file_;
  Node* root_ = nullptr;
  std::vector<std::pair<Component*, const Json*>> filled_;
};

namespace {
class TreeWriter final : public LinkMap {
 public:
  explicit TreeWriter(const Node& root) : root_(root) {}
  Node* Resolve(const std::string&) override { return nullptr; }
  // The reverse of Resolve: it climbs to the root, whose own name is left out, so Yes in Window
  // gives "Window/Yes".
  std::string PathOf(const Node& node) override {
    if (&node == &root_) return "";
    auto* parent = node.Parent();
    auto above = parent ? PathOf(*parent) : "";
    return above.empty() ? node.name : above + "/" + node.name;
  }
  Json Write(const Node& node) {
    Json json{{"name", node.name}};
    if (!node.ActiveSelf()) json["active"] = false;
    if (node.layer) json["layer"] = node.layer;
    if (node.position != Vec3()) WriteValue(json["position"], node.position);
    // Written as angles, the form in which Build expects it.
    if (node.rotation != Quat()) WriteValue(json["rotation"], node.rotation.Euler());
    if (node.scale != Vec3{1, 1, 1}) WriteValue(json["scale"], node.scale);
    for (auto& component : node.Components()) {
      auto* type = ComponentType::Of(*component);
      if (!type) continue;
      Json values{{"type", type->name}};
      if (!component->Enabled()) values["enabled"] = false;
      for (auto* field = TemplateField::Of(*component); field; field = field->next) {
        Json value;
        field->Write(value, *this);
        if (!value.is_null()) values[field->name] = std::move(value);
      }
      // The first push_back turns the new null member into an array, so a node without written
      // components has no such member.
      json["components"].push_back(std::move(values));
    }
    for (std::size_t i = 0; i < node.ChildCount(); ++i) json["children"].push_back(Write(node.ChildAt(i)));
    return json;
  }

 private:
  const Node& root_;
};
}  // namespace

// Each tree gets its own reader, since the root and the noted components are not reset after Read.
Node& ReadTree(const Json& text, Node* parent, const std::string& file) { return TreeReader(file).Read(text, parent); }
Json WriteTree(const Node& node) { return TreeWriter(node).Write(node); }

Template::Template(const Json& text, const std::string& file) : shelf_("shelf") {
  // Switched off before the tree is read, or the original would wake on being attached.
  shelf_.SetActive(false);
  ReadTree(text, &shelf_, file);
}
Node& Template::Create(Node* parent) const { return Original().Copy(parent); }

}  // namespace engine
