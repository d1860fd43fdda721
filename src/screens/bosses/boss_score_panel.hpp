/*
 * Declares the panel as a set of links to its scene nodes, an Init for the boss and the isOver
 * event. The owner activates the panel, calls Init for every choice and listens to isOver; it also
 * handles rankRewardBtn, which the panel leaves alone. The private methods redraw one part each,
 * so that an answer from the server need not refresh everything.
 */
#pragma once
// Everything about the boss whom the player has chosen, and the way into the fight.
#include "core/request_guard.hpp"
#include "screens/bosses/boss_score_ranking.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/party/party_view.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/user_profile.hpp"

// One phase of the boss, with the training floor that opens it.
class BossScorePhaseInfoScrollViewItem final : public BaseScrollViewItem<Ref<BossScorePhaseInfoScript>> {
 public:
  Link<ZWTMPro> phaseText{this, "phaseText"}, floorText{this, "floorText"};
  void Init(const Ref<BossScorePhaseInfoScript>& phase, int) override;
};
class BossScorePhaseInfoScrollView final
    : public BaseScrollView<BossScorePhaseInfoScrollViewItem, Ref<BossScorePhaseInfoScript>> {};

class BossScoreDungeonMainUI final : public Component {
 public:
  Link<Image> back{this, "back"}, rewardBack{this, "rewardBack"}, dayScoreBack{this, "dayScoreBack"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"}, remainTimeText{this, "remainTimeText"};
  Link<ZWTMPro> myDayScoreText{this, "myDayScoreText"}, myDayPhaseText{this, "myDayPhaseText"};
  Link<BossRewardList> dayRewardDetailscrollView{this, "dayRewardDetailscrollView"};
  Link<BossScorePhaseInfoScrollView> bossScorePhaseInfoScrollView{this, "bossScorePhaseInfoScrollView"};
  Link<UserProfileUI> profile{this, "profile"};
  Link<Label> myGuildNameText{this, "myGuildNameText"};
  Link<ZWTMPro> myRankText{this, "myRankText"}, myScoreText{this, "myScoreText"}, myPhaseText{this, "myPhaseText"};
  Link<BossRankList> rankScrollView{this, "rankScrollView"};  // the first three
  Link<PartyInfoViewUI> mainParty{this, "mainParty"};
  Link<Node> backUpPartyObj{this, "backUpPartyObj"};
  Link<Node> mainPartyTextObj{this, "mainPartyTextObj"}, backUpPartyTextObj{this, "backUpPartyTextObj"};
  // As many of these show as the boss has places in reserve; the rest are hidden.
  Link<PartyUnitProfileUI> backUpPartySlot1{this, "backUpPartySlot1"}, backUpPartySlot2{this, "backUpPartySlot2"},
      backUpPartySlot3{this, "backUpPartySlot3"}, backUpPartySlot4{this, "backUpPartySlot4"},
      backUpPartySlot5{this, "backUpPartySlot5"}, backUpPartySlot6{this, "backUpPartySlot6"};
  Link<Button> changePartyBtn{this, "changePartyBtn"}, partySettingBtn{this, "partySettingBtn"};
  Link<Button> sweepBtn{this, "sweepBtn"}, enterBtn{this, "enterBtn"}, rankRewardBtn{this, "rankRewardBtn"};
  Link<Node> enterBtnEffect{this, "enterBtnEffect", Optional};
  Event<> isOver;  // the day or the week

  // Must run before the buttons are of use, as they act on the boss stored here.
  void Init(BossScores::Boss boss);

 private:
  void Start() override;
  void ShowArt();
  void ShowAccount();
  void ShowScores();
  void ShowParty();
  void SetRemainTime();
  void Sweep();
  Task<> AskToSweep(std::int64_t best);
  Task<> StartBossScore();

  BossScores::Boss boss_{};
  // Which party is on view, the reserve or the main one. It does not change what goes into the
  // fight request.
  bool backUp_ = false;
  // Built from the two buttons, so it must stay declared below them: members are initialised in
  // order of declaration.
  RequestGuard asked_{enterBtn, sweepBtn};
  // Shows the week's time but ends with the day, if that comes first.
  Countdown week_{this};
};
