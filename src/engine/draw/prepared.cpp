#include "engine/draw/prepared.hpp"

namespace engine {

namespace {
struct Made {
  std::weak_ptr<void> renderer;
  int version = -1;
  std::shared_ptr<void> plain, gray;
};
std::vector<std::uint8_t> Grayed(std::vector<std::uint8_t> pixels) {
  for (std::size_t i = 0; i + 3 < pixels.size(); i += 4)
    pixels[i] = pixels[i + 1] = pixels[i + 2] =
        std::uint8_t((pixels[i] * 77 + pixels[i + 1] * 151 + pixels[i + 2] * 28) >> 8);
  return pixels;
}
}  // namespace

void* PictureMaker::Of(const Picture& picture, bool gray) const {
  auto made = std::static_pointer_cast<Made>(picture.texture);
  if (!made || made->renderer.lock() != renderer) picture.texture = made = std::make_shared<Made>(Made{renderer});
  auto& wanted = gray ? made->gray : made->plain;
  bool known = made->version == picture.version;
  if (known && wanted) return wanted.get();
  if (!patient && !picture.Unpacked()) return made->plain.get();
  if (!known) made->gray.reset();
  made->version = picture.version;
  auto& pixels = picture.Pixels();
  if (!known || !made->plain) made->plain = make(pixels.data(), picture.width, picture.height, made->plain);
  if (gray) made->gray = make(Grayed(pixels).data(), picture.width, picture.height, nullptr);
  picture.Repack();
  return wanted.get();
}

}  // namespace engine
