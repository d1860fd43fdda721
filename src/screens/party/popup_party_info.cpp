// The party editor. Every touch asks the server at once; when a party was saved, all of it draws anew.
#include "core/character_manager.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/scene/base_scene.hpp"
#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "model/popups/pets.hpp"
#include "model/popups/units.hpp"
#include "model/rules/parties.hpp"
#include "model/rules/stats.hpp"
#include "scenes/tutorial/help_overlay.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "screens/party/formation_panel.hpp"
#include "screens/party/party_board.hpp"
#include "screens/party/party_panels.hpp"
#include "state/content_open.hpp"
#include "state/party/formations.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_skills.hpp"
#include "state/party/party_types.hpp"
#include "state/story/tutorials.hpp"
#include "state/units/friendship_skills.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_filter.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/pets/pet_inventory.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// These two types get the separate save button and a question before the editor is left.
bool IsDefence(PartyType type) {
  return type == PartyType::RankerWarDefence || type == PartyType::WorldRankerArenaDefence;
}

// Panels, lists and board meet in a few observed values: selectParty, selectUnit, selectBattleForm
// and selectFriendShipSkillSlot. An edit builds a changed party and sends it; the display is not
// touched then. When OnSetPartyAck arrives, PartySaved calls Refreshed, which clears the choice
// and redraws from the stored party. A refused edit therefore needs no undoing.
class PopupPartyInfo final : public PopupOf<PBPartyInfo>, public IPopupPartyManage {
 public:
  Link<PartyInfoUI> infoUI{this, "infoUI"};
  Link<Button> closeBtn{this, "closeBtn"}, autoSetBtn{this, "autoSetBtn"}, formSelectBtn{this, "formSelectBtn"};
  Link<Button> rankerwarDefenceSaveBtn{this, "rankerwarDefenceSaveBtn"}, relicBtn{this, "relicBtn"};
  Link<Button> petOpenBtn{this, "petOpenBtn"}, petCloseBtn{this, "petCloseBtn"}, skillCloseBtn{this, "skillCloseBtn"},
      touchCancel{this, "touchCancel"};
  Link<Button> semiTutoBtn{this, "semiTutoBtn"}, closeSemiTutoBtn{this, "closeSemiTutoBtn"};
  Link<Node> semiTutoObject{this, "semiTutoObject"};
  Link<Node> partyNumber1{this, "partyNumber1"}, partyNumber2{this, "partyNumber2"}, partyNumber3{this, "partyNumber3"},
      partyNumber4{this, "partyNumber4"}, partyNumber5{this, "partyNumber5"};

  // What takes turns beside the board
  Link<Node> unitTab{this, "unitTab"};
  Link<Toggle> UnitListBtn{this, "UnitListBtn"}, ZubListBtn{this, "ZubListBtn"};
  Link<Button> filterButton{this, "filterButton"};
  Link<UnitInfoScrollView> unitInfoScrollView{this, "unitInfoScrollView"}, zubListScrollView{this, "zubListScrollView"};
  Link<Node> nonnObj{this, "nonnObj"};
  Link<PartyStatInfoUI> statUI{this, "statUI"};
  Link<PartyBattleformeInfo> battleFormUI{this, "battleFormUI"};
  Link<BattleFormScrollView> battleFormScrollView{this, "battleFormScrollView"};
  Link<Node> skillScrollViewObj{this, "skillScrollViewObj"};
  Link<ZWTMPro> friendShopName{this, "friendShopName"};
  Link<FriendShipSkillScrollView> skillScrollView{this, "skillScrollView"};
  Link<Node> petScrollViewObj{this, "petScrollViewObj"};
  Link<PetInventoryScrollView> petScrollView{this, "petScrollView"};

  Link<RegionCountInfo> regionDungonObj{this, "regionDungonObj"};
  Link<ZWTMPro> ancientCountText{this, "ancientCountText"};
  Link<PartyRegionBuffUI> buffOrigin{this, "buffOrigin"};
  Link<PartyPresetUI> presetUI{this, "presetUI"};

