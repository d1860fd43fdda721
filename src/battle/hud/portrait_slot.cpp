// A portrait in the party, on which the skills show that its unit uses.
#include "battle/hud/party_slot.hpp"
#include "battle/unit/unit.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/icons.hpp"

using Defines::SkillType;

namespace {

// Fills in the steps of PartySlot for one place: ShowSlot sets the pictures by unit number, Take
// binds a unit, Follow copies its state into the display, and Fell clears what must not outlast
// it. ShowSkill asks IconOf whose picture belongs to the state the unit went into.
class IngamePartyUI final : public PartySlot {
 public:
  Link<Node> weaponSkillParent{this, "weaponSkillParent"}, leaderObj{this, "leaderObj", Optional};
  Link<Image> weaponSkillImage{this, "weaponSkillImage", Optional},
      weaponSkillTimerGauge{this, "weaponSkillTimerGauge", Optional};
  Link<Image> skillIconImage{this, "skillIconImage", Optional},
      skillCancleIconImage{this, "skillCancleIconImage", Optional};

 private:
  void ShowSlot(int unitID) override {
    Run(Icons::LoadResourceIconAsync(profile, ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unitID),
                                     Icons::Scale::Medium));
    if (weaponSkillImage) Run(Icons::GetBattleSkillIconImage(weaponSkillImage, unitID, SkillType::UltimateSkill, "_b"));
  }
  void Take(UnitLogic& unit) override {
    PartySlot::Take(unit);
    // Fell hides this picture, so a unit that takes the place has to bring it back.
    Show(weaponSkillImage, true);
    if (elementTypeImg) Run(Icons::LoadRegionTypeAsync(elementTypeImg, unit.GetUnitRegion(), "a"));
  }
  void Follow(UnitLogic& unit) override {
    // The fill is the rate turned round: a rate of 0.25 fills 0.75 of the picture.
    if (weaponSkillTimerGauge) weaponSkillTimerGauge->fillAmount = 1 - unit.skills.RemainUltimateSkillCooltimeRate();
    bool leads = side_->GetLeader() == &unit;
    Show(leaderObj, leads);
    // The leader's place bears his mark instead of the weapon skill, so the two are switched
    // against each other.
    weaponSkillParent->SetActive(!leads);
    Show(skillCancleIconImage, unit.effects.CurrentCc() != CcType::NONE);
  }
  void Fell() override {
    for (auto* part : {&weaponSkillImage, &skillCancleIconImage}) Show(*part, false);
    Show(leaderObj, false);
  }

  void ShowSkill(UnitLogic& unit, EUNIT_STATE state) override {
    if (auto icon = IconOf(unit, state); icon.second != SkillType::None && skillIconImage)
      Run(LoadAndFlip(icon.first, icon.second));
  }
  // The turn waits for the load, or it would run while the icon still showed the skill before.
  Task<> LoadAndFlip(int unitID, SkillType skill) {
    co_await Icons::GetBattleSkillIconImage(skillIconImage, unitID, skill, "_b");
    Flip(*skillIconImage);
  }
  // Whose it is, and which; a friendship skill is known by the friend.
  static std::pair<int, SkillType> IconOf(const UnitLogic& unit, EUNIT_STATE state) {
    static constexpr std::pair<EUNIT_STATE, SkillType> skills[] = {
        {EUNIT_STATE::ACTIVE_SKILL, SkillType::GodsWarter1},
        {EUNIT_STATE::ACTIVE_SKILL2, SkillType::GodsWarter2},
        {EUNIT_STATE::METAMORPHOSIS_SKILL, SkillType::Metamorphosis},
        {EUNIT_STATE::ULTIMATE_SKILL, SkillType::UltimateSkill}};
    // The unit's own skills are looked up first, as their states are single values; friendship
    // skills are worked out from their distance below.
    if (auto skill = std::ranges::find(skills, state, [](auto& one) { return one.first; }); skill != std::end(skills))
      return {unit.UnitID(), skill->second};
    // Counts from the first friendship state, so the one after it gives place 1. States before it
    // give a negative place, which the range check keeps from becoming an index.
    int place = int(state) - int(EUNIT_STATE::FRIENDSHIP_ACTIVE1);
    auto* friendship =
        place >= 0 && place < UnitSkills::Friendship ? &unit.skills.friendship[std::size_t(place)].so : nullptr;
    auto row = friendship && *friendship
                   ? Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendShipSkillID, (*friendship)->id)
                   : nullptr;
    // No skill at the place, or no row for it, ends in None, and ShowSkill then leaves the icon as
    // it is.
    return row ? std::pair{int(row->friendshipUnit), SkillType::FriendShip} : std::pair{0, SkillType::None};
  }
};

}  // namespace
static const Registered<IngamePartyUI> registered("IngamePartyUI");
