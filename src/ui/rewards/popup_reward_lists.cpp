// Popups that list rewards without a show: before a decision, of a content, and with the experience gained.
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "state/units/level_curves.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/rewards/reward_show.hpp"
#include "ui/widgets/reward_list.hpp"

// Asks to confirm what was chosen on the screen below, and shows what it brings.
template <class Arg>
class RewardQuestion : public PopupOf<Arg> {
 public:
  Link<Node> materialLayout{this, "materialLayout"};
  Link<Button> okBtn{this, "okBtn"}, cancelBtn{this, "cancelBtn"};
  Link<ZWTMPro> topTitle{this, "topTitle"}, panelDesc{this, "panelDesc"};
  Link<ResourceRewardUI> resultItemImageUI{this, "resultItemImageUI"};
  Link<Label> textRewardTitle{this, "textRewardTitle"}, textOkBtn{this, "textOkBtn"},
      textCancelBtn{this, "textCancelBtn"};

 protected:
  void Start() override;
  void OnClosePopup() override;
  static void Write(const Link<Label>& label, const std::string& text);  // a blank text leaves it as it was drawn

 private:
  // Stays false on every way out but okBtn, so closing in another manner counts as a no.
  bool clickYes_ = false;
};

class PopupSelectReward final : public RewardQuestion<PBSelectReward> {};
class PopupYesNoReward final : public RewardQuestion<PBYesnoReward> {
 public:
  Link<Label> textWarning{this, "textWarning"};

 private:
  void Start() override;
};

class PopupDetailRewardList final : public PopupOf<PBDetailRewardList> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ResourceRewardScrollView> scrollView{this, "scrollView"};

 private:
  void Start() override;
};

class PopupRewardWithExperience final : public PopupOf<PBRewardWithExperience> {
 public:
  Link<Node> materialLayout{this, "materialLayout"};
  Link<Button> OkBtn{this, "OkBtn"};
  Link<ResourceRewardAdvanceUI> origin{this, "origin"};
  Link<ZWTMPro> expText{this, "expText"};
  Link<CanvasGroup> expTextObjcg{this, "expTextObjcg"};
  // Cells with a place below this are active from the start; the others wait for RevealRest.
  Setting<int> firstViewCount{this, "firstViewCount", 8};
  // Seconds of a fade, and also the pause before RevealRest begins.
  Setting<float> fadeTime{this, "fadeTime", 0.4f};
  Setting<std::string> target{this, "target"};               // the format of the numbers

 private:
  void InitPopupbox(Ref<PopupArg> arg) override;
  void Start() override;
  void AddReward(const ItemData& item, int place, bool inUnits, float fade);
  Task<> RevealRest();
};

// Generic, so that one filling serves both kinds of question, whose records share these field
// names.
static constexpr auto offer = [](auto& arg) {
  arg.title = "Start anew";
  arg.desc = "Do you want to give her skills back?";
  arg.itemDatas = Examples::Rewards();
};
static const RegisteredPopup<PopupSelectReward> popupSelectReward(
    "PopupSelectReward", {.example = Examples::Of<PBSelectReward>(offer)});
static const RegisteredPopup<PopupYesNoReward> popupYesNoReward(
    "PopupYesNoReward", {.example = Examples::Of<PBYesnoReward>(offer)});
static const RegisteredPopup<PopupDetailRewardList> popupDetailRewardList("PopupDetailRewardList", {
    .example = Examples::Of<PBDetailRewardList>([](auto& arg) { arg.itemList = Examples::Rewards(); })});
static const RegisteredPopup<PopupRewardWithExperience> popupRewardWithExperience("PopupRewardWithExperience", {
    .example = Examples::Of<PBRewardWithExperience>([](auto& arg) {
      arg.resourceItemDataList = Examples::Rewards();
      // Without an entry the sum would be 0, and the example would come without its line of
      // experience.
      arg.gameProgressInfo.push_back(New<GameProgressInfo>());
      arg.gameProgressInfo[0]->unitLevelExp = 50;
      arg.prevLevel = 1;
    })});

