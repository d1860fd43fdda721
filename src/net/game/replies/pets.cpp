// Pets and their jewels.
#include "model/popups/pets.hpp"
#include "net/game/replies/reply.hpp"

// An error reaches the player through the popup in Failed and the listeners through an event of
// its own with the code. After a success the change set is in place before the result is
// announced.
void GameServerClient::FusionPetAck(Errors error, const Ref<ItemData>& fusionResult, const Ref<::ResultData>& changes) {
  if (Failed(error)) return OnFusionPetAck_error.Fire(error);
  Apply(changes);
  OnFusionPetAck.Fire(fusionResult);
}
// Unlike the fusion of a single pet, the event for a failure carries no error code.
void GameServerClient::FusionPetsAck(Errors error, const List<Ref<ItemData>>& fusionResults,
                                     const Ref<::ResultData>& changes) {
  if (Failed(error)) return OnFusionPetsErrorAck.Fire();
  Apply(changes);
  OnFusionPetsAck.Fire(fusionResults);
}
void GameServerClient::FusionPetJewelAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnFusionPetJewelAck_error.Fire(error);
  Apply(changes);
  // An answer without a change set still fires the event, with an empty list, so listeners need no
  // test for a missing one.
  OnFusionPetJewelAck.Fire(changes ? changes->petJewelData : List<Ref<PetJewelData>>());
}
void GameServerClient::SetPetEquipJewelAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnSetPetEquipJewelAck.Fire();
}
void GameServerClient::PetStatBoostAck(Errors error, const Ref<PetEquipJewelData>& petData,
                                       const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnPetStatBoostAck.Fire(petData);
}
void GameServerClient::PetAffectionLevelUpAck(
    Errors error, const Ref<ItemData>& petData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The popup is given the pet record of the message itself, so it doesn't depend on the change
  // set, which is applied only afterwards.
  auto arg = New<PBPetLoveEffectGet>();
  arg->petData = petData;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPetLoveEffectGet, arg);
  Apply(changes);
  OnPetAffectionLevelUpAck.Fire(petData->ItemType);
}
void GameServerClient::PetDecompositionAck(Errors error, const List<Ref<ItemData>>& rewards,
                                           const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  if (!ItemsOf(changes).empty()) ShowRewards(rewards);
  Apply(changes);
  OnPetDecompositionAck.Fire();
}
// No popup is opened here for the rewards of several pets: they go to the listeners with the
// event. A failure has its own event, in addition to the error that Failed shows.
void GameServerClient::PetsDecompositionAck(Errors error, const List<Ref<ItemData>>& rewards,
                                            const Ref<ResultData>& changes) {
  if (Failed(error)) return OnPetsDecompositionErrorAck.Fire();
  Apply(changes);
  OnPetsDecompositionAck.Fire(rewards);
}
