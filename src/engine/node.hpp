#pragma once
// Scene objects. A node owns its children and components; everyone else holds a Handle, which
// reads as absent once its object is destroyed. Being destroyed ends an object's subscriptions and
// tasks; its memory goes at the end of the frame, so a method may destroy its own object.
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/math.hpp"
#include "engine/shared.hpp"
#include "engine/task.hpp"

namespace engine {

class Node;
class RectTransform;
class Scene;
class TemplateField;

using ObjectId = std::uint64_t;  // never used twice: its slot below, how often that was taken above
namespace detail {
extern const std::uint32_t* generations;  // of all slots; odd while a slot's object lives
}
inline bool Alive(ObjectId id) { return detail::generations[id & 0xffffffff] == id >> 32; }

class Object {
 public:
  Object();
  Object(const Object&) = delete;
  virtual ~Object();
  ObjectId Id() const { return id_; }

 protected:
  void Die();

 private:
  ObjectId id_;
};

template <class T>
class Handle {
 public:
  Handle() = default;
  Handle(std::nullptr_t) {}
  Handle(T* object) : object_(object), id_(object ? object->Id() : 0) {}
  T* get() const { return id_ && Alive(id_) ? object_ : nullptr; }
  T* operator->() const { T* object = get(); return object ? object : throw Absent(__PRETTY_FUNCTION__); }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return get() != nullptr; }
  friend bool operator==(const Handle& a, const Handle& b) { return a.get() == b.get(); }

 private:
  T* object_ = nullptr;
  ObjectId id_ = 0;
};

// What a subscription leaves with its owner.
struct SubscriptionBase : Shared {
  virtual void End() { live = false; }
  bool live = true;
};
class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(Ref<SubscriptionBase> entry) : entry_(std::move(entry)) {}
  void End() { if (auto entry = std::exchange(entry_, {}); entry && entry->live) entry->End(); }
  bool Live() const { return entry_ && entry_->live; }

 private:
  friend class Component;
  Ref<SubscriptionBase> entry_;
};

class Component : public Object {
 public:
  ~Component() override;
  Node& node() const { return *node_; }
  bool Enabled() const { return wanted_; }   // its own switch
  void SetEnabled(bool enabled);
  bool ActiveAndEnabled() const { return enabled_; }

  void Run(Task<> task, std::source_location from = std::source_location::current());  // ends with this component
  // Ends when it is hidden, too.
  void RunWhileActive(Task<> task, std::source_location from = std::source_location::current());
  void StopTasks();
  void Keep(const Subscription& subscription);    // ends with this component

 protected:
  Component() = default;
  virtual void Awake() {}        // once, when its node is first active
  virtual void OnEnable() {}
  virtual void Start() {}        // once, before the first frame or fixed step it is active in
  virtual void FixedUpdate() { Without(0); }
  virtual void Update() { Without(1); }      // every frame while active
  virtual void LateUpdate() { Without(2); }
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  virtual void OnMoved(bool keepWorld) {}    // another parent, or another place among the siblings

 private:
  friend class Node;
  friend class TemplateField;
  friend struct Hooks;
  friend struct detail::Root;
  friend void detail::Finished(detail::Root*) noexcept;
  using Maker = Component& (*)(Node&);

  void Without(int hook) { unused_ |= 1 << hook; }  // the base hooks do nothing: they are not called again
  void Refresh(bool active);
  void End();
  void Hold(Task<> task, bool whileActive, std::source_location from);
  void DropTasks(bool onlyWhileActive);

  Node* node_ = nullptr;
  TemplateField* fields_ = nullptr;
  detail::Root* tasks_ = nullptr;
  std::vector<Ref<SubscriptionBase>> kept_;
  Maker maker_ = nullptr;
  std::int32_t at_[3] = {-1, -1, -1};  // where it stands in the lists of hooks
  std::uint32_t keptLimit_ = 16;
  std::uint8_t unused_ = 0;
  bool wanted_ = true, awake_ = false, enabled_ = false, started_ = false, ended_ = false;
};

enum class Hidden { Skip, Include };  // for searches: whether inactive objects count

class Node final : public Object {
 public:
  explicit Node(std::string name = {}) : name(std::move(name)) {}
  ~Node() override;

