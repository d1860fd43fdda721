/*
 * Loads and shows the picture that belongs to an item number. Init hides what was there, raises
 * the turn and starts UpdateImg, which picks one of three ways: a relic prefab, a framed unit
 * piece, or a plain sprite through the virtual ShowPicture. The two prefabs are made on first need
 * and then kept for later items. Since loading is asynchronous, a run compares its own turn with
 * the current one after waiting, and gives way if Init has been called again.
 */
#include "ui/widgets/item_icon.hpp"

#include "model/popups/common.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/popup/item_tooltip.hpp"

// Here, so that it is compiled once and not in every screen.
ResourceIconUI::ResourceIconUI() = default;

static const Registered<ResourceIconUI> resourceIconUI("ResourceIconUI");
static const Registered<ResourceRecycleIconUI> resourceRecycleIconUI("ResourceRecycleIconUI");
static const Registered<RelicIcon> relicIcon("RelicIcon");
static const Registered<BindUnitIcon> bindUnitIcon("BindUnitIcon");

using Defines::ItemType;

namespace {

// Over the whole icon, and a little beyond it.
void Overhang(Node& drawing, const RectTransform& icon) {
  // An icon 150 wide gives 20 beyond each of the four sides; the height plays no part.
  float over = icon.Width() / 7.5f;
  if (auto* rect = drawing.rect()) rect->Stretch(-over, -over, -over, -over);
}

// All jewels of one kind and rarity share a picture; one that no table knows has none.
std::optional<std::int64_t> PictureOf(std::int64_t item) {
  if (ExtendedHelper::GetItemType(item) != ItemType::PetJewel) return item;
  auto row = DataManager::GetItemInfoScriptData(item);
  return row ? std::optional(ExtendedHelper::GetPetJewelResourceItemTypeNum(item, row->rarity)) : std::nullopt;
}

}  // namespace

void ResourceIconUI::Awake() {
  if (!imgIcon) imgIcon.Set(&node().GetOrAdd<Image>());
}
void ResourceIconUI::Start() {
  if (!isToolTip) return;
  imgIcon->touchable = true;
  // The setting is read here and again at the tap: switching it off later silences the tap, but
  // switching it on after Start adds no handler.
  node().GetOrAdd<Button>().clicked.SubscribeFirst(2, this, [this] { if (isToolTip && itemType != 0) ClickButton(); });
}
void ResourceIconUI::ClickButton() { ShowToolTip(node(), toolTipPopupUid_, {.itemType = itemType}); }

bool ResourceIconUI::CheckBindUnitIcon(std::int64_t item) {
  return ExtendedHelper::GetItemType(item) == ItemType::Piece && ExtendedHelper::GetItemType2ID(item) == 5;
}

void ResourceIconUI::Init(std::int64_t item) {
  // A repeated call is skipped only once the picture is marked as done; while isUpdate_ is false
  // the same item starts a new run.
  if (item == itemType && isUpdate_) return;
  // Awake does the same, but Init may be called before it, and Hide needs the image.
  if (!imgIcon) imgIcon.Set(&node().GetOrAdd<Image>());
  itemType = item;
  isUpdate_ = false;
  Hide();
  Run(UpdateImg(++turn_));
}
void ResourceIconUI::Hide() {
  // With iconloadActive off, the former sprite stays visible until the next one replaces it. The
  // relic and the unit piece are hidden in either case.
  if (iconloadActive) imgIcon->SetEnabled(false);
  if (relicIcon_) relicIcon_->node().SetActive(false);
  if (bindUnitIcon_) bindUnitIcon_->node().SetActive(false);
}

Task<> ResourceIconUI::UpdateImg(int turn) {
  if (ExtendedHelper::GetItemType(itemType) == ItemType::AgitRelic) co_return co_await ShowRelic(turn);
  if (CheckBindUnitIcon(itemType)) co_return co_await ShowUnitPiece(turn);
  if (PictureOf(itemType)) co_await ShowPicture();
  // A newer Init has its own run, so this one must touch neither the image nor isUpdate_.
  if (turn != turn_) co_return;
  if (imgIcon) {
    imgIcon->SetEnabled(PictureOf(itemType) && imgIcon->sprite.Get());  // else it would be a plain box
    imgIcon->node().SetActive(true);
  }
  isUpdate_ = true;
}

