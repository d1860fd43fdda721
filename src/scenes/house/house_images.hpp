#pragma once
// The pictures of the house: each floor, each skin and the night have their own.
#include "state/house/shown_house.hpp"
#include "state/icons.hpp"

namespace HouseImages {

using Icons::Icon;
using Icons::Named;

inline bool IsDay(int hour) { return hour >= 7 && hour < 19; }
inline int Skin() { return int(Chosen<ShownHouse>.value().agitData->agitSkinType); }

inline Icon Sky(int skin, int hour) {
  return IsDay(hour) ? Named("ui/agit/back/sky", "AGTSKY_{}", skin)
                     : Named("ui/agit/back/sky_night", "AGTSKY_NIGHT_{}", skin);
}
inline Icon Room(int floor, int skin, int hour) {  // only the first floor of one skin has windows
  bool night = !IsDay(hour) && floor == 1 && skin == 1;
  return Named("ui/agit/back/bg_" + std::to_string(floor), "AGTRBG_{}_{}{}", floor, skin, night ? "_NIGHT" : "");
}
inline Icon Ground(int floor, int skin) {
  int picture = floor == 2 || floor == 3 ? floor - 1 : 0;
  return Named("ui/agit/back/floor_" + std::to_string(picture), "AGTFLOOR_{}_{}", picture, skin);
}
inline Icon Side(int floor) { return Named("ui/agit/back/bg_" + std::to_string(floor), "AGTRBG_{}_Side", floor); }
inline Icon Top(int skin) { return Named("ui/agit/back/topBottom", "top_{}", skin); }
inline Icon Bottom(int skin) { return Named("ui/agit/back/topBottom", "bottom_{}", skin); }
inline Icon Wall(int piece, int skin) {  // 0: the one in the middle
  return piece ? Named("ui/agit/back/sidewall", "side{}_{}", piece, skin)
               : Named("ui/agit/back/centerwall", "center_{}", skin);
}
inline Icon Decoration(std::int64_t itemType) { return Named("ui/agit/deco", "deco_{}", itemType); }

}  // namespace HouseImages
