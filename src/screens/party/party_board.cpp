/*
 * Fills the upper half of the party editor and turns touches on it into changes of the party. The
 * board and its parts watch the values of the shared editor: a new party redraws members, pet,
 * formation and skills, and a newly chosen unit changes what the backup places offer. Touches go
 * back through the editor or, for backup places, to the server as a changed copy. On a change of
 * party, party_ must be set before anything is drawn, since the drawing methods read it.
 */
#include "screens/party/party_board.hpp"

#include "core/game_server_events.hpp"
#include "core/sound_manager.hpp"
#include "model/operations.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/party/formations.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_skills.hpp"
#include "state/units/levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/party/formation_places.hpp"
#include "ui/party/formation_title.hpp"
#include "ui/popup/tip_at.hpp"

using namespace Defines;

static const Registered<BackUpPartySlotInfoUI> backUpSlot("BackUpPartySlotInfoUI");
static const Registered<PartyPetSpine> pet("PartyPetSpine");
static const Registered<PartyInfoUI> board("PartyInfoUI");

// Backup ----------------------------------------------------------------------------------------

void BackUpPartySlotInfoUI::Init(IPopupPartyManage& editor) {
  editor_ = &editor;
  // The index counts from 0 and the label from 1, so index 0 reads "1".
  indexText->SetText(index + 1);
  node().GetOrAdd<Button>().clicked.SubscribeFirst(0.3, this, [this] { Touch(); });
  editor.selectParty.Watch(this, [this](PartyType) { ShowUnit(); });
  editor.selectUnit.Watch(this, [this](int chosen) { ChangeState(StateFor(chosen)); });
}
void BackUpPartySlotInfoUI::ShowUnit() {
  // Negative answers become 0, so that 0 alone means an empty place in StateFor and Touch.
  here_ = std::max(0, ZKUserInfo::GetPartyWaitUnitID(editor_->selectParty, index));
  partyUnitProfile->UpdateUI(here_);
  // What was offered belonged to the former party. A new offer appears with the next change of the
  // chosen unit.
  ChangeState(STATE::NONE);
}
BackUpPartySlotInfoUI::STATE BackUpPartySlotInfoUI::StateFor(int chosen) const {
  std::vector<int> members;
  ZKUserInfo::TryGetPartyUnitID(editor_->selectParty, members);
  // A unit that isn't owned, is a Zub or already stands in the party can't go to a backup place,
  // so nothing is offered.
  if (!ZKUserInfo::CheckOwnUnit(chosen) || DataManager::IsZub(chosen) || std::ranges::count(members, chosen))
    return STATE::NONE;
  // With unit 7 chosen, an empty place offers ADD, the place that holds 7 offers REMOVE, and a
  // place that holds 9 offers SWAP.
  return !here_ ? STATE::ADD : here_ == chosen ? STATE::REMOVE : STATE::SWAP;
}
void BackUpPartySlotInfoUI::ChangeState(STATE state) {
  // The state is kept for Touch, so that a touch does what the visible sign offers. At most one
  // sign is shown, and none for NONE.
  state_ = state;
  addObj->SetActive(state == STATE::ADD);
  removeObj->SetActive(state == STATE::REMOVE);
  swapObj->SetActive(state == STATE::SWAP);
}
void BackUpPartySlotInfoUI::Touch() {
  // Without an offer, a touch chooses the unit that stands here, if there is one.
  if (state_ == STATE::NONE) {
    if (here_) editor_->Select(here_);
    return;
  }
  auto stored = ZKUserInfo::GetPartyWaitUnitData(editor_->selectParty);
  // Works on a copy, so the stored backup isn't altered by a request that may fail. A party with
  // no backup yet starts with a new one, which still needs its party ID.
  auto backup = stored ? CopyInstance(*stored) : New<PartyWaitUnitData>();
  backup->PartyID = editor_->selectParty;
  int chosen = editor_->selectUnit;
  // If the chosen unit already has another backup place, the two trade. With 7 here and 9 in place
  // 4, choosing 9 puts 7 into place 4 and then 9 here. The search must come before the write
  // below, which would put the chosen unit into this place as well.
  if (state_ == STATE::SWAP)
    if (int from = ExtendedHelper::GetPartySlot(*backup, chosen); from != -1)
      ExtendedHelper::ChangeParty(*backup, from, here_);
  ExtendedHelper::ChangeParty(*backup, index, state_ == STATE::REMOVE ? 0 : chosen);
  asked_.Send(SetPartyWaitUnitReq(backup));
}

// The pet ---------------------------------------------------------------------------------------

