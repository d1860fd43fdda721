// Places of the party with the skills of who stands there: the large one is the button for them.
#include "battle/hud/party_slot.hpp"
#include "battle/unit/unit.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "state/icons.hpp"
#include "state/units/regions.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/sparks.hpp"

using Defines::SkillType;

namespace {

// Makes the icon of the other shape stand out when the change begins. Grow switches the timer on,
// enlarges mask, picture and outline, and after a second lets them go back to their usual sizes.
// The timer stays on until OffMetamorphosis hides it.
class IngameMetamorphosisAni final : public Component {
 public:
  Link<Node> metamorphosisTimerObj{this, "metamorphosisTimerObj"};
  Link<Image> metamorphosisIconMask{this, "metamorphosisIconMask"},
      metamorphosisIconImage{this, "metamorphosisIconImage"},
      metamorphosisIconOutLine{this, "metamorphosisIconOutLine"};
  Setting<Vec2> maskSelectSize{this, "maskSelectSize"}, imageOnSize{this, "imageOnSize"},
      outlineOnSize{this, "outlineOnSize"};

  void OnMetamorphosis() { Run(Grow()); }
  void OffMetamorphosis() { metamorphosisTimerObj->SetActive(false); }

 private:
  void Awake() override {
    // Taken before any tween alters them, as Grow returns to these values. The order is mask,
    // picture, outline, the same as in Size and in the list that Grow passes.
    usual_ = {metamorphosisIconMask->rect().SizeDelta(), metamorphosisIconImage->rect().SizeDelta(),
              metamorphosisIconOutLine->rect().SizeDelta()};
  }
  Task<> Grow() {
    constexpr float High = 3, Low = -13;
    metamorphosisTimerObj->SetActive(true);
    Size({maskSelectSize, imageOnSize, outlineOnSize}, High);
    co_await Seconds(1);
    Size(usual_, Low);
  }
  // Pairs sizes with images by position, so a list in another order would give the mask the
  // outline's size. Only the picture is also moved up or down.
  void Size(const std::array<Vec2, 3>& sizes, float height) {
    constexpr float GrowSeconds = 0.2f;
    for (std::size_t i = 0; auto* image : {&metamorphosisIconMask, &metamorphosisIconImage, &metamorphosisIconOutLine})
      Tweens::Size((*image)->rect(), sizes[i++], GrowSeconds).SetEase(Ease::InBack);
    Tweens::AnchoredY(metamorphosisIconImage->rect(), height, GrowSeconds).SetEase(Ease::InBack);
  }
  std::array<Vec2, 3> usual_;
};

// A place that shows its unit's level, skills, recharge and change of shape. Take binds the unit
// and its damage event, Follow refreshes the display, and Fell undoes both. The changeable marks
// go through ShowShape, ShowMetamorphosis and ShowGauges, which share shaped_ and the state of
// metamorphosisSpObj. The large place builds on this one and reuses its gauge positions.
class IngamePartyUIVer2Mini : public PartySlot {
 public:
  Setting<bool> bDamageAni{this, "bDamageAni", true};        // shakes when he is hit
  Setting<Color> myTeamColor{this, "myTeamColor"}, enemyColor{this, "enemyColor"};
  Link<Node> skillEffect{this, "skillEffect", Optional}, specialskillEffect{this, "specialskillEffect", Optional},
      metamorphosisEffect{this, "metamorphosisEffect", Optional};
  Link<Image> skill1IconImage{this, "skill1IconImage"}, skill2IconImage{this, "skill2IconImage"},
      skillUltimateIconImage{this, "skillUltimateIconImage"};
  Link<IngameMetamorphosisAni> metaAni{this, "metaAni"};
  Link<Node> metamorphosisIconParent{this, "metamorphosisIconParent"},
      metamorphosisEndEffect{this, "metamorphosisEndEffect", Optional};
  Link<Label> metamorphosisTimer{this, "metamorphosisTimer"};
  // Rises as the ultimate skill recharges.
  Link<RectTransform> weaponSkillTimerGaugeRect{this, "weaponSkillTimerGaugeRect"};
  // Heights at which the gauge is full and empty; GaugePosition goes between them.
  Setting<float> weaponSkillTimerGaugeMax{this, "weaponSkillTimerGaugeMax", -50},
      weaponSkillTimerGaugeMin{this, "weaponSkillTimerGaugeMin", -200};
  Link<Node> metamorphosisSpObj{this, "metamorphosisSpObj", Optional};      // he can change his shape
  Link<Node> metamorphosisOffObj{this, "metamorphosisOffObj", Optional};    // and the player lets him
  Link<Node> metamorphosisAbleObj{this, "metamorphosisAbleObj", Optional};  // right now
  Link<ZWTMPro> metamorphosisSpText{this, "metamorphosisSpText", Optional};
  Setting<Color> lockColor{this, "lockColor", {0.5f, 0.5f, 0.5f, 1}}, ableColor{this, "ableColor"};
  Link<Node> weaponAbleEffect{this, "weaponAbleEffect", Optional};

