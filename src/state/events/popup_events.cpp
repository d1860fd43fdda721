/*
 * Gathers the running events for the event popup, remembers on the device which ones the player
 * has opened, and shows the banners and the ancient movie. Running collects events type by type
 * for the lists. The "new" mark is a stored number per event, read by GetCheckNewPopupEvent and
 * written by SavePopupEventUUID. The two flows at the end chain popups: the shop's offers follow
 * the banners, and the movie's task ends only when the screens after it are gone.
 */
#include "state/events/popup_events.hpp"

#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/one_of.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/time_events.hpp"
#include "state/local_data.hpp"
#include "state/server_events.hpp"
#include "state/shop/shop.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace ZKUserInfo {

static List<Ref<UserTimeEvent>> Running(const auto& types) {
  auto events = List<Ref<UserTimeEvent>>::Empty();
  // The order of the types is kept in the result, so the array that is passed in sets the order of
  // the tabs.
  for (auto type : types)
    for (auto& event : GetListUserTimeEvent(type)) events.push_back(event);
  return events;
}
List<Ref<UserTimeEvent>> GetAllPopupEventActiveEventList() {
  return FindAll(Running(GePopupEventList()), [](auto& event) {
    auto system = SystemEvent(event.UUID);
    return system != SystemEvent::Attendance_1001Gacha && !GetClientLockSystemEvent(system);
  });
}
List<Ref<UserTimeEvent>> GetReturnUserActiveEventList() {
  return Running(std::array{TimeEventType::SeasonPass, TimeEventType::mission, TimeEventType::EventShop,
                            TimeEventType::Attendence});
}

static std::string SeenKey(const UserTimeEvent& event) {
  // Type and UUID together make the key, so a later event of the same type with another UUID
  // starts as new.
  return fmt::format("PopupEvent{}{}", EnumName(event.eventType), event.UUID);
}
bool GetCheckNewPopupEvent(const UserTimeEvent& event) { return Prefs::GetInt(SeenKey(event)) == 0; }
bool GetCheckNewPopupEventList(const List<Ref<UserTimeEvent>>& events) { return Has(events, GetCheckNewPopupEvent); }
void SavePopupEventUUID(const UserTimeEvent& event) {
  Prefs::SetInt(SeenKey(event), std::int32_t(event.UUID));
  // Fired after the mark is stored, so a listener that asks again already finds the event seen.
  my.OnCheckNewEvent.Fire(0);
}

List<Ref<PopupBanner>> GetAllPopupBannerEnableList() {
  auto banners = FindAll(my.popupBannerDatas, [](auto& banner) {
    // The level limit is inclusive: with a limit of 30, level 30 sees the banner and level 29 does
    // not. A banner ends at its end time exactly.
    return banner.endTime > Clock::Utc() && IsOneOf(banner.playformType, PlatformType::All, PlatformType::Android) &&
           GetUserLevel() >= banner.rankLimit;
  });
  return SortedByKey(banners, [](auto& banner) { return banner.Index; });
}

void ShowNews() {
  if (GetAllPopupBannerEnableList().empty()) return;
  auto news = New<PBEventBanner>();
  // The shop checks hang on the closing of the news, so their offers do not compete with the
  // banners.
  news->OnClose = [] {
    my.shopData->CheckAndSendLevelStarterPackage();
    my.shopData->CheckAndSendFirstPurchaseEvent();
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventBanner, news);
}

Task<> OpenLastestAncientMovie(bool isPrologue) {
  auto ancient = GetAncientEvent() ? DataManager::GetLastestAncientInfo() : nullptr;
  if (!ancient) co_return;
  int movie = ExtendedHelper::GetItemType2ID(ancient->ancientInteType);
  // Ids start at 1. The movie whose id is stored on the device is not played again.
  if (movie < 1 || movie == LocalData::Get(LocalData::KeyType::AncientMovie)) co_return;
  auto arg = New<PBADMovie>();
  arg->ancientID = movie;
  arg->isLast = true;
  arg->isPrologue = isPrologue;
  arg->closeStrID = 62332;
  arg->afterOpenPopup = EPOPUP_TYPE::PopupAncientMain;
  if (!co_await OpenPopup(EPOPUP_TYPE::PopupADMovie, arg)) co_return;
  // Waits for the movie first; the wait below covers popups shown or queued and a change of scene.
  co_await Until([] { return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupADMovie); });
  // It leads to the season's screen, which the player looks at before anything else comes.
  // Where that leads into a fight, what comes next waits for the player's return.
  co_await Until([] {
    return !Managers::Popup().IsShowPopup() && !Managers::Popup().IsWaitPopup() && !Managers::Scene().MoveScene();
  });
}

}  // namespace ZKUserInfo