  void Select(int unitID) override {
    selectUnit.Set(unitID);
    unitInfoScrollView->selectUnit.Set(unitID);
  }
  // The formation being looked at goes along with the placement, so putting a unit down also
  // submits that formation.
  void AddParty(int slot) override {
    Save(ZKUserInfo::PlaceUnit(arg->partyType, slot, selectUnit, Defines::PartyFormation(selectBattleForm.Get()),
                               arg->dungeonID));
  }
  void ReleaseParty(int slot) override;
  void WearSkill(SkillSlot slot, int skillID) override { Run(SendSkill(slot, skillID)); }
  bool CheckFixUnit(int unitID) const override { return std::ranges::count(fixUnitList_, unitID); }
  int GetTeamClassBuff() const override { return arg->buffClassType; }

 private:
  enum class EMenu { Base, UnitList, Formation, FriendShip, Pet };
  enum class Tab { None, Zub, Unit };

  void Start() override;
  void WireUnits();
  void WireFormations();
  void WireSkills();
  void WirePets();
  void WireButtons();
  void WireReplies();
  void ShowRules(PartyType type);
  void ShowPartyNumber(PartyType type);
  void ShowForType();

  void Save(const ZKUserInfo::PartyEdit& edit);
  void Fill();
  Task<> SaveDefence();
  void PartySaved(const Party& party);
  void Refreshed();

  void ShowUnits();
  void ShowZubs();
  void ChooseTab(Tab tab);
  void MarkMembers();
  void ShowAncients();
  void Bookmarked(const Ref<UnitData>& unit);
  void UnitChosen(int unitID);
  void ClearChoice();

  void ChooseSkillSlot(SkillSlot slot);
  void ShowSkills();
  void EquipSkill(int skillID);
  Task<> SendSkill(SkillSlot slot, int skillID);
  void MarkPet();

  void ShowRegionBuffs();
  void SetMenu(EMenu menu);
  void PressBackButton() override;
  Task<> CloseIf(int question);
  Task<> OfferWithoutUsed();
  void OnClosePopup() override;

  // Party edits, filling and skill requests share the first guard; the defence save has its own,
  // tied to its button.
  RequestGuard asked_{this}, defenceAsked_{rankerwarDefenceSaveBtn};
  HelpOverlay help_{semiTutoObject};
  Copies<PartyRegionBuffUI> buffs_{buffOrigin};
  // Empty means that no buffs have been shown yet, which ShowRegionBuffs treats differently from a
  // shown list without entries.
  std::optional<List<Ref<RegionPartyBuff>>> shownBuffs_;
  std::vector<int> fixUnitList_;
  EMenu menu_ = EMenu::Base;
  Tab tab_ = Tab::None;
};

// The order counts. ShowRules has to fill fixUnitList_ before infoUI gets this editor, since
// CheckFixUnit answers from that list. The lists are wired before ChooseTab fills them and clears
// the choice.
void PopupPartyInfo::Start() {
  WireUnits();
  selectParty.Watch(this, [this](PartyType type) { ShowRules(type); });
  selectParty.Set(arg->partyType);
  infoUI->Init(*this);
  statUI->Init(*this);
  WireFormations();
  WireSkills();
  WirePets();
  WireButtons();
  WireReplies();
  ShowForType();
  ChooseTab(DataManagerExtension::IsGuildDungeonParty(arg->partyType) ||
                    DataManagerExtension::IsWorldBossDungeonParty(arg->partyType)
                ? Tab::Zub
                : Tab::Unit);
  ShowAncients();
  ShowRegionBuffs();
}

void PopupPartyInfo::WireButtons() {
  closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  touchCancel->clicked.Subscribe(this, [this] { ClearChoice(); });
  // The cancelling area takes touches just while a unit is chosen, so otherwise it has nothing to
  // cancel.
  selectUnit.Watch(this, [this](int unitID) { touchCancel->interactable = unitID != 0; });
  autoSetBtn->clicked.SubscribeFirst(2, this, [this] { Fill(); });
  rankerwarDefenceSaveBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(SaveDefence()); });
  relicBtn->clicked.SubscribeFirst(
      0.5, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitRoomRelic, New<PbAgitRoomRelic>()); });
  help_.Wire(*this, *semiTutoBtn, *closeSemiTutoBtn);
}

void PopupPartyInfo::WireReplies() {
  auto& events = Managers::Server().Events();
  // Redrawing hangs on the server's event and not on the result of Send, so Save can send and
  // return at once.
  events.OnSetPartyAck.Subscribe(this, [this](auto& party) { PartySaved(*party); });
  events.OnSetPartyWaitUnitAck.Subscribe(this, [this] { Refreshed(); });
  events.OnUnitBookmarkAck.Subscribe(this, [this](auto& unit) { Bookmarked(unit); });
  events.OnSelectUnitRegionTypeAck.Subscribe(this, [this](auto&&...) {  // he may belong to the floor now
    if (tab_ == Tab::Unit) ShowUnits();
    Refreshed();
  });
}

