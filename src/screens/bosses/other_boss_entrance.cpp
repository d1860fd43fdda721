// A boss that somebody has opened: who has fought it, what it brings, and the way into the fight; and what follows the
// fight.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "model/popups/party.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "screens/bosses/boss_result.hpp"
#include "screens/bosses/other_boss_state.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/party/party_rules.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using State = OtherBossView::State;
using Reward = OtherWorldBossDungeonRewardType;

namespace {

// Who has fought it, the best first, and the player's own place
class OtherBossRanking final : public Component {
 public:
  Link<BossRankList> rankers{this, "rankers"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<BossRankRow> myRankItem{this, "myRankItem"};

  // Fills the list for one boss, told by its opener and number. The entrance and the result both
  // use it.
  void Show(std::int64_t opener, int number, PartyType party) {
    std::vector<BossRank> places;
    // Those who have done no damage yet are left out, so the player too has no place before a
    // first hit.
    for (auto& one : OtherBossView::Bosses().GetuserRankingData(opener, number))
      if (one->bossDeal > 0) places.push_back(Of(*one, party));
    // Stable, so entries of equal rank keep the order in which they were given.
    std::ranges::stable_sort(places, {}, &BossRank::rank);
    rankers->Show(places);
    emptyObj->SetActive(places.empty());
    auto mine = std::ranges::find(places, ZKUserInfo::GetAccountID(), &BossRank::accountID);
    // Looked for in the filtered list above. A rank of -1 counts as no place, and then the
    // player's own row is hidden rather than left with old contents.
    bool ranked = mine != places.end() && mine->rank != -1;
    myRankItem->node().SetActive(ranked);
    if (ranked) myRankItem->Init(*mine);
  }

 private:
  // Turns the server's entry into a row of the list. The party is the same for all of them, as the
  // caller passes one for the whole list.
  static BossRank Of(const OtherBossDungeonUserDataRanking& one, PartyType party) {
    auto boss = DataManager::GetOtherBossInfo(one.otherBoss, one.dungeonLevel);
    // In percent of the boss's full hit points: 150,000 of 600,000 gives 25. Turning to float
    // first keeps the fraction, and a missing row or a maximum of 0 gives 0 instead of a division
    // by it.
    float share = boss && boss->maxHP > 0 ? float(one.bossDeal) * 100 / float(boss->maxHP) : 0;
    return {.rank = one.ranking,
            .value = one.bossDeal,
            .name = one.nickName,
            .guild = one.guildName,
            .picture = one.profileUnitID,
            .border = one.profileBorderID,
            .experience = one.userExp,
            .accountID = one.accountID,
            .party = party,
            .power = one.battlePoint,
            .share = share};
  }
};

// The boss as the entrance and the info popup both show him: profile, immunities and what is left
// of his hit points.
class OtherBossMonsterInfo final : public Component {
 public:
  Link<BossProfile> profile{this, "profile"};
  Link<BossImmunity> immunity{this, "immunity"};
  Link<BossHitPoints> hitPoints{this, "hitPoints"};

  void Init(const Ref<OtherBossDungeonInfo>& info) {
    OtherBossView boss(info);
    // Without a table row there is nothing to fill in, so the whole node is hidden. Init can run
    // again and shows it once a row is found.
    node().SetActive(bool(boss.row));
    if (!boss.row) return;
    profile->Init(boss.row->bossUnitID, boss.row->monsterLevel, boss.row->skillLevel);
    immunity->Show(boss.row->ImmuneValue1, boss.row->ImmuneValue2);
    hitPoints->Show(boss.Left(), boss.row->maxHP);
  }
};

// The state of the boss decides what is offered: the fight while he can be fought, afterwards the
// reward or another opening. Start wires the buttons once; UpdateUI sets them again when the
// user's data changes. The requests share one guard.
class PopupOtherBossEntrance final : public PopupOf<PBOtherBossEntrance> {
 public:
  Link<Button> backBtn{this, "backBtn"}, startBtn{this, "startBtn"}, rewardBtn{this, "rewardBtn"},
      bossInfoBtn{this, "bossInfoBtn"}, reopenBtn{this, "reopenBtn"};
  Link<ZWTMPro> rewardText{this, "rewardText"};
  Link<OtherBossRanking> ranking{this, "ranking"};
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<OtherBossMonsterInfo> monsterInfoUI{this, "monsterInfoUI"};
  Link<ResourceRewardScrollView> winRewards{this, "winRewards"}, loseRewards{this, "loseRewards"},
      joinRewards{this, "joinRewards"};

