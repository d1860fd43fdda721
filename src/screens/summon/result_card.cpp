/*
 * Runs a single card of a draw, from its cover to its open face. Set has to come first, as it
 * stores the item and decides on the cover; Enter then makes the card visible and lets taps count.
 * A tap on an open card shows a tooltip, on a covered item it leads through Open to Reveal, and on
 * a ticket to Choose, which replaces the drawn item with the chosen one. Both of these end in
 * Uncover and fire onOpenItem, so that a listener learns what has been seen.
 */
#include "screens/summon/result_card.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/popups/summon.hpp"
#include "model/rules/item_numbers.hpp"
#include "ui/items/featured_item.hpp"
#include "screens/summon/pick_slots.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/summon/banners.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/item_tooltip.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

static ItemRarity RarityOf(const GachaItemInfo& drawn) {
  return DataManager::GetItemRarityEnum(drawn.itemData->ItemType);
}

// Asks the item that the card holds now, so the answer turns to false once Choose has put the
// chosen item in the ticket's place.
bool GachaResultUI::IsTicket() const {
  return ExtendedHelper::GetItemType(drawn_->itemData) == ItemType::MultiSelectGacha;
}

void GachaResultUI::Start() {
  node().GetOrAdd<Button>().clicked.SubscribeFirst(1.5, this, [this] { Tap(); });
  // The event isn't addressed to a card, so chooses_ makes sure that only the one whose choice is
  // under way takes the answer. An empty group leaves chosen_ null, which Choose treats as no
  // choice.
  Managers::Server().Events().OnConfirmMultiSelectGachaAck.Subscribe(
      this, [this](const Ref<GachaItemInfoGroup>& group) {
        if (chooses_ && !group->listGachaItemInfo.empty()) chosen_ = group->listGachaItemInfo[0];
      });
}

void GachaResultUI::Set(const Ref<GachaItemInfo>& drawn, const Ref<GachaInfoScript>& banner) {
  drawn_ = drawn;
  banner_ = banner;
  rarity_ = RarityOf(*drawn);
  isOpen_ = rarity_ < ItemRarity::Legend;
  // A disguised ancient lies under the legend's cover: ancient becomes false below, so legendCover
  // is shown and ancientCover is not. Reveal gives it away with a flash.
  disguised_ = rarity_ == ItemRarity::Ancient && ZKUserInfo::IsDisguised(*drawn);
  bool ancient = rarity_ == ItemRarity::Ancient && !disguised_;
  legendCover->node().SetActive(!isOpen_ && !ancient);
  ancientCover->node().SetActive(!isOpen_ && ancient);
  for (auto* effect : {&effNormal, &effHero, &effLegend, &effAncient, &effAncientUpgradeOpen})
    (*effect)->SetActive(false);
  // Invisible until Enter, though its face is filled in already.
  node().GetOrAdd<CanvasGroup>().alpha = 0;
  ShowFace();
}

void GachaResultUI::ShowFace() {
  auto itemType = drawn_->itemData->ItemType;
  auto row = DataManager::GetItemInfoScriptData(itemType);
  bool isUnit = ExtendedHelper::GetItemType(itemType) == ItemType::Unit;
  auto rarity = isUnit ? rarity_ : RarityOf(*drawn_);        // who comes for a ticket is shown as rare as that was
  auto unit = isUnit ? DataManager::GetUnitInfo(ExtendedHelper::GetItemType2ID(itemType)) : nullptr;
  nameText->SetPlain(NameOf(itemType));
  rarityText->SetPlain(GameTexts::GetEquipItemRarityToString(int(rarity), row && !isUnit ? int(row->itemTier) : 0));
  rarityText->SetColor(GameTexts::GetEquipItemRarityToStringColor(int(rarity)));
  newObj->SetActive(drawn_->isNew);
  Run(Icons::Show(rarityCover, Icons::Named("ui/scene/quorvel", "quorvel_gradebx_{}", int(rarity))));
  classIcon->node().SetActive(isUnit);
  bool isWeapon = ExtendedHelper::GetItemType(itemType) == ItemType::Equipment;
  rarityWeaponCover->node().SetActive(isWeapon);
  if (isWeapon)
    Run(Icons::Show(rarityWeaponCover, Icons::Named("ui/scene/quorvel", "quorvel_weapongrade_{}", int(rarity))));
  if (unit) {
    Run(Icons::LoadUnitProfileIcon(image, unit->unitID, "3"));
    Run(Icons::LoadRegionTypeAsync(regionIcon, unit->regionType, "a"));
    Run(Icons::LoadClassTypeIconAsync(classIcon, unit->classType, "a"));
  } else Run(Icons::LoadResourceIconAsync(image, itemType, Icons::Scale::Large));
  // For a unit the call is skipped, so it can't replace the region icon requested above. For other
  // items ShowWhoWears both fills the icon and tells whether there is anything to show.
  regionIcon->node().SetActive(isUnit || ShowWhoWears(regionIcon, itemType, "a"));
  // ShowFace runs a second time when a ticket becomes the chosen item; without clearing, the chips
  // of the first run would stay.
  rewards_.Clear();
  for (auto& item : drawn_->rewardData)
    if (ExtendedHelper::GetItemType(item) != ItemType::MultiSelectGacha)
      rewards_.Add().rewardUI->Init(item->ItemType, item->ItemCount);
}
void GachaResultUI::StartRewardEffect() {
  for (auto* chip : node().GetAllInChildren<GachaRewardUI>()) chip->rewardEffect->SetActive(true);
}

