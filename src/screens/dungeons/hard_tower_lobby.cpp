// The way into the hard tower: its maps, and the dungeons of one of them. Training opens them, floor by floor.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/records.hpp"
#include "screens/dungeons/hard_tower.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/events/boosting.hpp"
#include "state/icons.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/party/party_rules.hpp"
#include "state/pref_flag.hpp"
#include "state/story/story.hpp"
#include "tables/constants.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/missions/mission_widgets.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Define::EPOPUP_TYPE, Defines::ContentsType, Defines::PartyType;
using Group = Ref<RicepotHardGroupScript>;
using Dungeon = Ref<RicepotHardDungeonScript>;

namespace {

// Takes the player from the list of maps to the dungeons of one map, and from there to the
// entrance popup. The chosen group row travels whole as the popup's argument; the dungeon list
// then sets out one button for each dungeon and opens a single shared detail panel, whose enter
// button carries the dungeon record on. Maps and dungeons are locked by the same test, a training
// floor that has to be cleared. The attendance answer redraws whatever hangs on the weekly bonus.
// Tickets shown as text are the daily maximum from the constants, while the sweep asks how many
// the player holds.
std::int64_t TicketsADay() { return DataManager::GetConstValue(Defines::ConstDefType::RicePotHardTicketMax); }

// The maps ---------------------------------------------------------------------------------------------

class RicepotHardSelectScrollViewItem final : public BaseScrollViewItem<Group> {
 public:
  Link<Image> backImage{this, "backImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"}, lockText{this, "lockText"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<Node> weeklyBuffObj{this, "weeklyBuffObj"};
  Link<Button> enterBtn{this, "enterBtn"};

  // Keeps the group in info_, which the click handler from Start reads later. A row that is given
  // another group therefore opens the new one without being wired again.
  void Init(const Group& group, int) override {
    info_ = group;
    titleText->SetStringID(group->TitleID);
    descText->SetStringID(group->DescID);
    bool open = ZKUserInfo::IsClearAFKTraingFloor(group->RequireClearAFKFloor);
    lockText->node().SetActive(!open);
    // The floor is written for open maps too; only the visibility of the text and the button
    // follow the test, so no old number can remain in a row that is filled again.
    lockText->SetText(group->RequireClearAFKFloor);
    enterBtn->interactable = open;
    weeklyBuffObj->SetActive(ZKUserInfo::HasWeeklyBuff(ContentsType::TowerOfChallenge, group->Group));
    Run(Icons::LoadRicepotHardGroupImage(backImage, group->Group));
    // A group has four reward columns. A type that has no item record is left out, so a group with
    // two known types gives a list of two, in the order of the columns.
    List<Ref<ItemData>> items;
    for (auto type : {group->expectedReward1, group->expectedReward2, group->expectedReward3, group->expectedReward4})
      if (DataManager::GetItemInfoScriptData(type)) items.push_back(ExtendedHelper::ItemOf(type, -1));
    rewards->SetItemList(items);
  }

 private:
  void Start() override {
    enterBtn->clicked.SubscribeFirst(1, this, [this] {
      auto map = New<PBRicepotHardDungeonList>();
      // The dungeon list does no lookup of its own: it works on the row handed over here and
      // closes at once if there is none.
      map->groupInfo = info_;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicepotHardDungeonList, map);
    });
  }
  Group info_;
};
class RicepotHardSelectScrollView final : public BaseScrollView<RicepotHardSelectScrollViewItem, Group> {};

class PopupSelectRicepotHard final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> freeTicketText{this, "freeTicketText"};
  Link<RicepotHardSelectScrollView> scrollview{this, "scrollview"};

