/*
 * Fills cards that show a player, whichever kind of record the player comes in. The overloads of
 * Init pass their record to one shared template for badge, level, name and picture, then add what
 * only their record holds, such as battle power or rank. Pictures and rank icons load in tasks on
 * the card, so the text stands before they arrive.
 */
#include "ui/widgets/user_profile.hpp"

#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "state/icons.hpp"
#include "state/units/level_curves.hpp"

// Seen once it is there
static Task<> ShowPicture(Handle<Image> image, int unit) {
  image->node().SetActive(false);
  // The image may be destroyed while the icon loads, which is why the handle is tested again
  // before use.
  co_await Icons::LoadUnitProfileIcon(image, unit, "2");
  if (!image) co_return;
  image->node().SetActive(true);
  image->SetNativeSize();
}
// The number of the rank completes the sprite's name: a rank of value 2 asks for guild_icon_2.
static void ShowRank(Component& card, const Link<Image>& badge, Defines::GuildMemberType rank) {
  if (!badge || rank == Defines::GuildMemberType::None) return;
  badge->node().SetActive(true);
  card.Run(Icons::Show(badge, Icons::Named("ui/scene/guild", "guild_icon_{}", int(rank))));
}

template <class Player>
void UserProfileUI::Show(const Player& player, std::int64_t experience) {
  profileIcon->Init(player.profileUnit, player.profileBorder);
  // Switched both ways, so a card filled again with a known experience gets its level back; 0
  // still counts as known.
  levelText->node().SetActive(experience != -1);
  if (experience != -1) levelText->SetText(DataManager::GetUserLevel(experience));
  userNameText->text = player.NickName.str();
  if (profileImage) Run(ShowPicture(profileImage, player.profileUnit));
}

void UserProfileUI::Init(const AccountInfo& player, std::int64_t experience) { Show(player, experience); }
void UserProfileUI::Init(const FriendAccountData& player) { Show(player, player.unitLevelExp); }
void UserProfileUI::Init(const ApplyGuildAccountInfo& player) { Show(player, player.unitLevelExp); }
void UserProfileUI::Init(const AccountSimpleData& player) {
  Show(player, player.unitLevelExp);
  // A negative battle power leaves the label as it was.
  if (bettlePoint && player.mainBattlePoint >= 0)
    bettlePoint->SetText(Extension::ValueToString(player.mainBattlePoint));
}
void UserProfileUI::Init(const GuildMemberAccountInfo& player) {
  Show(player, player.unitLevelExp);
  ShowRank(*this, memberStateImage, player.memberType);
}

template <class Player>
void GuildUserProfileUI::UpdateUI(const Player& player, Defines::GuildMemberType rank) {
  // This icon takes an item number, so the unit's id is converted first.
  profileIcon->Init(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, player.profileUnit));
  levelText->SetText(DataManager::GetUserLevel(player.unitLevelExp));
  userNameText->text = player.NickName.str();
  ShowRank(*this, memberStateImage, rank);
  if (profileImage) Run(ShowPicture(profileImage, player.profileUnit));
}
// The inline Init methods in the header call this template, whose body is only here; a further
// record type needs its own line or it won't link.
template void GuildUserProfileUI::UpdateUI(const ApplyGuildAccountInfo&, Defines::GuildMemberType);
template void GuildUserProfileUI::UpdateUI(const GuildMemberAccountInfo&, Defines::GuildMemberType);

static const Registered<UserProfileUI> registered("UserProfileUI");
static const Registered<GuildUserProfileUI> small("GuildUserProfileUI");
