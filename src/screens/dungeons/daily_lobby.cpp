// Three daily dungeons, and the levels of the one that was chosen. What they bring changes with the day of the week.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/party.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "model/rules/records.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/dungeons/daily_dungeons.hpp"
#include "state/dungeons/monsters.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/seasons.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/reward_list.hpp"

using Define::EPOPUP_TYPE;
using namespace Defines;
using Kind = Ref<DailydungeonInfoScript>;
using Level = Ref<DailydungeonLevelInfoScript>;
using LuckyDrop = Ref<DailyViewRewardScript>;

namespace {

// Shows the daily dungeons as cards, then the levels and rewards of the one tapped, and starts the
// fight. The lobby switches between the cards and one detail view, which it fills anew for each
// card. Within the detail the list's selectLevel is the shared state: taps and Init set it, and
// each change redraws marks and rewards. Saving a party rebuilds the levels, since their colours
// depend on its power. When the day runs out the next season is asked for, and season answers fill
// the cards again.
PartyType PartyOf(DailyDungeonType type) { return ExtendedHelper::GetDailyDungeonPartyType(type); }
// Adds up the battle points of slots 0 to 3 and passes over later slots. Without a saved party the
// result is 0, and an id with no unit behind it adds nothing.
std::int64_t PowerOf(DailyDungeonType type) {  // of the four who fight
  constexpr int Fighters = 4;
  std::int64_t power = 0;
  if (auto party = ZKUserInfo::GetPartyInfo(PartyOf(type)))
    for (auto [slot, unitID] : ExtendedHelper::GetPartyUnitList(*party))
      if (auto unit = slot < Fighters ? ZKUserInfo::GetUnitInfo(unitID) : nullptr)
        power += DataManagerExtension::GetBattlePoint(*unit);
  return power;
}

class DailyDropItem final : public BaseScrollViewItem<LuckyDrop> {
 public:
  Link<ResourceRewardUI> reward{this, "reward"};
  void Init(const LuckyDrop& drop, int) override {
    // The larger count goes first here.
    reward->InitMaxMin(drop->RewardType, drop->countMax, drop->countMin);
  }
};
class DailyDropList final : public BaseScrollView<DailyDropItem, LuckyDrop> {};

// The kinds --------------------------------------------------------------------------------------------

void ShowKind(Component& owner, const Link<Image>& picture, const Link<ZWTMPro>& label, DailyDungeonType type) {
  // Strings and pictures follow the number of the type, with different starts: type 1 takes string
  // 17503 and picture dailydungeon_img_0. A new type has to keep to both rows.
  constexpr int Labels = 17502;
  label->SetStringID(Labels + int(type));
  owner.Run(Icons::Show(picture, Icons::Named("ui/scene/dailydungeon", "dailydungeon_img_{}", int(type) - 1)));
}

class DailyDungeonItem final : public BaseScrollViewItem<Kind> {
 public:
  Link<Image> dungeonImg{this, "dungeonImg"};
  Link<ZWTMPro> dungeontypeText{this, "dungeontypeText"}, dungeonNameText{this, "dungeonNameText"};
  Link<DailyDropList> rewards{this, "rewards"};
  Link<Button> enterBtn{this, "enterBtn"};
  Kind info;

