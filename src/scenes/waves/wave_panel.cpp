// What lies over fights in waves: how far the run is, the time, and the boxes of region floors.
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "core/notices.hpp"
#include "core/zelv_setting.hpp"
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"
#include "tables/constants.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"

using Box = Ref<RegionFloorRandomBoxScript>;

namespace {

Face<IRegionFloorBuffSystem> Boxes() {
  auto scene = CurrentScene<IGameData>();
  return scene ? Face<IRegionFloorBuffSystem>(scene->BattleInfo.get()) : Face<IRegionFloorBuffSystem>();
}

class RegionFloorBuffDescUI final : public BaseScrollViewItem<Box> {
 public:
  Link<Button> button{this, "button"};
  Link<Image> icon{this, "icon"};
  Link<ZWTMPro> title{this, "title"}, desc{this, "desc"};

  void Init(const Box& box, int) override {
    title->SetStringID(box->Title);
    desc->SetStringID(box->Desc);
    if (box->IconGrade >= 1 && box->IconGrade <= 3) title->SetColor(ZelvSetting::Instance().GetEquipItemRarityColor(box->IconGrade + 1));
    Run(Icons::Show(icon, Icons::Named("ui/scene/regiondungeon", "regiondungeon_stats_icon_{}", box->Icon)));
  }
};
class RegionDungeonBuffScrollView final : public BaseScrollView<RegionFloorBuffDescUI, Box> {
  void InitFirstItem(RegionFloorBuffDescUI& item) override { item.button->clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); }); }
};

// The choice between boxes, for which the fight stands still
class RegionFloorBuffEventUI final : public Component {
 public:
  Link<ZWTMPro> timerUI{this, "timerUI"}, buffCount{this, "buffCount"};
  Link<RegionDungeonBuffScrollView> boxes{this, "boxes"};
  Link<Button> autoBtn{this, "autoBtn"};                     // for those that a save point owes

  void Show() {
    auto rules = Boxes();
    node().SetActive(true);
    boxes->SetItemList(rules->GetRandomBox());
    bool owed = rules->CheckSavePointStart();
    for (Node* part : {&autoBtn->node(), &buffCount->node()}) part->SetActive(owed);
    buffCount->SetText(std::int64_t(rules->GetRandomBoxHistory().size()), rules->GetStartApplyBuffCount());
  }

 private:
  void Start() override {
    boxes->OnItemClick.Subscribe(this, [this](RegionFloorBuffDescUI* box) {
      auto& items = boxes->GetItem();
      Boxes()->SelectBuff(int(std::ranges::find(items, Handle(box)) - items.begin()));
    });
    autoBtn->clicked.Subscribe(this, [this] { Run(TakeAll()); });
    EachActiveFrame(this, [this] {
      auto rules = Boxes();
      if (!rules) return;
      timerUI->SetText(int(std::ceil(rules->RemainBuffTimer())));
      if (rules->GetSelectAutoBuff()) rules->SelectBuff(0);
    });
  }
  Task<> TakeAll() {
    if (co_await Ask(41630) == Answer::Yes && Boxes()) Boxes()->SetSelectAutoBuff(true);
  }
};

class SeasonAFKTrainingBattleUI final : public Component {
 public:
  Link<ZWTMPro> wavePerText{this, "wavePerText"}, monsterCount{this, "monsterCount"};
  Link<Image> stageProgress{this, "stageProgress"}, regionIcon{this, "regionIcon"};
  Link<ZWTMPro> bossTimer{this, "bossTimer"}, redbossTimer{this, "redbossTimer"};
  Link<ZWTMPro> plusTimeText{this, "plusTimeText"};
  Link<ZWTMPro> hardModeTimer{this, "hardModeTimer"};        // until too many monsters end the run
  Link<Button> buffListBtn{this, "buffListBtn"};
  Link<Node> buffLIstUI{this, "buffLIstUI"};
  Link<RegionDungeonBuffScrollView> taken{this, "taken"};
  Link<RegionFloorBuffEventUI> offer{this, "offer"};

 private:
  void Start() override {
    for (Node* later : {&offer->node(), buffLIstUI.get(), &plusTimeText->node(), &buffListBtn->node(), &regionIcon->node()}) later->SetActive(false);
    buffListBtn->clicked.SubscribeFirst(0.3, this, [this] {
      buffLIstUI->SetActive(!buffLIstUI->ActiveSelf());
      if (auto boxes = Boxes()) taken->SetItemList(boxes->GetRandomBoxHistory());
    });
    scene_ = CurrentScene<IGameData>();
    if (scene_) scene_->OnLoadingComplete.Subscribe(this, [this](bool) { Follow(); });
  }
  IWaveDungeonInfo* Rules() const { return scene_ ? dynamic_cast<IWaveDungeonInfo*>(scene_->BattleInfo.get()) : nullptr; }

  void Follow() {
    if (!Rules()) return;
    Rules()->OnAddWaveTimer.Subscribe(this, [this](int seconds) { Run(ShowBonus(seconds)); });
    EachFrame(this, [this] { if (auto* rules = Rules()) Show(*rules); });
    auto floor = Boxes() ? Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, Rules()->GetDungeonID()) : nullptr;
    if (!floor) return;
    hard_ = floor->difficult == Defines::DUNGEON_DIFFICULT::HARD;
    buffListBtn->node().SetActive(true);
    regionIcon->node().SetActive(true);
    Run(Icons::LoadRegionTypeAsync(regionIcon, floor->region, "d"));
    scene_->BattleInfo->battleStat.Watch(this, [this](EBATTLE_STATE state) {
      if (state == EBATTLE_STATE::STOP) offer->Show();
      else offer->node().SetActive(false);
    });
  }
  void Show(const IWaveDungeonInfo& rules) {
    wavePerText->SetText(std::min(rules.GetCurrentWave(), rules.GetMaxWave()), rules.GetMaxWave());
    stageProgress->fillAmount = rules.GetWavePercent();
    auto monsters = rules.GetStageRemainMonsterCount();
    monsterCount->SetText(monsters.now, monsters.of);
    int left = rules.GetRemainWaveTime();
    bool hurry = left < 10 && !hard_;
    bossTimer->node().SetActive(!hurry);
    redbossTimer->node().SetActive(hurry);
    (hurry ? redbossTimer : bossTimer)->SetText(left / 60, left % 60);
    int crowded = rules.GetTimerOverTime();
    hardModeTimer->node().SetActive(hard_ && crowded != DataManager::GetConstValue(Defines::ConstDefType::RegionFloorHardTimeOver));
    hardModeTimer->SetText(crowded);
  }
  Task<> ShowBonus(int seconds) {
    plusTimeText->node().SetActive(true);
    plusTimeText->SetText(seconds);
    co_await Seconds(1);
    plusTimeText->node().SetActive(false);
  }
  Face<IGameData> scene_;
  bool hard_ = false;
};

}  // namespace
static const Registered<RegionFloorBuffDescUI> box("RegionFloorBuffDescUI");
static const Registered<RegionDungeonBuffScrollView> boxes("RegionDungeonBuffScrollView");
static const Registered<RegionFloorBuffEventUI> offer("RegionFloorBuffEventUI");
static const Registered<SeasonAFKTrainingBattleUI> panel("SeasonAFKTrainingBattleUI");
