// Parties and the growth of units.
#include "net/game/replies/reply.hpp"

void GameServerClient::SetPartyAck(Errors error, const Ref<Party>& party, const Ref<ResultData>& addDatas) {
  NotHandled("SetPartyAck");
}
void GameServerClient::PartyFormationEnhanceAck(Errors error, Defines::EnhanceState resultState,
                                                const Ref<PartyFormationInfo>& formation,
                                                const Ref<ResultData>& addDatas) {
  NotHandled("PartyFormationEnhanceAck");
}
void GameServerClient::UnitPromotionAck(Errors error, const Ref<GameProgressInfo>& _gameData,
                                        const Ref<ResultData>& addDatas) {
  NotHandled("UnitPromotionAck");
}
void GameServerClient::UnitAwakeAck(Errors error, const Ref<UnitData>& unitData,
                                    const Ref<ResultData>& changeData) {
  NotHandled("UnitAwakeAck");
}
void GameServerClient::UnitAwakeRevolutionAck(Errors error, const Ref<UnitData>& unitData,
                                              const Ref<ResultData>& changeData) {
  NotHandled("UnitAwakeRevolutionAck");
}
void GameServerClient::UnitLearnNormalSkillAck(Errors error, const Ref<SkillData>& skillData,
                                               const Ref<ResultData>& addDatas) {
  NotHandled("UnitLearnNormalSkillAck");
}
void GameServerClient::UnitLearnSpecialSkillAck(Errors error, const Ref<SkillData>& skillData,
                                                const Ref<ResultData>& addDatas) {
  NotHandled("UnitLearnSpecialSkillAck");
}
void GameServerClient::ZubEquipSkillAck(Errors error, const Ref<ZubEquipSkill>& equipData,
                                        const Ref<ResultData>& addDatas) {
  NotHandled("ZubEquipSkillAck");
}
void GameServerClient::AllZubEquipSkillAck(Errors error, const Ref<ZubEquipSkill>& equipData,
                                           const Ref<ResultData>& addDatas) {
  NotHandled("AllZubEquipSkillAck");
}
void GameServerClient::OvercomeUnitAck(Errors error, const Ref<UnitData>& unitData,
                                       const Ref<ResultData>& addDatas) {
  NotHandled("OvercomeUnitAck");
}
void GameServerClient::InitSkillLevelAck(Errors error, const Ref<SkillData>& skillData,
                                         const List<Ref<ItemData>>& rewards,
                                         const Ref<ResultData>& addDatas) {
  NotHandled("InitSkillLevelAck");
}
void GameServerClient::InitOvercomeUnitAck(Errors error, const Ref<UnitData>& unitData,
                                           const List<Ref<ItemData>>& rewards,
                                           const Ref<ResultData>& addDatas) {
  NotHandled("InitOvercomeUnitAck");
}
void GameServerClient::SetPartyWaitUnitAck(Errors error, const Ref<PartyWaitUnitData>& waitUnit,
                                           const Ref<ResultData>& addDatas) {
  NotHandled("SetPartyWaitUnitAck");
}
void GameServerClient::UnitLearnNormalSkillTargetLevelAck(Errors error, const Ref<SkillData>& skillData,
                                                          const Ref<ResultData>& addDatas) {
  NotHandled("UnitLearnNormalSkillTargetLevelAck");
}
void GameServerClient::SelectUnitRegionTypeAck(Errors error, const Ref<ResultData>& resultData) {
  NotHandled("SelectUnitRegionTypeAck");
}
void GameServerClient::UnitAwake2Ack(Errors error, const Ref<UnitData>& unitData,
                                     const Ref<ResultData>& resultData) {
  NotHandled("UnitAwake2Ack");
}
void GameServerClient::UnitBookmarkAck(Errors error, const Ref<UnitData>& changeUnit) {
  NotHandled("UnitBookmarkAck");
}
