// Pictures of units: people and beasts as figures, bosses as larger ones with a mind of their own.
#include "battle/presentation/unit_render.hpp"

#include "battle/presentation/camera.hpp"
#include "battle/side.hpp"
#include "battle/unit/boss.hpp"
#include "core/device_manager.hpp"

namespace {

namespace Ani = Define::SPINE_ANIMATION;

// Moved is compared with squared lengths, so 0.0001 stands for a step of 0.01.
constexpr float WaitSeconds = 20, CheckSeconds = 0.1f, Moved = 0.0001f;
constexpr const char *UnitLayer = "unit", *RaisedLayer = "unitui";

// Asking again for one of these while it plays changes nothing.
bool IsLasting(std::string_view name) {
  static constexpr std::string_view lasting[] = {Ani::MOVE, Ani::RUN,         Ani::IDLE,
                                                 Ani::WAIT, Ani::BATTLE_IDLE, Ani::STUN_DOWN};
  return std::ranges::find(lasting, name) != std::end(lasting);
}

// Walking and running share one animation in this form. There is none for waiting, and the empty
// name makes SetAnimation play nothing.
std::string InOtherForm(const std::string& name) {
  if (name == Ani::MOVE || name == Ani::RUN) return "ex01_move";
  if (name == Ani::IDLE || name == Ani::BATTLE_IDLE) return "ex01_idle";
  return name == Ani::WAIT ? "" : name;
}

bool IsThrown(const UnitLogic& unit) {
  return unit.effects.CurrentCc() == CcType::KNOCKBACK || unit.effects.CurrentCc() == CcType::PULL;
}
bool IsStiff(const UnitLogic& unit) {
  return unit.effects.CurrentCc() == CcType::STUN || unit.effects.CurrentCc() == CcType::Frozen;
}

}  // namespace

// Figures -------------------------------------------------------------------------------------------

void UnitRenderSpine::Awake() {
  logic = node().Get<UnitLogic>();
  skeletonAnimation = node().GetInChildren<Figure>(Hidden::Include);
  if (skeletonAnimation) {
    auto& figure = *skeletonAnimation;
    figure.node().SetLayer(Define::LAYER_NUM_UNIT);
    figure.byHand = true;
    figure.layer = UnitLayer;
    // A SetFlip that came before the figure was found is kept in isLookAtLeft and takes effect
    // here.
    figure.left = isLookAtLeft;
    figure.happened.Subscribe(this, [this](const std::string& cue) {
      if (logic) logic->looks.PlayEffectSound(cue);
    });
  }
  // After 20 seconds without a move the unit plays WAIT once and then returns to IDLE. The
  // callback has to do that, because ChooseAnimation leaves WAIT alone.
  waitTimer.emplace(WaitSeconds, [this] {
    if (isPolymoph) return;
    SetAnimation(Ani::WAIT, false, 1, false, [this] { SetAnimation(Ani::IDLE, true, 1, false, {}); });
  });
  // Counted in steps of FrameMove, with 30 where no device manager tells the frame rate.
  firstSkillTime = Managers::Has<DeviceManager>() ? Managers::Device().targetFrameRate : 30;
}

void UnitRenderSpine::LateUpdate() {
  if (!skeletonAnimation || !logic) return;
  // The smaller z gets the higher order: z = 1 gives -200, z = 1.5 gives -300.
  skeletonAnimation->order = -int(logic->Position().z * 200);
  // A figure on the unit's own node isn't turned, as that would turn the unit.
  if (&skeletonAnimation->node() != &node()) FaceCamera(skeletonAnimation->node());
}

void UnitRenderSpine::SetFlip(bool isLeft) {
  isLookAtLeft = isLeft;
  ignoreFlip = true;
  if (skeletonAnimation) skeletonAnimation->left = isLeft;
}
bool UnitRenderSpine::IsLeft() const { return skeletonAnimation && skeletonAnimation->left; }

