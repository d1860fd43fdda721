// The stories are chosen in their screens.
#include "../guest.hpp"
#include "model/popups/story.hpp"
#include "screens/story/tower_map.hpp"

namespace {

struct Stories : Guest {
  void Completed(std::int64_t story) {
    for (auto progress : {ZKUserInfo::my.gameProgressInfo, world.server.game.players.All()[0]->data->gameProgressInfo})
      progress->currentStoryUID = progress->completeStoryUID = story;
  }
  void OpenAt(std::int64_t story) {
    auto place = New<PBScenarioUI>();
    place->value = story;
    Open(EPOPUP_TYPE::PopupScenarioUI, place);
  }
  std::vector<int> Marks() {                  // of the map: what its stages look like
    std::map<int, int> marks;
    for (auto* point : popup->GetAllInChildren<MissionMapPathPoint>()) if (point->StroyIndex >= 0) marks[point->StroyIndex] = int(point->state);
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
    if (name == "StartStoryReq") began = static_cast<const PStartStoryReq&>(packet).storyUID;
  });
  Click("SubStoryEventScrollView/startBtn");  // of the chapter's first stage
  EXPECT_TRUE(Reaches("GameScene") || Reaches("stage1-1"));
  heard.End();
  EXPECT_EQ(began, 101010100);
}

}  // namespace
