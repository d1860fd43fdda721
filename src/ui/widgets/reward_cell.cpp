/*
 * Stores what a reward cell is to show and draws it into those widgets that the template has. The
 * Init calls of RewardCell fill the shared fields first and then call InitCustomValue, where
 * ResourceRewardUI draws picture, name, frame, amounts, growth and marks in one pass. After that,
 * the SetCount, SetEnhance, SetAwake and UpdateUI calls of ResourceRewardUI change only amount,
 * level and stars, so they count on an earlier Init for the item type. Star pictures load
 * asynchronously, and starTurn_ tells a load that has been overtaken to stop.
 */
#include "ui/widgets/reward_cell.hpp"

#include "core/zelv_setting.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/stats.hpp"
#include "state/equipment/equipment.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"
#include "ui/popup/item_tooltip.hpp"
#include "ui/text/time_left.hpp"

// Here, so that they are compiled once and not in every screen.
RewardCell::RewardCell() = default;
ResourceRewardUI::ResourceRewardUI() = default;

static const Registered<ResourceRewardUI> resourceRewardUI("ResourceRewardUI");
static const Registered<ResourceRecycleRewardUI> resourceRecycleRewardUI("ResourceRecycleRewardUI");

using Defines::ItemType;

// What all cells show ---------------------------------------------------------------------------

void RewardCell::Start() {
  // Without tooltips no button is added, as it would catch the touch. A button that the template
  // brings is still subscribed to, and isToolTip is asked again at the click.
  if (!isToolTip && !node().Get<Button>()) return;  // a touch is for what the cell lies on
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this] { if (isToolTip && itemType != 0) ClickButton(); });
}

void RewardCell::Init(std::int64_t item, std::int64_t amount, int enhanced, int awaken, std::int64_t uid) {
  enhance = enhanced;
  awake = awaken;
  itemType = item;
  itemUID = uid;
  // Comes after itemType is set, because a subclass may convert the amount by the item's type, as
  // ResourceRewardAdvanceUI does.
  TakeAmount(amount);
  InitCustomValue();
}
void RewardCell::Init(const Ref<ItemData>& item) {
  if (item) Init(item->ItemType, item->ItemCount, item->enhance, item->awake, item->ItemUID);
  else ClearUI();
}
// The maximum comes before the minimum. Both have the same type, so the compiler accepts them
// swapped.
void RewardCell::InitMaxMin(std::int64_t item, std::int64_t max, std::int64_t min, int enhanced, int awaken) {
  itemType = item;
  enhance = enhanced;
  awake = awaken;
  minValue = min;
  maxValue = max;
  InitCustomValue();
}

void RewardCell::ClearUI() {
  SetShown(enhanceText, false);
  if (enhanceObj) enhanceObj->SetActive(false);
  // Goes to the subclass, since each kind of cell keeps its stars in its own way.
  HideStars();
  if (rarityImage) rarityImage->SetEnabled(false);
}

bool RewardCell::ShowIcon() {
  bool filled = itemType != 0;
  // Turns the amounts on for a filled cell, so whatever hides a single one of them has to run
  // after this.
  for (auto* text : {&textCount, &textCompareCount, &textCountMinMax}) SetShown(*text, filled);
  if (!defaultUI) return filled;
  if (filled) {
    defaultUI->Init(itemType);
    defaultUI->imgIcon->touchable = true;
  }
  defaultUI->node().SetActive(filled);
  return filled;
}

void RewardCell::ShowName(const Ref<ItemInfoScript>& row) {
  if (!row) return;
  if (ExtendedHelper::GetItemType(row) == ItemType::Piece && defaultUI) {
    // Rounds to hundredths: with the default settings the width is 1.119 * 84 = 93.996, so 94, and
    // the height 0.8867 * 106 = 93.9902, so 93.99.
    auto stretched = [](float rate, int side) { return std::nearbyint(rate * float(side) * 100) / 100; };
    auto& icon = defaultUI->node().GetOrAdd<RectTransform>();
    // Differing anchors mean that the picture's width follows its parent, so a fixed size must not
    // be set on it.
    bool fillsCell = icon.AnchorMin().x != icon.AnchorMax().x;   // whatever size that has
    if (!fillsCell)
      icon.SetSize({stretched(PIECE_STRETCH_RATE->x, rectwidth), stretched(PIECE_STRETCH_RATE->y, rectheight)});
  }
  if (!textName) return;
  textName->SetPlain(Managers::String().GetString(row->nameID));
  textName->SetColor(ZelvSetting::Instance().GetEquipItemRarityColor(int(row->rarity)));
}
void RewardCell::ShowRarity(const Ref<ItemInfoScript>& row) {
  if (!rarityImage) return;
  // Frames count from 0 and end at 5: rarity 3 gives weapon_gradebx_2, and rarities from 6 on
  // share weapon_gradebx_5. An item without a row gets the plain frame.
  auto frame = row ? Icons::Named("ui/resource/weapon", "weapon_gradebx_{}", std::min(5, int(row->rarity) - 1))
                   : Icons::Named("ui/resource/weapon", "weapon_bx_10");
  Run(Icons::Show(rarityImage, frame));
}

