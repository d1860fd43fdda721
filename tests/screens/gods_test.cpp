// What the gods collect, and the water that they give.
#include "core/game_server_events.hpp"
#include "core/tutorial.hpp"
#include "guest.hpp"
#include "model/popups/gods.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/gods/god_lists.hpp"
#include "state/gods/god_water.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Tab = Define::EGOD_INVENTORY_TAB;
using Filter = Define::EGOD_INVENTORY_FILTER;

namespace {

// Follows the gods' collection from its windows to the server and back: a slot takes an item, a
// full group opens enhancing, and water raises a class. The tests find the expected groups and
// slots through the same ZKUserInfo functions and compare these records with what the windows
// show. Where something would change while a window is open, they change the record and fire
// OnChangeResult or another event themselves.
struct Gods : Guest {
  Gods() { world.server.game.rich = true; }
  GodInventoryInfo& Own() { return *ZKUserInfo::my.godInventoryInfo; }
};

TEST_F(Gods, WhatTheyTakeIsGoneAndItsGroupGoesOn) {
  Open(EPOPUP_TYPE::PopupGodInventory);
  // The first slot of the first group is taken on the understanding that the window's first item,
  // which Click finds, shows the same one.
  auto group = ZKUserInfo::GetGodGroups(Tab::Pocket)[0];
  auto slot = ZKUserInfo::GetGodSlots(*group)[0];
  auto held = GodInventoryInfo::GetFindItemList(slot->itemType).size();
  Click("originItem");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGodInventoryItemInfo));
  Click("collectionBtn");                        // there are several, and a hammer would do
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGodInventoryItemSelect));
  Click("collectionBtn");
  ASSERT_TRUE(Happens([&] { return ZKUserInfo::IsGodSlotFilled(*slot, GodInventoryType::Normal); }));
  // One item is gone and the group counts one filled slot, so exactly one was paid; had the hammer
  // served instead, the number of items would be unchanged.
  EXPECT_EQ(GodInventoryInfo::GetFindItemList(slot->itemType).size(), held - 1);
  EXPECT_EQ(ZKUserInfo::CountFilledGodSlots(*group), 1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGodInventoryItemSelect));
}

TEST_F(Gods, WhatIsMadeOverTheSlotThatWantsItCanBeGivenThere) {
  Open(EPOPUP_TYPE::PopupGodInventory);
  auto slot = ZKUserInfo::GetGodSlots(*ZKUserInfo::GetGodGroups(Tab::Pocket)[0])[0];
  // The list is taken before the lock, so the very same items can be unlocked again below.
  auto own = GodInventoryInfo::GetFindItemList(slot->itemType);
  for (auto& item : own) item->lockItem = true;  // he has none to give
  Click("originItem");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGodInventoryItemInfo));
  EXPECT_FALSE(Find("myItemObj"));
  // Unlocking stands for an item that was made while this window lay open. The event alone must
  // bring the item into view, with no reopening.
  for (auto& item : own) item->lockItem = false;
  ZKUserInfo::my.OnChangeResult.Fire();
  EXPECT_TRUE(Find("myItemObj"));
}

TEST_F(Gods, AHammerThatWasBoughtServesAtOnce) {
  auto choice = New<PBGodInventoryItemSelect>();
  choice->godInventory = Tables().GodInventoryItem.All()[0];
  choice->type = GodInventoryType::Normal;
  // The kind of hammer is read from the table's row for normal rarity, so the test needn't know
  // its item type.
  auto price = Tables().GodInventoryUseHammer.Find([&](auto& row) { return row.equipRarity == ItemRarity::Normal; });
  auto hammers = ZKUserInfo::GetItemInfoByItemType(price->costItemType);
  // Takes all the hammers away and keeps their number in one step, so that they can be given back
  // later as if bought.
  auto count = std::exchange(hammers->ItemCount, 0);
  Open(EPOPUP_TYPE::PopupGodInventoryItemSelect, choice);
  EXPECT_FALSE(Part<Toggle>("hammerToggle").IsInteractable());
  hammers->ItemCount = count;
  ZKUserInfo::my.OnChangeResult.Fire();
  Pass();
  EXPECT_TRUE(Part<Toggle>("hammerToggle").IsInteractable());
}

TEST_F(Gods, AnEventHasGroupsOfItsOwn) {
  Open(EPOPUP_TYPE::PopupGodInventory);
  popup->GetAllInChildren<Toggle>().back()->Click();         // the tab of events
  Pass();
  auto slot = ZKUserInfo::GetGodSlots(*ZKUserInfo::GetGodGroups(Tab::Event)[0])[0];
  Click("originItem");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGodInventoryItemInfo));
  Click("collectionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGodInventoryItemSelect));
  Click("collectionBtn");
  // Groups of an event are kept under a type of their own, so the slot has to be filled as Event;
  // the test of the pocket asks for Normal.
  EXPECT_TRUE(Happens([&] { return ZKUserInfo::IsGodSlotFilled(*slot, GodInventoryType::Event); }));
}

