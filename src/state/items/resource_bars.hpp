#pragma once
// Which resources stand above a screen, or above a tab of the shop.
#include "client.hpp"

namespace DataManager {

inline auto GetUserResourceBarList(std::int32_t bar) {
  return Tables().UserResourceBar.All(&UserResourceBarScript::resourceBarType, bar);
}
List<Ref<UserResourceBarScript>> GetUserResourceBarListBySubTab(std::int32_t bar, Defines::ShopSubTab tab);

}  // namespace DataManager
