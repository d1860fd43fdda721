/*
 * Builds the popup that lists conversations with units and plays the chosen one in a chat box.
 * Turning on a tab calls Init of the list box, which drops the choice and, for MemberRevolution,
 * rebuilds the list from the cleared missions. A click on an item, or ForceSelect, hands the talk
 * to the chat box. The way back runs over events: each line that the chat box reports changes the
 * preview of its item, and a cleared mission makes the items look up their read state again. The
 * choice is kept as a mission id in curMissionID, where -1 stands for none.
 */
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "engine/utf16.hpp"
#include "model/popups/story.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/story/pocket_talk.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/units/revolution_road.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Defines::PocketTalkType;

constexpr int MessagesLabel = 63235;

namespace {

using Talk = Ref<PocketTalkScript>;

// A conversation ------------------------------------------------------------------------------------

class PocketTalkScenarioScrollViewItem final : public BaseScrollViewItem<Talk> {
 public:
  Link<ResourceIconUI> profileIcon{this, "profileIcon"};
  Link<Node> highlightObj{this, "highlightObj"}, redDot{this, "redDot"};
  Link<ZWTMPro> talkTitleText{this, "talkTitleText"}, dialogText{this, "dialogText"};
  Setting<int> maxDisplayLetters{this, "maxDisplayLetters", 35};
  Talk PocketTalkData;

  void Init(const Talk& talk, int) override {
    PocketTalkData = talk;
    talkTitleText->SetStringID(talk->titleStrID);
    dialogText->SetPlain("");
    profileIcon->Init(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, talk->unitID));
    UpdateUI();
  }
  void UpdateUI() {                          // an unread one has a red dot, the others show how they ended
    // The closing line is the one with the highest stringIdx, whatever the order of the rows; on a
    // tie the later row wins. Its readMissionID decides whether the whole talk counts as read.
    Ref<PocketTalkInfoScript> last;
    for (auto& line : Tables().PocketTalkInfo.All(&PocketTalkInfoScript::dialogGroupID, PocketTalkData->dialogGroupID))
      if (!last || line->stringIdx >= last->stringIdx) last = line;
    if (!last) return;
    bool read = Managers::Mission().IsClearMission(last->readMissionID);
    redDot->SetActive(!read);
    if (read) SetDialogText(last->dialogStrID);
  }
  // Used while the chat is being told. Once the given read mission is cleared, the talk's closing
  // line is shown in place of the current one, so that a finished talk ends up with the same
  // preview that UpdateUI gives it. If there is no closing line, the given one stays.
  void SetDialogText(int dialogStrID, int readMissionID) {
    auto end = Managers::Mission().IsClearMission(readMissionID) ? DataManager::ReadLineOf(*PocketTalkData) : nullptr;
    SetDialogText(end ? end->dialogStrID : dialogStrID);
  }

 private:
  void SetDialogText(int text) {
    auto line = Managers::String().GetString(text);
    // Length is counted in UTF-16 units. With the default of 35, a text of 35 units is shown
    // whole, and one of 36 becomes its first 35 units and three dots.
    bool fits = int(Utf16Length(line)) <= maxDisplayLetters;
    dialogText->SetPlain(fits ? line : Utf16Prefix(line, maxDisplayLetters) + "...");
  }
};

class PocketTalkScenarioScrollView final : public BaseScrollView<PocketTalkScenarioScrollViewItem, Talk> {
 public:
  // An id that no item has, such as the -1 that Init passes, puts out every highlight.
  void SetSelect(int missionID) {
    for (auto& item : GetItem()) item->highlightObj->SetActive(IdOf(*item) == missionID);
  }
  void UpdateDialogTextByMissionID(int missionID, int dialogStrID, int readMissionID) {
    for (auto& item : GetItem()) if (IdOf(*item) == missionID) item->SetDialogText(dialogStrID, readMissionID);
  }

 private:
  static int IdOf(const PocketTalkScenarioScrollViewItem& item) { return item.PocketTalkData->pocketTalkMissionID; }
  void InitFirstItem(PocketTalkScenarioScrollViewItem& item) override {
    // The handler passes on the item and not its talk. The talk is read when the click comes, so
    // an item that has been given another talk since then still opens the right one.
    item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
  }
};

// The list with its chat ----------------------------------------------------------------------------

class PocketTalkScenarioListBox final : public Component {
 public:
  Link<PocketTalkScenarioScrollView> scrollView{this, "scrollView"};
  Link<PocketTalkChatBox> pocketTalkChatBox{this, "pocketTalkChatBox"};
  Link<Node> zubInfoImage{this, "zubInfoImage"};             // as long as nothing is chosen

  void Init(PocketTalkType type) {
    zubInfoImage->SetActive(true);
    curMissionID = -1;
    currentScenarioType = type;
    scrollView->SetSelect(curMissionID);
    UpdateUI();
  }
  // Call it after Init, which would set the choice back to -1. The id is stored before UpdateUI
  // because that method ends by highlighting curMissionID.
  void ForceSelect(int missionID) {
    curMissionID = missionID;
    UpdateUI();
    pocketTalkChatBox->Init(Tables().PocketTalk.Find(&PocketTalkScript::pocketTalkMissionID, missionID));
    zubInfoImage->SetActive(false);
  }

