// Which road to walk, and which companion walks it.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "model/popups/units.hpp"
#include "state/icons.hpp"
#include "state/units/regions.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/road_progress.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/content_locks.hpp"
#include "ui/widgets/reward_cell.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"
#include "ui/widgets/unit_profile.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// Offers the two kinds of road. Each choice marks its side, waits delayTime so that the mark can
// be seen, opens what follows and then closes this popup.
class PopupSelectRevolutionRoad final : public PopupOf<PBSelectRevolutionRoad> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, zubRevolutionBtn{this, "zubRevolutionBtn"},
      memberRevolutionBtn{this, "memberRevolutionBtn"};
  Link<Node> zubRedDot{this, "zubRedDot"}, memberRedDot{this, "memberRedDot"};
  Link<Node> zubRevolutionSelectObj{this, "zubRevolutionSelectObj"},
      memberRevolutionSelctObj{this, "memberRevolutionSelctObj"};
  Link<LockContentsNewOnOff> memberRevlolutionLockContents{this, "memberRevlolutionLockContents"};
  Link<ZWTMPro> lockText{this, "lockText"};  // what opens the companions' roads
  Setting<float> delayTime{this, "delayTime", 0.5f};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { Close(); });
    zubRevolutionBtn->clicked.SubscribeFirst(1, this, [this] { Run(ChooseZub()); });
    memberRevolutionBtn->clicked.SubscribeFirst(1, this, [this] { Run(ChooseMember()); });
    // The lock is read once, at the start; it governs the button, the explaining text and the red
    // dot together.
    bool locked = memberRevlolutionLockContents->IsLock();
    memberRevolutionBtn->interactable = !locked;
    lockText->node().SetActive(locked);
    lockText->SetText(memberRevlolutionLockContents->openValue);
    zubRedDot->SetActive(ZKUserInfo::ZubRoadsWait());
    // Locked roads never show a dot, whatever may be waiting on them.
    memberRedDot->SetActive(!locked && ZKUserInfo::MemberRoadsWait());
  }
  void Mark(bool zub) {
    zubRevolutionSelectObj->SetActive(zub);
    memberRevolutionSelctObj->SetActive(!zub);
  }
  Task<> ChooseZub() {
    Mark(true);
    co_await Seconds(delayTime);
    // The action is optional; without one the popup simply closes.
    if (arg->zubRevolutionSelectAction) arg->zubRevolutionSelectAction();
    Close();
  }
  Task<> ChooseMember() {
    constexpr int NobodyIsFree = 63765;
    // Lives as long as the coroutine, so input stays blocked through the request and the delay and
    // is freed on each way out.
    InputBlock still;
    // The server is asked first, so the checks below run on what it has answered. On an error the
    // popup stays open with its marks unchanged.
    if (co_await asked_.Send(CheckMemberRevolutionRoadReq()) != Errors::S_OK) co_return;
    Mark(false);
    co_await Seconds(delayTime);
    // Three ways on: if a companion is already walking, his road opens; if none is but one can be
    // chosen, the choice opens for slot 1; otherwise only a message appears.
    if (!Roads().CheckNoneSelectedUnit()) {
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupMemberRevolutionRoad);
    } else if (ZKUserInfo::CheckRevolutionUnitSelectable()) {
      auto choice = New<PBSelectCharacterRevolutionRoad>();
      choice->selectSlot = 1;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectCharacterRevolutionRoad, choice);
    } else {
      ShowPush(NobodyIsFree, PushState::DOWN);
    }
    Close();
  }
  RequestGuard asked_{memberRevolutionBtn};
};
static const RegisteredPopup<PopupSelectRevolutionRoad> road("PopupSelectRevolutionRoad", {.stopsGame = false});

// Who walks a slot's road -----------------------------------------------------------------------

class MemberRevolutionStepRewardUI final : public Component {
 public:
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<ZWTMPro> stepText{this, "stepText"};
  Link<Node> completeObj{this, "completeObj"};
  void Init(const MemberRevolutionMissioInfoScript& row, bool claimed) {
    rewardUI->Init(row.rewardType, row.rewardValue);
    stepText->SetText(row.revolutionRoadStep);
    completeObj->SetActive(claimed);
  }
};
static const Registered<MemberRevolutionStepRewardUI> stepReward("MemberRevolutionStepRewardUI");

// Lets the player give a slot to a companion. The list drives the view: selecting a unit runs
// ShowUnit, which also decides whether OK can be pressed, and Choose then sends that unit for the
// slot given in arg.
class PopupSelectCharacterRevolutionRoad final : public PopupOf<PBSelectCharacterRevolutionRoad> {
 public:
  Link<UnitInfoScrollView> scrollView{this, "scrollView"};
  Link<ResourceProfileUI> unitProfile{this, "unitProfile"};
  Link<ZWTMPro> nameText{this, "nameText"};
  Link<Image> elementIcon{this, "elementIcon"}, regionTypeIcon{this, "regionTypeIcon"};
  Link<MemberRevolutionStepRewardUI> stepRewardUI{this, "stepRewardUI"};  // copied for each step
  Link<Button> cancleBtn{this, "cancleBtn"}, OKBtn{this, "OKBtn"};

