#pragma once
// What the red dots of the shop's buttons and tabs stand for.
#include <functional>

#include "client.hpp"

namespace ShopAlarms {

bool HasFreeGoods(const std::function<bool(const ShopInfo&)>& among);  // that can still be taken
bool HasNewLevelPackage();                                 // opened for the player, who hasn't looked at it
void SeeLevelPackages();                                   // he has now
bool FirstPurchasePays();                                  // it was bought, and has days left
bool HasFirstPurchaseReward();                             // one of them can be taken

}  // namespace ShopAlarms
