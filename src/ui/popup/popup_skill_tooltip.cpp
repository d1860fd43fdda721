// What a skill does at the level at which its unit has it.
#include "core/zelv_setting.hpp"
#include "engine/ui/controls.hpp"
#include "model/popups/common.hpp"
#include "state/icons.hpp"
#include "state/units/skill_growth.hpp"
#include "state/units/skills.hpp"
#include "state/units/units.hpp"
#include "ui/popup/tooltip_panel.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/zw_tmpro.hpp"

// Fills a tooltip with the name, level, description and icons of one skill. Init looks the skill
// up in the tables, settles its level and the bonus of the unit, then sets the texts and starts
// loading the three images without waiting for them. An unknown skill leaves the panel as it was.
class PopupSkillTooltip final : public TooltipPanel {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, titleDesc{this, "titleDesc"}, levelText{this, "levelText"};
  Link<Image> iconBack{this, "iconBack"}, icon{this, "icon"}, typeIcon{this, "typeIcon"};
  Link<Button> closeBtn{this, "closeBtn"};

  void Init(const PBToolTipTouchOff& arg) override {
    auto skill = Tables().Skillinfo.Find(&SkillinfoScript::skillID, arg.skillID);
    if (!skill) return;
    auto learned = ZKUserInfo::GetSkillDataInfo(arg.skillID);
    // A level of 0 or more is taken as given. A negative one stands for the level learned, at
    // least 1, and 1 when the skill isn't learned.
    int level = arg.skillLevel >= 0 ? arg.skillLevel : std::max(1, learned ? learned->skillLevel : 1);
    int bonus = arg.unitID > 0 ? ZKUserInfo::GetSkillBonus(*skill, level, ZKUserInfo::GetUnitInfo(arg.unitID)) : 0;
    titleText->SetStringID(skill->nameID);
    // The description counts the bonus in while the label keeps it apart: level 3 with a bonus of
    // 2 is described as level 5 and labelled 3+2.
    titleDesc->SetText(GameTexts::GetSkillDesc(
        skill->descID, Tables().UnitSkillArg.All(&UnitSkillArgScript::skillID, arg.skillID), level + bonus, 0));
    levelText->SetText(bonus > 0 ? fmt::format("{}+{}", level, bonus) : std::to_string(level));
    levelText->SetColor(bonus > 0 ? ZelvSetting::Instance().BLUE : Color());
    Run(Icons::GetIconSkillTypeTextImage(typeIcon, skill->skillType));
    Run(Icons::GetBattleSkillIconImage(icon, DataManager::GetSkillOwner(*skill), skill->skillType, "_b"));
    Run(Icons::GetBattleSkillBackIconImage(iconBack, skill->skillType,
                                           Define::IconFrameDependUIType::UnitInfoToolTipUI));
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [] { CloseTooltip(); });
  }
};

static const Registered<PopupSkillTooltip> registered("PopupSkillTooltip");
