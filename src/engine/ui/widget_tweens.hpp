#pragma once
// Tweens of widgets. They run like those of tween.hpp and end with their widget.
#include "engine/tween.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"

namespace engine::Tweens {

Tween Anchored(RectTransform& rect, Vec2 to, float seconds);
Tween AnchoredX(RectTransform& rect, float to, float seconds);
Tween AnchoredY(RectTransform& rect, float to, float seconds);
Tween Size(RectTransform& rect, Vec2 to, float seconds);           // its size delta
Tween Tint(Graphic& graphic, Color to, float seconds);
Tween Fade(Graphic& graphic, float alpha, float seconds);
Tween Fade(CanvasGroup& group, float alpha, float seconds);
Tween FadeIn(Node& node, float seconds);                           // from nothing, with all that it holds
Tween Fill(Image& image, float amount, float seconds);
Tween Scroll(ScrollView& view, Vec2 normalized, float seconds);
// letter by letter, tags whole; linear unless set otherwise
Tween Type(Label& label, std::string text, float seconds);

}  // namespace engine::Tweens
