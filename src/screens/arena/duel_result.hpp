#pragma once
// After a duel: who has won it, what each unit did, and who of the player's party fell. A mode adds what the duel has
// changed.
#include "state/arena/series.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/unit_profile.hpp"

// A unit with its share of its side's damage, dealt and taken. They grow after a while.
class BattleResultUnitInfo final : public Component {
 public:
  Link<ResourceIconUI> profileIcon{this, "profileIcon"};
  Link<Node> perObj{this, "perObj"};                         // holds the rest
  Link<ZWTMPro> attackPer{this, "attackPer"}, deffencePer{this, "deffencePer"};
  Link<Image> attackPerGague{this, "attackPerGague"}, deffencePerGague{this, "deffencePerGague"};

  void Init(const LocalTempUnitBattleLog& log, float delay);

 private:
  Task<> Grow(LocalTempUnitBattleLog log, float delay);
};

class DuelResult : public PopupBase {
 public:
  Link<CanvasGroup> winLoseObj{this, "winLoseObj"};
  Link<Node> winText{this, "winText"}, loseText{this, "loseText"};
  Link<Label> myNickName{this, "myNickName"}, enemyNickName{this, "enemyNickName"};
  Link<BattleResultUnitInfo> myUnitOrigin{this, "myUnitOrigin"}, enemyUnitOrigin{this, "enemyUnitOrigin"};
  Link<ResourceProfileUI> profileImage1{this, "profileImage1"}, profileImage2{this, "profileImage2"},
      profileImage3{this, "profileImage3"}, profileImage4{this, "profileImage4"},
      profileImage5{this, "profileImage5", Optional};
  Link<UIOpenAni> rightUI{this, "rightUI"};
  Link<Node> lockObj{this, "lockObj"};                       // covers all until everything has been told
  Link<Button> closeBtn{this, "closeBtn"};
  Setting<float> infoDelay{this, "infoDelay", 1.3f}, leftMove{this, "leftMove", 0.5f};
  Setting<Vec2> selectSize{this, "selectSize", {88, 120}};   // of the pictures, once more is told

 protected:
  void Show(Defines::PartyType party);
  Task<> Reveal();                                           // until the mode's own part can begin
  static LocalTempArena& Duel() { return EnsureChosen<LocalTempArena>(); }
  bool isWin = false;

 private:
  Copies<BattleResultUnitInfo> mine_{myUnitOrigin}, theirs_{enemyUnitOrigin};
};
