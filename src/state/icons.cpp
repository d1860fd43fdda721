/*
 * Turns item, relic, skill and unit values into bundle and sprite names, loads them and puts the
 * result on images and figures. Most pictures go through Show, which numbers its requests so that
 * a late load cannot replace a newer one. Unit figures have the same guard in LoadUnitSpine, kept
 * in a component on the node. Handles are tested again after a wait, because their target may be
 * gone by then.
 */
#include "state/icons.hpp"

#include "core/zelv_setting.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/unit_catalogue.hpp"
#include "tables/constants.hpp"

using Define::IconFrameDependUIType;
using Defines::SkillType;

namespace Icons {

Task<> Show(Handle<Image> image, Icon icon, IfMissing missing) {
  if (!image) co_return;
  // The first request on a fresh count of 0 holds 1, a second one 2; when the first load ends
  // last, 1 no longer equals 2 and its sprite is dropped.
  int wish = ++image->wish;
  auto sprite = co_await icon.Load();
  // A null sprite is assigned under Blank, which clears the image; under Keep the old picture
  // stays.
  if (image && image->wish == wish && (sprite || missing == IfMissing::Blank)) image->sprite = sprite;
}

Icon GetResourceIcon(std::int64_t itemType, Scale scale) {
  static constexpr const char* tags[] = {"_s_", "_m_", "_l_"};
  auto category = ExtendedHelper::GetItemTypeToLong(itemType);
  // Only Large reads the "-hd" bundle; Small and Medium share the plain one and differ by their
  // tag.
  return Named(fmt::format("ui/resource/{}{}", category, scale == Scale::Large ? "-hd" : ""), "resource{}{}",
               tags[int(scale)], itemType);
}

Task<> LoadResourceIconRelicAsync(Handle<Image> image, Handle<Image> pattern, std::int64_t relic) {
  int slot = DataManager::GetRelicSlotType(relic);
  // Slot 2 gives "b", slot 3 "c" and the rest "a".
  auto icon = Named("ui/scene/agit", "agit_relic_item_{}_{}",
                    slot == 2   ? "b"
                    : slot == 3 ? "c"
                                : "a",
                    int(DataManager::GetItemRarityEnum(relic)));
  if (auto sprite = co_await icon.Load(); sprite && image) {
    image->sprite = sprite;
    image->color = Color();
  }
  // The pattern is a second, separate picture; a relic without a stat row leaves it untouched.
  auto stat = Tables().AgitRelicStat.Find(&AgitRelicStatScript::relicID, relic);
  if (!stat) co_return;
  auto sprite = co_await Named("ui/scene/agit", "agit_relic_itemset_{}", stat->relicIconID).Load();
  auto item = DataManager::GetItemInfoScriptData(relic);
  if (!sprite || !pattern) co_return;
  pattern->sprite = sprite;
  // Only sets 1 to 6 tint the pattern; with another set it keeps the color it had.
  if (item && item->setID >= 1 && item->setID <= 6) pattern->color = ZelvSetting::Instance().GetRelicColor(item->setID);
}

Task<> LoadWeaponGradeIconAsync(Handle<Image> image, int rarity, GradeSize size, bool awaken2) {
  // Awaken2 overrides the rarity with 6. Otherwise rarity 4 gives 3, and 6 or more stays at 5.
  // Every size but L uses the M sprite.
  return Show(image,
              Named("ui/resource/weapon", "weapon_gradeicon_{}_{}", awaken2 ? 6 : std::min(5, rarity - 1),
                    size == GradeSize::L ? "L" : "M"),
              IfMissing::Keep);
}
Task<> LoadIgnitionAwakeStarImage(Handle<Image> image, int rarity, GradeSize size) {
  // The small size has no star, so nothing is loaded for it.
  if (size == GradeSize::S) { if (image) image->sprite = nullptr; co_return; }
  co_await Show(image,
                Named("ui/resource/weapon", "weapon_gradeicon_{}_{}", Grade(rarity), size == GradeSize::L ? "L" : "M"));
}

Task<> GetBattleSkillIconImage(Handle<Image> image, int unitID, SkillType skill, std::string imageType) {
  // These kinds have one picture per unit and skill, so imageType is left out of their sprite
  // name.
  bool plain = skill == SkillType::None || skill == SkillType::Passive || skill == SkillType::NormalAttack ||
               int(skill) >= int(SkillType::BossAttack1);
  // This function is no coroutine, so the blanking happens during the call, before Show is
  // entered.
  if (image) image->sprite = nullptr;
  return Show(image,
              Named("ui/scene/battleskillicon", "battleskillicon_{}_{}{}", unitID, int(skill), plain ? "" : imageType));
}
Icon GetBattleSkillBackIcon(SkillType skill, IconFrameDependUIType screen) {
  // These kinds share one frame between the unit and party screens; for the others each of the two
  // screens has its own.
  bool quiet = skill == SkillType::Passive || skill == SkillType::SpecialNormalAttack ||
               skill == SkillType::FriendShipPassive || skill == SkillType::Metamorphosis;
  bool unitSkill = screen == IconFrameDependUIType::UnitSkillUI, party = screen == IconFrameDependUIType::PartyInfoUI;
  if (quiet)
    return unitSkill || party ? Icon{"ui/scene/battle-hd", "battle_bx_1003"}
                              : Icon{"ui/scene/unitlist", "unitlist_bx_3"};
  return unitSkill ? Icon{"ui/scene/common", "common_bx_106"}
                   : Icon{"ui/scene/battle-hd", party ? "battle_bx_75" : "battle_bx_15"};
}

Icon GetLoadAwakenIconImage(Defines::EUNIT_CLASS_TYPE unitClass, int value) {
  int most = int(DataManager::GetConstValue(Defines::ConstDefType::UnitMaxAwaken));
  // Values above the limit share one extra icon: with a limit of 5, both 6 and 9 show icon 6.
  return Named("ui/scene/unitinfo", "unitinfo_awakenicon_{}_{}", int(unitClass), most < value ? most + 1 : value);
}

Task<Ref<FigureData>> FigureOf(const UnitInfoScript& unit) {
  std::string name = unit.prefabName;
  return Managers::Resource().LoadAsync<FigureData>(
      "player/" + std::string(unit.assetPath) + "/" + name, "spine_" + name + "_SkeletonData.asset");
}
Task<Ref<FigureData>> GetUnitDetailData(Ref<UnitInfoScript> unit) {
  if (!unit) co_return nullptr;
  auto art = "detail_" + unit->prefabName.str();
  co_return co_await Managers::Resource().LoadAsync<FigureData>(
      fmt::format("player/{}/{}/{}-hd", unit->assetPath.str(), unit->prefabName.str(), art),
      art + "_SkeletonData.asset");
}
Task<Ref<FigureData>> GetUnitDetailData(int unitID) { return GetUnitDetailData(DataManager::GetUnitInfo(unitID)); }

struct LatestUnit final : Component { Ref<UnitInfoScript> unit; };  // whom a figure is to show, while that is fetched

Task<> LoadUnitSpine(Handle<Figure> figure, Ref<UnitInfoScript> unit, std::string defaultSkin, std::string animation,
                     bool loop) {
  if (!figure || !unit) co_return;
  // Recorded before the wait, so that a later call for the same figure overwrites it and the
  // earlier one can notice.
  figure->node().GetOrAdd<LatestUnit>().unit = unit;
  auto data = co_await FigureOf(*unit);
  if (!data || !figure || figure->node().GetOrAdd<LatestUnit>().unit != unit) co_return;
  figure->SetData(data);
  // A skin that cannot be set ends here, before an animation is started.
  if (!figure->SetSkin(defaultSkin)) co_return;
  // The fallback loops even when the caller asked for a single run.
  if (!figure->Play(animation, loop)) figure->Play("idle", true);
}

}  // namespace Icons
