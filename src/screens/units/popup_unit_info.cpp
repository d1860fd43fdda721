// A unit in detail: its stats, and the pages where it grows.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/units.hpp"
#include "model/rules/items.hpp"
#include "scenes/tutorial/help_overlay.hpp"
#include "screens/units/unit_page.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/pref_flag.hpp"
#include "state/units/regions.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_filter.hpp"
#include "state/units/unit_growth.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/items/equip_item_ui.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"
#include "ui/widgets/unit_profile.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using enum PopupUnitInfo_ESTATE;
using Page = PopupUnitInfo_ESTATE;

// Shows one unit with its picture, equipment slots and growth pages. A pick in the list goes
// through Choose into screen_.unit, whose change runs ShowUnit; the pages are handed the same
// screen_ in Start. Which page is open is held in state_, and its change runs ShowPage. Server
// replies and changes to the player's data lead to Refresh, which looks the record up again and
// sends it down the same path as a pick. IgnitionOf, used by two of the buttons here, prepares the
// argument for the ignition popup.
Ref<PBIgnitionInfo> IgnitionOf(const UnitData& unit) {
  auto arg = New<PBIgnitionInfo>();
  arg->hasSelectHero = true;
  // With an ignition weapon worn, the argument gets its own copy of the record and unitID isn't
  // filled in.
  if (unit.ignitionWeapon > 0) {
    arg->unitData = New<UnitData>(unit);
    return arg;
  }
  arg->unitID = unit.UnitID;
  // Without one, the table is searched for the row that targets this very unit, not a group of
  // units. If there is none, ignitionItemType keeps its default.
  auto row = Tables().IgnitionWeaponInfo.Find(&IgnitionWeaponInfoScript::targetType, EquipLimitTargetType::UnitID,
                                              [&](auto& row) { return row.targetID == unit.UnitID; });
  if (row) arg->ignitionItemType = row->itemType;
  return arg;
}

namespace {

// What the unit wears in one slot.
class UnitEquipSlotUI final : public Component {
 public:
  Link<EquipItemUI> equipItemUI{this, "equipItemUI"};
  Link<ZWTMPro> slotText{this, "slotText"};
  // The item and the slot's name exclude each other: an empty slot finds no item, so the name
  // shows instead. Init runs only with an item at hand.
  void Show(const UnitData& unit, ItemEquipType slot) {
    auto item = ZKUserInfo::GetItemInfo(ExtendedHelper::GetEquipItemUID(unit, slot));
    equipItemUI->node().SetActive(bool(item));
    slotText->node().SetActive(!item);
    slotText->SetPlain(GameTexts::GetEquipSlotString(slot));
    if (item) equipItemUI->Init(item);
  }
};
static const Registered<UnitEquipSlotUI> slot("UnitEquipSlotUI");

// ShowUnit and ShowPage each read what the other one reacts to: the equipment slots depend on the
// owner and on the page alike, so both set them by the same condition. Change one and the other
// must follow.
class PopupUnitInfo final : public PopupOf<PBUnitInfo> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<Button> backBtn{this, "backBtn"};
  Link<Image> back{this, "back"};  // a landscape of the unit's region
  Link<Toggle> infoToggle{this, "infoToggle"}, skilltoggle{this, "skilltoggle"}, awekenToggle{this, "awekenToggle"};
  Link<Button> revolutionBtn{this, "revolutionBtn"};
  Link<Node> revolutionRedDot{this, "revolutionRedDot"},
      awakenNewIconObject{this, "awakenNewIconObject"};  // possible now
  Link<Node> infoUI{this, "infoUI"}, skillUpUI{this, "skillUpUI"}, awakeUpUI{this, "awakeUpUI"},
      revolutionUI{this, "revolutionUI"};  // pages

  Link<UnitInfoScrollView> scrollView{this, "scrollView"};
  Link<Button> filterButton{this, "filterButton"};
  Link<ResourceProfileUI> unitProfile{this, "unitProfile"};
  Link<UIOpenAni> unitProfileAni{this, "unitProfileAni"};
  Link<Node> unitProfileParent{this, "unitProfileParent"},
      growthProfileParent{this, "growthProfileParent", Optional},
      viewProfileParent{this, "viewProfileParent"};  // where he stands: beside the pages, where he grows, alone
  Link<Node> equipItemUIObj{this, "equipItemUIObj"};
  Link<UnitEquipSlotUI> equipItemUI{this, "equipItemUI"};  // copied for each slot
  Link<Button> equipBtn{this, "equipBtn"}, equipPresetBtn{this, "equipPresetBtn"},
      ignitionSkillBtn{this, "ignitionSkillBtn"};

