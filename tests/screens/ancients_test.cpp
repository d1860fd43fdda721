// The season of an ancient.
#include "../sample/visitor.hpp"
#include "engine/audio/movie.hpp"
#include "guest.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/change_set.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/season_pass.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"

using namespace Defines;

namespace {

// Opens the windows of an ancient's season as a signed-in guest and checks what choices, rewards
// and a new day do to them. Changes are made either by clicks, which go through the server, or
// straight in the server's player, and then the same ResultData has to be given to ZKUserInfo so
// that both sides agree. The last two tests use Guest itself, without the riches that Ancients
// asks for in its constructor, which runs before SetUp.
struct Ancients : Guest {
  Ancients() { world.server.game.rich = true; }  // with points for all levels, and the mark that opens the paid ones
  void OpenSeason() {
    auto season = New<PBAncientMain>();
    season->ancientEvent = ZKUserInfo::GetAncientEvent();
    Open(EPOPUP_TYPE::PopupAncientMain, season);
  }
  // Gives 0 while there is no choice, which can't be mistaken for the first or second.
  int Chosen() {
    auto choice = ZKUserInfo::GetChoiceAncientData(*ZKUserInfo::GetAncientSeasonPassEvent());
    return choice ? choice->selectedIndex : 0;
  }
};

TEST_F(Ancients, TheFirstIsChosenUntilThePlayerChoosesAnother) {
  OpenSeason();
  // Nothing was clicked: opening the season is enough to choose the first.
  ASSERT_TRUE(Happens([&] { return Chosen() == 1; }));
  Open(EPOPUP_TYPE::PopupSelectAncientSkill);
  Click("nextBtn");
  Click("selectBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  EXPECT_TRUE(Happens([&] { return Chosen() == 2; }));
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupADMovie));
}

TEST_F(Ancients, WithoutItsMovieTheIntroductionCanStillBeLeft) {
  // No error if the folder is missing already.
  fs::remove_all(MoviePlayer::folders[int(MoviePlace::Saved)]);
  auto movie = New<PBADMovie>();
  movie->ancientID = 111;
  Open(EPOPUP_TYPE::PopupADMovie, movie);
  ASSERT_TRUE(Happens([&] { return Find("closeBtn"); }));
  Click("closeBtn");
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupADMovie); }));
}

TEST_F(Ancients, APassPaysForEachLevelOnce) {
  constexpr std::int64_t Coin = 1'003'000;
  OpenSeason();
  ASSERT_EQ(ZKUserInfo::GetSeasonPassLevel(1), 5);
  auto coins = ZKUserInfo::GetResourceValue(Coin);
  Open(EPOPUP_TYPE::PopupAncientPass);
  Click("getAllRewardBtn");
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetSeasonPassData(1)->cashRewardCount == 5; }));
  // The five levels pay 25 coins together, on top of what he had. A level paid twice would make it
  // more.
  EXPECT_EQ(ZKUserInfo::GetResourceValue(Coin), coins + 2 + 5 + 3 + 10 + 5);
  EXPECT_FALSE(ZKUserInfo::isAncientSeasonPassReward(1));
}

TEST_F(Ancients, ANewDayBringsNewMissions) {
  auto day = ZKUserInfo::GetSeasonData(SeasonType::Day);
  // Only the client's record is set back, so it finds its day over as soon as the window opens.
  day->seasonCount -= 1;                                     // the player's day is yesterday
  day->endTime = day->endTime - TimeSpan::Days(1);
  Open(EPOPUP_TYPE::PopupAncientPass);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));
  Click("ConfirmBtn");
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupAncientPass); }));
}

TEST_F(Ancients, ANewDayOpensTheirDungeon) {
  constexpr auto Paid = Extension::ToID(ItemTicketType::AncientEventDungeon),
                 Free = Extension::ToID(ItemTicketType::AncientEventDungeonFree);
  auto& player = *world.server.game.players.Find(ZKUserInfo::GetAccountID());
  ResultData changes;
  // Both kinds have to go, as either would open the dungeon.
  for (auto ticket : {Paid, Free}) player.Spend(changes, ticket, player.Held(ticket));
  player.Complete(changes);
  // Without this the client would still count the tickets that the server has taken.
  ZKUserInfo::SetResultData(changes);
  auto entrance = New<PBRepeatEventDungeonEntryUI>();
  entrance->partyType = PartyType::eventRepeatDungeon;
  entrance->eventStoryUID = 23;
  entrance->ticketType = Paid;
  Open(EPOPUP_TYPE::PopupRepeatEventDungeonEntryUI, entrance);
  // Gives the window time to settle, so that the button isn't just late.
  Pass(1);
  EXPECT_FALSE(Part("startBtn").IsInteractable());
  auto now = Clock::Utc();
  // One second into the next day. The window stays open and has to notice by itself.
  Clock::SetUtc(ZKUserInfo::GetSeasonData(SeasonType::Day)->endTime + TimeSpan::Seconds(1));
  EXPECT_TRUE(Happens([&] { return Part("startBtn").IsInteractable(); }));
  // The clock is shared, so the tests that follow need it back.
  Clock::SetUtc(now);
}

TEST_F(Guest, AFullBagKeepsNobodyInThePassOfTheAncient) {
  ResultData changes;
  auto& player = *world.server.game.players.Find(ZKUserInfo::GetAccountID());
  player.Count(changes, CollectionType::AFKRewardCollection, 2, 1);  // one of today's missions
  player.Complete(changes);
  ZKUserInfo::SetResultData(changes);
  // The window asks for the rewards as soon as it opens, without a click, and gets this refusal.
  world.server.game.refuse["ClearMissionListReq"] = Errors::E_ClearMission_CheckFullInventory;
  Open(EPOPUP_TYPE::PopupAncientPass);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));
  Click("ConfirmBtn");
  // Were the refused request sent again, its notice would be back by now.
  Pass(2);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupConfirm));
}

TEST_F(Guest, ThePassOfTheAncientIsSold) {
  constexpr std::int64_t Gems = 12'001'000;
  auto changes = New<ResultData>();
  world.server.players.Find(ZKUserInfo::GetAccountID())->Gain(*changes, Gems, 500);
  // Written out and read back, as on its way over the net, so that the client gets objects of its
  // own and shares none with the server's player.
  ZKUserInfo::SetResultData(*Decode<ResultData>(Encode(changes)));
  Open(EPOPUP_TYPE::PopupAncientPass);
  Click("purchasePrimiumPassBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPurchaseDayRewardPackage));
  Click("buy2Button");
  EXPECT_TRUE(Happens([] { return ZKUserInfo::GetSeasonPassData(1)->buySeasonPass; }));
}

}  // namespace