 private:
  // The attendance handler and the first filling go through the same ShowMaps, so locks and bonus
  // marks are worked out again for the whole list and not patched row by row.
  void Start() override {
    contentsType = ContentsType::TowerOfChallenge;
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    freeTicketText->SetText(TicketsADay());
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this] { ShowMaps(); });  // a new week's bonus
    ShowMaps();
  }
  // Locked maps are not filtered out. They stay in the list with a dead button and the floor they
  // still need.
  void ShowMaps() { scrollview->SetItemList(Tables().RicepotHardGroup.Rows()); }
};

// The dungeons of a map --------------------------------------------------------------------------------

class RicepotHardDungeonUI final : public Component {
 public:
  Link<Image> backImage{this, "backImage"};
  Link<ZWTMPro> areaText{this, "areaText"}, titleText{this, "titleText"}, lockText{this, "lockText"};
  Link<Node> lockObj{this, "lockObj"}, openEffectObj{this, "openEffectObj"};
  Link<Button> btn{this, "btn"};

  // Sets up the button of one dungeon; chosen is what a click on it runs. Whether the button works
  // depends on the training floor alone. Whether the cover goes at once or with an effect depends
  // on a flag that remembers if the opening was already played.
  void Init(const Dungeon& dungeon, std::function<void()> chosen) {
    titleText->SetStringID(dungeon->DungeonName);
    areaText->SetText(dungeon->AreaNumber);
    btn->clicked.SubscribeFirst(0.5, this, std::move(chosen));
    Run(Icons::LoadRicepotHardDungeonImage(backImage, dungeon->DungeonID));
    btn->interactable = ZKUserInfo::IsClearAFKTraingFloor(dungeon->RequireClearAFKFloor);
    constexpr int FloorToCome = 41643;
    // A required floor that the training table does not hold gets another label. The number is set
    // afterwards in both cases.
    if (!DataManager::TryGetAFKTrainingInfo(dungeon->RequireClearAFKFloor)) lockText->SetStringID(FloorToCome);
    lockText->SetText(dungeon->RequireClearAFKFloor);
    // A locked dungeon ends here, before its flag is looked at. Its opening is thus still due when
    // the floor has been cleared and the list is shown again.
    if (!btn->interactable) return;
    // One flag for each dungeon, by its id: dungeon 12 uses hlv_ricepot_hard_dungeon_12. Another
    // prefix would play all openings once more.
    PrefFlag seen("hlv_ricepot_hard_dungeon_" + std::to_string(dungeon->DungeonID));
    if (seen) lockObj->SetActive(false);
    else Run(Unlock(seen));
  }

 private:
  // Lets the effect run for a second over the cover, fades the cover out and then hides both. The
  // flag is written last, so an opening that is cut short is played again. It is taken by value
  // because the variable in Init is gone by the time the task goes on.
  Task<> Unlock(PrefFlag seen) {           // once on this device
    // The fade works on a canvas group, which is added here if the cover has none.
    auto& cover = lockObj->GetOrAdd<CanvasGroup>();
    openEffectObj->SetActive(true);
    co_await Seconds(1);
    co_await Tweens::Fade(cover, 0, 1).SetEase(Ease::InOutQuad).Ended();
    lockObj->SetActive(false);
    openEffectObj->SetActive(false);
    seen = true;
  }
};

