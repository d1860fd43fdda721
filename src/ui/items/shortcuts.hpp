#pragma once
// Ways from an item to the screens that have to do with it.
#include "client.hpp"

namespace ItemShortcuts {

// Whether the player may leave for other screens yet, and for the workshop; else a notice tells why not.
bool PrologueCleared();
bool CraftOpen();

void Craft(std::int64_t itemType, std::function<void()> whenClosed = {});        // how it is made
void WhereToMake(std::int64_t itemType, std::function<void()> whenClosed = {});  // what is made of it
bool Shop(std::int64_t itemType, std::int64_t goodsID);  // where it is sold, or those goods; false: nowhere
Task<> Trade(std::int64_t itemType);                     // to the market, with what others offer of it
void AskOffers(std::int64_t itemType);                   // for the market that is open
std::int64_t AskedOffers();                              // of which item it was last

}  // namespace ItemShortcuts
