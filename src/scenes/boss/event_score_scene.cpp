// A boss of an event, whom the player has chosen in its lobby.
#include "battle/presentation/background.hpp"
#include "model/lists.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "scenes/boss/event_score_rules.hpp"
#include "state/bosses/event_score.hpp"
#include "state/chosen.hpp"

// The scene keeps no copy of the choice: its steps read it through Fought(), and Report writes the
// score back into it.
class EventScoreDungeonLocalSceneInit final : public BossSceneBase {
 public:
  EventScoreDungeonLocalSceneInit() : BossSceneBase(Modes::eventScore) {}
  void Leave() override { Stop(); }

 private:
  static EventScoreFight& Fought() { return Chosen<EventScoreFight>.value(); }

  Fight Choice() override {
    // Indices 2 to 4 have maps of their own, and others share map 1: index 3 gives
    // EventScoreDungeon03, index 7 gives EventScoreDungeon01.
    int index = Fought().dungeonIndex, map = index >= 2 && index <= 4 ? index : 1;
    // UNKNOWN means that the choice names no party, and the first event party is used instead.
    bool named = Fought().partyType != Defines::PartyType::UNKNOWN;
    return {fmt::format("EventScoreDungeon{:02}", map),
            named ? Fought().partyType : Defines::PartyType::EventScoreDungeon1};
  }

  Task<> BuildBattle() override {
    auto id = Fought().dungeonID;
    auto dungeon = Tables().EventScoreDungeonInfo.Find(&EventScoreDungeonInfoScript::dungeonID, id);
    if (!dungeon) throw std::runtime_error(fmt::format("there is no score dungeon {}", id));
    auto& rules = MakeRules<EventScoreDungeonLocalBattleInfo>("EventScoreDungeonLocalBattleinfo");
    co_await BuildSides(true);
    localPlayer->dungeonBuffList = {DataManager::GetEventScoreDungeonBuff(dungeon)};
    co_await SpawnBoss(GameScene::Monster(dungeon->bossUnitID, dungeon->monsterLevel, dungeon->skillLevel,
                                          dungeon->awaken, dungeon->accountStatGrade));
    auto phases = Tables().EventScorePhaseInfo.All(&EventScorePhaseInfoScript::dungeonID, id);
    auto entries = Tables().EventScoreMonsterInfo.All(&EventScoreMonsterInfoScript::dungeonID, id);
    // The rules walk through both lists from front to back, so they are sorted here. The stable
    // sort keeps rows with equal keys in the order of the table.
    std::ranges::stable_sort(phases, {}, [](auto& row) { return row->phase; });
    std::ranges::stable_sort(entries, {}, [](auto& row) { return row->spawnTime; });
    // Comes after SpawnBoss, because Init registers the damage of units that are already in the
    // enemies' side.
    rules.Init(startPosition->node().WorldPosition(), *localPlayer, *enemyPlayer, *dungeon, phases, entries);
    JoinSides({localPlayer, enemyPlayer});
    // A dungeon without a background name keeps what the map shows.
    if (!dungeon->background.empty()) co_await ShowBackground(*dungeon);
  }
  Task<> ShowBackground(const EventScoreDungeonInfoScript& dungeon) {
    Handle<LoadBackground> bg = Scene::FindFirst<LoadBackground>();
    // The map's own loader is used if it has one; otherwise a new node at the root of the scene
    // gets one.
    if (!bg) bg = &node().scene()->AddRoot("Background").Add<LoadBackground>();
    // The folder is set before Init, which is given only the name.
    bg->SetBackgroundRoot(dungeon.bgFoler);
    co_await bg->Init(dungeon.background);
  }

  Task<> Report() override {
    // One assignment both stores the score with the choice and keeps it for the request, so the
    // stored one is there before the answer comes.
    auto score = Fought().lastestEventScore = dynamic_cast<BossBattleInfo&>(*BattleInfo).scoreDungeonData.score;
    co_await ReportEnd(EndEventScoreDungeonReq(Fought().dungeonType, Fought().dungeonID, score));
  }
};

static const Registered<EventScoreDungeonLocalSceneInit> registered("EventScoreDungeonLocalSceneInit");
