#pragma once
// What the lobby and the rooms of a raid show: its players with their two units each, and the choice of the own ones.
#include "model/rules/item_numbers.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/reward_cell.hpp"

namespace Raids {

inline BossRaidInfo& Info() { return *ZKUserInfo::my.bossRaidInfo; }
int FreeEntries();
Color DifficultyColor(int difficulty);
std::string DifficultyName(int difficulty);                // in its colour
void ShowLevel(ZWTMPro& text, const MultiRaidUserClientData& user);
void ShowUnit(ResourceRewardUI& cell, std::int64_t unitID);  // none: nothing

}  // namespace Raids

// One of the player's units: how strong it is, and of what kind
class RaidUnitUI final : public Component {
 public:
  Link<ResourceRewardUI> profile{this, "profile"};
  Link<ZWTMPro> powerText{this, "powerText"};
  Link<Image> classTypeImage{this, "classTypeImage"}, regionTypeImage{this, "regionTypeImage", Optional},
      elementTypeImage{this, "elementTypeImage", Optional};

  void Show(const Ref<UnitData>& unit);                      // none: hidden
};

// One player in a room
class RaidMemberUI : public Component {
 public:
  Link<Label> nickName{this, "nickName", Optional};
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<ResourceRewardUI> unit1{this, "unit1"}, unit2{this, "unit2"};

  void Show(const MultiRaidUserClientData& user);
};
// Each in his seat; the places of nobody are hidden.
void ShowRaidMembers(const MultiRaidRoomClientData& room, std::initializer_list<const Link<RaidMemberUI>*> seats);

// Which unit takes a place of the party
class BossRaidUnitInfoScrollViewItem final : public BaseScrollViewItem<Ref<UnitData>> {
 public:
  Link<RaidUnitUI> unitUI{this, "unitUI"};
  Link<Node> selectObj{this, "selectObj"}, partyObj{this, "partyObj"};  // chosen; in the party already
  Link<Button> button{this, "button"};
  Ref<UnitData> Info;

  void Init(const Ref<UnitData>& unit, int) override;
  void Select(bool selected);
};
class BossRaidUnitInfoScrollView final : public BaseScrollView<BossRaidUnitInfoScrollViewItem, Ref<UnitData>> {
  void InitFirstItem(BossRaidUnitInfoScrollViewItem& item) override {
    item.button->clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
  }
};
class RaidUnitPicker final : public Component {
 public:
  Link<BossRaidUnitInfoScrollView> units{this, "units"};
  Link<Button> cancelBtn{this, "cancelBtn"}, confirmBtn{this, "confirmBtn"};

  void Pick(int slot);                                     // of the party; until then it is hidden

 private:
  void Start() override;
  void Choose(int unitID);
  void Confirm();
  int slot_ = -1, unitID_ = -1;
};
