/*
 * Leads the battle rules through missions in which the test plays the monsters, the guest and the
 * popups itself. The triggers go to the rules as an ordered list; after each change to a trigger
 * some frames pass, and then the tests ask where the rules point, whether they hold the party and
 * whether the mission is done. The rules need the current scene and its mode set before that.
 */
#include "../tables/fill.hpp"
#include "arena.hpp"
#include "battle/map/mission.hpp"

namespace {

// Nothing happens on entering; the test sets by hand when the monsters join and when they are
// beaten.
struct Goal final : MonsterTrigger { void Enter(UnitLogic&) override {} };
struct Area final : MissionTrigger { void Enter(UnitLogic&) override { isEnter = true; } };

struct Friend final : AgitCitizenNpcInteractionTrigger {
  std::function<void()> home;
  // Keeps the callback instead of calling it, so that the test decides when the guest is home.
  void Capture(std::function<void()> onEnd) override {
    isDone = isCaptureing = true;
    home = std::move(onEnd);
  }
};

// Stands in the managers as long as it lives and notes which popups are shown; the other calls do
// nothing.
struct Popups final : PopupManager {
  std::vector<Define::EPOPUP_TYPE> shown;
  Popups() { Managers::Set<PopupManager>(this); }
  ~Popups() { Managers::Set<PopupManager>(nullptr); }
  int ShowPopupBox(Define::EPOPUP_TYPE type, Ref<PopupArg>, bool) override { shown.push_back(type); return 0; }
  void ClosePopupBox(Define::EPOPUP_TYPE) override {}
  void ClosePopupBox(int) override {}
  bool IsPopupActive(Define::EPOPUP_TYPE) const override { return false; }
  bool IsWaitPopup(Define::EPOPUP_TYPE) const override { return false; }
  int ReservationPopup(Define::EPOPUP_TYPE, Ref<PopupArg>, bool, bool) override { return 0; }
  bool CheckContainPopup(Define::EPOPUP_TYPE) const override { return false; }
  void ShowServerError(Errors, bool, std::function<void()>) override {}
  void ShowClientError(Errors, bool) override {}
  void ShowMiniPushPopup(const std::string&, float, float) override {}
};

struct Missions : Arena {
  Popups popups;
  Area& Add(int id) {
    auto& area = root.AddChild("mission").Add<Area>();
    area.eventID = id;
    // The number is also the x, so a position tells which mission it belongs to.
    area.node().SetWorldPosition({float(id), 0, 0});
    return area;
  }
  void Pass() { for (int i = 0; i < 10; ++i) Loop::Frame(0.05); }
};

TEST_F(Missions, LeadThroughTheMapInOrder) {
  scenes.current = &scene;
  scene.mode.explored = scene.mode.chapter = true;
  // Made in the opposite order, so that only the list given to the rules can put the first one
  // first.
  auto &second = Add(2), &first = Add(1);
  auto& monsters = root.AddChild("monsters").Add<Goal>();
  monsters.node().SetWorldPosition({7, 0, 0});
  first.missionInfo.listEventMission.Add(&monsters);
  first.blockSize = Vec2{4, 4};
  first.chapterClearEvent = true;
  rules.SetMissionTrigger({&first, &second});
  EXPECT_EQ(rules.GetNextPosition().x, 1);
  Pass();                                    // nobody has come yet
  EXPECT_TRUE(IsNowhere(rules.blockPosition));

  first.isEnter = true;
  // Once the party is inside, the way leads to the monsters at 7 and no longer to the mission at
  // 1.
  EXPECT_EQ(rules.GetNextPosition().x, 7);
  Pass();
  EXPECT_EQ(rules.blockPosition.x, 1);       // the party is held until the fight begins
  monsters.isJoin = true;
  Pass();
  EXPECT_TRUE(IsNowhere(rules.blockPosition));
  // The fight has begun, which opens the way, but the mission waits for the monsters to be beaten.
  EXPECT_FALSE(first.IsDone());

  monsters.Done();
  Pass();
  EXPECT_TRUE(first.IsDone());
  EXPECT_EQ(popups.shown, std::vector{Define::EPOPUP_TYPE::PopupScenarioChapterClear});
  EXPECT_EQ(rules.GetNextTrigger(), &second);
}

// Somebody comes home with the player, then the mission's cutscene plays, and it is over.
TEST_F(Missions, WaitForTheirGuestAndTheirCutscene) {
  scenes.current = &scene;
  scene.mode.explored = scene.mode.chapter = true;
  auto& mission = Add(1);
  auto& guest = root.AddChild("guest").Add<Friend>();
  guest.captureId = 109;
  // A row with the guest's number, the only one this test puts into the table.
  Fill(Tables().StoryCaptureReward, "captureID\n 109");
  mission.missionInfo.storyCaptuerTrigger.Set(&guest);
  mission.isPlayEndSequenece = false;
  mission.isEnter = true;
  rules.SetMissionTrigger({&mission});
  Pass();
  // A callback is there, so the mission has called Capture; its cutscene still has to wait for the
  // guest.
  ASSERT_TRUE(guest.home);
  EXPECT_FALSE(mission.isPlayEndSequenece);
  guest.home();
  // The callback alone doesn't end the mission: it takes the frames after it.
  EXPECT_FALSE(mission.IsDone());
  Pass();
  EXPECT_TRUE(mission.IsDone());
}

}  // namespace