Task<> GachaResultUI::Enter() {
  constexpr float FadeSeconds = 0.3f;
  auto& group = node().GetOrAdd<CanvasGroup>();
  if (isOpen_) Tweens::Fade(group, 1, FadeSeconds);
  else group.alpha = 1;                                      // a cover is there at once
  co_await Seconds(FadeSeconds);
  // Taps in the 0.3 seconds before this are ignored. Cards above Hero get neither of the two
  // effects below, since theirs come with the turning.
  entered_ = true;
  effHero->SetActive(rarity_ == ItemRarity::Hero);
  effNormal->SetActive(rarity_ < ItemRarity::Hero);
  if (isOpen_) StartRewardEffect();
}

// Turning ------------------------------------------------------------------------------------------------

void GachaResultUI::Tap() {
  if (!entered_ || chooses_) return;
  if (isOpen_) return ShowToolTip(node(), tooltip_, {.itemType = drawn_->itemData->ItemType});
  IsTicket() ? Run(Choose()) : Open();
}
void GachaResultUI::Open() {
  if (!entered_ || isOpen_ || IsTicket()) return;
  // Set before the animation starts, so that a second call while it runs does nothing.
  isOpen_ = true;
  Run(Reveal());
}
// What is new is presented first, and its card lies open behind it.
Task<> GachaResultUI::Reveal() {
  // A new item fires onOpenItem after 0.5 seconds and loses its cover after 1, so whatever
  // presents it can lie over the card by then. A known one loses its cover at once and fires after
  // 0.5. A disguise adds the second of Flash in front.
  if (disguised_) co_await Flash();
  (rarity_ == ItemRarity::Ancient ? effAncient : effLegend)->SetActive(true);
  if (!drawn_->isNew) Uncover();
  co_await Seconds(0.5);
  onOpenItem.Fire(drawn_);
  if (!drawn_->isNew) co_return;
  co_await Seconds(0.5);
  Uncover();
}
Task<> GachaResultUI::Flash() {
  effAncientUpgradeOpen->SetActive(true);
  if (SFXAncientUpgradeOpen.value) Managers::Sound().Play(SFXAncientUpgradeOpen, Define::Sound::Effect);
  co_await Seconds(1);
  effAncientUpgradeOpen->SetActive(false);
}
void GachaResultUI::Uncover() {
  StartRewardEffect();
  for (auto* cover : {&legendCover, &ancientCover}) {
    if (!(*cover)->node().ActiveSelf()) continue;
    // The fade outlasts this call, and the cover may be gone when it ends, hence the handle that
    // is checked first.
    Tweens::Fade((*cover)->node().GetOrAdd<CanvasGroup>(), 0, 0.5f).OnComplete([cover = Handle(&(*cover)->node())] {
      if (cover) cover->SetActive(false);
    });
  }
}

// The player may also leave without a choice; the ticket waits then, as it does while he chooses for another one.
Task<> GachaResultUI::Choose() {
  constexpr auto Choice = EPOPUP_TYPE::PopupGachaResultSelect;
  co_await Flash();
  // Checked only after the flash, because in that second another tap, here or on another ticket,
  // may have begun a choice. From the check to setting chooses_ there is no further wait.
  if (chooses_ || Managers::Popup().IsPopupActive(Choice) || Managers::Popup().IsWaitPopup(Choice)) co_return;
  chooses_ = true;
  // Forgets an earlier answer, so that leaving the popup can't bring it back.
  chosen_ = nullptr;
  auto choice = New<PBGachaResultSelect>();
  choice->gachaType = BannerOfTicket();
  choice->itemType = ExtendedHelper::GetItemType2ID(drawn_->itemData) == int(GachaResultItemType::SelectUnit)
                         ? ItemType::Unit
                         : ItemType::Equipment;
  if (co_await OpenPopup(Choice, choice)) co_await Until([] { return !Managers::Popup().IsPopupActive(Choice); });
  chooses_ = false;
  // Nothing was chosen: the ticket stays covered and can be tapped again.
  if (!chosen_) co_return;
  // From here the card is the chosen item. rarity_ keeps the ticket's value, which ShowFace uses
  // if a unit was chosen.
  drawn_ = chosen_;
  isOpen_ = true;
  ShowFace();
  effLegend->SetActive(true);
  Uncover();
  onOpenItem.Fire(drawn_);
}
int GachaResultUI::BannerOfTicket() const {  // the one that it was drawn from, or else one that has picks
  if (banner_ && ZKUserInfo::IsPickBanner(*banner_)) return banner_->gachaType;
  bool units = ExtendedHelper::GetItemType2ID(drawn_->itemData) == int(GachaResultItemType::SelectUnit);
  // The first banner of the right kind, kept in case none has picks. If A and B both fit and only
  // B has picks, B is returned; if neither has, A; if no banner fits, 0.
  int found = 0;
  for (auto& banner : Tables().GachaInfo) {
    if (!ZKUserInfo::IsPickBanner(*banner) || ZKUserInfo::PicksUnits(*banner) != units) continue;
    if (!GetPicks(*banner).empty()) return banner->gachaType;
    if (!found) found = banner->gachaType;
  }
  return found;
}

static const Registered<GachaRewardUI> chip("GachaRewardUI");
static const Registered<GachaResultUI> registered("GachaResultUI");
