// The first days of a player in his channel: contents that give more, and missions that go up step by step.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "model/rules/numbers.hpp"
#include "state/events/boosting.hpp"
#include "state/missions/level_missions.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"
#include "ui/events/event_missions.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using Define::BoostingServerPopupType, Define::EPOPUP_TYPE;

namespace {

// Presents the boosted contents and the stepwise missions of the boosting event, starting from an
// entrance in the menu. The entrance opens a small popup with two choices, and the chosen page is
// passed on as popupType, which the next popup reads once when it starts. On the mission page four
// tabs share one list, and a row can open a table with the rewards of its steps. This function
// answers the question behind all the red dots here: the entrance asks for any tab, while the tabs
// ask each for itself.
bool CanCollect(bool anyTab, BoostingServerMissionType tab = {}) {
  return DataManager::CheckCanClearLevelMissionIsActivated(MissionAchieveType::BoostingLevel, anyTab, tab);
}

// What it is about ----------------------------------------------------------------------------------------

class PopupSelectBoostingServer final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, boostingBuffBtn{this, "boostingBuffBtn"},
      boostingMissionBtn{this, "boostingMissionBtn"};
  Link<Node> boostingBuffSelectEffect{this, "boostingBuffSelectEffect"},
      boostingMissionSelectEffect{this, "boostingMissionSelectEffect"};
  // Seconds between the press and the next popup, in which the highlight of the chosen page can be
  // seen.
  Setting<float> delayTime{this, "delayTime", 0.5f};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    boostingBuffBtn->clicked.SubscribeFirst(1, this, [this] { Choose(BoostingServerPopupType::BUFF); });
    boostingMissionBtn->clicked.SubscribeFirst(1, this, [this] { Choose(BoostingServerPopupType::MISSION); });
  }
  // The first press wins. chosen_ is never reset, because the popup closes itself after the wait,
  // so a second press during it can't open another page.
  void Choose(BoostingServerPopupType page) {
    if (std::exchange(chosen_, true)) return;
    // Both highlights are set, so exactly the chosen one is lit whatever they were before.
    boostingBuffSelectEffect->SetActive(page == BoostingServerPopupType::BUFF);
    boostingMissionSelectEffect->SetActive(page == BoostingServerPopupType::MISSION);
    Run(Open(page));
  }
  // The pages are opened before this popup closes.
  Task<> Open(BoostingServerPopupType page) {
    co_await Seconds(delayTime);
    auto pages = New<PBBoostingServerMission>();
    pages->popupType = page;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupBoostingServerMission, pages);
    Close();
  }
  bool chosen_ = false;
};

// What gives more -----------------------------------------------------------------------------------------

class BoostingBuffScrollViewItem final : public BaseScrollViewItem<Ref<BuffInfoScript>> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, descriptionText{this, "descriptionText"};
  Link<Button> shortCutBtn{this, "shortCutBtn"};

  void Init(const Ref<BuffInfoScript>& buff, int) override {
    // Kept for the shortcut button, which needs it long after Init has returned.
    info_ = buff;
    titleText->SetStringID(buff->titleStrID);
    descriptionText->SetStringID(buff->descriptionStrID);
    descriptionText->SetText(buff->buffValue);
  }

 private:
  void Start() override {
    // info_ is read when the button is pressed, not when Start runs, so a row that is given
    // another buff leads to that buff's contents.
    shortCutBtn->clicked.SubscribeFirst(0.5, this,
                                        [this] { Managers::Mission().MissionShortcut(info_->shortCut, -1); });
  }
  Ref<BuffInfoScript> info_;
};
class BoostingBuffScrollView final : public BaseScrollView<BoostingBuffScrollViewItem, Ref<BuffInfoScript>> {};

// Missions ------------------------------------------------------------------------------------------------

// A press on its rewards tells those of all its steps.
class BoostingMissionScrollViewItem final : public EventMissionScrollViewItem {
 public:
  Link<Button> showRewardBtn{this, "showRewardBtn"};

 private:
  // The base has its own Start, which this override hides, so it has to be called for the row's
  // usual buttons to work.
  void Start() override {
    EventMissionScrollViewItem::Start();
    showRewardBtn->clicked.SubscribeFirst(1, this, [this] {
      auto steps = New<PBBoostingServerMissionReward>();
      // Info is read at the press, so the table belongs to the mission that the row shows at that
      // moment.
      steps->rewardList = DataManager::GetAllLevelMissionRewardByMissionID(Info->missionID);
      // A mission without listed rewards opens nothing, rather than an empty table.
      if (!steps->rewardList.empty())
        Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupBoostingServerMissionReward, steps);
    });
  }
};
class BoostingMissionScrollView final : public BaseScrollView<BoostingMissionScrollViewItem, Ref<MissionInfoScript>> {};

