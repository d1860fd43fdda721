// Relics and citizens of the house: where they stand, and what four of them make.
#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/house/citizen_fusion.hpp"
#include "screens/house/relics.hpp"
#include "state/house/agit.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/capacity.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/tab_choice.hpp"

using Define::EPOPUP_TYPE;
using Page = Defines::PopupAgitRoomRelic_ESTATE;

// One popup serves three pages, and page_ says which is shown. A change of page and the server's
// answers both end in UpdateUI, which draws everything anew from ZKUserInfo::my instead of
// patching what is there. What is chosen in the shared list goes through Choose and LetGo to
// equipUI or combineUI.
class PopupAgitRoomRelic final : public PopupOf<PbAgitRoomRelic> {
 public:
  Link<Toggle> equipToggle{this, "equipToggle"}, combineToggle{this, "combineToggle"},
      agitFusionToggle{this, "agitFusionToggle"};
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> barName{this, "barName"};
  Link<AgitRoomRelicEquipUI> equipUI{this, "equipUI"};
  Link<AgitRoomRelicCombineUI> combineUI{this, "combineUI"};
  Link<AgitCitizenFusionUI> agitCitizenFusionUI{this, "agitCitizenFusionUI"};
  Link<UIOpenAni> ownRelicListObj{this, "ownRelicListObj"};
  Link<Node> noneObj{this, "noneObj"};
  Link<AgitRoomRelicScrollView> scrollView{this, "scrollView"};
  Link<ZWTMPro> relicCountText{this, "relicCountText"};
  Link<BaseStatDesc> relicDesc{this, "relicDesc"};  // copied for each stat that relics give
  Link<Button> relicGradeEffectInfoBtn{this, "relicGradeEffectInfoBtn"},
      relicGradeEffectInfoCloseBtn{this, "relicGradeEffectInfoCloseBtn"};
  Link<Node> relicGradeEffectObj{this, "relicGradeEffectObj"};
  Link<ZWTMPro> relicGradeEffectText{this, "relicGradeEffectText"};  // what each set gives
  Link<Button> equipEffectInfoBtn{this, "equipEffectInfoBtn"}, equipEffectInfoCloseBtn{this, "equipEffectInfoCloseBtn"};
  Link<Node> equipEffectInfObj{this, "equipEffectInfObj"};  // what it means to mount relics
  Links<Button> relicBtn{this, "relicBtn"};                 // bring the list back

 private:
  void Start() override {
    // The button closes one layer at a time: a press hides the relic list if it is open, and only
    // without it reaches PressBackButton, which in turn shuts an open info box before the popup.
    closeBtn->clicked.SubscribeFirst(0.2, this, [this] {
      if (ownRelicListObj->node().ActiveSelf()) ownRelicListObj->SetActive(false);
      else PressBackButton();
    });
    for (auto& button : relicBtn) button->clicked.Subscribe(this, [this] { ownRelicListObj->SetActive(true); });
    scrollView->OnItemClick.Subscribe(this, [this](auto* item) { Choose(item->info); });
    scrollView->OnUnSelectEquip.Subscribe(this, [this](auto& relic) { LetGo(relic); });
    // combineUI also changes its materials by itself, through AutoSelect or a press on one of its
    // places, so the marks in the list follow its event and are not set in Choose.
    combineUI->changed.Subscribe(this, [this] { scrollView->Mark(combineUI->materials); });
    relicGradeEffectText->SetPlain(SetEffects());
    WireInfo(relicGradeEffectObj, relicGradeEffectInfoBtn, relicGradeEffectInfoCloseBtn);
    WireInfo(equipEffectInfObj, equipEffectInfoBtn, equipEffectInfoCloseBtn);
    auto& events = Managers::Server().Events();
    events.OnArrangeDecoAgitDataAck.Subscribe(this, [this](auto&&) { UpdateUI(); });
    events.OnMountAgitRelicAck.Subscribe(this, [this](auto&&) { UpdateUI(); });
    events.OnReleseAgitRelicAck.Subscribe(this, [this](auto&&) { UpdateUI(); });
    events.OnFusionAgitRelicAck.Subscribe(this, [this] { Run(RedrawAfterResult()); });
    FollowPages();
  }
  void PressBackButton() override {
    for (auto* info : {&relicGradeEffectObj, &equipEffectInfObj})
      if ((*info)->ActiveSelf()) return (*info)->SetActive(false);
    Close();
  }
  void WireInfo(Handle<Node> info, const Link<Button>& open, const Link<Button>& close) {
    info->SetActive(false);
    open->clicked.Subscribe(this, [info] { info->SetActive(!info->ActiveSelf()); });
    close->clicked.Subscribe(this, [info] { info->SetActive(false); });
  }
  // Relics have two pages; both ways to fuse are also opened alone.
  void FollowPages() {
    constexpr int Relics = 940700, Letters = 940703;
    barName->SetStringID(arg->state == Page::AGIT_FUSION ? Letters : Relics);
    std::vector<TabChoice<Page>> tabs{
        {equipToggle, Page::EQUIP}, {combineToggle, Page::COMBINE}, {agitFusionToggle, Page::AGIT_FUSION}};
    // The page it was opened with decides which tabs are seen: EQUIP shows the first two, COMBINE
    // only its own, AGIT_FUSION only its own. Opened for one way to fuse, it has no tab to the
    // other pages.
    for (auto& [toggle, page] : tabs)
      toggle->node().SetActive(page == arg->state || (arg->state == Page::EQUIP && page == Page::COMBINE));
    FollowChoice(this, tabs, arg->state, [this](Page page) {
      page_ = page;
      UpdateUI();
    });
  }
  Task<> RedrawAfterResult() {  // the new relics are seen there first
    auto result = EPOPUP_TYPE::PopupAgitRoomRelicFusionResult;
    // Two waits are needed. The result popup may still be queued when the answer comes, and the
    // second wait alone would pass at once because it is not active yet. The first also ends when
    // the popup is neither shown nor waiting, so a popup that never comes does not hold up the
    // redraw.
    co_await Until([=] { return Managers::Popup().IsPopupActive(result) || !Managers::Popup().IsWaitPopup(result); });
    co_await Until([=] { return !Managers::Popup().IsPopupActive(result); });
    UpdateUI();
  }

