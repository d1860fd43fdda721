#include "battle/hud/party_slot.hpp"

#include "battle/mode_faces.hpp"
#include "battle/unit/unit.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/icons.hpp"
#include "state/units/regions.hpp"
#include "state/user_info.hpp"

using Defines::SkillType;

namespace {

template <class T>
void Show(const Link<T>& part, bool shown) {
  if (!part) return;
  if constexpr (std::is_same_v<T, Node>) part->SetActive(shown);
  else part->node().SetActive(shown);
}

}  // namespace

// Whoever stands there ------------------------------------------------------------------------------------

void PartySlot::Start() {
  scene_ = CurrentScene<IGameData>();
  node().SetActive(false);
  if (scene_) scene_->OnLoadingComplete.Subscribe(this, [this](bool) { EachFrame(this, [this] { Bind(); }); });
}

void PartySlot::Bind() {                   // hidden slots, too: they may fill
  if (auto* side = SideOf(*scene_, playerIndex); side && side_.get() != side) {  // the next fight may have another one
    side_ = side;
    unitID_ = -1;
    Release();
  }
  if (!side_) return;
  int unitID = side_->GetPartyDataUnitID(std::size_t(unitIndex.value));
  if (std::exchange(unitID_, unitID) != unitID) {
    Release();
    if (unitID != -1) ShowSlot(unitID);
  }
  node().SetActive(unitID != -1);
  if (targetUnit || unitID == -1) return;
  auto* unit = side_->GetUnitFromID(unitID);
  if (unit && !unit->IsDie()) Take(*unit);
}
void PartySlot::Take(UnitLogic& unit) {
  targetUnit = &unit;
  state_ = unit.state;
  control_ = CcType::NONE;
  if (buffDebuffUI) buffDebuffUI->targetUnit = &unit;
  if (levelText) levelText->SetText(unit.GetLevel());
}
void PartySlot::Release() {
  StopFlip();
  Show(ccIconParent, false);
  targetUnit = nullptr;
}

void PartySlot::Update() {
  auto* unit = targetUnit.get();
  bool down = !unit || unit->IsDie();
  hpProgress->fillAmount = down ? 0 : unit->GetHpRatio();
  profilerMaterialChanger->DieUI(down, false);
  Show(crownImage, !down && WearsCrown(*unit));
  if (!unit) return;
  if (down) {
    Fell();
    return Release();
  }
  Watch(*unit);
  Follow(*unit);
}

// What he does --------------------------------------------------------------------------------------------

void PartySlot::Watch(UnitLogic& unit) {
  if (std::exchange(state_, unit.state) != unit.state && skillIconParent) ShowSkill(unit, unit.state);
  if (std::exchange(control_, unit.CurrentCc()) != control_) ShowControl(unit);
}
void PartySlot::ShowControl(UnitLogic& unit) {
  bool controlled = control_ != CcType::NONE && unit.crowdControlInfo;
  Show(ccIconParent, controlled);
  if (controlled && ccIcon) ccIcon->Init(unit.crowdControlInfo);
}

void PartySlot::Flip(Image& to) { if (to.sprite.Get()) Run(TurnTo(to)); }  // not every skill has a picture
Task<> PartySlot::TurnTo(Image& to) {
  constexpr float Half = 0.05f, Shown = 0.8f;
  StopFlip();
  auto turn = flip_.Renew();
  skill_ = &to;
  auto flip = [&](Image& from, Image& over) -> Task<> {
    co_await Tween::ScaleX(from.node(), 0, Half).Ended();
    if (turn.Cancelled()) co_return;
    from.node().SetActive(false);
    over.node().scale.x = 0;
    over.node().SetActive(true);
    co_await Tween::ScaleX(over.node(), 1, Half).Ended();
  };
  co_await flip(*profile, to);
  co_await Seconds(Shown - 2 * Half);
  if (turn.Cancelled()) co_return;
  co_await flip(to, *profile);
  if (!turn.Cancelled()) StopFlip();
}
void PartySlot::StopFlip() {
  flip_.Cancel();
  for (auto* image : {profile.get(), skill_.get()}) {
    if (!image) continue;
    Tween::Kill(image->node());
    image->node().scale.x = 1;
    image->node().SetActive(image == profile.get());
  }
  skill_ = nullptr;
}

// The portrait --------------------------------------------------------------------------------------------

