// The four trials of the week: how far the player has come in each, what their waves bring, and the way into the next
// one.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "model/popups/bosses.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "screens/bosses/trial_rewards.hpp"
#include "screens/bosses/week_season.hpp"
#include "state/bosses/other_boss_entry.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/chosen.hpp"
#include "state/icons.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_types.hpp"
#include "state/server_events.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Trial = Ref<OtherTrialDungeonInfoScript>;

// Turns each reward row of a trial into an entry for the list. With before 2 and now 4, the row
// for wave 2 is reached, those for 3 and 4 are reached and new, and 5 is neither. With equal
// numbers nothing is new.
std::vector<BossReward> TrialRewards(OtherScoreBossType trial, int before, int now) {
  constexpr int Wave = 938277;
  std::vector<BossReward> rewards;
  for (auto& row : DataManager::GetOtherBossTrialRewardList(trial))
    rewards.push_back({.goal = Format(Managers::String().GetString(Wave), row->clearWave),
                       .items = ZKUserInfo::WithoutLocked(RewardsOf(*row)),
                       .reached = row->clearWave <= now,
                       .isNew = row->clearWave > before && row->clearWave <= now});
  return rewards;
}

namespace {

// One trial in the list: its boss, the next wave and the button that leads in.
class OtherBossTrialUI final : public BaseScrollViewItem<Trial> {
 public:
  Link<Image> bossImage{this, "bossImage"};
  Link<ZWTMPro> nameText{this, "nameText"}, levelText{this, "levelText"};
  Link<Node> clearObj{this, "clearObj"};
  Link<Button> enterBtn{this, "enterBtn"};

  // Runs again whenever the list is set anew, so it has to set every part both ways, for a
  // finished trial as for an open one.
  void Init(const Trial& trial, int) override {
    // Kept for the click handler, which is subscribed once in Start and reads the row only when
    // pressed.
    trial_ = trial;
    int cleared = OtherScores().GetClearWave(trial->otherBossType),
        last = DataManager::GetLastOtherBossTrialWave(trial->otherBossType);
    bool done = cleared >= last;
    nameText->SetStringID(trial->titleID);
    // Shows the wave to be fought next, not the last one cleared: 4 of 10 cleared reads as 5 and
    // 10. The cap keeps a finished trial at 10 and 10 instead of 11.
    levelText->SetText(std::min(cleared + 1, last), last);
    clearObj->SetActive(done);
    enterBtn->node().SetActive(!done);
    Run(Icons::LoadOtherBossTrialImage(bossImage, trial->otherBossType));
  }

 private:
  void Start() override {
    enterBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto entrance = New<PBOtherBossTrialEntrance>();
      // The entrance learns everything from its argument: the trial, the score data and the party
      // type that its fight will use.
      entrance->scriptInfo = trial_;
      entrance->data = OtherScores().otherBossScoreData;
      entrance->partyType = PartyType::OtherBossTrialDungeon;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossTrialEntrance, entrance);
    });
  }
  Trial trial_;
};
class OtherBossTrialList final : public BaseScrollView<OtherBossTrialUI, Trial> {};

// The lobby of the trials. It rebuilds its list whenever the server reports new scores, and week_
// closes it when the week changes.
class PopupOtherBossTrialSelectUI final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"};
  Link<OtherBossTrialList> trials{this, "trials"};

  void PressBackButton() override {                          // it may lie over an ended fight
    // In the training scene the popup lies over the game and closing is enough. Anywhere else the
    // scene itself has to change.
    if (Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene) Close();
    else Managers::Scene().ReturnAfkScene();
  }

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    Managers::Server().Events().OnChangeUpdateOtherBossScoreDataNotAck.Subscribe(
        this, [this](auto&, auto&) { UpdateUI(); });
    // Starts the clock and also the watch for the next week, whose trials would no longer match
    // what is shown.
    week_.Watch(remainTimeText);
    UpdateUI();
  }
  void UpdateUI() {
    // Trials without waves in the tables are left out. With a last wave of 0 such a card would
    // count as done at once and show 0 of 0.
    trials->SetItemList(DataManager::GetOtherTrialDungeonInfos().All(
        [](auto& row) { return DataManager::GetLastOtherBossTrialWave(row.otherBossType) > 0; }));
  }
  WeekSeason week_{*this};
};

// The last step before a trial: the boss of the next wave, the party, the rewards and the start.
// The fight begins with Enter, which leads to Fight.
class PopupOtherBossTrialEntrance final : public PopupOf<PBOtherBossTrialEntrance> {
 public:
  Link<Button> backBtn{this, "backBtn"}, startBtn{this, "startBtn"}, rewardInfoBtn{this, "rewardInfoBtn"};
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<BossProfile> monsterInfoUI{this, "monsterInfoUI"};
  Link<BossHitPoints> hitPoints{this, "hitPoints"};
  Link<ZWTMPro> titleText{this, "titleText"}, weekBestWaveText{this, "weekBestWaveText"};

