#pragma once
// Goods that go on paying after they were bought: for days, for levels, for missions.
#include "../answer.hpp"

namespace sample {

void CheckMembership(Visit& my, const ShopInfo& goods, Errors otherwise);  // refuses one that would run too long
void StartPaying(Visit& my, const ShopInfo& goods);
void KeepInLocker(Visit& my, const ShopInfo& goods, const std::string& order);  // paid for, and not yet taken

}  // namespace sample
