// Gacha.
#include "net/game/replies/reply.hpp"

void GameServerClient::GachaAck(Errors error, const Ref<ResultData>& addDatas,
                                const Ref<GachaResultData>& gachaResult) {
  NotHandled("GachaAck");
}
void GameServerClient::GachaTutorialAck(Errors error, const Ref<ResultData>& addDatas,
                                        const List<Ref<GachaResultData>>& gachaResult) {
  NotHandled("GachaTutorialAck");
}
void GameServerClient::GachaTenAck(Errors error, const Ref<ResultData>& addDatas,
                                   const List<Ref<GachaResultData>>& gachaResult) {
  NotHandled("GachaTenAck");
}
void GameServerClient::TestGachaAck(Errors error, const Ref<ResultData>& gachaResult) {
  NotHandled("TestGachaAck");
}
void GameServerClient::ChoiceGachaAck(Errors error, const Ref<ResultData>& addDatas,
                                      const Ref<GachaResultData>& gachaResult) {
  NotHandled("ChoiceGachaAck");
}
void GameServerClient::ChoiceGachaTenAck(Errors error, const Ref<ResultData>& addDatas,
                                         const List<Ref<GachaResultData>>& gachaResult) {
  NotHandled("ChoiceGachaTenAck");
}
void GameServerClient::SelectChoiceGachaItemAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("SelectChoiceGachaItemAck");
}
void GameServerClient::PlaySelectionGachaAck(Errors error,
                                             const List<Ref<GachaResultData>>& GachaResultList) {
  NotHandled("PlaySelectionGachaAck");
}
void GameServerClient::DecideSelectionGachaAck(Errors error,
                                               const List<Ref<GachaResultData>>& GachaResultList,
                                               const Ref<ResultData>& resultData) {
  NotHandled("DecideSelectionGachaAck");
}
void GameServerClient::AncientGachaAck(Errors error, const Ref<ResultData>& addDatas,
                                       const Ref<GachaResultData>& gachaResult) {
  NotHandled("AncientGachaAck");
}
void GameServerClient::AncientGachaTenAck(Errors error, const Ref<ResultData>& addDatas,
                                          const List<Ref<GachaResultData>>& gachaResult) {
  NotHandled("AncientGachaTenAck");
}
void GameServerClient::GetAncientGachaMileageRewardAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("GetAncientGachaMileageRewardAck");
}
void GameServerClient::Gacha1001EventAck(Errors error, const List<Ref<GachaResultData>>& _gachaResultDataList,
                                         const Ref<ResultData>& _resultData) {
  NotHandled("Gacha1001EventAck");
}
void GameServerClient::SelectMultiSelectGachaAck(Errors error, const List<std::int64_t>& itemTypeList,
                                                 const Ref<ResultData>& resultData) {
  NotHandled("SelectMultiSelectGachaAck");
}
void GameServerClient::PlayMutilSelectGachaAck(Errors error,
                                               const List<Ref<GachaResultData>>& gachaResultDataList,
                                               const Ref<ResultData>& resultData) {
  NotHandled("PlayMutilSelectGachaAck");
}
void GameServerClient::ConfirmMultiSelectGachaAck(Errors error, const Ref<GachaResultData>& gachaResultData,
                                                  const Ref<ResultData>& resultData) {
  NotHandled("ConfirmMultiSelectGachaAck");
}
