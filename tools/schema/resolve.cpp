// What the declarations say of each other must hold, so that a mistake shows here and not in generated C++.
#include <algorithm>
#include <set>

#include "cpp.hpp"

namespace {

// Checks the schema and links it: names become pointers in the indexes and in the lists of each
// hub. Index has to run first, as the other steps look names up there.
class Resolver {
 public:
  explicit Resolver(Schema& schema) : schema_(schema) {}

  void All() {
    Index();
    for (auto& record : schema_.records) Check(record);
    for (auto& record : schema_.records) if (record.kind != RecordDecl::Argument) CheckDepth(record);
    for (auto& hub : schema_.hubs) Check(hub);
    LoadOrder();
  }

 private:
  // The indexes point into the vectors of the schema, so neither may grow afterwards.
  void Index() {
    for (auto& one : schema_.enums) {
      auto name = one.scope == "Define" ? "Define." + one.name : one.name;
      if (!schema_.enumsByName.emplace(name, &one).second) Fail(one.place, name + " is declared twice");
      std::set<std::string> members;
      for (auto& [member, value] : one.members)
        if (!members.insert(member).second) Fail(one.place, name + " has the member " + member + " twice");
    }
    // A second pass, because emplace leaves an existing entry alone: with Color in both scopes,
    // the bare name means the one in Defines and the other needs "Define.Color".
    for (auto& one : schema_.enums)  // the scope can be left out where the name is clear
      if (one.scope == "Define") schema_.enumsByName.emplace(one.name, &one);
    for (auto& record : schema_.records)
      if (!schema_.recordsByType.emplace(record.type, &record).second)
        Fail(record.place, record.type + " is declared twice");
  }

  const RecordDecl* Record(const std::string& type) const {
    auto found = schema_.recordsByType.find(type);
    return found == schema_.recordsByType.end() ? nullptr : found->second;
  }
  const EnumDecl* Enum(const std::string& name) const {
    auto found = schema_.enumsByName.find(name);
    return found == schema_.enumsByName.end() ? nullptr : found->second;
  }

  void Check(const RecordDecl& record) {
    // Collects the names of the record and all its bases. A field that repeats an inherited name
    // is refused, and the key and counts below may name an inherited field.
    std::set<std::string> names;
    for (auto* one = &record; one; one = one->base.empty() ? nullptr : Record(one->base)) {
      if (!one->base.empty() && !Record(one->base)) Fail(one->place, "there is no record " + one->base);
      if (one->kind == RecordDecl::Argument && one->place.PopupsOf().empty())
        Fail(one->place, "an argument stands in popups/");
      if (one->base == record.type) Fail(record.place, record.type + " extends itself");
      for (auto& field : one->fields)
        if (!names.insert(field.name).second)
          Fail(field.place, record.type + " has the field " + field.name + " twice");
    }
    // Goes through the record's own fields alone; those of a base are checked when its turn comes.
    for (auto& field : record.fields) {
      Check(field.type, field.place);
      // Arguments get no field table, so they may hold actions, streams and pairs.
      if (record.kind != RecordDecl::Argument) CheckStored(field);
      CheckSeen(record, field.type, field.place);
      // The name is empty for lists and other composed types, so this concerns single enum values.
      if (auto* type = Enum(field.type.name); type && !field.value.empty()) CheckMember(*type, field);
    }
    for (auto* list : {&record.key, &record.counts})
      for (auto& name : *list)
        if (!names.count(name.text)) Fail(name.place, record.type + " has no field " + name.text);
    if (!record.by.empty() && !names.count(record.by)) Fail(record.place, record.type + " has no field " + record.by);
    if (record.step && !Record("P" + record.name + "Ack")) Fail(record.place, "a step has a reply");
    if (!record.to.empty() && !Record("P" + record.to + "Ack")) Fail(record.place, "nothing answers " + record.to);
    // A negative order means that no number was given. Numbers start at 0 without gaps, so the
    // count of numbered records is the next free one: after 0 to 39 the message proposes 40.
    if ((record.kind == RecordDecl::Reply || record.kind == RecordDecl::Push) && record.order < 0)
      Fail(record.place, "a reply or push has a number: \"= " + std::to_string(Messages().size()) + "\"");
  }
  // The codec reads as deep as the types nest, whatever the input holds: so none may hold itself, not even through
  // others.
  void CheckDepth(const RecordDecl& record) {
    // Walks depth first. A record met again while still Open lies on the current path and so holds
    // itself: A holds a list of B, B holds A, and the second visit to A fails. One that has ended
    // is not walked again. The iterator stays valid while the recursion adds entries, as std::map
    // guarantees.
    auto [state, isNew] = nesting_.emplace(&record, Nesting::Open);
    if (!isNew && state->second == Nesting::Open) Fail(record.place, record.type + " holds itself");
    if (!isNew) return;
    // The fields of a base are read as part of the record, so they count for its depth too.
    if (auto* base = Record(record.base)) CheckDepth(*base);
    for (auto& field : record.fields)
      if (auto* held = Record(field.type.shape == TypeRef::Plain ? field.type.name : field.type.inner[0].name))
        CheckDepth(*held);
    state->second = Nesting::Ends;
  }
  void Check(const TypeRef& type, const Place& place) const {
    for (auto& inner : type.inner) Check(inner, place);
    if (type.shape == TypeRef::Plain && !CppWriter::BasicKind(type.name) && !Enum(type.name) && !Record(type.name))
      Fail(place, "there is no type " + type.name);
  }
  // What stands with the popups of a feature is known to them alone.
  void CheckSeen(const RecordDecl& record, const TypeRef& type, const Place& place) const {
    for (auto& inner : type.inner) CheckSeen(record, inner, place);
    // Such an enum is written into the header of its own feature, which the common files do not
    // include.
    auto* held = type.shape == TypeRef::Plain ? Enum(type.name) : nullptr;
    if (held && !held->place.PopupsOf().empty() && held->place.file != record.place.file)
      Fail(place, type.name + " is known to the popups of " + held->place.PopupsOf() + " only: move it to enums/");
  }
  // The codec knows single values, lists of some of them, and maps of records.
  void CheckStored(const FieldDecl& field) const {
    auto& type = field.type;
    auto& element = type.shape == TypeRef::Plain ? type : type.inner[0];
    auto* basic = CppWriter::BasicKind(element.name);
    // An enum passes as "Record" here, which allows it alone and in lists; the test for maps below
    // asks for a real record.
    std::string kind = basic ? basic : "Record";
    bool known = element.shape == TypeRef::Plain && !kind.empty();
    // Of the basic types a list can hold just these three kinds: "[string]" passes and "[bool]"
    // does not.
    if (type.shape == TypeRef::List && basic) known = kind == "Int32" || kind == "Int64" || kind == "Text";
    if (type.shape == TypeRef::Map) known = known && Record(element.name);
    // Depends on the order in which TypeRef declares its shapes: those after Map are refused.
    if (!known || type.shape > TypeRef::Map) Fail(field.place, "only the argument of a popup can hold this type");
  }
  // A value with a minus is let through without a member, because the model writer turns it into
  // "{-1}" instead of a name.
  static void CheckMember(const EnumDecl& type, const FieldDecl& field) {
    bool known = field.value[0] == '-' || std::any_of(type.members.begin(), type.members.end(),
                                                      [&](auto& member) { return member.first == field.value; });
    if (!known) Fail(field.place, type.name + " has no member " + field.value);
  }

