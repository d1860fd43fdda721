/*
 * Fills the panels beside the board from the player's data and the tables. The unit panel draws
 * itself again when the editor's chosen unit changes, or when that unit's own data does. The
 * region count and the presets wait for OnSetPartyAck, so they show a party as it was answered,
 * not as it was asked for. A preset is itself a party stored under a type of its own: a touch
 * copies it, puts the edited party's id on the copy and sends that as an ordinary party request.
 */
#include "screens/party/party_panels.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/operations.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/units.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "screens/party/formation_panel.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_types.hpp"
#include "state/server_events.hpp"
#include "state/units/regions.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

static const Registered<PartyStatInfoUI> stats("PartyStatInfoUI");
static const Registered<RegionCountInfo> regionCount("RegionCountInfo");
static const Registered<PartyRegionBuffUI> regionBuff("PartyRegionBuffUI");
static const Registered<PartyPresetSlotUI> presetSlot("PartyPresetSlotUI");
static const Registered<PartyPresetUI> presets("PartyPresetUI");

// The chosen unit -------------------------------------------------------------------------------

void PartyStatInfoUI::Start() {
  infoBtn->clicked.Subscribe(this, [this] {
    auto arg = New<PBUnitInfo>();
    arg->unitID = selectUnitID_;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUnitInfo, arg);
  });
  equipPresetBtn->clicked.SubscribeFirst(1, this, [this] {
    auto arg = New<PBEquipPrest>();
    arg->unitUID = selectUnitID_;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipPreset, arg);
  });
  // A -1 concerns every unit, so whichever one is shown is drawn again.
  ZKUserInfo::my.OnChangeUnit.Subscribe(this, [this](int unitID) {
    if (unitID == -1 || unitID == selectUnitID_) UpdateUI(selectUnitID_);
  });
}
void PartyStatInfoUI::Init(IPopupPartyManage& editor) {
  editor.selectUnit.Watch(this, [this](int unitID) { UpdateUI(unitID); });
}
void PartyStatInfoUI::SetOnOffUI(bool on) { FadePanel(*canvasGroup, on); }

void PartyStatInfoUI::UpdateUI(int unitID) {
  // Kept before the early return below, because the two buttons and the change event read it even
  // when nothing can be drawn.
  selectUnitID_ = unitID;
  // An id of 0 or less means nobody is chosen, and these three parts are hidden.
  for (auto* part : {unitStatObj.get(), &infoBtn->node(), &profileImage->node()}) part->SetActive(unitID > 0);
  auto row = DataManager::GetUnitInfo(unitID);
  auto unit = ZKUserInfo::GetUnitInfo(unitID);
  // Set ahead of the return, so that the mark goes out when the player has no such unit.
  friendshipAwakeObj->SetActive(unit && unit->friendShipStoryClear > 0 &&
                                !ZKUserInfo::IsUnitFriendShipBuffLock(unitID));
  // The rest needs both the table's row and the player's own unit.
  if (!row || !unit) return;
  auto region = DataManagerExtension::GetUnitRegion(*row);
  nameText->SetStringID(row->nameID);
  unitbattlePointText->SetText(Extension::ValueToString(DataManagerExtension::GetBattlePoint(*unit)));
  unitbattlePointText->SetColor(row->DamageType == DamageType::PHYSICAL ? physicalColor.value : magicalColor.value);
  classText->SetPlain(GameTexts::GetUnitClassString(row->classType));
  regionTypeText->SetPlain(GameTexts::GetRegionTypeString(region));
  roleText->SetPlain(GameTexts::GetRoleString(row->Role));
  Run(Icons::LoadClassTypeIconAsync(classIcon, row->classType, "a"));
  Run(Icons::LoadRegionTypeAsync(regionIcon, region, "a"));
  // The role's number is part of the icon's name: role 2 loads equip_set_icon_2. None is left out
  // and the image stays as it was.
  if (row->Role != UnitRole::None)
    Run(Icons::Show(roleImage, Icons::Named("ui/scene/equip", "equip_set_icon_{}", int(row->Role))));
  if (profileImage->unitID != unitID) profileImage->Init(unitID);  // else it would fade in anew
  marks_.Show(unitID, unit->awake);
  revolutionIconObj->SetActive(DataManagerExtension::GetUnitRevolutionState(unit) == Define::RevolutionState::Complete);
}

// Regions ---------------------------------------------------------------------------------------