 private:
  void Start() override {
    cancleBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    OKBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Choose()); });
    auto all = ZKUserInfo::GetMemberRevolutionUnitList();
    std::vector<Ref<UnitData>> units(all.begin(), all.end());
    // Those who have finished go to the end and the order within both groups is kept: A done, B, C
    // done, D becomes B, D, A, C.
    std::ranges::stable_partition(units, [](auto& unit) { return !Roads().CheckCompleteUnit(unit->UnitID); });
    scrollView->SetItemList(units);
    for (auto& item : scrollView->GetItem()) item->SetNote(StateOf(item->info->UnitID));
    scrollView->selectUnit.Changed().Subscribe(this, [this](int unitID) { ShowUnit(unitID); });
    // The button starts off, and with an empty list it stays so, since no unit is ever shown to
    // switch it on.
    OKBtn->interactable = false;
    // The subscription above must come first, or the first unit would be selected without being
    // drawn.
    if (!units.empty()) scrollView->selectUnit.Force(units[0]->UnitID);
  }
  static int StateOf(int unitID) {  // as a text; 0: he is free to go
    constexpr int OnItsWay = 932350, AtTheEnd = 932351;
    // Having finished outweighs being selected, so a unit that is both gets the text for the end.
    return Roads().CheckCompleteUnit(unitID) ? AtTheEnd : Roads().CheckSelectedUnit(unitID) ? OnItsWay : 0;
  }
  void ShowUnit(int unitID) {
    auto row = DataManager::GetUnitInfo(unitID);
    if (!row) return;
    unitProfile->Init(unitID);
    nameText->SetStringID(row->nameID);
    Run(Icons::LoadClassTypeIconAsync(elementIcon, row->classType, "a"));
    Run(Icons::LoadRegionTypeAsync(regionTypeIcon, DataManagerExtension::GetUnitRegion(*row), "a"));
    // Only state 0 lets the unit be chosen; either note disables the button.
    OKBtn->interactable = !StateOf(unitID);
    rewards_.Clear();
    // The map puts the steps in ascending order and keeps one reward for each; if two rows share a
    // step, the later one wins.
    std::map<int, Ref<MemberRevolutionMissioInfoScript>> steps;
    for (auto& mission : Tables().MemberRevolutionMissioInfo.All(&MemberRevolutionMissioInfoScript::unitID, unitID))
      if (IsStepReward(*mission)) steps[mission->revolutionRoadStep] = mission;
    for (auto& [step, reward] : steps) {
      // A step without data counts as not yet claimed.
      auto walked = Roads().GetUnitData(unitID, step);
      rewards_.Add().Init(*reward, walked && walked->dungeonClear == MemberRevolutionClearState::StepClear);
    }
  }

  Task<> Choose() {  // asked twice: it can't be taken back for some days
    constexpr int Choice = 932352, NoChangeLeft = 63764, Change = 63414, First = 63145;
    // Read once, before the questions, so the unit named to the player is the one sent, even if
    // the selection moves while an answer is awaited.
    int unitID = scrollView->selectUnit;
    auto row = DataManager::GetUnitInfo(unitID);
    if (!row || co_await AskFor(Format(Managers::String().GetString(Choice),
                                       Managers::String().GetString(row->nameID))) != Answer::Yes)
      co_return;
    auto slot = Roads().GetSlotData(arg->selectSlot);
    if (!slot) co_return;
    // Changes are counted only for an occupied slot: unitID 0 with changeCount 0 goes on, unitID
    // 12 with changeCount 0 ends with the message.
    if (slot->unitID > 0 && slot->changeCount < 1) co_return ShowPush(NoChangeLeft, PushState::DOWN);
    if (co_await AskFor(Managers::String().GetString(slot->unitID > 0 ? Change : First)) != Answer::Yes) co_return;
    // On an error this popup stays open, so the player can try again or choose another.
    if (co_await asked_.Send(ChoiceMemberRevolutionRoadReq(arg->selectSlot, unitID)) != Errors::S_OK) co_return;
    auto& popups = Managers::Popup();
    // The choice can also be made with that popup already open; it isn't stacked a second time.
    if (!popups.CheckContainPopup(EPOPUP_TYPE::PopupMemberRevolutionRoad))
      popups.ShowPopupBox(EPOPUP_TYPE::PopupMemberRevolutionRoad);
    Close();
  }
  static Task<Answer> AskFor(std::string text) {
    auto question = New<PBYesNo>();
    question->strDesc = std::move(text);
    return Ask(question);
  }
  Copies<MemberRevolutionStepRewardUI> rewards_{stepRewardUI};
  RequestGuard asked_{OKBtn};
};
static const RegisteredPopup<PopupSelectCharacterRevolutionRoad> companion("PopupSelectCharacterRevolutionRoad");

}  // namespace
