/*
 * Takes a component with two dictionaries from JSON through a template's copy, back to JSON and
 * into a second tree. In the text a dictionary is two arrays, keys and values, paired by position;
 * lists of unequal length have to be reported.
 */
#include "core/serializable_dictionary.hpp"

#include <nlohmann/json.hpp>

namespace {

struct Tabs : Component {
  SerializableDictionary<std::int64_t, Node> dicTab{this, "dicTab"};
  SerializableDictionary<Defines::ShopType, std::int32_t> dicResourceBar{this, "dicResourceBar"};
};
const Registered<Tabs> registered("Tabs");

}  // namespace

TEST(SerializableDictionary, IsReadCopiedAndWritten) {
  auto text = ReadJson(
      R"({"name": "T", "components": [{"type": "Tabs", "dicTab": {"keys": [7, 3], "values": ["A", "B"]}}],
                           "children": [{"name": "A"}, {"name": "B"}]})");
  auto& copy = Template(text, "t.json").Create();
  auto& tabs = *copy.Get<Tabs>();
  // 3 is the second key and so goes with "B", which must be the copy's own child.
  EXPECT_EQ(tabs.dicTab[3].get(), copy.Child("B"));
  EXPECT_FALSE(tabs.dicTab[4]);
  // Entries keep the order of the text: 7 stays ahead of the smaller 3.
  EXPECT_EQ(tabs.dicTab.begin()->first, 7);
  tabs.dicResourceBar.Add(Defines::ShopType(2), 5);
  auto& again = *ReadTree(WriteTree(copy), nullptr, "again").Get<Tabs>();
  EXPECT_EQ(again.dicTab.size(), 2u);
  EXPECT_EQ(again.dicResourceBar[Defines::ShopType(2)], 5);

  std::string failure;
  WatchLog([&](LogLevel, std::string_view line) { failure += line; });
  try {
    ReadTree(
        ReadJson(
            R"({"name": "T", "components": [{"type": "Tabs", "dicResourceBar": {"keys": [1, 2], "values": [1]}}]})"),
        nullptr, "bad");
  } catch (const std::exception& error) {
    // The message may arrive through the log or as an exception, so both are gathered in one
    // string.
    failure += error.what();
  }
  WatchLog({});
  EXPECT_NE(failure.find("there are 2 keys and 1 values"), failure.npos) << failure;
}
