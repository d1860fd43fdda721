#pragma once
// Chance for what is only seen. It leaves the shared generator alone: a fight must not go otherwise because something
// shakes.
namespace engine::Random {

float ForLooks(float from, float to);

}  // namespace engine::Random
