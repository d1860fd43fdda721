#include <algorithm>
#include <functional>
#include <set>
#include <sstream>

#include "cpp.hpp"

namespace {

class Writer : CppWriter {
 public:
  using CppWriter::CppWriter;

  void All() {
    Enums();
    Records();
    Arguments();
    Tables();
  }

 private:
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
    header << "using Defines::Errors;\n";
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

  // {kind of the value, kind of its elements, type of the records in it}
  std::string FieldTypeOf(const TypeRef& type) const {
    auto& element = type.shape == TypeRef::Plain ? type : type.inner[0];
    auto* basic = BasicKind(element.name);
    std::string kind = std::string("FieldKind::") + (basic ? basic : EnumOf(element.name) ? "Enum" : "Record");
    std::string record = kind == "FieldKind::Record" ? ", &::" + element.name + "::Layout" : "";
    switch (type.shape) {
      case TypeRef::List: return "{FieldKind::List, " + kind + record + "}";
      case TypeRef::Map: return "{FieldKind::Map, " + kind + record + "}";
      default: return "{" + kind + (record.empty() ? "" : ", {}" + record) + "}";
    }
  }

  void Records() {
    auto records = WithBases(false);
    std::ostringstream header;
    header << "#pragma once\n// Written by the schema compiler.\n#include \"model/enums.hpp\"\n\n";
    for (auto* record : records) header << "struct " << record->type << ";\n";
    for (auto* record : records) {
      header << "\nstruct " << record->type << " : " << (record->base.empty() ? "Record" : record->base) << " {\n";
      for (auto& field : record->fields) header << "  " << Type(field.type) << " " << Safe(field.name) << Default(field) << ";\n";
      if (record->kind == RecordDecl::Local && record->base.empty()) Constructors(header, *record);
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

  // What the client makes for itself can be made from its fields.
  void Constructors(std::ostream& header, const RecordDecl& record) const {
    std::string parameters, members;
    for (auto& field : record.fields) {
      auto name = Safe(field.name), comma = std::string(members.empty() ? "" : ", ");
      parameters += comma + Type(field.type) + " " + name;
      members += comma + name + "(" + name + ")";
    }
    header << "  " << record.type << "() = default;\n  explicit " << record.type << "(" << parameters << ") : " << members << " {}\n";
  }

  void TypeTable(std::ostream& source, const RecordDecl& record) const {
    auto fields = AllFields(record);
    auto& t = record.type;
    source << "\nconst RecordType& " << t << "::Type() const { return Layout; }\n";
    if (!fields.empty()) {
      source << "static constexpr Field " << t << "_fields[] = {\n";
      for (auto& [owner, field] : fields)
        source << "    {\"" << field->name << "\", offsetof(" << t << ", " << Safe(field->name) << "), " << FieldTypeOf(field->type) << "},\n";
      source << "};\n";
    }
    auto indexes = [&](const char* name, const std::vector<Word>& wanted) {
      if (wanted.empty()) return;
      source << "static constexpr std::uint8_t " << t << "_" << name << "[] = {";
      for (auto& one : wanted)
        source << std::find_if(fields.begin(), fields.end(), [&](auto& f) { return f.second->name == one.text; }) - fields.begin() << ", ";
      source << "};\n";
    };
    indexes("key", record.key);
    indexes("counts", record.counts);
    auto list = [&](const char* name, bool there) { return there ? t + "_" + name : "{}"; };
    source << "constexpr RecordType " << t << "::Layout{\"" << t << "\", " << list("fields", !fields.empty())
           << ", [] { return Ref<Record>(new " << t << "); }, " << list("key", !record.key.empty()) << ", " << list("counts", !record.counts.empty()) << "};\n";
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
             << "{\"" << record.name << "\", \"" << record.bundle << "\", \"" << record.file << "\"";
      if (json || !record.by.empty()) header << ", TableFile::" << (json ? "JsonOnly" : "MessagePackOrJson");
      if (!record.by.empty()) header << ", \"" << record.by << "\"";
      header << "};\n";
    }
    for (auto& name : schema_.loadOrder) source << "      &Tables()." << name.text << ",\n";
    header << "};\nTableSet& Tables();\nstd::span<TableBase* const> TablesInLoadOrder();\n";
    source << "  };\n  return all;\n}\n";
    Put("tables/tables.hpp", header.str());
    Put("tables/tables.cpp", source.str());
  }
};

}  // namespace

void WriteModel(const Schema& schema, const std::string& folder) {
  Writer(schema, folder).All();
}
