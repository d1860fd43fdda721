/*
 * Shows one recipe with its result, costs and possible count, and sends the request that makes it.
 * Init stores the recipe, draws the result and calls Recount, which offers the payable range to
 * the count picker; each count told by the picker redraws the materials a moment later. A chosen
 * piece of equipment changes the cost, a chosen unit changes the stats, and both go into the
 * request. The craft button leads through UnitFits and Craft to Make, which fires OnCrafted. Init
 * needs to have stored a recipe before Cost, Possible or Craft run, as they read it straight away.
 */
#include "screens/items/craft_info.hpp"

#include "core/notices.hpp"
#include "model/popups/items.hpp"
#include "model/rules/items.hpp"
#include "model/rules/times.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/items/recipes.hpp"
#include "state/seasons.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_stats.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/buttons.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

void ItemCraftInfoUI::Start() {
  WireUnits();
  maxBtn->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
  // Another piece may mean another cost, so everything is counted again, starting from one.
  materialScrollView->OnEquipmentChosen.Subscribe(this, [this](std::int64_t uid) {
    chosenUID_ = uid;
    Recount(1);
  });
  transmissionMaterialBtn->clicked.SubscribeFirst(0.5, this, [this] {
    auto costs = New<PBTransmissionMaterialInfo>();
    costs->materialList = Recipes::TransmissionCosts(*recipe_);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupTransmissionMaterialInfo, costs);
  });
  // When UnitFits returns false it has already opened the unit list or a warning, and the
  // warning's yes calls Craft itself.
  craftBtn->clicked.SubscribeFirst(1, this, [this] {
    if (UnitFits()) Craft();
  });
  // Whatever the player gains or spends can change what is payable. The present count is passed on
  // so that the choice isn't lost, and before a recipe is chosen there is nothing to count.
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {
    if (recipe_) Recount(count.Count());
  });
}

void ItemCraftInfoUI::Init(const Ref<ItemCraftScript>& recipe) {
  recipe_ = recipe;
  // The piece was chosen for the former recipe. It is forgotten before Recount, which would
  // otherwise reckon with it.
  chosenUID_ = 0;
  emptyObj->SetActive(!recipe);
  craftInfoOBj->SetActive(bool(recipe));
  unitListObj->SetActive(false);
  if (!recipe) return;
  materialScrollView->ClearItem();
  ShowThing();
  // No unit is chosen yet. The watcher set up in WireUnits takes this as a change like any other:
  // it renews the unit's display and the stats and closes the list.
  unitScrollView->selectUnit.Set(-1);
  Recount(1);
}

// What it makes ---------------------------------------------------------------------------------

void ItemCraftInfoUI::ShowThing() {
  auto row = DataManager::GetItemInfoScriptData(recipe_->resultType);
  if (!row) return;
  titleText->SetStringID(row->nameID, GameTexts::GetEquipItemRarityToStringColor(int(row->rarity)));
  rarityText->node().SetActive(ExtendedHelper::GetItemType(recipe_->resultType) == ItemType::Equipment &&
                               row->rarity > ItemRarity::Rare);
  rarityText->SetPlain(GameTexts::GetEquipItemRarityToString(int(row->rarity), int(row->itemTier)));
  craftIcon->Init(recipe_->resultType);
  auto group = ExtendedHelper::GetItemEquipGroupType(recipe_->resultType);
  statUI->node().SetActive(group == ItemEquipGroupType::EquipWeapon || group == ItemEquipGroupType::EquipArmor);
  failNotice->node().SetActive(recipe_->failFrequency != 0);
  // UnitFits and Craft make the same test, so a unit is asked for just where this button lets one
  // be chosen.
  unitSelectBtn->node().SetActive(DataManager::CheckExistUnitOnlyStat(recipe_->resultType));
  UpdateStat();
}
void ItemCraftInfoUI::UpdateStat() {
  // ShowThing has to switch statUI on or off before it calls this, because a hidden one is not
  // filled.
  if (!recipe_ || !statUI->node().ActiveSelf()) return;
  ItemData made;
  made.ItemType = recipe_->resultType;
  made.awake = recipe_->awake;
  made.enhance = recipe_->enhance;
  // With no unit chosen, selectUnit is -1, which is passed on as 0.
  statUI->Init(made, std::max(0, int(unitScrollView->selectUnit)));
}