// The picture number is dereferenced unchecked; UpdateImg calls this only when PictureOf has a
// value.
Task<> ResourceIconUI::ShowPicture() { return Icons::LoadResourceIconAsync(imgIcon, *PictureOf(itemType), scaleType); }
// As a profile, a unit is drawn with the "_b" picture of its friendship skill; other items fall
// back to the base class.
Task<> ResourceRecycleIconUI::ShowPicture() {
  if (profile_ && ExtendedHelper::GetItemType(itemType) == ItemType::Unit)
    return Icons::GetBattleSkillIconImage(imgIcon, ExtendedHelper::GetItemType2ID(itemType),
                                          Defines::SkillType::FriendShip, "_b");
  return ResourceIconUI::ShowPicture();
}

Task<> ResourceIconUI::ShowRelic(int turn) {
  if (!relicIcon_) {
    auto made = co_await Managers::Resource().Instantiate("common/equip", "AgitRelic", &node());
    if (!made) co_return;
    // The fresh copy isn't stored yet, so without this it would remain as a child that nobody
    // holds.
    if (turn != turn_) co_return made->Destroy();            // another item is shown by now
    relicIcon_ = made->Get<RelicIcon>();
  }
  if (!relicIcon_) co_return;
  Overhang(relicIcon_->node(), *node().rect());
  imgIcon->SetEnabled(false);
  relicIcon_->Init(itemType, false, Define::AgitRelicResult::None);
  co_await NextFrame();
  // During the frame's wait another item may have been chosen or the relic destroyed, so both are
  // checked before it is made visible.
  if (turn != turn_ || !relicIcon_) co_return;
  relicIcon_->node().SetActive(true);
  node().SetActive(true);
  isUpdate_ = true;
}

Task<> ResourceIconUI::ShowUnitPiece(int turn) {
  imgIcon->SetEnabled(false);
  // Set before the loading, so that Init with the same item doesn't start a second run meanwhile.
  isUpdate_ = true;
  if (!bindUnitIcon_) {
    auto made = co_await Managers::Resource().Instantiate("common/equip", "BindUnitIcon", &node());
    if (!made) co_return;
    if (turn != turn_) co_return made->Destroy();
    bindUnitIcon_ = made->Get<BindUnitIcon>();
  }
  if (!bindUnitIcon_) co_return;
  bindUnitIcon_->node().SetActive(true);
  co_await bindUnitIcon_->InitIcon(itemType, scaleType);
}

void RelicIcon::Start() {
  auto* button = node().Get<Button>();
  if (!button) return;
  button->clicked.SubscribeFirst(0.3, this, [this] {
    auto* canvas = node().GetInParents<Canvas>();
    // No tooltip opens until Init has given an item; the field starts at -1.
    if (relicitemType_ < 1 || !canvas) return;
    auto at = canvas->Root().ToScreen(node().WorldPosition());
    auto arg = New<PBToolTipTouchOff>();
    arg->type = Define::ETOOLTIP_TYPE::PopupRelicTooltip;
    arg->position = {at.x, at.y, 0};
    arg->itemType = relicitemType_;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupToolTipTouchOff, arg, false);
  });
}
void RelicIcon::Init(std::int64_t item, bool slotback, Define::AgitRelicResult fusionResult) {
  relicitemType_ = item;
  if (slotback)
    Run(Icons::Show(relicSlotback,
                    Icons::Named("ui/scene/agit", "agit_relic_gradebx_{}", int(DataManager::GetItemRarityEnum(item)))));
  else if (relicSlotback) relicSlotback->SetEnabled(false);
  if (fusionResult == Define::AgitRelicResult::Keep && goodEffect) goodEffect->SetActive(true);
  if (fusionResult == Define::AgitRelicResult::Success && grateEffect) grateEffect->SetActive(true);
  Run(Icons::LoadResourceIconRelicAsync(relicSlotIcon, relicPatternIcon, item));
}

Task<> BindUnitIcon::InitIcon(std::int64_t item, Icons::Scale scale) {
  // The piece carries its unit in the third part of its number; from that the unit's own item
  // number is built.
  auto unit = ExtendedHelper::GetItemTypeNum(ItemType::Unit, ExtendedHelper::GetItemType3ID(item));
  co_await Icons::LoadResourceIconAsync(iconImg, unit, scale);
  // Indexed by Icons::Scale, so the order here must match that enum.
  static constexpr const char* sizes[] = {"s", "m", "l"};
  auto frame = fmt::format("{}_{}_{}", sizes[int(scale)], int(ExtendedHelper::GetItemType(item)),
                           ExtendedHelper::GetItemType2ID(item));
  // The rarity in the frame's name is the unit's, not the piece's.
  if (ResourceIconUI::CheckBindUnitIcon(item)) frame += fmt::format("_{}", int(DataManager::GetItemRarityEnum(unit)));
  co_await Icons::LoadBindUnitIconImage(backImg, frame);
}
