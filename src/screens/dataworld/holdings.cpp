// What the player and his guild hold, what that has paid, and what the guild's members did today.
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/rewards.hpp"
#include "screens/dataworld/areas.hpp"
#include "state/bosses/data_world.hpp"
#include "state/guild/guild.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using namespace DataWorlds;

constexpr int SeasonRewards = 58932, AreasPay = 58931;

namespace {

// An area with somebody's place there: held, paid for, or lost
struct AreaLine {
  int index = 0, ranking = 0;
  std::int64_t score = -1;  // -1: not told (an area lost or paid for)
  // Stays empty for a lost area, whose line is made from index and ranking alone.
  List<Ref<ItemData>> rewards = {};
};
// Draws one area, both in the list of what is held and inside the day rows of the reward popup.
// The score tells the two uses apart.
class DataWorldAreaLine final : public BaseScrollViewItem<AreaLine> {
 public:
  Link<Node> guildIcon{this, "guildIcon"}, userIcon{this, "userIcon"};
  Link<ZWTMPro> areaText{this, "areaText"}, rankText{this, "rankText"}, scoreText{this, "scoreText"},
      buffText{this, "buffText"};
  Link<ResourceRewardScrollView> rewardScrollView{this, "rewardScrollView"};

  void Init(const AreaLine& line, int) override {
    auto area = AreaOf(line.index);
    // An area that is not in the tables leaves the line as it was, before any of its parts is
    // touched.
    if (!area) return;
    bool guilds = area->areaType == DataWorldAreaType::Guild;
    guildIcon->SetActive(guilds);
    userIcon->SetActive(!guilds);
    areaText->SetStringID(area->areaNameStr);
    // A score of 0 still counts as held; the -1 default is what marks a line without a score.
    bool held = line.score >= 0;
    constexpr int HeldUnseen = 59539;
    // A held area with hidden ranks has a text of its own, which says more than the general one
    // from RankOf. A paid or lost area goes through RankOf and so gets the general text if hidden,
    // or its number, such as 4.
    rankText->SetText(held && IsHidden(line.index) ? Managers::String().GetString(HeldUnseen)
                                                   : RankOf(line.index, line.ranking));
    scoreText->node().SetActive(held);
    scoreText->SetPlain(Extension::ValueToString(line.score));
    ShowBuff(*buffText, *area);
    rewardScrollView->SetItemList(line.rewards);
  }
};
class DataWorldAreaLines final : public BaseScrollView<DataWorldAreaLine, AreaLine> {};

// Lists the areas held now, the player's under one tab and the guild's under the other, and leads
// to the log of what the season has paid.
class PopupDataWorldMyAreaInfo final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, rewardLogBtn{this, "rewardLogBtn"};
  Link<Toggle> userAreaToggle{this, "userAreaToggle"}, guildAreaToggle{this, "guildAreaToggle"};
  Link<Node> toggleAniRect{this, "toggleAniRect", Optional};  // slides to the one that is on
  Link<DataWorldAreaLines> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    rewardLogBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(OpenLog()); });
    // The handlers read World() when they are called, not when the popup opens, so a change of tab
    // picks up the lists as they are then.
    FollowTabs(this, {{userAreaToggle, [this] { Show(World().myDataWorldSuccessRankInfo); }},
                      {guildAreaToggle, [this] { Show(World().myGuildDataWorldSuccessRankInfo); }}});
    // Has to stay last in Start: layouts without the slider leave here, and anything added below
    // would be skipped for them.
    if (!toggleAniRect) return;
    for (auto* toggle : {userAreaToggle.get(), guildAreaToggle.get()})
      toggle->isOn.Watch(this, [this, toggle](bool on) {
        if (on) Run(SlideTo(toggle->node()));
      });
  }
  Task<> SlideTo(Node& toggle) {
    co_await EndOfFrame();  // it has its place by then
    // The size jumps at once and only the move is animated. World positions are used so that the
    // slider need not share a parent with the toggles.
    toggleAniRect->rect()->SetSizeDelta(toggle.rect()->Size());
    Tween::MoveWorld(*toggleAniRect, toggle.WorldPosition(), 0.2f);
  }
  void Show(const DataWorldInfo::Rankings& held) {
    emptyObj->SetActive(held.empty());
    std::vector<AreaLine> lines;
    // The braces fill AreaLine in the order of its fields, so index, ranking, score and rewards
    // must keep that order in the struct. Passing the score is what makes these lines count as
    // held.
    for (auto& entry : held)
      lines.push_back({entry->dungeonIndex, entry->ranking, entry->dealAccount,
                       DataManager::GetDataWorldAreaReward(entry->dungeonIndex)});
    scrollView->SetItemList(lines);
  }
  Task<> OpenLog() {
    InputBlock still;
    auto answer = co_await asked_.Send(GetDataWorldRewardInfoReq());
    // Any answer but S_OK opens no log, and this popup stays as it is.
    if (answer != Errors::S_OK) co_return;
    auto log = New<PBDataWorldGetReward>();
    log->dataWorldRewardList = answer->myDataWorldRewardInfo;
    // Makes the reward popup take the season's title and add the areas that were lost.
    log->isLogData = true;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDataWorldGetReward, log);
  }
  // Declared after rewardLogBtn, which it is built from.
  RequestGuard asked_{rewardLogBtn};
};

