// The editor of the player's profile: five units, each on a background of its own, and the border of his badge. What is
// chosen here is only kept when it is saved.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "scenes/tutorial/help_overlay.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/clock.hpp"
#include "state/events/time_events.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/server_events.hpp"
#include "state/shop/shop.hpp"
#include "state/social/profile.hpp"
#include "state/story/tutorials.hpp"
#include "state/time_texts.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/reward_list.hpp"
#include "ui/widgets/unit_profile.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// Edits a working copy of the profile: units_, backs_ and border_ are loaded from the saved
// profile, changed by clicks in three lists and sent as a whole by the save button. Each choice
// ends in Redraw, which brings the places, the lists and the preview of the open tab in line with
// that copy, so no handler updates widgets piecemeal. The copy holds short ids while lists, icons
// and tables use full item numbers; ItemOf and IdOf convert between them. Once the server confirms
// a save, the copy is loaded anew.
constexpr int AskLeaveUnsaved = 65733, LeaveLabel = 65734, StayLabel = 65735;

// One of five places
class ProfileSettingUI final : public Component {
 public:
  Link<Toggle> toggle{this, "toggle"};
  Link<ResourceIconUI> resourceIconUI{this, "resourceIconUI"};
  // An item of 0 stands for an empty place: the icon is hidden and not initialised.
  void UpdateUI(std::int64_t item) {
    resourceIconUI->node().SetActive(item != 0);
    if (item) resourceIconUI->Init(item);
  }
};
static const Registered<ProfileSettingUI> place("ProfileSettingUI");

namespace {

// The order matters: entry i here and entry i in backFields belong to the same place, and the
// first is the main one. Get counts from 1, while the fields array counts from 0.
constexpr Numbered unitFields{&SubProfileSet::mainProfileUnit, &SubProfileSet::subProfileUnit1,
                              &SubProfileSet::subProfileUnit2, &SubProfileSet::subProfileUnit3,
                              &SubProfileSet::subProfileUnit4};
constexpr Numbered backFields{&SubProfileSet::mainBackUID, &SubProfileSet::subBackUID1, &SubProfileSet::subBackUID2,
                              &SubProfileSet::subBackUID3, &SubProfileSet::subBackUID4};

// Id 0 stays 0 instead of becoming the bare base number of the type, so an empty place is still
// recognised as empty after the conversion.
std::int64_t ItemOf(ProfileType type, int id) { return id ? Extension::ToID(type) + id : 0; }
// Undoes ItemOf as long as the base of the type is a multiple of 1000 and the id is below 1000:
// with a base of 7000, id 12 becomes 7012, and 7012 gives 12 again.
int IdOf(std::int64_t item) { return int(item % 1000); }

// Id 0 is ruled out first, so an empty place is never looked up as a unit.
bool HasSecondPicture(int profileID) {
  return profileID && ZKUserInfo::HasSecondPicture(DataManager::GetUnitIDByProfileID(profileID));
}

class PopupUserinfoProfileChange final : public PopupBase {
 public:
  Link<Toggle> characterTab{this, "characterTab"}, backgroundTab{this, "backgroundTab"}, frameTab{this, "frameTab"};
  Link<Node> characterPage{this, "characterPage"}, backgroundPage{this, "backgroundPage"}, framePage{this, "framePage"};
  Links<ProfileSettingUI> settingCharacterItem{this, "settingCharacterItem"},
      settingBackgroundItem{this, "settingBackgroundItem"};
  Link<UserInfoProfileChangeScrollView> characterScrollView{this, "characterScrollView"},
      backgroundScrollView{this, "backgroundScrollView"}, frameScrollView{this, "frameScrollView"};

  Link<ResourceProfileUI> characterPreview{this, "characterPreview"},
      backGroundPreviewCharacter{this, "backGroundPreviewCharacter"};
  Link<Image> characterPreviewback{this, "characterPreviewback"}, backGroundPreview{this, "backGroundPreview"};
  Link<UIOpenAni> characterAni{this, "characterAni"}, backGroundAni{this, "backGroundAni"};
  Link<Toggle> backgroundViewShowCharacter{this, "backgroundViewShowCharacter"},
      IngnitionToggle{this, "IngnitionToggle"};
  Link<Button> notIngnitionBtn{this, "notIngnitionBtn"};
  Link<Node> lockIcon{this, "lockIcon"};
  Link<ResourceIconUI> frameImage{this, "frameImage"}, frameCharacter{this, "frameCharacter"};
  Link<ZWTMPro> titleCharacterTxt{this, "titleCharacterTxt"}, titleBackgroundTxt{this, "titleBackgroundTxt"},
      titleFrameTxt{this, "titleFrameTxt"};
  Link<ZWTMPro> titleLockTxt{this, "titleLockTxt"}, frameRemainTimeTxt{this, "frameRemainTimeTxt"};

