/*
 * Decides whether a red dot shows for a group of contents. CheckRedDot goes through them in the
 * order given, and that order matters: some cases return at once, even with a no, while others
 * write a running answer that a later one can overwrite. After each case that doesn't return,
 * my.redDotContentsList can still settle it with a yes.
 */
#include "state/red_dots.hpp"

#include "state/arena/ranker_war.hpp"
#include "state/bosses/data_world.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using ZKUserInfo::my;

static bool RankerWarWaits() {
  return UserRankerWar::FreeTickets() > 0 || my.rankWarData->HasDailyReward() || UserRankerWar::HasBestRankReward();
}
static bool DataWorldWaits() {
  auto& world = *my.dataWorldInfo;
  bool conquered = !world.myGuildDataWorldSuccessRankInfo.empty() || !world.myDataWorldSuccessRankInfo.empty();
  // The key ends in the account's id, so accounts on one device don't share the remembered day.
  auto rewarded =
      Prefs::GetInt(ZKUserInfo::DATAWORLD_SEASON_COUNT_KEY + ("_" + std::to_string(ZKUserInfo::GetAccountID())));
  // A conquest reward waits while the remembered day differs from the present one: 41 against 42
  // shows the dot, 42 against 42 doesn't.
  return (conquered && rewarded != ZKUserInfo::SeasonCount(SeasonType::Day)) ||
         (world.GetTicketCount() >= 1 && world.GetTryablePartyCount() > 0);
}

// Some contents decide alone; others only count as long as a later one doesn't take it back.
bool ZKUserInfo::CheckRedDot(const std::vector<ContentsType>& contents) {
  auto locked = [](ServerEventType lock) { return !ZKUserInfo::GetClientLockEvent(lock).empty(); };
  bool waits = false;
  for (auto content : contents) {
    switch (content) {
      case ContentsType::RankerWar:
        if (RankerWarWaits()) return true;
        break;
      case ContentsType::RegionFloor: return ZKUserInfo::CheckRegionTypeDungeonRedDot();
      case ContentsType::TowerOfChallenge: return ZKUserInfo::GetRicepotHardFreeTicket() > 0;
      case ContentsType::OtherWorldBoss:
        waits = !locked(ServerEventType::OtherBoss) && !my.otherBossInfo->GetMyDungeonDataList().empty();
        break;
      case ContentsType::OtherBossScore:
        waits = !locked(ServerEventType::OtherBossScoreLock) && my.otherBossScoreInfo->GetRemainTicketCount() > 0;
        break;
      case ContentsType::DataWorld:
        // While results are on view this clears even an earlier yes; otherwise an earlier yes is
        // kept.
        waits = ZKUserInfo::SeasonState(SeasonType::DataWorld) != int(Defines::DataWorldSeasonState::ViewResult) &&
                (waits || DataWorldWaits());
        break;
      default: break;
    }
    // The region floors and the tower have returned by now, so this list has no say over them.
    if (std::ranges::find(my.redDotContentsList, content) != my.redDotContentsList.end()) return true;
  }
  return waits;
}
