#pragma once
// A player's profile: who he is, the party he fights with and how far his protagonists have come. The player's own
// leads to what he can change; on others' there is what he can do about them.
#include "core/request_guard.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/party/party_view.hpp"
#include "ui/widgets/guild_mark.hpp"
#include "ui/widgets/unit_profile.hpp"

// A protagonist who has a road to walk. He is grey until it was opened.
class ZubRevolutionIconUI final : public Component {
 public:
  Link<Image> icon{this, "icon"};
  Link<ZWTMPro> zubNameText{this, "zubNameText", Optional};
  Link<Node> selectObj{this, "selectObj", Optional}, noneObj{this, "noneObj"}, getObj{this, "getObj"};
  int UnitID = 0;
  std::function<void(int)> OnSelectUnit;
  void Init(int zubID);
  void SetSelected(bool selected) { if (selectObj) selectObj->SetActive(selected); }
  void SetGray();

 private:
  void Start() override;
};

class UserInfoUI final : public Component {
 public:
  Link<Label> nickname{this, "nickname"};
  Link<ZWTMPro> level{this, "level"}, exp{this, "exp"}, power{this, "power"}, serverText{this, "serverText"};
  Link<ResourceProfileUI> profileImage{this, "profileImage"};
  Link<ResourceSmallProfileUI> profileSmallImg{this, "profileSmallImg"};
  Link<PartyUnitProfileUI> slot1{this, "slot1"}, slot2{this, "slot2"}, slot3{this, "slot3"}, slot4{this, "slot4"},
      slot5{this, "slot5"}, slot6{this, "slot6"};
  Link<Node> guildInfoObj{this, "guildInfoObj"};
  Link<GuildSmallMarkUIVer2> guildMark{this, "guildMark"};
  Link<Label> guildName{this, "guildName"};
  Link<ZWTMPro> formLevelText{this, "formLevelText"}, formNameText{this, "formNameText"};
  Link<Image> formImage{this, "formImage"};
  Link<FriendShipSkillViewUI> passive1{this, "passive1"}, passive2{this, "passive2"}, active1{this, "active1"},
      active2{this, "active2"}, active3{this, "active3"}, active4{this, "active4"}, active5{this, "active5"};
  Link<ZubRevolutionIconUI> originZub{this, "originZub"};
  Link<Node> ProfileChangeRedDot{this, "ProfileChangeRedDot"};
  Link<Button> changeNickName{this, "changeNickName"}, changeProfile{this, "changeProfile"};
  Link<Button> friendRequest{this, "friendRequest"}, friendDel{this, "friendDel"},
      addChatBlockList{this, "addChatBlockList"};

  Defines::PartyType partyType = Defines::PartyType::AFKTraning;
  void UpdateInfo(const UserFullData& player, Defines::UserDataType kind);
  void UpdateMyInfo();

 private:
  struct Card;                             // what both kinds of profiles show alike
  void Start() override;
  void Show(const Card& card);
  void ShowRoads(const std::function<bool(const RevolutionRoadInfoScript&)>& opened);
  std::array<PartyUnitProfileUI*, 6> Slots() const;
  std::array<FriendShipSkillViewUI*, 7> Skills() const;
  void SetFriendBtn();
  Task<> ChangeFriendship(bool friends);
  void BlockChat();
  Task<> OpenProfileChange();

  std::int64_t accountID_ = -1;
  bool aiUser_ = false;
  RequestGuard asked_{friendRequest, friendDel, addChatBlockList}, rewardsAsked_{changeProfile};
  Copies<ZubRevolutionIconUI> originZubList_{originZub};
};
