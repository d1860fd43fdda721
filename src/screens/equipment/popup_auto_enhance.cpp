// Enhances again and again, up to a goal, and tells in the end what it took.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "engine/tween.hpp"
#include "model/operations.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/records.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/growth_costs.hpp"
#include "state/equipment/materials.hpp"
#include "state/items/items.hpp"
#include "ui/items/fixed_enhancement.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_marks.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Clip = Setting<Ref<AudioClip>>;

namespace {

// What is shown, one after the other
enum Page { Choosing, Enhancing, Spent, Gained, NothingDone };

// The ok button leads through the pages by way of Next. From Choosing it starts Enhance, which
// lets TryUntilDone repeat Try until the goal, a stop or a failure ends it, and then shows Spent
// or NothingDone. Server events fill answer_, Try hands it out, and Count and ShowOutcome add it
// to the totals for the last pages.
class PopupEquipAutoEnhance final : public PopupOf<PBEquipAutoEnhance> {
 public:
  ItemHead head{this};
  CostView cost{this};
  MainStatChange stat{this};
  Link<ZWTMPro> curLevel{this, "curLevel"}, targetLevel{this, "targetLevel"};
  Link<Node> settingUi{this, "settingUi"}, enhancingUI{this, "enhancingUI"}, resultUI{this, "resultUI"},
      resultReceiveUI{this, "resultReceiveUI"};
  Link<Node> noresultUI{this, "noresultUI"};
  Link<Button> Button5{this, "Button5"}, Button10{this, "Button10"}, Button15{this, "Button15"},
      Button20{this, "Button20"}, Button25{this, "Button25"};
  Link<Button> plus{this, "plus"}, minus{this, "minus"};
  Link<ZWTMPro> enhanceSuccessPer{this, "enhanceSuccessPer"}, tryCountText{this, "tryCountText"},
      errorText{this, "errorText"};
  Link<ResourceItemListDisplayUI> consumedItemList{this, "consumedItemList"},
      displayReceiveItemList{this, "displayReceiveItemList"};
  Link<Button> okButton{this, "okButton"}, skipButton{this, "skipButton"}, cancleButton{this, "cancleButton"};
  Link<ZWTMPro> okbuttonText{this, "okbuttonText"};
  // Lead to the stones that never fail, and to the awakening that the god inventory asks for next.
  Link<Button> fixEnhanceButton{this, "fixEnhanceButton"}, awakenNext{this, "awakenNext"};
  Link<EquipItemUI> baseItemResourceUI{this, "baseItemResourceUI", Optional},
      resultItemImageUI{this, "resultItemImageUI", Optional};  // the item before and after
  Link<Node> prepareEffect{this, "prepareEffect"}, successEffect{this, "successEffect"}, failEffect{this, "failEffect"},
      bigfailEffect{this, "bigfailEffect"};
  Clip successAudioSource{this, "successAudioSource"}, failAudioSource{this, "failAudioSource"},
      bigfailAudioSource{this, "bigfailAudioSource"};

 private:
  struct Goal { Button* button; int level; };
  std::array<Goal, 5> Goals() const {
    return {
        {{Button5.get(), 5}, {Button10.get(), 10}, {Button15.get(), 15}, {Button20.get(), 20}, {Button25.get(), 25}}};
  }