void UnitRenderSpine::SetAnimation(const std::string& asked, bool loop, float timeScale, bool forced,
                                   std::function<void()> onComplete) {
  if (asked.empty() || !skeletonAnimation) return;
  auto& figure = *skeletonAnimation;
  bool fights = logic && logic->owner && logic->owner->autoData.battle;
  // During a fight idle means battle idle, so callers can ask for IDLE at any time.
  std::string name = asked == Ani::IDLE && fights ? Ani::BATTLE_IDLE : asked;
  // A lasting animation goes on when asked for again, while others, such as a blow, start anew.
  // With forced set both start anew.
  bool plays = forced || name != aniName || !IsLasting(name);
  std::string shown;
  if (plays) {
    // Keeps the name before it is changed for the other form or for a figure without battle idle;
    // otherwise the next request wouldn't be known as a repeat.
    aniName = name;
    shown = isPolymoph ? InOtherForm(name) : name;
    if (shown == Ani::BATTLE_IDLE && !figure.Has(shown)) shown = Ani::IDLE;
  }
  // Whatever isn't played is over at once: the figure tells it with its next step.
  if (!figure.Play(shown, loop, timeScale, std::move(onComplete))) return;
  // Remembered for StopAni, which sets the speed to 0 and later back to this. A new animation also
  // lifts the hold.
  aniTimeScale = timeScale;
  stopAni = false;
}

void UnitRenderSpine::StopAni(bool stop) {
  if (!skeletonAnimation || skeletonAnimation->Playing().empty() || stop == stopAni) return;
  skeletonAnimation->SetSpeed(stop ? 0 : aniTimeScale);
  stopAni = stop;
}

void UnitRenderSpine::ShowHit() {
  auto& figure = *skeletonAnimation;
  // The counters run down to -1. Ten steps are red, the one at 0 clears the tint, and at -1 tint
  // and layer aren't touched any more.
  if (bloodTime > 0) figure.tint = {1, 0, 0, 1};
  else if (bloodTime == 0) figure.tint = {};
  if (skillTime == 0) figure.layer = UnitLayer;
  bloodTime = std::max(bloodTime - 1, -1);
  skillTime = std::max(skillTime - 1, -1);
}

// Ten times a second: whoever moves runs, whoever doesn't stands.
void UnitRenderSpine::ChooseAnimation() {
  timer = CheckSeconds;
  // The winning pose stays until somebody asks for another animation.
  if (aniName != Ani::WIN) {
    if (distance > Moved) {
      // A unit that is thrown or pulled covers ground too, but it doesn't run.
      if (!IsThrown(*logic)) SetAnimation(Ani::RUN, true, 1, false, {});
    } else if (forceUpdate) {
      // Forced, because after a change of form the name may be the same while the picture has to
      // be another.
      SetAnimation(Ani::IDLE, true, 1, true, {});
      forceUpdate = false;
    } else if (aniName != Ani::WAIT && aniName != Ani::IDLE && !IsStiff(*logic)) {
      // In a fight aniName is BATTLE_IDLE, so this is reached again and again; SetAnimation takes
      // it as a repeat and plays nothing.
      SetAnimation(Ani::IDLE, true, 1, false, {});
    }
  }
  distance = 0;
}

void UnitRenderSpine::LookWhereItGoes(float x) {
  // Steps that go almost straight in depth don't turn the unit, which would otherwise flicker
  // between left and right.
  if (distance <= Moved || std::abs(x) <= 0.001f || IsThrown(*logic)) return;
  if (!ignoreFlip) SetFlip(x < 0);
  // SetFlip raises ignoreFlip even when called from here, so it is cleared afterwards. A flip from
  // outside thus holds off one turn and no more.
  ignoreFlip = false;
}

void UnitRenderSpine::FrameMove(float delta) {
  if (!skeletonAnimation || !logic) return;
  ShowHit();
  timer -= delta;
  auto position = logic->Position();
  // Moves during an attack don't count as walking, and after ResetPrevPosition there is nothing
  // yet to measure from.
  if (!logic->IsAttackState() && !IsNowhere(prevPosition)) {
    auto way = position - prevPosition;
    // Squared, and without height: a way of 0.3 and 0.4 gives 0.25.
    float moved = way.x * way.x + way.z * way.z;
    distance += moved;
    bool check = timer <= 0;
    if (check) ChooseAnimation();
    if (moved < Moved) waitTimer->Update(delta);
    else waitTimer->Reset();
    // A check has just set distance to 0, so there is nothing to judge the direction by in that
    // step.
    if (!check) LookWhereItGoes(way.x);
  }
  // Followed during attacks too; otherwise the way covered in one would count as a single long
  // step afterwards.
  prevPosition = position;
  skeletonAnimation->Advance(delta);
}

void UnitRenderSpine::ResetPrevPosition() {
  prevPosition = Nowhere;
  distance = 0;
}
void UnitRenderSpine::SetPrevPosition(Vec3 position) { prevPosition = position; }

