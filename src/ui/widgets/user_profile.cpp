#include "ui/widgets/user_profile.hpp"

#include "model/rules/numbers.hpp"
#include "state/icons.hpp"
#include "state/units/level_curves.hpp"

template <class Player>
void UserProfileUI::Show(const Player& player, std::int64_t experience) {
  profileIcon->Init(player.profileUnit, player.profileBorder);
  levelText->node().SetActive(experience != -1);
  if (experience != -1) levelText->SetText(DataManager::GetUserLevel(experience));
  userNameText->text = player.NickName.str();
  if (!profileImage) return;
  profileImage->node().SetActive(false);
  Run([](Handle<Image> image, int unit) -> Task<> {
    co_await Icons::LoadUnitProfileIcon(image, unit, "2");
    if (!image) co_return;
    image->node().SetActive(true);
    image->SetNativeSize();
  }(profileImage, player.profileUnit));
}

void UserProfileUI::Init(const AccountInfo& player, std::int64_t experience) { Show(player, experience); }
void UserProfileUI::Init(const FriendAccountData& player) { Show(player, player.unitLevelExp); }
void UserProfileUI::Init(const ApplyGuildAccountInfo& player) { Show(player, player.unitLevelExp); }
void UserProfileUI::Init(const AccountSimpleData& player) {
  Show(player, player.unitLevelExp);
  if (bettlePoint && player.mainBattlePoint >= 0) bettlePoint->SetText(Extension::ValueToString(player.mainBattlePoint));
}
void UserProfileUI::Init(const GuildMemberAccountInfo& player) {
  Show(player, player.unitLevelExp);
  if (!memberStateImage || player.memberType == Defines::GuildMemberType::None) return;
  memberStateImage->node().SetActive(true);
  Run(Icons::Show(memberStateImage, Icons::Named("ui/scene/guild", "guild_icon_{}", int(player.memberType))));
}

static const Registered<UserProfileUI> registered("UserProfileUI");
