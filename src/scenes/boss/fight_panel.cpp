// What stands over every fight against a boss: the score, the time that is left, the boss's shields, and as far as the
// mode has them its phase, the rate at which damage counts, and what is missing for the next phase. It tells what
// strengthens or weakens the boss, too.
#include "battle/hud/exit_button.hpp"
#include "battle/hud/timed_notices.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "state/icons.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/damage_table.hpp"
#include "ui/widgets/score_animation.hpp"

namespace {

// One shield bar with the boss's icon, fed with a share of the shield in each frame by the panel
// below.
class BossShield final : public Component {
 public:
  Link<Image> profileIcon{this, "profileIcon"}, shieldBar{this, "shieldBar"};

  void Show(const UnitLogic* boss, float share) {
    // When the share falls from 0.4 to 0, the bar was still filled, so it stays on for this call
    // with a fill of 0. The next call finds the fill at 0 and hides it.
    bool breaks = node().ActiveSelf() && shieldBar->fillAmount > 0;  // it is seen empty once
    node().SetActive(boss && (share > 0 || breaks));
    shieldBar->fillAmount = share;
    // The exchange stands last on purpose: a hidden bar doesn't note the boss as shown, so his
    // icon is still loaded once the bar appears. After that it is loaded again only for another
    // unit.
    if (!boss || !node().ActiveSelf() || std::exchange(shown_, boss->UnitID()) == boss->UnitID()) return;
    Run(Icons::LoadResourceIconAsync(
        profileIcon, ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, boss->UnitID()), Icons::Scale::Medium));
  }

 private:
  int shown_ = 0;
};

// Score, clock, phase and shields are read from the rules in every frame, while buffs and debuffs
// come in through events. Both begin only when the scene has finished loading.
class BossFightUI final : public Component {
 public:
  Link<ZWTMPro> phaseText{this, "phaseText"}, phasesText{this, "phasesText"}, waveText{this, "waveText"};
  Link<ZWTMPro> rateText{this, "rateText"};
  Link<ZWTMPro> timerText{this, "timerText"}, redTimerText{this, "redTimerText"};
  Link<ScoreAnimationUI> scoreText{this, "scoreText"};
  Link<ZWTMPro> nextPhaseScoreText{this, "nextPhaseScoreText"};
  Link<ZWTMPro> plusTimeText{this, "plusTimeText"}, phaseChangingText{this, "phaseChangingText"};
  Link<UIOpenAni> phaseUpObj{this, "phaseUpObj"};
  Link<ZWTMPro> phaseUpText{this, "phaseUpText"};
  Link<BossShield> hpShield{this, "hpShield"}, dotShield{this, "dotShield"};
  Link<Node> bossHpBar{this, "bossHpBar"};                   // of a boss who can be beaten
  Link<BuffNoticeUI> buffOrigin{this, "buffOrigin"};
  Link<DebuffNoticeUI> debuffOrigin{this, "debuffOrigin"};
  Link<IngameExitBtn> exitBtn{this, "exitBtn"};
  Link<Toggle> damageInfoBtn{this, "damageInfoBtn"};
  Link<DamageTable> damageInfoUI{this, "damageInfoUI"};      // of the player's party, while he wishes to see it

