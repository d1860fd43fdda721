// What a run through waves has brought: the count rises to the wave that was reached, past the record if it can, and new
// rewards of the day light up.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/common.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "screens/dungeons/wave_rewards.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/events/boosting.hpp"
#include "state/icons.hpp"
#include "state/local_temp_data.hpp"
#include "state/party/parties.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/score_animation.hpp"

using Define::EPOPUP_TYPE, Defines::PartyType;

namespace {

struct Outcome {
  PartyType party{};
  int reached = 0, today = 0, record = 0;                    // the last two before this run
  std::vector<BossRewardRoll::Goal> goals;
};
template <class Rows>
std::vector<BossRewardRoll::Goal> GoalsOf(const Rows& rows) {
  std::vector<BossRewardRoll::Goal> goals;
  for (auto& row : rows) goals.push_back({row->Wave, {std::to_string(row->Wave), RewardsOf(*row)}});
  return goals;
}

template <class Arg>
class WaveResult : public PopupOf<Arg> {
 public:
  Link<ResourceProfileUI> profileImage1{this, "profileImage1"}, profileImage2{this, "profileImage2"}, profileImage3{this, "profileImage3"},
      profileImage4{this, "profileImage4"}, profileImage5{this, "profileImage5", Optional}, profileImage6{this, "profileImage6", Optional};
  Link<ZWTMPro> titleText{this, "titleText"}, bestScore{this, "bestScore"};
  Link<UIOpenAni> bottumObj{this, "bottumObj"};
  Link<ScoreAnimationUI> curScore{this, "curScore"};
  Link<Node> newRecordObj{this, "newRecordObj"};
  Link<Node> dayRewardObj{this, "dayRewardObj"};
  Link<BossRewardRoll> dayRewards{this, "dayRewards"};
  Link<Button> dayRewardCloseBtn{this, "dayRewardCloseBtn"}, closeBtn{this, "closeBtn"};

  void PressBackButton() override {
    if (revealing_) return;
    if (dayRewardObj->ActiveSelf()) return dayRewardObj->SetActive(false);
    this->Close();
    Leave();
  }

 protected:
  virtual void Leave() = 0;
  virtual void Revealed() {}

  void Show(Outcome run) {
    closeBtn->clicked.SubscribeFirst(3, this, [this] { PressBackButton(); });
    dayRewardCloseBtn->clicked.Subscribe(this, [this] { dayRewardObj->SetActive(false); });
    dayRewardObj->SetActive(false);
    newRecordObj->SetActive(false);
    bestScore->SetText(Extension::ValueToString(run.record));
    curScore->stop = true;
    this->Run(Reveal(std::move(run)));
  }

 private:
  Task<> Reveal(Outcome run) {
    Link<ResourceProfileUI>* images[] = {&profileImage1, &profileImage2, &profileImage3, &profileImage4, &profileImage5, &profileImage6};
    for (auto& image : images) if (*image) (*image)->node().SetActive(false);
    if (auto party = ZKUserInfo::GetPartyInfo(run.party))
      for (auto [slot, unitID] : ExtendedHelper::GetPartyUnitList(*party))
        if (slot < std::ssize(images) && *images[slot]) (*images[slot])->node().SetActive(true), (*images[slot])->Init(unitID);
    co_await Seconds(1.3);
    bottumObj->StartPlay();
    if (run.today < run.reached) curScore->SetCurrentScore(run.today);
    curScore->SetTargetScore(run.reached);
    co_await Seconds(bottumObj->fadeDuration);
    curScore->stop = false;
    this->Run(WatchRecord(run.record, run.reached));
    co_await Seconds(0.7);
    revealing_ = false;
    Revealed();
    if (!std::ranges::any_of(run.goals, [&](auto& goal) { return goal.score > run.today && goal.score <= run.reached; })) co_return;
    dayRewardObj->SetActive(true);
    dayRewardCloseBtn->interactable = false;
    co_await dayRewards->Play(run.goals, run.today, run.reached);
    dayRewardCloseBtn->interactable = true;
  }
  Task<> WatchRecord(int record, int reached) {
    constexpr Color New{1, 0.93f, 0.65f, 1};
    if (reached <= record) co_return;
    while (curScore->CurrentScore() <= record) co_await NextFrame();
    curScore->node().template Get<Label>()->color = New;
    newRecordObj->SetActive(true);
  }
  bool revealing_ = true;
};

// Region floors ----------------------------------------------------------------------------------------

class PopupRegionDailyDungeonResult final : public WaveResult<PBRegionDailyDungeonResult> {
 public:
  Link<Image> regionBack{this, "regionBack"};
  Link<ScoreAnimationUI> nextSavePoint{this, "nextSavePoint"};
  Link<Button> retryBtn{this, "retryBtn"};