// Only notes the form. SetAnimation chooses names by it, and forceUpdate makes the next check at
// rest play idle anew.
void UnitRenderSpine::ChangeSkin(bool specialSkin) {
  isPolymoph = specialSkin;
  forceUpdate = true;
}
void UnitRenderSpine::ChangeSkin(const std::string& name) { if (skeletonAnimation) skeletonAnimation->SetSkin(name); }
std::string UnitRenderSpine::GetSkinName() const { return skeletonAnimation ? skeletonAnimation->skin.value : ""; }

void UnitRenderSpine::Blood() {
  // Set before the tests, so a hit during a shake prolongs the red without starting a second
  // shake.
  bloodTime = 10;
  if (!skeletonAnimation || punchTween.Active()) return;
  auto& figure = skeletonAnimation->node();
  if (&figure == &node()) return;            // a shake would move the unit itself
  Tween::Kill(figure);
  // The shake starts from rest, so what is left of an earlier one doesn't add up.
  figure.position = {};
  punchTween = Tween::PunchPosition(figure, {0.15f, 0, 0}, 0.1f, 4, 1);
}

void UnitRenderSpine::SkillLayerUp(EUNIT_STATE state) {
  // At 30 steps a second this is 60 steps; then ShowHit puts the figure back into the layer of
  // units.
  if (state == EUNIT_STATE::ULTIMATE_SKILL || state == EUNIT_STATE::METAMORPHOSIS_SKILL) skillTime = 2 * firstSkillTime;
  if (skeletonAnimation) skeletonAnimation->layer = RaisedLayer;
}
Vec2 UnitRenderSpine::GetSize() const { return skeletonAnimation ? skeletonAnimation->Size() : Vec2(); }

// Bosses --------------------------------------------------------------------------------------------

void UnitRender3D::Awake() {
  logic = node().Get<BossUnitLogic>();
  animator = node().GetInChildren<Figure>(Hidden::Include);
  if (!animator) return;
  animator->byHand = true;
  animator->left = true;                     // to where the party comes from
}

void UnitRender3D::SetAnimation(const std::string& name, bool, float timeScale, bool,
                                std::function<void()> onComplete) {
  if (!animator) return;
  // Idle asked for again is passed on as an empty name, so the loop isn't restarted. Only idle
  // loops here, whatever the caller asks for.
  bool again = name == Ani::IDLE && aniName == name;
  aniName = name;
  animator->Play(again ? "" : name, name == Ani::IDLE, timeScale, std::move(onComplete));
}

void UnitRender3D::FrameMove(float delta) {
  if (!animator) return;
  // In seconds, unlike the steps of the other figures: with a delta of 0.02 the 0.035 of a hit
  // gives two red steps, and the third clears them.
  if (bloodTime > 0) animator->tint = {1, 0.6f, 0.6f, 1};
  if (bloodTime < 0) animator->tint = {};
  animator->Advance(delta);
  bloodTime -= delta;
  // Asked for in every step outside an attack, which relies on SetAnimation not starting idle
  // again.
  if (logic && !logic->IsAttackState()) SetAnimation(Ani::IDLE, true, 1, false, {});
  Aim();
}

void UnitRender3D::Aim() {
  auto* target = logic ? logic->aggro.target.get() : nullptr;
  // At the same X the boss keeps its side.
  if (target && target->X() != logic->X()) animator->left = target->X() < logic->X();
}

// Shadows -------------------------------------------------------------------------------------------

void UnitShadowRenerer::Start() {
  logic = node().GetInParents<UnitLogic>();
  // The cast gives null for a boss, and Update then leaves the shadow as it is.
  targetBody = logic ? dynamic_cast<UnitRenderSpine*>(logic->looks.unitRenderer.get()) : nullptr;
}

void UnitShadowRenerer::Update() {
  if (!targetBody || !logic) return;
  if (logic->effects.CurrentCc() == CcType::KNOCKBACK) {
    // A unit that is knocked back has no shadow; afterwards it grows again from 0.
    node().scale = {};
    return;
  }
  float wanted = targetBody->GetSize().x * defaultValue, step = Clock::Delta() * speed;
  float next = node().scale.x + std::clamp(wanted - node().scale.x, -step, step);
  // Maps next to the range from min to max: with the defaults 1 gives 0.6, and 2 or more gives
  // 0.8.
  node().scale = {min + (max - min) * std::min(next / 2, 1.f), 1, 1};
}

static const Registered<UnitShadowRenerer> shadow("UnitShadowRenerer");
