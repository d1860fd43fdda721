/*
 * Gathers the widget headers into one include and keeps common templates from being instantiated
 * by each file that includes it; widgets.cpp supplies them.
 */
#pragma once
// All widgets.
#include "engine/draw/screen.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout.hpp"
#include "engine/ui/pointer.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/widget_tweens.hpp"

namespace engine {
// Compiled once, not in every screen.
extern template class Link<Node>;
// These only hold back implicit instantiation. A link or Add for a type not listed still works and
// is compiled wherever it is used.
extern template class Link<RectTransform>;
extern template RectTransform& Node::Add<RectTransform>();
extern template class Link<Image>;
extern template Image& Node::Add<Image>();
extern template class Link<Label>;
extern template Label& Node::Add<Label>();
extern template class Link<Button>;
extern template Button& Node::Add<Button>();
extern template class Link<Toggle>;
extern template Toggle& Node::Add<Toggle>();
extern template class Link<Slider>;
extern template Slider& Node::Add<Slider>();
extern template class Link<ScrollView>;
extern template ScrollView& Node::Add<ScrollView>();
extern template class Link<Graphic>;
extern template class Links<Node>;
extern template class Links<Image>;
}  // namespace engine
