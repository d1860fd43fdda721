// What was drawn, a card for each. New companions and weapons are presented; then the player draws again, or leaves.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/summon.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "screens/summon/banner_views.hpp"
#include "screens/summon/result_card.hpp"
#include "screens/summon/result_reveal.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/shop/shop.hpp"
#include "state/story/lessons.hpp"
#include "state/summon/banners.hpp"
#include "state/units/partners.hpp"
#include "state/user_info.hpp"
#include "ui/items/featured_item.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/widgets/resource_bars.hpp"

using namespace Defines;

// Ids of texts, not the texts themselves. AskTakeWith is formatted with the name of the companion
// first and of the weapon second.
constexpr int FreeSummon = 68962, WhatCame = 1515, SummonOnce = 21361, SummonTen = 21362, YourChoice = 61639,
              AskTakeWith = 61659, TakeThem = 61641, NotYet = 61661, AskLeaveEmpty = 61660, LeaveLabel = 13527,
              StayLabel = 61662;

namespace {

// Key of a saved setting that counts as 1 when it was never stored, so at first only new items are
// presented.
constexpr const char* PresentsOnlyNew = "newfirstitemshow";

// Other kinds of item are never presented, even when new. A weapon the player already has is
// presented only when the setting is 0.
bool IsPresented(const GachaItemInfo& drawn) {
  auto kind = ExtendedHelper::GetItemType(drawn.itemData);
  return (kind == ItemType::Unit || kind == ItemType::Equipment) && (drawn.isNew || !Prefs::GetInt(PresentsOnlyNew, 1));
}

// Start deals the cards, ShowCards brings them in and sets entered_, and CardOpened counts
// covered_ down as they are turned. After each of these ShowButtons works out the buttons afresh
// from that state. The popup draws nothing itself: it fires the events in its argument, and the
// screen that supplied them sends the request.
class PopupGachaResult final : public PopupOf<PBGachaResult> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, confirmBtn{this, "confirmBtn"}, allConfirmBtn{this, "allConfirmBtn"};
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<UserResourceInfoUI> coinUI{this, "coinUI"};
  Link<Node> resultObj{this, "resultObj"};
  Link<GachaResultUI> originUI{this, "originUI"};
  Link<GachaResultNewUI> resultNewUI{this, "resultNewUI"};
  Link<Node> repurchaseObj{this, "repurchaseObj"};
  Link<Button> repurchaseBtn{this, "repurchaseBtn"};
  Link<ResourceIconUI> costIcon{this, "costIcon"};
  Link<ZWTMPro> countText{this, "countText"}, costText{this, "costText"}, originCostText{this, "originCostText"},
      discountRateText{this, "discountRateText"};
  Link<Button> selctionDecideBtn{this, "selctionDecideBtn"}, selectionSummonBtn{this, "selectionSummonBtn"};
  Link<Node> gachaMileageObj{this, "gachaMileageObj"};
  Link<ZWTMPro> gachaMileageText{this, "gachaMileageText"};
  Link<ResourceIconUI> mileageRewardUI{this, "mileageRewardUI"};
  Link<Toggle> newFirstItemShowToggle{this, "newFirstItemShowToggle"}, gachaMovieSkipBtn{this, "gachaMovieSkipBtn"};
  Setting<Ref<AudioClip>> resultSFX{this, "resultSFX"};

  void PressBackButton() override;

 private:
  void Start() override;
  void Deal();
  Task<> ShowCards();
  void Present(const GachaItemInfo& drawn) {
    if (IsPresented(drawn)) resultNewUI->AddShowItem(drawn.itemData->ItemType);
  }
  Task<> CardOpened(Ref<GachaItemInfo> drawn);
  // Not the same as covered_: a card can already be open while its onOpenItem is still to come,
  // and then it counts in covered_ but no longer waits.
  bool Waits(bool tickets) const {                           // for a tap
    return std::ranges::any_of(cards_, [=](auto& card) { return !card->IsOpen() && card->IsTicket() == tickets; });
  }
  // Tickets and cards already open aren't filtered out, so Open is called on them too.
  void OpenAll() { for (auto& card : cards_) card->Open(); }
  void ShowButtons();
  void ShowPrice();
  void DrawAgain();
  Task<> Decide();
  Task<> LeaveUndecided();