// The rules of the party's type -----------------------------------------------------------------

void PopupPartyInfo::ShowForType() {
  auto type = arg->partyType;
  autoSetBtn->node().SetActive(ZKUserInfo::IsFreeParty(type));
  rankerwarDefenceSaveBtn->node().SetActive(IsDefence(type));
  // Presets need a freely editable type that also allows more than four members: a maximum of 4
  // hides them, 5 shows them.
  bool presets = ZKUserInfo::IsFreeParty(type) && DataManager::GetPartyMaxCount(type) > 4;
  presetUI->node().SetActive(presets);
  if (presets) presetUI->Init(type);
}

void PopupPartyInfo::ShowRules(PartyType type) {
  fixUnitList_ = ZKUserInfo::GetFixedUnits(type, arg->dungeonID);
  if (type == PartyType::revolutionRoadDungeon) {  // from its second page on, the road's own protagonist walks it
    // The tab can be used on page 1 and is locked from page 2; a dungeon without a row locks it as
    // well. Other party types leave the button as it was.
    auto dungeon = Tables().RevolutionRoadDungeonInfo.Find(
        &RevolutionRoadDungeonInfoScript::revolutionDungeonType, arg->dungeonID);
    ZubListBtn->interactable = dungeon && dungeon->revolutionRoadPage < 2;
  }
  auto floor = ZKUserInfo::GetRegionFloor(type, arg->dungeonID);
  regionDungonObj->node().SetActive(bool(floor));
  if (floor) regionDungonObj->Init(floor);
  ShowPartyNumber(type);
}
void PopupPartyInfo::ShowPartyNumber(PartyType type) {
  using namespace DataManagerExtension;
  // The three numbers are added up, which works as long as a type has a number in at most one of
  // them. mark counts 1 to 5 in the loop, so a sum of 2 lights partyNumber2, and 0 lights none.
  int boss = WorldBossDungeoPartyNumber(type), mark = 0;
  // The party against the fourth world boss has no number.
  int number = GuildDungeonPartyNumber(type) + (boss < 4 ? boss : 0) + DataWorldPartyNumber(type);
  for (auto* shown : {&partyNumber1, &partyNumber2, &partyNumber3, &partyNumber4, &partyNumber5})
    (*shown)->SetActive(++mark == number);
}

// Saving ----------------------------------------------------------------------------------------

void PopupPartyInfo::Save(const ZKUserInfo::PartyEdit& edit) {
  // An edit without a party is a refusal and carries the text to show instead; nothing is sent.
  if (edit.party) asked_.Send(SetPartyReq(edit.party));
  else ShowPush(edit.refusal, 1.5f, edit.overLimit ? PushState::DOWN : PushState::UP);
}
void PopupPartyInfo::ReleaseParty(int slot) {
  // With fewer than two units left, releasing one would empty the party, so it is refused before
  // an edit is built.
  if (ExtendedHelper::GetPartyUnitCount(*ZKUserInfo::CopyOfParty(arg->partyType)) < 2)
    return Managers::Popup().ShowClientError(Errors::E_Client_DontAllowPartyCountZero);
  Save(ZKUserInfo::RemoveUnit(arg->partyType, slot));
}
void PopupPartyInfo::Fill() {
  constexpr int NothingToChange = 25963;
  auto party = ZKUserInfo::GetPartyInfo(arg->partyType);
  auto formation = Defines::PartyFormation(selectBattleForm.Get());
  // A formation below level 1 has not been learned and may merely be open for viewing. Filling
  // then uses the formation the saved party already has.
  if (party && ZKUserInfo::GetFormationLevel(formation) < 1) formation = party->selFormation;  // he only looked at it
  auto filled = ZKUserInfo::FillParty(arg->partyType, formation);
  // Filling may arrive at the party that is already stored; then a notice replaces the request.
  if (party && ExtendedHelper::CompareParty(*filled, *party)) ShowPush(NothingToChange, 1);
  else asked_.Send(SetPartyReq(filled));
}
// Edits have been stored one by one already; this sends the stored party once more as the arena
// defence. It is read after the question is answered, so it is the party as it stands at that
// moment. Anything but S_OK leaves the editor open.
Task<> PopupPartyInfo::SaveDefence() {
  constexpr int Sure = 57437, Saved = 57440;
  if (co_await Ask(Sure) != Answer::Yes) co_return;
  auto party = ZKUserInfo::GetPartyInfo(arg->partyType);
  if (!party || co_await defenceAsked_.Send(SetArenaDefencePartyReq(party)) != Errors::S_OK) co_return;
  ShowPush(Saved);
  Close();
}