 protected:
  void Start() override {
    PartySlot::Start();
    // A change to the unit standing here may alter its region, so the icon is loaded again, this
    // time from the unit's data rather than from the fighter.
    ZKUserInfo::my.OnChangeUnit.Subscribe(this, [this](int unitID) {
      if (targetUnit && elementTypeImg && unitID == targetUnit->UnitID())
        ShowRegion(DataManagerExtension::GetUnitRegion(*targetUnit->unitInfoScript));
    });
    Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto&) {
      if (!targetUnit) return;
      // The side has to take over the new choice first, because ShowShape reads it back through
      // CheckOffMetamorphosisSkill.
      side_->SetMetamorphosisOff(side_->playerData.partyType);
      ShowShape(*targetUnit);
    });
  }
  void ShowSlot(int unitID) override {
    hpProgress->color = TeamColour(*side_, myTeamColor, enemyColor);
    Run(Icons::GetBattleSkillIconImage(profile, unitID, SkillType::None, "_b"));
    Run(Icons::GetBattleSkillIconImage(metaAni->metamorphosisIconImage, unitID, SkillType::Metamorphosis, "_c"));
  }
  void Take(UnitLogic& unit) override {
    PartySlot::Take(unit);
    level_ = unit.GetLevel();
    ShowShape(unit);
    ShowRegion(unit.GetUnitRegion());
    // Ends the subscription to whoever stood here before, so that his hits don't shake the place
    // of the new unit.
    hurt_.End();
    hurt_ = unit.OnDamageEvent.Subscribe(this, [this](std::int64_t) { Shake(); });
    for (auto [icon, skill] : {std::pair{&skill1IconImage, SkillType::GodsWarter1},
                               {&skill2IconImage, SkillType::GodsWarter2},
                               {&skillUltimateIconImage, SkillType::UltimateSkill}})
      Run(Icons::GetBattleSkillIconImage(*icon, unit.UnitID(), skill, "_a"));
  }
  void Follow(UnitLogic& unit) override {
    if (levelText && std::exchange(level_, unit.GetLevel()) != level_) levelText->SetText(level_);
    // The time left is shown on each call, while the gauges below wait for their interval.
    ShowMetamorphosis(unit.skills.metamorphosisTime);
    // The gauges are refreshed at most about ten times a second of game time. The start value of
    // -1 lets the first call through at once.
    if (Clock::Game() - gaugeTime_ < 0.1) return;
    gaugeTime_ = Clock::Game();
    ShowGauges(unit);
  }
  // ShowMetamorphosis comes first: it may switch the end effect on for a unit that fell in its
  // other shape, and the loop then hides it. It also resets shaped_, so the next unit starts in
  // its usual shape.
  void Fell() override {
    hurt_.End();
    ShowMetamorphosis(0);
    for (auto* part :
         {&weaponAbleEffect, &metamorphosisSpObj, &metamorphosisOffObj, &metamorphosisAbleObj, &metamorphosisEndEffect})
      Show(*part, false);
  }

  // Flips the icon of the skill and lets a light shine on it. An ultimate skill has a light of its
  // own, and another one if the unit can change its shape, read from whether metamorphosisSpObj is
  // switched on. States other than these three are ignored.
  void ShowSkill(UnitLogic&, EUNIT_STATE state) override {
    bool shaped = metamorphosisSpObj && metamorphosisSpObj->ActiveSelf(),
         ultimate = state == EUNIT_STATE::ULTIMATE_SKILL;
    auto* icon = ultimate                              ? &skillUltimateIconImage
                 : state == EUNIT_STATE::ACTIVE_SKILL2 ? &skill2IconImage
                 : state == EUNIT_STATE::ACTIVE_SKILL  ? &skill1IconImage
                                                       : nullptr;
    if (!icon) return;
    auto& light = ultimate ? shaped ? metamorphosisEffect : specialskillEffect : skillEffect;
    if (light) Run(ShineFor(light, 0.8));
    Flip(**icon);
  }
  // With the default settings a share of 0 lies at -200, 0.5 at -125 and 1 at -50.
  float GaugePosition(float share) const {
    return weaponSkillTimerGaugeMin + (weaponSkillTimerGaugeMax - weaponSkillTimerGaugeMin) * share;
  }
  static void SetHeight(RectTransform& rect, float y) { rect.SetAnchoredPosition({rect.AnchoredPosition().x, y}); }

 private:
  void ShowRegion(Defines::UnitRegionType region) {
    if (elementTypeImg) Run(Icons::LoadRegionTypeAsync(elementTypeImg, region, "e"));
  }

  // Follows the player's choice for the unit's place in the formation, and writes what its
  // ultimate skill costs.
  void ShowShape(UnitLogic& unit) {
    Show(metamorphosisOffObj, !side_->CheckOffMetamorphosisSkill(unit.formationPosition));
    if (metamorphosisSpText) metamorphosisSpText->SetText(unit.statSo->ultimateSkill.gage);
  }
  // Takes the seconds left in the other shape, 0 for none. The timer follows each call, with 4.2
  // shown as 5, but animation and end effect start only when the shape changes; otherwise they
  // would begin anew each frame. A call with 0 for a unit that never changed thus sets off no end
  // effect.
  void ShowMetamorphosis(float left) {
    bool on = left > 0, changed = std::exchange(shaped_, on) != on;
    metamorphosisIconParent->SetActive(on);
    Show(elementTypeImg, !on);
    if (on) metamorphosisTimer->text = std::to_string(int(std::ceil(left)));
    if (!changed) return;
    Show(metamorphosisEndEffect, !on);
    on ? metaAni->OnMetamorphosis() : metaAni->OffMetamorphosis();
  }
  void ShowGauges(UnitLogic& unit) {
    bool ready = unit.skills.RemainUltimateSkillCooltime() <= 0;
    // A ready skill is drawn full whatever its rate says, and one whose currentCoolTime is below 1
    // is drawn empty. Between these the rate itself is the height.
    float share = ready                                      ? 1
                  : unit.skills.ultimate.currentCoolTime < 1 ? 0
                                                             : unit.skills.RemainUltimateSkillCooltimeRate();
    SetHeight(*weaponSkillTimerGaugeRect, GaugePosition(share));
    Show(weaponAbleEffect, ready);
    // Must come before the check below, which reads the state just set. ShowSkill relies on it too
    // when it picks the light.
    Show(metamorphosisSpObj, unit.skills.isUseableMetamorphosisSkill);
    if (!metamorphosisSpObj || !metamorphosisSpObj->ActiveSelf()) return;
    bool allowed = !side_->CheckOffMetamorphosisSkill(unit.formationPosition);
    Show(metamorphosisOffObj, allowed);
    // Independent of the player's choice: a full gauge and enough points light this mark even
    // where the change is not allowed. The choice shows in the other mark and in the colour of the
    // cost.
    Show(metamorphosisAbleObj, ready && unit.skills.CheckSpMax());
    if (metamorphosisSpText) metamorphosisSpText->SetColor(allowed ? ableColor : lockColor);
  }
  void Shake() {
    // A hit during a shake is passed over, so quick hits don't stack their punches on a place that
    // is already displaced.
    if (!bDamageAni || !targetUnit || shake_.Active()) return;
    shake_ = Tween::PunchPosition(node(), {5, -3, 0}, 0.1f, 4, 1);
    profilerMaterialChanger->DieUI(false, true);
  }

  int level_ = 0;
  double gaugeTime_ = -1;
  bool shaped_ = false;
  Subscription hurt_;
  Tween shake_;
};