class IngamePartyUI final : public PartySlot {
 public:
  Link<Node> weaponSkillParent{this, "weaponSkillParent"}, leaderObj{this, "leaderObj", Optional};
  Link<Image> weaponSkillImage{this, "weaponSkillImage", Optional}, weaponSkillTimerGauge{this, "weaponSkillTimerGauge", Optional};
  Link<Image> skillIconImage{this, "skillIconImage", Optional}, skillCancleIconImage{this, "skillCancleIconImage", Optional};

 private:
  void ShowSlot(int unitID) override {
    Run(Icons::LoadResourceIconAsync(profile, ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unitID), Icons::Scale::Medium));
    if (weaponSkillImage) Run(Icons::GetBattleSkillIconImage(weaponSkillImage, unitID, SkillType::UltimateSkill, "_b"));
  }
  void Take(UnitLogic& unit) override {
    PartySlot::Take(unit);
    Show(weaponSkillImage, true);
    if (elementTypeImg) Run(Icons::LoadRegionTypeAsync(elementTypeImg, unit.GetUnitRegion(), "a"));
  }
  void Follow(UnitLogic& unit) override {
    if (weaponSkillTimerGauge) weaponSkillTimerGauge->fillAmount = 1 - unit.RemainUltimateSkillCooltimeRate();
    bool leads = side_->GetLeader() == &unit;
    Show(leaderObj, leads);
    weaponSkillParent->SetActive(!leads);
    Show(skillCancleIconImage, unit.CurrentCc() != CcType::NONE);
  }
  void Fell() override {
    Show(leaderObj, false);
    Show(weaponSkillImage, false);
  }

  void ShowSkill(UnitLogic& unit, EUNIT_STATE state) override {
    if (auto icon = IconOf(unit, state); icon.second != SkillType::None && skillIconImage) Run(LoadAndFlip(icon.first, icon.second));
  }
  Task<> LoadAndFlip(int unitID, SkillType skill) {
    co_await Icons::GetBattleSkillIconImage(skillIconImage, unitID, skill, "_b");
    Flip(*skillIconImage);
  }
  // Whose it is, and which; a friendship skill is known by the friend.
  static std::pair<int, SkillType> IconOf(const UnitLogic& unit, EUNIT_STATE state) {
    static constexpr std::pair<EUNIT_STATE, SkillType> skills[] = {{EUNIT_STATE::ACTIVE_SKILL, SkillType::GodsWarter1},
                                                                   {EUNIT_STATE::ACTIVE_SKILL2, SkillType::GodsWarter2},
                                                                   {EUNIT_STATE::METAMORPHOSIS_SKILL, SkillType::Metamorphosis},
                                                                   {EUNIT_STATE::ULTIMATE_SKILL, SkillType::UltimateSkill}};
    if (auto skill = std::ranges::find(skills, state, [](auto& one) { return one.first; }); skill != std::end(skills)) return {unit.UnitID(), skill->second};
    int place = int(state) - int(EUNIT_STATE::FRIENDSHIP_ACTIVE1);
    auto* friendship = place >= 0 && place < UnitLogic::FriendshipSkills ? &unit.friendShipActiveSkill[std::size_t(place)] : nullptr;
    auto row = friendship && *friendship ? Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendShipSkillID, (*friendship)->id) : nullptr;
    return row ? std::pair{int(row->friendshipUnit), SkillType::FriendShip} : std::pair{0, SkillType::None};
  }
};

// With skills ---------------------------------------------------------------------------------------------

class IngameMetamorphosisAni final : public Component {
 public:
  Link<Node> metamorphosisTimerObj{this, "metamorphosisTimerObj"};
  Link<Image> metamorphosisIconMask{this, "metamorphosisIconMask"}, metamorphosisIconImage{this, "metamorphosisIconImage"}, metamorphosisIconOutLine{this, "metamorphosisIconOutLine"};
  Setting<Vec2> maskSelectSize{this, "maskSelectSize"}, imageOnSize{this, "imageOnSize"}, outlineOnSize{this, "outlineOnSize"};

  void OnMetamorphosis() { Run(Grow()); }
  void OffMetamorphosis() { metamorphosisTimerObj->SetActive(false); }

