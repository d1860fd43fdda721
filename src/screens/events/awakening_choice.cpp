// Whom, or which weapon, the player awakens in an event. He chooses once; what he has already comes with soul stones.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "model/popups/summon.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/events/awakening.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "ui/items/choice_candidates.hpp"
#include "ui/items/featured_item.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/skill_icon.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Lets the player settle on one companion or one ignition weapon and sends that choice to the
// server. Both popups share this base: it puts the question, adds an offer of gains when the
// player owns the subject already, and then hands over to the Take of the derived class. A popup
// keeps the current pick in its own field, where 0 means that nothing is picked, and passes it by
// value into Decide, so a later click can't change what was asked. Requests of both kinds go out
// through the guard asked_. An answer that never came closes the popup, while a refusal leaves it
// open for another try.
template <class Arg>
class AwakenChoice : public PopupOf<Arg> {
 public:
  Link<ChoiceCandidates> scrollView{this, "scrollView"};
  Link<FeaturedItem> featured{this, "featured"};
  Link<Button> confirmBtn{this, "confirmBtn"};

  // The base closes first, and then the opener is told, if it left a callback.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (this->arg->subjectClose) this->arg->subjectClose();
  }

 protected:
  // All three are string ids, not texts. `title` heads the question as well as the offer.
  struct Words { int title, question, gains; };              // `gains`: when the player has it already

  // `own`: how far the player's own was awakened; none when he lacks it
  Task<> Decide(Awakening event, std::int64_t chosen, std::string name, std::optional<int> own, Words words) {
    // Choose labels the yes button of both popups, so the two steps read alike.
    constexpr int Choose = 57842, Gains = 57844, No = 10268;
    auto say = [](int id) { return Managers::String().GetString(id); };
    auto question = New<PBYesNo>();
    question->strName = words.title;
    question->strDesc = Format(say(words.question), name);
    // The question takes ids for its name and button but finished text for its description,
    // whereas the offer below takes finished text throughout.
    question->strYesBtn = Choose;
    // Anything but a clear yes ends here, and no request has been sent yet.
    if (co_await Ask(question) != Answer::Yes) co_return;
    // This tests whether there is a value, not how big it is: a subject owned at awakening 0
    // arrives as optional(0) and still gets the offer. An empty optional goes straight to Take.
    if (!own) co_return co_await Take(chosen, false);
    auto offer = New<PBSelectReward>();
    offer->title = say(words.title);
    offer->desc = say(words.gains);
    offer->rewardTitleText = say(Gains);
    offer->yesBtnText = say(Choose);
    offer->noBtnText = say(No);
    // The gains depend on how far the player's own is awakened, so this list needs *own and can't
    // be built for a subject he lacks.
    offer->itemDatas = ZKUserInfo::GetAwakenGains(event, chosen, *own, ZKUserInfo::GetResourceValue);
    offer->subjectYes = [popup = Handle<AwakenChoice>(this), chosen] { popup->Run(popup->Take(chosen, true)); };
    // Decide ends here without waiting for the offer. The request is sent from subjectYes, so
    // declining the offer sends nothing.
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectReward, offer);
  }
  // `owned` is true when the call comes from the offer of gains and false when it comes straight
  // from Decide.
  virtual Task<> Take(std::int64_t chosen, bool owned) = 0;
  RequestGuard asked_{confirmBtn};
};

// A companion ---------------------------------------------------------------------------------------------

