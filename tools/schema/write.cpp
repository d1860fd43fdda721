#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <set>
#include <sstream>

#include "schema.hpp"

namespace {

const std::map<std::string, std::pair<const char*, const char*>> Basic{  // C++ type, field kind
    {"bool", {"bool", "Bool"}},           {"int32", {"std::int32_t", "Int32"}},   {"int64", {"std::int64_t", "Int64"}},
    {"uint32", {"std::uint32_t", "UInt32"}}, {"uint64", {"std::uint64_t", "UInt64"}}, {"float32", {"float", "Float32"}},
    {"float64", {"double", "Float64"}},   {"string", {"Text", "Text"}},           {"time", {"DateTime", "Time"}},
    {"guid", {"Guid", "Guid"}},           {"object", {"engine::Handle<engine::Object>", ""}},
    {"color", {"engine::Color", ""}},     {"vector3", {"engine::Vec3", ""}}};

const std::set<std::string> Keywords{"default", "new", "delete", "class", "struct", "union", "true", "false", "and", "or", "not",
                                     "auto", "break", "case", "catch", "char", "const", "continue", "do", "else", "enum", "explicit",
                                     "export", "float", "for", "friend", "goto", "if", "int", "long", "operator", "private", "protected",
                                     "public", "return", "short", "signed", "static", "switch", "template", "this", "throw", "try",
                                     "typedef", "virtual", "void", "while", "double", "bool", "inline", "register", "xor"};
std::string Safe(const std::string& name) { return Keywords.count(name) || (name[0] >= '0' && name[0] <= '9') ? "_" + name : name; }

class Writer {
 public:
  Writer(const Schema& schema, std::filesystem::path folder) : schema_(schema), folder_(std::move(folder)) {}

  void All() {
    std::filesystem::create_directories(folder_);
    Enums();
    Records();
    Arguments();
    Tables();
  }

 private:
  // Only what changed is written, so that only it is compiled again.
  void Put(const std::string& name, const std::string& content) {
    std::ifstream old(folder_ / name);
    std::stringstream was;
    was << old.rdbuf();
    if (!old || was.str() != content) std::ofstream(folder_ / name) << content;
  }

  const EnumDecl* EnumOf(const std::string& name) const {
    auto found = schema_.enumsByName.find(name);
    return found == schema_.enumsByName.end() ? nullptr : found->second;
  }

