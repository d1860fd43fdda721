// The equipment screen: a sword is worn, grows and is taken apart, with the sample server behind it.
#include "../../sample/visitor.hpp"
#include "../guest.hpp"
#include "model/lists.hpp"
#include "model/popups/equipment.hpp"
#include "state/change_set.hpp"
#include "state/equipment/equipment.hpp"
#include "state/items/items.hpp"
#include "ui/items/equip_item_list.hpp"

using namespace Defines;
constexpr std::int64_t Gold = 1'001'000, Stone = 6'001'001, AwakeStone = 6'005'000, Sword = 3'001'001, HeroSword = 3'001'004;

namespace {

struct EquipmentScreen : Guest {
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
    ZKUserInfo::SetResultData(*Decode<ResultData>(Encode(changes)));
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
  void Leave(EPOPUP_TYPE result, const char* button) {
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

}  // namespace

TEST_F(EquipmentScreen, AUnitWearsASwordAndTakesItOff) {
  auto sword = Gain(Sword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Choose(sword);
  Click("equipBtn");
  ASSERT_TRUE(Happens([=] { return Worn() == sword; }));
  Pass();
  EXPECT_FALSE(Find("equipBtn"));
  Click("unEquipBtn");
  EXPECT_TRUE(Happens([] { return Worn() == 0; }));

  Gain(HeroSword);
  Click("autoEquipBtn");
  EXPECT_TRUE(Happens([] { return Worn() && ZKUserInfo::GetItemInfo(Worn())->ItemType == HeroSword; }));
  Pass();
  EXPECT_FALSE(Part("autoEquipBtn").interactable);             // nothing better to find until something changes
}

TEST_F(EquipmentScreen, ASwordGrowsUntilTheServerRefuses) {
  auto sword = Gain(Sword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Choose(sword);
  Click("enhanceToggle");
  auto stones = Held(Stone);
  world.server.game.luck = {0};
  Click("delayButton");
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  EXPECT_EQ(ZKUserInfo::GetItemInfo(sword)->enhance, 1);
  EXPECT_EQ(Held(Stone), stones - 2);
  EXPECT_EQ(Words("equipItemEnhanceUpUI/nextEnhanceText"), "+2");

  Click("awakeToggle");
  Click("delayButton");
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  EXPECT_EQ(ZKUserInfo::GetItemInfo(sword)->awake, 1);
  EXPECT_TRUE(Find("conditionText"));                          // the next awakening needs another level first
  EXPECT_FALSE(Find("delayButton"));

  Click("enhanceToggle");
  RemoveAll(me->data->items, &ItemData::ItemType, Stone);  // the client doesn't know yet
  Click("delayButton");
  EXPECT_TRUE(Happens([this] { return bool(Part("delayButton").interactable); }));
  EXPECT_EQ(ZKUserInfo::GetItemInfo(sword)->enhance, 1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupEquipItemResult));
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupBlockInputUI));
}

TEST_F(EquipmentScreen, AForgedSwordCanBeForgedAnew) {
  Gain(6'008'000, 100);
  auto sword = Gain(HeroSword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Choose(sword);
  Click("forgeToggle");
  Click("delayButton");
  ASSERT_TRUE(Happens([=] { return bool(ZKUserInfo::GetForgeDataByItemUID(sword)); }));
  EXPECT_TRUE(Happens([this] { return Words("forgeText") == Text(25593); }));
  EXPECT_TRUE(Find("changeForgeStoneBtn"));                    // another stone can keep some of its stats
}

TEST_F(EquipmentScreen, WhatIsTakenApartComesBackInPart) {
  auto plain = Gain(Sword), fine = Gain(HeroSword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  auto stones = Held(Stone);
  Click("decompositionBtn");
  for (auto sword : {plain, fine}) Choose(sword);
  EXPECT_FALSE(Part<Toggle>("filterAcceessory").interactable);
  Click("equipItemDecompositionUI/decompositionBtn");
  Leave(EPOPUP_TYPE::PopupYesNo, "OkBtn");                    // one of them is valuable
  ASSERT_TRUE(Happens([=] { return !ZKUserInfo::GetItemInfo(fine); }));
  EXPECT_FALSE(ZKUserInfo::GetItemInfo(plain));
  EXPECT_EQ(Held(Stone), stones + 1 + 4);
}