  // Members are initialised in the order of their declaration, so this and decides_ must stay
  // below the links that they are given.
  Copies<GachaResultUI> copies_{originUI};
  // Handles to cards made by copies_, in the order in which they were dealt.
  std::vector<Handle<GachaResultUI>> cards_;
  int covered_ = 0;                                          // cards that the player has yet to see
  // entered_ is set once the last card has started to come in; until then the back button can do
  // no more than close a presentation. warned_ remembers that the notice about unopened tickets
  // was given.
  bool entered_ = false, warned_ = false;
  RequestGuard decides_{selctionDecideBtn, selectionSummonBtn};
};

// Deal has to come before ShowButtons, which reads the cards and covered_.
void PopupGachaResult::Start() {
  constexpr double Unlock = 1.5;                             // so that a late tap doesn't draw again
  for (auto* button : {&closeBtn, &confirmBtn}) (*button)->clicked.Subscribe(this, [this] { PressBackButton(); });
  allConfirmBtn->clicked.SubscribeFirst(0.5, this, [this] { OpenAll(); });
  repurchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { DrawAgain(); });
  selctionDecideBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Decide()); });
  // Without an event to fire, the button simply closes the popup.
  selectionSummonBtn->clicked.SubscribeFirst(
      0.5, this, [this] { arg->onReSelection ? arg->onReSelection->Fire(arg->script, false) : Close(); });
  // The opening time is captured once for each button, so the lock runs from here: a tap after 1.2
  // seconds does nothing, one after 1.6 works.
  for (auto* button : {&repurchaseBtn, &selectionSummonBtn})
    (*button)->LockUntil([opened = Clock::Real()] { return Clock::Real() - opened > Unlock; });

  titleText->SetStringID(arg->isFreeEvent ? FreeSummon : WhatCame);
  closeBtn->node().SetActive(!arg->isBoxType);
  // Set before the handler is subscribed, so that filling in the toggle doesn't write the setting
  // back.
  newFirstItemShowToggle->isOn.Set(Prefs::GetInt(PresentsOnlyNew, 1));
  newFirstItemShowToggle->isOn.Changed().Subscribe(this, [](bool on) { Prefs::SetInt(PresentsOnlyNew, on); });
  gachaMovieSkipBtn->node().SetActive(!arg->isBoxType && !arg->isFreeEvent);
  gachaMovieSkipBtn->isOn.Set(ZKUserInfo::GachaMovieSkip);
  // PopupGacha reads this when the next draw is revealed, so a change made here doesn't affect the
  // cards on show.
  gachaMovieSkipBtn->isOn.Changed().Subscribe(this, [](bool on) { ZKUserInfo::GachaMovieSkip = on; });
  coinUI->node().SetActive(arg->script && !arg->isSelection && ZKUserInfo::Learnt(ZKUserInfo::GuideMissions));
  // Held tickets come without a script, and ShowPrice dereferences it. The price is shown again
  // whenever the player's resources change, so its colour keeps up with what he can pay.
  if (arg->script) {
    ShowPrice();
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowPrice(); });  // coins can be bought from here
  }
  gachaMileageObj->SetActive(arg->script && arg->script->gachaEventType == GachaEventType::Fixed);
  Deal();
  ShowButtons();
  Run(ShowCards());
}

