// The last step before a dungeon that is played like a story: whom one meets there, and who goes.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/parties.hpp"
#include "model/rules/records.hpp"
#include "screens/dungeons/wave_rewards.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/event_records.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/story/event_story.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/resource_bars.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// What the entrances share: boss, party and start button. A derived Start() looks up its dungeon,
// fills its own texts and calls Open() last; Open() then leads each accepted press of the start
// button to the derived Begin(). Members of the base are reached through this-> because the base
// depends on Arg.
template <class Arg>
class DungeonEntrance : public PopupOf<Arg> {
 public:
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<BossProfile> boss{this, "boss"};
  Link<Button> closeBtn{this, "closeBtn"}, startBtn{this, "startBtn"};
  Link<ZWTMPro> dungeonText{this, "dungeonText"}, descText{this, "descText"};

 protected:
  // The party is looked after first. `viewID`: by which its editor knows the dungeon; -1: it doesn't matter there.
  void Open(int bossUnitID, double pause, std::int64_t viewID) {
    boss->Init(bossUnitID, 0, SkillIconUI::AsLearned);
    // The boss is set up with level 0, which isn't meant to be read, so the text is hidden after
    // Init().
    boss->bossLevelText->node().SetActive(false);
    // Draws the party anew after each acknowledged change. The acknowledged party itself is
    // ignored; the view goes by the party type of the argument.
    Managers::Server().Events().OnSetPartyAck.Subscribe(
        this, [this, viewID](auto&) { infoUI->Init(this->arg->partyType, false, viewID); });
    startBtn->clicked.SubscribeFirst(pause, this, [this] { Begin(); });
    this->Run(PrepareParty(viewID));
  }
  // Runs at the start button. Whether the popup closes is up to each version: two of them close
  // it, the one for repeated runs leaves it open.
  virtual void Begin() = 0;

 private:
  // Keeps the start button off while the party is being prepared, then gives it back the state it
  // had. A derived class must therefore set that state before Open(): a button turned off for want
  // of runs stays off afterwards.
  Task<> PrepareParty(std::int64_t viewID) {
    bool startable = startBtn->interactable;
    startBtn->interactable = false;
    // A party that is already known is shown at once. It is drawn again after the wait only if
    // EnsureParty() returns true.
    if (ZKUserInfo::GetPartyInfo(this->arg->partyType)) infoUI->Init(this->arg->partyType, true, viewID);
    if (co_await ZKUserInfo::EnsureParty(this->arg->partyType, viewID))
      infoUI->Init(this->arg->partyType, true, viewID);
    startBtn->interactable = startable;
  }
};

// Once, or until it is done ---------------------------------------------------------------------------

class PopupDungeonEntryUI final : public DungeonEntrance<PBDungeonEntryUI> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // Hidden until Show() has a dungeon. With an unknown party type or a missing table row, Open()
    // isn't called and the popup can only be closed.
    startBtn->node().SetActive(false);
    // The party type also decides what dungeonID means, since each branch looks it up in a
    // different table.
    switch (arg->partyType) {
      case PartyType::revolutionRoadDungeon: return ShowRoad();
      case PartyType::SeasonEventDungeon: return ShowEvent();
      case PartyType::MemberRevolutionDungeon: return ShowMemberRoad();
      default: return;
    }
  }
  // Both the dungeon and the road it belongs to must be in the tables. The road's row is only a
  // condition, nothing of it is shown.
  void ShowRoad() {
    auto dungeon = Tables().RevolutionRoadDungeonInfo.Find(
        &RevolutionRoadDungeonInfoScript::revolutionDungeonType, arg->dungeonID);
    if (dungeon &&
        Tables().RevolutionRoadInfo.Find(&RevolutionRoadInfoScript::revolutionRoadType, dungeon->revolutionRoadType))
      Show(*dungeon);
  }
  // Here dungeonID is the UID of an event story. The row may name a unit that has to be in the
  // party; 0 leaves the party free.
  void ShowEvent() {
    auto dungeon = DataManager::GetEventDungeonInfoByStoryUID(arg->dungeonID);
    if (!dungeon) return;
    required_ = dungeon->partyFixUnit;
    dungeonText->SetStringID(dungeon->title);
    Show(*dungeon);
  }
  // The talk and the dungeon are found by the same ID, and both are needed: the unit of the talk
  // is the one that has to come along.
  void ShowMemberRoad() {
    auto talk = Tables().PocketTalk.Find(&PocketTalkScript::dungeonID, arg->dungeonID);
    auto dungeon = Tables().MemberRevolutionDungeon.Find(&MemberRevolutionDungeonScript::dungeonID, arg->dungeonID);
    if (!talk || !dungeon) return;
    required_ = talk->unitID;
    Show(*dungeon);
  }
  // A template because the three kinds of rows have no common type here, only the same field names
  // for title, description and boss. Whatever Begin() needs, such as required_, is set before the
  // call.
  template <class Row>
  void Show(const Row& dungeon) {
    titleText->SetStringID(dungeon.storyTitleStr);
    descText->SetStringID(dungeon.storyDescStr);
    startBtn->node().SetActive(true);
    Open(dungeon.bossUnitID, 1, arg->dungeonID);
  }

  void Begin() override {
    constexpr int Missing = 30451;
    if (arg->partyType == PartyType::MemberRevolutionDungeon)
      Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupPocketTalk);
    auto party = ZKUserInfo::GetPartyInfo(arg->partyType);
    // Null if nobody is required or the required unit isn't in the tables; in both cases the party
    // isn't checked.
    auto unit = required_ ? DataManager::GetUnitInfo(required_) : nullptr;
    // A missing party counts like one without the unit. The message names the unit, and the popup
    // stays open so that the party can be changed.
    if (unit && (!party || ExtendedHelper::GetPartyUnitIndex(*party, required_) < 0))
      return ShowPush(Format(Managers::String().GetString(Missing), Managers::String().GetString(unit->nameID)),
                      PushState::NORMAL);
    // The callback is optional and runs while the popup is still open.
    if (arg->bossEnter) arg->bossEnter();
    PressBackButton();
  }
  // ID of a unit, 0 for nobody. Dungeons of the road leave it at 0.
  int required_ = 0;                         // it has to come along
};