  void Start() override {
    okButton->clicked.SubscribeFirst(1, this, [this] { Next(); });
    cancleButton->clicked.Subscribe(this, [this] { Close(); });
    skipButton->clicked.SubscribeFirst(1, this, [this] { skips_ = true, skipButton->node().SetActive(false); });
    fixEnhanceButton->clicked.SubscribeFirst(1, this, [this] { UseSureStone(); });
    awakenNext->clicked.SubscribeFirst(1, this, [this] { AwakenNext(); });
    // Everything below relies on item_, so a missing item, or one that the head can't show, ends
    // the popup here.
    if (!arg->itemData || !head.Show(arg->itemData)) return Close();
    item_ = arg->itemData;
    // A copy, so that the result page can set the first state against the last, whatever happens
    // to the item object during the run.
    before_ = CopyInstance(*item_);
    most_ = int(DataManager::GetEquipMaxEnhance(*item_));
    for (auto& [button, level] : Goals()) {
      // For an item at 10 that can reach 15, the buttons for 20 and 25 are hidden, those for 5 and
      // 10 are seen but disabled, and 15 can be pressed.
      button->node().SetActive(level <= most_);
      button->interactable = item_->enhance < level;
      // The level is captured by value, because the array that Goals returns lives no longer than
      // this loop.
      button->clicked.Subscribe(this, [this, level = level] { Aim(level); });
    }
    plus->clicked.Subscribe(this, [this] { Aim(goal_ + 1); });
    minus->clicked.Subscribe(this, [this] { Aim(goal_ - 1); });
    Show(Choosing);
    // The first goal is the next level. For an item at 15 of 15, Aim(16) is refused with a notice
    // and goal_ stays 0, which the next line takes as the sign to close.
    Aim(item_->enhance + 1);
    if (!goal_) return Close();                              // it can't grow any further, which it has told
    // Subscribed once for the life of the popup. The handler only stores the answer, and the loop
    // inside Try notices it. Events for other items are dropped by comparing the UID.
    Managers::Server().Events().OnEquipEnhanceAck_P.Subscribe(this, [this](auto success, auto& item, auto& changes) {
      if (!item || item->ItemUID != item_->ItemUID) return;
      answer_ = New<PEquipEnhanceAck>();
      answer_->success = success, answer_->resultItem = item, answer_->addDatas = changes;
    });
  }
  // Valid goals run from the level after the present one up to most_; anything else brings a
  // notice and leaves goal_ as it was. With an item at 7 of 15, aiming for 7 gives HasThat and for
  // 16 TooHigh, so plus and minus need no limits of their own.
  void Aim(int level) {
    constexpr int HasThat = 29439, TooHigh = 29746;
    if (level <= item_->enhance || level > most_) return ShowPush(level > most_ ? TooHigh : HasThat, PushState::DOWN);
    goal_ = level;
    ShowLevels(*item_, level);
  }
  // Serves three pairs of levels: the present one and the goal while choosing, the present and the
  // next one during the run, and the first and the last one in the result.
  void ShowLevels(const ItemData& item, int then) {
    curLevel->SetText(item.enhance);
    targetLevel->SetText(then);
    stat.Show(item, then);
  }
  void Show(Page page) {
    constexpr int Begin = 901001, Stop = 29430, Ok = 29745;
    page_ = page;
    int number = 0;
    // The position in this list is compared with the value of the page, so the parts must stand in
    // the same order as the enum Page.
    for (auto* part : {&settingUi, &enhancingUI, &resultUI, &resultReceiveUI, &noresultUI})
      (*part)->SetActive(number++ == page);
    okbuttonText->SetStringID(page == Choosing ? Begin : page == Enhancing ? Stop : Ok);
    cancleButton->node().SetActive(page == Choosing);
    fixEnhanceButton->node().SetActive(page == Choosing && ZKUserInfo::CheckOwnFixEnhanceItem(*item_));
    skipButton->node().SetActive(page == Enhancing && !skips_);
    awakenNext->node().SetActive(page == Spent && arg->info);
    // Awakenings already made and those that can be paid for must together reach the one asked
    // for. With 2 made and 3 payable, a wish for 5 enables the button and one for 6 doesn't.
    if (page == Spent && arg->info)
      awakenNext->interactable = item_->awake + DataManager::GetAwakenPlan(*item_).Payable() >= arg->info->awake;
    tryCountText->node().SetActive(page != Choosing);
  }
  // The same button begins, stops, goes on or closes, depending on page_. While enhancing it only
  // sets a flag that the loop reads, and hides itself; Enhance brings it back at the end.
  void Next() {
    switch (page_) {
      case Choosing:
        // Called when the run begins, before the first request.
        if (arg->closeAction) arg->closeAction();
        return void(Run(Enhance()));
      case Enhancing: stops_ = true; return okButton->node().SetActive(false);
      case Spent: return gained_.empty() ? Close() : Show(Gained);
      default: return Close();
    }
  }

