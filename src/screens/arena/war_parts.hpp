#pragma once
// What the screens of the arena and of both ranker wars are made of.
#include "core/game_server_events.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/guild_mark.hpp"

namespace Wars {

bool IsOver(DateTime end);                   // by the server's clock
void LookAt(Defines::UserDataType type, std::int64_t accountID, Defines::PartyType party);  // opens his profile
void ShowChannel(ZWTMPro& text, int channel);
int LevelOf(std::int64_t experience);        // of an account, as far as levels are shown
Ref<WorldrankarenaScript> WorldRankOf(int rank);  // what it earns in the world's war
Ref<SeasonData> WorldSeason();               // of that war,
Defines::WorldRankerArenaSeasonState WorldState();
bool IsWorldFought();                        // and whether duels are fought in it now
void ShowGuild(Label& text, std::int64_t guildUID, const std::string& name);  // hidden without one
BossRank RankOf(int rank, std::int64_t value, const AccountSimpleData& player, Defines::UserDataType type,
                Defines::PartyType party);
template <class List, class Records>
void ShowOr(Link<List>& list, Link<Node>& none, const Records& records) {  // what there is, or that there is nothing
  none->SetActive(records.empty());
  list->node().SetActive(!records.empty());
  list->SetItemList(records);
}

}  // namespace Wars

// What a band of ranks earns. The first places show their trophies.
struct RangeReward {
  int from = 0, to = 0;                      // below 1: all others,
  std::string toAll;                         // which may be told so
  List<Ref<ItemData>> items;
  int trophies = 3;                          // so many places have one,
  bool crowned = false;                      // of those who won a season
  std::int64_t points = 0;                   // earned instead of things
  enum State { Open, Ready, Received } state = Open;
  bool mine = false;                         // the player stands there
};
class RangeRewardRow final : public BaseScrollViewItem<RangeReward> {
 public:
  Link<RankBadge> highRankBack{this, "highRankBack"};         // the medal of the first places
  Link<ZWTMPro> rank{this, "rank"}, getPointNoticeText{this, "getPointNoticeText"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<Node> getReadyText{this, "getReadyText"}, getedText{this, "getedText"}, myRankObj{this, "myRankObj"};

  void Init(const RangeReward& reward, int) override;
};
class RangeRewardList final : public BaseScrollView<RangeRewardRow, RangeReward> {};

// The rows of a table by rank, with all that they give
std::vector<RangeReward> RangesOf(const auto& rows) {
  std::vector<RangeReward> ranges;
  for (auto& row : rows)
    ranges.push_back({.from = row->rankRangeStart, .to = row->rankRangeEnd, .items = RewardsOf(*row)});
  std::ranges::stable_sort(ranges, {}, &RangeReward::from);
  return ranges;
}

// How a duel's rules change both sides, for a band of ranks
class RankerwarSystemCurrentInfoUI final : public Component {
 public:
  Link<ZWTMPro> rankText{this, "rankText"};
  Link<ZWTMPro> systemBuffText1{this, "systemBuffText1"}, systemBuffText2{this, "systemBuffText2"},
      systemBuffText3{this, "systemBuffText3"}, systemBuffText4{this, "systemBuffText4"};
  Link<ZWTMPro> systemBuffVal1{this, "systemBuffVal1"}, systemBuffVal2{this, "systemBuffVal2"},
      systemBuffVal3{this, "systemBuffVal3"}, systemBuffVal4{this, "systemBuffVal4"};
  Link<Node> systemBuffObj1{this, "systemBuffObj1"}, systemBuffObj2{this, "systemBuffObj2"},
      systemBuffObj3{this, "systemBuffObj3"}, systemBuffObj4{this, "systemBuffObj4"};
  Link<Node> emptyObj{this, "emptyObj"};

  void Init(int rank, Defines::WorldRankArenaTier tier);
};
