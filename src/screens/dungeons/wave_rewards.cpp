/*
 * Lists what the waves of a region's floor bring, each row being open, received or closed. The
 * popup finds the floor by region and difficulty, reads the player's record for it and calls Fill
 * once for the daily rewards and once for the first-time ones. Fill works out the state of each
 * wave as a WaveReward, and WaveRewardRow turns that into colours, marks and locks. Both lists are
 * filled at the start, so the toggle only switches which one is visible.
 */
#include "screens/dungeons/wave_rewards.hpp"

#include "model/lists.hpp"
#include "model/popups/dungeons.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/dungeons/tower.hpp"
#include "state/events/boosting.hpp"
#include "ui/popup/examples.hpp"

void WaveRewardRow::Init(const WaveReward& reward, int) {
  constexpr Color Closed{0.8f, 0.28f, 0.28f, 1}, Received{1, 0.93f, 0.65f, 1}, Open{1, 1, 1, 1};
  bool closed = reward.closedUntil > 0;
  rank->SetText(reward.wave);
  // Closed outranks received: a row that is both gets the closed colour and the lock image, not
  // the received one. Its received text still appears, as that depends on received alone.
  rank->SetColor(closed ? Closed : reward.received ? Received : Open);
  lockText->node().SetActive(closed);
  lockText->SetText(reward.closedUntil);
  getedText->SetActive(reward.received);
  imageLock->SetActive(closed);
  imageGeted->SetActive(!closed && reward.received);
  rewardScrollView->weekBuffs = reward.weekBuffs;
  rewardScrollView->SetItemList(reward.items);
  // Each state is set one way or the other, here and in the next line, so a row that is filled
  // again does not keep the marks of its earlier reward.
  reward.received ? rewardScrollView->AllComplete() : rewardScrollView->AllDeComplete();
  closed ? rewardScrollView->AllLock() : rewardScrollView->AllOpen();
}

namespace {

// A region's floor has rewards for each day, and for who gets so far the first time.
class PopupRegionDungeonRewardInfo final : public PopupOf<PBRegionDungeonRewardInfo> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<Toggle> toggleDaily{this, "toggleDaily"}, toggleAchieve{this, "toggleAchieve"};
  Link<WaveRewardList> dailyScrollView{this, "dailyScrollView"}, achieveScrollView{this, "achieveScrollView"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    contentsType = Defines::ContentsType::RegionFloor;
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // The argument names only a region and a difficulty. The dungeon ID, by which the reward
    // tables are searched, comes from the row found here.
    floor_ = Find(Tables().RegionFloorInfo.Rows(), &RegionFloorInfoScript::region, arg->regionType,
                  &RegionFloorInfoScript::difficult, arg->difficult);
    if (!floor_) return Close();
    titleText->SetStringID(floor_->regionTitle);
    auto record = ZKUserInfo::RegionRecord(*floor_);
    auto daily = ZKUserInfo::GetItemListWithBoostingBuff(
        ByWave(Tables().RegionFloorWaveReward, floor_->dungeonID), WaveRewardBoost);
    // Daily rewards are measured against the wave reached today, with boosted amounts and week
    // buffs. The first-time ones below are measured against the best wave ever and get neither.
    Fill(*dailyScrollView, daily, record->dayRewardWave, WeekBuffs::Raise);
    Fill(*achieveScrollView, ByWave(Tables().RegionFloorWaveFirstReward, floor_->dungeonID), record->bestWave,
         WeekBuffs::LeaveAlone);
    toggleDaily->isOn = true;
    toggleDaily->isOn.Watch(this, [this](bool daily) {
      dailyScrollView->node().SetActive(daily);
      achieveScrollView->node().SetActive(!daily);
    });
  }
  template <class Rows>
  void Fill(WaveRewardList& list, const Rows& rows, int reached, WeekBuffs buffs) {
    auto* waves = DataManager::TryGetRegionFloorInfo(floor_->dungeonID);
    int won = ZKUserInfo::RicePotRecord()->completeFloorID;
    std::vector<WaveReward> rewards;
    for (auto& row : rows) {
      // A floor or wave that is not found has no condition, so its row counts as open.
      auto* groups = waves ? waves->Find(row->Wave) : nullptr;
      int opens = groups ? (*groups)[0]->openTowerCondition : 0;
      // A wave counts as received once it is reached: at 5, waves 1 to 5 are. If it needs tower
      // floor 30 and 25 is done, closedUntil is 30; once 30 is done it is 0.
      rewards.push_back({row->Wave, RewardsOf(*row), reached >= row->Wave, won < opens ? opens : 0, buffs});
    }
    list.SetItemList(rewards);
  }
  Ref<RegionFloorInfoScript> floor_;
};

}  // namespace
static const Registered<WaveRewardRow> row("WaveRewardRow");
static const Registered<WaveRewardList> list("WaveRewardList");
static const RegisteredPopup<PopupRegionDungeonRewardInfo> info(
    "PopupRegionDungeonRewardInfo", {.example = Examples::Of<PBRegionDungeonRewardInfo>([](auto& arg) {
                                       arg.regionType = Defines::UnitRegionType::Regular;
                                       arg.difficult = Defines::DUNGEON_DIFFICULT::HARD;
                                     })});