 private:
  void Start() override {
    contentsType = Defines::ContentsType::RegionFloor;
    floor_ = Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, arg->dungeonID);
    if (!floor_) return Leave();
    titleText->SetStringID(floor_->regionTitle);
    Run(Icons::Show(regionBack, Icons::Named("ui/scene/regiondungeon", "battle_groupbg_{}_3", int(floor_->region))));
    nextSavePoint->SetTargetScore(ZKUserInfo::WayThrough(*floor_).nextSavePoint);
    retryBtn->clicked.SubscribeFirst(3, this, [this] { Retry(); });
    auto boosted = ZKUserInfo::GetItemListWithBoostingBuff(ByWave(Tables().RegionFloorWaveReward, floor_->dungeonID), WaveRewardBoost);
    auto& temp = Managers::LocalTempData();
    Show({floor_->partyType, temp.lastestRegionDungeonWave, temp.dayPreBestRegionDungeonWave, temp.seasonBestRegionDungeonWave, GoalsOf(boosted)});
  }
  void Revealed() override {
    constexpr int ForTheFirstTime = 30651;
    if (arg->firstRewards.empty()) return;
    auto rewards = New<PBGetReward>();
    rewards->resourceItemDataList = arg->firstRewards;
    rewards->titleStringID = ForTheFirstTime;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, rewards);
  }
  void Leave() override {                  // back to the floor's entrance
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
    if (ZKUserInfo::IsDayOver()) return ShowPush(DayIsOver, PushState::DOWN);
    asked_.Send(StartRegionTypeDungeonReq(arg->dungeonID));
  }
  Ref<RegionFloorInfoScript> floor_;
  RequestGuard asked_{retryBtn, closeBtn};
};

// The season -------------------------------------------------------------------------------------------

class PopupWaveDungeonResult final : public WaveResult<PBWaveDungeonResult> {
  void Start() override {
    if (auto dungeon = Tables().WaveDungeonInfo.Find(&WaveDungeonInfoScript::dungeonID, int(arg->dungeonID))) titleText->SetStringID(dungeon->titleStr);
    auto& temp = Managers::LocalTempData();
    Show({PartyType::SeasonEventAFKTraning, temp.lastestWaveDungeonWave, temp.dayPreBestWaveDungeonWave, temp.seasonBestWaveDungeonWave,
          GoalsOf(ByWave(Tables().SeasonWaveReward, arg->dungeonID))});
  }
  void Leave() override {
    Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupTicketwar, New<PopupArg>(), true, true);
    Managers::Scene().ReturnAfkScene();
  }
};

}  // namespace
static const RegisteredPopup<PopupRegionDailyDungeonResult> region("PopupRegionDailyDungeonResult", {.example = Examples::Of<PBRegionDailyDungeonResult>([](auto& arg) {
  arg.dungeonID = 201;
  Managers::LocalTempData().lastestRegionDungeonWave = 7;
  Managers::LocalTempData().dayPreBestRegionDungeonWave = 3;
  Managers::LocalTempData().seasonBestRegionDungeonWave = 5;
})});
static const RegisteredPopup<PopupWaveDungeonResult> season("PopupWaveDungeonResult", {.example = Examples::Of<PBWaveDungeonResult>([](auto& arg) {
  arg.dungeonID = 1;
  Managers::LocalTempData().lastestWaveDungeonWave = 5;
  Managers::LocalTempData().dayPreBestWaveDungeonWave = 1;
})});
