/*
 * Holds the one compiled copy of the templates that widgets.hpp declares extern. An entry there
 * without its partner here can fail to link, so both lists change together.
 */
#include "engine/ui/widgets.hpp"

namespace engine {

template class Link<Node>;
template class Link<RectTransform>;
template RectTransform& Node::Add<RectTransform>();
template class Link<Image>;
template Image& Node::Add<Image>();
template class Link<Label>;
template Label& Node::Add<Label>();
template class Link<Button>;
template Button& Node::Add<Button>();
template class Link<Toggle>;
template Toggle& Node::Add<Toggle>();
template class Link<Slider>;
template Slider& Node::Add<Slider>();
template class Link<ScrollView>;
template ScrollView& Node::Add<ScrollView>();
template class Link<Graphic>;
template class Links<Node>;
template class Links<Image>;

}  // namespace engine