 private:
  void Awake() override { usual_ = {metamorphosisIconMask->rect().SizeDelta(), metamorphosisIconImage->rect().SizeDelta(), metamorphosisIconOutLine->rect().SizeDelta()}; }
  Task<> Grow() {
    constexpr float High = 3, Low = -13;
    metamorphosisTimerObj->SetActive(true);
    Size({maskSelectSize, imageOnSize, outlineOnSize}, High);
    co_await Seconds(1);
    Size(usual_, Low);
  }
  void Size(const std::array<Vec2, 3>& sizes, float height) {
    constexpr float GrowSeconds = 0.2f;
    for (std::size_t i = 0; auto* image : {&metamorphosisIconMask, &metamorphosisIconImage, &metamorphosisIconOutLine})
      Tweens::Size((*image)->rect(), sizes[i++], GrowSeconds).SetEase(Ease::InBack);
    Tweens::AnchoredY(metamorphosisIconImage->rect(), height, GrowSeconds).SetEase(Ease::InBack);
  }
  std::array<Vec2, 3> usual_;
};

class IngamePartyUIVer2Mini : public PartySlot {
 public:
  Setting<bool> bDamageAni{this, "bDamageAni", true};        // shakes when he is hit
  Setting<Color> myTeamColor{this, "myTeamColor"}, enemyColor{this, "enemyColor"};
  Link<Node> skillEffect{this, "skillEffect", Optional}, specialskillEffect{this, "specialskillEffect", Optional}, metamorphosisEffect{this, "metamorphosisEffect", Optional};
  Link<Image> skill1IconImage{this, "skill1IconImage"}, skill2IconImage{this, "skill2IconImage"}, skillUltimateIconImage{this, "skillUltimateIconImage"};
  Link<IngameMetamorphosisAni> metaAni{this, "metaAni"};
  Link<Node> metamorphosisIconParent{this, "metamorphosisIconParent"}, metamorphosisEndEffect{this, "metamorphosisEndEffect", Optional};
  Link<Label> metamorphosisTimer{this, "metamorphosisTimer"};
  Link<RectTransform> weaponSkillTimerGaugeRect{this, "weaponSkillTimerGaugeRect"};  // rises as the ultimate skill recharges
  Setting<float> weaponSkillTimerGaugeMax{this, "weaponSkillTimerGaugeMax", -50}, weaponSkillTimerGaugeMin{this, "weaponSkillTimerGaugeMin", -200};
  Link<Node> metamorphosisSpObj{this, "metamorphosisSpObj", Optional};      // he can change his shape
  Link<Node> metamorphosisOffObj{this, "metamorphosisOffObj", Optional};    // and the player lets him
  Link<Node> metamorphosisAbleObj{this, "metamorphosisAbleObj", Optional};  // right now
  Link<ZWTMPro> metamorphosisSpText{this, "metamorphosisSpText", Optional};
  Setting<Color> lockColor{this, "lockColor", {0.5f, 0.5f, 0.5f, 1}}, ableColor{this, "ableColor"};
  Link<Node> weaponAbleEffect{this, "weaponAbleEffect", Optional};

 protected:
  void Start() override {
    PartySlot::Start();
    ZKUserInfo::my.OnChangeUnit.Subscribe(this, [this](int unitID) { if (targetUnit && elementTypeImg && unitID == targetUnit->UnitID()) ShowRegion(DataManagerExtension::GetUnitRegion(*targetUnit->unitInfoScript)); });
    Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto&) {
      if (!targetUnit) return;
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
    hurt_.End();
    hurt_ = unit.OnDamageEvent.Subscribe(this, [this](std::int64_t) { Shake(); });
    for (auto [icon, skill] : {std::pair{&skill1IconImage, SkillType::GodsWarter1}, {&skill2IconImage, SkillType::GodsWarter2}, {&skillUltimateIconImage, SkillType::UltimateSkill}})
      Run(Icons::GetBattleSkillIconImage(*icon, unit.UnitID(), skill, "_a"));
  }
  void Follow(UnitLogic& unit) override {
    if (levelText && std::exchange(level_, unit.GetLevel()) != level_) levelText->SetText(level_);
    ShowMetamorphosis(unit.GetMetamorphosisTime());
    if (Clock::Game() - gaugeTime_ < 0.1) return;
    gaugeTime_ = Clock::Game();
    ShowGauges(unit);
  }
  void Fell() override {
    hurt_.End();
    ShowMetamorphosis(0);
    for (auto* part : {&weaponAbleEffect, &metamorphosisSpObj, &metamorphosisOffObj, &metamorphosisAbleObj, &metamorphosisEndEffect}) Show(*part, false);
  }

