// What lies over a fight in the hard tower: the time, the waves, and the runs that are still to come.
#include "scenes/tower/decomposition_choice.hpp"
#include "scenes/tower/hard_tower_rules.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "ui/text/zw_tmpro.hpp"

using Define::EPOPUP_TYPE;
using namespace LocalData::KeyType;

namespace {

class RicePotHardUI final : public Component {
 public:
  Link<ZWTMPro> timerText{this, "timerText"}, remainMonster{this, "remainMonster"};
  Link<Node> repeatObj{this, "repeatObj"};
  Link<ZWTMPro> repeatProgressCountText{this, "repeatProgressCountText"};
  Link<Toggle> repeatToggle{this, "repeatToggle"};           // on: this run is the last one
  Link<Button> rewardBtn{this, "rewardBtn"};

 private:
  void Start() override {
    // Cleared before Bind() reads it, so the toggle starts switched off in each fight and a stop
    // asked for in an earlier one doesn't end this chain. The rules read the same key in
    // IsRepeat() before another run begins.
    LocalData::Set(RicePotHardRepeat, false);
    Bind(this, *repeatToggle, RicePotHardRepeat);
    rewardBtn->clicked.SubscribeFirst(0.5, this,
                                      [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicePotHardRewardUI); });
    auto scene = CurrentScene<IGameData>();
    if (!scene) return;
    scene->OnLoadingComplete.Subscribe(this, [this, scene](bool) {
      EachFrame(this, [this, scene] {
        // The rules are looked up anew in every frame, so the panel keeps no pointer that could go
        // stale, and it shows nothing new when there are none or they are of another kind.
        if (auto* rules = scene ? dynamic_cast<RicePotHardBattleInfo*>(scene->BattleInfo.get()) : nullptr) Show(*rules);
      });
    });
  }
  void Show(const RicePotHardBattleInfo& rules) {
    int left = rules.GetRemainWaveTime();
    // 125 seconds left give 2 minutes and 5 seconds.
    timerText->SetText(left / 60, left % 60);
    remainMonster->SetText(rules.GetCurrentWave(), rules.GetMaxWave());
    auto& run = EnsureChosen<HardTowerRun>();
    // A target of 0 means that no repeats were asked for, so the counter is hidden and its text
    // left alone.
    repeatObj->SetActive(run.repeatDungeonTargetCount > 0);
    if (run.repeatDungeonTargetCount > 0)
      repeatProgressCountText->SetText(run.repeatDungeonCurrentCount, run.repeatDungeonTargetCount);
  }
};

}  // namespace
static const Registered<RicePotHardUI> registered("RicePotHardUI");
