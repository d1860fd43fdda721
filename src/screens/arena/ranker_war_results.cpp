// After a duel in a ranker war. The winner of a better rank changes places with its holder before the player's eyes.
// The way on leads to the lobby, for the next duel, or home when the season is over.
#include "battle/fight_end.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/arena.hpp"
#include "screens/arena/duel_result.hpp"
#include "screens/arena/war_parts.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/arena/series.hpp"
#include "state/record_setters.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

using Wars::IsOver;

// Shows how a ranker war duel ended and leads the player on. The base reveals the result and,
// after a win that changed the ranks, lets the two change places; each derived popup supplies its
// party type, new rank, lobby request and way on. Begin has to be called from the derived Start,
// as it connects the button and the event. Pressing on sends the request, but it is the event that
// runs GoOn, not the reply. asked_ holds the request between the two and keeps a second press from
// sending another.
class WarResult : public DuelResult {
 public:
  Link<ZWTMPro> allyRankText{this, "allyRankText"}, enemyRankText{this, "enemyRankText"};
  Link<Node> allyRankRect{this, "allyRankRect"}, enemyRankRect{this, "enemyRankRect"};
  Link<Node> changeRightObj{this, "changeRightObj"}, changeLeftObj{this, "changeLeftObj"};
  Link<ZWTMPro> allyRankOffsetText{this, "allyRankOffsetText"}, enemyRankOffsetText{this, "enemyRankOffsetText"};
  Setting<Color> myRankColor{this, "myRankColor", Color::Hex(0xf0b24aff)},
      enemyRankColor{this, "enemyRankColor", Color::Hex(0xb7c5d3ff)};

  void PressBackButton() override {
    // An Awaited that was never set counts as over, otherwise the first press would do nothing.
    // While a request is under way, further presses are dropped.
    if (!IsLobbyOpen()) Managers::Scene().ReturnAfkScene();
    else if (asked_.Over()) Run(AskForLobby());
  }

 protected:
  void Begin(PartyType party, int newRank, Event<>& lobbyCame) {
    closeBtn->clicked.SubscribeFirst(3, this, [this] { PressBackButton(); });
    lobbyCame.Subscribe(this, [this] {
      // Cleared before going on, which ends the wait in AskForLobby and lets the button work again
      // should GoOn leave this popup open.
      asked_ = {};
      Run(GoOn());
    });
    DuelResult::Show(party);
    Run(ShowRanks(newRank));
  }
  virtual bool IsLobbyOpen() = 0;
  virtual RequestData DataOfLobby() = 0;                     // which opens it
  virtual Task<> GoOn() = 0;                                 // its data is there

 private:
  // Refused, he goes home. Who has lost the connection presses once more.
  Task<> AskForLobby() {
    asked_ = Managers::Server().Ask(DataOfLobby());
    // The wait looks at the member and not at a copy, so it also ends when the event clears
    // asked_. After it, only a finished answer with an error leads away.
    co_await Until([this] { return asked_.Over(); });
    auto answer = asked_.Result();
    if (answer.over && answer.error != Errors::S_OK) co_await LeaveRefused(answer.error, answer.came);
  }
  Task<> ShowRanks(int newRank) {
    auto& duel = Duel();
    allyRankText->SetText(duel.myRank);
    enemyRankText->SetText(duel.enemyRank);
    allyRankText->SetColor(myRankColor);
    enemyRankText->SetColor(enemyRankColor);
    // These belong to the exchange and stay hidden when the ranks remain as they were.
    for (Node* later :
         {changeRightObj.get(), changeLeftObj.get(), &allyRankOffsetText->node(), &enemyRankOffsetText->node()})
      later->SetActive(false);
    // The exchange waits for the reveal to end, and lockObj goes off last, after both.
    co_await Reveal();
    if (isWin && duel.isRankeChange) co_await ChangePlaces(newRank);
    lockObj->SetActive(false);
  }
  // Suppose 10 beat 3. If the new rank is 3, both offsets read 7. If it has become 4 by now, the
  // label that arrives on the player's side is rewritten to 4, his offset reads 6, and the enemy's
  // stays 7, as that one is reckoned from the ranks of the duel.
  Task<> ChangePlaces(int newRank) {
    auto& duel = Duel();
    // The distance between the same corner of both rects has to be measured before either moves.
    // Added to one and taken from the other, it makes them trade places.
    Vec3 across = enemyRankRect->rect()->Corners()[0] - allyRankRect->rect()->Corners()[0];
    Tween::MoveWorld(*allyRankRect, allyRankRect->WorldPosition() + across, leftMove).SetEase(Ease::OutQuart);
    Tween::MoveWorld(*enemyRankRect, enemyRankRect->WorldPosition() - across, leftMove).SetEase(Ease::OutQuart);
    changeRightObj->SetActive(true);
    changeLeftObj->SetActive(true);
    // As long as the two moves take, so the colours change on arrival.
    co_await Seconds(leftMove);
    allyRankText->SetColor(enemyRankColor);
    enemyRankText->SetColor(myRankColor);                    // this one stands on the player's side now
    if (newRank != duel.enemyRank) enemyRankText->SetText(newRank);
    allyRankOffsetText->node().SetActive(true);
    enemyRankOffsetText->node().SetActive(true);
    // The new rank can differ from the one fought for, so the sign is dropped here.
    allyRankOffsetText->SetText(std::abs(duel.myRank - newRank));
    enemyRankOffsetText->SetText(duel.myRank - duel.enemyRank);
  }
  Awaited asked_;                                            // until its data is there
};