  Link<Button> buyButton{this, "buyButton"}, ProfileChangeBtn{this, "ProfileChangeBtn"}, closeBtn{this, "closeBtn"};
  Link<Button> semiTutoBtn{this, "semiTutoBtn"}, closeSemiTutoBtn{this, "closeSemiTutoBtn"};
  Link<Node> semiTutoObject{this, "semiTutoObject"};

 private:
  void Start() override;
  void WireTabs();
  void WirePlaces();
  void FillLists();
  void FollowTutorial();
  void ShowSaved();

  void PickUnit(std::int64_t item);
  void PickBackground(std::int64_t item);
  void Redraw();
  void ShowPlaces();
  void ShowUnit();
  void ShowPicture(Image& preview);
  void ShowBackground();
  void ShowFrame();
  void ShowLock(std::int64_t background, bool locked);
  Ref<ShopInfo> OfferFor(std::int64_t background) const;
  bool WaitsForEvent(std::int64_t background) const;

  Ref<SubProfileSet> CreateSubProfileSet() const;
  bool Changed() const;
  void PressBackButton() override;
  Task<> LeaveUnsaved();

  std::array<int, 5> units_{}, backs_{};   // ids of pictures and backgrounds; 0: empty
  int border_ = 0;
  // Indexes from 0 to 4 into units_ and backs_. The two are chosen independently, so the place
  // being edited for units can differ from the one for backgrounds.
  std::size_t unitPlace_ = 0, backPlace_ = 0;
  // What the buy button sells. ShowBackground sets it anew at each drawing, and it is null when
  // the background is owned or not on offer.
  Ref<ShopInfo> offer_;
  bool isTutorial_ = false;
  // Takes ProfileChangeBtn when it is constructed, as help_ takes semiTutoObject, so both must
  // stay declared below those links.
  RequestGuard asked_{ProfileChangeBtn};
  HelpOverlay help_{semiTutoObject};
};

// The handlers and lists are set up first and ShowSaved comes last, because its Redraw needs the
// lists in place and the toggle for the second picture already set.
void PopupUserinfoProfileChange::Start() {
  WireTabs();
  WirePlaces();
  FillLists();
  FollowTutorial();
  auto& events = Managers::Server().Events();
  events.OnSetProfileAck.Subscribe(this, [this] { ShowSaved(); });
  // A purchase may have unlocked a background, so the marks in the list and the preview are
  // brought up to date. ShowSaved isn't used here, since it would throw away choices that aren't
  // saved yet.
  auto bought = [this](auto&&...) {
    backgroundScrollView->BackGrondLockSetting();
    Redraw();
  };
  events.OnBuyShopItemAck.Subscribe(this, bought);
  events.OnCashPurchaseRewardAck.Subscribe(this, bought);
  help_.Wire(*this, *semiTutoBtn, *closeSemiTutoBtn);
  closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  ProfileChangeBtn->clicked.SubscribeFirst(1, this, [this] {
    // The toggle is shared by all the units, so it can be on while the unit in the first place has
    // no second picture. The flag is therefore sent as true only if that unit has one.
    asked_.Send(
        SetProfileReq(CreateSubProfileSet(), border_, HasSecondPicture(units_[0]) && IngnitionToggle->isOn.Get()));
  });
  buyButton->clicked.SubscribeFirst(1, this, [this] {
    // Copes with a press when the last drawing found no offer.
    if (!offer_) return;
    auto purchase = New<PBShopPurchaseArg>();
    purchase->shopUID = offer_->ShopUID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShopPurchase, purchase);
  });
  IngnitionToggle->isOn.Set(ZKUserInfo::my.accountInfo->ignition);
  ShowSaved();
}

