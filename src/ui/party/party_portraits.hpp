#pragma once
// A member of a party as a portrait: the player's own, or another player's as the server sent it. They are drawn
// when they are told to:
//
//   Link<PartyUnitProfileUI> member{this, "member"};     its `index` says which member it is, from 1
//   member->MyUnitInit(PartyType::RankerWar);
//   member->Init(*opponent);
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/awaken_marks.hpp"
#include "ui/widgets/item_icon.hpp"

class PartyUnitProfileUI final : public Component {
 public:
  Link<ResourceIconUI> profileIcon{this, "profileIcon"};
  Link<ZWTMPro> levelText{this, "levelText", Optional};
  Link<Image> regionIcon{this, "regionIcon", Optional};
  Setting<int> index{this, "index", 1};

  void Init(const UserFullData& player);
  void MyUnitInit(Defines::PartyType party);  // hidden without a unit
  // Awake -1: the player's level; exp -1: none.
  void UpdateUI(int unitID, int awake = -1, int overcome = 0, std::int64_t exp = -1);
  void Off();

 private:
  void ShowRegion(int unitID);
  Defines::UnitRegionType regionType_{};      // that another player chose for his unit
};

class PartyUnitProfileAwakenUI final : public Component {
 public:
  Link<ResourceIconUI> profileIcon{this, "profileIcon"};
  Link<ZWTMPro> levelText{this, "levelText", Optional};
  Link<Image> transcendObj{this, "transcendObj"};
  Link<Node> unitInfoParent{this, "unitInfoParent"}, noneParent{this, "noneParent"};
  Setting<int> index{this, "index", 1};
  Setting<bool> bUseNoneObj{this, "bUseNoneObj", false};  // an empty place has a picture of its own

  void MyUnitInit(const Party& party);        // of the player's units
  void UpdateUI(int unitID, int awake = -1, int overcome = 0, std::int64_t exp = -1);
  void Off() { ShowUnit(false); }

 private:
  void ShowUnit(bool shown);
  AwakenMarks marks_{transcendObj};
};

// Anything that has an item number, with the level of a player.
class UnitProfileUI final : public Component {
 public:
  Link<ResourceIconUI> profileUI{this, "profileUI"};
  Link<ZWTMPro> levelText{this, "levelText", Optional}, nameText{this, "nameText", Optional};
  void Init(std::int64_t itemType, std::int64_t exp);
};
