#pragma once
// What the waves of a dungeon bring, wave by wave.
#include "screens/bosses/boss_parts.hpp"

struct WaveReward {
  int wave = 0;
  List<Ref<ItemData>> items;
  bool received = false;
  int closedUntil = 0;                     // this floor of the tower was won; 0: it is open
  WeekBuffs weekBuffs = WeekBuffs::Raise;
};

class WaveRewardRow final : public BaseScrollViewItem<WaveReward> {
 public:
  Link<ZWTMPro> rank{this, "rank"}, lockText{this, "lockText"};
  Link<ResourceRewardScrollView> rewardScrollView{this, "rewardScrollView"};
  Link<Node> getedText{this, "getedText"};
  Link<Node> imageLock{this, "imageLock"}, imageGeted{this, "imageGeted"};  // behind a row that is closed or received

  void Init(const WaveReward& reward, int) override;
};
class WaveRewardList final : public BaseScrollView<WaveRewardRow, WaveReward> {};

// The rows of one dungeon, from the first wave on
template <class Row>
List<Ref<Row>> ByWave(const Table<Row>& table, std::int64_t dungeonID) {
  auto rows = table.All(&Row::DungoenID, int(dungeonID));
  std::ranges::stable_sort(rows, {}, [](auto& row) { return row->Wave; });
  return rows;
}

// The factor of a new channel's first days
inline constexpr auto WaveRewardBoost = [](RegionFloorWaveRewardScript& row, int factor) {
  for (auto* count : {&row.rewardValue, &row.reward2Value, &row.reward3Value, &row.reward4Value}) *count *= factor;
};