  std::string Type(const TypeRef& type) const {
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

  std::string Default(const FieldDecl& field) const {
    auto type = Type(field.type);
    auto& value = field.value;
    if (value.empty()) return field.type.shape == TypeRef::Plain && (EnumOf(field.type.name) || Numeric(field.type.name)) ? "{}" : "";
    if (value == "[]" || (value == "{}" && field.type.shape == TypeRef::Map)) return " = " + type + "::Empty()";
    if (value == "{}") return " = New<::" + field.type.name + ">()";
    if (value[0] == '(') return "{" + value.substr(1, value.size() - 2) + "}";
    if (auto* one = EnumOf(field.type.name); one && value[0] == '-') return "{" + value + "}";
    if (auto* one = EnumOf(field.type.name)) return " = " + one->Full() + "::" + Safe(value);
    return " = " + value + (field.type.name == "float32" && value.find('.') != value.npos ? "f" : "");
  }
  static bool Numeric(const std::string& name) {
    return name == "bool" || name.find("int") == 0 || name.find("uint") == 0 || name.find("float") == 0;
  }

  void Enums() {
    std::ostringstream header, source;
    header << "#pragma once\n// Written by the schema compiler.\n#include \"model/record.hpp\"\n\n";
    source << "// Written by the schema compiler.\n#include \"model/enums.hpp\"\n\n";
    for (auto* scope : {"Defines", "Define"}) {
      header << "namespace " << scope << " {\n";
      source << "namespace " << scope << " {\n";
      for (auto& one : schema_.enums) {
        if (one.scope != scope) continue;
        header << "enum class " << one.name << " : std::int32_t {\n ";
        for (auto& [name, value] : one.members) header << " " << Safe(name) << " = " << value << ",";
        header << "\n};\nconst EnumNames& NamesOf(" << one.name << ");\n";
        source << "const EnumNames& NamesOf(" << one.name << ") {\n  static constexpr EnumNames::Member members[] = {";
        for (auto& [name, value] : one.members) source << "{" << value << ", \"" << name << "\"},";
        source << "};\n  static constexpr EnumNames names{\"" << one.name << "\", members};\n  return names;\n}\n";
      }
      header << "ENUM_NAME_FUNCTIONS\n}  // namespace " << scope << "\n\n";
      source << "}  // namespace " << scope << "\n\n";
    }
    header << "using Defines::Errors;\n\n// The replies and pushes of the game server, by the number under which their handlers are kept.\nenum class EPGameServer : std::int32_t {\n";
    std::map<int, std::string> messages;
    for (auto& record : schema_.records)
      if (record.order >= 0 && !messages.emplace(record.order, record.type.substr(1)).second)
        Fail(record.place, "the number " + std::to_string(record.order) + " is taken by " + messages[record.order]);
    for (auto& [order, name] : messages) header << "  " << name << " = " << order << ",\n";
    header << "};\n";
    Put("model/enums.hpp", header.str());
    Put("model/enums.cpp", source.str());
  }

  std::vector<const RecordDecl*> WithBases(bool arguments) const {  // a base stands before what derives from it
    std::vector<const RecordDecl*> all;
    std::set<std::string> done;
    std::function<void(const RecordDecl&)> add = [&](const RecordDecl& record) {
      if ((record.kind == RecordDecl::Argument) != arguments || !done.insert(record.type).second) return;
      if (!record.base.empty()) add(*schema_.recordsByType.at(record.base));
      all.push_back(&record);
    };
    for (auto& record : schema_.records) add(record);
    return all;
  }

  std::vector<std::pair<const RecordDecl*, const FieldDecl*>> AllFields(const RecordDecl& record) const {
    std::vector<std::pair<const RecordDecl*, const FieldDecl*>> all;
    if (!record.base.empty()) all = AllFields(*schema_.recordsByType.at(record.base));
    for (auto& field : record.fields) all.emplace_back(&record, &field);
    return all;
  }

  std::string FieldTypeOf(const TypeRef& type, const Place& place) const {
    auto element = type.shape == TypeRef::Plain ? type : type.inner[0];
    auto basic = Basic.find(element.name);
    std::string kind = basic != Basic.end() ? basic->second.second : EnumOf(element.name) ? "Enum" : "Record";
    if (kind.empty() || type.shape > TypeRef::Map || element.shape != TypeRef::Plain) Fail(place, "a record can't hold this type");
    std::string out = type.shape == TypeRef::Plain ? "{FieldKind::" + kind
                                                   : std::string("{FieldKind::") + (type.shape == TypeRef::List ? "List" : "Map") + ", FieldKind::" + kind;
    if (kind == "Record") out += std::string(type.shape == TypeRef::Plain ? ", {}" : "") + ", [] { return &::" + element.name + "::Layout; }";
    if (kind == "Enum") out += std::string(type.shape == TypeRef::Plain ? ", {}" : "") + ", {}, [] { return &NamesOf(" + EnumOf(element.name)->Full() + "()); }";
    return out + "}";
  }

  void Records() {
    auto records = WithBases(false);
    std::ostringstream header;
    header << "#pragma once\n// Written by the schema compiler.\n#include \"model/enums.hpp\"\n\n";
    for (auto* record : records) header << "struct " << record->type << ";\n";
    for (auto* record : records) {
      header << "\nstruct " << record->type << " : " << (record->base.empty() ? "Record" : record->base) << " {\n";
      for (auto& field : record->fields) header << "  " << Type(field.type) << " " << Safe(field.name) << Default(field) << ";\n";
      header << "  static const RecordType Layout;\n  const RecordType& Type() const override;\n};\n";
    }
    header << "\nstd::span<const RecordType* const> AllRecordTypes();\n";
    Put("model/records.hpp", header.str());

    constexpr std::size_t Files = 8;
    for (std::size_t part = 0; part < Files; ++part) {
      std::ostringstream source;
      source << "// Written by the schema compiler.\n#include <cstddef>\n\n#include \"model/records.hpp\"\n";
      for (std::size_t i = part * records.size() / Files; i < (part + 1) * records.size() / Files; ++i) TypeTable(source, *records[i]);
      Put("model/records" + std::to_string(part) + ".cpp", source.str());
    }
    std::ostringstream list;
    list << "// Written by the schema compiler.\n#include \"model/records.hpp\"\n\nstd::span<const RecordType* const> AllRecordTypes() {\n"
            "  static constexpr const RecordType* all[] = {\n";
    for (auto* record : records) list << "      &" << record->type << "::Layout,\n";
    list << "  };\n  return all;\n}\n";
    Put("model/record_list.cpp", list.str());
  }

  void TypeTable(std::ostream& source, const RecordDecl& record) const {
    auto fields = AllFields(record);
    auto& t = record.type;
    source << "\nconst RecordType& " << t << "::Type() const { return Layout; }\n";
    if (!fields.empty()) {
      source << "static constexpr Field " << t << "_fields[] = {\n";
      for (auto& [owner, field] : fields)
        source << "    {\"" << field->name << "\", offsetof(" << t << ", " << Safe(field->name) << "), " << FieldTypeOf(field->type, field->place) << "},\n";
      source << "};\n";
    }
    auto indexes = [&](const char* name, const std::vector<std::string>& wanted) {
      if (wanted.empty()) return;
      source << "static constexpr std::uint8_t " << t << "_" << name << "[] = {";
      for (auto& one : wanted)
        source << std::find_if(fields.begin(), fields.end(), [&](auto& f) { return f.second->name == one; }) - fields.begin() << ", ";
      source << "};\n";
    };
    indexes("key", record.key);
    indexes("delta", record.delta);
    auto list = [&](const char* name, bool there) { return there ? t + "_" + name : "{}"; };
    source << "constexpr RecordType " << t << "::Layout{\"" << t << "\", " << list("fields", !fields.empty())
           << ", [] { return Ref<Record>(new " << t << "); }, " << list("key", !record.key.empty()) << ", " << list("delta", !record.delta.empty()) << "};\n";
  }

  void Arguments() {
    auto records = WithBases(true);
    std::ostringstream header;
    header << "#pragma once\n// Written by the schema compiler.\n#include <functional>\n#include <memory>\n\n#include \"model/popup_arg.hpp\"\n#include \"model/records.hpp\"\n";
    for (auto* record : records) {
      header << "\nstruct " << record->type << " : " << (record->base.empty() ? "PopupArg" : record->base) << " {\n";
      for (auto& field : record->fields) header << "  " << Type(field.type) << " " << Safe(field.name) << Default(field) << ";\n";
      header << "};\n";
    }
    Put("model/popup_args.hpp", header.str());
  }

  void Tables() {
    std::ostringstream header, source;
    header << "#pragma once\n// Written by the schema compiler.\n#include \"model/records.hpp\"\n#include \"tables/table.hpp\"\n\n"
              "// Every table of static game data, by its name: Tables().ItemInfo.\nstruct TableSet {\n";
    source << "// Written by the schema compiler.\n#include \"tables/tables.hpp\"\n\nTableSet& Tables() {\n  static auto& tables = *new TableSet;\n  return tables;\n}\n\n"
              "std::span<TableBase* const> TablesInLoadOrder() {\n  static TableBase* const all[] = {\n";
    for (auto& record : schema_.records) {
      bool json = record.kind == RecordDecl::JsonTable;
      if (!json && record.kind != RecordDecl::Table) continue;
      header << (record.by.empty() ? "  Table<::" + record.type : "  KeyedTable<&::" + record.type + "::" + Safe(record.by)) << "> " << record.name
             << "{\"" << record.name << "\", \"" << record.bundle << "\", \"" << record.file << "\"" << (json ? ", TableFile::JsonOnly" : "") << "};\n";
    }
    for (auto& name : schema_.loadOrder) source << "      &Tables()." << name << ",\n";
    header << "};\nTableSet& Tables();\nstd::span<TableBase* const> TablesInLoadOrder();\n";
    source << "  };\n  return all;\n}\n";
    std::filesystem::create_directories(folder_ / "tables");
    Put("tables/tables.hpp", header.str());
    Put("tables/tables.cpp", source.str());
  }

  const Schema& schema_;
  std::filesystem::path folder_;
};

}  // namespace

void WriteModel(const Schema& schema, const std::string& folder) {
  std::filesystem::create_directories(folder + "/model");
  Writer(schema, folder).All();
}
