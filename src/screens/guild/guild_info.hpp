#pragma once
// A guild as a panel: its mark, rules, master, level and experience.
#include "engine/event.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/guild_mark.hpp"
#include "ui/widgets/user_profile.hpp"

class GuildInfoUI final : public Component {
 public:
  Link<GuildMarkUI> mark{this, "mark"};
  Link<Label> GuildName{this, "GuildName"}, GuildDesc{this, "GuildDesc"};
  Link<Node> guildOpenTypeOpen{this, "guildOpenTypeOpen"}, guildOpenTypeClose{this, "guildOpenTypeClose"};
  Link<ZWTMPro> guildRequirePowerText{this, "guildRequirePowerText"},
      guildMemberCountText{this, "guildMemberCountText"};
  Link<ZWTMPro> guildLevelText{this, "guildLevelText"}, guildExpText{this, "guildExpText"};
  Link<Image> guildexpRect{this, "guildexpRect"};  // the bar of its experience
  Link<UserProfileUI> masterProfile{this, "masterProfile"};
  Link<Button> guildLevelEffectInfoBtn{this, "guildLevelEffectInfoBtn"};
  Ref<GuildInfo> guildinfo;

  void SetInfo(const Ref<GuildInfo>& guild, const List<Ref<GuildMemberAccountInfo>>& members);

 private:
  void Start() override;
  void ShowLevel(int members);
};

// It shows the player's own guild: once he isn't in that any more, it goes with all that lies over it.
void CloseWithGuild(PopupBase& screen);
