// From the first picture to the sign-in scene, against the sample world.
#include <gtest/gtest.h>

#include "../world.hpp"
#include "net/auth/terms.hpp"
#include "tables/load.hpp"

TEST(Boot, AFreshDeviceReachesTheSignInSceneAndASecondStartDownloadsNothing) {
  World world;
  world.application->Boot();
  auto* terms = Seen<TermsUI>();
  ASSERT_TRUE(terms);
  Loop::Frames(2, 0.05);
  EXPECT_FALSE(terms->startBtn->IsInteractable());
  terms->autoAgreementBtn->Click();
  auto* notice = Seen<PopupOptionalDownload>();
  ASSERT_TRUE(notice);
  Loop::Frames(2, 0.05);
  notice->confirmBtn->Click();
  EXPECT_TRUE(Reaches("AuthScene"));
  EXPECT_TRUE(DataManager::loadState.loadingComplete);
  EXPECT_EQ(Prefs::GetInt("HLV_TERM_CHECK"), 1);

  int downloaded = world.server.files;
  EXPECT_GT(downloaded, 50);
  world.application->Boot();
  EXPECT_TRUE(Reaches("StartScene"));
  notice = Seen<PopupOptionalDownload>();  // what is optional is still missing
  ASSERT_TRUE(notice);
  Loop::Frames(2, 0.05);
  notice->confirmBtn->Click();
  EXPECT_TRUE(Reaches("AuthScene"));
  EXPECT_EQ(world.server.files - downloaded, 3);  // only the lists
}
