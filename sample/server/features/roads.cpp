// The roads on which units find new strength: by missions, page after page, and by talks and fights with one's
// companions.
#include "goals.hpp"
#include "state/units/road_progress.hpp"
#include "state/units/unit_stats.hpp"

namespace sample {
namespace {

// Revolution roads -------------------------------------------------------------------------------

constexpr auto states = NUMBERED(RevolutionRoadData, clearState, 10);

// Gives the player a record for each road in the table, so that Road() finds one later in the
// session.
AT(SignIn) {
  for (auto& row : Tables().RevolutionRoadInfo) {
    auto road = my.Record(&RevolutionRoadData::revolutionRoadType, row->revolutionRoadType);
    // Pages count from 1. Only a lower value is raised: 0 becomes 1, while a page 3 already
    // reached stays 3 at the next sign-in.
    road->revolutionRoadPage = std::max(road->revolutionRoadPage, 1);
  }
}
// Refuses the request when the player has no record of this road, so callers can use the result
// without a null check.
Ref<RevolutionRoadData> Road(Visit& my, int type) {
  return Need(Find(my->revolutionRoadData, &RevolutionRoadData::revolutionRoadType, type),
              E_ClearRevolutionRoadUnitReward_GetRevolutionRoadInfo);
}
// Only the missions of the page the road is on now. Raising the page therefore swaps the whole
// list, and a clearIndex is always looked up within the current page.
auto Missions(const RevolutionRoadData& road) {
  return Tables().RevolutionRoadMissionInfo.All(
      &RevolutionRoadMissionInfoScript::revolutionRoadType, road.revolutionRoadType,
      [&](auto& row) { return row.revolutionRoadPage == road.revolutionRoadPage; });
}
// Dungeon missions are judged by the highest dungeon cleared on this road, so having cleared 5
// also fulfils a goal of 3. The other kinds are handed to TimesReached as a goal built from the
// mission's row.
bool IsDone(Visit& my, const RevolutionRoadData& road, const RevolutionRoadMissionInfoScript& mission) {
  if (mission.clearType == MissionClearType::RevolutionDungeonClear) return road.dungeonClear >= mission.clearVal;
  return TimesReached(my,
                      {.clearType = mission.clearType, .clearCondition = mission.checkVal, .goal = mission.clearVal}, 0,
                      0) > 0;
}

// Marks one mission of the current page as cleared, either because it is done or because the
// player pays to pass it. Whatever can be refused comes before the state changes, so a refusal
// leaves the mission open.
ANSWER(ClearRevolutionRoad) {
  auto road = Road(my, ask.revolutionRoadType);
  auto mission = Need(Find(Missions(*road), &RevolutionRoadMissionInfoScript::clearIndex, ask.clearIndex),
                      E_ClearRevolutionRoad_GetRevolutionRoadMissionInfo);
  // Points at the numbered field of the record itself, so writing through it below changes the
  // player's road. An index without such a field is refused.
  auto* state = Need(states.Find(*road, ask.clearIndex), E_ClearRevolutionRoad_GetRevolutionRoadMissionInfo);
  // Without this a mission could be claimed again and its reward paid twice.
  Need(*state != RevolutionRoadClearType::Clear, E_ClearRevolutionRoad_RevolutionRoadClear);
  if (ask.cash) {                                // not every mission can be passed
    // A mission whose passItemType is 0 can't be bought.
    Need(mission->passItemType, E_ClearRevolutionRoad_CostCash);
    my.Pay(mission->passItemType, mission->passItemCount, E_ClearRevolutionRoad_CostCash);
  } else Need(IsDone(my, *road, *mission), E_ClearRevolutionRoad_CheckClearMission);
  *state = RevolutionRoadClearType::Clear;
  say.revolutionData = road;
  say.reward = my.Gain({ItemOf(mission->rewardType, mission->rewardCount)});
}
// Closes a page once its missions are all cleared, pays for it and turns to the next one.
ANSWER(ClearRevolutionRoadUnitReward) {
  auto road = Road(my, ask.revolutionRoadType);
  auto info =
      Need(Tables().RevolutionRoadInfo.Find(&RevolutionRoadInfoScript::revolutionRoadType, ask.revolutionRoadType),
           E_ClearRevolutionRoadUnitReward_GetRevolutionRoadInfo);
  // The last page can't be closed: with an end page of 5, pages 1 to 4 can be.
  Need(road->revolutionRoadPage < info->endRevolutionRoadPage, E_ClearRevolutionRoadUnitReward_GetRevolutionRoadInfo);
  for (auto& mission : Missions(*road))
    Need(states.Get(*road, mission->clearIndex) == RevolutionRoadClearType::Clear,
         E_ClearRevolutionRoadUnitReward_GetRevolutionRoadClearState);
  // Has to be looked up before the page is raised below, because the step belongs to the page
  // being closed.
  auto step = Tables().RevolutionRoadStepInfo.Find(
      &RevolutionRoadStepInfoScript::revolutionRoadType, ask.revolutionRoadType,
      [&](auto& row) { return row.RevolutionRoadPage == road->revolutionRoadPage; });
  // The first choice that fits wins. Who lacks the road's unit gets the unit and not the step's
  // reward; who has it gets the step's reward, or a piece of the unit if the table has no row for
  // this page.
  if (!my.Unit(info->unitID)) my.Gain(ExtendedHelper::GetItemTypeNum(ItemType::Unit, info->unitID));
  else if (step) my.Gain(step->rewardType, step->rewardCount);
  else my.Gain(Extension::ToID(ItemPieceType::Unit, info->unitID));
  ++road->revolutionRoadPage;
  // The clear states are shared by all pages, so they must be emptied or the new page would start
  // with missions already cleared. dungeonClear is kept, as it belongs to the road and not to a
  // page.
  for (auto state : states) (*road).*state = RevolutionRoadClearType::Not;
  say.revolutionData = road;
}

// Checks that the dungeon belongs to this road and that its page has been reached. Both the start
// and the end of a fight go through here.
Ref<RevolutionRoadDungeonInfoScript> RoadDungeon(Visit& my, int type, std::int64_t dungeon) {
  auto road = Road(my, type);
  auto row =
      Need(Tables().RevolutionRoadDungeonInfo.Find(&RevolutionRoadDungeonInfoScript::revolutionDungeonType, dungeon,
                                                   [&](auto& row) { return row.revolutionRoadType == type; }),
           E_ClearRevolutionRoadDungeon_GetRevolutionRoadDungeonInfoScript);
  // Dungeons of earlier pages stay open; only those of later pages are refused.
  Need(row->revolutionRoadPage <= road->revolutionRoadPage, E_ClearRevolutionRoadDungeon_RevolutionRoadPage);
  return row;
}
ANSWER(StartRevolutionRoadDungeon) { RoadDungeon(my, ask.revolutionRoadType, ask.dungeonType); }
ANSWER(ClearRevolutionRoadDungeon) {
  // Checked again, since nothing here remembers that a fight was started.
  RoadDungeon(my, ask.revolutionRoadType, ask.dungeonType);
  say.revolutionRoadData = Road(my, ask.revolutionRoadType);
  // Keeps the highest dungeon, as IsDone compares with it: after 7, winning 3 again leaves 7.
  if (ask.clear) say.revolutionRoadData->dungeonClear = std::max(say.revolutionRoadData->dungeonClear, ask.dungeonType);
}

// Companions' roads -------------------------------------------------------------------------------

using Step = Ref<MemberRevolutionRoadUnitData>;

// An empty list means that the unit's road has no such step. The clearing of a step relies on that
// to find the road's end.
List<Ref<MemberRevolutionMissioInfoScript>> StepRows(int unitID, int step) {
  return Tables().MemberRevolutionMissioInfo.All(
      &MemberRevolutionMissioInfoScript::unitID, unitID, [&](auto& row) { return row.revolutionRoadStep == step; });
}
// Creates the record if it is missing. Code that must only test whether a step was reached has to
// search the list instead, as StepDungeon does.
Step StepOf(Visit& my, int unitID, int step) {
  return my.Record(&MemberRevolutionRoadUnitData::unitID, unitID, &MemberRevolutionRoadUnitData::revolutionRoadStep,
                   step);
}
void Tell(Visit& my, const Ref<MemberRevolutionRoadSlotData>& slot, const Step& step) {
  my.Tell(slot);
  if (step) my.Tell(step);
}

ANSWER(CheckMemberRevolutionRoad) {
  for (auto& row : Tables().MemberRevolutionSlotInfo) {
    // Must be read before Record below, which creates the slot and would make it look known.
    bool isNew = !Has(my->memberRevolutionRoadSlotDataList, &MemberRevolutionRoadSlotData::revolutionRoadSlot,
                      row->memberRevolutionRoadSlot);
    auto slot = my.Record(&MemberRevolutionRoadSlotData::revolutionRoadSlot, row->memberRevolutionRoadSlot);
    // A used change comes back only after more days than the period. With a period of 7 and a
    // choice on day 100, it is still missing on day 107 and there on day 108. Despite its name,
    // weekSeasonCount holds a day here.
    if (isNew || (!slot->changeCount &&
                  my.Today() > slot->weekSeasonCount + GetConstValue(ConstDefType::MemberRevolutionAbleChangePeriod)))
      slot->changeCount = 1;
    my.Tell(slot);
  }
  my.TellAll<MemberRevolutionRoadUnitData>();
  say.slotDataList = my->memberRevolutionRoadSlotDataList;
  say.unitDataList = my->memberRevolutionRoadUnitDataList;
}
// Puts a unit into a slot. The first choice for an empty slot is free; replacing a unit uses up
// the slot's change.
ANSWER(ChoiceMemberRevolutionRoad) {
  auto slot =
      Need(Find(my->memberRevolutionRoadSlotDataList, &MemberRevolutionRoadSlotData::revolutionRoadSlot, ask.slot),
           E_ChoiceMemberRevolutionRoad_NotOpenSlot);
  Need(my.Unit(ask.unitID) &&
           Tables().MemberRevolutionUnitInfo.Find(&MemberRevolutionUnitInfoScript::unitID, ask.unitID),
       E_ChoiceMemberRevolutionRoad_NotFoundUnitScriptData);
  // A unit may stand in one slot only. This also refuses choosing the unit that is already in this
  // slot.
  Need(!Has(my->memberRevolutionRoadSlotDataList, &MemberRevolutionRoadSlotData::unitID, ask.unitID),
       E_ChoiceMemberRevolutionRoad_AlreadyUsedUnit);
  if (slot->unitID) {
    Need(slot->changeCount > 0, E_ChoiceMemberRevolutionRoad_OverSlotInitCount);
    --slot->changeCount;
  }
  slot->unitID = ask.unitID;
  // The wait for the next change counts from this day.
  slot->weekSeasonCount = my.Today();
  say.slotData = slot;
  // A unit that was on its road before keeps its progress; only a new one begins at step 1.
  if (!Has(my->memberRevolutionRoadUnitDataList, &MemberRevolutionRoadUnitData::unitID, ask.unitID))
    say.unitData = StepOf(my, ask.unitID, 1);
  // If no step was begun, the reply's unitID is still 0 and only the slot is told.
  Tell(my, slot, say.unitData->unitID ? say.unitData : nullptr);
}

// Finds a dungeon of this step whose unit the player has brought to the step; otherwise the
// request is refused.
Ref<MemberRevolutionDungeonScript> StepDungeon(Visit& my, int step, int dungeonID) {
  return Need(
      Tables().MemberRevolutionDungeon.Find(&MemberRevolutionDungeonScript::dungeonID, dungeonID, [&](auto& row) {
        return row.memberRevolutionRoadStep == step &&
               Has(my->memberRevolutionRoadUnitDataList, &MemberRevolutionRoadUnitData::unitID, row.unitID,
                   &MemberRevolutionRoadUnitData::revolutionRoadStep, step);
      }));
}
ANSWER(StartMemberRevolutionRoadDungeon) { StepDungeon(my, ask.step, ask.dungeonID); }
ANSWER(EndMemberRevolutionRoadDungeon) {
  auto dungeon = StepDungeon(my, ask.step, ask.dungeonID);
  // StepDungeon has just found this record, so nothing new is created here.
  say.unitData = StepOf(my, dungeon->unitID, ask.step);
  // Pays only on the way from None to DungeonClear. Winning again, or after the whole step is
  // cleared, gives nothing more.
  if (ask.clear && say.unitData->dungeonClear == MemberRevolutionClearState::None) {
    say.unitData->dungeonClear = MemberRevolutionClearState::DungeonClear;
    for (auto& row : StepRows(dungeon->unitID, ask.step))
      if (row->pocketTalkDungeonID) say.itemDataList.push_back(ItemOf(row->rewardType, row->rewardValue));
    my.Gain(say.itemDataList);
  }
  my.Tell(say.unitData);
}
// Completes a step, pays its step rewards and opens the next one if there is one.
ANSWER(ClearStepMissionMemberRevolutionRoad) {
  auto slot =
      Need(Find(my->memberRevolutionRoadSlotDataList, &MemberRevolutionRoadSlotData::revolutionRoadSlot, ask.slot));
  auto step = Need(Find(my->memberRevolutionRoadUnitDataList, &MemberRevolutionRoadUnitData::unitID, slot->unitID,
                        &MemberRevolutionRoadUnitData::revolutionRoadStep, ask.step));
  // StepClear is the final state, so a step pays once.
  Need(step->dungeonClear != MemberRevolutionClearState::StepClear);
  auto rows = StepRows(slot->unitID, ask.step);
  // Each row is checked before anything changes. A single row may ask for a mission and for the
  // dungeon, and then both must be done.
  for (auto& row : rows) {
    if (row->missionID) Need(std::ranges::count(my->clearedMissionIDs, row->missionID));
    if (row->pocketTalkDungeonID) Need(step->dungeonClear == MemberRevolutionClearState::DungeonClear);
  }
  step->dungeonClear = MemberRevolutionClearState::StepClear;
  for (auto& row : rows) if (IsStepReward(*row)) say.itemDataList.push_back(ItemOf(row->rewardType, row->rewardValue));
  my.Gain(say.itemDataList);
  say.slotData = slot;
  say.unitData = step;
  Tell(my, slot, step);
  // The finished step was told just above, since the reply's unitData is replaced here by the new
  // one. At the end of the road it keeps the finished step.
  if (!StepRows(slot->unitID, ask.step + 1).empty()) my.Tell(say.unitData = StepOf(my, slot->unitID, ask.step + 1));
}

}  // namespace
}  // namespace sample
