// What lies over a challenge floor: the parties, what the player does with them, and how much time is left.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/party.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/challenge/challenge_scene.hpp"
#include "scenes/challenge/floor_rewards.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/icons.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/party/formation_places.hpp"
#include "ui/party/party_view.hpp"
#include "ui/text/game_texts.hpp"

using Defines::PartyType;

namespace {

// Begins when the floor is there.
template <class Base = Component>
class OnFloor : public Base {
 protected:
  // Runs at the scene's loading signal, whatever its bool says, so scene is already set here and
  // is used without a test. Outside a challenge scene it is not called, and the panel stays as its
  // node came.
  virtual void Begin() = 0;
  void Start() override {
    scene = ChallengeSceneInit::Current();
    if (scene) scene->OnLoadingComplete.Subscribe(this, [this](bool) { Begin(); });
  }
  // Adds a Button when the node has none, so a panel that uses this need not bring its own.
  void Press(const std::function<void()>& then) {
    this->node().template GetOrAdd<Button>().clicked.Subscribe(this, then);
  }
  Face<ChallengeSceneInit> scene;
};

// Both icons load in tasks that run on owner, so they may appear after this returns. The portrait
// needs only the ID; the class icon needs the unit's catalogue entry and is left as it was without
// one.
void ShowUnit(Component& owner, const Link<Image>& portrait, const Link<Image>& classIcon, int unitID) {
  owner.Run(Icons::LoadResourceIconAsync(portrait, ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unitID),
                                         Icons::Scale::Medium));
  if (auto unit = DataManager::GetUnitInfo(unitID))
    owner.Run(Icons::LoadClassTypeIconAsync(classIcon, unit->classType, "a"));
}

// The parties ---------------------------------------------------------------------------------------

// Parties that are led are taken from here at a press, others chosen with a tap.
class IngameChallengePartyUI final : public OnFloor<CommanderPanel>, public PressHandler, public ClickHandler {
 public:
  // Counts from 0: 0 is Challenge1, and 2 is the party type two after it.
  Setting<int> teamIndex{this, "teamIndex"};
  Link<Node> noneObj{this, "noneObj"}, teamObj{this, "teamObj"}, selectImage{this, "selectImage"};
  Link<Image> hpProgress{this, "hpProgress"}, profileImage{this, "profileImage"}, elementIcon{this, "elementIcon"};

 private:
  // This and the click handler test opposite answers of Orders(), so one touch selects the party
  // once as long as that answer stays the same: at the press while it is true, at the finished
  // click while it is false.
  void OnPointerDown(PointerEvent&) override { if (scene->commanders->Orders()) scene->SetSelectCommander(Party()); }
  void OnPointerClick(PointerEvent&) override { if (!scene->commanders->Orders()) scene->SetSelectCommander(Party()); }
  PartyType Party() const { return PartyType(int(PartyType::Challenge1) + teamIndex); }

  void Begin() override {
    // The callbacks below read targetCommander_, so it is found first. A panel whose party has no
    // commander hides itself and subscribes to nothing.
    targetCommander_ = scene->commanders->GetCommander(Party());
    if (!targetCommander_) return node().SetActive(false);
    scene->SelectParty.Watch(
        this, [this](auto& selected) { selectImage->SetActive(selected && selected == targetCommander_); });
    Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto&) { UpdateUI(); });
    scene->OnStateObservable().Watch(this, [this](EDUNGEON_STATE) { UpdateUI(); });
  }
  // Runs when a party was saved and when the floor changes its state. A party without saved data
  // counts as an empty one.
  void UpdateUI() {
    auto party = ZKUserInfo::GetPartyInfo(Party());
    auto units = party ? ExtendedHelper::GetPartyUnitList(*party) : std::vector<ExtendedHelper::PartySlot>();
    bool leads = scene->GetDungeonState() == EDUNGEON_STATE::COMMANDER;
    // An empty party still shows its noneObj while the parties are managed; in COMMANDER the whole
    // panel goes, since leads is true and units is empty.
    node().SetActive(!leads || !units.empty());
    noneObj->SetActive(units.empty());
    teamObj->SetActive(!units.empty());
    if (units.empty()) return;
    // The first unit in the list stands for the party; the return above keeps this index valid.
    ShowUnit(*this, profileImage, elementIcon, units[0].unitID);
    // Health comes from the commander on the map, not from the saved party, and is read only when
    // UpdateUI runs.
    hpProgress->fillAmount = targetCommander_->GetHpProgress();
  }
  Handle<UnitCommander> targetCommander_;
};

