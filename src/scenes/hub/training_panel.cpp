/*
 * Shows how the idle training goes and lets the player, or his stored automatic choice, start the
 * boss fight. Loaded takes the rules from the scene once loading is complete; until then Update
 * and UpdateUI return early. UpdateUI redraws what changes with the results, while Update
 * refreshes the monster count and the timer in each frame and can enter the boss by itself. A
 * visible boss button means that the boss is offered, and AfkBossDirect in local data is the
 * setting that the toggle follows.
 */
#include "scenes/hub/training_panel.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/option.hpp"
#include "model/popups/hub.hpp"
#include "state/content_open.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/events/boosting.hpp"
#include "state/icons.hpp"
#include "state/local_data.hpp"
#include "state/shop/memberships.hpp"
#include "state/story/lessons.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_stack.hpp"

using Define::EPOPUP_TYPE, Defines::ConstDefType;

namespace {

constexpr float HurrySeconds = 10;
enum TextID { ChallengesBoss = 37321, AutoOn = 37322, AutoOff = 37323, NoAutoOnFloor = 49873, LevelTooLow = 51268 };

bool ChallengesByItself() { return LocalData::Get(LocalData::KeyType::AfkBossDirect); }

}  // namespace

// Update takes a visible button for an offer, so none may show before UpdateUI has decided.
void AFKTrainingBattleUI::Awake() { HideBossBtns(); }

void AFKTrainingBattleUI::Start() {
  timeRewardBtn->clicked.Subscribe(this, [this] {
    if (ricePotTutorial) return;
    auto rewards = New<PBAFKFloorInfoNew>();
    rewards->info = afkTrainingBattleInfo.get();
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAFKFloorInfo, rewards);
  });
  for (auto* button : {&bossBtnNormal, &bossBtnSpecial}) (*button)->clicked.Subscribe(this, [this] { BossBtnClick(); });

  if (!ZKUserInfo::Learnt(ZKUserInfo::GuideMissions)) LocalData::Set(LocalData::KeyType::AfkBossDirect, false);
  bossDirectToggleObj->SetActive(ZKUserInfo::Learnt(ZKUserInfo::AutoChallenge));
  // Set silently and before ToggleDirectBoss listens, so opening the screen brings no notice.
  bossDirecttoggle->isOn.SetSilently(ChallengesByItself());
  bossDirecttoggle->isOn.Changed().Subscribe(this, [this](bool on) { ToggleDirectBoss(on); });
  blockClickAutoChallengeBtn->clicked.Subscribe(this, [this] { TellWhyBlocked(); });
  for (auto* button : {&afkFloorOpenBtn1, &afkFloorOpenBtn2})
    (*button)->clicked.SubscribeFirst(0.5, this, [this] {
      if (!afkTrainingBattleInfo) return;
      auto floors = New<PBAFKFloorReward>();
      floors->currentFloor = afkTrainingBattleInfo->Floor();
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAFKFloorReward, floors);
    });
  AFKTrainingBattleInfo::OnRestartPlay.Subscribe(this, [this](Define::AFK_COVER_TYPE why) {
    if (why == Define::AFK_COVER_TYPE::BOSS) HideBossBtns();
  });
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { UpdateUI(); });  // when the rules have it, too
  Managers::Server().Events().OnStartAFKTraningAckAfterEndEffect.Subscribe(this, [this](auto&) { FloorAdvanced(); });
  CurrentScene<IGameData>()->OnLoadingComplete.Subscribe(this, [this](bool) { Loaded(); });
}

