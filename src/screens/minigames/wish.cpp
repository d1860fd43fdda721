// Wishes: tickets open a chest, and what they bring beside it adds up to a wish. Each wish is granted once; later ones
// always bring the same.
#include "core/game_connection.hpp"
#include "core/missions.hpp"
#include "core/notices.hpp"
#include "engine/world/particles.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/minigames/game_parts.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/events.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/local_data.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/resource_bars.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

constexpr auto Ticket = Extension::ToID(ItemTicketType::SeasonalEvent);
constexpr auto WishPoint = Extension::ToID(GachaMileageType::SeasonalEventMileage);

class WishResourceRewardUI final : public Component {
 public:
  Link<ResourceRewardUI> reward{this, "reward"};
  Link<Node> LockObj{this, "LockObj"};                       // it was granted
  void Show(const SeasonalMileageRewardScript& wish, bool granted) {
    reward->Init(wish.itemType, wish.itemCount);
    LockObj->SetActive(granted);
  }
};

// Spends tickets on chests and points on wishes. Both requests check the amount held and the
// running event, go out through asked_, and end in UpdateUI, which reads points and grants afresh
// from ZKUserInfo instead of keeping them here. The node spineParent doubles as the state of the
// show: while it is active, Open refuses another chest and PressBackButton ends the show rather
// than the popup.
class PopupEventWish final : public PopupBase {
 public:
  Link<ZWTMPro> remaningTime{this, "remaningTime"}, nickYear{this, "nickYear"}, wishText{this, "wishText"};
  Link<UserResourceInfoUI> resourceCount{this, "resourceCount"};
  Link<WishResourceRewardUI> wishOrigin{this, "wishOrigin"};  // for each wish
  // The wishes, and after the last one the word that they go on
  Link<Node> rewardListObj{this, "rewardListObj"}, repeatNoticeObj{this, "repeatNoticeObj"};
  Link<Node> noramlBgObj{this, "noramlBgObj"}, repeatBgObj{this, "repeatBgObj"};  // where the chest stands, as well
  Link<ZWTMPro> wishClearCount{this, "wishClearCount"}, wishMileage{this, "wishMileage"};
  Link<Image> gaugeWish{this, "gaugeWish"};
  Link<Image> effectLine{this, "effectLine"};                // stands where it ends
  // What the player gets when all wishes are granted, and for each one from then on
  Link<ResourceIconUI> wishMileageRewardIcon{this, "wishMileageRewardIcon"};
  Link<Button> oneOpenBtn{this, "oneOpenBtn"}, continueOpenBtn{this, "continueOpenBtn"},
      wishBtn{this, "wishBtn"}, closeBtn{this, "closeBtn"}, missionBtn{this, "missionBtn"};
  Link<Node> missionRedDotObj{this, "missionRedDotObj"};
  Link<Node> spineParent{this, "spineParent"};               // while a chest opens
  Link<Machine> chest{this, "chest"};
  // The lights that come out of the opened chest, and from a granted wish
  Link<Particles> particleLightOpen{this, "particleLightOpen"}, particleWishOpen{this, "particleWishOpen"};

  Link<Node> eventWishRepeatSetting{this, "eventWishRepeatSetting"};  // how many tickets
  CountPicker tickets{this, "repeatSlider", "plusBtn", "minusBtn"};
  Link<Button> maxButton{this, "maxButton"}, confirmBtn{this, "confirmBtn"}, cancelBtn{this, "cancelBtn"};
  Link<ZWTMPro> repeatCount{this, "repeatCount"}, basicMaterialText{this, "basicMaterialText"};
  Link<ResourceIconUI> basicMaterialIcon{this, "basicMaterialIcon"};  // the ticket

  // Each press closes one layer: the show, then the ticket picker, then the popup. Hiding the
  // chest isn't enough: ShowChest still waits for its animation, and without the cancelled token
  // it would go on to the reward window after the player had left.
  void PressBackButton() override {                          // out of the show first; the items are his already
    if (spineParent->ActiveSelf()) {
      show_.Cancel();
      return spineParent->SetActive(false);
    }
    if (eventWishRepeatSetting->ActiveSelf()) return eventWishRepeatSetting->SetActive(false);
    PopupBase::PressBackButton();
  }

