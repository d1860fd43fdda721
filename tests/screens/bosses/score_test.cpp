// Fights for a score from their lobbies to what the server keeps of them.
#include "../guest.hpp"
#include "core/missions.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "state/items/items.hpp"

namespace {

struct Scores : Guest {
  void SetUp() override {
    Clock::SetUtc(DateTime::Of(2026, 1, 6, 12));  // a Tuesday: of the week's bosses the second can be fought
    world.server.game.rich = true;
    Guest::SetUp();
  }
  ~Scores() { Clock::SetUtc(now); }
  DateTime now = Clock::Utc();
  static std::int64_t Gold() { return ZKUserInfo::GetResourceValue(Extension::ToID(Defines::ItemCoinType::Gold)); }

  BossBattleInfo* Fights() {                 // as soon as blows count
    auto* scene = Seen<BossSceneBase>();
    bool ready = scene && Happens([&] { return scene->BattleInfo && scene->BattleInfo->battleStat.Get() == EBATTLE_STATE::BATTLE; });
    return ready ? dynamic_cast<BossBattleInfo*>(scene->BattleInfo.get()) : nullptr;
  }
  bool CanPress(std::string_view member) {
    return Happens([&] { return Find(member) && Part(member).interactable; });
  }
  void LookAtBosses() {
    Managers::Mission().MissionShortcut(Defines::ShortCut::BossScore, -1);
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossScoreDungeon));
  }
  void ChooseBoss() {
    Button* open = nullptr;
    for (auto* button : popup->GetAllInChildren<Button>()) if (button->node().name == "selectBtn" && button->interactable) open = button;
    ASSERT_TRUE(open);
    open->Click();
    ASSERT_TRUE(CanPress("mainUI/enterBtn"));
  }
};

TEST_F(Scores, TheBossOfTheDayPaysForTheDayAndForTheWeek) {
  LookAtBosses();
  ChooseBoss();
  Click("mainUI/enterBtn");
  auto* fight = Fights();
  ASSERT_TRUE(fight);
  auto gold = Gold();
  fight->AddCheatScore(2500 - fight->scoreDungeonData.score);
  fight->SetStop();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossScoreDungeonPlusResult));
  EXPECT_EQ(Gold(), gold + 2000);
  ASSERT_TRUE(Happens([&] { return !Find("lockObj"); }));
  Click("closeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossScoreDungeon));
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupBossScoreDungeonPlusResult));
  Click("backBtn");
  ASSERT_TRUE(Reaches("AFKTrainingScene"));

  // Two days later it counts again without a fight.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(2));
  LookAtBosses();
  ChooseBoss();
  Click("mainUI/sweepBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossScoreResultRewards));
  EXPECT_EQ(Gold(), gold + 4000);
  Click("closeBtn");
  popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupBossScoreDungeon)->node();
  EXPECT_TRUE(Happens([&] { return Find("scrollView"); }));
  Click("backBtn");

  // The next week pays for the rank, once.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(7));
  for (bool first : {true, false}) {
    LookAtBosses();
    EXPECT_EQ(Sees(EPOPUP_TYPE::PopupBossScoreDungeonReward), first);
    Stack().CloseAllPopupBox();
    Pass();
  }
}

}  // namespace
