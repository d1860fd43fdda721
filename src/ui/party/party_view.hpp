#pragma once
// The player's party of one type as entry screens show it. A touch on any place opens the editor for it:
//
//   Link<PartyInfoViewUI> infoUI{this, "infoUI"};
//   if (co_await ZKUserInfo::EnsureParty(type)) infoUI->Init(type);
//
// Its header follows the player's state; a change of its members shows at the next Init, which the screen calls on
// OnSetPartyAck.
#include "model/popups/party.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/awaken_marks.hpp"
#include "ui/widgets/item_icon.hpp"

// A skill that the party's protagonist owes to a friend. An empty place leads to the editor.
class FriendShipSkillViewUI final : public Component {
 public:
  Link<Node> addObj{this, "addObj"}, skillObj{this, "skillObj"};
  Link<Image> regionIcon{this, "regionIcon"}, profile{this, "profile"};
  Setting<Defines::ZubEquipSkillSlot> index{this, "index"};
  bool movePartyPopup = true;

  void Init(Defines::PartyType party, std::int64_t dungeonID = -1);       // the player's own
  void Init(Defines::PartyType party, const UserFullData& player);        // another player's

 private:
  void Start() override;
  void ShowOwn();
  void Show(int skillID);
  void Touch();

  Ref<SkillinfoScript> skill_;
  Ref<PBPartyInfo> editor_ = New<PBPartyInfo>();
  bool own_ = false;
};

class PartySlotViewInfoUI final : public Component {
 public:
  Link<Node> slotObj{this, "slotObj"}, emptyObj{this, "emptyObj", Optional};
  Link<Image> elementIcon{this, "elementIcon"}, regionIcon{this, "regionIcon"}, profile{this, "profile"};
  Link<Image> transcendObj{this, "transcendObj"};
  Link<ZWTMPro> levelText{this, "levelText"}, battlePowerText{this, "battlePowerText", Optional};
  Link<Node> revolutionIconObj{this, "revolutionIconObj", Optional},
      specialEffectObj{this, "specialEffectObj", Optional};
  Setting<int> index{this, "index", 0};                      // from 0
  Setting<float> profileHeight{this, "profileHeight", -10};  // of the portrait in its place

  void Init(Defines::PartyType party, std::int64_t dungeonID);
  void SetSpecialEffect(int marked);
  void SetSpecialUnitList(const List<int>& units) { editor_->specialUnitList = units; }

 private:
  void Start() override;
  void UpdateUI();
  Task<> LoadPortrait(int unitID);

  Ref<UnitData> unit_;
  Ref<PBPartyInfo> editor_ = New<PBPartyInfo>();
  AwakenMarks marks_{transcendObj};
};

class PartyInfoViewUI final : public Component {
 public:
  Link<ZWTMPro> teamBattlePointText{this, "teamBattlePointText"};
  Link<PartySlotViewInfoUI> slot1{this, "slot1"}, slot2{this, "slot2"}, slot3{this, "slot3"}, slot4{this, "slot4"};
  Link<PartySlotViewInfoUI> slot5{this, "slot5"}, slot6{this, "slot6"};
  Link<FriendShipSkillViewUI> passive1{this, "passive1"}, passive2{this, "passive2"};
  Link<FriendShipSkillViewUI> active1{this, "active1"}, active2{this, "active2"}, active3{this, "active3"},
      active4{this, "active4"}, active5{this, "active5"};
  Link<ZWTMPro> formLevelText{this, "formLevelText", Optional}, formNameText{this, "formNameText", Optional};
  Link<Node> petobj{this, "petobj"}, defaultPetIconObj{this, "defaultPetIconObj", Optional};
  Link<ResourceIconUI> peticontUI{this, "peticontUI"};
  Link<ZWTMPro> petName{this, "petName"};
  Setting<int> slotOffsetx{this, "slotOffsetx", 230}, slotOffsety{this, "slotOffsety", 160};

  // With `checkSkills`, as on the first showing, a protagonist without skills here takes those of the story's party.
  void Init(Defines::PartyType party, bool checkSkills = true, std::int64_t dungeonID = -1);
  void SetSpecialEffect(int slot);  // marks that one; -1: none
  void SetSpecialUnitList(const List<int>& units);  // with a bonus: the editor lists them first

 private:
  using SlotView = PartySlotViewInfoUI;
  void Awake() override;
  void Start() override;
  std::vector<SlotView*> Slots() const;
  std::array<FriendShipSkillViewUI*, 7> Skills() const;
  std::size_t SlotCount() const;
  void Place();
  void UpdateUI();
  void ShowPet(int petID);

  Defines::PartyType partyID_ = Defines::PartyType::UNKNOWN;
};
