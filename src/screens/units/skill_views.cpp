/*
 * Draws a unit's skills as a list and explains one of them: its text at the current level, what
 * awakening and stories add, and its battle values. The list doesn't own the selection; it works
 * through a pointer handed over by Follow, which has to run before items are set up, clicked or
 * scrolled to. The description looks its skill up by ID in GrowingSkills, fills the texts at once,
 * and adds cooldowns and similar numbers later, when the unit's prefab has loaded. The lines for
 * awakening and stories take both their threshold and their text values from the additional number
 * of the skill's arguments.
 */
#include "screens/units/skill_views.hpp"

#include <set>

#include "battle/unit/settings.hpp"
#include "battle/unit/unit.hpp"
#include "core/resource_manager.hpp"
#include "core/zelv_setting.hpp"
#include "engine/tween.hpp"
#include "engine/ui/controls.hpp"
#include "model/rules/stats.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/server_events.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/skill_growth.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "ui/lists/scroll_to_item.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

static const Registered<UnitSkillScrollViewItem> item("UnitSkillScrollViewItem");
static const Registered<UnitSkillScrollView> list("UnitSkillScrollView");
static const Registered<UnitAwakeStatDesc> awakenLine("UnitAwakeStatDesc");
static const Registered<UnitFriendshipStoryStatDesc> storyLine("UnitFriendshipStoryStatDesc");
static const Registered<UnitSkillDescUI> description("UnitSkillDescUI");

// The list --------------------------------------------------------------------------------------

List<Ref<SkillinfoScript>> GrowingSkills(int unitID) {
  std::vector<Ref<SkillinfoScript>> skills;
  for (auto& skill : DataManager::GetSkillList(unitID))
    if (DataManagerExtension::IsSkillCanLevelUp(skill->skillType)) skills.push_back(skill);
  // Sorted by the order of the types, and by ID where that is equal, so the result doesn't depend
  // on the order of the table.
  std::ranges::sort(skills, {},
                    [](auto& skill) { return std::pair(Extension::SkillTypeOrder(skill->skillType), skill->skillID); });
  auto ancient = DataManager::GetUnitRarity(unitID) == ItemRarity::Ancient
                     ? Tables().AncientSkillinfo.Find(&AncientSkillinfoScript::unitID, unitID)
                     : nullptr;
  // The ancient skill only joins others; a unit with no skills that grow gets an empty list.
  if (ancient && !skills.empty()) {
    skills.push_back(DataManagerExtension::AncientSkillinfoConvert(*ancient, true));
    // The stable sort puts the skill just added behind those of equal order: with orders 1, 2, 3
    // and an ancient skill of order 2, it lands third.
    std::ranges::stable_sort(skills, {}, [](auto& skill) { return Extension::SkillTypeOrder(skill->skillType); });
  }
  auto result = List<Ref<SkillinfoScript>>::Empty();
  for (auto& skill : skills) result.push_back(skill);
  return result;
}

void UnitSkillScrollViewItem::Init(const Ref<SkillinfoScript>& skill, int) {
  infoScript = skill;
  // IDs can be negative, and the tables and the level know only the positive number: -501 is
  // looked up as 501. If no owner is found for such an ID, the ancient table supplies it.
  int id = std::abs(skill->skillID), owner = DataManager::GetSkillOwner(*skill);
  if (!owner && skill->skillID < 0)
    if (auto ancient = Tables().AncientSkillinfo.Find(&AncientSkillinfoScript::skillID, id)) owner = ancient->unitID;
  Run(Icons::GetBattleSkillIconImage(profile, owner, skill->skillType, "_b"));
  Run(Icons::GetBattleSkillBackIconImage(iconFrame, skill->skillType, Define::IconFrameDependUIType::UnitSkillUI));
  Run(Icons::GetIconSkillTypeTextImage(battleSkillIcon, skill->skillType));
  // Items are filled again for other rows, so the grey and the learning mark of an earlier one
  // have to be cleared before the early return below.
  profile->material = nullptr;
  skillLearnObj->SetActive(false);
  int level = ZKUserInfo::GetSkillLevel(id);
  // Level 0 means the skill isn't learnt.
  if (!level) return ShowNotLearnt(*skill, id);
  int bonus = ZKUserInfo::GetSkillBonus(*skill, level, ZKUserInfo::GetUnitInfo(owner));
  levelText->SetColor(bonus > 0 ? ZelvSetting::Instance().BLUE : Color());
  // Level 5 with a bonus of 2 reads 5+2 in blue; without a bonus it is a plain 5.
  levelText->SetText(bonus > 0 ? fmt::format("{}+{}", level, bonus) : std::to_string(level));
}
void UnitSkillScrollViewItem::ShowNotLearnt(const SkillinfoScript& skill, int id) {
  bool taught = DataManagerExtension::IsFriendShipSkill(skill.skillType);
  levelText->SetColor({});
  // Friendship skills have to be taught, so they stand at 0 and turn grey. The others count as
  // level 1 even without a stored level.
  levelText->SetText(taught ? 0 : 1);
  if (!taught) return;
  profile->material = Material::Gray();
  // The mark appears only when the player holds the book for this skill.
  skillLearnObj->SetActive(ZKUserInfo::GetResourceValue(DataManager::GetSkillBook(id)) > 0);
}