void PartyPetSpine::Init(IPopupPartyManage& editor) {
  editor.selectParty.Watch(this, [this](PartyType type) {
    auto party = ZKUserInfo::GetPartyInfo(type);
    int pet = party ? party->PetID : 0;
    graphic->node().SetActive(pet > 0);
    nameText->node().SetActive(pet > 0);
    // The same pet in the next party isn't loaded again, and its effect and sound don't repeat.
    if (pet != petID_) Show(pet);
  });
}
void PartyPetSpine::Show(int petID) {
  // Set even when there is no pet, because Load compares it after waiting and so drops a figure
  // that is no longer wanted.
  petID_ = petID;
  if (petID < 1) return;
  if (partyChangeParticle) partyChangeParticle->Play();
  auto row = Tables().PetInfo.Find(&PetInfoScript::petID, petID);
  if (!row) return;
  if (int name = DataManager::GetItemName(ExtendedHelper::GetItemTypeNum(ItemType::Pet, 0, petID)))
    nameText->SetStringID(name);
  Run(Load(row));
}
Task<> PartyPetSpine::Load(Ref<PetInfoScript> row) {
  std::string name = row->prefabName;
  auto data = co_await Managers::Resource().LoadAsync<FigureData>(
      "player/" + std::string(row->assetPath) + "/" + name, name + "_SkeletonData.asset");
  // Another party may have been chosen during the wait. Without the check, a slow load could put
  // the former pet over the new one.
  if (!data || petID_ != row->petID) co_return;
  graphic->SetData(data);
  graphic->Play("win");
  graphic->Queue("idle", true);
  auto sound =
      co_await Managers::Resource().LoadAsync<AudioClip>("ui_sfx/pet/petEquip", std::string(row->equipSound) + ".wav");
  // Checked once more, as the second wait leaves time for another change.
  if (sound && petID_ == row->petID) Managers::Sound().Play(sound, Define::Sound::Effect);
}

// The board -------------------------------------------------------------------------------------

std::array<PartySlotInfoUI*, 6> PartyInfoUI::Slots() const {
  // The position in this array is the place on the board that SetPosition looks up in the
  // formation, so the order matters.
  return {slot1.get(), slot2.get(), slot3.get(), slot4.get(), slot5.get(), slot6.get()};
}
std::array<BackUpPartySlotInfoUI*, 6> PartyInfoUI::BackUpSlots() const {
  return {backUpSlot1.get(), backUpSlot2.get(), backUpSlot3.get(),
          backUpSlot4.get(), backUpSlot5.get(), backUpSlot6.get()};
}
std::array<FriendShipSkillSlotUI*, 7> PartyInfoUI::Skills() const {
  return {activeSkill1.get(), activeSkill2.get(),  activeSkill3.get(), activeSkill4.get(),
          activeSkill5.get(), passiveSkill1.get(), passiveSkill2.get()};
}

void PartyInfoUI::Start() {
  // These events may come before a party is known, in which case UpdateUI returns at once.
  Managers::Server().Events().OnPartyFormationEnhance.Subscribe(this, [this](Errors) { UpdateUI(); });
  ZKUserInfo::my.OnChangePetJewel.Subscribe(this, [this](auto&&...) { UpdateUI(); });
  ZKUserInfo::my.OnChangeUnit.Subscribe(this, [this](int) { UpdateUI(); });
  friendShipSkillHelpBtn->clicked.Subscribe(
      this, [this] { friendShipSkillHelpObj->SetActive(!friendShipSkillHelpObj->ActiveSelf()); });
}

void PartyInfoUI::Init(IPopupPartyManage& editor) {
  editor_ = &editor;
  // How many places show and whether there are backups is settled here, for the party type chosen
  // when the board is set up.
  auto type = editor.selectParty.Get();
  petSlot->Init(editor);
  auto slots = Slots();
  for (int i = 0; i < int(slots.size()); ++i) {
    slots[i]->node().SetActive(i < ZKUserInfo::GetBoardSlots(type));
    slots[i]->Init(editor);
  }
  backUpSlotObj->SetActive(ZKUserInfo::HasBackup(type));
  if (ZKUserInfo::HasBackup(type))
    for (auto* slot : BackUpSlots()) slot->Init(editor);
  for (auto* skill : Skills()) {
    skill->node().GetOrAdd<Button>().clicked.Subscribe(this, [this, skill] { TouchSkill(*skill); });
    // Skill 0 empties the slot.
    skill->removeBtn->clicked.Subscribe(this, [this, skill] { editor_->WearSkill(skill->slotID, 0); });
  }
  ShowBanned();
  ShowClassBuff();
  Run(ZKUserInfo::CopyStorySkills(type));
  editor.selectParty.Watch(this, [this](PartyType party) {
    // The three calls below read party_, so it is set first.
    party_ = party;
    SetPosition();
    UpdateUI();
    InitSkills();
  });
}
void PartyInfoUI::ShowBanned() {
  // Other party types get an empty list, which hides the whole block.
  auto banned = editor_->selectParty == PartyType::WordRankerArena ? ZKUserInfo::GetBannedUnits(editor_->selectParty)
                                                                   : std::vector<int>();
  banUnitObj->SetActive(!banned.empty());
  if (banned.empty()) return;
  banUnit1->Init(ExtendedHelper::GetItemTypeNum(ItemType::Unit, banned[0]));
  banUnit2->Init(ExtendedHelper::GetItemTypeNum(ItemType::Unit, banned[1]));
}
void PartyInfoUI::ShowClassBuff() {
  auto type = editor_->selectParty.Get();
  // Relies on Challenge1 to Challenge4 being neighbours in the enum. A negative class means that
  // there is no buff, while class 0 is a valid one.
  bool strengthens = type >= PartyType::Challenge1 && type <= PartyType::Challenge4 && editor_->GetTeamClassBuff() >= 0;
  classTypeBtn->node().SetActive(strengthens);
  if (!strengthens) return;
  // The class number completes the icon name: class 2 gives "typeicon_position_ss_2".
  Run(Icons::Show(classTypeBtn->node().Get<Image>(),
                  Icons::Named("ui/scene/typeicon", "typeicon_position_ss_{}", editor_->GetTeamClassBuff())));
  classTypeBtn->clicked.Subscribe(this, [this] {
    auto tip = New<PBToolTipTouchOff>();
    tip->type = Define::ETOOLTIP_TYPE::PopupClassTypeInfo;
    tip->classType = EUNIT_CLASS_TYPE(editor_->GetTeamClassBuff());
    ShowTipAt(classTypeBtn->node(), tip);
  });
}

