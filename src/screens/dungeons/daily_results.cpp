// Runs through a daily dungeon: several at once without a fight, and what they have brought.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "model/popups/dungeons.hpp"
#include "state/damage_log.hpp"
#include "state/dungeons/daily_dungeons.hpp"
#include "state/items/items.hpp"
#include "ui/party/fighters.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/buttons.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/reward_list.hpp"

using Defines::DailyDungeonType;

namespace {

class PopupDailyDungeonSkipPlay final : public PopupOf<PBDailyDungeonSkipPlay> {
 public:
  CountPicker count{this, "repeatSlider", "plusBtn", "minusBtn"};
  Link<ZWTMPro> repeatCountText{this, "repeatCountText"}, freeTicketCost{this, "freeTicketCost"},
      useTicketcount{this, "useTicketcount"};
  Link<Button> closeBtn{this, "closeBtn"}, skipStartBtn{this, "skipStartBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    skipStartBtn->clicked.Subscribe(this, [this] { Run(Sweep()); });
    constexpr int NoTicket = 18745;
    // Both lambdas ask for their number at each call, so the picker and the texts follow the
    // current stock. A negative number of free entries counts as 0.
    auto free = [] { return std::max(0, DailyDungeons::FreeEntries()); };
    auto tickets = [] { return ZKUserInfo::GetResourceValue(DailyDungeons::Ticket); };
    // The most one can pick is free entries plus tickets. With 2 free and 5 tickets up to 7 runs
    // can be picked; at 4 runs the texts get 2 and 2 for the free ones, 2 and 5 for the tickets.
    count.Offer(0, [=] { return free() + tickets(); }, [=, this](int runs) {  // free ones first
      // The missing ticket is named only when nothing at all could be picked. With runs to spare
      // but 0 picked the button is off as well, though without that reason.
      TellWhyOff(*skipStartBtn, count.Most() > 0 ? 0 : NoTicket);
      repeatCountText->SetText(runs);
      freeTicketCost->SetText(std::min(runs, free()), free());
      useTicketcount->SetText(std::max(0, runs - free()), tickets());
      skipStartBtn->interactable = runs > 0;
    });
  }
  // The number of runs is read when the request is built. Close() comes after the wait, so the
  // popup is still there while the request is under way.
  Task<> Sweep() {
    co_await asked_.Send(SkipPlayDailyDungeonReq(arg->dungeonType, arg->dungeonLevel, count.Count()));
    Close();
  }
  // Must stay below skipStartBtn: members are initialised in the order they are declared, and this
  // one takes the button.
  RequestGuard asked_{skipStartBtn};
};

// What each run has brought, one after the other
struct RunReward { int number = 0; List<Ref<ItemData>> items; };
class RunRewardRow final : public BaseScrollViewItem<RunReward> {
 public:
  Link<ZWTMPro> numberText{this, "numberText"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<Node> openParticle{this, "openParticle"};  // glitters while the row is the latest
  // Fills the row but leaves it hidden. Reveal() of the popup switches the rows on in turn, so
  // filling a row again would hide it again.
  void Init(const RunReward& run, int) override {
    numberText->SetText(run.number);
    rewards->SetItemList(run.items);
    node().SetActive(false);
  }
};
class RunRewardList final : public BaseScrollView<RunRewardRow, RunReward> {};

// Unwraps the changes of a reply into plain items. Changes without data and those with a count of
// 0 or less drop out; order and repeated types stay as they came. The changes themselves must not
// be null.
List<Ref<ItemData>> ItemsIn(const List<Ref<ChangeItemData>>& changes) {
  List<Ref<ItemData>> items;
  for (auto& change : changes)
    if (change->changeData && change->changeData->ItemCount > 0) items.push_back(change->changeData);
  return items;
}

class PopupDailyDungeonSkipPlayReward final : public PopupOf<PBDailyDungeonSkipPlayReward> {
 public:
  Link<RunRewardList> runs{this, "runs"};
  Link<Button> speedBtn{this, "speedBtn"}, OkBtn{this, "OkBtn"};

