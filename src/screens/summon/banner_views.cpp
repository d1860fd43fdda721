/*
 * Shows the chosen banner in a view that fits its kind: featured, chosen by the player, permanent,
 * ancient or with several picks. Init stores the banner in script and fills in what stays the
 * same, while ShowAmounts redraws what depends on the player's resources and mileage. A view calls
 * the base's Start, Init and ShowAmounts before adding its own part, because the base's Init is
 * what sets script. Choices are made in other popups, and their answers come back as server events
 * that redraw the view. The draw itself is only announced through OnSendGacha or
 * OnSendSelectionGacha.
 */
#include "screens/summon/banner_views.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "engine/base64.hpp"
#include "model/popups/events.hpp"
#include "model/popups/summon.hpp"
#include "state/adverts.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/shop/memberships.hpp"
#include "state/summon/banners.hpp"
#include "state/summon/gacha_choices.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

constexpr int ChooseWhom = 58105, ChooseWeapon = 58816, WeaponFor = 61140;

// Title, prices and mileage --------------------------------------------------------------------------

void GachaDetailUI::Start() {
  // The flag tells a single draw from ten; the banner is read at the tap, so one subscription
  // serves whatever banner is shown.
  gacha1Btn->clicked.Subscribe(this, [this] { OnSendGacha.Fire(script, true); });
  gacha10Btn->clicked.Subscribe(this, [this] { OnSendGacha.Fire(script, false); });
  gachaMovieSkipBtn->isOn.Changed().Subscribe(this, [](bool on) { ZKUserInfo::GachaMovieSkip = on; });
  // The setting is shared by the views and may have been changed under a full popup, so the switch
  // is read again when one closes.
  Managers::Popup().OncloseFullPopupSubject.Subscribe(
      this, [this] { gachaMovieSkipBtn->isOn.Set(ZKUserInfo::GachaMovieSkip); });
  // Resources can change before the first Init, when there is no banner to show amounts for.
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { if (script) ShowAmounts(); });
  // Not all views have an info panel. Without one the buttons that open and close it are left
  // alone as well.
  if (!infoOpenAni) return;
  infoOpenAni->node().SetActive(false);
  infoOpenBtn->clicked.SubscribeFirst(0.5, this, [this] { infoOpenAni->SetActive(!infoOpenAni->node().ActiveSelf()); });
  infoCloseBtn->clicked.SubscribeFirst(0.5, this, [this] { infoOpenAni->SetActive(false); });
}
void GachaDetailUI::Init(const Ref<GachaInfoScript>& banner) {
  script = banner;
  titleText->SetStringID(script->title);
  descText->SetStringID(script->desc);
  // Both buttons are paid with the same resource; only the counts differ.
  for (auto* icon : {&gacha1CostIcon, &gacha10CostIcon}) (*icon)->Init(script->costType);
  gacha1CostText->SetText(script->cost1Count);
  gacha10CostText->SetText(script->cost10Count);
  auto discount = ZKUserInfo::SummonDiscount(*script);
  discountRateText->node().SetActive(discount > 0);
  origin10CostText->node().SetActive(discount > 0);
  discountRateText->SetText(discount);
  // The price before the discount is ten single draws: at 300 each it shows 3000 beside the lower
  // cost10Count. Both texts are hidden when there is no discount.
  origin10CostText->SetText(script->cost1Count * 10);
  gachaMovieSkipBtn->isOn.Set(ZKUserInfo::GachaMovieSkip);
  BtnProbability->addValue = std::to_string(script->gachaType);
  BtnHistory->addValue = ToBase64(std::to_string(ZKUserInfo::GetAccountID()));
  ShowAmounts();
}
// The colour follows from comparing what the player has with the price, so ShowAmounts has to ask
// again after a change.
Color GachaDetailUI::PriceColor(std::int64_t costType, std::int64_t price) {
  constexpr Color On{0.796f, 0.4862f, 0.2784f, 1}, Off{0.1f, 0.2705f, 0.2901f, 1};
  return ZKUserInfo::CompareResourceValue(costType, price) ? On : Off;
}
void GachaDetailUI::ShowAmounts() {
  auto mileage = ZKUserInfo::GetSummonMileage(script->gachaMileageGropup),
       ceiling = ZKUserInfo::GetSummonCeiling(*script);
  gachaMileageText->SetText(mileage, ceiling);
  // 30 of 200 fills 0.15 of the bar, and 250 of 200 stops at 1. With a ceiling of 0 nothing is
  // divided: the bar is full with some mileage and empty without.
  progressRect->fillAmount = ceiling > 0 ? std::min(1.f, float(mileage) / float(ceiling)) : mileage > 0;
  gacha1CostText->SetColor(PriceColor(script->costType, script->cost1Count));
  gacha10CostText->SetColor(PriceColor(script->costType, script->cost10Count));
}