// One unit of a party. It subscribes to nothing and keeps showing what the last Init gave it.
class IngamePartyUnitInfoUI final : public Component {
 public:
  Link<Image> profile{this, "profile"}, classTypeIcon{this, "classTypeIcon"}, hpProgress{this, "hpProgress"};
  void Init(const UnitCommander& party, int slot) {
    // Searches by slot number, not by position in the list: with units in slots 0 and 2 only, the
    // cell for slot 1 hides and slot 2 still lands in its own cell.
    auto unit = std::ranges::find(party.partyUnitList, slot, &ExtendedHelper::PartySlot::slot);
    node().SetActive(unit != party.partyUnitList.end());
    // Reads back what was set one line above, so unit is dereferenced below only when it was
    // found.
    if (!node().ActiveSelf()) return;
    hpProgress->fillAmount = party.GetHpProgress(slot);
    // A unit with no health left gets a dark portrait, at 0.4 of its brightness; anything above 0
    // shows in full colour.
    profile->color = hpProgress->fillAmount > 0 ? Color{1, 1, 1, 1} : Color{0.4f, 0.4f, 0.4f, 1};
    ShowUnit(*this, profile, classTypeIcon, unit->unitID);
  }
};

// The units of the selected party, hidden while none is selected. The cells are filled at each
// change of the selection, so the health they show is that of the moment.
class IngameChallengeCommanderPartyDetailInfoUI final : public OnFloor<> {
 public:
  Link<IngamePartyUnitInfoUI> slot1{this, "slot1"}, slot2{this, "slot2"}, slot3{this, "slot3"}, slot4{this, "slot4"};

 private:
  void Begin() override {
    scene->SelectParty.Watch(this, [this](auto& selected) {
      node().SetActive(bool(selected));
      // The counter starts at 0, so slot1 shows the unit of slot 0 and slot4 that of slot 3.
      if (selected) for (int slot = 0; auto* unit : {&slot1, &slot2, &slot3, &slot4}) (*unit)->Init(*selected, slot++);
    });
  }
};

// The selected party while the parties are managed: its class, its slots in formation and the way
// to the editor. party_ follows the selection even while the panel is hidden, and closing the
// panel does not clear it.
class IngameChallengeManagePartyDetailInfoUI final : public OnFloor<> {
 public:
  Link<Image> classTypeIcon{this, "classTypeIcon"};
  Link<ZWTMPro> classTypeText{this, "classTypeText"};
  Link<PartySlotViewInfoUI> slot1{this, "slot1"}, slot2{this, "slot2"}, slot3{this, "slot3"}, slot4{this, "slot4"};
  Setting<int> slotOffsetx{this, "slotOffsetx", 230}, slotOffsety{this, "slotOffsety", 160};
  Link<Button> closeBtn{this, "closeBtn"}, teamSettingBtn{this, "teamSettingBtn"};

 private:
  void Begin() override {
    // An answer can come while nothing is selected, and UpdateParty dereferences party_.
    Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto&) { if (party_) UpdateParty(); });
    teamSettingBtn->clicked.SubscribeFirst(1, this, [this] { Edit(); });
    closeBtn->clicked.Subscribe(this, [this] { node().SetActive(false); });
    scene->SelectParty.Watch(this, [this](auto& selected) {
      party_ = selected;
      // Hidden at every change first, so the old party is not seen while ShowParty waits for the
      // new one.
      node().SetActive(false);
      if (selected && !scene->commanders->Orders()) Run(ShowParty(selected));
    });
  }
  Task<> ShowParty(Handle<UnitCommander> party) {            // its places lead to the editor, which needs a saved one
    // The selection can change during the wait: if A was asked for and B is selected by then, A's
    // task ends here and leaves the panel to B's.
    if (!co_await ZKUserInfo::EnsureParty(party->partyType) || party_ != party) co_return;
    node().SetActive(true);
    UpdateParty();
  }
  void UpdateParty() {
    Run(Icons::LoadClassTypeIconAsync(classTypeIcon, party_->partyClassType, "a"));
    classTypeText->SetPlain(GameTexts::GetUnitClassString(party_->partyClassType));
    // Collected in slot order, slot1 first, because PlaceInFormation gets plain nodes that no
    // longer tell which slot they are.
    std::vector<Node*> places;
    for (auto* slot : {&slot1, &slot2, &slot3, &slot4}) {
      (*slot)->Init(party_->partyType, -1);
      places.push_back(&(*slot)->node());
    }
    // Without a saved party the places stay where they were.
    if (auto party = ZKUserInfo::GetPartyInfo(party_->partyType))
      PlaceInFormation(places, *party, {{float(slotOffsetx), float(slotOffsety)}});
  }
  // Needs party_. The button lies on a panel that ShowParty opens only for a selected party.
  void Edit() {
    auto editor = New<PBPartyInfo>();
    editor->partyType = party_->partyType;
    editor->buffClassType = int(party_->partyClassType.value);
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPartyInfo, editor);
  }
  Handle<UnitCommander> party_;
};

// Controls ------------------------------------------------------------------------------------------

class IngameChallengeBattleStartBtn final : public OnFloor<> {
  void Begin() override {
    Press([this] {
      constexpr int NobodyGoes = 943002;
      // When IsPlayerDie() holds, the press brings only a notice and the state stays. Otherwise
      // the floor goes to COMMANDER, which the party panels and the rule text react to.
      if (scene->commanders->IsPlayerDie()) ShowPush(NobodyGoes);
      else scene->SetDungeonState(EDUNGEON_STATE::COMMANDER);
    });
  }
};

