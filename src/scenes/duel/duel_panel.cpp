// What stands over a duel: the time that is left, how its rules have changed both sides, and how each side fares. And
// while duels in the arena go on by themselves, how the series has gone so far.
#include "battle/hud/sides.hpp"
#include "scenes/duel/duel_rules.hpp"
#include "state/arena/series.hpp"
#include "state/user_info.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace {

LocalTempArena& Duel() { return EnsureChosen<LocalTempArena>(); }

// Waits until the scene has loaded, then reads the rules twice a second instead of listening for
// changes. A scene whose rules are of another kind gives null at the cast, so no polling begins
// and the four changes stay hidden.
class IngameArenaTimerUI final : public Component {
 public:
  Link<ZWTMPro> timerUI{this, "timerUI"};
  Link<ZWTMPro> damageUI{this, "damageUI"}, ccDownUI{this, "ccDownUI"}, healDownUI{this, "healDownUI"},
      debuffDownUI{this, "debuffDownUI"};
  Link<Node> damageObj{this, "damageObj"}, ccDownUIObj{this, "ccDownUIObj"}, healDownUIObj{this, "healDownUIObj"},
      debuffDownUIObj{this, "debuffDownUIObj"};

 private:
  void Start() override {
    for (auto* shown : {&damageObj, &ccDownUIObj, &healDownUIObj, &debuffDownUIObj}) (*shown)->SetActive(false);
    auto scene = CurrentScene<IGameData>();
    if (!scene) return;
    scene->OnLoadingComplete.Subscribe(this, [this, scene](bool) {
      rules_ = dynamic_cast<RankerWarLocalBattleinfo*>(scene->BattleInfo.get());
      if (rules_) Every(0.5, this, [this] { OnUpdateEvent(); }, FirstTick::AtOnce);
    });
  }
  void OnUpdateEvent() {
    if (!rules_) return;
    // The 1 added before the fraction is cut off rounds the rest up. With a time of 70, 0.5 s into
    // the fight int(70.5) shows 70, at 69.5 s it still shows 1, and just past 70 it shows 0.
    timerUI->SetText(std::max(0, int(rules_->data.time - rules_->data.currentTime + 1)));
    Show(1, damageObj, damageUI);
    Show(2, ccDownUIObj, ccDownUI);
    Show(3, healDownUIObj, healDownUI);
    Show(4, debuffDownUIObj, debuffDownUI);
  }
  void Show(int buff, const Link<Node>& holder, const Link<ZWTMPro>& text) {
    // Without such a change in the present phase the holder is left as it is, so one that an
    // earlier phase brought up stays with its last text.
    if (!rules_->GetSystemBuffType(buff)) return;
    holder->SetActive(true);
    text->SetText(rules_->GetSystemBuffVal(buff));
  }
  Handle<RankerWarLocalBattleinfo> rules_;
};

class IngameArenaPartyInfoUI final : public Component {
 public:
  Setting<int> playerIndex{this, "playerIndex", -1};         // the team; -1: the player's own
  Link<Label> nickText{this, "nickText"};
  Link<ZWTMPro> rankText{this, "rankText"};
  Link<Image> progress{this, "progress"};

 private:
  void Start() override {
    auto scene = CurrentScene<IGameData>();
    if (scene) scene->OnLoadingComplete.Subscribe(this, [this, scene](bool) { Init(*scene); });
  }
  void Init(const IGameData& scene) {
    player_ = SideOf(scene, playerIndex);
    // Both -1 and 0 count as the player's own side here; the enemy's rank needs an index above 0.
    rankText->SetText(playerIndex > 0 ? Duel().enemyRank : Duel().myRank);
    if (player_) nickText->text = player_->nick;
  }
  void Update() override {
    constexpr float FallsEachSecond = 1;
    if (!player_) return;
    std::int64_t full = 0, left = 0;
    for (auto& unit : player_->listUnit)
      if (unit && !unit->isSummoned) full += unit->numbers.GetFullHp(), left += unit->hp;
    // The greatest sum is kept, so a unit that drops out of the list lowers the bar. Of two units
    // with 1000 each, one remaining at full health gives 1000 of 2000, not a full bar.
    most_ = std::max(most_, full);
    // The share is cut to whole per cent: 1999 of 3000 gives 66 and so 0.66. Until a unit has been
    // counted, most_ is 0 and the bar counts as full, which also avoids dividing by zero.
    float share = most_ ? float(left * 100 / most_) * 0.01f : 1, step = Clock::Delta() * FallsEachSecond;
    // The bar follows by at most one step a frame. With 0.1 s gone it falls from 1 to 0.9 even if
    // the share is already 0.4.
    progress->fillAmount = std::clamp(share, progress->fillAmount - step, progress->fillAmount + step);
  }
  SideRef player_;
  std::int64_t most_ = 0;                                    // hit points that the side ever had
};

// A series of duels ---------------------------------------------------------------------------------

class IngameArenaRepeatBtn final : public Component {
 public:
  Link<Button> repeatBtn{this, "repeatBtn"};

 private:
  void Start() override {
    node().SetActive(Duel().arenaRepeatCount > 0);
    repeatBtn->clicked.Subscribe(this, [] {
      // Only the scene's value is set; IngameArenaRepeatInfo watches it and shows itself.
      if (auto scene = CurrentScene<IDungeonState>()) scene->MenuVisibleObservable().Set(true);
    });
  }
};

class IngameArenaRepeatInfo final : public Component {
 public:
  Link<ZWTMPro> repeatCountText{this, "repeatCountText"}, arenaPointText{this, "arenaPointText"},
      winLoseText{this, "winLoseText"};
  Link<ZWTMPro> resourceText{this, "resourceText"}, cashText{this, "cashText"};
  Link<Button> closeBtn{this, "closeBtn"}, repeatStopBtn{this, "repeatStopBtn"};

 private:
  void Start() override {
    auto& series = Duel();
    auto& play = ZKUserInfo::my.arenaPlayRankData;
    repeatCountText->SetText(series.arenaCurrentRepeatCount, series.arenaRepeatCount);
    // Points won since the series began, below 0 after losses: 1480 now and 1500 at the start give
    // -20. Without play data the present score counts as 0.
    arenaPointText->SetText((play ? play->arenaScore : 0) - series.arenaStartPoint);
    winLoseText->SetText(series.arenaWin, series.arenaLose);
    resourceText->SetText(series.arenaUseTicket);
    cashText->SetText(series.arenaUseCash);
    // Leaves a mark in the shared arena state and does nothing else: the panel stays open, and the
    // duel isn't ended here.
    repeatStopBtn->clicked.Subscribe(this, [] { Duel().isStop = true; });
    auto scene = CurrentScene<IDungeonState>();
    if (!scene) return node().SetActive(false);
    closeBtn->clicked.Subscribe(this, [scene] { scene->MenuVisibleObservable().Set(false); });
    // Opening and closing both go through the scene's value, so button and panel can't disagree.
    // Outside a series the panel stays hidden even when the menu is opened.
    scene->MenuVisibleObservable().Watch(
        this, [this](bool visible) { node().SetActive(visible && Duel().arenaRepeatCount > 0); });
  }
};

}  // namespace
static const Registered<IngameArenaTimerUI> timer("IngameArenaTimerUI");
static const Registered<IngameArenaPartyInfoUI> party("IngameArenaPartyInfoUI");
static const Registered<IngameArenaRepeatBtn> repeat("IngameArenaRepeatBtn");
static const Registered<IngameArenaRepeatInfo> series("IngameArenaRepeatInfo");
