#include "engine/draw/textures.hpp"
#include "engine/ui/label.hpp"

namespace engine {

void DropTexture(void*) {}
void Image::Draw(Painter&) {}
void RawImage::Draw(Painter&) {}
void Label::Draw(Painter&) {}

}  // namespace engine
