// The figure that every unit has until somebody draws it another: a person with a weapon in hand.
// Angles are in degrees and turn left; times are in seconds.
namespace engine {

// Holds a whole figure as one JSON text: a tree of bones, the colours of their parts by skin, and
// the animations that turn and move the bones. The three sections are tied together by name alone:
// a bone names its parent and its part, a skin gives colours to parts, and a track names the bone
// it moves. Renaming a bone or part therefore means changing each place that mentions it. The
// separate extern declaration is needed because a const at namespace scope is otherwise visible
// only in its own source file, and code elsewhere could not link to it.
extern const char* const PersonFigure;
// The raw string ends only at its own closing mark, so quotes need no escapes, but a C++ comment
// inside would become part of the JSON. Parents stand before their children. A turn key is time
// and angle, a move key time and two offsets, with times rising up to the duration. Cycles such as
// walk end on their first values, so they repeat without a jump: leg goes 24, -24, 24 while
// leg_back does the reverse. down leaves hip at 90 and (-0.1, -0.55), exactly where up begins;
// change both together.
const char* const PersonFigure = R"figure({
  "size": [0.8, 1.5],
  "bones": [
    {"name": "hip", "at": [0, 0.74]},
    {"name": "body", "parent": "hip", "length": 0.46},
    {"name": "leg_back", "parent": "hip", "at": [0.05, 0], "angle": 176, "length": 0.36, "width": 0.13, "part": "trousers"},
    {"name": "shin_back", "parent": "leg_back", "length": 0.34, "width": 0.1, "part": "boots"},
    {"name": "foot_back", "parent": "shin_back", "at": [-0.01, 0.015], "angle": 94, "length": 0.085, "width": 0.055, "part": "boots"},
    {"name": "arm_back", "parent": "body", "at": [0.04, -0.04], "angle": 165, "length": 0.24, "width": 0.09, "part": "cloth"},
    {"name": "hand_back", "parent": "arm_back", "angle": 15, "length": 0.22, "width": 0.08, "part": "skin"},
    {"name": "trunk", "parent": "body", "at": [0, -0.46], "length": 0.46, "width": 0.3, "part": "cloth"},
    {"name": "head", "parent": "body", "at": [0, 0.04], "length": 0.26, "width": 0.26, "part": "skin"},
    {"name": "nape", "parent": "head", "at": [-0.09, -0.19], "length": 0.17, "width": 0.1, "part": "hair"},
    {"name": "hair", "parent": "head", "at": [-0.02, -0.09], "length": 0.13, "width": 0.29, "part": "hair"},
    {"name": "eye", "parent": "head", "at": [0.04, -0.165], "length": 0.042, "width": 0.022, "part": "eye"},
    {"name": "eye_back", "parent": "head", "at": [0.1, -0.165], "length": 0.042, "width": 0.018, "part": "eye"},
    {"name": "glint", "parent": "eye", "at": [0.008, -0.01], "length": 0.004, "width": 0.002, "part": "light"},
    {"name": "glint_back", "parent": "eye_back", "at": [0.008, -0.01], "length": 0.004, "width": 0.002, "part": "light"},
    {"name": "mouth", "parent": "head", "at": [0.07, -0.218], "angle": -96, "length": 0.02, "width": 0.002, "part": "lips"},
    {"name": "leg", "parent": "hip", "at": [-0.05, 0], "angle": 184, "length": 0.36, "width": 0.14, "part": "trousers"},
    {"name": "shin", "parent": "leg", "length": 0.34, "width": 0.11, "part": "boots"},
    {"name": "foot", "parent": "shin", "at": [0.02, 0.015], "angle": 86, "length": 0.11, "width": 0.06, "part": "boots"},
    {"name": "skirt", "parent": "body", "at": [0, -0.6], "length": 0.2, "width": 0.29, "part": "cloth"},
    {"name": "belt", "parent": "body", "at": [0.12, -0.385], "angle": 90, "length": 0.24, "width": 0.04, "part": "boots"},
    {"name": "arm", "parent": "body", "at": [-0.06, -0.04], "angle": 190, "length": 0.24, "width": 0.1, "part": "cloth"},
    {"name": "hand", "parent": "arm", "angle": 20, "length": 0.22, "width": 0.09, "part": "skin"},
    {"name": "weapon", "parent": "hand", "angle": 100, "length": 0.6, "width": 0.06, "part": "weapon"}
  ],
  "skins": [
    {"name": "Default", "colors": [
      {"part": "skin", "color": [0.95, 0.78, 0.64]}, {"part": "hair", "color": [0.35, 0.22, 0.15]},
      {"part": "cloth", "color": [0.35, 0.45, 0.7]}, {"part": "trousers", "color": [0.28, 0.28, 0.36]},
      {"part": "boots", "color": [0.3, 0.2, 0.15]}, {"part": "weapon", "color": [0.8, 0.82, 0.88]},
      {"part": "eye", "color": [0.16, 0.13, 0.16]}, {"part": "light", "color": [2.2, 2.2, 2.2]},
      {"part": "lips", "color": [1.4, 0.8, 0.7]}, {"part": "cape", "color": [0.55, 0.25, 0.25]}, {"part": "gold", "color": [0.9, 0.72, 0.35]}]},
    {"name": "weapon1", "colors": []}
  ],
  "animations": [
    {"name": "idle", "duration": 2, "tracks": [
      {"bone": "body", "turn": [[0, 0], [1, 2], [2, 0]]}, {"bone": "arm", "turn": [[0, 0], [1, 4], [2, 0]]},
      {"bone": "arm_back", "turn": [[0, 0], [1, -4], [2, 0]]}]},
    {"name": "touch", "duration": 1.2, "tracks": [
      {"bone": "arm_back", "turn": [[0, 0], [0.3, -150], [0.9, -150], [1.2, 0]]},
      {"bone": "hand_back", "turn": [[0, 0], [0.3, -30], [0.45, 20], [0.6, -30], [0.75, 20], [0.9, -30], [1.2, 0]]}]},
    {"name": "idle_atk", "duration": 1.2, "tracks": [
      {"bone": "hip", "turn": [[0, 0]], "move": [[0, 0, -0.04], [0.6, 0, -0.07], [1.2, 0, -0.04]]},
      {"bone": "leg", "turn": [[0, 22]]}, {"bone": "leg_back", "turn": [[0, -22]]},
      {"bone": "shin", "turn": [[0, -25]]}, {"bone": "arm", "turn": [[0, 55], [0.6, 50], [1.2, 55]]},
      {"bone": "hand", "turn": [[0, 40]]}, {"bone": "body", "turn": [[0, -6], [0.6, -9], [1.2, -6]]}]},
    {"name": "idle_sc", "duration": 2, "tracks": [
      {"bone": "body", "turn": [[0, 0], [1, 1.5], [2, 0]]}, {"bone": "arm", "turn": [[0, 0], [1, 3], [2, 0]]},
      {"bone": "arm_back", "turn": [[0, 0], [1, -3], [2, 0]]}]},
    {"name": "walk", "duration": 0.8, "tracks": [
      {"bone": "hip", "move": [[0, 0, 0], [0.2, 0, 0.03], [0.4, 0, 0], [0.6, 0, 0.03], [0.8, 0, 0]]},
      {"bone": "leg", "turn": [[0, 24], [0.4, -24], [0.8, 24]]},
      {"bone": "leg_back", "turn": [[0, -24], [0.4, 24], [0.8, -24]]},
      {"bone": "shin", "turn": [[0, 0], [0.2, -24], [0.4, 0], [0.6, -38.4], [0.8, 0]]},
      {"bone": "shin_back", "turn": [[0, 0], [0.2, -38.4], [0.4, 0], [0.6, -24], [0.8, 0]]},
      {"bone": "arm", "turn": [[0, -20], [0.4, 20], [0.8, -20]]},
      {"bone": "arm_back", "turn": [[0, 20], [0.4, -20], [0.8, 20]]}]},
    {"name": "walk_nwp", "duration": 0.8, "tracks": [
      {"bone": "hip", "move": [[0, 0, 0], [0.2, 0, 0.03], [0.4, 0, 0], [0.6, 0, 0.03], [0.8, 0, 0]]},
      {"bone": "leg", "turn": [[0, 24], [0.4, -24], [0.8, 24]]},
      {"bone": "leg_back", "turn": [[0, -24], [0.4, 24], [0.8, -24]]},
      {"bone": "shin", "turn": [[0, 0], [0.2, -24], [0.4, 0], [0.6, -38.4], [0.8, 0]]},
      {"bone": "shin_back", "turn": [[0, 0], [0.2, -38.4], [0.4, 0], [0.6, -24], [0.8, 0]]},
      {"bone": "arm", "turn": [[0, -24], [0.4, 24], [0.8, -24]]},
      {"bone": "arm_back", "turn": [[0, 24], [0.4, -24], [0.8, 24]]}]},
    {"name": "run", "duration": 0.5, "tracks": [
      {"bone": "hip", "move": [[0, 0, 0], [0.125, 0, 0.07], [0.25, 0, 0], [0.375, 0, 0.07], [0.5, 0, 0]]},
      {"bone": "leg", "turn": [[0, 42], [0.25, -42], [0.5, 42]]},
      {"bone": "leg_back", "turn": [[0, -42], [0.25, 42], [0.5, -42]]},
      {"bone": "shin", "turn": [[0, 0], [0.125, -42], [0.25, 0], [0.375, -67.2], [0.5, 0]]},
      {"bone": "shin_back", "turn": [[0, 0], [0.125, -67.2], [0.25, 0], [0.375, -42], [0.5, 0]]},
      {"bone": "arm", "turn": [[0, -45], [0.25, 45], [0.5, -45]]},
      {"bone": "arm_back", "turn": [[0, 45], [0.25, -45], [0.5, 45]]}, {"bone": "body", "turn": [[0, -14]]}]},
    {"name": "wait", "duration": 2.4, "tracks": [
      {"bone": "head", "turn": [[0, 0], [0.5, 18], [1.1, 18], [1.6, -18], [2.1, -18], [2.4, 0]]},
      {"bone": "arm", "turn": [[0, 0], [0.4, 130], [1.2, 130], [1.8, 0]]}]},
    {"name": "win", "duration": 1.4, "tracks": [
      {"bone": "hip", "move": [[0, 0, 0], [0.25, 0, 0.18], [0.5, 0, 0], [0.75, 0, 0.18], [1, 0, 0]]},
      {"bone": "arm", "turn": [[0, 0], [0.2, 150], [1.4, 150]]},
      {"bone": "arm_back", "turn": [[0, 0], [0.2, -150], [1.4, -150]]}]},
    {"name": "damage", "duration": 0.35, "tracks": [
      {"bone": "hip", "turn": [[0, 0], [0.1, 18], [0.35, 0]], "move": [[0, 0, 0], [0.1, -0.08, 0], [0.35, 0, 0]]},
      {"bone": "head", "turn": [[0, 0], [0.1, 20], [0.35, 0]]},
      {"bone": "arm", "turn": [[0, 0], [0.1, 45], [0.35, 0]]}]},
    {"name": "down", "duration": 0.6, "tracks": [
      {"bone": "hip", "turn": [[0, 0], [0.35, 95], [0.6, 90]], "move": [[0, 0, 0], [0.35, -0.1, -0.5], [0.45, -0.1, -0.46], [0.6, -0.1, -0.55]]},
      {"bone": "arm", "turn": [[0, 0], [0.4, 70]]}, {"bone": "leg", "turn": [[0, 0], [0.4, 12]]}]},
    {"name": "up", "duration": 0.6, "tracks": [
      {"bone": "hip", "turn": [[0, 90], [0.4, 20], [0.6, 0]], "move": [[0, -0.1, -0.55], [0.4, 0, -0.15], [0.6, 0, 0]]},
      {"bone": "arm", "turn": [[0, 70], [0.6, 0]]}]},
    {"name": "die", "duration": 0.9, "tracks": [
      {"bone": "hip", "turn": [[0, 0], [0.3, -15], [0.8, 90], [0.9, 90]], "move": [[0, 0, 0], [0.3, 0, -0.2], [0.8, -0.1, -0.55]]},
      {"bone": "leg", "turn": [[0, 0], [0.3, 45], [0.9, 10]]},
      {"bone": "shin", "turn": [[0, 0], [0.3, -60], [0.9, 0]]}, {"bone": "arm", "turn": [[0, 0], [0.8, 40]]}]},
    {"name": "groggy", "duration": 1.6, "tracks": [
      {"bone": "body", "turn": [[0, -20], [0.4, -10], [0.8, -25], [1.2, -12], [1.6, -20]]},
      {"bone": "head", "turn": [[0, -20], [0.8, 20], [1.6, -20]]}, {"bone": "arm", "turn": [[0, -20]]},
      {"bone": "arm_back", "turn": [[0, 10]]}]},
    {"name": "atk", "duration": 0.6, "events": [{"time": 0.3, "name": "hit"}], "tracks": [
      {"bone": "hip", "turn": [[0, 0]], "move": [[0, 0, 0], [0.2, -0.06, 0], [0.32, 0.16, -0.03], [0.6, 0, 0]]},
      {"bone": "body", "turn": [[0, 0], [0.2, 14], [0.32, -18], [0.6, 0]]},
      {"bone": "arm", "turn": [[0, 0], [0.2, 190], [0.32, 40], [0.6, 0]]},
      {"bone": "hand", "turn": [[0, 0], [0.2, 50], [0.32, 0], [0.6, 0]]},
      {"bone": "leg", "turn": [[0, 0], [0.32, -25], [0.6, 0]]},
      {"bone": "leg_back", "turn": [[0, 0], [0.32, 25], [0.6, 0]]}]},
    {"name": "shoot", "duration": 0.7, "events": [{"time": 0.45, "name": "hit"}], "tracks": [
      {"bone": "arm", "turn": [[0, 0], [0.2, 100], [0.5, 100], [0.7, 0]]},
      {"bone": "hand", "turn": [[0, 0], [0.2, -10], [0.45, -25], [0.7, 0]]},
      {"bone": "arm_back", "turn": [[0, 0], [0.2, 75], [0.42, 60], [0.46, 110], [0.7, 0]]},
      {"bone": "body", "turn": [[0, 0], [0.2, 5], [0.46, -5], [0.7, 0]]}]},
    {"name": "skill", "duration": 1, "events": [{"time": 0.75, "name": "hit"}], "tracks": [
      {"bone": "hip", "turn": [[0, 0]], "move": [[0, 0, 0], [0.35, 0, -0.12], [0.55, 0.05, 0.22], [0.75, 0.1, 0], [1, 0, 0]]},
      {"bone": "arm", "turn": [[0, 0], [0.35, -40], [0.55, 200], [0.75, 30], [1, 0]]},
      {"bone": "arm_back", "turn": [[0, 0], [0.35, 30], [0.55, -140], [0.75, 0]]},
      {"bone": "body", "turn": [[0, 0], [0.35, -15], [0.55, 15], [0.75, -22], [1, 0]]},
      {"bone": "leg", "turn": [[0, 0], [0.35, 35], [0.55, -20], [0.75, 20], [1, 0]]},
      {"bone": "shin", "turn": [[0, 0], [0.35, -50], [0.55, 0]]}]},
    {"name": "cast", "duration": 0.9, "events": [{"time": 0.6, "name": "hit"}], "tracks": [
      {"bone": "arm", "turn": [[0, 0], [0.3, 160], [0.7, 150], [0.9, 0]]},
      {"bone": "arm_back", "turn": [[0, 0], [0.3, 130], [0.7, 120], [0.9, 0]]},
      {"bone": "head", "turn": [[0, 0], [0.3, 15], [0.9, 0]]},
      {"bone": "hip", "turn": [[0, 0]], "move": [[0, 0, 0], [0.4, 0, 0.06], [0.9, 0, 0]]}]},
    {"name": "ultimate", "duration": 1.6, "events": [{"time": 1.15, "name": "hit"}], "tracks": [
      {"bone": "hip", "turn": [[0, 0], [0.9, 0], [1.1, -360], [1.6, -360]], "move": [[0, 0, 0], [0.5, 0, -0.15], [0.9, 0, 0.5], [1.15, 0.15, 0], [1.6, 0, 0]]},
      {"bone": "arm", "turn": [[0, 0], [0.5, 150], [1.1, 170], [1.2, 30], [1.6, 0]]},
      {"bone": "arm_back", "turn": [[0, 0], [0.5, -150], [1.1, -100], [1.6, 0]]},
      {"bone": "leg", "turn": [[0, 0], [0.5, 40], [0.9, -35], [1.15, 25], [1.6, 0]]},
      {"bone": "shin", "turn": [[0, 0], [0.5, -60], [0.9, -40], [1.6, 0]]}]},
    {"name": "sc_angry", "duration": 0.4, "tracks": [
      {"bone": "arm", "turn": [[0, 60], [0.2, 90], [0.4, 60]]}, {"bone": "body", "turn": [[0, -8]]}]},
    {"name": "sc_embarrassed", "duration": 1, "tracks": [
      {"bone": "head", "turn": [[0, -18], [0.5, -24], [1, -18]]}, {"bone": "arm", "turn": [[0, 140]]}]},
    {"name": "sc_sigh", "duration": 1, "tracks": [
      {"bone": "head", "turn": [[0, 0], [0.6, -25], [1, 0]]},
      {"bone": "body", "turn": [[0, 0], [0.6, -8], [1, 0]]}]},
    {"name": "sc_smile", "duration": 1, "tracks": [
      {"bone": "head", "turn": [[0, -6], [0.5, 8], [1, -6]]}]},
    {"name": "gesture_a", "duration": 1, "tracks": [
      {"bone": "arm", "turn": [[0, 0], [0.3, 120], [0.6, 90], [1, 0]]}]},
    {"name": "gesture_b", "duration": 1, "tracks": [
      {"bone": "arm_back", "turn": [[0, 0], [0.3, 80], [0.7, 80], [1, 0]]}]},
    {"name": "gesture_c", "duration": 1, "tracks": [
      {"bone": "arm", "turn": [[0, 0], [0.3, 60], [1, 0]]},
      {"bone": "arm_back", "turn": [[0, 0], [0.3, 60], [1, 0]]}]},
    {"name": "gesture_d", "duration": 1, "tracks": [
      {"bone": "body", "turn": [[0, 0], [0.4, -35], [0.7, -35], [1, 0]]}]},
    {"name": "boost", "duration": 1, "tracks": [
      {"bone": "hip", "move": [[0, 0, 0], [0.25, 0, 0.1], [0.5, 0, 0], [0.75, 0, 0.1], [1, 0, 0]]}]},
    {"name": "ex01_idle", "duration": 1.4, "colors": [{"part": "hair", "color": [1, 0.95, 0.85]}, {"part": "cloth", "color": [1, 0.6, 0.2]}, {"part": "weapon", "color": [1, 0.9, 0.4]}], "tracks": [
      {"bone": "hip", "turn": [[0, 0]], "move": [[0, 0, 0.04], [0.7, 0, 0.1], [1.4, 0, 0.04]]},
      {"bone": "arm", "turn": [[0, 70], [0.7, 80], [1.4, 70]]},
      {"bone": "arm_back", "turn": [[0, -70], [0.7, -80], [1.4, -70]]}]},
    {"name": "ex01_rise", "duration": 0.9, "colors": [{"part": "hair", "color": [1, 0.95, 0.85]}, {"part": "cloth", "color": [1, 0.6, 0.2]}, {"part": "weapon", "color": [1, 0.9, 0.4]}], "tracks": [
      {"bone": "hip", "turn": [[0, 0]], "move": [[0, 0, -0.1], [0.3, 0, 0.35], [0.7, 0, 0.35], [0.9, 0, 0.04]]},
      {"bone": "arm", "turn": [[0, 0], [0.3, 150], [0.7, 150], [0.9, 70]]},
      {"bone": "arm_back", "turn": [[0, 0], [0.3, -150], [0.7, -150], [0.9, -70]]}]},
    {"name": "ex01_atk", "duration": 0.5, "colors": [{"part": "hair", "color": [1, 0.95, 0.85]}, {"part": "cloth", "color": [1, 0.6, 0.2]}, {"part": "weapon", "color": [1, 0.9, 0.4]}], "events": [{"time": 0.25, "name": "hit"}], "tracks": [
      {"bone": "hip", "turn": [[0, 0]], "move": [[0, 0, 0.04], [0.15, -0.1, 0.1], [0.27, 0.25, 0.02], [0.5, 0, 0.04]]},
      {"bone": "body", "turn": [[0, 0], [0.15, 18], [0.27, -25], [0.5, 0]]},
      {"bone": "arm", "turn": [[0, 70], [0.15, 210], [0.27, 20], [0.5, 70]]},
      {"bone": "arm_back", "turn": [[0, -70], [0.27, -40], [0.5, -70]]}]},
    {"name": "ex01_move", "duration": 0.6, "colors": [{"part": "hair", "color": [1, 0.95, 0.85]}, {"part": "cloth", "color": [1, 0.6, 0.2]}, {"part": "weapon", "color": [1, 0.9, 0.4]}], "tracks": [
      {"bone": "hip", "turn": [[0, 0]], "move": [[0, 0, 0.1], [0.3, 0, 0.16], [0.6, 0, 0.1]]},
      {"bone": "body", "turn": [[0, -25]]}, {"bone": "leg", "turn": [[0, -30]]},
      {"bone": "leg_back", "turn": [[0, -45]]}, {"bone": "arm", "turn": [[0, -60]]},
      {"bone": "arm_back", "turn": [[0, -75]]}]}
  ]
})figure";

}  // namespace engine