// Rewards ------------------------------------------------------------------------------------------

struct DayOfAreas {
  // Counted from 0 like seasonState; the row shows it plus one, so day 0 reads as 1.
  int day = 0;
  // Holds for the whole row: a day with both paid and lost areas becomes two of these.
  bool lost = false;
  std::vector<AreaLine> areas;
};
class DataWorldDayRow final : public BaseScrollViewItem<DayOfAreas> {
 public:
  Link<ZWTMPro> dayText{this, "dayText"};
  Link<Node> lostObj{this, "lostObj"};
  Link<DataWorldAreaLine> originItem{this, "originItem"};

  void Init(const DayOfAreas& day, int) override {
    dayText->SetText(day.day + 1);
    lostObj->SetActive(day.lost);
    // Init can run again on the same row for another day; without this the lines of both days
    // would pile up.
    lines_.Clear();
    for (auto& area : day.areas) lines_.Add().Init(area, 0);
  }

 private:
  // Makes its lines from originItem, so it must be declared after that link.
  Copies<DataWorldAreaLine> lines_{originItem};
};
class DataWorldDayRows final : public BaseScrollView<DataWorldDayRow, DayOfAreas> {};

// What the days have paid; as the season's log with the areas that were lost, too
class PopupDataWorldGetReward final : public PopupOf<PBDataWorldGetReward> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<Button> confirmBtn{this, "confirmBtn"};
  Link<DataWorldDayRows> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};

 private:
  void Start() override {
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    titleText->SetStringID(arg->isLogData ? SeasonRewards : AreasPay);
    // Outside the log this list is empty, and so no row of lost areas can arise below.
    auto lost = arg->isLogData ? Lost() : DataWorldInfo::Rankings::Empty();
    std::vector<DayOfAreas> days;
    // Gathers the entries by day, ViewResult included; an entry with a seasonState outside this
    // range appears in no row. Two rewards and one lost area, all with seasonState 0, give two
    // rows that both read day 1: the first with two areas, the second marked as lost.
    for (int day = 0; day <= int(Defines::DataWorldSeasonState::ViewResult); ++day) {
      DayOfAreas paid{day}, gone{day, true};
      for (auto& reward : arg->dataWorldRewardList)
        if (reward->seasonState == day)
          paid.areas.push_back({reward->dungeonIndex, reward->ranking, -1, ExtendedHelper::RewardsOf(*reward)});
      // Score and rewards keep their defaults of -1 and empty, so the line shows neither a score
      // nor items.
      for (auto& entry : lost)
        if (entry->seasonState == day) gone.areas.push_back({entry->dungeonIndex, entry->ranking});
      // Paid goes before lost within a day, and a day with neither adds no row. The move is
      // harmless, as both are built anew for the next day.
      for (auto* rows : {&paid, &gone})
        if (!rows->areas.empty()) days.push_back(std::move(*rows));
    }
    scrollView->SetItemList(days);
    emptyObj->SetActive(days.empty());
  }
  // A guild entry is added if its dungeonIndex is not in the list yet, whatever its day. Areas 1
  // and 4 from the player and 4 and 7 from the guild give 1, 4 and 7, with the player's entry kept
  // for 4.
  static DataWorldInfo::Rankings Lost() {  // by the player, then by his guild; each area once
    auto lost = FindAll(World().myDataWorldFailRankInfo);
    for (auto& entry : World().myGuildDataWorldFailRankInfo)
      if (!Find(lost, &DataWorldRankingInfo::dungeonIndex, entry->dungeonIndex)) lost.push_back(entry);
    return lost;
  }
};

