#pragma once
// What all battles load besides their own rules.
#include "battle/types.hpp"

namespace GameScene {

// Brings in the map of a stage. The map, the stage's own objects and the scene that was active become one
// scene; its cameras go, since each battle brings its own.
Task<> AsyncLoadSubScene(std::string stage);

Task<> AsyncLoadBasicAsset();              // what all units share, the notices over their heads, the chat, the agent
Task<Ref<StateManagerGraph>> AsyncLoadBasicNode();  // the states that units have in common
Task<Ref<Template>> AsyncLoadBasicPet();

}  // namespace GameScene
