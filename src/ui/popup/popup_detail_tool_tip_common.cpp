// Everything about one piece of equipment.
#include "core/device_manager.hpp"
#include "model/rules/items.hpp"
#include "state/user_info.hpp"
#include "tables/queries/constants.hpp"
#include "tables/queries/random_stats.hpp"
#include "ui/popup/item_panel.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"

namespace {
// Text ids. The first is appended to the title; the other two are the patterns into which
// ShowOwner puts the name of a unit or of a region.
constexpr int Bound = 27374, OfUnit = 74761, OfRegion = 74760;

// For links that a layout may lack: without the node nothing happens.
void SetActiveIf(const auto& link, bool active) {
  if (link) link->SetActive(active);
}
}  // namespace

// Start fills the sections one after another from the record. When the record carries itemData,
// the awakening and enhancement shown come from that item; otherwise they come from the loose
// numbers beside it. Sections that don't apply to the item are hidden.
class PopupDetailToolTipCommon final : public PopupOf<PBDetailToolTipCommon> {
 public:
  ItemPanel panel{this};
  Link<ZWTMPro> rarityText{this, "rarityText"};
  Link<ZWTMPro> enhanceText{this, "enhanceText"};
  Link<Image> transcendObj{this, "transcendObj"};  // copied for each awakening
  Link<ItemStatView> statUI{this, "statUI"};
  Link<Node> unitObj{this, "unitObj"};  // whom an ignition weapon serves
  Link<Image> unitIcon{this, "unitIcon"};
  Link<ZWTMPro> unitNameText{this, "unitNameText"};
  Link<Node> tradeCountObj{this, "tradeCountObj"};
  Link<ZWTMPro> tradeCountText{this, "tradeCountText"};
  Link<Node> farmingTitle{this, "farmingTitle"};
  Link<Node> forgeEndLine{this, "forgeEndLine"}, artifactEndLine{this, "artifactEndLine"};
  Link<ForgeOptionView> forgeOptionUI{this, "forgeOptionUI"};
  Link<ArtifactOptionView> artifactOptionUI{this, "artifactOptionUI"};
  Link<ItemCompareView> compareTooltip{this, "compareTooltip"};
  Link<Node> unitScrollUI{this, "unitScrollUI"};  // the units to compare with
  Link<UnitChoiceView> unitScrollView{this, "unitScrollView"};
  Link<Button> unitScrollCloseBtn{this, "unitScrollCloseBtn"};
  Link<Button> compareBtn{this, "compareBtn"};
  Link<Button> fullCloseBtn{this, "fullCloseBtn"};

 private:
  void Start() override {
    // The close buttons are connected before the item is looked up, so the popup can still be
    // closed when its row is missing and Start returns early.
    for (auto* button : {&panel.closeBtn, &fullCloseBtn})
      (*button)->clicked.SubscribeFirst(ItemPanel::Window, this, [this] { Close(); });
    auto row = panel.Show(arg->itemType);
    if (!row) return;
    ShowGrowth(*row);
    ShowTitle(*row);
    // An item made up from the record's numbers. It serves statUI when there is no itemData, and
    // ShowCollection in either case.
    auto item = New<ItemData>();
    item->ItemType = arg->itemType;
    item->awake = arg->awake;
    item->enhance = arg->enhance;
    if (statUI) statUI->Init(arg->itemData ? arg->itemData : item, 0);
    panel.ShowCollection(item);
    panel.ShowCraft(arg->itemType);
    panel.ShowTrade(arg->itemType);
    ShowComparison();
    if (!panel.ShowSources(arg->itemType)) SetActiveIf(farmingTitle, false);
    ShowTradeCount();
    panel.ShowLevelLimit(*row);
    ShowOptions();
    // The owner's icon has to be awaited, so this part runs as a task of its own and the rest
    // doesn't wait for it.
    Run(ShowOwner());
  }

  void ShowGrowth(const ItemInfoScript& row) {
    int enhance = arg->itemData ? arg->itemData->enhance : arg->enhance,
        awake = arg->itemData ? arg->itemData->awake : arg->awake;
    enhanceText->node().SetActive(enhance > 0);
    enhanceText->SetText(enhance);
    auto& original = transcendObj->node();
    // The original stays hidden and serves only as the pattern. An awakening of 3 makes three
    // visible copies beside it, and 0 makes none.
    original.SetActive(false);
    for (int i = 0; i < awake; ++i) {
      auto& mark = original.Copy(original.Parent());
      mark.SetActive(true);
      Run(Icons::LoadWeaponGradeIconAsync(mark.Get<Image>(), int(row.rarity), Icons::GradeSize::M));
    }
  }
  void ShowTitle(const ItemInfoScript& row) {
    // Needs the actual item, because a type alone can't tell whether it is bound. The global build
    // leaves the mark out.
    bool bound = arg->itemData && arg->itemData->bindType == Defines::ItemBindType::Bind &&
                 !Managers::Device().CheckGlobalBuild();
    // Adds to the title that is already there, so it has to follow panel.Show and must run once
    // only: a second run would append the mark again.
    if (bound) panel.textTitle->text = panel.textTitle->text.Get() + Managers::String().GetString(Bound);
    panel.textTitle->color = GameTexts::GetEquipItemRarityToStringColor(int(row.rarity));
    rarityText->SetText(GameTexts::GetEquipItemRarityToString(int(row.rarity), int(row.itemTier)));
  }

