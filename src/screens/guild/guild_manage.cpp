/*
 * Decides what may be saved or left on the settings page of the player's guild. The editor holds
 * the wished state, and this code compares it with the real guild to enable one button for the
 * mark and one for the rules. Changes in the editor lead to FollowChanges, answers of the server
 * to UpdateUI or Open. Open has to load the guild into the editor before the comparison means
 * anything.
 */
#include "screens/guild/guild_manage.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "state/guild/guild.hpp"

constexpr int SettingsSaved = 1473, BannedWord = 53313, MasterCannotLeave = 12666, AskEndGuild = 12665,
              AskLeaveGuild = 12654;

void GuildManageUI::Start() {
  // A reference to the editor's pointer, not to the data behind it. SetInfo puts a new copy there,
  // and the handler below then sends that one.
  auto& edited = guildChangeUI->edited;
  markChangeBtn->clicked.SubscribeFirst(3, this, [&, this] {
    saving_.Send(ChangeGuildEmblemReq(edited->logo, edited->back, edited->color, edited->backColor));
  });
  infoChangeBtn->clicked.SubscribeFirst(3, this, [this] { SaveInfo(); });
  guildLeaveBtn->clicked.SubscribeFirst(3, this, [this] { Run(Leave()); });
  guildChangeUI->changed.Subscribe(this, [this] { FollowChanges(); });
  guildChangeUI->changeMarkOnOff.Watch(this, [this](bool open) {
    guildLeaveBtn->node().SetActive(!open);
    infoChangeBtn->node().SetActive(!open && Guild().IsGuildMaster());
    markChangeBtn->node().SetActive(open && Guild().IsGuildMaster());
  });
  auto& events = Managers::Server().Events();
  auto saved = [this](Errors) {
    ShowPush(SettingsSaved);
    UpdateUI();
  };
  events.OnChangeGuildEmblemAck.Subscribe(this, saved);
  events.OnChangeGuildInfoAck.Subscribe(this, saved);
  // A new master changes who may edit, so the guild is loaded again. Edits that were not saved are
  // lost with the old copy.
  events.OnAppointmentGuildMasterAck.Subscribe(this, [this](Errors) { Open(); });
  UpdateUI();
}

void GuildManageUI::Open() {
  guildChangeUI->SetInfo();
  UpdateUI();
}
// Going back can take two calls: the first shuts the panel, drops the unsaved mark and returns
// false, the next returns true.
bool GuildManageUI::Close() {
  if (!guildChangeUI->changeMarkOnOff) return true;
  guildChangeUI->Close();
  return false;
}

bool GuildManageUI::MarkDiffers() const {
  auto &now = *Guild().guildInfo, &wanted = *guildChangeUI->edited;
  return now.logo != wanted.logo || now.back != wanted.back || now.color != wanted.color ||
         now.backColor != wanted.backColor;
}
// The name is not compared, as SetInfo locks its field.
bool GuildManageUI::InfoDiffers() const {
  auto &now = *Guild().guildInfo, &wanted = *guildChangeUI->edited;
  return now.joinType != wanted.joinType || now.guildIntro != wanted.guildIntro || now.joinLock != wanted.joinLock;
}
void GuildManageUI::UpdateUI() {
  constexpr int Dissolve = 23777, Leave = 1480;
  bool master = Guild().IsGuildMaster(), marks = guildChangeUI->changeMarkOnOff;
  // Both are switched off first because FollowChanges only switches on. After a save this leaves
  // active just what still differs.
  for (auto* button : {&markChangeBtn, &infoChangeBtn}) (*button)->interactable = false;
  markChangeBtn->node().SetActive(master && marks);
  infoChangeBtn->node().SetActive(master && !marks);
  guildLeaveText->SetStringID(master ? Dissolve : Leave);
  FollowChanges();
}
void GuildManageUI::FollowChanges() {  // what was changed back may be saved, too
  if (MarkDiffers()) markChangeBtn->interactable = true;
  if (InfoDiffers()) infoChangeBtn->interactable = true;
}

void GuildManageUI::SaveInfo() {
  auto& edited = *guildChangeUI->edited;
  // Checked before sending: a banned word shows a notice and the text stays in the editor to be
  // corrected.
  if (Managers::String().HasSlang(edited.guildIntro, SlangList::Chat)) return ShowPush(BannedWord, PushState::DOWN);
  saving_.Send(ChangeGuildInfoReq(edited.joinType, edited.guildIntro, edited.joinLock));
}

// Only who is alone can end the guild.
Task<> GuildManageUI::Leave() {
  bool master = Guild().IsGuildMaster();
  // The list includes the master himself, so a size of 1 means he is alone and 2 already stops
  // him.
  if (master && Guild().guildMemberInfos.size() > 1) co_return ShowPush(MasterCannotLeave);
  auto question = New<PBYesNo>();
  question->strName = master ? 23777 : 12651;
  question->strDesc = Managers::String().GetString(master ? AskEndGuild : AskLeaveGuild);
  // Dissolving and leaving send the same request; only the title and the question differ.
  if (co_await Ask(question) == Answer::Yes) leaving_.Send(WithdrawalGuildMemberReq());
}

static const Registered<GuildManageUI> registered("GuildManageUI");