  void Init(const Kind& kind, int) override {
    // Kept because the lobby reads it from the card when it is tapped.
    info = kind;
    ShowKind(*this, dungeonImg, dungeontypeText, kind->dungeonType);
    dungeonNameText->SetStringID(kind->dungeonName);
    // Previews what today brings at the player's next level, not at the first one.
    rewards->SetItemList(DailyDungeons::TodaysOf(
        Tables().DailyViewReward, kind->dungeonType, DailyDungeons::NextLevel(kind->dungeonType)));
  }
};
class DailyDungeonCards final : public BaseScrollView<DailyDungeonItem, Kind> {
  void InitFirstItem(DailyDungeonItem& card) override {
    // Hands over the card and not its kind, so that the kind is read at the time of the tap, even
    // if the card has been filled again since.
    card.enterBtn->clicked.Subscribe(this, [this, &card] { OnItemClick.Fire(&card); });
  }
};

// The levels of one ------------------------------------------------------------------------------------

class DailyDungeonLevelScrollViewItem final : public BaseScrollViewItem<Level> {
 public:
  Link<ResourceRewardUI> profileIcon{this, "profileIcon"};   // who leads them
  Link<ZWTMPro> levelText{this, "levelText"}, requireBatlePoint{this, "requireBatlePoint"};
  Link<Node> lockObj{this, "lockObj"}, clearObj{this, "clearObj"}, selectObj{this, "selectObj"};
  Link<Button> button{this, "button"};
  Level info;

  void Init(const Level& level, int) override {
    constexpr Color Hard{0.89f, 0.4f, 0.31f, 1}, Normal{0.72f, 0.77f, 0.83f, 1};
    info = level;
    profileIcon->Init(DataManager::GetMonsterItem(level->bossUnitId, 0)->ItemType, -1);
    int cleared = DailyDungeons::ClearedLevel(level->dungeonType);
    levelText->SetText(level->dungeonLevel);
    requireBatlePoint->SetText(Extension::ValueToString(level->encouragePower));
    // Power equal to the recommended value already counts as enough. The colour is just a hint;
    // whether a level can be chosen does not depend on it.
    requireBatlePoint->SetColor(PowerOf(level->dungeonType) < level->encouragePower ? Hard : Normal);
    // One level beyond the last cleared is open: with 3 cleared, levels 1 to 4 can be tapped and 5
    // is locked, while 1 to 3 carry the cleared mark.
    button->interactable = level->dungeonLevel <= cleared + 1;
    lockObj->SetActive(!button->interactable);
    clearObj->SetActive(level->dungeonLevel <= cleared);
  }
};
class DailyDungeonLevelScrollView final : public BaseScrollView<DailyDungeonLevelScrollViewItem, Level> {
 public:
  // The detail view listens to this for its redraw and reads it again for skipping and entering.
  Value<int> selectLevel;

 private:
  void InitFirstItem(DailyDungeonLevelScrollViewItem& item) override {
    // The level is read at the tap, so an item that was filled again chooses what it shows now.
    item.button->clicked.Subscribe(this, [this, &item] { selectLevel.Set(item.info->dungeonLevel); });
  }
};

class DailyDungeonDetailItem final : public Component {
 public:
  Link<ZWTMPro> dungeontypeText{this, "dungeontypeText"}, titleText{this, "titleText"}, ruleText{this, "ruleText"},
      battlePower{this, "battlePower"};
  Link<ZWTMPro> rewardGoldText{this, "rewardGoldText"}, rewardExpPerText{this, "rewardExpPerText"};
  Link<Image> mapImage{this, "mapImage"};
  Link<DailyDungeonLevelScrollView> scrollView{this, "scrollView"};
  Link<ResourceRewardScrollView> basicRewards{this, "basicRewards"};
  Link<DailyDropList> clearRewards{this, "clearRewards"};
  Link<Button> teamSettingBtn{this, "teamSettingBtn"}, skipBtn{this, "skipBtn"}, enterBtn{this, "enterBtn"};

  // The type has to be set first, because the redraws started below read type_. ShowLevels redraws
  // in any case, so the view is right even when the new kind has the same next level as the last
  // one.
  void Init(const Kind& kind) {
    type_ = kind->dungeonType;
    ShowKind(*this, mapImage, dungeontypeText, type_);
    titleText->SetStringID(kind->dungeonName);
    ruleText->SetStringID(kind->dungeonRule);
    scrollView->selectLevel.Set(DailyDungeons::NextLevel(type_));
    ShowLevels();
    Run(PrepareParty());
  }