class PopupBoostingServerMission final : public PopupOf<PBBoostingServerMission> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Node> buffUI{this, "buffUI"}, missionUI{this, "missionUI"};
  Link<BoostingBuffScrollView> buffScrollView{this, "buffScrollView"};
  Link<Toggle> growToggle{this, "growToggle"}, summonToggle{this, "summonToggle"},
      challengeToggle{this, "challengeToggle"}, productionToggle{this, "productionToggle"};
  Link<Node> growReddot{this, "growReddot"}, summonReddot{this, "summonReddot"},
      challengeReddot{this, "challengeReddot"}, productionReddot{this, "productionReddot"};
  Link<BoostingMissionScrollView> scrollView{this, "scrollView"};

 private:
  // Sets up one page or the other for the whole life of the popup. The buff page returns early, so
  // it subscribes to no missions, tabs or red dots.
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    bool buffs = arg->popupType == BoostingServerPopupType::BUFF;
    buffUI->SetActive(buffs);
    missionUI->SetActive(!buffs);
    if (buffs) return buffScrollView->SetItemList(Tables().BuffInfo.Rows());
    // Clearing one step of a mission is not the same as clearing the mission. The list is rebuilt
    // when the whole mission counts as cleared, because that is what changes its place.
    Managers::Server().Events().OnClearMissionAck.Subscribe(this, [this](int mission) {
      if (Managers::Mission().IsClearMission(mission)) Show(tab_);  // it goes to the end
    });
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { ShowRedDots(); });
    using enum BoostingServerMissionType;
    // Ties the four toggles to their tabs, with tab_ as the one to begin with, and shows the
    // missions of whichever is chosen.
    FollowChoice<BoostingServerMissionType>(
        this,
        {{growToggle, Grow}, {summonToggle, Summon}, {challengeToggle, Challenge}, {productionToggle, Production}},
        tab_, [this](auto type) { Show(type); });
    // Draws the dots once now; after this they follow the changes of the player's data.
    ShowRedDots();
  }
  // A tab without missions leaves those that are seen.
  void Show(BoostingServerMissionType tab) {
    // Stored before the list is looked at, so tab_ names the chosen tab even if it has no
    // missions, and a later clearing rebuilds the right one.
    tab_ = tab;
    // Asked afresh on each call, so the same function serves both a change of tab and a redraw
    // after a clearing.
    auto missions = DataManager::GetMissionInfoListByLevelMissionType(tab, MissionAchieveType::BoostingLevel);
    if (!missions.empty())
      scrollView->SetItemList(
          SortedByKey(missions, [](auto& row) { return Managers::Mission().IsClearMission(row.missionID); }));
  }
  void ShowRedDots() {
    // The order of this array is bound to the numbers of BoostingServerMissionType: growReddot is
    // asked about as type 0, summonReddot as 1, challengeReddot as 2 and productionReddot as 3. A
    // new tab or a reordered enum has to be matched here.
    Link<Node>* dots[] = {&growReddot, &summonReddot, &challengeReddot, &productionReddot};
    for (int type = 0; auto* dot : dots) (*dot)->SetActive(CanCollect(false, BoostingServerMissionType(type++)));
  }
  // The tab that is open at first.
  BoostingServerMissionType tab_ = BoostingServerMissionType::Grow;
};

// The rewards of all steps of a mission -------------------------------------------------------------------

class BoostingServerMissionRewardScrollViewItem final : public BaseScrollViewItem<Ref<LevelMissionRewardScript>> {
 public:
  Link<ZWTMPro> missionLevelText{this, "missionLevelText"};
  Link<ResourceRewardUI> resourceUI{this, "resourceUI"};
  Link<Node> completeObj{this, "completeObj"}, highlightObj{this, "highlightObj"};
  // Item types worth pointing out, set from outside the code; an empty list highlights nothing.
  Setting<std::vector<std::int64_t>> itemTypeListToHighlight{this, "itemTypeListToHighlight"};

