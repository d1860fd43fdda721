// The story, stage by stage, its hard version, and the stories of events.
#include "../gifts.hpp"
#include "periods.hpp"
#include "state/story/chapters.hpp"
#include "state/story/hard_story.hpp"
#include "state/story/story_places.hpp"

namespace sample {
namespace {

// The prologue lies behind new players; they find it in the story's list.
AT(NewPlayer) {
  // With both marks on the prologue's last number, CompleteStory takes each story up to there as
  // done and pays nothing for it.
  if (!my.hub.prologue)
    my->gameProgressInfo->currentStoryUID = my->gameProgressInfo->completeStoryUID =
        DataManager::GetPrologueLastScenarioUID();
}

// Only the current mark moves; completeStoryUID, which decides about rewards, waits for
// CompleteStory.
ANSWER(StartStory) { my->gameProgressInfo->currentStoryUID = ask.storyUID; }

ANSWER(CompleteStory) {
  auto& progress = *my->gameProgressInfo;
  // Set before the early return, so that the current mark follows the player through stories he
  // plays again.
  progress.currentStoryUID = ask.storyUID;
  if (ask.storyUID <= progress.completeStoryUID) return;  // its reward was given then
  // Rounds down to the hundred: 10203 - 10203 % 100 = 10200.
  auto stage = ask.storyUID - ask.storyUID % 100;
  auto known = [&](std::int64_t from, std::int64_t to) {  // a stage from there up to here
    return Tables().Substoryinfo.Find([=](auto& row) { return row.subStoryUID >= from && row.subStoryUID <= to; });
  };
  // From 10105 to 10203 the rows 10106 to 10199 are searched, and one found there refuses the
  // request. Within the same hundred the range is empty (10202 to 10199 when 10201 is done), so
  // parts of one stage may be skipped.
  Need(known(stage, INT64_MAX) && !known(progress.completeStoryUID + 1, stage - 1));  // none is left out
  // Lower and equal numbers have left above, so the mark only rises here, and a reward can't be
  // paid twice.
  progress.completeStoryUID = ask.storyUID;
  for (auto& reward : DataManager::GetStoryrewardScriptRewardList(ask.storyUID))
    my.Gain(reward->rewardType, reward->rewardValue);
}

ANSWER(StoryCaptureReward) {
  auto row = Need(Tables().StoryCaptureReward.Find(&StoryCaptureRewardScript::captureID, ask.captureID));
  // Has must look before Record runs below, for the record is what marks a capture as paid. Asked
  // again, the player gets his record but no reward.
  if (!Has(my.All<::StoryCaptureReward>(), &::StoryCaptureReward::captureID, ask.captureID))
    say.rewards.push_back(my.Gain(row->rewardItemType, row->rewardItemCount));
  say.captureData = my.Record(&::StoryCaptureReward::captureID, ask.captureID);
}

// The hard version ----------------------------------------------------------------------------------

using Play = StoryHardChapterPlayData;
// Reaches the numbered stage fields of a chapter's record by a number that starts at 1, so size()
// is also the number of the last stage.
constexpr auto stages = NUMBERED(Play, stage, 10);

// Start and clear share this gate, each with its own errors: none for a stage without a script
// row, closed for one whose predecessor isn't won.
Ref<HardStoryStageInfoScript> HardStage(Visit& my, int chapter, int stage, Errors none, Errors closed) {
  auto row = Need(DataManager::GetStoryHardStageInfo(chapter, stage), none);
  // Stage 4 of chapter 3 depends on stage 3 in the same record; stage 1 of chapter 3 depends on
  // the last stage in the record of chapter 2.
  auto before =
      stage > 1 ? Find(my.All<Play>(), &Play::chapter, chapter) : Find(my.All<Play>(), &Play::chapter, chapter - 1);
  bool first = chapter == 1 && stage == 1;
  // Bit 1 of a stage's value says that it was won. A chapter without a record counts as not won,
  // and only the very first stage needs nothing before it.
  Need(first || (before && stages.Get(*before, stage > 1 ? stage - 1 : stages.size()) & 1), closed);
  return row;
}
ANSWER(StoryHardDungeonStart) {
  HardStage(my, ask.chapter, ask.stage, E_StoryHardDungeonStart_NoneStoryHardChapterScript,
            E_StoryHardDungeonStart_CheckStoryHardDungeon);
}
ANSWER(StoryHardDungeonClear) {
  HardStage(my, ask.chapter, ask.stage, E_StoryHardDungeonClear_NoneStoryHardChapterScript,
            E_StoryHardDungeonClear_CheckStoryHardDungeon);
  say.playData = my.Record(&Play::chapter, ask.chapter);
  // A reference into the record that the answer already holds, so the stars written below go out
  // with it.
  auto& value = *stages.Find(*say.playData, ask.stage);
  // Items are given for the first win only. This has to be read before the win bit is set at the
  // end.
  if (!(value & 1))
    for (auto [item, count] : DataManager::GetStoryHardRewardList(ask.chapter, ask.stage)) my.Gain(item, count);
  int stars = 1;                             // the first says that it was won
  // Each goal adds the bit of its ClearType: types 1 and 2 make the mask 1 | 2 | 4 = 7.
  for (auto& goal : DataManager::GetStoryHardClearMission(ask.chapter, ask.stage)) stars |= 1 << int(goal->ClearType);
  // The mask cuts off stars that the stage doesn't offer: a starCount of 13 under the mask 7
  // leaves 5.
  value |= (ask.starCount & stars) | 1;      // a star that was earned once stays
}
ANSWER(StoryHardDungeonCompleteStar) {
  auto play = Need(Find(my.All<Play>(), &Play::chapter, ask.chapter),
                   E_StoryHardDungeonCompleteStar_NoneStoryHardChapterScript);
  // taken keeps the count from before the loop, which raises rewardStar itself. Compared with the
  // moving value, rows in another order could be passed over.
  int stars = DataManagerExtension::GetHardStoryStageStarCollect(*play), taken = play->rewardStar;
  for (auto& row : DataManager::GetStoryHardStarRewardByChapter(ask.chapter)) {
    // With 5 taken and 12 stars, of rows at 5, 10 and 15 only the one at 10 pays.
    if (row->StarCount <= taken || row->StarCount > stars) continue;
    my.Gain(row->rewardType, row->rewardValue);
    play->rewardStar = std::max(play->rewardStar, row->StarCount);
  }
  // A row that pays has a StarCount above taken and so raises rewardStar; an unchanged value means
  // that nothing was due.
  Need(play->rewardStar > taken, E_StoryHardDungeonCompleteStar_NoneHardChapterCompleteStar);
  say.playData = play;
}

// Messages ------------------------------------------------------------------------------------------

// Somebody of the first party has written to a newcomer, and walks her road already.
AT(NewPlayer) {
  // Takes the first row whose unit the player holds. Without one, no mission, slot or road is
  // written.
  auto talk = Tables().PocketTalk.Find([&](auto& row) { return bool(my.Unit(row.unitID)); });
  if (!talk) return;
  my->clearedMissionIDs.push_back(talk->pocketTalkMissionID);
  // The slot and the road record below take their unit from the same row and have to agree.
  my.Record(&MemberRevolutionRoadSlotData::revolutionRoadSlot, 1)->unitID = talk->unitID;
  my.Record(&MemberRevolutionRoadUnitData::unitID, talk->unitID, &MemberRevolutionRoadUnitData::revolutionRoadStep,
            talk->revolutionRoadStep);
}

// Events --------------------------------------------------------------------------------------------

using EventStory = Ref<EventDungeonInfoScript>;

// Both the start and the end of a dungeon pass here: the story must have a row, its event must
// run, and the story before it must be done.
EventStory OpenStory(Visit& my, std::int64_t story, Errors none) {
  auto row = Need(Tables().EventDungeonInfo.Find(&EventDungeonInfoScript::eventStoryUID, story), none);
  my.Running(TimeEventType::EventDungeon, row->eventSubID);
  auto before = Tables().EventDungeonInfo.Find(&EventDungeonInfoScript::eventStoryUID, row->preClearStoryUID);
  // The story before may belong to another event, so the mark is read from that event's record.
  // The mark holds the highest story done, hence >= and not ==. A preClearStoryUID without a row
  // sets no condition.
  if (before)
    Need(my.Record(&EventDungeonData::eventSubID, before->eventSubID)->clearDungeonID >= row->preClearStoryUID,
         E_EventDungeonStart_ClearDungeonID);
  return row;
}
AT(NewPlayer) { my.Gain(Given(ItemTicketType::EventDeungeonTicket), 3); }
const WhenOver stories(TimeEventType::EventDungeon, [](Visit& my, auto& over) {
  auto own = Find(my->eventDungeonDatas, &EventDungeonData::eventSubID, over.eventSubID);
  if (!own) return;
  // If the event comes back under the same eventSubID, its stories count as not yet done and pay
  // again.
  own->clearDungeonID = 0;
  my.Tell(own);
});

ANSWER(EventDungeonStart) {
  auto story = OpenStory(my, ask.eventStoryUID, E_EventDungeonStart_GetEventDungeonInfoScript);
  constexpr auto Ancient = Extension::ToID(ItemTicketType::AncientEventDungeon),
                 Free = Extension::ToID(ItemTicketType::AncientEventDungeonFree);
  // For a story that asks for the Ancient ticket, a Free one is used up first if the player holds
  // it.
  auto ticket = story->ticketType == Ancient && my.Held(Free) ? Free : std::int64_t(story->ticketType);
  // Only stories that can be repeated cost a ticket.
  if (story->repeat) my.Pay(ticket, 1, E_EventDungeonStart_CheckUsedTicket);
  // EventDungeonEnd compares with this. Another start overwrites it, so one fight at a time is
  // open.
  my.Number("eventDungeonFight") = ask.eventStoryUID;
  say.dungeonID = ask.eventStoryUID;
}
ANSWER(EventDungeonEnd) {
  auto story = OpenStory(my, ask.eventStoryUID, E_EventDungeonEnd_GetEventDungeonInfoScript);
  say.dungeonID = ask.eventStoryUID;
  // The exchange closes the fight even when it was lost. A second request for the same fight finds
  // 0 and isn't paid for a repeatable story.
  bool fought = std::exchange(my.Number("eventDungeonFight"), 0) == ask.eventStoryUID;  // else he missed the answer
  if (!ask.clear) return;
  auto record = my.Record(&EventDungeonData::eventSubID, story->eventSubID);
  // A repeatable story pays for each fight that was started; the others pay once, while the mark
  // is still below their number.
  if (story->repeat ? fought : record->clearDungeonID < ask.eventStoryUID)
    for (auto& row : Tables().EventDungeonReward)
      if (row->eventStoryUID == ask.eventStoryUID) say.rewards.push_back(my.Gain(row->rewardType, row->rewardValue));
  if (!story->repeat)  // it has a higher number than the story's parts, which would all count as done
    record->clearDungeonID = std::max(record->clearDungeonID, ask.eventStoryUID);
  my.Tell(record);
}

}  // namespace
}  // namespace sample