void PartyInfoUI::SetPosition() {
  auto party = ZKUserInfo::GetPartyInfo(party_);
  if (!party) return;
  auto slots = Slots();
  auto formation = FormationToStandIn(*party);
  std::vector<Node*> places;
  // Only the places this party type uses are arranged. Each also learns its row in the formation,
  // if the table has an entry for it.
  for (int i = 0; i < ZKUserInfo::GetBoardSlots(party_); ++i) {
    places.push_back(&slots[i]->node());
    if (auto row = DataManager::TryGetPartyFormationType(int(formation), i)) slots[i]->SetRow(*row);
  }
  PlaceInFormation(places, *party, {.offset = {float(slotOffsetx), float(slotOffsety)}, .slanted = true});
}

void PartyInfoUI::UpdateUI() {
  if (party_ == PartyType::UNKNOWN) return;
  levelText->SetText(ZKUserInfo::GetUserLevel());
  for (auto* skill : Skills()) skill->ShowLock();
  teamBattlePointText->SetText(Extension::ValueToString(ZKUserInfo::GetPartyBattlePoint(party_)));
  auto party = ZKUserInfo::GetPartyInfo(party_);
  // Without a party, the title is drawn for formationNone, and the slots below are left as they
  // are.
  auto formation = party ? party->selFormation : Defines::PartyFormation::formationNone;
  ShowFormation(formation, ZKUserInfo::GetFormationLevel(formation), *formLevelText, *formNameText, formImage);
  if (!party) return;
  for (auto* slot : Slots()) {
    slot->SetPet(party->PetID);
    slot->UpdateBattlePoint();
  }
}

void PartyInfoUI::PlayPartyRegionBuffEffect(UnitRegionType region) {
  for (auto* slot : Slots()) slot->PlayPartyRegionBuffEffect(region);
}

// Skills ----------------------------------------------------------------------------------------

void PartyInfoUI::InitSkills() {
  // No DeSelect is needed, since every slot is set up anew in the next line.
  selected_ = nullptr;
  for (auto* skill : Skills()) skill->Init(ZKUserInfo::GetPartyZubUnitID(party_), party_);
}
// The first touch selects a slot, and a second one on a slot of the same kind moves the skill
// there. With skill 51 selected, touching slot 4 of that kind wears 51 in slot 4. If the selected
// slot is empty or of another kind, the touched slot becomes the selected one instead.
void PartyInfoUI::TouchSkill(FriendShipSkillSlotUI& slot) {
  if (!slot.IsOpenSkill()) return ShowSkillSlotOpens(slot.GetOpenSkillLevel());
  if (selected_.get() == &slot) return;
  if (selected_ && selected_->GetSkillData() && selected_->SameKind(slot))  // it moves here
    return editor_->WearSkill(slot.slotID, selected_->GetSkillData()->skillID);
  // Must run before selected_ changes, since it takes the marks off the slot that selected_ still
  // points to.
  FriendShipUIOff();
  selected_ = &slot;
  slot.Select();
  editor_->selectFriendShipSkillSlot.Set(slot.slotID);
  // An empty slot has no skill to move, so no targets are marked.
  if (!slot.GetSkillData()) return;
  for (auto* other : Skills())
    if (other != &slot && other->SameKind(slot)) other->InterractOn();
}
void PartyInfoUI::FriendShipUIOff() {
  // With nothing selected there are no marks to remove, so calling it again does no harm.
  if (!selected_) return;
  selected_->DeSelect();
  selected_ = nullptr;
  for (auto* skill : Skills()) skill->InterractOff();
}
void PartyInfoUI::CloseFriendSkill() {
  FriendShipUIOff();
  // Tells the editor's watchers too that no slot is chosen, which FriendShipUIOff leaves out.
  editor_->selectFriendShipSkillSlot.Set({});
}
