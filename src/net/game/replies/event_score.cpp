// Score dungeons of events, and the dungeon of the summer event.
#include "state/bosses/event_score.hpp"
#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "model/popups/events.hpp"
#include "net/game/replies/reply.hpp"
#include "state/chosen.hpp"
#include "state/dungeons/waves.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/units/unit_catalogue.hpp"

using Define::EPOPUP_TYPE, Defines::EventScoreRewardType;
using Scores = List<Ref<EventScoreDungeonData>>;

namespace {

// The row is set whenever Finish returns an Outcome, as empty rows are skipped there. The name
// stays empty unless the dungeon is of the MaxLevelNewbie type and its unit is found.
struct Outcome { Ref<EventScoreDungeonInfoScript> dungeon; std::string specialName; };

// Remembers the day's best scores before this run, applies what it brought, and finds what the result popups tell.
// None without a row for the dungeon, of which the player is told.
std::optional<Outcome> Finish(Defines::EventScoreDungeon type, const Scores& scores, const Ref<ResultData>& changes,
                              bool instant) {
  auto& info = *ZKUserInfo::my.eventScoreDungeonInfo;
  auto& fight = Chosen<EventScoreFight>;
  // An instant clear has no fight behind it, so it starts a fresh record and drops what an earlier
  // fight left. A fought run keeps its record, with the lastestEventScore already in it.
  if (instant || !fight) fight = {.dungeonType = type};
  auto& run = *fight;
  auto basic = Find(scores, &EventScoreDungeonData::rewardType, EventScoreRewardType::Basic);
  auto special = Find(scores, &EventScoreDungeonData::rewardType, EventScoreRewardType::Special);
  // The held scores are looked up by the dungeon numbers in the reply, and before Apply, which may
  // replace them with the new ones.
  auto heldBasic = basic ? info.GetEventScoreDungeonData(basic->dungeonID, EventScoreRewardType::Basic) : nullptr;
  auto heldSpecial =
      special ? info.GetEventScoreDungeonData(special->dungeonID, EventScoreRewardType::Special) : nullptr;
  // A missing score counts as 0, so a reply without a Special score needs no case of its own.
  auto best = [](const Ref<EventScoreDungeonData>& score) { return score ? score->dayBestScore : 0; };
  // Reading now without a check is sound because held is looked up only when now exists. With a
  // held best of 900 in season count 4, a reply in 4 gives 900 and one in 5 gives 0.
  auto before = [&](const auto& held, const auto& now) {
    return held && held->seasonCount == now->seasonCount ? best(held) : 0;
  };
  run.eventScorePrebestScore = before(heldBasic, basic);
  run.eventScorePrebestBonusScore = before(heldSpecial, special);
  run.lastestEventBonusScore = best(special);
  // A fought run leaves the score in the record alone; an instant one has none, so the day's best
  // from the reply stands in for it.
  if (instant) run.lastestEventScore = best(basic);
  // Without a Basic score this is 0, and the search below then succeeds only if the table has a
  // row numbered 0 for this type.
  auto dungeonID = heldBasic ? heldBasic->dungeonID : basic ? basic->dungeonID : 0;
  Apply(changes);
  for (auto& row : Tables().EventScoreDungeonInfo) {
    if (!row || row->dungeonType != type || row->dungeonID != dungeonID) continue;
    // The condition is read as a unit's number for this type alone; for the others no unit is
    // looked up and the name stays empty.
    auto unit = type == Defines::EventScoreDungeon::MaxLevelNewbie
                    ? DataManager::GetUnitInfo(int(row->specialRewardCondition))
                    : nullptr;
    return Outcome{row, unit ? Managers::String().GetString(unit->nameID) : ""};
  }
  // By now the changes are applied and the scores remembered, so a missing row costs only the
  // popup and the event that the callers would have raised.
  Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
  return std::nullopt;
}

}  // namespace

