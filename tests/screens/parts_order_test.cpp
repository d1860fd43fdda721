// What a screen tells its parts as it opens is there.
#include "guest.hpp"
#include "model/popups/events.hpp"
#include "model/popups/story.hpp"

// Opens windows whose argument already says what to begin with, and checks that the parts which
// depend on it are filled without a click: the button to skip, and the chosen skill's name and
// picture.
struct Parts : Guest {};

TEST_F(Parts, AConversationThatBeginsAtOnceCanBeSkipped) {
  auto talk = New<PBPocketTalk>();
  talk->missionID = 701;
  talk->pocketTalkType = Defines::PocketTalkType::MemberRevolution;
  Open(EPOPUP_TYPE::PopupPocketTalk, talk);
  EXPECT_TRUE(Find("skipBtn"));
}
TEST_F(Parts, TheSkillThatIsChosenFirstIsExplained) {
  auto ancient = New<PBAncientSkill>();
  ancient->ancientID = 111;
  Open(EPOPUP_TYPE::PopupAncientSkill, ancient);
  Pass(0.5);
  EXPECT_NE(Words("skillNameText"), "");
  EXPECT_TRUE(Find("medaiPlayParent"));
}
