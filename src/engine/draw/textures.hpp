#pragma once
// Textures belong to the renderer; a picture that goes away tells it here.

namespace engine {

void DropTexture(void* texture);

}  // namespace engine
