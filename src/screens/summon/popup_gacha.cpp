// The summon screen. What a draw brings is the server's word: the movies only announce it, and whatever becomes of
// them, the results are shown at the end.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/summon.hpp"
#include "model/results.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "screens/summon/banner_list.hpp"
#include "screens/summon/banner_views.hpp"
#include "screens/summon/summon_movies.hpp"
#include "screens/summon/summon_results.hpp"
#include "state/adverts.hpp"
#include "state/attribution.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/story/lessons.hpp"
#include "state/summon/banners.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/widgets/resource_bars.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE, Define::ToggleType;
using Banner = Ref<GachaInfoScript>;
using Results = Ref<GachaItemInfoGroup>;

constexpr int UnopenedTickets = 70577;

namespace {

// These two errors make PopupGacha leave the screen, whether they come as the answer to a request
// or through OnSelectChoiceGachaItemAck_Error. After other errors Ask just takes the wait sign
// away and leaves the banners up for another try.
bool HasEnded(Errors error) {
  return error == Errors::E_SelectChoiceGachaItem_NoneSelectGachaEvent ||
         error == Errors::E_GetChoiceGachaResult_NoneSelectGachaEvent;
}

// A draw runs in two halves. A banner view, the tutorial or the results popup leads to Ask, which
// sends the request and looks at nothing but the error. What was drawn arrives separately, through
// the server events subscribed in FollowReplies, and these start Reveal: movie, results, new
// mileage. So a new kind of draw needs both a request here and a handler there.
class PopupGacha final : public PopupOf<PBGacha> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, selectCoinPurchaseButton{this, "selectCoinPurchaseButton"};
  Link<UserResourceInfoUI> coinUI{this, "coinUI"}, collaboCoinUI{this, "collaboCoinUI"};
  Link<Toggle> toggleUnit{this, "toggleUnit"}, toggleIgnitionWeapon{this, "toggleIgnitionWeapon"},
      toggleAlways{this, "toggleAlways"};
  Link<ZWTMPro> unitMileageText{this, "unitMileageText"}, weaponMileageText{this, "weaponMileageText"},
      alwaysMileageText{this, "alwaysMileageText"};
  Link<Node> SelectiveObj{this, "SelectiveObj"};             // a pair may still be chosen
  // Mark the tabs that have the ancient's banner.
  Link<Node> unitAcientObj{this, "unitAcientObj"}, weaponAcientObj{this, "weaponAcientObj"};
  Link<GachaListScrollView> gachaListScrollView{this, "gachaListScrollView"};
  Link<GachaPickUpUI> pickUpUI{this, "pickUpUI"};
  Link<GachaChoiceUI> choiceUI{this, "choiceUI"};
  Link<GachaAlwaysUI> alwaysUI{this, "alwaysUI"};
  Link<AncientGachaUI> ancientUI{this, "ancientUI"};
  Link<GachaMultiSelectUI> multiSelectUI{this, "multiSelectUI"};
  Link<Node> waitObj{this, "waitObj"}, mediaObj{this, "mediaObj"};
  Link<GachaMediaPlayerGroup> introGroup{this, "introGroup"}, resultGroup{this, "resultGroup"};

  // Closing is refused while a request is waiting, while a draw is being revealed, during the
  // first-summon tutorial and while an advert plays. isTutorial_ alone doesn't hold the player; a
  // tutorial must also be playing.
  void PressBackButton() override {
    bool taught = isTutorial_ && Managers::TutorialPlays();
    if (!asked_.Waiting() && !reveals_ && !taught && !Managers::MobileAds().isPlayAds) Close();
  }

 private:
  void Start() override;
  void FollowReplies();
  void FollowTutorial();
  GachaDetailUI& ViewOf(const GachaInfoScript& banner);
  void ShowTab(ToggleType tab);
  void ShowBanner(int type);
  void ShowMileage();

