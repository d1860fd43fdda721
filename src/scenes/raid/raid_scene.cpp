// The raid to which the prologue leads. Whatever comes of it, the story goes on.
#include "scenes/battle/spawning.hpp"
#include "scenes/raid/raid_rules.hpp"
#include "scenes/story/explored_scene.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/party/parties.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/canvas_fit.hpp"

namespace {

// Sets up the raid on the ground that ExploredScene provides: it names the map, builds the rules
// and hands over the two sides. Sides fills the enemy side only in name, as the rules spawn its
// monsters later, and leaves two friends waiting whom the rules call in. During the fight tutorial
// events are turned into help for the party's leader. End ignores the result and reports the story
// as completed either way.
class TutorialBossRaidSceneInit final : public ExploredScene {
 public:
  TutorialBossRaidSceneInit() : ExploredScene(Modes::tutorialRaid) { partyType = Defines::PartyType::Story; }
  void RefreshParty() override {}
  bool IsChangeParty() override { return false; }
  bool IsNotBattle() override { return false; }

 private:
  void Start() override {
    // Set before the base class starts, together with the subscription below, so that both are in
    // place when its own start runs.
    partyInfo = ZKUserInfo::GetPartyInfo(partyType);
    Managers::Tutorial().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      // An event may come before there is a party; it is then dropped, not kept for later.
      if (localPlayer) Follow(event);
    });
    ExploredScene::Start();
  }
  std::string Map() const override { return "Bossdungeon01"; }
  DungeonBattleInfo& BuildRules() override { return MakeRules<TutorialBossRaidRuleInfo>("TutorialBossRaidRuleInfo"); }

  Task<std::vector<SideRef>> Sides() override {
    auto& rules = dynamic_cast<TutorialBossRaidRuleInfo&>(*BattleInfo);
    // Optional numbers from the map; without them the times of the rules stand.
    if (auto* times = Scene::FindFirst<ArgInt>()) rules.SetTimes(times->intArray);
    enemyPlayer_ = &GameScene::BuildMonsterSide(this, {});
    rules.Begin(*enemyPlayer_);
    auto friends = New<PartyWaitUnitData>();
    friends->accountID = ZKUserInfo::GetAccountID();
    friends->PartyID = partyType;
    friends->waitUnit2 = TutorialBossRaidRuleInfo::Mirelo;
    friends->waitUnit3 = TutorialBossRaidRuleInfo::Dasko;
    // They wait 6 to the left of the party until CallFriend lets them join.
    co_await GameScene::AddWaitChangeParty(localPlayer->Position() - Vec3{6, 0, 0}, localPlayer, true, friends);
    co_return std::vector<SideRef>{enemyPlayer_, localPlayer};
  }

  // What a tutorial wants to be seen in the fight
  void Follow(const TutorialEvent& event) {
    constexpr float WholeFight = 999;
    auto* leader = localPlayer->GetLeader();
    switch (event.tutorialEventType) {
      case TutorialEventType::ClickAutoButton: localPlayer->autoData.isAutoMoveAndUltimateSkill = true; return;
      case TutorialEventType::ClickUltimateSkill:
        if (leader) leader->skills.ChargeSkillCoolTime(ESKILL_RESERVE_TYPE::ULTIMATE_SKILL);
        return;
      case TutorialEventType::ClickMetamorphosisSkill:
        if (leader) leader->skills.SetChangeWeaponSkin(WholeFight);
        return;
      default: return;
    }
  }

  Task<> End(bool) override {
    constexpr std::int64_t StoryAfterRaid = 101000307;
    constexpr int Protagonist = 2;
    Managers::Tutorial().SendEvent({.tutorialEventType = TutorialEventType::FriendShipSkillReset, .arg1 = Protagonist});
    Managers::Tutorial().SaveTutorialClient(PrologueLastTutorialID);
    // The next scene is loaded only after the report has succeeded; on any other answer this one
    // stays.
    if (co_await ReportEnd(CompleteStoryReq(StoryAfterRaid)) == Errors::S_OK)
      Managers::Scene().LoadScene(Define::Scene::GameScene);
  }
  SideRef enemyPlayer_;
};

const Registered<TutorialBossRaidSceneInit> registered("TutorialBossRaidSceneInit");

}  // namespace