  // The picture alone, before a colour of the player's choice
  Link<Toggle> viewModetoggle{this, "viewModetoggle"}, illusttoggle{this, "illusttoggle"};
  Link<Button> notIllustBtn{this, "notIllustBtn"};  // instead, while the unit has no second picture
  Link<Image> viewModeback{this, "viewModeback"};
  Links<Toggle> viewModeBackColorList{this, "viewModeBackColorList"};
  Links<UIOpenAni> viewmodeOffList{this, "viewmodeOffList"};  // fade away
  Links<Node> viewmodeOnList{this, "viewmodeOnList"};
  Link<CanvasGroup> viewmodeBtnList{this, "viewmodeBtnList"};
  Link<Button> viewModeBtnOnBtn{this, "viewModeBtnOnBtn"};  // a touch anywhere brings the buttons back
  Setting<float> fadeTime{this, "fadeTime", 5};

  Link<Button> semiTutoBtn{this, "semiTutoBtn"}, closeSemiTutoBtn{this, "closeSemiTutoBtn"};
  Link<Node> semiTutoObject{this, "semiTutoObject"}, skillGuideBtn{this, "skillGuideBtn"};

 private:
  // The node is a reference to a link of this popup, so a row must not outlive it. A null tab
  // means that the page is reached by a button of its own.
  struct PageLook {
    Page page;
    int title;
    const Link<Node>& node;
    Toggle* tab;
  };
  // VIEW_MODE has no row, because it hides the usual controls instead of showing a page. Code that
  // walks the rows must deal with it separately, as ShowPage does.
  std::array<PageLook, 4> Pages() const {
    return {{{BASE, 28102, infoUI, infoToggle.get()},
             {SKILL_GROW_UP, 28103, skillUpUI, skilltoggle.get()},
             {AWAKE_UP, 28104, awakeUpUI, awekenToggle.get()},
             {REVOLUTION, 63457, revolutionUI, nullptr}}};
  }
  // Empty until Choose has accepted a unit, so code that may run before that has to check it.
  const Ref<UnitData>& Unit() const { return screen_.unit.Get(); }

  // The order matters. Pages and subscriptions come before the first pick, so that they hear of
  // it. The slot copies must exist by then, for ShowUnit fills only those it finds in slots_.
  // WireViewMode goes ahead of WireList because ShowUnit reads illusttoggle. The page is set last,
  // when its controls are wired.
  void Start() override {
    for (auto* page : node().GetAllInChildren<UnitPage>(Hidden::Include)) page->Init(screen_);
    screen_.Speaks.Subscribe(this, [this](Define::GameVoiceType line) { unitProfile->PlayDialogue(line); });
    screen_.unit.Changed().Subscribe(this, [this](auto&) { ShowUnit(); });
    slotCopies_.Clear();
    // This counts through the enum, so the types from Weapon to Artifact must stay next to each
    // other. ShowUnit turns an index back into a type the same way.
    for (int i = int(ItemEquipType::Weapon); i <= int(ItemEquipType::Artifact); ++i) AddSlot(ItemEquipType(i));
    WireViewMode();
    WireList();
    WireButtons();
    WireReplies();
    state_.Watch(this, [this](Page) { ShowPage(); });
    // Set before the page opens, so the skill page can start with it. Zero or less means that the
    // caller asked for no skill.
    if (arg->selectSkillID > 0) screen_.skill.Set(arg->selectSkillID);
    state_.Set(arg->firstState);
  }

  // The units -----------------------------------------------------------------------------------

