#pragma once
// A place on the editor's board: who stands there, and what a touch would do with the unit that is chosen.
#include "engine/world/figure.hpp"
#include "engine/world/particles.hpp"
#include "screens/party/party_editor.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/awaken_marks.hpp"

class PartySlotInfoUI final : public Component {
 public:
  Link<Figure> graphic{this, "graphic"};
  Link<Node> selectObj{this, "selectObj"}, noneSelectObj{this, "noneSelectObj"};  // with somebody on it, and empty
  Link<Image> selectTileImage{this, "selectTileImage"}, noneSelectTileImage{this, "noneSelectTileImage"};
  Link<Node> addObj{this, "addObj"}, swapBtn{this, "swapBtn"};
  Link<Button> removeBtn{this, "removeBtn"};
  Link<Image> elementIcon{this, "elementIcon"}, regionIcon{this, "regionIcon"}, damageTypeIcon{this, "damageTypeIcon"};
  Link<ZWTMPro> nameText{this, "nameText"}, battlePowerText{this, "battlePowerText"};
  Setting<Color> physicalColor{this, "physicalColor"}, magicalColor{this, "magicalColor"};
  Link<Image> transcendObj{this, "transcendObj"};
  Link<Node> petBuffNormal{this, "petBuffNormal"}, petBuffBoss{this, "petBuffBoss"}, petBuffPvp{this, "petBuffPvp"};
  Link<Particles> partyChangeParticle{this, "partyChangeParticle", Optional};
  Link<Particles> partyRegionBuffEffect{this, "partyRegionBuffEffect", Optional};
  Link<Node> friendshipAwakeObj{this, "friendshipAwakeObj"};
  Link<Node> revolutionIconObj{this, "revolutionIconObj", Optional},
      otherBossUsedObj{this, "otherBossUsedObj", Optional};
  Setting<int> index{this, "index", 0};
  Setting<float> figureScale{this, "figureScale", 1};

  void Init(IPopupPartyManage& editor);
  void SetPet(int petID);
  void UpdateBattlePoint();
  void SetRow(Define::EPARTY_FORMATION row);  // the ground shows which row of the formation it is
  void PlayPartyRegionBuffEffect(Defines::UnitRegionType region);

  // What a touch would do with the chosen unit
  struct Marks {
    bool remove = false, add = false, swap = false;
    bool operator==(const Marks&) const = default;
  };
  struct Situation {
    int here = 0, chosen = 0;                 // units; 0: none
    bool fixedHere = false, fixedChosen = false, chosenInParty = false;
  };
  static Marks MarksFor(const Situation& now);

 private:
  void Start() override;
  void ShowParty(Defines::PartyType type);
  void ShowMarks(int chosen);
  void Touch();
  void UpdateUI();
  void Reread(int unitID);
  Task<> LoadFigure(Ref<UnitInfoScript> unit);
  bool ChosenWaitsInBackup() const;
  int Here() const { return unit_ ? unit_->UnitID : 0; }

  IPopupPartyManage* editor_ = nullptr;       // outlives its parts
  Ref<UnitData> unit_;
  int petID_ = 0;
  AwakenMarks marks_{transcendObj};
};
