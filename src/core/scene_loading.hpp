#pragma once
// What the loading image of a scene change is told by those who load.
#include "client.hpp"

namespace SceneLoading {
inline Event<int> Progress;              // percent; 100 ends it
inline Event<> ShowBackgroundDownload;   // a bundle must first be downloaded
inline bool Shown = false;               // whether the image still covers the scene
}  // namespace SceneLoading