  void Purchase(const Banner& banner, bool isSingle);
  template <class Packet>
  Task<> Ask(Request<Packet> request);
  Task<> Reveal(Results drawn, bool isSingle, bool isSelection = false);
  Task<> Announce(ZKUserInfo::SummonMovie movie);
  Task<> OfferTickets();
  // Calls Close directly, not PressBackButton, so none of the checks there can keep the screen
  // open.
  void Leave() {                                             // with what was drawn last
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupGachaResult);
    Close();
  }

  // Read once in Start. The tabs, their marks and the banner lists all come from this copy, so a
  // banner that starts or ends later doesn't change them.
  ZKUserInfo::RunningBanners banners_;
  // The banner on show. It is null until ShowBanner has found a table row, and Reveal hands it to
  // the results as their script.
  Banner banner_;
  // One guard for all requests of this screen, so Waiting() covers every kind of draw.
  RequestGuard asked_{this};
  // reveals_ holds from the start of Reveal until ShowSummonResults returns. Meanwhile Ask drops
  // new requests and the back button does nothing.
  bool isTutorial_ = false, reveals_ = false;
  bool begins_ = false;  // the draw came from a banner, not from its results: with the first movie
  // Shared pointers, because the results popup's data holds them as well and fires them to ask for
  // another draw. The bool is isSingle; the handler of selectAgain_ ignores it.
  std::shared_ptr<Event<Banner, bool>> again_ = std::make_shared<Event<Banner, bool>>(),
                                       selectAgain_ = std::make_shared<Event<Banner, bool>>();
};

// The order counts: banners_ must be read before the tabs are set up, and FollowTutorial must have
// set isTutorial_ before the first tab is picked.
void PopupGacha::Start() {
  closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  selectCoinPurchaseButton->clicked.SubscribeFirst(1, this, [this] { ShowResourcePurchasePopup(banner_->costType); });
  mediaObj->SetActive(false);
  waitObj->SetActive(false);
  banners_ = ZKUserInfo::GetRunningBanners();

  const std::vector<TabChoice<ToggleType>> tabs = {{toggleUnit, ToggleType::Unit},
                                                   {toggleIgnitionWeapon, ToggleType::IgnitionWeapon},
                                                   {toggleAlways, ToggleType::Always}};
  // A tab without banners is hidden, except Always, which stays even when it is empty and is the
  // last resort for the first tab below.
  for (auto& [toggle, tab] : tabs) toggle->node().SetActive(tab == ToggleType::Always || !banners_.Of(tab).empty());
  auto hasAncient = [](auto& banners) {
    return std::ranges::any_of(banners, [](auto& banner) { return banner->gachaEventType == GachaEventType::Fixed; });
  };
  unitAcientObj->SetActive(hasAncient(banners_.units));
  weaponAcientObj->SetActive(hasAncient(banners_.weapons));
  // The second coin bar appears if at least one banner in the three tabs is paid with its item.
  // The test for itemType > 0 keeps a bar without an item from matching banners that cost nothing.
  bool collaborates = false;
  for (auto tab : {ToggleType::Unit, ToggleType::IgnitionWeapon, ToggleType::Always})
    for (auto& banner : banners_.Of(tab))
      collaborates |= collaboCoinUI->itemType > 0 && banner->costType == collaboCoinUI->itemType;
  collaboCoinUI->node().SetActive(collaborates);

  // ShowTab picks a banner by changing selectGacha too, so a tap in the list and a change of tab
  // both reach ShowBanner this way.
  gachaListScrollView->selectGacha.Changed().Subscribe(this, [this](int type) { ShowBanner(type); });
  for (GachaDetailUI* view : std::initializer_list<GachaDetailUI*>{
           pickUpUI.get(), choiceUI.get(), alwaysUI.get(), ancientUI.get(), multiSelectUI.get()})
    view->OnSendGacha.Subscribe(this, [this](const Banner& banner, bool isSingle) {
      // Must be set before Purchase, since Announce reads it once the reply is in. Draws repeated
      // from the results set it to false and so go without the intro movie.
      begins_ = true;
      Purchase(banner, isSingle);
    });
  // Shared by the button on the banner and by selectAgain_. It goes straight to Ask, without the
  // price check that Purchase makes.
  auto select = [this](const Banner& banner) {
    begins_ = false;
    Run(Ask(PlaySelectionGachaReq(banner->gachaType)));
  };
  alwaysUI->OnSendSelectionGacha.Subscribe(this, select);
  selectAgain_->Subscribe(this, [select](const Banner& banner, bool) { select(banner); });
  again_->Subscribe(this, [this](const Banner& banner, bool isSingle) {
    begins_ = false;
    Purchase(banner, isSingle);
  });
  FollowReplies();
  FollowTutorial();
  ShowMileage();

  // The tab that the caller asked for wins if it has banners, but the Unit tab is refused while
  // the first summon is still to be learnt. Asked for Unit in that state, the screen opens on
  // Always; asked for an empty weapon tab otherwise, it opens on Unit if there are unit banners.
  bool wanted = !banners_.Of(arg->toggleType).empty() && (arg->toggleType != ToggleType::Unit || !isTutorial_);
  auto first = wanted ? arg->toggleType
               : isTutorial_ ? ToggleType::Always
               : !banners_.units.empty() ? ToggleType::Unit
               : !banners_.weapons.empty() ? ToggleType::IgnitionWeapon : ToggleType::Always;
  FollowChoice(this, tabs, first, [this](ToggleType tab) { ShowTab(tab); });
  Run(OfferTickets());
}

