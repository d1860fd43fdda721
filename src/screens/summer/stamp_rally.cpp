// A stamp for each day: today's after a mission, missed ones for a price. The album makes some of them worth more.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/summer/stamp_board.hpp"
#include "state/items/items.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/missions/mission_progress.hpp"
#include "state/seasons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/widgets/countdown.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Start finds the rally's row and checks that the player has a record. From then on a press checks
// the record, sends a request through the shared guard and, once it is answered, redraws from the
// record instead of counting here. UpdateUI is the one place that decides which of the mission and
// stamp buttons is seen.
class PopupSummerEventStampRally final : public PopupOf<PBSummerEventStampRally> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, premiumBtn{this, "premiumBtn"};
  Link<ZWTMPro> timeText{this, "timeText"};
  Link<SummerEventStampRallyScrollView> scrollView{this, "scrollView"};
  Link<ZWTMPro> missionDescText{this, "missionDescText"}, missionCountText{this, "missionCountText"},
      extraCountText{this, "extraCountText"};
  Link<Button> missionBtn{this, "missionBtn"};               // until the day's mission is done,
  Link<Button> missionClearBtn{this, "missionClearBtn"};     // and its reward taken
  Link<Button> attendanceBtn{this, "attendanceBtn"};         // today's stamp,
  Link<Button> attendanceExtraBtn{this, "attendanceExtraBtn"};  // and a missed one
  // When set, opening the board also collects a finished mission's reward, so that the player can
  // go straight to the stamp.
  Setting<bool> autoClearMission{this, "autoClearMission", true};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    rally_ = Tables().EventStampInfo.Find(&EventStampInfoScript::stampID, arg->stampID);
    // Past this check rally_, the time event and Mine() are used without asking again. Without one
    // of them the popup still opens and closes, but nothing is subscribed that could reach a null.
    if (!arg->timeEvent || !rally_ || !Mine()) {
      for (auto* button : {premiumBtn.get(), missionBtn.get(), missionClearBtn.get(), attendanceBtn.get(),
                           attendanceExtraBtn.get()})
        button->node().SetActive(false);
      return;
    }
    missionBtn->clicked.SubscribeFirst(0.5, this, [] { Tell(MissionFirst); });
    missionClearBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(ClearMission()); });
    attendanceBtn->clicked.SubscribeFirst(0.5, this, [this] { TakeToday(); });
    attendanceExtraBtn->clicked.SubscribeFirst(0.5, this, [this] { BuyMissed(); });
    premiumBtn->clicked.SubscribeFirst(0.5, this, [this] { OfferAlbum(); });
    Follow();
    // The list has to be filled before it can glide to the day of the last stamp.
    scrollView->Show(arg->stampID);
    scrollView->ShowDay(Mine()->rewardIndex);
    UpdateUI();
    if (autoClearMission) Run(ClearMission());
  }
  void Follow() {
    constexpr int EventOver = 70240, NewDay = 76999;
    countdown_.To(
        arg->timeEvent->endTime,
        [this](TimeSpan left) { timeText->SetText(left.Days(), left.Hours(), left.Minutes()); },
        [this] { Run(SayGoodbye(EventOver)); });
    auto& events = Managers::Server().Events();
    auto refresh = [this](auto&&...) { UpdateUI(); };
    events.OnClearMissionAck.Subscribe(this, refresh);
    events.OnChangeUserEventStampDataNot.Subscribe(this, refresh);
    // A purchase changes only the album's button and the rewards on the board, so the mission
    // isn't read again.
    events.OnBuyShopItemAck.Subscribe(this, [this](auto&&...) { OnPurchasePremium(); });
    events.OnCashPurchaseRewardAck.Subscribe(this, [this](const Ref<ShopBuyData>& bought) {
      OnPurchasePremium();
      auto album = AlbumOffer();
      // Other cash purchases are answered here, too. Only one that holds the album's ShopUID shows
      // what came with it.
      if (album && Has(bought->UserPurchaseInfos, &UserPurchaseInfo::ShopUID, album->ShopUID)) ShowBrought(*bought);
    });
    events.OnGetSeasonDataAck.Subscribe(this, [this](auto&&...) {
      // The exchange stores the new day while the old one is compared. With day_ at 5 and a count
      // of 6 it is 6 > 5 and the popup ends; the next answer compares 6 > 6 and does nothing.
      if (ZKUserInfo::SeasonCount(Defines::SeasonType::Day) >
          std::exchange(day_, ZKUserInfo::SeasonCount(Defines::SeasonType::Day)))
        Run(SayGoodbye(NewDay));
    });
  }
  Task<> SayGoodbye(int text) { return Managers::Get<PopupStack>().End(this, text); }

  // Showing -----------------------------------------------------------------------------------------

  enum Notice { MissionFirst = 76413, TodayIsTaken = 77002, NothingMissed = 77003, AllTaken = 77049 };
  static void Tell(Notice text) { ShowPush(text, PushState::DOWN); }
  Ref<UserEventStampData> Mine() const { return ZKUserInfo::GetEventStampData(arg->stampID); }
  int LastDay() const { return ZKUserInfo::GetLastStampDayIndex(Mine()->dayIndex, arg->stampID); }
  // The record keeps the day count of the last stamp beside the current one; as long as it lags
  // behind, today's stamp is still to be had.
  bool TodayIsOpen() const { return Mine()->rewardDaySeasonCount < Mine()->daySeasonCount; }
  // Days up to now without a stamp, less today's if that is still open, since it costs nothing.
  // With last day 7 and 4 stamps taken this is 7 - 4 - 1 = 2 while today is open, and 7 - 4 - 0 =
  // 3 if it isn't. It never falls below 0.
  int Missed() const { return std::max(0, LastDay() - Mine()->rewardIndex - TodayIsOpen()); }
  bool MissionIsDone() const { return Managers::Mission().IsClearMission(rally_->stampAttendanceMissionID); }

  // Needs rally_ and a record, so it may run only after the check in Start. It is called on
  // opening, after the requests here and by the server events, and can be repeated at will.
  void UpdateUI() {
    int mission = rally_->stampAttendanceMissionID;
    auto row = DataManager::GetMissionInfoScript(mission);
    bool done = MissionIsDone(), ready = Managers::Mission().IsCollectable(mission);
    auto progress = ProgressOf(mission);
    missionDescText->SetStringID(row ? row->Desc : 0);
    // A mission that is done shows its full count, such as 3 of 3, whatever the progress says.
    missionCountText->SetText(done ? progress.needed : progress.count, progress.needed);
    // Exactly one of the three is seen: go and do the mission, take its reward, or take the stamp.
    // The buttons for missed days and for the album don't depend on the mission.
    missionBtn->node().SetActive(!done && !ready);
    missionClearBtn->node().SetActive(!done && ready);
    attendanceBtn->node().SetActive(done);
    extraCountText->SetText(Missed());
    OnPurchasePremium();
  }
  void OnPurchasePremium() {                                 // the album opens rewards of its own
    premiumBtn->node().SetActive(CanBuyAlbum());
    scrollView->UpdateItemUI();
  }

  // Stamps ------------------------------------------------------------------------------------------

  Task<> ClearMission() {
    // Start calls this without knowing the state of the mission, so one that isn't ready or is
    // already collected ends here without a request.
    if (!Managers::Mission().IsCollectable(rally_->stampAttendanceMissionID)) co_return;
    co_await asked_.Send(ClearMissionReq(rally_->stampAttendanceMissionID));
    UpdateUI();
  }
  void TakeToday() {
    // A negative last day means that there is no day to stamp yet, and the press passes without a
    // word.
    if (LastDay() < 0) return;
    // The order decides which reason is told. Who has the last stamp hears that, and isn't sent
    // off to a mission that would bring nothing more.
    if (Mine()->rewardIndex >= LastDay()) return Tell(AllTaken);
    if (!MissionIsDone()) return Tell(MissionFirst);
    if (!TodayIsOpen()) return Tell(TodayIsTaken);
    Run(Take(AttendanceEventStampReq(arg->stampID)));
  }
  void BuyMissed() {
    constexpr int Title = 942475, Question = 942476, Yes = 942477;
    if (LastDay() < 0) return;
    // Asked before the price is shown, so nobody is offered a day that isn't there. The mission
    // plays no part in buying.
    if (Missed() < 1) return Tell(NothingMissed);
    auto ask = New<PBCostNo>();
    ask->strName = Title;
    ask->strDesc = Format(Managers::String().GetString(Question), rally_->stampAttendanceCostValue);
    ask->strYesBtn = Yes;
    ask->itemType = rally_->stampAttendanceCostType;
    ask->costCount = rally_->stampAttendanceCostValue;
    // The question is a popup of its own and can still be open when this one is gone, so the
    // handle is tested before the request is sent.
    ask->subjectYes = [self = Handle(this)] { if (self) self->Run(self->Take(BuyEventStampReq(self->arg->stampID))); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupCostNo, ask);
  }
  // The stamps of a day that has no place on the board pay, too.
  template <class Packet>
  Task<> Take(Request<Packet> request) {
    constexpr float Pause = 0.5f;
    auto answer = co_await asked_.Send(request);
    if (answer != Errors::S_OK) co_return;
    // Read after the answer and not before, so that the board goes to the day that the record has
    // now reached.
    int day = Mine()->rewardIndex;
    scrollView->ShowDay(day);
    // Leaves the glide time to bring the day into view before it is stamped.
    co_await Seconds(Pause);
    std::vector<Task<>> stamps;
    // A day can hold a normal reward and the album's. A locked one gets no stamp; the others are
    // stamped together, and the rewards wait for the slowest.
    for (auto* item : scrollView->GetItemsByDay(day)) if (!item->IsLocked()) stamps.push_back(item->Stamp());
    if (!stamps.empty()) co_await All(std::move(stamps));
    UpdateUI();
    Minigames::ShowRewards(answer->rewards);
  }

  // The album ---------------------------------------------------------------------------------------

  Ref<GoodsDirectBuyScript> AlbumOffer() const {
    // Zero stands for a rally without an album; then there is no offer and the button stays
    // hidden.
    return rally_->itemTypeSpecialGoods ? DataManager::GetDirectBuyScript(rally_->itemTypeSpecialGoods) : nullptr;
  }
  // Owning the item and having bought the offer are asked separately, and either one is enough to
  // take the button away.
  bool CanBuyAlbum() const {
    auto offer = AlbumOffer();
    return offer && !ZKUserInfo::GetItemInfoByItemType(rally_->itemTypeSpecialGoods) &&
           ZKUserInfo::my.shopData->CalcCurrentBuyCount(offer->ShopUID) < 1;
  }
  // What the album has brought for the days before; the store tells nothing of special goods.
  static void ShowBrought(const ShopBuyData& bought) {
    auto rewards = New<PBGetReward>();
    // The album itself and changes with a count of zero are left out. If nothing else remains, no
    // empty reward popup is opened.
    rewards->resourceList = FindAll(bought.ChangeItems, [](auto& change) {
      return ExtendedHelper::GetItemType(*change.changeData) != Defines::ItemType::SpecialGoods &&
             change.changeData->ItemCount != 0;
    });
    if (!rewards->resourceList.empty()) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, rewards);
  }
  void OfferAlbum() {
    auto offer = AlbumOffer();
    auto goods = offer ? ZKUserInfo::my.shopData->TryGetShopInfoByUID(offer->ShopUID) : nullptr;
    // A rally without an album and an offer that the shop doesn't list end in the same error.
    if (!goods) return Managers::Popup().ShowClientError(Errors::E_Client_Error_EmptyShopInfo);
    auto purchase = New<PBStamppRallyPurcahse>();
    purchase->shopUID = goods->ShopUID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupStampRallyPurchase, purchase);
  }

  Ref<EventStampInfoScript> rally_;
  int day_ = ZKUserInfo::SeasonCount(Defines::SeasonType::Day);
  Countdown countdown_{this, Define::TimeType::UTC};
  // One guard carries the mission's reward and both kinds of stamp, and knows the buttons that ask
  // for them.
  RequestGuard asked_{attendanceBtn, attendanceExtraBtn, missionClearBtn};
};