 private:
  void Start() override {
    // The order matters: Known reads arg->info, so that has to be tested before.
    if (!arg->info || !arg->scriptInfo || !Known()) return Close();  // its reward was taken, but the answer got lost
    backBtn->clicked.Subscribe(this, [this] { Close(); });
    startBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Fight()); });
    rewardBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(TakeReward()); });
    reopenBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Reopen()); });
    bossInfoBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto about = New<PBOtherBossInfo>();
      // Taken at the moment of the click, so the info popup shows the hit points as last heard of
      // and not those from the opening.
      about->info = Boss().info;
      about->scriptInfo = arg->scriptInfo;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossInfo, about);
    });
    Managers::Server().Events().OnSetPartyAck.Subscribe(
        this, [this](auto&) { infoUI->Init(arg->bossPartyType, false); });
    // This renews the boss and the buttons. The ranking and the rewards below are filled only here
    // in Start.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
    ranking->Show(arg->info->openAccountID, arg->info->bossCreateCount, arg->bossPartyType);
    // The three lists differ just in the kind of reward, so one loop fills them. The pairs hold
    // pointers to the links, hence the double step to reach the list.
    for (auto [list, kind] :
         {std::pair{&winRewards, Reward::BossDie}, {&loseRewards, Reward::BossLive}, {&joinRewards, Reward::Join}}) {
      List<Ref<ItemData>> items;
      for (auto& row : DataManager::GetOtherBossReward(kind, arg->info->otherBoss, arg->info->dungeonLevel))
        items.push_back(ExtendedHelper::ItemOf(row->rewardItemType, row->rewardItemValue));
      (*list)->SetItemList(items);
    }
    UpdateUI();
    // Runs on after Start has ended, so the popup can be read while the party is still being made
    // ready.
    Run(PrepareParty());
  }
  Task<> PrepareParty() {
    if (co_await ZKUserInfo::EnsureParty(arg->bossPartyType)) infoUI->Init(arg->bossPartyType);
  }

  // It takes both opener and number to tell a boss, since one opener may have several in turn.
  Ref<OtherBossDungeonInfo> Known() const {  // as the server has told of it last; none: it has left the list
    return Find(OtherBossView::Bosses().myDungeonDatas, &OtherBossDungeonInfo::openAccountID, arg->info->openAccountID,
                &OtherBossDungeonInfo::bossCreateCount, arg->info->bossCreateCount);
  }
  // Falls back on the info that the popup was opened with, so there is a boss to draw even after
  // he has left the list.
  OtherBossView Boss() const {
    auto known = Known();
    return OtherBossView(known ? known : arg->info);
  }
  void UpdateUI() {
    constexpr int GiveUp = 57260, TakeIt = 41432;
    auto boss = Boss();
    auto state = boss.Now();
    monsterInfoUI->Init(boss.info);
    // Time over comes as two states, one of them for the player's own boss, and just that one
    // leads to giving up or opening him again.
    bool timeOver = state == State::MyBossTimeOver,
         ended = timeOver || state == State::GetReward || state == State::TimeOver;
    // Only the opener gets the button. To others an ended boss shows neither this nor the start
    // button.
    rewardBtn->node().SetActive(ended && boss.IsMine());
    rewardText->node().SetActive(ended && boss.IsMine());
    // One button serves both ends: it gives up a boss whose time has run out, or takes the reward
    // that is ready.
    rewardText->SetStringID(timeOver ? GiveUp : TakeIt);
    // With a limit of 3, a boss opened again twice still gets the button and one opened again
    // three times doesn't.
    reopenBtn->node().SetActive(
        timeOver && boss.info->respawnCount < DataManager::GetConstValue(ConstDefType::OtherWorldBossRespawnCount));
    // Without tickets the button stays in sight but can't be pressed, so the player sees that the
    // way exists.
    reopenBtn->interactable = OtherBossView::Tickets() > 0;
    startBtn->node().SetActive(!ended);
    infoUI->node().GetOrAdd<CanvasGroup>().interactable = !ended;  // there is nothing left to prepare for
  }

  Task<> Fight() {
    OtherBossFight fight{.openAccountID = arg->info->openAccountID, .bossCreateCount = arg->info->bossCreateCount};
    // Set before the request, so the choice is in place when the fight's scene loads; the result
    // popup reads it to find the ranking. After an error the scene isn't loaded and the player
    // stays here.
    Chosen<OtherBossFight> = fight;
    if (co_await asked_.Send(StartOtherWorldBossReq(fight.openAccountID, fight.bossCreateCount)) == Errors::S_OK)
      Managers::Scene().LoadScene(Define::Scene::OtherBoss);
  }
  // Anything but a yes counts as a no, including other ways of closing the question.
  static Task<bool> IsSure(int title, int text) {
    auto question = New<PBYesNo>();
    question->strName = title;
    question->strDesc = Managers::String().GetString(text);
    co_return co_await Ask(question) == Answer::Yes;
  }
  Task<> TakeReward() {
    // Only giving up is confirmed; a reward that is ready is asked for at once, since the test
    // stops before the question.
    bool gone = Boss().Now() == State::MyBossTimeOver;
    if (gone && !co_await IsSure(57260, 57281)) co_return;
    // The answer closes this popup.
    asked_.Send(GetOtherWorldBossRewardReq(arg->info->openAccountID, arg->info->bossCreateCount));
  }
  // The request names no boss, unlike the others here. UpdateUI offers the button only when the
  // player's own boss has run out of time.
  Task<> Reopen() {
    if (co_await IsSure(57261, 57279)) asked_.Send(RespawnOtherWorldBossReq());
  }
  // One guard for all three, so they are tied to the same request under way. It comes after the
  // buttons because it is built from their links.
  RequestGuard asked_{startBtn, rewardBtn, reopenBtn};
};

