/*
 * Fills cards for units or weapons to choose from and puts those the player lacks first. Show
 * collects a banner's items, sorts them by awakening and hands them to the list. A click on a card
 * goes out through OnItemClick, and the listener can answer with Mark. GiveWay and ComeBack switch
 * the list off and on, sharing one cancel source so that a return can stop a departure.
 */
#include "ui/items/choice_candidates.hpp"

#include "engine/ui/widget_tweens.hpp"
#include "model/rules/item_numbers.hpp"
#include "ui/items/featured_item.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"

using Defines::ItemType;

static int AwakeOf(std::int64_t item) {                      // -1: the player hasn't got it
  if (ExtendedHelper::GetItemType(item) == ItemType::Unit) {
    auto unit = ZKUserInfo::GetUnitInfo(ExtendedHelper::GetItemType2ID(item));
    return unit ? unit->awake : -1;
  }
  auto held = ZKUserInfo::GetItemInfoByItemType(item);
  return held ? held->awake : -1;
}

void ChoiceCandidate::Init(const std::int64_t& item, int) {
  itemType = item;
  selectObj->SetActive(false);
  nameText->SetPlain(NameOf(item));
  // Awakening 0 is still shown, since the player owns the item; only -1 hides the text.
  awakeText->node().SetActive(AwakeOf(item) >= 0);
  awakeText->SetText(AwakeOf(item));
  Run(Icons::LoadGradebxImage(rarityCover, DataManager::GetItemRarity(item)));
  Run(Icons::LoadResourceIconAsync(image, item, Icons::Scale::Medium));
  auto unit = ExtendedHelper::GetItemType(item) == ItemType::Unit
                  ? DataManager::GetUnitInfo(ExtendedHelper::GetItemType2ID(item))
                  : nullptr;
  unitObj->SetActive(bool(unit));
  if (unit) ShowUnit(*unit);
}
void ChoiceCandidate::ShowUnit(const UnitInfoScript& unit) {
  auto own = ZKUserInfo::GetUnitInfo(unit.unitID);
  Run(Icons::LoadClassTypeIconAsync(elementIcon, unit.classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionIcon, DataManagerExtension::GetUnitRegion(unit), "a"));
  friendShipAwakeIcon->SetActive(own && own->friendShipStoryClear > 0);
}

std::vector<std::int64_t> LackedFirst(std::vector<std::int64_t> items) {
  // Not owned counts as -1 and so sorts before 0: awakenings 2, -1, 0 come out as -1, 0, 2. Being
  // stable, the sort keeps the given order among equals.
  std::ranges::stable_sort(items, {}, AwakeOf);
  return items;
}
void ChoiceCandidates::Show(int gachaType) {
  std::vector<std::int64_t> items;
  for (auto& row : Tables().ChoiceItemInfo.All(&ChoiceItemInfoScript::gachaType, gachaType))
    if (DataManager::GetItemInfoScriptData(row->itemType)) items.push_back(row->itemType);
  SetItemList(LackedFirst(items));
}
void ChoiceCandidates::Mark(const std::vector<std::int64_t>& chosen) {
  for (auto& item : GetItem()) item->selectObj->SetActive(std::ranges::find(chosen, item->itemType) != chosen.end());
}
Task<> ChoiceCandidates::GiveWay(Handle<Node> panel) {
  constexpr float FadeSeconds = 0.25f, SlideSeconds = 0.5f;
  auto leaving = leaving_.Renew();
  Tweens::Fade(node().GetOrAdd<CanvasGroup>(), 0, FadeSeconds);
  co_await Seconds(FadeSeconds);
  // ComeBack may have been called, or the panel destroyed, during the fade; going on would switch
  // the list off again.
  if (leaving.Cancelled() || !panel) co_return;
  auto& rect = *panel->rect();
  // Read before the list is switched off, because the layout then moves the panel.
  auto from = rect.AnchoredPosition();
  node().SetActive(false);
  co_await EndOfFrame();                                     // the panel has its new place now
  if (!panel) co_return;
  auto to = rect.AnchoredPosition();
  // Put back where it was, so that the slide starts there and not at its new place.
  rect.SetAnchoredPosition(from);
  Tweens::Anchored(rect, to, SlideSeconds);
}
void ChoiceCandidates::ComeBack() {
  leaving_.Cancel();
  node().SetActive(true);
}
void ChoiceCandidates::InitFirstItem(ChoiceCandidate& item) {
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
}

static const Registered<ChoiceCandidate> candidate("ChoiceCandidate");
static const Registered<ChoiceCandidates> candidates("ChoiceCandidates");
