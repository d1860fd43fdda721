// The best players and guilds, of the player's channel or of all, and what their places earn.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "model/rules/numbers.hpp"
#include "state/arena/rankings.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/icons.hpp"
#include "state/units/level_curves.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/ranks.hpp"
#include "ui/widgets/guild_mark.hpp"
#include "ui/widgets/rank_badge.hpp"
#include "ui/widgets/tab_choice.hpp"
#include "ui/widgets/unit_profile.hpp"

using namespace Defines;
using Channel = RankPageChannelType;

namespace {

// Shows ranking lists for players and guilds with the viewer's own place, and in a second popup
// the rewards by rank. PopupRanking keeps a channel and a type; changing either ends in Ask, and
// the server's answer leads to UpdateUI, which reads ZKUserInfo::my.rankingData and draws by the
// type chosen at that moment. The type travels from the popup to the list and on to each row, and
// has to arrive before a row is filled, because it decides which fields are read. The test here
// relies on the guild types following the player types in the enum. PopupRankingReward needs no
// request, as its rows come from the tables.
bool OfGuilds(RankPageType type) { return type >= RankPageType::GuildLevel; }

// How a place has changed since the last ranking
class RankChange final : public Component {
 public:
  Link<ZWTMPro> rankUpText{this, "rankUpText"}, rankDownText{this, "rankDownText"};
  Link<Node> noneObj{this, "noneObj"};

  // The sign of risen alone decides which of the three parts is visible, while both texts are
  // filled regardless. A player who dropped three places comes in as -3 and 3, so the falling text
  // gets 3 without a sign.
  void Show(int risen, int fallen) {
    rankUpText->node().SetActive(risen > 0);
    rankDownText->node().SetActive(risen < 0);
    noneObj->SetActive(risen == 0);
    rankUpText->SetText(risen);
    rankDownText->SetText(fallen);
  }
};

// Players -------------------------------------------------------------------------------------------

struct PlayerRanking {
  // Pointers to members, so one row class can read whichever ranking is asked for, and the popup
  // can sort by the very field that the row displays.
  std::int32_t AccountSimpleData::*place, AccountSimpleData::*risen;
  static const PlayerRanking& Of(RankPageType type) {
    using A = AccountSimpleData;
    static constexpr PlayerRanking all[] = {{&A::unitLevelExpRanking, &A::unitLevelExpRankingDiff},
                                            {&A::mainBattlePointRanking, &A::mainBattlePointRankingDiff},
                                            {&A::ricepotRanking, &A::ricepotRankingDiff}};
    // Types count from 1 and the table from 0, so type 2 reads the second entry. Clamping keeps
    // other values inside the table: 0 reads the first entry and 5 the third.
    return all[std::clamp(int(type), 1, 3) - 1];
  }
};

class RankingUserScrollViewItem final : public BaseScrollViewItem<Ref<AccountSimpleData>> {
 public:
  Link<RankBadge> rank{this, "rank"};
  Link<RankChange> change{this, "change"};
  Link<ResourceSmallProfileUI> profile{this, "profile"};
  Link<Label> nameText{this, "nameText"}, guildNameText{this, "guildNameText"};
  Link<Node> guildObj{this, "guildObj"};
  Link<GuildSmallMarkUIVer2> guildMark{this, "guildMark"};
  Link<ZWTMPro> guildLevelText{this, "guildLevelText"}, levelText{this, "levelText"}, expText{this, "expText"};
  Link<ZWTMPro> powerText{this, "powerText"}, ricepotFloorText{this, "ricepotFloorText"};
  Link<Node> levelobj{this, "levelobj"};
  // Must be set before Init, which picks the place, the change and the visible figure by it.
  RankPageType rankType = RankPageType::Level;

