// The way into a raid: which boss, which room, and whom the player brings.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "screens/raids/raid_parts.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "state/story/story.hpp"
#include "state/units/level_curves.hpp"
#include "tables/constants.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/drop_down.hpp"
#include "ui/widgets/reward_list.hpp"

using Define::EPOPUP_TYPE;
using namespace Defines;
using Boss = Ref<MultiBossInfoScript>;
using Room = Ref<MultiRaidRoomClientData>;

namespace {

// Each opening gets an argument object of its own. The lobby and the room settings read the boss
// back from arg->info.
void OpenFor(EPOPUP_TYPE popup, const Boss& boss) {
  auto arg = New<PBBossRaidInfo>();
  arg->info = boss;
  Managers::Popup().ShowPopupBox(popup, arg);
}
void FollowFreeEntries(Component* popup, const Link<ZWTMPro>& text) {  // a fight takes one, a new week brings others
  // Captures the link by reference, so the text must outlive the subscription. Callers pass a
  // member of the same popup the subscription is bound to.
  auto show = [&text] {
    text->SetText(Raids::FreeEntries(), DataManager::GetConstValue(ConstDefType::WeaklyMultiRaidFreeTicketMax));
  };
  ZKUserInfo::my.OnChangeResult.Subscribe(popup, show);
  // The event reports later changes only, so the first value has to be written by hand.
  show();
}

// The bosses -------------------------------------------------------------------------------------------

class BossRaidSelectItem final : public BaseScrollViewItem<Boss> {
 public:
  Link<Image> bossImage{this, "bossImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"}, lockText{this, "lockText"};
  Link<Button> selectBtn{this, "selectBtn"};
  Boss info;

  void Init(const Boss& boss, int) override {
    // Kept for the press: the popup's click handler reads the boss from the cell.
    info = boss;
    titleText->SetStringID(boss->titleID);
    descText->SetStringID(boss->descID);
    Run(Icons::Show(bossImage, Icons::GetBossRaidBossIconImage(int(boss->raidType))));
    // A boss opens once the story stage named in his row is cleared. Until then the button is dead
    // and the lock text shows.
    bool open = ZKUserInfo::IsClearDungeon(boss->openStoryValue);
    selectBtn->interactable = open;
    lockText->node().SetActive(!open);
    // The story is looked up just for locked bosses, to name what must be cleared. If no row
    // matches, the lock text keeps its former words.
    if (auto story =
            open ? nullptr : Tables().Substoryinfo.Find(&SubstoryinfoScript::subStoryUID, boss->openStoryValue))
      lockText->SetStringID(story->title);
  }
};
class BossRaidSelectListScrollView final : public BaseScrollView<BossRaidSelectItem, Boss> {
  void InitFirstItem(BossRaidSelectItem& item) override {
    // Passes the cell and not a boss, so the listener gets whichever boss the cell holds at the
    // moment of the press.
    item.selectBtn->clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
  }
};

class PopupBossRaidBossSelect final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> freeTicketText{this, "freeTicketText"};
  Link<BossRaidSelectListScrollView> scrollView{this, "scrollView"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    FollowFreeEntries(this, freeTicketText);
    // Subscribed before the list is set, so no cell can be pressed without a listener.
    scrollView->OnItemClick.Subscribe(this, [this](BossRaidSelectItem* item) { if (item) Run(Enter(item->info)); });
    scrollView->SetItemList(DataManager::GetMultiBossRaidInfoList());
  }
  // The boss is taken by value because the coroutine goes on after the wait, when the cell it came
  // from may hold another one or be gone.
  Task<> Enter(Boss boss) {
    InputBlock still;
    // The rooms are fetched before the lobby opens, since the lobby draws from the stored room
    // list. On an error the player stays at the boss choice.
    if (co_await asked_.Send(GetMultiRaidRoomListReq(boss->raidType)) == Errors::S_OK)
      OpenFor(EPOPUP_TYPE::PopupBossRaidLobby, boss);
  }
  // Bound to the whole popup, not to one button, because any cell of the list can start the
  // request.
  RequestGuard asked_{this};
};

