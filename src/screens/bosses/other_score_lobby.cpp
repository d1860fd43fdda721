// The last of the other bosses, open to who has passed the trials: his lobby, the week's ranking, the runs so far, and
// what last week's place has earned.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/numbers.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "screens/bosses/week_season.hpp"
#include "state/bosses/other_boss_entry.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/chosen.hpp"
#include "state/icons.hpp"
#include "state/party/party_rules.hpp"
#include "state/seasons.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/popup/examples.hpp"
#include "ui/rewards/reward_show.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Place = Ref<OtherBossLastScoreData>;
using PlayedRun = Ref<OtherBossScoreLogData>;

namespace {

// Runs the lobby of the last boss and the popups around it: ranking, past runs, resetting the
// score, and the reward for a place. The lobby keeps the player's own place from its argument and
// later events, while score and tickets come from the shared OtherScores(), so a redraw joins
// both. The other popups fill themselves once, on opening, from their argument or from
// OtherScores(). A fight begins with a party check, then the choice of fight is stored, then the
// request is sent whose answer leads there. Scores below 1 are written as a dash in the list of
// runs.
std::string Written(std::int64_t score) { return score < 1 ? "-" : Extension::ValueToString(score); }

class PopupOtherBossScoreDungeon final : public PopupOf<PBOtherBossScoreDungeon> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, rankingBtn{this, "rankingBtn"}, recordBtn{this, "recordBtn"},
      partyBtn{this, "partyBtn"}, enterBtn{this, "enterBtn"}, resetBtn{this, "resetBtn"};
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"}, totalDamageText{this, "totalDamageText"},
      rankText{this, "rankText"}, ticketText{this, "ticketText"};
  Link<BossProfile> monsterInfo{this, "monsterInfo"};
  Link<Image> bossImage{this, "bossImage"};

  // Only in the AFKTrainingScene does it simply close; in every other scene, back leads out of
  // that scene.
  void PressBackButton() override {                          // it may lie over an ended fight
    if (Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene) Close();
    else Managers::Scene().ReturnAfkScene();
  }

 private:
  // Editing, checking and starting all use this one party type, so the party edited here is the
  // one that fights.
  static constexpr auto Party = PartyType::OtherBossScoreDungeon;
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    // The answer opens the ranking.
    rankingBtn->clicked.SubscribeFirst(0.5, this, [this] { asked_.Send(OtherBossScoreRankersReq()); });
    recordBtn->clicked.SubscribeFirst(0.5, this,
                                      [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossScoreRecord); });
    resetBtn->clicked.SubscribeFirst(
        0.5, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossScoreResultReset); });
    partyBtn->clicked.SubscribeFirst(0.5, this, [this] { Component::Run(ZKUserInfo::EditParty(Party)); });
    enterBtn->clicked.SubscribeFirst(0.5, this, [this] { Component::Run(Enter()); });
    auto& events = Managers::Server().Events();
    // The same answer that opens the ranking also brings the player's own place, so the lobby
    // behind it is renewed too.
    events.OnOtherBossScoreRankersAck.Subscribe(this, [this](auto& mine) { Take(mine); });
    // A reset brings no place along, so the score is read anew while the rank stays as last told.
    events.OnOtherBossScoreInitAck.Subscribe(this, [this](auto&&...) { UpdateUI(); });
    events.OnChangeUpdateOtherBossScoreDataNotAck.Subscribe(this, [this](auto&, auto& mine) { Take(mine); });
    week_.Watch(remainTimeText);
    // May be null for a player without a place; the rank is then a dash.
    mine_ = arg->myInfo;
    auto bosses = DataManager::GetObScoreDungeonInfos().Rows();
    constexpr int SkillLevel = 20;
    // The profile shows the boss of the first table row at the level of phase 1, or at level 1 if
    // that phase has no row. With no boss rows the profile is left unfilled.
    auto first = DataManager::GetObScorePhaseInfos().Find(&ObScorePhaseInfoScript::phase, 1);
    if (!bosses.empty())
      monsterInfo->Init(bosses[0]->bossUnitID, first ? first->monsterLevel : 1, SkillLevel, bosses[0]->titleID);
    Component::Run(Icons::LoadOtherBossTrialImage(bossImage, OtherScoreBossType::LastBoss));
    UpdateUI();
  }
  // A message without a place keeps the last one known. It still redraws, because score and
  // tickets are read from the shared data and may have changed.
  void Take(const Place& mine) {
    if (mine) mine_ = mine;
    UpdateUI();
  }
  // No place and a rank of 0 both show as a dash; rank 3 shows as 3. Unlike in the list of runs, a
  // score of 0 is not replaced here.
  void UpdateUI() {
    totalDamageText->SetText(Extension::ValueToString(OtherScores().otherBossScoreData->currentScore));
    rankText->SetText(mine_ && mine_->rank > 0 ? std::to_string(mine_->rank) : "-");
    ticketText->SetText(OtherScores().GetRemainTicketCount(),
                        DataManager::GetConstValue(ConstDefType::OtherBossScoreTicketMax));
  }
  // Two gates stand before the fight: the party must be ensured first, and the entry check then
  // calls back with the units to send. If either does not pass, nothing is stored or requested.
  Task<> Enter() {
    if (co_await ZKUserInfo::EnsureParty(Party))
      ZKUserInfo::CheckOtherBossDungeonEnter(Party, [this](auto& units) { Fight(units); });
  }
  void Fight(const std::vector<int>& units) {
    // Stored before the request goes out, so that it is in place whenever the answer leads on to
    // the fight.
    Chosen<OtherScoreFight> = {.bossType = OtherScoreBossType::LastBoss, .partyType = Party};
    asked_.Send(OtherBossScoreStartReq(OtherScoreBossType::LastBoss, units));  // its answer leads there
  }
  Place mine_;
  // Covers the two buttons that send requests from here; the others open popups or close this one.
  RequestGuard asked_{rankingBtn, enterBtn};
  WeekSeason week_{*this};
};

