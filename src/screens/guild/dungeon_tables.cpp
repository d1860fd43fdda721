// What can be read about the guild dungeon: who fought how, which guilds lead, and what is paid for it.
#include "model/lists.hpp"
#include "model/rules/numbers.hpp"
#include "screens/guild/dungeon_parts.hpp"
#include "state/guild/guild_dungeon.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/guild_mark.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using namespace GuildDungeon;

constexpr int StageNumber = 935101;

namespace {

// The cells of a list appear one after the other.
template <class Row, class Info>
class RevealedList : public BaseRecycleAbleScrollView<Row, Info> {
  // The base class sets itself up first. Each replaced list then starts Reveal() with a new token,
  // and a run whose token is cancelled stops at its next cell.
  void Awake() override {
    BaseRecycleAbleScrollView<Row, Info>::Awake();
    this->OnItemListReplace.Subscribe(this, [this](int) { this->Run(Reveal(reveal_.Renew())); });
  }
  // Every Row used with this list therefore needs an Init() that takes one Info.
  void SetItem(Row& row, int index) override { row.Init(this->itemDataList[std::size_t(index)]); }
  Task<> Reveal(CancelToken cancel) {
    // Taken into a local, since the loop below waits between cells and the list may change its own
    // meanwhile. For the same reason each cell is checked again before it is touched.
    auto cells = this->items;
    // All cells are hidden before the first wait, or the later ones would be seen at full strength
    // and then vanish.
    for (auto& cell : cells) SetOpacity(cell->node().template GetOrAdd<CanvasGroup>(), 0);
    for (auto& cell : cells) {
      if (cancel.Cancelled() || !cell) co_return;
      // The fade isn't awaited, so the cells overlap: each takes 0.3 seconds and the next starts
      // 0.02 seconds later. The eleventh begins after about 0.2 seconds, while the first is still
      // fading in.
      Tweens::Fade(cell->node().template GetOrAdd<CanvasGroup>(), 1, 0.3f);
      co_await Seconds(0.02);
    }
  }
  CancelSource reveal_;
};

// The battle log: each member with his first two fights at the guild's stage ------------------------

class GuildDungeonBattleLogItem final : public Component {
 public:
  Link<ZWTMPro> bossNameText{this, "bossNameText"}, playDateText{this, "playDateText"},
      playTimeText{this, "playTimeText"};
  Link<ZWTMPro> damageText{this, "damageText"}, battlePointText{this, "battlePointText"};
  Link<PartyUnitProfileUI> slot1{this, "slot1"}, slot2{this, "slot2"}, slot3{this, "slot3"},
      slot4{this, "slot4"}, slot5{this, "slot5"};

  // The boss is looked up with the level stored in the log, not with the guild's present stage. If
  // the boss or its unit isn't found, the name falls back to the same text that EmptyInfo() uses.
  void Init(const GuildDungeonPlayLog& log) {
    auto boss = DataManager::GetGuildDungeonBossInfo(Guild().GetGuildDungeonType(), log.bossType,
                                                     log.guildDungeonLevel);
    auto unit = boss ? DataManager::GetUnitInfo(boss->bossUnitID) : nullptr;
    bossNameText->SetStringID(unit ? unit->nameID : None);
    // Date and time come from one converted value, so they agree even when the local day differs
    // from the server's.
    auto here = Clock::Local(log.regTime);
    playDateText->SetText(here.Year(), here.Month(), here.Day());
    playTimeText->SetText(here.Hour(), here.Minute(), here.Second());
    damageText->SetPlain(Extension::ValueToString(log.dealPoint));
    battlePointText->SetPlain(Extension::ValueToString(log.partyPower));
    ShowParty({log.partyUnitID1, log.partyUnitID2, log.partyUnitID3, log.partyUnitID4, log.partyUnitID5});
  }
  // Cells are used again for other members, so an empty panel has to overwrite every text and
  // slot. The empty braces make five unit IDs of 0.
  void EmptyInfo() {
    for (auto* text : {&bossNameText, &playDateText, &playTimeText, &damageText, &battlePointText})
      (*text)->SetPlain(Managers::String().GetString(None));
    ShowParty({});
  }

