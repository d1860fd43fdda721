// Pictures and voices for what the tables name, so that a new row has them at once. What somebody made
// under the same name goes before.
#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

constexpr const char* RarityColors[] = {"#5b6270", "#6d7686", "#3f8f57", "#3a6fc4",
                                        "#8d4fc9", "#d08a2c", "#c8404f"};
const char* ColorOf(int rarity) { return RarityColors[std::clamp(rarity, 0, 6)]; }

std::string Initials(const World& world, int nameID) {  // "Iron Sword" gives "IS"
  auto text = world.texts.find(nameID);
  std::string letters;
  bool begins = true;
  for (char c : text == world.texts.end() ? "" : text->second[1]) {
    if (begins && std::isalnum(static_cast<unsigned char>(c)) && letters.size() < 3) letters += c;
    begins = c == ' ';
  }
  return letters;
}

void AddItem(World& world, const ItemInfoScript& item) {
  static constexpr struct {
    const char* tag;
    const char* folder;
    int size;
  } Sizes[] = {{"_s_", "", 48}, {"_m_", "", 72}, {"_l_", "-hd", 128}};
  auto category = item.ItemType / 1'000'000;
  for (auto& [tag, folder, size] : Sizes)
    world.sprites[fmt::format("ui/resource/{}{}", category, folder)].try_emplace(
        fmt::format("resource{}{}", tag, item.ItemType), SpriteRecipe{.size = {size, size},
                                                                      .color = ColorOf(int(item.rarity)),
                                                                      .edge = "#e8ecf5",
                                                                      .label = Initials(world, item.nameID)});
}

void AddUnit(World& world, const UnitInfoScript& unit) {
  constexpr std::int64_t UnitItems = 4'000'000;
  auto item = Tables().ItemInfo.Find(&ItemInfoScript::ItemType, UnitItems + unit.unitID * 1000);
  auto color = item ? ColorOf(int(item->rarity)) : "#7a4b4b";
  if (!item) {                             // nobody owns a monster, but lists of enemies show it like an item
    auto monster = New<ItemInfoScript>();
    monster->ItemType = UnitItems + unit.unitID * 1000;
    monster->nameID = unit.nameID;
    AddItem(world, *monster);
  }
  for (auto& [kind, width, height] : {std::tuple(1, 96, 96), {2, 120, 160}, {3, 72, 72}})
    world.sprites["ui/scene/unitlist"].try_emplace(fmt::format("unitlist_profile_{}_{}", kind, unit.unitID),
                                                   SpriteRecipe{.size = {width, height},
                                                                .color = color,
                                                                .edge = "#f3e6c8",
                                                                .label = Initials(world, unit.nameID)});
  for (auto* variant : {"_a", "_b", "_c"})  // the face that stands for its friendship
    world.sprites["ui/scene/battleskillicon"].try_emplace(
        fmt::format("battleskillicon_{}_{}{}", unit.unitID, int(Defines::SkillType::FriendShip), variant),
        SpriteRecipe{.size = {72, 72}, .shape = "disc", .color = color, .edge = "#f3e6c8", .label = Initials(world, unit.nameID)});
}

void AddVoice(World& world, const UnitInfoScript& unit) {  // each speaks in its own few notes
  static constexpr const char* Notes[] = {"C5", "D5", "E5", "G5", "A5", "C6"};
  auto& assets = world.bundles["player/unit/" + unit.prefabName.str() + "/Voice/UI"].assets;
  for (auto& line : NamesOf(Define::GameVoiceType()).members) {
    auto note = [&](int turn) { return Notes[(unit.unitID * 5 + line.value * turn + turn) % 6]; };
    assets.try_emplace(line.name + std::string(".wav"),
                       MakeSound({{"tune", fmt::format("{} {} {}", note(1), note(2), note(3))},
                                  {"beat", 0.07},
                                  {"voice", "pad"}}));
  }
}

// The letters that callers add to a skill's icon, for the kinds of skill that have any.
void AddSkill(World& world, const UnitSkillScript& skill) {
  auto about = Tables().Skillinfo.Find(&SkillinfoScript::skillID, skill.skillID);
  if (!about) return;
  for (auto* variant : {"", "_a", "_b", "_c"})
    world.sprites["ui/scene/battleskillicon"].try_emplace(
        fmt::format("battleskillicon_{}_{}{}", skill.unitID, int(about->skillType), variant),
        SpriteRecipe{.size = {72, 72},
                     .shape = "disc",
                     .color = "#31517a",
                     .edge = "#9ed0ff",
                     .label = Initials(world, about->nameID)});
}

}  // namespace

void AddIcons(World& world) {
  for (auto& item : Tables().ItemInfo) AddItem(world, *item);
  for (auto& unit : Tables().UnitInfo) {
    AddUnit(world, *unit);
    if (unit->onList) AddVoice(world, *unit);
  }
  for (auto& skill : Tables().UnitSkill) AddSkill(world, *skill);
}
