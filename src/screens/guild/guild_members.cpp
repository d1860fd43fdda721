// The members of the player's guild, and those who would like to come. The master gives ranks and sends
// people away.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "screens/guild/guild_people.hpp"
#include "state/guild/guild.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/tip_at.hpp"
#include "ui/widgets/drop_down.hpp"

using namespace Defines;

constexpr int AskSendAway = 12655, SendMemberAway = 12652;

void GuildMemberRow::Redraw() {
  constexpr int Rank[] = {0, 1462, 1482, 1481};  // none, member, deputy, master
  // The clamp keeps an unexpected type inside the table: 5 is read as 3. Type 0 has no text, so
  // the label is left as it was.
  if (int text = Rank[std::clamp(int(info->memberType), 0, 3)]) memberTypeText->SetStringID(text);
}

namespace {

// Only sends the request; nothing here waits for the answer.
void LookAt(std::int64_t accountID) { Managers::Server().Send(GetUserPlayDataReq(accountID, PartyType::AFKTraning)); }

class GuildMyMemberListScrollViewItem final : public GuildMemberRow {
 public:
  Link<Node> attendanceObj{this, "attendanceObj"}, notAttendanceObj{this, "notAttendanceObj"};
  Link<ZWTMPro> todayDonationText{this, "todayDonationText"}, TotalDonationText{this, "TotalDonationText"};
  Link<Node> manageObj{this, "manageObj"};  // for the master
  Link<Button> memberInfoBtn{this, "memberInfoBtn"}, memberStateChangeBtn{this, "memberStateChangeBtn"},
      memberExpulsionBtn{this, "memberExpulsionBtn"};

 private:
  void Start() override {
    memberInfoBtn->clicked.SubscribeFirst(3, this, [this] { LookAt(info->AccountID); });
    memberStateChangeBtn->clicked.SubscribeFirst(0.3, this, [this] { OfferRanks(); });
    memberExpulsionBtn->clicked.SubscribeFirst(1, this, [this] { Run(SendAway()); });
  }
  // Adds what only the player's own guild shows to the rank drawn by the base. It is drawn from
  // the current guild data, so the master's buttons follow a change of master at the next redraw.
  void Redraw() override {
    GuildMemberRow::Redraw();
    // A member counts as present when his day number equals the guild's. His donation count
    // belongs to his own day: with day 41 against the guild's 42, a count of 3 is old and is shown
    // as 0.
    bool today = info->updateDaySeason == Guild().guildInfo->updateDaySeason,
         self = info->AccountID == ZKUserInfo::GetAccountID();
    attendanceObj->SetActive(today);
    notAttendanceObj->SetActive(!today);
    todayDonationText->SetText(today ? info->donationCount : 0,
                               DataManager::GetConstValue(ConstDefType::GuildDonationCountMax));
    TotalDonationText->SetText(Extension::ValueToString(info->guildExp));
    manageObj->SetActive(Guild().IsGuildMaster());
    // The master cannot change or send away himself: in his own row the buttons are visible but
    // disabled.
    for (auto* button : {&memberStateChangeBtn, &memberExpulsionBtn}) (*button)->interactable = !self;
  }
  // Opens the choice of ranks beside the button and hands it the member. No request is sent from
  // here; the page redraws when the change is acknowledged.
  void OfferRanks() {
    auto tip = New<PBToolTipTouchOff>();
    tip->type = Define::ETOOLTIP_TYPE::PopupGuildMemberChange;
    tip->direction = Define::ETOOLTIP_TYPE_DIRECTION::DIRECTION_ZERO_DOWN;
    tip->guildMemberinfo = info;
    ShowTipAt(memberStateChangeBtn->node(), tip);
  }
  Task<> SendAway() {
    auto member = info;  // the row may show somebody else by then
    auto question = New<PBYesNo>();
    question->strName = SendMemberAway;
    question->strDesc = Format(Managers::String().GetString(AskSendAway), member->NickName.str());
    if (co_await Ask(question) == Answer::Yes) asked_.Send(ExpulsionGuildMemberReq(member->AccountID));
  }
  RequestGuard asked_{memberExpulsionBtn};
};
class GuildMyMemberListScrollView final
    : public BaseScrollView<GuildMyMemberListScrollViewItem, Ref<GuildMemberAccountInfo>> {};

class GuildApplyerListScrollViewItem final : public GuildPersonRow<ApplyGuildAccountInfo> {
 public:
  Link<Button> memberInfoBtn{this, "memberInfoBtn"}, memberApplyBtn{this, "memberApplyBtn"},
      memberRefusalBtn{this, "memberRefusalBtn"};

