// What stands over the fight against the world boss: its phase, the score, and the time that is left.
#include "scenes/boss/boss_rules.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/score_animation.hpp"

class WorldBossDungeonIngameUI final : public Component {
 public:
  Link<ZWTMPro> phaseText{this, "phaseText"};
  Link<ZWTMPro> timerText{this, "timerText"}, redTimerText{this, "redTimerText"};
  Link<ScoreAnimationUI> scoreText{this, "scoreText"};

 private:
  void Start() override {
    // Drawing starts only when the scene has finished loading. In a scene without game data the
    // panel stays as it is.
    if (auto scene = CurrentScene<IGameData>())
      scene->OnLoadingComplete.Subscribe(this, [this](bool) { EachFrame(this, [this] { Show(); }); });
  }
  void Show() {
    auto scene = CurrentScene<IGameData>();
    // Gives null for rules of another kind, and then nothing is drawn.
    auto* rules = scene ? dynamic_cast<BossBattleInfo*>(scene->BattleInfo.get()) : nullptr;
    if (!rules) return;
    auto& fight = rules->scoreDungeonData;
    phaseText->SetText(fight.phase);
    // Compared before the new target is set; afterwards the two would be equal and nothing would
    // pop.
    if (scoreText->TargetScore() < fight.score) Pop();
    scoreText->SetTargetScore(fight.score);

    // Split into minutes and seconds below: 75.8 seconds left show as 1 and 15. Under 10 seconds
    // the red text takes over.
    float left = fight.limitTime - fight.currentTime;
    bool hurry = left < 10;
    timerText->node().SetActive(!hurry);
    redTimerText->node().SetActive(hurry);
    (hurry ? redTimerText : timerText)->SetText(int(left) / 60, int(left) % 60);
  }
  void Pop() {
    auto& score = scoreText->node();
    // Quick hits can come before the last pop is over; stopping it and going back to full size
    // keeps them from adding up.
    Tween::Kill(score);
    score.scale = {1, 1, 1};
    Sequence(score).Append(Tween::Scale(score, {1.5f, 1.5f, 1.5f}, 0.05f).SetEase(Ease::OutQuint)).Interval(0.07f).Append(Tween::Scale(score, {1, 1, 1}, 0.08f)).Play();
  }
};

static const Registered<WorldBossDungeonIngameUI> registered("WorldBossDungeonIngameUI");