void RewardCell::SetEnhance() {
  if (!enhanceText) return;
  bool shown = enhance >= 1 && useEnhance;
  enhanceText->SetText(enhance);
  enhanceText->node().SetActive(shown);
  if (enhanceObj) enhanceObj->SetActive(shown);
}
// Needs awakeObj to be there. ClearStars leaves that template hidden and a copy starts out the
// same, so the copy is switched on here.
Image& RewardCell::AddStar() {
  auto& star = awakeObj->node().Copy(awakeObj->node().Parent());
  star.SetActive(true);
  return *star.Get<Image>();
}

Color RewardCell::Warning(std::int64_t held, bool ownColor, Color color) const {
  // Having exactly enough is no shortage: with 10 needed, 9 is red and 10 is not.
  if (held < requireValue) return ZelvSetting::Instance().RED;
  return ownColor ? color : Color();
}
void RewardCell::ShowCompared(std::int64_t held) {
  if (!textCompareCount) return;
  auto needed = Extension::ValueToString(requireValue), has = Extension::ValueToString(held);
  if (flipValue) textCompareCount->SetText(needed, has);
  else textCompareCount->SetText(has, needed);
  textCompareCount->SetColor(Warning(held, useChangeCompareColor, compareColor));
}
void RewardCell::ShowRange(std::string from, std::string to) {
  if (!textCountMinMax) return;
  // Only string 1 is replaced, so a template that names another string keeps it.
  if (textCountMinMax->stringID == 1) textCountMinMax->stringID = 16168;
  textCountMinMax->SetText(from, to);
}
void RewardCell::SetColor(Color color) {
  if (textCompareCount) textCompareCount->SetColor(color);
  if (textCount) textCount->SetColor(useDefaultColor ? defaultColor.value : color);
}

// Only the player's own jewels are known to fit somebody.
void RewardCell::ShowJewelMarks() {
  petJewel = ExtendedHelper::GetItemType(itemType) == ItemType::PetJewel;
  if (petaParent) petaParent->SetActive(petJewel);
  // The marks below are drawn only if the template has all four links.
  if (!petJewel || itemUID <= 0 || !regionImage || !classImage || !unitImage || !unitIconObj) return;
  auto jewel = ZKUserInfo::GetPetJewelData(itemUID);
  // The fallbacks hide all three marks. Class 0 is a real class, so "none" has to be negative
  // there, while region and unit use 0 for it.
  int region = jewel ? int(jewel->limitRegion) : 0, unitClass = jewel ? int(jewel->limitUnitClass) : -2,
      unit = jewel ? jewel->limitUnitID : 0;
  auto row = Tables().PetJewel.Find(&PetJewelScript::jewelItemType, itemType);
  // A jewel whose stat counts for the account is not bound to anybody, so its limits stay hidden.
  bool forAll = row && ExtendedHelper::IsConditionStat(row->AccountStatType);
  regionImage->node().SetActive(region > 0 && !forAll);
  classImage->node().SetActive(unitClass >= 0 && !forAll);
  unitIconObj->SetActive(unit > 0 && !forAll);
  if (region > 0) Run(Icons::LoadRegionTypeAsync(regionImage, region, "a"));
  if (unitClass >= 0) Run(Icons::LoadClassTypeIconAsync(classImage, Defines::EUNIT_CLASS_TYPE(unitClass), "a"));
  if (unit > 0) Run(Icons::GetBattleSkillIconImage(unitImage, unit, Defines::SkillType::FriendShip, "_b"));
}

// Rewards ---------------------------------------------------------------------------------------

void ResourceRewardUI::InitCustomValue() {
  if (resourceObj)
    for (std::size_t i = 0; i < resourceObj->ChildCount(); ++i) resourceObj->ChildAt(i).Destroy();
  // Before the return for the empty cell, so that a time mark left by the previous item is looked
  // at again there too.
  ShowTime();
  if (!ShowIcon()) return;
  auto row = DataManager::GetItemInfoScriptData(itemType);
  ShowName(row);
  ShowRarity(row);

  // The lookup is skipped when nothing compares with it; the 0 is then never shown.
  auto held = textCompareCount || compareWarning ? ZKUserInfo::GetResourceValue(itemType) : 0;
  ShowCompared(held);
  // Has to follow ShowIcon, which turned the text on. A negative requirement hides it, while 0 is
  // still written.
  SetShown(textCompareCount, requireValue >= 0);

  // Also stops a ShowStars that is still waiting for its picture, which would otherwise add its
  // stars to these.
  ClearStars();
  bool equipment = row && ExtendedHelper::GetItemType(row) == ItemType::Equipment;
  if (enhanceObj) enhanceObj->SetActive(equipment && enhance > 0);
  if (enhanceText && equipment) {
    enhanceText->SetText(enhance);
    enhanceText->node().SetActive(enhance > 0);
  }
  // Here the copies are made at once and each loads its own picture, so awake = 3 starts three
  // loads. ShowStars loads once and copies afterwards.
  for (int i = 0; awakeObj && equipment && i < awake; ++i) {
    auto& star = AddStar();
    awakeList_.push_back(&star.node());
    Run(Icons::LoadWeaponGradeIconAsync(&star, int(row->rarity), Icons::GradeSize::M));
  }

  if (textCount) {
    textCount->SetText(convertedUnitK ? Extension::ValueToString(requireValue, "K")
                                      : Extension::ValueToString(requireValue));
    textCount->node().SetActive(requireValue >= 0);
    if (compareWarning) textCount->SetColor(Warning(held, useDefaultColor, defaultColor));
  }
  ShowRange(Extension::ValueToString(minValue), Extension::ValueToString(maxValue));
  ShowJewelMarks();
  ShowUnitStat(row);
}

