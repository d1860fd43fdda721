/*
 * Replays a painter's batches through an SDL renderer, which the card owns. Show first lets Fit
 * decide whether to draw on a texture in between, then draws, and stretches that texture over the
 * output if there is one. Textures are made and refilled by the function given to pictures.
 */
#include "engine/draw/card.hpp"

#include <SDL.h>

namespace engine {

Card::Card(SDL_Renderer* renderer) : renderer_(renderer) {
  // A texture's last owner may let go after the renderer is gone, and SDL frees textures along
  // with their renderer. The weak pointer tells the deleter to leave them alone then.
  std::weak_ptr alive = pictures.renderer;  // its textures go with it
  pictures.make = [=](const std::uint8_t* pixels, int width, int height, std::shared_ptr<void> texture) {
    if (!texture) {
      auto* made = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
      if (made) SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
      texture = {made, [alive](SDL_Texture* old) {
                   if (old && !alive.expired()) SDL_DestroyTexture(old);
                 }};
    }
    // A texture that was passed in is refilled whole, so the picture must still have the size it
    // was made with.
    if (texture) SDL_UpdateTexture(static_cast<SDL_Texture*>(texture.get()), nullptr, pixels, width * 4);
    return texture;
  };
}
Card::~Card() {
  // Must come before the renderer is destroyed, so that deleters running later find the pointer
  // expired.
  pictures.renderer.reset();
  SDL_DestroyRenderer(renderer_);
}

void Card::Show(const Painter& painter, Vec2 size) {
  Fit(size);
  SDL_SetRenderTarget(renderer_, smaller_);
  Draw(painter, size);
  if (smaller_) {
    SDL_SetRenderTarget(renderer_, nullptr);
    SDL_RenderCopy(renderer_, smaller_, nullptr, nullptr);
  }
  SDL_RenderPresent(renderer_);
}

void Card::Fit(Vec2 size) {
  int width = 0, height = 0, oldWidth = 0, oldHeight = 0;
  SDL_GetRendererOutputSize(renderer_, &width, &height);
  // With 720 lines asked for and 1440 in the output, drawing goes to a 720-line texture first.
  // With equal heights it goes straight to the output.
  bool wanted = int(size.y) != height;
  if (smaller_) SDL_QueryTexture(smaller_, nullptr, nullptr, &oldWidth, &oldHeight);
  if (smaller_ && (!wanted || oldWidth != int(size.x) || oldHeight != int(size.y)))
    SDL_DestroyTexture(std::exchange(smaller_, nullptr));
  if (!wanted || smaller_) return;
  smaller_ = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, int(size.x), int(size.y));
  // Without the texture, Show draws directly on the output.
  if (!smaller_) return;
  SDL_SetTextureScaleMode(smaller_, SDL_ScaleModeLinear);
  SDL_SetTextureBlendMode(smaller_, SDL_BLENDMODE_NONE);
}

void Card::Draw(const Painter& painter, Vec2 size) {
  auto byte = [](float share) { return Uint8(Clamp01(share) * 255 + 0.5f); };
  auto background = painter.Background();
  SDL_RenderSetClipRect(renderer_, nullptr);
  SDL_SetRenderDrawColor(renderer_, byte(background.r), byte(background.g), byte(background.b), 255);
  SDL_RenderClear(renderer_);
  for (auto& batch : painter.Batches()) {
    auto* texture = batch.picture ? static_cast<SDL_Texture*>(pictures.Of(*batch.picture, batch.gray)) : nullptr;
    // A batch without a picture is drawn in plain colours, but one whose texture could not be had
    // is left out.
    if (batch.picture && !texture) continue;
    if (batch.clip < 0) SDL_RenderSetClipRect(renderer_, nullptr);
    else {
      auto& clip = painter.clips[std::size_t(batch.clip)];
      // The painter measures up from the lower edge, SDL down from the upper one: at a height of
      // 720, a clip at y 100 that is 50 high starts at 570.
      SDL_Rect rect{int(std::round(clip.x)), int(std::round(size.y - clip.y - clip.height)),
                    int(std::round(clip.width)), int(std::round(clip.height))};
      // An empty clip becomes one pixel outside the target, so nothing of the batch shows.
      if (rect.w <= 0 || rect.h <= 0) rect = {-1, -1, 1, 1};
      SDL_RenderSetClipRect(renderer_, &rect);
    }
    auto blend = batch.additive ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
    // SDL takes the blend mode from the texture if there is one, else from the renderer, so both
    // are set.
    if (texture) SDL_SetTextureBlendMode(texture, blend);
    SDL_SetRenderDrawBlendMode(renderer_, blend);
    constexpr int stride = sizeof(Painter::Vertex);
    auto& first = painter.Vertices()[std::size_t(batch.firstVertex)];
    // The pointers start at the batch's first vertex, so its indices count from there; the 4 is
    // the size of an index in bytes.
    SDL_RenderGeometryRaw(renderer_, texture, &first.x, stride, reinterpret_cast<const SDL_Color*>(&first.color),
                          stride, &first.u, stride, batch.vertices, painter.Indices().data() + batch.firstIndex,
                          batch.indices, 4);
  }
  SDL_RenderSetClipRect(renderer_, nullptr);
}

}  // namespace engine
