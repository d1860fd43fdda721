// The daily dungeons: the map of the chosen kind brings its game.
#include "core/notices.hpp"
#include "core/scene_loading.hpp"
#include "model/rules/parties.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "scenes/battle/battle_log.hpp"
#include "scenes/daily/daily_games.hpp"
#include "state/dungeons/daily_dungeons.hpp"

using Defines::DailyDungeonType;

namespace {

DailyDungeonFight& Fought() { return EnsureChosen<DailyDungeonFight>(); }

// Kinds without a case play as the crown game. GroupsOf has the same default, and the two must
// agree, or a mode would get another game's monsters.
const BattleMode& ModeOf(DailyDungeonType type) {
  switch (type) {
    case DailyDungeonType::PelinrasFlower: return Modes::pelinra;
    case DailyDungeonType::AttackDeffence: return Modes::defence;
    default: return Modes::crown;
  }
}

// The tables name their level column differently, so the caller passes it as a member pointer.
// Rows with the same group number add to one group, and its slots count on from row to row.
template <class Row>
MonsterGroups GroupsOf(const Table<Row>& table, int Row::* level) {
  MonsterGroups groups;
  for (auto& row : table.All(level, Fought().level)) {
    auto& group = groups[row->group];
    // A column without a unit takes no slot: the ids 5, 0, 7 get the slots 0 and 1 for 5 and 7.
    for (auto [id, grown] : {std::pair{row->m1id, row->m1level},
                             {row->m2id, row->m2level},
                             {row->m3id, row->m3level},
                             {row->m4id, row->m4level},
                             {row->m5id, row->m5level}})
      if (id > 0) group.push_back({.slot = int(group.size()), .unit = GameScene::Monster(id, grown, 1, 0, 0)});
  }
  return groups;
}
MonsterGroups GroupsOf(DailyDungeonType type) {
  switch (type) {
    case DailyDungeonType::PelinrasFlower: return GroupsOf(Tables().Pelinraspawn, &PelinraspawnScript::pelinraLevel);
    case DailyDungeonType::AttackDeffence: return GroupsOf(Tables().Defensespawn, &DefensespawnScript::defenseLevel);
    default: return GroupsOf(Tables().Crowngamespawn, &CrowngamespawnScript::crownLevel);
  }
}

}  // namespace

class DailyDungeonSceneInit final : public ArenaSceneBase, public IDailyDungeon, public IGameRule {
 public:
  DailyDungeonSceneInit() : ArenaSceneBase(ModeOf(Fought().type)) {}

  DailyDungeonType GetDungeonType() const override { return Fought().type; }
  // Null while no game has begun, and also when the map's game is of another kind; the same goes
  // for GetPelinra.
  ICrownGame* GetCrownGame() const override { return dynamic_cast<ICrownGame*>(game_.get()); }
  IPelinraGame* GetPelinra() const override { return dynamic_cast<IPelinraGame*>(game_.get()); }
  bool IsImmortal(const UnitLogic& unit) override {
    // Of the three games only the beast's is a rule of this sort, so in the others nobody is
    // immortal by it.
    auto* rule = dynamic_cast<IGameRule*>(game_.get());
    return rule && rule->IsImmortal(unit);
  }
  bool IsDungeonEndCondition() override {
    // Without a game the dungeon counts as ended. A fallen party ends it too, even if the game
    // itself is still open.
    return !game_ || game_->Judge() != DailyGame::Outcome::Open || localPlayer->IsAllDie();
  }

 private:
  Fight Choice() override {
    return {fmt::format("dailydungeon{}", int(Fought().type)), ExtendedHelper::GetDailyDungeonPartyType(Fought().type)};
  }
  Task<> BuildBattle() override {
    auto& rules = MakeRules<DungeonBattleInfo>("DungeonBattleInfo");
    co_await BuildSides();
    rules.Init();
    JoinSides({localPlayer, enemyPlayer});
    auto* game = Scene::FindFirst<DailyGame>();
    if (!game) throw std::runtime_error("the map has no game");
    // The sides have joined and the rules are set up by now, because Begin may join further sides
    // to them. game_ is set after it, so nobody gets a game that is half prepared.
    co_await game->Begin(*this, enemyPlayer, GroupsOf(Fought().type));
    game_ = game;
  }
  void Ready() override {
    Adventurer().SetBattleZone(nullptr);                     // the party moves about
    CameraExntension->ClearBattleZone();
    // The game's clock starts here and not during Begin, so loading costs no time. game_ must be
    // set by then.
    OnFrameMove.Subscribe(this, [this](float delta) { game_->Step(delta); });
    auto info = Tables().DailydungeonInfo.Find(&DailydungeonInfoScript::dungeonType, Fought().type);
    ClearLock = 1;
    if (info) Run(TellTask(info->dugeonStartText));
  }
  Task<> TellTask(int text) {
    // The lock is renewed in each frame until the loading image has gone, and the text comes after
    // that.
    for (; SceneLoading::Shown; co_await NextFrame()) ClearLock = 1;  // it is read before anybody moves
    ShowPush(text, 1);
  }
  Task<> End(bool) override {
    Chosen<UnitBattleLogs> = BattleLogOf(*localPlayer);
    // The game is asked, not the argument: a party that fell while the game was open is reported
    // as not having won.
    co_await ReportEnd(EndDailyDungeonReq(Fought().type, Fought().level, game_->Judge() == DailyGame::Outcome::Won));
  }
  Handle<DailyGame> game_;
};

static const Registered<DailyDungeonSceneInit> registered("DailyDungeonSceneInit");
