/*
 * Fills the icons for effects on a unit and keeps its strip of buffs and debuffs current. Init
 * stores the effect and loads its picture, after which the icon's own Update drains it. The strip
 * compares its rows with the unit's lists ten times a second once targetUnit is set, and a tap
 * passes that unit to the detail panel. Since the template's Init is defined here, an icon for
 * another effect type needs its Init instantiated here as well.
 */
#include "battle/hud/effect_icons.hpp"

#include "engine/ui/controls.hpp"
#include "state/icons.hpp"

namespace {

Task<> Load(Handle<Image> image, const BuffInfo& buff) { return Icons::GetBuffIcon(image, buff.buffType); }
Task<> Load(Handle<Image> image, const DeBuffInfo& debuff) { return Icons::GetDeBuffIcon(image, debuff.debuffType); }
Task<> Load(Handle<Image> image, const CrowdControl& control) { return Icons::GetCCIcon(image, control.ccType); }

}  // namespace

template <class Effect>
void EffectIcon<Effect>::Init(Ref<Effect> shown) {
  effect = std::move(shown);
  progressImage->fillAmount = 1;
  // Both layers get the same picture, so as the front one drains the back one shows through.
  for (auto* image : {&backImage, &progressImage}) Run(Load(*image, *effect));
}

void CCIconUI::Init(Ref<CrowdControl> shown) {
  // Read before the next line moves the reference away, as shown is empty afterwards.
  auto kind = shown->ccType;
  EffectIcon::Init(std::move(shown));
  auto row = Tables().UtilInfo.Find(
      [=](auto& row) { return row.utilType == Defines::EUTIL_TYPE::CC_TYPE && row.enumType == int(kind); });
  if (ccname && row) ccname->SetStringID(row->nameStr);
}

void BuffDebuffUI::Start() {
  buffIconOrigin->node().SetActive(false);
  debuffIconOrigin->node().SetActive(false);
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this] { if (targetUnit) ShowEffectDetails(*targetUnit); });
  // The unit is tested here because UpdateUI follows it without asking.
  Every(0.1, this, [this] { if (ActiveAndEnabled() && targetUnit) UpdateUI(); }, FirstTick::AtOnce);
}
void BuffDebuffUI::UpdateUI() {
  // On a region's floor the lasting effects would fill the strip.
  bool lastingToo = Managers::Scene().CurrentSceneType() != Define::Scene::SingleRegionFloor;
  buffs_.Show(targetUnit->effects.listBuff, [=](auto& buff) {
    // Buffs with the condition SYSTEM never get an icon, even where lasting effects are shown.
    // Debuffs have no such test.
    return buff.condition != EBUFF_CONDITION::SYSTEM && (lastingToo || buff.buffTime != Unlimited);
  });
  debuffs_.Show(targetUnit->effects.listDebuff,
                [=](auto& debuff) { return lastingToo || debuff.debuffTime != Unlimited; });
}

static const Registered<BuffIconUI> buffIcon("BuffIconUI");
static const Registered<DebuffIconUI> debuffIcon("DebuffIconUI");
static const Registered<CCIconUI> ccIcon("CCIconUI");
static const Registered<BuffDebuffUI> strip("BuffDebuffUI");