void TimedBannerUI::Init(const Ref<GachaInfoScript>& banner) {
  GachaDetailUI::Init(banner);
  // The view is used for one banner after another; the countdown of the last one must not go on
  // writing into the text.
  remaining_.Stop();
  bool chosen = banner->gachaEventType == GachaEventType::Choice;
  // Banners with a choice have time events of their own type, so the type has to match before
  // gachaType can find the event.
  auto event =
      ZKUserInfo::GetUserTimeEvent(chosen ? TimeEventType::ChoiceGacha : TimeEventType::GachaEvent, banner->gachaType);
  // The event can run out while the list is still open. Then the player is told so and the whole
  // summon popup closes, as this banner can't be drawn from.
  if (!event) {
    constexpr int Ended = 58783;
    ShowPush(Ended);
    return Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupGacha);
  }
  remaining_.To(event->endTime,
                [this](TimeSpan left) { remainTimerText->SetText(left.Days(), left.Hours(), left.Minutes()); });
}

void GachaPickUpUI::Init(const Ref<GachaInfoScript>& banner) {
  TimedBannerUI::Init(banner);
  // These banners bring a picture of their own; for the others the backdrop follows from the
  // featured item, and is hidden if that is no unit.
  if (banner->gachaEventType == GachaEventType::FullAwakeCheck)
    backdrop->Show(Icons::Named("ui/scene/quorvel-ab", "abgacha_banner_{}", banner->abGachaEventBgImage));
  else backdrop->ShowHomeOf(banner->pickupItemType);
  featured->Show(banner->pickupItemType);
  // A second item is optional, with 0 for none. The node is switched both ways because the banner
  // before may have had one.
  featuredB->node().SetActive(banner->pickupItemType2);
  if (banner->pickupItemType2) featuredB->Show(banner->pickupItemType2);
}

// What the player chose ---------------------------------------------------------------------------------

static bool IsForUnits(const GachaInfoScript& banner) { return banner.gachaResultType == GachaResultItemType::Unit; }

void GachaChoiceUI::Start() {
  TimedBannerUI::Start();
  selectBtn->clicked.SubscribeFirst(1, this, [this] {
    auto choice = New<PBGachaSelectItem>();
    choice->gachaType = script->gachaType;
    // The result type decides which of two popups is opened; both take the same argument.
    Managers::Popup().ShowPopupBox(
        IsForUnits(*script) ? EPOPUP_TYPE::PopupGachaSelectUnit : EPOPUP_TYPE::PopupGachaSelectWeapon, choice);
  });
  // The answer carries nothing that is used here; ShowChoice reads the stored choice again.
  Managers::Server().Events().OnSelectChoiceGachaItemAck.Subscribe(this, [this] { if (script) ShowChoice(); });
}
void GachaChoiceUI::Init(const Ref<GachaInfoScript>& banner) {
  TimedBannerUI::Init(banner);
  ShowChoice();
}
// Runs on Init and after a new choice, so it has to undo either state: without a choice the figure
// goes and a request to choose takes the place of the name.
void GachaChoiceUI::ShowChoice() {
  auto chosen = ZKUserInfo::GetChoiceGachaSelectedItem(script->gachaType);
  noneSelectObj->SetActive(!chosen);
  featured->node().SetActive(chosen);
  backdrop->ShowHomeOf(chosen);
  if (!chosen) return selectDescText->SetStringID(IsForUnits(*script) ? ChooseWhom : ChooseWeapon);
  featured->Show(chosen);
  // For a weapon the text also names who wears it, if somebody does. Units, and weapons without a
  // wearer, show their name alone.
  auto wearer = IsForUnits(*script) ? "" : WhoWears(chosen);
  selectDescText->SetPlain(wearer.empty() ? NameOf(chosen)
                                          : Format(Managers::String().GetString(WeaponFor), wearer, NameOf(chosen)));
}

