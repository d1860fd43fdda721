/*
 * Lights a button's dot when a mission, a content or the caller's own check has something to
 * collect. Changes in the player's data, season data and reward answers redraw the dot directly.
 * Other answers make the client ask the server for rewards first, and the dot is redrawn when
 * OnCheckRewardAck fires.
 */
#include "ui/widgets/content_red_dot.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "state/content_open.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/red_dots.hpp"
#include "state/user_info.hpp"

using Defines::ContentsType, Defines::BossScoreDungeonType;

namespace {

// Some bosses come with the training floor.
bool CheckBossScoreDungeonOpen(ContentsType content) {
  static constexpr std::pair<ContentsType, int> bosses[] = {
      {ContentsType::BossScoreDungeon2, 2}, {ContentsType::BossScoreDungeon3, 3}, {ContentsType::BossScoreDungeon4, 4}};
  auto boss = std::ranges::find(bosses, content, [](auto& one) { return one.first; });
  // Contents not in the list have no floor to reach and pass. For a listed boss, a missing phase 0
  // row or missing training data counts as closed.
  if (boss == std::end(bosses)) return true;
  auto row = Tables().BossScorePhaseInfo.Find(
      [&](auto& row) { return row.bossType == BossScoreDungeonType(boss->second) && row.phase == 0; });
  auto& training = ZKUserInfo::my.traningData->data;
  return row && training && training->floor >= row->openFloor;
}

bool Collectable(int missionID) {
  auto row = DataManager::GetDailyMission(missionID);
  // A mission without a row never lights the dot.
  return row && Managers::Mission().IsCollectable(row->missionID);
}

// What the server has to give may have changed. However many dots there are, it is asked once.
void AskForRewards() {
  static std::int64_t asked = -1;
  // If ten dots hear one answer in the same frame, the first stores the frame and sends, and the
  // other nine find it stored. The -1 lets the first call through.
  if (std::exchange(asked, Clock::Frame()) != Clock::Frame()) Managers::Server().Send(CheckRewardReq());
}

}  // namespace

void ContentRedDot::Start() {
  auto& events = Managers::Server().Events();
  auto update = [this](auto&&...) { UpdateUI(); };
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, update);
  events.OnGetSeasonDataAck.Subscribe(this, update);
  events.OnCheckRewardAck.Subscribe(this, update);
  auto ask = [](auto&&...) { AskForRewards(); };
  events.OnCheckRankerWarPointDataAck.Subscribe(this, ask);
  events.OnCheckRankerWarPointDataAck_ChangeCurrentRank.Subscribe(this, ask);
  events.OnInstantCompletionBossScoreDungeonAck.Subscribe(this, ask);
  events.OnGetDataWorldRankRewardAck.Subscribe(this, ask);
  UpdateUI();
}

void ContentRedDot::SetContent(ContentsType content, Defines::ContentsOpenType open) {
  // Adds to the contents already listed, and doesn't replace them.
  contentList.value.push_back({content, open});
  UpdateUI();
}

bool ContentRedDot::CheckRedDot() const {
  // These light the dot whether or not the listed contents are open.
  if ((otherwise && otherwise()) || std::ranges::any_of(missionIDs.value, Collectable)) return true;
  std::vector<ContentsType> contents;
  for (auto& [content, open] : contentList.value)
    if (ZKUserInfo::CheckContentOpen(open) && CheckBossScoreDungeonOpen(content)) contents.push_back(content);
  // With no content open there is no dot, and ZKUserInfo isn't asked.
  return !contents.empty() && ZKUserInfo::CheckRedDot(contents);
}

static const Registered<ContentRedDot> registered("ContentRedDot");
