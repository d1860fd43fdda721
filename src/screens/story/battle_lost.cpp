// A battle of the story is lost: once more, or leave. What makes the party stronger lies a press away.
#include "core/game_connection.hpp"
#include "core/option.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/gods.hpp"
#include "model/popups/summon.hpp"
#include "state/content_open.hpp"
#include "state/story/event_story.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

using Define::EPOPUP_TYPE;
using Defines::ContentsOpenType, Defines::PartyType;

namespace {

// Shared base of the two defeat popups. Arg has to offer subjectYes and subjectNo, callables that
// can be tested for being empty. An answer is only noted in clickYes and closes the popup; the
// matching callback runs later, in OnClosePopup.
template <class Arg>
class BattleLost : public PopupOf<Arg> {
 public:
  Link<Button> OkBtn{this, "OkBtn"}, cancleBtn{this, "cancleBtn"};
  Link<ZWTMPro> textcancleBtn{this, "textcancleBtn"}, textOkBtn{this, "textOkBtn"};
  Link<Button> moveWeaponEquipBtn{this, "moveWeaponEquipBtn"}, moveFriendShipSkillBtn{this, "moveFriendShipSkillBtn"},
      moveGodInventoryBtn{this, "moveGodInventoryBtn"};

  void PressBackButton() override {}         // the question has to be answered

 protected:
  // Asked at the press by whatever is wired through OnPress, so a derived popup can hold its
  // buttons back for a while.
  virtual bool IsReady() const { return true; }  // it can be answered

  void Start() override {
    Managers::Option().UnloadUnusedAssets();
    // Without a subjectNo there is nothing to run on a refusal, so that button is hidden.
    cancleBtn->node().SetActive(bool(this->arg->subjectNo));
    OnPress(OkBtn, [this] { Answer(true); });
    OnPress(cancleBtn, [this] { Answer(false); });
    OnPress(moveWeaponEquipBtn,
            [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipInfo, New<PBEquipInfo>()); });
    OnPress(moveFriendShipSkillBtn, [] { Enter(ContentsOpenType::RelationSkill, EPOPUP_TYPE::PopupUnitFriendShip); });
    OnPress(moveGodInventoryBtn,
            [] { Enter(ContentsOpenType::GodInventory, EPOPUP_TYPE::PopupGodInventory, New<PBGodInventory>()); });
  }
  // The readiness test sits inside the handler, so it runs at the press and not when the button is
  // wired; a press that comes too early does nothing.
  void OnPress(const Link<Button>& button, std::function<void()> what, double pause = 0.5) {
    button->clicked.SubscribeFirst(pause, this, [this, what = std::move(what)] { if (IsReady()) what(); });
  }
  // The popup opens only if EnterContent agrees. Static, so the handlers that use it need not
  // capture this popup.
  static void Enter(ContentsOpenType content, EPOPUP_TYPE popup, Ref<PopupArg> with = PopupArg::empty()) {
    if (ZKUserInfo::EnterContent(content)) Managers::Popup().ShowPopupBox(popup, with);
  }

 private:
  // The flag has to be set before Close, because OnClosePopup reads it to pick the callback.
  void Answer(bool again) {
    clickYes = again;
    this->Close();
  }
  // Works once: exchange sets isClick and returns its old value, so a second call ends at the
  // first line. clickYes starts as false, so a close that did not come from Answer counts as a
  // refusal. An empty callback is skipped.
  void OnClosePopup() override {
    if (std::exchange(isClick, true)) return;
    PopupBase::OnClosePopup();
    if (auto& then = clickYes ? this->arg->subjectYes : this->arg->subjectNo) then();
    // Checked after the callback, so a lock popup that the callback itself raised is closed as
    // well.
    if (Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupLock))
      Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupLock);
  }
  bool isClick = false, clickYes = false;
};

class PopupScenarioFail final : public BattleLost<PBDungeonFail> {
 public:
  Link<ZWTMPro> textTitle{this, "textTitle"};
  Link<Button> moveGachaBtn{this, "moveGachaBtn"}, ricepotRewardUIBtn{this, "ricepotRewardUIBtn", Optional};

 private:
  void Start() override {
    constexpr int TemplateTitle = 1613;      // leaves the title as it was drawn
    BattleLost::Start();
    // With strName 1613 the title keeps the text of the layout; another number is looked up as a
    // string ID.
    if (arg->strName != TemplateTitle) textTitle->SetStringID(arg->strName);
    textOkBtn->SetStringID(arg->strYesBtn);
    textcancleBtn->SetStringID(arg->strNoBtn);
    OnPress(moveGachaBtn, [] { Enter(ContentsOpenType::Summon, EPOPUP_TYPE::PopupGacha, New<PBGacha>()); });
    // The button is optional in the layout and Start ends here without it, so steps that every
    // layout needs belong above this line.
    if (!ricepotRewardUIBtn) return;
    ricepotRewardUIBtn->node().SetActive(Managers::Scene().CurrentSceneType() == Define::Scene::RicePotScene);
    // Subscribed directly and not through OnPress, so neither the pause nor the IsReady test
    // applies here.
    ricepotRewardUIBtn->clicked.Subscribe(this, [] {
      auto rewards = New<PBRicePotRewardUI>();
      rewards->alpha = 230;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicePotRewardUI, rewards);
    });
  }
};

// On the roads of revolution it can be answered once the panel has faded in.
class PopupScenarioRevolutionFail final : public BattleLost<PBScenarioRevolutionFail> {
 public:
  Link<Button> moveEntranceBtn{this, "moveEntranceBtn"};
  Link<CanvasGroup> informCanvasGroup{this, "informCanvasGroup"};

 private:
  // At an alpha of 0.9 presses are still ignored. The base wires its own buttons with this test
  // too, the two answers included.
  bool IsReady() const override { return informCanvasGroup->alpha >= 1; }
  void Start() override {
    BattleLost::Start();
    OnPress(moveEntranceBtn, [this] { OpenEntrance(); }, 1);
  }
  // Prepares the entry popup for another try at the road. A partytype other than
  // MemberRevolutionDungeon is treated as the ordinary revolution road.
  void OpenEntrance() {
    bool member = arg->partytype == PartyType::MemberRevolutionDungeon;
    auto entrance = New<PBDungeonEntryUI>();
    entrance->partyType = member ? PartyType::MemberRevolutionDungeon : PartyType::revolutionRoadDungeon;
    entrance->dungeonID = EnsureChosen<EventStoryFight>().dungeonID;
    // Captures only member, so it does not need this popup to be alive when it is called. The
    // chosen fight is read again at that moment, whereas dungeonID above was taken when the entry
    // popup was prepared.
    entrance->bossEnter = [member] {
      auto& fight = EnsureChosen<EventStoryFight>();
      int dungeon = int(fight.dungeonID);
      if (member) Managers::Server().Send(StartMemberRevolutionRoadDungeonReq(fight.road, dungeon));
      else Managers::Server().Send(StartRevolutionRoadDungeonReq(fight.road, dungeon));
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDungeonEntryUI, entrance);
  }
};

// Callbacks that do nothing, for the examples. subjectNo must not stay empty, or Start would hide
// the cancel button there.
constexpr auto WaysOut = [](auto& arg) { arg.subjectYes = arg.subjectNo = [] {}; };
const RegisteredPopup<PopupScenarioFail> story("PopupScenarioFail", {.example = Examples::Of<PBDungeonFail>(WaysOut)});
const RegisteredPopup<PopupScenarioRevolutionFail> road(
    "PopupScenarioRevolutionFail", {.example = Examples::Of<PBScenarioRevolutionFail>(WaysOut)});

}  // namespace
