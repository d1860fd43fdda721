/*
 * Writes records as JSON and reads them back, led by the same field tables as the binary codec.
 * Writing appends to one string, with a Put for each type that VisitField can hand over. Reading
 * first parses the whole text into a tree, then One and the Get functions walk it along the record
 * type. Fields are looked up by name, so their order doesn't matter and unknown names are ignored.
 * What doesn't fit ends in a CodecError.
 */
#include "model/json.hpp"

#include <fmt/format.h>

#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/fields.hpp"
#include "model/field_value.hpp"
#include "model/table_file.hpp"
#include "model/text_forms.hpp"

namespace {

using Json = nlohmann::json;

class Writer {
 public:
  void Put(const Record* record) {
    if (!record) { text += "null"; return; }
    Joined("{}", record->Type().fields, [&](const Field& field) {
      // Names go in as they stand, so a field's name must not hold anything that JSON would need
      // escaped.
      text.append(1, '"').append(field.name).append("\":");
      VisitField(*record, field, [this](auto& value) { this->Put(value); });
    });
  }
  std::string text;

 private:
  template <class L, class F>
  void Joined(const char* brackets, const L& list, F&& write) {
    text += brackets[0];
    bool first = true;
    for (auto& one : list) {
      // The exchange gives true just for the first element, so a comma goes before each later one
      // and an empty list becomes [].
      if (!std::exchange(first, false)) text += ',';
      write(one);
    }
    text += brackets[1];
  }
  void Put(const bool& value) { text += value ? "true" : "false"; }
  template <class T> requires std::is_arithmetic_v<T>
  void Put(const T& value) {
    // Reading takes such a null as a field left at its default, so an infinite value doesn't come
    // back as itself.
    if (std::is_floating_point_v<T> && !std::isfinite(double(value))) text += "null";  // JSON can't say it
    else fmt::format_to(std::back_inserter(text), "{}", value);
  }
  void Put(const std::string& value) {
    // Plain ASCII without quotes or backslashes is copied as it is. Anything else goes through the
    // library, which escapes it and puts a replacement character for broken UTF-8 where it would
    // otherwise throw.
    bool plain = std::ranges::all_of(value, [](char c) { return c >= ' ' && c < '\x7f' && c != '"' && c != '\\'; });
    if (plain) text.append(1, '"').append(value).append(1, '"');
    else text += Json(value).dump(-1, ' ', false, Json::error_handler_t::replace);
  }
  void Put(const Text& value) { value.Present() ? Put(value.str()) : void(text += "null"); }
  void Put(const DateTime& value) { Put(TimeText(value)); }
  void Put(const Guid& value) { Put(GuidText(value)); }
  void Put(const AnyRecord& record) { Put(record.get()); }
  template <class T>
  void Put(const List<T>& list) {
    list.Present() ? Joined("[]", list, [this](auto& element) { this->Put(element); }) : void(text += "null");
  }
  void Put(const Map<AnyRecord>& map) {
    if (!map.Present()) { text += "null"; return; }
    Joined("{}", map, [this](auto& entry) {
      Put(entry.first);
      text += ':';
      Put(entry.second);
    });
  }
};

void Expect(bool met, std::string_view expected, const Json& found) {
  if (!met) throw CodecError(fmt::format("there is a JSON {} where {} belongs", found.type_name(), expected));
}

// Declared ahead because One and the Get functions for records, lists and maps call each other.
AnyRecord One(const Json& json, const RecordType& type);

void Get(const Json& json, bool& value, const RecordType*) {
  Expect(json.is_boolean(), "true or false", json);
  value = json.get<bool>();
}
template <class T> requires std::is_integral_v<T>
void Get(const Json& json, T& value, const RecordType*) {
  // The library keeps numbers without a sign apart from negative ones, so each is compared in its
  // own type. For a signed 32-bit field 3000000000 fails, and so does 1.0, which counts as a real
  // number.
  bool fits = json.is_number_unsigned() ? std::in_range<T>(json.get<std::uint64_t>())
                                        : json.is_number_integer() && std::in_range<T>(json.get<std::int64_t>());
  Expect(fits, "an integer that fits its field", json);
  value = json.get<T>();
}
template <class T> requires std::is_floating_point_v<T>
void Get(const Json& json, T& value, const RecordType*) {
  Expect(json.is_number(), "a number", json);
  value = json.get<T>();
}
void Get(const Json& json, Text& value, const RecordType*) {
  Expect(json.is_string(), "a text", json);
  value = json.get_ref<const std::string&>();
}
void Get(const Json& json, DateTime& value, const RecordType*) {
  // TimeFromText fills the value while it is being checked, so nothing is left to assign.
  Expect(json.is_string() && TimeFromText(json.get_ref<const std::string&>(), value), "a time", json);
}
void Get(const Json& json, Guid& value, const RecordType*) {
  Expect(json.is_string() && GuidFromText(json.get_ref<const std::string&>(), value), "an identifier", json);
}
void Get(const Json& json, AnyRecord& value, const RecordType* type) { value = One(json, *type); }
template <class T>
void Get(const Json& json, List<T>& list, const RecordType* type) {
  Expect(json.is_array(), "a list", json);
  list = List<T>::Empty();
  list.Make().resize(json.size());
  auto element = list.begin();
  for (auto& one : json) {
    // A null element keeps what resize gave it but still uses up its place: in [1, null, 3] the 3
    // stays third.
    if (!one.is_null()) Get(one, *element, type);
    ++element;
  }
}
void Get(const Json& json, Map<AnyRecord>& map, const RecordType* type) {
  Expect(json.is_object(), "an object", json);
  map = Map<AnyRecord>::Empty();
  // A null value keeps its key, with an absent record.
  for (auto& [key, value] : json.items()) map.Make()[key] = One(value, *type);
}

AnyRecord One(const Json& json, const RecordType& type) {
  if (json.is_null()) return {};
  Expect(json.is_object(), "an object", json);
  auto record = type.make();
  for (auto& field : type.fields)
    if (auto at = json.find(field.name); at != json.end())
      VisitField(*record, field, [&]<class T>(T& value) {
        // Null leaves numbers and truth values at the default from make, while the types named
        // below are emptied even if their default was something else.
        if (!at->is_null()) Get(*at, value, field.type.record);
        else if (!std::is_trivially_copyable_v<T>) value = {};  // a text, record, list or map
      });
  return record;
}

Json Parse(std::string_view text) {
  try { return engine::ReadJson(text);
  } catch (const Json::parse_error& error) {
    // This has to stand before the handler for the library's base exception, which would catch
    // parse errors too and give them the wrong words.
    throw CodecError(fmt::format("this is no JSON, from byte {} on", error.byte));
  } catch (const Json::exception&) {
    throw CodecError("a JSON number is too large");
  } catch (const std::length_error& error) {
    throw CodecError(error.what());
  }
}

}  // namespace

std::string ToJson(const Record* record) {
  Writer writer;
  writer.Put(record);
  return std::move(writer.text);
}

Ref<Record> FromJson(const RecordType& type, std::string_view text) { return One(Parse(text), type); }

List<Ref<Record>> ReadTableJson(const RecordType& row, std::string_view text) {
  auto json = Parse(text);
  // The rows are either the whole text or stand under "result" in an object. An object without
  // that name gives null, and so an absent list and no error.
  auto rows = json.is_object() ? json.value("result", Json()) : std::move(json);
  List<Ref<Record>> list;
  if (!rows.is_null()) Get(rows, list, &row);
  return list;
}
