// What the tower asks and tells around a run: the accelerator, why a floor is closed, what falls there, and whether to
// go on.
#include "battle/fight_end.hpp"
#include "core/notices.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/records.hpp"
#include "state/dungeons/tower.hpp"
#include "state/items/item_drops.hpp"
#include "state/items/items.hpp"
#include "state/local_data.hpp"
#include "state/server_events.hpp"
#include "state/story/story_places.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_list.hpp"

using Define::EPOPUP_TYPE;
using ZKUserInfo::GetResourceValue;

constexpr int TooFewTickets = 34217, HuntIsOver = 25418;

namespace {

std::int64_t Tickets() { return GetResourceValue(ZKUserInfo::RicePotTicket); }

// Every way out but OK means no.
class PopupRicePotUseAccelerator final : public PopupOf<PBRicePotUseAccelerator> {
 public:
  Link<ZWTMPro> accelratorCountText{this, "accelratorCountText"}, notEnoughtTicketText{this, "notEnoughtTicketText"};
  Link<Button> CancelBtn{this, "CancelBtn"}, OkBtn{this, "OkBtn"};

  // The answer is given on closing and not by the buttons, so one place serves them all. Either
  // callback may be empty and is then skipped.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (auto& answer = clickYes_ ? arg->subjectYes : arg->subjectNo) answer();
  }

 private:
  void Start() override {
    // The flag must be set before Close, since closing reads it to pick the answer.
    OkBtn->clicked.Subscribe(this, [this] { clickYes_ = true; Close(); });
    CancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // Resources can change while the question is open, and OK has to follow them.
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { UpdateUI(); });
    UpdateUI();
  }
  void UpdateUI() {
    accelratorCountText->SetText(Extension::ValueToString(GetResourceValue(ZKUserInfo::RicePotAccelerator)));
    OkBtn->interactable = ZKUserInfo::CanAccelerateRicePot();
    notEnoughtTicketText->node().SetActive(!OkBtn->interactable);
    // Missing tickets get their own text; when something else prevents the accelerator, this line
    // leaves the text as it is.
    if (!ZKUserInfo::HasAcceleratorTickets()) notEnoughtTicketText->SetStringID(TooFewTickets);
  }
  bool clickYes_ = false;
};

class PopupRicePotLockStage final : public PopupOf<PBRicePotLockStage> {
 public:
  Link<ZWTMPro> floorText{this, "floorText"}, storyText{this, "storyText"};
  Link<Button> OkBtn{this, "OkBtn"};

  // Back does nothing here; OK closes the popup.
  void PressBackButton() override {}

 private:
  void Start() override {
    OkBtn->clicked.Subscribe(this, [this] { Close(); });
    // Without a floor there is nothing to explain, and the lines below would read through a null
    // reference.
    if (!arg->floorInfo) return Close();
    auto& floor = *arg->floorInfo;
    // A single story value holds both the chapter and the stage that the text names.
    auto chapter = DataManagerExtension::GetChapter(floor.openStoryValue),
         stage = DataManagerExtension::GetStage(floor.openStoryValue);
    floorText->SetText(floor.floor - 1);
    storyText->SetText(chapter, stage);
    // Floor 1 has none below it and hides this line. For floor 9 the text names 8, and the
    // condition is met once 8 is won, as 8 + 1 reaches 9.
    Tell(floorText, floor.floor > 1, ZKUserInfo::RicePotRecord()->completeFloorID + 1 >= floor.floor);
    // A story value below 1 means that the floor asks for no story progress.
    Tell(storyText, floor.openStoryValue >= 1,
         ZKUserInfo::my.gameProgressInfo->completeStoryUID >= floor.openStoryValue);
  }
  // Hides a condition the floor doesn't have, and colours the others by whether they are met.
  static void Tell(Link<ZWTMPro>& condition, bool asked, bool met) {
    constexpr Color Done{0.36f, 0.75f, 0.54f, 1}, Open{0.89f, 0.4f, 0.31f, 1};
    condition->node().SetActive(asked);
    condition->SetColor(met ? Done : Open);
  }
};

class PopupRicepotFloorRewardInfo final : public PopupOf<PBRicepotFloorRewardInfo> {
 public:
  Link<ResourceRewardScrollView> stageRepeatScrollView{this, "stageRepeatScrollView"};
  Link<Button> confirmBtn{this, "confirmBtn"};

