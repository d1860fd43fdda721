// The stories are chosen in their screens.
#include "../guest.hpp"
#include "screens/hub/attention.hpp"
#include "battle/rules.hpp"
#include "engine/ui/scroll.hpp"
#include "model/popups/story.hpp"
#include "scenes/battle/battle_scene.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/story/tower_map.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/items/items.hpp"

namespace {

// Walks the player through the story screens, from the choice of a stage or conversation to the
// fight it leads to. Stories adds helpers that set the progress, open the chapter window at a
// story and read the stages off its map. Some tests write the state straight into the client and
// fire its change event, while others go through the server by clicks. Popups and scenes arrive
// later than the click that causes them, so each step waits for its screen before the next one.
struct Stories : Guest {
  void Completed(std::int64_t story) {
    // Writes to the client's progress and to the server's record of its first player. With only
    // one of them changed, the screen and the server would disagree about which story may be
    // started.
    for (auto progress : {ZKUserInfo::my.gameProgressInfo, world.server.game.players.All()[0]->data->gameProgressInfo})
      progress->currentStoryUID = progress->completeStoryUID = story;
  }
  void OpenAt(std::int64_t story) {
    auto place = New<PBScenarioUI>();
    place->value = story;
    Open(EPOPUP_TYPE::PopupScenarioUI, place);
  }
  std::vector<int> Marks() {                  // of the map: what its stages look like
    // Keyed by the index of the stage, so the marks come out in the order of the stages whatever
    // the order of the nodes. Points with a negative index are left out.
    std::map<int, int> marks;
    for (auto* point : popup->GetAllInChildren<MissionMapPathPoint>())
      if (point->StroyIndex >= 0) marks[point->StroyIndex] = int(point->state);
    std::vector<int> all;
    for (auto [stage, mark] : marks) all.push_back(mark);
    return all;
  }
};

TEST_F(Stories, OpenAtWhatComesNextAndBeginThere) {
  Completed(101010102);
  OpenAt(101010102);
  EXPECT_EQ(Words("rewardGoldText"), "500");
  Pass(1);
  EXPECT_EQ(Marks(), (std::vector{2, 1, 0}));  // done, to be played, ahead
  Click("nextChapterBtn");
  EXPECT_EQ(Words("levelCondition"), Format(Text(937008), 6));
  EXPECT_EQ(Marks(), (std::vector{3, 0, 0}));  // the level is too low
  Click("prevChapterBtn");

  std::int64_t began = 0;
  auto heard = world.server.game.asked.Subscribe([&](const std::string& name, const Record& packet) {
    // The name is checked first, which makes the cast valid for this packet. If no such request is
    // sent, began stays 0 and the comparison below fails.
    if (name == "StartStoryReq") began = static_cast<const PStartStoryReq&>(packet).storyUID;
  });
  Click("SubStoryEventScrollView/startBtn");  // of the chapter's first stage
  EXPECT_TRUE(Reaches("GameScene") || Reaches("stage1-1"));
  heard.End();
  // Story 101010102 is completed, yet the button clicked is that of the first stage. The request
  // must name 101010100, the row that was clicked, and not the story the window opened at.
  EXPECT_EQ(began, 101010100);
}

// The answer to his last fight in the field may come after he has looked.
TEST_F(Stories, OpenWhileThePlayerLooksAtThem) {
  auto beginnings = [this] {                   // in the field's menu: the normal and the hard one
    int seen = 0;
    // Adds one for each visible storyBtn and returns true to Walk at every node. Hidden buttons
    // are skipped, so the count is of the beginnings the player can choose from.
    popup->Walk(Hidden::Skip, [&](Node& node) { return seen += node.name == "storyBtn", true; });
    return seen;
  };
  // Changes the floor and the experience behind the open window's back, then fires the event that
  // a server's answer would cause. The experience is taken from the table row of the wanted level,
  // so the level follows from it.
  auto reach = [](int floor, int level) {
    ZKUserInfo::my.traningData->data->floor = floor;
    auto row = Tables().UnitLevel.Find(&UnitLevelScript::unitlevel, level);
    ZKUserInfo::my.gameProgressInfo->unitLevelExp = row->unitExp;
    ZKUserInfo::my.OnChangeResult.Fire();
    Pass();
  };
  // The menu belongs to the scene and is not a popup. Making it the current one lets Click and the
  // count of beginnings search in it.
  popup = Scene::FindNode("IngameMainMenuUI");
  Click("scenarioBtn");
  EXPECT_EQ(beginnings(), 1);
  reach(2, 1);
  EXPECT_EQ(beginnings(), 2);
  reach(1, 1);
  Open(EPOPUP_TYPE::PopupScenarioUI);
  Click("nextChapterBtn");
  EXPECT_TRUE(Find("levelCondition") && !Find("nextDifficultBtn"));
  reach(2, 6);
  EXPECT_TRUE(!Find("levelCondition") && Find("nextDifficultBtn"));
}

// A newcomer finds a message: he reads it, and goes along.
TEST_F(Stories, AConversationEndsWithTheWayIntoItsFight) {
  Open(EPOPUP_TYPE::PopupPocketTalk);
  EXPECT_TRUE(Find("scrollView/redDot"));
  EXPECT_TRUE(TalksWait());
  Find("scrollView/talkTitleText")->GetInParents<Button>()->Click();
  Pass(0.5);
  EXPECT_EQ(Words("chatContentObj/dialogText"), "...");        // she types
  Pass(1);
  EXPECT_EQ(Words("chatContentObj/dialogText"), Text(937141));
  EXPECT_EQ(Words("scrollView/dialogText"), Text(937141));
  Click("skipBtn");
  Pass(3);
  EXPECT_TRUE(Happens([&] { return !Find("scrollView/redDot") && !TalksWait(); }));
  // The list shows a shortened last line: its first 28 characters and three dots. The first
  // message, checked above, was short enough to appear whole.
  EXPECT_EQ(Words("scrollView/dialogText"), Text(937146).substr(0, 28) + "...");
  EXPECT_FALSE(Find("skipBtn"));

  Click("chatContentObj/dungeonBtnObj");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDungeonEntryUI));
  ASSERT_TRUE(Happens([&] { return Part("startBtn").IsInteractable(); }));
  Click("startBtn");
  EXPECT_TRUE(Reaches("event_member_dungeon_1"));
}

