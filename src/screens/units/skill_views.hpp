#pragma once
// The skills of a unit: a list to choose from, and what one of them does at some level.
#include "engine/event.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

// The skills that can grow, in the order of the list. That of an ancient unit comes with a negative id: it is
// only looked at.
List<Ref<SkillinfoScript>> GrowingSkills(int unitID);

class UnitSkillScrollViewItem final : public BaseScrollViewItem<Ref<SkillinfoScript>> {
 public:
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<Image> profile{this, "profile"}, iconFrame{this, "iconFrame"},
      battleSkillIcon{this, "battleSkillIcon"};
  Link<Node> selectObj{this, "selectObj"},
      skillLearnObj{this, "skillLearnObj"};  // the book that teaches it is there
  Ref<SkillinfoScript> infoScript;
  void Init(const Ref<SkillinfoScript>& skill, int index) override;

 private:
  void ShowNotLearnt(const SkillinfoScript& skill, int id);
};

class UnitSkillScrollView final : public BaseRemindScrollView<UnitSkillScrollViewItem, Ref<SkillinfoScript>> {
 public:
  void Follow(Value<int>& skill);  // a tap sets it
  void ShowSelected();

 private:
  void InitFirstItem(UnitSkillScrollViewItem& item) override;
  void InitItem(UnitSkillScrollViewItem& item, const Ref<SkillinfoScript>& skill, int index) override;
  Value<int>* selectSkill_ = nullptr;
};

// What an awakening or a story adds to a skill, grey until the unit is so far.
class SkillAbilityLine : public Component {
 public:
  Link<ZWTMPro> awakeText{this, "awakeText"},
      awakePassiveText{this, "awakePassiveText"};  // what it takes, and what it does
  Link<Image> awakeImage{this, "awakeImage"};
  Link<Node> lockImage{this, "lockImage"};
  Setting<Color> awakeActiveColor{this, "awakeActiveColor"}, passiveActiveColor{this, "passiveActiveColor"},
      diactiveColor{this, "diactiveColor"};

 protected:
  void Show(int needed, std::string text, bool unlocked);
};
class UnitAwakeStatDesc final : public SkillAbilityLine {
 public:
  Setting<bool> awakeAddAbility{this, "awakeAddAbility", false};  // the second such ability
  void Init(int unitID, int awake, int level, const SkillinfoScript& skill);
};
class UnitFriendshipStoryStatDesc final : public SkillAbilityLine {
 public:
  void Init(int unitID, int storiesCleared, int level, const SkillinfoScript& skill);
};

class UnitSkillDescUI final : public Component {
 public:
  Link<ZWTMPro> coolTimeText{this, "coolTimeText"}, spText{this, "spText"}, addSpText{this, "addSpText"},
      skillDesc{this, "skillDesc"};
  Link<Node> awakeSkillObj{this, "awakeSkillObj"}, friendShipStatObj{this, "friendShipStatObj"};
  Link<UnitAwakeStatDesc> awakeStat1{this, "awakeStat1"}, awakeStat2{this, "awakeStat2"};
  Link<UnitFriendshipStoryStatDesc> friendShipawakeStat{this, "friendShipawakeStat"};

  void UpdateUI(const UnitData& unit, int level, int skillID);

 private:
  Task<> ShowBattleValues(int unitID,
                          Ref<SkillinfoScript> skill);  // they stand with what the unit is in battle
  Ref<SkillinfoScript> shown_;
};