  std::vector<const RecordDecl*> Messages() const {  // of the game server, by their numbers
    std::vector<const RecordDecl*> all;
    for (auto& record : schema_.records) if (record.order >= 0) all.push_back(&record);
    std::sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->order < b->order; });
    return all;
  }
  std::vector<const RecordDecl*> Requests() const {
    std::vector<const RecordDecl*> all;
    for (auto& record : schema_.records) if (record.kind == RecordDecl::Request) all.push_back(&record);
    return all;
  }
  void Check(HubDecl& hub) const {
    // The second parameter is what "*" alone stands for. It comes by value, so otherwise it is
    // emptied and reused for the named packets, which are written with their ending: LoginAck
    // finds PLoginAck.
    auto packets = [this](const std::vector<Word>& names, std::vector<const RecordDecl*> all) {
      if (names.size() == 1 && names[0].text == "*") return all;
      all.clear();
      for (auto& name : names)
        if (auto* packet = Record("P" + name.text)) all.push_back(packet);
        else Fail(name.place, "there is no packet P" + name.text);
      return all;
    };
    hub.requests = packets(hub.requestNames, Requests());
    hub.messages = packets(hub.messageNames, Messages());
    // The generated enum counts by position, so number and position must agree: 0, 1, 3 fails at
    // position 2, and so does 0, 1, 1. Messages without a number are passed over.
    for (std::size_t i = 0; i < hub.messages.size(); ++i)
      if (auto* one = hub.messages[i]; one->order >= 0 && one->order != int(i))
        Fail(one->place,
             "the numbers of replies and pushes have no gap and none twice: here " + std::to_string(i) + " is next");
  }

  // Each name must be a table and stand once, and the loop at the end finds tables left out. The
  // list is compared by "Item", the type by "ItemScript".
  void LoadOrder() const {
    std::set<std::string> loaded;
    for (auto& name : schema_.loadOrder) {
      if (!Record(name.text + "Script")) Fail(name.place, "there is no table " + name.text);
      if (!loaded.insert(name.text).second) Fail(name.place, name.text + " loads twice");
    }
    for (auto& record : schema_.records)
      if (record.kind == RecordDecl::Table && !loaded.count(record.name))
        Fail(record.place, record.name + " is missing in the load order");
  }

  Schema& schema_;
  // Open is a record on the path being walked, Ends one whose types are known to end; one not
  // visited yet has no entry.
  enum class Nesting { Open, Ends };
  std::map<const RecordDecl*, Nesting> nesting_;
};

}  // namespace

// Runs between reading and writing. Since a mistake ends the program here, the writers can follow
// names and bases without checks.
void Resolve(Schema& schema) { Resolver(schema).All(); }
