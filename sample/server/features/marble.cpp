// Dice boards: a ring of cells. Whoever stops on a cell gets what lies there, and may have to go on from it.
#include "../answer.hpp"

namespace sample {
namespace {

using Board = Ref<EventMarbleInfoScript>;
using Own = Ref<EventMarbleData>;
using Cell = EventMarblePointInfoScript;

// A record for each board that runs. OwnOf does not make one and fails where it is missing.
AT(AfterAnswer) {
  for (auto& event : my.Events(TimeEventType::MarbleEvent))
    my.Open(&EventMarbleData::eventUID, event->UUID, &EventMarbleData::subEventID, event->eventSubID);
}

Board BoardOf(Visit& my, int id) {
  my.Running(TimeEventType::MarbleEvent, id);
  return Need(Tables().EventMarbleInfo.Find(&EventMarbleInfoScript::subEventType, id));
}
Own OwnOf(Visit& my, int id) { return Need(Find(my.All<EventMarbleData>(), &EventMarbleData::subEventID, id)); }
Ref<Cell> CellOf(int board, int point) {
  return Need(Tables().EventMarblePointInfo.Find(
      &Cell::subEventType, board, [=](auto& row) { return row.marblePoint == point; }));
}
// Cells know their next one but not the one before, so a step back looks for the cell that leads
// here.
int Before(int board, int point) {
  return Need(Tables().EventMarblePointInfo.Find(
                  &Cell::subEventType, board, [=](auto& row) { return row.nextPoint == point; }))
      ->marblePoint;
}

ANSWER(MarbleStart) {
  auto board = BoardOf(my, ask.eventSubID);
  auto own = OwnOf(my, ask.eventSubID);
  int id = board->subEventType;
  // Stamina counts what has been used, from 0 upwards. With a maximum of 10 and a roll that takes
  // 3, a roll is possible at 7 but not at 8.
  Need(board->staminaMax - own->stamina >= board->staminaReduceCount);
  my.Pay(board->diceItemType, board->diceCostCount);
  own->stamina += board->staminaReduceCount;
  // A record that stands below the first cell is put on cell 1 before it moves.
  own->currentPoint = std::max(1, int(own->currentPoint));
  say.resultRoll = my.Draw(1, board->diceResultMax);

  // Notes the cell where the player is now, so the move has to come before the note.
  auto note = [&](MarbleAction action) {
    auto step = New<EventMarbleAction>();
    step->currentPoint = own->currentPoint;
    step->action = action;
    say.marbleMoveInfo.push_back(step);
  };
  auto enter = [&](int point) {
    own->currentPoint = point;
    // Passing the start is enough for a round; nobody has to stop there. Steps back do not go
    // through here and do not count.
    if (point == board->startPoint) ++own->completeCycle;
  };
  // Each step is noted; the last one as the stop that it is.
  auto go = [&](int steps, bool back) {
    // A roll of 3 notes two moves on the way. The third is left to the loop below, which knows
    // what kind of stop it is.
    for (int left = steps; left > 0; --left) {
      if (back) own->currentPoint = Before(id, own->currentPoint);
      else enter(CellOf(id, own->currentPoint)->nextPoint);
      if (left > 1) note(back ? MarbleAction::Back : MarbleAction::Next);
    }
  };
  go(say.resultRoll, false);
  constexpr int MostStops = 16;                              // cells may send a player round and round
  for (int stops = 1;; ++stops) {
    auto cell = CellOf(id, own->currentPoint);
    // Cells reached through a skill pay as well, so one roll may bring several rewards.
    if (cell->stopRewardType > 0) say.rewards.push_back(my.Gain(cell->stopRewardType, cell->stopRewardCount));
    // At the sixteenth stop the cell still pays, but its skill is ignored. The stop is noted as a
    // plain End and the loop is left.
    auto skill = stops < MostStops ? cell->marblePointSkillType : MarblePointSkillType::None;
    if (skill == MarblePointSkillType::RerollDice) {         // the roll costs nothing
      own->stamina -= board->staminaReduceCount;
      my.Gain(board->diceItemType, board->diceCostCount);
    }
    note(skill == MarblePointSkillType::NextMove     ? MarbleAction::EndNext
         : skill == MarblePointSkillType::BackMove   ? MarbleAction::EndBack
         : skill == MarblePointSkillType::RerollDice ? MarbleAction::EndReroll
                                                     : MarbleAction::End);
    // A reroll ends the answer here, too: stamina and dice are back, and the next roll is a
    // request of its own.
    if (skill != MarblePointSkillType::NextMove && skill != MarblePointSkillType::BackMove) break;
    go(cell->marblePointSkillValue, skill == MarblePointSkillType::BackMove);
  }
  my.Tell(own);
  say.marbleData = own;
}

ANSWER(MarbleStaminaRecovery) {
  auto board = BoardOf(my, ask.eventSubID);
  auto own = OwnOf(my, ask.eventSubID);
  Need(own->stamina > 0 && ask.useCount > 0);
  my.Pay(board->staminaChargeItemType, ask.useCount);
  // What goes beyond is lost. With 5 used, two items worth 4 each give -3, which becomes 0.
  own->stamina = int(std::max<std::int64_t>(0, own->stamina - ask.useCount * board->staminaChargeCount));
  my.Tell(own);
  say.marbleData = own;
}

ANSWER(MarbleCompleteCycleReward) {
  auto own = OwnOf(my, ask.eventSubID);
  // The mark before this request is kept apart, because rewardCycle rises inside the loop. With 2
  // taken and 5 rounds done, the rows for 3 and 5 pay in whatever order they come, and those for 2
  // and 10 do not.
  int taken = own->rewardCycle;
  for (auto& row : Tables().EventMarbleCompleteInfo.All(&EventMarbleCompleteInfoScript::subEventType, ask.eventSubID)) {
    if (row->completeCount <= taken || row->completeCount > own->completeCycle) continue;
    say.rewards.push_back(my.Gain(row->rewardType, row->rewardCount));
    own->rewardCycle = std::max(own->rewardCycle, row->completeCount);
  }
  // Fails when no row was new.
  Need(own->rewardCycle > taken);
  my.Tell(own);
  say.marbleData = own;
}

// A new day begins rested.
AT(NewDay) {
  for (auto& own : my.All<EventMarbleData>()) {
    // Zero used means that the full stamina is there again.
    own->stamina = 0;
    my.Tell(own);
  }
}

}  // namespace
}  // namespace sample