 private:
  void Start() override {
    damageInfoUI->node().SetActive(false);
    damageInfoBtn->isOn.Changed().Subscribe(this, [this](bool on) { damageInfoUI->node().SetActive(on); });
    buffOrigin->node().SetActive(false);
    debuffOrigin->node().SetActive(false);
    auto scene = CurrentScene<IGameData>();
    if (!scene) return;
    // The rules are looked up in here rather than at Start, so that the battle they belong to has
    // been built. Fights with other rules get no hit point bar, and Show leaves at once.
    scene->OnLoadingComplete.Subscribe(this, [this, scene](bool) {
      auto* rules = dynamic_cast<BossBattleInfo*>(scene->BattleInfo.get());
      bossHpBar->SetActive(rules && rules->endsWithBoss);
      EachFrame(this, [this] { Show(); });
      scene->BattleInfo->OnBuff.Subscribe(
          this, [this](UnitLogic& unit, const Ref<BuffInfo>& buff) { Notice(unit, *buffOrigin, *buff); });
      scene->BattleInfo->OnDeBuff.Subscribe(
          this, [this](UnitLogic& unit, const Ref<DeBuffInfo>& debuff) { Notice(unit, *debuffOrigin, *debuff); });
    });
  }
  template <class T>
  static void Notice(const UnitLogic& unit, T& original, const auto& effect) {
    constexpr int Boss = 4;
    // Effects on units of another grade, such as the player's party, are passed over.
    if (unit.MonsterGrade() != Boss) return;
    // The original stays hidden as a template. Its copy is filled first, moved before its siblings
    // and only then switched on.
    auto& notice = original.node().Copy(original.node().Parent());
    notice.template Get<T>()->Init(effect);
    notice.SetAsFirstSibling();
    notice.SetActive(true);
  }
  void Show() {
    auto scene = CurrentScene<IGameData>();
    auto* rules = scene ? dynamic_cast<BossBattleInfo*>(scene->BattleInfo.get()) : nullptr;
    if (!rules) return;
    auto& fight = rules->scoreDungeonData;
    // Has to come before the new target is set, or the rise could no longer be seen.
    if (scoreText->TargetScore() < fight.score) Pop();
    scoreText->SetTargetScore(fight.score);

    // The table is filled again at most once in 0.3 seconds of game time, not in each frame.
    if (damageInfoBtn->isOn && Clock::Game() >= damageTime_) {
      constexpr double Pause = 0.3;
      damageTime_ = Clock::Game() + Pause;
      if (auto* party = rules->GetLocalPlayer()) damageInfoUI->Show(party->autoData.damageLog);
    }

    auto* boss = rules->boss.get();
    // Without a boss the share is 0, and the bar hides itself.
    hpShield->Show(boss, boss ? boss->effects.GetHpShieldRatio() : 0);
    dotShield->Show(boss, boss ? boss->effects.GetDotShieldRatio() : 0);

    auto shown = rules->Show();
    scoreText->node().SetActive(shown.scored);
    // Modes without a number of phases skip the exchange and announce nothing. phase_ starts at 0
    // while such phases are shown from 1, so the first one is announced as well.
    if (shown.phases && std::exchange(phase_, shown.phase) != shown.phase) Announce(shown);
    phaseChangingText->node().SetActive(shown.changing);
    // A phase without a known total goes into phaseText; with a total it goes into phasesText as a
    // pair.
    Tell(phaseText, shown.phase && !shown.phases, shown.phase);
    Tell(phasesText, shown.phase && shown.phases, shown.phase, shown.phases);
    Tell(waveText, shown.wave > 0, shown.wave, shown.waves);
    Tell(rateText, shown.rate > 0, shown.rate);
    // The arguments are worked out even when the text is hidden, hence the 0 in place of a missing
    // value.
    Tell(nextPhaseScoreText, shown.toNextPhase.has_value(), Extension::ValueToString(shown.toNextPhase.value_or(0)));
    float left = fight.limitTime - fight.currentTime;
    // Exactly one of the two timers is seen: 75.4 seconds left give 1 and 15 in the plain one, 9.5
    // give 0 and 9 in the red one.
    bool hurry = left < 10;
    Tell(timerText, !hurry, int(left) / 60, int(left) % 60);
    Tell(redTimerText, hurry, int(left) / 60, int(left) % 60);
  }
  void Announce(const BossBattleInfo::Shown& now) {  // a phase has begun
    if (now.added > 0) {
      plusTimeText->SetText(now.added);
      plusTimeText->node().Get<UIOpenAni>()->ShowFor(3);
    }
    // The first phase may show its added seconds, but it isn't a rise from an earlier one.
    if (now.phase < 2) return;
    phaseUpText->SetText(now.phase - 1, now.phase, now.added);
    phaseUpObj->ShowFor(2);
  }
  static void Tell(Link<ZWTMPro>& text, bool shown, auto... values) {
    text->node().SetActive(shown);
    if (shown) text->SetText(values...);
  }
  void Pop() {
    auto& score = scoreText->node();
    // Hits can follow faster than the 0.2 seconds that a pop takes. Ending the old one and
    // restoring the size keeps the next from starting half grown.
    Tween::Kill(score);
    score.scale = {1, 1, 1};
    Sequence(score)
        .Append(Tween::Scale(score, {1.5f, 1.5f, 1.5f}, 0.05f).SetEase(Ease::OutQuint))
        .Interval(0.07f)
        .Append(Tween::Scale(score, {1, 1, 1}, 0.08f))
        .Play();
  }
  int phase_ = 0;
  double damageTime_ = 0;
};

}  // namespace
static const Registered<BossShield> shield("BossShield");
static const Registered<BossFightUI> registered("BossFightUI");
