// The bosses of the guild dungeon. Each begins a fight with what the guild has left of him, and can be
// killed.
#include "battle/hud/monster_hp_bar.hpp"
#include "core/notices.hpp"
#include "model/popups/guild.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "state/guild/guild.hpp"
#include "state/guild/guild_dungeon.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

using Debuffs = DataManager::GuildDungeonDebuffs;

// The score counts the losses of every enemy placed at the start. The row of the boss is kept for
// his name on the bar and for the result.
class GuildBossLocalBattleinfo final : public BossBattleInfo, public INamesBoss {
 public:
  // Hides the unit of the same name in BossBattleInfo: within this class boss is the table row,
  // while code that holds the base class, such as the fight panel, still gets the unit.
  Ref<GuildDungeonBossInfoScript> boss;

  void Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, Ref<GuildDungeonBossInfoScript> row,
            Debuffs debuffs) {
    constexpr float FightSeconds = 120;
    BossBattleInfo::Init(start, own, enemy, FightSeconds);
    boss = std::move(row);
    debuffList = std::move(debuffs);
    // Makes the panel show his hit point bar, which it decides once when loading is complete.
    endsWithBoss = true;
    for (auto& unit : enemy.listUnit)
      if (unit) CountDamage(*unit);
  }

 private:
  void Begin() override {  // he weakens the player's party
    for (auto& unit : UnitList(player->listUnit))
      for (auto& debuff : debuffList)
        if (unit && debuff->debuffType)
          unit->effects.SetDirectDebuff(nullptr, Define::EDEBUFF_TYPE(debuff->debuffType), float(debuff->debuffVal), -1,
                                        Define::EUNIT_STATE::TEMP1);
  }
  void NameBoss(MonsterHpBarUI& bar) const override {
    constexpr int MainBoss = 31482, Guard = 31481;
    constexpr Color GuardColor{1, 0.69f, 0.29f, 1};
    // Any position other than the main boss gets the guard's name and colour.
    if (boss->bossPosition == GuildBoss::MainBoss) bar.SetName(MainBoss);
    else bar.SetName(Guard, GuardColor);
  }
  Debuffs debuffList;
};

// Choice stores the position, which then selects the table row, the damage the guild has already
// done and the type in the result.
class GuildBossLocalSceneInit final : public BossSceneBase {
 public:
  GuildBossLocalSceneInit() : BossSceneBase(Modes::guildBoss) {}
  // Leaving gives the fight up instead of stopping it, so an attempt that was broken off doesn't
  // count.
  void Leave() override {
    OpenOrGoHome(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI);  // which leads home, too
    GiveUp();
  }

 private:
  Fight Choice() override {
    auto& chosen = Chosen<GuildBossFight>.value();
    position = chosen.boss;
    return {position == GuildBoss::MainBoss ? "GuildDungeon2" : "GuildDungeon1", chosen.party};
  }

  Task<> BuildBattle() override {
    // The row depends on the type and level of the guild's dungeon as well as on the position, so
    // the same boss can differ from guild to guild.
    auto row = DataManager::GetGuildDungeonBossInfo(Guild().GetGuildDungeonType(), position,
                                                    Guild().guildDungeonData->guildDungeonLevel);
    if (!row) throw std::runtime_error(fmt::format("the guild dungeon has no boss {}", int(position)));
    auto& boss = *row;
    auto& rules = MakeRules<GuildBossLocalBattleinfo>("GuildBossLocalBattleinfo");
    co_await BuildSides();
    co_await SpawnBoss(
        GameScene::Monster(boss.bossUnitID, boss.monsterLevel, boss.skillLevel, 0, boss.accountStatGrade));
    rules.Init(startPosition->node().WorldPosition(), *localPlayer, *enemyPlayer, row,
               DataManager::GetGuildDungeonDebuffs(boss));
    JoinSides({localPlayer, enemyPlayer});
    // With 1,000,000 hit points and 300,000 already dealt he begins with 700,000. Damage beyond
    // his maximum gives 0 instead of a negative number.
    auto left = std::max<std::int64_t>(0, boss.maxHP - Guild().GetGuildDungeonBossDeal(position));
    // Runs after SpawnBoss has filled the side, and sets his full and remaining hit points
    // together.
    for (auto& unit : enemyPlayer->listUnit)
      if (unit) GameScene::SetHitPoints(*unit, boss.maxHP, left);
  }

  Task<> Report() override {
    // The cast goes to the guild's own rules and not to the base class, because the row with
    // bossUnitID is found only there.
    auto& rules = dynamic_cast<GuildBossLocalBattleinfo&>(*BattleInfo);
    auto result = New<PBGuildDungeonResult>();
    result->bossType = position;
    result->partyType = partyInfo->PartyID;
    result->monsterID = rules.boss->bossUnitID;
    result->score = rules.scoreDungeonData.score;
    // The result is handed to the popup, and Report ends without waiting for it to close.
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDungeonResult, result);
    co_return;
  }

  GuildBoss position{};
};

}  // namespace
static const Registered<GuildBossLocalSceneInit> registered("GuildBossLocalSceneInit");