  // The run -------------------------------------------------------------------------------------

  static constexpr int NoAnswer = 29780;
  Task<> Enhance() {
    Show(Enhancing);
    Draw();
    ShowEffect(prepareEffect.get());
    co_await Seconds(1.1);                                   // to think again; yet one try is made
    ShowEffect(nullptr);
    // 0 when the goal was reached or the player stopped; otherwise the id of the text that
    // explains the early end.
    int reason = co_await TryUntilDone();
    if (reason != NoAnswer) co_await Seconds(1.5);
    errorText->node().SetActive(reason > 0);
    if (reason) errorText->SetStringID(reason);
    // A stop has hidden the button, and the result pages can't be left without it.
    okButton->node().SetActive(true);
    // Reached when the first step couldn't be paid for, or when the only try brought no answer and
    // used up nothing.
    if (!tries_) co_return Show(NothingDone);
    ShowLevels(*before_, item_->enhance);
    if (baseItemResourceUI) baseItemResourceUI->Init(before_);
    if (resultItemImageUI) resultItemImageUI->Init(item_);
    consumedItemList->Init(spent_);
    displayReceiveItemList->Init(gained_);
    Show(Spent);
  }
  Task<int> TryUntilDone() {                                 // gives the text that tells why it ended too early
    constexpr int TooLittle = 29440, RanOut = 29792;
    do {
      // Read again for each try, since the level may have changed and the step and its price with
      // it.
      auto step = DataManager::GetEnhanceScriptInfo(*item_);
      auto price = step ? DataManager::GetEnhanceCost(*step) : StepCost();
      if (!step || !price.IsPayable()) {
        ShowPush(TooLittle, PushState::DOWN);
        co_return RanOut;
      }
      // How often the price can be paid tells whether a try without an answer took place after
      // all. With 35 of a material and a price of 10 it is 3 times before; if 25 are left it is 2,
      // and the try counts.
      auto times = [&] { return price.PayableTimes(INT_MAX); };
      int before = times();
      auto answer = co_await Try();
      if (!answer) {                                         // once he is back, it is known whether it was done
        co_await Until([] { return Managers::Server().IsConnected(); });
        // There is no answer to take the item from, so it is looked up by its UID.
        if (times() < before) Count(ZKUserInfo::GetItemInfo(item_->ItemUID), price);
        ShowPush(NoAnswer, PushState::DOWN);
        co_return NoAnswer;
      }
      // Count has to come first: it replaces item_, whose new level decides below about the pause
      // and about another round.
      Count(answer->resultItem, price);
      ShowOutcome(*answer);
      // Even when the effects are skipped a short wait remains between two requests. After the try
      // that reaches the goal there is none.
      if (item_->enhance < goal_) co_await Seconds(skips_ ? 0.01 : 1.1);
    } while (item_->enhance < goal_ && !stops_);
    co_return 0;
  }
  // None when the server refuses, says nothing for too long, or the player doesn't wait for it. What still comes for
  // another item, of a run that ended without it, is no answer.
  Task<Ref<PEquipEnhanceAck>> Try() {
    // A stop pressed in the delay before the first try is remembered here and doesn't cut the wait
    // short, so that try still gets its answer. A stop pressed during the wait ends it.
    bool late = false, first = stops_;
    auto wait = Tween::Wait(*this, 5).OnComplete([&late] { late = true; });
    auto asked = Managers::Server().Ask(EquipEnhanceReq(item_->ItemUID));
    // Cleared before waiting, or the answer to the previous try would end this wait at once.
    answer_ = nullptr;
    // A request that is over without an error isn't enough to go on: the result comes with the
    // event, so the wait continues until answer_ is set or the five seconds are up.
    auto refused = [&] { return asked.Over() && asked.Result().error != Errors::S_OK; };
    co_await Until([&] { return answer_ || refused() || late || (stops_ && !first); });
    // The timer's callback writes to a local variable of this coroutine, so it must not outlive
    // it.
    wait.Kill();
    co_return answer_;
  }
  // Books one try that took place: the item as it is now, and the price that applied before it.
  // Tries that were refused or changed nothing don't come here, so tries_ and spent_ stay in step.
  void Count(const Ref<ItemData>& item, const StepCost& price) {
    ++tries_;
    item_ = item;
    for (auto& [itemType, count] : price.All()) Add(spent_, itemType, count);
    Draw();
  }
  void ShowOutcome(const PEquipEnhanceAck& answer) {
    // Gains are collected before the return for skipped effects, so that skipping doesn't leave
    // them out of the result. Changes with a count of 0 or less are not gains.
    if (answer.addDatas)
      for (auto& change : answer.addDatas->changeItems)
        if (change->changeData && change->changeData->ItemCount > 0)
          Add(gained_, change->changeData->ItemType, change->changeData->ItemCount);
    if (skips_) return;
    bool success = answer.success == EquipEnhanceState::Success;
    bool fail = answer.success == EquipEnhanceState::Fail;
    // Whatever is neither Success nor Fail gets the sound and effect of the big fail.
    auto& sound = success ? successAudioSource : fail ? failAudioSource : bigfailAudioSource;
    ShowEffect(success ? successEffect.get() : fail ? failEffect.get() : bigfailEffect.get());
    if (sound.value) Managers::Sound().Play(sound, Define::Sound::Effect);
    Tween::Shake(head.itemCard->node(), 0.4f, success ? Vec3{6, 6, 0} : Vec3{3, 0, 0});
  }
  // All are switched off first, so an effect that is shown twice in a row goes off and on again.
  // Null just clears them.
  void ShowEffect(Node* shown) {
    for (auto* effect : {prepareEffect.get(), successEffect.get(), failEffect.get(), bigfailEffect.get()})
      effect->SetActive(false);
    if (shown) shown->SetActive(true);
  }
  // Counts of 0 or less are left out, so a part of the price that costs nothing doesn't appear in
  // the list.
  static void Add(List<Ref<ItemData>>& items, std::int64_t itemType, std::int64_t count) {
    if (count > 0) ExtendedHelper::AddItem(items, *ExtendedHelper::ItemOf(itemType, count));
  }
  void Draw() {
    head.Show(item_);
    tryCountText->SetText(tries_);
    // At the highest level there is no next step. The levels, cost and odds then stay as they were
    // last drawn, while head and number of tries are already up to date.
    auto step = item_->enhance < most_ ? DataManager::GetEnhanceScriptInfo(*item_) : nullptr;
    if (!step) return;                                       // it can't grow any further
    ShowLevels(*item_, item_->enhance + 1);
    cost.Show(DataManager::GetEnhanceCost(*step));
    enhanceSuccessPer->SetText(GrowthPanel::Percent(DataManager::GetEnhanceOdds(*step, item_->ItemUID)));
  }