class PopupEventAwakenUnitSelect final : public AwakenChoice<PBEventAwakenUnitSelect> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> unitTitleText{this, "unitTitleText"};
  Link<SkillIconUI> skillIcon1{this, "skillIcon1"}, skillIcon2{this, "skillIcon2"}, skillIcon3{this, "skillIcon3"},
      skillIcon4{this, "skillIcon4"}, skillIcon5{this, "skillIcon5"};

 private:
  // The click handler is in place before the list is filled. The first candidate is then shown as
  // if it had been clicked, so Confirm has a unit to work with; with an empty list unitID_ stays
  // 0.
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Confirm(); });
    scrollView->OnItemClick.Subscribe(this, [this](ChoiceCandidate* item) { Show(item->itemType); });
    scrollView->SetItemList(Offered());
    if (auto* first = scrollView->GetFirstItem()) Show(first->itemType);
  }
  // Those that the player lacks come first.
  static std::vector<std::int64_t> Offered() {
    std::vector<std::int64_t> units;
    // A row whose unit isn't found in the catalogue is left out. The list holds item numbers, not
    // unit ids, because the cards are compared by itemType.
    for (auto& row : Tables().AwakenSelectInfo)
      if (auto unit = DataManager::GetUnitInfo(row->unitID)) units.push_back(ExtendedHelper::GetUnitItemTypeNum(*unit));
    // The partition is stable, so the order of the table survives within both groups: with A and C
    // owned, the rows A, B, C, D become B, D, A, C.
    std::ranges::stable_partition(
        units, [](auto unit) { return !ZKUserInfo::CheckOwnUnit(ExtendedHelper::GetItemType2ID(unit)); });
    return units;
  }
  // Takes the item number of a card and turns it back into a unit id, which the skills, the title
  // and the request need.
  void Show(std::int64_t unit) {
    constexpr float GrowSeconds = 0.5f, ShrinkSeconds = 0.2f, Small = 0.94f;
    unitID_ = ExtendedHelper::GetItemType2ID(unit);
    scrollView->Mark({unit});
    for (auto& card : scrollView->GetItem()) {
      // The chosen card grows to full size in 0.5 seconds and the others shrink to 0.94 in 0.2.
      // All cards are tweened on each call, so the one chosen before shrinks without being
      // remembered.
      bool chosen = card->itemType == unit;
      Tween::Scale(card->node(), Vec3{1, 1, 1} * (chosen ? 1 : Small), chosen ? GrowSeconds : ShrinkSeconds);
    }
    featured->Show(unit);
    // The list holds addresses because a braced list of the links themselves would copy them.
    for (auto* icon : {&skillIcon1, &skillIcon2, &skillIcon3, &skillIcon4, &skillIcon5}) (*icon)->Init(unitID_);
    // Without a row for this unit the title keeps its former text.
    if (auto row = Tables().AwakenSelectInfo.Find(&AwakenSelectInfoScript::unitID, unitID_))
      unitTitleText->SetStringID(row->titleStringID);
  }
  void Confirm() {
    auto unit = DataManager::GetUnitInfo(unitID_);
    if (!unit) return;
    // This is the player's own unit, unlike the catalogue entry above. Null means that he lacks
    // it, and Decide then skips the offer.
    auto own = ZKUserInfo::GetUnitInfo(unitID_);
    Run(Decide(Awakening::Unit, unitID_, Managers::String().GetString(unit->nameID),
               own ? std::optional(own->awake) : std::nullopt, {.title = 50886, .question = 57845, .gains = 57843}));
  }
  // A new companion is announced with the answer.
  Task<> Take(std::int64_t unitID, bool owned) override {
    auto answer = co_await asked_.Send(SelectUnitAwakenEventReq(int(unitID)));
    if (!answer.came) co_return Close();                     // it may be his already
    // The popup stays open on a refusal, so the player may choose again.
    if (answer != Errors::S_OK) co_return;
    if (owned) {
      auto card = New<PBGetNewUnit>();
      card->newUnitList = {int(unitID)};
      card->onClose = [unitID] {
        auto parts = New<PBEventAwakenMain>();
        parts->unitID = int(unitID);
        Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventAwakenMain, parts);
      };
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetNewUnit, card);
    }
    Close();
  }
  int unitID_ = 0;
};

// An ignition weapon --------------------------------------------------------------------------------------

class PopupEventAwakenIgnitionSelect final : public AwakenChoice<PBEventAwakenIgnitionWeaponSelect> {
 public:
  Link<Button> backBtn{this, "backBtn"}, cancleBtn{this, "cancleBtn"}, selectBtn{this, "selectBtn"};
  Link<Node> noneSelectObj{this, "noneSelectObj"};
  Link<ZWTMPro> selectInfoTitleText{this, "selectInfoTitleText"}, confirmInfoText{this, "confirmInfoText"};
  Link<UIOpenAni> selectAni{this, "selectAni"}, scrollOpenAni{this, "scrollOpenAni"};  // of the weapon, and of the list