// The guild ----------------------------------------------------------------------------------------

class DataWorldBattleLogItem final : public Component {  // one attack, or none
 public:
  Link<ZWTMPro> attackAreaName{this, "attackAreaName"}, damageText{this, "damageText"},
      battlePointText{this, "battlePointText"};
  Link<PartyUnitProfileUI> unit1{this, "unit1"}, unit2{this, "unit2"}, unit3{this, "unit3"},
      unit4{this, "unit4"}, unit5{this, "unit5"}, unit6{this, "unit6"};

  // Null means the member has not made this attack: the three texts then read None and the
  // portraits come from an empty entry.
  void Init(const DataWorldRankingInfo* attack) {
    constexpr int None = 33290;
    auto& texts = Managers::String();
    attackAreaName->SetPlain(attack ? NameOf(attack->dungeonIndex) : texts.GetString(None));
    damageText->SetPlain(attack ? Extension::ValueToString(attack->dealGuild) : texts.GetString(None));
    battlePointText->SetText(attack ? Extension::ValueToString(attack->totalPower) : texts.GetString(None));
    // Stands in for a missing attack so that the loop below needs no branch of its own. It is
    // static because the reference has to outlive this line.
    static const DataWorldRankingInfo nobody;
    auto& of = attack ? *attack : nobody;
    for (auto [portrait, unitID] : {std::pair{&unit1, of.unitID1},
                                    {&unit2, of.unitID2},
                                    {&unit3, of.unitID3},
                                    {&unit4, of.unitID4},
                                    {&unit5, of.unitID5},
                                    {&unit6, of.unitID6}}) {
      (*portrait)->node().SetActive(unitID > 0);
      (*portrait)->UpdateUI(unitID, -1, 0, -1);
    }
  }
};

// One guild member with his attacks of the day and the number he has left.
class DataWorldBattleLogScrollViewItem final : public BaseScrollViewItem<Ref<DataWorldBattleLogData>> {
 public:
  Link<Label> nickNameText{this, "nickNameText"};
  Link<ZWTMPro> remainJoinCount{this, "remainJoinCount"};
  Link<DataWorldBattleLogItem> party1{this, "party1"}, party2{this, "party2"};

  void Init(const Ref<DataWorldBattleLogData>& log, int) override {
    auto& attacks = log->battleLogList;
    nickNameText->text = log->memberInfo->NickName;
    party1->Init(attacks.size() > 0 ? attacks[0].get() : nullptr);
    // The row has room for two attacks. Further ones would not be drawn, but they still count in
    // the sum below.
    party2->Init(attacks.size() > 1 ? attacks[1].get() : nullptr);
    auto most = DataManager::GetConstValue(ConstDefType::DataWorldDungeonPlayCount);
    // With a limit of 2 and one attack made, this passes 1 and 2. The cast keeps the subtraction
    // signed, and the maximum turns a count above the limit into 0.
    remainJoinCount->SetText(std::max<std::int64_t>(0, most - std::int64_t(attacks.size())), most);
  }
};
class DataWorldBattleLogScrollView final
    : public BaseScrollView<DataWorldBattleLogScrollViewItem, Ref<DataWorldBattleLogData>> {};