void PopupPartyInfo::PartySaved(const Party& party) {
  // Preset saves arrive through the same event but do not concern the board shown here.
  if (ZKUserInfo::CheckIsPresetParty(party)) return;
  // The voice belongs to the unit whose slot changed; if no unit is found for it, the refresh goes
  // on silently.
  if (auto joined = DataManager::GetUnitInfo(ZKUserInfo::GetChangedPartySlotUnitID(party)))
    Managers::Sound().PlaySoundVoiceUI(Define::GameVoiceType::uJoinTeam, joined->prefabName);
  Refreshed();
  // Clearing the slot also runs ChooseSkillSlot, which leaves the skill menu if it is open. The
  // pet menu stays open, so its mark has to be renewed here.
  selectFriendShipSkillSlot.Set({});
  if (menu_ == EMenu::Pet) MarkPet();
}
void PopupPartyInfo::Refreshed() {
  // The type is the same as before while the party behind it has changed. Forcing the value makes
  // its watchers run again, ShowRules among them.
  selectParty.Force(selectParty);
  ClearChoice();
  MarkMembers();
  ShowAncients();
  ShowRegionBuffs();
}

// Units -----------------------------------------------------------------------------------------

void PopupPartyInfo::WireUnits() {
  for (auto* list : {&unitInfoScrollView, &zubListScrollView})
    (*list)->selectUnit.Changed().Subscribe(this, [this](int unitID) {
      // Passes on just units the player owns, so touching a locked protagonist in the list does
      // not choose him.
      if (ZKUserInfo::CheckOwnUnit(unitID)) selectUnit.Set(unitID);
    });
  selectUnit.Changed().Subscribe(this, [this](int unitID) { UnitChosen(unitID); });
  ZubListBtn->clicked.Subscribe(this, [this] { ChooseTab(Tab::Zub); });
  UnitListBtn->clicked.Subscribe(this, [this] { ChooseTab(Tab::Unit); });
  filterButton->clicked.Subscribe(this, [this] {
    auto filter = New<CharacterFilterInfo>();
    filter->info = ZKUserInfo::GetUnitListData();
    filter->partyType = arg->partyType;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupCharacterFilter, filter);
  });
  ZKUserInfo::my.characterFilter->Subscribe([this] { if (tab_ == Tab::Unit) ShowUnits(); }, this);
}
void PopupPartyInfo::UnitChosen(int unitID) {
  // Clearing the choice ends here, so it does not by itself switch the menu or close a skill slot.
  if (unitID <= 0) return;
  bool zub = DataManager::IsZub(unitID);
  // The two lists share one choice: the one that holds the unit marks it and the other is cleared.
  zubListScrollView->selectUnit.Set(zub ? unitID : 0);
  unitInfoScrollView->selectUnit.Set(zub ? 0 : unitID);
  // Emptying the slot can set the menu to Base through ChooseSkillSlot, so the unit list is set
  // last.
  selectFriendShipSkillSlot.Set({});
  infoUI->FriendShipUIOff();
  SetMenu(EMenu::UnitList);
}
// All three values are reset here, since the lists hand on owned units and cannot be relied on to
// carry the 0 to selectUnit.
void PopupPartyInfo::ClearChoice() {
  unitInfoScrollView->selectUnit.Set(0);
  zubListScrollView->selectUnit.Set(0);
  selectUnit.Set(0);
}

void PopupPartyInfo::ChooseTab(Tab tab) {
  // tab_ starts as None, so the first call always goes through and fills a list. Choosing the open
  // tab again neither refills it nor drops the choice.
  if (std::exchange(tab_, tab) == tab) return;
  bool zubs = tab == Tab::Zub;
  (zubs ? ZubListBtn : UnitListBtn)->isOn.Set(true);
  filterButton->node().SetActive(!zubs);
  ClearChoice();
  unitInfoScrollView->node().SetActive(!zubs);
  zubListScrollView->node().SetActive(zubs);
  zubs ? ShowZubs() : ShowUnits();
}
void PopupPartyInfo::ShowZubs() {
  zubListScrollView->SetItemList(ZKUserInfo::GetZubListData());
  constexpr int WaitsOnHisRoad = 904077;
  // The list can hold protagonists the player does not own yet; they stay visible, but locked.
  for (auto& item : zubListScrollView->GetItem())
    if (!ZKUserInfo::CheckOwnUnit(item->info->UnitID)) item->SetLocked(WaitsOnHisRoad);
  nonnObj->SetActive(zubListScrollView->GetItemCount() == 0);
  MarkMembers();
}

