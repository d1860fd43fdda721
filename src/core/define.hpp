#pragma once
// Constants that the whole client shares. The enumerations of Define come from the data model.
#include "client.hpp"

namespace Define {

// Layers of scene objects, by number and as masks
inline constexpr std::int32_t LAYER_NUM_UNIT = 8, LAYER_NUM_FOCUS_UNIT = 13, LAYER_NUM_FX = 30;
inline constexpr std::int32_t LAYER_UNIT = 1 << 8, LAYER_ENEMY = 1 << 10, LAYER_EVENT = std::int32_t(1u << 31);

inline constexpr std::int32_t UnitLogicCacheSize = 20;
inline constexpr std::int32_t LEGENDERY_START_NUM = 4;

namespace SETTING {
inline constexpr std::int32_t MAX_MANA = 10;
}

namespace Tag {
inline constexpr const char *Block = "Block", *Deco = "Deco";
}

// What units, pets, citizens and other figures can play
namespace SPINE_ANIMATION {
inline constexpr const char *IDLE = "idle", *BATTLE_IDLE = "idle_atk", *IDLE_SC = "idle_sc", *MOVE = "walk",
                            *MOVE_NOWEAPON = "walk_nwp", *RUN = "run", *WAIT = "wait", *WIN = "win",
                            *ANGRY = "sc_angry", *EMBARRASSED = "sc_embarrassed", *SIGH = "sc_sigh",
                            *SMAILE = "sc_smile", *GESTURE_A = "gesture_a", *GESTURE_B = "gesture_b",
                            *GESTURE_C = "gesture_c", *GESTURE_D = "gesture_d", *DAMAGE = "damage",
                            *STUN_DOWN = "down", *BOOST = "boost";
}

}  // namespace Define
