// The book of the story's movies.
#include "../guest.hpp"
#include "model/popups/common.hpp"

struct PictureBook : Guest {
  int Dots() {                                               // on the movies that are shown
    int dots = 0;
    Find("scrollView")->Walk(Hidden::Skip, [&](Node& node) {
      dots += node.name == "redDot";
      return true;
    });
    return dots;
  }
};

TEST_F(PictureBook, MarksWhatThePlayerHasNotWatchedYet) {
  auto& told = world.server.game.players.All()[0]->data->gameProgressInfo->completeStoryUID;
  ZKUserInfo::my.gameProgressInfo->completeStoryUID = told = 101010301;  // he has heard of the promise
  Open(EPOPUP_TYPE::PopupPictureBook);
  EXPECT_FALSE(Find("seasonToggleList3"));                   // nothing is told of the second season
  EXPECT_TRUE(Find("seasonToggleList2/redDot"));
  Click("seasonToggleList2");
  EXPECT_EQ(Dots(), 2);
  EXPECT_TRUE(Find("scrollView/LockObj"));                   // the third movie

  auto movies = Find("scrollView")->GetAllInChildren<Button>();
  movies.front()->Click();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPlayVideo));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupPlayVideo);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPictureBook));
  EXPECT_EQ(Dots(), 1);
  Click("seasonToggleList1");                                // what he leaves behind counts as seen
  EXPECT_FALSE(Find("seasonToggleList2/redDot"));
}