TEST_F(Gods, TheGroupsOfAnEventGoWithIt) {
  Open(EPOPUP_TYPE::PopupGodInventory);
  popup->GetAllInChildren<Toggle>().back()->Click();
  Pass();
  EXPECT_TRUE(Find("groupNameText"));
  // Sets the end of the gods' event in the client's own list, counted from the present time.
  auto endIn = [](double seconds) {
    for (auto& event : ZKUserInfo::my.userTimeEventList)
      if (event->eventType == TimeEventType::GodsInventory) event->endTime = Clock::Utc() + TimeSpan::Seconds(seconds);
  };
  endIn(1);
  // No event is fired here: the window must notice by itself that the time has run out.
  EXPECT_TRUE(Happens([&] { return !Find("groupNameText"); }));
  endIn(100);                                    // it begins anew
  // A new end time alone doesn't bring the groups back; the window has to be told that the events
  // have changed.
  ZKUserInfo::my.OnChangeUserTimeEvent.Fire();
  EXPECT_TRUE(Happens([&] { return Find("groupNameText"); }));
}

TEST_F(Gods, AnItemLeadsToTheGroupsThatTakeIt) {
  constexpr std::int64_t Sword = 3'001'002;
  auto focus = New<PBGodInventory>();
  focus->itemData = GodInventoryInfo::GetFindItemList(Sword)[0];
  Open(EPOPUP_TYPE::PopupGodInventory, focus);
  EXPECT_EQ(Words("clearCountText"), "1");
  // Given an item, GetGodGroups keeps just the groups that want it, and the window must show the
  // same number.
  EXPECT_EQ(ZKUserInfo::GetGodGroups(Tab::Pocket, focus->itemData).size(), 1u);
  for (auto& item : GodInventoryInfo::GetFindItemList(Sword)) item->lockItem = true;  // he has none to give
  // The same argument is used again. With every sword locked there is nothing to give, so no group
  // may be listed.
  Open(EPOPUP_TYPE::PopupGodInventory, focus);
  Pass();
  EXPECT_FALSE(Find("clearCountText"));
}

