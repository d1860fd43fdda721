/*
 * Dresses pooled text widgets for one use, plays their short animation and gives them back. Init
 * of the damage, heal and control texts turns the widget to the camera, makes its label ready,
 * stops the tasks of an earlier use and then runs Show. Show is a coroutine that times tweens by
 * waiting and returns the widget to its pool as its last step. DotNotice leaves the animation to
 * another component on its node and only tells it how to give the widget back.
 */
#include "battle/hud/floating_texts.hpp"

#include "battle/pool_manager.hpp"
#include "battle/presentation/camera.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "ui/text/text_dot_notice.hpp"

namespace {

constexpr float TextScale = 0.01f;           // a hundred units of a widget are one of the world

// Show ends with the label raised or lowered and faded to nothing, so height, scale and alpha are
// reset here. Alpha becomes 1 whatever the colour had, so a new colour has to be set before this
// call.
void Prepare(Label& text) {                  // as its last use left it
  auto& node = text.node();
  node.position.y = 0;
  node.scale = Vec3{1, 1, 1} * TextScale;
  text.color = text.color->WithAlpha(1);
}
// The size is relative to the prepared one: 1 is normal, and 1.7 gives a scale of 0.017.
void Grow(Label& text, float size, float seconds, Ease ease) {
  Tween::Scale(text.node(), Vec3{1, 1, 1} * (size * TextScale), seconds).SetEase(ease);
}
// The target is a height, not a distance. The x and z of the moment of the call are kept.
Tween Rise(Label& text, float to, float seconds) {
  auto& at = text.node().position;
  return Tween::Move(text.node(), {at.x, to, at.z}, seconds);
}

// A text sinks back while it is seen, so that newer ones stand in front of it.
void SinkBehind(Component& widget) {
  auto* canvas = widget.node().Get<Canvas>();
  if (!canvas) return;
  canvas->sortingOrder = 100;
  Tween::Value<float>(
      *canvas, "order", [] { return 100.f; }, [canvas](float order) { canvas->sortingOrder = int(order); }, 0, 0.8f);
}

}  // namespace

// Damage --------------------------------------------------------------------------------------------

void DamageParticle::Init(EDAMAGE_TYPE type, std::int64_t damage, bool isCritical, bool isAvoid) {
  FaceCamera(node());
  // The sign is dropped: both 250 and -250 are shown as 250.
  auto size = damage < 0 ? -damage : damage;
  auto& shown = isAvoid ? *missText : *damageText;
  damageText->node().SetActive(!isAvoid);
  missText->node().SetActive(isAvoid);
  if (!isAvoid) {
    shown.text = std::to_string(size);
    // A critical hit takes its own colour even if it is magical.
    shown.color = (isCritical ? criticalColor : type == EDAMAGE_TYPE::MAGICAL ? magicalColor : physicalColor).value;
  }
  Prepare(shown);
  // Longer numbers fade more slowly, to leave time for reading. With the default delay of 0.1, 250
  // counts 3 and fades in 0.3 seconds; a critical hit counts 5 however short its number is.
  int length = isAvoid ? 3 : isCritical ? 5 : size >= 1000 ? 4 : size >= 100 ? 3 : size >= 10 ? 2 : 1;
  // A Show still running from an earlier use would go on moving the label and give the widget back
  // too early.
  StopTasks();
  Run(Show(shown, isCritical, isAvoid, fontDelay * float(length)));
}

Task<> DamageParticle::Show(Label& text, bool isCritical, bool isAvoid, float fade) {
  SinkBehind(*this);
  if (isAvoid) {
    Rise(text, 0.4f, 0.5f).SetEase(Ease::OutCubic);
    co_await Seconds(0.5);
  } else {
    float burst = isCritical ? 0.25f : 0.1f;
    // The number starts at three or four times its size and shrinks to normal while it shakes, so
    // a critical one goes from 0.04 to 0.01.
    text.node().scale = text.node().scale * (isCritical ? 4.f : 3.f);
    Grow(text, 1, burst, Ease::InExpo);
    Tween::Shake(text.node(), burst, {0.2f, 0.2f, 0}, 25);
    co_await Seconds(burst);
    Rise(text, 0.2f, 0.5f).SetEase(Ease::OutCubic);
    // Half of the rise is still to come when the fade begins.
    co_await Seconds(0.25);
  }
  Tweens::Fade(text, 0, fade);
  co_await Seconds(fade);
  Managers::Pool().PushDamageParticle(*this);
}

// Heals ---------------------------------------------------------------------------------------------

void HealParticle::Init(std::int64_t heal, bool, bool) {
  FaceCamera(node());
  text->text = std::to_string(heal);
  Prepare(*text);
  StopTasks();
  Run(Show());
}

Task<> HealParticle::Show() {
  SinkBehind(*this);
  Rise(*text, 0.4f, 0.06f);
  // Both settings add up, to 1.7 times the normal size by default; then it falls below normal to
  // 0.9 and settles at 1.
  Grow(*text, fontExpandSize + fontExpandOffsetSize, 0.1f, Ease::InOutCubic);
  co_await Seconds(0.1);
  Grow(*text, 0.9f, 0.08f, Ease::Linear);
  co_await Seconds(0.08);
  Grow(*text, 1, 0.11f, Ease::Linear);
  Rise(*text, fontUpValue + fontUpOffsetValue, 0.2f).SetEase(Ease::OutCubic);
  co_await Seconds(0.2);
  float fade = fontDelay * 2;
  Tweens::Fade(*text, 0, fade);
  co_await Seconds(fade);
  Managers::Pool().PushHealParticle(*this);
}

// Words ---------------------------------------------------------------------------------------------

void TextCCNotice::Init(CcType type) {
  FaceCamera(node());
  Label* shown = nullptr;
  for (std::size_t i = 0; i < texts.size(); ++i) {
    // Labels and kinds are matched by index; a label beyond the end of the kinds stays hidden.
    bool mine = i < kinds->size() && kinds.value[i] == type;
    texts[i]->node().SetActive(mine);
    if (mine) shown = texts[i].get();
  }
  // With no label for this kind there is nothing to animate, so the widget goes back at once.
  if (!shown) return Managers::Pool().PushCCParticle(*this);
  Prepare(*shown);
  StopTasks();
  Run(Show(*shown));
}

Task<> TextCCNotice::Show(Label& text) {
  // This one sinks from 0 to -0.7 in 0.4 seconds, then stands for 0.2 before it fades.
  Rise(text, -0.7f, 0.4f);
  co_await Seconds(0.6);
  Tweens::Fade(text, 0, 0.2f);
  co_await Seconds(0.2);
  Managers::Pool().PushCCParticle(*this);
}

void DotNotice::Init(EDOT_DAMAGE_TYPE type) {
  auto& word = node().GetOrAdd<TextDotNotice>();
  // Set before Init, so that the way back is known before the word starts.
  word.giveBack = [this] { Managers::Pool().PushDotNotice(*this); };
  word.Init(type);
}

static const Registered<DamageParticle> damage("DamageParticle");
static const Registered<HealParticle> heal("HealParticle");
static const Registered<TextCCNotice> control("TextCCNotice");
static const Registered<DotNotice> dot("DotNotice");