void PopupUserinfoProfileChange::WireTabs() {
  constexpr int NeedsLegend = 39248;
  characterTab->isOn.Set(true);
  // Changing tabs turns one off and another on. Reacting just to the one that goes on draws once,
  // and after the new tab is set.
  for (auto* tab : {&characterTab, &backgroundTab, &frameTab})
    (*tab)->isOn.Changed().Subscribe(this, [this](bool on) { if (on) Redraw(); });
  // Here both directions change the preview, so on and off alike lead to a redraw.
  for (auto* toggle : {&backgroundViewShowCharacter, &IngnitionToggle})
    (*toggle)->isOn.Changed().Subscribe(this, [this](bool) { Redraw(); });
  notIngnitionBtn->clicked.Subscribe(this, [] { ShowPush(NeedsLegend); });
}
void PopupUserinfoProfileChange::WirePlaces() {
  // The pointer to member tells the handler which index to change, so the same wiring serves the
  // row of units and the row of backgrounds.
  auto wire = [this](const Links<ProfileSettingUI>& places, std::size_t PopupUserinfoProfileChange::*chosen) {
    for (std::size_t i = 0; i < places.size(); ++i)
      places[i]->toggle->isOn.Changed().Subscribe(this, [this, chosen, i](bool on) {
        // Ignores the toggle that goes off and a place that is already chosen. The latter also
        // covers the initial switching on of place 0 below: the index is 0 already, so nothing is
        // drawn before the lists are filled.
        if (!on || this->*chosen == i) return;
        this->*chosen = i;
        Redraw();
      });
    places[0]->toggle->isOn.Set(true);
  };
  wire(settingCharacterItem, &PopupUserinfoProfileChange::unitPlace_);
  wire(settingBackgroundItem, &PopupUserinfoProfileChange::backPlace_);
}

static List<Ref<ItemData>> Backgrounds() {             // all that there are, also those that the player lacks
  auto locked = ZKUserInfo::GetLockItemList();
  auto all = List<Ref<ItemData>>::Empty();
  // Whole division by 1000 compares the blocks that item numbers fall into: with a base of 7000,
  // item 7012 belongs (7 equals 7) and 8001 doesn't. Items on the lock list are left out
  // altogether, unlike those that the player merely lacks.
  for (auto& row : Tables().ItemInfo)
    if (row->ItemType / 1000 == Extension::ToID(ProfileType::ProfileBack) / 1000 &&
        !std::ranges::count(locked, row->ItemType)) {
      // The entry carries the item number alone and isn't the player's own item. Whether he owns
      // it is looked up separately, in ShowBackground.
      auto background = New<ItemData>();
      background->ItemType = row->ItemType;
      all.push_back(background);
    }
  return all;
}
void PopupUserinfoProfileChange::FillLists() {
  auto pictures = List<Ref<ItemData>>::Empty();
  pictures.push_back(New<ItemData>());                 // leaves a place empty
  for (auto& picture : ZKUserInfo::GetProfileItems(ProfileType::ProfileImage)) pictures.push_back(picture);
  characterScrollView->SetItemList(pictures);
  backgroundScrollView->SetItemList(Backgrounds());
  // Needs the items in the list, so it follows SetItemList.
  backgroundScrollView->BackGrondLockSetting();
  frameScrollView->SetItemList(ZKUserInfo::GetProfileItems(ProfileType::ProfileBoarder));
  characterScrollView->OnItemClick.Subscribe(this, [this](auto* slot) { PickUnit(slot->itemData->ItemType); });
  backgroundScrollView->OnItemClick.Subscribe(this, [this](auto* slot) { PickBackground(slot->itemData->ItemType); });
  frameScrollView->OnItemClick.Subscribe(this, [this](auto* slot) {
    // Borders have no places and no refusals: the last one clicked counts.
    border_ = IdOf(slot->itemData->ItemType);
    Redraw();
  });
}
// Overwrites the working copy with the saved profile, so unsaved choices are lost. That fits its
// two uses, the opening of the popup and the confirmation of a save.
void PopupUserinfoProfileChange::ShowSaved() {
  auto& saved = *ZKUserInfo::my.subProfileSet;
  for (int i = 0; i < 5; ++i) {
    // Get counts places from 1, hence i + 1: units_[0] comes from mainProfileUnit.
    units_[std::size_t(i)] = unitFields.Get(saved, i + 1);
    backs_[std::size_t(i)] = int(backFields.Get(saved, i + 1));
  }
  border_ = ZKUserInfo::my.accountInfo->profileBorder;
  Redraw();
}

