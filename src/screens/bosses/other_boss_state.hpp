#pragma once
// How a boss stands that players open for each other, as its card and its entrance show it.
#include "state/bosses/other_boss.hpp"
#include "state/clock.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

struct OtherBossView {
  using State = Defines::OtherBossUI_BossState;
  Ref<OtherBossDungeonInfo> info;            // as the server has told it last; none: it has left the list
  Ref<OtherDungeonBossInfoScript> row;

  OtherBossView() = default;
  explicit OtherBossView(Ref<OtherBossDungeonInfo> boss)
      : info(std::move(boss)),
        row(info ? DataManager::GetOtherBossInfo(info->otherBoss, info->dungeonLevel) : nullptr) {}

  static OtherBossInfo& Bosses() { return *ZKUserInfo::my.otherBossInfo; }
  static std::int64_t Tickets();             // that open one
  bool IsMine() const { return info->openAccountID == ZKUserInfo::GetAccountID(); }
  std::int64_t Left() const;                 // hit points
  DateTime End() const { return info->openTime + TimeSpan::Minutes(row->endTime); }
  DateTime NextFight() const {               // of the one who opened it
    return info->playTime +
           TimeSpan::Minutes(double(DataManager::GetConstValue(Defines::ConstDefType::OtherWorldBossRemainTime)));
  }
  State Now() const;
  Defines::PartyType Party() const { return OtherBossInfo::GetOtherBossPartyType(info->otherBoss); }
};
