/*
 * Draws the single lines from which the item panels are built. Each kind of line either shows a
 * stat's name and value through BaseStatDesc::Init or, for a PASSIVE stat, the skill's description
 * from PassiveSkillText, and switches the texts it doesn't need off. Lines are reused, so each
 * Init sets visibility both ways and doesn't rely on the state left by an earlier one.
 */
#include "ui/items/stat_lines.hpp"

#include "state/equipment/ignition.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/text/game_texts.hpp"

using Defines::EStatType;

static const Registered<BaseStatDesc> baseStat("BaseStatDesc");
static const Registered<AwakeStatDescUI> awakeStat("AwakeStatDescUI");
static const Registered<IgnitionAwakeStatDescUI> ignitionStat("IgnitionAwakeStatDescUI");
static const Registered<SetStatDescUI> setStat("SetStatDescUI");

void BaseStatDesc::Init(EStatType stat, std::int64_t value, int unitID) {
  stat1TitleText->SetText(GameTexts::GetStatTypeString(stat, 0, -1, unitID));
  stat1ValueText->SetText(GameTexts::GetStatValueToString(stat, value));
}

void ShowStripe(const Link<Image>& back, int index) {
  if (back && index > 0) back->SetEnabled(index % 2 == 0);
}
std::string BasePassiveText(std::int64_t weapon, int awake) {
  constexpr int FromTheStart = 27467;
  auto passive = DataManager::GetIgnitionBasePassive(weapon);
  auto row = DataManager::GetItemInfoScriptData(weapon);
  if (!passive || !row) return "";
  // A temporary item with only type and awakening set serves to ask for the bonus of that
  // awakening, which is added to the passive's own value: 10 and a bonus of 5 show as 15.
  ItemData then;
  then.ItemType = weapon;
  then.awake = awake;
  auto value = passive->value + DataManager::GetEquipSubAddStatVal(then, Defines::ItemEquipGroupType::IngnitionWeapon,
                                                                   row->rarity, row->itemTier, passive->statType);
  auto effect = Format(GameTexts::GetStatTypeString(passive->statType),
                       GameTexts::GetStatValueToString(passive->statType, value));
  return Format(Managers::String().GetString(FromTheStart), effect);  // the value stands within the name
}
std::string PassiveSkillText(std::int64_t skillID, int level, std::string_view color) {
  auto skill = Tables().Skillinfo.Find(&SkillinfoScript::skillID, skillID);
  // An unknown skill id gives an empty text, not an error.
  if (!skill) return "";
  return GameTexts::GetSkillDesc(skill->descID, Tables().UnitSkillArg.All(&UnitSkillArgScript::skillID, skillID), level,
                                 0, color);
}

void AwakeStatDescUI::Init(const Option& option, int index) {
  ShowStripe(back, index);
  bool passive = option.stat == EStatType::PASSIVE;
  // For a PASSIVE stat both values are skill ids, so their difference means nothing; that is why
  // the offset is hidden and the method returns before writing it.
  auto gain = option.value - option.first;
  stat1ValueText->node().SetActive(!passive);
  if (stat1OffsetText) stat1OffsetText->node().SetActive(!passive && gain > 0);
  // Skill levels start at 1 and awakenings at 0, so an item without awakening shows level 1.
  if (passive) return stat1TitleText->SetPlain(PassiveSkillText(option.value, option.awake + 1, "#539D6F"));
  BaseStatDesc::Init(option.stat, option.value, option.unitID);
  if (stat1OffsetText) stat1OffsetText->SetText(GameTexts::GetStatValueToString(option.stat, gain));
}

// Unlike Init, this writes next itself into the offset text, not the difference from value. A next
// of 0 or less means there is no further step and hides the text.
void AwakeStatDescUI::InitNext(EStatType stat, std::int64_t value, std::int64_t next, int awake, int unitID) {
  bool passive = stat == EStatType::PASSIVE;
  stat1ValueText->node().SetActive(!passive);
  if (stat1OffsetText) stat1OffsetText->node().SetActive(!passive && next > 0);
  // A passive has one text for both states, so the next skill's description replaces the current
  // one if there is a next.
  if (passive) return stat1TitleText->SetPlain(PassiveSkillText(next > 0 ? next : value, awake + 1, "#539D6F"));
  BaseStatDesc::Init(stat, value, unitID);
  if (stat1OffsetText) stat1OffsetText->SetText(GameTexts::GetStatValueToString(stat, next));
}

void IgnitionAwakeStatDescUI::Init(const EquipIgnitionSubStatScript& option, std::int64_t value, int awake, int index) {
  ShowStripe(back, index);
  // An option opens at its own awakening count: with openAwake 3 it is grey at 2 and coloured from
  // 3 on.
  bool passive = option.statType == EStatType::PASSIVE, open = awake >= option.openAwake;
  passiveText->node().SetActive(passive);
  stat1TitleText->node().SetActive(!passive);
  stat1ValueText->node().SetActive(!passive);
  // The skill id is read from the option row, while the value parameter is used only for ordinary
  // stats.
  if (passive) passiveText->SetText(PassiveSkillText(option.value, awake + 1));
  else BaseStatDesc::Init(option.statType, value);
  stat1TitleText->SetColor(open ? awakeActiveColor : diactiveColor);
  stat1ValueText->SetColor(open ? passiveActiveColor : diactiveColor);

  transcendList_.Clear();
  awake0Obj->SetActive(option.basePassive);
  int rarity = DataManager::GetItemRarity(option.equipID);
  // Adds one icon per awakening needed, so openAwake 3 gives three. A base passive gets none,
  // since awake0Obj stands in their place. The icons load in the background and may appear after
  // the line does.
  for (int i = 0; i < option.openAwake && !option.basePassive; ++i)
    Run(Icons::LoadWeaponGradeIconAsync(&transcendList_.Add(), rarity, Icons::GradeSize::M));
}

void SetStatDescUI::Init(const EquipSetStatScript& bonus, int index) {
  ShowStripe(back, index);
  // Hides the increase that a reused line may still show. A caller that wants one must call
  // ShowIncrease after Init, when stat_ holds the new stat by which the amount is formatted.
  ShowIncrease(0);
  stat_ = bonus.statType;
  bool passive = stat_ == EStatType::PASSIVE;
  setIndexValueText->SetText(bonus.count);
  passiveText->node().SetActive(passive);
  stat1TitleText->node().SetActive(!passive);
  stat1ValueText->node().SetActive(!passive);
  if (passive) passiveText->SetText(PassiveSkillText(bonus.Value, 1));
  else BaseStatDesc::Init(bonus.statType, bonus.Value);
}
void SetStatDescUI::ShowReached(bool reached) {
  // Colours all four texts, hidden ones too, so it doesn't matter whether the line shows a stat or
  // a skill.
  for (auto* text : {&setIndexValueText, &passiveText, &stat1TitleText, &stat1ValueText})
    (*text)->SetColor(reached ? activeColor : diactiveColor);
}
void SetStatDescUI::ShowIncrease(std::int64_t increase) {
  if (!increaseValueText) return;
  increaseValueText->node().SetActive(increase != 0);
  increaseValueText->SetText(GameTexts::GetStatValueToString(stat_, increase));
}
