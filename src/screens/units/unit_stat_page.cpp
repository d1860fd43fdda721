// Who the unit is, and how strong.
#include "core/notices.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/units/unit_page.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/levels.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_growth.hpp"
#include "state/units/unit_power.hpp"
#include "tables/constants.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/awaken_marks.hpp"
#include "ui/widgets/skill_icon.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// The page for one unit's identity and strength. Draw fills every text and icon from the unit it
// is given and its table row, while the button handlers from Wire work later and ask Unit() again
// at each click, so they act on the unit shown then.
class UnitStatUI final : public UnitPage {
 public:
  Link<ZWTMPro> nameText{this, "nameText"}, rarityText{this, "rarityText"}, roleText{this, "roleText"},
      elementText{this, "elementText"}, regionTypeText{this, "regionTypeText"};
  Link<Image> roleImage{this, "roleImage"}, elementIcon{this, "elementIcon"}, regionTypeIcon{this, "regionTypeIcon"};
  Link<ZWTMPro> levelText{this, "levelText"}, overcomeLevelText{this, "overcomeLevelText"},
      maxLevelText{this, "maxLevelText"};
  Link<ZWTMPro> battlePowerText{this, "battlePowerText"}, atkText{this, "atkText"}, defText{this, "defText"},
      hpText{this, "hpText"};
  Link<SkillIconUI> skillIcon1{this, "skillIcon1"}, skillIcon2{this, "skillIcon2"},
      skillIcon3{this, "skillIcon3"}, skillIcon4{this, "skillIcon4"},
      skillIcon5{this, "skillIcon5"};  // the last one needs a rare ignition weapon
  Link<Image> transcendObj{this, "transcendObj"}, gradPossibleObj{this, "gradPossibleObj"};
  Link<Button> detailStatBtn{this, "detailStatBtn"}, regionSelectBtn{this, "regionSelectBtn"},
      overcomeLevelUpBtn{this, "overcomeLevelUpBtn"};
  Link<Node> regionSelectAbleObj{this, "regionSelectAbleObj"}, overcomeAbleObj{this, "overcomeAbleObj"},
      overcomeNewIcon{this, "overcomeNewIcon"};

