// Small windows around expeditions: to finish one at once, to pay for other offers, to send one, and what
// they brought.
#include "core/request_guard.hpp"
#include "core/zelv_setting.hpp"
#include "model/popups/house.hpp"
#include "screens/house/expedition_rows.hpp"
#include "state/house/agit.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/rewards/popup_get_reward.hpp"

using DataManager::GetConstValue;
using Defines::ConstDefType;

// Asks before an expedition is finished early, refreshed or sent, and shows the rewards that came
// back. The windows take their data and callbacks from arg, fill their texts in Start and act on
// the buttons. Only the window for finishing early sends a request itself; the refresh and send
// windows hand the decision to callbacks from whoever opened them. Prices, chances and the check
// for room come from Expeditions.
constexpr int BonusLabel = 60339;

class PopupAgitExpeditionComplete final : public PopupOf<PBAgitExpeditionComplete> {
 public:
  Link<ResourceRewardUI> cash{this, "cash"};
  Link<ZWTMPro> cashCount{this, "cashCount"}, textDesc{this, "textDesc"};
  Link<Button> OkBtn{this, "OkBtn"}, CancelBtn{this, "CancelBtn"};

 private:
  void Start() override {
    cash->Init(Price(), -1);
    textDesc->SetText(GetConstValue(ConstDefType::AgitExpeditionCompleteMinute));
    CancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    OkBtn->clicked.SubscribeFirst(0.3, this, [this] { Run(Confirm()); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowPrice(); });
    // Count draws the price at once and then once a minute, because what is left to pay for
    // changes with time. The subscription above covers changes of the player's resources in
    // between.
    Run(Count());
  }
  // Gives the type of item that is paid with, not an amount; the amount is in cost_.
  static std::int64_t Price() { return GetConstValue(ConstDefType::AgitExpeditionCompleteItemType); }
  Task<> Count() {
    for (;; co_await RealSeconds(60)) ShowPrice();
  }
  // Recomputes cost_, which Confirm then compares with the balance. A cost of 0 leaves the button
  // off, and a balance equal to the cost is enough: 30 owned at a cost of 30 can be paid.
  void ShowPrice() {
    cost_ = Expeditions::PriceToFinish(*arg->expeditionData);
    bool enough = ZKUserInfo::GetResourceValue(Price()) >= cost_;
    cashCount->SetText(cost_);
    cashCount->SetColor(enough ? ZelvSetting::Instance().progressColor : ZelvSetting::Instance().errorColor);
    OkBtn->interactable = cost_ > 0 && enough;
  }
  // The balance is checked again at the tap. If it is too low or the relics have no room, nothing
  // is sent and the window stays open. Once the request is answered the window closes, whatever
  // the answer was.
  Task<> Confirm() {
    if (ZKUserInfo::GetResourceValue(Price()) < cost_) co_return;
    if (!Expeditions::HasRoomForRelics(*arg->expeditionData)) co_return;
    Expeditions::SetExpeditionInfo(*arg->expeditionData);
    co_await asked_.Send(CompleteImmediatelyAgitExpeditionReq(arg->expeditionData->expeditionIndex));
    Close();
  }
  std::int64_t cost_ = 0;
  // Built from OkBtn, so it has to be declared after it: members are constructed in the order of
  // declaration.
  RequestGuard asked_{OkBtn};
};

class PopupAgitExpeditionRefresh final : public PopupOf<PBAgitExpeditionRefresh> {
 public:
  Link<ResourceIconUI> costIcon{this, "costIcon"};
  Link<ZWTMPro> costValueText{this, "costValueText"}, refreshCountText{this, "refreshCountText"};
  Link<Toggle> weekToggle{this, "weekToggle"};
  Link<Button> refreshBtn{this, "refreshBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    auto cost = Expeditions::RefreshCost();
    // Without a cost there is nothing to buy, so the icon, the price and the button disappear
    // together and only closing is left.
    for (auto* part : {&costIcon->node(), &costValueText->node(), &refreshBtn->node()}) part->SetActive(bool(cost));
    if (cost) {
      costIcon->Init(cost->costItemType);
      costValueText->SetText(cost->costItemCount);
    }
    refreshCountText->SetText(ZKUserInfo::my.agitData->agitData->expeditionUpdateCount);
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    refreshBtn->clicked.Subscribe(this, [this] {
      // The week's choice is stored here, and the toggle is also passed to actionWhenClose for
      // openers that keep a rule of their own.
      if (weekToggle->isOn) Expeditions::AskNoMoreThisWeek();
      Answer(arg->subjectYes, weekToggle->isOn);
    });
  }
  // Leaving counts as a no, and the toggle is then disregarded.
  void PressBackButton() override { Answer(arg->subjectNo, false); }
  // The opener is told before Close, so one that waits for either an answer or the end of the
  // popup finds the answer already set. Both callbacks may be empty.
  void Answer(const std::function<void()>& tell, bool asksNoMore) {
    if (arg->actionWhenClose) arg->actionWhenClose(asksNoMore);
    if (tell) tell();
    Close();
  }
};

class PopupAgitExpeditionRequestComplete final : public PopupOf<PBAgitExpeditionRequestComplete> {
 public:
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<ZWTMPro> percentText{this, "percentText"}, overPointText{this, "overPointText"};
  Link<Button> confirmButton{this, "confirmButton"}, cancleButton{this, "cancleButton"};

