#pragma once
// What a renderer makes of pictures to draw them. Each picture keeps it until it changes or another renderer asks.
#include <functional>
#include <memory>

#include "engine/assets/sprite.hpp"

namespace engine {

struct PictureMaker {
  // from pixels as a picture has them, and what was made of its former ones
  using Make = std::shared_ptr<void>(const std::uint8_t* pixels, int width, int height, std::shared_ptr<void> old);
  std::function<Make> make;
  bool anyThread = false;                                    // it can run beside the frames
  bool patient = true;                                       // waits for pictures that are being unpacked
  std::shared_ptr<void> renderer = std::make_shared<int>();  // whose they are

  void* Of(const Picture& picture, bool gray) const;  // none: it comes in one of the next frames
};

}  // namespace engine