  // Other ways ----------------------------------------------------------------------------------

  void UseSureStone() {
    OpenFixedEnhancement(item_);
    Close();
  }
  // Hands on item_, which is the item after the last counted try, together with the wish this
  // popup was opened with.
  void AwakenNext() {
    auto next = New<PBEquipAppointedAwaken>();
    next->itemData = item_;
    next->info = arg->info;
    next->type = arg->type;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipAppointedAwaken, next);
    Close();
  }

  Page page_ = Choosing;
  Ref<ItemData> item_, before_;
  Ref<PEquipEnhanceAck> answer_;
  // goal_ is 0 until Aim has accepted a level, and after that lies above the level the item had at
  // that moment and not above most_.
  int goal_ = 0, most_ = 0, tries_ = 0;
  bool stops_ = false, skips_ = false;                       // the effects and the time that they take
  List<Ref<ItemData>> spent_ = List<Ref<ItemData>>::Empty(), gained_ = List<Ref<ItemData>>::Empty();
};

static const RegisteredPopup<PopupEquipAutoEnhance> registered(
    "PopupEquipAutoEnhance", {.example = Examples::Of<PBEquipAutoEnhance>([](auto& arg) {
                                // Without an item the popup would close in Start, so the example
                                // has to bring one.
                                arg.itemData = ZKUserInfo::GetItemInfo(Examples::SwordUID);
                              })});

}  // namespace