  // Draws one step of the table: its goal, its reward, and whether the player has it already.
  void Init(const Ref<LevelMissionRewardScript>& reward, int) override {
    auto mission = DataManager::GetMissionInfoScript(reward->missionID);
    // A mission has a row for each of its steps, so the id alone isn't enough; the step with the
    // same clearCount as the reward holds the goal that belongs to it.
    auto step = Tables().LevelMissionInfo.Find(&LevelMissionInfoScript::missionID, reward->missionID,
                                               [&](auto& row) { return row.clearCount == reward->clearCount; });
    // If the mission or the step isn't found, the text is left alone, but the reward and its marks
    // are still drawn.
    if (mission && step) {
      missionLevelText->SetStringID(mission->Desc);
      missionLevelText->SetText(Extension::ValueToString(NamedGoal(*mission, step->clearVal)));
    }
    resourceUI->Init(reward->rewardType, reward->rewardVal);
    // Steps below the current one are taken. With the current step at 3, the rewards with
    // clearCount 1 and 2 are marked complete and the one with 3 is not.
    bool taken = reward->clearCount < CurrentStep(reward->missionID);
    completeObj->SetActive(taken);
    // A reward that is already taken is never highlighted, so the two marks don't show together.
    // The count serves as a yes or no: listed twice is the same as once.
    highlightObj->SetActive(!taken && std::ranges::count(itemTypeListToHighlight.value, reward->rewardType));
  }

 private:
  // Gives the number that a reward's clearCount is compared with. A mission that was never begun
  // gives 0, so steps counted from 0 upwards are all still to be had.
  static std::int64_t CurrentStep(int missionID) {
    auto live = Managers::Mission().GetMission(missionID);
    // Being cleared is checked before the live data is used, so a finished mission doesn't fall
    // back on whatever count it still carries.
    if (!Managers::Mission().IsClearMission(missionID)) return live ? live->rewardClearCount : 0;
    // Larger than any ordinary step number, so that all steps of a cleared mission count as taken,
    // the last one included.
    return std::numeric_limits<int>::max();
  }
};
class BoostingServerMissionRewardScrollView final
    : public BaseScrollView<BoostingServerMissionRewardScrollViewItem, Ref<LevelMissionRewardScript>> {};

class PopupBoostingServerMissionReward final : public PopupOf<PBBoostingServerMissionReward> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<BoostingServerMissionRewardScrollView> scrollview{this, "scrollview"};

 private:
  // The list comes ready with the argument; the row that opens this popup has made sure that it
  // isn't empty.
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    scrollview->SetItemList(arg->rewardList);
  }
};

// The names match the classes, and the popups below are registered under theirs in the same way.
const Registered<BoostingBuffScrollViewItem> buff("BoostingBuffScrollViewItem");
const Registered<BoostingBuffScrollView> buffs("BoostingBuffScrollView");
const Registered<BoostingMissionScrollViewItem> mission("BoostingMissionScrollViewItem");
const Registered<BoostingMissionScrollView> missions("BoostingMissionScrollView");
const Registered<BoostingServerMissionRewardScrollViewItem> step("BoostingServerMissionRewardScrollViewItem");
const Registered<BoostingServerMissionRewardScrollView> steps("BoostingServerMissionRewardScrollView");
const RegisteredPopup<PopupSelectBoostingServer> choice("PopupSelectBoostingServer");
// The example opens the mission page, since popupType decides at the start which half is shown.
const RegisteredPopup<PopupBoostingServerMission> pages(
    "PopupBoostingServerMission", {.example = Examples::Of<PBBoostingServerMission>([](auto& arg) {
                                     arg.popupType = BoostingServerPopupType::MISSION;
                                   })});
// The example gets its rewards by the same lookup as the button on a mission row, here with a
// fixed mission.
const RegisteredPopup<PopupBoostingServerMissionReward> table(
    "PopupBoostingServerMissionReward", {.example = Examples::Of<PBBoostingServerMissionReward>([](auto& arg) {
                                           arg.rewardList = DataManager::GetAllLevelMissionRewardByMissionID(939401);
                                         })});

// Whether the entrance is seen and whether it is marked are separate questions, both put as
// functions so that they can be asked again. Asking for any tab means that one mission to collect,
// on whichever tab, is enough for the mark.
const MenuRow entrance("IngameBoostingServerBtn", {.menu = Menu::Offers,
                                                   .place = 28,
                                                   .text = 939140,
                                                   .icon = "▲",
                                                   .pause = 0.5,
                                                   .press = Opens(EPOPUP_TYPE::PopupSelectBoostingServer),
                                                   .shown = ZKUserInfo::CheckBoostingServerIsAvailable,
                                                   .marked = [] { return CanCollect(true); }});

}  // namespace
