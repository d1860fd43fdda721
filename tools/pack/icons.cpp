// Pictures and voices for what the tables name, so that a new row has them at once. What somebody made
// under the same name goes before.
#include <nlohmann/json.hpp>

#include "model/rules/item_numbers.hpp"
#include "world.hpp"

namespace {

using Defines::ItemType, Defines::SkillType;

// The border tells how rare something is.
std::string BorderOf(int rarity) { return fmt::format("grade{}", std::clamp(rarity - 1, 0, 5)); }
const char* ColorOf(Defines::EUNIT_ELEMENT_TYPE element) {
  switch (element) {
    case Defines::EUNIT_ELEMENT_TYPE::FIRE: return "#6b3a36";
    case Defines::EUNIT_ELEMENT_TYPE::WATER: return "#2f4f78";
    case Defines::EUNIT_ELEMENT_TYPE::EARTH: return "#3f5a40";
    case Defines::EUNIT_ELEMENT_TYPE::LIGHTNING: return "#655c36";
    default: return "#3a4656";
  }
}
// BorderOf keeps the grade between 0 and 5: rarity 1 gives grade0 and 6 gives grade5. The 0 of a
// unit without an item gives grade0 too.
SpriteRecipe PortraitOf(const UnitInfoScript& unit, int rarity) {
  return {.color = ColorOf(unit.elementalType), .edge = BorderOf(rarity), .unit = unit.prefabName};
}
// 0 also means that the unit has no item; AddUnit goes by that.
int RarityOf(const UnitInfoScript& unit) {
  auto item = Tables().ItemInfo.Find(&ItemInfoScript::ItemType, ExtendedHelper::GetUnitItemTypeNum(unit));
  return item ? int(item->rarity) : 0;
}

class Symbols {
 public:
  explicit Symbols(World& world) : all_(ReadSource(world, world.source / "symbols.json")) {}