void UnitSkillScrollView::Follow(Value<int>& skill) {
  // Only the address is kept, so the value has to outlive this list.
  selectSkill_ = &skill;
  skill.Changed().Subscribe(this, [this](int id) {
    for (auto& item : GetItem()) {
      bool selected = item->infoScript->skillID == id;
      // Tested before the mark is set below, so only an item that becomes selected jumps, and not
      // one that already was.
      if (selected && !item->selectObj->ActiveSelf())
        Tween::PunchScale(item->iconFrame->node(), {0.1f, 0.1f, 0}, 0.3f, 2, 0.5f);
      item->selectObj->SetActive(selected);
    }
  });
}
void UnitSkillScrollView::ShowSelected() {
  for (auto& item : GetItem())
    if (item->infoScript->skillID == selectSkill_->Get()) Run(ScrollToItem(View(), item->node()));
}
void UnitSkillScrollView::InitFirstItem(UnitSkillScrollViewItem& item) {
  // The ID is read at the click, so an item that has been given another row selects the row it
  // shows now.
  item.node().GetOrAdd<Button>().clicked.SubscribeFirst(
      1, this, [this, &item] { selectSkill_->Set(item.infoScript->skillID); });
}
void UnitSkillScrollView::InitItem(UnitSkillScrollViewItem& item, const Ref<SkillinfoScript>& skill, int index) {
  BaseScrollView::InitItem(item, skill, index);
  // The subscription acts only on changes, so an item filled afterwards has to take its mark from
  // the current value.
  item.selectObj->SetActive(skill->skillID == selectSkill_->Get());
}

// What growth adds ------------------------------------------------------------------------------

// The values that belong to a skill's extra abilities have a number of their own: the awakening that opens
// it, or for stories 100 and the story.
static constexpr int FirstStory = 100;

// The result points into the list passed in, which is why the callers keep that list in a variable
// for as long as they use it. Null means the unit has no arguments for this kind.
static const UnitSkillInfo* ArgsOf(const List<UnitSkillInfo>& skills, SkillType kind) {
  for (auto& skill : skills)
    if (skill.skillType == kind) return &skill;
  return nullptr;
}
static std::vector<int> Additions(const UnitSkillInfo& skill) {
  // A set gives each number once and in ascending order, which the lookups by place and by bound
  // below depend on.
  std::set<int> numbers;
  for (auto& arg : skill.args) numbers.insert(arg->additional);
  return {numbers.begin(), numbers.end()};
}
static List<Ref<UnitSkillArgScript>> ListOf(const UnitSkillInfo& skill) {
  auto args = List<Ref<UnitSkillArgScript>>::Empty();
  for (auto& arg : skill.args) args.push_back(arg);
  return args;
}

void SkillAbilityLine::Show(int needed, std::string text, bool unlocked) {
  // An earlier Init may have hidden the line for a skill without this ability.
  node().SetActive(true);
  awakeText->SetText(needed);
  awakePassiveText->SetPlain(std::move(text));
  lockImage->SetActive(!unlocked);
  awakeImage->material = unlocked ? nullptr : Material::Gray();
  awakeText->SetColor(unlocked ? awakeActiveColor : diactiveColor);
  awakePassiveText->SetColor(unlocked ? passiveActiveColor : diactiveColor);
}
void UnitAwakeStatDesc::Init(int unitID, int awake, int level, const SkillinfoScript& skill) {
  auto skills = DataManager::GetSkillArg(unitID);
  auto* args = ArgsOf(skills, skill.skillType);
  auto additions = args ? Additions(*args) : std::vector<int>();
  // With additions 0, 3 and 6, place 0 holds the skill's own values, the first line takes 3 and
  // the second 6. At awakening 4 the first is open and the second locked. Too few numbers hide the
  // line.
  std::size_t place = awakeAddAbility ? 2 : 1;
  if (additions.size() <= place) return node().SetActive(false);
  int needed = additions[place];
  Show(needed,
       GameTexts::GetSkillDesc(awakeAddAbility ? skill.addDescID2 : skill.addDescID, ListOf(*args), level, needed),
       awake >= needed);
}
void UnitFriendshipStoryStatDesc::Init(int unitID, int storiesCleared, int level, const SkillinfoScript& skill) {
  auto skills = DataManager::GetSkillArg(unitID);
  auto* args = ArgsOf(skills, skill.skillType);
  auto additions = args ? Additions(*args) : std::vector<int>();
  // Finds the first number above 100: from 0, 3, 102 it takes 102, which is story 2. The player
  // sees 2 and it is compared with the stories cleared, while the text values are looked up with
  // the full 102.
  auto first = std::ranges::upper_bound(additions, FirstStory);
  if (first == additions.end()) return node().SetActive(false);
  Show(*first - FirstStory, GameTexts::GetSkillDesc(skill.addDescID3, ListOf(*args), level, *first),
       storiesCleared >= *first - FirstStory);
}