// Joins the guild's member list with the attacks in World() by account ID, then puts the members
// with the highest total first.
class PopupDataWorldBattleLog final : public PopupBase {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<DataWorldBattleLogScrollView> scrollView{this, "scrollView"};

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { Close(); });
    std::vector<Ref<DataWorldBattleLogData>> members;
    // Requires guildData to be there, so the popup is for players in a guild. Going by members
    // rather than by attacks gives those who have not fought a row as well.
    for (auto& member : ZKUserInfo::my.guildData->guildMemberInfos) {
      auto& log = members.emplace_back(New<DataWorldBattleLogData>());
      log->memberInfo = member;
      log->battleLogList =
          FindAll(World().myGuildUserBattleLogDatas, &DataWorldRankingInfo::accountID, member->AccountID);
    }
    // Totals of 500, 0, 800 and 0 come out as 800, 500, 0, 0. The sort is stable, so members with
    // equal totals stay in the order of the guild's list.
    std::ranges::stable_sort(members, std::greater(),
                             [](auto& log) { return World().GetGuildUserTotalDealData(log->memberInfo->AccountID); });
    scrollView->SetItemList(members);
  }
};

// What good and evil points do is told by their texts alone.
class DataWorldPointInfo : public PopupBase {
 public:
  Link<Button> confirmBtn{this, "confirmBtn"};

 private:
  void Start() override {
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
  }
};
class PopupDataWorldGoodPoint final : public DataWorldPointInfo {};
class PopupDataWorldEvilPoint final : public DataWorldPointInfo {};

// Builds a reward for the example of the reward popup: Paid(0, 1, 3) is day 0, area 1, place 3.
Ref<DataWorldReward> Paid(int day, int index, int ranking) {
  auto reward = New<DataWorldReward>();
  reward->seasonState = day, reward->dungeonIndex = index, reward->ranking = ranking;
  reward->itemType1 = 1001000, reward->itemCount1 = 2000;
  return reward;
}

}  // namespace
static const Registered<DataWorldAreaLine> line("DataWorldAreaLine");
static const Registered<DataWorldAreaLines> lines("DataWorldAreaLines");
static const Registered<DataWorldDayRow> day("DataWorldDayRow");
static const Registered<DataWorldDayRows> days("DataWorldDayRows");
static const Registered<DataWorldBattleLogItem> attack("DataWorldBattleLogItem");
static const Registered<DataWorldBattleLogScrollViewItem> member("DataWorldBattleLogScrollViewItem");
static const Registered<DataWorldBattleLogScrollView> members("DataWorldBattleLogScrollView");
static const RegisteredPopup<PopupDataWorldMyAreaInfo> held("PopupDataWorldMyAreaInfo");
// The example covers a day with two areas and a day with one, so both the grouping and a repeated
// area can be seen.
static const RegisteredPopup<PopupDataWorldGetReward> rewards(
    "PopupDataWorldGetReward", {.example = Examples::Of<PBDataWorldGetReward>([](auto& arg) {
                                  arg.dataWorldRewardList = {Paid(0, 1, 3), Paid(0, 2, 5), Paid(1, 1, 4)};
                                })});
static const RegisteredPopup<PopupDataWorldBattleLog> guildLog("PopupDataWorldBattleLog");
static const RegisteredPopup<PopupDataWorldGoodPoint> goodPoint("PopupDataWorldGoodPoint");
static const RegisteredPopup<PopupDataWorldEvilPoint> evilPoint("PopupDataWorldEvilPoint");