  void UpdateUI() {
    equipUI->node().SetActive(page_ == Page::EQUIP);
    combineUI->node().SetActive(page_ == Page::COMBINE);
    agitCitizenFusionUI->node().SetActive(page_ == Page::AGIT_FUSION);
    // The list and its helpers belong to the two relic pages. As they are switched on here, a
    // redraw also brings back a list that the player has closed.
    for (auto* part : {&ownRelicListObj->node(), &relicCountText->node(), &relicGradeEffectInfoBtn->node(),
                       &equipEffectInfoBtn->node()})
      part->SetActive(page_ != Page::AGIT_FUSION);
    for (auto& button : relicBtn) button->node().SetActive(page_ != Page::AGIT_FUSION);
    relicGradeEffectObj->SetActive(false);
    stats_.Clear();
    relicCountText->SetText(ZKUserInfo::CurAgitRelicItemCount(), ZKUserInfo::GetMaxAgitRelicInventory());
    if (page_ == Page::AGIT_FUSION) return agitCitizenFusionUI->Init();
    // Only relics that stand in no place are offered. A mounted one is known by its ItemUID in
    // agitRelic, so a second relic of the same type stays in the list.
    auto free = FindAll(ZKUserInfo::my.Items, [](auto& item) {
      return ExtendedHelper::GetItemType(item) == Defines::ItemType::AgitRelic &&
             !Has(ZKUserInfo::my.agitData->agitRelic, &AgitRelic::itemUID, item.ItemUID);
    });
    auto relics = SortedByKey(free, [](auto& relic) { return -int(DataManager::GetItemRarityEnum(relic.ItemType)); });
    scrollView->SetItemList(relics);
    noneObj->SetActive(relics.empty());
    // The list must be filled before this: Init drops the chosen materials and fires changed,
    // which marks the rows of scrollView. A redraw on this page therefore begins a new choice.
    if (page_ == Page::COMBINE) return combineUI->Init(relics);
    equipUI->Init();
    for (auto& stat : DataManager::GetRelicStatData()) stats_.Add().Init(Defines::EStatType(stat.first), stat.second);
  }
  void Choose(const Ref<ItemData>& relic) {
    if (page_ == Page::COMBINE) return combineUI->Toggle(relic);
    // A choice here mounts nothing yet. It shows the mount button on the places that fit, and one
    // relic at a time is marked, since Mark clears the others.
    equipUI->EquipItem(*relic);
    scrollView->Mark({relic});
  }
  void LetGo(const Ref<ItemData>& relic) {
    if (page_ == Page::COMBINE) return combineUI->Toggle(relic);
    equipUI->UnEquipItem();
    scrollView->Mark({});
  }

