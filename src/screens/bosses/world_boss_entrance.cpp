// The last step before a fight against a world boss: the boss, the party and what helps it; for the main boss, first of
// all the choice among four parties, each of which fights it once a season.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/numbers.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "screens/bosses/boss_party.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_types.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/countdown.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

constexpr int PartyNumber = 30591, PartyFights = 1429, AskMakeParty = 44770;

namespace {

// Four parties can be picked for the main boss, but only three fights count as available.
constexpr int MainBossFights = 3, NoEffects = 43841;

// One popup for both kinds of boss. Start fills what they share, shows or hides the parts that
// differ, and leaves the rest to ShowMain or ShowSub. Fight checks the season once more before it
// asks the server.
class PopupWorldBossDungeonEntrance final : public PopupOf<PBWorldBossDungeonEntrance> {
 public:
  Link<Button> backBtn{this, "backBtn"}, startBtn{this, "startBtn"}, rewardBtn{this, "rewardBtn"};
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<BossProfile> boss{this, "boss"};
  Link<Node> mainBossTitleObj{this, "mainBossTitleObj"}, subBossTitleObj{this, "subBossTitleObj"};
  Link<ZWTMPro> entranceName{this, "entranceName"}, bossBuffText{this, "bossBuffText"};
  // What the deaths of the other bosses have changed about him
  Link<ZWTMPro> subbossBuffTitleText{this, "subbossBuffTitleText"}, subBossbuffText{this, "subBossbuffText"};
  Link<ZWTMPro> selectTeamText{this, "selectTeamText"}, joinCountText{this, "joinCountText"};
  Link<ZWTMPro> scoreText{this, "scoreText"};                                // against the main boss, of all parties
  Link<BossHitPoints> bossHPInfo{this, "bossHPInfo"};                        // of the others
  Link<ZWTMPro> openTimeText{this, "openTimeText"};
  Link<BossRewardList> rewardScrollView{this, "rewardScrollView"};

 private:
  bool IsMain() const { return arg->bossInfo->BossType == DataManager::MainWorldBoss; }

