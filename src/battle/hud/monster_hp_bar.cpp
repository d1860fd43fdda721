/*
 * Draws the bar of one strong enemy and, in ordinary fights, chooses whose it is.
 * IngameMonsterHpBar searches for a unit while it has no living one, shows the bar that suits its
 * grade and passes it hit points and shield each frame. The bar itself knows no unit, only the
 * numbers it is given. Its front fill jumps to the new value, and a second fill follows later to
 * show the loss.
 */
#include "battle/hud/monster_hp_bar.hpp"

#include "battle/hud/sides.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/icons.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"

void MonsterHpBarUI::Init(int unitID, float hpRate) {
  Run(Icons::LoadResourceIconAsync(profile, ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unitID),
                                   Icons::Scale::Medium));
  // Both fills start equal, so no loss is seen at first.
  for (auto* bar : {&hpbar, &preHpBar}) (*bar)->fillAmount = hpRate;
  auto unit = DataManager::GetUnitInfo(unitID);
  if (!unit) return;
  ColourByRegion(shildCache, shildBack, DataManagerExtension::GetUnitRegion(*unit));
  if (setName) SetName(unit->nameID);
}

void MonsterHpBarUI::UpdateUI(float hpRate) {
  if (hpbar->fillAmount == hpRate) return;
  hpbar->fillAmount = hpRate;
  // One follower at a time: further hits during its wait are gathered into the same fall.
  if (!std::exchange(follows_, true)) RunWhileActive(FollowLoss());
}
Task<> MonsterHpBarUI::FollowLoss() {
  constexpr float After = 0.2f, Falls = 0.2f;
  co_await Seconds(After);
  // Cleared before the fall, so that a hit from now on starts a new wait. The target is read after
  // the wait: hits from 1 to 0.8 and 0.6 within 0.2 seconds make a single fall to 0.6.
  follows_ = false;
  Tweens::Fill(*preHpBar, hpbar->fillAmount, Falls);
}

void MonsterHpBarUI::UpdateShield(std::int64_t current, std::int64_t max) {
  constexpr std::int64_t MostSegments = 30;
  if (shieldObj) shieldObj->SetActive(max >= 1);
  if (max < 1) return;
  if (shildCountText) shildCountText->SetText(current);
  // Counts what is left, not the maximum, so the remaining segments widen as the shield shrinks.
  // By default 10 left are (342 - 9) / 10 = 33.3 wide; the lower bound of 1 avoids a division by
  // zero.
  auto room = float(std::clamp<std::int64_t>(current, 1, MostSegments));
  for (std::int64_t i = 0; auto& segment : shildCache) {
    segment->node().SetActive(i < max);
    segment->node().scale.x = i < current ? 1.f : 0.f;
    segment->rect().SetWidth((maxSize - (room - 1)) / room);
    ++i;
  }
}

// In ordinary fights: the first boss or elite monster that there is.
class IngameMonsterHpBar final : public Component {
 public:
  Link<MonsterHpBarUI> eliteMonster{this, "eliteMonster"}, bossMonster{this, "bossMonster"};

 private:
  void Start() override {
    Show(nullptr, nullptr);
    auto scene = CurrentScene<IGameData>();
    if (scene) scene->OnLoadingComplete.Subscribe(this, [=, this](bool) {
      // A living target is kept, even if a stronger enemy appears meanwhile.
      Every(0.1, this, [=, this] { if (!target_ || target_->IsDie()) Search(*scene); }, FirstTick::AtOnce);
    });
  }
  void Search(const IGameData& scene) {
    constexpr int Elite = 2, Boss = 3, RaidBoss = 4;
    for (auto& side : scene.BattleInfo->listPlayer) {
      if (!side || !side->IsMonster) continue;
      for (auto& unit : side->listUnit) {
        // Empty places and the dead count as grade 0, which matches neither bar.
        int grade = unit && !unit->IsDie() ? unit->MonsterGrade() : 0;
        if (grade == Elite) return Show(unit.get(), &eliteMonster);
        if (grade == Boss || grade == RaidBoss) {
          Show(unit.get(), &bossMonster);
          // Has to follow Show, whose Init may write the unit's ordinary name; the rules of the
          // fight then replace it.
          if (auto* fight = dynamic_cast<const INamesBoss*>(scene.BattleInfo.get())) fight->NameBoss(*bossMonster);
          return;
        }
      }
    }
    Show(nullptr, nullptr);
  }
  void Show(UnitLogic* unit, Link<MonsterHpBarUI>* bar) {
    target_ = unit;
    // The links are compared by address, so a null bar hides both.
    for (auto* one : {&eliteMonster, &bossMonster}) (*one)->node().SetActive(one == bar);
    bar_ = bar ? bar->get() : nullptr;
    if (!unit) return;
    unit->looks.InvisibleHpBar();  // this one takes its place
    bar_->Init(unit->UnitID(), unit->GetHpRatio());
  }
  void Update() override {
    if (!target_ || !bar_) return;
    bar_->UpdateUI(target_->GetHpRatio());
    auto& shield = target_->effects.elementalShield;
    // A missing shield is passed as 0 and 0, which hides the segments.
    bar_->UpdateShield(shield ? shield->currentShield : 0, shield ? shield->shield : 0);
  }
  UnitRef target_;
  Handle<MonsterHpBarUI> bar_;
};

static const Registered<MonsterHpBarUI> bar("MonsterHpBarUI");
static const Registered<IngameMonsterHpBar> driver("IngameMonsterHpBar");