  // The OK button doubles as the sign that the reveal is over: until Reveal() shows it, going back
  // does nothing.
  void PressBackButton() override { if (OkBtn->node().ActiveSelf()) Close(); }

 private:
  void Start() override {
    OkBtn->clicked.Subscribe(this, [this] { Close(); });
    speedBtn->clicked.Subscribe(this, [this] {
      // Reveal() compares this pause with 0.1, so 0.05 also turns off the slow scroll and the
      // glitter. Both are decided at the start of a row, so a press in the middle of one changes
      // them from the next row on.
      pause_ = 0.05;
      speedBtn->node().SetActive(false);
    });
    OkBtn->node().SetActive(false);
    std::vector<RunReward> rewards;
    // The number is worked out before the row is added: with two rows in the list the size is 2
    // and the new one becomes number 3. A run that brought nothing still gets its row.
    for (auto& run : arg->resultData) rewards.push_back({int(rewards.size()) + 1, ItemsIn(run->changeItems)});
    runs->SetItemList(rewards);
    // Has to follow SetItemList(), because Reveal() walks over the rows that the list has made.
    Run(Reveal());
  }
  Task<> Reveal() {
    constexpr float FadeSeconds = 0.3f;
    co_await Seconds(0.2);
    // Walks over a copy, since the loop waits several times and the list must not change under its
    // iterator. Without rows it goes straight on to the OK button.
    for (auto& row : std::vector(runs->GetItem())) {
      bool slow = pause_ > 0.1;
      row->node().SetActive(true);
      Tweens::FadeIn(row->node(), FadeSeconds).SetEase(Ease::OutQuart);
      co_await EndOfFrame();  // the row has its place
      // At normal pace the list glides for as long as the fade lasts; once sped up it jumps, as a
      // glide of 0.3 seconds would outlast the pause of 0.05.
      runs->scrollRect->ScrollTo(*row->node().rect(), slow ? FadeSeconds : 0);
      row->openParticle->SetActive(slow);
      co_await Seconds(pause_);
      row->openParticle->SetActive(false);
    }
    // From here on the popup can be closed. The speed button goes too, in case it was never
    // pressed.
    OkBtn->node().SetActive(true);
    speedBtn->node().SetActive(false);
  }
  // Seconds between two rows. Three runs at the starting value take a little over 0.2 + 3 × 1 =
  // 3.2 seconds.
  double pause_ = 1;
};

class PopupDailyDungeonResult final : public PopupOf<PBDailyDungeonResult> {
 public:
  Link<ResourceProfileUI> profileImage1{this, "profileImage1"}, profileImage2{this, "profileImage2"},
      profileImage3{this, "profileImage3"}, profileImage4{this, "profileImage4"};
  Link<CanvasGroup> winLoseObj{this, "winLoseObj"};  // comes below the party, and goes up to its place
  Link<Node> winlosePos1{this, "winlosePos1"};
  Link<UIOpenAni> rightUI{this, "rightUI"};
  Link<ZWTMPro> textTitle{this, "textTitle"}, textLevel{this, "textLevel"};
  Link<ResourceRewardScrollView> fixRewardList{this, "fixRewardList"}, dungeonRewardList{this, "dungeonRewardList"};
  Link<Button> closeBtn{this, "closeBtn"};

