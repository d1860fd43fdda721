/*
 * Converts settings to and from the small JSON entries kept in Prefs. ToData turns a value into a
 * kind code and a text, and Write wraps both in an object; Read unwraps them and FromData checks
 * the kind before it converts. Text that doesn't fit ends in Fail, so callers meet
 * std::invalid_argument rather than errors of the JSON library. The functions at the end walk the
 * chain of keys that KeyName's constructor builds.
 */
#include "state/local_data.hpp"

#include <charconv>
#include <nlohmann/json.hpp>

namespace LocalData {

namespace {

using OrderedJson = nlohmann::ordered_json;  // members stand in the order in which they are declared

// These numbers stand in stored entries, so changing one makes existing entries unreadable.
enum Code { Boolean = 3, Int32 = 9, String = 18, Enum = 19 };

[[noreturn]] void Fail() { throw std::invalid_argument("a stored setting is of another kind"); }
void Expect(const Data& data, int code) {
  if (data.code != code) Fail();
}

OrderedJson Parse(const std::string& text) {
  // With exceptions turned off, broken text gives a discarded value, which isn't an object and so
  // fails in the next check.
  auto json = OrderedJson::parse(text, nullptr, false);
  if (!json.is_object()) Fail();
  return json;
}
template <class T>
T Member(const OrderedJson& json, const char* name) {
  auto at = json.find(name);
  if (at == json.end()) Fail();
  try {
    return at->get<T>();
  } catch (const nlohmann::json::exception&) {
    // Turns the library's type error into the exception that the header promises.
    Fail();
  }
}

bool ParseInt(std::string_view text, int& value) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The number must fill the whole text: "12" passes, while "12a", an empty text and a number too
  // large for int don't.
  return error == std::errc() && end == text.data() + text.size();
}

// A list is a text that holds JSON of its own.
Data ListData(OrderedJson elements) {
  // The list of true and false becomes the text {"_list":[true,false]}, stored under the code of a
  // string.
  OrderedJson wrapper;
  wrapper["_list"] = std::move(elements);
  return {String, wrapper.dump()};
}
OrderedJson Elements(const Data& data) {
  // A missing member yields null, which then fails the array check.
  auto list = Parse(data.value).value("_list", OrderedJson());
  if (!list.is_array()) Fail();
  return list;
}

// The position ties each member to its stored name: index 0 is TFOff1 in both directions.
// Reordering this array would swap settings that are already stored.
bool MetamorphosisData::*const switches[] = {&::MetamorphosisData::TFOff1, &::MetamorphosisData::TFOff2,
                                             &::MetamorphosisData::TFOff3, &::MetamorphosisData::TFOff4,
                                             &::MetamorphosisData::TFOff5, &::MetamorphosisData::TFOff6};
std::string SwitchName(std::size_t i) { return "TFOff" + std::to_string(i + 1); }

}  // namespace

std::optional<Data> Read(const KeyName& key) {
  auto text = key.name ? Prefs::GetString(key.name) : "";
  // An empty text counts as no entry, so Get returns its fallback instead of failing.
  if (text.empty()) return {};
  auto json = Parse(text);
  return Data{Member<int>(json, "_code"), Member<std::string>(json, "_value")};
}
void Write(const KeyName& key, const Data& data) {
  if (!key.name) return;
  OrderedJson json;
  json["_code"] = data.code;
  json["_value"] = data.value;
  // Bytes that aren't valid UTF-8 are replaced; by default dump would throw on them.
  Prefs::SetString(key.name, json.dump(-1, ' ', false, OrderedJson::error_handler_t::replace));
}

Data ToData(bool value) { return {Boolean, value ? "True" : "False"}; }
Data ToData(int value) { return {Int32, std::to_string(value)}; }
Data ToData(const std::string& value) { return {String, value}; }
Data ToData(const std::vector<bool>& value) {
  auto elements = OrderedJson::array();
  for (bool one : value) elements.push_back(one);
  return ListData(std::move(elements));
}
Data ToData(const List<Ref<::MetamorphosisData>>& value) {
  auto elements = OrderedJson::array();
  for (auto& one : value) {
    OrderedJson element;
    element["PartyID"] = int(one->PartyID);
    for (std::size_t i = 0; i < std::size(switches); ++i) element[SwitchName(i)] = (*one).*switches[i];
    elements.push_back(std::move(element));
  }
  return ListData(std::move(elements));
}

void FromData(const Data& data, bool& value) {
  Expect(data, Boolean);
  std::string text = data.value;
  // Writing uses "True" and "False", but reading accepts any mix of upper and lower case.
  for (char& c : text) c = char(std::tolower(static_cast<unsigned char>(c)));
  if (text != "true" && text != "false") Fail();
  value = text == "true";
}
void FromData(const Data& data, int& value) {
  Expect(data, Int32);
  if (!ParseInt(data.value, value)) Fail();
}
void FromData(const Data& data, std::string& value) {
  Expect(data, String);
  value = data.value;
}
void FromData(const Data& data, std::vector<bool>& value) {
  // Filled apart and assigned at the end, so a bad element leaves the caller's value as it was.
  std::vector<bool> list;
  for (auto& element : Elements(data)) {
    if (!element.is_boolean()) Fail();
    list.push_back(element.get<bool>());
  }
  value = list;
}
void FromData(const Data& data, List<Ref<::MetamorphosisData>>& value) {
  auto list = List<Ref<::MetamorphosisData>>::Empty();
  for (auto& element : Elements(data)) {
    if (!element.is_object()) Fail();
    auto one = New<::MetamorphosisData>();
    one->PartyID = Defines::PartyType(Member<int>(element, "PartyID"));
    for (std::size_t i = 0; i < std::size(switches); ++i)
      (*one).*switches[i] = Member<bool>(element, SwitchName(i).c_str());
    list.push_back(one);
  }
  value = list;
}

Data EnumToData(std::string_view name, int value) {
  // A value without a name is stored as its number, for instance "7", which EnumFromData
  // recognises before the caller tries the text as a name.
  return {Enum, name.empty() ? std::to_string(value) : std::string(name)};
}
bool EnumFromData(const Data& data, int& value) {
  Expect(data, Enum);
  return ParseInt(data.value, value);
}

bool HasKey(const KeyName& key) { return key.name && Prefs::Has(key.name); }
void DeleteKey(const KeyName& key) {
  if (key.name) Prefs::Delete(key.name);
}
void DeleteAll() {
  // GuestID is told apart by its address, so the comparison relies on there being one
  // KeyType::GuestID object in the program.
  for (auto* key = KeyName::first; key; key = key->next)
    if (key != &KeyType::GuestID) DeleteKey(*key);
}
void ForgetUnreadable() {
  // Check reads the entry as its key's kind. A key without an entry passes, since Get then returns
  // the fallback.
  for (auto* key = KeyName::first; key; key = key->next)
    if (key->name && !Guarded(key->name, [&] { key->Check(); })) DeleteKey(*key);
}

}  // namespace LocalData
