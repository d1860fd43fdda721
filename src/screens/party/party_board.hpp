/*
 * Declares the board of the party editor with its backup places and its pet. Each part is handed
 * the same editor through Init and from then on follows the party chosen there. The board passes
 * the editor on to its parts, while each part keeps its own small state, such as the unit or pet
 * it shows, to decide what a touch or a change means.
 */
#pragma once
// The upper half of the party editor: who stands where, what the party is worth, its pet, its formation and the
// skills of its protagonist.
#include "core/request_guard.hpp"
#include "screens/party/party_skills.hpp"
#include "screens/party/party_slot.hpp"
#include "ui/party/party_portraits.hpp"

// A place behind the party, from which somebody steps in during the fight.
class BackUpPartySlotInfoUI final : public Component {
 public:
  Link<PartyUnitProfileUI> partyUnitProfile{this, "partyUnitProfile"};
  Link<ZWTMPro> indexText{this, "indexText"};
  Link<Node> addObj{this, "addObj"}, swapObj{this, "swapObj"}, removeObj{this, "removeObj"};
  // Counts from 0 and names the place in the backup data that this slot reads and writes, so each
  // slot needs its own.
  Setting<int> index{this, "index", 0};
  void Init(IPopupPartyManage& editor);

 private:
  // What a touch would do with the chosen unit: put it here, take it away, or put it in place of
  // the one here. With NONE, a touch only chooses the unit that stands here.
  enum class STATE { NONE, ADD, REMOVE, SWAP };
  void ShowUnit();
  STATE StateFor(int chosen) const;
  void ChangeState(STATE state);
  void Touch();

  IPopupPartyManage* editor_ = nullptr;
  // The unit shown here, or 0 if the place is empty.
  int here_ = 0;
  STATE state_ = STATE::NONE;
  RequestGuard asked_{this};
};

// Shows the pet of the chosen party. The figure and the sound load in the background, and a result
// is used only while its pet is still the one wanted.
class PartyPetSpine final : public Component {
 public:
  Link<Figure> graphic{this, "graphic"};
  Link<ZWTMPro> nameText{this, "nameText"};
  Link<Particles> partyChangeParticle{this, "partyChangeParticle", Optional};
  void Init(IPopupPartyManage& editor);

 private:
  void Show(int petID);
  Task<> Load(Ref<PetInfoScript> pet);
  // Starts at -1 and not at 0, which stands for no pet, so that the first party counts as a change
  // even if it has none.
  int petID_ = -1;
};

class PartyInfoUI final : public Component {
 public:
  Link<ZWTMPro> levelText{this, "levelText"}, teamBattlePointText{this, "teamBattlePointText"};
  // Numbered in the order of the places in a formation. Party types with fewer places use the
  // first ones and hide the rest.
  Link<PartySlotInfoUI> slot1{this, "slot1"}, slot2{this, "slot2"}, slot3{this, "slot3"}, slot4{this, "slot4"},
      slot5{this, "slot5"}, slot6{this, "slot6"};
  // Holds the backup places and is hidden for party types that have none. Those places are then
  // never given an editor.
  Link<Node> backUpSlotObj{this, "backUpSlotObj"};
  Link<BackUpPartySlotInfoUI> backUpSlot1{this, "backUpSlot1"}, backUpSlot2{this, "backUpSlot2"},
      backUpSlot3{this, "backUpSlot3"}, backUpSlot4{this, "backUpSlot4"}, backUpSlot5{this, "backUpSlot5"},
      backUpSlot6{this, "backUpSlot6"};
  Link<PartyPetSpine> petSlot{this, "petSlot"};
  Link<Node> banUnitObj{this, "banUnitObj"};
  Link<ResourceIconUI> banUnit1{this, "banUnit1"}, banUnit2{this, "banUnit2"};
  Link<FriendShipSkillSlotUI> activeSkill1{this, "activeSkill1"}, activeSkill2{this, "activeSkill2"},
      activeSkill3{this, "activeSkill3"}, activeSkill4{this, "activeSkill4"}, activeSkill5{this, "activeSkill5"},
      passiveSkill1{this, "passiveSkill1"}, passiveSkill2{this, "passiveSkill2"};
  Link<ZWTMPro> formLevelText{this, "formLevelText"}, formNameText{this, "formNameText"};
  Link<Image> formImage{this, "formImage"};
  Link<Button> classTypeBtn{this, "classTypeBtn"};
  Link<Button> friendShipSkillHelpBtn{this, "friendShipSkillHelpBtn"};
  Link<Node> friendShipSkillHelpObj{this, "friendShipSkillHelpObj"};
  // The distances handed to the formation layout as its offset, in x and y.
  Setting<int> slotOffsetx{this, "slotOffsetx", 230}, slotOffsety{this, "slotOffsety", 160};

  // Must come before any touch on the skills, since their handlers use the editor stored here.
  void Init(IPopupPartyManage& editor);
  void CloseFriendSkill();                           // ends the choice of a skill
  void FriendShipUIOff();                            // the same, when the editor knows already
  void PlayPartyRegionBuffEffect(Defines::UnitRegionType region);

 private:
  void Start() override;
  std::array<PartySlotInfoUI*, 6> Slots() const;
  std::array<BackUpPartySlotInfoUI*, 6> BackUpSlots() const;
  std::array<FriendShipSkillSlotUI*, 7> Skills() const;
  void ShowBanned();
  void ShowClassBuff();
  void SetPosition();
  // Redraws the values that change with levels, units and pet jewels. It moves nobody, which is
  // left to SetPosition.
  void UpdateUI();
  void InitSkills();
  void TouchSkill(FriendShipSkillSlotUI& slot);

  IPopupPartyManage* editor_ = nullptr;
  // UNKNOWN until the editor has reported a party, and UpdateUI does nothing before that.
  Defines::PartyType party_ = Defines::PartyType::UNKNOWN;
  // The skill slot touched first, whose skill a second touch can move, or null when no choice is
  // under way.
  Handle<FriendShipSkillSlotUI> selected_;
};
