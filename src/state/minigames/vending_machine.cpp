/*
 * Keeps track of which vending machine items were won, as bits in seven tab values of three pages
 * each. Page and Tab turn a page number into its 20 bits, and the checks and counts read through
 * them. Opening goes page by page: a page opens once a certain item of the page before it was won.
 */
#include "state/minigames/vending_machine.hpp"

#include <bit>

#include "model/rules/flags.hpp"
#include "model/rules/numbered.hpp"
#include "state/events/event_records.hpp"
#include "tables/constants.hpp"

namespace DataManagerExtension {

static constexpr int ItemsOfPage = 20, PagesOfTab = 3;
using Play = EventVendingMachinePlayData;
static constexpr Numbered tabs{&Play::tab1Data, &Play::tab2Data, &Play::tab3Data, &Play::tab4Data,
                               &Play::tab5Data, &Play::tab6Data, &Play::tab7Data};

// Page 5 is the second of its tab: (5 - 1) % 3 = 1, so the value moves down by 20 bits and the
// mask keeps that page. Pages below 1 would give a negative shift.
static std::int64_t Page(std::int64_t tabData, std::int32_t page) {
  return page < 1 ? 0 : tabData >> ItemsOfPage * ((page - 1) % PagesOfTab) & VendingMachineAllClearBitFlag;
}
// Page 5 lies in tab (5 - 1) / 3 + 1 = 2.
static std::int64_t Tab(const EventVendingMachinePlayData& play, std::int32_t page) {
  return page < 1 ? 0 : tabs.Get(play, (page - 1) / PagesOfTab + 1);
}

bool CheckGetRewardVendingMachinePage(std::int64_t tabData, std::int32_t page, std::int32_t item) {
  return item >= 1 && item <= ItemsOfPage && ExtendedHelper::CheckBitFlag(Page(tabData, page), item);
}
bool CheckGetRewardVendingMachinePage(const EventVendingMachinePlayData& play, std::int32_t page, std::int32_t item) {
  return CheckGetRewardVendingMachinePage(Tab(play, page), page, item);
}
void SetRewardVendingMachinePage(EventVendingMachinePlayData& play, std::int32_t page, std::int32_t item) {
  // Page 22 would need tab 8, which doesn't exist; nothing is stored then.
  auto* tab = page < 1 || item < 1 || item > ItemsOfPage ? nullptr : tabs.Find(play, (page - 1) / PagesOfTab + 1);
  // The 1 must be 64 bits wide, as the last item of a third page is bit 40 + 20 - 1 = 59.
  if (tab) *tab |= std::int64_t(1) << (ItemsOfPage * ((page - 1) % PagesOfTab) + item - 1);
}
std::int32_t CheckGetRewardCountVendingMachinePage(std::int64_t tabData, std::int32_t page) {
  // The limit of 20 keeps the mask within the page and the shift valid. With 10 items the mask is
  // 1023.
  auto items = std::clamp<std::int64_t>(
      DataManager::GetConstValue(Defines::ConstDefType::VendingMachineItemCount), 0, ItemsOfPage);
  return std::popcount(std::uint64_t(Page(tabData, page)) & ((1ull << items) - 1));
}
std::int32_t CheckGetRewardCountVendingMachinePage(const EventVendingMachinePlayData& play, std::int32_t page) {
  return CheckGetRewardCountVendingMachinePage(Tab(play, page), page);
}

static Ref<EventVendingMachineScript> Machine(const Ref<EventVendingMachinePlayData>& play) {
  return play ? Tables().EventVendingMachine.Find(&EventVendingMachineScript::subEventID, play->subEventID) : nullptr;
}
bool CheckOpenVendingMachinePage(const Ref<EventVendingMachinePlayData>& play, std::int32_t page) {
  auto machine = Machine(play);
  // Page 1 needs only a machine.
  return machine && (page <= 1 || CheckGetRewardVendingMachinePage(*play, page - 1, machine->movePageItemRewardIndex));
}
bool CheckOpenVendingMachinePage(std::int32_t eventSubID, std::int32_t page) {
  return CheckOpenVendingMachinePage(ZKUserInfo::GetVendingMachinePlayData(eventSubID), page);
}
std::int32_t CheckLastOpenVendingMachinePage(std::int32_t eventSubID) {
  auto play = ZKUserInfo::GetVendingMachinePlayData(eventSubID);
  auto machine = Machine(play);
  if (!machine) return 1;
  // Stops at the first closed page.
  std::int32_t page = 1;
  while (page < machine->lastPage && CheckOpenVendingMachinePage(play, page + 1)) ++page;
  return page;
}

}  // namespace DataManagerExtension