void ResourceRewardUI::ShowTime() {
  if (!timeRewardObj) return;
  bool immediate = ExtendedHelper::GetItemType(itemType) == ItemType::ImmediateClearReward;
  timeRewardObj->SetActive(immediate);
  // For this item type the third part of the ID holds the hours.
  if (immediate && timeRewardText) ShowHours(*timeRewardText, ExtendedHelper::GetItemType3ID(itemType));
}
void ResourceRewardUI::ShowUnitStat(const Ref<ItemInfoScript>& row) {
  auto stat = ZKUserInfo::GetEquipUnitStatByItemUID(itemUID);
  // An item without a row passes as legendary, so its stat decides alone.
  bool legend =
      !row || (ExtendedHelper::GetItemType(row) == ItemType::Equipment && row->rarity == Defines::ItemRarity::Legend);
  if (unitStatParent) unitStatParent->SetActive(stat && legend);
  if (!stat || !legend || !unitStatImage) return;
  unitStatImage->node().SetActive(stat->unitID > 0);
  Run(Icons::GetBattleSkillIconImage(unitStatImage, stat->unitID, Defines::SkillType::FriendShip, "_b"));
}

void ResourceRewardUI::ClearStars() {
  // Makes the turn number of any running ShowStars outdated.
  ++starTurn_;
  for (auto& star : std::exchange(awakeList_, {})) if (star) star->Destroy();
  if (awakeObj) awakeObj->node().SetActive(false);
}
// The stars take the picture of the first one, so it comes before them.
Task<> ResourceRewardUI::ShowStars(int turn) {
  ClearStars();
  // ClearStars has just raised the turn, so the one passed in is already old. From 4, SetAwake
  // passes 5 and ClearStars makes it 6; a second call during the load ends at 8, and the first
  // one, holding 6, stops.
  turn = starTurn_;
  auto row = DataManager::GetItemInfoScriptData(itemType);
  if (!row) co_return;
  co_await Icons::LoadWeaponGradeIconAsync(awakeObj, int(row->rarity), Icons::GradeSize::M);
  // The wait may have outlasted both this turn and the template image.
  if (turn != starTurn_ || !awakeObj) co_return;
  for (int i = 0; i < awake; ++i) awakeList_.push_back(&AddStar().node());
}

void ResourceRewardUI::UpdateUI() {
  SetCount();
  SetEnhance();
  SetAwake();
}
// Takes over growth and amount but not the item type, so it must be the item that the cell already
// shows.
void ResourceRewardUI::UpdateUI(const ItemData& item) {
  awake = item.awake;
  enhance = item.enhance;
  itemCount = item.ItemCount;
  UpdateUI();
}
bool ResourceRewardUI::SetCount(std::int64_t amount) {
  if (amount == itemCount) return false;
  itemCount = amount;
  SetCount();
  return true;
}
bool ResourceRewardUI::SetEnhance(int level) {
  if (level == enhance) return false;
  enhance = level;
  SetEnhance();
  return true;
}
bool ResourceRewardUI::SetAwake(int stars) {
  if (stars == awake) return false;
  awake = stars;
  SetAwake();
  return true;
}
void ResourceRewardUI::SetCount() {
  if (!textCount) return;
  // Equipment shows no amount. Whenever the text is hidden, itemCount becomes -1, so the next
  // SetCount with 0 or more counts as a change and draws again.
  bool shown = itemCount > 0 && useCount && ExtendedHelper::GetItemType(itemType) != ItemType::Equipment;
  textCount->node().SetActive(shown);
  if (shown)
    textCount->SetText(convertedUnitK ? Extension::ValueToString(itemCount, "K") : Extension::ValueToString(itemCount));
  else itemCount = -1;
}

void ResourceRewardUI::ClickButton() {
  ShowToolTip(node(), toolTipPopupUid_, {.itemType = itemType, .itemUID = itemUID, .awake = awake, .enhance = enhance});
}
