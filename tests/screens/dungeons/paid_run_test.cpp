// A run that is paid begins, whatever becomes of its screen, the line and the answer; and nobody pays twice.

#include "../guest.hpp"
#include "engine/ui/input.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/dungeons/tower.hpp"
#include "state/items/items.hpp"
#include "state/party/party_rules.hpp"
#include "state/story/event_story.hpp"

namespace {

using namespace Defines;

// Describes one way into a run that costs a ticket: how to open its screen, which button starts
// it, which request that sends, where it leads and how to count what it costs. Each test of
// PaidRun is played with every row of the table. SetUp opens the screen and notes what is held,
// the test then disturbs the start in its own way, and ExpectOneRun checks that the scene was
// reached for exactly one ticket. Requests are counted by name in asked, so a row's request must
// be spelled as the server reports it.
struct Run {
  const char* name;
  const char* request;
  void (*open)(Guest& guest);              // the screen where it begins
  const char* button;
  Define::Scene scene;                     // where it leads
  std::int64_t (*held)();                  // of what it costs
};
// Lets a failed test print the row's name instead of its bytes.
std::ostream& operator<<(std::ostream& out, const Run& run) { return out << run.name; }

constexpr std::int64_t Repeated = 11, EventTicket = Extension::ToID(ItemTicketType::EventDeungeonTicket);
std::int64_t EventTickets() { return ZKUserInfo::GetEventRuns(EventTicket); }
std::int64_t TowerTickets() { return ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket); }

// EventDungeon and EventDungeonAgain send the same request and pay with the same ticket, but start
// from different screens, which have to hold the button each for themselves.
const Run runs[] = {
    {"HardTower", "RicePotHardDungeonStartReq",
     [](Guest& guest) {
       auto entrance = New<PBRicepotHardEntrance>();
       entrance->partyType = PartyType::RicePotHard;
       entrance->info = Tables().RicepotHardDungeon.Rows()[0];
       guest.Open(EPOPUP_TYPE::PopupRicepotHardEntrance, entrance);
     },
     "startBtn", Define::Scene::RicePotHardScene, ZKUserInfo::GetRicepotHardTicket},
    {"EventDungeon", "EventDungeonStartReq",
     [](Guest& guest) {
       auto entrance = New<PBRepeatEventDungeonEntryUI>();
       entrance->partyType = PartyType::eventRepeatDungeon;
       entrance->eventStoryUID = Repeated;
       entrance->ticketType = EventTicket;
       guest.Open(EPOPUP_TYPE::PopupRepeatEventDungeonEntryUI, entrance);
     },
     "startBtn", Define::Scene::EventDungeon, EventTickets},
    {"EventDungeonAgain", "EventDungeonStartReq",
     [](Guest& guest) {
       auto result = New<PBEventRepeatDungeonGetReward>();
       result->eventDungeonID = Repeated;
       guest.Open(EPOPUP_TYPE::PopupEventRepeatDungeonGetReward, result);
     },
     "repeatBtn", Define::Scene::EventDungeon, EventTickets},
    {"TowersGuardian", "StartRicePotReq",           // he comes once
     [](Guest& guest) {
       // The record is changed on the server before the screen opens, so that the tower is at its
       // guardian when it shows.
       auto record = guest.world.server.players.Find(ZKUserInfo::GetAccountID())->One<RicePotPlayData>();
       record->completeFloorID = record->lastFloorID = 2;
       record->bossMileage = 1'000'000;
       guest.Open(EPOPUP_TYPE::PopupRicePot);
     },
     "startBtn", Define::Scene::RicePotLocalScene, TowerTickets},
};

struct PaidRun : Guest, testing::WithParamInterface<Run> {
  std::int64_t had = 0;
  int asked = 0;

