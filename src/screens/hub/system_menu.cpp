// The menu with everything that belongs to the account: who the player is, and a button for each of its screens.
// It slides in over field and battle, and is shown and hidden by the popup manager's word alone.
#include "core/device_manager.hpp"
#include "core/notices.hpp"
#include "engine/ui/input.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/events.hpp"
#include "model/popups/gods.hpp"
#include "model/popups/pets.hpp"
#include "model/popups/story.hpp"
#include "model/rules/one_of.hpp"
#include "screens/hub/attention.hpp"
#include "screens/hub/social_menu.hpp"
#include "state/events/attendance_10day.hpp"
#include "state/events/popup_events.hpp"
#include "state/server_events.hpp"
#include "state/story/lessons.hpp"
#include "state/story/story_run.hpp"
#include "state/units/partners.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/unit_profile.hpp"

using Define::EPOPUP_TYPE;
using SceneType = Define::Scene;
using Defines::ContentsOpenType;
using Events = GameServerEvents;

// The buttons ---------------------------------------------------------------------------------------------

namespace {

// The banners are fetched anew at each press. A failed request ends it silently, while a good
// answer that leaves no enabled banner gives a message in place of an empty popup.
Task<> ShowNotices(MenuButton& button) {
  if (co_await button.asked.Send(GetPopupBannerReq()) != Errors::S_OK) co_return;
  if (!ZKUserInfo::GetAllPopupBannerEnableList().empty()) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventBanner);
  else ShowPush(Managers::String().GetErrorString(int(Errors::E_Client_NotSelectBaanerItem)));
}
// No coroutine itself: it hands on the task of the call, so whoever awaits the press waits for
// that one.
Task<> ShowAttendance(MenuButton&) {
  auto days = New<PBAttendance>();
  days->openEventBanner = true;
  return ZKUserInfo::ShowPopupAttendance_10day(days);
}
// The popup is told its place in one of two ways: by chapter and stage of the chosen run in the
// hard story dungeon, or by the current story's UID in value everywhere else.
Task<> ShowStory(MenuButton&) {
  auto place = New<PBScenarioUI>();
  if (Managers::Scene().CurrentSceneType() == SceneType::HardStoryDungeon) {
    auto& run = EnsureChosen<StoryRun>();
    place->chapter = run.chapter;
    place->stage = run.stage;
  } else {
    place->value = ZKUserInfo::my.gameProgressInfo->currentStoryUID;
  }
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupScenarioUI, place);
  co_return;
}

// Keeps the house button out of the menu in these two scenes.
bool AwayFromHouse() {
  return !IsOneOf(Managers::Scene().CurrentSceneType(), SceneType::RicePotLocalScene, SceneType::Agit);
}
bool HasMarket() { return !Managers::Device().CheckGlobalBuild(); }

// Fills in what the plain buttons of this menu share: the menu itself and a pause of three
// seconds. Without the last argument, content is the zero value of its enum.
MenuSpec Entry(int place, int text, const char* icon, std::function<Task<>(MenuButton&)> press,
               ContentsOpenType content = {}) {
  return {.menu = Menu::System,
          .place = place,
          .text = text,
          .icon = icon,
          .content = content,
          .pause = 3,
          .press = std::move(press)};
}
// Takes the entry by value and returns the changed copy, so it can be wrapped around Entry or a
// shared spec within the table. Where works the same way for the condition under which a button is
// shown.
MenuSpec With(MenuSpec entry, bool (*marked)()) {
  entry.marked = marked;
  return entry;
}
MenuSpec Where(MenuSpec entry, bool (*shown)()) {
  entry.shown = shown;
  return entry;
}

