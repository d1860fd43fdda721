// What a fight against the world boss has brought, and the player's choice whether it counts.
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "model/popups/bosses.hpp"
#include "model/popups/common.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "state/bosses/boss_levels.hpp"
#include "state/content_state.hpp"
#include "state/local_temp_data.hpp"
#include "state/party/parties.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/unit_profile.hpp"

using Define::EPOPUP_TYPE;

namespace {

using DataManager::MainWorldBoss;

class PopupWorldBossDungeonResult final : public PopupOf<PBWorldBossDungeonResult> {
 public:
  Link<ResourceProfileUI> profileImage1{this, "profileImage1"}, profileImage2{this, "profileImage2"}, profileImage3{this, "profileImage3"},
      profileImage4{this, "profileImage4"}, profileImage5{this, "profileImage5"};
  Link<ZWTMPro> bossNameText{this, "bossNameText"}, scoreText{this, "scoreText"};
  Link<UIOpenAni> bottomObj{this, "bottomObj"};
  Link<Button> confirm{this, "confirm"}, damageBtn{this, "damageBtn"}, closeBtn{this, "closeBtn"};
  Link<BossRewardRoll> scoreRewards{this, "scoreRewards"};     // what the sum of all parties' damage to the main boss has reached
  Setting<float> infoDelay{this, "infoDelay", 1.3f};

  // On to the lobby, which leads home, too
  void PressBackButton() override { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonUI); }

 private:
  void Start() override {
    if (auto boss = DataManager::GetWorldBossInfoScript(arg->bossType)) bossNameText->SetStringID(boss->bossNameID);
    scoreText->SetPlain(Extension::ValueToString(arg->score));
    confirm->clicked.SubscribeFirst(3, this, [this] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonResultSelect, arg); });
    if (damageBtn) damageBtn->clicked.Subscribe(this, [] {
      if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupDamageInfo)) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDamageInfo);
    });
    closeBtn->clicked.SubscribeFirst(3, this, [this] { PressBackButton(); });
    closeBtn->node().SetActive(false);
    scoreRewards->node().SetActive(false);
    Managers::Server().Events().OnEndWorldBossDungeonAck.Subscribe(this, [this](Errors, bool saved) {
      confirm->interactable = false;
      Run(End(saved));
    });
    Run(ShowParty());
  }
  Task<> ShowParty() {
    Link<ResourceProfileUI>* images[] = {&profileImage1, &profileImage2, &profileImage3, &profileImage4, &profileImage5};
    if (auto party = ZKUserInfo::GetPartyInfo(arg->partyType))
      for (auto [slot, unitID] : ExtendedHelper::GetPartyUnitList(*party))
        if (slot < std::ssize(images) && *images[slot]) (*images[slot])->Init(unitID);
    co_await Seconds(infoDelay);
    if (bottomObj) bottomObj->StartPlay();
  }
  Task<> End(bool saved) {
    auto& fight = Managers::LocalTempData();
    auto before = fight.worldbossPreScore, after = fight.worldbossPostScore;
    auto reached = [](std::int64_t damage) {
      auto row = DataManager::GetWorldBossScoreRewardScriptByTotalDamage(damage);
      return row ? row->TotalDamage : 0;
    };
    bool further = saved && arg->bossType == MainWorldBoss && (reached(before) < reached(after) || (before == 0 && after >= reached(0)));
    if (further) {
      scoreRewards->node().SetActive(true);
      co_await scoreRewards->Play(Goals(), before, after);
    } else {
      co_await Seconds(2);
      PressBackButton();
    }
    closeBtn->node().SetActive(true);
  }
  static std::vector<BossRewardRoll::Goal> Goals() {
    auto rows = Tables().WorldBossScoreReward.All(&WorldBossScoreRewardScript::BossType, MainWorldBoss);
    std::ranges::stable_sort(rows, {}, [](auto& row) { return row->TotalDamage; });
    auto boss = DataManager::GetWorldBossInfoScript(MainWorldBoss);
    bool dead = boss && DataManagerExtension::IsMainWorldBossDie(*boss);
    std::vector<BossRewardRoll::Goal> goals;
    for (auto& row : rows) {
      auto items = RewardsOf(*row);
      if (!dead && items.size() > 1) items = {items[0]};     // the second comes with the boss's defeat
      goals.push_back({row->TotalDamage, {Extension::ValueToString(row->TotalDamage), items}});
    }
    return goals;
  }
};

class PopupWorldBossDungeonResultSelect final : public PopupOf<PBWorldBossDungeonResult> {
 public:
  Link<ZWTMPro> scoreText{this, "scoreText"};
  Link<Button> recordBtn{this, "recordBtn"}, cancelBtn{this, "cancelBtn"};
  Setting<float> waitTime{this, "waitTime", 2};

  void PressBackButton() override {}           // it has to be answered

 private:
  void Start() override {
    scoreText->SetPlain(Extension::ValueToString(arg->score));
    recordBtn->clicked.Subscribe(this, [this] { Send(true); });
    cancelBtn->clicked.Subscribe(this, [this] { Send(false); });
    Managers::Server().Events().OnEndWorldBossDungeonAck.Subscribe(this, [this](Errors, bool saved) { Run(Tell(saved)); });
  }
  void Send(bool save) {
    if (answered || asked_.Waiting()) return;
    saveData = save;
    asked_.Send(EndWorldBossDungeonReq(save, arg->bossType, arg->partyType, arg->score));
  }
  Task<> Tell(bool saved) {
    answered = true;
    auto notice = New<PBPush>();
    notice->strDesc = Managers::String().GetString(saved ? 31486 : saveData ? 31487 : 31488);
    notice->pushTime = waitTime;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPush, notice);
    if (!saved) co_await Seconds(waitTime);
    Close();
  }
  RequestGuard asked_{recordBtn, cancelBtn};
  bool saveData = false, answered = false;
};

}  // namespace
static const RegisteredPopup<PopupWorldBossDungeonResult> result("PopupWorldBossDungeonResult", {.example = Examples::Of<PBWorldBossDungeonResult>([](auto& arg) {
  arg.partyType = Defines::PartyType::Story;
  arg.bossType = MainWorldBoss;
  arg.score = 1'234'567;
})});
static const RegisteredPopup<PopupWorldBossDungeonResultSelect> choice("PopupWorldBossDungeonResultSelect");
