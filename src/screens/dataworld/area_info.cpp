// One area: who ranks there, what it pays and gives, and the way to attack it; who won it in earlier seasons;
// and the guild's three targets.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/numbered.hpp"
#include "screens/dataworld/areas.hpp"
#include "state/bosses/data_world.hpp"
#include "state/guild/guild.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/countdown.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using namespace DataWorlds;

namespace {

// Shows an area of the data world with its rewards, ranking and the player's or guild's own place,
// and leads on to the attack, the earlier winners and the guild's targets. The popups read shared
// state through World() and pass the area or its type along in their arg. Attacking goes through
// Refusal, whose first reason found is shown instead of the party choice. Marking a target works
// on a copy of the guild's list, which Save sends to the server. OwnGuild gives 0 without a guild,
// so its callers test for more than 0.
std::int64_t OwnGuild() {
  auto& guild = ZKUserInfo::my.guildData->guildInfo;
  return guild ? guild->guildUID : 0;
}

class PopupDataWorldAreaInfo final : public PopupOf<PBDataWorldAreaInfo> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, recommendAreaBtn{this, "recommendAreaBtn"},
      preRankerBtn{this, "preRankerBtn"}, enterBtn{this, "enterBtn"};
  Link<ZWTMPro> areaText{this, "areaText"}, limitCountText{this, "limitCountText"},
      updateTimeText{this, "updateTimeText"};
  Link<ZWTMPro> blinText{this, "blinText"}, buffText{this, "buffText"};
  Link<Node> blindObj{this, "blindObj"}, blessObj{this, "blessObj"};
  Link<BossRankList> scrollView{this, "scrollView"};
  Link<BossRankRow> myItem{this, "myItem"};
  Link<ResourceRewardScrollView> rewardScrollView{this, "rewardScrollView"};

 private:
  // Decides throughout this popup whether entries stand for guilds or for single players.
  bool OfGuilds() const { return arg->info->areaType == DataWorldAreaType::Guild; }

