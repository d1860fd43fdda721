#include "engine/ui/label.hpp"

namespace engine {

void Image::Draw(Painter&) {}
void RawImage::Draw(Painter&) {}
void Label::Draw(Painter&) {}

}  // namespace engine