void GameServerClient::StartEventScoreDungeonAck(
    Errors error, Defines::EventScoreDungeon, std::int64_t, const Ref<ResultData>& changes) {
  // The error goes out as an event too, so a listener can react to a start that was refused.
  if (Failed(error)) return OnEventScoreDungeonAckError.Fire(error);
  Apply(changes);
  HandOver(Define::Scene::EventScoreDungeon);
}
void GameServerClient::EndEventScoreDungeonAck(Errors error, Defines::EventScoreDungeon type, const Scores& scores,
                                               const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Finish applies the changes itself, so a second Apply here would bring them in twice. Passing
  // false keeps the score already in the fight record.
  auto outcome = Finish(type, scores, changes, false);
  if (!outcome) return;
  auto arg = New<PBEventScoreDungeonResult>();
  arg->specialName = outcome->specialName;
  arg->titleID = outcome->dungeon->titleID;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventScoreDungeonResult, arg);
  OnEndEventScoreDungeonAck.Fire(changes);
}
void GameServerClient::ClearEventScoreDungeonAck(Errors error, Defines::EventScoreDungeon type, const Scores& scores,
                                                 const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  auto outcome = Finish(type, scores, changes, true);
  if (!outcome) return;
  auto arg = New<PBEventScoreDungeonResultRewards>();
  arg->dungeonID = outcome->dungeon->dungeonID;
  arg->specialName = outcome->specialName;
  // Finish has just made this record anew, so it is set here. The target is the day's best Basic
  // score from the reply, or 0 without one.
  arg->targetScore = Chosen<EventScoreFight>->lastestEventScore;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventScoreDungeonResultRewards, arg);
  OnClearEventScoreDungeonAck.Fire();
}

// Summer ----------------------------------------------------------------------------------------

void GameServerClient::StartSummerEventDungeonAck(Errors error, const Ref<SummerEventDungeon>& dungeon) {
  if (Failed(error)) return;
  // This reply brings no other changes, so the dungeon record is stored directly and there is
  // nothing to apply.
  ZKUserInfo::SetSummerEventDungeon(dungeon);
  OnStartSummerEventDungeonAck.Fire();
}
void GameServerClient::EndSummerEventDungeonAck(Errors error, const Ref<SummerEventDungeon>& dungeon,
                                                const List<Ref<ItemData>>& itemList, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Must come before SetSummerEventDungeon, or the new record would be compared with itself.
  auto before = ZKUserInfo::GetSummerEventDungeonInfo(dungeon->dungeonID);
  // Day and week are compared apart. If the day count moves from 30 to 31 while the week count
  // stays 5, the earlier daily best becomes 0 but the weekly best is kept. Without a held record
  // both are false, so before is not read.
  bool sameDay = before && before->daySeasonCount == dungeon->daySeasonCount,
       sameWeek = before && before->weekSeasonCount == dungeon->weekSeasonCount;
  Chosen<SummerWaves> = {{dungeon->dailyBestClearWave, sameDay ? before->dailyBestClearWave : 0,
                          sameWeek ? before->weeklyBestClearWave : 0}};
  ZKUserInfo::SetSummerEventDungeon(dungeon);
  Apply(changes);
  OnEndSummerEventDungeonAck.Fire();
  auto arg = New<PBSummerEventDungeonResult>();
  arg->dungeonID = dungeon->dungeonID;
  arg->dungeonInfo = DataManager::GetSummerDungeonInfo(dungeon->dungeonID);
  // The popup shows the list sent with the reply, not one drawn from the changes.
  arg->firstRewards = itemList;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSummerEventDungeonResult, arg);
}
void GameServerClient::ImmediatlyClearSummerEventDungeonAck(Errors error, const Ref<SummerEventDungeon>& dungeon,
                                                            const List<Ref<ItemData>>& rewardList,
                                                            const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // An instant clear leaves SummerWaves as it was and opens no popup; the event carries the wave
  // and the rewards to whoever shows them.
  ZKUserInfo::SetSummerEventDungeon(dungeon);
  Apply(changes);
  OnImmediatlyClearSummerEventDungeonAck.Fire(dungeon->dailyBestClearWave, rewardList);
}