 private:
  // Works in two steps held by confirms_: picking a weapon, then confirming it. Unlike the
  // companions, no weapon is picked at the start.
  void Start() override {
    backBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    // In the confirming step this goes back to the list; in the picking step it leaves the popup.
    cancleBtn->clicked.SubscribeFirst(1, this, [this] { confirms_ ? ShowStep(false) : PressBackButton(); });
    selectBtn->clicked.SubscribeFirst(1, this, [this] { if (IsChosen()) ShowStep(true); });
    confirmBtn->clicked.SubscribeFirst(1, this, [this] { if (IsChosen()) Confirm(); });
    scrollView->OnItemClick.Subscribe(this, [this](ChoiceCandidate* item) { Choose(item->itemType); });
    std::vector<std::int64_t> weapons;
    for (auto& row : Tables().IGAwakenSelectInfo)
      if (DataManager::GetItemInfoScriptData(row->itemType)) weapons.push_back(row->itemType);
    scrollView->SetItemList(LackedFirst(weapons));
    // Choose(0) has to come before ShowStep, which reads weapon_ to decide whether the title is
    // seen.
    Choose(0);
    ShowStep(false);
  }
  // Not a mere test: when nothing is chosen it also shows the player a push asking him to choose.
  // Call it on a press, not while drawing.
  bool IsChosen() const {
    constexpr int ChooseFirst = 61050;
    if (!weapon_) ShowPush(ChooseFirst, PushState::DOWN);
    return weapon_;
  }
  // Accepts 0 for no choice: the placeholder is shown, the featured weapon and title are hidden,
  // and the rest is skipped, as there is nothing to look up.
  void Choose(std::int64_t weapon) {
    weapon_ = weapon;
    scrollView->Mark({weapon});
    noneSelectObj->SetActive(!weapon);
    featured->node().SetActive(weapon);
    selectInfoTitleText->node().SetActive(weapon);
    if (!weapon) return;
    featured->Show(weapon);
    selectAni->StartPlay();
    if (auto row = Tables().IGAwakenSelectInfo.Find(&IGAwakenSelectInfoScript::itemType, weapon))
      selectInfoTitleText->SetStringID(row->titleStringID);
  }
  // Switches all that differs between the steps, so it may be called again in either direction.
  // With a weapon picked, false shows selectBtn and the title, true shows confirmBtn and its text.
  void ShowStep(bool confirms) {
    confirms_ = confirms;
    if (confirms) Run(scrollView->GiveWay(featured->node().Parent()));
    else scrollView->ComeBack(), scrollOpenAni->StartPlay();
    selectBtn->node().SetActive(!confirms);
    // The title needs both the picking step and a weapon. Choose handles the weapon, but coming
    // back from the confirming step has to restore it here.
    selectInfoTitleText->node().SetActive(!confirms && weapon_);
    confirmBtn->node().SetActive(confirms);
    confirmInfoText->node().SetActive(confirms);
    if (confirms) confirmInfoText->SetText(NameOf(weapon_));
  }
  void Confirm() {
    auto own = ZKUserInfo::GetItemInfoByItemType(weapon_);
    Run(Decide(Awakening::Weapon, weapon_, NameOf(weapon_), own ? std::optional(own->awake) : std::nullopt,
               {.title = 61057, .question = 61048, .gains = 61049}));
  }
  // The flag has no name because the new weapon card is shown in both cases.
  Task<> Take(std::int64_t weapon, bool) override {
    auto answer = co_await asked_.Send(SelectIgnitionAwakenEventReq(weapon));
    if (!answer.came) co_return Close();                     // it may be his already
    if (answer != Errors::S_OK) co_return;
    auto card = New<PBGetNewWeapon>();
    card->newWeaponList = {weapon};
    // Captures the number and not the popup, which is closed just below, long before the player
    // dismisses the card.
    card->onClose = [weapon] {
      auto parts = New<PBEventAwakenIgnitionMain>();
      parts->itemType = weapon;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventAwakenIgnitionMain, parts);
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetNewWeapon, card);
    Close();
  }
  std::int64_t weapon_ = 0;
  bool confirms_ = false;
};

// These names are what the popups are registered under, so they have to stay in step with whatever
// asks for them.
const RegisteredPopup<PopupEventAwakenUnitSelect> unit("PopupEventAwakenUnitSelect");
const RegisteredPopup<PopupEventAwakenIgnitionSelect> weapon("PopupEventAwakenIgnitionSelect");

}  // namespace
