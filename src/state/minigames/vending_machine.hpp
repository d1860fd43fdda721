#pragma once
// The event's vending machine: up to 21 pages of 20 items. One item of each page opens the next.
#include "client.hpp"

namespace DataManagerExtension {

inline constexpr std::int64_t VendingMachineAllClearBitFlag = 1'048'575;  // all items of a page

// A tab value holds three pages; pages and items count from 1.
bool CheckGetRewardVendingMachinePage(std::int64_t tabData, std::int32_t page, std::int32_t item);
bool CheckGetRewardVendingMachinePage(const EventVendingMachinePlayData& play, std::int32_t page, std::int32_t item);
void SetRewardVendingMachinePage(EventVendingMachinePlayData& play, std::int32_t page, std::int32_t item);
std::int32_t CheckGetRewardCountVendingMachinePage(std::int64_t tabData, std::int32_t page);
std::int32_t CheckGetRewardCountVendingMachinePage(const EventVendingMachinePlayData& play, std::int32_t page);

bool CheckOpenVendingMachinePage(const Ref<EventVendingMachinePlayData>& play, std::int32_t page);
bool CheckOpenVendingMachinePage(std::int32_t eventSubID, std::int32_t page);
std::int32_t CheckLastOpenVendingMachinePage(std::int32_t eventSubID);

}  // namespace DataManagerExtension