// Places go up by ten, so a button can be put between two others without renumbering. House,
// guild, friends and rankings take their specs from the social menu's functions and differ here
// only in menu and place, and the house in its condition.
const MenuRow buttons[] = {
    {"partyBtn", Entry(10, 901101, "⚑", EditParty)},
    {"unitBtn", Entry(20, 901102, "♞", Opens(EPOPUP_TYPE::PopupUnitInfo))},
    {"equipBtn", Entry(30, 901103, "⚔", Opens<PBEquipInfo>(EPOPUP_TYPE::PopupEquipInfo))},
    {"ignitionBtn", Entry(40, 901104, "✹", Opens(EPOPUP_TYPE::PopupIgnitionInfo), ContentsOpenType::IgnitionWeapon)},
    {"petBtn", Entry(50, 901105, "❧", Opens<PBPetInfo>(EPOPUP_TYPE::PopupPetInfo), ContentsOpenType::Pet)},
    {"unitFriendshipBtn",
     With(Entry(60, 901106, "♥", Opens(EPOPUP_TYPE::PopupUnitFriendShip), ContentsOpenType::RelationSkill),
          ZKUserInfo::FriendshipWaits)},
    {"constellationBtn", Entry(70, 901107, "✧", Opens(EPOPUP_TYPE::PopupConstellation))},
    {"godInventoryBtn",
     Entry(80, 901108, "☥", Opens<PBGodInventory>(EPOPUP_TYPE::PopupGodInventory), ContentsOpenType::GodInventory)},
    {"godWaterBtn", Entry(90, 901109, "⚗", Opens(EPOPUP_TYPE::PopupGodWaterEnhance), ContentsOpenType::GodWater)},
    {"itemCraftBtn", Entry(100, 901110, "⚒", Opens(EPOPUP_TYPE::PopupItemCraft), ContentsOpenType::Craft)},
    {"hideoutBtn", Where(ToHouse(Menu::System, 110), AwayFromHouse)},
    {"guildBtn", ToGuild(Menu::System, 120)},
    {"friendBtn", ToFriends(Menu::System, 130)},
    {"rankingBtn", ToRankings(Menu::System, 140)},
    {"tradeBtn", Where(Entry(150, 901115, "⚖", Opens(EPOPUP_TYPE::PopupTrade), ContentsOpenType::Market), HasMarket)},
    {"scenarioBtn", Entry(160, 901116, "✎", ShowStory, ContentsOpenType::Story)},
    {"attendanceBtn", With(Entry(170, 901117, "☑", ShowAttendance), AttendanceWaits)},
    {"noticeBtn", Entry(180, 901118, "✉", ShowNotices)},
    {"optionBtn", Entry(190, 901119, "⚙", Opens(EPOPUP_TYPE::PopupOption))},
};

}  // namespace

// The menu ------------------------------------------------------------------------------------------------

class SystemMenuUI final : public Component {
 public:
  Link<UIOpenAni> uiOpenAni{this, "uiOpenAni"};              // the panel, hidden most of the time
  Link<ScrollView> MenuScrollRect{this, "MenuScrollRect"};
  Link<Button> closeBtn{this, "closeBtn"}, backgroundCloseBtn{this, "backgroundCloseBtn"};
  Link<ZWTMPro> accountID{this, "accountID"};
  Link<Button> accountCopyBtn{this, "accountCopyBtn"};
  Link<Label> nickName{this, "nickName"};
  Link<ResourceSmallProfileUI> profileImg{this, "profileImg"};
  Link<Node> guildEventObj{this, "guildEventObj"};           // the guild dungeon is open

 private:
  // The one place that says whether the menu is out. It lives in the PopupStack, so the corner
  // button and this panel share it without knowing each other. To open or close the menu, set this
  // value and don't touch the panel, or the two will disagree.
  static Value<bool>& Visible() { return Managers::Get<PopupStack>().systemMenuVisible; }

  void Start() override {
    // Both buttons only change the value. The panel follows through the subscription to Changed
    // further down.
    for (auto* button : {&closeBtn, &backgroundCloseBtn})
      (*button)->clicked.Subscribe(this, [] { Visible().Force(false); });
    accountCopyBtn->clicked.SubscribeFirst(
        3, this, [] { CopyAndTell(std::to_string(ZKUserInfo::my.accountInfo->AccountID)); });
    // The key is claimed only while the menu is out. Otherwise false leaves it to others.
    BackKey::Subscribe(this, [] {
      if (!Visible()) return false;
      Visible().Force(false);
      return true;
    });
    FollowPlayer();
    Managers::Server().Send(GetFriendInfoReq());             // for the dots on the friends, also before it is opened
    // The panel and the value are both set to hidden before Show is subscribed, so they agree from
    // the start and this first Force doesn't run through Show.
    uiOpenAni->node().SetActive(false);
    Visible().Force(false);
    Visible().Changed().Subscribe(this, [this](bool on) { Show(on); });
    // Looked at in each frame because a tutorial may open while the menu is already out, and the
    // menu must then give way.
    EachFrame(this, [] {
      if (Visible() && Managers::Get<PopupStack>().IsOpenPopupTutorials()) Visible().Force(false);
    });
  }