// A toggle that tells the floor of every change, and how it stands at first
template <void (ChallengeSceneInit::*tell)(bool)>
class FloorToggle final : public OnFloor<> {
  void Begin() override {
    // The setter is called once directly, before the subscription, because Changed() reports later
    // changes only: a speed toggle that starts switched on doubles the speed from the beginning.
    auto& toggle = node().template GetOrAdd<Toggle>();
    (scene.get()->*tell)(toggle.isOn);
    toggle.isOn.Changed().Subscribe(this, [this](bool on) { (scene.get()->*tell)(on); });
  }
};

class IngameChallengeCameraScale final : public OnFloor<> {
 public:
  Setting<bool> isUpScale{this, "isUpScale"};

 private:
  // Adds or takes 1 without a limit of its own: from 2 it asks for 3 or 1, and at the ends it asks
  // SetCameraScale for 0 or 5.
  void Begin() override { Press([this] { scene->SetCameraScale(scene->GetCameraScale() + (isUpScale ? 1 : -1)); }); }
};

class IngameChallengeDragUI final : public OnFloor<CommanderPanel> {  // a party that is let go here stays where it is
  // EachFrame and not EachActiveFrame, since the callback hides its own node and must go on
  // running to show it again.
  void Begin() override { EachFrame(this, [this] { node().SetActive(scene && scene->commanders->IsDragMode()); }); }
};

// What the floor is like ----------------------------------------------------------------------------

class IngameChallengeTimerUI final : public OnFloor<> {
 public:
  Link<ZWTMPro> timerUI{this, "timerUI"};

 private:
  void Begin() override {
    EachActiveFrame(this, [this] {
      // The fraction is dropped before the split: 125.9 seconds become 125, shown as 2 and 5.
      int left = int(scene->GetRemainTime());
      timerUI->SetText(left / 60, left % 60);
    });
  }
};

// The rule of the floor: seen while the parties are managed, and for a while after a touch
class IngameChallengeVaskelDescUI final : public OnFloor<> {
 public:
  Link<Node> descObj{this, "descObj"};
  Link<ZWTMPro> descText{this, "descText"};

 private:
  void Begin() override {
    // -1 stands for a floor without a rule text: the node hides, and neither the press nor the
    // state is listened to.
    int text = scene->setting->DestStringID;
    if (text == -1) return node().SetActive(false);
    descText->SetStringID(text);
    // A press does nothing while the text is visible, so a second press cannot start a second wait
    // beside the first.
    Press([this] { if (!descObj->Active()) Run(ShowForAWhile()); });
    scene->OnStateObservable().Watch(
        this, [this](EDUNGEON_STATE state) { descObj->SetActive(state == EDUNGEON_STATE::MANAGE); });
  }
  Task<> ShowForAWhile() {
    descObj->SetActive(true);
    co_await Seconds(3);
    // The state is read anew after the wait: if the floor went back to MANAGE within the 3
    // seconds, the text stays.
    descObj->SetActive(scene->GetDungeonState() == EDUNGEON_STATE::MANAGE);
  }
};

class IngameChallengeInfoBtn final : public OnFloor<> {
 public:
  Link<IngameChallengeMissionInfoUI> missionUI{this, "missionUI"};

 private:
  void Begin() override {
    // Filled once when the floor is ready. A press only shows or hides the panel, so the treasure
    // count is the one from that moment.
    missionUI->Init(EnsureChosen<ChallengeFight>().floor);
    missionUI->node().SetActive(false);
    Press([this] { missionUI->node().SetActive(!missionUI->node().ActiveSelf()); });
  }
};

}  // namespace

static const Registered<IngameChallengePartyUI> party("IngameChallengePartyUI");
static const Registered<IngamePartyUnitInfoUI> unit("IngamePartyUnitInfoUI");
static const Registered<IngameChallengeCommanderPartyDetailInfoUI> ledParty(
    "IngameChallengeCommanderPartyDetailInfoUI");
static const Registered<IngameChallengeManagePartyDetailInfoUI> managedParty("IngameChallengeManagePartyDetailInfoUI");
static const Registered<IngameChallengeBattleStartBtn> startBtn("IngameChallengeBattleStartBtn");
// The setter is a template argument, so this and the two toggles below are three separate types,
// and each needs a name of its own.
static const Registered<FloorToggle<&ChallengeSceneInit::SetReserveMode>> reserve(
    "IngameChallengeReservePositionToggle");
static const Registered<FloorToggle<&ChallengeSceneInit::SetCommanderModePause>> pauseToggle("ChallengePauseToggle");
static const Registered<FloorToggle<&ChallengeSceneInit::SetDoubleSpeed>> speedToggle("ChallengePlayTimeScaleToggle");
static const Registered<IngameChallengeCameraScale> zoom("IngameChallengeCameraScale");
static const Registered<IngameChallengeDragUI> drag("IngameChallengeDragUI");
static const Registered<IngameChallengeTimerUI> timer("IngameChallengeTimerUI");
static const Registered<IngameChallengeVaskelDescUI> rule("IngameChallengeVaskelDescUI");
static const Registered<IngameChallengeInfoBtn> info("IngameChallengeInfoBtn");