void ItemCraftInfoUI::WireUnits() {
  unitSelectBtn->clicked.Subscribe(this, [this] { SetUnitList(); });
  unitScrollBackBtn->clicked.Subscribe(this, [this] { unitListObj->SetActive(false); });
  unitScrollView->selectUnit.Watch(this, [this](int unit) {
    unitSelectUI->Init(unit);
    UpdateStat();
    unitListObj->SetActive(false);
  });
}
void ItemCraftInfoUI::SetUnitList() {
  auto units = ZKUserInfo::GetLegendUnits();
  unitListObj->SetActive(true);
  unitScrollNoneObj->SetActive(units.empty());
  unitScrollView->SetItemList(units);
}

// What it takes ---------------------------------------------------------------------------------

std::optional<StepCost> ItemCraftInfoUI::Cost() const {
  auto chosen = ZKUserInfo::GetItemInfo(chosenUID_);
  // Without its piece such a recipe has no cost. Recount then gives the reason on the button, and
  // Possible returns 0.
  if (Recipes::NeedsEquipment(*recipe_) && !chosen) return {};
  return Recipes::IsTransmission(*recipe_) ? Recipes::TransmissionCost(*recipe_, *chosen) : Recipes::CostOf(*recipe_);
}
// How often the recipe can be paid for, up to a limit: one where a piece of equipment is used up,
// since only one is chosen at a time, and CraftMaxCount otherwise.
int ItemCraftInfoUI::Possible() const {
  auto cost = Cost();
  int most = Recipes::NeedsEquipment(*recipe_) ? 1 : int(DataManager::GetConstValue(ConstDefType::CraftMaxCount));
  return cost ? cost->PayableTimes(most) : 0;
}
void ItemCraftInfoUI::Recount(int wanted) {
  constexpr int ChooseEquipment = 39158;
  int possible = Possible();
  TellWhyOff(*craftBtn, Cost() ? 0 : ChooseEquipment);
  // The callback keeps this call's limit, so a new limit needs a new Offer. With 3 possible, a
  // count of 1 switches minus off and leaves plus and max on; a count of 3 does the reverse. With
  // 0 possible the craft button is off.
  count.Offer(1, possible, [this, possible](int chosen) {
    countText->SetText(chosen);
    craftBtn->interactable = possible > 0;
    count.minus->interactable = chosen > 1;
    for (auto* button : {&count.plus, &maxBtn}) (*button)->interactable = chosen < possible;
    UpdateMaterialsSoon();
  });
  if (wanted > 1) count.Set(wanted);
}

// Once things have been quiet for a moment: a slider tells many counts.
void ItemCraftInfoUI::UpdateMaterialsSoon() { Run(UpdateMaterialsLater(++updates_)); }
// Each call gets a higher turn, and only the latest still equals updates_ after the wait. If turns
// 8, 9 and 10 start within a tenth of a second, only 10 redraws. The recipe is tested again
// because Init may have cleared it meanwhile.
Task<> ItemCraftInfoUI::UpdateMaterialsLater(int turn) {
  co_await Seconds(0.1);
  if (turn == updates_ && recipe_) UpdateMaterials();
}
void ItemCraftInfoUI::UpdateMaterials() {
  constexpr int ChooseEquipment = 71372, Materials = 19872;
  bool equipment = Recipes::NeedsEquipment(*recipe_), transmission = Recipes::IsTransmission(*recipe_);
  std::vector<CraftMaterial> materials;
  if (equipment) materials.push_back({.usesEquipment = recipe_, .chosenUID = chosenUID_});
  // A transmission shows its costs only once a piece is chosen, as they depend on it. Other
  // recipes show them before that, too.
  auto cost = transmission ? Cost() : Recipes::CostOf(*recipe_);
  if (cost)
    for (auto& price : cost->All())
      materials.push_back({.itemType = price.itemType, .count = price.count * count.Count()});
  materialScrollView->SetItemList(materials);

  forgeHelpText->SetStringID(equipment ? ChooseEquipment : Materials);
  countInfoObj->SetActive(!equipment);
  textBoxObj->SetActive(recipe_->greatSuccessFrequency != 0);
  transmissionTextBoxObj->SetActive(transmission);
  transmissionMaterialBtn->node().SetActive(transmission);
  auto chosen = ZKUserInfo::GetItemInfo(chosenUID_);
  bool forged = chosen && DataManager::CheckPossibleForgeItem(chosen->ItemType);
  forgeOptionUI->node().SetActive(forged);
  if (forged) forgeOptionUI->Init(*chosen);
}
void ItemCraftInfoUI::OpenTutorialTooltip() {
  // Index 1 is the second entry, hence the test for more than one.
  if (materialScrollView->GetItemCount() > 1) materialScrollView->GetItem()[1]->TooltipOpen();
}