 private:
  void Start() override {
    scrollView->selectLevel.Changed().Subscribe(this, [this](int) { UpdateUI(); });
    auto& events = Managers::Server().Events();
    events.OnGetSeasonDataAck.Subscribe(this, [this](Errors) { UpdateUI(); });
    // A new party changes its power, and with it the colour of each level. UpdateUI alone would
    // renew just the total, so the items are filled again.
    events.OnSetPartyAck.Subscribe(this, [this](auto&) { ShowLevels(); });
    teamSettingBtn->clicked.Subscribe(this, [this] { Run(ZKUserInfo::EditParty(PartyOf(type_))); });
    // Sends no request here; the popup gets the type and the level that are chosen at this moment.
    skipBtn->clicked.Subscribe(this, [this] {
      auto runs = New<PBDailyDungeonSkipPlay>();
      runs->dungeonType = type_;
      runs->dungeonLevel = scrollView->selectLevel;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDailyDungeonSkipPlay, runs);
    });
    enterBtn->clicked.SubscribeFirst(3, this, [this] { Run(Enter()); });
  }
  Task<> PrepareParty() {
    // The levels were already shown with the power known so far; they are filled again only if
    // EnsureParty reports success.
    if (co_await ZKUserInfo::EnsureParty(PartyOf(type_))) ShowLevels();
  }
  // Sorts the rows by level, so their order in the table does not matter, and ends with UpdateUI
  // to set the marks on the fresh items.
  void ShowLevels() {
    auto levels = Tables().DailydungeonLevelInfo.All(&DailydungeonLevelInfoScript::dungeonType, type_);
    std::ranges::stable_sort(levels, {}, [](auto& row) { return row->dungeonLevel; });
    scrollView->SetItemList(levels);
    UpdateUI();
  }

  // Renews everything that depends on the chosen level without filling the level items again, so a
  // tap leaves the list as it is.
  void UpdateUI() {
    constexpr auto Gold = Extension::ToID(ItemCoinType::Gold),
                   Experience = Extension::ToID(ItemExperienceType::UnitExp);
    for (auto& item : scrollView->GetItem())
      item->selectObj->SetActive(item->info->dungeonLevel == scrollView->selectLevel);
    battlePower->SetText(Extension::ValueToString(PowerOf(type_)));
    // Gold and experience have texts of their own and are summed over their rows: 100 and 250 gold
    // read as 350. All other rewards go to the list, and with no row for them both sums are 0.
    std::int64_t gold = 0, experience = 0;
    List<Ref<ItemData>> others;
    for (auto& row : DailyDungeons::TodaysOf(Tables().DailyFixRewardInfo, type_, scrollView->selectLevel))
      if (row->RewardType == Gold) gold += row->rewardValue;
      else if (row->RewardType == Experience) experience += row->rewardValue;
      else others.push_back(ExtendedHelper::ItemOf(row->RewardType, row->rewardValue));
    rewardGoldText->SetText(Extension::ValueToString(gold));
    rewardExpPerText->SetText(DataManagerExtension::GetExpPer(experience));
    basicRewards->SetItemList(others);
    clearRewards->SetItemList(DailyDungeons::TodaysOf(Tables().DailyViewReward, type_, scrollView->selectLevel));
  }

  // Checks party and tickets before anything is sent; the first obstacle is shown and ends the
  // attempt.
  Task<> Enter() {
    constexpr int NoTicket = 18745;
    if (auto error = ZKUserInfo::IsBossRaidParty(); error != Errors::S_OK)
      co_return Managers::Popup().ShowClientError(error);
    // Either kind of entry is enough: no free one but one ticket goes on, and just when both are
    // used up does it stop.
    if (DailyDungeons::FreeEntries() <= 0 && ZKUserInfo::GetResourceValue(DailyDungeons::Ticket) <= 0) {
      // The short notice appears only if no purchase popup could be shown.
      if (!ShowResourcePurchasePopup(DailyDungeons::Ticket)) ShowPush(NoTicket);
      co_return;
    }
    // Copied before the wait, so the stored choice and the request name the same level even if
    // another one is tapped meanwhile.
    int level = scrollView->selectLevel;
    // Stored before the request; the scene is loaded only after the server has agreed.
    Chosen<DailyDungeonFight> = {type_, level};
    if (co_await asked_.Send(StartDailyDungeonReq(type_, level)) == Errors::S_OK)
      Managers::Scene().LoadScene(Define::Scene::DailyDungeonScene);
  }
  // Covers both buttons, and must stay declared after them because it is built from them.
  RequestGuard asked_{enterBtn, skipBtn};
  DailyDungeonType type_{};
};

