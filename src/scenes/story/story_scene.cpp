// A stage of the story. Who comes back to it goes on from the last mission that he finished.
#include "battle/map/mission.hpp"
#include "battle/rules.hpp"
#include "core/game_server_events.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/story/explored_scene.hpp"
#include "scenes/story/portals.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/party/parties.hpp"
#include "state/story/lessons.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "state/story/story_run.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using Defines::PartyType;

namespace {

class StoryScene final : public ExploredScene {
 public:
  StoryScene() : ExploredScene(Modes::story) {}
  // The exchange stands first, so every call uses up forcePartyChange, even one that opens the
  // lock. A restart is offered only if the flag was set, the lock is closing and IsNotBattle() is
  // false.
  void SetLockChangeParty(bool closed) override {
    ExploredScene::SetLockChangeParty(closed);
    if (std::exchange(forcePartyChange, false) && closed && !IsNotBattle()) OfferRestart(ZKUserInfo::RestartStage);
  }

 private:
  void Start() override {
    // The chapter decides between two kinds of party. partyType has to be set before the next
    // line, where both the lookup and PartyOfPrologue() read it.
    bool second = run.chapter >= DataManager::GetConstValue(Defines::ConstDefType::StartSeason2Chapter);
    partyType = second ? PartyType::Season2Story : PartyType::Story;
    partyInfo = ZKUserInfo::Passed(GameScene::Prologue) ? ZKUserInfo::GetPartyInfo(partyType) : PartyOfPrologue();
    FollowPlayer();
    ExploredScene::Start();
  }
  Ref<Party> PartyOfPrologue() const {
    auto party = New<Party>();
    party->PartyID = partyType;
    party->CharacterType1 = 2;
    party->selFormation = Defines::PartyFormation::formationLevel1;
    return party;
  }

  std::string Map() const override { return fmt::format("stage{}-{}", run.chapter, run.stage); }

  // Finished missions are done, with all that belongs to them, and the party stands where the last one left it.
  Vec3 StartAt(Vec3 start) override {
    // Hidden missions are included, since one that is switched off may be finished as well. The
    // loop below stops at the first unfinished mission, so it depends on the ascending order of
    // eventID.
    auto missions = Scene::FindAll<MissionTrigger>(Hidden::Include);
    std::ranges::stable_sort(missions, {}, [](auto* mission) { return mission->eventID.value; });
    for (auto* mission : missions) {
      // With a savePoint of 20 and missions 10, 20 and 30, the first two are finished here and 30
      // ends the loop. If the savePoint lies below all of them, the start comes back as it was
      // given.
      if (mission->eventID > run.savePoint) break;
      // Overwritten by each finished mission, so the last one counts.
      start = mission->endTeleport ? mission->endTeleportPos.value : mission->node().WorldPosition();
      for (auto& goal : mission->missionInfo.listEventMission) {
        if (!goal) continue;
        // A portal among the goals outweighs the mission's own end, because the party has gone
        // through it. With several portals the last in the list decides.
        if (auto* portal = dynamic_cast<PortalTrigger*>(goal.get())) start = portal->exitPosition;
        goal->Done();
      }
      mission->Done();
    }
    return start;
  }

  void FollowPlayer();
  void Follow(const TutorialEvent& event);
  Task<> End(bool won) override {
    won ? ZKUserInfo::GoToNextStage() : OfferRetry(ZKUserInfo::RestartStage);
    co_return;
  }

  // A copy, made when the scene is: the chapter, stage and savePoint used here stay the same even
  // if the chosen run changes while the scene is open.
  const StoryRun run = EnsureChosen<StoryRun>();
};

void StoryScene::FollowPlayer() {
  auto& my = ZKUserInfo::my;
  // The lambdas capture this and are subscribed with the scene as owner. They may be called before
  // there is a player, a party or a battle, so those that need one test for it.
  my.OnUserLevelUp.Subscribe(this, [this](int, int) {
    if (localPlayer) localPlayer->LevelUp(ZKUserInfo::my.gameProgressInfo->unitLevelExp);
  });
  my.OnChangePetJewel.Subscribe(this, [this](int petID) {
    if (partyInfo && petID == partyInfo->PetID) PartyChanged();
  });
  // Only leaves a mark, here and for the results below; no party is rebuilt inside the event.
  my.OnChangeUnit.Subscribe(this, [this](int) { forceChange = true; });
  my.OnChangeResult.Subscribe(this, [this] { forceChange = true; });
  Managers::Server().Events().OnCompleteStoryAck.Subscribe(this, [this](std::int64_t story) {
    if (!BattleInfo) return;
    BattleInfo->ReleaseLock();
    // The lock of the battle is released after each answer, but ClearLock is set only when the
    // completed story leads to another stage.
    if (DataManager::CheckChangeStage(story)) ClearLock = 1.f;
  });
  auto& tutorials = Managers::Tutorial();
  tutorials.OnTutorialComplete.Subscribe(this, [this](int) { blockPartyRefresh = 1; });
  // Events that come before there is a local player are dropped here, and Follow() relies on that:
  // it uses localPlayer without a test of its own.
  tutorials.OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) { if (localPlayer) Follow(event); });
}

// What a tutorial wants to be seen in the fight
void StoryScene::Follow(const TutorialEvent& event) {
  auto charge = [this](ESKILL_RESERVE_TYPE skill) {
    if (auto* leader = localPlayer->GetLeader()) leader->skills.ChargeSkillCoolTime(skill);
  };
  switch (event.tutorialEventType) {
    case TutorialEventType::ClickAutoButton: localPlayer->autoData.isAutoMoveAndUltimateSkill = true; return;
    case TutorialEventType::ClickActiveSkill1: return charge(ESKILL_RESERVE_TYPE::ACTIVE_SKILL1);
    case TutorialEventType::ClickActiveSkill2: return charge(ESKILL_RESERVE_TYPE::ACTIVE_SKILL2);
    case TutorialEventType::ClickUltimateSkill: return charge(ESKILL_RESERVE_TYPE::ULTIMATE_SKILL);
    case TutorialEventType::ForcePartySetting: {
      auto party = New<Party>(*partyInfo);     // the player's own stays as it is
      party->CharacterType1 = event.arg1;
      party->CharacterType2 = event.arg2;
      party->CharacterType3 = event.arg3;
      party->CharacterType4 = event.arg4;
      party->CharacterType5 = event.arg5;
      // Must be replaced before RefreshParty(), so that the refresh finds the new members. Only
      // the five characters change; the rest of the copy is as in the party before.
      partyInfo = party;
      return RefreshParty();
    }
    case TutorialEventType::PartyRefresh: return RefreshParty();
    default: return;
  }
}

const Registered<StoryScene> registered("GameScene");

}  // namespace