// Always there ------------------------------------------------------------------------------------------

void GachaAlwaysUI::Start() {
  GachaDetailUI::Start();
  adFree->clicked.SubscribeFirst(3, this, [this] {
    // With the membership the reward is asked for directly; otherwise an advert is shown first.
    if (ZKUserInfo::CheckAdPassMembership()) asked_.Send(AdvertisingRewardReq(AdvertisingType::Gacha));
    else Managers::MobileAds().AdsShow(AdvertisingType::Gacha);
  });
  selectSummonListBtn->clicked.SubscribeFirst(0.5, this, [this] {
    auto pairs = New<PBSelectiveSummonList>();
    pairs->gachaType = script->gachaType;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectiveSummonList, pairs);
  });
  // This draw has an event of its own, as it is neither a single one nor ten.
  selectSummonBtn->clicked.SubscribeFirst(0.5, this, [this] { OnSendSelectionGacha.Fire(script); });
}
void GachaAlwaysUI::Init(const Ref<GachaInfoScript>& banner) {
  GachaDetailUI::Init(banner);
  // The same view serves two kinds of banner. A selective one hides the usual draw buttons and the
  // links for chances and history, and shows its own panel instead.
  bool selects = banner->gachaEventType == GachaEventType::Selection;
  drawObj->SetActive(!selects);
  selectInfoObj->SetActive(selects);
  for (auto* link : {&BtnProbability, &BtnHistory}) (*link)->node().SetActive(!selects);
}
void GachaAlwaysUI::ShowAmounts() {
  GachaDetailUI::ShowAmounts();
  // Decided with the amounts and not in Init, so that the button is looked at again whenever the
  // player's resources change.
  adFree->node().SetActive(script->gachaEventType != GachaEventType::Selection &&
                           MobileAdsManager::CheckActiveAdFreeForSummon() && !MobileAdsManager::isClientAdLockEvent());
}

// Ancients ------------------------------------------------------------------------------------------------

