// What lies over fights in waves: how far the run is, the time, and the boxes of region floors.
#include "scenes/waves/box_panels.hpp"
#include "state/icons.hpp"
#include "tables/constants.hpp"
#include "ui/widgets/animations.hpp"

namespace {

// One panel serves region floors and the seasonal training. What it shows of the run it reads anew
// each frame through IWaveDungeonInfo, while bonus seconds reach it as an event.
class SeasonAFKTrainingBattleUI final : public Component {
 public:
  Link<ZWTMPro> wavePerText{this, "wavePerText"}, monsterCount{this, "monsterCount"};
  Link<Image> stageProgress{this, "stageProgress"}, regionIcon{this, "regionIcon"};
  Link<Node> trainObj{this, "trainObj"};                     // the way through the seasonal training, as lamps
  Links<Image> trainUI{this, "trainUI"};
  Link<ZWTMPro> bossTimer{this, "bossTimer"}, redbossTimer{this, "redbossTimer"};
  Link<ZWTMPro> plusTimeText{this, "plusTimeText"};
  Link<ZWTMPro> hardModeTimer{this, "hardModeTimer"};        // until too many monsters end the run
  Link<Button> buffListBtn{this, "buffListBtn"};
  Link<RegionFloorBuffListUI> buffLIstUI{this, "buffLIstUI"};
  Link<RegionFloorBuffEventUI> offer{this, "offer"};

 private:
  // The parts hidden here are for region floors. Follow switches the icon and the list button on
  // again once it has found a floor.
  void Start() override {
    for (Node* later :
         {&offer->node(), &buffLIstUI->node(), &plusTimeText->node(), &buffListBtn->node(), &regionIcon->node()})
      later->SetActive(false);
    buffListBtn->clicked.SubscribeFirst(0.3, this, [this] { buffLIstUI->ShowBuffList(); });
    scene_ = CurrentScene<IGameData>();
    // Follow gives up when there are no wave rules yet, so it waits until loading is complete.
    if (scene_) scene_->OnLoadingComplete.Subscribe(this, [this](bool) { Follow(); });
  }
  // Null without a scene or when the fight has other rules than waves. It is looked up at each
  // use, so no pointer outlives a change of BattleInfo.
  IWaveDungeonInfo* Rules() const {
    return scene_ ? dynamic_cast<IWaveDungeonInfo*>(scene_->BattleInfo.get()) : nullptr;
  }

  void Follow() {
    constexpr int NextGroup = 938269;
    if (!Rules()) return;
    Rules()->OnAddWaveTimer.Subscribe(this, [this](int seconds) { ShowBonus(seconds); });
    EachFrame(this, [this] { if (auto* rules = Rules()) Show(*rules); });
    // The dungeon ID is searched among the floors only if the fight offers their boxes. Null
    // therefore means the look of the seasonal training, with its lamps.
    auto floor = BoxesOfFight<RegionFloorRandomBoxScript>()
                     ? Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, Rules()->GetDungeonID())
                     : nullptr;
    trainObj->SetActive(!floor);
    if (!floor) return;
    hard_ = floor->difficult == Defines::DUNGEON_DIFFICULT::HARD;
    buffListBtn->node().SetActive(true);
    regionIcon->node().SetActive(true);
    if (hard_) bossTimer->SetStringID(NextGroup);
    Run(Icons::LoadRegionTypeAsync(regionIcon, floor->region, "d"));
    offer->Follow(*scene_->BattleInfo);
  }
  void Show(const IWaveDungeonInfo& rules) {
    constexpr Color Lit{0.94f, 0.7f, 0.29f, 1}, Dark{0.17f, 0.23f, 0.3f, 1};
    // After the last wave is cleared the current wave is one past the maximum, so it is capped: 11
    // of 10 shows as 10.
    wavePerText->SetText(std::min(rules.GetCurrentWave(), rules.GetMaxWave()), rules.GetMaxWave());
    stageProgress->fillAmount = rules.GetWavePercent();
    // With five lamps in wave 2 of 5, lamps 0 and 1 (0 and 0.2) lie below 0.4 and are lit, and
    // lamp 2 is not.
    for (std::size_t lamp = 0; lamp < trainUI.size(); ++lamp)
      trainUI[lamp]->color = float(lamp) / float(trainUI.size()) < rules.GetWavePercent() ? Lit : Dark;
    auto monsters = rules.GetStageRemainMonsterCount();
    monsterCount->SetText(monsters.now, monsters.of);
    int left = rules.GetRemainWaveTime();
    // On hard floors this time only runs to the next group, so a small value is no reason for the
    // red timer.
    bool hurry = left < 10 && !hard_;
    bossTimer->node().SetActive(!hurry);
    redbossTimer->node().SetActive(hurry);
    (hurry ? redbossTimer : bossTimer)->SetText(left / 60, left % 60);
    // Hidden as long as the rules report the full constant, so it appears once that time has begun
    // to run down.
    int crowded = rules.GetTimerOverTime();
    hardModeTimer->node().SetActive(
        hard_ && crowded != DataManager::GetConstValue(Defines::ConstDefType::RegionFloorHardTimeOver));
    hardModeTimer->SetText(crowded);
  }
  void ShowBonus(int seconds) {
    plusTimeText->SetText(seconds);
    plusTimeText->node().Get<UIOpenAni>()->ShowFor(1);
  }
  Face<IGameData> scene_;
  bool hard_ = false;
};

}  // namespace
static const Registered<SeasonAFKTrainingBattleUI> panel("SeasonAFKTrainingBattleUI");
