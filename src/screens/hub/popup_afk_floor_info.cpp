// What the party has earned since the player last took it, and what the floor yields in a minute. Behind a button some
// hours of training can be had at once: the first time of a day for nothing, then at rising prices, or for an advert.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/hub.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "model/rules/stats.hpp"
#include "scenes/battle/afk_training_rules.hpp"
#include "state/adverts.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/equipment/inventory.hpp"
#include "state/events/boosting.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/shop/memberships.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/stats.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/widgets/reward_list.hpp"

using Defines::BuffType, Defines::ConstDefType;

namespace {

// The ids have the form in which rewards, buffs and locked items name their item, so they can be
// compared and looked up directly.
const std::int64_t Gold = Extension::ToID(Defines::ItemCoinType::Gold),
                   Exp = Extension::ToID(Defines::ItemExperienceType::UnitExp),
                   Hunt = Extension::ToID(Defines::ItemNameHunt::NameHunt),
                   Finds = 6026023;        // stands for all that monsters may drop
constexpr int NoneLeft = 49791, TooDear = 49852;

// The length of one reward tick, by which the popup converts between ticks, minutes and hours. It
// may be 0, so code that divides by it tests it first.
std::int64_t TickSeconds() { return DataManager::GetConstValue(ConstDefType::AFKTraningRewardTickTime); }
// Requires that the training's data has already arrived, as the pointer is followed without a
// test. The popup relies on this from Start on.
const AFKTraningData& Training() { return *ZKUserInfo::GetAFKData().data; }

bool HuntIsOver() {                        // the world boss's season only shows its results
  auto season = ZKUserInfo::GetSeasonData(Defines::SeasonType::WorldBossDungeon);
  // States 2 and 3 count as over. Without any season the answer is false, so hunt rewards are then
  // still listed.
  return season && (season->seasonState == 2 || season->seasonState == 3);
}
// The buff is counted in millionths: 250000 makes the factor 1.25, so 1000 experience becomes
// 1250. Fractions are cut off.
std::int64_t WithExpBuff(std::int64_t exp) {
  return std::int64_t(double(exp) * (1 + double(ZKUserInfo::GetExpBuff()) * 1e-6));
}

// What the monthly membership adds; nothing without one.
struct Membership {
  double gold = 0, exp = 0;                // per cent
  std::int64_t minutes = 0;                // in which rewards gather
  int free = 0, freeLeft = 0;              // times a day that hours can be had at once for nothing
  bool active = false;

  // Without a running membership the result holds zeros and false, so the callers can add and
  // multiply its values without asking first whether there is one.
  static Membership Now() {
    constexpr auto type = Defines::MembershipType::Dasko;
    auto bought = ZKUserInfo::GetRunningMembership(type);
    if (!bought) return {};
    // An item for which the membership has no buff row gets 0 per cent.
    auto share = [](std::int64_t item) {
      auto row = DataManager::GetMonthlyMembershipBuff(type, BuffType::AddItemCountRate, item);
      return row ? ExtendedHelper::GetMembershipBuffValue(*row) : 0;
    };
    // The values are matched to the fields by position, so a change in the order of the fields has
    // to be repeated here. free is the daily allowance and freeLeft what remains of it, taken from
    // dailyBenefits.
    return {share(Gold), share(Exp), ZKUserInfo::GetMembershipBonus(type, BuffType::AFKRewardCheckTick),
            int(ZKUserInfo::GetMembershipBonus(type, BuffType::AFKImmediatelyFreeCount)), bought->dailyBenefits, true};
  }
};

}  // namespace

