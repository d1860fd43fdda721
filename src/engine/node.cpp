/*
 * Keeps the tree of nodes and their components: who owns whom, who is active, where each stands,
 * and how a tree is copied. Each object takes a numbered slot, whose count tells a Handle whether
 * the object still lives. Refresh carries the active state from a node to its components and then
 * to its children; hooks called on the way may change the tree. Ending runs the last hooks and
 * turns handles absent, while the memory goes later through Hooks. Copies are built asleep, get
 * their fields, and wake when attached.
 */
#include "engine/node.hpp"

#include <algorithm>
#include <utility>

#include "engine/fields.hpp"
#include "engine/hooks.hpp"
#include "engine/log.hpp"
#include "engine/scene.hpp"
#include "engine/task_root.hpp"

namespace engine {

// Ids -------------------------------------------------------------------------------------------

static constexpr std::uint32_t noneYet = 0;
const std::uint32_t* detail::generations = &noneYet;

namespace {
std::vector<std::uint32_t>& Generations() {
  // Slot 0 is taken from the start and goes to no object. The list is never freed, so that objects
  // destroyed at exit can still sign off.
  static auto& all = *new std::vector<std::uint32_t>{0};
  return all;
}
std::vector<std::uint32_t>& FreeSlots() {
  static auto& all = *new std::vector<std::uint32_t>;
  return all;
}
}  // namespace

std::size_t LivingObjects() {
  auto& all = Generations();
  return std::count_if(all.begin(), all.end(), [](auto generation) { return generation % 2; });
}

Object::Object() {
  auto& all = Generations();
  auto& free = FreeSlots();
  std::uint32_t slot;
  // push_back may move the numbers, so the pointer that Alive reads is set anew.
  if (free.empty()) { slot = std::uint32_t(all.size()); all.push_back(0); detail::generations = all.data(); }
  else { slot = free.back(); free.pop_back(); }
  // Counts up to an odd number, meaning alive. Slot 5 first holds 1, after Die 2, and for its next
  // object 3, so a Handle that remembers 1 stays absent.
  id_ = (ObjectId(++all[slot]) << 32) | slot;
}
void Object::Die() {
  // End and the destructor both come here; the second time must not put the slot on the free list
  // again.
  if (!Alive(id_)) return;
  ++Generations()[id_ & 0xffffffff];
  FreeSlots().push_back(std::uint32_t(id_ & 0xffffffff));
}
Object::~Object() { Die(); }

// Components ------------------------------------------------------------------------------------

namespace {
template <class F>
void Hook(const Component& component, const char* name, F&& call) {
  try { call(); } catch (...) { Hooks::Failed(name, component); }
}
}  // namespace

Component::~Component() { End(); }

void Component::Keep(const Subscription& subscription) {
  // Too late to be ended with the component, so it ends at once.
  if (ended_) { Subscription(subscription).End(); return; }
  if (kept_.size() >= keptLimit_) {  // those ended by hand are still here
    std::erase_if(kept_, [](auto& entry) { return !entry->live; });
    // With 10 of 16 still live the next sweep comes at 20, so sweeping stays rare as the list
    // grows.
    keptLimit_ = std::uint32_t(std::max<std::size_t>(16, kept_.size() * 2));
  }
  kept_.push_back(subscription.entry_);
}

void Component::SetEnabled(bool enabled) {
  // Before Adopt there is no node; the wish is kept and Adopt's Refresh goes by it.
  if (std::exchange(wanted_, enabled) != enabled && node_) Refresh(node_->Active());
}
void Component::Refresh(bool active) {
  if (ended_) return;
  // Awake depends on the node alone, so a component that is itself switched off is woken too.
  if (active && !std::exchange(awake_, true)) Hook(*this, "Awake", [&] { Awake(); });
  active = active && wanted_;
  if (ended_ || std::exchange(enabled_, active) == active) return;
  if (active) {
    Hooks::Enter(*this);
    Hook(*this, "OnEnable", [&] { OnEnable(); });
  } else {
    Hooks::Leave(*this);
    DropTasks(true);
    Hook(*this, "OnDisable", [&] { OnDisable(); });
  }
}
void Component::End() {
  if (std::exchange(ended_, true)) return;
  if (std::exchange(enabled_, false)) {
    Hooks::Leave(*this);
    Hook(*this, "OnDisable", [&] { OnDisable(); });
  }
  if (awake_) Hook(*this, "OnDestroy", [&] { OnDestroy(); });
  for (auto& entry : std::exchange(kept_, {}))
    if (entry->live) Guarded("end of a component", [&] { entry->End(); });
  DropTasks(false);
  // Comes after the hooks, so handles to this component still work inside them.
  Die();
}

// The tree --------------------------------------------------------------------------------------

Node::~Node() { if (!ended_) End(); }

// A scene's root is left out, so its direct children appear to have no parent.
Node* Node::Parent() const { return parent_ && !parent_->scene_ ? parent_ : nullptr; }
Scene* Node::scene() const {
  auto* node = this;
  while (node->parent_) node = node->parent_;
  return node->scene_;
}

Node& Node::AddChild(std::string childName) {
  auto child = std::make_unique<Node>(std::move(childName));
  child->layer = layer;
  Node& added = *child;
  Attach(std::move(child));
  return added;
}
void Node::Attach(std::unique_ptr<Node> child) {
  child->parent_ = this;
  children_.push_back(std::move(child));
  children_.back()->Refresh();
}
// Needs a parent, and the caller must keep the result, or the node is destroyed with it.
std::unique_ptr<Node> Node::Detach() {
  auto& siblings = parent_->children_;
  auto self = std::find_if(siblings.begin(), siblings.end(), [this](auto& n) { return n.get() == this; });
  auto owned = std::move(*self);
  siblings.erase(self);
  parent_ = nullptr;
  return owned;
}

Node* Node::Child(std::string_view path) const {
  // Of siblings with the same name, the next is tried when the first lacks the rest of the path.
  auto slash = path.find('/');
  for (auto& child : children_)
    if (child->name == path.substr(0, slash))
      if (auto* found = slash == path.npos ? child.get() : child->Child(path.substr(slash + 1))) return found;
  return nullptr;
}
Node* Node::Find(std::string_view wanted) const {
  for (auto& child : children_) {
    if (child->name == wanted) return child.get();
    if (auto* found = child->Find(wanted)) return found;
  }
  return nullptr;
}
bool Node::IsBelow(const Node& ancestor) const {
  for (auto* node = parent_; node; node = node->parent_)
    if (node == &ancestor) return true;
  return false;
}
std::string Node::Path() const { return Parent() ? Parent()->Path() + "/" + name : name; }
void Node::SetLayer(int value) { Walk(Hidden::Include, [=](Node& node) { node.layer = value; return true; }); }

// False means that visit stopped the search; a skipped branch answers true so that the others go
// on.
bool Node::Walk(Hidden hidden, const std::function<bool(Node&)>& visit) const {
  if (ended_ || (hidden == Hidden::Skip && !live_)) return true;
  if (!visit(const_cast<Node&>(*this))) return false;
  for (std::size_t i = 0; i < children_.size(); ++i)
    if (!children_[i]->Walk(hidden, visit)) return false;
  return true;
}

void Node::SetParent(Node* parent, bool keepWorld) {
  if (!parent && scene()) parent = &scene()->root();
  // Going below itself would close a ring, so that is refused, just as a move to where it already
  // is does nothing.
  if (parent == parent_ || parent == this || (parent && parent->IsBelow(*this))) return;
  auto world = WorldPosition();
  auto turned = WorldRotation();
  auto sized = WorldScale();
  auto owned = parent_ ? Detach() : nullptr;
  if (!owned) return;  // a tree that stands alone has its own owner
  if (!parent) { Scene::Active().root().Attach(std::move(owned)); parent = &Scene::Active().root(); }
  else {
    // Attach would refresh at once; here that waits until the place is set and OnMoved has been
    // called.
    owned->parent_ = parent;
    parent->children_.push_back(std::move(owned));
  }
  if (keepWorld) {
    auto of = parent->WorldScale();
    // World size 2 under a parent of 4 gives 0.5; a parent axis of 0 gives 0 without dividing.
    scale = {of.x ? sized.x / of.x : 0, of.y ? sized.y / of.y : 0, of.z ? sized.z / of.z : 0};
    SetWorldRotation(turned);
    SetWorldPosition(world);
  }
  Moved(keepWorld);
  Refresh();
}
void Node::Moved(bool keepWorld) {
  for (std::size_t i = 0; i < components_.size(); ++i)
    if (!components_[i]->ended_) components_[i]->OnMoved(keepWorld);
}
std::size_t Node::SiblingIndex() const {
  if (!parent_) return 0;
  auto& siblings = parent_->children_;
  return std::size_t(std::find_if(siblings.begin(), siblings.end(), [this](auto& n) { return n.get() == this; }) -
                     siblings.begin());
}
void Node::SetSiblingIndex(std::size_t index) {
  if (!parent_) return;
  auto& siblings = parent_->children_;
  auto from = siblings.begin() + std::ptrdiff_t(SiblingIndex());
  auto to = siblings.begin() + std::ptrdiff_t(std::min(index, siblings.size() - 1));
  // Only those between the two places shift: moving A to index 2 turns A B C D into B C A D.
  if (from < to) std::rotate(from, from + 1, to + 1);
  else std::rotate(to, from, from + 1);
  Moved(false);
}

// Being active ----------------------------------------------------------------------------------

void Node::SetActive(bool active) {          // many ask for what is so already, every frame
  bool live = active && (!parent_ || parent_->live_);
  if (std::exchange(active_, active) != active || live_ != live) Refresh();
}
void Node::Refresh() {
  if (ended_) return;
  bool live = active_ && (!parent_ || parent_->live_);
  live_ = live;
  // Stops when a hook has changed live_, since the inner Refresh has then told the components the
  // newer state.
  for (std::size_t i = 0; i < components_.size() && live_ == live; ++i) components_[i]->Refresh(live);
  if (children_.empty()) return;
  std::vector<Handle<Node>> below;  // hooks may add, move and destroy children
  below.reserve(children_.size());
  for (auto& child : children_) below.push_back(child.get());
  for (auto& child : below)
    if (live_ == live && child && child->parent_ == this) child->Refresh();
}

void Node::Adopt(Component& component, Component::Maker maker) {
  components_.emplace_back(&component);
  component.node_ = this;
  component.maker_ = maker;
  // On an active node Awake and OnEnable run here, before Add returns.
  component.Refresh(live_);
}

void Node::End() {
  if (std::exchange(ended_, true)) return;
  for (std::size_t i = 0; i < components_.size(); ++i) components_[i]->End();
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->End();
  live_ = false;
  Die();
}
void Node::Destroy() { if (!ended_) Hooks::DestroyLater(*this); }
void Node::DestroyNow() {
  if (ended_) return;
  End();
  // A hook of this very node may be on the call stack, so the memory waits for Hooks::Free.
  // Without a parent the node stays with its owner.
  if (parent_) Hooks::Bury(Detach());
}

// Place -----------------------------------------------------------------------------------------

Vec3 Node::ToWorld(Vec3 v) const {
  // From the inside out: scale, turn, move. With scale 2 and position 5, local x 1 becomes 7.
  for (auto* node = this; node; node = node->parent_) v = node->rotation * (v * node->scale) + node->position;
  return v;
}
Vec3 Node::ToLocal(Vec3 v) const {
  // Undoes ToWorld from the outermost ancestor inwards: move, turn, scale; 7 becomes 1 again.
  if (parent_) v = parent_->ToLocal(v);
  v = rotation.Inverse() * (v - position);
  return {scale.x ? v.x / scale.x : 0, scale.y ? v.y / scale.y : 0, scale.z ? v.z / scale.z : 0};
}
Quat Node::WorldRotation() const { return parent_ ? parent_->WorldRotation() * rotation : rotation; }
Vec3 Node::WorldScale() const { return parent_ ? parent_->WorldScale() * scale : scale; }
void Node::SetWorldPosition(Vec3 world) { position = parent_ ? parent_->ToLocal(world) : world; }
void Node::SetWorldRotation(Quat world) { rotation = parent_ ? parent_->WorldRotation().Inverse() * world : world; }

// Copies ----------------------------------------------------------------------------------------

Node* CopyMap::Of(const Node* original) {
  if (!std::exchange(sorted_, true)) std::sort(pairs_.begin(), pairs_.end());
  auto found = std::lower_bound(pairs_.begin(), pairs_.end(), original,
                                [](auto& pair, auto* node) { return pair.first < node; });
  // A node outside the copied tree answers itself, so links that lead out are kept.
  return found != pairs_.end() && found->first == original ? found->second : const_cast<Node*>(original);
}
void Node::CopyInto(Node& copy, CopyMap& map) const {
  map.Add(*this, copy);
  copy.layer = layer;
  copy.position = position;
  copy.rotation = rotation;
  copy.scale = scale;
  copy.components_.reserve(components_.size());
  // The copy isn't live yet, so making its components wakes none of them.
  for (auto& component : components_)
    if (!component->ended_) component->maker_(copy).wanted_ = component->wanted_;
  copy.children_.reserve(children_.size());
  for (auto& child : children_) {
    if (child->ended_) continue;
    auto below = std::make_unique<Node>(child->name);
    below->parent_ = &copy;
    below->live_ = false;
    below->active_ = child->active_;
    child->CopyInto(*below, map);
    copy.children_.push_back(std::move(below));
  }
}
Node& Node::Copy(Node* parent) const {
  auto made = std::make_unique<Node>(name);
  Node& copy = *made;
  copy.live_ = copy.active_ = false;
  CopyMap map;
  CopyInto(copy, map);
  for (auto& [original, twin] : map.Pairs()) {  // all components exist now, so links find theirs
    // Counts only components that haven't ended, as CopyInto made twins for no others: of A, an
    // ended one and C, the twin of C is at 1.
    std::size_t i = 0;
    for (auto& component : original->components_) {
      if (component->ended_) continue;
      auto* to = TemplateField::Of(*twin->components_[i++]);
      for (auto* from = TemplateField::Of(*component); from && to; from = from->next, to = to->next)
        to->CopyFrom(*from, map);
    }
  }
  // The switch is set before Attach, whose Refresh wakes the copy if both it and its parent are
  // active.
  copy.active_ = active_;
  (parent ? *parent : Scene::Active().root()).Attach(std::move(made));
  return copy;
}

}  // namespace engine
