// The map of the data world: who holds which area, what the day allows, and the player's five parties.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "engine/ui/input.hpp"
#include "model/popups/bosses.hpp"
#include "screens/dataworld/areas.hpp"
#include "state/bosses/data_world.hpp"
#include "state/guild/guild.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_types.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/sparks.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using namespace DataWorlds;

// Shows the data world as a map of area tiles that can be zoomed, and the state of the player's
// parties on tiles of their own. Opening the map starts two tasks side by side: one glides to the
// first scale, copies the area tiles and asks for earned rewards, the other waits for the day to
// end and then leaves. Tiles read what they show from World(); a tap on one returns to the map,
// which asks the server before it opens the details. Buttons, wheel and opening glide share scale_
// and scaling_. Party tiles work apart from the map and redraw on server answers.
constexpr int MapCloses = 58703;

namespace {

constexpr Vec2 AreaSize{190, 104};
// Multiplies the size of each tile on the map. At the default MinScale of 0.7 a tile is still
// drawn at 1.5 * 0.7 = 1.05 of its own size, so its text does not shrink below that.
constexpr float Legible = 1.5f;            // also where the whole map is seen

// An area ------------------------------------------------------------------------------------------

class DataWorldAreaUI final : public Component {
 public:
  Link<ZWTMPro> areaNameText{this, "areaNameText"}, areaLimitCountText{this, "areaLimitCountText"},
      openStateText{this, "openStateText"};
  Link<Node> conquestEffectObj{this, "conquestEffectObj"}, blessEffectObj{this, "blessEffectObj"},
      blindIcon{this, "blindIcon"}, blindPreIcon{this, "blindPreIcon"};
  Link<Node> guildObj{this, "guildObj"};               // guilds fight for it, not players
  Link<ZWTMPro> recommendText{this, "recommendText"};  // which of the guild's targets it is
  Link<Button> btn{this, "btn"};
  // Set at the top of Init; SetRecommendArea and ShowPlace read it and must not run before.
  Area info;

  // Fills the tile from its table row and the record of who holds it. Without a record the place
  // text stays hidden and ShowPlace is skipped, since that needs a record to read.
  void Init(const Area& area) {
    info = area;
    bool guilds = area->areaType == DataWorldAreaType::Guild;
    // A guild area is judged by the guild's success, every other kind by the player's own.
    auto held = guilds ? World().GetMyGuildSuccessDataByDungeonID(area->index)
                       : World().GetMySuccessAreaInfoByDungeonID(area->index);
    areaNameText->SetStringID(area->areaNameStr);
    guildObj->SetActive(guilds);
    conquestEffectObj->SetActive(bool(held));
    areaLimitCountText->node().SetActive(bool(held));
    if (held) ShowPlace(*held);
    blessEffectObj->SetActive(bool(World().GetRandomBuffAreaByDungeonID(area->index)));
    blindIcon->SetActive(IsHidden(area->index));
    blindPreIcon->SetActive(DataWorldInfo::IsDataWorldBlindPre(area->index));
    openStateText->node().SetActive(!IsOpen(*area));
    openStateText->SetPlain(DataManagerExtension::GetOpenStateDayString(*area));
    SetRecommendArea();
  }
  // Kept apart from Init so that the map can renew just this mark when the guild's targets change.
  // An area that is not for guilds gets -1 and shows no mark.
  void SetRecommendArea() {
    int target = info->areaType == DataWorldAreaType::Guild ? World().FindSameRecommendArea(info->index) : -1;
    recommendText->node().SetActive(target >= 0);
    // Targets count from 0 but are shown from 1: target 0 reads 1. For -1 the text becomes 0, on a
    // node that was just switched off.
    recommendText->SetText(target + 1);
  }

 private:
  void ShowPlace(const DataWorldRankingInfo& held) {
    constexpr int Everybody = 58103;
    // A limit of -1 means that there is no limit, so neither rank nor colour is worked out.
    if (info->limitCount == -1) return areaLimitCountText->SetStringID(Everybody);
    areaLimitCountText->SetText(RankOf(info->index, held.ranking), info->limitCount);
    // The limit itself still holds: with a limit of 10, ranking 10 is white and 11 is red. A
    // hidden area stays white, so the colour gives nothing away about the place.
    bool lost = !IsHidden(info->index) && held.ranking > info->limitCount;
    areaLimitCountText->SetColor(lost ? Color{1, 0, 0, 1} : Color{1, 1, 1, 1});
  }
};

// A party ------------------------------------------------------------------------------------------

class DataWorldPartyStateUI final : public Component {
 public:
  // Decides which party this tile stands for; saved parties are compared with it, and a tap acts
  // on it.
  Setting<PartyType> party{this, "party", PartyType::DataWorldDungeon1};
  Link<ZWTMPro> partyIndexText{this, "partyIndexText"}, stateText{this, "stateText"};
  Link<Image> profileIcon{this, "profileIcon"};
  Link<Node> efWaiting{this, "efWaiting"}, efOccupiation{this, "efOccupiation"}, efFail{this, "efFail"};
  Link<Button> btn{this, "btn"};

