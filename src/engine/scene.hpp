#pragma once
// Scenes, and trees of objects as text.
//
//   {"name": "PopupYesNo", "components": [{"type": "PopupYesNo", "yesBtn": "Window/Yes"}],
//    "children": [{"name": "Window", "position": [0, 20, 0], "children": [...]}]}
//
// A member of a component is one of its declared fields; a link is the path of its target, from the
// tree's root. An unknown type, field or target is reported with file and path; the rest loads.
#include <deque>
#include <functional>
#include <string>

#include "engine/fields.hpp"
#include "engine/node.hpp"

namespace engine {

Node& ReadTree(const Json& text, Node* parent, const std::string& file);  // wakes when it is complete
Json WriteTree(const Node& node);

// A tree that was read once and is copied from then on. The original never wakes.
class Template : public Shared {
 public:
  Template(const Json& text, const std::string& file);
  Node& Create(Node* parent = nullptr) const;  // without a parent: at the top of the active scene
  Node& Original() const { return shelf_.ChildAt(0); }

 private:
  Node shelf_;  // switched off, so that what stands on it sleeps
};

class Scene : public Object {
 public:
  const std::string name;
  bool Loaded() const { return loaded_; }
  std::vector<Node*> Roots() const;
  Node& AddRoot(std::string name);
  Node& root() { return root_; }  // holds the roots; not one of them

  // The scene that objects without a parent join. There always is one.
  static Scene& Active();
  static void SetActive(Scene& scene);
  static Scene& Persistent();                       // survives every change
  static void Keep(Node& node) { node.SetParent(&Persistent().root()); }
  static const std::vector<std::unique_ptr<Scene>>& All();  // in the order of loading, the persistent one first
  static Scene* Find(std::string_view name);

  // Takes effect between two frames: the old scenes' objects die, then the new ones wake. A scene
  // that cannot be had fails the task and changes nothing.
  enum class Mode { Single, Beside };
  static Task<Scene*> Load(std::string name, Mode mode = Mode::Single);
  static void Unload(Scene& scene);                 // at the end of the frame
  static void Merge(Scene& from, Scene& into);      // moves the roots, ends the scene
  static Scene& Create(std::string name);           // empty, at once
  static void SetSource(std::function<Task<Json>(std::string name)> source);

  // Searches in all loaded scenes, in load order, depth first.
  template <class T>
  static T* FindFirst(Hidden hidden = Hidden::Skip) {
    for (auto& scene : All())
      if (auto* found = scene->root_.GetInChildren<T>(hidden)) return found;
    return nullptr;
  }
  template <class T>
  static std::vector<T*> FindAll(Hidden hidden = Hidden::Skip) {
    std::vector<T*> all;
    for (auto& scene : All())
      for (auto* found : scene->root_.GetAllInChildren<T>(hidden)) all.push_back(found);
    return all;
  }
  static Node* FindNode(std::string_view name);  // active ones only

  explicit Scene(std::string name);
  ~Scene() override;

 private:
  friend class Node;
  Node root_;
  bool loaded_ = true;
};

}  // namespace engine
