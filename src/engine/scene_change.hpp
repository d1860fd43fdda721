#pragma once
// What the frame loop asks of the scenes.
namespace engine {
void ChangeScenes();  // between two frames: the loads and unloads that are due
void EndAllScenes();
}  // namespace engine
