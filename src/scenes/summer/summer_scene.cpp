// The battle of the summer event. The waves that were cleared count, whatever ends it; only who leaves early gets
// nothing.
#include "scenes/battle/arena_scene.hpp"
#include "scenes/summer/summer_rules.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/party/parties.hpp"

using Defines::PartyType;

// Builds the two sides and the rules, and reports the number of cleared waves once: either when
// the last wave falls or when the battle ends, whichever comes first.
class SummerEventSceneInit final : public ArenaSceneBase {
 public:
  SummerEventSceneInit() : ArenaSceneBase(Modes::summer) {}
  bool IsChangeParty() override { return false; }
  std::string LeaveQuestion() const override {
    auto dungeon = DataManager::GetSummerDungeonInfo(DungeonID());
    auto question = IGameData::LeaveQuestion();
    return dungeon ? Format(question, Managers::String().GetString(dungeon->titleStr)) : question;
  }

 private:
  static int DungeonID() { return Chosen<SummerEventFight>.value().dungeonID; }
  Fight Choice() override {
    auto dungeon = DataManager::GetSummerDungeonInfo(DungeonID());
    if (!dungeon) throw std::runtime_error("no dungeon of the summer event was chosen");
    // If the player has no party of the dungeon's own type, the one for the story fights.
    return {fmt::format("SummerEventDungeon_{}", dungeon->dungeonID),
            ZKUserInfo::GetPartyInfo(dungeon->partyType) ? dungeon->partyType : PartyType::Story};
  }
  Task<> BuildBattle() override {
    auto& rules = MakeRules<SummerEventBattleInfo>("SummerEventBattleInfo");
    // The sides have to exist before Init() below, which gets references to both.
    co_await BuildSides(true);
    // Subscribed before Init() starts the waves, so the signal can't be missed.
    rules.OnAllCleared.Subscribe(this, [this] { Run(Report()); });
    rules.Init(DungeonID(), *localPlayer, *enemyPlayer);
    JoinSides({localPlayer, enemyPlayer});
  }
  Task<> End(bool) override {
    co_await Report();
    // When the last wave has already started a report, the call above returns at once, although
    // the answer may still be on its way. Waiting for answered_ keeps the scene from ending before
    // it.
    co_await Until([this] { return answered_; });
  }
  Task<> Report() {                              // the fight goes on after the last wave, until its time is over
    if (std::exchange(bSendPacket, true)) co_return;
    int waves = dynamic_cast<SummerEventBattleInfo&>(*BattleInfo).ClearedWaves();
    co_await ReportEnd(EndSummerEventDungeonReq(DungeonID(), waves));
    answered_ = true;
  }

  bool bSendPacket = false, answered_ = false;
};

static const Registered<SummerEventSceneInit> scene("SummerEventSceneInit");
