#pragma once
// Goods that go on paying after they were bought: for days, for levels, for missions.
#include "../answer.hpp"

namespace sample {

void CheckMembership(Visit& my, const ShopInfo& goods, Errors otherwise);  // refuses one that would run too long
// What a running membership adds; 0 without one.
std::int64_t MembershipBonus(Visit& my, MembershipType type, BuffType buff, std::int64_t item = 0);
bool TakeDailyBenefit(Visit& my, MembershipType type);  // one of the free uses that it gives each day
void StartPaying(Visit& my, const ShopInfo& goods);
void SellAgain(Visit& my, int goodsID);        // though he has had all that he could
void KeepInLocker(Visit& my, const ShopInfo& goods, const std::string& order);  // paid for, and not yet taken

}  // namespace sample
