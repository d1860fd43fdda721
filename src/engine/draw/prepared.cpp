/*
 * Gives renderers their own form of a picture, kept in the picture's texture field with the
 * version it was made from. Of first collects what a background task has finished, returns the
 * kept result if its version still fits, and otherwise makes a new one at once or starts such a
 * task. Until a form is ready, a caller that does not wait gets the coloured one, which may be
 * null.
 */
#include "engine/draw/prepared.hpp"

#include <future>

namespace engine {

namespace {

struct Made {
  int version = -1;  // of the picture
  std::shared_ptr<void> done;
  std::future<std::shared_ptr<void>> coming;
};
struct Kept {  // by a picture
  std::weak_ptr<void> renderer;
  Made plain, gray;
  bool packed = false;  // it had to be unpacked, and can be again
};

std::vector<std::uint8_t> Grayed(std::vector<std::uint8_t> pixels) {
  // The weights add up to 256, so white stays 255 after the shift; alpha is left alone.
  for (std::size_t i = 0; i + 3 < pixels.size(); i += 4)
    pixels[i] = pixels[i + 1] = pixels[i + 2] =
        std::uint8_t((pixels[i] * 77 + pixels[i + 1] * 151 + pixels[i + 2] * 28) >> 8);
  return pixels;
}

}  // namespace

void* PictureMaker::Of(const Picture& picture, bool gray) const {
  constexpr std::size_t Large = 1 << 20;
  auto kept = std::static_pointer_cast<Kept>(picture.texture);
  if (!kept || kept->renderer.lock() != renderer) {
    picture.texture = kept = std::make_shared<Kept>();
    kept->renderer = renderer;
  }
  auto& wanted = gray ? kept->gray : kept->plain;
  auto* meanwhile = kept->plain.done.get();
  if (wanted.coming.valid()) {
    if (!patient && wanted.coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return meanwhile;
    wanted.done = wanted.coming.get();
  }
  if (wanted.version == picture.version) return wanted.done.get();
  if (!patient && !picture.Unpacked()) {
    kept->packed = true;
    return meanwhile;
  }
  wanted.version = picture.version;
  auto work = [make = make, gray, width = picture.width, height = picture.height](
                  const std::vector<std::uint8_t>& pixels, std::shared_ptr<void> old) {
    if (gray) return make(Grayed(pixels).data(), width, height, std::move(old));
    return make(pixels.data(), width, height, std::move(old));
  };
  auto& pixels = picture.Pixels();
  // The task takes the pixels away from the picture, so it must be one that can be unpacked again.
  // At four bytes a pixel, 512 x 512 is still made at once.
  if (anyThread && kept->packed && !wanted.done && pixels.size() > Large) {
    wanted.coming = std::async(std::launch::async, work, std::exchange(pixels, {}), nullptr);
    return meanwhile;
  }
  wanted.done = work(pixels, wanted.done);
  picture.Repack();
  return wanted.done.get();
}

}  // namespace engine