template <class Arg>
void RewardQuestion<Arg>::Write(const Link<Label>& label, const std::string& text) {
  // Nothing is found in an empty text or in one of spaces, tabs and line breaks alone; both count
  // as blank.
  if (text.find_first_not_of(" \t\r\n") != std::string::npos) label->text = text;
}
template <class Arg>
void RewardQuestion<Arg>::Start() {
  // The base depends on Arg, so its members are found only through this; the local name spares
  // repeating that below.
  auto& arg = *this->arg;
  // The flag has to be set before Close, since OnClosePopup picks the answer by it.
  okBtn->clicked.Subscribe(this, [this] { clickYes_ = true; this->Close(); });
  cancelBtn->clicked.Subscribe(this, [this] { this->PressBackButton(); });
  if (topTitle) topTitle->SetText(arg.title);
  panelDesc->SetText(arg.desc);
  Write(textRewardTitle, arg.rewardTitleText);
  Write(textCancelBtn, arg.noBtnText);
  Write(textOkBtn, arg.yesBtnText);
  for (auto& item : arg.itemDatas) {
    auto& cell = resultItemImageUI->node().Copy(materialLayout.get());
    cell.SetActive(true);
    cell.Get<ResourceRewardUI>()->Init(item);
  }
}
template <class Arg>
void RewardQuestion<Arg>::OnClosePopup() {
  PopupBase::OnClosePopup();
  // Called after the base has done its part of the closing. Exactly one of the two answers is
  // chosen, and one that was not set is skipped.
  if (auto& answer = clickYes_ ? this->arg->subjectYes : this->arg->subjectNo) answer();
}
void PopupYesNoReward::Start() {
  RewardQuestion::Start();
  Write(textWarning, arg->warningInfoText);
}

void PopupDetailRewardList::Start() {
  contentsType = arg->contentsType;
  closeBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
  scrollView->SetItemList(arg->itemList);
}

// Builds the whole row: experience first, then the changes, then the plain items. Start only sets
// RevealRest going, which finds the cells that are still inactive.
void PopupRewardWithExperience::InitPopupbox(Ref<PopupArg> given) {
  PopupOf::InitPopupbox(given);
  auto gained = SumOf(&GameProgressInfo::unitLevelExp, arg->gameProgressInfo);
  expTextObjcg->node().SetActive(gained > 0);
  // Experience and changes share one count, the plain items have their own. With a firstViewCount
  // of 8, experience and 7 changes take places 0 to 7, an eighth change starts hidden, and the
  // first plain item has place 0 again.
  int changed = 0, others = 0;
  if (gained > 0) {
    // An item made up on the spot lets the sum use the same cells as other rewards. Both loops
    // below pass over this type, so experience appears once.
    ItemData experience;
    experience.ItemType = UnitExpItem;
    experience.ItemCount = gained;
    AddReward(experience, changed++, true, fadeTime);
    expText->SetText(Format("{0:N2}", DataManagerExtension::GetExpPercent(gained, arg->prevLevel, arg->prevEXP)));
    Tweens::FadeIn(expTextObjcg->node(), fadeTime);
  }
  for (auto& change : arg->resourceList) {
    auto item = change ? change->changeData : nullptr;
    if (item && item->ItemCount != 0 && item->ItemType != UnitExpItem) AddReward(*item, changed++, true, 1);
  }
  for (auto& item : arg->resourceItemDataList)
    if (item && item->ItemType != UnitExpItem) AddReward(*item, others++, false, fadeTime);
}

// Adds a transparent cell and starts its fade at once, even when its place keeps it inactive;
// RevealRest later switches such a cell on without a fade of its own.
void PopupRewardWithExperience::AddReward(const ItemData& item, int place, bool inUnits, float fade) {
  auto& cell = AddHiddenCell(origin->node(), *materialLayout, place < firstViewCount);
  auto& reward = *cell.Get<ResourceRewardAdvanceUI>();
  reward.advanceMode = false;
  reward.limitUnitOfNumber = 100;
  if (inUnits) {
    reward.stringFormat = target.value;
    reward.notation = Define::Notation::ISUnits;
  }
  reward.Init(item.ItemType, item.ItemCount, item.enhance, item.awake, -1);
  Tweens::Fade(*cell.Get<CanvasGroup>(), 1, fade);
}

void PopupRewardWithExperience::Start() {
  OkBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  Run(RevealRest());
}
// Those that the first view has no room for follow one by one.
Task<> PopupRewardWithExperience::RevealRest() {
  // Lets the first view fade in before more cells join. With the default 0.4 and 10 plain items
  // alone, places 8 and 9 follow after about 0.4 and 0.5 seconds.
  co_await Seconds(fadeTime);
  // The count is read again in each round, because the row may change during the pauses.
  for (std::size_t i = 0; i < materialLayout->ChildCount(); ++i) {
    auto& cell = materialLayout->ChildAt(i);
    // Cells already in view cost no pause, and the original, should it lie in the row, stays a
    // mere pattern.
    if (cell.ActiveSelf() || &cell == &origin->node()) continue;
    cell.SetActive(true);
    co_await Seconds(0.1);
  }
}
