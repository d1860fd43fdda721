/*
 * Provides the shared settings object and picks its colours by element, rarity or set number, with
 * a fallback for values outside each table.
 */
#include "core/zelv_setting.hpp"

#include "engine/assets/bundle.hpp"

const ZelvSetting& ZelvSetting::Instance() {
  static Ref<ZelvSetting> settings;
  if (!settings) settings = Resources::Load<ZelvSetting>("ZelvSetting");
  // The default object stays for good, so a first call before Resources::Open would keep the asset
  // from being loaded later.
  if (!settings) settings = Ref<ZelvSetting>(new ZelvSetting);
  return *settings;
}

Color ZelvSetting::GetElementColor(Defines::EUNIT_ELEMENT_TYPE element) const {
  const Color colors[] = {elementFireColor, elementWaterColor, elementLightningColor, elementEarthColor};
  // The unsigned cast turns negative values into huge ones, so one comparison guards both ends.
  return unsigned(element) < std::size(colors) ? colors[int(element)] : Color();
}
Color ZelvSetting::GetIgnitionRarityBackColor(Defines::ItemRarity rarity) const {
  // Rarities 0 and 1 share a colour; 2 is ignitionHigher.
  const Color colors[] = {ignitionNormal, ignitionNormal, ignitionHigher, ignitionRare,
                          ignitionHero,   ignitionLegend, ignitionAncient};
  return unsigned(rarity) < std::size(colors) ? colors[int(rarity)] : ignitionNormal;
}
Color ZelvSetting::GetRelicColor(int setID) const {
  const Color colors[] = {RelicRuneIcon1, RelicRuneIcon2, RelicRuneIcon3,
                          RelicRuneIcon4, RelicRuneIcon5, RelicRuneIcon6};
  return setID >= 1 && setID <= 6 ? colors[setID - 1] : Color();
}
Color ZelvSetting::GetEquipItemRarityColor(int rarity) const {
  const Color colors[] = {ITEM_RARITY1, ITEM_RARITY2, ITEM_RARITY3, ITEM_RARITY4, ITEM_RARITY5, ITEM_RARITY6};
  return colors[rarity >= 2 && rarity <= 6 ? rarity - 1 : 0];
}
