// The last step before a run through a hard dungeon: who waits there, what it brings, and the party.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/common.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "screens/dungeons/hard_tower.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "state/dungeons/monsters.hpp"
#include "state/events/boosting.hpp"
#include "state/items/capacity.hpp"
#include "state/items/items.hpp"
#include "tables/constants.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Define::EPOPUP_TYPE, Defines::ContentsType, Defines::PartyType;

constexpr int BeatThemInTime = 41429, NoTicket = 41428;

namespace {

class PopupRicepotHardEntrance final : public PopupOf<PBRicepotHardEntrance> {
 public:
  Link<Button> backBtn{this, "backBtn"}, startBtn{this, "startBtn"}, detailRewardBtn{this, "detailRewardBtn"};
  Link<ZWTMPro> titleText{this, "titleText"}, freeTicketText{this, "freeTicketText"};
  Link<Node> weeklyBuffObj{this, "weeklyBuffObj"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"}, bossScrollView{this, "bossScrollView"};
  Link<BossProfile> boss{this, "boss"};                      // the one that was pressed
  Link<PartyInfoViewUI> partyInfoUI{this, "partyInfoUI"};
  Link<Toggle> repeatBtn{this, "repeatBtn"};                 // asks how often first

 private:
  void Start() override {
    contentsType = ContentsType::TowerOfChallenge;
    backBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    // Everything below reads arg->info, so without it nothing else is set up. The back button is
    // connected before this check.
    if (!arg->info) return Close();
    startBtn->clicked.SubscribeFirst(1, this, [this] { Enter(); });
    // Connected before ShowBosses() picks the default entry, so a click raised by that choice
    // finds its handler. A click without an item is ignored.
    bossScrollView->OnItemClick.Subscribe(this, [this](ResourceRewardScrollViewItem* one) {
      if (one) ShowBoss(*one->GetItemInfo());
    });
    // The list is read at the press, not here; it is filled further down, and the button is hidden
    // if it stays empty.
    detailRewardBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto all = New<PBDetailRewardList>();
      all->itemList = detailRewardList_;
      all->contentsType = ContentsType::TowerOfChallenge;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDetailRewardList, all);
    });
    Managers::Server().Events().OnSetPartyAck.Subscribe(
        this, [this](const Ref<Party>&) { partyInfoUI->Init(arg->partyType, false); });
    // Puts a fresh run in place of whatever an earlier visit left. Enter() writes its repeat count
    // into it later.
    Chosen<HardTowerRun>.emplace();
    ShowPush(BeatThemInTime, 1.5f);
    partyInfoUI->Init(PartyType::RicePotHard);
    freeTicketText->SetText(DataManager::GetConstValue(Defines::ConstDefType::RicePotHardTicketMax));
    titleText->SetStringID(arg->info->DungeonName);
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this] { ShowRewards(); });  // of a new week
    ShowRewards();
    // Collected once for as long as the popup is open, unlike the main rewards, which
    // ShowRewards() can renew.
    detailRewardList_ = HardTower::GetAllRewards(arg->info->DungeonID);
    detailRewardBtn->node().SetActive(!detailRewardList_.empty());
    ShowBosses();
  }
  void ShowRewards() {
    weeklyBuffObj->SetActive(ZKUserInfo::HasWeeklyBuff(ContentsType::TowerOfChallenge, arg->info->Group));
    HardTower::ShowMainRewards(*rewards, *arg->info);
  }
  // Packs each boss into an item, with its level in the item's enhance, because the list shows
  // items. ShowBoss() goes the other way: a boss 7 of level 30 is found again by 7 and 30, so the
  // same boss can appear at two levels.
  void ShowBosses() {
    List<Ref<ItemData>> bosses;
    for (auto& row : DataManager::GetRicepotHardDungeonMonsterList(arg->info->DungeonID))
      bosses.push_back(DataManager::GetMonsterItem(row->bossMonsterID, row->bossMosnterLevel));
    bossScrollView->useSelect = true;
    bossScrollView->SetItemList(bosses);
    bossScrollView->SelectDefaultItem();
  }
  void ShowBoss(const ItemData& item) {
    // The row is looked up again because the skill level isn't taken from the item. If none fits,
    // the boss shown before stays.
    auto row = DataManager::GetRicepotHardDungeonMonsterInfo(
        arg->info->DungeonID, ExtendedHelper::GetItemType2ID(item), item.enhance);
    if (row) boss->Init(row->bossMonsterID, row->bossMosnterLevel, row->skillLevel);
  }

  // Ticket and room are checked before either way in, so the question of how often comes up only
  // when a run is possible. Inside this class a plain Enter means this method, hence the
  // HardTower:: in front of the other.
  void Enter() {
    if (ZKUserInfo::GetRicepotHardTicket() < 1) return ShowPush(NoTicket);
    if (!ZKUserInfo::HasRoomForEquipmentAndJewels()) return;
    // Reset before the two ways part, so that a single run doesn't carry the count of an earlier
    // chain.
    EnsureChosen<HardTowerRun>().repeatDungeonTargetCount = 0;  // a chain may have been refused
    if (!repeatBtn->isOn) return HardTower::Enter(arg->info->DungeonID);
    auto runs = New<PBAction>();
    // Captures only the dungeon's number and not this popup, so the action still works once the
    // popup is gone.
    runs->action = [dungeon = int(arg->info->DungeonID)] { HardTower::Enter(dungeon); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicepotHardRepeat, runs);
  }
  List<Ref<ItemData>> detailRewardList_ = List<Ref<ItemData>>::Empty();
};

}  // namespace
static const RegisteredPopup<PopupRicepotHardEntrance> entrance(
    "PopupRicepotHardEntrance", {.example = Examples::Of<PBRicepotHardEntrance>([](auto& arg) {
                                   arg.partyType = PartyType::RicePotHard;
                                   // Takes the first row, so the table must be loaded and hold at
                                   // least one.
                                   arg.info = Tables().RicepotHardDungeon.Rows()[0];
                                 })});