 private:
  static constexpr int None = 33290;
  // IDs and slots are walked side by side, so the array must have as many entries as there are
  // slots in the list below; a sixth slot would read past its end.
  void ShowParty(std::array<int, 5> units) {
    auto unit = units.begin();
    for (auto* slot : {&slot1, &slot2, &slot3, &slot4, &slot5}) (*slot)->UpdateUI(*unit++, -1, 0, -1);
  }
};

// One row of the battle log. It holds all fights of the member at the guild's stage, though the
// row has panels for two.
struct MemberFights {
  Ref<GuildMemberAccountInfo> member;
  List<Ref<GuildDungeonPlayLog>> fights;
};
class GuildDungeonBattleLogScrollViewItem final : public Component {
 public:
  Link<Label> nickNameText{this, "nickNameText"};
  Link<ZWTMPro> remainJoinCount{this, "remainJoinCount"};
  Link<GuildDungeonBattleLogItem> party1{this, "party1"}, party2{this, "party2"};

  void Init(const MemberFights& row) {
    nickNameText->text = row.member->NickName.str();
    // Held at zero if more fights are counted than the rules allow: 4 counted of 3 shows 0 of 3.
    remainJoinCount->SetText(std::max(0, MostFights() - Guild().GetGuildDungeonMemeberPlayCount(row.member->AccountID)),
                             MostFights());
    // With one fight party1 shows it and party2 is emptied; from a third fight on there is no
    // panel left.
    std::size_t place = 0;
    for (auto* panel : {&party1, &party2}) {
      if (place < row.fights.size()) (*panel)->Init(*row.fights[place]);
      else (*panel)->EmptyInfo();
      ++place;
    }
  }
};
class GuildDungeonBattleLogScrollView final : public RevealedList<GuildDungeonBattleLogScrollViewItem, MemberFights> {};

class PopupGuildDungeonBattleLog final : public PopupBase {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<ZWTMPro> dungeonLevelText{this, "dungeonLevelText"}, seasonRemainText{this, "seasonRemainText"};
  Link<GuildDungeonBattleLogScrollView> scrollView{this, "scrollView"};

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { Close(); });
    dungeonLevelText->SetText(Stage());
    ShowTimeLeft(*seasonRemainText);
    std::vector<MemberFights> rows;
    // Each member gets a row, also one who hasn't fought, so that the remaining fights of
    // everybody can be seen.
    for (auto& member : Guild().guildMemberInfos)
      rows.push_back({member, FindAll(Guild().guildDungeonPlayLogs, &GuildDungeonPlayLog::accountID,
                                      member->AccountID, &GuildDungeonPlayLog::guildDungeonLevel, Stage())});
    // Most damage first. The sort is stable, so members with equal damage keep the order of the
    // guild's list: 500, 900, 500 becomes 900, then the two 500s as they stood.
    std::ranges::stable_sort(rows, std::greater(), [](auto& row) {
      return Guild().GetGuildBossCurrentLevelTotalUserDealData(row.member->AccountID);
    });
    scrollView->SetItemList(rows);
    scrollView->ReloadData();
  }
};

// Guilds by rank ------------------------------------------------------------------------------------

class GuildDungeonRankingScrollViewItem final : public Component {
 public:
  Link<RankBadge> rank{this, "rank"};
  Link<GuildSmallMarkUIVer2> guildMark{this, "guildMark"};
  Link<Label> nameText{this, "nameText"};
  Link<ZWTMPro> levelText{this, "levelText"}, clearStageText{this, "clearStageText"},
      totalDamageText{this, "totalDamageText"};

