#pragma once
// For what a popup is opened with when it is shown alone. The player of the examples owns what is named
// here; an example that needs more of the player's state sets it in ZKUserInfo::my.
#include "client.hpp"

namespace Examples {

constexpr std::int64_t Coin = 1'002'000, Sword = 3'001'005, Stone = 6'001'001, Relic = 21'001'002, Jewel = 29'001'005,
                       Box = 11'001'001, Keeper = 26'000'104, Fisher = 26'000'107, Otter = 28'000'001;
constexpr std::int64_t SwordUID = 1, JewelUID = 2;
constexpr int Aren = 2, Mir = 101, ArensSkill = 201;

// An example is made when it is asked for:  .example = Examples::Of<PBToolTip>([](auto& arg) { arg.itemType = Stone; })
template <class Arg, class Fill>
constexpr auto Of(Fill) {
  return [] {
    auto arg = New<Arg>();
    Fill()(*arg);
    return Ref<PopupArg>(arg);
  };
}
List<Ref<ItemData>> Rewards();
Ref<ItemData> Unowned(std::int64_t itemType);

}  // namespace Examples
