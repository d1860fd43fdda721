// The guilds as a player without one sees them: he looks for one that takes him, or founds his own.
#include "core/notices.hpp"
#include "engine/utf16.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/texts.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "screens/guild/guild_editor.hpp"
#include "screens/guild/guild_search.hpp"
#include "state/guild/guild.hpp"
#include "state/story/tutorials.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/reward_cell.hpp"

using namespace Defines;

// Leads a player without a guild through three pages, of which Show keeps one visible, and watches
// for the moment he belongs to a guild. Founding and joining only send a request and don't report
// success to the window. Instead AwaitMembership, started once at the end of Start, waits until
// the player's own member data names a guild and a rank. It then asks him to confirm, requests the
// guild's data and closes the window.
constexpr int JoinedGuild = 12593;

namespace {

class GuildCreateUI final : public Component {
 public:
  Link<GuildChangeUI> guildChangeUI{this, "guildChangeUI"};
  Link<UserProfileUI> userInfoUI{this, "userInfoUI"};
  Link<ResourceRewardUI> costReward{this, "costReward"};
  Link<Button> createBtn{this, "createBtn"};

 private:
  void Start() override {
    userInfoUI->Init(*ZKUserInfo::my.accountInfo, ZKUserInfo::my.gameProgressInfo->unitLevelExp);
    guildChangeUI->Init();
    costReward->Init(Extension::ToID(ItemCoinType::Gold), DataManager::GetConstValue(ConstDefType::GuildCreateGold));
    createBtn->clicked.Subscribe(this, [this] { Found(); });
  }
  // The checks run in order and the first that fails shows its message and ends the attempt, so a
  // player sees one complaint at a time and nothing is sent.
  void Found() {
    constexpr int NameTooLong = 23757, NameTooShort = 23758, NameForbidden = 23756, IntroForbidden = 23762;
    auto& guild = *guildChangeUI->edited;
    // The two bounds measure differently: the upper one uses CountDbString, the lower one UTF-16
    // units, in which an emoji outside the basic plane counts as two.
    if (Extension::CountDbString(guild.guildName) > DataManager::GetConstValue(ConstDefType::GuildNameLenthMax))
      return ShowPush(NameTooLong, PushState::DOWN);
    if (int(engine::Utf16Length(guild.guildName)) < DataManager::GetConstValue(ConstDefType::GuildNameLenthMin))
      return ShowPush(NameTooShort, PushState::DOWN);
    // The name is held against the word list for nicknames, the introduction against the one for
    // chat.
    if (Managers::String().HasSlang(guild.guildName, SlangList::Nickname)) return ShowPush(NameForbidden);
    if (Managers::String().HasSlang(guild.guildIntro, SlangList::Chat)) return ShowPush(IntroForbidden);
    asked_.Send(CreateGuildReq(guild.joinType, guild.guildName, guild.guildIntro, guild.joinLock, guild.logo,
                               guild.back, guild.color, guild.backColor));
  }
  RequestGuard asked_{createBtn};
};

class PopupGuildList final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, createBtn{this, "createBtn"}, recommandBtn{this, "recommandBtn"};
  Link<Node> guildJoinMainObj{this, "guildJoinMainObj"};
  Link<GuildRecommandUI> guildRecommandListObj{this, "guildRecommandListObj"};
  Link<GuildCreateUI> guildCreateObj{this, "guildCreateObj"};
  Link<ZWTMPro> guildCreateGold{this, "guildCreateGold"};

  // Undoes one step at a time. On the Create page with the marks open, the first press closes the
  // marks, the second returns to Main and the third closes the window. While a tutorial popup is
  // open, presses are ignored, also those of closeBtn, which comes through here.
  void PressBackButton() override {
    if (Managers::Get<PopupStack>().IsOpenPopupTutorials()) return;
    auto& marks = guildCreateObj->guildChangeUI->changeMarkOnOff;
    auto& card = guildRecommandListObj->guildinfoUI->node();
    if (page_ == Page::Create && marks) marks.Set(false);
    else if (page_ == Page::Recommend && card.Active()) card.SetActive(false);
    else if (page_ != Page::Main) Show(Page::Main);
    else Close();
  }

 private:
  enum class Page { Main, Recommend, Create };

  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    createBtn->clicked.Subscribe(this, [this] { Show(Page::Create); });
    recommandBtn->clicked.Subscribe(this, [this] { Show(Page::Recommend); });
    guildCreateGold->SetText(Extension::ValueToString(DataManager::GetConstValue(ConstDefType::GuildCreateGold)));
    // The subscription is made only while the guild tutorial is not cleared; its event then opens
    // the page of recommended guilds.
    if (!ZKUserInfo::CheckTutorialClearList(GuildTutorialID))
      Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](auto& event) {
        if (event.tutorialEventType == TutorialEventType::TutorialGuild) Show(Page::Recommend);
      });
    Show(Page::Main);
    Run(AwaitMembership());
  }
  void Show(Page page) {
    page_ = page;
    guildJoinMainObj->SetActive(page == Page::Main);
    guildRecommandListObj->node().SetActive(page == Page::Recommend);
    guildCreateObj->node().SetActive(page == Page::Create);
  }

  // As soon as the player has founded or joined a guild, this gives way to its screen.
  Task<> AwaitMembership() {
    // Looks the member data up anew at each test, so data that was replaced meanwhile is seen. A
    // guild id alone is not enough: with the rank None the player doesn't belong yet.
    auto belongs = [] {
      auto& me = *ZKUserInfo::my.guildData->myGuilmemberInfo;
      return me.guildUID >= 1 && me.memberType != GuildMemberType::None;
    };
    co_await Until(belongs);
    auto notice = New<PBConfirm>();
    notice->strDescID = JoinedGuild;
    // Without a yes, the guild isn't requested and the window stays open.
    if (!co_await Confirm(notice)) co_return;
    Managers::Server().Send(GetMyGuildInfoReq());  // its answer opens the guild
    Close();
  }
  Page page_ = Page::Main;
};

}  // namespace
static const Registered<GuildCreateUI> founding("GuildCreateUI");
static const RegisteredPopup<PopupGuildList> popup("PopupGuildList",
                                                    {.onlyOnce = true, .content = ContentsOpenType::Guild});