// What one of them is like -----------------------------------------------------------------------------

struct RaidRole { int role = 0, text = 0; };
class RoleUnitListItem final : public BaseScrollViewItem<RaidRole> {
 public:
  Link<Image> roleImage{this, "roleImage"};
  Link<ZWTMPro> descText{this, "descText"};
  Link<Button> roleBtn{this, "roleBtn"};

  void Init(const RaidRole& role, int) override {
    Run(Icons::Show(roleImage, Icons::GetRoleUnitImage(role.role)));
    descText->SetStringID(role.text);
    // Filling a cell folds its description away, so one opened earlier does not stay open for
    // another role. A press on the role toggles it.
    descText->node().SetActive(false);
  }

 private:
  void Start() override {
    roleBtn->clicked.Subscribe(this, [this] { descText->node().SetActive(!descText->node().ActiveSelf()); });
  }
};
class RoleUnitListUI final : public BaseScrollView<RoleUnitListItem, RaidRole> {};

class BossRaidBossInfoUI final : public Component {
 public:
  Link<DropDown> difficultyBtn{this, "difficultyBtn"};
  Link<Image> bossImage{this, "bossImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"}, recommandPower{this, "recommandPower"};
  Link<ZWTMPro> baseGoldRewardText{this, "baseGoldRewardText"}, baseExpRewardText{this, "baseExpRewardText"};
  Link<ResourceRewardScrollView> baseRewardScrollView{this, "baseRewardScrollView"},
      randomRewardScrollView{this, "randomRewardScrollView"};
  Link<RoleUnitListUI> roleListUI{this, "roleListUI"};

  void Init(MultiRaidDungeonType raid) {
    type_ = raid;
    std::vector<std::string> levels;
    // Difficulties are counted by asking for levels from 0 until a row is missing: with rows for 0
    // and 1 the loop stops at 2 and offers two names. The levels of a raid must therefore have no
    // gap, or those behind it are not offered.
    for (int level = 0; DataManager::GetMultiBossRaidInfo(raid, level); ++level)
      levels.push_back(Raids::DifficultyName(level));
    difficultyBtn->SetChoices(levels);
    // One key for each raid type, so the last choice at one boss does not carry over to another.
    auto chosenLast = fmt::format("bossRaid_{}", EnumName(raid));
    // The saved level may exceed what the table offers now: a saved 2 with two levels becomes 1.
    // The inner max keeps the upper bound at 0 for an empty list, as std::clamp needs a lower
    // bound no greater than the upper.
    difficultyBtn->chosen.Set(std::clamp(Prefs::GetInt(chosenLast), 0, std::max(0, int(levels.size()) - 1)));
    // Comes after the saved value is set. UpdateUI has no other caller, so the first display hangs
    // on this watch too. The key is captured by copy because the handler outlives Init.
    difficultyBtn->chosen.Watch(this, [=, this](int level) {
      Prefs::SetInt(chosenLast, level);
      UpdateUI(level);
    });
  }

 private:
  void UpdateUI(int level) {
    auto boss = DataManager::GetMultiBossRaidInfo(type_, level);
    // A level without a row leaves the former boss on screen, which is also what happens when the
    // list of difficulties is empty.
    if (!boss) return;
    titleText->SetStringID(boss->titleID);
    descText->SetStringID(boss->descID);
    recommandPower->SetText(Extension::ValueToString(boss->recommandPower));
    baseGoldRewardText->SetText(Extension::ValueToString(boss->gold));
    baseExpRewardText->SetText(DataManagerExtension::GetExpPer(boss->exp));
    Run(Icons::Show(bossImage, Icons::GetBossRaidBossImage(int(type_))));
    // Two lists for two views: what each victory brings, and what may drop.
    List<Ref<ItemData>> always, lucky;
    for (auto& row : DataManager::GetMultiBossRaidBaseReward(type_, level))
      always.push_back(ExtendedHelper::ItemOf(row->rewardIteamType, row->rewardItemCount));
    // The groups are flattened in table order, so the player sees the possible rewards without the
    // grouping. Two groups of three rows give six entries, and an item found in both appears
    // twice.
    for (auto& group : DataManager::GetMultiBossRaidRandomGroup(type_, level))
      for (auto& row : DataManager::GetMultiBossRaidRandomReward(group->resultGroupUID))
        lucky.push_back(ExtendedHelper::ItemOf(row->rewardType, row->rewardCount));
    baseRewardScrollView->SetItemList(always);
    randomRewardScrollView->SetItemList(lucky);
    // The table gives pairs, while the list view needs RaidRole, so they are converted here.
    std::vector<RaidRole> roles;
    for (auto& [role, text] : DataManager::GetMultiBossRaidRoleInfo(type_, level)) roles.push_back({role, text});
    roleListUI->SetItemList(roles);
  }
  MultiRaidDungeonType type_{};
};

