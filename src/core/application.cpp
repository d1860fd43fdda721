/*
 * Clears input first, then sound, the current scene if there is one, and popups last.
 */
#include "core/application.hpp"

#include "core/scene/base_scene.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/input.hpp"

void Managers::Clear() {
  Input::ResetFrame();
  Sound().Clear();
  if (auto* scene = Scene().CurrentScene()) scene->Clear();
  Popup().ClearPopupBox();
}
