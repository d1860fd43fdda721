/*
 * Draws repeatable numbers from one shared generator, numbers for looks from a second one, and
 * bytes for identifiers from the system. Both int and float Range, Unit and InUnitCircle advance
 * the shared one through Next. The order of their calls therefore decides what a seed gives.
 */
#include "engine/random.hpp"

#include <sys/random.h>

#include <random>
#include <stdexcept>

#include "engine/random_looks.hpp"

namespace engine::Random {

namespace {
std::mt19937_64 generator{std::random_device{}()};
}

void Seed(std::uint64_t seed) { generator.seed(seed); }
std::uint64_t Next() { return generator(); }
int Range(int from, int below) {
  // The width is taken in 64 bits because below - from can overflow an int. Range(3, 7) adds a
  // remainder of 0 to 3 and gives 3 to 6.
  return below <= from ? from : int(from + std::int64_t(Next() % std::uint64_t(std::int64_t(below) - from)));
}
// A float holds 24 bits exactly, and dividing by 16777215 lets the largest value give 1.
float Unit() { return float(Next() >> 40) / float((1 << 24) - 1); }
float Range(float from, float to) { return from + (to - from) * Unit(); }
float ForLooks(float from, float to) {
  static std::minstd_rand own{std::random_device{}()};
  return std::uniform_real_distribution(from, to)(own);
}
Vec2 InUnitCircle() {
  // The root spreads the points evenly over the area: a quarter of them fall within distance 0.5.
  float angle = Range(0.f, 2 * Pi), distance = std::sqrt(Unit());
  return {std::cos(angle) * distance, std::sin(angle) * distance};
}

std::string SecureBytes(std::size_t count) {
  std::string bytes(count, 0);
  // getrandom may give fewer bytes than asked for, so each turn goes on where the last one
  // stopped.
  for (std::size_t have = 0; have < count;) {
    auto more = getrandom(bytes.data() + have, count - have, 0);
    if (more < 0) throw std::runtime_error("the system gives no random bytes");
    have += std::size_t(more);
  }
  return bytes;
}
std::string NewGuid() {
  auto bytes = SecureBytes(16);
  // A random UUID carries version 4 in the upper half of byte 6 and the bits 10 at the top of byte
  // 8.
  bytes[6] = char((bytes[6] & 0x0f) | 0x40);
  bytes[8] = char((bytes[8] & 0x3f) | 0x80);
  std::string text;
  for (std::size_t i = 0; i < 16; ++i) {
    if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
    text += "0123456789abcdef"[std::uint8_t(bytes[i]) >> 4];
    text += "0123456789abcdef"[bytes[i] & 15];
  }
  return text;
}

}  // namespace engine::Random
