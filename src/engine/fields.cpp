/*
 * Turns JSON into the values and links of component fields and back, and keeps the tables that
 * find a component type by name or class. ReadValue answers false for a wrong kind of value, so
 * that the caller decides what to do; only ReadJson throws for bad text. Links are stored as
 * paths: a LinkMap turns the path into a node, and the field then looks for its target in that
 * node. The small list and member helpers serve the header's templates, which see JSON only as a
 * declared type.
 */
#include "engine/fields.hpp"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <nlohmann/json.hpp>
#include <typeindex>
#include <unordered_map>

namespace engine {

// Whoever copies or walks it calls himself for each level.
static bool IsTooDeep(const Json& json) {
  constexpr int Deepest = 500;
  // A list of open places instead of recursion, so that the check itself can't exhaust the stack.
  // The root counts as level 1: 500 lists inside each other pass, 501 don't.
  std::vector<std::pair<const Json*, int>> open{{&json, 1}};
  while (!open.empty()) {
    auto [at, depth] = open.back();
    open.pop_back();
    if (depth > Deepest) return true;
    for (auto& one : *at) if (one.is_structured()) open.emplace_back(&one, depth + 1);
  }
  return false;
}
Json ReadJson(std::string_view text) {
  // The two flags make it throw on errors and skip comments.
  auto json = Json::parse(text, nullptr, true, true);
  if (IsTooDeep(json)) throw std::length_error("it is nested too deep");
  return json;
}

TemplateField::TemplateField(Component* owner, const char* name, Presence presence)
    : name(name), presence(presence), next(owner->fields_) {
  // Each field goes to the front, so the list runs from the last declared field to the first.
  owner->fields_ = this;
}
void TemplateField::Missing() const { throw Absent(std::string(name)); }

// Values ----------------------------------------------------------------------------------------

namespace {
template <class T>
bool Number(const Json& json, T& value) {
  if (!json.is_number()) return false;
  value = json.get<T>();
  return true;
}
// Takes a list of at least so many numbers and at most N. Places that the list lacks keep their
// value: [1, 2] for a Vec3 leaves z alone, three numbers for a Color leave its alpha. When an
// entry is no number, those before it are already written.
template <std::size_t N>
bool Numbers(const Json& json, float* const (&values)[N], std::size_t least = N) {
  if (!json.is_array() || json.size() < least || json.size() > N) return false;
  for (std::size_t i = 0; i < json.size(); ++i)
    if (!Number(json[i], *values[i])) return false;
  return true;
}
}  // namespace

bool ReadValue(const Json& json, bool& value) {
  if (!json.is_boolean()) return false;
  value = json.get<bool>();
  return true;
}
// Whole numbers only: 3 is taken, 3.0 is not. The float and double readers take both.
bool ReadValue(const Json& json, std::int32_t& value) { return json.is_number_integer() && Number(json, value); }
bool ReadValue(const Json& json, std::int64_t& value) { return json.is_number_integer() && Number(json, value); }
bool ReadValue(const Json& json, float& value) { return Number(json, value); }
bool ReadValue(const Json& json, double& value) { return Number(json, value); }
bool ReadValue(const Json& json, std::string& value) {
  if (!json.is_string()) return false;
  value = json.get<std::string>();
  return true;
}
bool ReadValue(const Json& json, Text& value) {
  std::string text;
  if (!ReadValue(json, text)) return false;
  value = text;
  return true;
}
bool ReadValue(const Json& json, Vec2& v) { return Numbers(json, {&v.x, &v.y}); }
bool ReadValue(const Json& json, Vec3& v) { return Numbers(json, {&v.x, &v.y, &v.z}, 2); }
bool ReadValue(const Json& json, Color& v) { return Numbers(json, {&v.r, &v.g, &v.b, &v.a}, 3); }
bool ReadValue(const Json& json, Rect& v) { return Numbers(json, {&v.x, &v.y, &v.width, &v.height}); }

namespace {
// The shortest number that reads back the same: 0.8, not 0.800000011920929.
double Short(float value) {
  char text[32];
  auto* end = std::to_chars(text, std::end(text), value).ptr;
  double result = value;
  std::from_chars(text, end, result);
  return result;
}
}  // namespace
void WriteValue(Json& json, bool value) { json = value; }
void WriteValue(Json& json, std::int32_t value) { json = value; }
void WriteValue(Json& json, std::int64_t value) { json = value; }
void WriteValue(Json& json, float value) { json = Short(value); }
void WriteValue(Json& json, double value) { json = value; }
void WriteValue(Json& json, const std::string& value) { json = value; }
void WriteValue(Json& json, const Text& value) { json = value.str(); }
void WriteValue(Json& json, const Vec2& v) { json = {Short(v.x), Short(v.y)}; }
void WriteValue(Json& json, const Vec3& v) { json = {Short(v.x), Short(v.y), Short(v.z)}; }
void WriteValue(Json& json, const Color& v) { json = {Short(v.r), Short(v.g), Short(v.b), Short(v.a)}; }
void WriteValue(Json& json, const Rect& v) { json = {Short(v.x), Short(v.y), Short(v.width), Short(v.height)}; }

// SIZE_MAX tells "no list" from an empty one, which gives 0.
std::size_t ListSize(const Json& json) { return json.is_array() ? json.size() : SIZE_MAX; }
// Doesn't check the index; it has to be below ListSize.
const Json& ListItem(const Json& json, std::size_t i) { return json[i]; }
// A null value becomes a list with the first item. The reference holds only until the next item is
// added, as the list may move.
Json& AppendItem(Json& json) {
  json.push_back(nullptr);
  return json.back();
}
const Json* JsonMember(const Json& json, const char* name) {
  if (!json.is_object()) return nullptr;
  auto found = json.find(name);
  return found == json.end() ? nullptr : &*found;
}
// Adds the member as null when it is absent, and makes an object of a null value.
Json& MakeMember(Json& json, const char* name) { return json[name]; }
bool IsObject(const Json& json) { return json.is_object(); }
Node* detail::ReadLink(const Json& json, LinkMap& links) {
  std::string path;
  return ReadValue(json, path) ? links.Resolve(path) : nullptr;
}
std::vector<Node*> detail::ReadLinks(const Json& json, LinkMap& links, bool& good) {
  std::vector<std::string> paths;
  good = ReadValue(json, paths);
  std::vector<Node*> nodes;
  for (auto& path : paths) {
    // A path that leads nowhere also leaves a null entry, so that the later ones keep their index;
    // only then is the result marked as not good.
    nodes.push_back(path == "-" ? nullptr : links.Resolve(path));  // "-" keeps a place free
    good &= path == "-" || nodes.back();
  }
  return nodes;
}
void detail::WriteLink(Json& json, LinkMap& links, const Node* node) {
  WriteValue(json, node ? links.PathOf(*node) : "-");
}
bool ReadEnumName(const Json& json, std::string& name) { return ReadValue(json, name); }

// Links -----------------------------------------------------------------------------------------

namespace {
// Links lead to nodes or components and nothing else; the cast relies on that. A component stands
// for the node it sits on.
Node* PlaceOf(Object* target) {
  if (auto* node = dynamic_cast<Node*>(target)) return node;
  return target ? &static_cast<Component*>(target)->node() : nullptr;
}
}  // namespace

// Number 0 means none: "stars" stays "stars", with 2 it becomes "stars2".
Node& detail::AddChild(Node& parent, const char* name, int number) {
  return parent.AddChild(number ? name + std::to_string(number) : name);
}

// The old target is replaced even when this fails, and the link is empty then.
bool LinkBase::Read(const Json& json, LinkMap& links) {
  Node* node = detail::ReadLink(json, links);
  target_ = node ? FindIn(*node) : nullptr;
  return bool(target_);
}
void LinkBase::Write(Json& json, LinkMap& links) const {
  if (auto* node = PlaceOf(Target())) detail::WriteLink(json, links, node);
}
// Starts with the original's target and changes it only when its node was copied along: a link to
// a button inside the tree leads to the copy's button, one to something outside still leads there.
// The original has to be a field of the same kind.
void LinkBase::CopyFrom(const TemplateField& original, CopyMap& map) {
  target_ = static_cast<const LinkBase&>(original).target_;
  Node* place = PlaceOf(Target());
  if (Node* copy = map.Of(place); copy != place) target_ = FindIn(*copy);
}
void LinkBase::MakeDefault(Node& parent) {
  // A target that was already set stays, and nothing is created for it.
  if (!target_) target_ = MakeBelow(parent);
}

// Component types -------------------------------------------------------------------------------

namespace {
// Made at the first use, because the types register from static objects in other source files,
// whose order isn't fixed. The keys only point to the names, so these have to last as long as the
// program.
std::unordered_map<std::string_view, const ComponentType*>& ByName() {
  static auto& all = *new std::unordered_map<std::string_view, const ComponentType*>;
  return all;
}
std::unordered_map<std::type_index, const ComponentType*>& ByClass() {
  static auto& all = *new std::unordered_map<std::type_index, const ComponentType*>;
  return all;
}
[[noreturn]] void Refuse(const ComponentType& type, const char* why) {
  std::fprintf(stderr, "the component %s %s\n", type.name, why);
  std::abort();
}
}  // namespace
// Adding fails when the key is taken, and each table guards against one kind of clash: two types
// with one name, or one class under two names.
void ComponentType::Register() const {
  if (!ByName().emplace(name, this).second) Refuse(*this, "is registered twice");
  if (!ByClass().emplace(*type, this).second)
    Refuse(*this, "has the same class as another one: their own classes belong in unnamed namespaces");
}
const ComponentType* ComponentType::Find(std::string_view name) {
  auto found = ByName().find(name);
  return found == ByName().end() ? nullptr : found->second;
}
// In no particular order, as the table is hashed.
std::vector<std::string> ComponentNames() {
  std::vector<std::string> names;
  for (auto& [name, type] : ByName()) names.emplace_back(name);
  return names;
}
// Goes by the object's actual class, not by the reference's. A class derived from a registered one
// isn't found unless it is registered itself.
const ComponentType* ComponentType::Of(const Component& component) {
  auto found = ByClass().find(typeid(component));
  return found == ByClass().end() ? nullptr : found->second;
}

}  // namespace engine
