// Stories beside the story: of events, of friends, and on the roads that units walk to grow.
#include "model/rules/item_numbers.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/story/explored_scene.hpp"
#include "state/events/events.hpp"
#include "state/party/parties.hpp"
#include "state/story/event_story.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using Defines::PartyType;

namespace {

EventStoryFight& Fought() { return EnsureChosen<EventStoryFight>(); }

// Ties the content of the chosen fight to its mode, its party and its map. The map's name is the
// prefix followed by dungeonID, so a friend's story with ID 12 is played on substory_dungeon_12.
struct Kind {
  const BattleMode& mode;
  PartyType party;
  const char* map;  // before its number
};
constexpr Kind kinds[] = {
    {Modes::revolution, PartyType::revolutionRoadDungeon, "event_dungeon_"},
    {Modes::memberRevolution, PartyType::MemberRevolutionDungeon, "event_member_dungeon_"},
    {Modes::seasonStory, PartyType::SeasonEventDungeon, "season_event_scenario_"},
    {Modes::repeatedEvent, PartyType::eventRepeatDungeon, "event_repeat_dungeon_"},
    {Modes::friendStory, PartyType::SubStoryDungeon, "substory_dungeon_"},
};
// Null when the chosen fight has a content that the table doesn't list; Start then goes back
// before anything reads kind.
const Kind* ChosenKind() {
  auto found = std::ranges::find(kinds, Fought().content, [](auto& kind) { return kind.mode.content; });
  return found == std::end(kinds) ? nullptr : found;
}

class EventDungeonScene final : public ExploredScene {
 public:
  // The base needs a mode before Start can turn an unlisted content away, so seasonStory stands in
  // until then.
  EventDungeonScene() : ExploredScene(ChosenKind() ? ChosenKind()->mode : Modes::seasonStory) {}
  bool IsChangeParty() override { return ExploredScene::IsChangeParty() && IsNotBattle(); }

 private:
  void Start() override {
    kind = ChosenKind();
    if (!kind) return Managers::Scene().ReturnAfkScene();
    auto& my = ZKUserInfo::my;
    my.OnChangeUnit.Subscribe(this, [this](int) { forceChange = true; });
    my.OnChangeResult.Subscribe(this, [this] { forceChange = true; });
    // Both must be set before ExploredScene::Start, whose loading reads them. A null partyInfo is
    // allowed here: the loading has a party made for partyType and fetches it again.
    partyType = kind->party;
    partyInfo = ZKUserInfo::GetPartyInfo(partyType);
    ExploredScene::Start();
  }
  std::string Map() const override { return fmt::format("{}{}", kind->map, Fought().dungeonID); }

  // A friend's own story -----------------------------------------------------------------------------

  static Ref<FriendShipStoryInfoScript> FriendStory() {
    return Tables().FriendShipStoryInfo.Find([](auto& row) { return row.storyID == Fought().dungeonID; });
  }
  // Everybody has the story's level, the friend what it has taught him; the protagonist's skills and the pet stay at
  // home.
  void PrepareParty() override {
    // The other kinds keep the side just as it was built. For a friend's story the levels are set
    // before Init, so that Init receives units that already have the story's level.
    if (mode.content != ECONTENT_TYPE::SUB_STORY_DUNGEON) return;
    localPlayer->Reset({}, ZKUserInfo::my.SkillDatas);
    localPlayer->playerData.petID = 0;
    SetLevels();
    localPlayer->Init(UnitList(localPlayer->listUnit));
  }
  void SetLevels() override {
    // For the other kinds story stays null, and the method leaves without touching a unit.
    auto story = mode.content == ECONTENT_TYPE::SUB_STORY_DUNGEON ? FriendStory() : nullptr;
    if (!story || !localPlayer) return;
    for (auto& unit : localPlayer->listUnit) {
      auto owned = unit ? ZKUserInfo::GetUnitInfo(unit->UnitID()) : nullptr;
      // A unit that the player has no record of keeps the data it was built with.
      if (!owned) continue;
      // The changes go into a separate record that is then given to the unit on the map. With a
      // unitLevel of 40 each owned unit fights at 40, and only the one whose unitID is the story's
      // gets its stage as friendshipStoryClear.
      UnitBaseData record(*owned, story->unitLevel);
      if (record.unitID == story->unitID) record.friendshipStoryClear = story->stage;
      unit->unitBaseData = record;
      unit->LevelUp(record.level);
    }
  }

  // The end --------------------------------------------------------------------------------------------

  Task<> End(bool clear) override {
    auto& fight = Fought();
    // Set before the first wait, so the result is already in the chosen fight while the server is
    // being told.
    fight.won = clear;
    switch (mode.content) {
      case ECONTENT_TYPE::REVOLUTION_DUNGEON:
        co_await ReportEnd(ClearRevolutionRoadDungeonReq(fight.road, int(fight.dungeonID), clear));
        break;
      case ECONTENT_TYPE::MEMBER_REVOLUTION_DUNGEON:
        co_await ReportEnd(EndMemberRevolutionRoadDungeonReq(fight.road, int(fight.dungeonID), clear));
        break;
      case ECONTENT_TYPE::SUB_STORY_DUNGEON:
        // Only a clear is reported for a friend's story. After a defeat the player is offered
        // another try, which sends the start request again; the lambda holds story by value
        // because it runs after End has returned.
        if (auto story = FriendStory(); clear && story)
          co_await ReportEnd(StoryFriendShipStartClearReq(story->unitID, story->storyID));
        else if (story)                      // it isn't told to its end
          OfferRetry([=] { Managers::Server().Send(StoryFriendShipStartReq(story->unitID, story->storyID)); });
        break;
      default: co_await ReportEnd(EventDungeonEndReq(clear, fight.dungeonID));
    }
  }

  // Who gives up finds the event's screen again; a repeated story has one only in the ancient event.
  void Leave() override {
    using enum ECONTENT_TYPE;
    auto story = DataManager::GetEventDungeonInfoByStoryUID(Fought().dungeonID);
    bool ancient = story && story->ticketType == Extension::ToID(Defines::ItemTicketType::AncientEventDungeon);
    // A season story goes back to its event whenever its row is found, a repeated one only if its
    // ticket is the ancient one. The other kinds, and a story without a row, leave as the base
    // does.
    if (story && (mode.content == SEASON_EVENT_SCENARIO_DUNGEON || (mode.content == EVENT_REPEAT_DUNGEON && ancient)))
      return ZKUserInfo::ReturnToEvent(*story);
    ExploredScene::Leave();
  }

  const Kind* kind = nullptr;
};

const Registered<EventDungeonScene> registered("EventDungeonScene");

}  // namespace
