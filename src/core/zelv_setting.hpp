/*
 * A record that the asset loader fills by name: Fields pairs each key of the JSON with its member.
 * Callers take the one const object from Instance and either read members directly or let a getter
 * turn an enum value or number into a colour. A new member also needs its entry in Fields, or the
 * loader does not reach it.
 */
#pragma once
// The colours of the whole client, and what its options start with: a settings asset that ships with it.
#include "client.hpp"

// The loader creates it with new T and, on wrong values, logs a warning but still uses the object.
// It therefore has to stay default constructible.
struct ZelvSetting : Shared {
  // Names that differ only in case or underscore are separate values, such as gray and GRAY or
  // itemRarity1 and ITEM_RARITY1. The spelling is also the key in the asset, so renaming a member
  // together with its key means changing the asset too.
  Color white, gray, elementFireColor, elementWaterColor, elementLightningColor, elementEarthColor,
      agitUpgadeColor, SelectUnitColor, NoneSelectUnitColor, EnemyColor, IVORY, CREAM, YELLOW, YELLOW2,
      ORANGE, ORANGE2, BROWN, BROWN2, DARK_BROWN, CYAN, CYAN2, BLUE, GREEN, RED, RED2, RED3, GRAY,
      ITEM_RARITY1, ITEM_RARITY2, ITEM_RARITY3, ITEM_RARITY4, ITEM_RARITY5, ITEM_RARITY6,
      agitDecoPositiveColor, agitDecoNegetiveColor, agitDecoTestColor, bossRaidNormalColor,
      bossRaidHardColor, itemRarity1, itemRarity2, itemRarity3, itemRarity4, itemRarity5, itemRarity6,
      godInventoryGroupActive, godInventoryGroupInactive, RelicRuneIcon1, RelicRuneIcon2, RelicRuneIcon3,
      RelicRuneIcon4, RelicRuneIcon5, RelicRuneIcon6, grayScaleColor, progressColor, completeColor,
      ignitionNormal, ignitionHigher, ignitionRare, ignitionHero, ignitionLegend, ignitionAncient,
      collectionActive, collectionInActive, guildDungeonMainBoss, guildDungeonGuardBoss, errorColor,
      bestScoreBossType2, bestScoreBossType3, currentScoreBossType2, currentScoreBossType3;
  Curve jumpCurve;                                // of units that jump in a story
  // Their lengths come from the asset. They are empty in the default object that Instance falls
  // back to, so check the size before indexing.
  std::vector<int> ingameOptionAOS, graphicOption, soundOption, pushOption;

  // Loads on the first call. The reference may be kept, as the object is not replaced once it is
  // set.
  static const ZelvSetting& Instance();
  // The numeric value is the index: 0 fire, 1 water, 2 lightning, 3 earth.
  Color GetElementColor(Defines::EUNIT_ELEMENT_TYPE element) const;
  // A rarity outside the table gets ignitionNormal, not a default Color as with elements and relic
  // sets.
  Color GetIgnitionRarityBackColor(Defines::ItemRarity rarity) const;
  Color GetGuildDungeonBossColor(Defines::GuildBoss boss) const {
    // Any value but MainBoss counts as a guard, also one added to the enum later.
    return boss == Defines::GuildBoss::MainBoss ? guildDungeonMainBoss : guildDungeonGuardBoss;
  }
  // Counts from 1: 3 gives ITEM_RARITY3, while 0, 7 or a negative number gives ITEM_RARITY1.
  Color GetEquipItemRarityColor(int rarity) const;  // of an item's name
  // Sets count from 1, so set 6 is RelicRuneIcon6 and set 0 is unknown.
  Color GetRelicColor(int setID) const;           // white for an unknown set

  // The visitor gets each key with a reference to the member, so it can write as well as read.
  template <class V>
  void Fields(V& v) {
    v("white", white); v("gray", gray); v("elementFireColor", elementFireColor); v("elementWaterColor",
    elementWaterColor); v("elementLightningColor", elementLightningColor); v("elementEarthColor",
    elementEarthColor); v("agitUpgadeColor", agitUpgadeColor); v("SelectUnitColor", SelectUnitColor);
    v("NoneSelectUnitColor", NoneSelectUnitColor); v("EnemyColor", EnemyColor); v("IVORY", IVORY);
    v("CREAM", CREAM); v("YELLOW", YELLOW); v("YELLOW2", YELLOW2); v("ORANGE", ORANGE); v("ORANGE2",
    ORANGE2); v("BROWN", BROWN); v("BROWN2", BROWN2); v("DARK_BROWN", DARK_BROWN); v("CYAN", CYAN);
    v("CYAN2", CYAN2); v("BLUE", BLUE); v("GREEN", GREEN); v("RED", RED); v("RED2", RED2); v("RED3",
    RED3); v("GRAY", GRAY); v("ITEM_RARITY1", ITEM_RARITY1); v("ITEM_RARITY2", ITEM_RARITY2);
    v("ITEM_RARITY3", ITEM_RARITY3); v("ITEM_RARITY4", ITEM_RARITY4); v("ITEM_RARITY5", ITEM_RARITY5);
    v("ITEM_RARITY6", ITEM_RARITY6); v("agitDecoPositiveColor", agitDecoPositiveColor);
    v("agitDecoNegetiveColor", agitDecoNegetiveColor); v("agitDecoTestColor", agitDecoTestColor);
    v("bossRaidNormalColor", bossRaidNormalColor); v("bossRaidHardColor", bossRaidHardColor);
    // A second row of rarity colours; GetEquipItemRarityColor takes the ITEM_RARITY ones.
    v("itemRarity1", itemRarity1); v("itemRarity2", itemRarity2); v("itemRarity3", itemRarity3);
    v("itemRarity4", itemRarity4); v("itemRarity5", itemRarity5); v("itemRarity6", itemRarity6);
    v("godInventoryGroupActive", godInventoryGroupActive); v("godInventoryGroupInactive",
    godInventoryGroupInactive); v("RelicRuneIcon1", RelicRuneIcon1); v("RelicRuneIcon2", RelicRuneIcon2);
    v("RelicRuneIcon3", RelicRuneIcon3); v("RelicRuneIcon4", RelicRuneIcon4); v("RelicRuneIcon5",
    RelicRuneIcon5); v("RelicRuneIcon6", RelicRuneIcon6); v("grayScaleColor", grayScaleColor);
    v("progressColor", progressColor); v("completeColor", completeColor); v("ignitionNormal",
    ignitionNormal); v("ignitionHigher", ignitionHigher); v("ignitionRare", ignitionRare);
    v("ignitionHero", ignitionHero); v("ignitionLegend", ignitionLegend); v("ignitionAncient",
    ignitionAncient); v("collectionActive", collectionActive); v("collectionInActive",
    collectionInActive); v("guildDungeonMainBoss", guildDungeonMainBoss); v("guildDungeonGuardBoss",
    guildDungeonGuardBoss); v("errorColor", errorColor); v("bestScoreBossType2", bestScoreBossType2);
    v("bestScoreBossType3", bestScoreBossType3); v("currentScoreBossType2", currentScoreBossType2);
    v("currentScoreBossType3", currentScoreBossType3);
    v("jumpCurve", jumpCurve);
    v("ingameOptionAOS", ingameOptionAOS);
    v("graphicOption", graphicOption);
    v("soundOption", soundOption);
    v("pushOption", pushOption);
  }
};