  void Init(const Ref<AccountSimpleData>& data, int) override {
    auto& ranking = PlayerRanking::Of(rankType);
    int risen = (*data).*ranking.risen;
    rank->SetRank((*data).*ranking.place);
    change->Show(risen, std::abs(risen));
    profile->Init(data->profileUnit, data->profileBorder);
    nameText->text = data->NickName.str();
    // An id of 0 means the player has no guild. The guild's widgets are then hidden and not
    // filled.
    guildObj->SetActive(data->guildUID > 0);
    if (data->guildUID > 0) {
      guildMark->SetInfo(data->logo, data->color);
      guildNameText->text = data->guildName.str();
      auto row = DataManager::GetGuildLevelInfo(data->guildExp);
      // Guild experience that matches no row of the level table is shown as level 1.
      guildLevelText->SetText(row ? row->guildLevel : 1);
    }
    // One of the three figures is visible, according to the ranking; the others are filled but
    // hidden, so a reused row needs no further care.
    levelobj->SetActive(rankType == RankPageType::Level);
    powerText->node().SetActive(rankType == RankPageType::PowerPoint);
    ricepotFloorText->node().SetActive(rankType == RankPageType::RicePot);
    powerText->SetText(Extension::ValueToString(data->mainBattlePoint));
    ricepotFloorText->SetText(data->completeRicePotFloorID);
    // The level worked out from experience is capped at the constant: with a cap of 100, a
    // computed 103 shows as 100. The type is named because both arguments of std::min must share
    // one.
    levelText->SetText(std::min<std::int64_t>(
        DataManager::GetConstValue(ConstDefType::UnitMaxLevel), DataManager::GetUserLevel(data->unitLevelExp)));
    // Two decimals, so 45.678 appears as 45.68.
    expText->SetText(Format("{0:N2}", DataManagerExtension::GetCurrentExpPer(data->unitLevelExp)));
  }
};

// Guilds --------------------------------------------------------------------------------------------

class RankingGuildScrollViewItem final : public BaseScrollViewItem<Ref<GuildSimpleData>> {
 public:
  Link<RankBadge> rank{this, "rank"};
  Link<RankChange> change{this, "change"};
  Link<GuildSmallMarkUIVer2> guildMark{this, "guildMark"};
  Link<Label> guildNameText{this, "guildNameText"}, masterNameText{this, "masterNameText"};
  Link<ZWTMPro> guildPlayerCount{this, "guildPlayerCount"}, guildLevelText{this, "guildLevelText"},
      guildExpText{this, "guildExpText"};
  Link<ZWTMPro> guildPowerText{this, "guildPowerText"};
  Link<Node> levelobj{this, "levelobj"};
  RankPageType rankType = RankPageType::GuildLevel;

  void Init(const Ref<GuildSimpleData>& data, int) override {
    // Guilds have two rankings, so one flag chooses the place, its change and the figure shown
    // beside them.
    bool byLevel = rankType == RankPageType::GuildLevel;
    int risen = byLevel ? data->guildExpRankingDiff : data->totalBattlePointRankingDiff;
    rank->SetRank(byLevel ? data->guildExpRanking : data->totalBattlePointRanking);
    change->Show(risen, risen);
    guildMark->SetInfo(data->logo, data->color);
    guildNameText->text = data->guildName.str();
    masterNameText->text = data->masterNickname.str();
    levelobj->SetActive(byLevel);
    guildPowerText->node().SetActive(!byLevel);
    guildPowerText->SetText(Extension::ValueToString(data->totalBattlePoint));
    // Member limit, level and progress all come from the level table's row, so without one there
    // is nothing to work them out from.
    if (auto row = DataManager::GetGuildLevelInfo(data->guildExp)) ShowLevel(*data, *row);
  }

 private:
  void ShowLevel(const GuildSimpleData& data, const GuildLevelInfoScript& row) {
    guildPlayerCount->SetText(data.memberCount, row.guildMemberMax);
    guildLevelText->SetText(row.guildLevel);
    // At the highest level there is no next row, and the progress text is hidden instead of
    // showing a share of nothing.
    auto next = DataManager::GetNextGuildLevelInfoScript(row);
    guildExpText->node().SetActive(bool(next));
    if (!next) return;
    auto whole = next->guildExp - row.guildExp;
    // Progress is measured within the current level. If this level starts at 1000 and the next at
    // 3000, a guild with 1500 has 500 of 2000, shown as 25.00. Two levels with the same threshold
    // give 100 and avoid a division by zero. The conversion to double keeps the fraction.
    guildExpText->SetText(Format("{0:N2}", whole ? double(data.guildExp - row.guildExp) * 100 / double(whole) : 100.0));
  }
};

template <class Row, class Entry>
class RankingList : public BaseRecycleAbleScrollView<Row, Ref<Entry>> {
 public:
  // A default for the moment before the popup has shown anything; PopupRanking::Show replaces it
  // ahead of each load.
  RankPageType rankType = RankPageType::Level;

