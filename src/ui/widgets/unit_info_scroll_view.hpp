#pragma once
// A list of units to choose one from. The screen fills it, marks the units that can't be chosen or stand in a party,
// and watches the choice:
//
//   units->SetItemList(list);
//   units->SetBanUnit(banned);
//   units->selectUnit.Changed().Subscribe(this, [this](int unitID) { ... });
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"
#include "state/party/party_rules.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/awaken_marks.hpp"

class UnitInfoScrollViewItem final : public BaseScrollViewItem<Ref<UnitData>> {
 public:
  UnitInfoScrollViewItem();
  Link<Image> image{this, "image"}, elementIcon{this, "elementIcon"}, regionIcon{this, "regionIcon"},
      rarityIcon{this, "rarityIcon"};
  Link<ZWTMPro> nameTxt{this, "nameTxt"}, powerTxt{this, "powerTxt"}, levelText{this, "levelText"};
  Link<Image> transcendObj{this, "transcendObj"};        // copied for each awakening
  Link<Image> gradPossibleObj{this, "gradPossibleObj"};  // for each that the player's pieces are enough for
  Link<Node> iconRevolutionObj{this, "iconRevolutionObj"};
  Link<Image> friendShipAwakeIcon{this, "friendShipAwakeIcon"};
  Link<Node> friendShipAwakeSelectObj{this, "friendShipAwakeSelectObj"};
  Link<Node> levelObj{this, "levelObj"};
  Setting<bool> showLevelUI{this, "showLevelUI", true};
  Setting<bool> showGradPossibleUI{this, "showGradPossibleUI", true};
  Setting<bool> showFriendShipAwakeSelect{this, "showFriendShipAwakeSelect", false};

  Link<Node> selectObj{this, "selectObj"};
  Links<Node> selectInvisibleList{this, "selectInvisibleList"};  // hidden while it is selected
  Setting<Vec2> selectSize{this, "selectSize"};                  // what it grows to then; zero: it doesn't

  // The bookmark; there is a second button for the selected unit.
  Link<Button> bookmarkButton{this, "bookmarkButton"}, bookmarkButtonFromSelectObj{this, "bookmarkButtonFromSelectObj"};
  Link<Node> bookmarkOnIcon{this, "bookmarkOnIcon"}, bookmarkOffIcon{this, "bookmarkOffIcon"};
  Link<Node> bookmarkOnIconFromSelectObj{this, "bookmarkOnIconFromSelectObj"};
  Link<Node> bookmarkOffIconFromSelectObj{this, "bookmarkOffIconFromSelectObj"};

  // Marks. They stay until they are set again, or another unit is shown here.
  Link<Node> partyInObj{this, "partyInObj"}, banPartyObj{this, "banPartyObj"},
      otherBossUsedPartyObj{this, "otherBossUsedPartyObj"};
  Link<Node> otherPartyObj{this, "otherPartyObj"}, specialEffectObj{this, "specialEffectObj"};
  Link<Node> mainBackUpPartyObj{this, "mainBackUpPartyObj"}, mainPartyText{this, "mainPartyText"},
      backUpPartyText{this, "backUpPartyText"};
  Link<ZWTMPro> otherTeamText{this, "otherTeamText"}, noteText{this, "noteText", Optional};
  void PartyIn(bool in = true) { Show(partyInObj, in); }
  void PartyOut() { PartyIn(false); }
  void SetDark(bool dark);
  void SetOtherParty(bool set, int otherTeam = 0, int otherTeam2 = 0);  // the numbers of up to two teams
  void SetBan(bool set) { Show(banPartyObj, isBan_ = set); }
  void SetOtherBossUsed(bool set) { Show(otherBossUsedPartyObj, isOtherBossUsed_ = set); }
  void SetRegionNone();  // can't be chosen if it is of no region
  void SetSpecialEffect(bool set);
  void SetMainBackupParty(bool set, int party = 0);  // 1: the main party, 2: its backup
  void SetNote(int text);                            // what else the screen has to say about it; 0: nothing
  void SetLocked(int reason);                        // nothing but who it is, and why it isn't there
  void ClearMarks();
  int Refusal() const;                               // what to tell who taps it; 0: it can be chosen

  Ref<UnitData> info;
  void Init(const Ref<UnitData>& unit, int index) override;
  void Refresh();  // as the player has it now
  void SetSelected(bool selected);
  bool GetSelected() const { return isSelect_; }

 private:
  void Awake() override;
  void Start() override;
  void ShowNumbers();
  void ShowBookmark();
  void ToggleBookmark();
  static void Show(const Link<Node>& mark, bool shown) {
    if (mark) mark->SetActive(shown);
  }

  GrowingStars stars_{transcendObj, gradPossibleObj};
  Vec2 originSize_;
  int index_ = 0;
  bool isSelect_ = false, isDark_ = false, isOtherParty_ = false, isBan_ = false, isRegionNone_ = false,
       isOtherBossUsed_ = false;
  bool isSpecial_ = false;
};

class UnitInfoScrollView final : public BaseRemindScrollView<UnitInfoScrollViewItem, Ref<UnitData>> {
 public:
  using UnitIDs = std::vector<int>;
  using Team = ZKUserInfo::TeamMember;
  Setting<bool> bUseSelect{this, "bUseSelect", true};  // else the screen itself selects, as for several units
  Value<int> selectUnit = -1;                          // the id; -1: none

  void SetParty(const UnitIDs& units);
  // Without any unit these leave the marks as they are.
  void SetDarkUnit(const UnitIDs& units);  // adds to those that are dark
  void SetOtherPartyUnit(const std::vector<Team>& teams);
  void SetBanUnit(const UnitIDs& units) { Mark(units, &Item::SetBan); }
  void SetOtherBossedUsedUnit(const UnitIDs& units) { Mark(units, &Item::SetOtherBossUsed); }
  void SetSpecialUnit(const UnitIDs& units) { Mark(units, &Item::SetSpecialEffect); }
  void SetMainBackUpPartyUnit(const UnitIDs& main, const UnitIDs& backUp);
  void SetRegionNone();

  UnitInfoScrollViewItem* Find(int unitID) const;  // none when it isn't listed
  UnitInfoScrollViewItem* GetSelectUnitViewItem() const { return Find(selectUnit); }
  void ItemUpudateUI(int unitID);  // as the player has it now
  void SetScrollViewRectClear();   // back to the top
  void KeepSelectedInView();       // from now on, whenever it is filled

 private:
  using Item = UnitInfoScrollViewItem;
  void Mark(const UnitIDs& units, void (Item::*set)(bool));
  Task<> ShowSelected();
  void Start() override;
  void InitFirstItem(UnitInfoScrollViewItem& item) override;
  void InitItem(UnitInfoScrollViewItem& item, const Ref<UnitData>& unit, int index) override;
};
