#pragma once
// An ancient with his skills: the chosen one is explained at its highest level, and its movie plays on and on.
#include "engine/audio/movie.hpp"
#include "engine/ui/controls.hpp"
#include "ui/items/featured_item.hpp"

class AncientSkillToggle final : public Component {
 public:
  Setting<Defines::SkillType> skillKind{this, "skillKind"};
  Link<Image> skillIcon{this, "skillIcon"};
  Link<Toggle> skillToggle{this, "skillToggle"};
  Ref<SkillinfoScript> skill;                                // none: the unit has none of this kind
  void Init(int unitID);
};

class AncientSkillView final : public Component {
 public:
  Link<FeaturedItem> featured{this, "featured"};
  Links<AncientSkillToggle> ancientSkillToggles{this, "ancientSkillToggles"};
  Link<Image> skillType{this, "skillType"};
  Link<ZWTMPro> skillNameText{this, "skillNameText"}, skillDescriptText{this, "skillDescriptText"};
  Link<Node> medaiPlayParent{this, "medaiPlayParent"};       // hidden when there is no movie
  Link<MoviePlayer> currentMediaPlayer{this, "currentMediaPlayer"};
  Setting<std::string> path{this, "path", "skill/{0}.mkv"};

  void Show(int unitID);                                     // with the skill in the same place as before
  void StopMovie() { currentMediaPlayer->Stop(); }

 private:
  void Start() override;
  void ShowSkill(const SkillinfoScript& skill);
  int unitID_ = 0;
};