// A region's floor is for its own units, unless the player has set a filter himself.
static List<Ref<UnitData>> OfFloor(const List<Ref<UnitData>>& units, const PBPartyInfo& arg) {
  auto floor = ZKUserInfo::GetRegionFloor(arg.partyType, arg.dungeonID);
  if (!floor || ZKUserInfo::my.characterFilter->filterValue) return units;
  // Units of another region are left out, and so are units without a row in the tables.
  return FindAll(units, [&](auto& unit) {
    auto row = DataManager::GetUnitInfo(unit.UnitID);
    return row && DataManagerExtension::GetUnitRegion(*row) == floor->region;
  });
}
void PopupPartyInfo::ShowUnits() {
  auto units = OfFloor(ZKUserInfo::GetUnitListData(), *arg);
  auto& special = arg->specialUnitList;
  // The key is false for special units, and false sorts before true. With 7 as the special unit, 7
  // comes before 3 and 5. The filter is applied afterwards and can still remove a special unit.
  units = SortedByKey(units, [&](auto& unit) { return std::ranges::count(special, unit.UnitID) == 0; });
  unitInfoScrollView->SetItemList(ZKUserInfo::my.characterFilter->GetFilteredList(units));
  nonnObj->SetActive(unitInfoScrollView->GetItemCount() == 0);
  MarkMembers();
}

// What keeps a unit out of this party stands on it, and is told to who touches it.
void PopupPartyInfo::MarkMembers() {
  // Runs again after each refill and each save, because the lists' marks depend on the stored
  // party. Both lists learn of members and other teams; bans, used units and special units are set
  // on the unit list alone.
  std::vector<int> members, backup;
  ZKUserInfo::TryGetPartyUnitID(arg->partyType, members);
  ZKUserInfo::TryGetPartyWaitUnitID(arg->partyType, backup);
  auto others = ZKUserInfo::GetOtherTeams(arg->partyType);
  for (auto* list : {&unitInfoScrollView, &zubListScrollView}) {
    (*list)->SetParty(members);
    (*list)->SetOtherPartyUnit(others);
  }
  unitInfoScrollView->SetBanUnit(ZKUserInfo::GetBannedUnits(arg->partyType));
  unitInfoScrollView->SetOtherBossedUsedUnit(ZKUserInfo::GetUsedUnits(arg->partyType));
  unitInfoScrollView->SetRegionNone();
  // This type is the one that marks main and backup members apart.
  if (arg->partyType == PartyType::BossScoreDungeon3Type1) unitInfoScrollView->SetMainBackUpPartyUnit(members, backup);
  unitInfoScrollView->SetSpecialUnit({arg->specialUnitList.begin(), arg->specialUnitList.end()});
}

// Units waiting in the backup count towards the limit too: two ancients in the party and one
// waiting show as 3. Without a stored party the text stays as it is.
void PopupPartyInfo::ShowAncients() {
  auto party = ZKUserInfo::GetPartyInfo(arg->partyType);
  if (!party) return;
  std::vector<int> backup;
  ZKUserInfo::TryGetPartyWaitUnitID(arg->partyType, backup);
  auto waiting = std::ranges::count(backup, ItemRarity::Ancient, DataManager::GetUnitRarity);
  ancientCountText->SetText(DataManagerExtension::GetPartyAncientCount(*party) + waiting,
                            DataManager::GetConstValue(ConstDefType::PartyAncientMacCount));
}

// Moves the one item instead of refilling the list. Its place is looked up in the player's units
// with bookmarked ones first; place 0 becomes sibling index 1. A unit that is not in the list at
// the moment needs no move.
void PopupPartyInfo::Bookmarked(const Ref<UnitData>& unit) {
  auto* item = unitInfoScrollView->Find(unit->UnitID);
  if (!item) return;
  auto order = SortedByKey(ZKUserInfo::GetUnitListData(), [](auto& one) { return !one.bookmark; });
  auto place = std::ranges::find(order, unit->UnitID, [](auto& one) { return one->UnitID; });
  item->node().SetSiblingIndex(std::size_t(place - order.begin()) + 1);  // after the list's original
}