// Again and again, for tickets ------------------------------------------------------------------------

class PopupRepeatEventDungeonEntryUI final : public DungeonEntrance<PBRepeatEventDungeonEntryUI> {
 public:
  Link<Node> ticketStartBtn{this, "ticketStartBtn"};         // what a run costs
  Link<ZWTMPro> freeTicketText{this, "freeTicketText"};      // or how many are free
  Link<ResourceRewardScrollView> stageRepeatScrollView{this, "stageRepeatScrollView"};
  Link<UserResourceInfoUI> UserResourceInfoUI{this, "UserResourceInfoUI"};
  Link<UserResourceStateBar> dungeonTicketUI{this, "dungeonTicketUI"};  // for the other dungeons of events

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    auto dungeon = DataManager::GetEventDungeonInfoByStoryUID(arg->eventStoryUID);
    startBtn->node().SetActive(bool(dungeon));
    if (!dungeon) return;
    dungeonText->SetStringID(dungeon->storyTitleStr);
    descText->SetStringID(dungeon->storyDescStr);
    ShowRewards();
    // Comes before Open(), because it decides whether the start button is on and PrepareParty()
    // returns to that state.
    ShowPrice(*dungeon);
    // The row is captured by value: the handler runs long after Start() has returned and its local
    // variable is gone.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this, dungeon] { ShowPrice(*dungeon); });
    Open(dungeon->bossUnitID, 3, -1);
  }
  // Shows each type of reward once, in the order of the table. Rows of types 3, 7 and 3 give two
  // entries, 3 and 7. They are made with -1 in place of an amount from the table.
  void ShowRewards() {
    std::vector<Ref<ItemData>> kinds;
    for (auto& row : Tables().EventDungeonReward.All(&EventDungeonRewardScript::eventStoryUID, arg->eventStoryUID))
      if (!std::ranges::count(kinds, row->rewardType, [](auto& item) { return item->ItemType; }))
        kinds.push_back(ExtendedHelper::ItemOf(row->rewardType, -1));
    stageRepeatScrollView->SetItemList(kinds);
  }
  // Free runs and the ticket price share one place. With 2 free runs the free text shows and the
  // price is hidden; with 0 it is the other way round. The start button goes by GetEventRuns()
  // instead, so it can be on without free runs.
  void ShowPrice(const EventDungeonInfoScript& dungeon) {
    int free = int(ZKUserInfo::GetFreeEventRuns(arg->ticketType));
    freeTicketText->node().SetActive(free > 0);
    freeTicketText->SetText(free, ZKUserInfo::GetAncientDungeonFreeMaxCount(dungeon.seasonPassEventSubID));
    ticketStartBtn->SetActive(free <= 0);
    startBtn->interactable = ZKUserInfo::GetEventRuns(arg->ticketType) > 0;
    UserResourceInfoUI->Init(dungeon.ticketType);
    constexpr auto Others = Extension::ToID(ItemTicketType::EventDeungeonTicket);
    // The second bar is hidden when this dungeon takes that very ticket, as the first bar shows it
    // already.
    dungeonTicketUI->node().SetActive(dungeon.ticketType != Others);
    dungeonTicketUI->Init(Others);
  }

  void Begin() override {                    // the popup stays until the dungeon is there
    constexpr int NoTicket = 62893;
    // The runs are counted again at the press, and nothing is started with less than one.
    if (ZKUserInfo::GetEventRuns(arg->ticketType) < 1) return ShowPush(NoTicket);
    ZKUserInfo::StartEventRun(arg->eventStoryUID);
  }
};

