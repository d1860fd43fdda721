// Packages and passes.
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "battle/scene.hpp"
#include "core/scene_loading.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/shop.hpp"
#include "model/popups/summon.hpp"
#include "model/rules/item_numbers.hpp"
#include "net/game/replies/reply.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/seasons.hpp"
#include "state/shop/shop.hpp"
#include "ui/popup/warnings.hpp"

using Define::EPOPUP_TYPE;

namespace {

// True while one of the three offer popups is active. Offer uses it to tell another offer on
// screen from any other obstacle, because only an offer is followed by a pause.
bool ShowsOffer() {
  return std::ranges::any_of(std::array{EPOPUP_TYPE::PopupLimitPackageShop, EPOPUP_TYPE::PopupLevelPackageShop,
                                        EPOPUP_TYPE::PopupFirstPurchaseEvent},
                             [](auto type) { return Managers::Popup().IsPopupActive(type); });
}
// Says no outside a battle, and also in a battle whose info has no floor boss side, since the null
// cases fall through to false.
bool FightsFloorBoss() {
  auto scene = CurrentScene<IGameData>();
  Face<IFloorBoss> floor = scene ? scene->BattleInfo.get() : nullptr;
  return floor && floor->IsBossStage();
}
// What the player has just earned is seen before what he might buy, and an offer interrupts nothing, nor follows him
// into another fight. The next one comes when he has played on for a while, and at home.
Task<> Offer(EPOPUP_TYPE type, Ref<PopupArg> offer) {
  constexpr double Pause = 60;
  // The scene is remembered when the offer is made, not when it is shown. The offer may open there
  // or in the training scene, but in neither of them during a floor boss stage.
  auto isHere = [came = Managers::Scene().CurrentSceneType()] {
    auto scene = Managers::Scene().CurrentSceneType();
    return (scene == came || scene == Define::Scene::AFKTrainingScene) && !FightsFloorBoss();
  };
  // Besides the right place this needs a quiet moment: no scene loading, no popup shown or
  // waiting, and no boss raid room that the player is in.
  auto isFree = [=] {
    return isHere() && !SceneLoading::Shown && !Managers::Popup().IsShowPopup() && !Managers::Popup().IsWaitPopup() &&
           !ZKUserInfo::my.bossRaidInfo->CurrentRoomInfo;
  };
  auto visit = Managers::Server().Visit();     // it is for nobody else
  // When everything is free from the start, the loop is skipped and the popup opens at once.
  // Otherwise each round waits and then tests again from the beginning, because another popup may
  // have opened or the scene may have changed while a wait was running.
  while (!isFree()) {
    co_await Until([=] { return visit.Cancelled() || isFree() || ShowsOffer(); });
    if (visit.Cancelled()) co_return;
    // No offer on screen means that the wait ended because the moment is free, so the loop
    // condition can let the popup through without a pause.
    if (!ShowsOffer()) continue;
    // Another offer came first. This one waits until that is closed, then 60 seconds more, then
    // for the training scene, so two offers never follow directly on each other here.
    co_await Until([] { return !ShowsOffer(); });
    co_await Seconds(Pause);
    co_await Until([] { return Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene; });
    // The conditions of the waits above don't look at the visit, so it has to be asked again
    // before the next round, which might otherwise end at once and show the popup.
    if (visit.Cancelled()) co_return;
  }
  Managers::Popup().ShowPopupBox(type, offer);
}

// In a battle without a tutorial at once, in place of one that is open; else after the next scene change.
void OpenOrReserve(const Ref<PBLimitPackageShop>& shop) {
  auto& popups = Managers::Popup();
  constexpr auto type = EPOPUP_TYPE::PopupLimitPackageShop;
  if (!CurrentScene<IGameData>() || Managers::TutorialPlays()) {
    popups.ReservationPopup(type, shop, true, false);
    return;
  }
  // Left open, the old popup would count as an offer on screen, and the new one would sit out its
  // closing and the 60 seconds instead of replacing it.
  popups.ClosePopupBox(type);
  Start(Offer(type, shop));
}

}  // namespace

void GameServerClient::OpenPopupshopAck(Errors error, const List<Ref<PopupShopData>>& openInfos,
                                        const List<Ref<PointPackageData>>& packageDatas) {
  if (Failed(error)) return;
  Shop().AddLimitPopupShopInfo(openInfos);
  auto shop = New<PBLimitPackageShop>();
  // Plain packages carry 0 points. The point packages follow them in the same list, each with its
  // own points.
  for (auto& package : openInfos) shop->popupShopDataWithPoint.push_back({0, package});
  auto points = Shop().AddLimitPointPackageInfo(packageDatas);
  // The converted list is read with the index of the points, so it must keep their order and have
  // one entry for each.
  auto packages = ShopData::ConvertPointPackageToPopupShop(points);
  for (std::size_t i = 0; i < points.size(); ++i)
    shop->popupShopDataWithPoint.push_back({points[i]->packagePoint, packages[i]});
  // Listeners get the bare packages without the points, in the order of the popup: the plain ones,
  // then the point packages.
  auto all = List<Ref<PopupShopData>>::Empty();
  for (auto& [point, package] : shop->popupShopDataWithPoint) all.push_back(package);
  OnOpenPopupShopAck.Fire(all);
  OnOpenPopupShopAck1.Fire(all);
  // The limit is 1 if there is any first payment package and 0 if there is none. A single such
  // package gives 1 > 1 and stays quiet; a single ordinary one gives 1 > 0 and opens the popup, as
  // do two first payment packages with 2 > 1. An empty list gives 0 > 0 and opens nothing.
  auto firstPayment = CountOf(all, [](auto& package) { return Shop().IsFirstPaymentShopUID(package.popupShopUID); });
  // One for the first payment opens no popup by itself.
  if (int(all.size()) > std::min(1, firstPayment)) OpenOrReserve(shop);
}