// A tap orders the ultimate skill, a press that is held the other shape.
class IngamePartyUIVer2 final : public IngamePartyUIVer2Mini, public PressHandler, public ClickHandler {
 public:
  Link<Node> metamorphosisGaugeObj{this, "metamorphosisGaugeObj", Optional};
  Link<RectTransform> metamorphosisGaugeRect{this, "metamorphosisGaugeRect", Optional};
  Setting<float> maxPressTime{this, "maxPressTime", 0.5f};

 private:
  // Each press counts from 0. The release leaves held_ as it is, which is why ShowHold asks for
  // pressed_ as well.
  void OnPointerDown(PointerEvent&) override { pressed_ = true, held_ = 0; }
  void OnPointerUp(PointerEvent& event) override {
    if (fired_) event.willClick = false;                     // the hold was the order
    // Cleared only after the click has been decided above, since fired_ is what tells a hold from
    // a tap.
    pressed_ = fired_ = false;
    ShowHold();                                              // whom it was for may have fallen
  }
  void OnPointerClick(PointerEvent&) override { if (targetUnit) side_->UseUltimateSkill(*targetUnit); }
  void OnDisable() override { pressed_ = fired_ = false; }   // who leaves the slot isn't held any more

  // Adds the hold to what the small place does. Time counts only while the unit can use the skill;
  // if that stops during a press, the count pauses and later goes on from there. Once the limit is
  // passed, fired_ keeps the order from being repeated until the finger is lifted.
  void Follow(UnitLogic& unit) override {
    IngamePartyUIVer2Mini::Follow(unit);
    if (pressed_ && !fired_ && unit.skills.IsUseMetamorphosisSkill()) {
      held_ += Clock::Delta();
      if (held_ > maxPressTime) {
        fired_ = true;
        side_->UseMetamorphosisSkill(unit);
      }
    }
    ShowHold();
  }
  // The gauge is seen only between the first counted frame and the order. By the default settings
  // 0.25 seconds of 0.5 give a share of 0.5 and so a height of -125. Otherwise it goes back to the
  // empty position.
  void ShowHold() {
    bool shown = pressed_ && !fired_ && held_ > 0;
    Show(metamorphosisGaugeObj, shown);
    if (metamorphosisGaugeRect) SetHeight(*metamorphosisGaugeRect, GaugePosition(shown ? held_ / maxPressTime : 0));
  }
  float held_ = 0;
  bool pressed_ = false, fired_ = false;
};

}  // namespace
static const Registered<IngameMetamorphosisAni> shape("IngameMetamorphosisAni");
static const Registered<IngamePartyUIVer2Mini> small("IngamePartyUIVer2Mini");
static const Registered<IngamePartyUIVer2> large("IngamePartyUIVer2");