// The first draw is part of the tutorial, which says when it comes.
void PopupGacha::FollowTutorial() {
  // Set even when no tutorial is running, since Start chooses the first tab by it. The
  // subscription below does need a running one.
  isTutorial_ = !ZKUserInfo::Learnt(ZKUserInfo::FirstSummon);
  if (!isTutorial_ || !Managers::Has<PlayingTutorial>()) return;
  Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
    if (event.tutorialEventType != TutorialEventType::TutorialGacha) return;
    ZKAdjust::TrackEvent(Define::AdjustEventType::First_Summon_Tutorial_Unique);
    begins_ = false;
    // arg1 carries the gachaType to draw from. If the table has no such row, nothing is sent. The
    // request skips Purchase, so no price is compared.
    if (auto banner = Tables().GachaInfo.Find(&GachaInfoScript::gachaType, event.arg1))
      Run(Ask(GachaTutorialReq(banner->gachaType)));
  });
}

// Choosing -----------------------------------------------------------------------------------------------

void PopupGacha::ShowTab(ToggleType tab) {
  auto& banners = banners_.Of(tab);
  // Happens for Always, whose tab is shown even when empty: the list and the banner then stay as
  // they were.
  if (banners.empty()) return;
  gachaListScrollView->SetItemList(banners);
  gachaListScrollView->selectGacha.Force(banners[0]->gachaType);
}
// The event type decides first. Just the types not named here are told apart by gachaResultType:
// None goes to alwaysUI, anything else to pickUpUI.
GachaDetailUI& PopupGacha::ViewOf(const GachaInfoScript& banner) {
  switch (banner.gachaEventType) {
    case GachaEventType::Choice: return *choiceUI;
    case GachaEventType::Fixed: return *ancientUI;
    case GachaEventType::MultiSelect: return *multiSelectUI;
    default:
      // The cast gives both branches a common type; references to two different view classes
      // couldn't stand in one conditional expression.
      return banner.gachaResultType == GachaResultItemType::None ? static_cast<GachaDetailUI&>(*alwaysUI) : *pickUpUI;
  }
}
void PopupGacha::ShowBanner(int type) {
  auto banner = Tables().GachaInfo.Find(&GachaInfoScript::gachaType, type);
  // An unknown type leaves the previous banner, its view and banner_ untouched.
  if (!banner) return;
  banner_ = banner;
  auto& chosen = ViewOf(*banner);
  // Exactly one of the five views stays active. A new view has to be added to this list and to the
  // one in Start, or it is never hidden and its draws go unheard.
  for (GachaDetailUI* view : std::initializer_list<GachaDetailUI*>{
           pickUpUI.get(), choiceUI.get(), alwaysUI.get(), ancientUI.get(), multiSelectUI.get()})
    view->node().SetActive(view == &chosen);
  chosen.Init(banner);
  // A costType of 0 or less means that there is no coin to show, so the bar and the purchase
  // button both go. The button also needs a running ChoiceGacha time event.
  bool costs = banner->costType > 0;
  coinUI->node().SetActive(costs);
  if (costs) coinUI->Init(banner->costType);
  selectCoinPurchaseButton->node().SetActive(
      costs && !ZKUserInfo::GetListUserTimeEvent(TimeEventType::ChoiceGacha).empty());
}
// Runs at the start and after each reveal, as a draw can change the mileage. All three counters
// are set against the same ceiling.
void PopupGacha::ShowMileage() {
  auto ceiling = DataManager::GetConstValue(ConstDefType::GachaCeiling);
  alwaysMileageText->SetText(ZKUserInfo::GetSummonMileage(int(Define::GachaMileageGropupType::None)), ceiling);
  unitMileageText->SetText(ZKUserInfo::GetSummonMileage(int(Define::GachaMileageGropupType::Unit)), ceiling);
  weaponMileageText->SetText(ZKUserInfo::GetSummonMileage(int(Define::GachaMileageGropupType::IgnitionWeapon)),
                             ceiling);
  SelectiveObj->SetActive(ZKUserInfo::PicksSummon());
}

