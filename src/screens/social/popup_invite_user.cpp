// Whom the master of a raid's room calls into it: somebody he knows by name, a friend, or a member of his guild.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "engine/ui/input_field.hpp"
#include "model/popups/bosses.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/guild/guild.hpp"
#include "state/social/friends.hpp"
#include "state/social/profile.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/tab_choice.hpp"
#include "ui/widgets/user_profile.hpp"

using Player = Ref<AccountSimpleData>;
using Players = List<Player>;

namespace {

// Lists players from a search, the friends or the guild, and invites the one whose button is
// pressed. Each tab fetches its people in its own way, turns them into AccountSimpleData where
// needed and hands them to Show. Since answers come later, each is dropped if its tab is no longer
// the chosen one. A row passes its click to the popup through the list's OnItemClick, and the
// popup closes once the raid's room is gone.
class InviteUserScrollViewItem final : public BaseScrollViewItem<Player> {
 public:
  Link<UserProfileUI> profile{this, "profile"};
  Link<Label> guildNameText{this, "guildNameText"};
  Link<Button> inviteBtn{this, "inviteBtn"};
  Link<Node> offlineObj{this, "offlineObj"};
  // Read at the click, so the invitation goes to whomever the row shows then.
  Player Info;

  void Init(const Player& player, int) override {
    Info = player;
    bool here = player->playType == Defines::UserPlayType::Connect;
    profile->Init(*player);
    guildNameText->text = player->guildName.str();
    // Only somebody connected can be invited; the others get offlineObj instead of the button.
    inviteBtn->node().SetActive(here);
    offlineObj->SetActive(!here);
  }
};

class InviteUserScrollView final : public BaseScrollView<InviteUserScrollViewItem, Player> {
  void InitFirstItem(InviteUserScrollViewItem& item) override {
    // Passes the row and not the player, because a row can be given another player after this
    // subscription.
    item.inviteBtn->clicked.Subscribe(&item, [this, &item] { OnItemClick.Fire(&item); });
  }
};

class PopupInviteUser final : public PopupOf<PBInviteUserdArg> {
 public:
  Link<Toggle> searchToggle{this, "searchToggle"}, friendToggle{this, "friendToggle"}, guildToggle{this, "guildToggle"};
  Link<Node> searchObj{this, "searchObj"}, emptyObj{this, "emptyObj"};
  Link<InputField> nickNameInput{this, "nickNameInput"};
  Link<Button> searchBtn{this, "searchBtn"}, closeBtn{this, "closeBtn"};
  Link<InviteUserScrollView> userScrollView{this, "userScrollView"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    // The search starts empty and fills only with an answer, while the other two tabs ask at once.
    FollowTabs(this, {{searchToggle, [this] { Show({}); }},
                      {friendToggle, [this] { Run(ShowFriends()); }},
                      {guildToggle, [this] { Run(ShowMembers()); }}});
    searchToggle->isOn.Watch(this, [this](bool on) { searchObj->SetActive(on); });
    searchBtn->clicked.SubscribeFirst(2, this, [this] {
      if (!nickNameInput->text->empty()) Managers::Server().Send(FindUserReq(nickNameInput->text.Get()));
    });
    // For any other type of party a click sends nothing.
    userScrollView->OnItemClick.Subscribe(this, [this](auto* row) {
      if (arg->type == Defines::PartyType::MultiRaid)
        Managers::Server().Send(InviteMultiRaidRoomReq(row->Info->accountID));
    });
    auto& events = Managers::Server().Events();
    // The answer comes as an event and not to the sender, so the toggle tells whether it is still
    // wanted.
    events.OnFindUserAck.Subscribe(this, [this](const Player& found) { if (searchToggle->isOn) Show({found}); });
    auto& raid = *ZKUserInfo::my.bossRaidInfo;
    // Any event of the raid leads here, but the popup closes only if no room is left to invite
    // into.
    raid.OnBossRaidEvent.Subscribe(this, [this, &raid](auto) { if (!raid.CurrentRoomInfo) Close(); });
  }

  Task<> ShowFriends() {
    userScrollView->SetItemList(Players::Empty());  // whom the last tab showed
    bool known = co_await SendUntilAnswered(GetFriendInfoReq()) == Errors::S_OK;
    if (!known) co_return Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
    if (!friendToggle->isOn) co_return;          // another tab was faster
    auto friends = Players::Empty();
    // The answer only tells that the friends are up to date; the people themselves are read from
    // ZKUserInfo.
    for (auto& one : ZKUserInfo::GetFriendList()) friends.push_back(DataManagerExtension::GetUserSimpleData(*one));
    Show(friends);
  }
  Task<> ShowMembers() {
    userScrollView->SetItemList(Players::Empty());
    auto members = Players::Empty();
    // Without a guild the id isn't above 0: nothing is asked, and Show gets an empty list, which
    // turns emptyObj on.
    if (auto guildUID = Guild().myGuilmemberInfo->guildUID; guildUID > 0) {
      auto guild = co_await SendUntilAnswered(GetGuildInfoReq(guildUID));
      // Left too if the player has gone to another tab meanwhile, or the members would replace
      // that tab's people.
      if (guild != Errors::S_OK || !guildToggle->isOn) co_return;
      for (auto& one : guild->members) members.push_back(DataManagerExtension::GetUserSimpleData(*one));
    }
    Show(members);
  }
  void Show(const Players& players) {
    userScrollView->SetItemList(players);
    emptyObj->SetActive(players.empty());
  }
};

const Registered<InviteUserScrollViewItem> row("InviteUserScrollViewItem");
const Registered<InviteUserScrollView> rows("InviteUserScrollView");
const RegisteredPopup<PopupInviteUser> popup("PopupInviteUser");

}  // namespace
