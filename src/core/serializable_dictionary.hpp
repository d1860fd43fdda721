/*
 * Holds pairs in the order of the template and looks them up one by one. Read takes two parallel
 * lists from the JSON and joins them by position; Write puts them back the same way. A type
 * derived from Object is stored as a Handle and stands in the JSON as the path of its node; other
 * types are stored as they are. When a template is copied, CopyFrom passes such handles through
 * the copy map.
 */
#pragma once
// A map that a template fills, kept there as two lists:
//
//   SerializableDictionary<std::int64_t, Toggle> dicTab{this, "dicTab"};
//   "dicTab": {"keys": [1, 2], "values": ["Tabs/First", "Tabs/Second"]}
//
// Keys and values are numbers, texts and enumerations, or scene objects, which are held by Handle.
#include "client.hpp"

template <class K, class V>
class SerializableDictionary final : public TemplateField {
  template <class T>
  static constexpr bool isObject = std::derived_from<T, Object>;
  template <class T>
  using Stored = std::conditional_t<isObject<T>, Handle<T>, T>;

 public:
  using Entry = std::pair<Stored<K>, Stored<V>>;
  using TemplateField::TemplateField;

  // In the order of the template. A value that is missing is the default one: 0, or no object.
  Stored<V> operator[](const Stored<K>& key) const {
    // A missing key gives the same result as a key with a default value; Has tells them apart.
    auto found = Find(key);
    return found == end() ? Stored<V>() : found->second;
  }
  bool Has(const Stored<K>& key) const { return Find(key) != end(); }
  void Add(Stored<K> key, Stored<V> value) {
    // Read adds through here, too, so a template with a repeated key throws.
    if (Has(key)) throw std::invalid_argument(std::string(name) + " has a key twice");
    entries_.emplace_back(std::move(key), std::move(value));
  }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  std::size_t size() const { return entries_.size(); }

  bool Read(const Json& json, LinkMap& links) override {
    entries_.clear();
    std::vector<Stored<K>> keys;
    std::vector<Stored<V>> values;
    bool good = ReadList<K>(json, "keys", links, keys);
    // The values are read even if the keys failed, or the comparison of the counts would mean
    // nothing.
    good &= ReadList<V>(json, "values", links, values);
    // Two keys without a "values" member give 2 and 0 and throw; with both members missing it is 0
    // and 0, and Read only returns false.
    if (keys.size() != values.size())
      throw std::runtime_error(
          Format("there are {0} keys and {1} values after deserialization. Make sure that both key and value "
                 "types are "
                 "serializable.",
                 keys.size(), values.size()));
    for (std::size_t i = 0; i < keys.size(); ++i) Add(keys[i], values[i]);
    return good;
  }
  void Write(Json& json, LinkMap& links) const override {
    for (auto& [key, value] : entries_) {
      WriteItem<K>(engine::AppendItem(engine::MakeMember(json, "keys")), key, links);
      WriteItem<V>(engine::AppendItem(engine::MakeMember(json, "values")), value, links);
    }
  }
  void CopyFrom(const TemplateField& original, CopyMap& map) override {
    entries_ = static_cast<const SerializableDictionary&>(original).entries_;
    for (auto& [key, value] : entries_) {
      // The handles copied above still point to the original's objects until they have gone
      // through the map.
      if constexpr (isObject<K>) key = engine::CopiedLink(key.get(), map);
      if constexpr (isObject<V>) value = engine::CopiedLink(value.get(), map);
    }
  }
  void MakeDefault(Node&) override {}

 private:
  auto Find(const Stored<K>& key) const {
    return std::find_if(begin(), end(), [&](auto& entry) { return entry.first == key; });
  }
  template <class T>
  static bool ReadList(const Json& json, const char* member, LinkMap& links, std::vector<Stored<T>>& list) {
    auto* items = engine::JsonMember(json, member);
    std::vector<std::conditional_t<isObject<T>, std::string, T>> texts;
    if (!items || !ReadValue(*items, texts)) return false;
    if constexpr (isObject<T>) {
      for (auto& path : texts) {
        Node* node = links.Resolve(path);
        // An object that can't be found keeps its place as none, so keys and values still pair up;
        // the result is then false.
        list.push_back(node ? node->Get<T>() : nullptr);
      }
      return std::all_of(list.begin(), list.end(), [](auto& object) { return bool(object); });
    } else {
      list = std::move(texts);
      return true;
    }
  }
  template <class T>
  static void WriteItem(Json& json, const Stored<T>& item, LinkMap& links) {
    if constexpr (isObject<T>) WriteValue(json, item ? links.PathOf(engine::NodeOf(*item)) : std::string());
    else WriteValue(json, item);
  }

  std::vector<Entry> entries_;
};