 private:
  void SetItem(Row& row, int index) override {
    // Passed on at every fill and not once per row, since the same row object is used again for
    // other entries and after a change of ranking.
    row.rankType = rankType;
    // The base class depends on the template's parameters, so its member is found only through
    // this.
    row.Init(this->itemDataList[std::size_t(index)], index);
  }
};
// Both lists share their code in RankingList; they are classes of their own so that each can be
// registered and linked by name.
class RankingUserScrollView final : public RankingList<RankingUserScrollViewItem, AccountSimpleData> {};
class RankingGuildScrollView final : public RankingList<RankingGuildScrollViewItem, GuildSimpleData> {};

// The popup -----------------------------------------------------------------------------------------

class PopupRanking final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, rewardBtn{this, "rewardBtn"};
  Link<Toggle> toggleMyServer{this, "toggleMyServer"}, toggleAllServer{this, "toggleAllServer"};
  Links<Toggle> menu{this, "menu"};                      // as RankPageType has them
  Link<ZWTMPro> rankingTitle{this, "rankingTitle"};
  Link<RankingUserScrollView> userScrollView{this, "userScrollView"};
  Link<RankingGuildScrollView> guildScrollView{this, "guildScrollView"};
  // The same class as the list's rows, placed outside the list, so the player's own entry is drawn
  // by the same rules as the others.
  Link<RankingUserScrollViewItem> myRank{this, "myRank"};
  Link<RankingGuildScrollViewItem> myGuildRank{this, "myGuildRank"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    rewardBtn->clicked.Subscribe(this, [] { Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupRankingReward); });
    auto& events = Managers::Server().Events();
    // The answer's contents are ignored here. Either answer redraws from the stored ranking data,
    // using the type and channel that are current when it arrives.
    events.OnGetRangkingAccountAck.Subscribe(this, [this](auto&&...) { UpdateUI(); });
    events.OnGetRangkingGuildAck.Subscribe(this, [this](auto&&...) { UpdateUI(); });
    // Both toggles are set before anything listens to them, so they cause no request; the call at
    // the end of Start sends the first one.
    toggleMyServer->isOn.Set(true);
    menu[0]->isOn.Set(true);
    // A change of choice also reports the toggle that goes off, and acting on that as well would
    // select the channel being left.
    toggleMyServer->isOn.Changed().Subscribe(this, [this](bool on) { if (on) Select(Channel::MyChannel); });
    toggleAllServer->isOn.Changed().Subscribe(this, [this](bool on) { if (on) Select(Channel::All); });
    for (int tab = 0; tab < int(menu.size()); ++tab)
      menu[std::size_t(tab)]->isOn.Changed().Subscribe(this, [this, tab](bool on) {
        // The menu counts from 0 and the types from 1, so the first toggle stands for type 1.
        if (on) Select(RankPageType(tab + 1));
      });
    // Hidden until the first answer, when UpdateUI decides which list and which own row to show.
    guildScrollView->node().SetActive(false);
    myRank->node().SetActive(false);
    myGuildRank->node().SetActive(false);
    Select(Channel::MyChannel);
  }

  // There are no rankings of a single channel's guilds.
  void Select(Channel channel) {
    // Stored before the menu is touched, because switching the toggle below can send the request
    // at once, and that request must carry the new channel.
    channel_ = channel;
    bool all = channel == Channel::All;
    for (auto type : {RankPageType::GuildLevel, RankPageType::GuildPower})
      menu[std::size_t(type) - 1]->node().SetActive(all);
    // Leaving a guild ranking for the player's own channel turns on the first toggle, whose
    // listener selects type 1 and asks. Returning here avoids a second request for a type that is
    // no longer shown.
    if (!all && OfGuilds(type_)) return menu[0]->isOn.Set(true);  // which asks
    Ask();
  }
  void Select(RankPageType type) {
    // Choosing the type already shown asks nothing. The channel's Select has no such test, which
    // is why Start can use it to load the initial type.
    if (std::exchange(type_, type) != type) Ask();
  }
  // Reads both fields when called, so they have to be up to date first.
  void Ask() { SendUntilAnswered(GetRangkingReq(type_, channel_)); }

  void UpdateUI() {
    // Text ids in the order of the types, taken by type minus one just like the menu's toggles.
    static constexpr int titles[] = {1489, 1488, 25952, 25408, 25953};
    // There must be ranking data by now; this runs from the two answers and not from Start.
    auto& rankings = *ZKUserInfo::my.rankingData;
    bool guilds = OfGuilds(type_);
    // The rewards can be opened from the channel's rankings, not from those of all channels.
    rewardBtn->node().SetActive(channel_ == Channel::MyChannel);
    rankingTitle->SetStringID(titles[int(type_) - 1]);
    userScrollView->node().SetActive(!guilds);
    guildScrollView->node().SetActive(guilds);
    myRank->node().SetActive(!guilds && rankings.myRanker);
    // An entry for the guild may exist while its id is 0, which means there is no guild, so its
    // presence alone isn't enough to show the row.
    myGuildRank->node().SetActive(guilds && rankings.myGuildRanker && rankings.myGuildRanker->guildUID > 0);
    if (guilds) {
      auto place = type_ == RankPageType::GuildLevel ? &GuildSimpleData::guildExpRanking
                                                     : &GuildSimpleData::totalBattlePointRanking;
      // Sorted here by the chosen place, lowest number first, so the order in which the entries
      // were stored doesn't matter.
      Show(*guildScrollView, *myGuildRank, SortedByKey(rankings.guildRanker, [=](auto& one) { return one.*place; }),
           rankings.myGuildRanker);
    } else {
      // Taken from the same table the rows use, so the order of the list and the numbers in it
      // can't disagree.
      auto place = PlayerRanking::Of(type_).place;
      Show(*userScrollView, *myRank, SortedByKey(rankings.ranker, [=](auto& one) { return one.*place; }),
           rankings.myRanker);
    }
  }
  void Show(auto& list, auto& own, const auto& entries, const auto& mine) {
    // Comes before the list is loaded and the own row filled, since both read it while drawing.
    // Otherwise they would show the figures of the previous ranking.
    list.rankType = own.rankType = type_;
    list.SetItemList(entries);
    list.ReloadData();
    // Without an entry the row is left unfilled, and UpdateUI has already hidden it. The 1 fills
    // the index parameter, which neither row class uses.
    if (mine) own.Init(mine, 1);
  }

  Channel channel_ = Channel::MyChannel;
  // With the channel, this is the state the popup asks and draws by; the initial values match the
  // toggles set in Start.
  RankPageType type_ = RankPageType::Level;
};

