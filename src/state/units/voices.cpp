/*
 * Picks which voice line a unit speaks, and which celebration voice fits today's date. The
 * celebration rows come from the tables, sorted by their order, while what the player bought is
 * kept in `my`, so a voice can be found without being owned.
 */
#include "state/units/voices.hpp"

#include "model/lists.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace DataManager {

Define::GameVoiceType GetVoiceTypeBySpecialMode(Define::GameVoiceType voice, const UnitInfoScript& unit,
                                                bool specialMode) {
  using enum Define::GameVoiceType;
  // Only the three main dialogue voices have a special version; others pass through unchanged.
  if (!specialMode || voice < uDialogMain_01 || voice > uDialogMain_03) return voice;
  auto row = GetUnitVoiceByUnitID(unit.unitID);
  if (!row || row->mainVoice_ex01 < 0) return voice;
  // Keeps the distance from the first voice, so the second normal one becomes the second special
  // one. Both runs of the enum must stay in the same order.
  return Define::GameVoiceType(int(voice) - int(uDialogMain_01) + int(uDialogMain_ex_01));
}
List<Ref<UnitCelebrationVoiceListScript>> GetUnitCelebrationVoiceListsByUnit(std::int32_t unitID) {
  using Row = UnitCelebrationVoiceListScript;
  if (!Tables().UnitCelebrationVoiceList.Count()) return {};
  return SortedBy(&Row::order, Tables().UnitCelebrationVoiceList.All(&Row::unitID, unitID));
}

}  // namespace DataManager

namespace ZKUserInfo {

static bool Within(int value, int first, int last) {
  // When the start lies after the end, the range wraps: from month 11 to 2, months 12 and 1 are
  // inside and 6 is not.
  return first <= last ? first <= value && value <= last
                       : value >= first || value <= last;  // over the turn of the year
}
CelebrationVoice IsCelebrationVoiceMode(int unitID) {
  // While this lock is set, there is no voice at all, not even a bought one.
  if (!GetClientLockEvent(ServerEventType::CelebrationVoiceLock).empty()) return {};
  auto today = Clock::Utc();
  auto voices = SortedByKey(Tables().UnitCelebrationVoiceList.All(&UnitCelebrationVoiceListScript::unitID, unitID),
                            [](auto& voice) { return voice.order; });
  auto voice = Find(voices, [&](auto& voice) {
    return Within(today.Month(), voice.startMonth, voice.endMonth) && Within(today.Day(), voice.startDay, voice.endDay);
  });
  return {voice, voice && GetUnitCelebrationVoice(voice->celebrationVoiceID)};
}
void SetUnitCelebrationVoice(const Ref<UserBuyUnitCelebrationVoice>& voice) {
  // The old record goes first, so an account keeps one record for each voice.
  RemoveFirst(my.unitCelebrationVoices, &UserBuyUnitCelebrationVoice::accountID, GetAccountID(),
              &UserBuyUnitCelebrationVoice::celebrationVoiceID, voice->celebrationVoiceID);
  my.unitCelebrationVoices.push_back(voice);
}
Ref<UserBuyUnitCelebrationVoice> GetUnitCelebrationVoice(int voiceID) {
  return Find(my.unitCelebrationVoices, &UserBuyUnitCelebrationVoice::celebrationVoiceID, voiceID);
}

}  // namespace ZKUserInfo
