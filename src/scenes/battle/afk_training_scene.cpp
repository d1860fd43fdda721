#include "scenes/battle/afk_training_scene.hpp"

#include "core/resource_manager.hpp"
#include "core/scene_loading.hpp"
#include "engine/world/figure.hpp"
#include "model/rules/parties.hpp"
#include "state/parties.hpp"
#include "tables/queries/units.hpp"

void AFKTrainingSceneInit::Init() { Managers::Scene().SetCurrentSceneType(Define::Scene::AFKTrainingScene); }

Task<> AFKTrainingSceneInit::Loading() {
  co_await ShowParty();
  SceneLoading::Progress.Fire(100);
}

Task<> AFKTrainingSceneInit::ShowParty() {
  auto party = ZKUserInfo::GetPartyInfo(Defines::PartyType::AFKTraning);
  if (!party) co_return;
  auto formation = Tables().PartyFormation.Find(&PartyFormation::FormationID, int(party->selFormation));
  if (!formation) co_return;
  auto places = ExtendedHelper::GetPartyPositionList(*formation, 6, {1, 1}, false);
  for (auto [slot, unitID] : ExtendedHelper::GetPartyUnitList(*party)) {
    auto row = DataManager::GetUnitInfo(unitID);
    if (!row) continue;
    auto name = row->prefabName.str();
    auto unit = co_await Managers::Resource().LoadAsyncGameObject("player/" + row->assetPath.str() + "/" + name, "bolt_" + name + ".prefab");
    auto* figure = unit ? unit->Original().GetInChildren<Figure>(Hidden::Include) : nullptr;
    if (!figure) continue;
    auto& shown = figure->node().Copy(startPoint.get());
    shown.position = {places[slot].x, 0, places[slot].y};
    shown.Get<Figure>()->Play("idle", true);
  }
}

static const Registered<AFKTrainingSceneInit> registered("AFKTrainingSceneInit");
