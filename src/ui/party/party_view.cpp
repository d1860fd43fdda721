/*
 * Shows a party as a whole: members in formation, friendship skills, pet and battle power.
 * PartyInfoViewUI::Init comes first; it stores the party type, hands it with the dungeon to the
 * slots in use and to the skills, places the slots and draws the totals. Later the view redraws
 * only power and pet on events, while slots and skills listen for their own changes. Touching a
 * member opens the party editor, and touching a skill opens its tooltip.
 */
#include "ui/party/party_view.hpp"

#include "core/game_server_events.hpp"
#include "core/game_connection.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_skills.hpp"
#include "state/party/party_types.hpp"
#include "state/units/levels.hpp"
#include "state/units/regions.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/party/formation_places.hpp"
#include "ui/popup/tip_at.hpp"
#include "ui/widgets/skill_icon.hpp"

using namespace Defines;

static const Registered<FriendShipSkillViewUI> friendShipSkillViewUI("FriendShipSkillViewUI");
static const Registered<PartySlotViewInfoUI> partySlotViewInfoUI("PartySlotViewInfoUI");
static const Registered<PartyInfoViewUI> partyInfoViewUI("PartyInfoViewUI");

// The widget hands over its own `editor_` object, so the popup gets the party and dungeon that
// were set last.
static void OpenEditor(const Ref<PBPartyInfo>& editor) {
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPartyInfo, editor);
}

// A skill ---------------------------------------------------------------------------------------

void FriendShipSkillViewUI::Start() {
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this] { Touch(); });
  // Another player's skills don't depend on this answer, so only the player's own are drawn again.
  Managers::Server().Events().OnZubEquipSkillAck.Subscribe(this, [this](PartyType) { if (own_) ShowOwn(); });
}
void FriendShipSkillViewUI::Init(PartyType party, std::int64_t dungeonID) {
  own_ = true;
  editor_->partyType = party;
  editor_->dungeonID = dungeonID;
  ShowOwn();
}
void FriendShipSkillViewUI::ShowOwn() {
  int zub = ZKUserInfo::GetPartyZubUnitID(editor_->partyType);
  // A negative unit number becomes skill 0, which Show draws as an empty place.
  Show(zub < 0 ? 0 : ZKUserInfo::GetZubEquipSkill(zub, index, editor_->partyType));
}
void FriendShipSkillViewUI::Init(PartyType party, const UserFullData& player) {
  // With this cleared, a later equip answer can't replace the other player's skill with the
  // player's own.
  own_ = false;
  editor_->partyType = party;
  int zub = DataManagerExtension::GetPartyZubUnitID(player.partyData);
  Show(zub < 0
           ? 0
           : DataManagerExtension::GetZubEquipSkill(Find(player.zubEquipSkills, &ZubEquipSkill::unitID, zub), index));
}
// A skill number that the table doesn't know ends up like 0: an empty place. The add sign appears
// there only if a touch may open the editor.
void FriendShipSkillViewUI::Show(int skillID) {
  skill_ = skillID ? Tables().Skillinfo.Find(&SkillinfoScript::skillID, skillID) : nullptr;
  skillObj->SetActive(bool(skill_));
  addObj->SetActive(!skill_ && movePartyPopup);
  if (skill_) ShowFriendshipSkill(*skill_, profile, regionIcon, "b");
}
void FriendShipSkillViewUI::Touch() {
  if (!skill_) {
    if (movePartyPopup) OpenEditor(editor_);
    return;
  }
  auto tip = New<PBToolTipTouchOff>();
  tip->type = Define::ETOOLTIP_TYPE::PopupSkillTooltip;
  tip->skillID = skill_->skillID;
  ShowTipAt(node(), tip);
}

// A member --------------------------------------------------------------------------------------

