// The last step before the waves of a region's floor: how far the player came, and who goes. What he could reach again
// is also given without a fight.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/tutorial_lock.hpp"
#include "model/popups/dungeons.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/icons.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_types.hpp"
#include "state/seasons.hpp"
#include "state/story/lessons.hpp"
#include "state/time_texts.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/countdown.hpp"

using Define::EPOPUP_TYPE;
using namespace Defines;

// Shows one floor of a region before the fight, and starts it or gives its reward without one.
// Start finds the floor by the id in the argument and goes no further without it, so the later
// methods use floor_ untested. Texts, pictures and save points are drawn at once, while the party
// is fetched in a task of its own and drawn when it is there. Begin and Sweep each test the
// player's state first and send a request only when nothing stands against it.
constexpr int DayOverLabel = 30499;

namespace {

class PopupRegionFloorEntryUI final : public PopupOf<PBRegionFloorEntryUI> {
 public:
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<Image> regionBackImage{this, "regionBackImage"}, regionRightBackImage{this, "regionRightBackImage"},
      regionTypeIcon{this, "regionTypeIcon"};
  Link<ZWTMPro> dungeonText{this, "dungeonText"}, titleText{this, "titleText"}, descText{this, "descText"};
  Link<ZWTMPro> remainSeasonTimeText{this, "remainSeasonTimeText"};
  // The player's best wave in this season, and in the last one
  Link<ZWTMPro> currentBestWaveText{this, "currentBestWaveText"}, preBestWaveText{this, "preBestWaveText"};
  Link<Node> savePointObj{this, "savePointObj"};             // not every floor has save points
  Link<ZWTMPro> currentWaveText{this, "currentWaveText"};    // where it begins
  Link<ZWTMPro> nextWaveText{this, "nextWaveText"}, maxCheckPointText{this, "maxCheckPointText"};
  Link<Button> closeBtn{this, "closeBtn"}, rewardBtn{this, "rewardBtn"},
      immediatelyClearBtn{this, "immediatelyClearBtn"}, startBtn{this, "startBtn"};
  Setting<std::vector<Ref<Sprite>>> commonBtnSprites{this, "commonBtnSprites"};  // of the start button, by region