  void Start() override {
    // Everything below reads arg->info, the button callbacks too, so a missing area ends the popup
    // before any of them is connected.
    if (!arg->info) return Close();
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    recommendAreaBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto target = New<PBDataWorldRecommendArea>();
      target->info = arg->info;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDataWorldRecommendArea, target);
    });
    preRankerBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto winners = New<PBDataWorldPreRankerList>();
      winners->areaType = arg->info->areaType;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDataWorldPreRankerList, winners);
    });
    enterBtn->clicked.SubscribeFirst(0.5, this, [this] { Enter(); });
    // Only a guild's managers can set targets, and only guild areas can be one.
    recommendAreaBtn->node().SetActive(OfGuilds() && ZKUserInfo::my.guildData->IsManageGuild());
    // Counts down to the season's stateTime and closes the popup when it is reached. Hours are not
    // split into days: 1 day, 2 hours and 5 minutes left show as 26 and 5. Without a season
    // nothing counts.
    if (auto season = Season())
      day_.To(
          season->stateTime,
          [this](TimeSpan left) { updateTimeText->SetText(int(left.TotalHours()), left.Minutes(), left.Seconds()); },
          [this] { Close(); });
    ShowArea(*arg->info);
    ShowRanking(*arg->info);
  }
  void ShowArea(const DataWorldAreaInfoScript& area) {
    areaText->SetStringID(area.areaNameStr);
    constexpr int Limited = 936312, Everybody = 936313;
    // A limitCount of -1 means that there is no limit. The string is chosen first because the
    // count goes into it.
    limitCountText->SetStringID(area.limitCount == -1 ? Everybody : Limited);
    limitCountText->SetText(area.limitCount);
    rewardScrollView->SetItemList(DataManager::GetDataWorldAreaReward(area.index));
    ShowBuff(*buffText, area);
    blessObj->SetActive(bool(World().GetRandomBuffAreaByDungeonID(area.index)));
  }
  void ShowRanking(const DataWorldAreaInfoScript& area) {
    auto entries = World().GetAreaRankingList(area.index);
    // Comes before the test for hidden, so one's own place is filled in even while the list is
    // blinded.
    ShowOwn(entries);
    bool hidden = IsHidden(area.index);
    blindObj->SetActive(hidden);
    scrollView->node().SetActive(!hidden);
    // This notice has its own condition, apart from hidden, and so can appear while the ranking is
    // still open.
    blinText->node().SetActive(DataWorldInfo::IsDataWorldBlindPre(area.index));
    blinText->SetText(Managers::String().GetString(DataWorldInfo::GetBlindDayOfWeek(area.areaRankBlindStartState)));
    if (hidden) return;
    // With a limit of 3, the rankings 1, 2, 3, 3 and 4 give four places: the limit applies to the
    // ranking and not to the number of rows.
    std::vector<BossRank> places;  // of those who hold it
    for (auto& entry : entries)
      if (area.limitCount == -1 || entry->ranking <= area.limitCount) places.push_back(PlaceOf(*entry, OfGuilds()));
    // Only limited areas are sorted by rank; the others keep the order of GetAreaRankingList.
    if (area.limitCount != -1) std::ranges::stable_sort(places, {}, &BossRank::rank);
    scrollView->Show(places);
  }
  void ShowOwn(const DataWorldInfo::Rankings& entries) {
    // The test for more than 0 keeps a player without a guild from matching an entry whose
    // guildUID is 0.
    auto own = std::ranges::find_if(entries, [&](auto& entry) {
      return OfGuilds() ? OwnGuild() > 0 && entry->guildUID == OwnGuild()
                        : entry->accountID == ZKUserInfo::GetAccountID();
    });
    bool fought = own != entries.end();
    // Hidden only in a guild area where the player has neither an entry nor a guild. In all other
    // cases there is a row, if need be the placeholder below.
    myItem->node().SetActive(fought || !OfGuilds() || OwnGuild() > 0);
    if (fought) return myItem->Init(PlaceOf(**own, OfGuilds()));
    // Stands in for an entry that doesn't exist yet: a dash in place of the rank, with the guild's
    // name and emblem or the account's name, picture and experience.
    BossRank none{.value = -1, .instead = "-"};
    if (auto& guild = ZKUserInfo::my.guildData->guildInfo; OfGuilds() && guild) {
      none.name = guild->guildName;
      none.emblem = {{guild->logo, guild->color}};
    } else {
      auto& account = *ZKUserInfo::my.accountInfo;
      none.name = account.NickName;
      none.picture = account.profileUnit, none.border = account.profileBorder;
      none.experience = ZKUserInfo::my.gameProgressInfo->unitLevelExp;
      none.power = -1;
    }
    myItem->Init(none);
  }

  // The order decides which reason is told when several apply. With no fights left and an attack
  // already made here, a player's area answers NoFightsLeft; a guild area answers FoughtHere,
  // unless that attack failed.
  int Refusal() const {  // 0: the way is open
    constexpr int ResultDay = 58777, NoGuild = 58778, FoughtHere = 58779, NoFightsLeft = 58780, JoinedLate = 58846;
    int index = arg->info->index;
    bool fought = bool(World().GetDataWorldPartyAttackInfoByDugeonID(index));
    if (!OfGuilds()) return !CanFight() ? NoFightsLeft : fought ? FoughtHere : IsResultDay() ? ResultDay : 0;
    if (OwnGuild() <= 0) return NoGuild;
    if (!DataWorldInfo::CheckDataWorldGuildJoinable()) return JoinedLate;
    // In a guild area a failed attack doesn't block another try. In a player's area any earlier
    // attack does.
    if (fought && !World().GetDataWorldPartyFailInfoByDugeonID(index)) return FoughtHere;
    return !CanFight() ? NoFightsLeft : IsResultDay() ? ResultDay : 0;
  }
  void Enter() {
    if (int why = Refusal()) return ShowPush(why);
    auto choice = New<PBDataWorldSelectParty>();
    // The choice of party gets the same area, so it works on what was checked here.
    choice->info = arg->info;
    choice->type = arg->info->areaType;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDataWorldSelectParty, choice);
  }

  Countdown day_{this};
};

// Who was first in earlier seasons. The first one that was won has the number 1.
class PopupDataWorldPreRankerList final : public PopupOf<PBDataWorldPreRankerList> {
 public:
  Link<Button> confirmBtn{this, "confirmBtn"};
  Link<BossRankList> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};

 private:
  void Start() override {
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    auto winners = World().GetAreaPreRanker();
    emptyObj->SetActive(winners.empty());
    std::vector<BossRank> places;
    // Counts down along the list: with five winners the first row gets 5 and the last gets 1.
    int number = int(winners.size());
    for (auto& winner : winners) {
      auto& place = places.emplace_back(PlaceOf(*winner, arg->areaType == DataWorldAreaType::Guild));
      // Rank and power are cleared, and the running number is shown in place of the rank.
      place.rank = 0, place.power = 0;
      place.instead = std::to_string(number--);
    }
    scrollView->Show(places);
  }
};

