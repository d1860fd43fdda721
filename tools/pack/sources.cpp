// Whether players who pay nothing can have everything. sources.json tells which rows of the tables give things, and
// what they take for it; shop.json what is sold for real money; sample/server/gifts.hpp what the server gives besides.
#include <nlohmann/json.hpp>

#include "../../sample/server/gifts.hpp"
#include "growth.hpp"
#include "state/equipment/ignition.hpp"

using namespace Defines;

namespace {

using Items = std::vector<std::int64_t>;
struct Way {                                     // the first are had by who has the others
  Items gives, takes;
};

// "reward#Type rewardType" are the columns reward1Type, reward2Type... and rewardType.
Items InColumns(const Json& row, const std::string& columns) {
  Items items;
  for (auto& [name, value] : row.items()) {
    std::string numbered;
    for (char letter : name)
      if (!std::isdigit(letter)) numbered += letter;
      else if (!numbered.ends_with('#')) numbered += '#';
    std::istringstream words(columns);
    for (std::string word; words >> word;)
      if ((word == name || word == numbered) && value.is_number() && value > 0) items.push_back(value);
  }
  return items;
}

class Sources {
 public:
  explicit Sources(World& world) : world_(world) {
    auto sources = ReadSource(world, world.source / "sources.json");
    for (auto& [table, ways] : sources["rows"].items())
      for (auto& row : Rows(table))
        for (auto& columns : ways.is_array() ? ways : Json::array({ways})) Add(row, columns);
    for (auto& [table, columns] : sources["ranks"].items())
      if (auto rows = Rows(table); !rows.empty()) Add(rows.back(), columns);
    AddShop();
    AddOwnRules();
    Follow();
  }
  bool Has(std::int64_t item) const { return had_.count(item); }

 private:
  Json Rows(const std::string& table) { return ReadSource(world_, world_.source / "tables" / (table + ".json")); }
  void Add(const Json& row, const std::string& columns) {
    auto cut = std::min(columns.find(" for "), columns.size());
    ways_.push_back({InColumns(row, columns.substr(0, cut)), InColumns(row, columns.substr(cut))});
  }
  void AddShop() {
    std::set<int> paid;                          // with real money
    for (auto& goods : ReadSource(world_, world_.source / "shop.json").value("shopInfos", Json::array()))
      if (goods.value("costType", "") == "Cash" || goods.value("shopOpenType", "") == "FirstPayment")
        paid.insert(goods["goodsID"].get<int>());
    std::map<int, Items> prices;
    for (auto& row : Tables().GoodsInGameCost) prices[row->buyIngameCodeID] = {row->costType};
    for (auto& row : Tables().GoodsIncreaseCost) prices[row->buyCodeID] = {row->costType};
    for (auto& row : Tables().GoodsRewardGroup)
      if (!paid.count(int(row->goodsID))) ways_.push_back({{row->rewardType}, prices[int(row->goodsID)]});
  }
  void AddOwnRules() {
    ways_.push_back({{std::begin(sample::OwnGifts), std::end(sample::OwnGifts)}, {}});
    ways_.push_back({{Extension::ToID(ItemCashType::TotalCash)}, {Extension::ToID(ItemCashType::EventCash)}});
    for (auto& item : Tables().ItemInfo) {
      auto type = item->ItemType;
      if (sample::IsDrawn(*item)) ways_.push_back({{type}, {}});
      if (ExtendedHelper::GetItemType(type) == ItemType::Unit) {  // who is here already comes as pieces
        auto unit = ExtendedHelper::GetItemType2ID(type);
        ways_.push_back(
            {{Extension::ToID(ItemPieceType::Unit, unit), Extension::ToID(ItemPieceType::Awake2, unit)}, {type}});
      } else if (ExtendedHelper::GetItemEquipType(type) == ItemEquipType::IgnitionWeapon) {
        ways_.push_back({{DataManager::PieceOfIgnitionWeapon(type)}, {type}});
      }
    }
  }
  void Follow() {                                // until nothing new comes of what there is
    for (std::size_t before = 1; before != had_.size();) {
      before = had_.size();
      for (auto& way : ways_)
        if (std::ranges::all_of(way.takes, [&](auto item) { return Has(item); }))
          had_.insert(way.gives.begin(), way.gives.end());
    }
  }

  World& world_;
  std::vector<Way> ways_;
  std::set<std::int64_t> had_;
};

constexpr std::int64_t FirstItem = 1'000'000;    // smaller numbers in such a column are kinds of something else

// "costType", "material2Type", "consumeItemType", "ticketType"
bool IsPrice(std::string column) {
  for (char& letter : column) letter = char(std::tolower(letter));
  auto tells = [&](auto... words) { return (... || (column.find(words) != column.npos)); };
  return tells("type") && tells("cost", "material", "consume", "ticket", "require");
}

}  // namespace

void FindUnattainable(World& world) {
  auto file = world.source / "sources.json";
  if (!fs::exists(file)) return;                 // a small world need not give everything
  Sources sources(world);
  auto isExcepted = [exceptions = ReadSource(world, file)["exceptions"]](const std::string& number) {
    for (auto& [why, items] : exceptions.items())
      for (std::string item : items)
        if (item.ends_with('*') ? number.starts_with(item.substr(0, item.size() - 1)) : number == item) return true;
    return false;
  };
  for (auto& item : Tables().ItemInfo)
    if (auto number = std::to_string(item->ItemType); !sources.Has(item->ItemType) && !isExcepted(number))
      world.Mistake(file, fmt::format("nobody can get {} ({})", world.texts[item->nameID][1], number));
  for (auto& table : FilesIn(world.source / "tables"))
    for (auto& row : ReadSource(world, table))
      for (auto& [column, value] : row.items())
        if (IsPrice(column) && value.is_number() && value >= FirstItem && !sources.Has(value))
          world.Mistake(table, fmt::format("{} is {}, which nobody can get: {}", column, value.dump(), row.dump()));
  for (auto& step : GrowthSteps(world))          // which are also paid with what isn't in a table: pieces of units
    for (auto& price : step.cost.materials)
      if (price.count > 0 && !sources.Has(price.itemType))
        world.Mistake(file, fmt::format("{} asks for {}, which nobody can get", step.what, price.itemType));
}
