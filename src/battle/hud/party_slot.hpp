#pragma once
// One place of a party over the fight: who stands there, how he does, and what he uses at the moment. Three layouts
// share it: a portrait (IngamePartyUI), a portrait with skills that is the unit's skill button, too
// (IngamePartyUIVer2), and the same in small without any input (IngamePartyUIVer2Mini).
#include "battle/hud/effect_icons.hpp"
#include "battle/hud/sides.hpp"
#include "ui/widgets/canvas_fit.hpp"

class PartySlot : public Component {
 public:
  Setting<int> playerIndex{this, "playerIndex", -1};   // whose party; -1: the player's
  Setting<int> unitIndex{this, "unitIndex"};
  Link<Image> profile{this, "profile"}, hpProgress{this, "hpProgress"};
  Link<MaterialChanger> profilerMaterialChanger{this, "profilerMaterialChanger"};
  Link<ZWTMPro> levelText{this, "levelText", Optional};
  Link<Image> elementTypeImg{this, "elementTypeImg", Optional};
  Link<BuffDebuffUI> buffDebuffUI{this, "buffDebuffUI", Optional};
  Link<Node> ccIconParent{this, "ccIconParent", Optional};
  Link<CCIconUI> ccIcon{this, "ccIcon", Optional};
  Link<Node> skillIconParent{this, "skillIconParent", Optional};
  Link<Node> crownImage{this, "crownImage", Optional};

  UnitRef targetUnit;                                  // none while he is missing or down

 protected:
  void Start() override;
  virtual void ShowSlot(int unitID) = 0;               // somebody else has the place
  virtual void Take(UnitLogic& unit);                  // he lives, and is followed from now on
  virtual void Follow(UnitLogic& unit) = 0;            // each frame
  virtual void Fell() = 0;
  virtual void ShowSkill(UnitLogic& unit, EUNIT_STATE state) = 0;  // where he begins one
  void Flip(Image& to);                                // the portrait turns over to the skill, and back after a while
  void Release();
  template <class T>
  static void Show(const Link<T>& part, bool shown) {  // if this layout has it
    if (!part) return;
    if constexpr (std::is_same_v<T, Node>) part->SetActive(shown);
    else part->node().SetActive(shown);
  }

  Face<IGameData> scene_;
  Handle<DungeonPlayerInfo> side_;

 private:
  void Bind();
  void Update() override;
  void Watch(UnitLogic& unit);
  void ShowControl(UnitLogic& unit);
  Task<> TurnTo(Image& to);
  void StopFlip();

  int unitID_ = -1;
  EUNIT_STATE state_{};
  CcType control_{};
  Handle<Image> skill_;
  CancelSource flip_;
};