void PartySlotViewInfoUI::Start() {
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this] { OpenEditor(editor_); });
  ZKUserInfo::my.OnChangeUnit.Subscribe(this, [this](int unitID) {
    // -1 stands for any unit; another number matters only if it is the unit shown here.
    if (!unit_ || (unitID != -1 && unitID != unit_->UnitID)) return;
    // The stored unit is replaced because the player's data may hold a new object by now. If the
    // unit is no longer found, the last one known stays.
    if (auto now = ZKUserInfo::GetUnitInfo(unit_->UnitID)) unit_ = now;
    UpdateUI();
  });
}
void PartySlotViewInfoUI::Init(PartyType party, std::int64_t dungeonID) {
  editor_->partyType = party;
  editor_->dungeonID = dungeonID;
  auto unit = ZKUserInfo::GetPartyUnitInfo(party, index);
  // These are set before the early return: on a first call for an empty place both units are null
  // and count as equal, yet the empty picture still has to appear.
  slotObj->SetActive(bool(unit));
  if (emptyObj) emptyObj->SetActive(!unit);
  // The same unit needs no new loading of icons; changes to it arrive through OnChangeUnit.
  if (unit == unit_) return;
  unit_ = unit;
  UpdateUI();
  profile->node().position = {0, profileHeight, 0};
}
void PartySlotViewInfoUI::UpdateUI() {
  auto row = unit_ ? DataManager::GetUnitInfo(unit_->UnitID) : nullptr;
  if (!row) return;
  marks_.Show(unit_->UnitID, unit_->awake);
  if (revolutionIconObj)
    revolutionIconObj->SetActive(DataManagerExtension::GetUnitRevolutionState(unit_) ==
                                 Define::RevolutionState::Complete);
  levelText->SetText(ZKUserInfo::GetUnitLevel(*unit_), DataManager::GetConstValue(ConstDefType::UnitMaxLevel));
  if (battlePowerText) battlePowerText->SetText(Extension::ValueToString(DataManagerExtension::GetBattlePoint(*unit_)));
  Run(Icons::LoadClassTypeIconAsync(elementIcon, row->classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionIcon, DataManagerExtension::GetUnitRegion(*row), "a"));
  Run(LoadPortrait(row->unitID));
}
Task<> PartySlotViewInfoUI::LoadPortrait(int unitID) {
  co_await Icons::LoadUnitProfileIcon(profile, unitID, "1");
  // While the icon loaded, the widget may have gone or the slot may have got another unit. If unit
  // 101 was replaced by 102, the end of 101's loading changes no size.
  if (profile && unit_ && unit_->UnitID == unitID) profile->SetNativeSize();
}
void PartySlotViewInfoUI::SetSpecialEffect(int marked) {
  // A number that matches no slot's index turns the effect off everywhere.
  if (specialEffectObj) specialEffectObj->SetActive(marked == index);
}

// The party -------------------------------------------------------------------------------------

std::vector<PartySlotViewInfoUI*> PartyInfoViewUI::Slots() const {
  // Slots that aren't linked are left out, so a position in this list need not be the slot's
  // number.
  std::vector<SlotView*> slots;
  for (auto* slot : {&slot1, &slot2, &slot3, &slot4, &slot5, &slot6})
    if (*slot) slots.push_back(slot->get());
  return slots;
}
std::array<FriendShipSkillViewUI*, 7> PartyInfoViewUI::Skills() const {
  // Callers use all seven without a check, so each must be linked.
  return {passive1.get(), passive2.get(), active1.get(), active2.get(), active3.get(), active4.get(), active5.get()};
}
std::size_t PartyInfoViewUI::SlotCount() const {
  int members = DataManager::GetPartyMaxCount(partyID_);
  // Parties of five or six get that many slots, others get four. If the screen links too few, it
  // falls back to four: six members with five linked slots give 4, not 5. The result can still
  // exceed the number of linked slots, so callers bound their loops by the list, too.
  std::size_t wanted = members == 5 || members == 6 ? std::size_t(members) : 4;
  return Slots().size() < wanted ? 4 : wanted;
}

