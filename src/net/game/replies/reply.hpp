#pragma once
// What the handlers of the game server's messages share.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "net/game/game_server_client.hpp"
#include "state/change_set.hpp"
#include "state/record_setters.hpp"
#include "state/user_info.hpp"

// Shows the error of an answer that reports one. The handler then leaves everything as it is.
inline bool Failed(Errors error) {
  if (error == Errors::S_OK) return false;
  Managers::Popup().ShowServerError(error);
  return true;
}
// The same for what only members of a guild may ask: who was sent away meanwhile has none from then on.
bool FailedInGuild(Errors error);

// Puts the change set of an answer into the player's state; one that brought none changes nothing.
inline void Apply(const Ref<ResultData>& changes) { if (changes) ZKUserInfo::SetResultData(*changes); }
inline List<Ref<ChangeItemData>> ItemsOf(const Ref<ResultData>& changes) {
  return changes ? changes->changeItems : List<Ref<ChangeItemData>>();
}

// The popup of what was gained. It also opens with nothing in it; who doesn't want that asks first.
void ShowRewards(const List<Ref<ChangeItemData>>& items, std::function<void()> onClose = {});
void ShowRewards(const List<Ref<ItemData>>& items);
// Every unit that the change set brings.
void ShowNewUnits(const Ref<ResultData>& changes, std::function<void()> onClose = {});

// What was gained among the changes: not the stacks that were used up.
List<Ref<ItemData>> Gained(const Ref<ResultData>& changes);

// The floors of the house whose decoration changed, in the order of their first change.
std::vector<int> ArrangedFloors(const Ref<ResultData>& changes);

// Runs this as soon as the popup is open, however long that takes, or can't be had.
void WhenOpen(Define::EPOPUP_TYPE popup, std::function<void()> then);

// Covers the screen, and half a second later goes to a battle.
void HandOver(Define::Scene battle);