  void ShowSkill(UnitLogic&, EUNIT_STATE state) override {
    bool shaped = metamorphosisSpObj && metamorphosisSpObj->ActiveSelf(), ultimate = state == EUNIT_STATE::ULTIMATE_SKILL;
    auto* icon = ultimate ? &skillUltimateIconImage : state == EUNIT_STATE::ACTIVE_SKILL2 ? &skill2IconImage : state == EUNIT_STATE::ACTIVE_SKILL ? &skill1IconImage : nullptr;
    if (!icon) return;
    Run(Flash(ultimate ? shaped ? metamorphosisEffect : specialskillEffect : skillEffect));
    Flip(**icon);
  }
  float GaugePosition(float share) const { return weaponSkillTimerGaugeMin + (weaponSkillTimerGaugeMax - weaponSkillTimerGaugeMin) * share; }
  static void SetHeight(RectTransform& rect, float y) { rect.SetAnchoredPosition({rect.AnchoredPosition().x, y}); }

 private:
  static Task<> Flash(Handle<Node> effect) {
    if (!effect) co_return;
    effect->SetActive(true);
    co_await Seconds(0.8);
    if (effect) effect->SetActive(false);
  }
  void ShowRegion(Defines::UnitRegionType region) { if (elementTypeImg) Run(Icons::LoadRegionTypeAsync(elementTypeImg, region, "e")); }

  void ShowShape(UnitLogic& unit) {
    Show(metamorphosisSpObj, unit.isUseableMetamorphosisSkill);
    Show(metamorphosisOffObj, !side_->CheckOffMetamorphosisSkill(unit.formationPosition));
    if (metamorphosisSpText) metamorphosisSpText->SetText(unit.statSo->ultimateSkill.gage);
  }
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
    bool ready = unit.RemainUltimateSkillCooltime() <= 0;
    float share = ready ? 1 : unit.ultimateSkillCurrentCoolTime < 1 ? 0 : unit.RemainUltimateSkillCooltimeRate();
    SetHeight(*weaponSkillTimerGaugeRect, GaugePosition(share));
    Show(weaponAbleEffect, ready);
    if (!metamorphosisSpObj || !metamorphosisSpObj->ActiveSelf()) return;
    bool allowed = !side_->CheckOffMetamorphosisSkill(unit.formationPosition);
    Show(metamorphosisOffObj, allowed);
    Show(metamorphosisAbleObj, ready && unit.CheckSpMax());
    if (metamorphosisSpText) metamorphosisSpText->SetColor(allowed ? ableColor : lockColor);
  }
  void Shake() {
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
  void OnPointerDown(PointerEvent&) override { pressed_ = true, held_ = 0; }
  void OnPointerUp(PointerEvent& event) override {
    if (fired_) event.willClick = false;                     // the hold was the order
    pressed_ = fired_ = false;
  }
  void OnPointerClick(PointerEvent&) override { if (targetUnit) side_->UseUltimateSkill(*targetUnit); }
  void OnDisable() override { pressed_ = fired_ = false; }   // who leaves the slot isn't held any more

  void Follow(UnitLogic& unit) override {
    IngamePartyUIVer2Mini::Follow(unit);
    if (pressed_ && !fired_ && unit.IsUseMetamorphosisSkill()) {
      held_ += Clock::Delta();
      if (held_ > maxPressTime) {
        fired_ = true;
        side_->UseMetamorphosisSkill(unit);
      }
    }
    bool shown = pressed_ && !fired_ && held_ > 0;
    Show(metamorphosisGaugeObj, shown);
    if (metamorphosisGaugeRect) SetHeight(*metamorphosisGaugeRect, GaugePosition(shown ? held_ / maxPressTime : 0));
  }
  float held_ = 0;
  bool pressed_ = false, fired_ = false;
};

static const Registered<IngamePartyUI> slot("IngamePartyUI");
static const Registered<IngameMetamorphosisAni> shape("IngameMetamorphosisAni");
static const Registered<IngamePartyUIVer2Mini> small("IngamePartyUIVer2Mini");
static const Registered<IngamePartyUIVer2> large("IngamePartyUIVer2");
