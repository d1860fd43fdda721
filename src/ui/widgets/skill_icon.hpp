#pragma once
// The icon of one kind of a unit's skills; a tap tells what the skill does.
#include "engine/ui/controls.hpp"

class SkillIconUI final : public Component {
 public:
  Link<Button> skillIcon{this, "skillIcon"};  // its image is the icon
  Setting<Defines::SkillType> skillType{this, "skillType"};
  Link<Toggle> onoffToggle{this, "onoffToggle"};  // of screens that switch skills
  static constexpr int AsLearned = -1;            // the level at which the player has it

  // Hidden when none of the skills is of its kind. Without skills it shows the unit's own.
  void Init(int unitID, List<Ref<SkillinfoScript>> skills = {}, int skillLevel = AsLearned);

 private:
  void Start() override;
  Ref<SkillinfoScript> skill_;
  int skillLevel_ = AsLearned;
};

// A skill that friendship teaches: the friend's icon for it, and his region. Left as they are when nobody teaches it.
void ShowFriendshipSkill(const SkillinfoScript& skill, Handle<Image> icon, Handle<Image> region,
                         const std::string& regionStyle);
