/*
 * Reads the .model files below a folder into one Schema, line by line. A line at the margin opens
 * a declaration, and the indented lines after it add to the one opened last, so the reader carries
 * that state and the current place along. Types of fields are parsed by a small recursive reader
 * of their own. Names of other declarations are kept as text with their place, for Resolve to look
 * up later. The first mistake ends the program.
 */
#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "schema.hpp"

// Does not return, and callers count on that: they go on without a branch for the failed case.
void Fail(const Place& place, const std::string& what) {
  std::fprintf(stderr, "%s:%d: error: %s\n", place.file.c_str(), place.line, what.c_str());
  std::exit(1);
}

// Only the direct parent folder counts: "popups/shop.model" gives "shop", while
// "popups/shop/a.model" gives "".
std::string Place::PopupsOf() const {
  std::filesystem::path path(file);
  return path.parent_path().filename() == "popups" ? path.stem().string() : "";
}

namespace {

// The casts are needed because isspace is undefined for a negative char, as bytes beyond ASCII can
// be. A carriage return at the end goes too.
std::string Trimmed(std::string s) {
  while (!s.empty() && std::isspace(static_cast<unsigned char>(s.back()))) s.pop_back();
  std::size_t start = 0;
  while (start < s.size() && std::isspace(static_cast<unsigned char>(s[start]))) ++start;
  return s.substr(start);
}

// type := name | [type] | {string type} | (type, type) | action | action(types) | stream | stream(types)
class TypeReader {
 public:
  // Keeps a reference to the place, so it must not outlive it; the text is copied.
  TypeReader(const std::string& text, const Place& place) : text_(text), place_(place) {}
  TypeRef Read() {
    auto type = One();
    Space();
    if (at_ < text_.size()) Fail(place_, "what follows the type \"" + text_.substr(0, at_) + "\"?");
    return type;
  }

 private:
  void Space() { while (at_ < text_.size() && text_[at_] == ' ') ++at_; }
  // Moves on only if the character matches. The final ++at_ is at least 1 and so counts as true.
  bool Take(char c) { Space(); return at_ < text_.size() && text_[at_] == c && ++at_; }
  void Need(char c) { if (!Take(c)) Fail(place_, std::string("expected '") + c + "' in the type " + text_); }
  // Expects the '(' to be taken already and reads through the matching ')'. At least one type must
  // stand between them.
  std::vector<TypeRef> Several() {
    std::vector<TypeRef> all;
    do all.push_back(One()); while (Take(','));
    Need(')');
    return all;
  }
  TypeRef One() {
    if (Take('[')) { auto inner = One(); Need(']'); return {TypeRef::List, "", {inner}}; }
    if (Take('{')) {
      // Key and value need just a space between them, as in "{string Item}", because a name ends
      // at the first character that cannot belong to it. The key is checked and then dropped, so
      // inner[0] of a map is its value.
      auto key = One();
      auto inner = One();
      Need('}');
      if (key.name != "string") Fail(place_, "a map's keys are texts");
      return {TypeRef::Map, "", {inner}};
    }
    if (Take('(')) return {TypeRef::Pair, "", Several()};
    Space();
    auto start = at_;
    // The dot belongs to a name so that a scoped enum such as Define.Color is read as one.
    while (at_ < text_.size() &&
           (std::isalnum(static_cast<unsigned char>(text_[at_])) || text_[at_] == '_' || text_[at_] == '.'))
      ++at_;
    auto name = text_.substr(start, at_ - start);
    if (name.empty()) Fail(place_, "a type is missing in " + text_);
    // Without parentheses the list of types is empty: "action" becomes a function without
    // parameters.
    if (name == "action" || name == "stream")
      return {name == "action" ? TypeRef::Action : TypeRef::Stream, "", Take('(') ? Several() : std::vector<TypeRef>()};
    return {TypeRef::Plain, name, {}};
  }

  std::string text_;
  const Place& place_;
  std::size_t at_ = 0;
};

class Reader {
 public:
  explicit Reader(Schema& schema) : schema_(schema) {}

  void File(const std::filesystem::path& path) {
    std::ifstream file(path);
    place_ = {path.string(), 0};
    // Otherwise an indented line at the top of this file would add to the last declaration of the
    // file before.
    open_ = {};
    for (std::string line; std::getline(file, line);) {
      ++place_.line;
      // Cuts a comment wherever the '#' stands, so no value can contain one.
      if (auto hash = line.find('#'); hash != line.npos) line.resize(hash);
      // Has to be asked before the line is trimmed. Only a space counts as indentation; a line
      // that starts with a tab is taken for a declaration.
      bool indented = !line.empty() && line[0] == ' ';
      line = Trimmed(line);
      if (!line.empty()) indented ? Inside(line) : Declaration(line);
    }
  }

 private:
  // Says which list the indented lines belong to. Their handlers use back() of that list, which
  // exists because the state is set once the declaration has been added.
  enum class Open { Nothing, Enum, Record, Load, Hub } open_ = Open::Nothing;