// What it does ----------------------------------------------------------------------------------

void UnitSkillDescUI::UpdateUI(const UnitData& unit, int level, int skillID) {
  auto skills = GrowingSkills(unit.UnitID);
  auto found = std::ranges::find(skills, skillID, [](auto& skill) { return skill->skillID; });
  // An ID that isn't among the unit's skills leaves the last description standing.
  if (found == skills.end()) return;
  // The battle values are hidden only when the skill changes. When the same row is drawn again,
  // say at a new level, they stay visible while the prefab loads.
  if (shown_ != *found)
    for (auto* text : {&coolTimeText, &spText, &addSpText}) (*text)->node().SetActive(false);
  shown_ = *found;
  auto& skill = *shown_;
  auto args = Tables().UnitSkillArg.All(&UnitSkillArgScript::skillID, std::abs(skillID));
  // The 0 picks the skill's own values, without those of an extra ability.
  skillDesc->SetPlain(GameTexts::GetSkillDesc(skill.descID, args, level, 0));

  // The story part needs both a text for it and a unit whose friendship buff isn't locked.
  bool stories = skill.addDescID3 > 0 && !ZKUserInfo::IsUnitFriendShipBuffLock(unit.UnitID);
  awakeSkillObj->SetActive(skill.addDescID > 0);
  awakeStat1->node().SetActive(skill.addDescID > 0);
  awakeStat2->node().SetActive(skill.addDescID2 > 0);
  friendShipStatObj->SetActive(stories);
  friendShipawakeStat->node().SetActive(stories);
  if (skill.addDescID > 0) awakeStat1->Init(unit.UnitID, unit.awake, level, skill);
  if (skill.addDescID2 > 0) awakeStat2->Init(unit.UnitID, unit.awake, level, skill);
  if (stories) friendShipawakeStat->Init(unit.UnitID, unit.friendShipStoryClear, level, skill);
  Run(ShowBattleValues(unit.UnitID, shown_));
}

// Runs beside UpdateUI and may finish long after it. The skill is taken by value, so the coroutine
// holds its own reference across the wait.
Task<> UnitSkillDescUI::ShowBattleValues(int unitID, Ref<SkillinfoScript> skill) {
  using enum SkillType;
  auto kind = skill->skillType;
  bool active = kind == GodsWarter1 || kind == GodsWarter2;
  auto row = DataManager::GetUnitInfo(unitID);
  if (!row) co_return;
  auto unit = co_await Managers::Resource().LoadAsyncGameObject(
      "player/" + row->assetPath.str() + "/" + row->prefabName.str(), "bolt_" + row->prefabName.str() + ".prefab");
  // By now another skill may have been chosen. Its values must not be overwritten by a late load,
  // so the result is dropped unless this skill is still the one shown.
  auto* logic = unit && skill == shown_ ? unit->Original().Get<UnitLogic>() : nullptr;
  if (!logic) co_return;
  const UnitStatSO& stats = logic->statSo;
  auto showCoolTime = [&](double seconds) {
    coolTimeText->node().SetActive(true);
    coolTimeText->SetText(seconds);
  };
  if (active) {
    // The two active skills share one array, GodsWarter1 at 0 and GodsWarter2 at 1.
    auto& settings = stats.activeSkill[kind == GodsWarter1 ? 0 : 1];
    showCoolTime(settings.coolTime);
    addSpText->node().SetActive(true);
    addSpText->SetText(settings.addSp);
  }
  if (kind == Passive) showCoolTime(stats.passiveCoolTime);
  if (kind == UltimateSkill) showCoolTime(stats.ultimateSkill.coolTime);
  // This kind has no cooldown in the stats, so 0 is shown for it.
  if (kind == FriendShipPassive) showCoolTime(0);
  // A unit can have several of these, so the cooldown is taken from the entry with the same ID; if
  // none matches, the field stays hidden.
  if (kind == FriendShip)
    for (auto& taught : stats.listFriendshipSkill)
      if (taught.id == skill->skillID) showCoolTime(taught.cooltime);
  if (kind == Metamorphosis) {
    spText->node().SetActive(true);
    spText->SetText(stats.ultimateSkill.gage);
  }
}