// Choices ---------------------------------------------------------------------------------------

void PopupUserinfoProfileChange::PickUnit(std::int64_t item) {
  int id = IdOf(item);
  bool main = unitPlace_ == 0;
  // Nobody stands twice, and the first place is never empty.
  bool refused = id ? std::ranges::count(units_, id) > 0 : main;
  // With units 3, 5, 0, 0, 0 and the second place chosen, 3 is refused because it stands already,
  // 8 replaces 5, and 0 empties the place. With the first place chosen, 0 is refused.
  if (!refused) units_[unitPlace_] = id;
  // Needed after a refusal too: it sets the selection in the list back to the unit that really
  // stands in the place.
  Redraw();
}
void PopupUserinfoProfileChange::PickBackground(std::int64_t item) {
  // Unlike units, the same background may be used in several places, and the first place may go
  // without one.
  backs_[backPlace_] = IdOf(item);
  Redraw();
}

// The preview -----------------------------------------------------------------------------------

void PopupUserinfoProfileChange::Redraw() {
  // The tabs are the sole record of which page is open. All three pages are switched, but only the
  // preview of the open one is drawn, which spares loading the others.
  characterPage->SetActive(characterTab->isOn.Get());
  backgroundPage->SetActive(backgroundTab->isOn.Get());
  framePage->SetActive(frameTab->isOn.Get());
  ShowPlaces();
  if (characterTab->isOn.Get()) ShowUnit();
  else if (backgroundTab->isOn.Get()) ShowBackground();
  else ShowFrame();
}
void PopupUserinfoProfileChange::ShowPlaces() {
  // Item numbers by place. Empty places go in as 0 rather than being skipped, so that unitPlace_
  // and backPlace_ can index these vectors directly.
  std::vector<std::int64_t> used, behind;
  for (std::size_t i = 0; i < 5; ++i) {
    // emplace_back returns the element just added, so the number is stored and shown in one step.
    settingCharacterItem[i]->UpdateUI(used.emplace_back(ItemOf(ProfileType::ProfileImage, units_[i])));
    settingBackgroundItem[i]->UpdateUI(behind.emplace_back(ItemOf(ProfileType::ProfileBack, backs_[i])));
  }
  characterScrollView->selectItem.Set(used[unitPlace_]);
  backgroundScrollView->selectItem.Set(behind[backPlace_]);
  frameScrollView->selectItem.Set(ItemOf(ProfileType::ProfileBoarder, border_));
  // Gets all five units, not just the chosen one, so that the list can mark each unit in use.
  characterScrollView->UpdateEquipObject(used);
  backgroundScrollView->UpdateBackGroundUserCharacterUI(used[unitPlace_], behind[unitPlace_]);
}

static void ShowName(ZWTMPro& text, std::int64_t item) {
  // An item without a row, such as 0 for an empty place, clears the text; otherwise the name of
  // the previous choice would remain.
  auto row = DataManager::GetItemInfoScriptData(item);
  if (row) text.SetStringID(row->nameID);
  else text.SetPlain("");
}
void PopupUserinfoProfileChange::ShowUnit() {
  int unit = units_[unitPlace_];
  titleCharacterTxt->node().SetActive(unit != 0);
  characterPreview->node().SetActive(unit != 0);
  bool second = HasSecondPicture(unit);
  // The toggle and the button exclude each other: with a second picture the player can switch to
  // it, without one the button tells him what is missing. An empty place shows neither.
  IngnitionToggle->node().SetActive(unit && second);
  notIngnitionBtn->node().SetActive(unit && !second);
  // The parts above are already hidden, and what follows needs a unit to look up.
  if (!unit) return;
  // Set ahead of Init, so that the choice of picture is known when the unit is set up.
  characterPreview->SetSpMode(IngnitionToggle->isOn.Get(), false);
  characterPreview->Init(DataManager::GetUnitIDByProfileID(unit));
  characterAni->StartPlay();
  ShowPicture(*characterPreviewback);
  ShowName(*titleCharacterTxt, ItemOf(ProfileType::ProfileImage, unit));
}

