#pragma once
// What all widgets share: their rectangle, and members that tell when they are set.
//
//   label->text = "3/10";                       a property: reads and is set like a plain member
//   toggle->isOn.Watch(this, [](bool on) {});   a followed value: the current one at once, then changes
#include <array>
#include <string_view>

#include "engine/event.hpp"
#include "engine/fields.hpp"
#include "engine/node.hpp"

namespace engine {

class Widget : public Component {
 public:
  RectTransform& rect() const;  // made on first use

 protected:
  template <class T>
  friend class Property;
  template <class T>
  friend class Followed;
  virtual void OnSet() {}       // one of its properties got another value
  virtual void OnFollowed() {}  // a followed value changed; those who follow it hear of it next
};

template <class T>
class Property final : public TemplateField {
 public:
  Property(Widget* owner, const char* name, T value = {})
      : TemplateField(owner, name), owner_(owner), value_(std::move(value)) {}
  const T& Get() const { return value_; }
  operator const T&() const { return value_; }
  const T* operator->() const { return &value_; }
  Property& operator=(T value) {
    if (!(value == value_)) { value_ = std::move(value); owner_->OnSet(); }
    return *this;
  }
  Property& operator=(const Property& other) { return *this = T(other.value_); }
  friend bool operator==(const Property& a, const T& b) { return a.value_ == b; }
  friend bool operator==(const Property& a, const Property& b) { return a.value_ == b.value_; }

  bool Read(const Json& json, LinkMap&) override { return ReadValue(json, value_); }
  void Write(Json& json, LinkMap&) const override { WriteValue(json, value_); }
  void CopyFrom(const TemplateField& original, CopyMap&) override {
    value_ = static_cast<const Property&>(original).value_;
  }
  void MakeDefault(Node&) override {}

 private:
  Widget* owner_;
  T value_;
};

// A value that a player changes and screens follow. Its widget may correct what is set.
template <class T>
class Followed final : public TemplateField {
 public:
  using Correct = T (*)(Component& widget, T wanted);
  Followed(Widget* owner, const char* name, T value, Correct correct)
      : TemplateField(owner, name), owner_(owner), correct_(correct), value_(std::move(value)) {}
  const T& Get() const { return value_; }
  operator const T&() const { return value_; }
  const T* operator->() const { return &value_; }
  void Set(T value) {
    Handle<Component> owner = owner_;
    value = correct_(*owner_, std::move(value));
    if (!owner || value == value_) return;
    value_ = value;
    owner_->OnFollowed();
    changed_.Fire(value);
  }
  void SetSilently(T value) { value_ = correct_(*owner_, std::move(value)); owner_->OnFollowed(); }
  Followed& operator=(T value) { Set(std::move(value)); return *this; }
  // the current value at once, then changes
  Subscription Watch(Component* owner, std::function<void(const T&)> handler) {
    Guarded("event handler", [&] { handler(T(value_)); });
    return changed_.Subscribe(owner, std::move(handler));
  }
  Event<const T&>& Changed() { return changed_; }
  friend bool operator==(const Followed& a, const T& b) { return a.value_ == b; }
  friend bool operator==(const Followed& a, const Followed& b) { return a.value_ == b.value_; }

  bool Read(const Json& json, LinkMap&) override { return ReadValue(json, value_); }
  void Write(Json& json, LinkMap&) const override { WriteValue(json, value_); }
  void CopyFrom(const TemplateField& original, CopyMap&) override {
    value_ = static_cast<const Followed&>(original).value_;
  }
  void MakeDefault(Node&) override {}

 private:
  Widget* owner_;
  Correct correct_;
  T value_;
  Event<const T&> changed_;
};

// Enumerations of widgets are written by name in templates; `constexpr auto EnumNames(E)` beside each
// lists its names.
template <class E>
  requires requires(E e) { EnumNames(e).size(); }
std::string_view EnumName(E value) {
  auto names = EnumNames(value);
  return std::size_t(value) < names.size() ? names[std::size_t(value)] : std::string_view();
}
template <class E>
  requires requires(E e) { EnumNames(e).size(); }
bool EnumFromName(std::string_view name, E& value) {
  auto names = EnumNames(value);
  for (std::size_t i = 0; i < names.size(); ++i)
    if (names[i] == name) { value = E(i); return true; }
  return false;
}

enum class Align { Left, Center, Right };
enum class AlignY { Top, Middle, Bottom };
constexpr auto EnumNames(Align) { return std::to_array<std::string_view>({"left", "center", "right"}); }
constexpr auto EnumNames(AlignY) { return std::to_array<std::string_view>({"top", "middle", "bottom"}); }

struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;
  bool operator==(const Padding&) const = default;
  template <class V>
  void Fields(V& v) { v("left", left); v("right", right); v("top", top); v("bottom", bottom); }
};

}  // namespace engine