 private:
  void Start() override {
    rewardUI->Init(arg->rewardItemType, arg->rewardItemCount);
    percentText->SetText(Expeditions::BonusChance(arg->inputPoint, arg->maxPoint) * 100);
    // With 150 points of 100 the text shows 50 over. At exactly 100 it stays hidden, and so does
    // the zero or negative number written to it below.
    overPointText->node().SetActive(arg->inputPoint > arg->maxPoint);
    overPointText->SetText(arg->inputPoint - arg->maxPoint);
    cancleButton->clicked.SubscribeFirst(1, this, [this] { Close(); });
    confirmButton->clicked.SubscribeFirst(1, this, [this] {
      if (arg->confrimAction) arg->confrimAction();
      Close();
    });
  }
};

// What they brought -----------------------------------------------------------------------------

class PopupAgitExpeditionGetReward final : public PopupOf<PBAgitExpeditionGetReward> {
 public:
  Link<Node> basicGetObj{this, "basicGetObj"}, bounusGetObj{this, "bounusGetObj"};
  Link<ResourceRewardUI> rewardOrigin{this, "rewardOrigin"}, bonusOrigin{this, "bonusOrigin"};
  Link<ZWTMPro> probabiliyText{this, "probabiliyText"};
  Link<Button> confirmBtn{this, "confirmBtn"};
  Setting<float> moveX{this, "moveX", 190}, duration{this, "duration", 1.5f};

 private:
  void Start() override {
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    auto [points, most] = arg->probabiliy;
    probabiliyText->SetText(Expeditions::BonusChance(points, most) * 100);
    rewards_.Clear();
    // Null entries and entries with a count of 0 get no icon.
    for (auto& item : arg->rewardItem)
      if (item && item->ItemCount)
        rewards_.Add().Init(item->ItemType, item->ItemCount, item->enhance, item->awake, item->ItemUID);
    bounusGetObj->SetActive(!arg->bonusItem.empty());
    // Without a bonus the basic group keeps its place, since SlideApart is not run.
    if (arg->bonusItem.empty()) return;
    bonusOrigin->Init(arg->bonusItem[0]);
    Run(SlideApart());
  }
  Task<> SlideApart() {  // the bonus comes out from behind the others
    // The rewards were only just added in Start, so the widths are read after the frame has ended.
    co_await EndOfFrame();
    auto slide = [this](Node& node, float by) {
      auto to = node.position;
      to.x += by;
      Tween::Move(node, to, duration).SetEase(Ease::OutQuad);
    };
    // Shifts both so that the pair stays centred, given that they start centred on the same spot.
    // Widths 500 and 100 give 100; with moveX 190 the groups go by -90 and +290 and cover -340 to
    // 160 and 240 to 340.
    float middle = (basicGetObj->rect()->Width() - bounusGetObj->rect()->Width()) / 4;  // of both together
    slide(*basicGetObj, middle - moveX);
    slide(*bounusGetObj, middle + moveX);
  }
  Copies<ResourceRewardUI> rewards_{rewardOrigin};
};

class PopupAgitExpeditionGetRewardList final : public PopupBaseGetReward {
  void Start() override {
    // Set before the base's Start runs, so that the hook is in place by then. With another kind of
    // argument the cast gives null and no bonus is added.
    OnAddtionalInit = [this] {
      auto list = dynamic_cast<PBAgitExpeditionGetRewardList*>(arg.get());
      int place = 0;
      if (list)
        for (auto& item : list->bonusItemDataList) {
          auto& reward = AddReward(*item, place++, item->ItemUID);
          // The enhancement label is reused to mark the reward as a bonus.
          reward.enhanceObj->SetActive(true);
          reward.enhanceText->SetStringID(BonusLabel);
        }
    };
    PopupBaseGetReward::Start();
  }
};

static const RegisteredPopup<PopupAgitExpeditionComplete> complete("PopupAgitExpeditionComplete", {
    .window = true, .example = Examples::Of<PBAgitExpeditionComplete>([](auto& arg) {
      arg.expeditionData = New<AgitExpeditionImproveData>();
      arg.expeditionData->endTime = Clock::Utc() + TimeSpan::Minutes(100);
    })});
static const RegisteredPopup<PopupAgitExpeditionRefresh> refresh("PopupAgitExpeditionRefresh",
                                                                 {.window = true});
static const RegisteredPopup<PopupAgitExpeditionRequestComplete> confirm("PopupAgitExpeditionRequestComplete", {
    .window = true, .example = Examples::Of<PBAgitExpeditionRequestComplete>([](auto& arg) {
      arg.rewardItemType = Examples::Relic;
      arg.rewardItemCount = 1;
      // More points than the maximum, so that the text for the surplus is visible too.
      arg.inputPoint = 150;
      arg.maxPoint = 100;
    })});
static const RegisteredPopup<PopupAgitExpeditionGetReward> reward("PopupAgitExpeditionGetReward", {
    .example = Examples::Of<PBAgitExpeditionGetReward>([](auto& arg) {
      arg.rewardItem = Examples::Rewards();
      arg.bonusItem = {arg.rewardItem[0]};
      arg.probabiliy = {60, 100};
    })});
static const RegisteredPopup<PopupAgitExpeditionGetRewardList> rewards("PopupAgitExpeditionGetRewardList", {
    .example = Examples::Of<PBAgitExpeditionGetRewardList>([](auto& arg) {
      arg.resourceItemDataList = Examples::Rewards();
      arg.bonusItemDataList = {arg.resourceItemDataList[0]};
    })});
