#pragma once
// The voices of units, and those for celebrations, which the player buys.
#include "client.hpp"

namespace DataManager {

inline auto GetUnitVoiceByUnitID(std::int32_t unitID) {
  return Tables().UnitVoice.Find(&UnitVoiceScript::unitID, unitID);
}
Define::GameVoiceType GetVoiceTypeBySpecialMode(Define::GameVoiceType voice, const UnitInfoScript& unit,
                                                bool specialMode);
// Absent when no unit has such voices
List<Ref<UnitCelebrationVoiceListScript>> GetUnitCelebrationVoiceListsByUnit(std::int32_t unitID);

}  // namespace DataManager

namespace ZKUserInfo {

// The voice that a unit celebrates with at this time of the year; `bought` says whether it is the player's
struct CelebrationVoice {
  Ref<UnitCelebrationVoiceListScript> voice;
  bool bought = false;
};
CelebrationVoice IsCelebrationVoiceMode(int unitID);
void SetUnitCelebrationVoice(const Ref<UserBuyUnitCelebrationVoice>& voice);
Ref<UserBuyUnitCelebrationVoice> GetUnitCelebrationVoice(int voiceID);

}  // namespace ZKUserInfo