  void FollowPlayer() {
    auto& events = Managers::Server().Events();
    // Takes any arguments, as the three events needn't hand over the same ones. UpdateUserInfo
    // reads the stored account and not the answer.
    auto update = [this](auto&&...) { UpdateUserInfo(); };
    events.OnChangeNickNameAck.Subscribe(this, update);
    events.OnSetProfileAck.Subscribe(this, update);
    GameServerEvents::OnSignUserAck.Subscribe(this, update);  // either may have been lost
  }
  void UpdateUserInfo() {
    auto& account = ZKUserInfo::my.accountInfo;
    // Without an account the texts stay as they are. The sign-in answer and each opening of the
    // menu bring another try.
    if (!account) return;
    accountID->SetText(account->AccountID);
    nickName->text = account->NickName.str();
    profileImg->Init(account->profileUnit, account->profileBorder);
    guildEventObj->SetActive(ZKUserInfo::IsGuildDungeonEvent());
  }

  // Compares the wish with the panel's real state, so a repeated value does no harm: true while it
  // is shown neither restarts the animation nor scrolls back, and false while it is hidden starts
  // no fade.
  void Show(bool on) {
    bool shown = uiOpenAni->node().ActiveSelf();
    if (!on && shown) Run(uiOpenAni->SetFadeOut());
    if (!on || shown) return;
    uiOpenAni->node().SetActive(true);
    uiOpenAni->StartPlay();
    UpdateUserInfo();
    // The scroll is stopped before the content goes back to its start. Movement left over from the
    // last time would otherwise carry it away again.
    MenuScrollRect->StopMovement();
    MenuScrollRect->content->SetAnchoredPosition({});
    Managers::Server().Send(GetFriendInfoReq());             // for the dot on the friends
    // Not delayed until the friends' answer: the buttons show at once what is already known.
    for (auto* button : node().GetAllInChildren<MenuButton>()) button->UpdateUI();
  }
};

// The button that shows it, in the corner of field and battle. Its dot sums up the menu's.
class IngameSystemBtn final : public Component {
 public:
  Link<Button> button{this, "button"};
  Link<Node> redDot{this, "redDot", Optional};

 private:
  void Start() override {
    auto& visible = Managers::Get<PopupStack>().systemMenuVisible;
    // The menu opens without waiting for the rewards. Their answer comes through OnCheckRewardAck
    // below and renews the dot.
    button->clicked.Subscribe(this, [&visible] {
      Managers::Server().Send(CheckRewardReq());
      visible.Force(true);
    });
    // Only a player who hasn't cleared this tutorial needs the subscription, through which the
    // tutorial can open the menu by itself. The test is made once, at the start.
    if (!ZKUserInfo::CheckClearTutorial(ZKUserInfo::WayToStory))
      Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [&visible](const TutorialEvent& event) {
        if (event.tutorialEventType == TutorialEventType::MenuSystemUIOpen) visible.Force(true);
      });
    // The dot is optional. Without one, neither the subscriptions below nor the reward request are
    // of use, so all of them are left out.
    if (!redDot) return;
    auto check = [this] {
      redDot->SetActive(GuildNeedsPlayer() || FriendsWait() || AchievementsWait() || HouseWaits());
    };
    check();
    // Checked when the menu closes, not when it opens, since what was waiting may have been dealt
    // with inside.
    visible.Changed().Subscribe(this, [=](bool on) { if (!on) check(); });
    Managers::Popup().OnClosePopupSubject.Subscribe(this, [=](bool) { check(); });  // it may have been done there
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, check);  // or the training has reached something
    Managers::Server().Events().OnGetFriendInfoAck.Subscribe(this, [=](auto&&...) { check(); });
    Managers::Server().Events().OnCheckRewardAck.Subscribe(this, check);
    // Sent after the subscriptions, so that the answer finds its listener. Until then the first
    // check shows what was known before.
    Managers::Server().Send(CheckRewardReq());
  }
};

static const Registered<SystemMenuUI> menu("SystemMenuUI");
static const Registered<IngameSystemBtn> opener("IngameSystemBtn");