void AFKTrainingBattleUI::Loaded() {
  // Null in another kind of battle, which leaves the panel idle.
  afkTrainingBattleInfo = dynamic_cast<AFKTrainingBattleInfo*>(CurrentScene<IGameData>()->BattleInfo.get());
  if (!afkTrainingBattleInfo) return;
  // Where the player stood at loading; AlertOfBoss measures progress against it.
  prefloor = afkTrainingBattleInfo->Floor();
  prevStage = afkTrainingBattleInfo->Stage();
  // Holds back the rewards and the boss button until both lessons are learnt or TutorialQuorvel
  // arrives.
  ricePotTutorial = !ZKUserInfo::Learnt(ZKUserInfo::WayToStory) || !ZKUserInfo::Learnt(ZKUserInfo::FloorBoss);
  Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
    if (event.tutorialEventType == TutorialEventType::TutorialQuorvel) ricePotTutorial = false;
  });
  CheckAutoChallenge();
  UpdateUI();
}

void AFKTrainingBattleUI::Update() {
  if (!afkTrainingBattleInfo) return;
  auto [killed, total] = afkTrainingBattleInfo->GetStageRemainMonsterCount();
  monsterCount->SetText(killed, total);
  ShowBossTime();
  AlertOfBoss();
  // EnterBoss hides the buttons, so this passes once per offer and not in each frame.
  if (!IsBossBtnActive() || afkTrainingBattleInfo->IsBossStage() || !ChallengesByItself()) return;
  ShowPush(ChallengesBoss, PushState::NORMAL);
  EnterBoss();
}

void AFKTrainingBattleUI::UpdateUI() {
  if (!afkTrainingBattleInfo) return;
  auto& rules = *afkTrainingBattleInfo;
  floor->SetText(rules.Floor());
  chapter->SetText(rules.Stage(), rules.GetMaxStage());
  stageProgress->fillAmount = float(rules.GetStagePercent()) * 0.01f;
  // At most one button shows: the normal one where the floor allows the automatic challenge, the
  // special one elsewhere, and neither before the last stage.
  bool offered = rules.IsLastStage(), normal = rules.IsAbleToUseAutoBossChallenge();
  bossDirecttoggle->isOn = ChallengesByItself();             // a defeat has switched it off
  bossBtnNormal->node().SetActive(offered && normal);
  bossBtnSpecial->node().SetActive(offered && !normal);
  lastFloorObj->SetActive(rules.IsLastFloor());
  ShowRewards();
  weeklyBuffObj->SetActive(ZKUserInfo::HasWeeklyBuff(Defines::ContentsType::AFKTraning));
  UpdateFloorInfo();
}

// Rewards -------------------------------------------------------------------------------------------

std::int64_t AFKTrainingBattleUI::TotalTick() {
  // The base is held in hours and turned into minutes, the unit that ShowRewards compares: 12
  // gives 720, to which the membership adds its bonus.
  return DataManager::GetConstValue(ConstDefType::AFKTraningBaseMaxTime) * 60 +
         ZKUserInfo::GetMembershipBonus(Defines::MembershipType::Dasko, Defines::BuffType::AFKRewardCheckTick);
}

void AFKTrainingBattleUI::ShowRewards() {
  // Ticks times seconds per tick, in minutes: 30 ticks of 60 seconds give 30.
  auto minutes = ZKUserInfo::GetAFKData().data->rewardCheckTick *
                 DataManager::GetConstValue(ConstDefType::AFKTraningRewardTickTime) / 60;
  auto totalTick = TotalTick();
  rewardTick->SetText(minutes, totalTick);
  float share = totalTick ? float(minutes) / float(totalTick) : 0;
  // A count that has begun gets at least fCorrectionValue, so that the bar shows it; zero stays
  // zero.
  if (share != 0) share = std::max(share, fCorrectionValue.value);
  // The fill is what is still missing, and it picks the effect. Of 720 minutes, 180 leave 0.75 and
  // show rewardEffect1; 540 leave 0.25 and show rewardEffect2. From 720 on the clamp gives exactly
  // 0, which the comparison below relies on, and rewardEffect3 shows with touch1. At 0 minutes no
  // effect shows.
  float left = Clamp01(1 - share);
  rewardTickProgress->fillAmount = left;
  bool full = left == 0, open = !ricePotTutorial;
  touch1->SetActive(open && full);
  rewardEffect1->SetActive(open && left > 0.5f && left < 1);
  rewardEffect2->SetActive(open && left > 0 && left <= 0.5f);
  rewardEffect3->SetActive(open && full);
}

