// Stories beside the story: of events, of friends, and on the roads that units walk to grow.
#include "model/rules/item_numbers.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/story/explored_scene.hpp"
#include "state/events/event_contents.hpp"
#include "state/events/events.hpp"
#include "state/local_temp_data.hpp"
#include "state/party/parties.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using Defines::PartyType;

namespace {

using Place = LocalTempDataManager;

struct Kind {
  const BattleMode& mode;
  PartyType party;
  const char* map;                           // before its number
  std::int64_t (*number)(const Place& place);
};
constexpr auto EventStoryOf = [](const Place& place) { return place.scenarioEventDungeonID; };
constexpr Kind kinds[] = {
    {Modes::revolution, PartyType::revolutionRoadDungeon, "event_dungeon_",
     [](auto& place) { return std::int64_t(place.revolutionDungeonID); }},
    {Modes::memberRevolution, PartyType::MemberRevolutionDungeon, "event_member_dungeon_",
     [](auto& place) { return std::int64_t(place.memberRevolutionDungeonID); }},
    {Modes::seasonStory, PartyType::SeasonEventDungeon, "season_event_scenario_", EventStoryOf},
    {Modes::repeatedEvent, PartyType::eventRepeatDungeon, "event_repeat_dungeon_", EventStoryOf},
    {Modes::friendStory, PartyType::SubStoryDungeon, "substory_dungeon_", EventStoryOf},
};
const Kind* ChosenKind() {
  auto found = std::ranges::find(kinds, Managers::LocalTempData().eventDungeonContentType,
                                 [](auto& kind) { return kind.mode.content; });
  return found == std::end(kinds) ? nullptr : found;
}

class EventDungeonScene final : public ExploredScene {
 public:
  EventDungeonScene() : ExploredScene(ChosenKind() ? ChosenKind()->mode : Modes::seasonStory) {}
  bool IsChangeParty() override { return ExploredScene::IsChangeParty() && IsNotBattle(); }

 private:
  void Start() override {
    kind = ChosenKind();
    if (!kind) return Managers::Scene().ReturnAfkScene();
    auto& my = ZKUserInfo::my;
    my.OnChangeUnit.Subscribe(this, [this](int) { forceChange = true; });
    my.OnChangeResult.Subscribe(this, [this] { forceChange = true; });
    partyType = kind->party;
    partyInfo = ZKUserInfo::GetPartyInfo(partyType);
    ExploredScene::Start();
  }
  std::string Map() const override { return fmt::format("{}{}", kind->map, kind->number(Managers::LocalTempData())); }

  // A friend's own story -----------------------------------------------------------------------------

  static Ref<FriendShipStoryInfoScript> FriendStory() {
    return Tables().FriendShipStoryInfo.Find(
        [](auto& row) { return row.storyID == Managers::LocalTempData().scenarioEventDungeonID; });
  }
  // Everybody has the story's level, the friend what it has taught him; the protagonist's skills and the pet stay at
  // home.
  void PrepareParty() override {
    if (mode.content != ECONTENT_TYPE::SUB_STORY_DUNGEON) return;
    localPlayer->Reset({}, ZKUserInfo::my.SkillDatas);
    localPlayer->playerData.petID = 0;
    SetLevels();
    localPlayer->Init(UnitList(localPlayer->listUnit));
  }
  void SetLevels() override {
    auto story = mode.content == ECONTENT_TYPE::SUB_STORY_DUNGEON ? FriendStory() : nullptr;
    if (!story || !localPlayer) return;
    for (auto& unit : localPlayer->listUnit) {
      auto owned = unit ? ZKUserInfo::GetUnitInfo(unit->UnitID()) : nullptr;
      if (!owned) continue;
      UnitBaseData record(*owned, story->unitLevel);
      if (record.unitID == story->unitID) record.friendshipStoryClear = story->stage;
      unit->SetData(record);
      unit->LevelUp(record.level);
    }
  }

  // The end --------------------------------------------------------------------------------------------

  Task<> End(bool clear) override {
    auto& place = Managers::LocalTempData();
    place.eventDungeonClear = clear;
    switch (mode.content) {
      case ECONTENT_TYPE::REVOLUTION_DUNGEON:
        co_await ReportEnd(
            ClearRevolutionRoadDungeonReq(place.revolutionRoadType, place.revolutionDungeonID, clear));
        break;
      case ECONTENT_TYPE::MEMBER_REVOLUTION_DUNGEON:
        co_await ReportEnd(
            EndMemberRevolutionRoadDungeonReq(place.memberRevolutionStep, place.memberRevolutionDungeonID, clear));
        break;
      case ECONTENT_TYPE::SUB_STORY_DUNGEON:
        if (auto story = FriendStory())
          co_await ReportEnd(StoryFriendShipStartClearReq(story->unitID, story->storyID));
        break;
      default: co_await ReportEnd(EventDungeonEndReq(clear, place.scenarioEventDungeonID));
    }
  }

  // Who gives up finds the event's screen again; a repeated story has one only in the ancient event.
  void Leave() override {
    using enum ECONTENT_TYPE;
    auto story = DataManager::GetEventDungeonInfoByStoryUID(Managers::LocalTempData().scenarioEventDungeonID);
    bool ancient = story && story->ticketType == Extension::ToID(Defines::ItemTicketType::AncientEventDungeon);
    if (story && (mode.content == SEASON_EVENT_SCENARIO_DUNGEON || (mode.content == EVENT_REPEAT_DUNGEON && ancient)))
      return ZKUserInfo::ReturnToEvent(*story);
    ExploredScene::Leave();
  }

  const Kind* kind = nullptr;
};

const Registered<EventDungeonScene> registered("EventDungeonScene");

}  // namespace