  // Writes one line for each set: name, stat and the values of its rows from low to high. Rows
  // with the values 30, 10 and 20 become 10 > 20 > 30. Name and stat are read from the lowest row,
  // so the rows of a set have to agree on them.
  static std::string SetEffects() {
    std::string text;
    for (auto& first : Tables().RelicSetStat) {
      auto rows = Tables().RelicSetStat.All(&RelicSetStatScript::setID, first->setID);
      if (rows[0] != first) continue;  // each set once, in the table's order
      auto sorted = SortedByKey(rows, [](auto& row) { return row.value; });
      text += Managers::String().GetString(sorted[0]->setName) + " : " +
              GameTexts::GetStatTypeString(sorted[0]->statType) + " ";
      for (std::size_t i = 0; i < sorted.size(); ++i)
        text += (i ? " > " : "") + GameTexts::GetStatValueToString(sorted[i]->statType, sorted[i]->value);
      text += "\n";
    }
    return text;
  }

  Page page_ = Page::EQUIP;
  // Has to stay below relicDesc, from which it is built: members are initialised in the order they
  // are declared.
  Copies<BaseStatDesc> stats_{relicDesc};
};

// What fusion made: the cards turn one after another.
class FusedRelic final : public Component {
 public:
  Link<RelicIcon> relicIcon{this, "relicIcon"};  // its face
};
// While the cards turn, the popup cannot be left by its button: closeBtn is hidden, and
// PressBackButton closes only if it is seen. Reveal brings it back at the end.
class PopupAgitRoomRelicFusionResult final : public PopupOf<PBAgitRoomRelicFusionResult> {
 public:
  Link<FusedRelic> reward{this, "reward"};  // copied for each relic
  Link<Button> closeBtn{this, "closeBtn"}, resultAllBtn{this, "resultAllBtn"};
  // animationSpeed is a duration, so a larger value is slower. It is spent twice on each card, to
  // narrow and to widen: at 0.3 a card takes about 0.6.
  Setting<float> animationSpeed{this, "animationSpeed", 0.3f}, delayAfterEndEffect{this, "delayAfterEndEffect", 0.5f};

 private:
  void PressBackButton() override {
    if (closeBtn->node().ActiveSelf()) Close();
  }
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    resultAllBtn->clicked.Subscribe(this, [this] { skip_ = true; });
    closeBtn->node().SetActive(false);
    cards_.Clear();
    std::vector<Handle<FusedRelic>> cards;
    for (auto& result : arg->result) {
      cards.push_back(&cards_.Add());
      auto& relic = *cards.back()->relicIcon;
      // A result without success is shown too, with Keep in place of Success.
      relic.Init(result->resultItem->ItemType, true,
                 result->success ? Define::AgitRelicResult::Success : Define::AgitRelicResult::Keep);
      relic.node().SetActive(false);
    }
    Run(Reveal(cards));
  }
  // The handles are taken by value because Start returns while this still waits, and its own
  // vector is gone by then.
  Task<> Reveal(std::vector<Handle<FusedRelic>> cards) {
    for (auto& card : cards) {
      for (float width : {0.f, 1.f}) {
        Tween::ScaleX(card->node(), width, animationSpeed);
        // skip_ ends this wait and every later one at once, so the cards that are left start
        // turning together; the pause after the last card still runs.
        for (float left = animationSpeed; left > 0 && !skip_; left -= Clock::Delta()) co_await NextFrame();
      }
      card->relicIcon->node().SetActive(true);
    }
    resultAllBtn->node().SetActive(false);
    co_await Seconds(delayAfterEndEffect);
    closeBtn->node().SetActive(true);
  }
  bool skip_ = false;
  Copies<FusedRelic> cards_{reward};
};

static const Registered<FusedRelic> fused("FusedRelic");
static const RegisteredPopup<PopupAgitRoomRelic> relics("PopupAgitRoomRelic");
static const RegisteredPopup<PopupAgitRoomRelicFusionResult> results("PopupAgitRoomRelicFusionResult", {
    .example = Examples::Of<PBAgitRoomRelicFusionResult>([](auto& arg) {
      for (bool success : {true, false}) {
        auto result = New<AgitRelicFusionResult>();
        result->success = success;
        result->resultItem = Examples::Unowned(Examples::Relic);
        arg.result.push_back(result);
      }
    })});
