// Widgets by which a player chooses, and that lock what he can't choose yet.
#include "../state/player.hpp"
#include "../tables/fill.hpp"
#include "bare.hpp"
#include "core/service_info.hpp"
#include "model/popups/equipment.hpp"
#include "ui/items/slot_picker.hpp"
#include "ui/widgets/class_unit_list.hpp"
#include "ui/widgets/content_locks.hpp"

using Define::EPOPUP_TYPE;

struct Choosing : PlayerTest {};

TEST_F(Choosing, ATapFillsASlotForMaterialsAndAnotherEmptiesIt) {
  auto& frame = Bare<ResourceSelectUI>("ResourceSelectUI");
  auto& slot = *frame.rewardUI;
  std::vector<std::pair<bool, int>> told;                    // whether there is an item, and the slot
  frame.Init(2, [&](Ref<ItemData> item, int index) { told.push_back({bool(item), index}); });
  slot.ClickButton();
  EXPECT_TRUE(popups.shown.empty());                         // nobody said what may go in
  // An empty list differs from none at all: now the tap gives a notice, but still opens no popup.
  frame.SetCurSelectItem(List<Ref<ItemData>>::Empty());
  slot.ClickButton();
  EXPECT_EQ(popups.notices, Strings{"E_Client_AccessoryFusion_MaterialAccessoryCount"});

  frame.SetCurSelectItem({New<ItemData>(), New<ItemData>(), New<ItemData>()});
  slot.ClickButton();
  ASSERT_EQ(popups.shown.size(), 1u);
  ASSERT_EQ(popups.shown[0].type, EPOPUP_TYPE::PopupEquipPromoteSelect);
  auto& choice = popups.Last<PBEquipPromoteSelect>();
  EXPECT_EQ(choice.itemList.size(), 3u);
  EXPECT_EQ(choice.index, 2);
  // Calls what the popup would call when the player picks the second item. The slot takes it, and
  // the frame passes on its own index 2 from Init.
  choice.selectItem(choice.itemList[1], choice.index);
  EXPECT_EQ(slot.info, choice.itemList[1]);
  // The slot is full now, so the same button empties it and tells the callback with a null item.
  slot.ClickButton();
  EXPECT_FALSE(slot.info);
  EXPECT_EQ(told, (std::vector<std::pair<bool, int>>{{true, 2}, {false, 2}}));
  frame.node().DestroyNow();
}

TEST_F(Choosing, ALockSaysWhatOpensItAndLeavesWhenThatIsReached) {
  // The lock opens at value 5, and UnitLevel puts level 5 at 100 experience. That is why setting
  // unitLevelExp to 100 below is enough to open it. The notice "3 5" is made of lockStringID and
  // openVal.
  Fill(Tables().LockContentsNew, "lockContentsType openCondition openVal lockStringID\n 13 4 5 3");
  Fill(Tables().UnitLevel, "unitlevel unitExp\n 1 0\n 5 100");
  Fill(Tables().ConstValue, "type value\n 7 13");            // the highest level
  Node shelf("shelf");
  // The lock stays asleep here as a pattern. open sets its way and copies it below an active root,
  // where the copy wakes with its fields complete.
  shelf.SetActive(false);
  auto& lock = shelf.AddChild("lock").Add<LockContentsNewOnOff>();
  AddParts(lock);
  lock.targetContent = Defines::ContentsOpenType::Agit;
  auto open = [&](Define::OnOff way) {
    lock.setActive = way;
    return Handle<LockContentsNewOnOff>(lock.node().Copy(&Scene::Active().AddRoot("screen")).Get<LockContentsNewOnOff>());
  };
  // The same lock works in two ways: with ON its object shows while locked, like a cover, and with
  // OFF it shows once open, like the content behind it.
  auto cover = open(Define::OnOff::ON), content = open(Define::OnOff::OFF);
  EXPECT_TRUE(cover->IsLock());
  EXPECT_EQ(cover->openValue, 5);
  EXPECT_TRUE(cover->lockContentsNewObj->ActiveSelf());
  EXPECT_FALSE(content->lockContentsNewObj->ActiveSelf());
  cover->lockBtn->Click();
  EXPECT_EQ(popups.notices, Strings{"3 5"});
  ZKUserInfo::my.gameProgressInfo->unitLevelExp = 100;
  // Changing the number tells nobody. This event makes the locks that are already on the screen
  // look again.
  ZKUserInfo::my.OnChangeResult.Fire();
  Loop::Frame(0.01);
  EXPECT_FALSE(cover->lockContentsNewObj->ActiveSelf());
  EXPECT_TRUE(content->lockContentsNewObj->ActiveSelf());
  // A lock that is made after the level was reached is open from the start.
  EXPECT_FALSE(open(Define::OnOff::ON)->IsLock());
}

