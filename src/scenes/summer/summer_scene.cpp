// The battle of the summer event. The waves that were cleared count, whatever ends it; only who leaves early gets
// nothing.
#include "core/game_connection.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "scenes/summer/summer_rules.hpp"
#include "state/events/event_contents.hpp"
#include "state/local_temp_data.hpp"
#include "state/party/parties.hpp"

using Defines::PartyType;

class SummerEventSceneInit final : public ArenaSceneBase {
 public:
  SummerEventSceneInit() : ArenaSceneBase(Modes::summer) {}
  bool IsChangeParty() override { return false; }

 private:
  Fight Choice() override {
    auto& chosen = Managers::LocalTempData();
    auto dungeon = DataManager::GetSummerDungeonInfo(chosen.summerDungeonId);
    if (!dungeon) throw std::runtime_error("no dungeon of the summer event was chosen");
    chosen.ClearSummerDungeonData();
    return {fmt::format("SummerEventDungeon_{}", dungeon->dungeonID),
            ZKUserInfo::GetPartyInfo(dungeon->partyType) ? dungeon->partyType : PartyType::Story};
  }
  Task<> BuildBattle() override {
    auto& rules = MakeRules<SummerEventBattleInfo>("SummerEventBattleInfo");
    co_await BuildSides(true);
    rules.OnAllCleared.Subscribe(this, [this] { Report(); });
    rules.Init(Managers::LocalTempData().summerDungeonId, *localPlayer, *enemyPlayer);
    JoinSides({localPlayer, enemyPlayer});
  }
  void Ready() override {
    allDieEvent.Subscribe(this, [this] { Report(); });
    endSequence.Subscribe(this, [this] { Report(); });
  }
  void Report() {                                // the fight goes on after the last wave, until its time is over
    if (std::exchange(bSendPacket, true)) return;
    int waves = dynamic_cast<SummerEventBattleInfo&>(*BattleInfo).ClearedWaves();
    Run(Send(Managers::LocalTempData().summerDungeonId, waves));
  }
  static Task<> Send(int dungeon, int waves) { co_await SendUntilAnswered(EndSummerEventDungeonReq(dungeon, waves)); }

  bool bSendPacket = false;
};

static const Registered<SummerEventSceneInit> scene("SummerEventSceneInit");