  // With the unit that the tooltip was opened for, or with any that wears something in the same place
  void ShowComparison() {
    // Shared by the unit given in the record and the one picked from the list. It does nothing
    // when the layout has no view to compare in.
    auto compare = [this](const Ref<UnitData>& unit) {
      if (!compareTooltip) return;
      compareTooltip->node().SetActive(true);
      compareTooltip->Init(arg->itemType, unit);
    };
    if (arg->selectUnitdata) compare(arg->selectUnitdata);
    // Gathered once, when the tooltip opens. Both handlers below keep this list, so a unit that
    // puts something on later isn't offered.
    auto wearing = List<Ref<UnitData>>::Empty();
    auto slot = ExtendedHelper::GetItemEquipType(arg->itemType);
    for (auto& unit : ZKUserInfo::my.Units)
      if (ExtendedHelper::GetEquipItemUID(*unit, slot) > 0) wearing.push_back(unit);
    compareBtn->node().SetActive(!wearing.empty());
    if (!unitScrollView) return;
    // When a comparison ends the choice goes back to -1, meaning nobody, so that the same unit can
    // be chosen again.
    if (compareTooltip) compareTooltip->ended.Subscribe(this, [this] { unitScrollView->selectUnit.Set(-1); });
    unitScrollView->selectUnit.Changed().Subscribe(this, [=](int unitID) {
      // The reset to -1 also arrives here, and the test for a positive id lets it pass without a
      // comparison.
      for (auto& unit : wearing)
        if (unitID > 0 && unit->UnitID == unitID) compare(unit);
    });
    compareBtn->clicked.SubscribeFirst(ItemPanel::Window, this, [=, this] {
      unitScrollUI->SetActive(true);
      unitScrollView->SetItemList(wearing);
      // Each opening of the list begins with no unit chosen, whatever was picked before.
      unitScrollView->selectUnit.Set(-1);
    });
    unitScrollCloseBtn->clicked.SubscribeFirst(ItemPanel::Window, this, [this] {
      unitScrollUI->SetActive(false);
      if (compareTooltip) compareTooltip->node().SetActive(false);
    });
  }

  void ShowTradeCount() {
    auto& item = arg->itemData;
    // Shown only for a known, unbound piece of equipment. A negative count means that there is
    // nothing to show.
    bool shown = ExtendedHelper::IsEquipItem(arg->itemType) && item && item->tradeCount >= 0 &&
                 item->bindType != Defines::ItemBindType::Bind;
    if (!tradeCountObj) return;
    tradeCountObj->SetActive(shown);
    // The text tells how many trades are left, not how many were made: with a maximum of 10 and a
    // count of 3 it says 7.
    if (shown)
      tradeCountText->SetText(DataManager::GetConstValue(Defines::ConstDefType::MaxTradeCount) -
                              item->tradeCount);
  }

  void ShowOptions() {
    bool forge = DataManager::CheckPossibleForgeItem(arg->itemType),
         artifact = DataManager::CheckPossibleArtifactItem(arg->itemType);
    SetActiveIf(forgeEndLine, forge);
    SetActiveIf(artifactEndLine, artifact);
    // The fullest source wins: the trade listing, then the item itself, then bare type and id. The
    // empty first branch keeps a hidden view from being filled.
    if (forgeOptionUI) {
      forgeOptionUI->node().SetActive(forge);
      if (!forge) {
      } else if (arg->tradeData) forgeOptionUI->Init(arg->tradeData);
      else if (arg->itemData) forgeOptionUI->Init(arg->itemData);
      else forgeOptionUI->Init(arg->itemType, arg->itemUID);
    }
    if (artifactOptionUI) {
      artifactOptionUI->node().SetActive(artifact);
      // This view takes only type and id, so a listing or itemData makes no difference to it.
      if (artifact) artifactOptionUI->Init(arg->itemType, arg->itemUID);
    }
  }

  // An ignition weapon serves one unit or the units of one region.
  Task<> ShowOwner() {
    auto weapon = Tables().IgnitionWeaponInfo.Find(&IgnitionWeaponInfoScript::itemType, arg->itemType);
    unitObj->SetActive(bool(weapon));
    if (!weapon) co_return unitNameText->SetStringID(0);
    // targetID has two meanings: the id of a unit here, the number of a region in the other
    // branch. It mustn't be read without targetType.
    if (weapon->targetType == Defines::EquipLimitTargetType::UnitID) {
      // The name is set only after the icon task has finished, here and in the other branch.
      co_await Icons::GetBattleSkillIconImage(unitIcon, weapon->targetID, Defines::SkillType::FriendShip,
                                              "_b");
      // Chooses the pattern that the SetText below fills, so the two must stay in this order.
      unitNameText->SetStringID(OfUnit);
      if (auto unit = Tables().UnitInfo.Find(&UnitInfoScript::unitID, weapon->targetID))
        unitNameText->SetText(Managers::String().GetString(unit->nameID));
    } else {
      co_await Icons::LoadRegionTypeAsync(unitIcon, weapon->targetID, "d");
      unitNameText->SetStringID(OfRegion);
      unitNameText->SetText(GameTexts::GetRegionTypeString(Defines::UnitRegionType(weapon->targetID)));
    }
  }
};

static const Registered<PopupDetailToolTipCommon> registered("PopupDetailToolTipCommon");