 private:
  void Start() override {
    for (Node* later : {spineParent.get(), eventWishRepeatSetting.get(), &particleWishOpen->node()})
      later->SetActive(false);
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    missionBtn->clicked.Subscribe(this, OpenMissions);
    oneOpenBtn->clicked.SubscribeFirst(1, this, [this] { Run(Open(1)); });
    continueOpenBtn->clicked.SubscribeFirst(1, this, [this] { AskHowMany(); });
    wishBtn->clicked.SubscribeFirst(1, this, [this] { Run(Wish()); });
    maxButton->clicked.Subscribe(this, [this] { tickets.Set(tickets.Most()); });
    confirmBtn->clicked.SubscribeFirst(1, this, [this] {
      eventWishRepeatSetting->SetActive(false);
      Run(Open(tickets.Count()));
    });
    cancelBtn->clicked.SubscribeFirst(1, this, [this] { eventWishRepeatSetting->SetActive(false); });
    nickYear->SetText(ZKUserInfo::my.accountInfo->NickName);
    // The copies are made once, here; UpdateUI then walks wishes_ and redraws each copy from the
    // table row kept beside it.
    for (auto& wish : Wishes(SeasonalEventRewardType::Index)) wishes_.push_back({wish, &slots_.Add()});
    wishOrigin->node().SetActive(false);
    // A mission's reward may have been taken in the popup that closes, so the dot is worked out
    // again.
    Managers::Popup().OnClosePopupSubject.Subscribe(this, [this](bool) { ShowMissionDot(); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
    if (auto event = Running())
      Minigames::ShowTimeLeft(*remaningTime, *event, [this] { return spineParent->ActiveSelf(); });
    ShowMissionDot();
    UpdateUI();
  }

  static Ref<UserTimeEvent> Running() { return ZKUserInfo::GetUserTimeEvent(TimeEventType::SeasonalEvent); }
  static List<Ref<SeasonalMileageRewardScript>> Wishes(SeasonalEventRewardType type) {
    return Tables().SeasonalMileageReward.All(&SeasonalMileageRewardScript::rewardType, type);
  }
  static std::int64_t PointsOfWish() {
    return DataManager::GetConstValue(ConstDefType::SeasonalEventMileageRewardPoint);
  }
  // The filled part of the gauge, not capped: 150 points towards a wish of 100 give 1.5, so
  // UpdateUI has to limit the picture itself. A target of zero or less gives 0, which avoids the
  // division and keeps the wish button hidden.
  static float Share() {
    return PointsOfWish() > 0 ? float(ZKUserInfo::GetResourceValue(WishPoint)) / float(PointsOfWish()) : 0;
  }

  void UpdateUI() {
    constexpr int EveryWishGranted = 71810, WhenAllAreGranted = 71811;
    resourceCount->Init(Ticket);
    auto granted = ZKUserInfo::GetSeasonalEventRewaredData();
    // Wishes count from 1, the list from 0: wish 3 is read at granted[2]. An index outside the
    // list counts as not granted.
    auto isGranted = [&](int index) {
      return index >= 1 && index <= std::ssize(granted) && granted[std::size_t(index - 1)] > 0;
    };
    // The number of wishes comes from a constant, not from the rows in wishes_. With all = 3 and
    // granted = {1, 0, 1}, done becomes 2 and the list of wishes stays open.
    int all = int(DataManager::GetConstValue(ConstDefType::SeasonalEventMileageRewardMaxCount)), done = 0;
    for (int index = 1; index <= all; ++index) done += isGranted(index);
    // With an empty list this stays false even if the constant is 0, where 0 >= 0 alone would
    // hold.
    bool over = done >= all && !granted.empty();
    for (Node* open : {rewardListObj.get(), noramlBgObj.get()}) open->SetActive(!over);
    for (Node* after : {repeatNoticeObj.get(), repeatBgObj.get()}) after->SetActive(over);
    wishText->SetStringID(over ? EveryWishGranted : WhenAllAreGranted);
    if (auto next = Wishes(over ? SeasonalEventRewardType::Repeat : SeasonalEventRewardType::Final); !next.empty())
      wishMileageRewardIcon->Init(next[0]->itemType);
    for (auto& [wish, slot] : wishes_) slot->Show(*wish, isGranted(wish->index));
    wishClearCount->SetText(done, all);
    wishMileage->SetText(int(std::lround(Share() * 100)));
    gaugeWish->fillAmount = std::min(1.f, Share());
    effectLine->node().SetActive(Share() < 1);
    // Both anchors get the same point, so the line stands at that fraction of its parent's width:
    // a share of 0.4 puts it at 40%, however wide the gauge is.
    effectLine->node().rect()->SetAnchors({Share(), 0.5f}, {Share(), 0.5f});
    wishBtn->node().SetActive(Share() >= 1);
  }

  // A dot the first time, and whenever a mission can be collected
  void ShowMissionDot() {
    auto event = Running();
    // The flag is set at once, so the first call lights the dot in any case, and the next one,
    // such as after another popup closes, only for a mission that can be collected.
    bool first = !LocalData::Get(LocalData::KeyType::PopupEventWishMissionRedDot);
    LocalData::Set(LocalData::KeyType::PopupEventWishMissionRedDot, 1);
    missionRedDotObj->SetActive(
        first || (event && std::ranges::any_of(DataManager::GetEventMission(event->eventSubID), [](auto& row) {
                    return Managers::Mission().IsCollectable(row->missionID);
                  })));
  }
  static void OpenMissions() {
    auto event = Running();
    if (!event) return;
    for (auto& member : ZKUserInfo::GetGroupEventList(*event)) {
      if (member->eventType != TimeEventType::mission) continue;
      auto window = New<PBEvent>();
      window->select = true;
      window->selectEventType = TimeEventType::mission;
      window->subID = member->eventSubID;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEvent, window);
      return;
    }
  }

  // Tickets and wishes ------------------------------------------------------------------------------

  void AskHowMany() {
    constexpr std::int64_t Most = 99;
    auto held = ZKUserInfo::GetResourceValue(Ticket);
    // The picker begins at 2, so a single ticket is turned away here. Holding 5 offers 2 to 5,
    // holding 250 offers 2 to 99.
    if (held <= 1) return ShowPush(TooFewTickets, 1, PushState::NORMAL);
    eventWishRepeatSetting->SetActive(true);
    basicMaterialIcon->Init(Ticket);
    tickets.Offer(2, std::min(Most, held), [this](int count) {
      repeatCount->SetText(count);
      basicMaterialText->SetText(count);
    });
  }
  Task<> Open(int count) {
    // The single open doesn't pass through AskHowMany, and a count from the picker may be out of
    // date once it is confirmed, so the tickets are checked here for both.
    if (ZKUserInfo::GetResourceValue(Ticket) < count) co_return ShowPush(TooFewTickets, 1, PushState::NORMAL);
    auto event = Running();
    if (!event || spineParent->ActiveSelf()) co_return;
    auto answer = co_await asked_.Send(UsingSeasonalEventTicketReq(event->eventSubID, count));
    if (answer != Errors::S_OK) co_return;
    // Redrawn before the show, so that the numbers are right even if the player leaves it early.
    UpdateUI();
    co_await ShowChest(answer->rewardDatas, show_.Renew());
  }
  Task<> ShowChest(List<Ref<ItemData>> items, CancelToken left) {
    spineParent->SetActive(true);
    Minigames::PlaySound("chest");
    // The light shines only in the last part. The token is checked after every wait, as the player
    // may have left meanwhile; the coroutine then must not touch spineParent, which a newer show
    // may be using.
    for (std::string part : {"close_idle", "open", "open_idle"}) {
      particleLightOpen->node().SetActive(part == "open_idle");
      co_await chest->Play(part);
      if (left.Cancelled()) co_return;
    }
    spineParent->SetActive(false);
    Minigames::ShowRewards(items);
  }
  Task<> Wish() {                                            // the answer's handler shows what it brings
    auto event = Running();
    if (!event || Share() < 1) co_return;
    particleWishOpen->node().SetActive(true);
    particleWishOpen->Play();
    // The result isn't looked at: whatever the answer, UpdateUI draws the points and grants as
    // they stand now.
    co_await asked_.Send(UsingSeasonalEventPointReq(event->eventSubID));
    UpdateUI();
  }

  static constexpr int TooFewTickets = 71814;
  // Has to be declared after wishOrigin, from which it is built, since members are initialised in
  // order of declaration. The same holds for asked_ and its buttons.
  Copies<WishResourceRewardUI> slots_{wishOrigin};
  std::vector<std::pair<Ref<SeasonalMileageRewardScript>, Handle<WishResourceRewardUI>>> wishes_;
  RequestGuard asked_{oneOpenBtn, continueOpenBtn, wishBtn};
  CancelSource show_;
};

const Registered<WishResourceRewardUI> wish("WishResourceRewardUI");
const RegisteredPopup<PopupEventWish> popup("PopupEventWish");

}  // namespace
