#pragma once
// Random numbers: one shared generator that a seed makes repeat itself, and the operating system's
// for whatever must not be guessed.
#include <cstdint>
#include <string>

#include "engine/math.hpp"

namespace engine::Random {

void Seed(std::uint64_t seed);
std::uint64_t Next();
int Range(int from, int below);        // an empty range gives `from`
float Range(float from, float to);     // both ends included
float Unit();                          // 0 to 1
Vec2 InUnitCircle();

std::string SecureBytes(std::size_t count);
std::string NewGuid();                 // 36 characters, lower case, from the operating system

}  // namespace engine::Random
