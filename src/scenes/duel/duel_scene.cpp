// The duels of both ranker wars: the player's party against that of another player, who isn't there himself.
#include "battle/hud/pet.hpp"
#include "model/lists.hpp"
#include "model/popups/arena.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "scenes/battle/battle_log.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/duel/duel_rules.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/arena/rankings.hpp"
#include "state/arena/series.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// Without a scene manager the duel counts as one of the ordinary war.
bool IsWorldWar() {
  return Managers::Has<SceneManagerEx>() && Managers::Scene().CurrentSceneType() == Define::Scene::WorldRankerWar;
}

// Choice finds the opponent and has to come first, because building his side and reporting the
// result both read opponent_ without checking it. The mode is settled in the constructor from the
// current scene; from then on World() goes by the mode alone.
class LocalRankerWarSceneInit final : public ArenaSceneBase {
 public:
  LocalRankerWarSceneInit() : ArenaSceneBase(IsWorldWar() ? Modes::worldRankerWar : Modes::rankerWar) {}

 private:
  bool World() const { return mode.content == ECONTENT_TYPE::WORLD_RANKER_WAR; }
  // The cast to a reference throws if the rules are of another kind, so this may be used only once
  // BuildBattle has made them.
  RankerWarLocalBattleinfo& Rules() const { return dynamic_cast<RankerWarLocalBattleinfo&>(*BattleInfo); }

  Fight Choice() override {
    opponent_ = Opponent();
    // Stops here, before a battle is built, since BuildOpponent would otherwise read through null.
    if (!opponent_) throw std::runtime_error("nobody was challenged");
    return {World() ? "toprankerwar" : "arena01", World() ? PartyType::WordRankerArena : PartyType::RankerWar};
  }
  Ref<UserFullData> Opponent() const {
    auto& war = *ZKUserInfo::my.rankWarData;
    if (World()) return war.totalRankerWarmatchUser ? war.totalRankerWarmatchUser->playData : nullptr;
    return war.rankerWarmatchUser ? war.rankerWarmatchUser->playData : nullptr;
  }

  Task<> BuildBattle() override {
    auto& rules = MakeRules<RankerWarLocalBattleinfo>("RankerWarLocalBattleinfo");
    co_await BuildSides(true);
    localPlayer->IsMonster = true;             // nobody steers them, nor tells them what to leave out
    localPlayer->isLocaPlayer = false;
    localPlayer->autoData.isOffMetamorphosisSkillChar = {};
    localPlayer->nick = ZKUserInfo::my.accountInfo->NickName;
    // The other side must be complete before the rules get both sides, and both must have joined
    // before the units are ordered by speed. The sorting on a changed party, which Init sets up,
    // starts only when that order exists.
    co_await BuildOpponent();
    auto tier = World() ? War().selectRankTier : WorldRankArenaTier::None;
    // The phases follow the player's own rank, not that of his opponent. A tier counts in the
    // world war only; the other one asks with None.
    rules.Init(startPosition->node().WorldPosition(), *localPlayer, *enemyPlayer,
               DataManager::GetArenaInfoScriptListByRank(tier, EnsureChosen<LocalTempArena>().myRank));
    JoinSides({localPlayer, enemyPlayer});
    rules.UnitOrderByAtkSpeed();
  }

  // Copies what the opponent's saved data holds into enemyPlayer first, and only then has the
  // units made from it. The party is therefore in place when ChangeEnemyParty runs, and Init gets
  // the finished units.
  Task<> BuildOpponent() {
    auto& side = *enemyPlayer;
    auto& data = side.playerData;
    side.nick = opponent_->NickName;
    data.accountID = opponent_->AccountID;
    side.autoData.isAutoMoveAndUltimateSkill = true;
    auto& war = *ZKUserInfo::my.rankWarData;
    side.Reset(World() ? war.GetTotalRankerMatchUserZubEquipSkillsPartyType()
                       : war.GetRankerMatchUserZubEquipSkillsPartyType(),
               opponent_->skillDatas);
    side.accountStatData = opponent_->accountStat;
    side.accountUnitStatData = opponent_->accountUnitStat;
    side.equipItems = opponent_->equipItems;
    side.forgeData = opponent_->equipmentForgeData;
    side.equipUnitStatData = opponent_->equipmentUnitStat;
    side.petEquipJewelData = opponent_->petEquipData;
    side.petJewelData = opponent_->petJewelDatas;
    side.petEquipJewelItemData = opponent_->petEquipJewelItems;
    side.artifactData = opponent_->artifactData;
    // The opponent's data can hold units for several kinds of party; only those with the party ID
    // of this mode are taken.
    for (auto& unit : FindAll(opponent_->partyUnitInfo, &PartyUnitData::partyType, partyInfo->PartyID))
      data.partyData.push_back({unit->partyIndex, unit->UnitID});
    // With no matching buffs the side keeps the list it has, instead of getting an empty one.
    if (auto buffs = FindAll(opponent_->partyBuffList, &RegionPartyBuff::partyType, partyInfo->PartyID); !buffs.empty())
      side.regionPartyBuffList = buffs;
    // Without party data, the party type, formation and pet stay as they were. If only the
    // formation levels are missing, level 1 is used.
    if (auto& party = opponent_->partyData) {
      data.partyType = party->PartyID;
      data.partyFormation = int(party->selFormation);
      data.formationLevel = opponent_->partiPomationLevel ? ExtendedHelper::GetPartyFormationLevel(
                                                                *opponent_->partiPomationLevel, party->selFormation)
                                                          : 1;
      data.petID = party->PetID;
    }
    auto units = co_await GameScene::ChangeEnemyParty(enemyPlayer, false, opponent_);
    enemyPlayer->Init(units);
  }

