#pragma once
// The friendship skills that a party's protagonist brings along: their places on the editor's board, and the list to
// fill one from.
#include "screens/party/party_editor.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "engine/ui/controls.hpp"

int SkillSlotName(Defines::ZubEquipSkillSlot slot);  // a text
void ShowSkillSlotOpens(int level);                  // to who touches a place that is still locked

class FriendShipSkillSlotUI final : public Component {
 public:
  Link<Node> selectObj{this, "selectObj"}, skillObj{this, "skillObj"};
  Link<Image> skillIcon{this, "skillIcon"}, regionIcon{this, "regionIcon"};
  Link<Node> lockObj{this, "lockObj"};
  Link<ZWTMPro> lockText{this, "lockText"};
  Link<Node> swapObj{this, "swapObj"};
  Link<Button> removeBtn{this, "removeBtn"};
  Setting<Defines::ZubEquipSkillSlot> slotID{this, "slotID"};

  void Init(int zubID, Defines::PartyType party);
  void ShowLock();                           // until the player has the level
  void Select();
  void DeSelect() { selectObj->SetActive(false); }
  void InterractOn();                        // another place with a skill is chosen: the two could change places
  void InterractOff();
  bool IsOpenSkill() const { return open_; }
  int GetOpenSkillLevel() const { return openLevel_; }
  const Ref<SkillinfoScript>& GetSkillData() const { return skill_; }
  bool SameKind(const FriendShipSkillSlotUI& other) const;

 private:
  Ref<SkillinfoScript> skill_;
  bool open_ = false;
  int openLevel_ = 0;
};

// Such a place outside the board: it follows the editor's party and the place that is chosen there.
class FriendShipSkillUI final : public Component {
 public:
  Link<Node> selectObj{this, "selectObj"}, addObj{this, "addObj"}, skillObj{this, "skillObj"};
  Link<Image> regionIcon{this, "regionIcon"}, profile{this, "profile"};
  Link<Button> removeBtn{this, "removeBtn"};
  Link<Node> skillUpAbleObj{this, "skillUpAbleObj"}, skillLockObj{this, "skillLockObj"};
  Link<ZWTMPro> skillLockText{this, "skillLockText"};
  Link<Node> skillEquipObj{this, "skillEquipObj"}, skillSwapObj{this, "skillSwapObj"};
  Setting<Defines::ZubEquipSkillSlot> index{this, "index"};

  void Init(IPopupPartyManage& editor);

 private:
  void Awake() override;
  void ShowParty(Defines::PartyType party);
  void ShowMarks(Defines::ZubEquipSkillSlot chosen);
  Ref<SkillinfoScript> skill_;
  bool open_ = false;
  int openLevel_ = 0;
};

class FriendShipSkillScrollViewItem final : public BaseScrollViewItem<Ref<SkillinfoScript>> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, titleDesc{this, "titleDesc"}, levelText{this, "levelText"};
  Link<Image> regionIcon{this, "regionIcon"}, profile{this, "profile"}, frame{this, "frame"}, lockImg{this, "lockImg"};
  Link<Node> selectObj{this, "selectObj"}, skillUpAbleObj{this, "skillUpAbleObj"},
      equipedSkillObj{this, "equipedSkillObj"};
  Link<Button> friendShipMoveBtn{this, "friendShipMoveBtn"};

  Ref<SkillinfoScript> infoScript;
  bool bDark = false;                        // not learnt yet
  void Init(const Ref<SkillinfoScript>& skill, int index) override;

 private:
  void Start() override;
  void ShowBook();                           // that the player could learn it from
};

class FriendShipSkillScrollView final : public BaseScrollView<FriendShipSkillScrollViewItem, Ref<SkillinfoScript>> {
 public:
  Value<int> selectSkill = -1;

  void Init(IPopupPartyManage& editor) { editor_ = &editor; }
  void SetEquip(const std::vector<int>& skills);

 private:
  void Start() override;
  void InitFirstItem(FriendShipSkillScrollViewItem& item) override;
  Task<> OfferGrowth(int question, Ref<SkillinfoScript> skill);  // where the protagonist learns it
  IPopupPartyManage* editor_ = nullptr;
};