// Formations ------------------------------------------------------------------------------------

void PopupPartyInfo::WireFormations() {
  // The watcher comes first and the items second, then the saved formation is chosen, so that
  // choice reaches selectBattleForm too. A saved formation of 0 is skipped.
  battleFormScrollView->selectForm.Watch(this, [this](int formation) { selectBattleForm.Set(formation); });
  battleFormScrollView->SetItemList(
      FindAll(DataManager::GetPartyFormationScriptList(), &::PartyFormation::isShow, true));
  if (auto party = ZKUserInfo::GetPartyInfo(arg->partyType); party && int(party->selFormation))
    battleFormScrollView->selectForm.Set(int(party->selFormation));
  battleFormUI->Init(*this);
  battleFormUI->closeBtn->clicked.Subscribe(this, [this] { SetMenu(EMenu::UnitList); });
  formSelectBtn->clicked.Subscribe(this, [this] {
    if (menu_ == EMenu::Formation) return;
    SetMenu(EMenu::Formation);
    ClearChoice();
    infoUI->CloseFriendSkill();
  });
  // After an enhancement the chosen formation has the same number but another level, so the value
  // is forced to make its watchers redraw.
  Managers::Server().Events().OnPartyFormationEnhance.Subscribe(
      this, [this](Errors) { selectBattleForm.Force(selectBattleForm); });
}

// Friendship skills -----------------------------------------------------------------------------

void PopupPartyInfo::WireSkills() {
  skillScrollView->Init(*this);
  skillScrollView->selectSkill.Changed().Subscribe(this, [this](int skillID) { EquipSkill(skillID); });
  selectFriendShipSkillSlot.Changed().Subscribe(this, [this](SkillSlot slot) { ChooseSkillSlot(slot); });
  skillCloseBtn->clicked.Subscribe(this, [this] { infoUI->CloseFriendSkill(); });
  auto& events = Managers::Server().Events();
  events.OnZubEquipSkillAck.Subscribe(this, [this](PartyType) {
    selectParty.Force(selectParty);
    selectFriendShipSkillSlot.Set({});
  });
  // A learned or reset skill changes the order of the list, so it is rebuilt, but just while a
  // slot is chosen. The open parameter list lets one handler serve events with different
  // arguments.
  auto learnt = [this](auto&&...) { if (selectFriendShipSkillSlot != SkillSlot{}) ShowSkills(); };
  for (auto* grown : {&events.OnUnitLearnSpecialSkillAck, &events.OnUnitLearnNormalSkillAck, &events.OnInitSkillLevelAck})
    grown->Subscribe(this, learnt);
  events.OnUnitFriendshipGradeUpAck.Subscribe(this, learnt);
  // While the skill tutorial has not been cleared and a tutorial is present, its end event opens
  // the first active slot as if the player had chosen it.
  if (!ZKUserInfo::CheckTutorialClearList(int(SkillTutorialID)) && Managers::Has<PlayingTutorial>())
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      if (event.tutorialEventType == TutorialEventType::TutorialSkillEnd)
        selectFriendShipSkillSlot.Set(SkillSlot::activeSkill1);
    });
}
void PopupPartyInfo::ChooseSkillSlot(SkillSlot slot) {
  bool none = slot == SkillSlot{};
  // A negative protagonist number stops here silently; 0 goes on to ShowSkills, which explains
  // that there is none.
  if (!none && ZKUserInfo::GetPartyZubUnitID(selectParty) < 0) return;
  if (none && menu_ == EMenu::FriendShip) SetMenu(EMenu::Base);
  if (!none) ClearChoice();
  // Resetting to -1 makes touching the same skill again count as a change. EquipSkill ignores
  // values below 1, so the reset sends nothing.
  skillScrollView->selectSkill.Set(-1);
  if (!none) ShowSkills();
}
void PopupPartyInfo::ShowSkills() {
  constexpr int NoProtagonist = 16564;
  int zub = ZKUserInfo::GetPartyZubUnitID(selectParty);
  auto skills = DataManager::GetFriendShipSkillInfo(zub, ExtendedHelper::GetSkillType(selectFriendShipSkillSlot));
  if (zub < 1) ShowPush(NoProtagonist);
  // Clearing the slot comes back through ChooseSkillSlot. By then the value is empty, so that call
  // does not open the skills again.
  if (zub < 1 || skills.empty()) {
    selectFriendShipSkillSlot.Set({});
    return SetMenu(EMenu::Base);
  }
  SetMenu(EMenu::FriendShip);
  friendShopName->SetStringID(SkillSlotName(selectFriendShipSkillSlot));
  std::vector<int> worn;
  ZKUserInfo::TryGetZubEquipSkill(zub, worn, arg->partyType);
  // Known ones first, of these the trained, of these the worn.
  skillScrollView->SetItemList(SortedByKey(skills, [&](auto& skill) {
    // False sorts first, so a known, trained and worn skill has three false values and leads. A
    // known one at level 0 has true in second place, an unknown one in the first two. Testing
    // known first also keeps a missing entry from being read.
    auto known = ZKUserInfo::GetSkillDataInfo(skill.skillID);
    return std::tuple(!known, !known || known->skillLevel < 1, std::ranges::count(worn, skill.skillID) == 0);
  }));
  skillScrollView->SetEquip(worn);
}
void PopupPartyInfo::EquipSkill(int skillID) {
  constexpr int WornAlready = 16673;
  int zub = ZKUserInfo::GetPartyZubUnitID(selectParty);
  if (skillID < 1 || zub < 0) return;
  // A skill worn already is answered with a notice here, before a request is made.
  if (ZKUserInfo::CheckZubEquipedSkill(zub, skillID, arg->partyType)) return ShowPush(WornAlready, PushState::NORMAL);
  WearSkill(selectFriendShipSkillSlot, skillID);
}
// Skill 0 takes off what the slot holds, and the notice differs accordingly. The board is not
// redrawn here but when OnZubEquipSkillAck arrives, which also clears the slot.
Task<> PopupPartyInfo::SendSkill(SkillSlot slot, int skillID) {
  constexpr int PutOn = 16677, TakenOff = 16678;
  int zub = ZKUserInfo::GetPartyZubUnitID(selectParty);
  if (zub >= 0 && co_await asked_.Send(ZubEquipSkillReq(arg->partyType, zub, slot, skillID)) == Errors::S_OK)
    ShowPush(skillID ? PutOn : TakenOff);
}

