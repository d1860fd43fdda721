#pragma once
// What a template fills into a component. Declaring the member is all there is to do:
//
//   Link<Button> closeBtn{this, "closeBtn"};           another component of the template, or a Node
//   Links<Image> stars{this, "stars"};                 several
//   Setting<float> infoDelay{this, "infoDelay", 1.3f}; a value, with its default
//
// A value is a number, a text, a vector, a colour, an enumeration, a list of them, or a record with
//
//   template <class V> void Fields(V& v) { v("name", name); v("count", count); }
//
// Loading, saving and copying follow from the declaration, and so does the place that it takes in a screen.
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/node.hpp"

namespace engine {

using Json = nlohmann::json;
Json ReadJson(std::string_view text);  // throws what is wrong with it; comments are allowed

// Finds what links name while a tree is read, written or copied.
class LinkMap {
 public:
  virtual Node* Resolve(const std::string& path) = 0;  // from the template's root; "" is the root
  virtual std::string PathOf(const Node& node) = 0;

 protected:
  ~LinkMap() = default;
};
class CopyMap {
 public:
  void Add(const Node& original, Node& copy) { pairs_.emplace_back(&original, &copy); }
  Node* Of(const Node* original);  // itself when it lies outside the copied tree
  std::vector<std::pair<const Node*, Node*>> Pairs() const { return pairs_; }

 private:
  std::vector<std::pair<const Node*, Node*>> pairs_;
  bool sorted_ = false;
};

enum Presence { Required, Optional };  // whether the component can do without: {this, "lockObj", Optional}

class TemplateField {
 public:
  TemplateField(Component* owner, const char* name, Presence presence = Required);
  TemplateField(const TemplateField&) = delete;

  const char* const name;
  const Presence presence;
  TemplateField* const next;                          // the component's previous field
  static TemplateField* Of(const Component& component) { return component.fields_; }

  virtual bool Read(const Json& value, LinkMap& links) = 0;  // false: not a value of this kind
  virtual void Write(Json& value, LinkMap& links) const = 0;
  virtual void CopyFrom(const TemplateField& original, CopyMap& map) = 0;
  virtual void MakeDefault(Node& parent) = 0;         // for a template that lacks it

 protected:
  [[noreturn]] void Missing() const;                  // throws Absent with its name
  ~TemplateField() = default;
};

// Values as text --------------------------------------------------------------------------------

bool ReadValue(const Json& json, bool& value);
bool ReadValue(const Json& json, std::int32_t& value);
bool ReadValue(const Json& json, std::int64_t& value);
bool ReadValue(const Json& json, float& value);
bool ReadValue(const Json& json, double& value);
bool ReadValue(const Json& json, std::string& value);
bool ReadValue(const Json& json, Text& value);
bool ReadValue(const Json& json, Vec2& value);
bool ReadValue(const Json& json, Vec3& value);
bool ReadValue(const Json& json, Color& value);
bool ReadValue(const Json& json, Rect& value);
void WriteValue(Json& json, bool value);
void WriteValue(Json& json, std::int32_t value);
void WriteValue(Json& json, std::int64_t value);
void WriteValue(Json& json, float value);
void WriteValue(Json& json, double value);
void WriteValue(Json& json, const std::string& value);
void WriteValue(Json& json, const Text& value);
void WriteValue(Json& json, const Vec2& value);
void WriteValue(Json& json, const Vec3& value);
void WriteValue(Json& json, const Color& value);
void WriteValue(Json& json, const Rect& value);

std::size_t ListSize(const Json& json);                          // SIZE_MAX when it is no list
const Json& ListItem(const Json& json, std::size_t i);
Json& AppendItem(Json& json);                                    // makes a list of it first
const Json* JsonMember(const Json& json, const char* name);      // none when absent
Json& MakeMember(Json& json, const char* name);
bool IsObject(const Json& json);
bool ReadEnumName(const Json& json, std::string& name);          // false when it is no text

// An enumeration is written by name where its names are known to EnumName and EnumFromName.
template <class E>
concept NamedEnum = requires(E& e, std::string_view name) {
  { EnumFromName(name, e) } -> std::same_as<bool>;
  EnumName(e);
};

template <class T>
bool ReadValue(const Json& json, T& value);
template <class T>
bool ReadValue(const Json& json, std::vector<T>& value) {
  auto size = ListSize(json);
  if (size == SIZE_MAX) return false;
  value.assign(size, T());
  bool good = true;
  for (std::size_t i = 0; i < size; ++i) good &= ReadValue(ListItem(json, i), value[i]);
  return good;
}
template <class T>
bool ReadValue(const Json& json, T& value) {
  if constexpr (std::is_enum_v<T>) {
    if constexpr (NamedEnum<T>)
      if (std::string name; ReadEnumName(json, name)) return EnumFromName(name, value);
    std::int32_t number = 0;
    if (!ReadValue(json, number)) return false;
    value = T(number);
    return true;
  } else {
    bool good = IsObject(json);
    auto read = [&](const char* name, auto& member) {
      if (auto* found = JsonMember(json, name)) good &= ReadValue(*found, member);
    };
    if (good) value.Fields(read);
    return good;
  }
}
template <class T>
void WriteValue(Json& json, const T& value);
template <class T>
void WriteValue(Json& json, const std::vector<T>& value) {
  for (auto& item : value) WriteValue(AppendItem(json), item);
}
template <class T>
void WriteValue(Json& json, const T& value) {
  if constexpr (NamedEnum<T>) {
    std::string name(EnumName(value));
    name.empty() ? WriteValue(json, std::int32_t(value)) : WriteValue(json, name);
  } else if constexpr (std::is_enum_v<T>) WriteValue(json, std::int32_t(value));
  else {
    auto write = [&](const char* name, auto& member) { WriteValue(MakeMember(json, name), member); };
    const_cast<T&>(value).Fields(write);
  }
}

// Kinds of fields -------------------------------------------------------------------------------

template <class T>
class Setting final : public TemplateField {
 public:
  Setting(Component* owner, const char* name, T value = {}) : TemplateField(owner, name), value(std::move(value)) {}
  operator const T&() const { return value; }
  const T* operator->() const { return &value; }
  Setting& operator=(T other) { value = std::move(other); return *this; }
  template <class U> requires(std::is_class_v<T> && !std::is_same_v<U, Setting>)
  friend bool operator==(const Setting& a, const U& b) { return a.value == b; }