// The lobby --------------------------------------------------------------------------------------------

class PopupDailyDungeon final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Node> viewParent{this, "viewParent"};
  Link<DailyDungeonCards> cards{this, "cards"};
  Link<DailyDungeonDetailItem> detail{this, "detail"};
  Link<ResourceRewardUI> ticketCount{this, "ticketCount"};
  Link<ZWTMPro> freeTicket{this, "freeTicket"}, weeklyTimer{this, "weeklyTimer"};

  void PressBackButton() override {
    // Back goes one step at a time: from the levels to the cards, and from the cards out of the
    // popup.
    if (detail->node().ActiveSelf()) ShowDetail(false);
    else PopupBase::PressBackButton();
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    cards->OnItemClick.Subscribe(this, [this](DailyDungeonItem* card) {
      // Shown before it is filled, since Init starts tasks on the detail, which is inactive until
      // then.
      ShowDetail(true);
      detail->Init(card->info);
    });
    Managers::Server().Events().OnGetSeasonDataAck.Subscribe(this, [this](Errors) { BeginDay(); });
    // Tickets may change while the lobby is open, for example by a purchase, so the counts follow
    // the user's data.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowTickets(); });
    ShowDetail(false);
    ShowTickets();
    BeginDay();
  }
  // Keeps exactly one of the two views active; PressBackButton relies on this to know where it is.
  void ShowDetail(bool shown) {
    detail->node().SetActive(shown);
    viewParent->SetActive(!shown);
  }
  void ShowTickets() {
    ticketCount->Init(DailyDungeons::Ticket, ZKUserInfo::GetResourceValue(DailyDungeons::Ticket), 0, 0, -1);
    freeTicket->SetText(DailyDungeons::FreeEntries(),
                        DataManager::GetConstValue(ConstDefType::DailyDungeonFreeTicketMax));
  }
  // Runs at the start and on each season answer, so it must bear being repeated. Without data for
  // the day the cards still appear, but no countdown is set. At its end the countdown asks for the
  // next day, whose answer leads back here.
  void BeginDay() {
    cards->SetItemList(Tables().DailydungeonInfo.Rows());
    if (auto day = ZKUserInfo::GetSeasonData(SeasonType::Day))
      countdown_.To(
          day->endTime, [this](TimeSpan left) { weeklyTimer->SetText(left.Hours(), left.Minutes(), left.Seconds()); },
          [this] { Run(ZKUserInfo::NextSeason(SeasonType::Day)); });
  }
  Countdown countdown_{this};
};

}  // namespace
static const Registered<DailyDropItem> drop("DailyDropItem");
static const Registered<DailyDropList> drops("DailyDropList");
static const Registered<DailyDungeonItem> card("DailyDungeonItem");
static const Registered<DailyDungeonCards> cards("DailyDungeonCards");
static const Registered<DailyDungeonLevelScrollViewItem> level("DailyDungeonLevelScrollViewItem");
static const Registered<DailyDungeonLevelScrollView> levels("DailyDungeonLevelScrollView");
static const Registered<DailyDungeonDetailItem> detail("DailyDungeonDetailItem");
// Static keeps these names within their own file: the challenge lobby also registers its popup as
// lobby, and without it the two would clash when linked.
static const RegisteredPopup<PopupDailyDungeon> lobby("PopupDailyDungeon");