  // Serves the rows of the list and the player's own guild below it. guildInfo must be set, as it
  // is read without a check.
  void Init(const Ref<GuildDungeonRankData>& data) {
    auto& place = *data;
    constexpr int All = 34503, Reached = 935101;
    rank->SetRank(place.rank);
    auto& guild = *place.guildInfo;
    guildMark->SetInfo(guild.logo, guild.color);
    nameText->text = guild.guildName.str();
    // The ranking data carries experience, from which the level is looked up.
    levelText->SetText(DataManager::GetGuildLevelInfo(guild.guildExp)->guildLevel);
    // A level past the last stage means that all is cleared. With a last stage of 10, level 11
    // shows the text for all, while level 10 still shows the number 10.
    bool all = place.guildDungeonLevel > DataManager::GetGuildDungeonLastStage();
    clearStageText->SetStringID(all ? All : Reached);
    // The number belongs to the text chosen just above, so the order matters; the text for all
    // takes none. A negative level is shown as 0.
    if (!all) clearStageText->SetText(std::max(0, place.guildDungeonLevel));
    totalDamageText->SetPlain(Extension::ValueToString(place.totalDealData));
  }
};
class GuildDungeonRankingScrollView final
    : public RevealedList<GuildDungeonRankingScrollViewItem, Ref<GuildDungeonRankData>> {};

// Two of the three tabs share one list of guilds, which Show() fills anew at each change. The
// third swaps that part for the rewards, which depend on the table alone.
class PopupGuildDungeonRanking final : public PopupBase {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<Toggle> myServerToggle{this, "myServerToggle"}, totalServerToggle{this, "totalServerToggle"},
      rankingRewardToggle{this, "rankingRewardToggle"};
  Link<ZWTMPro> seasonRemainText{this, "seasonRemainText"};
  Link<Node> rankingObj{this, "rankingObj"}, rankingRewardObj{this, "rankingRewardObj"};
  Link<GuildDungeonRankingScrollView> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<GuildDungeonRankingScrollViewItem> myGuildRanking{this, "myGuildRanking"};
  Link<BossRewardList> rewardScrollView{this, "rewardScrollView"};

 private:
  using Ranks = List<Ref<GuildDungeonRankData>>;

  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { Close(); });
    ShowTimeLeft(*seasonRemainText);
    // Built once at the start, so the reward tab merely has to switch which of the two parts is
    // visible.
    std::vector<BossReward> rewards;
    for (auto& row : Tables().GuildDungeonRankingReward)
      rewards.push_back(RankReward(row->rankStart, row->rankEnd, RewardsOf(*row)));
    rewardScrollView->SetItemList(rewards);
    // The tab narrows the list to the account's channel group but passes the whole list along too,
    // because Show() looks for the player's own guild there.
    auto ofMyServer = [this] {
      auto group = ZKUserInfo::my.accountInfo->ChannelGroup;
      auto& all = Guild().guildDungeonRankList;
      Show(FindAll(all, [=](auto& place) { return place.guildInfo->ChannelGroup == group; }), all);
    };
    // This ranking is a list of its own, not the one above without its filter.
    auto ofAll = [this] { Show(Guild().guildDungeonTotalServerRankList, Guild().guildDungeonTotalServerRankList); };
    auto earned = [this] {
      rankingObj->SetActive(false);
      rankingRewardObj->SetActive(true);
    };
    FollowTabs(this, {{myServerToggle, ofMyServer}, {totalServerToggle, ofAll}, {rankingRewardToggle, earned}});
  }
  // Brings the guild part back in case the reward tab had hidden it, then fills it. The first list
  // is what is shown, the second where the own guild is sought.
  void Show(const Ranks& shown, const Ranks& all) {
    rankingObj->SetActive(true);
    rankingRewardObj->SetActive(false);
    // Sorted by the rank that came with the data, which the filter doesn't renumber: a guild with
    // rank 7 keeps the 7 even if it is the first one shown.
    scrollView->SetItemList(SortedByKey(shown, [](auto& place) { return place.rank; }));
    scrollView->ReloadData();
    emptyObj->SetActive(shown.empty());
    // Compared by guildUID. A guild that isn't ranked finds nothing, and its panel is hidden
    // instead of keeping old values.
    auto mine = Find(all, [](auto& place) { return place.guildInfo->guildUID == Guild().guildInfo->guildUID; });
    myGuildRanking->node().SetActive(bool(mine));
    if (mine) myGuildRanking->Init(mine);
  }
};

// Rewards by boss and stage -------------------------------------------------------------------------