 private:
  void Start() override {
    memberInfoBtn->clicked.SubscribeFirst(3, this, [this] { LookAt(info->AccountID); });
    memberApplyBtn->clicked.Subscribe(this, [this] { Run(LetIn()); });
    memberRefusalBtn->clicked.Subscribe(this, [this] { asked_.Send(RefusalGuildMemberReq(info->AccountID)); });
  }
  Task<> LetIn() {
    // The answer is awaited because two of the errors mean that the applicant is already settled.
    // The list is out of date then and is fetched again; other answers do not cause that.
    auto answer = co_await asked_.Send(ApprovalGuildMemberReq(info->AccountID));
    bool isDecided = answer == Errors::E_ApprovalGuildMember_GuildMember ||
                     answer == Errors::E_ApprovalGuildMember_SelectGuildMemberInfo;  // somebody else was faster
    if (isDecided) Managers::Server().Send(GetApplyGuildMemberReq());
  }
  // Letting in and refusing share one guard, as they are two answers to the same application.
  RequestGuard asked_{memberApplyBtn, memberRefusalBtn};
};
class GuildApplyerListScrollView final
    : public BaseScrollView<GuildApplyerListScrollViewItem, Ref<ApplyGuildAccountInfo>> {};

// The page --------------------------------------------------------------------------------------

enum ORDER_TYPE { STATE, RANK, POWER, LASTLOGIN };
// Has to keep the order of ORDER_TYPE: the index chosen in the drop-down is cast straight to that
// type, so a swapped text would sort by something else.
constexpr int OrderTexts[] = {12670, 12669, 12668, 12667};

// Every order descends; who is equal stays where he was.
template <class Person>
List<Ref<Person>> Sorted(List<Ref<Person>> people, ORDER_TYPE order) {
  // Applicants have no memberType. The test is made when compiling, so the same sort works for
  // both kinds of people, with rank 0 for those without one.
  auto rank = [](const Person& one) {
    if constexpr (requires { one.memberType; }) return int(one.memberType);
    else return 0;
  };
  std::ranges::stable_sort(people.Make(), std::greater(), [&](auto& one) {
    // The key is a pair compared from the left, larger first. By POWER, a deputy (2) and a member
    // (1) with 9,000 points each give (9000, 2) and (9000, 1), so rank breaks the tie. RANK has no
    // branch of its own and uses unitLevelExp.
    auto first = order == POWER       ? one->TotalBattlePoint
                 : order == LASTLOGIN ? one->lastPlayTime.ticks
                                      : one->unitLevelExp;
    // Under STATE the rank itself leads and the second part is 0, so members of one rank keep
    // their order. People of rank 0, such as applicants, fall back to unitLevelExp.
    bool byRank = order == STATE && rank(*one);
    return std::pair(std::int64_t(byRank ? rank(*one) : first), byRank ? 0 : rank(*one));
  });
  return people;
}

// Shows one of two lists, members or applicants, under a common sort order. Clicks only send
// requests; the lists are filled again from the guild's data when the answers arrive.
class GuildMemberListUI final : public Component {
 public:
  Link<Toggle> memberBtn{this, "memberBtn"}, applicantBtn{this, "applicantBtn"};
  Link<DropDown> dropDown{this, "dropDown"};
  Link<GuildMyMemberListScrollView> scrollView{this, "scrollView"};
  Link<GuildApplyerListScrollView> applyerScrollView{this, "applyerScrollView"};
  Link<Node> applyerScrollViewEmptyObj{this, "applyerScrollViewEmptyObj"};

 private:
  void Start() override {
    std::vector<std::string> orders;
    for (int text : OrderTexts) orders.push_back(Managers::String().GetString(text));
    dropDown->SetChoices(orders);
    dropDown->chosen.Changed().Subscribe(this, [this](int) { UpdateUI(); });
    // Set before subscribing, so this first change does not call UpdateUI; the call at the end of
    // Start does the first drawing.
    memberBtn->isOn.Set(true);
    memberBtn->isOn.Changed().Subscribe(this, [this](bool) { UpdateUI(); });
    // Applications are requested at each accepted click instead of once, as new ones may have
    // come. The answer event then redraws the list.
    applicantBtn->clicked.SubscribeFirst(3, this, [] { Managers::Server().Send(GetApplyGuildMemberReq()); });
    auto& events = Managers::Server().Events();
    // Takes any arguments, so one handler fits events that pass different things.
    auto update = [this](auto&&...) { UpdateUI(); };
    events.OnChangeGuildMemberAck.Subscribe(this, update);
    events.OnAppointmentGuildMasterAck.Subscribe(this, update);
    events.OnExpulsionGuildMemberAck.Subscribe(this, update);
    events.OnGuildDonationAck.Subscribe(this, update);
    events.OnGetApplyGuildMemberAck.Subscribe(this, update);
    events.OnRefusalGuildMemberAck.Subscribe(this, [this](Errors) { Tell(12672); });
    events.OnApprovalGuildMemberAck.Subscribe(this, [this](Errors) { Tell(12671); });
    UpdateUI();
  }
  void Tell(int text) {
    ShowPush(text);
    UpdateUI();
  }
  void UpdateUI() {
    auto order = ORDER_TYPE(dropDown->chosen.Get());
    // Who may not manage the guild gets the members whatever the toggle says. A player who loses
    // that right while looking at the applicants is moved back at the next update.
    bool members = memberBtn->isOn || !Guild().IsManageGuild();
    applicantBtn->node().SetActive(Guild().IsManageGuild());
    scrollView->node().SetActive(members);
    applyerScrollView->node().SetActive(!members);
    // The note about an empty list belongs to the applicants only and must not lie over the
    // members.
    applyerScrollViewEmptyObj->SetActive(!members && Guild().guildApplyMemberInfos.empty());
    // Entries of type None are left out, as in the member count of the guild panel. The order
    // applies to whichever list is shown.
    if (members)
      scrollView->SetItemList(Sorted(
          FindAll(Guild().guildMemberInfos, [](auto& one) { return one.memberType != GuildMemberType::None; }), order));
    else applyerScrollView->SetItemList(Sorted(Guild().guildApplyMemberInfos, order));
  }
};

}  // namespace
// These two types come from an included header and are registered here along with the page's own.
static const Registered<GuildMemberListScrollViewItem> member("GuildMemberListScrollViewItem");
static const Registered<GuildMemberListScrollView> members("GuildMemberListScrollView");
static const Registered<GuildMyMemberListScrollViewItem> fellow("GuildMyMemberListScrollViewItem");
static const Registered<GuildMyMemberListScrollView> fellows("GuildMyMemberListScrollView");
static const Registered<GuildApplyerListScrollViewItem> applicant("GuildApplyerListScrollViewItem");
static const Registered<GuildApplyerListScrollView> applicants("GuildApplyerListScrollView");
static const Registered<GuildMemberListUI> page("GuildMemberListUI");
