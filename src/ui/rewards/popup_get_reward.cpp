/*
 * Fills popups with the rewards of an answer and lets them appear. Each Start walks the lists of
 * arg, adds transparent cells to the row and then runs a coroutine that brings them in. In the
 * reward popup and the notice, experience gets no cell but a line of text. PressBackButton of the
 * notice does nothing until its show has ended, and the decomposition popup keeps OkBtn off as
 * long.
 */
#include "ui/rewards/popup_get_reward.hpp"

#include "model/lists.hpp"
#include "model/rules/records.hpp"
#include "state/house/agit.hpp"
#include "state/shop/shop.hpp"
#include "state/units/level_curves.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"

static const RegisteredPopup<PopupGetReward> popupGetReward("PopupGetReward", {
    .staysCurrent = true,
    .example = Examples::Of<PBGetReward>([](auto& arg) { arg.resourceItemDataList = Examples::Rewards(); })});
static const RegisteredPopup<PopupPushGetReward> popupPushGetReward("PopupPushGetReward", {
    .staysCurrent = true,
    .example = Examples::Of<PBPushGetReward>([](auto& arg) { arg.resourceItemDataList = Examples::Rewards(); })});
static const RegisteredPopup<PopupGetRewardDecomposition> popupGetRewardDecomposition(
    "PopupGetRewardDecomposition", {.example = Examples::Of<PBGetRewardDecomposition>([](auto& arg) {
                                      arg.resourceFixList = Examples::Rewards(),
                                      arg.resourceRatioList = Examples::Rewards();
                                    })});

// Rewards of an answer --------------------------------------------------------------------------

void PopupBaseGetReward::InitPopupbox(Ref<PopupArg> given) {
  RewardShow::InitPopupbox(given);
  if (arg->alarmAudioSource) alarmAudioSource = Ref<AudioClip>(arg->alarmAudioSource);
}

void PopupBaseGetReward::Start() {
  if (!arg->resourceList.empty()) UserAgitData::CheckAgitCitizenAwake(arg->resourceList);
  if (arg->titleStringID != 0) titleText->SetStringID(arg->titleStringID);
  auto gained = AddRewards();
  // Must run before the show, which gathers the cells of the row once after a short pause; what is
  // added here takes part in it.
  if (OnAddtionalInit) OnAddtionalInit();
  // Experience items count only when gameProgressInfo is empty, so the two sums don't overlap: an
  // item of 50 beside a progress entry of 50 gives 50, not 100.
  ShowExperience(gained + SumOf(&GameProgressInfo::unitLevelExp, arg->gameProgressInfo));
  descText->node().SetActive(arg->descStringID > 0);
  if (arg->descStringID > 0) descText->SetStringID(arg->descStringID);
  Run(Show());
  // The popup is a parameter and not a capture: the closure is gone after this statement, while
  // the parameter stays in the coroutine's frame across the pause.
  Run([](PopupBaseGetReward& popup) -> Task<> {
    co_await Seconds(popup.delayTime);
    popup.backBtn->interactable = true;
  }(*this));
  for (auto* button : {&OkBtn, &backBtn}) (*button)->clicked.Subscribe(this, [this] { PressBackButton(); });
}

std::int64_t PopupBaseGetReward::AddRewards() {
  std::int64_t gained = 0;
  auto add = [&](const ItemData& item, int& place) {
    if (item.ItemType != UnitExpItem) AddReward(item, place++, item.ItemUID);
    else if (arg->gameProgressInfo.empty()) gained += item.ItemCount;
  };
  // The lists count their places apart, and an experience item uses up none. With a firstViewCount
  // of 8, 6 changes and 5 items all get places below 8, so all 11 cells start active.
  int changed = 0, given = 0;
  for (auto& change : arg->resourceList)
    if (change && change->changeData && change->changeData->ItemCount != 0) add(*change->changeData, changed);
  for (auto& item : arg->resourceItemDataList) if (item) add(*item, given);
  return gained;
}

void PopupBaseGetReward::ShowExperience(std::int64_t gained) {
  expTextObjcg->node().SetActive(gained > 0);
  if (gained <= 0) return;
  expText->SetText(DataManagerExtension::GetExpPer(gained));
  Tweens::FadeIn(expTextObjcg->node(), 0.3f).SetEase(Ease::OutQuart).SetDelay(0.2f);  // with the first rewards
}

void PopupBaseGetReward::OnClosePopup() {
  PopupBase::OnClosePopup();
  ZKUserInfo::my.shopData->CheckAndSendPopupShopDataForFirstSummon();
  if (arg->onClose) arg->onClose();
}

