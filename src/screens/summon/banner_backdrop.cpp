/*
 * Draws the scenery behind a banner and keeps its light swinging. Start sets off one endless tween
 * that turns the light and counter-turns the sign, whatever is shown. Show puts up a plain picture
 * with the light off, and ShowHomeOf builds on it for units, switching the light on again in the
 * colours of their region.
 */
#include "screens/summon/banner_backdrop.hpp"

#include "engine/tween.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/texts.hpp"
#include "state/units/unit_catalogue.hpp"

void GachaQuorvelAnimationUI::Start() {
  constexpr float Degrees = 15;
  // From 0 to 15 degrees in 5 seconds, then between 15 and -15 in 10 each way: both are 3 degrees
  // a second, so the change can't be seen.
  Turn(Degrees, 5).OnComplete([this] { Turn(-Degrees, 10).SetLoops(-1, Repeat::Yoyo); });
}
Tween GachaQuorvelAnimationUI::Turn(float degrees, float seconds) {
  return Tween::Value<float>(*this, "angle", [this] { return angle_; }, [this](float angle) {
    angle_ = angle;
    auto turn = Quat::Axis({0, 0, 1}, angle);
    quorvelBack->node().rotation = turn;
    regionIcon->node().rotation = turn.Inverse();
  }, degrees, seconds);
}

void GachaQuorvelAnimationUI::Show(Icons::Icon picture) {
  node().SetActive(true);
  for (auto* light : {&quorvelBack->node(), effectQuorvel.get()}) light->SetActive(false);
  Run(Icons::Show(background, std::move(picture)));
}
void GachaQuorvelAnimationUI::ShowHomeOf(std::int64_t item) {
  bool isUnit = ExtendedHelper::GetItemType(item) == Defines::ItemType::Unit;
  auto unit = isUnit ? DataManager::GetUnitInfo(ExtendedHelper::GetItemType2ID(item)) : nullptr;
  node().SetActive(bool(unit));
  if (!unit) return;
  // Show switches the light and the sparks off, so it has to come before they are switched on.
  Show(Icons::Named("ui/scene/quorvel", "quorvel_groupbg_{}", int(unit->regionType)));
  for (auto* light : {&quorvelBack->node(), effectQuorvel.get()}) light->SetActive(true);
  // Only the hue is the region's; the transparency set on the image is kept.
  quorvelBack->color = ExtendedHelper::GetRegionColor(unit->regionType).WithAlpha(quorvelBack->color->a);
  Run(Icons::LoadRegionTypeAsync(regionIcon, unit->regionType, "d"));
  Run(Icons::ShowEffect(effectQuorvel.get(), Define::EffectPrefabType::Gacha,
                        fmt::format("ef_ui_gacha_quorvel_{}", int(unit->regionType))));
}

static const Registered<GachaQuorvelAnimationUI> registered("GachaQuorvelAnimationUI");
