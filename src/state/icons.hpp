/*
 * Maps game values to sprites by naming convention: a Get function mostly builds an Icon, and a
 * Load function hands one to Show, which fills the image. Named formats the sprite name, so the
 * numbers passed in must match those in the asset names. Nothing here checks ranges; a value
 * without a sprite is handled by IfMissing when the load ends, blank by default. Several families
 * count from 0 while the game's rarities and indexes count from 1, hence the small shifts in the
 * helpers.
 */
#pragma once
// The pictures that go with values of the game: which sprite of which bundle shows an item, a buff, a rank.
//
//   Run(Icons::LoadResourceIconAsync(itemImage, item->ItemType));        sets it as soon as it is there
//   auto sprite = co_await Icons::GetUnitProfileIcon(unitID, "1").Load();
//
// An image that is gone meanwhile is left alone, and so is one for which another picture was asked since.
#include "core/resource_manager.hpp"
#include "engine/world/figure.hpp"
#include "engine/ui/graphic.hpp"

namespace Icons {

// The order matters: GetResourceIcon uses the value as an index into its three tags, so a new
// scale needs a tag at the same place.
enum class Scale { Small, Medium, Large };             // of an item's icon
// Weapon grade icons have L and M sprites only; what S does is up to the loader, which either
// falls back to M or clears the image.
enum class GradeSize { S, M, L };

// Only a pair of names: building one loads nothing, so it can be made, passed on and dropped
// freely. Named fills the members by position, so bundle must stay before sprite.
struct Icon {
  std::string bundle, sprite;
  // Yields a null sprite when there is none; callers that bypass Show have to test for that
  // themselves.
  Task<Ref<Sprite>> Load() const { return Managers::Resource().LoadSpriteAsync(bundle, sprite); }
};
enum class IfMissing { Blank, Keep };                  // what a missing sprite does to the image
Task<> Show(Handle<Image> image, Icon icon, IfMissing missing = IfMissing::Blank);

// The pattern is checked against the value types at compile time, so it must be a literal. Enums
// are cast to int by the callers to be printed as numbers.
template <class... A>
Icon Named(std::string bundle, fmt::format_string<A...> sprite, A&&... values) {
  // Only the sprite name is formatted; a bundle whose name varies has to be formatted by the
  // caller, as GetResourceIcon does.
  return {std::move(bundle), fmt::format(sprite, std::forward<A>(values)...)};
}

// Lights that play over a picture
inline Task<> ShowEffect(Handle<Node> over, Define::EffectPrefabType kind, std::string name) {
  // The name and the handle are taken by value because the coroutine may outlive the caller's
  // variables.
  co_await Managers::Resource().LoadAsyncEffectPrefab(kind, std::move(name), over);
}

// Items ------------------------------------------------------------------------------------------

Icon GetResourceIcon(std::int64_t itemType, Scale scale = Scale::Small);
// Shifts rarities to sprite numbers that start at 0: 0 and 1 both give 0, 2 gives 1, 5 gives 4.
// There is no upper cap, unlike in GetUnitRarityImage.
inline int Grade(int rarity) { return rarity == 0 ? 0 : rarity - 1; }

// Keeps the present picture when the item has no icon, so a placeholder set beforehand survives.
inline Task<> LoadResourceIconAsync(Handle<Image> i, std::int64_t itemType, Scale scale = Scale::Small) {
  return Show(i, GetResourceIcon(itemType, scale), IfMissing::Keep);
}
// Uses the large item icon, and blanks the image when that is missing.
inline Task<> LoadOtherBossImage(Handle<Image> i, std::int64_t itemType) {
  return Show(i, GetResourceIcon(itemType, Scale::Large));
}
// Fills two images: the relic itself, and the pattern of its set. Either handle may be empty, and
// the other is still served.
Task<> LoadResourceIconRelicAsync(Handle<Image> image, Handle<Image> pattern, std::int64_t relic);
// Without awaken2 the number is rarity - 1, at most 5; the sixth icon is reached through awaken2
// alone.
Task<> LoadWeaponGradeIconAsync(Handle<Image> image, int rarity, GradeSize size, bool awaken2 = false);
// Shares the sprite family of LoadWeaponGradeIconAsync but takes its number from Grade, without
// the cap at 5.
Task<> LoadIgnitionAwakeStarImage(Handle<Image> image, int rarity, GradeSize size);
// The box behind the grade; LoadIgnitionGradeBorderImage takes the border with the same number, so
// both calls should get the same rarity.
inline Task<> LoadIgnitionGradeImage(Handle<Image> i, int rarity) {
  return Show(i, Named("ui/resource/weapon", "weapon_ignitiongradebx_{}", Grade(rarity)));
}
inline Task<> LoadGradebxImage(Handle<Image> i, int rarity) {
  return Show(i, Named("ui/resource/weapon", "weapon_gradebx_{}", Grade(rarity)));
}
inline Task<> LoadIgnitionGradeBorderImage(Handle<Image> i, int rarity) {
  return Show(i, Named("ui/resource/weapon", "weapon_ignitiongrade_{}", Grade(rarity)));
}
inline Task<> LoadIgnitionBackgroundImage(Handle<Image> i, int rarity) {
  return Show(i, Named("ui/scene/equip", "equip_gradebg_{}", Grade(rarity)));
}
// Rarity 3 shows common_gradegauge_2.
inline Task<> LoadIgnitionCollectGaugeImage(Handle<Image> i, int rarity) {
  return Show(i, Named("ui/scene/common", "common_gradegauge_{}", Grade(rarity)));
}
// The phase stands before the grade in the name: phase "a" with rarity 3 gives
// equip_gradegauge_a_2.
inline Task<> LoadIgnitionPhaseImage(Handle<Image> i, std::string phase, int rarity) {
  return Show(i, Named("ui/scene/equip", "equip_gradegauge_{}_{}", phase, Grade(rarity)));
}
// Slot icons start at 100 and forge grades at 1000 within one sprite family, so type 3 is
// equip_icon_103 and rarity 3 in LoadForgeGradeIcon is equip_icon_1003.
inline Task<> LoadEquipTypeIcon(Handle<Image> i, Defines::ItemEquipType type) {
  return Show(i, Named("ui/scene/equip", "equip_icon_{}", int(type) + 100));
}
// Takes the finished sprite number; the shift by 1000 for a rarity is done in LoadForgeGradeIcon.
inline Icon GetForgeGradeImage(int index) { return Named("ui/scene/equip", "equip_icon_{}", index); }
inline Task<> LoadForgeGradeIcon(Handle<Image> i, int rarity) {
  return Show(i, GetForgeGradeImage(rarity + 1000), IfMissing::Keep);
}
inline Task<> LoadGodInventoryGroupImage(Handle<Image> i, int value) {
  return Show(i, Named("ui/scene/inventory-hd", "inventory_icon_{}", value));
}

// Battle -----------------------------------------------------------------------------------------

inline Task<> GetBuffIcon(Handle<Image> i, Define::EBUFF_TYPE type) {
  // The enumerator's number is the sprite's number, here and in the three loaders below;
  // renumbering these enums would change the pictures.
  return Show(i, Named("ui/buff", "buff_{}", int(type)));
}
inline Task<> GetDeBuffIcon(Handle<Image> i, Define::EDEBUFF_TYPE type) {
  return Show(i, Named("ui/debuff", "debuff_{}", int(type)));
}
inline Task<> GetCCIcon(Handle<Image> i, Define::CcType type) {
  return Show(i, Named("ui/scene/battle", "battle_icon_cc_{}", int(type)));
}
inline Task<> GetDotIcon(Handle<Image> i, Define::EDOT_DAMAGE_TYPE type) {
  return Show(i, Named("ui/dot", "dot_{}", int(type)));
}
// The image is blank until the icon is there.
Task<> GetBattleSkillIconImage(Handle<Image> image, int unitID, Defines::SkillType skill, std::string imageType);
// The skill's number alone picks the text, so units share it.
inline Task<> GetIconSkillTypeTextImage(Handle<Image> i, Defines::SkillType skill) {
  return Show(i, Named("ui/scene/battle", "battle_text_{}", int(skill)));
}
// The frame depends on the screen as well as the skill; a screen that is neither the unit nor the
// party one gets the battle or list frame.
Icon GetBattleSkillBackIcon(Defines::SkillType skill, Define::IconFrameDependUIType screen);
inline Task<> GetBattleSkillBackIconImage(Handle<Image> i, Defines::SkillType skill,
                                          Define::IconFrameDependUIType screen) {
  return Show(i, GetBattleSkillBackIcon(skill, screen));
}

// Units ------------------------------------------------------------------------------------------

inline Icon GetRegionTypeIcon(int region, const std::string& imageType) {
  // imageType is a suffix of the asset name that picks a variant of the same icon.
  return Named("ui/scene/typeicon", "typeicon_group_{}_{}", region, imageType);
}
inline Icon GetElementTypeIcon(Defines::EUNIT_ELEMENT_TYPE element, const std::string& imageType) {
  return Named("ui/scene/typeicon", "typeicon_power_{}_{}", int(element), imageType);
}
// Only the "_a" variant is used, so there is no imageType to pass.
inline Icon GetMonsterImmuneIcon(int type) { return Named("ui/scene/typeicon", "typeicon_Immune_{}_a", type); }
// The variant comes before the unit here, unlike in the type icons: unit 12 with "1" is
// unitlist_profile_1_12.
inline Icon GetUnitProfileIcon(int unitID, const std::string& imageType) {
  return Named("ui/scene/unitlist", "unitlist_profile_{}_{}", imageType, unitID);
}
inline Icon GetUnitRarityImage(int rarity) {
  // Rarity 3 gives 2; from rarity 6 on the result stays at 5.
  return Named("ui/scene/unitlist", "unitlist_gradebx_{}", std::min(5, rarity - 1));
}
inline Icon GetProfileBackGroundImage(int type) {
  // Two backgrounds share a bundle: types 1 and 2 lie in menubg0, 3 and 4 in menubg1. The sprite
  // of type 3 is menubg_3003.
  return Named(fmt::format("ui/scene/menubg/menubg{}", (type - 1) / 2), "menubg_{}", type + 3000);
}
Icon GetLoadAwakenIconImage(Defines::EUNIT_CLASS_TYPE unitClass, int value);
// The sprite name comes ready from the caller and is not formatted.
inline Icon GetLoadBindUnitIconImage(const std::string& sprite) { return {"ui/resource/binduniticon", sprite}; }

// The name is formatted before Show is entered, so the caller's string need not live until the
// load ends.
inline Task<> LoadRegionTypeAsync(Handle<Image> i, int region, const std::string& imageType) {
  return Show(i, GetRegionTypeIcon(region, imageType));
}
// Same sprites as the overload above, for callers that hold the enum instead of its number.
inline Task<> LoadRegionTypeAsync(Handle<Image> i, Defines::UnitRegionType region, const std::string& imageType) {
  return Show(i, GetRegionTypeIcon(int(region), imageType));
}
inline Task<> LoadClassTypeIconAsync(Handle<Image> i, Defines::EUNIT_CLASS_TYPE type, const std::string& imageType) {
  return Show(i, Named("ui/scene/typeicon", "typeicon_class_{}_{}", int(type), imageType));
}
inline Task<> LoadUnitProfileIcon(Handle<Image> i, int unitID, const std::string& imageType) {
  return Show(i, GetUnitProfileIcon(unitID, imageType));
}
inline Task<> LoadUnitRarityImage(Handle<Image> i, int rarity) { return Show(i, GetUnitRarityImage(rarity)); }
inline Task<> LoadMonsterImmuneImage(Handle<Image> i, int type) { return Show(i, GetMonsterImmuneIcon(type)); }
inline Task<> LoadProfileBackGroundImage(Handle<Image> i, int type) { return Show(i, GetProfileBackGroundImage(type)); }
inline Task<> LoadAwakenIconImage(Handle<Image> i, Defines::EUNIT_CLASS_TYPE unitClass, int value) {
  return Show(i, GetLoadAwakenIconImage(unitClass, value));
}
inline Task<> LoadBindUnitIconImage(Handle<Image> i, const std::string& sprite) {
  return Show(i, GetLoadBindUnitIconImage(sprite));
}
inline Task<> LoadRegionBackGroundAImage(Handle<Image> i, int region) {
  return Show(i, Named("ui/scene/unitinfo", "unitinfo_groupbg_{}", region));
}
// Each unit has an album bundle of its own, so a wrong unit name misses even when the sprite name
// is right.
inline Task<> LoadFriendshipAlbumImage(Handle<Image> i, const std::string& unit, const std::string& sprite) {
  return Show(i, {"ui/album/" + unit, sprite});
}

// Modes ------------------------------------------------------------------------------------------

inline Task<> LoadTierIconAsync(Handle<Image> i, int index) {
  return Show(i, Named("ui/scene/pvp", "pvp_tiericon_{}", index));
}
// Tiers of one group share an icon; LoadTierNumAsync adds the number that tells them apart.
inline Task<> LoadTierIconAsync(Handle<Image> i, const ArenaTierInfoScript& tier) {
  return LoadTierIconAsync(i, tier.tierGroup);
}
inline Task<> LoadTierNumAsync(Handle<Image> i, int tier) {
  return Show(i, Named("ui/scene/pvp", "pvp_tiernum_{}", tier));
}
// Uses the index as it is, while GetRoleUnitImage subtracts 1 from the same family: index 2 here
// and index 3 there both give bossraid_typeicon_2.
inline Icon GetBossRaidUnitChangeEmoticon(int index) {
  return Named("ui/scene/bossraid", "bossraid_typeicon_{}", index);
}
// Bosses count from 1 and their sprites from 0, so index 1 shows bossraid_mapimg_0.
inline Icon GetBossRaidBossImage(int index) { return Named("ui/scene/bossraid", "bossraid_mapimg_{}", index - 1); }
inline Icon GetBossRaidBossIconImage(int index) { return Named("ui/scene/bossraid", "bossraid_btn_{}", index - 1); }
inline Icon GetRoleUnitImage(int index) { return Named("ui/scene/bossraid", "bossraid_typeicon_{}", index - 1); }
// The count goes into the name directly, so each possible count, 0 included if it is shown, needs
// a sprite of its own.
inline Task<> LoadGuildMissionProgressBarSprite(Handle<Image> i, int cleared) {
  return Show(i, Named("ui/scene/guild", "guild_missiongauge_{}", cleared));
}
inline Task<> LoadGuildMissionIcon(Handle<Image> i, int cleared) {
  return Show(i, Named("ui/scene/guild", "guild_missionicon_{}", cleared));
}
inline Task<> LoadGuildDonationBackgroundSprite(Handle<Image> i, int donation) {
  return Show(i, Named("ui/scene/guild", "guild_donatebx_{}", donation));
}
inline Task<> LoadGuildDungeonBackgroundSprite(Handle<Image> i, int dungeon) {
  return Show(i, Named("ui/scene/guilddungeon", "guilddungeon_back_{}", dungeon));
}
inline Task<> LoadRicepotHardGroupImage(Handle<Image> i, int group) {
  return Show(i, Named("ui/scene/ricepothard", "ricepothard_dungeon_btn_{}", group));
}
inline Task<> LoadRicepotHardMap(Handle<Image> i, int group) {
  return Show(i, Named("ui/scene/ricepothard", "ricepothard_map_{}", group));
}
inline Task<> LoadRicepotHardDetailImage(Handle<Image> i, int group) {
  return Show(i, Named("ui/scene/ricepothard", "ricepothard_dungeon_bg_{}", group));
}
inline Task<> LoadRicepotHardDungeonImage(Handle<Image> i, int dungeon) {
  return Show(i, Named("ui/scene/ricepothard", "ricepothard_btn_{}", dungeon));
}
inline Task<> LoadAFKBackgroundImage(Handle<Image> i, int index) {
  return Show(i, Named("ui/scene/eventbackground", "event_background_{}", index));
}
inline Task<> LoadOtherBossTrialImage(Handle<Image> i, Defines::OtherScoreBossType boss) {
  return Show(i, Named("ui/scene/otherbosstrialdungeon", "otherbosstrialdungeon_boss_img_{}", int(boss)));
}

// Figures ----------------------------------------------------------------------------------------

Task<Ref<FigureData>> FigureOf(const UnitInfoScript& unit);  // how the unit moves; none when it is missing
// The large picture of a unit; none when it has none.
Task<Ref<FigureData>> GetUnitDetailData(Ref<UnitInfoScript> unit);
Task<Ref<FigureData>> GetUnitDetailData(int unitID);
// An empty figure or unit does nothing. An animation the figure cannot play is replaced by a
// looping "idle".
Task<> LoadUnitSpine(Handle<Figure> figure, Ref<UnitInfoScript> unit, std::string defaultSkin, std::string animation,
                     bool loop);

// Shop and events --------------------------------------------------------------------------------

inline Task<> LoadShopBannerImage(Handle<Image> i, int value, const std::string& type) {
  // The type precedes the value in the name, the reverse of the parameters: 7 with "a" is
  // shop_banner_a_7.
  return Show(i, Named("ui/scene/shopbanner", "shop_banner_{}_{}", type, value));
}
inline Task<> LoadShopDayRewardPackageImage(Handle<Image> i, int value) {
  return Show(i, Named("ui/scene/shop", "shop_dayPackage_{}", value));
}
inline Task<> LoadShopBackGroundImage(Handle<Image> i, int value) {
  return Show(i, Named("ui/scene/shopbannerbg", "shop_banner_c_bg_{}", value));
}
// Same sprite names as LoadShopBackGroundImage, but from another bundle, so a background used in
// both places must exist in both.
inline Task<> LoadLimitPopupShopBackGroundImage(Handle<Image> i, int value) {
  return Show(i, Named("ui/scene/shopbannerbg_100", "shop_banner_c_bg_{}", value));
}
// Gives the same sprite as LoadShopBannerImage with type "c".
inline Task<> LoadShopBackGroundUnitImage(Handle<Image> i, int value) {
  return Show(i, Named("ui/scene/shopbanner", "shop_banner_c_{}", value));
}
inline Icon GetShowEventImage(const std::string& sprite) { return {"ui/scene/event", sprite}; }

}  // namespace Icons
