// The way into the tower and to the floors of the regions, of which two are open each week.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/records.hpp"
#include "state/clock.hpp"
#include "state/content_open.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/dungeons/tower.hpp"
#include "state/events/boosting.hpp"
#include "state/icons.hpp"
#include "state/seasons.hpp"
#include "state/time_texts.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/reward_list.hpp"

using Define::EPOPUP_TYPE;
using namespace Defines;
using Floor = Ref<RegionFloorInfoScript>;

namespace {

// Lists the hard floors of the regions with the tower in their midst, and opens the entry popup
// for the one chosen. A row draws itself from its floor; its button is wired by the list, which
// fires OnItemClick with the row, and the popup reads the floor from it. Which regions are open
// changes with the week, so before entering the popup checks whether the week has run out, and
// then fetches the seasons and redraws instead.
class RegionDungeonListScrollViewItem final : public BaseScrollViewItem<Floor> {
 public:
  Link<Image> regionBackImage{this, "regionBackImage"}, regionImage{this, "regionImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, bestScore{this, "bestScore"};
  // The time until the region closes, or until it opens
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"}, remainOpenTimeText{this, "remainOpenTimeText"};
  Link<Node> remainTimeObj{this, "remainTimeObj"}, closedObj{this, "closedObj"};
  Link<Node> effectParent{this, "effectParent"};             // lights over the land, while it is open
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<Node> weeklyBuffObj{this, "weeklyBuffObj"}, redDotObj{this, "redDotObj"};
  Link<Button> selectBtn{this, "selectBtn"}, rewardBtn{this, "rewardBtn"};
  Floor info;

  // info is set first, because ShowLights and ShowMarks read it and not the argument. What depends
  // on open is set both ways, so a row can be filled again after the regions have changed.
  void Init(const Floor& floor, int) override {
    info = floor;
    bool open = ZKUserInfo::CheckRegionOpen(floor->season);
    titleText->SetStringID(floor->regionTitle);
    Run(Icons::LoadRegionTypeAsync(regionImage, floor->region, "d"));
    Run(Icons::Show(regionBackImage, Icons::Named("ui/scene/regiondungeon", "battle_groupbtn_{}", int(floor->region))));
    constexpr int NoRecord = 25856;
    auto record = ZKUserInfo::RegionRecord(*floor);
    // Below 0 there is no record at all. Otherwise the best of this season is shown, even when it
    // is lower: a best wave of 30 with 0 in this season shows 0.
    if (record->bestWave < 0) bestScore->SetPlain(Managers::String().GetString(NoRecord));
    else bestScore->SetText(record->curSeasonBestWave);
    selectBtn->interactable = open;
    ShowLights(open);
    remainTimeObj->SetActive(open);
    closedObj->SetActive(!open);
    // Unused reward columns hold 0 or less and are skipped: 101, 102, 0, 0, 0 gives a list of two.
    List<Ref<ItemData>> items;
    for (auto type :
         {floor->viewReward1, floor->viewReward2, floor->viewReward3, floor->viewReward4, floor->viewReward5})
      if (type > 0) items.push_back(ExtendedHelper::ItemOf(type, -1));
    rewards->SetItemList(items);
    // Both texts count down to the end of the week, for that is when open regions close and others
    // open. Without a week season they are left alone.
    if (auto week = ZKUserInfo::GetSeasonData(SeasonType::Week))
      countdown_.To(week->endTime, [this](TimeSpan left) {
        for (auto* text : {remainTimeText.get(), remainOpenTimeText.get()})
          text->SetPlain(ZKUserInfo::GetLeftTimeString(left));
      });
    ShowMarks();
  }

 private:
  void Start() override {
    rewardBtn->clicked.Subscribe(this, [this] {
      auto rewards = New<PBRegionDungeonRewardInfo>();
      rewards->regionType = info->region;
      rewards->difficult = info->difficult;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRegionDungeonRewardInfo, rewards);
    });
    // A sweep can move the rewarded wave, on which the red dot depends, so the marks are redrawn
    // and the rest of the row is kept.
    Managers::Server().Events().OnImmediatelyClearRegionTypeDungeonAck.Subscribe(this, [this] { ShowMarks(); });
  }
  // A closed region is drawn at 0.8 of its width and height. The full scale is set again for an
  // open one, so that a row can grow back. The effect is loaded for open regions only.
  void ShowLights(bool open) {
    constexpr float WhileClosed = 0.8f;
    node().scale = open ? Vec3{1, 1, 1} : Vec3{WhileClosed, WhileClosed, 1};
    effectParent->SetActive(open);
    if (open)
      Run(Icons::ShowEffect(effectParent.get(), Define::EffectPrefabType::SelectRicepotDungeon,
                            fmt::format("ef_ui_regionfloor_banner_light_{}", int(info->region))));
  }
  void ShowMarks() {
    weeklyBuffObj->SetActive(ZKUserInfo::HasWeeklyBuff(ContentsType::RegionFloor));
    // The dot calls for a reward not yet received today, and only where the player can go: an open
    // region with rewarded wave 0 has it, one with 12 has not, and a closed one never does.
    redDotObj->SetActive(ZKUserInfo::CheckRegionOpen(info->season) &&
                         ZKUserInfo::RegionRecord(*info)->dayRewardWave < 1);
  }
  Countdown countdown_{this};
};
class RegionDungeonListScrollView final : public BaseScrollView<RegionDungeonListScrollViewItem, Floor> {
  // Passes on the row itself and not its floor, so that the listener reads whichever floor the row
  // holds at the moment of the click.
  void InitFirstItem(RegionDungeonListScrollViewItem& item) override {
    item.selectBtn->clicked.SubscribeFirst(1, this, [this, &item] { OnItemClick.Fire(&item); });
  }
};

class PopupSelectRicepotDungeon final : public PopupBase {
 public:
  Link<RegionDungeonListScrollView> scrollView{this, "scrollView"};
  Link<Button> ordealTowerBtn{this, "ordealTowerBtn"}, closeBtn{this, "closeBtn"};
  Link<ZWTMPro> ordealTopFloor{this, "ordealTopFloor"};
  Link<Node> ordealTowerWeeklyBuffObj{this, "ordealTowerWeeklyBuffObj"};
  Link<Node> ordealTowerObj{this, "ordealTowerObj"};  // in the middle of the regions

