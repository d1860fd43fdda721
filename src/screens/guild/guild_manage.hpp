#pragma once
// The settings of the player's guild, and the way out of it.
#include "core/request_guard.hpp"
#include "screens/guild/guild_editor.hpp"

class GuildManageUI final : public Component {
 public:
  Link<GuildChangeUI> guildChangeUI{this, "guildChangeUI"};
  Link<Button> markChangeBtn{this, "markChangeBtn"}, infoChangeBtn{this, "infoChangeBtn"};
  Link<Button> guildLeaveBtn{this, "guildLeaveBtn"};
  Link<ZWTMPro> guildLeaveText{this, "guildLeaveText"};

  void Open();
  bool Close();  // first the panel with the marks; false: that was open

 private:
  void Start() override;
  void UpdateUI();
  void FollowChanges();
  void SaveInfo();
  Task<> Leave();
  bool MarkDiffers() const;
  bool InfoDiffers() const;
  RequestGuard saving_{markChangeBtn, infoChangeBtn}, leaving_{guildLeaveBtn};
};
