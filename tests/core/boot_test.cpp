// From the first picture to the sign-in scene, against a web server that holds the sample world.
#include <gtest/gtest.h>

#include "../world.hpp"
#include "core/application.hpp"
#include "core/boot/notices.hpp"
#include "core/patch/patcher.hpp"
#include "core/service_info.hpp"
#include "model/json.hpp"
#include "net/auth/terms.hpp"
#include "tables/load.hpp"

TEST(Boot, AFreshDeviceReachesTheSignInSceneAndASecondStartDownloadsNothing) {
  World world;
  Application application;
  application.Boot();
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

  int downloaded = world.files;
  EXPECT_GT(downloaded, 50);
  application.Boot();
  EXPECT_TRUE(Reaches("StartScene"));
  notice = Seen<PopupOptionalDownload>();  // what is optional is still missing
  ASSERT_TRUE(notice);
  Loop::Frames(2, 0.05);
  notice->confirmBtn->Click();
  EXPECT_TRUE(Reaches("AuthScene"));
  EXPECT_EQ(world.files - downloaded, 3);  // only the lists
}