// The waves of the season ------------------------------------------------------------------------------

class PopupWaveDungeonEntryUI final : public DungeonEntrance<PBWaveDungeonEntryUI> {
 public:
  Link<ResourceRewardScrollView> stageRepeatScrollView{this, "stageRepeatScrollView"};
  Link<Image> rateGauge{this, "rateGauge"};                  // how far today's rewards go
  Link<ZWTMPro> rateText{this, "rateText"}, waveText{this, "waveText"};
  Link<Button> waveRewardBtn{this, "waveRewardBtn"}, waveRewardCloseBtn{this, "waveRewardCloseBtn"};
  Link<Node> waveRewardDetailObj{this, "waveRewardDetailObj"};
  Link<WaveRewardList> waveRewardDetailscrollView{this, "waveRewardDetailscrollView"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    waveRewardBtn->clicked.Subscribe(this, [this] { waveRewardDetailObj->SetActive(true); });
    waveRewardCloseBtn->clicked.Subscribe(this, [this] { waveRewardDetailObj->SetActive(false); });
    waveRewardDetailObj->SetActive(false);
    auto dungeon = Tables().WaveDungeonInfo.Find(&WaveDungeonInfoScript::dungeonID, int(arg->dungeonID));
    startBtn->node().SetActive(bool(dungeon));
    // Without a row the start button is already hidden, and neither rewards nor party are
    // prepared.
    if (!dungeon) return;
    dungeonText->SetStringID(dungeon->titleStr);
    descText->SetStringID(dungeon->descStr);
    ShowRewards();
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this] { ShowRewards(); });  // of a new day
    Open(dungeon->bossUnitID, 3, -1);
  }
  // Can run again while the popup is open, so it builds both lists from scratch. Without a record
  // the waves reached count as 0.
  void ShowRewards() {
    auto record = ZKUserInfo::GetEventWaveDungeonDataByDungeon(arg->dungeonID);
    int reached = record ? record->rewardWaveCount : 0, most = DataManager::GetSeasonMacWave();
    // With 15 waves reached of 60 the share is 0.25: the texts get 25 and 15 of 60, and the gauge
    // fills to a quarter. A maximum of 0 gives 0 instead of a division by zero.
    float share = most > 0 ? float(reached) / float(most) : 0;
    rateText->SetText(share * 100);
    waveText->SetText(reached, most);
    // Emptied first, so that the gauge fills from the start each time the rewards are shown.
    rateGauge->fillAmount = 0;
    Tweens::Fill(*rateGauge, share, 0.3f);
    std::vector<WaveReward> waves;
    std::vector<Ref<ItemData>> kinds;
    // One pass feeds two lists: the details keep every wave with its own rewards, the overview
    // keeps each item type once. With 15 waves reached, the row of wave 15 counts as reached and
    // that of wave 16 doesn't.
    for (auto& row : ByWave(Tables().SeasonWaveReward, arg->dungeonID)) {
      waves.push_back({row->Wave, RewardsOf(*row), reached >= row->Wave});
      // Refers to the entry just added. The inner loop only adds to kinds, so the reference into
      // waves stays valid.
      for (auto& item : waves.back().items)
        if (!std::ranges::count(kinds, item->ItemType, &ItemData::ItemType))
          kinds.push_back(ExtendedHelper::ItemOf(item->ItemType, -1));
    }
    stageRepeatScrollView->SetItemList(kinds);
    waveRewardDetailscrollView->SetItemList(waves);
  }
  // Checks neither tickets nor party; the caller's callback does the starting and runs before the
  // popup closes.
  void Begin() override {
    if (arg->bossEnter) arg->bossEnter();
    Close();
  }
};

// The example's party type leads Start() to ShowEvent(), which takes the 1 as the UID of an event
// story.
const RegisteredPopup<PopupDungeonEntryUI> entrance(
    "PopupDungeonEntryUI", {.onlyOnce = true, .example = Examples::Of<PBDungeonEntryUI>([](auto& arg) {
                                                arg.partyType = PartyType::SeasonEventDungeon;
                                                arg.dungeonID = 1;
                                              })});
const RegisteredPopup<PopupRepeatEventDungeonEntryUI> repeated(
    "PopupRepeatEventDungeonEntryUI", {.example = Examples::Of<PBRepeatEventDungeonEntryUI>([](auto& arg) {
                                         arg.partyType = PartyType::eventRepeatDungeon;
                                         arg.eventStoryUID = 11;
                                         arg.ticketType = Extension::ToID(ItemTicketType::EventDeungeonTicket);
                                       })});
const RegisteredPopup<PopupWaveDungeonEntryUI> waves(
    "PopupWaveDungeonEntryUI", {.example = Examples::Of<PBWaveDungeonEntryUI>([](auto& arg) {
                                  arg.partyType = PartyType::SeasonEventAFKTraning;
                                  arg.dungeonID = 1;
                                })});

}  // namespace