void PopupUserinfoProfileChange::ShowPicture(Image& preview) {  // of the chosen background
  int back = backs_[backPlace_];
  // Without a background the image is disabled, so that the one loaded before doesn't stay on
  // show.
  preview.SetEnabled(back != 0);
  if (back) Run(Icons::LoadProfileBackGroundImage(&preview, back));
}
void PopupUserinfoProfileChange::ShowBackground() {
  int back = backs_[backPlace_], unit = units_[unitPlace_];
  auto item = ItemOf(ProfileType::ProfileBack, back);
  // Locked means chosen but not owned. No background at all isn't locked, so it gets neither the
  // grey picture nor an offer.
  bool locked = back && !ZKUserInfo::GetItemInfoByItemType(item);
  ShowPicture(*backGroundPreview);
  backGroundPreview->material = locked ? Material::Gray() : nullptr;
  ShowLock(item, locked);
  ShowName(*titleBackgroundTxt, item);
  // The unit is shown in front of an owned background only, and only if the player has the toggle
  // on; a locked one is seen by itself, in grey.
  bool stands = !locked && unit && backgroundViewShowCharacter->isOn.Get();
  backGroundPreviewCharacter->node().SetActive(stands);
  if (stands) {
    backGroundPreviewCharacter->SetSpMode(IngnitionToggle->isOn.Get(), false);
    backGroundPreviewCharacter->Init(DataManager::GetUnitIDByProfileID(unit));
    backGroundAni->StartPlay();
  }
  // Owned backgrounds skip the search and clear the offer of the one shown before, so the buy
  // button can't sell a previous choice.
  offer_ = locked ? OfferFor(item) : nullptr;
  buyButton->node().SetActive(bool(offer_));
}
void PopupUserinfoProfileChange::ShowLock(std::int64_t background, bool locked) {  // and what it takes to earn it
  constexpr int CantBeEarned = 69777;
  lockIcon->SetActive(locked);
  // Cleared first because two ways out leave it blank: the background isn't locked, or its reward
  // has no mission to describe.
  titleLockTxt->SetPlain("");
  if (!locked) return;
  auto reward = DataManager::GetMissionReward_rewardType(background);
  // No mission gives this background, so there is nothing to describe. It may still be for sale,
  // which OfferFor settles.
  if (!reward) return titleLockTxt->SetStringID(CantBeEarned);
  if (auto mission = DataManager::GetBackImgMission(reward->missionID)) titleLockTxt->SetStringID(mission->Desc);
}

void PopupUserinfoProfileChange::ShowFrame() {
  constexpr int TimeLeft = 25758;
  auto border = ItemOf(ProfileType::ProfileBoarder, border_);
  frameImage->Init(border);
  // The frame is previewed around the unit in the first place, whichever place is chosen on the
  // other tab.
  if (units_[0]) frameCharacter->Init(ItemOf(ProfileType::ProfileImage, units_[0]));
  ShowName(*titleFrameTxt, border);
  auto owned = ZKUserInfo::GetItemInfoByItemType(border);
  auto row = DataManager::GetItemInfoScriptData(border);
  // Time is shown only for a border that the player owns and whose row sets a limit; without the
  // item there is no end time to read.
  bool ends = owned && row && row->limitedTimeItem != LimitedTimeItemType();
  // Emptied first, so that a permanent border doesn't keep the remaining time of the one shown
  // before.
  frameRemainTimeTxt->SetPlain("");
  // The rest is the end time less the present UTC time: an end at 10000 and a clock at 6400 leave
  // 3600. It is worked out at each redraw and doesn't count down in between.
  if (ends)
    frameRemainTimeTxt->SetPlain(
        Format(Managers::String().GetString(TimeLeft),
               ZKUserInfo::GetTimeOverStringVer2(owned->limitedTime - ZKUserInfo::GetTime(Define::TimeType::UTC))));
}