 private:
  void Start() override {
    btn->clicked.SubscribeFirst(0.5, this, [this] { Run(Choose()); });
    auto& events = Managers::Server().Events();
    // The answer names the party that was saved, so the other tiles need not redraw. The handler
    // for a cancelled guild party gets no party, so there each tile redraws.
    events.OnSetPartyAck.Subscribe(this, [this](auto& saved) {
      if (saved->PartyID == party) UpdateUI();
    });
    events.OnDataWorldGuildPartyCancelAck.Subscribe(this, [this] { UpdateUI(); });
    partyIndexText->SetText(DataManagerExtension::GetDataWorldPartyIndex(party));
    node().SetActive(!IsResultDay());
    UpdateUI();
  }
  // Reads party and state afresh each time, so it can be called after any change without
  // preparation.
  void UpdateUI() {
    constexpr int Protagonist = 2;
    auto members = ZKUserInfo::GetPartyInfo(party);
    // A missing party gives -1. That and 0 both fall back to unit 2 below, so the tile is never
    // asked to show a picture for no unit.
    int unit = members ? DataManagerExtension::GetPartyHighestBattlePointUnitID(*members) : -1;
    Run(Icons::GetBattleSkillIconImage(profileIcon, unit > 0 ? unit : Protagonist, SkillType::None, "0"));
    auto state = World().GetDataWorldPartyState(party);
    // The state has one value, so at most one of the three effects is on. Any other state shows
    // none of them and takes the default text.
    efWaiting->SetActive(state == DataWorldPartyState::Used);
    efOccupiation->SetActive(state == DataWorldPartyState::Conquest);
    efFail->SetActive(state == DataWorldPartyState::Fail);
    stateText->SetStringID([&] {
      switch (state) {
        case DataWorldPartyState::Used: return 57952;
        case DataWorldPartyState::Conquest: return 57445;
        case DataWorldPartyState::Fail: return 59315;
        default: return 57859;
      }
    }());
  }
  // A tap means something different in each state. A party that is used or holds an area only gets
  // a message; a failed guild party is withdrawn through the server; a free party, or a failed one
  // of the player's own, goes to the editor.
  Task<> Choose() {
    auto state = World().GetDataWorldPartyState(party);
    bool guilds = DataManagerExtension::GetDataWorldAreaType(party) == DataWorldAreaType::Guild;
    if (state == DataWorldPartyState::Used || state == DataWorldPartyState::Conquest)
      World().ShowPartyStateMessage(party);
    else if (state == DataWorldPartyState::Fail && guilds) co_await World().SendGuildPartyCancel(party, asked_);
    else co_await ZKUserInfo::EditParty(party);
  }
  // Built from btn, so it has to be declared after it: members are initialised in the order of
  // their declaration.
  RequestGuard asked_{btn};
};

// The map ------------------------------------------------------------------------------------------

class PopupDataWorldMap final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, myAreaInfoBtn{this, "myAreaInfoBtn"},
      guildAreaInfoBtn{this, "guildAreaInfoBtn"};
  Link<Button> plusBtn{this, "plusBtn"}, minusBtn{this, "minusBtn"};
  Link<ScrollView> scrollRect{this, "scrollRect"};
  Link<Node> mapContents{this, "mapContents"};
  Link<Image> mapImage{this, "mapImage"};
  Link<DataWorldAreaUI> originArea{this, "originArea"};
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"}, ticketText{this, "ticketText"};
  Link<Node> seasonOffObj{this, "seasonOffObj"}, helpObj{this, "helpObj"};
  Link<Node> openEffect{this, "openEffect"};           // while the map opens
  Link<Node> buffObj{this, "buffObj"};
  Link<ResourceSmallProfileUI> profileUI{this, "profileUI"};  // a companion of the season
  // Limits, step and first value of the zoom. By default the map opens at its largest scale, 1.3,
  // so the first useful step is outwards.
  Setting<float> MaxScale{this, "MaxScale", 1.3f}, MinScale{this, "MinScale", 0.7f},
      valueScale{this, "valueScale", 0.1f}, firstScale{this, "firstScale", 1.3f};
  Setting<float> aniTime{this, "aniTime", 0.5f}, delayTime{this, "delayTime", 1};

