/*
 * Loads an explored map step by step and offers the popups that follow a defeat or a changed
 * party. Start follows the party and runs Loading, which calls the virtual methods of the derived
 * scene in a fixed order: the map, the rules, the triggers, the player's side, then the other
 * sides.
 */
#include "scenes/story/explored_scene.hpp"

#include "core/resource_manager.hpp"
#include "model/popups/common.hpp"
#include "model/popups/dungeons.hpp"
#include "scenes/battle/spawning.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"

using Define::EPOPUP_TYPE;

constexpr int BeginsWithNewParty = 27223;

void ExploredScene::Start() {
  FollowParty([this] { PartyChanged(); });
  Run(Enter(Loading()));
}

Task<> ExploredScene::Loading() {
  // A derived scene may have fetched the party already; only a missing one is made, and a second
  // failure ends the loading with an exception.
  if (!partyInfo) {
    if (!co_await ZKUserInfo::EnsureParty(partyType)) throw std::runtime_error("the party could not be saved");
    partyInfo = ZKUserInfo::GetPartyInfo(partyType);
    if (!partyInfo) throw std::runtime_error("the player has no such party");
  }
  co_await LoadDisplay();
  co_await LoadMap(Map());
  co_await LoadCamera();
  auto* start = Scene::FindFirst<StartPositionTrigger>(Hidden::Include);
  if (!start) throw std::runtime_error("the map has no place for the party to begin");
  auto place = StartAt(start->node().WorldPosition());
  bool looksLeft = start->isLookAtLeft;
  co_await Managers::Resource().Instantiate("sceneparts/mainscene", Display(), nullptr);
  co_await LoadShared();
  BuildRules();
  co_await LoadUnitParts();
  co_await LoadTriggers();
  localPlayer = co_await GameScene::BuildPlayerSide(this, partyInfo, place, looksLeft);
  // The side must exist before PrepareParty can change it, and the triggers are loaded before
  // InitRules, since rules may search the map for them.
  PrepareParty();
  InitRules();
  JoinSides(co_await Sides());
  co_await Settle();
  CompleteLoading();
  Managers::Popup().ShowReservationPopup();
}

void ExploredScene::OfferRetry(std::function<void()> again) {
  constexpr int Home = 26715;
  auto choice = New<PBDungeonFail>();
  choice->strNoBtn = Home;
  choice->subjectYes = std::move(again);
  choice->subjectNo = [] { Managers::Scene().ReturnAfkScene(); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupScenarioFail, choice);
}

void ExploredScene::OfferRestart(std::function<void()> restart) {
  auto offer = New<PBConfirm>();
  offer->strDescID = BeginsWithNewParty;
  offer->subjectConfirm = std::move(restart);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, offer);
}
