// The guide: as one list for who still learns the game step by step, and as two boards for everybody else.
#include "core/tutorial.hpp"
#include "model/popups/missions.hpp"
#include "screens/missions/guide_board.hpp"
#include "screens/missions/guide_list.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/story/lessons.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/tab_choice.hpp"

namespace {

using Board = Defines::PopupGuideMissionNew_GuideMissionType;

// InitPopupbox has to run before Start: it decides between list and boards and sets open_, and
// Start reads both to know whether there are tabs to connect and which one to begin with.
class PopupGuideMission final : public PopupBase {
 public:
  Link<Button> btnClose{this, "btnClose"}, btnSemiTuto{this, "btnSemiTuto"}, btnCloseSemiTuto{this, "btnCloseSemiTuto"};
  Link<GuideMissionList> guideList{this, "guideList"};
  Link<Node> boards{this, "boards"};
  Links<TabButton> topToggleLists{this, "topToggleLists"};   // one for each board
  Link<GuideMissionNewLayer> newContentGuideLayer{this, "newContentGuideLayer"}, sevenDaysLayer{this, "sevenDaysLayer"};
  Link<Node> SemiTutoObject{this, "SemiTutoObject"};         // explains the boards

  // It takes either record: a mission of the list brings the list, anything else the boards.
  void InitPopupbox(Ref<PopupArg> given) override {
    // At most one of the two casts succeeds. If neither does, there is no mission, and the boards
    // are opened.
    auto* ofList = dynamic_cast<PBGuideMission*>(given.get());
    auto* ofBoards = dynamic_cast<PBGuideMissionNew*>(given.get());
    auto mission = ofList ? ofList->currentMissionData : nullptr;
    // The record alone isn't enough: GuideMissionNewUI sends the missions of the boards in a
    // PBGuideMission, too. Only a mission with a row in the guide's table brings the list.
    bool list = mission && DataManager::GetGuideMission(mission->missionID);
    guideList->node().SetActive(list);
    boards->SetActive(!list);
    btnSemiTuto->node().SetActive(!list);
    SemiTutoObject->SetActive(false);
    if (list) return;
    newContentGuideLayer->Init();
    sevenDaysLayer->Init();
    // IsAllClear comes after Init of the layer. A finished content guide opens the seven days even
    // if the record asks for the other board; otherwise the record's board is taken, or the
    // default of a new record.
    if (newContentGuideLayer->IsAllClear()) open_ = Board::SevenDaysMission;
    else
      open_ = ofBoards ? ofBoards->guideMissionType : PBGuideMissionNew().guideMissionType;
  }
  void PressBackButton() override {
    // While the tutorial about this popup plays, going back does nothing until one of its tab
    // events has set explained_. The close button takes the same path and is held back as well.
    if (!explained_ && Managers::TutorialPlays() &&
        Managers::Get<PlayingTutorial>().playTutorialID == ZKUserInfo::GuideMissions)
      return;
    // An open explanation is closed first, so leaving from there takes two presses.
    if (SemiTutoObject->ActiveSelf()) SemiTutoObject->SetActive(false);
    else Close();
  }

 private:
  void Start() override {
    btnClose->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    btnSemiTuto->clicked.SubscribeFirst(1, this, [this] { SemiTutoObject->SetActive(true); });
    btnCloseSemiTuto->clicked.SubscribeFirst(1, this, [this] { SemiTutoObject->SetActive(false); });
    // The list has no tabs, and its layers weren't initialised, so the alarms must not ask them.
    if (!boards->ActiveSelf()) return;
    FollowChoice<Board>(this,
                        {{TabOf(Board::ContentGuide).tabToggle, Board::ContentGuide},
                         {TabOf(Board::SevenDaysMission).tabToggle, Board::SevenDaysMission}},
                        open_, [this](Board board) { Show(board); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowAlarms(); });
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      bool sevenDays = event.tutorialEventType == TutorialEventType::GuideMissionTapChange;
      if (!sevenDays && event.tutorialEventType != TutorialEventType::GuideMissionTapChange2) return;
      // Sets the toggle instead of calling Show, so that the tab and the page change together as
      // they do on a tap.
      TabOf(sevenDays ? Board::SevenDaysMission : Board::ContentGuide).tabToggle->isOn.Set(true);
      explained_ = true;
    });
  }
  // The boards count from 1 and the links from 0: a board of value 2 has its tab at index 1. The
  // links must therefore stand in the order of the enum.
  TabButton& TabOf(Board board) const { return *topToggleLists[std::size_t(board) - 1]; }
  void Show(Board board) {
    newContentGuideLayer->node().SetActive(board == Board::ContentGuide);
    sevenDaysLayer->node().SetActive(board == Board::SevenDaysMission);
    ShowAlarms();
  }
  // Asks both layers, also the one that is hidden, which is why InitPopupbox initialises the two
  // of them whichever board is opened.
  void ShowAlarms() {
    TabOf(Board::ContentGuide).newIcon->SetActive(newContentGuideLayer->IsAlarm());
    TabOf(Board::SevenDaysMission).newIcon->SetActive(sevenDaysLayer->IsAlarm());
  }
  Board open_ = Board::ContentGuide;
  bool explained_ = false;                                   // by the tutorial, which keeps the player here until then
};

const RegisteredPopup<PopupGuideMission> registered("PopupGuideMission", {.stopsGame = false});

}  // namespace