void AFKTrainingBattleUI::UpdateFloorInfo() {
  auto* row = afkTrainingBattleInfo->FloorRow();
  if (!row) return;
  bool special = row->floorClearSpecialRewardType >= 1;
  afkFloorOpenBtn1->node().SetActive(!special);
  afkFloorOpenBtn2->node().SetActive(special);
  specialRewardObj->SetActive(special);
  zub->color = special ? specialColor.value : normalColor.value;
  if (special) Run(Icons::LoadResourceIconAsync(specialRewardImage, row->floorClearSpecialRewardType));
}

// The boss ------------------------------------------------------------------------------------------

void AFKTrainingBattleUI::HideBossBtns() {
  for (auto* button : {&bossBtnNormal, &bossBtnSpecial}) (*button)->node().SetActive(false);
}
bool AFKTrainingBattleUI::IsBossBtnActive() const {
  return bossBtnNormal->node().ActiveSelf() || bossBtnSpecial->node().ActiveSelf();
}

void AFKTrainingBattleUI::BossBtnClick() {
  // While the automatic challenge is on, Update enters the boss, so a press does nothing.
  if (ricePotTutorial || ChallengesByItself()) return;
  auto boss = New<PBAFKBossInfo>();
  boss->idle = afkTrainingBattleInfo.get();
  // The popup may outlive the panel or the offer, so both are checked again when the player
  // confirms.
  boss->bossEnter = [self = Handle(this)] {
    if (self && self->afkTrainingBattleInfo && self->afkTrainingBattleInfo->IsLastStage()) self->EnterBoss();
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAFKBossInfo, boss);
}
void AFKTrainingBattleUI::EnterBoss() {
  HideBossBtns();
  Managers::Option().UnloadUnusedAssets();
  afkTrainingBattleInfo->EnterBossStage();
}

void AFKTrainingBattleUI::ShowBossTime() {
  bool fights = afkTrainingBattleInfo->IsBossStage();
  bossTimerObj->SetActive(fights);
  bossPartyInfo->SetActive(fights);
  ingamePartyInfo->SetActive(!fights);
  if (!fights) return;
  float left = afkTrainingBattleInfo->LeftBossTime();
  // Below 10 seconds the red timer takes over: 75.4 seconds read 1 and 15 on the normal one, 9.8
  // read 0 and 9 on the red one.
  bool hurry = left < HurrySeconds;
  bossTimer->node().SetActive(!hurry);
  redbossTimer->node().SetActive(hurry);
  (hurry ? redbossTimer : bossTimer)->SetText(int(left) / 60, int(left) % 60);
}

void AFKTrainingBattleUI::AlertOfBoss() {
  // The exchange stores this frame's state and returns the last one's, so the rest runs only in
  // the frame in which a button appears. An alert held back below is therefore dropped until the
  // button has gone and come again.
  if (std::exchange(bossReady_, IsBossBtnActive()) || !bossReady_) return;
  auto& rules = *afkTrainingBattleInfo;
  auto& popups = Managers::Get<PopupStack>();
  // Standing at the boss already when the screen loads is no news; it takes another floor or a
  // later stage.
  bool progress = rules.Floor() != prefloor || rules.Stage() > prevStage;
  if (!progress || bossDirecttoggle->isOn || popups.IsReservationPopup() || popups.IsGameStopPopup() ||
      popups.CheckExistFullPopup() ||            // the resting screen, for one: the fight goes on below it
      CurrentScene<IDungeonState>()->ChatVisibleObservable().Get())
    return;
  auto alert = New<PBAniEffect>();
  alert->effectAddress = "ui_effect/spine/ingame/content_alert/rice_cooker";
  alert->effectName = "Rice_Cooker_alerts_detect";
  alert->endDelaytime = 3;
  popups.ShowPopupBox(EPOPUP_TYPE::PopupAniEffectNoStop, alert, false);  // touches reach what lies below
}

