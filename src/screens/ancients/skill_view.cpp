/*
 * Shows an ancient's skills as a set of toggles and explains the one that is on. Show hands the
 * unit to each toggle, which finds its skill or hides itself, and then settles which one to
 * present. ShowSkill fills in the texts and starts the movie; later clicks reach it through the
 * subscriptions made in Start.
 */
#include "screens/ancients/skill_view.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/units/skills.hpp"
#include "tables/constants.hpp"
#include "ui/extension/movies.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

void AncientSkillToggle::Init(int unitID) {
  skill = nullptr;
  for (auto& row : DataManager::GetSkillList(unitID)) if (!skill && row->skillType == skillKind) skill = row;
  node().SetActive(bool(skill));
  if (skill) Run(Icons::GetBattleSkillIconImage(skillIcon, unitID, skillKind, "_b"));
}

void AncientSkillView::Start() {
  for (auto& one : ancientSkillToggles)
    one->skillToggle->isOn.Changed().Subscribe(this, [this, &one = *one](bool on) {
      if (on && one.skill) ShowSkill(*one.skill);
    });
  currentMediaPlayer->Finished.Subscribe(this, [this] { currentMediaPlayer->Play(); });
}

void AncientSkillView::Show(int unitID) {
  unitID_ = unitID;
  featured->Show(ExtendedHelper::GetItemTypeNum(ItemType::Unit, unitID));
  AncientSkillToggle* chosen = nullptr;
  for (auto& one : ancientSkillToggles) {
    one->Init(unitID);
    // The toggle that is on wins, otherwise the first with a skill. With B on among A, B and C, A
    // is taken first and B replaces it.
    if (one->skill && (!chosen || one->skillToggle->isOn)) chosen = one.get();
  }
  if (!chosen) return;
  // Setting a toggle that is already on would bring no change and leave the previous unit's skill
  // on display.
  if (chosen->skillToggle->isOn) ShowSkill(*chosen->skill);
  else chosen->skillToggle->isOn.Set(true);                  // which shows it
}
void AncientSkillView::ShowSkill(const SkillinfoScript& skill) {
  auto highest = DataManager::GetConstValue(
      skill.skillType == SkillType::Metamorphosis ? ConstDefType::IgnitionSkillMax : ConstDefType::SkillMaxLevel);
  skillNameText->SetStringID(skill.nameID);
  skillDescriptText->SetPlain(GameTexts::GetSkillDesc(
      skill.descID, Tables().UnitSkillArg.All(&UnitSkillArgScript::skillID, skill.skillID), int(highest), 0));
  Run(Icons::GetIconSkillTypeTextImage(skillType, skill.skillType));
  // Made active first so that the movie does not start inside a hidden node. For unit 111 and a
  // skill type of 4, the default path gives skill/111_4.mkv.
  medaiPlayParent->SetActive(true);
  medaiPlayParent->SetActive(ExtendedHelper::PlayMovie(
      *currentMediaPlayer, Format(path.value, fmt::format("{}_{}", unitID_, int(skill.skillType)))));
}

static const Registered<AncientSkillToggle> toggle("AncientSkillToggle");
static const Registered<AncientSkillView> view("AncientSkillView");