  void SetUp() override {
    world.server.game.rich = true;
    Guest::SetUp();
    // Both parties are made ready whichever row is played, since the entrances with a partyType
    // need theirs.
    for (auto party : {PartyType::RicePotHard, PartyType::eventRepeatDungeon}) {
      auto ready = ZKUserInfo::EnsureParty(party);
      ASSERT_TRUE(Happens([&] { return ready.Done(); }));
    }
    GetParam().open(*this);
    ASSERT_TRUE(Happens([this] { return Find(GetParam().button) && Part(GetParam().button).IsInteractable(); }));
    // Read after the screen has opened and before any press, so that the difference is the price
    // of the run alone.
    had = GetParam().held();
    // Adds 1 for each request with the row's name; the comparison gives 0 for the others.
    world.server.game.asked.Subscribe([this](auto& name, auto&) { asked += name == GetParam().request; });
  }
  // Does nothing once the button is gone, so it can be called blindly in a loop.
  void Press() { if (Find(GetParam().button)) Part(GetParam().button).Click(); }
  void ExpectOneRun() {
    // The scene is awaited first; by then the answer has come and the ticket is gone.
    EXPECT_TRUE(Happens([] { return Managers::Scene().CurrentSceneType() == GetParam().scene; }));
    EXPECT_EQ(GetParam().held(), had - 1);
  }
};

TEST_P(PaidRun, HoldsWhoCannotWait) {
  world.server.game.delay = 3;
  // 50 frames of 0.05 are 2.5 seconds, less than the delay of 3, so all presses and attempts to go
  // back fall before the answer.
  for (int i = 0; i < 50; ++i) Press(), BackKey::Press(), Loop::Frame(0.05);
  EXPECT_TRUE(popup && Stack().PopupCanvas().node().Child("wait")->ActiveSelf());
  ExpectOneRun();
  EXPECT_EQ(asked, 1);
}
TEST_P(PaidRun, BeginsWithoutItsScreen) {
  world.server.game.delay = 0.5;
  Press();
  // Closes the screen while the answer is still on its way; the run must begin all the same.
  Stack().CloseAllPopupBox();
  ExpectOneRun();
}
TEST_P(PaidRun, IsKnownAfterACut) {
  // Cuts the line just as the request arrives. The run has to begin without a second request, so
  // asked stays at 1.
  world.server.game.asked.Subscribe([this](auto& name, auto&) {
    if (name == GetParam().request) world.server.game.CutAll();
  });
  Press();
  ExpectOneRun();
  EXPECT_EQ(asked, 1);
}
TEST_P(PaidRun, IsAskedForAgainWhenTheServerWasSilent) {
  world.server.game.ignore = {GetParam().request};
  Press();
  // The first request goes unanswered and is sent once more by itself, without another press.
  EXPECT_TRUE(Happens([this] { return asked == 2; }));
  EXPECT_TRUE(Happens([] { return IsOpen(EPOPUP_TYPE::PopupConfirm); }));  // silent once more: he reads it
  Stack().CloseAllPopupBox();
  EXPECT_EQ(GetParam().held(), had);
  world.server.game.ignore.clear();
  Pass(1);
  // All popups were closed above, so the screen has to be opened anew before the button can be
  // pressed.
  GetParam().open(*this);
  Pass(1);
  Press();
  ExpectOneRun();
}
TEST_P(PaidRun, CanBeTriedAgainWhenItIsRefused) {
  // The server answers this request with an error until the entry is cleared; meanwhile nothing
  // may be taken from the player.
  world.server.game.refuse[GetParam().request] = Errors(9);
  Press();
  ASSERT_TRUE(Happens([] { return IsOpen(EPOPUP_TYPE::PopupConfirm); }));
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupConfirm);
  Pass(4);                                 // a button rests after a press
  world.server.game.refuse.clear();
  EXPECT_EQ(GetParam().held(), had);
  Press();
  ExpectOneRun();
}
// The row's name becomes part of the test's name, so it must be unique and made of letters, digits
// and underscores.
INSTANTIATE_TEST_SUITE_P(, PaidRun, testing::ValuesIn(runs), [](auto& info) { return std::string(info.param.name); });

}  // namespace