// Its rooms --------------------------------------------------------------------------------------------

Task<> Join(RequestGuard& asked, std::int64_t room) {
  InputBlock still;                          // a second wish could find the room full, with him in it
  // The guard is held by reference across the wait, so it must belong to something that outlives
  // the request, here a room cell or the lobby. The result is not examined. Whether he got in
  // shows in CurrentRoomInfo, which the lobby polls.
  co_await asked.Send(JoinMultiRaidRoomReq(room));
}

class BossRaidRoomItem final : public BaseScrollViewItem<Room> {
 public:
  Link<Label> roomMasterNick{this, "roomMasterNick"};
  Link<ZWTMPro> difficultyText{this, "difficultyText"}, countText{this, "countText"};
  Link<Image> difficultyImage{this, "difficultyImage"};
  Link<RaidMemberUI> user1{this, "user1"}, user2{this, "user2"}, user3{this, "user3"};
  Link<Button> roomJoinBtn{this, "roomJoinBtn"};

  void Init(const Room& room, int) override {
    info_ = room;
    // The master is found by his role, not by his seat. If none is listed, the name is left as it
    // was.
    auto master = Find(room->users, &MultiRaidUserClientData::roomUserType, MultiRoomUserType::Master);
    if (master) roomMasterNick->text = master->userData->NickName;
    // The order of the links is the order of the seats: user1 takes party index 0, user3 index 2.
    ShowRaidMembers(*room, {&user1, &user2, &user3});
    difficultyText->SetPlain(Raids::DifficultyName(room->contentsLevel));
    difficultyImage->color = Raids::DifficultyColor(room->contentsLevel);
    countText->SetText(std::int64_t(room->users.size()), DataManager::GetConstValue(ConstDefType::MultiRaidPartyMax));
    // Whoever is in a room already can't join another, so the button is gone from each cell.
    // ShowRooms sets the list again when he enters or leaves, which brings this up to date.
    roomJoinBtn->node().SetActive(!Raids::Info().CurrentRoomInfo);
  }

 private:
  void Start() override {
    // The room is read at the press, so the request goes to the one the cell shows at that time.
    roomJoinBtn->clicked.Subscribe(this, [this] { Run(Join(asked_, info_->roomUID)); });
  }
  Room info_;
  RequestGuard asked_{roomJoinBtn};
};
class BossRaidRoomListScrollView final : public BaseScrollView<BossRaidRoomItem, Room> {};

