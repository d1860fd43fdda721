/*
 * Spells schema types and names in C++ and puts generated text into files, for the writers built
 * on it. A type name is looked up first among the basic types, then in the enum index of the
 * schema, and what is left becomes a reference to a record. Resolve fills that index, so it has to
 * run before a writer spells a type.
 */
#include "cpp.hpp"

#include <fstream>
#include <set>
#include <sstream>

namespace {

// An empty kind marks a type that C++ can spell but a record cannot store; "string" and "words"
// share a C++ type and differ in kind alone.
const std::map<std::string, std::pair<const char*, const char*>> Basic{  // C++ type, field kind
    {"bool", {"bool", "Bool"}},           {"int32", {"std::int32_t", "Int32"}},   {"int64", {"std::int64_t", "Int64"}},
    {"uint32", {"std::uint32_t", "UInt32"}}, {"uint64", {"std::uint64_t", "UInt64"}}, {"float32", {"float", "Float32"}},
    {"float64", {"double", "Float64"}},   {"string", {"Text", "Text"}},           {"time", {"DateTime", "Time"}},
    {"words", {"Text", "Words"}},         {"stars", {"std::int32_t", "Stars"}},
    {"guid", {"Guid", "Guid"}},           {"object", {"engine::Handle<engine::Object>", ""}},
    {"asset", {"engine::Ref<engine::Shared>", ""}},
    {"color", {"engine::Color", ""}},     {"vector3", {"engine::Vec3", ""}}};

const std::set<std::string> Keywords{
    "default", "new",    "delete", "class",    "struct",  "union",     "true",   "false",   "and",
    "or",      "not",    "auto",   "break",    "case",    "catch",     "char",   "const",   "continue",
    "do",      "else",   "enum",   "explicit", "export",  "float",     "for",    "friend",  "goto",
    "if",      "int",    "long",   "operator", "private", "protected", "public", "return",  "short",
    "signed",  "static", "switch", "template", "this",    "throw",     "try",    "typedef", "virtual",
    "void",    "while",  "double", "bool",     "inline",  "register",  "xor"};

}  // namespace

std::string CppWriter::Safe(const std::string& name) {
  return Keywords.count(name) || (name[0] >= '0' && name[0] <= '9') ? "_" + name : name;
}

// Callers must tell nullptr, which is no basic type, from "", which is a basic type without a
// field kind.
const char* CppWriter::BasicKind(const std::string& name) {
  auto basic = Basic.find(name);
  return basic == Basic.end() ? nullptr : basic->second.second;
}

// Rewriting equal content would give the file a new time and make the build compile everything
// that includes it.
void CppWriter::Put(const std::string& name, const std::string& content) const {
  std::filesystem::create_directories((folder_ / name).parent_path());
  std::ifstream old(folder_ / name);
  std::stringstream was;
  was << old.rdbuf();
  if (!old || was.str() != content) std::ofstream(folder_ / name) << content;
}

const EnumDecl* CppWriter::EnumOf(const std::string& name) const {
  auto found = schema_.enumsByName.find(name);
  return found == schema_.enumsByName.end() ? nullptr : found->second;
}

// Works from the inside out: "[int32]" gives List<std::int32_t>. A map passes on its value type
// alone, as its keys are texts.
std::string CppWriter::Type(const TypeRef& type) const {
  std::string inner;
  for (auto& one : type.inner) inner += (inner.empty() ? "" : ", ") + Type(one);
  switch (type.shape) {
    case TypeRef::List: return "List<" + inner + ">";
    case TypeRef::Map: return "Map<" + inner + ">";
    case TypeRef::Pair: return "std::pair<" + inner + ">";
    case TypeRef::Action: return "std::function<void(" + inner + ")>";
    case TypeRef::Stream: return "std::shared_ptr<engine::Event<" + inner + ">>";
    case TypeRef::Plain: break;
  }
  if (auto basic = Basic.find(type.name); basic != Basic.end()) return basic->second.first;
  if (auto* one = EnumOf(type.name)) return one->Full();
  return "Ref<::" + type.name + ">";
}
