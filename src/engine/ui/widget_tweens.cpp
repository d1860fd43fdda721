/*
 * Builds tweens for widgets out of pairs of functions, one that reads a property and one that
 * writes it. Most go through To, which passes target, property name, goal and duration on to
 * Tween::Value; Type makes its own steps instead. The functions hold references to the widget, not
 * copies, so it must outlive every step.
 */
#include "engine/ui/widget_tweens.hpp"

namespace engine::Tweens {

namespace {
template <class T, class Get, class Set>
Tween To(const Object& target, const char* property, T to, float seconds, Get get, Set set) {
  return Tween::Value<T>(target, property, get, set, to, seconds);
}
}  // namespace

Tween Anchored(RectTransform& rect, Vec2 to, float seconds) {
  return To(
      rect.node(), "position", to, seconds, [&rect] { return rect.AnchoredPosition(); },
      [&rect](Vec2 v) { rect.SetAnchoredPosition(v); });
}
// Reads the other coordinate anew at each step, so AnchoredX and AnchoredY can run side by side on
// one rectangle.
Tween AnchoredX(RectTransform& rect, float to, float seconds) {
  return To(rect.node(), "position.x", to, seconds, [&rect] { return rect.AnchoredPosition().x; },
            [&rect](float v) { rect.SetAnchoredPosition({v, rect.AnchoredPosition().y}); });
}
Tween AnchoredY(RectTransform& rect, float to, float seconds) {
  return To(rect.node(), "position.y", to, seconds, [&rect] { return rect.AnchoredPosition().y; },
            [&rect](float v) { rect.SetAnchoredPosition({rect.AnchoredPosition().x, v}); });
}
Tween Size(RectTransform& rect, Vec2 to, float seconds) {
  return To(
      rect, "size", to, seconds, [&rect] { return rect.SizeDelta(); }, [&rect](Vec2 v) { rect.SetSizeDelta(v); });
}
Tween Tint(Graphic& graphic, Color to, float seconds) {
  return To(
      graphic, "color", to, seconds, [&graphic] { return graphic.color.value; },
      [&graphic](Color v) { graphic.color = v; });
}
// Writes only the alpha, whereas Tint writes the whole colour, alpha included; run together, they
// compete for it.
Tween Fade(Graphic& graphic, float alpha, float seconds) {
  return To(
      graphic, "alpha", alpha, seconds, [&graphic] { return graphic.color->a; },
      [&graphic](float v) { graphic.color.value.a = v; });
}
Tween Fade(CanvasGroup& group, float alpha, float seconds) {
  return To(
      group, "alpha", alpha, seconds, [&group] { return group.alpha.value; }, [&group](float v) { group.alpha = v; });
}
Tween FadeIn(Node& node, float seconds) {
  auto& group = node.GetOrAdd<CanvasGroup>();
  // Set at once and not at the first step, so the node does not show at its old alpha before.
  group.alpha = 0;
  return Fade(group, 1, seconds);
}
Tween Fill(Image& image, float amount, float seconds) {
  return To(
      image, "fill", amount, seconds, [&image] { return image.fillAmount.value; },
      [&image](float v) { image.fillAmount = v; });
}
// Each step that moves the content also clears the view's velocity, and an axis with nothing
// hidden stays put.
Tween Scroll(ScrollView& view, Vec2 normalized, float seconds) {
  return To(
      view, "scroll", normalized, seconds, [&view] { return view.NormalizedPosition(); },
      [&view](Vec2 v) { view.SetNormalizedPosition(v); });
}
Tween Type(Label& label, std::string text, float seconds) {
  // Counted before the text moves into the closure. Halfway through ten characters, five are
  // shown; at the end the text is set whole, untouched by rounding.
  int count = CountCharacters(text);
  return Tween::Any(label, "text", seconds, [&label, text = std::move(text), count](Tween::Step step) {
    label.text = step.share >= 1 ? text : FirstCharacters(text, int(step.share * float(count)));
  }).SetEase(Ease::Linear);
}

}  // namespace engine::Tweens