// Asks once more before the score is given up, and shows the score as it stands on opening.
class PopupOtherBossScoreResultReset final : public PopupBase {
 public:
  Link<ZWTMPro> scoreText{this, "scoreText"};
  Link<Button> cancelBtn{this, "cancelBtn"}, resetBtn{this, "resetBtn"};

 private:
  void Start() override {
    scoreText->SetText(Extension::ValueToString(OtherScores().otherBossScoreData->currentScore));
    cancelBtn->clicked.Subscribe(this, [this] { Close(); });
    resetBtn->clicked.Subscribe(this, [this] { Component::Run(Reset()); });
  }
  // On failure the popup stays open and no notice of success appears. It does not touch the lobby,
  // which hears of the reset through its own event.
  Task<> Reset() {
    constexpr int Done = 943226;
    if (co_await asked_.Send(OtherBossScoreInitReq()) != Errors::S_OK) co_return;
    ShowPush(Done);
    Close();
  }
  RequestGuard asked_{resetBtn};
};

// Draws once from its argument and listens to no events, so a newer ranking shows only when the
// popup is opened again.
class PopupOtherBossScoreRanking final : public PopupOf<PBOtherBossScoreRanking> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<BossRankList> rankers{this, "rankers"};
  Link<BossRankRow> myRankingUI{this, "myRankingUI"};
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"};
  Link<Node> emptyObj{this, "emptyObj"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    // Without a season for the week the text stays as it is. Otherwise days, hours and minutes are
    // separate parts: 26 hours and 5 minutes left gives 1, 2 and 5.
    if (auto week = ZKUserInfo::GetSeasonData(SeasonType::Week))
      ends_.To(week->endTime,
               [this](TimeSpan left) { remainTimeText->SetText(left.Days(), left.Hours(), left.Minutes()); });
    std::vector<BossRank> places;
    // The places keep the order in which they came; nothing here sorts them.
    for (auto& place : arg->rankers) places.push_back(Of(*place));
    rankers->Show(places);
    // Tells of the list only. The player's own row depends on myInfo, so it can show beneath an
    // empty ranking.
    emptyObj->SetActive(places.empty());
    myRankingUI->node().SetActive(bool(arg->myInfo));
    if (arg->myInfo) myRankingUI->Init(Of(*arg->myInfo));
  }
  // Turns a place of the server into the row that the shared ranking list shows. A score below 1
  // becomes None and a rank below 1 a dash, so a player who has not scored is not shown with
  // zeros.
  static BossRank Of(const OtherBossLastScoreData& place) {
    BossRank shown{.rank = int(place.rank),
                   .value = place.bestScore < 1 ? BossRank::None : place.bestScore,
                   .name = place.nickName,
                   .guild = place.guildName,
                   .picture = place.profileUnit,
                   .border = place.profileBorder,
                   .experience = place.unitLevelExp,
                   .accountID = place.accountID,
                   .instead = place.rank < 1 ? "-" : ""};
    // Set only for a real channel; otherwise the field keeps its default.
    if (place.channel > 0) shown.channel = place.channel;
    // The rewards follow from the rank, not from the server's data. A rank without a row in the
    // table leaves them empty.
    if (auto row = DataManager::GetOtherBossRankRewardByRank(shown.rank))
      shown.rewards = DataManager::GetOtherBossRankRewardItems(*row);
    return shown;
  }
  Countdown ends_{this};
};