// Drawing ------------------------------------------------------------------------------------------------

void PopupGacha::Purchase(const Banner& banner, bool isSingle) {
  // If the player can't pay, the purchase popup opens and no request is sent. The draw isn't taken
  // up again afterwards; he has to tap once more.
  if (!ZKUserInfo::CompareResourceValue(banner->costType, ZKUserInfo::SummonPrice(*banner, isSingle)))
    return void(ShowResourcePurchasePopup(banner->costType));
  int type = banner->gachaType;
  switch (banner->gachaEventType) {
    case GachaEventType::Choice: return Run(isSingle ? Ask(ChoiceGachaReq(type)) : Ask(ChoiceGachaTenReq(type)));
    // A single request type serves one draw and ten, so its reply doesn't say which it was;
    // FollowReplies tells by the number of items.
    case GachaEventType::MultiSelect:
      return Run(Ask(PlayMutilSelectGachaReq(type, isSingle ? GachaRollType::Once : GachaRollType::Ten)));
    case GachaEventType::Fixed: {
      // These requests also carry the eventSubID of the season. Without a season there is nothing
      // to send, and the player gets an error instead.
      auto season = ZKUserInfo::GetAncientSeasonPassEvent();
      if (!season) return Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
      return Run(isSingle ? Ask(AncientGachaReq(type, season->eventSubID))
                          : Ask(AncientGachaTenReq(type, season->eventSubID)));
    }
    default: return Run(isSingle ? Ask(GachaReq(type)) : Ask(GachaTenReq(type)));
  }
}
// The request is taken by value, so that the coroutine's own frame keeps it alive over the
// co_await.
template <class Packet>
Task<> PopupGacha::Ask(Request<Packet> request) {
  // A second request is dropped without a word. This also holds for a repeat fired from the
  // results while reveals_ is still set.
  if (asked_.Waiting() || reveals_) co_return;
  waitObj->SetActive(true);
  auto answer = co_await asked_.Send(request);
  // Reveal hides the wait sign as well, so it doesn't matter whether the answer or the event with
  // the results is handled first.
  waitObj->SetActive(false);
  if (HasEnded(answer.error)) Leave();
}

void PopupGacha::FollowReplies() {
  auto& events = Managers::Server().Events();
  auto one = [this](const Results& drawn) { Run(Reveal(drawn, true)); };
  auto ten = [this](const Results& drawn) { Run(Reveal(drawn, false)); };
  events.OnGachaResultAck.Subscribe(this, one);
  events.OnGachaTutorialAck.Subscribe(this, one);
  events.OnAncientGachaAck.Subscribe(this, one);
  events.OnGachaTenResultAck.Subscribe(this, ten);
  events.OnAncientGachaTenAck.Subscribe(this, ten);
  events.OnPlayMutilSelectGachaAck.Subscribe(
      this, [this](const Results& drawn) { Run(Reveal(drawn, drawn->listGachaItemInfo.size() == 1)); });
  events.OnPlaySelectionGachaAck.Subscribe(this, [this](const Results& drawn) { Run(Reveal(drawn, true, true)); });
  // An advert's rewards are made to look like a single draw. The first reward becomes the drawn
  // item, and rewardData takes those with a positive count that are neither equipment nor units.
  // With a unit followed by 5 coins, the card shows the unit and the coins come along with it.
  events.OnAdvertisingRewardAckPair.Subscribe(this, [this](const List<Ref<ItemData>>& rewards,
                                                           const Ref<ResultData>& changes) {
    if (rewards.empty()) return;
    auto drawn = New<GachaResultData>();
    drawn->gachaResult = rewards[0];
    drawn->rewardData = FindAll(rewards, [](auto& item) {
      auto kind = ExtendedHelper::GetItemType(item);
      return item.ItemCount > 0 && kind != ItemType::Equipment && kind != ItemType::Unit;
    });
    Run(Reveal(NewGachaItemInfoGroup(changes, {drawn}), true));
  });
  events.OnDecideSelectionGachaAck.Subscribe(this, [this] { Leave(); });
  events.OnSelectChoiceGachaItemAck_Error.Subscribe(this, [this](Errors error) { if (HasEnded(error)) Leave(); });
}