 private:
  void Wire() override {
    detailStatBtn->clicked.Subscribe(this, [this] {
      auto arg = New<PBUnitStatInfo>();
      arg->unitData = Unit();
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUnitStatInfo, arg);
    });
    overcomeLevelUpBtn->clicked.Subscribe(this, [this] {
      constexpr int AwakenFirst = 30711;
      // ShowOvercome leaves this button visible for every owned unit, so the test here is what
      // keeps the popup closed before full awakening; the player gets message 30711 instead.
      if (!IsAwakened(*Unit())) return ShowPush(AwakenFirst);
      auto arg = New<PBUnitOvercomeLevelUp>();
      arg->targetUnitID = Unit()->UnitID;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUnitOvercomeLevelUp, arg);
    });
    regionSelectBtn->clicked.Subscribe(this, [this] {
      auto arg = New<PBSelectAncientRegion>();
      arg->unitID = Unit()->UnitID;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectAncientRegion, arg);
    });
  }
  static bool IsAwakened(const UnitData& unit) {
    // The limit comes from the constants table, and a unit above it counts as awakened too.
    return unit.awake >= DataManager::GetConstValue(ConstDefType::UnitMaxAwaken);
  }

  bool Draw(const Ref<UnitData>& unit, const UnitInfoScript& row) override {
    auto region = DataManagerExtension::GetUnitRegion(row);
    ShowName(*unit, row);
    rarityText->SetPlain(GameTexts::GetEquipItemRarityToString(DataManager::GetUnitRarityToInt(unit->UnitID), 0));
    roleText->SetPlain(GameTexts::GetRoleString(row.Role));
    elementText->SetPlain(GameTexts::GetUnitClassString(row.classType));
    regionTypeText->SetPlain(GameTexts::GetRegionTypeString(region));
    roleImage->node().SetActive(row.Role != UnitRole::None);
    // A role's number is part of its icon's name, so role 2 loads equip_set_icon_2. None has no
    // picture: its node is hidden above and nothing is loaded.
    if (row.Role != UnitRole::None)
      Run(Icons::Show(roleImage, Icons::Named("ui/scene/equip", "equip_set_icon_{}", int(row.Role))));
    Run(Icons::LoadClassTypeIconAsync(elementIcon, row.classType, "a"));
    Run(Icons::LoadRegionTypeAsync(regionTypeIcon, region, "a"));

    auto total = [&](Define::ETOTAL_STATE stat) {
      return Extension::ValueToString(DataManagerExtension::GetTotalStat(*unit, stat));
    };
    battlePowerText->SetText(Extension::ValueToString(DataManagerExtension::GetBattlePoint(*unit)));
    atkText->SetText(total(Define::ETOTAL_STATE::ATK));
    hpText->SetText(total(Define::ETOTAL_STATE::LIFE));
    defText->SetText(total(Define::ETOTAL_STATE::DEF));
    // Overcome levels are taken out here and get a text of their own: a unit level of 105 with 5
    // overcome levels shows as 100 and 5. At 0 the second text is hidden.
    levelText->SetText(ZKUserInfo::GetUnitLevel(*unit) - unit->overcome);
    overcomeLevelText->node().SetActive(unit->overcome > 0);
    overcomeLevelText->SetText(unit->overcome);
    maxLevelText->SetText(DataManager::GetConstValue(ConstDefType::UnitMaxLevel));

    ShowSkills(*unit);
    stars_.Show(*unit);
    ShowOvercome(*unit);
    ShowRegionChoice(*unit, region);
    return true;
  }
  void ShowName(const UnitData& unit, const UnitInfoScript& row) {
    constexpr int NotOwned = 28701;
    if (IsOwned(unit)) return nameText->SetStringID(row.nameID);
    // String 28701 is a pattern that takes the unit's name. The result is finished text and no
    // longer a string ID, hence SetPlain where an owned unit uses SetStringID.
    nameText->SetPlain(Format(Managers::String().GetString(NotOwned), Managers::String().GetString(row.nameID)));
  }
  void ShowSkills(const UnitData& unit) {
    // Init has to run for all five before the next statement, which reads the skillType of the
    // fifth.
    for (auto* icon : {&skillIcon1, &skillIcon2, &skillIcon3, &skillIcon4, &skillIcon5}) (*icon)->Init(unit.UnitID);
    // The weapon stays null for a unit that isn't owned or whose fifth skill is no Metamorphosis,
    // and GetRarity below receives that null as well.
    auto weapon = IsOwned(unit) && skillIcon5->skillType == SkillType::Metamorphosis
                      ? ZKUserInfo::GetItemInfo(unit.ignitionWeapon)
                      : nullptr;
    bool works = DataManager::GetRarity(weapon) >= ItemRarity::Legend;
    // Both outcomes assign the material, so a gray icon left by the unit drawn before is restored
    // when this one's skill works.
    if (auto* icon = skillIcon5->skillIcon->node().Get<Image>()) icon->material = works ? nullptr : Material::Gray();
  }
  void ShowOvercome(const UnitData& unit) {
    auto rarity = DataManager::GetUnitRarity(unit.UnitID);
    overcomeLevelUpBtn->node().SetActive(IsOwned(unit));
    overcomeAbleObj->SetActive(IsAwakened(unit));
    auto plan = DataManager::GetOvercomePlan(rarity, unit.overcome);
    // The plan starts at the present overcome level and Cost(1) is the price of its first step.
    // Steps() is tested before that, so no price is asked for when no step is left. One material
    // short keeps the mark off; an empty material list would count as payable.
    overcomeNewIcon->SetActive(IsAwakened(unit) && plan.Steps() > 0 &&
                               std::ranges::all_of(plan.Cost(1).materials, [](auto& price) {
                                 return ZKUserInfo::CompareResourceValue(price.itemType, price.count);
                               }));
  }
  void ShowRegionChoice(const UnitData& unit, UnitRegionType region) {
    // Choosing a region is for owned units of Ancient rarity; for others the button is hidden and
    // the cost table isn't read.
    bool chooses = IsOwned(unit) && DataManager::GetUnitRarity(unit.UnitID) == ItemRarity::Ancient;
    regionSelectBtn->node().SetActive(chooses);
    if (!chooses) return;
    auto row = Tables().UnitRegionSelectMaterial.Find(&UnitRegionSelectMaterialScript::unitID, unit.UnitID);
    bool payable = row && ZKUserInfo::CompareResourceValue(row->materialItemType, row->materialItemCount) &&
                   ZKUserInfo::CompareResourceValue(Extension::ToID(ItemCoinType::Gold), row->costGold);
    // A unit with no region yet gets the mark whatever the player holds. Changing a region needs a
    // cost row and enough of both its material and gold: with the material but too little gold the
    // mark is off.
    regionSelectAbleObj->SetActive(region == UnitRegionType::None || payable);
  }

  // Built from two of the links above, so it has to be declared after them: members are
  // constructed in the order of their declaration.
  GrowingStars stars_{transcendObj, gradPossibleObj};
};

// The class is local to this file, so this registration under its name, made during static
// initialisation, is how the rest of the program reaches it.
static const Registered<UnitStatUI> registered("UnitStatUI");

}  // namespace