// Pets ------------------------------------------------------------------------------------------

void PopupPartyInfo::WirePets() {
  petOpenBtn->clicked.Subscribe(this, [this] {
    // If the pets are not open to the player, the menu stays as it is.
    if (!ZKUserInfo::EnterContent(ContentsOpenType::Pet)) return;
    SetMenu(EMenu::Pet);
    infoUI->CloseFriendSkill();
    petScrollView->SetItemList(DataManager::GetPetRows());
  });
  petCloseBtn->clicked.Subscribe(this, [this] { SetMenu(EMenu::UnitList); });
  // The mark of the party's pet is set once the list has reported its new items, not right after
  // SetItemList.
  petScrollView->OnItemListReplace.Subscribe(this, [this](int) { MarkPet(); });
  petScrollView->OnItemClick.Subscribe(this, [this](PetInventoryScrollViewItem* pet) {
    auto info = New<PBPetEquipInfo>();
    info->itemInfo = pet->Info;
    // The party type goes along because equipping is left to the popup opened here.
    info->partyType = selectParty;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPetEquipInfo, info);
  });
  auto& events = Managers::Server().Events();
  events.OnFusionPetAck.Subscribe(this, [this](auto&&...) { petScrollView->UpdateAllItem(); });
  events.OnSetPetEquipJewelAck.Subscribe(this, [this] { petScrollView->UpdateAllItem(); });
}
void PopupPartyInfo::MarkPet() {
  if (auto party = ZKUserInfo::GetPartyInfo(selectParty)) petScrollView->UpdateEquipItem(party->PetID);
}

// What the party gains from its regions ---------------------------------------------------------

void PopupPartyInfo::ShowRegionBuffs() {
  auto buffs = ZKUserInfo::GetRegionPartyBuff(selectParty);
  buffs_.Clear();
  for (auto& buff : buffs) buffs_.Add().Init(*buff);
  // Compares with what was shown last, before that is replaced. A region going from 2 units to 3
  // plays its effect, 3 to 2 does not, and a region that was absent does. On the first call
  // nothing counts as new, so opening the editor stays quiet.
  for (auto& buff : buffs) {
    bool known = !shownBuffs_ || Has(*shownBuffs_, &RegionPartyBuff::regionType, buff->regionType,
                                     [&](auto& old) { return old.regionUnitCount >= buff->regionUnitCount; });
    if (!known) infoUI->PlayPartyRegionBuffEffect(buff->regionType);
  }
  shownBuffs_ = buffs;
}