// Sells what arg->shopUID names. The purchase itself is left to the shop data; this popup shows
// texts and price and closes when the goods are bought.
class PopupStampRallyPurchase final : public PopupOf<PBStamppRallyPurcahse> {
 public:
  Link<Button> purchaseBtn{this, "purchaseBtn"}, cancelBtn{this, "cancelBtn"};
  Link<ShopBuyButton> purchaseShopScript{this, "purchaseShopScript"};
  Link<ZWTMPro> productNameText{this, "productNameText"}, packageNoticeText{this, "packageNoticeText"},
      noticeText{this, "noticeText"};

 private:
  void Start() override {
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { ZKUserInfo::my.shopData->OnPurchase(arg->shopUID); });
    CloseOnceBought(*this);
    noticeText->node().SetActive(arg->showNoticeText);
    auto goods = ZKUserInfo::my.shopData->GetShopInfo(arg->shopUID);
    auto row = goods ? DataManager::GetShopInfoScript(goods->goodsID) : nullptr;
    // Without the goods or their row there is nothing to fill in, and the texts stay as they are.
    if (!row) return;
    productNameText->SetStringID(row->title);
    packageNoticeText->SetStringID(row->subscript);
    DataManager::SetGoodsPriceButton(*purchaseShopScript, *goods);
  }
};

const RegisteredPopup<PopupSummerEventStampRally> rally(
    "PopupSummerEventStampRally", {.example = Examples::Of<PBSummerEventStampRally>([](auto& arg) {
                                     arg.stampID = 1;
                                     arg.timeEvent = New<UserTimeEvent>();
                                     // An end in the future is needed here, because without a time
                                     // event Start hides the buttons.
                                     arg.timeEvent->endTime = Clock::Utc() + TimeSpan::Days(9);
                                   })});
const RegisteredPopup<PopupStampRallyPurchase> album(
    "PopupStampRallyPurchase", {.example = Examples::Of<PBStamppRallyPurcahse>([](auto& arg) { arg.shopUID = 1308; })});

}  // namespace