// The managers of a guild mark up to three areas for it.
class PopupDataWorldRecommendArea final : public PopupOf<PBDataWorldRecommendArea> {
 public:
  Link<Button> confirmBtn{this, "confirmBtn"}, cancelBtn{this, "cancelBtn"};
  Link<Toggle> target1{this, "target1"}, target2{this, "target2"}, target3{this, "target3"};
  Link<ZWTMPro> areaText1{this, "areaText1"}, areaText2{this, "areaText2"},
      areaText3{this, "areaText3"};  // what stands there now
  Link<Node> mark1{this, "mark1"}, mark2{this, "mark2"}, mark3{this, "mark3"};  // this area does

 private:
  void Start() override {
    if (!arg->info) return Close();
    // Stays off until a toggle is switched on, so there is a slot to save by then.
    confirmBtn->interactable = false;
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Save()); });
    int slot = 0;
    // Slots count from 0 here. Each callback takes its own copy of slot, since the variable goes
    // on changing in the loop.
    for (auto [toggle, text] : {std::pair{&target1, &areaText1}, {&target2, &areaText2}, {&target3, &areaText3}}) {
      auto name = NameOf(World().GetRecommendAreaDungeonIndex(slot));
      (*text)->SetPlain(name.empty() ? "-" : name);
      (*toggle)->isOn.Watch(this, [this, slot](bool on) {
        // A toggle being switched off must not touch the choice, or it could overwrite the slot
        // just picked.
        if (!on) return;
        selectRecommendArea = slot;
        confirmBtn->interactable = true;
      });
      ++slot;
    }
    // The answer is compared with slots 0 to 2; any other value leaves all three marks off.
    int now = World().FindSameRecommendArea(arg->info->index);
    for (int at = 0; auto* mark : {&mark1, &mark2, &mark3}) (*mark)->SetActive(at++ == now);
  }
  // An area is one target at most; where it stands already, it is taken away.
  Ref<DataWorldGuildTarget> Wish() const {
    static constexpr auto targets = NUMBERED(DataWorldGuildTarget, targetDungeon, 3);
    // Works on a new object, so the shared list keeps its targets if the player declines or the
    // request fails.
    auto wish = New<DataWorldGuildTarget>(*World().recommendAreaList);
    // Read from the shared list before the copy is changed: whether the chosen slot already holds
    // this area decides between setting and clearing it.
    bool stands = World().GetRecommendAreaDungeonIndex(selectRecommendArea) == arg->info->index;
    // Clears the area from every slot first, so it can't stand twice. For area 6 and targets 6, 4,
    // 9, choosing the third slot gives 0, 4, 6; choosing the first gives 0, 4, 9. The numbered
    // members count from 1, hence the added 1 below.
    for (auto target : targets)
      if ((*wish).*target == arg->info->index) (*wish).*target = 0;
    *targets.Find(*wish, selectRecommendArea + 1) = stands ? 0 : arg->info->index;
    return wish;
  }
  Task<> Save() {
    constexpr int Replace = 59510, Saved = 59379;
    // Does nothing without a chosen slot or while an earlier request is still waiting, so a second
    // press can't send another.
    if (selectRecommendArea < 0 || asked_.Waiting()) co_return;
    // Asks for any occupied slot, also when it holds this very area and would be cleared. An empty
    // slot, which has 0, needs no question.
    if (World().GetRecommendAreaDungeonIndex(selectRecommendArea) > 0 && co_await Ask(Replace) != Answer::Yes)
      co_return;
    // On an error the popup stays open with the choice kept, so the player can try again.
    if (co_await asked_.Send(SetDataWorldGuildTargetReq(Wish())) != Errors::S_OK) co_return;
    ShowPush(Saved);
    Close();
  }
  // -1 until a toggle is switched on; after that 0 to 2.
  int selectRecommendArea = -1;
  RequestGuard asked_{confirmBtn};
};

}  // namespace
static const RegisteredPopup<PopupDataWorldAreaInfo> info(
    "PopupDataWorldAreaInfo", {.example = Examples::Of<PBDataWorldAreaInfo>([](auto& arg) { arg.info = AreaOf(1); })});
static const RegisteredPopup<PopupDataWorldPreRankerList> winners(
    "PopupDataWorldPreRankerList",
    {.example = Examples::Of<PBDataWorldPreRankerList>([](auto& arg) { arg.areaType = DataWorldAreaType::User; })});
static const RegisteredPopup<PopupDataWorldRecommendArea> targets(
    "PopupDataWorldRecommendArea",
    {.example = Examples::Of<PBDataWorldRecommendArea>([](auto& arg) { arg.info = AreaOf(6); })});

// Asks for nothing and shows nothing of its own; an area's ranking stands in its information.
struct PopupDataWorldUserAreaRanking final : PopupBase {};
// The popup is registered under this string, which differs from the name of the struct; a search
// for one won't find the other.
static const RegisteredPopup<PopupDataWorldUserAreaRanking> ranking("PopupDataWorldAreaRanking");