  // The close button runs through here as well, so both ways out are shut until Reveal() makes the
  // button interactable again.
  void PressBackButton() override { if (closeBtn->interactable) Close(); }
  // The callback hangs on the closing itself and not on a button. It is optional and comes after
  // the base class has done its part.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (arg->subjectConfirm) arg->subjectConfirm();
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // The argument doesn't carry the dungeon's type and level; they come from the chosen fight,
    // which must be set before this popup starts.
    auto& fight = Chosen<DailyDungeonFight>.value();
    if (auto kind = Tables().DailydungeonInfo.Find(&DailydungeonInfoScript::dungeonType, fight.type))
      textTitle->SetStringID(kind->dungeonName);
    textLevel->SetText(fight.level);
    auto always = DailyDungeons::TodaysOf(Tables().DailyFixRewardInfo, fight.type, fight.level);
    List<Ref<ItemData>> fixed, lucky;
    // Sorts by item type alone, the amount plays no part. If today's fixed rows name type 5 and
    // the fight brought types 5 and 9, then 5 goes to the fixed list and 9 to the other.
    for (auto& item : ItemsIn(arg->rewardData))
      (std::ranges::any_of(always, [&](auto& row) { return row->RewardType == item->ItemType; }) ? fixed : lucky)
          .push_back(item);
    fixRewardList->SetItemList(fixed);
    dungeonRewardList->SetItemList(lucky);
    ShowFighters({&profileImage1, &profileImage2, &profileImage3, &profileImage4}, arg->partyType,
                 EnsureChosen<UnitBattleLogs>());
    Run(Reveal());
  }
  Task<> Reveal() {                        // a touch meant for the fight doesn't close it
    constexpr float LeftMove = 0.5f;
    constexpr Vec3 Small{0.85f, 0.85f, 1};
    auto pictures = {&profileImage1, &profileImage2, &profileImage3, &profileImage4};
    closeBtn->interactable = false;
    Tweens::FadeIn(winLoseObj->node(), 0.5f);
    // The pictures start at 85 percent and grow back to full size below, once the first wait is
    // over.
    for (auto* picture : pictures) (*picture)->node().scale = Small;
    co_await Seconds(1.3);
    rightUI->StartPlay();
    Tween::MoveWorld(winLoseObj->node(), winlosePos1->WorldPosition(), LeftMove).SetEase(Ease::OutQuart);
    for (auto* picture : pictures) Tween::Scale((*picture)->node(), {1, 1, 1}, 1).SetEase(Ease::OutQuart);
    // With the 1.3 seconds above, closing is possible after about 2 seconds. The pictures take a
    // full second to grow, so they may still be moving for the last 0.3.
    co_await Seconds(LeftMove + 0.2);
    closeBtn->interactable = true;
  }
};

// Wraps example items the way a reply does, so that the examples pass through ItemsIn() like real
// results.
List<Ref<ChangeItemData>> ExampleItems() {
  List<Ref<ChangeItemData>> changes;
  for (auto& item : Examples::Rewards()) {
    auto change = New<ChangeItemData>();
    change->changeData = item;
    changes.push_back(change);
  }
  return changes;
}

}  // namespace
static const Registered<RunRewardRow> row("RunRewardRow");
static const Registered<RunRewardList> list("RunRewardList");
static const RegisteredPopup<PopupDailyDungeonSkipPlay> sweep("PopupDailyDungeonSkipPlay");
static const RegisteredPopup<PopupDailyDungeonSkipPlayReward> sweepRewards(
    "PopupDailyDungeonSkipPlayReward", {.example = Examples::Of<PBDailyDungeonSkipPlayReward>([](auto& arg) {
                                          // Three results make three rows, numbered 1 to 3, so the
                                          // reveal has something to step through.
                                          for (int run = 0; run < 3; ++run) {
                                            auto changes = New<ResultData>();
                                            changes->changeItems = ExampleItems();
                                            arg.resultData.push_back(changes);
                                          }
                                        })});
static const RegisteredPopup<PopupDailyDungeonResult> result(
    "PopupDailyDungeonResult", {.example = Examples::Of<PBDailyDungeonResult>([](auto& arg) {
                                  // Start() reads the chosen fight, so the example has to set it
                                  // along with the argument.
                                  Chosen<DailyDungeonFight> = {DailyDungeonType::CrownGame, 1};
                                  arg.rewardData = ExampleItems();
                                })});