// What the places earn ------------------------------------------------------------------------------

class RankingRewardScrollViewItem final : public BaseScrollViewItem<Ref<RankingRewardScript>> {
 public:
  Link<RankBadge> highRank{this, "highRank"};
  Link<ZWTMPro> rowrankText{this, "rowrankText"}, statText1{this, "statText1"}, statText2{this, "statText2"};
  Link<Image> rankRewardImg{this, "rankRewardImg"};
  Setting<Color> highColor{this, "highColor"}, rowColor{this, "rowColor"};

  void Init(const Ref<RankingRewardScript>& row, int) override {
    // Decided by where the band begins: one starting at rank 3 still gets the badge and picture,
    // one starting at 4 gets plain text.
    bool high = row->rankStart <= 3;
    highRank->node().SetActive(high);
    rankRewardImg->node().SetActive(high);
    rowrankText->node().SetActive(!high);
    if (high) highRank->SetRank(row->rankStart);
    if (high)
      Run(Icons::Show(rankRewardImg, Icons::Named("ui/scene/ranking", "ranking_icon_{}", int(row->rankingType))));
    // Filled for the high bands too, where the text is hidden.
    rowrankText->SetPlain(RankBand(row->rankStart, row->rankEnd));
    ShowStat(*statText1, row->statType1, row->statVal1, high);
    ShowStat(*statText2, row->statType2, row->statVal2, high);
  }

 private:
  void ShowStat(ZWTMPro& text, EStatType type, std::int64_t value, bool high) {
    // A reward may use fewer than two stats; a slot marked NONE is hidden.
    text.node().SetActive(type != EStatType::NONE);
    // Set for both cases, so a row that is used again doesn't keep the colour of its former band.
    text.SetColor(high ? highColor : rowColor);
    text.SetText(GameTexts::GetStatTypeString(type, 0, -2, 0), "+" + GameTexts::GetStatValueToString(type, value));
  }
};
class RankingRewardScrollView final : public BaseScrollView<RankingRewardScrollViewItem, Ref<RankingRewardScript>> {};

class PopupRankingReward final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Toggle> toggleLevel{this, "toggleLevel"}, togglePower{this, "togglePower"}, toggleRicepot{this, "toggleRicepot"};
  Link<RankingRewardScrollView> rewardScrollView{this, "rewardScrollView"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    using enum RankPageType;
    // Three toggles for the three player rankings. Each choice leads to Show, which replaces the
    // whole list.
    FollowChoice<RankPageType>(this, {{toggleLevel, Level}, {togglePower, PowerPoint}, {toggleRicepot, RicePot}}, Level,
                               [this](RankPageType type) { Show(type); });
  }
  void Show(RankPageType type) {
    auto rows = Tables().RankingReward.All(&RankingRewardScript::rankingType, type);
    // Ordered by the start of the band, so the best places come first whatever the order in the
    // table.
    rewardScrollView->SetItemList(SortedByKey(rows, [](auto& row) { return row.rankStart; }));
  }
};

// Constructed at program start like other namespace constants, which registers the classes under
// these names before a popup is opened.
const Registered<RankChange> change("RankChange");
const Registered<RankingUserScrollViewItem> player("RankingUserScrollViewItem");
const Registered<RankingUserScrollView> players("RankingUserScrollView");
const Registered<RankingGuildScrollViewItem> guild("RankingGuildScrollViewItem");
const Registered<RankingGuildScrollView> guilds("RankingGuildScrollView");
const Registered<RankingRewardScrollViewItem> reward("RankingRewardScrollViewItem");
const Registered<RankingRewardScrollView> rewards("RankingRewardScrollView");
const RegisteredPopup<PopupRanking> popup("PopupRanking");
const RegisteredPopup<PopupRankingReward> rewardPopup("PopupRankingReward");

}  // namespace