void GameServerClient::OpenStarterPackageAck(Errors error, const List<Ref<PopupShopData>>& openInfos) {
  if (Failed(error)) return;
  Shop().AddLimitPopupShopInfo(openInfos);
  // Of all packages only the one with the highest shopOpenVal is offered. Those without goods in
  // the shop are passed over, and of equal values the first stays: 10, 30, 30 picks the second.
  // Testing for an empty best lets the first known package in even if its value is 0.
  Ref<PopupShopData> best;
  std::int64_t highest = 0;
  for (auto& package : openInfos)
    if (auto goods = Shop().GetShopInfo(package->popupShopUID); goods && (!best || goods->shopOpenVal > highest)) {
      best = package;
      highest = goods->shopOpenVal;
    }
  if (best) {
    auto shop = New<PBLevelPackageShop>();
    shop->info = best;
    Start(Offer(EPOPUP_TYPE::PopupLevelPackageShop, shop));
  }
  // Listeners hear of all the packages, also when none of them was fit to be offered.
  OnOpenStarterPackageAck.Fire(openInfos);
}

void GameServerClient::RewardShopDayRewardPackageDataAck(
    Errors error, const Ref<ShopDayRewardPackageData>& dayRewardData, const List<Ref<ItemData>>&,
    const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // What is shown comes from the change set; the separate item list of the message is not used.
  ShowRewards(ItemsOf(changes));
  CheckPopupPushWhenInventoryIsAlmostFull();
  if (!changes->changeUnits.empty()) ShowNewUnits(changes);
  // Ignition weapons among the changed items get a popup of their own besides the general one. It
  // opens only if at least one was found, and a type that occurs in two changes is listed twice.
  auto weapons = New<PBGetNewWeapon>();
  for (auto& change : changes->changeItems)
    if (ExtendedHelper::GetItemEquipType(*change->changeData) == Defines::ItemEquipType::IgnitionWeapon)
      weapons->newWeaponList.push_back(change->changeData->ItemType);
  if (!weapons->newWeaponList.empty()) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetNewWeapon, weapons);
  Shop().SetShopDayRewardData({dayRewardData});
  // The change set goes in before the event, so that listeners already find the new state.
  Apply(changes);
  OnRewardShopDayRewardPackageDataAck.Fire(dayRewardData);
}
void GameServerClient::ShopLevelRewardPackageDataAck(
    Errors error, const Ref<ShopLevelRewardPackageData>& levelRewardData, const List<Ref<ItemData>>& rewardItems,
    const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ShowRewards(rewardItems);
  Shop().SetShopLevelRewardData({levelRewardData});
  Apply(changes);
  OnShopLevelRewardPackageDataAck.Fire(levelRewardData);
}
void GameServerClient::LevelUpRewardAck(Errors error, const Ref<GameRewardProgressInfo>& progress,
                                        const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ZKUserInfo::my.gameRewardProgressInfo = progress;
  Apply(changes);
  ShowRewards(ItemsOf(changes));
  OnLevelUpRewardAck.Fire();
}

void GameServerClient::GetPopupBannerAck(Errors error, const List<Ref<PopupBanner>>& popupBanners) {
  // After an error the old banners stay and listeners hear nothing, but the seasons are put in
  // doubt as well.
  if (Failed(error)) {
    ZKUserInfo::DoubtSeasons();
    return;
  }
  ZKUserInfo::my.popupBannerDatas = popupBanners;
  OnGetPopupBannerAck.Fire();
}

void GameServerClient::SeasonPassRewardAck(Errors error, const Ref<SeasonPassData>& pass,
                                           const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The popup would open even with an empty list, so a pass level without items is sorted out
  // here.
  if (!rewards.empty()) ShowRewards(rewards);
  ZKUserInfo::SetSeasonPassData(pass);
  Apply(changes);
  OnSeasonPassRewardAck.Fire();
}
void GameServerClient::AncientSeasonPassRewardAck(
    Errors error, const Ref<SeasonPassData>& pass, const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // New units come first, and the rewards wait for the callback of that popup. Without new units
  // the rewards open at once, taken from the change set instead of the list.
  if (changes && !changes->changeUnits.empty())
    ShowNewUnits(changes, [rewards] {
      // The list is captured by value, because the callback can run after this handler has
      // returned and its references are gone.
      if (!rewards.empty()) ShowRewards(rewards);
    });
  else if (!rewards.empty()) ShowRewards(ItemsOf(changes));
  ZKUserInfo::SetSeasonPassData(pass);
  Apply(changes);
  OnAncientSeasonPassRewardAck.Fire();
}
