/*
 * Scene, loading and popups are checked in turn; a scene that has no IGameData counts as loaded.
 */
#include "battle/arrival.hpp"

#include "battle/scene.hpp"

bool MayGreet() {
  if (Managers::Scene().CurrentSceneType() != Define::Scene::AFKTrainingScene || Managers::Scene().MoveScene())
    return false;
  auto field = CurrentScene<IGameData>();
  return (!field || field->OnLoadingComplete.Last()) && !Managers::Popup().IsShowPopup() &&
         !Managers::Popup().IsWaitPopup();
}
