// What of the chat is seen while its window is closed: the last lines, which open it, and a banner with the
// notices of the game.
#include "battle/scene.hpp"
#include "core/chat_connection.hpp"
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/option.hpp"
#include "core/zelv_setting.hpp"
#include "model/rules/one_of.hpp"
#include "model/text_forms.hpp"
#include "screens/social/chat_events.hpp"
#include "screens/social/chat_line.hpp"
#include "state/guild/guild.hpp"
#include "state/social/chat.hpp"
#include "state/story/lessons.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/marquee_tmp_text.hpp"

using Defines::ChatType;

constexpr int ChatConnected = 28982;

namespace {

// Values below 1 mean that the player is in no guild.
std::int64_t MyGuild() { return Guild().myGuilmemberInfo->guildUID; }

}  // namespace

// Redraws its rows from the player's own lists whenever a message comes, the preview appears or
// the guild changes. The message itself isn't used, so those lists have to be up to date when
// OnChatNot fires.
class ChatMiniUI final : public Component {
 public:
  Link<CanvasGroup> view{this, "view"};
  Links<Label> rows{this, "rows"};                           // the newest line first
  Setting<float> maxHeight{this, "maxHeight", 32};

 private:
  void Start() override {
    WithChat(this, [this](ChatServerClient& chat) {
      chat.OnChatNot.Subscribe(this, [this](auto&) { UpdateChat(true); });
    });
    WatchPolled(this, [] { return Wanted(); }, [this](bool wanted) {
      // The node is switched on first, because UpdateChat returns at once while it is off.
      view->node().SetActive(wanted);
      UpdateChat(false);
    });
    WatchPolled(this, MyGuild, [this](std::int64_t) { UpdateChat(false); });  // only its members read what it says
  }
  // Shown only in a dungeon scene whose chat window is closed, and unless the option is 1.
  static bool Wanted() {
    auto scene = CurrentScene<IDungeonState>();
    return scene && !scene->ChatVisibleObservable().Get() &&
           Managers::Option().GetGamePlayOption(Defines::GamePlayOption::InGame, int(Defines::InGame::ChatPreview)) !=
               1;
  }

  // Returned oldest first. Two lists have to be merged by time, and the stable sort puts world
  // before guild on a tie: world lines at 5 and 9 with guild lines at 5 and 7 give world 5, guild
  // 5, guild 7, world 9.
  static std::vector<ChatLine> Lines() {
    std::vector<ChatLine> lines;
    for (auto& line : ZKUserInfo::my.worldCustomChatList)
      if (line->chatType == ChatType::Normal) lines.push_back(line);
    if (MyGuild() < 1) return lines;
    for (auto& line : ZKUserInfo::my.guildCustomChatList) lines.push_back(line);
    std::ranges::stable_sort(lines, {}, [](auto& line) { return line->chatTime; });
    return lines;
  }
  void UpdateChat(bool news) {                               // what was said before rests in the background
    constexpr float Rests = 0.3f;
    if (!view->node().ActiveSelf()) return;
    auto lines = Lines();
    for (std::size_t i = 0; i < rows.size(); ++i) {
      auto& row = *rows[i];
      row.node().SetActive(i < lines.size());
      if (i >= lines.size()) continue;
      // Row 0 takes the last line: with three lines, rows 0, 1 and 2 show the indices 2, 1 and 0.
      auto& line = *lines[lines.size() - 1 - i];
      row.text = fmt::format("{} : {}", line.NickName.str(), PlainText(line.message));
      row.color = line.chatType == ChatType::Guild ? ZelvSetting::Instance().BLUE : Color();
      row.node().GetOrAdd<LayoutElement>().preferredHeight = row.PreferredSize().y > maxHeight ? maxHeight : -1;
    }
    SetOpacity(*view, lines.empty() ? 0 : news ? 1 : Rests);
    view->blocksTouches = !lines.empty();
    // InQuint keeps news bright for long and dims it near the end: halfway through, only 1/32 of
    // the way from 1 to 0.3 is done, so the opacity is still about 0.98.
    if (news && !lines.empty()) Tweens::Fade(*view, Rests, 10).SetEase(Ease::InQuint);
  }
};

// Opens the chat, or connects first: then the next press opens it.
class IngameChatBtn final : public Component {
 public:
  Link<Button> button{this, "button"};

