/*
 * Checks what the cards of players and units show when some of the facts are absent. The level 11
 * in both tests is worked out from 1600 points of experience.
 */
#include "../state/player.hpp"
#include "bare.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/widgets/user_profile.hpp"

TEST_F(GrowingPlayer, AGuildsCardHasABadgeForMembersAlone) {
  // A generic lambda, since members and applicants have different types with the same fields.
  auto person = [](auto& player) { player.NickName = "Berin", player.profileUnit = 2, player.unitLevelExp = 1600; };
  for (bool member : {false, true}) {
    auto& card = Bare<GuildUserProfileUI>("GuildUserProfileUI");
    // The badge starts hidden, so a visible one was turned on by Init.
    card.memberStateImage->node().SetActive(false);
    if (member) card.Init(*Make<GuildMemberAccountInfo>([&](auto& player) {
      person(player);
      player.memberType = Defines::GuildMemberType::memeber;
    }));
    else card.Init(*Make<ApplyGuildAccountInfo>(person));
    EXPECT_EQ(card.userNameText->text, "Berin");
    EXPECT_EQ(card.levelText->text()->text, "11");
    EXPECT_EQ(card.memberStateImage->node().ActiveSelf(), member);
    card.node().DestroyNow();
  }
}

TEST_F(GrowingPlayer, APortraitNamesOnlyWhatIsKnown) {
  Fill(Tables().ItemInfo, "ItemType nameID\n 4002000 77");
  auto& portrait = Bare<UnitProfileUI>("UnitProfileUI");
  portrait.Init(4'002'000, 1600);
  EXPECT_EQ(portrait.nameText->stringID, 77);
  EXPECT_EQ(portrait.levelText->text()->text, "11");
  // This unit has no row in the table, so the name is hidden instead of keeping the old one.
  portrait.Init(4'003'000, 0);                 // the level stays: nobody told another one
  EXPECT_FALSE(portrait.nameText->node().ActiveSelf());
  EXPECT_EQ(portrait.levelText->text()->text, "11");
  portrait.node().DestroyNow();
}