  std::string name;
  int layer = 0;
  void SetLayer(int layer);  // with everything below

  // The tree
  Node* Parent() const;      // none at the top of a scene
  Scene* scene() const;
  Node& AddChild(std::string name);
  std::size_t ChildCount() const { return children_.size(); }
  Node& ChildAt(std::size_t i) const { return i < children_.size() ? *children_[i] : throw Absent(); }
  Node* Child(std::string_view path) const;      // "Window/Buttons/Close"
  Node* Find(std::string_view name) const;       // anywhere below, depth first
  bool IsBelow(const Node& ancestor) const;
  std::string Path() const;                      // for messages
  void SetParent(Node* parent, bool keepWorld = true);  // none: to the top of its scene
  std::size_t SiblingIndex() const;
  void SetSiblingIndex(std::size_t index);       // beyond the end: last
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(SIZE_MAX); }

  // Being active
  void SetActive(bool active);
  bool ActiveSelf() const { return active_; }
  bool Active() const { return live_; }          // with all its ancestors
  void Destroy();                                // at the end of the frame
  void DestroyNow();                             // inside this call

  // Place
  Vec3 position, scale{1, 1, 1};                 // in the parent
  Quat rotation;
  Vec3 WorldPosition() const { return ToWorld({}); }
  Quat WorldRotation() const;
  Vec3 WorldScale() const;
  void SetWorldPosition(Vec3 world);
  void SetWorldRotation(Quat world);
  Vec3 ToWorld(Vec3 local) const;
  Vec3 ToLocal(Vec3 world) const;
  RectTransform* rect() const { return rect_; }  // its rectangle among widgets, if it has one

  // Components; T may be an interface
  template <class T>
  T& Add() {
    T& component = *new T;
    if constexpr (std::is_same_v<T, RectTransform>) rect_ = &component;
    Adopt(component, [](Node& node) -> Component& { return node.Add<T>(); });
    return component;
  }
  template <class T>
  T* Get() const {
    if constexpr (std::is_same_v<T, Node>) return const_cast<Node*>(this);
    else {
      for (auto& component : components_)
        if (!component->ended_)
          if (auto* found = dynamic_cast<T*>(component.get())) return found;
      return nullptr;
    }
  }
  template <class T>
  T& GetOrAdd() { T* found = Get<T>(); return found ? *found : Add<T>(); }
  template <class T>
  T* GetInChildren(Hidden hidden = Hidden::Skip) const {  // itself first, depth first
    T* found = nullptr;
    Walk(hidden, [&](Node& node) { return !(found = node.Get<T>()); });
    return found;
  }
  template <class T>
  std::vector<T*> GetAllInChildren(Hidden hidden = Hidden::Skip) const {
    std::vector<T*> found;
    Walk(hidden, [&](Node& node) {
      for (auto& component : node.components_)
        if (auto* one = dynamic_cast<T*>(component.get()); one && !component->ended_) found.push_back(one);
      return true;
    });
    return found;
  }
  template <class T>
  T* GetInParents() const {  // itself first
    for (auto* node = this; node; node = node->parent_)
      if (auto* found = node->Get<T>()) return found;
    return nullptr;
  }
  const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

  // Calls visit for this node and all below until it answers false.
  bool Walk(Hidden hidden, const std::function<bool(Node&)>& visit) const;

  // A copy of the whole tree below a parent, its inner links led to the copies, the active switch
  // kept. It wakes when it is complete.
  Node& Copy(Node* parent = nullptr) const;

 private:
  friend class Scene;
  friend class Component;
  friend class TreeReader;
  friend class RectTransform;
  void Adopt(Component& component, Component::Maker maker);  // owns it from here on
  void Refresh();
  void End();
  void CopyInto(Node& copy, class CopyMap& map) const;
  std::unique_ptr<Node> Detach();
  void Attach(std::unique_ptr<Node> child);
  void Moved(bool keepWorld);

  RectTransform* rect_ = nullptr;
  Node* parent_ = nullptr;
  Scene* scene_ = nullptr;  // of a scene's root only
  bool active_ = true, live_ = true, ended_ = false;
  std::vector<std::unique_ptr<Node>> children_;
  std::vector<std::unique_ptr<Component>> components_;
};

}  // namespace engine
