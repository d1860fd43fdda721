#pragma once
// What the handlers of the game server's messages share.
#include "core/game_connection.hpp"
#include "net/game/game_server_client.hpp"

// Shows the error of an answer that reports one. The handler then leaves everything as it is.
inline bool Failed(Errors error) {
  if (error == Errors::S_OK) return false;
  Managers::Popup().ShowServerError(error);
  return true;
}

// The popup of what was gained. It also opens with nothing in it; who doesn't want that asks first.
void ShowRewards(const List<Ref<ChangeItemData>>& items);
void ShowRewards(const List<Ref<ItemData>>& items);
void ShowNewUnits(const Ref<ResultData>& changes, std::function<void()> onClose = {});  // every unit that the change set brings

// Runs this as soon as the popup is open, however long that takes.
void WhenOpen(Define::EPOPUP_TYPE popup, std::function<void()> then);

// Covers the screen, and half a second later goes to a battle.
void HandOver(Define::Scene battle);