class RicepotHardDungeonDetail final : public Component {
 public:
  Link<Image> backImage{this, "backImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<Node> weeklyBuffObj{this, "weeklyBuffObj"};
  Link<Button> closeBtn{this, "closeBtn"}, enterBtn{this, "enterBtn"};

  // The one panel serves all dungeons of the map, so this runs again for each choice. info_ has to
  // be set before the rest, since ShowRewards and the enter button dereference it.
  void Init(const Dungeon& dungeon) {
    info_ = dungeon;
    node().SetActive(true);
    titleText->SetStringID(dungeon->DungeonName);
    // A string id of 0 means that the dungeon has no description, and its text is hidden.
    descText->node().SetActive(dungeon->DescStringID);
    descText->SetStringID(dungeon->DescStringID);
    // The picture is chosen by map and not by dungeon, so the dungeons of one map share it.
    Run(Icons::LoadRicepotHardDetailImage(backImage, dungeon->Group));
    ShowRewards();
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { node().SetActive(false); });
    enterBtn->clicked.SubscribeFirst(1, this, [this] {
      auto entrance = New<PBRicepotHardEntrance>();
      entrance->partyType = PartyType::RicePotHard;
      entrance->info = info_;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicepotHardEntrance, entrance);
      // Hidden as soon as the entrance has been asked for, so that the bare map is there when the
      // player comes back.
      node().SetActive(false);
    });
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this] { ShowRewards(); });  // of a new week
  }
  // Holds what can change while the panel is open. Title, description and picture stay as Init
  // left them.
  void ShowRewards() {
    HardTower::ShowMainRewards(*rewards, *info_);
    weeklyBuffObj->SetActive(ZKUserInfo::HasWeeklyBuff(ContentsType::TowerOfChallenge, info_->Group));
  }
  Dungeon info_;
};

