// What a fight against the world boss has brought, and the player's choice whether it counts.
#include "battle/fight_end.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/numbers.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "screens/bosses/boss_result.hpp"
#include "state/bosses/world_boss.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Define::EPOPUP_TYPE;

namespace {

using DataManager::MainWorldBoss;

// Shows the score of a fight and lets the player decide whether it is saved. Leaving the result
// first opens the choice popup, which gets the same arg and sends EndWorldBossDungeonReq. The
// acknowledgement comes back to the result through the server's event and sets answered_; from
// then on, leaving leads to the lobby. End then either rolls the newly reached score rewards or
// leaves by itself after a pause.
class PopupWorldBossDungeonResult final : public PopupOf<PBWorldBossDungeonResult, BossResult> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  // What the sum of all parties' damage to the main boss has reached.
  Link<BossRewardRoll> scoreRewards{this, "scoreRewards"};

  // The player chooses first. Then on to the lobby, which leads home, too.
  void PressBackButton() override {
    if (answered_) OpenOrGoHome(EPOPUP_TYPE::PopupWorldBossDungeonUI);
    else OpenOrGoHome(EPOPUP_TYPE::PopupWorldBossDungeonResultSelect, arg);
  }

 private:
  void Start() override {
    if (auto boss = DataManager::GetWorldBossInfoScript(arg->bossType)) bossNameText->SetStringID(boss->bossNameID);
    confirm->clicked.SubscribeFirst(3, this, [this] { PressBackButton(); });
    closeBtn->clicked.SubscribeFirst(3, this, [this] { PressBackButton(); });
    closeBtn->node().SetActive(false);
    scoreRewards->node().SetActive(false);
    // Must be in place before the choice popup can send anything, for this event is what sets
    // answered_. Without it each way out would lead back to the choice.
    Managers::Server().Events().OnEndWorldBossDungeonAck.Subscribe(this, [this](Errors, bool saved) {
      answered_ = true;
      confirm->node().SetActive(false);
      Run(End(saved));
    });
    Show(arg->partyType, arg->score);
  }
  Task<> End(bool saved) {
    auto& fight = EnsureChosen<WorldBossFight>();
    auto before = fight.damageBefore, after = fight.damageAfter;
    // Turns a damage sum into the goal the table lookup gives for it, or 0 if there is no row.
    auto reached = [](std::int64_t damage) {
      auto row = DataManager::GetWorldBossScoreRewardScriptByTotalDamage(damage);
      return row ? row->TotalDamage : 0;
    };
    // Comparing goals alone can miss the first one. Suppose the lookup gives 1000 for a sum of 0
    // as well as for 1500: 1000 < 1000 fails, but before is 0 and 1500 >= 1000, so the roll still
    // plays.
    bool further = saved && arg->bossType == MainWorldBoss &&
                   (reached(before) < reached(after) || (before == 0 && after >= reached(0)));
    if (further) {
      scoreRewards->node().SetActive(true);
      co_await scoreRewards->Play(Goals(), before, after);
    } else {
      co_await Seconds(2);
      // answered_ is already true here, so this goes on to the lobby and not back to the choice.
      PressBackButton();
    }
    closeBtn->node().SetActive(true);
  }
  static std::vector<BossRewardRoll::Goal> Goals() {
    auto rows = Tables().WorldBossScoreReward.All(&WorldBossScoreRewardScript::BossType, MainWorldBoss);
    std::ranges::stable_sort(rows, {}, [](auto& row) { return row->TotalDamage; });
    auto boss = DataManager::GetWorldBossInfoScript(MainWorldBoss);
    // A boss without a row counts as alive, which keeps the second item out of the goals.
    bool dead = boss && DataManagerExtension::IsMainWorldBossDie(*boss);
    std::vector<BossRewardRoll::Goal> goals;
    for (auto& row : rows) {
      auto items = RewardsOf(*row);
      if (!dead && items.size() > 1) items = {items[0]};     // the second comes with the boss's defeat
      goals.push_back({row->TotalDamage, {Extension::ValueToString(row->TotalDamage), items}});
    }
    return goals;
  }
  bool answered_ = false;
};

class PopupWorldBossDungeonResultSelect final : public PopupOf<PBWorldBossDungeonResult, BossResultSelect> {
  void Start() override { Show(arg->score); }
  Task<> End(bool save) override {
    // Used twice: handed to ReportEnd and called again below once the answer is good. The seconds
    // are copied now, so both calls tell the same waiting time.
    auto tell = [save, seconds = waitTime.value](auto& answer) { Tell(save, answer.saveData, seconds); };
    auto answer = co_await ReportEnd(EndWorldBossDungeonReq(save, arg->bossType, arg->partyType, arg->score), tell);
    // After an error the popup stays open, since Close is never reached.
    if (answer != Errors::S_OK) co_return;
    tell(*answer.packet);
    // Only an unsaved result waits before closing; a saved one closes at once.
    if (!answer->saveData) co_await Seconds(waitTime);
    Close();
  }
};

}  // namespace
static const RegisteredPopup<PopupWorldBossDungeonResult> result(
    "PopupWorldBossDungeonResult", {.example = Examples::Of<PBWorldBossDungeonResult>([](auto& arg) {
                                      arg.partyType = Defines::PartyType::Story;
                                      arg.bossType = MainWorldBoss;
                                      arg.score = 1'234'567;
                                    })});
static const RegisteredPopup<PopupWorldBossDungeonResultSelect> choice("PopupWorldBossDungeonResultSelect");