 private:
  void Start() override {
    button->clicked.SubscribeFirst(3, this, [this] { Press(); });
    node().SetActive(false);
    ZKUserInfo::OnceLearnt(this, ZKUserInfo::WayToStory, TutorialEventType::AFKBossOpen,
                           [this] { node().SetActive(true); });
  }
  void Press() {
    if (!Managers::Chat().IsConectedChatServer()) return Run(Connect());
    if (auto scene = CurrentScene<IDungeonState>()) scene->ChatVisibleObservable().Set(true);
  }
  // The button stays off for the whole attempt, so a second one can't start beside it. Having the
  // server's address isn't enough: the wait ends on a connection or after 10 seconds of real time,
  // and connected() is asked again to tell which it was. A failed request just gives the button
  // back.
  Task<> Connect() {
    constexpr double Patience = 10;
    button->interactable = false;
    if (co_await Managers::Server().Send(GetChatServerReq()) == Errors::S_OK) {
      auto connected = [] { return Managers::Chat().IsConectedChatServer(); };
      co_await Until([=, until = Clock::Real() + Patience] { return connected() || Clock::Real() > until; });
      if (connected()) ShowPush(ChatConnected);
      else Managers::Popup().ShowClientError(Errors::E_Client_ConnectFailedServer);
    }
    button->interactable = true;
  }
};

class ChatSystemAOD final : public Component {
 public:
  Link<CanvasGroup> banner{this, "banner"};
  Link<MarqueeTMPText> text{this, "text"};                   // a notice of any length
  Setting<float> openBossTime{this, "openBossTime", 10};     // seconds that the news of a boss stay

 private:
  void Start() override {
    banner->alpha = 0;
    WithChat(this, [this](ChatServerClient& chat) {
      chat.OnNoticeMessage.Subscribe(this, [this](auto& notice) { UpdateChat(*notice); });
    });
  }
  static bool OfBoss(const ChatMessageAccountInfo& notice) {
    return IsOneOf(notice.chatType, ChatType::OtherWorldBossAll, ChatType::OtherWorldBossGuild,
                   ChatType::OtherWorldBossFriend);
  }
  // The level comes first and holds for the player's own boss notices too. After that his own
  // pass, a guild member's pass unless meant for friends, and a friend's pass unless meant for the
  // guild. Someone who is both gets through with any of the three kinds.
  static bool Concerns(const ChatMessageAccountInfo& notice) {
    if (!OfBoss(notice)) return IsOneOf(notice.chatType, ChatType::System, ChatType::WorldRankerArenaWinnerJoin);
    if (ZKUserInfo::GetUserLevel() < DataManager::GetConstValue(Defines::ConstDefType::OtherWorldBossLimitLevel))
      return false;
    // Without the test for more than 0, two players with no guild would match each other by an
    // equal guildUID.
    bool guild = MyGuild() > 0 && notice.guildUID == MyGuild(), mate = ZKUserInfo::IsRealFriend(notice.sendAccountID);
    return notice.sendAccountID == ZKUserInfo::GetAccountID() ||
           (guild && notice.chatType != ChatType::OtherWorldBossFriend) ||
           (mate && notice.chatType != ChatType::OtherWorldBossGuild);
  }
  void UpdateChat(const ChatMessageAccountInfo& notice) {
    if (!Concerns(notice)) return;
    text->Init(GameTexts::GetUserNoticeMsgRiceve(notice));
    float stays = OfBoss(notice) ? openBossTime : notice.chatType == ChatType::System ? 10 : 3;
    auto& node = banner->node();
    // The running sequence has to end here, or its fade-out would take away the notice that has
    // just replaced the old one.
    routine_.Kill();
    routine_ = Sequence(*this)
        .Append(Tweens::Fade(*banner, 1, 0.1f))
        .Join(Tween::ScaleY(node, 1, 0.2f).SetEase(Ease::InOutBack))
        .Interval(stays)
        .Append(Tweens::Fade(*banner, 0, 0.2f))
        .Join(Tween::ScaleY(node, 0, 0.2f))
        .Play();
  }
  Tween routine_;
};

static const Registered<ChatMiniUI> preview("ChatMiniUI");
static const Registered<IngameChatBtn> button("IngameChatBtn");
static const Registered<ChatSystemAOD> notices("ChatSystemAOD");