// The group is filled by requests sent straight to the server, without clicks, while the window is
// open. The level-up window must then come by itself and, once closed, lead to an enhancing page
// that has its buttons.
TEST_F(Gods, AFullGroupOpensTheWayToEnhancing) {
  auto& group = *Tables().GodInventoryInfo.Find(&GodInventoryInfoScript::godInventoryID, 7);
  Open(EPOPUP_TYPE::PopupGodInventory);
  Click("enhanceBtn");
  // As long as no group is full, neither the exchange nor the use of points is offered.
  EXPECT_FALSE(Find("PointExchangeBtn") || Find("enhancePointUseBtn"));
  for (auto& slot : ZKUserInfo::GetGodSlots(group)) {
    Managers::Server().Send(
        CollectionGodInventoryReq(7, GodInventoryInfo::GetFindItemList(slot->itemType)[0]->ItemUID));
    // Each slot is awaited before the next request, so the next list of items no longer holds what
    // was just given.
    ASSERT_TRUE(Happens([&] { return ZKUserInfo::IsGodSlotFilled(*slot, GodInventoryType::Normal); }));
  }
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGodInventoryGroupLevelUp));
  // The button isn't there at once, so the test waits for it before it closes the window.
  ASSERT_TRUE(Happens([&] { return Find("closeBtn"); }));
  Click("closeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGodInventory));
  Click("enhanceBtn");
  // Kept so that the test can come back to this window after the next one has taken over popup.
  auto exchange = popup;
  auto offered = Words("itemCountUI");
  Click("enhancePointUseBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGodInventoryEnhanceInfo));
  Click("plusBtn");
  Click("confirmBtn");
  // One press of plusBtn adds a second step to the one offered at first, so a single confirmation
  // brings level 2.
  EXPECT_TRUE(
      Happens([&] { return Own().GetGodInventoryEnhanceData(GodInventoryCategory::Pocket)->enhanceLevel == 2; }));
  Pass();
  popup = exchange;
  EXPECT_NE(Words("itemCountUI"), offered);      // it was paid with what can be exchanged, too
  auto focus = New<PBGodInventory>();
  focus->itemData = ZKUserInfo::GetItemInfoByItemType(3'001'002);
  Open(EPOPUP_TYPE::PopupGodInventory, focus);
  EXPECT_TRUE(Find("listObj"));                 // where that can go, no longer the exchange
}

TEST_F(Gods, ANewDayIsToldWhenItHasBegun) {
  auto filled = New<GodInventoryData>();
  // In two's complement -1 has every bit set, so the group counts as full without any item being
  // given.
  filled->collectionVal8 = -1;                   // the seventh group
  Own().SetGodInventoryData(filled);
  Open(EPOPUP_TYPE::PopupGodInventory);
  Click("enhanceBtn");
  // Plays the answer that comes with a new day and reports whether the player was told of it.
  auto tells = [] {
    Managers::Server().Events().OnGetSeasonDataAck.Fire(Errors::S_OK);
    Pass();
    return IsOpen(EPOPUP_TYPE::PopupConfirm);
  };
  // This must come before the count is raised: once the box is open, a later check would find it
  // whether or not it had just been told.
  EXPECT_FALSE(tells());                         // the attendance of a newcomer isn't counted yet
  ++ZKUserInfo::GetSeasonData(SeasonType::Day)->seasonCount;
  EXPECT_TRUE(tells());
}

TEST_F(Gods, FiltersKeepWhatTheyName) {
  // Replaces the pocket's filter and counts the groups that pass it, so each call is independent
  // of the one before.
  auto count = [&](std::vector<Filter> filters) {
    auto filter = New<GodInventoryFilterData>();
    filter->type = Tab::Pocket;
    filter->filterList = std::move(filters);
    Own().SetFilterData(filter);
    return int(ZKUserInfo::GetGodGroups(Tab::Pocket).size());
  };
  using enum Filter;
  int all = count({CONDITION_ALL, GRADE_ALL, STAT_ALL});
  EXPECT_EQ(all, 11);
  // A filter has three parts: condition, grade and stat. When one of them isn't named at all,
  // nothing passes, which the last check shows for the stat as well.
  EXPECT_EQ(count({GRADE_ALL, STAT_ALL}), 0);
  // No group has been begun, so asking for those without progress keeps all 11.
  EXPECT_EQ(count({CONDITION_NONE, GRADE_ALL, STAT_ALL}), all);
  EXPECT_EQ(count({CONDITION_ALL, GRADE_NORMAL, STAT_ALL}), 3);
  EXPECT_EQ(count({CONDITION_ALL, GRADE_ALL}), 0);
}

// Climbs from 0 to 1 with a single step, from 1 to 3 with the automatic one, and then goes back to
// 0 for the refund. Each change is awaited in the player's records, since the server has to answer
// first.
TEST_F(Gods, WaterRisesStepByStepAndIsGivenBack) {
  constexpr auto Class = GodWarterEnhanceType::Revavovez;
  Open(EPOPUP_TYPE::PopupGodWaterEnhance);
  auto& lesson = Managers::Get<PlayingTutorial>().playTutorialID;
  lesson = 164;
  Click("closeBtn");                             // it stays as long as a lesson lies over it
  lesson = -1;
  // This click also shows that closeBtn was ignored during the lesson: had the window closed,
  // there would be no button to press.
  Click("classEnhanceBtn");
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetGodWaterLevel(Class) == 1; }));
  Pass(3);                                       // until its effect has ended
  int risen = 0;
  for (auto* label : popup->GetAllInChildren<Label>())
    risen += label->node().name == "statLevelText" && label->text->ends_with("1");
  // One step raises a single stat, so just one label may end in 1.
  EXPECT_EQ(risen, 1);
  constexpr std::int64_t Water = 6'011'000;
  auto& water = *ZKUserInfo::GetItemDataByItemType(Water);
  // Leaves exactly the water for the step from level 1. With 1000 held and a cost of 30, UsedCount
  // would become 970. The true number is kept in used.
  auto used = std::exchange(water.UsedCount,
                            water.ItemCount - ZKUserInfo::GetGodWaterPlan(Class).Cost(1).materials[0].count);
  Click("autoEnhanceBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGodWaterAutoEnhance));
  water.UsedCount = used;                        // one step's water was left; the shop, which opens over it, has more
  ZKUserInfo::my.OnChangeResult.Fire();
  // The window opened with water for one step. After the change plus must allow a second one,
  // which takes the class from 1 to 3.
  Click("plus");
  Click("classEnhanceBtn");
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetGodWaterLevel(Class) == 3; }));
  // Both numbers are read before the class is cleared, because at level 0 there is nothing left to
  // refund.
  auto refund = ZKUserInfo::GetGodWaterRefund(Class);
  auto held = ZKUserInfo::GetResourceValue(Water);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGodWaterEnhance));
  // The effect of the last step has to end before the window takes the next click.
  Pass(3);
  Click("classClearBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNoReward));
  Click("okBtn");
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetGodWaterLevel(Class) == 0; }));
  EXPECT_EQ(ZKUserInfo::GetResourceValue(Water), held + refund);
}

}  // namespace
