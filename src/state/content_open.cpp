/*
 * Decides whether a content is open by comparing the player's progress with the openVal of its
 * lock row. Progress turns the different kinds of condition into one number, CheckContentOpen
 * makes a ContentState of it, and watching and entering build on that. The state is worked out
 * anew on each call and not stored.
 */
#include "state/content_open.hpp"

#include "core/collection_counts.hpp"
#include "core/notices.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/dungeons/tower.hpp"
#include "state/story/story_places.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

// The index is a high mark: 7 means that 1 to 7 count as seen. IDs from 1000 up give false
// whatever the index.
bool CheckClearTutorial(int tutorialID) { return tutorialID < 1000 && my.locaTutorialCompleteIndex >= tutorialID; }

// How far the player has come in what a lock counts; none where nothing is counted.
static std::optional<std::int64_t> Progress(ContentsOpenConditionType condition) {
  switch (condition) {
    case ContentsOpenConditionType::Story: return my.gameProgressInfo->completeStoryUID;
    case ContentsOpenConditionType::Collection:
      return Managers::Collection().GetCollectionValue(
          CollectionType::MissionCustomCollection1, int(MissionCustomCollection1Type::ContentsGuideMission));
    case ContentsOpenConditionType::RicePot: return RicePotRecord()->completeFloorID;
    case ContentsOpenConditionType::UserLevel: return GetUserLevel();
    case ContentsOpenConditionType::AFKTrainingFloor:
      // Without training data the lowest number keeps the content shut, even for an openVal of 0.
      return my.traningData->data ? my.traningData->data->floor : INT64_MIN;
    default: return {};
  }
}

ContentState CheckContentOpen(Ref<LockContentsNewScript> script) {
  ContentState state{.script = script};
  auto progress = script ? Progress(script->openCondition) : std::nullopt;
  // No row, or a condition that isn't counted, leaves the default: open and not new.
  if (!progress) return state;
  state.open = *progress >= script->openVal;
  // For a collection only the exact value can be new: with openVal 3, a progress of 3 may be, 4 no
  // longer.
  bool past = script->openCondition == ContentsOpenConditionType::Collection && *progress > script->openVal;
  state.isNew = state.open && !past && !CheckClearTutorial(script->tutorialID);
  return state;
}
ContentState CheckContentOpen(ContentsOpenType content) {
  return CheckContentOpen(Tables().LockContentsNew.Find(&LockContentsNewScript::lockContentsType, content));
}

void WatchContent(Component* owner, ContentsOpenType content, std::function<void(const ContentState&)> handler) {
  auto state = CheckContentOpen(content);
  handler(state);
  // Content without a row can't change, so it needs no subscription.
  if (state.script)
    my.OnChangeResult.SubscribeMerged(owner, [=, script = state.script] { handler(CheckContentOpen(script)); });
}

void ShowPushForlockContent(const Ref<LockContentsNewScript>& script) {
  if (!script || script->openCondition < ContentsOpenConditionType::Story ||
      script->openCondition > ContentsOpenConditionType::AFKTrainingFloor)
    return;
  auto text = Managers::String().GetString(script->lockStringID);
  if (script->openCondition == ContentsOpenConditionType::Story) {
    // Here openVal is the ID of a story event, so the text names its title instead of the bare
    // number.
    auto event = DataManager::GetSubStoryEvent(script->openVal);
    text = Format(text, Managers::String().GetString(event ? event->TitleID : 0));
  } else if (script->openCondition != ContentsOpenConditionType::Collection) {
    text = Format(text, script->openVal);
  }
  ShowPush(text, PushState::DOWN);
}
bool EnterContent(ContentsOpenType content) {
  auto state = CheckContentOpen(content);
  if (!state.open) ShowPushForlockContent(state.script);
  return state.open;
}

}  // namespace ZKUserInfo