class PopupOtherBossInfo final : public PopupOf<PBOtherBossInfo> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<OtherBossMonsterInfo> monsterInfo{this, "monsterInfo"};
  Link<ZWTMPro> bossDescText{this, "bossDescText"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    monsterInfo->Init(arg->info);
    // Without a table row the description keeps the text it has; monsterInfo hides itself in its
    // own way.
    if (arg->scriptInfo) bossDescText->SetStringID(arg->scriptInfo->bossDescID);
  }
};

// After the fight -------------------------------------------------------------------------------------

class PopupOtherBossResult final : public PopupOf<PBOtherBossResult> {
 public:
  Link<ZWTMPro> bossNameText{this, "bossNameText"}, scoreText{this, "scoreText"};
  Link<ResourceProfileUI> profileImage{this, "profileImage"};
  Link<Button> confirm{this, "confirm"}, damageBtn{this, "damageBtn"};
  Link<OtherBossRanking> ranking{this, "ranking"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<ZWTMPro> remainDailyRewardCountText{this, "remainDailyRewardCountText"},
      alreadyRecieveRewardText{this, "alreadyRecieveRewardText"};

  // Going back is left without effect on purpose of the flow: the way on is the confirm button,
  // whose GoOn fetches the list before leaving.
  void PressBackButton() override {}

 private:
  void Start() override {
    if (auto boss = DataManager::GetUnitInfo(arg->monsterID)) bossNameText->SetStringID(boss->nameID);
    profileImage->Init(arg->monsterID);
    scoreText->SetPlain(Extension::ValueToString(arg->score));
    confirm->clicked.SubscribeFirst(0.5, this, [this] { Run(GoOn()); });
    OpensDamageTable(damageBtn, this);
    // The entrance's Fight has stored this; the argument carries the score and the rewards but not
    // which boss it was.
    auto& fight = Chosen<OtherBossFight>.value();
    ranking->Show(fight.openAccountID, fight.bossCreateCount, arg->partyType);
    List<Ref<ItemData>> items;
    // Keeps what was gained: changes without data, or with a count of 0 or less, are passed over.
    for (auto& change : arg->resourceList)
      if (change->changeData && change->changeData->ItemCount > 0) items.push_back(change->changeData);
    int left = OtherBossView::Bosses().GetRemainDailyRewardCount();
    rewards->SetItemList(items);
    // An empty list gets one of two explanations. With 0 rewards left today the first text shows,
    // with 2 left the second, which says the reward was already received; with items in the list
    // neither does.
    remainDailyRewardCountText->node().SetActive(items.empty() && left < 1);
    remainDailyRewardCountText->SetText(left, DataManager::GetConstValue(ConstDefType::OtherWorldBossDailyRewardCount));
    alreadyRecieveRewardText->node().SetActive(items.empty() && left >= 1);
  }
  Task<> GoOn() {                            // the list is brought up to date first
    // Lives until the task ends, so it spans both waits below.
    InputBlock still;
    bool fresh = co_await asked_.Send(GetOtherWorldBossUserDataReq()) == Errors::S_OK;
    // The popup closes only once the list is open. If the request fails or the list doesn't open,
    // the player is taken to the AFK scene instead of being left on a finished fight.
    if (fresh && co_await OpenPopup(EPOPUP_TYPE::PopupOtherBossSelectUI, PopupArg::empty())) Close();
    else Managers::Scene().ReturnAfkScene();
  }
  RequestGuard asked_{confirm};
};

// Somebody's boss, as an example
Ref<OtherBossDungeonInfo> SomeBoss() {
  auto boss = New<OtherBossDungeonInfo>();
  // The player is both opener and attacker here, so the ranking has an own place to show as well.
  boss->openAccountID = ZKUserInfo::GetAccountID();
  boss->bossCreateCount = boss->dungeonLevel = 1;
  boss->nickName = "Mir";
  boss->openTime = boss->playTime = Clock::Utc();
  boss->totalBossDeal = 150'000;
  auto attacker = New<OtherBossDungeonUserDataRanking>();
  attacker->accountID = attacker->openAccountID = boss->openAccountID;
  attacker->bossCreateCount = attacker->dungeonLevel = 1;
  attacker->guildName = "Harbour watch";
  attacker->battlePoint = 100'353;
  attacker->nickName = boss->nickName;
  // The same damage as the boss's total above, as this is the only attacker.
  attacker->bossDeal = 150'000;
  attacker->ranking = 1;
  attacker->profileUnitID = Examples::Aren;
  attacker->bossState = OtherWorldBossState::Play;
  // Written into the shared state, replacing the list, because the popups look there: without it
  // Known would find nothing and the entrance would close at once.
  OtherBossView::Bosses().myDungeonDatas = {boss};
  OtherBossView::Bosses().AddUserRankingData(attacker);
  return boss;
}

}  // namespace
static const Registered<OtherBossRanking> ranking("OtherBossRanking");
static const Registered<OtherBossMonsterInfo> monster("OtherBossMonsterInfo");
// `info` has to be set first, as the next line reads the boss from it.
static const RegisteredPopup<PopupOtherBossEntrance> entrance(
    "PopupOtherBossEntrance", {.example = Examples::Of<PBOtherBossEntrance>([](auto& arg) {
                                 arg.info = SomeBoss();
                                 arg.scriptInfo = DataManager::GetOtherBossInfo(arg.info->otherBoss, 1);
                                 arg.bossPartyType = PartyType::Story;
                               })});
static const RegisteredPopup<PopupOtherBossInfo> about(
    "PopupOtherBossInfo", {.example = Examples::Of<PBOtherBossInfo>([](auto& arg) {
                             arg.info = SomeBoss();
                             arg.scriptInfo = DataManager::GetOtherBossInfo(arg.info->otherBoss, 1);
                           })});
// The fight is chosen with the example boss's own opener and number, so that Start finds the
// ranking entry that SomeBoss has added.
static const RegisteredPopup<PopupOtherBossResult> result(
    "PopupOtherBossResult", {.example = Examples::Of<PBOtherBossResult>([](auto& arg) {
                               auto boss = SomeBoss();
                               Chosen<OtherBossFight> = {boss->openAccountID, boss->bossCreateCount};
                               arg.partyType = PartyType::Story;
                               arg.monsterID = 401;
                               arg.score = 150'000;
                             })});