class PopupRicepotHardDungeonList final : public PopupOf<PBRicepotHardDungeonList> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, immediatelyBtn{this, "immediatelyBtn"}, helpBtn{this, "helpBtn"};
  Link<Button> selectCancelBtn{this, "selectCancelBtn"};     // the map beside a dungeon that was chosen
  Link<Node> helpObj{this, "helpObj"}, weeklyBuffObj{this, "weeklyBuffObj"};
  Link<ZWTMPro> titleText{this, "titleText"}, freeTicketText{this, "freeTicketText"};
  Link<ZWTMPro> bestAreaNumberText{this, "bestAreaNumberText"}, bestAreaNameText{this, "bestAreaNameText"};
  Link<Node> emptyBestAreaObj{this, "emptyBestAreaObj"};
  Link<Image> backImage{this, "backImage"};                  // the map, on which they stand
  // The template from which dungeons_ makes its copies.
  Link<RicepotHardDungeonUI> origin{this, "origin"};
  Link<RicepotHardDungeonDetail> dungeonDetailUI{this, "dungeonDetailUI"};
  Link<AlwaysMission> alwaysMission{this, "alwaysMission"};  // what the map asks for again and again

 private:
  // The popup opens on the bare map; the panel shows itself in its own Init, once a dungeon is
  // chosen.
  void Awake() override { dungeonDetailUI->node().SetActive(false); }
  void Start() override {
    contentsType = ContentsType::TowerOfChallenge;
    closeBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    helpBtn->clicked.Subscribe(this, [this] { helpObj->SetActive(!helpObj->ActiveSelf()); });
    helpObj->SetActive(false);
    selectCancelBtn->clicked.Subscribe(this, [this] { dungeonDetailUI->node().SetActive(false); });
    // Close and help are wired before this test. All that follows dereferences the group, and
    // ShowBonus, Best, ShowBest and ShowDungeons rely on the test and do not repeat it.
    if (!arg->groupInfo) return Close();
    auto& group = *arg->groupInfo;
    titleText->SetStringID(group.TitleID);
    // A mission id of 0 or less means that the map has no mission: the widget is hidden and not
    // initialised.
    alwaysMission->node().SetActive(group.MissionID > 0);
    if (group.MissionID > 0) alwaysMission->Init(group.MissionID);
    freeTicketText->SetText(TicketsADay());
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this] { ShowBonus(); });
    ShowBonus();
    Run(Icons::LoadRicepotHardMap(backImage, group.Group));
    immediatelyBtn->clicked.SubscribeFirst(0.5, this, [this] { Sweep(); });
    ShowBest();
    Run(ShowDungeons());
  }
  void ShowBonus() {                         // of this week
    weeklyBuffObj->SetActive(ZKUserInfo::HasWeeklyBuff(ContentsType::TowerOfChallenge, arg->groupInfo->Group));
  }
  // Looked up afresh at each call, so a click sees the record as it is then. The result may be
  // null, and Sweep also treats a record with dungeon id 0 as nothing won.
  Ref<RicePotHardImmediatelyData> Best() const {
    return ZKUserInfo::GetRicepotHardImmediatelyData(arg->groupInfo->Group);
  }
  void ShowBest() {
    // No record, or a dungeon id without a table row, both end in null and show the empty mark in
    // place of number and name.
    auto best = Best() ? DataManager::GetRicepotHardDungeonInfoByDungeonID(Best()->dungeonID) : nullptr;
    emptyBestAreaObj->SetActive(!best);
    for (auto* text : {&bestAreaNumberText, &bestAreaNameText}) (*text)->node().SetActive(bool(best));
    if (!best) return;
    bestAreaNumberText->SetText(best->AreaNumber);
    bestAreaNameText->SetStringID(best->DungeonName);
  }
  // Fills the map with one button a frame, which spreads the work of copying and loading. Old
  // copies go first, so it can run again. The party is fetched beforehand; without it the map
  // stays bare.
  Task<> ShowDungeons() {
    dungeons_.Clear();
    if (!co_await ZKUserInfo::EnsureParty(PartyType::RicePotHard)) co_return;
    for (auto& dungeon : DataManager::GetRicepotHardDungeonListByGroupID(arg->groupInfo->Group)) {
      // Places stand in a table of their own, by dungeon id. A dungeon without a place is still
      // shown, at (0, 100).
      auto place = Tables().RicepotHardDungeonPosition.Find(&RicepotHardDungeonPosition::dungeonID, dungeon->DungeonID);
      auto& one = dungeons_.Add();
      one.node().rect()->SetAnchoredPosition(
          place ? Vec2{float(place->position->x), float(place->position->y)} : Vec2{0, 100});
      // The dungeon is captured by value, because the loop variable is gone when the click comes.
      one.Init(dungeon, [this, dungeon] { dungeonDetailUI->Init(dungeon); });
      co_await NextFrame();                // one after the other
    }
  }
  // The ticket is tested first, so a player with neither ticket nor win hears about the ticket.
  // With 3 tickets and no record it is NothingWon; with 3 tickets and a best dungeon 7 the popup
  // opens for dungeon 7 and asks for the number of runs itself.
  void Sweep() {
    constexpr int NoTicket = 69653, NothingWon = 69651;
    if (ZKUserInfo::GetRicepotHardTicket() < 1) return ShowPush(NoTicket);
    if (!Best() || !Best()->dungeonID) return ShowPush(NothingWon);
    auto sweep = New<PBRicepotHardImmediatelyClear>();
    sweep->dungeonID = Best()->dungeonID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicepotHardImmediatelyClear, sweep);
  }
  // Has to be declared after origin, from which it is built: members are initialised in the order
  // of their declaration.
  Copies<RicepotHardDungeonUI> dungeons_{origin};
};

}  // namespace
// These objects register the classes while the program's statics are set up. The strings are the
// names they are known by, and do not follow when a class is renamed.
static const Registered<RicepotHardSelectScrollViewItem> item("RicepotHardSelectScrollViewItem");
static const Registered<RicepotHardSelectScrollView> list("RicepotHardSelectScrollView");
static const Registered<RicepotHardDungeonUI> dungeon("RicepotHardDungeonUI");
static const Registered<RicepotHardDungeonDetail> detail("RicepotHardDungeonDetail");
static const RegisteredPopup<PopupSelectRicepotHard> choice("PopupSelectRicepotHard");
static const RegisteredPopup<PopupRicepotHardDungeonList> map(
    "PopupRicepotHardDungeonList", {.example = Examples::Of<PBRicepotHardDungeonList>([](auto& arg) {
                                      // The popup closes itself without a group, so its example
                                      // takes the first row; the group table must not be empty.
                                      arg.groupInfo = Tables().RicepotHardGroup.Rows()[0];
                                    })});
