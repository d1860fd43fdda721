// How long the raid lasts, and how near its boss is to his great blow. Seen as soon as he is there.
#include "battle/scene.hpp"
#include "battle/unit/boss.hpp"
#include "engine/ui/canvas.hpp"
#include "scenes/raid/raid_rules.hpp"
#include "ui/text/zw_tmpro.hpp"

// Hides its canvas at the start and, once loading is complete, looks at the scene anew on each
// frame. The canvas is on while the dungeon is in BATTLE and the first unit of the enemy side is a
// boss, and goes off when either no longer holds. The gauges are read from the boss, the clock
// from the rules of the raid.
class BossRaidUI final : public Component {
 public:
  Link<Image> bossHPImage{this, "bossHPImage", Optional};    // where his bar isn't seen with the fight's
  Link<Image> weakGageImage{this, "weakGageImage"};
  Link<ZWTMPro> timerText{this, "timerText"}, weakGageText{this, "weakGageText"};

 private:
  void Start() override {
    Show(nullptr);
    auto scene = CurrentScene<IGameData>();
    if (scene)
      scene->OnLoadingComplete.Subscribe(this, [=, this](bool) {
        EachFrame(this, [=, this] {
          if (scene) Show(Fights(*scene) ? BossOf(*scene->BattleInfo) : nullptr);
        });
      });
  }
  static bool Fights(IGameData& scene) { return scene.DungeonState().GetDungeonState() == EDUNGEON_STATE::BATTLE; }
  static BossUnitLogic* BossOf(const DungeonBattleInfo& rules) {
    constexpr int Enemies = 1;
    auto* side = rules.GetPlayer(Enemies);
    // An ordinary monster in front gives null from the cast, which hides the panel just as an
    // empty side does.
    return side && !side->listUnit.empty() ? dynamic_cast<BossUnitLogic*>(side->listUnit[0].get()) : nullptr;
  }
  void Show(const BossUnitLogic* boss) {
    node().Get<Canvas>()->SetEnabled(boss);
    if (!boss) return;
    if (bossHPImage) bossHPImage->fillAmount = boss->GetHpRatio();
    weakGageImage->fillAmount = boss->SpecialAttackCastingRatio();
    weakGageText->SetText(int(boss->SpecialAttackCastingRatio() * 100));
    auto scene = CurrentScene<IGameData>();
    auto* rules = scene ? dynamic_cast<TutorialBossRaidRuleInfo*>(scene->BattleInfo.get()) : nullptr;
    // Cut to whole seconds, so 39.9 left is shown as 0 and 39. Under other rules it stays 0.
    int left = rules ? int(rules->RemainTime()) : 0;
    timerText->SetText(left / 60, left % 60);
  }
};

static const Registered<BossRaidUI> registered("BossRaidUI");