// Menus and ways out ----------------------------------------------------------------------------

void PopupPartyInfo::SetMenu(EMenu menu) {
  // Base and UnitList look the same, so moving between them changes what menu_ says but does not
  // switch the stat panel.
  auto showsUnits = [](EMenu menu) { return menu == EMenu::Base || menu == EMenu::UnitList; };
  auto before = std::exchange(menu_, menu);
  if (before == menu) return;
  bool units = showsUnits(menu), formation = menu == EMenu::Formation;
  unitTab->SetActive(units);
  skillScrollViewObj->SetActive(menu == EMenu::FriendShip);
  petScrollViewObj->SetActive(menu == EMenu::Pet);
  // The stat and formation panels are told just when their state really changes; a repeated call
  // would ask them to show or hide again.
  if (showsUnits(before) != units) statUI->SetOnOffUI(units);
  if ((before == EMenu::Formation) != formation) battleFormUI->SetOnOffUI(formation);
}

// Goes back one layer at a time: help, then skills, then formations or pets, and from the lists
// out of the editor. closeBtn takes the same way, and both do nothing while a tutorial plays.
void PopupPartyInfo::PressBackButton() {
  constexpr int LeaveDefence = 57436;
  if (Managers::TutorialPlays() || help_.TakesBackKey()) return;
  if (menu_ == EMenu::FriendShip) return infoUI->CloseFriendSkill();
  if (menu_ == EMenu::Formation || menu_ == EMenu::Pet) {
    selectFriendShipSkillSlot.Set({});
    return SetMenu(EMenu::Base);
  }
  auto used = ZKUserInfo::GetUsedUnits(arg->partyType);
  std::vector<int> members;
  ZKUserInfo::TryGetPartyUnitID(arg->partyType, members);
  // A member already used elsewhere comes before the defence question. Protagonists do not count
  // as used here.
  bool tired = std::ranges::any_of(
      members, [&](int unit) { return !DataManager::IsZub(unit) && std::ranges::count(used, unit); });
  if (tired) Run(OfferWithoutUsed());
  else if (IsDefence(arg->partyType)) Run(CloseIf(LeaveDefence));
  else Close();
}
Task<> PopupPartyInfo::CloseIf(int question) {
  if (co_await Ask(question) == Answer::Yes) Close();
}
// Works on a copy, so the stored party stays as it is until the save is accepted. Either answer
// leaves the editor open, and declining sends nothing.
Task<> PopupPartyInfo::OfferWithoutUsed() {
  constexpr int TakeThemOut = 77486;
  if (co_await Ask(TakeThemOut) != Answer::Yes) co_return;
  auto party = ZKUserInfo::CopyOfParty(arg->partyType);
  for (int unit : ZKUserInfo::GetUsedUnits(arg->partyType))
    if (!DataManager::IsZub(unit)) ExtendedHelper::RemovePartySlot(*party, unit);
  asked_.Send(SetPartyReq(party));
}
void PopupPartyInfo::OnClosePopup() {                // whichever way: the scene takes the new party in
  PopupBase::OnClosePopup();
  // The cast gives null for a scene that does not manage characters, and then nothing has to be
  // told.
  if (auto* characters = dynamic_cast<ICharacterManager*>(Managers::Scene().CurrentScene()))
    characters->SetLockChangeParty(true);
}

}  // namespace

static const RegisteredPopup<PopupPartyInfo> registered("PopupPartyInfo", {
    .example = Examples::Of<PBPartyInfo>([](auto&) {
      // The editor reads its party from the player's data by type, so the example stores one there
      // along with a formation level.
      auto party = ZKUserInfo::GetPartyInitData();
      party->PartyID = PartyType::Story;
      party->CharacterType1 = Examples::Aren;
      party->CharacterType2 = Examples::Mir;
      party->PetID = 1;
      ZKUserInfo::my.Partys.push_back(party);
      ZKUserInfo::my.FormationInfo = New<PartyFormationInfo>();
      ZKUserInfo::my.FormationInfo->formationLevel1 = 2;
    })});