class PopupRankerWarResult final : public WarResult {
  void Start() override {
    auto& place = War().rankerWarPlayData;
    // Without play data the player's rank from before the duel stands in as the new one.
    Begin(PartyType::RankerWar, place ? place->warRank : Duel().myRank,
          Managers::Server().Events().OnGetRankerWarDataAck);
  }
  bool IsLobbyOpen() override { return UserRankerWar::CheckRankerWarOpen(); }
  RequestData DataOfLobby() override { return GetRankerWarDataReq(); }
  Task<> GoOn() override {
    auto season = ZKUserInfo::GetSeasonData(SeasonType::RankSwapArena);
    // Time has passed since the press, so the season is looked at again: missing, ended, or with
    // its present state run out, it leads home.
    if (!season || IsOver(season->endTime) || IsOver(season->stateTime)) co_return Managers::Scene().ReturnAfkScene();
    auto page = New<PBRankerWarArg>();
    page->initUI = PopupRankerWar_InnerUI::Battle;
    // This popup closes after the lobby has opened. If that fails, the player goes home and isn't
    // left without a page.
    if (!co_await OpenPopup(EPOPUP_TYPE::PopupRankerwar, page)) co_return Managers::Scene().ReturnAfkScene();
    Close();
  }
};

class PopupWorldRankerWarResult final : public WarResult {
  void Start() override {
    auto& place = War().totalRankerWarPlayData;
    Begin(PartyType::WordRankerArena, place ? place->warRank : Duel().myRank,
          Managers::Server().Events().OnGetWorldRankerArenaPlayerDataAck);
  }
  bool IsLobbyOpen() override { return UserRankerWar::CheckTotalRankerWarOpen(); }
  RequestData DataOfLobby() override {
    // The tier is the one that EnterTier stored when the player chose it in PopupSelectRankerwar.
    return GetWorldRankerArenaDataReq(War().selectRankTier);
  }
  Task<> GoOn() override {                                   // it stays below the lobby, from which the way leads home
    auto season = ZKUserInfo::GetSeasonData(SeasonType::WorldRankerArena);
    // The end of the state counts while the season is in Play. In its other states only the end of
    // the whole season leads home.
    bool fought = season && season->seasonState == int(WorldRankerArenaSeasonState::Play);
    if (!season || IsOver(season->endTime) || (fought && IsOver(season->stateTime)))
      co_return Managers::Scene().ReturnAfkScene();
    // The lobby may still be open below, and then it isn't opened a second time.
    if (!Managers::Popup().CheckContainPopup(EPOPUP_TYPE::PopupTotalRankerwar)) {
      auto page = New<PBTotalRankerwar>();
      page->initUI = PopupTotalRankerwar_InnerUI::Battle;
      if (!co_await OpenPopup(EPOPUP_TYPE::PopupTotalRankerwar, page)) co_return Managers::Scene().ReturnAfkScene();
    }
    if (Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene) Close();  // it was told late
  }
};

// The new rank equals the enemy's, so a win shows 10 and 3 changing places with offsets of 7. Both
// wars get their data because both popups share this example.
Ref<PopupArg> ExampleDuel() {
  auto& duel = EnsureChosen<LocalTempArena>();
  duel.myRank = 10;
  duel.enemyRank = 3;
  duel.isRankeChange = true;
  War().rankerWarPlayData = New<RankerWarPlayData>();
  War().totalRankerWarPlayData = New<WorldRankerArenaPlayAllData>();
  War().rankerWarPlayData->warRank = War().totalRankerWarPlayData->warRank = duel.enemyRank;
  duel.listBattleLog = {{ZKUserInfo::GetAccountID(),
                         "Wanderer",
                         true,
                         {{2, 0.6f, 0.5f, 0.3f, 0}, {101, 0, 0.3f, 0.5f, 0}, {105, 1, 0.2f, 0.2f, 1}}},
                        {77, "Arla", false, {{2, 0, 0.6f, 0.4f, 0}, {107, 0, 0.4f, 0.6f, 0}}}};
  // Begin hands the party type to the result, so each war needs a party of its own. The three
  // characters are those of the player's log above.
  for (auto type : {PartyType::RankerWar, PartyType::WordRankerArena}) {
    auto party = New<Party>();
    party->PartyID = type;
    party->CharacterType1 = 2, party->CharacterType2 = 101, party->CharacterType3 = 105;
    ZKUserInfo::SetParty(party);
  }
  return New<PopupArg>();
}

}  // namespace
static const RegisteredPopup<PopupRankerWarResult> guildWar("PopupRankerWarResult", {.example = ExampleDuel});
static const RegisteredPopup<PopupWorldRankerWarResult> worldWar("PopupWorldRankerWarResult", {.example = ExampleDuel});
