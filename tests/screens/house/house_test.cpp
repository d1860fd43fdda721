// A guest goes into his house, furnishes it and lets somebody live there.
#include "../guest.hpp"
#include "core/missions.hpp"
#include "engine/draw/window.hpp"
#include "model/lists.hpp"
#include "scenes/house/agit_scene.hpp"
#include "scenes/house/deco_edit.hpp"
#include "state/house/agit.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

namespace {

using State = AgitRoom::State;

struct House : Guest {
  AgitSceneInit* house = nullptr;

  void SetUp() override {
    world.server.game.rich = true;
    Guest::SetUp();
    Managers::Mission().MissionShortcut(Defines::ShortCut::AgitScene, -1);
    ASSERT_TRUE(Happens([] { return AgitSceneInit::Current() && AgitSceneInit::Current()->bAgitOpen; }));
    house = AgitSceneInit::Current();
    popup = &house->node();
    Pass(1);
  }
  AgitRoom& Room(int floor) { return *house->roomList[std::size_t(floor - 1)]; }
  static void Picture(const char* name) { if (auto* folder = std::getenv("PICTURES")) SaveScreenshot(std::string(folder) + "/" + name + ".png"); }
};

// A floor's pot of flowers goes from the list to the room, to another place, and back.
TEST_F(House, ADecorationIsPlacedMovedAndPutAway) {
  Picture("lobby");
  auto& room = Room(2);
  house->SelectRoom(room);
  Pass(1);
  Click("roomDecoBtn");
  EXPECT_EQ(room.state, State::DECO);
  Picture("deco");
  auto& stands = room.housingSystem->Grid();
  Part("scrollView/Origin").Click();
  Pass();
  EXPECT_EQ(room.state, State::DECO_TEST);
  Picture("hold");
  Click("okBtn");
  ASSERT_TRUE(Happens([&] { return room.state == State::DECO; }));
  EXPECT_TRUE(stands.Taken({0, 0}));
  EXPECT_EQ(room.listArrangement.size(), 1u);

  auto* item = room.housingSystem->At(room.housingSystem->GetWorldPosition({0, 0}));
  ASSERT_TRUE(item);
  room.SetDecoSimulateClose(*item);
  EXPECT_FALSE(stands.Taken({0, 0}));
  house->decoTemp().Close();                     // it goes back to where it was
  EXPECT_TRUE(stands.Taken({0, 0}));
  room.SetDecoSimulateClose(*item);
  Pass();
  Click("delBtn");
  ASSERT_TRUE(Happens([&] { return room.listArrangement.empty(); }));
  EXPECT_FALSE(stands.Taken({0, 0}));
}

TEST_F(House, AUnitMovesInIsReplacedAndMovesOut) {
  auto& room = Room(1);
  house->SelectRoom(room);
  Pass(1);
  Click("joinUnitParent/joinUnitOrigin");
  EXPECT_EQ(room.state, State::MODIFY_UNIT);
  Picture("units");
  auto& units = Part<UnitInfoScrollView>("unitScrollView");
  int first = units.GetItem()[0]->info->UnitID, second = units.GetItem()[1]->info->UnitID;
  units.selectUnit.Set(first);
  ASSERT_TRUE(Happens([&] { return room.state == State::VIEW; }));
  ASSERT_EQ(room.listAgitUnit.size(), 1u);
  EXPECT_EQ(room.listAgitUnit[0]->unitid, first);
  Pass(1);
  Picture("living");
  EXPECT_TRUE(Happens([&] { return !Managers::Popup().IsShowPopup(); }));

  Click("joinUnitParent/joinUnitOrigin");
  Part<UnitInfoScrollView>("unitScrollView").selectUnit.Set(second);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  popup = &house->node();
  ASSERT_TRUE(Happens([&] { return room.listAgitUnit.size() == 1 && room.listAgitUnit[0]->unitid == second; }));
  Pass(1);
  Click("joinUnitParent/joinUnitOrigin");
  Click("unitSelectUI/releaseBtn");
  EXPECT_TRUE(Happens([&] { return room.listAgitUnit.empty(); }));
}

}  // namespace