// The rarest first, and companions before weapons
void PopupGachaResult::Deal() {
  // Runs once per popup: cards_ and covered_ are added to, not reset. A missing group gives no
  // cards, and covered_ stays 0.
  auto group = arg->gachaItemInfoGroup;
  std::vector<Ref<GachaItemInfo>> drawn;
  if (group) drawn.assign(group->listGachaItemInfo.begin(), group->listGachaItemInfo.end());
  // Pairs compare by rarity first and by being a companion second, and std::greater puts the
  // highest in front. A weapon of rarity 5, a companion of 4 and a companion of 5 come out as
  // companion 5, weapon 5, companion 4. Equals keep the order they came in.
  std::ranges::stable_sort(drawn, std::greater(), [](auto& one) {
    return std::pair(DataManager::GetItemRarity(one->itemData->ItemType),
                     ExtendedHelper::GetItemType(one->itemData) == ItemType::Unit);
  });
  copies_.Clear();
  for (auto& one : drawn) {
    auto& card = copies_.Add();
    card.Set(one, arg->script);
    card.onOpenItem.Subscribe(this, [this](const Ref<GachaItemInfo>& opened) { Run(CardOpened(opened)); });
    cards_.push_back(&card);
    // Adds 1 for a closed card and 0 for one that is dealt open.
    covered_ += !card.IsOpen();
    // A card dealt open isn't waited for, so it is presented here and not on a tap, and only if it
    // is of Hero rarity.
    if (card.IsOpen() && DataManager::GetItemRarityEnum(one->itemData->ItemType) == ItemRarity::Hero) Present(*one);
  }
}
Task<> PopupGachaResult::ShowCards() {
  // Deal may have queued items to present; the cards wait until those have been shown.
  co_await Until([this] { return !resultNewUI->IsShowing(); });
  if (resultSFX.value) Managers::Sound().Play(resultSFX, Define::Sound::Effect);
  co_await Seconds(0.2);
  for (auto& card : cards_) {
    // Started but not awaited, so the cards overlap as they come in. Ten cards take 10 × 0.075 =
    // 0.75 seconds until the buttons appear, after the 0.2 above.
    card->Run(card->Enter());
    co_await Seconds(0.075);
  }
  entered_ = true;
  ShowButtons();
  if (!ZKUserInfo::Learnt(ZKUserInfo::GuideMissions) && Managers::Has<PlayingTutorial>())
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Fire({.tutorialEventType = TutorialEventType::NextStep});
}

// What comes with a first summon is offered when all were seen.
Task<> PopupGachaResult::CardOpened(Ref<GachaItemInfo> drawn) {
  Present(*drawn);
  // Taken before the wait below. Each opened card runs its own copy of this coroutine, and just
  // the one that brings the count to 0 goes on to the shop.
  bool last = --covered_ == 0;
  ShowButtons();
  if (!last) co_return;
  co_await Until([this] { return !resultNewUI->IsShowing(); });
  ZKUserInfo::my.shopData->CheckAndSendPopupShopDataForFirstSummon();
}

// What the player can do next --------------------------------------------------------------------------------

void PopupGachaResult::ShowButtons() {
  // done means that all cards are in and seen. toTurn means that some card other than a ticket is
  // still closed.
  bool done = entered_ && !covered_, toTurn = Waits(false);
  allConfirmBtn->node().SetActive(entered_ && toTurn);
  // Tickets may stay closed, so the player can also confirm when nothing but tickets is left. A
  // selection has its own two buttons instead.
  confirmBtn->node().SetActive((done || (entered_ && !toTurn && Waits(true))) && !arg->isSelection);
  repurchaseObj->SetActive(done && arg->onRepurchase && arg->script);
  selectionSummonBtn->node().SetActive(arg->isSelection);
  selctionDecideBtn->node().SetActive(arg->isSelection);
  // The choice can't be accepted before every card was seen.
  selctionDecideBtn->interactable = done;
}
void PopupGachaResult::ShowPrice() {
  auto& banner = *arg->script;
  auto price = ZKUserInfo::SummonPrice(banner, arg->isSingle);
  // Only ten draws can have a discount. For a single draw it is 0, which hides both the rate and
  // the original price below.
  auto discount = arg->isSingle ? 0 : ZKUserInfo::SummonDiscount(banner);
  coinUI->Init(banner.costType);
  costIcon->Init(banner.costType);
  costText->SetText(price);
  costText->SetColor(GachaDetailUI::PriceColor(banner.costType, price));
  countText->SetStringID(arg->isSingle ? SummonOnce : SummonTen);
  discountRateText->node().SetActive(discount > 0);
  originCostText->node().SetActive(discount > 0);
  discountRateText->SetText(discount);
  // The price of ten without the discount: a cost1Count of 300 gives 3000.
  originCostText->SetText(banner.cost1Count * 10);
  gachaMileageText->SetText(ZKUserInfo::GetSummonMileage(banner.gachaMileageGropup),
                            ZKUserInfo::GetSummonCeiling(banner));
  mileageRewardUI->Init(banner.mileageReward);
}
void PopupGachaResult::DrawAgain() {
  auto& banner = *arg->script;
  // A free event skips the price check. Otherwise the price is worked out anew, since the player
  // may have spent or bought coins since the cards were dealt.
  bool pays = arg->isFreeEvent ||
              ZKUserInfo::CompareResourceValue(banner.costType, ZKUserInfo::SummonPrice(banner, arg->isSingle));
  if (!pays) return void(ShowResourcePurchasePopup(banner.costType));
  arg->onRepurchase->Fire(arg->script, arg->isSingle);      // the answer takes this popup's place
}

