#pragma once
// Guilds that a player may join: those that the server recommends, or that have a name like the one he looks
// for.
#include "core/request_guard.hpp"
#include "engine/ui/input_field.hpp"
#include "screens/guild/guild_info.hpp"
#include "screens/guild/guild_people.hpp"

class GuildListRecommendScrollViewItem final : public BaseScrollViewItem<Ref<RecomGuildInfo>> {
 public:
  Link<GuildSmallMarkUI> guildMark{this, "guildMark"};
  Link<Label> GuildName{this, "GuildName"};
  Link<ZWTMPro> guildMemberCountText{this, "guildMemberCountText"},
      guildRequirePowerText{this, "guildRequirePowerText"};
  Link<Node> guildOpenTypeOpen{this, "guildOpenTypeOpen"}, guildOpenTypeClose{this, "guildOpenTypeClose"};
  Link<UserProfileUI> profile{this, "profile"};  // of its master
  Ref<RecomGuildInfo> info;

  void Init(const Ref<RecomGuildInfo>& guild, int) override;
};
class GuildListRecommendScrollView final
    : public BaseScrollView<GuildListRecommendScrollViewItem, Ref<RecomGuildInfo>> {
  void InitFirstItem(GuildListRecommendScrollViewItem& item) override;
};

// A guild that was chosen, with its members and the way in
class GuildRecommandInfoUI final : public Component {
 public:
  Link<GuildInfoUI> guildInfoUI{this, "guildInfoUI"};
  Link<GuildMemberListScrollView> Scrollview{this, "Scrollview"};
  Link<UserProfileUI> myProfile{this, "myProfile"};
  Link<Button> applyBtn{this, "applyBtn"}, appliedBtn{this, "appliedBtn"}, closeBtn{this, "closeBtn"};

  void SetInfo();  // the guild that was asked for last

 private:
  void Start() override;
  void Join();
  RequestGuard asked_{applyBtn};
};

class GuildRecommandUI final : public Component {
 public:
  Link<InputField> findGuildNameInput{this, "findGuildNameInput"};
  Link<Button> findBtn{this, "findBtn"}, resetBtn{this, "resetBtn"};
  Link<GuildListRecommendScrollView> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<GuildRecommandInfoUI> guildinfoUI{this, "guildinfoUI"};

 private:
  void Start() override;
  void UpdateUI();
  Task<> Open(std::int64_t guildUID);
  RequestGuard asked_{findBtn, resetBtn}, looking_{this};
};
