// A stage of the hard story: whoever clears it tells the server which stars he has earned.
#include "core/game_server_events.hpp"
#include "scenes/story/explored_scene.hpp"
#include "scenes/story/hard_story_rules.hpp"
#include "state/party/parties.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story_run.hpp"

namespace {

// Loading the scene anew is the whole restart; nothing of the old run is reset by hand.
void Again() { Managers::Scene().LoadScene(Define::Scene::HardStoryDungeon); }

class HardStoryDungeonScene final : public ExploredScene {
 public:
  HardStoryDungeonScene() : ExploredScene(Modes::hardStory) { partyType = Defines::PartyType::Season2Story; }
  bool IsChangeParty() override { return true; }  // a new party means another run, so it may be edited at any time
  bool IsNotBattle() override { return true; }
  void SetLockChangeParty(bool closed) override {
    // The flag is cleared whatever closed is, so one change of the party leads to at most one
    // offer.
    if (std::exchange(forcePartyChange, false) && closed) OfferRestart(Again);
  }

 private:
  void Start() override {
    // Fetched before the base does so, because the handler below needs it. It may be null; the
    // handler checks, and the loading makes the party.
    partyInfo = ZKUserInfo::GetPartyInfo(partyType);
    Managers::Server().Events().OnSelectUnitRegionTypeAck.Subscribe(this, [this](int unitID) {
      if (partyInfo && ExtendedHelper::GetPartyUnitIndex(*partyInfo, unitID) >= 0) PartyChanged();
    });
    ExploredScene::Start();
  }
  std::string Map() const override { return fmt::format("hard{}-{}", run.chapter, run.stage); }
  const char* Display() const override { return "HardFieldUI"; }
  // The name is the same as in the base and only the type differs. Rules and the conditions panel
  // cast to that type.
  DungeonBattleInfo& BuildRules() override { return MakeRules<HardStoryDungeonBattleInfo>("DungeonBattleInfo"); }
  HardStoryDungeonBattleInfo& Rules() const { return dynamic_cast<HardStoryDungeonBattleInfo&>(*BattleInfo); }
  void InitRules() override { Rules().Init(DataManager::GetStoryHardClearMission(run.chapter, run.stage)); }
  Task<> End(bool won) override {
    // The conditions are judged at this moment, with the time and the party as they stand at the
    // victory. A defeat reports nothing.
    if (won) co_await ReportEnd(StoryHardDungeonClearReq(run.chapter, run.stage, Rules().GetClearValue()));
    else OfferRetry(Again);
  }

  // A copy taken when the scene is made, so the map, the conditions and the report all speak of
  // the same stage, even if another is chosen meanwhile.
  const StoryRun run = EnsureChosen<StoryRun>();
};

const Registered<HardStoryDungeonScene> registered("HardStoryDungeonScene");

}  // namespace
