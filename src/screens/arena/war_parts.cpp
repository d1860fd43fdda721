/*
 * Gathers what several arena screens share: questions about the world war's season, small text
 * helpers, a row showing what a band of ranks earns, and a panel with a duel's buffs. The season
 * helpers read the current state at each call and keep nothing, so a screen has to ask again after
 * new data arrives. The row draws only from the reward handed to it, while the panel looks up its
 * own table rows by tier and rank.
 */
#include "screens/arena/war_parts.hpp"

#include "core/game_connection.hpp"
#include "core/service_info.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/one_of.hpp"
#include "state/arena/rankings.hpp"
#include "state/clock.hpp"
#include "state/seasons.hpp"
#include "state/units/level_curves.hpp"
#include "tables/constants.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/ranks.hpp"

using namespace Defines;

namespace Wars {

// The end itself already counts as over: at 12:00:00, an end of 12:00:00 gives true.
bool IsOver(DateTime end) { return end <= ZKUserInfo::GetTime(Define::TimeType::ServerUTC); }
void LookAt(UserDataType type, std::int64_t accountID, PartyType party) {
  if (type == UserDataType::AI) Managers::Server().Send(GetAIUserPlayDataReq(accountID, party));
  else Managers::Server().Send(GetUserPlayDataReq(accountID, party));
}
void ShowChannel(ZWTMPro& text, int number) {
  constexpr int Named = 1, Unknown = 22;
  auto channel = Managers::ServiceInfo().GetServiceChannelInfo(number);
  text.SetStringID(channel ? Named : Unknown);
  if (channel) text.SetText(channel->channelName);
}
int LevelOf(std::int64_t experience) {
  // Both values are compared as 64-bit numbers and only the smaller is narrowed to int, so a level
  // above UnitMaxLevel shows as that maximum.
  return int(std::min<std::int64_t>(DataManager::GetConstValue(ConstDefType::UnitMaxLevel),
                                    DataManager::GetUserLevel(experience)));
}
Ref<SeasonData> WorldSeason() { return ZKUserInfo::GetSeasonData(SeasonType::WorldRankerArena); }
WorldRankerArenaSeasonState WorldState() {
  return WorldRankerArenaSeasonState(ZKUserInfo::SeasonState(SeasonType::WorldRankerArena));
}
bool IsWorldFought() {
  return IsOneOf(WorldState(), WorldRankerArenaSeasonState::PlayAndLike, WorldRankerArenaSeasonState::Play);
}
void ShowGuild(Label& text, std::int64_t guildUID, const std::string& name) {
  text.node().SetActive(guildUID != 0);
  text.text = name;
}
BossRank RankOf(int rank, std::int64_t value, const AccountSimpleData& player, UserDataType type, PartyType party) {
  auto place = BossRank::Of(rank, value, player);
  place.party = party;
  place.artificial = type == UserDataType::AI;
  return place;
}

}  // namespace Wars

// Rewards -------------------------------------------------------------------------------------------

void RangeRewardRow::Init(const RangeReward& reward, int) {
  // With the default of 3 trophies, a band from rank 3 gets the medal and one from rank 4 doesn't.
  bool high = reward.from <= reward.trophies;
  highRankBack->node().SetActive(high);
  if (high) highRankBack->SetRank(reward.from, reward.crowned);
  rank->SetPlain(RankBand(reward.from, reward.to, reward.toAll));
  rewards->SetItemList(reward.items);
  // The slots belong to the items just set, so this has to follow SetItemList. Both marks are set
  // either way, which leaves nothing of an earlier reward if Init runs again.
  for (auto& slot : rewards->GetItem()) {
    reward.state == RangeReward::Received ? slot->Get() : slot->NotGet();
    reward.state == RangeReward::Ready ? slot->Complete() : slot->DeComplete();
  }
  getPointNoticeText->node().SetActive(reward.points > 0);
  getPointNoticeText->SetText(reward.points);
  getReadyText->SetActive(reward.state == RangeReward::Ready);
  getedText->SetActive(reward.state == RangeReward::Received);
  myRankObj->SetActive(reward.mine);
}

Ref<WorldrankarenaScript> Wars::WorldRankOf(int rank) {
  return Tables().Worldrankarena.Find([=](auto& row) {
    // An end of -1 leaves the band open: a row from 101 to -1 matches rank 5000.
    return row.rankRangeStart <= rank && (rank <= row.rankRangeEnd || row.rankRangeEnd == -1);
  });
}

// The rules of a duel -------------------------------------------------------------------------------

void RankerwarSystemCurrentInfoUI::Init(int rank, WorldRankArenaTier tier) {
  constexpr auto types = Numbered{&ArenaInfoScript::buffType, &ArenaInfoScript::buffType2, &ArenaInfoScript::buffType3,
                                  &ArenaInfoScript::buffType4};
  constexpr auto values = Numbered{&ArenaInfoScript::buffVal, &ArenaInfoScript::buffVal2, &ArenaInfoScript::buffVal3,
                                   &ArenaInfoScript::buffVal4};
  // The table's order isn't relied on: after sorting, phases[0] is the earliest phase, which gives
  // the band of ranks, the buff types and the starting values.
  auto phases = SortedByKey(DataManager::GetArenaInfoScriptListByRank(tier, rank), [](auto& row) { return row.phase; });
  if (phases.empty()) return;
  auto& first = *phases[0];
  rankText->SetPlain(RankBand(first.startRank, first.endRank));

  struct { Node* holder; ZWTMPro *name, *value;
  } shown[] = {{systemBuffObj1.get(), systemBuffText1.get(), systemBuffVal1.get()},
               {systemBuffObj2.get(), systemBuffText2.get(), systemBuffVal2.get()},
               {systemBuffObj3.get(), systemBuffText3.get(), systemBuffVal3.get()},
               {systemBuffObj4.get(), systemBuffText4.get(), systemBuffVal4.get()}};
  bool changes = false;
  for (int number = 1; auto& buff : shown) {
    int type = types.Get(first, number), last = 100;
    // Values are percentages on top of 100, and only phases with a playing time add up. With 20
    // and 30 in timed phases and 50 in one whose playTime is 0, the text gets 120 as the start and
    // 150 as the end.
    for (auto& phase : phases) if (phase->playTime > 0) last += values.Get(*phase, number);
    buff.holder->SetActive(type > 0);
    buff.name->SetStringID(GameTexts::GetSystemBuffString(Define::EBUFF_TYPE(type)));
    buff.value->SetText(values.Get(first, number) + 100, last);
    // One buff in use is enough to hide emptyObj. The number must advance with every entry of
    // shown, because it picks the matching table columns, counted from 1.
    changes |= type > 0;
    ++number;
  }
  emptyObj->SetActive(!changes);
}

static const Registered<RangeRewardRow> rangeRewardRow("RangeRewardRow");
static const Registered<RangeRewardList> rangeRewardList("RangeRewardList");
static const Registered<RankerwarSystemCurrentInfoUI> systemInfo("RankerwarSystemCurrentInfoUI");
