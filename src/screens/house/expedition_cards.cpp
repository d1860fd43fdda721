// Four rewards of an expedition are shuffled face down. The player picks one, and the expedition is over.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "model/popups/house.hpp"
#include "screens/house/expedition_rows.hpp"
#include "state/clock.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

// Shows the rewards, turns them face down, plays a shuffle and lets the player tap a back. The tap
// sends the request that ends the expedition, and the cards are uncovered when it succeeds. Start
// fills the cards and runs Shuffle, a back's tap runs Pick, and both flip the cards through Turn.
// rewards and rewardBtns are used with the same index, so a face and its back must stand at the
// same place in both lists.
class PopupAgitExpeditionRewardSelect final : public PopupOf<PBAgitExpeditionRewardSelect> {
 public:
  Links<ResourceRewardUI> rewards{this, "rewards"};  // the cards' faces
  Links<Button> rewardBtns{this, "rewardBtns"};      // and their backs
  Link<Node> beforeOpen{this, "beforeOpen"}, shuffleEffect{this, "shuffleEffect"},
      cardSelectEffect{this, "cardSelectEffect"};
  Link<Button> CloseBtn{this, "CloseBtn"};
  Setting<float> move1{this, "move1", 0.1f}, move2{this, "move2", 0.2f}, moveDuration2{this, "moveDuration2", 0.3f};

 private:
  // Ignored until CloseBtn is visible, which happens at the end of Pick, so going back cannot cut
  // off the shuffle or the reveal.
  void PressBackButton() override {
    if (CloseBtn->node().ActiveSelf()) Close();
  }
  void Start() override {
    auto items = Expeditions::Rewards(*arg->data);
    for (std::size_t i = 0; i < rewards.size() && i < items.size(); ++i)
      rewards[i]->Init(items[i]->ItemType, items[i]->ItemCount);
    int card = 0;
    for (auto& back : rewardBtns) {
      back->node().SetActive(false);
      // card is captured by value, so a back keeps its own index while the loop counts on.
      back->clicked.Subscribe(this, [this, card] { Run(Pick(card)); });
      ++card;
    }
    for (auto* part : {beforeOpen.get(), shuffleEffect.get(), cardSelectEffect.get(), &CloseBtn->node()})
      part->SetActive(false);
    CloseBtn->clicked.Subscribe(this, [this] { Close(); });
    Expeditions::SetExpeditionInfo(*arg->data);
    GreetLeader(true);
    Run(Shuffle());
  }

  // Turns all cards, one half before and one half after `what` happens.
  template <class Call>
  Task<> Turn(float seconds, Call what) {
    for (auto& card : rewards) Tween::ScaleX(card->node(), 0, seconds);
    co_await Seconds(seconds);
    // At width 0 the cards cannot be seen, so the swap goes unnoticed. The callable is taken by
    // value and lives in the coroutine's frame, which keeps it valid after the wait.
    what();
    for (auto& card : rewards) Tween::ScaleX(card->node(), 1, seconds);
    co_await Seconds(seconds);
  }
  void ShowBacks(bool shown) {
    for (auto& back : rewardBtns) back->node().SetActive(shown);
  }
  // With the default settings this takes 1 + 0.2 + 0.1 + 0.3 + 0.2 = 1.8 seconds.
  Task<> Shuffle() {
    co_await Seconds(1);
    co_await Turn(0.1f, [this] { ShowBacks(true); });
    for (auto& back : rewardBtns) back->interactable = false;
    std::vector<Vec3> places;
    for (auto& card : rewards) places.push_back(card->node().position);
    // Needs at least one card. With cards at x = 0, 100, 200 and 300 they meet at 150.
    auto middle = (places.front() + places.back()) * 0.5f;
    for (auto& card : rewards) Tween::Move(card->node(), middle, move1);
    co_await Seconds(move1);
    shuffleEffect->SetActive(true);
    co_await Seconds(moveDuration2);
    // A card returns to the place it came from, so the indices bound in Start still fit.
    for (std::size_t i = 0; i < places.size(); ++i)
      Tween::Move(rewards[i]->node(), places[i], move2).SetEase(Ease::OutExpo);
    co_await Seconds(move2);
    shuffleEffect->SetActive(false);
    beforeOpen->SetActive(true);
    for (auto& back : rewardBtns) back->interactable = true;
  }

  Task<> Pick(int card) {
    if (picked_ || asked_.Waiting()) co_return;
    // If the end time has passed by now, the ordinary request is sent even when
    // completeImmediately is set.
    bool early = arg->completeImmediately && arg->data->endTime > ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
    bool done =
        early ? co_await asked_.Send(CompleteImmediatelyAgitExpeditionReq(arg->data->expeditionIndex)) == Errors::S_OK
              : co_await asked_.Send(CompleteAgitExpeditionReq(arg->data->expeditionIndex)) == Errors::S_OK;
    if (!done) co_return Close();
    // Set only after success; until then asked_.Waiting() is what holds off a second tap.
    picked_ = true;
    beforeOpen->SetActive(false);
    cardSelectEffect->SetWorldPosition(rewards[std::size_t(card)]->node().WorldPosition());
    cardSelectEffect->SetActive(true);
    // The chosen card shows its face at once, the others 0.6 seconds later.
    rewardBtns[std::size_t(card)]->node().SetActive(false);
    co_await Seconds(0.6);
    co_await Turn(0.1f, [this] { ShowBacks(false); });  // what the others would have been
    CloseBtn->node().SetActive(true);
  }
  bool picked_ = false;
  RequestGuard asked_{this};
};

static const RegisteredPopup<PopupAgitExpeditionRewardSelect> registered("PopupAgitExpeditionRewardSelect", {
    .example = Examples::Of<PBAgitExpeditionRewardSelect>([](auto& arg) {
      auto& expedition = *(arg.data = New<AgitExpeditionImproveData>());
      expedition.rewardItemType1 = expedition.rewardItemType2 = Examples::Coin;
      expedition.rewardItemType3 = expedition.rewardItemType4 = Examples::Stone;
      expedition.rewardItemCount1 = expedition.rewardItemCount3 = 5;
      expedition.rewardItemCount2 = expedition.rewardItemCount4 = 50;
    })});