  void Declaration(const std::string& line) {
    std::istringstream words(line);
    std::string keyword, name, next;
    words >> keyword >> name;
    // Stands before the check for a name, as "load" has none.
    if (keyword == "load") { open_ = Open::Load; return; }
    if (name.empty()) Fail(place_, "a name is missing after " + keyword);
    if (keyword == "enum") {
      // "Define.Color" is split into scope and name; a name without a dot belongs to Defines.
      auto dot = name.find('.');
      schema_.enums.push_back({dot == name.npos ? "Defines" : name.substr(0, dot),
                               dot == name.npos ? name : name.substr(dot + 1),
                               {},
                               place_});
      open_ = Open::Enum;
      nextValue_ = 0;
      return;
    }
    if (keyword == "hub") {
      schema_.hubs.push_back({.name = name});
      open_ = Open::Hub;
      return;
    }
    static const std::map<std::string, std::tuple<RecordDecl::Kind, const char*, const char*>> kinds{
        {"record", {RecordDecl::Plain, "", ""}},     {"local", {RecordDecl::Local, "", ""}},
        {"packet", {RecordDecl::Packet, "", ""}},    {"request", {RecordDecl::Request, "P", "Req"}},
        {"reply", {RecordDecl::Reply, "P", "Ack"}},  {"push", {RecordDecl::Push, "P", "Not"}},
        {"table", {RecordDecl::Table, "", "Script"}}, {"jsontable", {RecordDecl::JsonTable, "", ""}},
        {"argument", {RecordDecl::Argument, "", ""}}};
    auto known = kinds.find(keyword);
    if (known == kinds.end()) Fail(place_, "\"" + keyword + "\" declares nothing known");
    // The kind decides what goes around the name: "request Login" has the type PLoginReq and
    // "table Item" has ItemScript.
    auto [kind, before, after] = known->second;
    RecordDecl record{.kind = kind, .name = name, .type = before + name + after, .place = place_};
    // The rest of the line comes in pairs of a word and its value, with spaces around each: "reply
    // Buy = 7 to Shop".
    while (words >> next) {
      std::string value;
      if (!(words >> value)) Fail(place_, "something is missing after " + next);
      if (next == ":") record.base = value;
      else if (next == "by") record.by = value;
      else if (next == "=") record.order = Number(value);
      else if (next == "to" && kind == RecordDecl::Reply) record.to = value;
      else Fail(place_, "\"" + next + "\" is not known here");
    }
    schema_.records.push_back(std::move(record));
    open_ = Open::Record;
  }

  void Inside(const std::string& line) {
    switch (open_) {
      case Open::Nothing: Fail(place_, "an indented line outside of a declaration");
      case Open::Load: {
        std::istringstream words(line);
        Words(words, schema_.loadOrder);
        break;
      }
      case Open::Enum: Members(line); break;
      case Open::Hub: Messages(line); break;
      case Open::Record: line[0] == '@' ? Attribute(line) : OneField(line);
    }
  }
  // Keeps the place with each word, so that a wrong name can later be reported at its own line.
  void Words(std::istream& words, std::vector<Word>& all) {
    for (std::string word; words >> word;) all.push_back({word, place_});
  }
  int Number(const std::string& text) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The end pointer must have reached the terminating zero of the string, so "12x" fails. A
    // number too large for int fails through the error code.
    if (error != std::errc() || *end) Fail(place_, text + " is no number");
    return number;
  }
  void Messages(const std::string& line) {
    auto& hub = schema_.hubs.back();
    std::istringstream words(line);
    std::string list;
    words >> list;
    if (list != "notices" && list != "requests" && list != "messages")
      Fail(place_, "a hub has notices, requests and messages, no " + list);
    // Adds to the list, so one list can be spread over several lines.
    Words(words, list == "notices" ? hub.notices : list == "requests" ? hub.requestNames : hub.messageNames);
  }
  void Members(std::string line) {
    std::istringstream all(line);
    for (std::string one; std::getline(all, one, ',');) {
      std::istringstream words(one);
      std::string name, value;
      if (!(words >> name)) continue;
      // A value is written after the name without a sign between: "A, B 5, C" gives 0, 5 and 6.
      // The count goes on over the following lines of the same enum. An empty piece, as after a
      // comma at the end, is skipped above.
      if (words >> value) nextValue_ = Number(value);
      schema_.enums.back().members.emplace_back(name, nextValue_++);
    }
  }
  void Attribute(const std::string& line) {
    auto& record = schema_.records.back();
    std::istringstream words(line);
    std::string attribute;
    words >> attribute;
    if (attribute == "@file") words >> record.bundle >> record.file;
    else if (attribute == "@key") Words(words, record.key);
    else if (attribute == "@counts") Words(words, record.counts);
    else if (attribute == "@step" && record.kind == RecordDecl::Request) record.step = true;
    else Fail(place_, attribute + " is not known");
  }
  void OneField(const std::string& line) {
    // The name ends at the first space; the type may contain more of them. "count int32 = 5" gives
    // the name count, the type int32 and the value 5.
    auto space = line.find(' ');
    if (space == line.npos) Fail(place_, "the field " + line + " has no type");
    auto rest = Trimmed(line.substr(space));
    std::string value;
    if (auto equals = rest.find(" = "); equals != rest.npos) {
      value = Trimmed(rest.substr(equals + 3));
      rest = Trimmed(rest.substr(0, equals));
    }
    schema_.records.back().fields.push_back({line.substr(0, space), value, TypeReader(rest, place_).Read(), place_});
  }

  Schema& schema_;
  Place place_;
  int nextValue_ = 0;
};

}  // namespace

Schema ReadSchema(const std::string& folder) {
  Schema schema;
  std::vector<std::filesystem::path> files;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.path().extension() == ".model") files.push_back(entry.path());
  // The order of a directory listing is unspecified. Sorting makes the order of declarations, and
  // with it the generated text, the same on each run.
  std::sort(files.begin(), files.end());
  Reader reader(schema);
  for (auto& file : files) reader.File(file);
  return schema;
}