// A background can be bought where no event that runs gives it or sells it.
bool PopupUserinfoProfileChange::WaitsForEvent(std::int64_t background) const {
  auto runs = [](TimeEventType type, int id) {
    return ZKUserInfo::CheckOpenUserTimeEvent(ZKUserInfo::GetUserTimeEvent(type, id));
  };
  // If a mission gives the background, that mission alone decides and the event shop isn't
  // searched. An eventsubID of 0 or less means that it belongs to no event, so there is nothing to
  // wait for.
  if (auto reward = DataManager::GetMissionReward_rewardType(background)) {
    auto mission = DataManager::GetMissionInfoScript(reward->missionID);
    return mission && mission->eventsubID > 0 && runs(TimeEventType::mission, mission->eventsubID);
  }
  auto goods = ZKUserInfo::my.shopData->GetShopListByType(ShopType::EventShop);
  // The same background can be part of several goods. Each is matched with the event shop by
  // goodsID, and one whose event is running is enough. For these entries shopOpenCondition serves
  // as the id of the event.
  for (auto& reward : Tables().GoodsRewardGroup.All(&GoodsRewardGroupScript::rewardType, background))
    if (auto sold = Find(goods, &ShopInfo::goodsID, reward->goodsID);
        sold && runs(TimeEventType::EventShop, int(sold->shopOpenCondition)))
      return true;
  return false;
}
Ref<ShopInfo> PopupUserinfoProfileChange::OfferFor(std::int64_t background) const {
  // Asked before the direct offer is looked up, so a running event holds back the sale even if the
  // shop has the background.
  if (WaitsForEvent(background)) return nullptr;
  auto row = Tables().GoodsDirectBuy.Find(&GoodsDirectBuyScript::ItemType, background);
  // No row means that the background isn't sold directly, and the null result hides the buy
  // button.
  return row ? ZKUserInfo::my.shopData->GetShopInfo(row->ShopUID) : nullptr;
}

// Saving and leaving ----------------------------------------------------------------------------

Ref<SubProfileSet> PopupUserinfoProfileChange::CreateSubProfileSet() const {
  // A new object, so that the saved profile isn't touched until the server has confirmed. Both the
  // request and Changed() build theirs here, so what is compared is what would be sent.
  auto set = New<SubProfileSet>();
  set->accountID = ZKUserInfo::my.subProfileSet->accountID;
  for (int i = 0; i < 5; ++i) {
    (*set).*unitFields.fields[i] = units_[std::size_t(i)];
    (*set).*backFields.fields[i] = backs_[std::size_t(i)];
  }
  return set;
}
bool PopupUserinfoProfileChange::Changed() const {     // the border and the second picture go without a question
  auto set = CreateSubProfileSet(), saved = ZKUserInfo::my.subProfileSet;
  // The field is a pointer to member, so one comparison serves both lists. With units 3, 5, 0, 0,
  // 0 against a saved 3, 0, 0, 0, 0 the second place differs and the popup asks before it closes.
  auto differs = [&](auto field) { return (*set).*field != (*saved).*field; };
  return std::ranges::any_of(unitFields, differs) || std::ranges::any_of(backFields, differs);
}
void PopupUserinfoProfileChange::PressBackButton() {
  // The tutorial comes first, then the help overlay, which may use the key for itself. Only when
  // neither holds it back does the question of unsaved choices arise.
  if ((isTutorial_ && Managers::TutorialPlays()) || help_.TakesBackKey()) return;
  if (Changed()) Run(LeaveUnsaved());
  else Close();
}
Task<> PopupUserinfoProfileChange::LeaveUnsaved() {
  auto question = New<PBYesNo>();
  question->strDesc = Managers::String().GetString(AskLeaveUnsaved);
  question->strYesBtn = LeaveLabel;
  question->strNoBtn = StayLabel;
  // Any answer but Yes leaves the popup open with the choices as they were.
  if (co_await Ask(question) == Answer::Yes) Close();
}
void PopupUserinfoProfileChange::FollowTutorial() {
  // Both tutorials must be cleared; with either one open, a playing tutorial takes the lead here.
  bool cleared =
      ZKUserInfo::CheckTutorialClearList(ScenarioMoveTutorialID) && ZKUserInfo::CheckTutorialClearList(MainTutorialID);
  isTutorial_ = !cleared && Managers::Has<PlayingTutorial>();
  if (!isTutorial_) return;
  Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
    using enum TutorialEventType;
    // Gives the back button its normal effect again.
    if (event.tutorialEventType == TutorialMainSave) isTutorial_ = false;
    // Switching the tab on from code runs the same handler as a click, so the page is redrawn
    // without a further call.
    if (event.tutorialEventType == TutorialUserInfoSelectBG) backgroundTab->isOn.Set(true);
    if (event.tutorialEventType == TUtorialUserInfoSelectFrame) frameTab->isOn.Set(true);
  });
}

}  // namespace

static const RegisteredPopup<PopupUserinfoProfileChange> registered("PopupUserinfoProfileChange");