 private:
  void Start() override {
    contentsType = ContentsType::RegionFloor;
    closeBtn->clicked.SubscribeFirst(3, this, [this] { PressBackButton(); });
    // The popup closes only when the tower may be entered; otherwise it stays open with its list.
    ordealTowerBtn->clicked.SubscribeFirst(3, this, [this] {
      if (!ZKUserInfo::EnterContent(ContentsOpenType::RicePot)) return;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicePot);
      Close();
    });
    scrollView->OnItemClick.Subscribe(this, [this](RegionDungeonListScrollViewItem* row) {
      if (row) Run(Enter(row->info));
    });
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this] { UpdateUI(); });  // others may be open now
    UpdateUI();
  }
  void UpdateUI() {
    ordealTopFloor->SetText(ZKUserInfo::RicePotRecord()->completeFloorID);
    ordealTowerWeeklyBuffObj->SetActive(ZKUserInfo::HasWeeklyBuff(ContentsType::TowerOfTrials));
    // Only the hard floors get a row here; those of other difficulties are left out.
    auto floors = Tables().RegionFloorInfo.All(&RegionFloorInfoScript::difficult, DUNGEON_DIFFICULT::HARD);
    scrollView->SetItemList(floors);
    auto& rows = scrollView->scrollRect->content->node();
    // The tower becomes a child of the list's content so that it scrolls with the rows. This has
    // to come after SetItemList and before the index is worked out, as ChildCount must include
    // both the rows and the tower.
    ordealTowerObj->SetParent(&rows, false);
    // Counted from the end, so that half of the rows, rounded down, follow the tower. With 6 rows
    // and the tower there are 7 children, and 7 - 1 - 3 puts it at index 3, with three rows on
    // each side. With 5 rows it is 6 - 1 - 2, again index 3, with two rows after it.
    ordealTowerObj->SetSiblingIndex(rows.ChildCount() - 1 - std::size_t(floors.size()) / 2);
  }
  Task<> Enter(Floor floor) {
    auto week = ZKUserInfo::GetSeasonData(SeasonType::Week);
    // Measured by the server's clock, not the device's. When the week has ended nothing is
    // entered: the new seasons are awaited, the list is redrawn, and the player chooses again.
    // Without a week season the test is skipped.
    if (week && week->endTime < ZKUserInfo::GetTime(Define::TimeType::ServerUTC)) {  // others are open by now
      co_await ZKUserInfo::AskForSeasons();
      co_return UpdateUI();
    }
    // The entry popup finds the floor again by its id; the party type comes from the same record,
    // so that the two belong together.
    auto entry = New<PBRegionFloorEntryUI>();
    entry->partyType = floor->partyType;
    entry->dungeonID = floor->dungeonID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRegionFloorEntryUI, entry);
  }
};

}  // namespace
static const Registered<RegionDungeonListScrollViewItem> row("RegionDungeonListScrollViewItem");
static const Registered<RegionDungeonListScrollView> list("RegionDungeonListScrollView");
static const RegisteredPopup<PopupSelectRicepotDungeon> choice(
    "PopupSelectRicepotDungeon", {.content = ContentsOpenType::RicePot});