// Has two layers over one shared list: what was earned, and hours to be had at once. Turn switches
// the layer and ShowLayer fills the list for whichever is active. Taking a reward only sends a
// request; the screen changes when the account's data or the server's answer comes back through
// the subscriptions in Start. floor_ and member_ are kept between draws and have to be refreshed
// before a layer is drawn.
class PopupAFKFloorInfoNew final : public PopupOf<PBAFKFloorInfoNew> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ResourceRewardScrollView> scrollViewDict{this, "scrollViewDict"};
  Link<Node> emptyObject{this, "emptyObject"};

  // What was earned
  Link<Node> receiveRewardLayerObj{this, "receiveRewardLayerObj"}, maxRewardEffect{this, "maxRewardEffect"};
  Link<ZWTMPro> expPlusText{this, "expPlusText"}, countTickText{this, "countTickText"};
  Link<ZWTMPro> getAbleGoldText{this, "getAbleGoldText"}, goldUnitText{this, "goldUnitText"};
  Link<ZWTMPro> getAbleExpText{this, "getAbleExpText"}, expUnitText{this, "expUnitText"};
  Link<Node> weeklyBuffExpObject{this, "weeklyBuffExpObject"}, weeklyBuffGoldObject{this, "weeklyBuffGoldObject"};
  Link<Node> membershipBuffObj{this, "membershipBuffObj"};
  Link<ZWTMPro> membershipGold{this, "membershipGold"}, membershipExp{this, "membershipExp"};
  Link<Button> openImmediateClearLayerBtn{this, "openImmediateClearLayerBtn"},
      receiveRewardBtn{this, "receiveRewardBtn"};
  Link<Node> reddotImmediateClear{this, "reddotImmediateClear"};

  // Hours at once
  Link<Node> immediateClearLayerObj{this, "immediateClearLayerObj"}, freeObject{this, "freeObject"},
      freeObject2{this, "freeObject2"}, reddotImmediateClearBtn{this, "reddotImmediateClearBtn"};
  Link<ZWTMPro> rewardTime{this, "rewardTime"}, clearTimeText{this, "clearTimeText"},
      immediateClearBtnText{this, "immediateClearBtnText"};
  Link<Button> cancelImmediateClearBtn{this, "cancelImmediateClearBtn"}, immediateClearBtn{this, "immediateClearBtn"};
  // Watches an advert for it, or says that there are none left today.
  Link<Button> immediateClearAdBtn{this, "immediateClearAdBtn"}, immediateClearAdCntBtn{this, "immediateClearAdCntBtn"};
  Link<ZWTMPro> immediateClearAdLimitText{this, "immediateClearAdLimitText"},
      immediateClearAdCntLimitText{this, "immediateClearAdCntLimitText"};
  Link<Node> confirmImmediateClearLayerObj{this, "confirmImmediateClearLayerObj"};
  Link<ZWTMPro> showDiamondToUseImmediateClearText{this, "showDiamondToUseImmediateClearText"},
      curDiamondResourceText{this, "curDiamondResourceText"};
  Link<Button> closeConfirmImmediateClearLayer{this, "closeConfirmImmediateClearLayer"},
      confirmConfirmImmediateClear{this, "confirmConfirmImmediateClear"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    // Nothing is cleared here: the earned list is redrawn when the changed account data arrives.
    receiveRewardBtn->clicked.Subscribe(this, [this] { asked_.Send(RewardAFKTraningReq("")); });
    openImmediateClearLayerBtn->clicked.Subscribe(this, [this] { Turn(true); });
    cancelImmediateClearBtn->clicked.Subscribe(this, [this] { Turn(false); });
    immediateClearBtn->clicked.SubscribeFirst(1, this, [this] { AskForHours(); });
    // Checks again whether the player can pay, because his diamonds or the remaining count may
    // have changed while the confirmation was open. It calls TakeHours directly, as AskForHours
    // would only show the confirmation again.
    confirmConfirmImmediateClear->clicked.SubscribeFirst(1, this, [this] { if (CanPay()) TakeHours(); });
    immediateClearAdBtn->clicked.SubscribeFirst(1, this, [this] { WatchForHours(); });
    immediateClearAdCntBtn->clicked.SubscribeFirst(1, this, [] {
      constexpr int NoAdverts = 78609;
      ShowPush(NoAdverts, 1, PushState::DOWN);
    });
    closeConfirmImmediateClearLayer->clicked.Subscribe(
        this, [this] { confirmImmediateClearLayerObj->SetActive(false); });

    // This call sets floor_ and SetDaskoMembership sets member_. Both must run before Turn, whose
    // layers calculate with them.
    SetGoldExpPerMin(Training().floor);
    auto bonus = ZKUserInfo::GetExpBuff();
    expPlusText->node().SetActive(bonus > 0);
    // Turns millionths into per cent with up to two decimals: 125000 / 100 = 1250, and 1250 / 100
    // = 12.5.
    expPlusText->SetText(double(bonus / 100) / 100);
    SetWeeklyBuffNotice();
    SetDaskoMembership();
    Turn(false);

    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {  // the training goes on, and the shop opens over it
      // The reached floor and the membership may both have changed, so both are read again before
      // the layer is redrawn from them.
      SetGoldExpPerMin(Training().floor);
      SetDaskoMembership();
      auto& row = *scrollViewDict->node().Get<ScrollView>();
      // ShowLayer replaces the items of the list, so the scroll position is saved before it and
      // restored after it.
      auto place = row.content->AnchoredPosition();          // the player may be looking through it
      ShowLayer();
      row.MoveContent(place);
    });
    auto& events = Managers::Server().Events();
    // Once the hours are granted, the layer is drawn again with the new count and price, and the
    // confirmation is closed.
    events.OnImmediateRewardAFKTraningAck.Subscribe(this, [this] { Turn(true); });
    // The free turns and prices belong to one day. When that day is over the popup closes rather
    // than go on showing the old counts.
    events.OnCheckAttendanceAck.Subscribe(this, [this] { if (day_.IsOver()) Close(); });
    // By itself it asks only while it fights.
    if (auto* rules = dynamic_cast<AFKTrainingBattleInfo*>(arg->info.get())) rules->CheckTimeReward();
  }
  // The confirmation is closed in both directions, so a purchase that was begun does not reappear
  // when the player returns to the layer.
  void Turn(bool hours) {
    receiveRewardLayerObj->SetActive(!hours);
    immediateClearLayerObj->SetActive(hours);
    confirmImmediateClearLayerObj->SetActive(false);
    ShowLayer();
  }
  // The active node itself records which layer is open; there is no separate flag. Turn therefore
  // has to switch the nodes before it calls this.
  void ShowLayer() { immediateClearLayerObj->ActiveSelf() ? SetImmediateClearData() : SetAFKRecevieData(); }

  // Rates -------------------------------------------------------------------------------------------------

  void SetGoldExpPerMin(int floor) {
    auto info = DataManager::TryGetAFKTrainingInfo(floor);
    // For an unknown floor the rates and floor_ stay as they were. If no floor was ever found,
    // floor_ is null and SetImmediateClearData stops early.
    if (!info) return;
    floor_ = info->floorScript;
    ShowRate(floor_->gold, *getAbleGoldText, *goldUnitText);
    ShowRate(floor_->exp, *getAbleExpText, *expUnitText);
  }
  static void ShowRate(std::int64_t perTick, ZWTMPro& text, ZWTMPro& unit) {
    constexpr int Thousands = 49856, Ones = 50049;
    // Multiplies before it divides, so ticks that do not fit evenly into a minute still count in
    // part: 100 per tick of 45 seconds is 6000 / 45 = 133.
    auto rate = TickSeconds() ? perTick * 60 / TickSeconds() : 0;
    // Rounds down so that the player is not promised more than he gets: 1999 is shown as 1.99
    // thousand, not 2.
    if (rate > 999) text.SetText(Extension::DecimalRound(double(rate) * 0.001, Define::DECIMALROUND::RoundDown, 2));
    else text.SetText(rate);
    unit.SetStringID(rate > 999 ? Thousands : Ones);
  }
  void SetWeeklyBuffNotice() {
    // Asks only whether a weekly buff exists for the item; its size is not shown.
    auto boosted = [](std::int64_t item) {
      return bool(ZKUserInfo::GetWeeklyBuffOf(Defines::ContentsType::AFKTraning, item));
    };
    weeklyBuffExpObject->SetActive(boosted(Exp));
    weeklyBuffGoldObject->SetActive(boosted(Gold));
  }
  void SetDaskoMembership() {
    // The stored copy serves more than these texts: the free turns, the bonus on hours and the
    // time limit for gathering all read it. IsFree below needs it fresh.
    member_ = Membership::Now();
    membershipBuffObj->SetActive(member_.active);
    membershipGold->SetText(Extension::ValueToString(member_.gold));
    membershipExp->SetText(Extension::ValueToString(member_.exp));
    reddotImmediateClear->SetActive(IsFree());
  }

  // What was earned: the base first, then what dropped, the rarest first. What the service holds back is left out.
  void SetAFKRecevieData() {
    List<Ref<ItemData>> items;
    auto locked = ZKUserInfo::GetLockItemList();
    // The common gate for base rewards and drops: it leaves out counts of 0 or less and items on
    // the lock list.
    auto add = [&](std::int64_t item, std::int64_t count) {
      if (count > 0 && !std::ranges::count(locked, item))
        ExtendedHelper::AddItem(items, *ExtendedHelper::ItemOf(item, count));
    };
    auto& earned = ZKUserInfo::GetAFKData();
    // The hunt's reward is left out while its season shows results. Of the base rewards only the
    // experience gets the buff here; gold is listed with the count it has in the data.
    for (auto& base : earned.baseReward)
      if (base->itemType != Hunt || !HuntIsOver())
        add(base->itemType, base->itemType == Exp ? WithExpBuff(base->itemCount) : base->itemCount);
    // Sorts a copy, so the order in the shared account data stays untouched. The sort is stable:
    // drops of equal rarity keep their order.
    std::vector<Ref<AFKTraningRewardData>> drops(earned.reward.begin(), earned.reward.end());
    std::ranges::stable_sort(drops, std::greater(),
                             [](auto& drop) { return DataManager::GetItemRarityEnum(drop->itemType); });
    for (auto& drop : drops) add(drop->itemType, drop->itemCount);
    scrollViewDict->SetItemList(items);
    emptyObject->SetActive(items.empty());
    // One counted tick is enough to claim, whatever the list shows.
    receiveRewardBtn->interactable = Training().rewardCheckTick > 0;
    // With ticks of 10 seconds, 30 ticks are 30 * 10 / 60 = 5 minutes. The limit is set in hours
    // and the membership adds minutes: 8 hours and 120 minutes give 8 * 60 + 120 = 600.
    auto minutes = Training().rewardCheckTick * TickSeconds() / 60,
         most = DataManager::GetConstValue(ConstDefType::AFKTraningBaseMaxTime) * 60 + member_.minutes;
    countTickText->SetText(minutes);
    // A limit of 0 does not count as reached, so the effect stays off.
    maxRewardEffect->SetActive(most > 0 && minutes >= most);
  }

  // Hours at once -----------------------------------------------------------------------------------------

  static int Prices() { return int(Tables().ImmediateReward.Count()); }
  // Negative counts become 0, which keeps the index in Offer from falling below the first row.
  int Used() const { return std::max(0, int(Training().immediateRewardCount)); }
  // The first turn costs nothing even without a membership; after it, only the membership's
  // remaining free turns do.
  bool IsFree() const { return Used() == 0 || member_.freeLeft > 0; }
  // Each price row stands for one turn, and the membership's remaining free turns come on top: 5
  // rows, 1 free turn left and 2 used give 5 + 1 - 2 = 4.
  int Left() const { return Prices() + member_.freeLeft - Used(); }
  Ref<ImmediateRewardScript> Offer() const {                 // the last price holds for all that follow
    auto rows = Tables().ImmediateReward.Rows();
    // With 5 rows and 7 turns used the index is min(7, 4) = 4, the last row. An empty table gives
    // null, which the callers have to test.
    return rows.empty() ? nullptr : rows[std::size_t(std::min(Used(), Prices() - 1))];
  }

  void SetImmediateClearData() {
    auto offer = Offer();
    // Without a price row or a known floor the layer keeps what it showed before.
    if (!offer || !floor_) return;
    clearTimeText->SetText(Left(), Prices() + member_.free);
    UpdateAdvButton();
    // The free marks and the price on the button exclude each other, so both are set from IsFree
    // on each draw.
    for (auto* mark : {&freeObject, &freeObject2, &reddotImmediateClearBtn}) (*mark)->SetActive(IsFree());
    immediateClearBtnText->node().SetActive(!IsFree());
    rewardTime->SetText(offer->immediateTime);
    // The button shows dpConsumItemCount, while the confirmation and CanPay use consumeItemCount.
    // The two columns are not interchangeable.
    immediateClearBtnText->SetText(offer->dpConsumItemCount);
    showDiamondToUseImmediateClearText->SetText(offer->consumeItemCount);
    curDiamondResourceText->SetText(ZKUserInfo::GetResourceValue(offer->consumeItemType));

    // immediateTime is in minutes: 120 of them with ticks of 10 seconds are 120 * 60 / 10 = 720
    // ticks. A tick time of 0 gives no ticks, and so no gold, experience or hunt items.
    auto ticks = TickSeconds() ? offer->immediateTime * 60 / TickSeconds() : 0;
    // The membership's share is in per cent: 50 gold for 720 ticks is 36000, and 25 per cent more
    // makes 45000. Experience then gets its own buff on top, so the two bonuses multiply. The
    // hunt's items get neither.
    auto with = [=](std::int64_t perTick, double share) {
      return std::int64_t(double(perTick * ticks) * (1 + share * 0.01));
    };
    List<Ref<ItemData>> items;
    for (auto [item, count] : {std::pair{Gold, with(floor_->gold, member_.gold)},
                               {Exp, WithExpBuff(with(floor_->exp, member_.exp))},
                               {Hunt, HuntIsOver() ? 0 : floor_->namehunt * ticks}})
      if (count > 0) items.push_back(ExtendedHelper::ItemOf(item, count));
    // Added last and without a condition, so this list is never empty and emptyObject can simply
    // be switched off. It carries -1 instead of an amount, as no number of drops is worked out
    // here.
    items.push_back(ExtendedHelper::ItemOf(Finds, -1));
    scrollViewDict->SetItemList(items);
    emptyObject->SetActive(false);
  }

  // Tells the player the reason when it refuses, so callers only need to stop. Having no turns
  // left is checked before the price, and the price is ignored for a free turn.
  bool CanPay() {
    auto offer = Offer();
    int why = !offer || Left() <= 0                                                                         ? NoneLeft
              : !IsFree() && ZKUserInfo::GetResourceValue(offer->consumeItemType) < offer->consumeItemCount ? TooDear
                                                                                                            : 0;
    if (why) ShowPush(why, 1);
    return !why;
  }
  void AskForHours() {
    if (!CanPay()) return;
    // A free turn is taken at once; a paid one first needs the confirmation, whose button checks
    // the payment again.
    if (IsFree()) TakeHours();
    else confirmImmediateClearLayerObj->SetActive(true);
  }
  // The false marks a turn that is free or paid for; the requests made for an advert send true.
  void TakeHours() { asked_.Send(ImmediateRewardAFKTraningReq(false)); }

  // For an advert -----------------------------------------------------------------------------------------

  void UpdateAdvButton() {
    auto views = AdvertViews::Of(Defines::AdvertisingType::RicePot);
    // If adverts are not offered at all, both buttons disappear. Otherwise exactly one shows: the
    // first while views are left, the second when none are.
    bool offered =
        MobileAdsManager::CheckActiveAdFreeForShop() && !MobileAdsManager::isClientAdLockEvent() && views.most > 0;
    immediateClearAdBtn->node().SetActive(offered && views.left > 0);
    immediateClearAdCntBtn->node().SetActive(offered && views.left < 1);
    for (auto* text : {&immediateClearAdLimitText, &immediateClearAdCntLimitText})
      (*text)->SetText(views.left, views.most);
  }
  void WatchForHours() {
    constexpr int MostItems = 5;
    // The holder of the advert pass gets the reward without watching, so the request goes out
    // directly.
    if (ZKUserInfo::CheckAdPassMembership()) return void(asked_.Send(ImmediateRewardAFKTraningReq(true)));
    // Room in the inventory is checked before the advert, because the claim follows it without
    // another question.
    if (ZKUserInfo::CheckInventoryAndMoveDecomposition(MostItems)) return;
    // The reward is claimed also when this popup has closed meanwhile.
    auto claim = [] { RequestGuard(nullptr).Send(ImmediateRewardAFKTraningReq(true)); };
    // The claim captures nothing of the popup and brings its own guard, as asked_ is gone once the
    // popup has been destroyed.
    Managers::MobileAds().AdsShow(Defines::AdvertisingType::RicePot, claim);
  }

  // Takes four of the linked buttons, so it has to be declared after them: members are initialised
  // in the order of their declaration.
  RequestGuard asked_{receiveRewardBtn, immediateClearBtn, immediateClearAdBtn, confirmConfirmImmediateClear};
  Ref<AFKTraningFloorScript> floor_;
  Membership member_;
  ZKUserInfo::SeenSeason day_{Defines::SeasonType::Day};
};

// Registered under a name that lacks the New of the class, so the two must not be assumed to be
// equal.
static const RegisteredPopup<PopupAFKFloorInfoNew> registered("PopupAFKFloorInfo", {.stopsGame = false});