class PopupBossRaidLobby final : public PopupOf<PBBossRaidInfo> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, roomUpdateBtn{this, "roomUpdateBtn"},
      autoEntranceBtn{this, "autoEntranceBtn"}, createRoomBtn{this, "createRoomBtn"};
  Link<BossRaidBossInfoUI> bossInfoUI{this, "bossInfoUI"};
  Link<BossRaidRoomListScrollView> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<RaidUnitUI> unit1{this, "unit1"}, unit2{this, "unit2"};  // that the player brings
  Link<Button> changeUnit1Btn{this, "changeUnit1Btn"}, changeUnit2Btn{this, "changeUnit2Btn"};
  Link<RaidUnitPicker> picker{this, "picker"};
  Link<ZWTMPro> freeTicketText{this, "freeTicketText"};
  Link<ResourceRewardUI> ticketCount{this, "ticketCount"};

  void PressBackButton() override {
    // Back closes the open picker first and the lobby only on the next press. closeBtn takes this
    // same way.
    if (picker->node().Active()) picker->node().SetActive(false);
    else Close();
  }

 private:
  void Start() override {
    // Must stay first: the handlers below read arg->info without asking again, and after this
    // return none of them is subscribed.
    if (!arg->info) return Close();
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    createRoomBtn->clicked.Subscribe(this, [this] { OpenFor(EPOPUP_TYPE::PopupBossRaidCreateRoom, arg->info); });
    // Sent without waiting. The new list is drawn by the subscription to
    // OnGetMultiRaidRoomListAck, which also serves lists asked for elsewhere.
    roomUpdateBtn->clicked.SubscribeFirst(
        2, this, [this] { Managers::Server().Send(GetMultiRaidRoomListReq(arg->info->raidType)); });
    autoEntranceBtn->clicked.SubscribeFirst(2, this, [this] { EnterAny(); });
    // The number is the position in the raid party that the picked unit will take: 0 for unit1, 1
    // for unit2.
    changeUnit1Btn->clicked.Subscribe(this, [this] { picker->Pick(0); });
    changeUnit2Btn->clicked.Subscribe(this, [this] { picker->Pick(1); });
    Managers::Server().Events().OnGetMultiRaidRoomListAck.Subscribe(this, [this](auto&&...) { ShowRooms(); });
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {  // his party, too
      ShowParty();
      ShowTickets();
    });
    // A player who has never set a raid party gets an automatic one. It need not be there when
    // ShowParty runs below; the subscription above draws it once his data change.
    if (!ZKUserInfo::GetPartyInfo(PartyType::MultiRaid))
      SendUntilAnswered(SetPartyReq(BossRaidInfo::PartyAutoSetting(2)));
    bossInfoUI->Init(arg->info->raidType);
    // Reduced to a bool so that entering and leaving count, but not changes within the room.
    auto inside = [] { return bool(Raids::Info().CurrentRoomInfo); };
    WatchPolled(this, inside, [this](bool) { ShowRooms(); });  // he may be sent out of his
    ShowParty();
    FollowFreeEntries(this, freeTicketText);
    ShowTickets();
  }
  void ShowTickets() {
    // The same ID names the item shown and the stock counted, so the two can't drift apart.
    constexpr auto Ticket = Extension::ToID(ItemTicketType::MultiRaid);
    ticketCount->Init(Ticket, ZKUserInfo::GetResourceValue(Ticket));
  }
  void ShowRooms() {
    // Creating and automatic entry are for those outside. Inside, both buttons are hidden, as are
    // the join buttons of the cells.
    bool inside = bool(Raids::Info().CurrentRoomInfo);
    createRoomBtn->node().SetActive(!inside);
    autoEntranceBtn->node().SetActive(!inside);
    scrollView->SetItemList(Raids::Info().RoomInfoList);
    emptyObj->SetActive(Raids::Info().RoomInfoList.empty());
  }
  void ShowParty() {
    // The slot advances with the widgets, so unit1 shows party position 0 and unit2 position 1. An
    // empty position gives no unit, and the widget hides itself.
    for (int slot = 0; auto* unit : {&unit1, &unit2})
      (*unit)->Show(ZKUserInfo::GetPartyUnitInfo(PartyType::MultiRaid, slot++));
  }
  void EnterAny() {
    std::int64_t room = 0;
    // Picks the room and writes its ID into the second argument. That ID is used after S_OK alone;
    // on any other result the error is shown and no request to join goes out.
    auto error = Raids::Info().RoomAutoEntrance(arg->info->difficulty, room);
    if (error != Errors::S_OK) return Managers::Popup().ShowClientError(error, true);
    Run(Join(asked_, room));
  }
  RequestGuard asked_{autoEntranceBtn};
};

