/*
 * Checks the widgets that show rewards and profile items on nodes put together in code. The first
 * two tests wire the fields that a slot reads, hand it items and read back which objects are
 * active. The third opens and closes a reward popup and counts the requests that the fixture's
 * server has recorded. The managers are registered by address from the stack, so they have to be
 * in place before a widget asks for them.
 */
#include "ui/widgets/reward_list.hpp"

#include "../state/make.hpp"
#include "../state/recorders.hpp"
#include "../tables/fill.hpp"
#include "core/resource_manager.hpp"
#include "state/shop/shop.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/rewards/popup_get_reward.hpp"

using RewardLists = PlayerTest;

TEST_F(RewardLists, MarkWhatTheProfileUses) {
  ResourceManager resources;
  Managers::Set<ResourceManager>(&resources);
  auto& canvas = Scene::Active().AddRoot("canvas");
  canvas.Add<Canvas>();
  auto& view = canvas.AddChild("view");
  view.Add<ScrollView>().content.Set(&view.AddChild("content").Add<RectTransform>());
  auto& original = view.AddChild("slot");
  auto& slot = original.Add<UserInfoProfileChangeScrollViewItem>();
  slot.reward.Set(&original.AddChild("reward").Add<ResourceRewardUI>());
  slot.equipObject.Set(&original.AddChild("equipped"));
  slot.useCharacterObject.Set(&original.AddChild("character"));
  slot.useCharacterImg.Set(&slot.useCharacterObject->Add<Image>());
  slot.lockObj.Set(&original.AddChild("lock"));
  auto& list = view.Add<UserInfoProfileChangeScrollView>();
  list.Origin.Set(&slot);

  auto item = [](std::int64_t type) { return Make<ItemData>([=](auto& item) { item.ItemType = type; }); };
  list.SetItemList(std::vector{item(8003001), item(8003002), item(8003003)});
  // Reads the named child of each slot as one digit in list order, so "101" means that the first
  // and the third item carry the mark.
  auto marks = [&](const char* name) {
    std::string shown;
    for (auto& slot : list.GetItem()) shown += slot->node().Find(name)->ActiveSelf() ? '1' : '0';
    return shown;
  };
  // The order of the types given here does not matter, and the 0 matches no slot.
  list.UpdateEquipObject({8003003, 0, 8003001});
  EXPECT_EQ(marks("equipped"), "101");
  list.AllOpen();
  // The character mark goes to 8003002 alone and the equipped marks disappear, hence "010"
  // followed by "000".
  list.UpdateBackGroundUserCharacterUI(4001000, 8003002);
  EXPECT_EQ(marks("character") + marks("equipped"), "010000");
  // A locked slot shows no character, even if it is the background in use.
  list.AllLock();
  list.UpdateBackGroundUserCharacterUI(4001000, 8003002);
  EXPECT_EQ(marks("character"), "000");
}

TEST_F(RewardLists, WhatIsOverGoesAndLeavesItsSlotToOthers) {
  ResourceManager resources;
  Managers::Set<ResourceManager>(&resources);
  Fill(Tables().ItemInfo, "ItemType limitedTimeItem\n 6001001 1\n 6001002 0");
  auto& node = Scene::Active().AddRoot("slot");
  auto& slot = node.Add<ResourceRewardScrollViewItem>();
  slot.reward.Set(&node.AddChild("reward").Add<ResourceRewardUI>());
  slot.eventTimeObj.Set(&node.AddChild("left"));
  slot.eventTimeObj->Add<Label>();
  slot.eventTime.Set(&slot.eventTimeObj->Add<ZWTMPro>());
  auto shows = [&](std::int64_t type, TimeSpan left) {
    // An item that is over switches off the slot's own node, so it has to be on again before the
    // next item is tried.
    node.SetActive(true);
    slot.Init(Make<ItemData>([=](auto& item) { item.ItemType = type, item.limitedTime = Clock::Utc() + left; }), 0);
    Loop::Frames(3, 0.01);
    return node.ActiveSelf();
  };
  EXPECT_TRUE(shows(6001001, TimeSpan::Hours(1)));
  EXPECT_FALSE(shows(6001001, TimeSpan::Hours(-1)));
  // This time has passed as well, but with limitedTimeItem 0 it does not count.
  EXPECT_TRUE(shows(6001002, TimeSpan::Hours(-1)));
}

TEST_F(RewardLists, AFirstSummonBringsItsPackageOnceItWasSeen) {
  Fill(Tables().PopupShop, "goodsID shopOpenType\n 3 17");
  Fill(Tables().ItemInfo, "ItemType rarity\n 4010000 5");
  ZKUserInfo::my.shopData->AddShopInfo(
      {Make<ShopInfo>([](auto& goods) { goods.goodsID = 3, goods.shopType = Defines::ShopType::PopupShop; })});
  ZKUserInfo::my.newUnitList = {10};
  PopupStack stack;
  Managers::Set<PopupStack>(&stack);
  struct Seen : PopupBaseGetReward {
    using PopupBaseGetReward::InitPopupbox, PopupBaseGetReward::OnClosePopup;
  };
  auto& node = Scene::Active().AddRoot("popup");
  node.SetActive(false);
  auto& popup = node.Add<Seen>();
  // The -1 stays if onClose never runs, so the 1 below proves that it ran and that one request had
  // gone out by then.
  int closedAfter = -1;
  auto arg = New<PBGetReward>();
  arg->onClose = [&] { closedAfter = int(server.sent.size()); };
  popup.InitPopupbox(arg);
  popup.OnClosePopup();
  EXPECT_EQ(closedAfter, 1);
}
