/*
 * Declares the components that PartyPresetUI, the unit panel and the region panels are made of.
 * Each finds its parts by Link names and gets its subject through Init. PartyPresetUI has no state
 * of its own and passes the party on to its slots, which remember it for a later load.
 */
#pragma once
// What stands beside the editor's board: the chosen unit, the rules of a region's floor, what the party gains from its
// regions, and its presets.
#include "core/request_guard.hpp"
#include "screens/party/party_editor.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/awaken_marks.hpp"
#include "ui/widgets/unit_profile.hpp"

// Shows one unit, named only by its id; the unit's data is looked up again at each redraw, so no
// stale record is kept here.
class PartyStatInfoUI final : public Component {
 public:
  Link<CanvasGroup> canvasGroup{this, "canvasGroup"};
  Link<Node> unitStatObj{this, "unitStatObj"};
  Link<ZWTMPro> nameText{this, "nameText"}, unitbattlePointText{this, "unitbattlePointText"};
  Link<ZWTMPro> classText{this, "classText"}, regionTypeText{this, "regionTypeText"}, roleText{this, "roleText"};
  Link<Image> classIcon{this, "classIcon"}, regionIcon{this, "regionIcon"}, roleImage{this, "roleImage"};
  Setting<Color> physicalColor{this, "physicalColor"}, magicalColor{this, "magicalColor"};
  Link<ResourceProfileUI> profileImage{this, "profileImage"};
  Link<Button> infoBtn{this, "infoBtn"}, equipPresetBtn{this, "equipPresetBtn"};
  Link<Image> transcendObj{this, "transcendObj"};
  Link<Node> friendshipAwakeObj{this, "friendshipAwakeObj"}, revolutionIconObj{this, "revolutionIconObj"};

  void Init(IPopupPartyManage& editor);
  void SetOnOffUI(bool on);

 private:
  void Start() override;
  void UpdateUI(int unitID);
  // 0 until somebody is chosen. Change events for other units are ignored by comparing with it.
  int selectUnitID_ = 0;
  // Has to stay below transcendObj: members are built in the order of declaration, and this one is
  // made from it.
  AwakenMarks marks_{transcendObj, Icons::GradeSize::M};
};

// How many of the floor's own region and of the others stand in its party.
class RegionCountInfo final : public Component {
 public:
  Link<Image> regionIcon{this, "regionIcon"};
  Link<Image> otherRegionIcon1{this, "otherRegionIcon1"}, otherRegionIcon2{this, "otherRegionIcon2"},
      otherRegionIcon3{this, "otherRegionIcon3"};
  Link<ZWTMPro> regionCountText{this, "regionCountText"}, otherRegionCountText{this, "otherRegionCountText"};
  void Init(const Ref<RegionFloorInfoScript>& floor);

 private:
  void Start() override;
  void UpdateUI();
  // Empty until Init, and UpdateUI returns early as long as it is.
  Ref<RegionFloorInfoScript> floor_;
};

// What a party gains because several of its units come from one region.
class PartyRegionBuffUI final : public Component {
 public:
  Link<Image> regionImage{this, "regionImage"};
  Link<ZWTMPro> unitCountText{this, "unitCountText"}, damageBuffText{this, "damageBuffText"},
      defBuffText{this, "defBuffText"}, lifeBuffText{this, "lifeBuffText"};
  void Init(const RegionPartyBuff& buff);
};

// One numbered preset of a party. Whether it is stored shows in the colour of its number and in
// setObj; a touch asks the server to put it in the party's place.
class PartyPresetSlotUI final : public Component {
 public:
  Link<ZWTMPro> indexText{this, "indexText"};
  Link<Node> setObj{this, "setObj"};
  void Init(Defines::PartyType party, int index);

 private:
  void Load();
  void UpdateUI();
  // The party that is edited, and the type under which this slot's preset is stored.
  Defines::PartyType party_{}, preset_{};
  // Counts from 1 and is shown to the player as it is.
  int index_ = 0;
  RequestGuard asked_{this};
};

// Has six slots at most; those beyond the party's number of presets are hidden, so a higher number
// needs more links here and in Init's loop.
class PartyPresetUI final : public Component {
 public:
  Link<PartyPresetSlotUI> slot1UI{this, "slot1UI"}, slot2UI{this, "slot2UI"}, slot3UI{this, "slot3UI"},
      slot4UI{this, "slot4UI"}, slot5UI{this, "slot5UI"}, slot6UI{this, "slot6UI"};
  Link<Button> saveBtn{this, "saveBtn"};
  void Init(Defines::PartyType party);
};
// Colours of a slot's number, with and without a stored preset.
constexpr Color StoredPreset = {1, 0.83f, 0.44f, 1}, EmptyPreset = {0.95f, 0.92f, 0.84f, 1};
