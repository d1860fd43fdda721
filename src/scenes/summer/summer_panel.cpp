// What lies over the battle of the summer event: the time that is left, the wave, and the boxes.
#include "scenes/summer/summer_rules.hpp"
#include "scenes/waves/box_panels.hpp"
#include "ui/widgets/animations.hpp"

class IngameSummerEventUI final : public Component {
 public:
  Link<ZWTMPro> timerText{this, "timerText"}, currentFloorText{this, "currentFloorText"};
  Link<ZWTMPro> plusTimeText{this, "plusTimeText"};          // seconds that a box has brought
  Link<Button> buffListBtn{this, "buffListBtn"};
  Link<SummerEventBuffListUI> buffListUI{this, "buffListUI"};
  Link<SummerEventBuffEventUI> offer{this, "offer"};

 private:
  void Start() override {
    for (Node* later : {&buffListUI->node(), &offer->node(), &plusTimeText->node()}) later->SetActive(false);
    buffListBtn->clicked.SubscribeFirst(0.3, this, [this] { buffListUI->ShowBuffList(); });
    scene_ = CurrentScene<IGameData>();
    // The rules are looked up only when loading is complete, because the scene may not have made
    // its battle before then. If they belong to another kind of battle, the cast in Follow() gives
    // null and the panel shows no time and no wave.
    if (scene_) scene_->OnLoadingComplete.Subscribe(this, [this](bool) { Follow(); });
  }
  void Follow() {
    auto* rules = dynamic_cast<SummerEventBattleInfo*>(scene_->BattleInfo.get());
    if (!rules) return;
    offer->Follow(*rules);
    rules->OnAddTimer.Subscribe(this, [this](int seconds) { ShowBonus(seconds); });
    // The handle is tested in each frame, because the panel may outlive the rules.
    EachFrame(this, [this, rules = Handle(rules)] {
      if (!rules) return;
      int left = rules->GetRemainWaveTime();
      // Whole minutes and the seconds beyond them: 75 seconds left give 1 and 15.
      timerText->SetText(left / 60, left % 60);
      currentFloorText->SetText(rules->GetCurrentWave());
    });
  }
  // The text is set before its node is shown, so the number of an earlier box isn't seen again.
  void ShowBonus(int seconds) {
    plusTimeText->SetText(seconds);
    plusTimeText->node().Get<UIOpenAni>()->ShowFor(1);
  }
  Face<IGameData> scene_;
};

static const Registered<IngameSummerEventUI> panel("IngameSummerEventUI");