  void Ready() override { CameraExntension->SetDeadZone(0); }

  // The result is the server's when it has answered; only then do those who are left line up, and the ranks change
  // places.
  Task<> End(bool) override {
    auto& rules = Rules();
    auto& log = EnsureChosen<LocalTempArena>().listBattleLog;
    // The arena state outlives this call, so the log is emptied first and then holds just the two
    // sides of this duel.
    log.clear();
    for (auto& side : rules.listPlayer) {
      auto account = side->playerData.accountID;
      log.push_back({account, side->nick, rules.CheckWinner(account), BattleLogOf(*side)});
    }
    // Has to be set before waiting for the server. The rules then count no more time, so the
    // question about the time-out after the answer gets the same reply as the one on which the
    // reported result rests.
    rules.isEnd = true;
    // The flag passed to End isn't used; the rules decide. Running out of time is therefore
    // reported as a loss.
    bool won = rules.CheckWinner(ZKUserInfo::GetAccountID());
    // Unless the server answers with S_OK, End stops here: nobody lines up and no result is opened
    // below.
    if (!co_await Report(won ? RankWarMatchState::Win : RankWarMatchState::Lose)) co_return;
    if (!rules.IsTimeOut()) co_await Celebrate();
    World() ? ShowWorldResult() : ShowResult();
  }
  static void ShowResult() {
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRankerWarResult, New<PBRankerWarResult>());
  }
  static void ShowWorldResult() { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldRankerWarResult); }
  Task<bool> Report(RankWarMatchState state) {
    if (World()) {
      auto tier = War().selectRankTier;
      auto result = ResultOf<WorldRankerArenaMatchPlayData>(state);
      result->rankTier = tier;
      co_return co_await ReportEnd(ResultWorldRankerArenaChallengeDataReq(tier, result),
                                   [](auto&) { ShowWorldResult(); }) == Errors::S_OK;
    }
    co_return co_await ReportEnd(ResultRankerWarChallengeDataReq(ResultOf<RankerWarMatchPlayData>(state)),
                                 [](auto&) { ShowResult(); }) == Errors::S_OK;
  }
  // Fills what the results of both wars have in common. The rank tier exists only in the world
  // war's type, so Report adds it there.
  template <class Result>
  Ref<Result> ResultOf(RankWarMatchState state) const {
    auto result = New<Result>();
    result->AccountID = ZKUserInfo::GetAccountID();
    result->matchUserID = opponent_->AccountID;
    result->state = state;
    return result;
  }

  Task<> Celebrate() {
    constexpr float Walk = 2, Cheer = 2;
    Vec3 middle = Adventurer().GetCameraPosition();
    Rules().SetMoveLock();
    EachAlive([&](UnitLogic& unit, std::size_t units) {
      // Spreads the units one apart around the middle of the picture. With five in the list,
      // position 0 stands at -2 and position 4 at +2. The size counts the fallen as well, so their
      // places remain as gaps.
      unit.place.SetTargetPosition(middle + Vec3{float(unit.formationPosition) - float(units - 1) * 0.5f, 0, 0});
      unit.SetChangeStateDirect(EUNIT_STATE::IDLE);
    });
    co_await Seconds(Walk);
    // The living are looked up again after the walk, so a unit that is gone by then isn't touched.
    EachAlive([](UnitLogic& unit, std::size_t) { unit.looks.SetAnimation("win", true); });
    // Only pets of this kind that have finished setting up can cheer; others are passed over.
    for (auto& side : Rules().listPlayer)
      if (auto* pet = dynamic_cast<IngamePetSpine*>(side->ingamePet.get()); pet && pet->petInit())
        pet->SetAnimation("win", true);
    co_await Seconds(Cheer);
  }
  void EachAlive(auto act) {
    for (auto& side : Rules().listPlayer)
      for (auto& unit : UnitList(side->listUnit)) if (unit && !unit->IsDie()) act(*unit, side->listUnit.size());
  }

  // They walk to their places when the fight is over, too.
  void FrameMove(float delta) override {
    ArenaSceneBase::FrameMove(delta);
    // Celebrate only sets targets and waits. The steps towards them need frames, and in this state
    // the rules get them from here.
    if (OnStateObservable().Get() == EDUNGEON_STATE::RESULT) BattleInfo->FrameMove(delta);
  }

  Ref<UserFullData> opponent_;
};

}  // namespace
static const Registered<LocalRankerWarSceneInit> registered("LocalRankerWarSceneInit");