// What came ------------------------------------------------------------------------------------------------

Task<> PopupGacha::Reveal(Results drawn, bool isSingle, bool isSelection) {
  // Set before the first co_await, so that no other draw can start while the movie plays.
  reveals_ = true;
  waitObj->SetActive(false);
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupGachaResult);  // the last results would cover the movie
  // The skip setting counts only once the matching lesson is learnt: GuideMissions for a
  // selection, FirstSummon otherwise. With skipping on and the lesson not learnt, Announce still
  // runs but leaves out the intro.
  bool taught = ZKUserInfo::Learnt(isSelection ? ZKUserInfo::GuideMissions : ZKUserInfo::FirstSummon);
  if (!ZKUserInfo::GachaMovieSkip || !taught) co_await Announce(ZKUserInfo::MovieOf(*drawn));

  // Just one of the two events is filled in, the one that fits the draw. The results popup offers
  // a paid repeat only if onRepurchase is there, so a selection doesn't get one.
  auto result = New<PBGachaResult>();
  result->gachaItemInfoGroup = drawn;
  result->isSingle = isSingle;
  result->script = banner_;
  result->isSelection = isSelection;
  (isSelection ? result->onReSelection : result->onRepurchase) = isSelection ? selectAgain_ : again_;
  co_await ShowSummonResults(result);
  mediaObj->SetActive(false);
  reveals_ = false;
  ShowMileage();
}
Task<> PopupGacha::Announce(ZKUserInfo::SummonMovie movie) {
  // Lives in the coroutine's frame, so it spans both movies and ends with the second.
  MutedMusic silence;
  mediaObj->SetActive(true);
  if (begins_ && !ZKUserInfo::GachaMovieSkip) co_await introGroup->PlayMedia();
  co_await resultGroup->PlayMedia(movie);
}

// Tickets that were drawn before and not turned into anything
Task<> PopupGacha::OfferTickets() {
  // One entry is made for each ticket, not for each kind, so that every ticket gets its own card:
  // 3 unit tickets and 2 weapon tickets give 5 entries, and 5 is the number in the question.
  auto held = New<GachaItemInfoGroup>(List<Ref<GachaItemInfo>>::Empty());
  for (auto kind : {GachaResultItemType::SelectUnit, GachaResultItemType::SelectIgnitionWeapon})
    if (auto ticket = ZKUserInfo::GetItemInfoByItemType(ExtendedHelper::GetMultiSelectItemType(kind)))
      for (auto left = ExtendedHelper::GetAvailableCount(*ticket); left > 0; --left)
        held->listGachaItemInfo.push_back(
            New<GachaItemInfo>(false, 0, ExtendedHelper::ItemOf(ticket->ItemType, 1), List<Ref<ItemData>>::Empty()));
  if (held->listGachaItemInfo.empty()) co_return;
  auto offer = New<PBConfirm>();
  offer->strDesc = Format(Managers::String().GetString(UnopenedTickets), held->listGachaItemInfo.size());
  if (!co_await Confirm(offer)) co_return;
  // Shown directly, without Reveal: there is no movie and reveals_ stays false. No script and no
  // repeat event are set, so the results popup shows neither a price nor a way to draw again.
  auto result = New<PBGachaResult>();
  result->gachaItemInfoGroup = held;
  result->isBoxType = true;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGachaResult, result);
}

}  // namespace
static const RegisteredPopup<PopupGacha> registered("PopupGacha", {.onlyOnce = true});
