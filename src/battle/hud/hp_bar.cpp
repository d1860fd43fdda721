// The bar that floats over a unit: hit points, shields, level and rank.
#include "battle/hud.hpp"
#include "battle/hud/sides.hpp"
#include "battle/mode_faces.hpp"
#include "battle/side.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/graphic.hpp"
#include "engine/ui/label.hpp"
#include "state/icons.hpp"
#include "state/units/regions.hpp"

// Init ties the bar to a unit and sets the marks for its rank and side; Update then reads the unit
// each frame. Level and elemental shield are compared with the values shown last, so their texts
// and segments are rebuilt only after a change.
class IngameHpbarUI final : public IIngameHpbarUI {
 public:
  Setting<Color> myTeamColor{this, "myTeamColor"}, enemyColor{this, "enemyColor"};
  Link<Node> hpBarObj{this, "hpBarObj"}, hpIgnoreHealShieldObj{this, "hpIgnoreHealShieldObj"};
  Link<Node> bossObj{this, "bossObj"}, eliteObj{this, "eliteObj"}, shieldObj{this, "shieldObj"}, crown{this, "crown"};
  Link<Image> hpBarColor{this, "hpBarColor"}, hpShield{this, "hpShield"}, elementTypeImg{this, "elementTypeImg"};
  Link<Label> shildCountText{this, "shildCountText"}, levelText{this, "levelText"};
  Links<Image> shildCache{this, "shildCache"};         // the segments of the elemental shield
  Link<Image> shildBack{this, "shildBack"};            // behind them
  Setting<float> maxSize{this, "maxSize", 80};         // of all of them

  void Init(UnitLogic& unit, int monsterGrade) override;
  void OffHpBar() override;

 private:
  void Start() override;
  void Update() override;
  void ShowRegion();
  void ShowShield();
  UnitRef target;
  int prevLevel = -1;
  std::pair<std::int64_t, std::int64_t> prevShield;    // of the elemental shield: what it is, and what is left
};

namespace {
constexpr int MostSegments = 30;             // that have room side by side
// A layout may leave a part out; its empty link is passed over.
template <class T>
void Show(const Link<T>& part, bool shown) { if (part) part->SetActive(shown); }
}  // namespace

void IngameHpbarUI::Init(UnitLogic& unit, int monsterGrade) {
  target = &unit;
  node().SetActive(true);                    // another bar may have taken its place in the unit's last fight
  Show(hpBarObj, true);
  // Grade 2 gets the elite mark, 3 and above the boss mark, and lower grades neither.
  Show(eliteObj, monsterGrade == 2);
  Show(bossObj, monsterGrade > 2);
  if (hpBarColor) hpBarColor->color = TeamColour(*unit.owner, myTeamColor, enemyColor);
  Show(crown, WearsCrown(unit));
  // Makes the next Update write the level, even if the new unit has the same one as the last.
  prevLevel = -1;
  ShowRegion();
}
void IngameHpbarUI::OffHpBar() { Show(hpBarObj, false); }

void IngameHpbarUI::Start() {                // the player may choose another region during the fight
  if (!Managers::Has<GameConnection>()) return;
  Managers::Server().Events().OnSelectUnitRegionTypeAck.Subscribe(this, [this](int unitID) {
    // The message names only a unit ID, which an enemy may share, so the side is checked as well.
    if (!target || target->IsDie() || target->UnitID() != unitID || !IsFriendly(*target->owner)) return;
    // The unit's battle data must have the new region before ShowRegion asks the unit for it.
    target->unitBaseData.regionType = DataManagerExtension::GetUnitRegion(*target->unitInfoScript);
    ShowRegion();
  });
}
void IngameHpbarUI::ShowRegion() {
  ColourByRegion(shildCache, shildBack, target->GetUnitRegion());
  if (elementTypeImg) Run(Icons::LoadRegionTypeAsync(elementTypeImg, target->GetUnitRegion(), "e"));
}

void IngameHpbarUI::Update() {
  bool lives = target && !target->IsDie();
  // Only the canvas is switched, while the node stays active.
  if (auto* canvas = node().Get<Canvas>()) canvas->SetEnabled(lives);  // it may rise again
  if (!lives) return;
  if (hpBarColor) hpBarColor->fillAmount = target->GetHpRatio();
  // The exchange stores the new level and returns the old one, so prevLevel already holds the new
  // level when the text is written.
  if (levelText && std::exchange(prevLevel, target->GetLevel()) != target->GetLevel())
    levelText->text = std::to_string(prevLevel);
  ShowShield();
  if (hpShield) {
    float share = target->effects.GetHpShieldRatio();
    hpShield->node().SetActive(share > 0);
    hpShield->fillAmount = share;
  }
  Show(hpIgnoreHealShieldObj, target->numbers.GetDamageIgnoreAndHeal() > 0);
  Show(crown, WearsCrown(*target));
}

void IngameHpbarUI::ShowShield() {
  // The shield may be missing altogether, so its presence is tested before its ratio, and both
  // before it is dereferenced below.
  bool shown = target->effects.elementalShield && target->effects.GetElementalShieldRatio() > 0;
  Show(shieldObj, shown);
  if (!shown) return;
  auto& shield = *target->effects.elementalShield;
  std::pair now(shield.shield, shield.currentShield);
  // The segments depend on these two numbers alone, so equal ones leave nothing to redraw.
  if (std::exchange(prevShield, now) == now) return;
  if (shildCountText) shildCountText->text = std::to_string(shield.currentShield);
  // The cap keeps the width below positive. By default 10 segments are (80 - 9) / 10 = 7.1 wide,
  // with a gap of one between them; a shield of 40 counts as 30, which gives (80 - 29) / 30 = 1.7.
  int room = std::min(MostSegments, int(shield.shield));
  for (int i = 0; auto& segment : shildCache) {
    // Lost segments stay active but are scaled to nothing. With 3 left of 5, five are active and
    // the last two have no width.
    segment->node().SetActive(i < shield.shield);
    segment->node().scale.x = i < shield.currentShield ? 1.f : 0.f;
    segment->rect().SetWidth((maxSize - float(room - 1)) / float(room));
    ++i;
  }
}

static const Registered<IngameHpbarUI> registered("IngameHpbarUI");