void PartyInfoViewUI::Awake() {
  // Everything stays hidden until Init knows the party, so no placeholder from the template is
  // seen.
  for (auto* slot : Slots()) slot->node().SetActive(false);
  for (auto* skill : Skills()) skill->node().SetActive(false);
  for (auto* text : {&teamBattlePointText, &formLevelText, &formNameText})
    if (*text) (*text)->node().SetActive(false);
  petobj->SetActive(false);
}
void PartyInfoViewUI::Start() {
  auto& events = Managers::Server().Events();
  events.OnPartyFormationEnhance.Subscribe(this, [this](Errors) { UpdateUI(); });
  events.OnSetPartyAck.Subscribe(this, [this](auto&) { UpdateUI(); });
  ZKUserInfo::my.OnChangeUnit.Subscribe(this, [this](int) { UpdateUI(); });
  ZKUserInfo::my.OnChangePetJewel.Subscribe(this, [this](auto) { UpdateUI(); });
}

void PartyInfoViewUI::Init(PartyType party, bool checkSkills, std::int64_t dungeonID) {
  // SlotCount reads this, so it is set before the slots are gone through.
  partyID_ = party;
  // This isn't awaited: slots and skills below are drawn without waiting for its end.
  if (checkSkills) Run(ZKUserInfo::CopyStorySkills(party));
  auto slots = Slots();
  for (std::size_t i = 0; i < slots.size(); ++i) {
    // Slots beyond the count are hidden and not initialised.
    slots[i]->node().SetActive(i < SlotCount());
    if (i < SlotCount()) slots[i]->Init(party, dungeonID);
  }
  for (auto* skill : Skills()) {
    skill->node().SetActive(true);
    skill->Init(party, dungeonID);
  }
  Place();
  UpdateUI();
}
void PartyInfoViewUI::Place() {
  auto stored = ZKUserInfo::GetPartyInfo(partyID_);
  auto party = stored ? stored : New<Party>();             // nobody was chosen for it yet
  std::vector<Node*> places;
  // Only the slots in use are passed on, because the formation is computed for as many places as
  // the list has: with six linked and five members, for five.
  for (auto* slot : Slots())
    if (places.size() < SlotCount()) places.push_back(&slot->node());
  PlaceInFormation(places, *party, {.offset = {float(slotOffsetx), float(slotOffsety)}});
}

void PartyInfoViewUI::UpdateUI() {
  // Events may arrive before Init has named a party.
  if (partyID_ == PartyType::UNKNOWN) return;
  teamBattlePointText->node().SetActive(true);
  teamBattlePointText->SetText(Extension::ValueToString(ZKUserInfo::GetPartyBattlePoint(partyID_)));
  // Without a stored party the pet's part stays as it was.
  if (auto party = ZKUserInfo::GetPartyInfo(partyID_)) ShowPet(party->PetID);
}
void PartyInfoViewUI::ShowPet(int petID) {
  // The text shown in place of a pet's name.
  constexpr int NoPet = 41212;
  petobj->SetActive(true);
  peticontUI->node().SetActive(petID > 0);
  if (defaultPetIconObj) defaultPetIconObj->SetActive(petID <= 0);
  // Numbers of 0 and below mean no pet and must not be turned into an item number.
  if (petID <= 0) return petName->SetStringID(NoPet);
  auto item = ExtendedHelper::GetItemTypeNum(ItemType::Pet, 0, petID);
  peticontUI->Init(item);
  petName->SetStringID(DataManager::GetItemName(item));
}

// Each slot compares the number with its own index, so marking one clears the others.
void PartyInfoViewUI::SetSpecialEffect(int marked) {
  for (auto* slot : Slots()) slot->SetSpecialEffect(marked);
}
void PartyInfoViewUI::SetSpecialUnitList(const List<int>& units) {
  // Linked slots that are hidden get the list as well.
  for (auto* slot : Slots()) slot->SetSpecialUnitList(units);
}
