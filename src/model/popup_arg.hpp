#pragma once
// What a popup is opened with. The records are compiled from schema/popups:
// those of a feature stand in "model/popups/<feature>.hpp".
#include "engine/event.hpp"
#include "engine/math.hpp"
#include "engine/node.hpp"
#include "engine/shared.hpp"

struct PopupArg : engine::Shared {
  static const engine::Ref<PopupArg>& empty();  // for popups that take nothing
  std::function<void()> otherwise;              // how it goes on where the popup can't be had: nobody will close it
};
