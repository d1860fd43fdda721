// Pets.
#include "net/game/replies/reply.hpp"

void GameServerClient::FusionPetAck(Errors error, const Ref<ItemData>& fusionResult,
                                    const Ref<ResultData>& ResultData) {
  NotHandled("FusionPetAck");
}
void GameServerClient::FusionPetsAck(Errors error, const List<Ref<ItemData>>& fusionResults,
                                     const Ref<ResultData>& ResultData) {
  NotHandled("FusionPetsAck");
}
void GameServerClient::FusionPetJewelAck(Errors error, const Ref<ResultData>& resultData) {
  NotHandled("FusionPetJewelAck");
}
void GameServerClient::SetPetEquipJewelAck(Errors error, const Ref<ResultData>& resultData) {
  NotHandled("SetPetEquipJewelAck");
}
void GameServerClient::PetStatBoostAck(Errors error, const Ref<PetEquipJewelData>& petData,
                                       const Ref<ResultData>& changeData) {
  NotHandled("PetStatBoostAck");
}
void GameServerClient::PetAffectionLevelUpAck(Errors error, const Ref<ItemData>& petData,
                                              const Ref<ResultData>& changeData) {
  NotHandled("PetAffectionLevelUpAck");
}
void GameServerClient::PetDecompositionAck(Errors error, const List<Ref<ItemData>>& rewards,
                                           const Ref<ResultData>& changeData) {
  NotHandled("PetDecompositionAck");
}
void GameServerClient::PetsDecompositionAck(Errors error, const List<Ref<ItemData>>& rewards,
                                            const Ref<ResultData>& changeData) {
  NotHandled("PetsDecompositionAck");
}