  void Start() override {
    // IsMain and all that follows read this row, so its absence has to be handled first.
    if (!arg->bossInfo) return Close();
    auto& row = *arg->bossInfo;
    backBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    startBtn->clicked.SubscribeFirst(1, this, [this] { Fight(); });
    rewardBtn->clicked.SubscribeFirst(1, this, [this] {
      auto rewards = New<PBWorldBossDungeonRewardInfo>();
      rewards->bossType = arg->bossInfo->BossType;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonRewardInfo, rewards);
    });
    // The party can be edited from here, and the view has to follow each change that the server
    // confirms.
    Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto&) { infoUI->Init(arg->partyType, false); });
    infoUI->Init(arg->partyType);
    boss->Init(row.bossUnitID, row.monsterLevel, row.skillLevel, row.bossNameID);
    entranceName->SetStringID(row.dungeonNameID);
    mainBossTitleObj->SetActive(IsMain());
    subBossTitleObj->SetActive(!IsMain());
    scoreText->node().SetActive(IsMain());
    // These belong to the other bosses only. It has to come before ShowSub, which may hide
    // openTimeText again.
    for (auto* node : {&bossHPInfo->node(), &subbossBuffTitleText->node(), &subBossbuffText->node(),
                       &openTimeText->node(), &rewardScrollView->node()})
      node->SetActive(!IsMain());
    IsMain() ? ShowMain() : ShowSub(row);
  }

  void ShowMain() {
    // After 1 fight 2 are left. The lower bound keeps a count above 3 from showing a negative
    // number.
    int left = std::max(0, MainBossFights - WorldBosses().GetMainWorldBossDungeonPlayCount());
    startBtn->interactable = left > 0;
    joinCountText->SetText(left, MainBossFights);
    scoreText->SetText(Extension::ValueToString(WorldBosses().GetWorldBossDungeonUserDeal(DataManager::MainWorldBoss)));
    selectTeamText->SetStringID(PartyNumber);
    selectTeamText->SetText(DataManagerExtension::WorldBossDungeoPartyNumber(arg->partyType));
    // Only bosses other than the main one count, and only once they are dead: each then adds the
    // text of its help.
    std::vector<int> helps;                // of those who were beaten
    for (auto& other : Tables().WorldBossInfo)
      if (other->BossType != DataManager::MainWorldBoss && DataManagerExtension::IsWorldBossDie(*other))
        helps.push_back(other->clearbuffDesc);
    bossBuffText->SetPlain(Lines(helps));
  }
  // Health, daily fights and the steps at which the boss changes. Each step that is reached adds a
  // line to his changes and marks its reward.
  void ShowSub(const WorldBossInfoScript& row) {
    int left = WorldBosses().GetSubBossDayPlayAbleCount(row.BossType);
    startBtn->interactable = left > 0;
    joinCountText->SetText(left, WorldBosses().GetSubBossDayMaxPlayCount(row.BossType));
    selectTeamText->SetStringID(PartyFights);
    bossBuffText->SetPlain(Lines({row.buffDesc}));
    bossHPInfo->Init(row);
    // The share of his health that all players together have taken: 300 of 1000 is 0.3. The casts
    // keep the fraction, and the cap holds it at 1 when more damage was dealt than he had.
    double taken = std::min(1., double(WorldBosses().GetWorldBossDungeonDeal(row.BossType)) / double(row.maxHP));
    std::vector<int> grown;
    std::vector<BossReward> rewards;
    for (auto& section : DataManager::GetWorldBossSections(row.BossType)) {
      // Despite its name sectionHP is compared with a share, not with hit points. At 0.3 taken, a
      // section at 0.25 is reached and one at 0.5 isn't; one at exactly 0.3 is.
      bool reached = double(section->sectionHP) <= taken;
      if (reached) grown.push_back(section->buffDesc);
      rewards.push_back(RewardOf(*section, reached));
    }
    subbossBuffTitleText->SetStringID(row.bossNameID);
    subBossbuffText->SetPlain(Lines(grown));
    rewardScrollView->SetItemList(rewards);
    auto season = ZKUserInfo::GetSeasonData(SeasonType::WorldBossDungeon);
    // The clock runs only in the phase of these bosses. Without season data it stays hidden.
    bool open = season && season->seasonState == int(WorldBossDungeonSeasonState::Play);
    openTimeText->node().SetActive(open);
    if (open)
      ends_.To(
          season->stateTime,
          [this](TimeSpan time) { openTimeText->SetText(int(time.TotalHours()), time.Minutes()); },
          [this] { openTimeText->node().SetActive(false); });
  }
  // One line for each text, leaving out ids of 0. The break goes in front of every line but the
  // first, so 0, 5 and 7 give two lines and no empty one. If nothing remains, it says that there
  // are no effects.
  static std::string Lines(const std::vector<int>& texts) {
    std::string lines;
    for (int text : texts)
      if (text) lines += (lines.empty() ? "" : "\n") + Managers::String().GetString(text);
    return lines.empty() ? Managers::String().GetString(NoEffects) : lines;
  }

  // Checks the phase at the press, because the popup may have stayed open while the season moved
  // on. The main boss needs his own phase; for the others TimeSpan::Min() stands for no time left.
  void Fight() {
    constexpr int NotNow = 32402;
    bool open = IsMain() ? ZKUserInfo::SeasonState(SeasonType::WorldBossDungeon) ==
                               int(WorldBossDungeonSeasonState::PlayMainBoss)
                         : WorldBossDungeonInfo::WorldBossRemainSeasonTime() != TimeSpan::Min();
    if (!open) return ShowPush(NotNow, 1.5f, PushState::DOWN);
    // Comes before the choice is stored, so a second press can't replace the fight that a waiting
    // request is about.
    if (asked_.Waiting()) return;
    // Stored before the request goes out, so that it is there when the answer comes.
    Chosen<WorldBossFight> = {arg->bossInfo->BossType, arg->partyType};
    asked_.Send(StartWorldBossDungeonReq(arg->bossInfo->BossType, arg->partyType, arg->bossInfo->monsterLevel));
  }
  RequestGuard asked_{startBtn};
  Countdown ends_{this};
};