// Above the end of a long one, a button leads there.
TEST_F(Stories, ALongConversationLeadsToItsLastWords) {
  List<Ref<PocketTalkInfoScript>> lines;
  for (int i = 0; i < 30; ++i) {
    // Each line copies the first row and differs only in stringIdx, from 0 to 29. That makes one
    // conversation of thirty lines, too long for the view.
    lines.push_back(New<PocketTalkInfoScript>(*Tables().PocketTalkInfo.Rows()[0]));
    lines.back()->stringIdx = i;
  }
  Tables().PocketTalkInfo.Replace(lines);
  Open(EPOPUP_TYPE::PopupPocketTalk);
  Find("scrollView/talkTitleText")->GetInParents<Button>()->Click();
  Pass(0.5);
  Click("skipBtn");
  Pass(3);
  EXPECT_FALSE(Find("lastBtn"));
  Part<ScrollView>("scrollRect").SetVerticalPosition(1);
  Pass(0.5);
  Click("lastBtn");
  Pass(0.5);
  EXPECT_FALSE(Find("lastBtn"));
}

// The stories of an event open one after the other; some cost a ticket each time.
TEST_F(Stories, AnEventHasStoriesOfItsOwn) {
  // Starts one event story and leaves with its battle running. The kind of entrance decides
  // whether it costs a ticket, and with it the tab that is opened and the delay of the server.
  auto play = [this](const char* button, EPOPUP_TYPE entrance) {
    Open(EPOPUP_TYPE::PopupSeasonEvent);
    bool paid = entrance == EPOPUP_TYPE::PopupRepeatEventDungeonEntryUI;
    if (paid) Click("toggleWave");
    Click(button);
    ASSERT_TRUE(Sees(entrance));
    ASSERT_TRUE(Happens([&] { return Part("startBtn").IsInteractable(); }));
    // The delay keeps the answer away for long enough that the second click falls before it.
    // Without it, the fight might have begun already and the double click would prove nothing.
    world.server.game.delay = paid ? 1 : 0;
    Click("startBtn");
    if (paid) Click("startBtn");                               // who can't wait still pays once
    world.server.game.delay = 0;
    BattleSceneBase* scene = nullptr;
    // Waits for a battle in the event's mode whose loading is complete. The settings below need
    // its BattleInfo and local player; they keep the player alive and let him fight by himself, so
    // the battle ends without further clicks.
    ASSERT_TRUE(Happens([&] {
      return (scene = Scene::FindFirst<BattleSceneBase>()) && scene->Mode().scene == Define::Scene::EventDungeon &&
             scene->OnLoadingComplete.Last();
    }));
    scene->BattleInfo->testGodModeType = Define::GodModeType::Player;
    scene->BattleInfo->GetLocalPlayer()->autoData.isAutoMoveAndUltimateSkill = true;
  };
  play("scenarioScrollView/btnPlay", EPOPUP_TYPE::PopupDungeonEntryUI);
  Scene::FindFirst<BattleSceneBase>()->Leave();                // he gives up
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSeasonEvent));
  Stack().CloseAllPopupBox();
  Pass();
  // Having given up, he must find the story still offered through btnPlay. Only after the won
  // fight does the list show btnRetry.
  play("scenarioScrollView/btnPlay", EPOPUP_TYPE::PopupDungeonEntryUI);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  Pass(1);
  Click("OkBtn");
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSeasonEvent));            // where he came from
  EXPECT_TRUE(Find("scenarioScrollView/btnRetry"));
  Stack().CloseAllPopupBox();
  Pass();

  auto ticket = [] {
    return ZKUserInfo::GetResourceValue(Extension::ToID(Defines::ItemTicketType::EventDeungeonTicket));
  };
  auto held = ticket();
  play("scenarioScrollView/btnPlay", EPOPUP_TYPE::PopupRepeatEventDungeonEntryUI);
  EXPECT_EQ(ticket(), held - 1);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventRepeatDungeonGetReward));
  Click("repeatBtn");
  // Two clicks on the start cost one ticket, and repeating the fight costs the next. From 5 held,
  // that is 4 and then 3.
  EXPECT_TRUE(Happens([&] { return ticket() == held - 2; }));
}

}  // namespace