// A new room, or the settings of the present one
class PopupBossRaidCreateRoom final : public PopupOf<PBBossRaidInfo> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, bossNameText{this, "bossNameText"};
  Link<Toggle> roomAccessOpen{this, "roomAccessOpen"}, roomAccessSecret{this, "roomAccessSecret"};
  Link<Toggle> difficultyNormal{this, "difficultyNormal"}, difficultyHormal{this, "difficultyHormal"};
  Link<Button> cancelBtn{this, "cancelBtn"}, createBtn{this, "createBtn"};

 private:
  void Start() override {
    constexpr int Change = 19877, Create = 19242;
    // Read once at the start and captured below. It fixes whether this popup changes a room or
    // creates one, even if the room changes while it is open.
    bool inside = bool(Raids::Info().CurrentRoomInfo);
    cancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    titleText->SetStringID(inside ? Change : Create);
    // The boss may be missing when settings are changed, since that request does not name him.
    // Creating a room needs him for the raid type.
    if (arg->info) bossNameText->SetStringID(arg->info->titleID);
    roomAccessOpen->isOn = true;
    difficultyNormal->isOn = true;
    Raids::Info().OnBossRaidEvent.Subscribe(this, [this, inside](auto) {
      // Opened from outside, the popup closes once he is in a room; opened inside, once he is out
      // of it. Other raid events leave it open, as its purpose still holds.
      if (inside != bool(Raids::Info().CurrentRoomInfo)) Close();
    });
    createBtn->clicked.Subscribe(this, [this, inside] {
      // The toggle becomes the level itself: off is 0, normal, and on is 1, hard, the same
      // counting that Raids::DifficultyColor uses.
      int difficulty = difficultyHormal->isOn;
      // Access travels as one flag, true for secret, so roomAccessOpen is never read for it.
      if (inside) asked_.Send(ChangeRoomDataReq(difficulty, roomAccessSecret->isOn));
      else asked_.Send(CreateMultiRaidRoomReq(arg->info->raidType, difficulty, roomAccessSecret->isOn));
    });
  }
  RequestGuard asked_{createBtn};
};

// The menu leads to the choice of a boss and not to the lobby, because the lobby closes at once
// without a boss in its argument.
const MenuRow raids("BossRaidRoomBtn", {.menu = Menu::Challenge,
                                        .place = 45,
                                        .text = 938400,
                                        .icon = "⚑",
                                        .content = ContentsOpenType::Boss,
                                        .press = Opens(EPOPUP_TYPE::PopupBossRaidBossSelect)});

// Fills an example argument with the first boss of the table, which must have at least one row.
constexpr auto FirstBoss = [](auto& arg) { arg.info = Tables().MultiBossInfo.Rows()[0]; };

}  // namespace
// The classes sit in the unnamed namespace, so other files can't name them. They are reached
// through these registrations by string, which makes the strings part of the contract.
static const Registered<BossRaidSelectItem> boss("BossRaidSelectItem");
static const Registered<BossRaidSelectListScrollView> bosses("BossRaidSelectListScrollView");
static const Registered<RoleUnitListItem> role("RoleUnitListItem");
static const Registered<RoleUnitListUI> roles("RoleUnitListUI");
static const Registered<BossRaidBossInfoUI> bossInfo("BossRaidBossInfoUI");
static const Registered<BossRaidRoomItem> room("BossRaidRoomItem");
static const Registered<BossRaidRoomListScrollView> rooms("BossRaidRoomListScrollView");
static const RegisteredPopup<PopupBossRaidBossSelect> choice("PopupBossRaidBossSelect");
// Carries the same content condition as the menu row, so the lobby is tied to it even when opened
// another way. The example supplies the boss that Start insists on.
static const RegisteredPopup<PopupBossRaidLobby> lobby(
    "PopupBossRaidLobby",
    {.onlyOnce = true, .content = ContentsOpenType::Boss, .example = Examples::Of<PBBossRaidInfo>(FirstBoss)});
static const RegisteredPopup<PopupBossRaidCreateRoom> settings(
    "PopupBossRaidCreateRoom", {.onlyOnce = true, .example = Examples::Of<PBBossRaidInfo>(FirstBoss)});