  bool Read(const Json& json, LinkMap&) override { return ReadValue(json, value); }
  void Write(Json& json, LinkMap&) const override { WriteValue(json, value); }
  void CopyFrom(const TemplateField& original, CopyMap&) override {
    value = static_cast<const Setting&>(original).value;
  }
  void MakeDefault(Node&) override {}

  T value;
};

template <class T>
Node& NodeOf(T& target) { if constexpr (std::is_same_v<T, Node>) return target; else return target.node(); }
template <class T>
T* CopiedLink(T* original, CopyMap& map) {
  if (!original) return nullptr;
  Node* node = map.Of(&NodeOf(*original));
  return node == &NodeOf(*original) ? original : node->template Get<T>();
}

namespace detail {
Node* ReadLink(const Json& json, LinkMap& links);                  // none when it leads nowhere
std::vector<Node*> ReadLinks(const Json& json, LinkMap& links, bool& good);
void WriteLink(Json& json, LinkMap& links, const Node* node);    // none is written as "-"
Node& AddChild(Node& parent, const char* name, int number = 0);    // a number is written behind the name
template <class T>
T* Made(Node& parent, const char* name, int number = 0) {
  if constexpr (std::is_same_v<T, Node>) return &AddChild(parent, name, number);
  else if constexpr (std::is_default_constructible_v<T>) return &AddChild(parent, name, number).template Add<T>();
  else return nullptr;
}
}  // namespace detail

// What all links do alike, whatever they lead to: compiled once.
class LinkBase : public TemplateField {
 public:
  using TemplateField::TemplateField;
  Object* Target() const { return target_.get(); }
  explicit operator bool() const { return bool(target_); }

  bool Read(const Json& json, LinkMap& links) final;
  void Write(Json& json, LinkMap& links) const final;
  void CopyFrom(const TemplateField& original, CopyMap& map) final;
  void MakeDefault(Node& parent) final;

 protected:
  ~LinkBase() = default;
  Handle<Object> target_;

 private:
  virtual Object* FindIn(Node& node) const = 0;    // what it can lead to there
  virtual Object* MakeBelow(Node& parent) const = 0;
};

template <class T>
class Link final : public LinkBase {
 public:
  using LinkBase::LinkBase;
  T* operator->() const {
    if (T* target = get()) return target;
    Missing();
  }
  T& operator*() const { return *operator->(); }
  T* get() const { return static_cast<T*>(target_.get()); }
  operator Handle<T>() const { return get(); }
  void Set(T* target) { target_ = target; }

 private:
  Object* FindIn(Node& node) const override { return node.Get<T>(); }
  Object* MakeBelow(Node& parent) const override { return detail::Made<T>(parent, name); }
};

template <class T>
class Links final : public TemplateField {
 public:
  using TemplateField::TemplateField;
  std::size_t size() const { return targets_.size(); }
  bool empty() const { return targets_.empty(); }
  const Handle<T>& operator[](std::size_t i) const { return i < targets_.size() ? targets_[i] : throw Absent(); }
  auto begin() const { return targets_.begin(); }
  auto end() const { return targets_.end(); }
  void Add(T* target) { targets_.push_back(target); }
  void Clear() { targets_.clear(); }

  bool Read(const Json& json, LinkMap& links) override {
    bool good = true;
    targets_.clear();
    for (Node* node : detail::ReadLinks(json, links, good)) {
      targets_.push_back(node ? node->Get<T>() : nullptr);
      good &= !node || targets_.back();
    }
    return good;
  }
  void Write(Json& json, LinkMap& links) const override {
    for (auto& target : targets_) detail::WriteLink(AppendItem(json), links, target ? &NodeOf(*target) : nullptr);
  }
  void CopyFrom(const TemplateField& original, CopyMap& map) override {
    targets_.clear();
    for (auto& target : static_cast<const Links&>(original).targets_) targets_.push_back(CopiedLink(target.get(), map));
  }
  void MakeDefault(Node& parent) override {
    if (targets_.empty())
      for (int i = 1; i <= 3; ++i) targets_.push_back(detail::Made<T>(parent, name, i));
  }

 private:
  std::vector<Handle<T>> targets_;
};

// The component types that templates and scenes can name. Each source file registers its own:
//
//   static const Registered<PopupYesNo> registered("PopupYesNo");
struct ComponentType {
  const char* name;
  Component& (*add)(Node&);
  const std::type_info* type;
  static const ComponentType* Find(std::string_view name);
  static const ComponentType* Of(const Component& component);

 protected:
  void Register() const;  // ends the program when another component has this name or this class
};
template <class T>
struct Registered : ComponentType {
  explicit Registered(const char* typeName) {
    name = typeName;
    add = [](Node& node) -> Component& { return node.Add<T>(); };
    type = &typeid(T);
    Register();
  }
};

}  // namespace engine