// The automatic challenge ---------------------------------------------------------------------------

void AFKTrainingBattleUI::ToggleDirectBoss(bool on) {
  // Also reached when code changes the toggle, as after a defeat, so the notice comes then too.
  LocalData::Set(LocalData::KeyType::AfkBossDirect, on);
  ShowPush(on ? AutoOn : AutoOff, PushState::NORMAL);
}
void AFKTrainingBattleUI::CheckAutoChallenge() {
  auto& rules = *afkTrainingBattleInfo;
  bool allowed = rules.IsAbleToUseAutoBossChallenge() && rules.IsAbleToBossChallengeLevel();
  blockClickAutoChallengeBtn->node().SetActive(!allowed);
  bossDirecttoggle->isOn = allowed && ChallengesByItself();
  // The toggle may be off already while the stored choice is still on; without this Update would
  // go on challenging.
  if (!allowed) LocalData::Set(LocalData::KeyType::AfkBossDirect, false);
}

void AFKTrainingBattleUI::TellWhyBlocked() const {
  if (!afkTrainingBattleInfo) return;
  // The floor comes before the level, as a higher level alone would not help on such a floor.
  if (!afkTrainingBattleInfo->IsAbleToUseAutoBossChallenge()) ShowPush(NoAutoOnFloor, PushState::DOWN);
  else if (!afkTrainingBattleInfo->IsAbleToBossChallengeLevel()) ShowPush(LevelTooLow, PushState::DOWN);
}

void AFKTrainingBattleUI::FloorAdvanced() {
  if (!afkTrainingBattleInfo) return;
  auto& popups = Managers::Popup();
  // While either popup is up the news of the floor is left out, but the panel is still renewed
  // below.
  if (!popups.IsPopupActive(EPOPUP_TYPE::PopupAFKFloorClearInfo) && !popups.IsPopupActive(EPOPUP_TYPE::PopupLock)) {
    auto floors = New<PBAFKFloorClearInfo>();
    floors->curfloor = afkTrainingBattleInfo->Floor();
    floors->prevfloor = floors->curfloor - 1;
    popups.ShowPopupBox(EPOPUP_TYPE::PopupAFKFloorClearInfo, floors);
  }
  UpdateUI();
  CheckAutoChallenge();
  if (!afkTrainingBattleInfo->IsAbleToUseAutoBossChallenge() && !afkTrainingBattleInfo->IsAbleToBossChallengeLevel())
    ShowPush(NoAutoOnFloor, PushState::DOWN);
  // Tried at each new floor as long as the toggle is hidden, so giving up below BossAutoOpenFloor
  // is only for now.
  if (!bossDirectToggleObj->ActiveSelf()) Run(UnlockAutoChallenge());
}
Task<> AFKTrainingBattleUI::UnlockAutoChallenge() {
  // Gives the popup of the cleared floor time to open; otherwise the wait below could find it
  // absent and end at once.
  co_await Frames(60);
  co_await Until([] { return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupAFKFloorClearInfo); });
  co_await Seconds(1);
  if (afkTrainingBattleInfo->Floor() < DataManager::GetConstValue(ConstDefType::BossAutoOpenFloor)) co_return;
  bossDirectToggleObj->SetActive(true);
  TutorialEvent opened;
  opened.tutorialEventType = TutorialEventType::TutorialAutoBossChallengeOpen;
  Managers::Get<PlayingTutorial>().OnDispatchTutorial.Fire(opened);
}

static const Registered<AFKTrainingBattleUI> registered("AFKTrainingBattleUI");
