/*
 * Fills short notices about effects and kills and lets them drift away. The Init methods set
 * pictures and words, while Leave waits, fades the notice out and destroys it. For kills, a hidden
 * original on each side serves as the pattern from which a notice is copied for each death.
 */
#include "battle/hud/timed_notices.hpp"

#include "battle/hud/effect_texts.hpp"
#include "battle/hud/sides.hpp"
#include "battle/rules.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/icons.hpp"

Task<> TimedNotice::Leave() {
  co_await Seconds(timer);
  auto& rect = *node().rect();
  // The offset counts from where the notice stands: from 100, an offset of 50 leads to 150. The
  // move isn't awaited, so it runs beside the fade of equal length, whose end allows the
  // destruction.
  Tweens::AnchoredX(rect, rect.AnchoredPosition().x + float(offset), moveDuration).SetEase(ease_);
  co_await Tweens::Fade(node().GetOrAdd<CanvasGroup>(), 0, moveDuration).Ended();
  node().Destroy();
}

void BuffNoticeUI::Init(const BuffInfo& buff) {
  Run(Icons::GetBuffIcon(backImage, buff.buffType));
  auto info = EffectTexts::InfoOf(buff);
  // An effect without a description keeps its icon but gets no words.
  if (!info) return;
  auto name = Managers::String().GetString(info->nameStr);
  // This effect is named without a value; the others pass theirs along with the name.
  if (buff.buffType == EBUFF_TYPE::IGNORE_SELECTED_DEBUFF) desc->SetText(name);
  else desc->SetText(name, EffectTexts::ValueOf(buff));
}
void DebuffNoticeUI::Init(const DeBuffInfo& debuff) {
  Run(Icons::GetDeBuffIcon(backImage, debuff.debuffType));
  if (auto info = EffectTexts::InfoOf(debuff))
    desc->SetText(Managers::String().GetString(info->nameStr), EffectTexts::ValueOf(debuff));
}

void KillDeathInfoUI::Init(int skillUnitID, int deathUnitID) {
  for (auto& [image, unit] : {std::pair{&skillUnitImage, skillUnitID}, {&deathUnitImage, deathUnitID}})
    Run(Icons::LoadResourceIconAsync(*image, ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unit),
                                     Icons::Scale::Medium));
}

// A notice for each kill of a battle, on the side of who struck.
class IngameKillDeathUI final : public Component {
 public:
  Link<KillDeathInfoUI> myOrigin{this, "myOrigin"}, enemyOrigin{this, "enemyOrigin"};

 private:
  void Start() override {
    for (auto* original : {&myOrigin, &enemyOrigin}) (*original)->node().SetActive(false);
    auto scene = CurrentScene<IGameData>();
    if (!scene) return;
    // The battle is reached only once loading is complete, as its event is used here without a
    // check.
    scene->OnLoadingComplete.Subscribe(this, [this, scene](bool) {
      scene->BattleInfo->dieEvent.Subscribe(this, [this, scene](int team, int unit, int, int victim) {
        auto* side = SideOf(*scene, team);
        // A team for which no side is found counts as the enemy.
        Show(side && IsFriendly(*side) ? myOrigin : enemyOrigin, unit, victim);
      });
    });
  }
  static void Show(Link<KillDeathInfoUI>& like, int unit, int victim) {
    auto& original = like->node();
    auto& notice = original.Copy(original.Parent());
    notice.Get<KillDeathInfoUI>()->Init(unit, victim);
    // Shown only after Init has given it its units; the original itself stays hidden for the next
    // kill.
    notice.SetActive(true);
  }
};

static const Registered<BuffNoticeUI> buffNotice("BuffNoticeUI");
static const Registered<DebuffNoticeUI> debuffNotice("DebuffNoticeUI");
static const Registered<KillDeathInfoUI> killNotice("KillDeathInfoUI");
static const Registered<IngameKillDeathUI> kills("IngameKillDeathUI");
