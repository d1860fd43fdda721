#pragma once
// The banners of the summon screen: which of them run, and how far the player is with each.
#include "state/pref_flag.hpp"

namespace ZKUserInfo {

struct RunningBanners {                                      // by tab, in the order in which they are shown
  using Banners = std::vector<Ref<GachaInfoScript>>;
  Banners units, weapons, always;
  const Banners& Of(Define::ToggleType tab) const;
};
RunningBanners GetRunningBanners();
bool IsPickBanner(const GachaInfoScript& banner);            // its legends are tickets for what the player picked
bool PicksUnits(const GachaInfoScript& banner);              // and those are units

bool PicksSummon();  // the pair that may be drawn again and again isn't taken yet

// Legend mileage: counted by group, up to the ceiling that brings what a banner features
std::int64_t GetSummonMileage(int mileageGroup);
std::int64_t GetSummonCeiling(const GachaInfoScript& banner);

std::int64_t SummonPrice(const GachaInfoScript& banner, bool isSingle);
float SummonDiscount(const GachaInfoScript& banner);         // of ten draws, as a percentage; 0: there is none

// What a draw is announced with: the best of what came. An ancient may pass for a legend until its card is turned.
struct SummonMovie {
  Defines::ItemType kind{};                                  // Unit, Equipment or nothing of both
  Defines::ItemRarity rarity{};
  bool operator==(const SummonMovie&) const = default;
};
SummonMovie MovieOf(const GachaItemInfoGroup& drawn);
bool IsDisguised(const GachaItemInfo& drawn);
inline const PrefFlag GachaMovieSkip{"GachaMovieSkip"};      // the player wants none

}  // namespace ZKUserInfo

namespace DataManager {

inline auto GetGachaInfoByCostType(std::int64_t itemType) {
  return Tables().GachaInfo.Find(&GachaInfoScript::costType, itemType);
}

}  // namespace DataManager