// The runs --------------------------------------------------------------------------------------------

class OtherBossScoreRecordScrollViewItem final : public BaseScrollViewItem<PlayedRun> {
 public:
  Link<ZWTMPro> powerText{this, "powerText"}, scoreText{this, "scoreText"};
  Link<PartyUnitProfileAwakenUI> partySlot1{this, "partySlot1"}, partySlot2{this, "partySlot2"},
      partySlot3{this, "partySlot3"}, partySlot4{this, "partySlot4"}, partySlot5{this, "partySlot5"},
      partySlot6{this, "partySlot6"};

  // Mixes two times: units, awakening, power and score are those of the run, while overcome and
  // level experience are the player's present ones.
  void Init(const PlayedRun& run, int) override {
    // Gives access by number to unitType1 to unitType6 and unitAwaken1 to unitAwaken6, so that one
    // loop can fill all slots.
    static constexpr auto units = NUMBERED(OtherBossScoreLogData, unitType, 6);
    static constexpr auto awakens = NUMBERED(OtherBossScoreLogData, unitAwaken, 6);
    powerText->SetText(Extension::ValueToString(run->powerPoint));
    scoreText->SetPlain(Written(run->score));
    // Awakening is capped at this constant: with a cap of 5, a run that recorded 7 shows 5.
    auto most = int(DataManager::GetConstValue(ConstDefType::UnitMaxAwaken2));
    // Counts from 1 like the fields. Unit and awakening are both read before the number moves on,
    // so that they belong to the same slot.
    for (int number = 1; auto* slot : {&partySlot1, &partySlot2, &partySlot3, &partySlot4, &partySlot5, &partySlot6}) {
      int unitID = units.Get(*run, number), awake = awakens.Get(*run, number);
      ++number;
      // Null when the player does not own the unit; the slot then shows it with an overcome of 0.
      auto owned = ZKUserInfo::GetUnitInfo(unitID);
      // An ID of 0 or less marks an empty place in the party, and its slot is turned off.
      if (unitID > 0)
        (*slot)->UpdateUI(unitID, std::min(awake, most), owned ? owned->overcome : 0,
                          ZKUserInfo::my.gameProgressInfo->unitLevelExp);
      else (*slot)->Off();
    }
  }
};
class OtherBossScoreRecordScrollView final : public BaseScrollView<OtherBossScoreRecordScrollViewItem, PlayedRun> {};

class PopupOtherBossScoreRecord final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<OtherBossScoreRecordScrollView> runs{this, "runs"};
  Link<Node> emptyObj{this, "emptyObj"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    std::vector<PlayedRun> shown;
    // The range includes its last ID: 11 to 13 means three lookups. An ID without a stored run, or
    // whose first unit is not set, is passed over, so the list may be shorter than the range. Runs
    // appear in rising order of ID.
    auto [first, last] = OtherScores().GetLogIDs(PartyType::OtherBossScoreDungeon);
    for (int id = first; id <= last; ++id)
      if (auto run = OtherScores().GetOtherBossScoreLogData(id); run && run->unitType1 > 0) shown.push_back(run);
    runs->SetItemList(shown);
    emptyObj->SetActive(shown.empty());
  }
};

class PopupOtherBossScoreDungeonReward final : public RewardShow<PBOtherBossScoreDungeonReward> {
 public:
  Link<Image> trophyImage{this, "trophyImage"}, wingImage{this, "wingImage"};
  Link<ZWTMPro> rankText{this, "rankText"};
  Link<Button> closeBtn{this, "closeBtn"};

