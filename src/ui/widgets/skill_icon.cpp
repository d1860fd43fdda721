/*
 * Shows the icon of one kind of skill and opens its tooltip on a tap. Init picks the skill and
 * keeps it with its level; the tap handler reads both only when it is touched, so it follows each
 * later Init. A function apart draws the icon of a skill that another unit teaches.
 */
#include "ui/widgets/skill_icon.hpp"

#include "state/icons.hpp"
#include "state/units/regions.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/tip_at.hpp"

static const Registered<SkillIconUI> registered("SkillIconUI");

void SkillIconUI::Start() {
  skillIcon->clicked.SubscribeFirst(0.3, this, [this] {
    if (!skill_) return;
    auto tooltip = New<PBToolTipTouchOff>();
    tooltip->type = Define::ETOOLTIP_TYPE::PopupSkillTooltip;
    tooltip->skillID = skill_->skillID;
    tooltip->skillLevel = skillLevel_;
    ShowTipAt(skillIcon->node(), tooltip);
  });
}

void SkillIconUI::Init(int unitID, List<Ref<SkillinfoScript>> skills, int skillLevel) {
  // A list that was not given is replaced by the unit's own skills; one given but empty stays
  // empty, and the icon is hidden.
  if (!skills.Present()) skills = DataManager::GetSkillList(unitID);
  // The first skill of the kind is taken.
  auto found = std::ranges::find_if(skills, [this](auto& skill) { return skill->skillType == skillType; });
  skill_ = found == skills.end() ? nullptr : *found;
  skillLevel_ = skillLevel;
  node().SetActive(bool(skill_));
  if (skill_) Run(Icons::GetBattleSkillIconImage(skillIcon->node().Get<Image>(), unitID, skillType, "_b"));
}

void ShowFriendshipSkill(const SkillinfoScript& skill, Handle<Image> icon, Handle<Image> region,
                         const std::string& regionStyle) {
  auto friendly = DataManager::GetUnitInfo(DataManager::GetSkillOwner(skill));
  if (!friendly) return;
  Start(Icons::LoadRegionTypeAsync(region, DataManagerExtension::GetUnitRegion(*friendly), regionStyle));
  Start(Icons::GetBattleSkillIconImage(icon, friendly->unitID, skill.skillType, "_b"));
}