  void PressBackButton() override {
    // In the data world's own scene the map is the way out, so back leaves the scene; elsewhere it
    // is a popup that simply closes.
    if (Managers::Scene().CurrentSceneType() == Define::Scene::DataWorldDungeon) Managers::Scene().ReturnAfkScene();
    else Close();
  }

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    myAreaInfoBtn->clicked.SubscribeFirst(
        0.5, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDataWorldMyAreaInfo); });
    guildAreaInfoBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(OpenGuildLog()); });
    plusBtn->clicked.SubscribeFirst(0.3, this, [this] { Scale(valueScale); });
    minusBtn->clicked.SubscribeFirst(0.3, this, [this] { Scale(-valueScale); });
    // Just the direction of the wheel counts: a large turn moves the map by one valueScale like a
    // small one.
    EachFrame(this, [this] {
      if (float turned = Input::Wheel(); turned && IsFocus()) Scale(turned > 0 ? valueScale : -valueScale);
    });
    Managers::Server().Events().OnSetDataWorldGuildTargetAck.Subscribe(this, [this] {
      // The tiles are made one by one, so the list may still be growing here. Those made later
      // read the new target in their own Init.
      for (auto& area : areas_)
        if (area) area->SetRecommendArea();
    });

    remainTimeText->node().SetActive(!IsResultDay());
    helpObj->SetActive(!IsResultDay());
    seasonOffObj->SetActive(IsResultDay());
    if (auto season = Season())
      ends_.To(season->endTime, [this](TimeSpan left) {
        remainTimeText->SetText(left.Days(), left.Hours(), left.Minutes(), left.Seconds());
      });
    // A count below zero is shown as 0.
    ticketText->SetText(std::max<std::int64_t>(0, DataWorldInfo::GetTicketCount()),
                        DataManager::GetConstValue(ConstDefType::DataWorldDungeonPlayCount));
    buffObj->SetActive(false);
    Run(Icons::Show(mapImage, Icons::Named("ui/scene/dataworld", "dataworld_map")));
    // The template stays off; ShowAreas switches on its copies.
    originArea->node().SetActive(false);
    Run(ShineFor(openEffect, 2.5));
    Run(ShowAreas());
    Run(FollowDay());
  }
  // Drops the step while a glide is running instead of queueing it. From 1.3 a step of -0.1 leads
  // to 1.2, while +0.1 is clamped back to 1.3.
  void Scale(float by) {
    if (!scaling_) Run(GlideTo(std::clamp(scale_ + by, MinScale.value, MaxScale.value), aniTime));
  }
  // Does not test scaling_ itself: Scale checks it first, and ShowAreas calls with the flag
  // already set. The flag falls only when the tween has ended.
  Task<> GlideTo(float scale, float seconds) {  // one step at a time
    scaling_ = true;
    scale_ = scale;
    co_await Tween::Scale(*mapContents, {scale, scale, 1}, seconds).SetEase(Ease::InOutQuad).Ended();
    scaling_ = false;
  }
  void SetBuffUnit() {
    auto& units = *World().buffUnitList;
    buffObj->SetActive(World().GetBuffUnitCount() > 0);
    // Old pictures go first, so a second call would not add to them.
    buffUnits_.Clear();
    for (int unit : {units.unitID1, units.unitID2, units.unitID3}) {
      // An id below 1 is an empty place: ids 7, 0 and 9 give two pictures.
      if (unit < 1) continue;
      auto& picture = buffUnits_.Add();
      picture.Init(unit, -1);
      constexpr int MayStandTwice = 59842;
      picture.node().GetOrAdd<Button>().clicked.SubscribeFirst(1.5, this, [] { ShowPush(MayStandTwice); });
    }
  }

  Task<> ShowAreas() {  // one a frame, then what they have paid since the last visit
    scrollRect->content->SetAnchors({0, 1}, {0, 1});  // it goes on to all sides
    // A normalized position is a share of the content's size, so the layout has to be settled
    // before the map can be centred.
    Layout::Settle();
    scrollRect->SetNormalizedPosition({0.5f, 0.5f});
    // Holds off buttons and wheel through the delay as well; the glide below releases them.
    scaling_ = true;                                         // nobody else does before
    co_await Seconds(delayTime);
    co_await GlideTo(firstScale, aniTime + 0.3f);
    SetBuffUnit();
    for (auto& row : Tables().DataWorldAreaInfo) {
      if (row->areaType == DataWorldAreaType::None) continue;
      auto& area = originArea->node().Copy(mapContents.get());
      // An area without a row of its own is put in the middle. Places count from the top left
      // corner with y going down, so on a map of 1000 by 600 that is (500, -300).
      auto place = Tables().DataWorldAreaPosition.Find(&DataWorldAreaPosition::areaID, row->index);
      auto size = mapContents->rect()->Size();
      area.rect()->Place(
          {0, 1}, place ? Vec2(float(place->position->x), float(place->position->y)) : Vec2(size.x / 2, -size.y / 2),
          AreaSize);
      area.scale = {Legible, Legible, 1};
      // The copy comes from an inactive template, so it is not seen before it has its place and
      // scale.
      area.SetActive(true);
      auto* shown = area.Get<DataWorldAreaUI>();
      shown->Init(row);
      // The row is captured by value, because the loop variable is gone when the tap comes.
      shown->btn->clicked.SubscribeFirst(0.5, this, [this, row] { Run(Open(row)); });
      areas_.push_back(shown);
      co_await NextFrame();
    }
    // Asked after the last tile, so the reward popup does not open over a half-filled map. An
    // error or an empty list ends without a word.
    auto paid = co_await Managers::Server().Send(GetDataWorldRankRewardReq());
    if (paid != Errors::S_OK || paid->dataWorldRewards.empty()) co_return;
    auto arg = New<PBDataWorldGetReward>();
    arg->dataWorldRewardList = paid->dataWorldRewards;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDataWorldGetReward, arg);
  }
  // A closed area just names its days. For an open one the details appear only once the server has
  // answered without error.
  Task<> Open(Area area) {
    constexpr int OpensOn = 58788;
    if (!IsOpen(*area))
      co_return ShowPush(
          Format(Managers::String().GetString(OpensOn), DataManagerExtension::GetOpenStateDayString(*area)));
    // The guard is shared with OpenGuildLog, so a tap on either is dropped while the other still
    // waits for its answer.
    if (asked_.Waiting()) co_return;
    InputBlock still;
    if (co_await asked_.Send(GetDataWorldDungeonInfoReq(area->index)) != Errors::S_OK) co_return;
    auto arg = New<PBDataWorldAreaInfo>();
    arg->info = area;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDataWorldAreaInfo, arg);
  }
  Task<> OpenGuildLog() {
    constexpr int NoGuild = 58778;
    auto& guild = ZKUserInfo::my.guildData->guildInfo;
    // No guild record and a guildUID of 0 or less both count as having no guild; the record is
    // tested before it is read.
    if (!guild || guild->guildUID <= 0) co_return ShowPush(NoGuild);
    if (asked_.Waiting()) co_return;
    InputBlock still;
    if (co_await asked_.Send(GetDataWorldGuildUserInfoReq()) != Errors::S_OK) co_return;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDataWorldBattleLog);
  }

  // A new day changes everything that is shown here.
  Task<> FollowDay() {
    // Made before the loop, so each check asks about the season seen at the start. The loop looks
    // once a second, so the map may close up to about a second late.
    ZKUserInfo::SeenSeason day(SeasonType::DataWorld);       // the field may have asked for the next one already
    while (!IsDayOver() && !day.IsOver()) co_await Seconds(1);
    ZKUserInfo::AskForSeasons();                             // once: whoever comes back asks again
    Managers::Get<PopupStack>().CloseAllPopupBox();
    ShowPush(MapCloses, 3);
    PressBackButton();
  }

  // Filled by ShowAreas in table order; handles are tested before use.
  std::vector<Handle<DataWorldAreaUI>> areas_;
  Copies<ResourceSmallProfileUI> buffUnits_{profileUI};
  RequestGuard asked_{guildAreaInfoBtn};
  Countdown ends_{this};
  // Where the last glide leads, not the scale of the moment, so the next step counts from a full
  // step.
  float scale_ = 1;
  bool scaling_ = false;
};

}  // namespace
static const Registered<DataWorldAreaUI> area("DataWorldAreaUI");
static const Registered<DataWorldPartyStateUI> party("DataWorldPartyStateUI");
static const RegisteredPopup<PopupDataWorldMap> map("PopupDataWorldMap", {.onlyOnce = true, .mustStopGame = true});
