#pragma once
// What stops the player before an action, or warns after it. Each tells the player why.
#include "core/managers.hpp"

// Room for equipment, pet jewels and relics
bool CheckPopupPushWhenInventoryIsAlmostFull();                                         // true: something was said
bool CheckInventoryLimitSizeWhenReceiveItem(int equipment, int jewels, int relics);     // false: they don't fit
bool CheckInventoryUseBoxItem(std::int64_t boxType, int count);  // false: what they hold may not fit
void ShowPopupPushWhenPostSizeIsAlmostFull(int posts);

bool CheckSlagText(std::string_view text, SlangList::Kind list);                        // true: it holds a banned word

// Offers to buy what is missing: a currency, a ticket, points of a season pass. False: it can't be bought now.
bool ShowResourcePurchasePopup(std::int64_t itemType);
