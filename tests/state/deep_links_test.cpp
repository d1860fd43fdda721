/*
 * Checks that a link is kept until the player reaches the training scene and then opens its popup
 * once. Each case stores a url with Init and offers it to one scene after another.
 */
#include "state/deep_links.hpp"

#include "make.hpp"
#include "recorders.hpp"

using Define::EPOPUP_TYPE;

TEST_F(PlayerTest, ALinkOpensItsScreenOnceThePlayerIsThere) {
  // Story 5 unlocks the gacha link, so story 4 opens nothing, while the event link opens at story
  // 0.
  Tables().LockContents.Replace(List<Ref<LockContentsScript>>{Make<LockContentsScript>([](auto& row) {
    row.lockContentsType = Defines::ContentsStoryLimit(1), row.openStoryType = 5;
  })});
  struct Case { const char* url; int story; EPOPUP_TYPE opens; };
  for (auto [url, story, opens] :
       {Case{"game://x?afkscene?gacha", 5, EPOPUP_TYPE::PopupGacha}, Case{"game://x?afkscene?gacha", 4, {}},
        Case{"game://x?afkscene?event", 0, EPOPUP_TYPE::PopupEvent}, Case{"game://x?afkscene?shop", 9, {}},
        Case{"game://x?elsewhere?event", 9, {}}, Case{"game://x?afkscene", 9, {}}, Case{"", 9, {}}}) {
    popups.shown.clear();
    ZKUserInfo::my.gameProgressInfo->completeStoryUID = story;
    AdjustDeeplinkManager links;
    links.Init(url);
    // Asking from another scene must not use up the link, since the next call still has to open
    // it.
    EXPECT_FALSE(links.TriggerDeeplink(Define::Scene::Agit)) << url;
    EXPECT_EQ(links.TriggerDeeplink(Define::Scene::AFKTrainingScene), opens != EPOPUP_TYPE{}) << url;
    EXPECT_EQ(popups.shown.empty() ? EPOPUP_TYPE{} : popups.shown[0].type, opens) << url;
    if (opens != EPOPUP_TYPE{}) EXPECT_FALSE(links.TriggerDeeplink(Define::Scene::AFKTrainingScene)) << url;
  }
}