 private:
  void Start() override {
    // Everything below reads the row, so without one the popup closes before anything is
    // subscribed.
    if (!arg->scriptInfo) return Close();
    backBtn->clicked.Subscribe(this, [this] { Close(); });
    startBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Enter()); });
    rewardInfoBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto rewards = New<PBOtherBossTrialRewardInfo>();
      rewards->scriptInfo = arg->scriptInfo;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOtherBossTrialRewardInfo, rewards);
    });
    Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto& party) {
      // An answer may be empty or be about a preset party; neither changes the party shown here.
      if (party && !ZKUserInfo::CheckIsPresetParty(*party)) infoUI->Init(arg->partyType, false);
    });
    // The boss needs only tables and state, so he appears without waiting for the party, which may
    // first have to be fetched.
    ShowBoss();
    Run(PrepareParty());
  }
  Task<> PrepareParty() {
    if (co_await ZKUserInfo::EnsureParty(arg->partyType)) infoUI->Init(arg->partyType, false);
  }
  void ShowBoss() {                          // of the next wave, with the wounds that he has
    auto type = arg->scriptInfo->otherBossType;
    // With 2 waves cleared this is 3. Once all are cleared there is no such row, and the boss and
    // his health are hidden below.
    int wave = OtherScores().GetClearWave(type) + 1;
    titleText->SetStringID(arg->scriptInfo->titleID);
    weekBestWaveText->SetText(wave);
    auto row = DataManager::GetOtherTrialBossInfos().Find(
        &OtherTrialBossInfoScript::otherBossType, type, [=](auto& row) { return row.wave == wave; });
    monsterInfoUI->node().SetActive(bool(row));
    hitPoints->node().SetActive(bool(row));
    if (!row) return;
    auto left = OtherScores().GetOtherBossHP(type);
    monsterInfoUI->Init(row->bossUnitID, row->monsterlevel, row->skillLevel);
    // A health below 1 means that no wounds are recorded, so he stands at full strength. With a
    // maximum of 1000, 0 shows 1000, 400 shows 400, and 1500 is cut to 1000.
    hitPoints->Show(left < 1 ? row->maxHP : std::min(left, row->maxHP), row->maxHP);
  }
  // Two steps before the fight: the party must be there, then the entry check hands over its
  // units. If the first fails or the check doesn't call back, nothing is sent.
  Task<> Enter() {
    if (co_await ZKUserInfo::EnsureParty(arg->partyType))
      ZKUserInfo::CheckOtherBossDungeonEnter(arg->partyType, [this](auto& units) { Fight(units); });
  }
  void Fight(const std::vector<int>& units) {
    auto boss = arg->scriptInfo->otherBossType;
    // Set before the request, because the answer leads into the fight, which has to find it. Only
    // boss and party are known yet; the other fields keep their defaults.
    Chosen<OtherScoreFight> = {.bossType = boss, .partyType = arg->partyType};
    asked_.Send(OtherBossScoreStartReq(boss, units));  // its answer leads there
  }
  RequestGuard asked_{startBtn};
};

// The reward list of one trial, opened from its entrance.
class PopupOtherBossTrialRewardInfo final : public PopupOf<PBOtherBossTrialRewardInfo> {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<BossRewardList> rewards{this, "rewards"};

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { Close(); });
    // The popup stays open but empty here. The back button is subscribed above this line so that
    // the player can still get out.
    if (!arg->scriptInfo) return;
    auto type = arg->scriptInfo->otherBossType;
    int cleared = OtherScores().GetClearWave(type);
    titleText->SetStringID(arg->scriptInfo->titleID);
    // The same number twice: waves up to it show as reached, and none as new.
    rewards->SetItemList(TrialRewards(type, cleared, cleared));
  }
};

}  // namespace
static const Registered<OtherBossTrialUI> card("OtherBossTrialUI");
static const Registered<OtherBossTrialList> list("OtherBossTrialList");
static const RegisteredPopup<PopupOtherBossTrialSelectUI> lobby("PopupOtherBossTrialSelectUI", {.onlyOnce = true});
static const RegisteredPopup<PopupOtherBossTrialEntrance> entrance(
    "PopupOtherBossTrialEntrance", {.example = Examples::Of<PBOtherBossTrialEntrance>([](auto& arg) {
                                      // The example needs loaded tables with at least one trial in
                                      // them.
                                      arg.scriptInfo = DataManager::GetOtherTrialDungeonInfos().Rows()[0];
                                      arg.partyType = PartyType::Story;
                                    })});
static const RegisteredPopup<PopupOtherBossTrialRewardInfo> rewardInfo(
    "PopupOtherBossTrialRewardInfo", {.example = Examples::Of<PBOtherBossTrialRewardInfo>([](auto& arg) {
                                        arg.scriptInfo = DataManager::GetOtherTrialDungeonInfos().Rows()[0];
                                      })});