// Making it -------------------------------------------------------------------------------------

bool ItemCraftInfoUI::UnitFits() {
  constexpr int ChooseUnit = 71507;
  if (!DataManager::CheckExistUnitOnlyStat(recipe_->resultType)) return true;
  int unit = unitScrollView->selectUnit;
  // Covers the -1 that Init sets. The list is opened along with the message, so the player can
  // choose at once.
  if (unit < 1) {
    SetUnitList();
    ShowPush(ChooseUnit);
    return false;
  }
  ItemData made;
  made.ItemType = recipe_->resultType;
  made.awake = recipe_->awake;
  auto stat = RegionStatOf(made);
  auto region = RegionOfUnit(unit);
  // Only two known regions that differ bring up the warning. If either is None, there is nothing
  // to compare and the unit fits.
  if (stat.region == UnitRegionType::None || region == UnitRegionType::None || stat.region == region) return true;
  auto warning = New<PBCraftUnitSelect>();
  warning->unitID = unit;
  warning->regionStatType = {stat.stat, stat.value};
  // The panel may be gone by the time of the answer, so it is held by a handle and tested. Yes
  // goes straight to Craft, since UnitFits would only ask again.
  warning->subjectYes = [self = Handle<ItemCraftInfoUI>(this)] {
    if (self) self->Craft();
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupCraftUnitSelect, warning);
  return false;
}
void ItemCraftInfoUI::Craft() {
  // The unit is sent as 0 where the result has no stat that depends on one.
  int unit = DataManager::CheckExistUnitOnlyStat(recipe_->resultType) ? int(unitScrollView->selectUnit) : 0;
  if (!Recipes::NeedsEquipment(*recipe_)) MakeSeveral();
  else if (Recipes::IsTransmission(*recipe_))
    Run(Make(ItemTransmissionEquipConditionReq(recipe_->craftID, chosenUID_, unit)));
  else Run(Make(ItemCraftEquipConditionReq(recipe_->craftID, chosenUID_, unit)));
}

// It is asked first, but for the weeks in which the player doesn't want that.
void ItemCraftInfoUI::MakeSeveral() {
  auto week = ZKUserInfo::GetSeasonData(SeasonType::Week);
  bool over = !week || Extension::IsTimeOver(week->endTime);
  if (over) ZKUserInfo::CheckSeasonEndTime();
  // Made before the question, so yes sends the very count that was asked about, even if the picker
  // has moved since.
  auto request = ItemCraftReq(recipe_->craftID, count.Count());
  // The stored number is that of the week in which the player turned the question off. With 12
  // stored, week 12 sends at once and week 13 asks again. Without a running week it is always
  // asked.
  if (!over && Prefs::GetInt(ZKUserInfo::CRAFT_WEEK_KEY) == week->seasonCount) return void(Run(Make(request)));
  auto question = New<PBCraftYesNo>();
  question->craftItemName = titleText->text()->text.Get();
  // A resultCount of 0 counts as one: 3 crafts show 3, and with a resultCount of 5 they show 15.
  question->craftCount = count.Count() * std::max(recipe_->resultCount, 1);
  question->subjectYes = [self = Handle<ItemCraftInfoUI>(this), request] {
    if (self) self->Run(self->Make(request));
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupCraftYesNo, question);
}
template <class Packet>
Task<> ItemCraftInfoUI::Make(Request<Packet> request) {
  auto answer = co_await asked_.Send(request);
  // Any other answer fires nothing, so listeners hear only of crafts that went through.
  if (answer == Errors::S_OK) OnCrafted.Fire(answer->craftResult);
}

static const Registered<ItemCraftInfoUI> registered("ItemCraftInfoUI");
