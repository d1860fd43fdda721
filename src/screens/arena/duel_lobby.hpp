#pragma once
// Where both ranker wars prepare their duels: the player's parties for attack and defence, three opponents, and the
// duels so far. A war adds its requests, its tickets and its records.
#include "core/cool_down.hpp"
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "screens/arena/war_parts.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/widgets/tab_panels.hpp"
#include "ui/widgets/timers.hpp"

struct DuelOpponent {
  int index = 0, rank = 0;
  Ref<UserFullData> player;                  // none: nobody stands there
  DateTime shielded;                         // nobody may attack him until then
};
struct PastDuel {
  struct Side { int rank = 0; std::int64_t accountID = 0; std::string name; } attacker, defender;
  bool attackerWin = false;
  DateTime time;
  Defines::UserDataType defenderType{};
  Defines::PartyType party{};
};

class DuelLobby;

class DuelOpponentUI final : public Component {
 public:
  Setting<int> index{this, "index", 1};
  Link<Node> targetObj{this, "targetObj"}, noneObj{this, "noneObj"};
  Link<ResourceProfileUI> profileImage{this, "profileImage"};
  Link<RankBadge> rank{this, "rank"};
  Link<ZWTMPro> level{this, "level"}, power{this, "power"}, serverText{this, "serverText"},
      shieldText{this, "shieldText"};
  Link<Label> nickname{this, "nickname"}, guildName{this, "guildName"};
  Link<PartyUnitProfileUI> slot1{this, "slot1"}, slot2{this, "slot2"}, slot3{this, "slot3"}, slot4{this, "slot4"},
      slot5{this, "slot5"};
  Link<Button> battleBtn{this, "battleBtn"};

  void Init(DuelLobby& lobby);
  void UpdateUI(const DuelOpponent& opponent);  // anew with each list

 private:
  Handle<DuelLobby> lobby_;
  DuelOpponent opponent_;
  Countdown shield_{this};
};

class PastDuelRow final : public BaseScrollViewItem<PastDuel> {
 public:
  Link<Image> back{this, "back"};            // every other row is a little lighter
  Link<Node> attackObj{this, "attackObj"}, defenceObj{this, "defenceObj"}, winObj{this, "winObj"},
      loseObj{this, "loseObj"};
  Link<ZWTMPro> attakRank{this, "attakRank"}, defenceRank{this, "defenceRank"}, rankUpText{this, "rankUpText"},
      rankDownText{this, "rankDownText"};
  Link<Label> attakNickname{this, "attakNickname"}, defenceNickname{this, "defenceNickname"}, day{this, "day"};
  Link<Node> changeRankNoneObj{this, "changeRankNoneObj"};
  Setting<Color> sameColor{this, "sameColor", Color::Hex(0xffe275ff)}, normalColor{this, "normalColor"};
  Link<Button> infoBtn{this, "infoBtn"};

  void Init(const PastDuel& duel, int index) override;

 private:
  void Start() override;
  PastDuel duel_;
};
class PastDuelList final : public BaseScrollView<PastDuelRow, PastDuel> {};

class DuelLobby : public Component {
 public:
  Link<Toggle> battleToggle{this, "battleToggle"}, recodeToggle{this, "recodeToggle"};
  Link<Node> battleObj{this, "battleObj"}, recodeObj{this, "recodeObj"}, recodeNoneObj{this, "recodeNoneObj"};
  Link<PastDuelList> recodeScrollview{this, "recodeScrollview"};
  Link<Button> tickeyBuyBtn{this, "tickeyBuyBtn"}, resetBtn{this, "resetBtn"};  // others to fight
  Link<ResourceProfileUI> myProfile{this, "myProfile"};
  Link<ZWTMPro> myRankText{this, "myRankText"}, myLevelText{this, "myLevelText"},
      myBattlePointText{this, "myBattlePointText"};
  Link<Label> myNickNameText{this, "myNickNameText"};
  Link<PartyUnitProfileUI> myPartySlot1{this, "myPartySlot1"}, myPartySlot2{this, "myPartySlot2"},
      myPartySlot3{this, "myPartySlot3"}, myPartySlot4{this, "myPartySlot4"}, myPartySlot5{this, "myPartySlot5"};
  Link<Button> partySettingBtn{this, "partySettingBtn"}, defencePartySettingBtn{this, "defencePartySettingBtn"};
  Link<ZWTMPro> myDefenceBattlePointText{this, "myDefenceBattlePointText"},
      remainCoolTimeText{this, "remainCoolTimeText"};
  Link<PartyUnitProfileUI> myDefencePartySlot1{this, "myDefencePartySlot1"},
      myDefencePartySlot2{this, "myDefencePartySlot2"}, myDefencePartySlot3{this, "myDefencePartySlot3"},
      myDefencePartySlot4{this, "myDefencePartySlot4"}, myDefencePartySlot5{this, "myDefencePartySlot5"};
  Link<DownScaleTimer> coolTimeTimer{this, "coolTimeTimer"};                   // until the defence may be changed again
  Link<DuelOpponentUI> matchingUser1{this, "matchingUser1"}, matchingUser2{this, "matchingUser2"},
      matchingUser3{this, "matchingUser3"};

  void Init();                               // once, when all that it shows is known
  void ChooseTab(int tab) { tabs_.Choose(tab); }
  bool ChangesDefence() const { return changesDefence_; }  // the lobby waits for that
  Task<> Fight(DuelOpponent opponent);

 protected:
  struct Rules {
    Defines::PartyType attack, defence;
    Defines::ConstDefType resetMinutes;      // of the defence
    std::int64_t GameProgressInfo::*power;   // of the party that attacks
    Defines::ItemTicketType ticket;
  };
  explicit DuelLobby(const Rules& rules) : rules_(rules) {}
  virtual int MyRank() const = 0;
  virtual std::vector<DuelOpponent> Opponents() const = 0;
  virtual std::vector<PastDuel> PastDuels() const = 0;
  virtual Ref<ArenaDefenceData> Defence() const = 0;
  virtual bool IsFought() const = 0;
  virtual bool HasTicket() const { return HeldTickets() > 0; }
  virtual void ShowTickets() = 0;
  virtual Task<> AskForOthers() = 0;
  virtual void AskForPastDuels() = 0;        // their answer leads to ShowPastDuels
  virtual Task<bool> Challenge(const DuelOpponent& opponent) = 0;

  void ShowOpponents();
  void OthersCame();                         // it takes a while until there can be others again
  void ShowPastDuels();
  std::int64_t HeldTickets() const;
  RequestGuard asked_{resetBtn}, challenged_{this};

 private:
  void ShowBattle();
  void ShowMine();
  void ShowDefenceTime();
  Task<> Refresh();
  Task<> ChangeDefence();

  Rules rules_;
  TabPanels tabs_;
  CoolDown rest_;  // of the button that asks for other opponents
  bool changesDefence_ = false;
};
