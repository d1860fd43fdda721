#pragma once
// Draws what a painter collected with a graphics card.
#include "engine/draw/painter.hpp"
#include "engine/draw/prepared.hpp"

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class Card {
 public:
  explicit Card(SDL_Renderer* renderer);  // is the card's from then on
  ~Card();
  void Show(const Painter& painter, Vec2 size);  // so many pixels, stretched over what there is
  PictureMaker pictures;

 private:
  void Draw(const Painter& painter, Vec2 size);
  void Fit(Vec2 size);

  SDL_Renderer* renderer_;
  SDL_Texture* smaller_ = nullptr;  // what is drawn on when it has fewer pixels than what shows it
};

}  // namespace engine