// Which party fights the main boss ------------------------------------------------------------------

class PopupWorldBossDungeonSelectParty final : public PopupBase {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<BossPartyCard> party1{this, "party1"}, party2{this, "party2"}, party3{this, "party3"}, party4{this, "party4"};

  void PressBackButton() override { Run(FadeAndClose(this)); }

 private:
  void Start() override {
    backBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    constexpr PartyType parties[] = {PartyType::WorldBossDungeon1, PartyType::WorldBossDungeon2,
                                     PartyType::WorldBossDungeon3, PartyType::WorldBossDungeon4};
    // Collected before the cards are set up, since each card receives the whole list, not just its
    // own state.
    std::vector<PartyType> fought;
    std::ranges::copy_if(parties, std::back_inserter(fought), HasFought);
    Link<BossPartyCard>* cards[] = {&party1, &party2, &party3, &party4};
    // Card and party share the index, and the number shown is one higher. The handler takes its
    // party by value, because the loop is long over when a card is chosen.
    for (int i = 0; i < 4; ++i) {
      (*cards[i])->Init(parties[i], i + 1, fought);
      (*cards[i])->chosen.Subscribe(this, [this, party = parties[i]] { Run(Choose(party)); });
    }
  }
  // A party has fought when its best damage is above 0. Without a record none has, and a fight
  // without any damage doesn't count either.
  static bool HasFought(PartyType party) {
    // Reads the fields bestBossDeal 1 to 4 by number, so the party number picks the matching one.
    static constexpr auto deals = NUMBERED(WorldBossDungeonUserData, bestBossDeal, 4);
    auto record = WorldBosses().GetWorldBossDungeonUserData(DataManager::MainWorldBoss);
    return record && deals.Get(*record, DataManagerExtension::WorldBossDungeoPartyNumber(party)) > 0;
  }
  // An empty party leads to the editor, a filled one to the entrance. Either way this choice then
  // closes, so after editing the player has to open it again.
  Task<> Choose(PartyType party) {
    co_await Seconds(0.2);
    if (DataManagerExtension::IsPartyEmpty(party)) {
      // Asks only when the party doesn't exist at all; one that exists but is empty goes straight
      // to the editor. Any answer but yes leaves the choice open.
      if (!ZKUserInfo::GetPartyInfo(party) && co_await Ask(AskMakeParty) != Answer::Yes) co_return;
      co_await ZKUserInfo::EditParty(party);
    } else {
      auto arg = New<PBWorldBossDungeonEntrance>();
      arg->partyType = party;
      arg->bossInfo = DataManager::GetWorldBossInfoScript(DataManager::MainWorldBoss);
      // Opened before this popup fades, so the entrance already lies there when it is gone.
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonEntrance, arg);
    }
    PressBackButton();
  }
};

}  // namespace
static const RegisteredPopup<PopupWorldBossDungeonEntrance> entrance("PopupWorldBossDungeonEntrance", {
    .example = Examples::Of<PBWorldBossDungeonEntrance>([](auto& arg) {
      // The party type that the lobby uses for all but the main boss.
      arg.partyType = PartyType::WorldBossMiddleDungeon;
      arg.bossInfo = DataManager::GetWorldBossInfoScript(WorldBossDungeonType::VivAzo);
    })});
static const RegisteredPopup<PopupWorldBossDungeonSelectParty> choice("PopupWorldBossDungeonSelectParty");