 private:
  void Start() override {
    contentsType = Defines::ContentsType::TowerOfTrials;
    confirmBtn->clicked.Subscribe(this, [this] { Close(); });
    // Starts with the locked items and grows by each one listed, so a single search leaves out
    // both locked items and repeats.
    auto shown = ZKUserInfo::GetLockItemList();
    List<Ref<ItemData>> items;
    auto drops = DataManager::GetRicePotItemDropInfo(arg->floor);
    // A floor without drop data leaves the list unfilled.
    if (!drops.Present()) return;
    // Drops of types 5, 7 and 5 give two entries, in the order of their first appearance.
    for (auto& drop : drops)
      if (std::ranges::find(shown, drop->itemType) == shown.end()) {
        shown.push_back(drop->itemType);
        items.push_back(ExtendedHelper::ItemOf(drop->itemType, -1));
      }
    stageRepeatScrollView->SetItemList(items);
  }
};

// A hunt is over. The next one begins by itself when that was asked for, or when the player says so in time.
class PopupRicePotComplete final : public PopupOf<PBRicePotComplete> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, ticketCountText{this, "ticketCountText"},
      accelratorCountText{this, "accelratorCountText"};
  Link<ZWTMPro> remainCountText{this, "remainCountText"};
  Link<Button> leaveBtn{this, "leaveBtn"}, rewardUIBtn{this, "rewardUIBtn"}, continueBtn{this, "continueBtn"};

  // Back is ignored, so the player has to choose one of the buttons.
  void PressBackButton() override {}

 private:
  void Start() override {
    ticketCountText->SetText(Tickets());
    accelratorCountText->SetText(Extension::ValueToString(GetResourceValue(ZKUserInfo::RicePotAccelerator)));
    leaveBtn->clicked.Subscribe(this, [this] { Leave(); });
    continueBtn->clicked.Subscribe(this, [this] { Run(GoOn()); });
    rewardUIBtn->clicked.Subscribe(
        this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicePotRewardUI, New<PBRicePotRewardUI>()); });
    // The loot can be opened only after End has shown this button again.
    rewardUIBtn->node().SetActive(false);
    // Without a ticket no further hunt can begin, so there is no countdown and no offer to
    // continue.
    if (Tickets() < 1) return End();
    titleText->SetText(arg->currentFloor);
    // With repeat switched on the next hunt starts at once; otherwise the player has five seconds
    // to ask for it.
    if (LocalData::Get(LocalData::KeyType::RicePotRepeat)) Run(GoOn());
    else Run(Wait());
  }
  Task<> Wait() {
    for (int left = 5; left > 0; --left) {
      remainCountText->SetText(left);
      co_await Seconds(1);
      // Looked at after each second, so a press on continue ends the countdown within a second and
      // End isn't reached.
      if (goesOn_) co_return;
    }
    End();
  }
  // Leaves the popup open: the offer is withdrawn, while leaving and looking at the loot remain.
  void End() {
    titleText->SetStringID(HuntIsOver);
    rewardUIBtn->node().SetActive(true);
    continueBtn->node().SetActive(false);
    remainCountText->node().SetActive(false);
  }
  Task<> GoOn() {
    // The first call sets the flag and later ones return, so one popup can't ask for two hunts.
    if (std::exchange(goesOn_, true)) co_return;
    for (auto* button : {&leaveBtn, &continueBtn}) (*button)->interactable = false;
    // A refusal is dealt with before the popup closes, because this coroutine belongs to the
    // popup. Closing follows in both cases.
    if (auto refused = co_await ZKUserInfo::ContinueRicePot(arg->currentFloor); refused != Errors::S_OK)
      co_await LeaveRefused(refused, true);
    Close();
  }
  void Leave() {
    // With tickets left the way leads to the lobby for another floor, without them back to the
    // training scene.
    if (Tickets() < 1) Managers::Scene().ReturnAfkScene();
    else OpenOrGoHome(EPOPUP_TYPE::PopupRicePot);
  }
  bool goesOn_ = false;
};

}  // namespace
static const RegisteredPopup<PopupRicePotUseAccelerator> accelerator("PopupRicePotUseAccelerator");
static const RegisteredPopup<PopupRicePotLockStage> lock(
    "PopupRicePotLockStage", {.example = Examples::Of<PBRicePotLockStage>([](auto& arg) {
                                arg.floorInfo = Tables().RicepotFloorInfo.Find(&RicepotFloorInfoScript::floor, 3);
                              })});
static const RegisteredPopup<PopupRicepotFloorRewardInfo> drops(
    "PopupRicepotFloorRewardInfo",
    {.example = Examples::Of<PBRicepotFloorRewardInfo>([](auto& arg) { arg.floor = 2; })});
static const RegisteredPopup<PopupRicePotComplete> complete(
    "PopupRicePotComplete",
    {.mustStopGame = true, .example = Examples::Of<PBRicePotComplete>([](auto& arg) { arg.currentFloor = 2; })});
