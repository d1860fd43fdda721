/*
 * Fills the list of banners and keeps it in step with the player's choices. An item shows either a
 * fixed picture of the banner's kind or the items it features, taking turns when there are
 * several. An answer that changes a choice makes the items redraw, and a tap writes the banner's
 * type into selectGacha, from which the marks are set.
 */
#include "screens/summon/banner_list.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/summon/pick_slots.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/time_events.hpp"
#include "state/summon/banners.hpp"
#include "state/summon/gacha_choices.hpp"

using namespace Defines;

namespace {

constexpr float FadeSeconds = 1;

// The season, the choice in it and its row are needed in turn; if one is missing the result is 0,
// which ShowPictures takes for nothing chosen.
std::int64_t ChosenAncient(const GachaInfoScript& banner) {
  auto season = ZKUserInfo::GetAncientSeasonPassEvent();
  auto choice = season ? ZKUserInfo::GetChoiceAncientData(*season) : nullptr;
  auto row = choice ? DataManager::GetAncientInfo(choice->selectedIndex) : nullptr;
  return !row ? 0 : banner.gachaResultType == GachaResultItemType::Unit ? row->ancientInteType : row->ignitionItemType;
}

// Of banners that feature nobody in particular, or two at once
std::optional<Icons::Icon> OwnPicture(const GachaInfoScript& banner) {
  // Asked first, because such a banner has its own picture whatever its result type.
  if (banner.gachaEventType == GachaEventType::FullAwakeCheck)
    return Icons::Named("ui/scene/quorvel-ab", "abgacha_icon_{}", banner.abGachaEventBgImage);
  if (banner.gachaResultType != GachaResultItemType::None || ZKUserInfo::IsPickBanner(banner)) return {};
  return Icons::Named("ui/scene/quorvel", "quorvel_icon_{}",
                      banner.gachaEventType == GachaEventType::Selection ? "selective" : "always");
}
std::vector<std::int64_t> Featured(const GachaInfoScript& banner) {
  switch (banner.gachaEventType) {
    case GachaEventType::Choice: return {ZKUserInfo::GetChoiceGachaSelectedItem(banner.gachaType)};
    case GachaEventType::Fixed: return {ChosenAncient(banner)};
    case GachaEventType::MultiSelect: return GetPicks(banner);
    default: return {banner.pickupItemType};
  }
}

}  // namespace

void GachaListScrollViewItem::Init(const Ref<GachaInfoScript>& banner, int) {
  gachaInfo = banner;
  titleText->SetStringID(banner->title);
  ancientObj->SetActive(banner->gachaEventType == GachaEventType::Fixed);
  specialObj->SetActive(banner->gachaEventType == GachaEventType::Choice || ZKUserInfo::IsPickBanner(*banner));
  ShowPictures();
}
void GachaListScrollViewItem::ShowPictures() {
  auto own = OwnPicture(*gachaInfo);
  auto items = own ? std::vector<std::int64_t>() : Featured(*gachaInfo);
  // A choice not yet made arrives as 0. Without it the list is empty, and the sign for nothing
  // chosen is shown instead of a picture.
  std::erase(items, 0);
  // The old round and its fade must be stopped before anything new is shown. Otherwise the icon
  // could stay half faded, or turn to a pick that no longer counts.
  pictures_.Cancel();
  Tween::Kill(*icon);
  icon->color = icon->color->WithAlpha(1);
  noneObj->SetActive(!own && items.empty());
  icon->node().SetActive(own || !items.empty());
  // A hidden item starts no round; OnEnable calls this again when it is seen.
  if (own) Run(Icons::Show(icon, *own));
  else if (!items.empty() && node().Active()) RunWhileActive(TakeTurns(items, pictures_.Renew()));
}
void GachaListScrollViewItem::ShowPicture(std::int64_t item) {
  if (ExtendedHelper::GetItemType(item) != ItemType::Unit)
    return Run(Icons::LoadResourceIconAsync(icon, item, Icons::Scale::Medium));
  Run(Icons::GetBattleSkillIconImage(icon, ExtendedHelper::GetItemType2ID(item), SkillType::FriendShip, "_b"));
}
// With the default delay the first pick is seen at once for 1.5 seconds and fades for 1. Later
// ones take 1 second to appear, stay for 1.5 and fade for 1. A single pick is shown once and
// stays.
Task<> GachaListScrollViewItem::TakeTurns(std::vector<std::int64_t> items, CancelToken cancel) {
  for (std::size_t turn = 0;; ++turn) {
    ShowPicture(items[turn % items.size()]);
    if (items.size() == 1) co_return;
    if (turn) Tweens::Fade(*icon, 1, FadeSeconds);
    co_await Seconds(delayTime + (turn ? FadeSeconds : 0));
    // Asked after both waits, since the item may have been given another banner meanwhile.
    if (cancel.Cancelled()) co_return;
    Tweens::Fade(*icon, 0, FadeSeconds);
    co_await Seconds(FadeSeconds);
    if (cancel.Cancelled()) co_return;
  }
}

void GachaListScrollView::Start() {
  selectGacha.Watch(this, [this](int type) {
    for (auto& item : GetItem()) item->selectObj->SetActive(item->gachaInfo->gachaType == type);
  });
  auto redraw = [this](auto&&...) { for (auto& item : GetItem()) item->ShowPictures(); };
  auto& events = Managers::Server().Events();
  events.OnSelectChoiceGachaItemAck.Subscribe(this, redraw);
  events.OnSelectMultiSelectGachaAck.Subscribe(this, redraw);
  events.OnSetChoiceAcientDataAck.Subscribe(this, redraw);
}
void GachaListScrollView::InitFirstItem(GachaListScrollViewItem& item) {
  // The banner is read when the tap comes and not when the button is set up, so the tap selects
  // what the item shows at that moment.
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { selectGacha.Set(item.gachaInfo->gachaType); });
}
void GachaListScrollView::InitItem(GachaListScrollViewItem& item, const Ref<GachaInfoScript>& banner, int index) {
  item.Init(banner, index);
  // Watch marks only the items that exist when the choice changes; one filled later gets its mark
  // here.
  item.selectObj->SetActive(banner->gachaType == selectGacha);
}

static const Registered<GachaListScrollViewItem> item("GachaListScrollViewItem");
static const Registered<GachaListScrollView> list("GachaListScrollView");
