/*
 * Builds small HTML pages for names such as "odds/101": tables of odds, an account's past draws,
 * or a fixed text. Page splits the name and picks the builder; the builders return bare table
 * rows, which Line forms from the game's tables and a map of text numbers to English names. That
 * map is read from the content bundle anew for each page of odds or history. When a builder
 * returns no rows, whatever the reason, the page shows a paragraph instead of a table.
 */
#include "pages.hpp"

#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/assets/bundle.hpp"
#include "engine/base64.hpp"
#include "features/summons.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/text/game_texts.hpp"

namespace sample {
namespace {

using Defines::ItemType;

struct Text { std::string_view name, title, text; };
constexpr Text texts[] = {
    {"home", "A small world", "The harbour is open. What is new stands in the game, under Events."},
    {"terms", "Terms of use",
     "Play fair and be kind. This world is a sample: it may change at any time, and begin anew."},
    {"privacy", "Your data",
     "The server keeps what your account has in the game. Who deletes his account in the options deletes that, too."},
    {"messages", "Messages", "News about offers come only to those who agree. The options let you change your mind."},
    {"support", "Help", "Write to support@localhost, and name your account's number. It stands in the options."},
    {"questions", "Questions", "How do I grow stronger? Train, enhance your equipment, and awaken your companions."},
};

using Names = std::map<int, std::string>;

// Without the bundle the map stays empty, and Line then shows numbers in place of names. A row
// without a stringID lands under 0, and of several rows with one number the last stays.
Names ReadNames(const fs::path& content) {
  Names names;
  auto bundle = Bundle::Open(content / "linux/string/root");
  if (bundle)
    for (auto& row : ReadJson(bundle->File("stringEnglish.json")))
      names[row.value("stringID", 0)] = row.value("stringData", "");
  return names;
}
// from_chars reads the digits at the start and leaves number as it was when there are none or too
// many: "101" gives 101, "12x" gives 12, "abc" gives 0.
std::int64_t NumberIn(std::string_view text) {
  std::int64_t number = 0;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}
std::string Line(const Names& names, std::int64_t itemType, const std::string& more = "") {
  auto row = DataManager::GetItemInfoScriptData(itemType);
  bool isUnit = ExtendedHelper::GetItemType(itemType) == ItemType::Unit;
  // The tier is read only for an item that has a row and is no unit; for the others it is 0, which
  // also keeps a null row from being followed.
  int rarity = int(DataManager::GetItemRarityEnum(itemType)), tier = row && !isUnit ? int(row->itemTier) : 0;
  // A text without a name falls back to the plain number, so a gap in the names never loses a row.
  auto say = [&](int text, std::int64_t otherwise) {
    auto name = names.find(text);
    return name == names.end() ? std::to_string(otherwise) : name->second;
  };
  return fmt::format("<tr><td>{}<td>{}<td>{}\n", say(DataManager::GetItemName(itemType), itemType),
                     say(GameTexts::GetEquipItemRarityStringID(rarity, tier), rarity), more);
}

std::string Odds(int gachaType, const Names& names) {
  auto banner = Tables().GachaInfo.Find(&GachaInfoScript::gachaType, gachaType);
  // A banner that isn't in the table gives no rows, and Page then falls back to its paragraph.
  if (!banner) return "";
  std::string rows;
  for (auto& [item, share] : ChancesOf(*banner)) {
    // The share is a fraction of one: 0.025 becomes "2.500 %".
    auto percent = fmt::format("{:.3f} %", share * 100);
    rows += item ? Line(names, item, percent) : fmt::format("<tr><td>What you chose<td><td>{}\n", percent);
  }
  return rows;
}
// Each group of a box gives one of its items, and all of them are as likely.
template <class List, class Row>
std::string BoxRows(const List& groups, const Table<Row>& results, const Names& names) {
  std::string rows;
  for (auto& group : groups) {
    auto items = results.All(&Row::rewardGroupID, group->rewardGroupID);
    // The percentage holds within one group: three items give 33.333 % each, and the next group
    // starts at 100 again. A group without items adds no rows and so never divides by zero.
    for (auto& item : items) rows += Line(names, item->itemType, fmt::format("{:.3f} %", 100. / double(items.size())));
  }
  return rows;
}
// Walks the whole item table. Each box gets a row of its own with an empty last column, and the
// rows of its contents follow. The two kinds of box use the same number from the item type, but
// look it up in different tables.
std::string BoxOdds(const Names& names) {
  auto& t = Tables();
  std::string rows;
  for (auto& item : t.ItemInfo) {
    auto box = ExtendedHelper::GetItemType3ID(item->ItemType);
    auto kind = ExtendedHelper::GetItemType(item->ItemType);
    if (kind == ItemType::RandomBox)
      rows +=
          Line(names, item->ItemType) +
          BoxRows(t.RandPackageBoxList.All(&RandPackageBoxListScript::randPackageBoxID, box), t.RandBoxResult, names);
    if (kind == ItemType::GachaBox)
      rows +=
          Line(names, item->ItemType) +
          BoxRows(t.RandGachaBoxList.All(&RandGachaBoxListScript::randGachaBoxID, box), t.RandGachaBoxResult, names);
  }
  return rows;
}
// A null player, for an account that isn't known, gives no rows. Each row is put before the
// earlier ones, which turns the stored order round.
std::string History(Player* player, const Names& names) {
  std::string rows;
  // The latest first.
  if (player)
    for (auto& drawn : player->beside.All<GachaResultData>()) rows = Line(names, drawn->gachaResult->ItemType) + rows;
  return rows;
}

}  // namespace

WebAnswer Page(std::string_view name, const Players& players, const fs::path& content) {
  // "odds/101" gives "odds" and "101". Without a slash kind is the whole name and of is empty: for
  // "terms" min(6, 5) keeps the start at 5, as substr throws when it begins past the end.
  auto kind = name.substr(0, name.find('/')), of = name.substr(std::min(kind.size() + 1, name.size()));
  auto known = std::ranges::find(texts, name, &Text::name);
  // These are copies, so that the branches below can set another title without touching the
  // constant table.
  auto [unused, title, text] =
      known == std::end(texts) ? Text{"", "Sample world", "There is nothing more to say here."} : *known;
  std::string rows;
  if (kind == "odds")
    title = "Odds", rows = of == "boxes" ? BoxOdds(ReadNames(content)) : Odds(int(NumberIn(of)), ReadNames(content));
  // The account's number comes in Base64: "MQ==" is "1". What can't be decoded is looked up as
  // account 0.
  if (kind == "history")
    title = "Your latest summons",
    rows = History(players.Find(NumberIn(FromBase64(of).value_or(""))), ReadNames(content));
  return {.body = fmt::format("<!doctype html><meta charset=utf-8><title>{0}</title><h1>{0}</h1>\n{1}", title,
                              rows.empty() ? fmt::format("<p>{}", text) : "<table>\n" + rows + "</table>"),
          .type = "text/html"};
}

}  // namespace sample
