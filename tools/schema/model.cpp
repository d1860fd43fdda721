// The enumerations, the records with their field tables, and the arguments of popups.
#include <algorithm>
#include <functional>
#include <set>

#include "cpp.hpp"

namespace {

using Records = std::vector<const RecordDecl*>;

// Popup arguments and the enums declared beside them go into a header per feature; all other enums
// and records go into the common files. Bases and types are looked up in the indexes that Resolve
// fills.
class Writer : CppWriter {
 public:
  using CppWriter::CppWriter;

  void All() const {
    Enums();
    auto records = InOrder([](auto& record) { return record.kind != RecordDecl::Argument; });
    RecordHeader(records);
    FieldTables(records);
    Arguments(InOrder([](auto& record) { return record.kind == RecordDecl::Argument; }));
  }

 private:
  static std::string EnumType(const EnumDecl& one) {
    auto members = Each(one.members, [](auto& m) { return fmt::format("{} = {}", Safe(m.first), m.second); }, ", ");
    return fmt::format("enum class {} : std::int32_t {{ {} }};\n", one.name, members);
  }
  // The table keeps the name as the schema has it, while EnumType writes the safe one: a member
  // "default" is _default in C++ and still "default" here. The arrays are static, so the returned
  // reference stays valid.
  static std::string NamesOfEnum(const EnumDecl& one) {
    auto names = Each(one.members, [](auto& m) { return fmt::format("{{{}, \"{}\"}}", m.second, m.first); }, ", ");
    return fmt::format(R"(const struct ::EnumNames& NamesOf({0}) {{
  static constexpr ::EnumNames::Member members[] = {{{1}}};
  static constexpr struct ::EnumNames names{{"{0}", members}};
  return names;
}}
)", one.name, names);
  }
  void Enums() const {
    std::string header = "#pragma once\n// Written by the schema compiler.\n#include \"model/record.hpp\"\n";
    std::string source = "// Written by the schema compiler.\n#include \"model/enums.hpp\"\n";
    for (auto* scope : {"Defines", "Define"}) {
      header += fmt::format("\nnamespace {} {{\n", scope);
      source += fmt::format("\nnamespace {} {{\n", scope);
      for (auto& one : schema_.enums) {
        // Enums of popups are left to Arguments, which writes them into the header of their
        // feature.
        if (one.scope != scope || !one.place.PopupsOf().empty()) continue;
        header += EnumType(one) + fmt::format("const EnumNames& NamesOf({});\n", one.name);
        source += NamesOfEnum(one);
      }
      header += fmt::format("ENUM_NAME_FUNCTIONS\n}}  // namespace {}\n", scope);
      source += fmt::format("}}  // namespace {}\n", scope);
    }
    // Generated handlers name Errors without a scope, so the schema needs an enum of that name in
    // Defines.
    Put("model/enums.hpp", header + "\nusing Defines::Errors;\n");
    Put("model/enums.cpp", source);
  }

  template <class F>
  Records InOrder(F&& wanted) const {  // a base stands before what extends it
    Records all;
    std::set<std::string> done;
    // Goes down to the base before adding the record itself, because C++ needs a complete base
    // class. Marking the type as done on entry keeps a base shared by several records from being
    // added twice. It is a std::function so that it can call itself. The lookup with at() relies
    // on Resolver having found every base.
    std::function<void(const RecordDecl&)> add = [&](const RecordDecl& record) {
      if (!wanted(record) || !done.insert(record.type).second) return;
      if (!record.base.empty()) add(*schema_.recordsByType.at(record.base));
      all.push_back(&record);
    };
    for (auto& record : schema_.records) add(record);
    return all;
  }

  std::string Members(const RecordDecl& record) const {
    return Each(record.fields, [this](auto& field) {
      return fmt::format("  {} {}{};\n", Type(field.type), Safe(field.name), Default(field));
    });
  }
  // Gives the text between a member's name and its semicolon, so each branch brings its own " = "
  // or braces.
  std::string Default(const FieldDecl& field) const {
    auto& value = field.value;
    auto* type = field.type.shape == TypeRef::Plain ? EnumOf(field.type.name) : nullptr;
    // Numbers, bools and enums would start with an indeterminate value, so they get "{}", which is
    // zero. The other types are left to their own default constructors.
    if (value.empty()) return type || IsNumber(field.type) ? "{}" : "";
    if (value == "[]" || (value == "{}" && field.type.shape == TypeRef::Map))
      return " = " + Type(field.type) + "::Empty()";
    if (value == "{}") return " = New<::" + field.type.name + ">()";
    // A value in parentheses loses them for braces: "(0, 1, 0)" becomes "{0, 1, 0}".
    if (value[0] == '(') return "{" + value.substr(1, value.size() - 2) + "}";
    // A negative value names no member, but braces can still make an enum with a fixed underlying
    // type from it: "{-1}". Anything else is a member, which Resolver has checked.
    if (type) return value[0] == '-' ? "{" + value + "}" : " = " + type->Full() + "::" + Safe(value);
    // The suffix needs the point: 0.5 becomes 0.5f, while 1 stays as it is because 1f is no C++
    // literal.
    return " = " + value + (field.type.name == "float32" && value.find('.') != value.npos ? "f" : "");
  }
  // Looks at the C++ spelling, so "stars" counts as a number through its std::int32_t.
  bool IsNumber(const TypeRef& type) const {
    auto cpp = Type(type);
    return cpp == "bool" || cpp == "float" || cpp == "double" || cpp.starts_with("std::int") ||
           cpp.starts_with("std::uint");
  }

  // All records are declared before the first is defined, so that a field can refer to a record
  // further down.
  void RecordHeader(const Records& records) const {
    auto body = Each(records, [this](auto* record) {
      // The constructor sets the record's own fields alone, so a record with a base, whose fields
      // it would miss, gets none.
      bool made = record->kind == RecordDecl::Local && record->base.empty();
      return fmt::format(
          "\nstruct {} : {} {{\n{}{}  static const RecordType Layout;\n  const RecordType& Type() const "
          "override;\n}};\n",
          record->type, record->base.empty() ? "Record" : record->base, Members(*record),
          made ? Constructors(*record) : "");
    });
    Put("model/records.hpp",
        fmt::format("#pragma once\n// Written by the schema compiler.\n#include \"model/enums.hpp\"\n\n{}{}\n"
                    "std::span<const RecordType* const> AllRecordTypes();\n",
                    Each(records, [](auto* record) { return "struct " + record->type + ";\n"; }), body));
  }
  // What the client makes for itself can be made from its fields.
  std::string Constructors(const RecordDecl& record) const {
    auto parameters = Each(
        record.fields, [this](auto& field) { return Type(field.type) + " " + Safe(field.name); }, ", ");
    // In "count(count)" the outer name is the member and the inner one the parameter, so both can
    // be called the same.
    auto members = Each(record.fields, [](auto& field) { return fmt::format("{0}({0})", Safe(field.name)); }, ", ");
    // The default constructor has to be written out, since declaring another suppresses it and the
    // factory in the field table calls it.
    return fmt::format("  {0}() = default;\n  explicit {0}({1}) : {2} {{}}\n", record.type, parameters, members);
  }

  void FieldTables(const Records& records) const {
    constexpr std::size_t Files = 8;  // to compile side by side
    // Each part ends where the next begins, so no record is lost or written twice: 20 records are
    // cut at 0, 2, 5, 7, 10 and so on. With fewer than eight records some parts hold none but are
    // still written, which keeps the list of files fixed.
    for (std::size_t part = 0; part < Files; ++part) {
      Records some(records.begin() + part * records.size() / Files,
                   records.begin() + (part + 1) * records.size() / Files);
      Put(fmt::format("model/records{}.cpp", part),
          "// Written by the schema compiler.\n#include <cstddef>\n\n#include \"model/records.hpp\"\n" +
              Each(some, [this](auto* record) { return FieldTable(*record); }));
    }
    Put("model/record_list.cpp", fmt::format(R"(// Written by the schema compiler.
#include "model/records.hpp"

std::span<const RecordType* const> AllRecordTypes() {{
  static constexpr const RecordType* all[] = {{
{}  }};
  return all;
}}
)", Each(records, [](auto* record) { return "      &" + record->type + "::Layout,\n"; })));
  }

  std::vector<const FieldDecl*> FieldsOf(const RecordDecl& record) const {  // those of its base first
    std::vector<const FieldDecl*> all;
    if (!record.base.empty()) all = FieldsOf(*schema_.recordsByType.at(record.base));
    for (auto& field : record.fields) all.push_back(&field);
    return all;
  }
  std::string FieldTable(const RecordDecl& record) const {
    auto& type = record.type;
    auto fields = FieldsOf(record);
    std::string tables, names;
    // Adds one argument to the initializer of Layout and, if there are elements, the array that it
    // names. C++ has no arrays of length zero, so an empty list is passed as {}. The calls below
    // must keep the order in which RecordType takes its arguments.
    auto add = [&](const char* kind, const char* name, const std::string& elements) {
      names += elements.empty() ? ", {}" : fmt::format(", {}_{}", type, name);
      if (!elements.empty())
        tables += fmt::format("static constexpr {} {}_{}[] = {{{}}};\n", kind, type, name, elements);
    };
    // Turns field names into positions that count the base's fields first: with id and name in the
    // base, an own field level is 2. The names are known to exist from Resolver. The positions are
    // stored as std::uint8_t, so one above 255 would not compile.
    auto indexes = [&](const std::vector<Word>& wanted) {
      return Each(
          wanted,
          [&](auto& one) {
            return std::to_string(
                std::find_if(fields.begin(), fields.end(), [&](auto* field) { return field->name == one.text; }) -
                fields.begin());
          },
          ", ");
    };
    // The text is the schema's name and offsetof takes the safe one, so renaming for C++ does not
    // change the name in the table.
    add("Field", "fields", Each(fields, [&](auto* field) {
          return fmt::format("\n    {{\"{}\", offsetof({}, {}), {}}},", field->name, type, Safe(field->name),
                             FieldTypeOf(field->type));
        }));
    names += fmt::format(", [] {{ return Ref<Record>(new {}); }}", type);
    add("std::uint8_t", "key", indexes(record.key));
    add("std::uint8_t", "counts", indexes(record.counts));
    return fmt::format(
        "\nconst RecordType& {0}::Type() const {{ return Layout; }}\n{1}constexpr RecordType "
        "{0}::Layout{{\"{0}\"{2}}};\n",
        type, tables, names);
  }
  // {kind of the value, kind of its elements, type of the records in it}
  std::string FieldTypeOf(const TypeRef& type) const {
    // For a list or map the kind belongs to what it holds; a map's inner[0] is its value.
    auto& element = type.shape == TypeRef::Plain ? type : type.inner[0];
    auto* basic = BasicKind(element.name);
    std::string kind = std::string("FieldKind::") + (basic ? basic : EnumOf(element.name) ? "Enum" : "Record");
    std::string record = kind == "FieldKind::Record" ? ", &::" + element.name + "::Layout" : "";
    switch (type.shape) {
      case TypeRef::List: return "{FieldKind::List, " + kind + record + "}";
      case TypeRef::Map: return "{FieldKind::Map, " + kind + record + "}";
      // The {} fills the place of the element kind, so that the layout comes third: a field of
      // type Item gives {FieldKind::Record, {}, &::Item::Layout}.
      default: return "{" + kind + (record.empty() ? "" : ", {}" + record) + "}";
    }
  }

  // A header for each file of them, so that a change compiles only the screens of its feature.
  void Arguments(const Records& arguments) const {
    std::map<std::string, std::string> includes, bodies;
    // Enums go into the bodies before the records, whose members use them. Their NamesOf is inline
    // because several sources may include the header.
    for (auto& one : schema_.enums)
      if (auto feature = one.place.PopupsOf(); !feature.empty())
        bodies[feature] +=
            fmt::format("\nnamespace {} {{\n{}inline {}}}\n", one.scope, EnumType(one), NamesOfEnum(one));
    for (auto* record : arguments) {
      auto feature = record->place.PopupsOf();
      // A base from another feature needs that feature's header. A record without a base takes its
      // own feature here, so it asks for no include.
      auto base = record->base.empty() ? feature : schema_.recordsByType.at(record->base)->place.PopupsOf();
      auto include = fmt::format("#include \"model/popups/{}.hpp\"\n", base);
      // Several records can extend bases of the same feature; the search keeps its include from
      // being repeated.
      if (base != feature && includes[feature].find(include) == std::string::npos) includes[feature] += include;
      bodies[feature] += fmt::format("\nstruct {} : {} {{\n{}}};\n", record->type,
                                     record->base.empty() ? "PopupArg" : record->base, Members(*record));
    }
    for (auto& [feature, body] : bodies)
      Put("model/popups/" + feature + ".hpp",
          "#pragma once\n// Written by the schema compiler.\n#include <functional>\n#include <memory>\n\n"
          "#include \"model/popup_arg.hpp\"\n#include \"model/records.hpp\"\n" +
              includes[feature] + body);
  }
};

}  // namespace

// Needs a resolved schema, since bases are looked up without a check of their own.
void WriteModel(const Schema& schema, const std::string& folder) { Writer(schema, folder).All(); }
