/*
 * Picks the resource bar rows of one bar type that belong to the given shop tab, compared by its
 * number.
 */
#include "state/items/resource_bars.hpp"

using namespace Defines;

namespace DataManager {

List<Ref<UserResourceBarScript>> GetUserResourceBarListBySubTab(std::int32_t bar, ShopSubTab tab) {
  return Tables().UserResourceBar.All(&UserResourceBarScript::resourceBarType, bar,
                                      [=](auto& row) { return row.ShopSubTab == int(tab); });
}

}  // namespace DataManager
