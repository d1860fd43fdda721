#pragma once
// A player as a card: badge, level, name and, where the card has room for them, picture, battle power and rank in the
// guild.
//
//   Link<UserProfileUI> profile{this, "profile"};
//   profile->Init(*info);                           any record of a player
#include "ui/widgets/item_icon.hpp"
#include "ui/widgets/unit_profile.hpp"

class UserProfileUI final : public Component {
 public:
  Link<ResourceSmallProfileUI> profileIcon{this, "profileIcon"};
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<Label> userNameText{this, "userNameText"};
  Link<ZWTMPro> bettlePoint{this, "bettlePoint", Optional};
  Link<Image> profileImage{this, "profileImage", Optional}, memberStateImage{this, "memberStateImage", Optional};

  void Init(const AccountInfo& player, std::int64_t experience);  // -1: without a level
  void Init(const AccountSimpleData& player);
  void Init(const FriendAccountData& player);
  void Init(const ApplyGuildAccountInfo& player);
  void Init(const GuildMemberAccountInfo& player);

 private:
  template <class Player>
  void Show(const Player& player, std::int64_t experience);
};

// A smaller card for guilds: the player's unit as an item, without a border
class GuildUserProfileUI final : public Component {
 public:
  Link<ResourceIconUI> profileIcon{this, "profileIcon"};
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<Label> userNameText{this, "userNameText"};
  Link<Image> profileImage{this, "profileImage", Optional}, memberStateImage{this, "memberStateImage", Optional};

  void Init(const ApplyGuildAccountInfo& applicant) { UpdateUI(applicant, Defines::GuildMemberType::None); }
  void Init(const GuildMemberAccountInfo& member) { UpdateUI(member, member.memberType); }

 private:
  template <class Player>
  void UpdateUI(const Player& player, Defines::GuildMemberType rank);
};