  // The close button comes through here too, so neither way leads out while the tutorial holds its
  // lock.
  void PressBackButton() override { if (!lock_.Holds()) PopupBase::PressBackButton(); }
  // Runs the caller's onClose after the popup's own closing, also when Begin has closed it to
  // start the fight.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (arg->onClose) arg->onClose();
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    lock_.Hold(this, ZKUserInfo::RegionFloors, TutorialEventType::TutorialRicepotHard);
    // An id without a table row gives null. Start and sweep buttons are then hidden, and only the
    // close button has been wired.
    floor_ = Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, int(arg->dungeonID));
    startBtn->node().SetActive(bool(floor_));
    immediatelyClearBtn->node().SetActive(bool(floor_));
    if (!floor_) return;
    startBtn->clicked.SubscribeFirst(3, this, [this] { Begin(); });
    immediatelyClearBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Sweep()); });
    rewardBtn->clicked.Subscribe(this, [this] {
      auto rewards = New<PBRegionDungeonRewardInfo>();
      rewards->regionType = floor_->region;
      rewards->difficult = floor_->difficult;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRegionDungeonRewardInfo, rewards);
    });
    // A party that is changed while the popup is open is drawn again from here.
    Managers::Server().Events().OnSetPartyAck.Subscribe(
        this, [this](auto&) { infoUI->Init(arg->partyType, false, floor_->dungeonID); });
    ShowFloor();
    Run(PrepareParty());
  }
  // The start button is dead while the party is being fetched, so Begin cannot run halfway. It
  // works again even when no party came; Begin tests for that itself.
  Task<> PrepareParty() {
    startBtn->interactable = false;
    if (co_await ZKUserInfo::EnsureParty(arg->partyType, floor_->dungeonID))
      infoUI->Init(arg->partyType, true, floor_->dungeonID);
    startBtn->interactable = true;
  }
  void ShowFloor() {
    int region = int(floor_->region);
    // The left picture is half 1 and the right one half 2: region 3 loads battle_groupbg_3_1 and
    // battle_groupbg_3_2.
    for (int half = 1; auto* image : {&regionBackImage, &regionRightBackImage})
      Run(Icons::Show(*image, Icons::Named("ui/scene/regiondungeon", "battle_groupbg_{}_{}", region, half++)));
    // Regions count from 1 and the sprites from 0, so region 2 takes sprite 1. A region without a
    // sprite leaves the button as it is.
    if (region >= 1 && region <= int(commonBtnSprites->size()))
      startBtn->node().Get<Image>()->sprite = commonBtnSprites.value[region - 1];
    Run(Icons::ShowEffect(&regionRightBackImage->node(), Define::EffectPrefabType::RegionFloorEntry,
                          fmt::format("ef_ui_regionfloor_bg_light_{}", region)));
    Run(Icons::LoadRegionTypeAsync(regionTypeIcon, floor_->region, "d"));
    dungeonText->SetStringID(floor_->regionTitle);
    titleText->SetStringID(floor_->titleStr);
    descText->SetStringID(floor_->descStr);
    auto record = ZKUserInfo::RegionRecord(*floor_);
    // The record tells what the player has reached, the way which save points lie behind and
    // ahead. A last save point of 0 hides their whole block.
    auto way = ZKUserInfo::WayThrough(*floor_);
    savePointObj->SetActive(way.lastSavePoint > 0);
    currentWaveText->SetText(record->savePoint);
    currentWaveText->node().SetActive(record->savePoint > 0);
    currentBestWaveText->SetText(record->curSeasonBestWave);
    preBestWaveText->SetText(record->prevSeasonBestWave);
    nextWaveText->SetText(way.nextSavePoint);
    // Equal save points mean that none lies ahead. With 20 behind and 30 ahead the next one is
    // shown as 30; with 30 for both, the text for the highest takes its place. Exactly one of the
    // two texts is switched on.
    nextWaveText->node().SetActive(way.nextSavePoint != way.lastSavePoint);
    maxCheckPointText->SetText(way.nextSavePoint);
    maxCheckPointText->node().SetActive(way.nextSavePoint == way.lastSavePoint);
    // Without a day season no countdown is started and the text is left alone. When the time runs
    // out, the label takes the place of the numbers.
    if (auto day = ZKUserInfo::GetSeasonData(SeasonType::Day))
      countdown_.To(
          day->endTime, [this](TimeSpan left) { remainSeasonTimeText->SetPlain(ZKUserInfo::GetLeftTimeString(left)); },
          [this] { remainSeasonTimeText->SetStringID(DayOverLabel); });
  }

  // The tests go from the floor to the day to the party, and the first that fails gives its
  // message. If all pass, the popup closes right after sending and does not wait for the answer.
  void Begin() {
    constexpr int ClosedNormal = 30617, ClosedHard = 37076, DayIsOver = 30559, TooManyOfRegion = 62750,
                  TooManyOthers = 62751;
    // A farthest wave of 0 means that the floor is still closed; the message depends on its
    // difficulty.
    if (ZKUserInfo::WayThrough(*floor_).farthest == 0)
      return ShowPush(floor_->difficult == DUNGEON_DIFFICULT::NORMAL ? ClosedNormal : ClosedHard, PushState::DOWN);
    // The popup may have stayed open past the end of the day. The message goes out first, then the
    // popup closes by way of PressBackButton, which still respects the tutorial lock.
    if (day_.IsOver() || ZKUserInfo::IsDayOver()) return ShowPush(DayIsOver, PushState::DOWN), PressBackButton();
    auto party = ZKUserInfo::GetPartyInfo(arg->partyType);
    if (!party) return;
    // Members of the floor's region and all others are counted apart, each against a limit of its
    // own. Reaching a limit is allowed: with limits of 3 and 2, a party of 3 and 2 may go, while 4
    // of the region are refused.
    auto [own, others] = DataManagerExtension::GetPartyRegionCount(*party, floor_->region, false);
    if (own > floor_->regionPartyCount) return ShowPush(TooManyOfRegion, PushState::DOWN);
    if (others > floor_->otherRegionPartyCount) return ShowPush(TooManyOthers, PushState::DOWN);
    Managers::Server().Send(StartRegionTypeDungeonReq(floor_->dungeonID));
    Close();
  }
  // Compares the season's best wave with the wave already rewarded. A best of 0 gives NoRecord; 40
  // and 40 gives AllReceived; a best of 40 with 25 rewarded asks the question, with 40 in its
  // text. A rewarded wave above the best ends without a message.
  Task<> Sweep() {
    constexpr int NoRecord = 69205, AllReceived = 69204, Question = 69206;
    auto record = ZKUserInfo::RegionRecord(*floor_);
    int best = record->curSeasonBestWave;
    if (best == 0) co_return ShowPush(NoRecord);
    if (record->dayRewardWave == best) co_return ShowPush(AllReceived);
    if (record->dayRewardWave > best) co_return;
    auto question = New<PBYesNo>();
    question->strDesc = Format(Managers::String().GetString(Question), best);
    // The task waits here for the player, and any answer but Yes ends it with nothing sent.
    if (co_await Ask(question) == Answer::Yes)
      co_await asked_.Send(ImmediatelyClearRegionTypeDungeonReq(floor_->dungeonID));
  }

  Ref<RegionFloorInfoScript> floor_;
  Countdown countdown_{this};
  ZKUserInfo::SeenSeason day_{SeasonType::Day};              // its week may be over with it
  // Takes the start button as well, because Begin closes the popup in which a sweep may still be
  // waiting.
  RequestGuard asked_{immediatelyClearBtn, startBtn};
  TutorialLock lock_;
};

}  // namespace
static const RegisteredPopup<PopupRegionFloorEntryUI> entrance(
    "PopupRegionFloorEntryUI",
    {.content = ContentsOpenType::RegionFloor, .example = Examples::Of<PBRegionFloorEntryUI>([](auto& arg) {
                                                 // Party type and id come from the same row, so that
                                                 // they fit together. It is the second row, so the
                                                 // table needs at least two.
                                                 auto floor = Tables().RegionFloorInfo.Rows()[1];
                                                 arg.partyType = floor->partyType;
                                                 arg.dungeonID = floor->dungeonID;
                                               })});
