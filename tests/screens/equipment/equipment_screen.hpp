/*
 * Gives the equipment tests a guest with goods to pay with and helpers that press what a popup
 * shows. Whatever is gained is booked on the sample server's player first and then handed to the
 * client as an answer would be, so SetUp has to find that player before the first Gain. The
 * helpers act on the popup that the base class's popup points to. A failed ASSERT in them ends the
 * helper and not the test.
 */
#pragma once
// A guest before the equipment screen, with plenty to pay with.
#include "../../sample/visitor.hpp"
#include "../guest.hpp"
#include "model/lists.hpp"
#include "state/change_set.hpp"
#include "state/items/items.hpp"
#include "ui/items/equip_item_list.hpp"

using namespace Defines;
constexpr std::int64_t Gold = 1'001'000, Stone = 6'001'001, AwakeStone = 6'005'000, Sword = 3'001'001,
                       HeroSword = 3'001'004;

struct EquipmentScreen : Guest {
  using Guest::Guest;
  sample::Player* me = nullptr;

  void SetUp() override {
    Guest::SetUp();
    me = world.server.players.Find(ZKUserInfo::GetAccountID());
    for (auto item : {Gold, Stone, AwakeStone}) Gain(item, 10'000);
  }
  std::int64_t Gain(std::int64_t itemType, std::int64_t count = 1) {  // gives its uid
    auto changes = New<ResultData>();
    auto item = me->Gain(*changes, itemType, count);
    me->Complete(*changes);
    // Encoding and decoding gives the client objects of its own. Without it both sides would share
    // them, and a test couldn't change one behind the other's back.
    ZKUserInfo::SetResultData(*Decode<ResultData>(Encode(changes)));
    // Where the server gives no item for a gain, the uid is 0.
    return item ? item->ItemUID : 0;
  }
  void Choose(std::int64_t item) {
    Button* found = nullptr;
    Find("itemScrollView")->Walk(Hidden::Skip, [&](Node& node) {
      auto* card = node.Get<EquipItemScrollViewItem>();
      if (card && card->info && card->info->ItemUID == item) found = node.Get<Button>();
      return !found;
    });
    ASSERT_TRUE(found) << "the bag doesn't show " << item;
    found->Click();
    Pass();
  }
  void ClickIn(const char* members, int place) {               // a button among several, counted from 0
    Button* found = nullptr;
    Find(members)->Walk(Hidden::Skip, [&](Node& node) {
      // Only buttons count down, as the rest fail before place is looked at. With 1, the first
      // button makes it 0, the second is taken and the walk ends.
      if (auto* button = node.Get<Button>(); button && place-- == 0) found = button;
      return !found;
    });
    ASSERT_TRUE(found) << members;
    found->Click();
    Pass();
  }
  void Leave(EPOPUP_TYPE result, const char* button) {
    // Sees turns popup to the result, so the screen is put back at the end and a test can go on
    // pressing there.
    auto screen = popup;
    ASSERT_TRUE(Sees(result));
    ASSERT_TRUE(Happens([&] { return Find(button); }));
    Click(button);
    ASSERT_TRUE(Happens([=] { return !IsOpen(result); }));
    popup = screen;
    Pass();
  }
  static std::int64_t Worn() { return ZKUserInfo::my.Units[0]->weapon; }
  static std::int64_t Held(std::int64_t item) { return ZKUserInfo::GetResourceValue(item); }
};
