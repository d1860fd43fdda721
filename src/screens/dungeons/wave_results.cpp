// What a run through a region's floor or the seasonal training has brought.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/popups/common.hpp"
#include "model/popups/dungeons.hpp"
#include "screens/dungeons/wave_result.hpp"
#include "screens/dungeons/wave_rewards.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/events/boosting.hpp"
#include "state/icons.hpp"
#include "ui/popup/examples.hpp"

using Define::EPOPUP_TYPE, Defines::PartyType;

namespace {

// Region floors ----------------------------------------------------------------------------------------

class PopupRegionDailyDungeonResult final : public WaveResult<PBRegionDailyDungeonResult> {
 public:
  Link<Image> regionBack{this, "regionBack"};
  Link<Node> savePointObj{this, "savePointObj"};
  Link<ScoreAnimationUI> nextSavePoint{this, "nextSavePoint"};
  Link<Button> retryBtn{this, "retryBtn"};

 private:
  void Start() override {
    contentsType = Defines::ContentsType::RegionFloor;
    floor_ = Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, arg->dungeonID);
    // Without the floor's row there is nothing to show. Leave copes with a null floor_ and just
    // returns to the scene.
    if (!floor_) return Leave();
    titleText->SetStringID(floor_->regionTitle);
    Run(Icons::Show(regionBack, Icons::Named("ui/scene/regiondungeon", "battle_groupbg_{}_3", int(floor_->region))));
    auto way = ZKUserInfo::WayThrough(*floor_);
    // Hidden as long as no save point has been passed. The next one gets its number either way.
    savePointObj->SetActive(way.lastSavePoint > 0);
    nextSavePoint->SetTargetScore(way.nextSavePoint);
    retryBtn->interactable = false;          // until all is told
    retryBtn->clicked.SubscribeFirst(3, this, [this] { Retry(); });
    // The boost is applied to the rows before they become goals, so the rewards that light up
    // carry the raised amounts.
    auto boosted = ZKUserInfo::GetItemListWithBoostingBuff(
        ByWave(Tables().RegionFloorWaveReward, floor_->dungeonID), WaveRewardBoost);
    // Comes last because it starts the reveal: by now the title, the save point and the disabled
    // retry button are in place.
    Show({floor_->partyType, EnsureChosen<RegionWaves>(), GoalsOf(boosted)});
  }
  void Revealed() override {
    constexpr int ForTheFirstTime = 30651;
    // Enabled before the return below, as a run without first-time rewards must be repeatable too.
    retryBtn->interactable = true;
    if (arg->firstRewards.empty()) return;
    auto rewards = New<PBGetReward>();
    // These come from the popup's argument, unlike the day's rewards, which are worked out from
    // the table and the waves.
    rewards->resourceItemDataList = arg->firstRewards;
    rewards->titleStringID = ForTheFirstTime;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, rewards);
  }
  void Leave() override {                  // back to the floor's entrance
    // The entrance is reserved before the scene is changed, and it needs the party type and
    // dungeon of the floor. If Start found no floor, only the scene change remains.
    if (floor_) {
      auto entry = New<PBRegionFloorEntryUI>();
      entry->partyType = floor_->partyType;
      entry->dungeonID = floor_->dungeonID;
      Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupRegionFloorEntryUI, entry, true, true);
    }
    Managers::Scene().ReturnAfkScene();
  }
  void Retry() {
    constexpr int DayIsOver = 30559;
    // Checked on the client first, so that after the day has ended the player gets a message and
    // no request goes out.
    if (ZKUserInfo::IsDayOver()) return ShowPush(DayIsOver, PushState::DOWN);
    asked_.Send(StartRegionTypeDungeonReq(arg->dungeonID));
  }
  // Null until Start has found the row, and for good if there is none; Leave therefore tests it.
  Ref<RegionFloorInfoScript> floor_;
  // Built from the retry and the close button. Both links exist by then, since closeBtn belongs to
  // the base class and retryBtn is declared further up.
  RequestGuard asked_{retryBtn, closeBtn};
};

// The season -------------------------------------------------------------------------------------------

class PopupWaveDungeonResult final : public WaveResult<PBWaveDungeonResult> {
  void Start() override {
    // A missing row costs only the title here. The result is still shown, because the waves and
    // rewards do not depend on that row.
    if (auto dungeon = Tables().WaveDungeonInfo.Find(&WaveDungeonInfoScript::dungeonID, int(arg->dungeonID)))
      titleText->SetStringID(dungeon->titleStr);
    // The seasonal rewards go in as the table has them, sorted by wave and without the boost that
    // a region's floor gets.
    Show({PartyType::SeasonEventAFKTraning, EnsureChosen<SeasonWaves>(),
          GoalsOf(ByWave(Tables().SeasonWaveReward, arg->dungeonID))});
  }
  void Leave() override {
    // Reserved first and the scene changed after, in the same order as for a region's floor. The
    // argument is empty because this popup is given nothing about the run.
    Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupTicketwar, New<PopupArg>(), true, true);
    Managers::Scene().ReturnAfkScene();
  }
};

}  // namespace
static const RegisteredPopup<PopupRegionDailyDungeonResult> region(
    "PopupRegionDailyDungeonResult", {.example = Examples::Of<PBRegionDailyDungeonResult>([](auto& arg) {
                                        arg.dungeonID = 201;
                                        // The waves are not part of the popup's argument. Start
                                        // takes them through EnsureChosen, so the example has to
                                        // put them into Chosen.
                                        Chosen<RegionWaves> = {{7, 3, 5}};
                                      })});
static const RegisteredPopup<PopupWaveDungeonResult> season(
    "PopupWaveDungeonResult", {.example = Examples::Of<PBWaveDungeonResult>([](auto& arg) {
                                 arg.dungeonID = 1;
                                 Chosen<SeasonWaves> = {{5, 1}};
                               })});