// The title and both buttons are text ids, while the text comes ready made, because it may have
// names formatted into it.
Ref<PBYesNo> Question(int title, std::string text, int yes, int no) {
  auto question = New<PBYesNo>();
  question->strName = title;
  question->strDesc = std::move(text);
  question->strYesBtn = yes;
  question->strNoBtn = no;
  return question;
}
Task<> PopupGachaResult::Decide() {
  std::int64_t unit = 0, weapon = 0;
  // Whatever isn't a companion counts as the weapon. The pair is expected to hold one of each;
  // with several of a kind the last one would be named.
  for (auto& one : arg->gachaItemInfoGroup->listGachaItemInfo)
    (ExtendedHelper::GetItemType(one->itemData) == ItemType::Unit ? unit : weapon) = one->itemData->ItemType;
  auto answer = co_await Ask(Question(
      YourChoice, Format(Managers::String().GetString(AskTakeWith), NameOf(unit), NameOf(weapon)), TakeThem, NotYet));
  if (answer != Answer::Yes) co_return;
  auto decided = co_await decides_.Send(DecideSelectionGachaReq());
  // On success nothing closes here: PopupGacha hears the server's event and closes both popups. If
  // no answer came, the popup closes, as a second try might ask for a pair already taken. An error
  // that did come leaves it open.
  if (decided == Errors::S_OK) ZKUserInfo::MarkNewFriend(ExtendedHelper::GetItemType2ID(unit));
  else if (!decided.came) Close();  // they may be his already
}
Task<> PopupGachaResult::LeaveUndecided() {
  auto answer = co_await Ask(Question(YourChoice, Managers::String().GetString(AskLeaveEmpty), LeaveLabel, StayLabel));
  // Nothing is sent to the server; the pair is simply left undecided.
  if (answer == Answer::Yes) Close();
}

// Serves the close and confirm buttons too, and each press does one step, so the order of the
// checks matters. With ten closed cards and an item being presented, the first press ends the
// presentation and a later one opens all cards; the popup can close only when no step is left.
void PopupGachaResult::PressBackButton() {
  constexpr int ChooseFirst = 70795;
  if (decides_.Waiting()) return;
  if (resultNewUI->IsShowing()) return resultNewUI->Close();
  if (!entered_) return;
  if (Waits(false)) return OpenAll();
  bool leavesTickets = Waits(true);
  if (covered_ && !leavesTickets) return;                    // the last ones are being turned
  // exchange returns the old value, so the first press shows the notice and stops, and the next
  // one goes on to close.
  if (leavesTickets && !std::exchange(warned_, true)) return ShowPush(ChooseFirst);  // they can wait for another time
  // While the tutorial plays and GuideMissions isn't learnt, the popup stays open for the
  // tutorial's next step.
  if (!ZKUserInfo::Learnt(ZKUserInfo::GuideMissions) && Managers::TutorialPlays()) return;
  if (arg->isSelection) return Run(LeaveUndecided());
  Close();
}

Ref<GachaItemInfo> Example(std::int64_t itemType, bool isNew = false) {
  return New<GachaItemInfo>(isNew, 99, ExtendedHelper::ItemOf(itemType, 1), List<Ref<ItemData>>::Empty());
}
static const RegisteredPopup<PopupGachaResult> registered("PopupGachaResult", {
    .example = Examples::Of<PBGachaResult>([](auto& arg) {
      auto drawn = List<Ref<GachaItemInfo>>::Empty();
      for (auto item : {4'103'000, 4'105'000, 3'009'002, 4'111'000, 3'009'003, 4'107'000, 4'109'000, 3'009'004,
                        4'102'000, 4'106'000})
        drawn.push_back(Example(item));
      arg.gachaItemInfoGroup = New<GachaItemInfoGroup>(drawn);
      arg.script = Tables().GachaInfo.Find(&GachaInfoScript::gachaType, 101);
      // An event without subscribers: it is enough to make the repeat button appear in the
      // example, and firing it does nothing.
      arg.onRepurchase = std::make_shared<Event<Ref<GachaInfoScript>, bool>>();
    })});

}  // namespace
