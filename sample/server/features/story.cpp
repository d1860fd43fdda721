// The story, stage by stage.
#include "../answer.hpp"

namespace sample {
namespace {

ANSWER(StartStory) { my->gameProgressInfo->currentStoryUID = ask.storyUID; }

ANSWER(CompleteStory) {
  auto& progress = *my->gameProgressInfo;
  progress.currentStoryUID = ask.storyUID;
  if (ask.storyUID <= progress.completeStoryUID) return;  // its reward was given then
  progress.completeStoryUID = ask.storyUID;
  for (auto& row : Tables().Storyreward)
    if (row->subStoryUID == ask.storyUID) my.Gain(row->rewardType, row->rewardValue);
}

}  // namespace
}  // namespace sample
