/*
 * Lets a player without a guild find one and ask to enter it. The page asks for recommended guilds
 * at once, and both that answer and the answer to a search are drawn from Guild().FindGuild. A tap
 * on a row requests the guild's details, and the card opens only when they have arrived, since
 * SetInfo reads them from guildTempInfo and guildMemberTempInfos. The card then sends either a
 * join or an application.
 */
#include "screens/guild/guild_search.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "state/guild/guild.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/user_info.hpp"

using namespace Defines;

constexpr int AppliedAlready = 12798, Applied = 12805;

void GuildListRecommendScrollViewItem::Init(const Ref<RecomGuildInfo>& guild, int) {
  info = guild;
  guildMark->SetInfo(guild->logo, guild->backColor);
  GuildName->text = guild->guildName.str();
  // The limit of members is looked up by the guild's experience, as the guild's info is not asked
  // for it here.
  guildMemberCountText->SetText(guild->memberCount, DataManager::GetGuildLevelInfo(guild->guildExp)->guildMemberMax);
  guildRequirePowerText->SetText(Extension::ValueToString(guild->joinLock));
  // Each mark is tested by itself, so a join type that is neither of the two shows no mark.
  guildOpenTypeOpen->SetActive(guild->joinType == GuildJoinType::freeJoin);
  guildOpenTypeClose->SetActive(guild->joinType == GuildJoinType::Admission);
  profile->node().SetActive(bool(guild->masterInfo));
  if (guild->masterInfo) profile->Init(*guild->masterInfo, -1);
}
void GuildListRecommendScrollView::InitFirstItem(GuildListRecommendScrollViewItem& item) {
  // The row itself is handed on, not its guild, so the listener reads row->info at the time of the
  // tap.
  item.node().GetOrAdd<Button>().clicked.Subscribe(&item, [this, &item] { OnItemClick.Fire(&item); });
}

// The chosen guild ------------------------------------------------------------------------------

void GuildRecommandInfoUI::Start() {
  myProfile->Init(*ZKUserInfo::my.accountInfo, ZKUserInfo::my.gameProgressInfo->unitLevelExp);
  closeBtn->clicked.Subscribe(this, [this] { node().SetActive(false); });
  applyBtn->clicked.SubscribeFirst(3, this, [this] { Join(); });
  appliedBtn->clicked.SubscribeFirst(3, this, [] { ShowPush(AppliedAlready); });
  Managers::Server().Events().OnApplyGuildAck.Subscribe(this, [this](Errors) {
    ShowPush(Applied);
    node().SetActive(false);
  });
}
// The join type picks the request. Only an application is answered on this card; a direct join
// shows in the membership that PopupGuildList waits for.
void GuildRecommandInfoUI::Join() {
  auto& guild = *guildInfoUI->guildinfo;
  if (guild.joinType == GuildJoinType::freeJoin) asked_.Send(JoinGuildReq(guild.guildUID));
  else asked_.Send(ApplyGuildReq(guild.guildUID));
}
void GuildRecommandInfoUI::SetInfo() {
  auto members = FindAll(Guild().guildMemberTempInfos,
                         [](auto& member) { return member.memberType != GuildMemberType::None; });
  guildInfoUI->SetInfo(Guild().guildTempInfo, members);
  bool applied = Guild().GetAppliedGuild(Guild().guildTempInfo->guildUID);
  applyBtn->node().SetActive(!applied);
  appliedBtn->node().SetActive(applied);
  // Higher ranks come first, and within a rank the latest play time: times 400 and 900 end up as
  // 900, 400.
  std::ranges::stable_sort(members.Make(), std::greater(),
                           [](auto& member) { return std::pair(member->memberType, member->lastPlayTime); });
  Scrollview->SetItemList(members);
}

// The list --------------------------------------------------------------------------------------

void GuildRecommandUI::Start() {
  guildinfoUI->node().SetActive(false);
  findBtn->clicked.SubscribeFirst(3, this, [this] {
    if (!findGuildNameInput->text->empty()) asked_.Send(FindGuildInfoReq(findGuildNameInput->text.Get()));
  });
  resetBtn->clicked.SubscribeFirst(5, this, [this] { asked_.Send(GetRecommendedGuildReq()); });
  scrollView->OnItemClick.Subscribe(this, [this](auto* row) { Run(Open(row->info->guildUID)); });
  auto& events = Managers::Server().Events();
  events.OnFindGuildInfoAck.Subscribe(this, [this](Errors) { UpdateUI(); });
  events.OnGetRecommendedGuiildAck.Subscribe(this, [this](Errors) { UpdateUI(); });
  asked_.Send(GetRecommendedGuildReq());
}
// Both answers share one list, so a reset takes the place of the search result.
void GuildRecommandUI::UpdateUI() {
  scrollView->SetItemList(Guild().FindGuild);
  emptyObj->SetActive(Guild().FindGuild.empty());
}
Task<> GuildRecommandUI::Open(std::int64_t guildUID) {
  // On an error the card stays as it was, so it isn't opened with the details of another guild.
  if (co_await looking_.Send(GetGuildInfoReq(guildUID)) != Errors::S_OK) co_return;
  guildinfoUI->node().SetActive(true);
  guildinfoUI->SetInfo();
}

static const Registered<GuildListRecommendScrollViewItem> row("GuildListRecommendScrollViewItem");
static const Registered<GuildListRecommendScrollView> rows("GuildListRecommendScrollView");
static const Registered<GuildRecommandInfoUI> card("GuildRecommandInfoUI");
static const Registered<GuildRecommandUI> page("GuildRecommandUI");