void AncientGachaUI::Start() {
  TimedBannerUI::Start();
  Managers::Server().Events().OnSetChoiceAcientDataAck.Subscribe(this, [this](auto&&...) {
    // A hidden view can skip the answer, because Init reads the choice again when it is shown.
    if (script && node().Active()) ShowAncient();
  });
  getMileageRewardBtn->clicked.SubscribeFirst(1, this, [this] { ClaimReward(); });
  openAncientEventBtn->clicked.SubscribeFirst(1, this, [this] { OpenAncients(); });
  selectAncientBtn->clicked.SubscribeFirst(
      1, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectAncientSkill); });
}
void AncientGachaUI::Init(const Ref<GachaInfoScript>& banner) {
  TimedBannerUI::Init(banner);
  mileageRewardUI->Init(banner->mileageReward);
  mileageRewardNameTxt->SetPlain(NameOf(banner->mileageReward));
  auto season = ZKUserInfo::GetAncientSeasonPassEvent();
  // Three cases follow: with a choice it is shown, with a season but no choice one is made, and
  // without a season the figure and the land stay hidden.
  bool chosen = season && ZKUserInfo::GetChoiceAncientData(*season);
  featured->node().SetActive(chosen);
  backdrop->node().SetActive(chosen);
  if (chosen) ShowAncient();
  else if (season) Run(ChooseFirst());
}
// Until the player chooses another one it is the first of the season.
Task<> AncientGachaUI::ChooseFirst() {
  auto season = ZKUserInfo::GetAncientSeasonPassEvent();
  auto first = DataManager::GetLastestAncientInfo();
  // The choice is stored by the server like one made by hand. If there is no row or the request
  // fails, nothing is shown.
  if (first && co_await asked_.Send(SetChoiceAcientDataReq(season->eventSubID, first->index)) == Errors::S_OK)
    ShowAncient();
}
void AncientGachaUI::ShowAncient() {
  auto season = ZKUserInfo::GetAncientSeasonPassEvent();
  auto choice = season ? ZKUserInfo::GetChoiceAncientData(*season) : nullptr;
  auto ancient = choice ? DataManager::GetAncientInfo(choice->selectedIndex) : nullptr;
  // A gap anywhere on the way from season to row leaves the view as it is.
  if (!ancient) return;
  // Init may have hidden the figure before the choice was made. The backdrop needs no such line,
  // since ShowHomeOf switches itself.
  featured->node().SetActive(true);
  // The ancient's own title replaces the banner's only for units; a weapon banner keeps the one
  // from Init.
  if (IsForUnits(*script)) titleText->SetStringID(ancient->gachaTitleStrID);
  auto item = IsForUnits(*script) ? ancient->ancientInteType : ancient->ignitionItemType;
  featured->Show(item);
  backdrop->ShowHomeOf(item);
}
void AncientGachaUI::ShowAmounts() {
  TimedBannerUI::ShowAmounts();
  // The glow uses the same comparison as ClaimReward, so it is seen exactly when a tap leads to
  // the question: at 200 of 200, but not at 199.
  getMileageRewardEffectObj->SetActive(ZKUserInfo::GetSummonMileage(script->gachaMileageGropup) >=
                                       ZKUserInfo::GetSummonCeiling(*script));
}
void AncientGachaUI::ClaimReward() {
  constexpr int NotEnough = 62752;
  if (ZKUserInfo::GetSummonMileage(script->gachaMileageGropup) < ZKUserInfo::GetSummonCeiling(*script))
    return ShowPush(NotEnough, PushState::DOWN);
  auto question = New<PBonfirmAncientMileageReward>();
  question->info = script;
  // The question can outlive this view, so the request is sent only if the handle still finds it.
  question->confirmAction = [view = Handle(this)] {
    if (view) view->claimed_.Send(GetAncientGachaMileageRewardReq(view->script->gachaType));
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirmAncientMileageReward, question);
}
void AncientGachaUI::OpenAncients() {
  auto event = ZKUserInfo::GetAncientEvent();
  if (!event) return;
  auto season = ZKUserInfo::GetAncientSeasonPassEvent();
  // Who has chosen an ancient goes to its event; who hasn't must choose first.
  if (season && ZKUserInfo::GetChoiceAncientData(*season)) {
    auto ancients = New<PBAncientMain>();
    ancients->ancientEvent = event;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAncientMain, ancients);
  } else Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectAncientSkill);
  // Reached only when one of the two was opened; without an event the summon popup stays.
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupGacha);
}

// Several picks --------------------------------------------------------------------------------------------

void GachaMultiSelectUI::Start() {
  GachaDetailUI::Start();
  selectBtn->clicked.SubscribeFirst(0.5, this, [this] {
    // Units and weapons have popups and arguments of different types, so the two branches can't
    // share one as the single choice does.
    if (ZKUserInfo::PicksUnits(*script)) {
      auto picks = New<PBGachaMultiSelectUnit>();
      picks->gachaType = script->gachaType;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGachaMultiSelectUnit, picks);
    } else {
      auto picks = New<PBGachaMultiSelectWeapon>();
      picks->gachaType = script->gachaType;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGachaMultiSelectWeapon, picks);
    }
  });
  Managers::Server().Events().OnSelectMultiSelectGachaAck.Subscribe(this, [this](auto&&...) {
    // The answer can come before this view has had a banner.
    if (script) ShowPicks();
  });
}
void GachaMultiSelectUI::Init(const Ref<GachaInfoScript>& banner) {
  GachaDetailUI::Init(banner);
  ShowPicks();
}
void GachaMultiSelectUI::ShowPicks() {
  // Read again from the stored picks on Init and after a change; an empty list hides the draw and
  // empties the preview, too.
  auto picks = GetPicks(*script);
  gachaObj->SetActive(!picks.empty());                       // nothing is drawn before they are made
  previewScrollView->SetPreviewItemList(picks);
}

static const Registered<GachaPickUpUI> pickUp("GachaPickUpUI");
static const Registered<GachaChoiceUI> choice("GachaChoiceUI");
static const Registered<GachaAlwaysUI> always("GachaAlwaysUI");
static const Registered<AncientGachaUI> ancient("AncientGachaUI");
static const Registered<GachaMultiSelectUI> picks("GachaMultiSelectUI");
