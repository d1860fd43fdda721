#pragma once
// What the loading image of a scene change is told by those who load.
#include "client.hpp"

namespace SceneLoading {
inline Event<int> Progress;              // percent; 100 ends it
inline Event<> ShowBackgroundDownload;   // a bundle must first be downloaded
}  // namespace SceneLoading