void RegionCountInfo::Start() {
  Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto&) { UpdateUI(); });
}
void RegionCountInfo::Init(const Ref<RegionFloorInfoScript>& floor) {
  // Kept first, since UpdateUI does nothing while there is no floor; an answer from the server may
  // come before Init.
  floor_ = floor;
  std::array icons{regionIcon.get(), otherRegionIcon1.get(), otherRegionIcon2.get(), otherRegionIcon3.get()};
  // The floor's own region leads and so lands in regionIcon; the others follow in the order of the
  // table. With own region 2 and rows 2, 3, 3, 1 the icons show 2, 3, 1.
  std::vector shown{floor->region};
  for (auto& other : Tables().RegionFloorInfo)  // a region may have several
    if (!std::ranges::count(shown, other->region)) shown.push_back(other->region);
  // Bounded on both sides: a fifth region gets no icon, and with fewer than four the spare icons
  // are not touched.
  for (std::size_t i = 0; i < std::min(icons.size(), shown.size()); ++i)
    Run(Icons::LoadRegionTypeAsync(icons[i], shown[i], "e"));
  UpdateUI();
}
void RegionCountInfo::UpdateUI() {
  if (!floor_) return;
  auto party = ZKUserInfo::GetPartyInfo(floor_->partyType);
  // Without a stored party a default count is shown instead.
  auto count = party ? DataManagerExtension::GetPartyRegionCount(*party, floor_->region, false)
                     : DataManagerExtension::RegionCount();
  regionCountText->SetText(count.region, floor_->regionPartyCount);
  otherRegionCountText->SetText(count.others, floor_->otherRegionPartyCount);
}

void PartyRegionBuffUI::Init(const RegionPartyBuff& buff) {
  Run(Icons::LoadRegionTypeAsync(regionImage, buff.regionType, "a"));
  unitCountText->SetText(buff.regionUnitCount);
  // The table holds ten-thousandths: 1500 becomes 0.15. The cast to double comes before the
  // division, or the fraction would be cut off to 0.
  damageBuffText->SetText(double(buff.statVal1) / 10'000);
  defBuffText->SetText(double(buff.statVal2) / 10'000);
  lifeBuffText->SetText(double(buff.statVal3) / 10'000);
}

// Presets ---------------------------------------------------------------------------------------

void PartyPresetSlotUI::Init(PartyType party, int index) {
  party_ = party;
  // party_ is what a load overwrites, preset_ is where this slot's own units are stored.
  preset_ = DataManagerExtension::GetPartyPresetTypeByIndex(party, index);
  index_ = index;
  node().GetOrAdd<Button>().clicked.SubscribeFirst(0.5, this, [this] { Load(); });
  // Other parties are saved far more widely than presets, so only an answer for a preset, and only
  // in a slot that is shown, leads to a redraw.
  Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto& saved) {
    if (ZKUserInfo::CheckIsPresetParty(*saved) && node().Active()) UpdateUI();
  });
  UpdateUI();
}
void PartyPresetSlotUI::UpdateUI() {
  // Whether anything is stored is asked anew each time; there is no flag that could fall out of
  // step.
  bool stored = bool(ZKUserInfo::GetPartyInfo(preset_));
  indexText->SetText(index_);
  indexText->SetColor(stored ? StoredPreset : EmptyPreset);
  setObj->SetActive(stored);
}
void PartyPresetSlotUI::Load() {
  constexpr int NothingStored = 904001, NothingToChange = 25963;
  auto party = ZKUserInfo::GetPartyInfo(party_), preset = ZKUserInfo::GetPartyInfo(preset_);
  if (!party) return;
  if (!preset) return ShowPush(NothingStored, PushState::DOWN);
  // Formation and pet are compared on their own, so a preset that differs from the party only in
  // its pet is still loaded. If nothing differs, no request is sent.
  if (ExtendedHelper::CompareParty(*preset, *party) && preset->selFormation == party->selFormation &&
      preset->PetID == party->PetID)
    return ShowPush(NothingToChange, 1);
  // The id is changed on a copy, so the stored preset keeps its own.
  auto loaded = CopyInstance(*preset);
  loaded->PartyID = party_;
  asked_.Send(SetPartyReq(loaded));
}
void PartyPresetUI::Init(PartyType party) {
  int index = 0, count = DataManagerExtension::GetPartyPresetCount(party);
  // The index is raised inside the test and so counts from 1. With a count of 4, slots 1 to 4 are
  // shown and filled, while 5 and 6 are hidden and never get an Init.
  for (auto* slot : {&slot1UI, &slot2UI, &slot3UI, &slot4UI, &slot5UI, &slot6UI}) {
    (*slot)->node().SetActive(++index <= count);
    if (index <= count) (*slot)->Init(party, index);
  }
  // The party type is captured by value at Init; the confirmation asks about that party whatever
  // is chosen later.
  saveBtn->clicked.SubscribeFirst(0.5, this, [party] {
    auto arg = New<PBPartyPresetConfirm>();
    arg->partyType = party;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPartyPresetConfirm, arg);
  });
}
