#include "ui/widgets/skill_icon.hpp"

#include "engine/ui/canvas.hpp"
#include "model/popups/common.hpp"
#include "state/icons.hpp"
#include "state/units/friendship_levels.hpp"

static const Registered<SkillIconUI> registered("SkillIconUI");

void SkillIconUI::Start() {
  skillIcon->clicked.SubscribeFirst(0.3, this, [this] {
    auto* canvas = skillIcon->node().GetInParents<Canvas>();
    if (!canvas || !skill_) return;
    auto at = canvas->Root().ToScreen(skillIcon->node().WorldPosition());
    auto tooltip = New<PBToolTipTouchOff>();
    tooltip->type = Define::ETOOLTIP_TYPE::PopupSkillTooltip;
    tooltip->position = {at.x, at.y, 0};
    tooltip->skillID = skill_->skillID;
    tooltip->skillLevel = skillLevel_;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupToolTipTouchOff, tooltip, false);
  });
}

void SkillIconUI::Init(int unitID, List<Ref<SkillinfoScript>> skills, int skillLevel) {
  if (!skills.Present()) skills = DataManager::GetSkillList(unitID);
  auto found = std::ranges::find_if(skills, [this](auto& skill) { return skill->skillType == skillType; });
  skill_ = found == skills.end() ? nullptr : *found;
  skillLevel_ = skillLevel;
  node().SetActive(bool(skill_));
  if (skill_) Run(Icons::GetBattleSkillIconImage(skillIcon->node().Get<Image>(), unitID, skillType, "_b"));
}