 private:
  void Awake() override {
    scrollView->OnItemClick.Subscribe(this, [this](PocketTalkScenarioScrollViewItem* item) {
      int chosen = item->PocketTalkData->pocketTalkMissionID;
      // The exchange stores the new id and yields the old one. A second click on the talk that is
      // already open stops here and doesn't start its chat again.
      if (std::exchange(curMissionID, chosen) == chosen) return;
      scrollView->SetSelect(chosen);
      pocketTalkChatBox->Init(item->PocketTalkData);
      zubInfoImage->SetActive(false);
    });
    pocketTalkChatBox->told.Subscribe(this, [this](const PocketTalkScript& talk, const PocketTalkInfoScript& line) {
      scrollView->UpdateDialogTextByMissionID(talk.pocketTalkMissionID, line.dialogStrID, line.readMissionID);
    });
    Managers::Server().Events().OnClearMissionAck.Subscribe(this, [this](int) {
      // The items are refreshed where they stand. A talk that has just been read loses its red dot
      // but keeps its place until UpdateUI of the box sorts the list again.
      for (auto& item : scrollView->GetItem()) item->UpdateUI();
    });
  }

  // Those of units on the road come first, then those whose fight is won: unread, and read.
  enum Place { OnRoad, Unread, Done, Nowhere };
  // The order of the enumerators is the sort key, so moving one reorders the list. Nowhere is
  // never shown, as UpdateUI filters it out.
  static Place PlaceOf(const PocketTalkScript& talk, const std::vector<int>& readMissions) {
    auto& roads = *ZKUserInfo::my.memberRevolutionRoadData;
    // This test comes first, so a unit that is selected on the road is listed even without a
    // record or a closing line. Any other unit needs both, and a dungeonClear other than None.
    if (roads.CheckSelectedUnit(talk.unitID)) return OnRoad;
    auto record = roads.GetUnitData(talk.unitID);
    auto read = DataManager::ReadLineOf(talk);
    if (!read || !record || record->dungeonClear == Defines::MemberRevolutionClearState::None) return Nowhere;
    return std::ranges::count(readMissions, read->readMissionID) ? Done : Unread;
  }
  void UpdateUI() {
    if (currentScenarioType != PocketTalkType::MemberRevolution) return;
    auto open = DataManager::GetClearedPocketTalkMission(), read = DataManager::GetClearedPocketTalkReadMission();
    // Sorting by id here and stably by place below keeps ids ascending within each place. If 701
    // and 703 are unread and 702 is on the road, the list runs 702, 701, 703.
    std::ranges::sort(open);
    std::vector<Talk> talks;
    for (int mission : open)
      if (auto talk = Tables().PocketTalk.Find(&PocketTalkScript::pocketTalkMissionID, mission);
          talk && PlaceOf(*talk, read) != Nowhere)
        talks.push_back(talk);
    std::ranges::stable_sort(talks, {}, [&](auto& talk) { return PlaceOf(*talk, read); });
    scrollView->SetItemList(talks);
    // Filling an item doesn't touch its highlight, so the choice has to be marked again after the
    // list is set.
    scrollView->SetSelect(curMissionID);
  }

  int curMissionID = -1;
  PocketTalkType currentScenarioType{};
};

class PopupPocketTalk final : public PopupOf<PBPocketTalk> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  // The stories that friends tell, and those of the members' road
  Link<Toggle> scenarioBtn{this, "scenarioBtn"}, memberRevolutionBtn{this, "memberRevolutionBtn"};
  Link<PocketTalkScenarioListBox> scenarioBox{this, "scenarioBox"};
  Link<ZWTMPro> pocketTalkTitleText{this, "pocketTalkTitleText"},
      memberRevolutionTitleText{this, "memberRevolutionTitleText"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    pocketTalkTitleText->SetStringID(MessagesLabel);
    auto tab = [this](const Link<Toggle>& toggle, int title, PocketTalkType type) {
      toggle->isOn.Watch(this, [=, this](bool on) {
        // Changing tabs switches one toggle off and another on. Reacting to both would set up the
        // box twice, and the tab being left could have the last word.
        if (!on) return;
        memberRevolutionTitleText->SetStringID(title);
        scenarioBox->Init(type);
      });
    };
    tab(scenarioBtn, 63236, PocketTalkType::FriendshipStory);
    tab(memberRevolutionBtn, 63184, PocketTalkType::MemberRevolution);
    // A missionID of -1 means that no talk was asked for. The choice is made after the tabs are
    // wired, because a tab that turns on resets it through Init.
    if (arg->missionID != -1 && arg->pocketTalkType == PocketTalkType::MemberRevolution)
      scenarioBox->ForceSelect(arg->missionID);
  }
};

const Registered<PocketTalkScenarioScrollViewItem> item("PocketTalkScenarioScrollViewItem");
const Registered<PocketTalkScenarioScrollView> list("PocketTalkScenarioScrollView");
const Registered<PocketTalkScenarioListBox> box("PocketTalkScenarioListBox");
const RegisteredPopup<PopupPocketTalk> popup("PopupPocketTalk", {.example = Examples::Of<PBPocketTalk>([](auto& arg) {
  arg.missionID = 701;
  arg.pocketTalkType = PocketTalkType::MemberRevolution;
})});

}  // namespace