TEST_F(Choosing, AnOlderLockOpensWithTheStoryUnlessItsContentIsYetToCome) {
  constexpr std::int64_t First = 101'000'100, Second = 101'000'200;  // events of the story
  Fill(Tables().LockContents, "lockContentsType openStoryType\n 4 101000200");
  Fill(Tables().SubScenarioEventInfo, "Chapter Stage TitleID Difficult\n 0 2 7 1");
  ServiceInfoManager service;
  // The manager lives on this test's stack, so it has to be taken out again at the end, or a later
  // test would find a dangling pointer.
  Managers::Set<ServiceInfoManager>(&service);
  struct {
    std::int64_t completed;
    bool comes, locked;
    // The limit is the event Second. With only First completed the lock holds and names title 7
    // from the table; with Second it opens; with openWait it holds in spite of the story and gives
    // another reason.
    Strings why;
  } cases[] = {{First, false, true, {"27344 7 {0}"}}, {Second, false, false, {}}, {Second, true, true, {"27379 {0}"}}};
  for (auto& given : cases) {
    ZKUserInfo::my.gameProgressInfo->completeStoryUID = given.completed;
    auto& root = Scene::Active().AddRoot("menu");
    // Inactive until its fields are set, so that the lock does not wake without its image and its
    // limit.
    root.SetActive(false);
    auto& button = root.Add<Button>();
    auto& lock = root.Add<ContentBtnLock>();
    auto& cover = root.AddChild("lock");
    cover.Add<Button>();
    lock.lockImg.Set(&cover.Add<Image>());
    lock.contentsStoryLimit = Defines::ContentsStoryLimit::Trade;
    lock.openWait = given.comes;
    root.SetActive(true);
    Loop::Frame(0.01);
    EXPECT_EQ(cover.ActiveSelf(), given.locked);
    EXPECT_EQ(button.interactable, !given.locked);
    // The cover has its own button, which tells the reason. When the lock is open nobody taps, and
    // the list of notices has to stay empty.
    if (given.locked) cover.Get<Button>()->Click();
    EXPECT_EQ(popups.notices, given.why);
    // Each case compares the whole list, so the notices of the one before must go.
    popups.notices.clear();
    root.DestroyNow();
  }
  Managers::Set<ServiceInfoManager>(nullptr);
}

TEST_F(Choosing, OneUnitChoosesItsWholeClass) {
  // Units 1 and 3 share one class, 2 and 4 the other.
  Fill(Tables().UnitInfo, "unitID classType\n 1 1\n 2 2\n 3 1\n 4 2");
  auto& units = Bare<ClassEquipUnitScrollView>("ClassEquipUnitScrollView");
  List<Ref<UnitData>> all;
  for (int id = 1; id <= 4; ++id) all.push_back(Make<UnitData>([=](auto& unit) { unit.UnitID = id; }));
  units.SetItemList(all);
  Loop::Frames(3, 0.01);
  ASSERT_EQ(units.GetItem().size(), 4u);
  // Finds a cell by unit, as the items keep the order of the list. This still holds after a
  // choice, which moves the nodes but not the items.
  auto cell = [&](int id) -> ClassEquipUnitScrollViewItem& { return *units.GetItem()[std::size_t(id - 1)]; };
  // A dark unit answers a tap with a notice and is not chosen, so selectUnit stays -1.
  units.SetDarkUnit({1});
  cell(1).node().Get<Button>()->Click();
  EXPECT_EQ(popups.notices, Strings{"14489 {0}"});
  EXPECT_EQ(units.selectUnit, -1);
  // Tapping 4 marks 2 as well, since both are of the same class, and moves the chosen class before
  // the other.
  cell(4).node().Get<Button>()->Click();
  for (int id = 1; id <= 4; ++id) EXPECT_EQ(cell(id).selectObj->ActiveSelf(), id % 2 == 0) << id;
  EXPECT_LT(cell(4).node().SiblingIndex(), cell(1).node().SiblingIndex());
  units.node().DestroyNow();
}