  // Looks from the exact type to ever wider groups, and the first hit wins: for 12003004 it tries
  // "12003004", "12003" and "12". If none is listed, the diamond stays.
  SpriteRecipe Item(std::int64_t type) const {
    SpriteRecipe recipe{.color = "#223040", .label = "◆", .ink = "#a9bccd"};
    for (auto number : {type, type / 1'000, type / 1'000'000})
      if (auto found = all_["items"].find(std::to_string(number)); found != all_["items"].end()) {
        recipe.label = (*found)[0], recipe.ink = (*found)[1];
        break;
      }
    return recipe;
  }
  // Asks under the unit's class first, then under the empty name, which serves all classes, and
  // falls back on the swords. An empty symbol counts as none, so the search goes on.
  std::string Skill(const UnitInfoScript& unit, SkillType type) const {
    for (auto& name : {std::string(EnumName(unit.classType)), std::string()})
      if (auto found = all_["skills"].value(name, Json::object()).value(std::string(EnumName(type)), "");
          !found.empty())
        return found;
    return "⚔";
  }

 private:
  const Json all_;
};

// Backgrounds lie two to a bundle: 3 and 4 are both in menubg1, as menubg_3003 and menubg_3004.
// The sprites are looked up in the world, so they have to be there before the icons are made.
std::string LandscapeOf(const World& world, int profileBack) {
  auto bundle = world.sprites.find(fmt::format("ui/scene/menubg/menubg{}", (profileBack - 1) / 2));
  if (bundle == world.sprites.end()) return "";
  auto picture = bundle->second.find(fmt::format("menubg_{}", 3000 + profileBack));
  return picture == bundle->second.end() ? "" : picture->second.landscape;
}

// People are shown on what is theirs: themselves, their portraits and pieces; places as they look.
SpriteRecipe IconOf(const World& world, const Symbols& symbols, const ItemInfoScript& item) {
  auto type = ExtendedHelper::GetItemType(item.ItemType);
  int kind = ExtendedHelper::GetItemType2ID(item.ItemType), number = ExtendedHelper::GetItemType3ID(item.ItemType);
  bool piece = type == ItemType::Piece &&
               (kind == int(Defines::ItemPieceType::Unit) || kind == int(Defines::ItemPieceType::Awake2));
  bool profile = type == ItemType::Profile && kind == int(Defines::ProfileType::ProfileImage);
  // The item of a unit carries the unit's ID in its second part; pieces, profile pictures and
  // citizens carry it in the third. Others look for 0, and go on to the symbols if no unit has
  // that ID.
  int shown = type == ItemType::Unit ? kind : piece || profile || type == ItemType::Citizen ? number : 0;
  if (auto unit = Tables().UnitInfo.Find(&UnitInfoScript::unitID, shown)) {
    // The border follows the rarity of this item, which for a piece need not be that of the unit's
    // own item.
    auto recipe = PortraitOf(*unit, int(item.rarity));
    if (piece) recipe.badge = "❖";
    if (profile) recipe.shape = "disc";          // a ring is laid around it
    return recipe;
  }
  auto recipe = symbols.Item(item.ItemType);
  recipe.edge = BorderOf(int(item.rarity));
  if (auto pet = type == ItemType::Pet ? Tables().PetInfo.Find(&PetInfoScript::petID, number) : nullptr)
    recipe.unit = pet->prefabName, recipe.label.clear();
  static constexpr const char* grounds[] = {"#2b3745", "#1f4a38", "#1f4270", "#432f70", "#6a4519", "#6b2a2c"};
  // Has the same limits as the border: rarity 1 and below take the first ground, 6 and above the
  // last.
  recipe.color = grounds[std::clamp(int(item.rarity) - 1, 0, 5)];
  if (type != ItemType::Profile || kind != int(Defines::ProfileType::ProfileBack)) return recipe;
  recipe.landscape = LandscapeOf(world, number);
  if (!recipe.landscape.empty()) recipe.label.clear();
  return recipe;
}

// try_emplace leaves a recipe that is already there, so the first one under a name wins. For
// 12003004 the large size is resource_l_12003004 in ui/resource/12-hd, 160 pixels square.
void AddItem(World& world, const SpriteRecipe& icon, std::int64_t type) {
  static constexpr struct {
    const char* tag;
    const char* folder;
    int size;
  } Sizes[] = {{"_s_", "", 72}, {"_m_", "", 96}, {"_l_", "-hd", 160}};
  for (auto& [tag, folder, size] : Sizes) {
    auto sized = icon;
    sized.size = {size, size};
    world.sprites[fmt::format("ui/resource/{}{}", type / 1'000'000, folder)].try_emplace(
        fmt::format("resource{}{}", tag, type), sized);
  }
}

// One portrait is changed on the way, so the order counts: the last view of the loop, "face",
// stays for the battle icons, and the disc is set only after the plain battle icon.
void AddUnit(World& world, const UnitInfoScript& unit) {
  int rarity = RarityOf(unit);
  auto portrait = PortraitOf(unit, rarity);
  // Nobody owns a monster, but lists show it like an item.
  if (!rarity) AddItem(world, portrait, ExtendedHelper::GetUnitItemTypeNum(unit));
  auto add = [&](const std::string& bundle, const std::string& name, int width, int height) {
    portrait.size = {width, height};
    world.sprites[bundle].try_emplace(name, portrait);
  };
  for (auto& [kind, width, height, view] :
       {std::tuple(1, 96, 96, "face"), {2, 240, 320, "bust"}, {3, 72, 72, "face"}}) {
    portrait.view = view;
    add("ui/scene/unitlist", fmt::format("unitlist_profile_{}_{}", kind, unit.unitID), width, height);
  }
  // In a fight.
  add("ui/scene/battleskillicon", fmt::format("battleskillicon_{}_{}", unit.unitID, int(SkillType::None)), 72, 72);
  portrait.shape = "disc";
  for (auto taught : {SkillType::FriendShip, SkillType::FriendShipPassive})  // the face stands for its friendship
    for (auto* variant : {"_a", "_b", "_c"}) {
      auto name = fmt::format("battleskillicon_{}_{}{}", unit.unitID, int(taught), variant);
      add("ui/scene/battleskillicon", name, 72, 72);
    }
}

void AddVoice(World& world, const UnitInfoScript& unit) {  // each speaks in its own few notes
  static constexpr const char* Notes[] = {"C5", "D5", "E5", "G5", "A5", "C6"};
  auto folder = "player/unit/" + unit.prefabName.str() + "/Voice/";
  auto &spoken = world.bundles[folder + "UI"].assets, &shouted = world.bundles[folder + "Basic"].assets;
  for (auto& line : NamesOf(Define::GameVoiceType()).members) {
    auto note = [&](int turn) { return Notes[(unit.unitID * 5 + line.value * turn + turn) % 6]; };
    auto file = line.name + std::string(".wav");
    auto sound =
        MakeSound({{"tune", fmt::format("{} {} {}", note(1), note(2), note(3))}, {"beat", 0.07}, {"voice", "pad"}});
    // This has to copy the sound before the next line moves it away.
    if (line.value == int(Define::GameVoiceType::gIngameWin_01)) shouted.try_emplace(file, sound);
    spoken.try_emplace(file, std::move(sound));
  }
}

// The letters that callers add to a skill's icon, for the kinds of skill that have any.
void AddSkill(World& world, const Symbols& symbols, const UnitSkillScript& skill) {
  // The name is made of unit and skill type, so two skills of one type on the same unit share a
  // picture. A skill without a Skillinfo row or a unit gets none.
  auto about = Tables().Skillinfo.Find(&SkillinfoScript::skillID, skill.skillID);
  auto unit = Tables().UnitInfo.Find(&UnitInfoScript::unitID, skill.unitID);
  if (!about || !unit) return;
  for (auto* variant : {"", "_a", "_b", "_c"})
    world.sprites["ui/scene/battleskillicon"].try_emplace(
        fmt::format("battleskillicon_{}_{}{}", skill.unitID, int(about->skillType), variant),
        SpriteRecipe{.size = {72, 72},
                     .shape = "disc",
                     .color = ColorOf(unit->elementalType),
                     .edge = "#5aa9e6",
                     .label = symbols.Skill(*unit, about->skillType)});
}

}  // namespace

void AddIcons(World& world) {
  Symbols symbols(world);
  for (auto& item : Tables().ItemInfo) AddItem(world, IconOf(world, symbols, *item), item->ItemType);
  for (auto& unit : Tables().UnitInfo) {
    AddUnit(world, *unit);
    if (unit->onList) AddVoice(world, *unit);
  }
  // Skills come after all units: the friendship faces from AddUnit must already hold their names,
  // or the symbols would take their place.
  for (auto& skill : Tables().UnitSkill) AddSkill(world, symbols, *skill);
}