class PopupGuildDungeonRewardInfo final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> currentText{this, "currentText"};
  Link<Toggle> mainBossToggle{this, "mainBossToggle"}, guardBoss1Toggle{this, "guardBoss1Toggle"},
      guardBoss2Toggle{this, "guardBoss2Toggle"}, guardBoss3Toggle{this, "guardBoss3Toggle"};
  Link<BossRewardList> scrollView{this, "scrollView"};

 private:
  void Start() override {
    constexpr int AllClear = 32415, Now = 935127;
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    currentText->SetStringID(Guild().IsAllClear() ? AllClear : Now);
    // Only the text for a running dungeon has a place for the stage.
    if (!Guild().IsAllClear()) currentText->SetText(Stage());
    Offer(mainBossToggle, GuildBoss::MainBoss);
    Offer(guardBoss1Toggle, GuildBoss::GuardBoss1);
    Offer(guardBoss2Toggle, GuildBoss::GuardBoss2);
    Offer(guardBoss3Toggle, GuildBoss::GuardBoss3);
    // Must follow the calls of Offer(): they subscribe to the change that is made here, and that
    // change fills the list for the first time.
    mainBossToggle->isOn.Set(true);
  }
  // Prepares one tab. Its name is that of the unit in the first stage found for this position;
  // without a stage or a unit the tab is hidden and nothing is subscribed.
  void Offer(Link<Toggle>& tab, GuildBoss position) {
    auto stages = DataManager::GetGuildDungeonBossInfo(position, Guild().GetGuildDungeonType());
    auto unit = stages.empty() ? nullptr : DataManager::GetUnitInfo(stages[0]->bossUnitID);
    tab->node().SetActive(bool(unit));
    if (!unit) return;
    // Looks among hidden children too, so the label is found even while it isn't active.
    tab->node().GetInChildren<Label>(Hidden::Include)->text = Managers::String().GetString(unit->nameID);
    // The handler keeps its own copy of the stages, as the local list is gone when a tab is
    // pressed. A tab that goes off is ignored; the one that goes on replaces the rows.
    tab->isOn.Changed().Subscribe(this, [=, this](bool on) {
      if (on) Show(stages);
    });
  }
  // One row for each stage of the chosen boss, with the stage as its title, its rewards and
  // whether it is done.
  void Show(const List<Ref<GuildDungeonBossInfoScript>>& stages) {
    std::vector<BossReward> rows;
    for (auto& boss : stages)
      rows.push_back({Format(Managers::String().GetString(StageNumber), boss->dungeonLevel),
                      GuildDungeon::RewardsOf(*boss), IsCleared(*boss)});
    scrollView->SetItemList(rows);
  }
  // Uses the guild's level as it is, not the capped Stage(). With a last stage of 10 and a level
  // of 11, the boss of stage 10 counts as cleared by the first comparison. At the guild's own
  // stage each boss has to be asked for, since some may be beaten and others not.
  static bool IsCleared(const GuildDungeonBossInfoScript& boss) {
    int now = Guild().guildDungeonData->guildDungeonLevel;
    return boss.dungeonLevel < now || (boss.dungeonLevel == now && DataManagerExtension::IsGuildBossDie(boss));
  }
};

}  // namespace
// The classes above can't be named from other sources, so these objects, built at program start,
// make them known by their strings.
static const Registered<GuildDungeonBattleLogItem> fight("GuildDungeonBattleLogItem");
static const Registered<GuildDungeonBattleLogScrollViewItem> fighter("GuildDungeonBattleLogScrollViewItem");
static const Registered<GuildDungeonBattleLogScrollView> fighters("GuildDungeonBattleLogScrollView");
static const RegisteredPopup<PopupGuildDungeonBattleLog> battleLog("PopupGuildDungeonBattleLog");
static const Registered<GuildDungeonRankingScrollViewItem> place("GuildDungeonRankingScrollViewItem");
static const Registered<GuildDungeonRankingScrollView> places("GuildDungeonRankingScrollView");
static const RegisteredPopup<PopupGuildDungeonRanking> ranking("PopupGuildDungeonRanking");
static const RegisteredPopup<PopupGuildDungeonRewardInfo> rewards("PopupGuildDungeonRewardInfo");