  // Back does nothing during the first 2 seconds, so a tap meant for what lay beneath cannot
  // dismiss the reward unseen. The close button takes the same way.
  void PressBackButton() override { if (Clock::Real() - opened_ >= 2) Close(); }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    rankText->SetText(arg->rank);
    // A rank without a row shows only its number: no items and no pictures. The popup can still be
    // closed, because the button was subscribed before this return.
    auto row = DataManager::GetOtherBossRankRewardByRank(arg->rank);
    if (!row) return;
    int place = 0;
    for (auto& item : DataManager::GetOtherBossRankRewardItems(*row)) AddReward(*item, place++, -1);
    origin->node().SetActive(false);
    // The trophy's name ends in the row's trophyImg, so it differs with the rank's row, while the
    // wing below always takes the picture ending in 4.
    Component::Run(
        Icons::Show(trophyImage, Icons::Named("ui/scene/otherbossscoredungeon", "otherbossscoredungeon_trophy_{}_{}",
                                              int(OtherScoreBossType::LastBoss), row->trophyImg)));
    Component::Run(
        Icons::Show(wingImage, Icons::Named("ui/scene/otherbossscoredungeon", "otherbossscoredungeon_bx_{}_4",
                                            int(OtherScoreBossType::LastBoss))));
    // Started after every reward has been added, so that the show begins with the full set.
    Component::Run(RewardShow::Show());
  }
  // Taken when the popup object is constructed, so the 2 seconds already run before Start.
  double opened_ = Clock::Real();
};

// Makes up a place for the examples of the popups below. The score is divided by the rank, so rank
// 1 has 2,400,000 and rank 2 has 1,200,000; a rank of 0 must not be passed.
Place SomePlace(int rank) {
  auto place = New<OtherBossLastScoreData>();
  place->rank = rank;
  place->bestScore = 2'400'000 / rank;
  place->nickName = rank == 1 ? "Mir" : "Aren";
  place->profileUnit = rank == 1 ? Examples::Mir : Examples::Aren;
  return place;
}

}  // namespace
static const Registered<OtherBossScoreRecordScrollViewItem> run("OtherBossScoreRecordScrollViewItem");
static const Registered<OtherBossScoreRecordScrollView> runs("OtherBossScoreRecordScrollView");
static const RegisteredPopup<PopupOtherBossScoreDungeon> lobby(
    "PopupOtherBossScoreDungeon",
    {.onlyOnce = true, .example = Examples::Of<PBOtherBossScoreDungeon>([](auto& arg) { arg.myInfo = SomePlace(2); })});
static const RegisteredPopup<PopupOtherBossScoreResultReset> reset("PopupOtherBossScoreResultReset");
// The player's own place repeats rank 2 of the list, so the example shows the same entry both in
// the ranking and in the separate row.
static const RegisteredPopup<PopupOtherBossScoreRanking> ranking(
    "PopupOtherBossScoreRanking", {.example = Examples::Of<PBOtherBossScoreRanking>([](auto& arg) {
                                     arg.myInfo = SomePlace(2);
                                     arg.rankers = {SomePlace(1), SomePlace(2)};
                                   })});
// This popup reads its runs from the shared data and not from an argument, so the example has to
// store one there.
static const RegisteredPopup<PopupOtherBossScoreRecord> record(
    "PopupOtherBossScoreRecord", {.example = Examples::Of<PopupArg>([](auto&) {
                                    auto run = New<OtherBossScoreLogData>();
                                    // The first ID of the range is taken because the popup looks
                                    // up only IDs within it.
                                    run->logID = OtherScores().GetLogIDs(PartyType::OtherBossScoreDungeon).first;
                                    run->score = 1'200'000;
                                    // The first unit must be set, or the popup would pass over the
                                    // run.
                                    run->unitType1 = Examples::Aren;
                                    run->unitType2 = Examples::Mir;
                                    OtherScores().SetOtherBossScoreLogData(run);
                                  })});
static const RegisteredPopup<PopupOtherBossScoreDungeonReward> reward(
    "PopupOtherBossScoreDungeonReward",
    {.example = Examples::Of<PBOtherBossScoreDungeonReward>([](auto& arg) { arg.rank = 2; })});