  void WireList() {
    auto& filter = *ZKUserInfo::my.characterFilter;
    // A new filter may drop the selected unit, so the first one left is picked. If nothing passes
    // the filter, the selection stays as it was.
    filter.Subscribe(
        [this] {
          FillList();
          if (auto* first = scrollView->GetFirstItem()) scrollView->selectUnit.Set(first->info->UnitID);
        },
        this);
    FillList();
    auto* first = scrollView->GetFirstItem();
    // The caller's unit wins, then the first in the list. With unitID 0 and a list that starts
    // with unit 12, 12 is chosen; with an empty list it is -1, an id that Choose can turn down.
    int unitID = arg->unitID > 0 ? arg->unitID : first ? first->info->UnitID : -1;
    scrollView->selectUnit.Set(unitID);
    scrollView->selectUnit.Watch(this, [this](int unitID) { Choose(unitID); });
    filterButton->clicked.SubscribeFirst(0.5, this, [] {
      auto arg = New<CharacterFilterInfo>();
      arg->info = ZKUserInfo::GetUnitsWithUnowned();
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupCharacterFilter, arg);
    });
  }
  void FillList() {  // bookmarked ones come first
    auto units = ZKUserInfo::my.characterFilter->GetFilteredList(ZKUserInfo::GetUnitsWithUnowned());
    std::vector<Ref<UnitData>> sorted(units.begin(), units.end());
    // Stable, so both groups keep the order the filter gave them: A, B, C, D with B and D
    // bookmarked becomes B, D, A, C. The list was copied above since this moves its elements
    // about.
    std::ranges::stable_partition(sorted, [](auto& unit) { return unit->bookmark; });
    scrollView->SetItemList(sorted);
  }
  // The list holds units the player doesn't own, too. They get a dummy record, so the rest of the
  // screen can read a unit without asking first where it comes from.
  static Ref<UnitData> RecordOf(int unitID) {
    auto unit = ZKUserInfo::GetUnitInfo(unitID);
    return unit ? unit : DataManager::GetDummyUnitData(unitID);
  }
  void Choose(int unitID) {
    // An id without a table row is ignored, and the unit shown before stays.
    if (!DataManager::GetUnitInfo(unitID)) return;
    screen_.unit.Set(RecordOf(unitID));
  }
  // The record is looked up anew rather than reused, so a unit gained meanwhile trades its dummy
  // for the real one. The id is the same as before, yet everything has to be drawn again, hence
  // Force.
  void Refresh() {
    if (Unit()) screen_.unit.Force(RecordOf(Unit()->UnitID));
  }

  void ShowUnit() {
    auto& unit = *Unit();
    auto row = DataManager::GetUnitInfo(unit.UnitID);
    if (!row) return;
    bool owned = IsOwned(unit);
    // What these open needs a unit of the player's own. The skill tab isn't among them and stays
    // open for others. The list is typed by the common base, for it mixes a toggle with buttons.
    for (Selectable* button :
         std::initializer_list<Selectable*>{awekenToggle.get(), equipBtn.get(), ignitionSkillBtn.get()})
      button->interactable = owned;
    // Refresh comes through here as well. Only another unit, or the same one newly owned, rebuilds
    // the picture; otherwise the opening animation would run again after each reply. The two modes
    // are set before Init so that it loads the right picture.
    if (unitProfile->unitID != unit.UnitID || unitProfile->spineOn != owned) {
      unitProfile->spineOn = owned;
      unitProfile->SetSpMode(illusttoggle->isOn, false);
      unitProfile->Init(unit.UnitID);
      unitProfileAni->StartPlay();
    }
    Run(Icons::LoadRegionBackGroundAImage(back, int(DataManagerExtension::GetUnitRegion(*row))));
    auto state = DataManagerExtension::GetUnitRevolutionState(Unit());
    // Complete counts too, so the page can still be looked at when the revolution is done.
    bool revolves = state == Define::RevolutionState::Able || state == Define::RevolutionState::Complete;
    revolutionBtn->node().SetActive(revolves);
    // Happens when the player picks another unit while one of these pages is open. The page falls
    // back to BASE, but the picked unit stays.
    if ((state_ == REVOLUTION && !revolves) || (state_ == AWAKE_UP && !owned))
      state_.Set(BASE);  // the page isn't open to it
    revolutionRedDot->SetActive(ZKUserInfo::CanRevolutionise(Unit()));
    awakenNewIconObject->SetActive(owned && ZKUserInfo::HasAwakenMaterial(unit));
    equipItemUIObj->SetActive(owned && state_ != VIEW_MODE);
    // Slot i belongs to the type Weapon + i, in the order in which Start added them.
    for (std::size_t i = 0; i < slots_.size(); ++i)
      slots_[i]->Show(unit, ItemEquipType(int(ItemEquipType::Weapon) + int(i)));
  }

  // Pages ---------------------------------------------------------------------------------------

  void ShowPage() {
    auto page = state_.Get();
    ShowViewMode(page == VIEW_MODE);  // first, for hidden tabs don't switch each other off
    if (page == REVOLUTION && infoToggle->group) infoToggle->group->AllOff();  // it has no tab
    for (auto& look : Pages()) {
      // In view mode the loop does nothing, so the title, page and tab keep their last state under
      // the fading parts.
      if (page == VIEW_MODE) break;  // the last one fades with the rest
      look.node->SetActive(page == look.page);
      if (look.tab && page == look.page) look.tab->isOn.Set(true);
      if (page != look.page) continue;
      titleText->SetStringID(look.title);
      // Only the page that opens is updated, and only once its node is active. Hidden ones catch
      // up when their turn comes.
      look.node->Get<UnitPage>()->UpdateUI();
    }
    for (auto* help : {&semiTutoBtn->node(), skillGuideBtn.get()}) help->SetActive(page == SKILL_GROW_UP);
    // Three places: alone in view mode, the growth place on a page other than BASE, else beside
    // the pages. The growth place is optional; without it the skill page, for example, leaves him
    // where BASE has him.
    Place(page == VIEW_MODE                       ? *viewProfileParent
          : page != BASE && growthProfileParent ? *growthProfileParent
                                                : *unitProfileParent);
  }
  // Changing the parent would make him jump. His world position is noted first and restored after
  // the new layout has settled, then he slides to the anchored position zero in 0.2 seconds. If he
  // already stands there, nothing is started.
  void Place(Node& parent) {  // he goes there from where he is seen
    auto& unit = unitProfile->node();
    if (unit.Parent() == &parent) return;
    auto from = unit.WorldPosition();
    unit.SetParent(&parent);
    Layout::Settle();
    unit.SetWorldPosition(from);
    Tweens::Anchored(*unit.rect(), {}, 0.2f);
  }
  void Update() override {  // he fades in again once nothing covers this screen
    auto* canvas = node().Get<Canvas>();
    bool seen = !canvas || canvas->Enabled();
    // The exchange stores the new value and returns the old one, so the fade starts only in the
    // frame where the two differ. When the canvas goes off, true meets false and he fades out; in
    // the next frame false meets false and nothing happens.
    if (std::exchange(isSeen_, seen) != seen) unitProfile->SpineObjFadeInOut(seen);
  }
  void WireButtons() {
    // The page is copied into the handler because the row belongs to a temporary array that is
    // gone after the loop. Force lets a click on the open tab show its page again.
    for (auto& look : Pages())
      if (look.tab) look.tab->clicked.Subscribe(this, [this, page = look.page] { state_.Force(page); });
    revolutionBtn->clicked.SubscribeFirst(0.5, this, [this] { state_.Set(REVOLUTION); });
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    help_.Wire(*this, *semiTutoBtn, *closeSemiTutoBtn);
    equipBtn->clicked.SubscribeFirst(0.5, this, [this] { OpenEquipment({}); });
    equipPresetBtn->clicked.SubscribeFirst(1, this, [this] {
      auto arg = New<PBEquipPrest>();
      if (Unit()) arg->unitUID = Unit()->UnitID;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipPreset, arg);
    });
    ignitionSkillBtn->clicked.SubscribeFirst(0.5, this, [this] { OpenIgnition(); });
  }
  void PressBackButton() override {
    // While the tutorial leads, or the help takes the key, going back does nothing at all.
    if (inTutorial_ || help_.TakesBackKey()) return;
    // Opened at BASE, the popup steps back to it first: from AWAKE_UP one press leads to BASE and
    // a second closes. Opened directly at another page, the first press closes it, since the
    // caller sent the player there alone.
    if (state_ != BASE && arg->firstState == BASE) return state_.Set(BASE);
    if (Managers::Popup().CheckContainPopup(EPOPUP_TYPE::PopupLimitPackageShop))
      Managers::Popup().ShowReservationPopup();
    Close();
  }

  // Equipment -----------------------------------------------------------------------------------

  void AddSlot(ItemEquipType type) {
    // The order of these calls is the order of slots_, on which ShowUnit relies. The type is
    // copied into the handler, so each copy keeps its own. Ignition weapons have a popup of their
    // own.
    auto& slot = slotCopies_.Add();
    slots_.push_back(&slot);
    slot.node().GetOrAdd<Button>().clicked.SubscribeFirst(0.5, this, [this, type] {
      if (type == ItemEquipType::IgnitionWeapon) OpenIgnition();
      else OpenEquipment(type);
    });
  }
  // Without a slot, as from the general button, slotType and both flags keep their defaults. With
  // one, slotType names the exact slot, while the flags only tell whether its group is the
  // accessories or the artifacts.
  void OpenEquipment(std::optional<ItemEquipType> slot) {
    auto arg = New<PBEquipInfo>();
    arg->selectUnit = Unit();
    if (slot) {
      auto group = ExtendedHelper::GetItemEquipGroupType(*slot);
      arg->slotType = int(*slot);
      arg->openFromClickedAccessoryInUnitInfo = group == ItemEquipGroupType::Accessory;
      arg->openFromClickedArtifactUnitInfo = group == ItemEquipGroupType::Artifact;
    }
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipInfo, arg);
  }
  void OpenIgnition() {
    if (Unit()) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupIgnitionInfo, IgnitionOf(*Unit()));
  }

  // Replies -------------------------------------------------------------------------------------

  void WireReplies() {
    // How much is redrawn depends on the event. A plain change refreshes the shown unit, growth
    // also its entry in the list, and a bookmark refills the list because it changes the order.
    auto& events = Managers::Server().Events();
    ZKUserInfo::my.OnChangeUnit.SubscribeMerged(this, [this](int) { Refresh(); });
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { Refresh(); });  // also for materials and experience
    events.OnUnitPromotionAck.Subscribe(this, [this](int) { Refresh(); });
    events.OnUnitAwakeAck.Subscribe(this, [this](auto& unit) { Grown(unit->UnitID); });
    events.OnUnitAwakeRevolutionAck.Subscribe(this, [this](auto& unit) { Grown(unit->UnitID); });
    events.OnOvercomeUnitAck.Subscribe(this, [this](int unitID) { Grown(unitID); });
    events.OnInitOvercomeUnitAck.Subscribe(this, [this](int unitID) {
      Grown(unitID);
      // The reply may come when another unit is already on show, and that one has nothing to
      // complain about. The line is picked at random from those that follow
      // uFriendshipSkillFailure_01 in the enum.
      if (unitID == Unit()->UnitID)
        unitProfile->PlayDialogue(Define::GameVoiceType(
            int(Define::GameVoiceType::uFriendshipSkillFailure_01) + Random::Range(0, 2)));
    });
    events.OnUnitBookmarkAck.Subscribe(this, [this](auto&) {
      FillList();
      scrollView->SetContentPos();
    });
    // With no tutorial there is nothing to listen to, and inTutorial_ stays false, so the back key
    // works as usual.
    if (!Managers::Has<PlayingTutorial>()) return;
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      constexpr int WhoseSkills = 2;  // that the tutorial explains
      if (event.tutorialEventType == TutorialEventType::TutorialSkillOpen) {
        // From here to TutorialSkillEnd the back key is held. The unit is picked through the list,
        // so it takes the same path as a touch by the player.
        inTutorial_ = true;
        scrollView->selectUnit.Set(WhoseSkills);
        scrollView->SetScrollViewRectClear();
      }
      if (event.tutorialEventType == TutorialEventType::TutorialSkillEnd) inTutorial_ = false;
    });
  }
  // The entry in the list is redrawn even if the player has moved on to another unit; the rest of
  // the screen only when the unit that grew is still the one shown.
  void Grown(int unitID) {
    scrollView->ItemUpudateUI(unitID);
    if (Unit() && unitID == Unit()->UnitID) Refresh();
  }

  // The picture alone ---------------------------------------------------------------------------

  static inline const PrefFlag secondPicture = "view_mode_illust";
  void WireViewMode() {
    constexpr int NeedsLegend = 39248;
    // Only takes over the stored choice. Nobody has clicked, so nobody should be told of a change.
    illusttoggle->isOn.SetSilently(secondPicture);
    viewModetoggle->clicked.Subscribe(this, [this] {
      // The toggle has already flipped when this runs. Switching it off leads to BASE, whichever
      // page was open before.
      state_.Set(viewModetoggle->isOn ? VIEW_MODE : BASE);
      Rest(viewModetoggle);
    });
    // Init is called here directly, since ShowUnit would skip it: neither the unit nor its
    // ownership has changed. The mode has to be set before it. Storing the choice makes it hold
    // for later units and openings.
    illusttoggle->clicked.Subscribe(this, [this] {
      secondPicture = illusttoggle->isOn;
      unitProfile->SetSpMode(illusttoggle->isOn, false);
      if (Unit()) unitProfile->Init(Unit()->UnitID);
      FadeButtons(state_ == VIEW_MODE);
      Rest(illusttoggle);
    });
    notIllustBtn->clicked.Subscribe(this, [] { ShowPush(NeedsLegend); });
    for (auto& colour : viewModeBackColorList)
      colour->clicked.Subscribe(this, [this, colour] {
        // The sample's own picture is the source of the colour, so a new one needs no code. A
        // sample without a picture changes nothing, but still brings the buttons back.
        if (auto* sample = colour->node().Get<Image>()) viewModeback->color = sample->color.value;
        FadeButtons(true);
      });
    // He can be touched on the ordinary pages too, hence the check of the state.
    for (auto* touched : {&viewModeBtnOnBtn, &unitProfile->soundBtn})  // the companion stands before the other one
      (*touched)->clicked.Subscribe(this, [this] { if (state_ == VIEW_MODE) FadeButtons(true); });
  }
  void Rest(const Link<Toggle>& toggle) {  // while the screen changes
    // The end is fixed at the moment of the click: at 12.0 on the game clock, the toggle opens
    // again at 13.0.
    toggle->LockUntil([end = Clock::Game() + 1] { return Clock::Game() >= end; });
  }
  // Runs on each change of page, also between two ordinary ones. Setting the toggle keeps it in
  // step when the back key, not the toggle, ended the mode. In the mode exactly one of
  // illusttoggle and notIllustBtn shows; outside it, neither.
  void ShowViewMode(bool on) {
    viewModetoggle->isOn.Set(on);
    for (auto& part : viewmodeOffList) part->SetActive(!on);
    for (auto& part : viewmodeOnList) part->SetActive(on);
    equipItemUIObj->SetActive(!on && Unit() && IsOwned(*Unit()));
    FadeButtons(on);
    bool second = on && Unit() && IsOwned(*Unit()) && ZKUserInfo::HasSecondPicture(Unit()->UnitID);
    illusttoggle->node().SetActive(second);
    notIllustBtn->node().SetActive(on && !second);
  }
  // Full opacity comes first, so a touch halfway through begins the whole wait again. The ease
  // keeps the buttons visible for long: at half of fadeTime they have lost 0.5 to the fifth, about
  // 3 percent, and at four fifths about a third.
  void FadeButtons(bool on) {
    SetOpacity(*viewmodeBtnList, 1);
    if (on) Tweens::Fade(*viewmodeBtnList, 0, fadeTime).SetEase(Ease::InQuint);
  }

  UnitSelection screen_;
  Value<Page> state_ = BASE;
  Copies<UnitEquipSlotUI> slotCopies_{equipItemUI};
  // In the order of ItemEquipType, beginning with Weapon.
  std::vector<Handle<UnitEquipSlotUI>> slots_;
  HelpOverlay help_{semiTutoObject};
  bool inTutorial_ = false;  // it leads through the skills
  // Starts as true, so opening the popup uncovered causes no fade.
  bool isSeen_ = true;
};

static const RegisteredPopup<PopupUnitInfo> registered("PopupUnitInfo", {
    .staysCurrent = true, .example = Examples::Of<PBUnitInfo>([](auto& arg) { arg.unitID = Examples::Aren; })});

}  // namespace