void PopupGetReward::Start() {
  PopupBaseGetReward::Start();
  if (!arg->descString.empty()) descText->SetText(arg->descString);
}

// The notice ------------------------------------------------------------------------------------

void PopupPushGetReward::Start() {
  bool timed = arg->autoCloseTime > 0;
  timeCloseText->node().SetActive(timed);
  touchCloseText->node().SetActive(!timed);
  if (arg->closeStringID > 0) touchCloseText->SetStringID(arg->closeStringID);
  closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });

  if (!arg->resourceList.empty()) UserAgitData::CheckAgitCitizenAwake(arg->resourceList);
  AddRewards();
  bool experience = !arg->gameProgressInfo.empty();
  expText->node().SetActive(experience);
  if (experience)
    expText->SetText(DataManagerExtension::GetExpPer(SumOf(&GameProgressInfo::unitLevelExp, arg->gameProgressInfo)));
  effectObj->SetActive(arg->effectOn);
  titleText->SetStringID(arg->titleStringID);
  subText->node().SetActive(!arg->subStringText.empty());
  if (!arg->subStringText.empty()) subText->SetText(arg->subStringText);
  count_ = arg->autoCloseTime;
  Run(ShowAll());
}
void PopupPushGetReward::AddRewards() {
  int changed = 0, given = 0;
  // Experience items are left out of the row; the line of experience is fed by gameProgressInfo
  // alone.
  auto add = [&](const Ref<ItemData>& item, int& place) {
    if (item && item->ItemType != UnitExpItem) AddReward(*item, place++, -1);
  };
  for (auto& change : arg->resourceList) if (change) add(change->changeData, changed);
  for (auto& item : arg->resourceItemDataList) add(item, given);
}
Task<> PopupPushGetReward::ShowAll() {
  co_await Show();
  // Time to read, by the length of the row: 10 children add 3 seconds before the notice may close.
  co_await Seconds(0.3 * double(materialLayout->ChildCount()));
  close_ = true;
  closeBtn->node().SetActive(true);
}
void PopupPushGetReward::Update() {
  if (arg->autoCloseTime <= 0) return;
  // Stops at exactly 0, which the test below relies on. From then on each frame asks to close, so
  // with 2 seconds on the clock and 4 until close_ is set, the notice closes after 4.
  count_ = std::max(0.f, count_ - Clock::Delta());
  timeCloseText->SetText(count_);
  if (count_ == 0) PressBackButton();
}
void PopupPushGetReward::OnClosePopup() {
  RewardShow::OnClosePopup();
  if (arg->onClose) arg->onClose();
}

// Equipment taken apart -------------------------------------------------------------------------

static List<Ref<ItemData>> Merged(const List<Ref<ItemData>>& items) {
  auto merged = List<Ref<ItemData>>::Empty();
  for (auto& item : items)
    if (item) ExtendedHelper::AddItem(merged, *item);
  return merged;
}

void PopupGetRewardDecomposition::Start() {
  int place = 0;
  for (auto& item : Merged(arg->resourceFixList)) {
    auto& cell = AddCell(origin->node(), place++);
    cell.Get<ResourceRewardUI>()->Init(item->ItemType, item->ItemCount);
  }
  place = 0;
  for (auto& item : Merged(arg->resourceRatioList)) {
    // A count of 0 uses up its place but gets no card: counts of 3, 0 and 5 fill places 0 and 2.
    int at = place++;
    if (item->ItemCount == 0) continue;
    auto* random = AddCell(randomOrigin->node(), at).Get<RandomResourceRewardUI>();
    random->Init(item->ItemType, item->ItemCount);
    randoms_.push_back(random);
  }
  OkBtn->interactable = false;
  OkBtn->clicked.Subscribe(this, [this] { Close(); });
  // A setting of 0.1 or less is fast enough and stays. The press has to come before ShowAll hands
  // the time to the cards.
  speedBtn->clicked.Subscribe(this, [this] { if (randomRewardTime > 0.1f) randomRewardTime = 0.05f; });
  Run(ShowAll());
}
Task<> PopupGetRewardDecomposition::ShowAll() {
  co_await Show(true);
  if (!randoms_.empty()) co_await Seconds(0.2);
  // The cards are started together and not awaited, so OkBtn works while they still open.
  for (auto& random : randoms_) if (random) random->PlayOpenAni(randomRewardTime);
  speedBtn->node().SetActive(false);
  OkBtn->interactable = true;
}
