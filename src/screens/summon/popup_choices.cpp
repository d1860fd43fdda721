// What the player decides before and after a draw: whom or what a banner features, which five it may bring, and which
// of them a ticket becomes. Companions and weapons differ only in their texts.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/summon.hpp"
#include "ui/items/choice_candidates.hpp"
#include "ui/items/featured_item.hpp"
#include "screens/summon/pick_slots.hpp"
#include "state/summon/banners.hpp"
#include "state/units/unit_catalogue.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"

using namespace Defines;

// Numbers of texts. SetStringID and ShowPush take them as they are; the two AskTake texts go
// through GetString, since a name must be filled in first.
constexpr int AskFeatureUnit = 934131, AskFeatureWeapon = 934132, FillAllPlaces = 70571, AlreadyChosen = 70600,
              AllPlacesTaken = 70599, ChooseCompanionTitle = 70236, ChooseWeaponTitle = 70241, OnePickJoins = 70237,
              OnePickIsYours = 70242, NoPicksYet = 934148, AskTakeUnit = 70791, AskTakeWeapon = 70834;

namespace {

// A template argument below, so the choice of texts, and of the type that a multiple choice sends,
// is fixed when each popup is compiled.
enum class Kind { Unit, Weapon };

// One that the banner features ---------------------------------------------------------------------------

template <Kind kind>
class PopupGachaSelect final : public PopupOf<PBGachaSelectItem> {
  static constexpr int ChooseFirst = kind == Kind::Unit ? 61052 : 61051;

 public:
  Link<ChoiceCandidates> candidates{this, "candidates"};
  Link<FeaturedItem> featured{this, "featured"};
  Link<UIOpenAni> selectAni{this, "selectAni"}, scrollOpenAni{this, "scrollOpenAni"};  // of the chosen, and of the list
  Link<Node> noneSelectObj{this, "noneSelectObj"};
  Link<ZWTMPro> selectInfoText{this, "selectInfoText"}, confirmInfoText{this, "confirmInfoText"};
  Link<Button> cancleBtn{this, "cancleBtn"}, selectBtn{this, "selectBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  // Two steps, choosing and confirming. The list is filled before Choose(0) marks in it and shows
  // that nothing is chosen yet. ShowStep(false) is called only here, so no button of the second
  // step leads back to the first.
  void Start() override {
    cancleBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    // The second step opens only with a choice made, so ShowStep(true) and Save work with an item
    // other than 0.
    selectBtn->clicked.SubscribeFirst(1, this,
                                      [this] { chosen_ ? ShowStep(true) : ShowPush(ChooseFirst, PushState::DOWN); });
    confirmBtn->clicked.SubscribeFirst(1, this, [this] { Run(Save()); });
    candidates->OnItemClick.Subscribe(this, [this](ChoiceCandidate* item) { Choose(item->itemType); });
    candidates->Show(arg->gachaType);
    Choose(0);
    ShowStep(false);
  }
  // Takes 0 for no choice: the placeholder shows, the featured item is hidden, and the early
  // return keeps 0 from reaching FeaturedItem::Show.
  void Choose(std::int64_t item) {
    chosen_ = item;
    candidates->Mark({item});
    noneSelectObj->SetActive(!item);
    featured->node().SetActive(item);
    if (!item) return;
    featured->Show(item);
    selectAni->StartPlay();
  }
  void ShowStep(bool confirms) {
    if (confirms) Run(candidates->GiveWay(featured->node().Parent()));
    else scrollOpenAni->StartPlay();
    selectBtn->node().SetActive(!confirms);
    selectInfoText->node().SetActive(!confirms);
    confirmBtn->node().SetActive(confirms);
    confirmInfoText->node().SetActive(confirms);
    if (!confirms) return;
    // Empty for a unit, and perhaps for a weapon, too. The same test then picks the text and its
    // arguments, which must match: the name alone for AskFeatureUnit, wearer and name for
    // AskFeatureWeapon. A weapon without a wearer is thus asked about like a unit.
    auto wearer = kind == Kind::Weapon ? WhoWears(chosen_) : "";
    confirmInfoText->SetStringID(wearer.empty() ? AskFeatureUnit : AskFeatureWeapon);
    wearer.empty() ? confirmInfoText->SetText(NameOf(chosen_)) : confirmInfoText->SetText(wearer, NameOf(chosen_));
  }
  Task<> Save() {
    // Closes only on success. After an error the popup stays at the confirming step with chosen_
    // unchanged, so the player can press again.
    if (co_await saves_.Send(SelectChoiceGachaItemReq(arg->gachaType, chosen_)) == Errors::S_OK) Close();
  }
  std::int64_t chosen_ = 0;
  // Members are built in the order of their declaration, so the guard must stay below the button
  // that it is given.
  RequestGuard saves_{confirmBtn};
};

// Several that its legends may become ---------------------------------------------------------------------

template <Kind kind, class Arg>
class PopupGachaMultiSelect final : public PopupOf<Arg> {
 public:
  Link<EventMultiPreviewScrollView> selectPreviewScrollView{this, "selectPreviewScrollView"};
  Link<ChoiceCandidates> candidates{this, "candidates"};
  Link<Button> selectCancelBtn{this, "selectCancelBtn"}, selectBtn{this, "selectBtn"};
  Link<Button> confirmCancelBtn{this, "confirmCancelBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  // picks_ starts with what is saved for the banner, or empty if the table has no such banner. The
  // handlers change picks_ and then redraw both lists from it; nothing is sent before Save.
  void Start() override {
    if (auto banner = Tables().GachaInfo.Find(&GachaInfoScript::gachaType, int(this->arg->gachaType)))
      picks_ = GetPicks(*banner);
    // From here on picks_ holds real picks only, so its size can be compared with Places(). The
    // zeros for empty places are added again just for display.
    std::erase(picks_, 0);
    selectCancelBtn->clicked.SubscribeFirst(0.5, this, [this] { this->Close(); });
    // At least as many, not exactly as many: saved picks that outnumber the places still count as
    // complete.
    selectBtn->clicked.SubscribeFirst(0.5, this,
                                      [this] { picks_.size() >= Places() ? ShowStep(true) : ShowPush(FillAllPlaces); });
    confirmCancelBtn->clicked.SubscribeFirst(0.5, this, [this] { ShowStep(false); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { this->Run(Save()); });
    candidates->OnItemClick.Subscribe(this, [this](ChoiceCandidate* item) { Add(item->itemType); });
    // A click on a filled place takes the pick out. An empty place has 0, which isn't in picks_,
    // so erase returns 0 and nothing is redrawn. The places stay visible while confirming, hence
    // the test of confirms_.
    selectPreviewScrollView->OnItemClick.Subscribe(this, [this](EventMultiPreviewScrollViewItem* place) {
      if (!confirms_ && std::erase(picks_, place->itemType)) ShowPicks();
    });
    candidates->Show(int(this->arg->gachaType));
    ShowPicks();
    ShowStep(false);
  }
  static std::size_t Places() {
    return std::size_t(DataManager::GetConstValue(ConstDefType::MultiSelectGachaMaxCount));
  }
  // The test for a duplicate comes first: with all places full, a click on an item already picked
  // says AlreadyChosen, not AllPlacesTaken.
  void Add(std::int64_t item) {
    if (std::ranges::find(picks_, item) != picks_.end()) return ShowPush(AlreadyChosen);
    if (picks_.size() >= Places()) return ShowPush(AllPlacesTaken);
    // New picks go to the end, and a removal closes the gap. With five places, taking B out of A,
    // B, C shows A, C and three empty places; the next pick becomes the third.
    picks_.push_back(item);
    ShowPicks();
  }
  // Called after each change of picks_, so that the places and the marks among the candidates
  // agree.
  void ShowPicks() {
    selectPreviewScrollView->SetPreviewItemList(picks_);
    candidates->Mark(picks_);
  }
  void ShowStep(bool confirms) {
    confirms_ = confirms;
    candidates->node().SetActive(!confirms);
    // The loops go over pointers, because a braced list of the links themselves would copy them.
    for (auto* button : {&selectCancelBtn, &selectBtn}) (*button)->node().SetActive(!confirms);
    for (auto* button : {&confirmCancelBtn, &confirmBtn}) (*button)->node().SetActive(confirms);
  }
  // Asks once more before sending. Any answer but Yes, or an error from the server, leaves the
  // popup at the confirming step with the picks intact, and confirmCancelBtn still leads back to
  // choosing.
  Task<> Save() {
    if (co_await Ask(kind == Kind::Unit ? 70232 : 70235) != Answer::Yes) co_return;
    auto type = kind == Kind::Unit ? GachaResultItemType::SelectUnit : GachaResultItemType::SelectIgnitionWeapon;
    if (co_await saves_.Send(SelectMultiSelectGachaReq(int(this->arg->gachaType), type, List<std::int64_t>(picks_))) ==
        Errors::S_OK)
      this->Close();
  }
  std::vector<std::int64_t> picks_;
  bool confirms_ = false;
  // The guard is given both buttons of the confirming step, since confirmCancelBtn could otherwise
  // change the step while the picks are being sent.
  RequestGuard saves_{confirmBtn, confirmCancelBtn};
};

// What a ticket becomes -----------------------------------------------------------------------------------

class PopupGachaResultSelect final : public PopupOf<PBGachaResultSelect> {
 public:
  Link<ZWTMPro> titleTxt{this, "titleTxt"}, descTxt{this, "descTxt"};
  Link<EventMultiPreviewScrollView> scrollView{this, "scrollView"};
  Link<Button> laterBtn{this, "laterBtn"}, confirmBtn{this, "confirmBtn"};

  // The one place that decides about leaving; laterBtn comes here as well. A request under way
  // blocks it silently, and without leave the player is told to choose first.
  void PressBackButton() override {
    if (asked_.Waiting()) return;
    mayLeave_ ? Close() : ShowPush(ChooseFirst);
  }

 private:
  static constexpr int ChooseFirst = 70795;
  void Start() override {
    bool units = arg->itemType == ItemType::Unit;
    titleTxt->SetStringID(units ? ChooseCompanionTitle : ChooseWeaponTitle);
    descTxt->SetStringID(units ? OnePickJoins : OnePickIsYours);
    auto banner = Tables().GachaInfo.Find(&GachaInfoScript::gachaType, arg->gachaType);
    // A banner that isn't in the table is treated like one without picks, so the popup can still
    // be left.
    auto picks = banner ? GetPicks(*banner) : std::vector<std::int64_t>();
    // The list gets a copy by value. The zeros that it adds don't reach picks, and picks.empty()
    // below keeps its meaning.
    scrollView->SetPreviewItemList(picks);
    LetLeave(picks.empty());
    if (picks.empty()) {
      descTxt->SetStringID(NoPicksYet);                          // where they are made
      ShowPush(ChooseFirst);
    }
    // A click on an empty place sets chosen_ back to 0, and Take then asks for a choice again.
    scrollView->OnItemClick.Subscribe(this, [this](EventMultiPreviewScrollViewItem* place) {
      chosen_ = place->itemType;
      scrollView->Select(place);
    });
    laterBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Take()); });
  }
  // The ticket must become something now, unless that can't be: then it stays for another time.
  void LetLeave(bool may) {
    // The flag rules the back button and the node shows laterBtn; both are set together so that
    // they can't disagree.
    mayLeave_ = may;
    laterBtn->node().SetActive(may);
  }
  // Ends early without a choice or without a Yes. A successful request closes the popup; a failed
  // one grants leave, or the player would be held here by a ticket that can't be redeemed at the
  // moment.
  Task<> Take() {
    if (!chosen_) co_return ShowPush(ChooseFirst);
    auto question = New<PBYesNo>();
    question->strDesc = Format(
        Managers::String().GetString(arg->itemType == ItemType::Unit ? AskTakeUnit : AskTakeWeapon), NameOf(chosen_));
    if (co_await Ask(question) != Answer::Yes) co_return;
    if (co_await asked_.Send(ConfirmMultiSelectGachaReq(arg->gachaType, chosen_)) == Errors::S_OK) Close();
    else LetLeave(true);
  }
  std::int64_t chosen_ = 0;
  bool mayLeave_ = false;
  RequestGuard asked_{confirmBtn, laterBtn};
};

// The pairs of the summon that can be drawn again and again --------------------------------------------------

class SelectiveSummonScrollViewItem final : public BaseScrollViewItem<Ref<GachaSelectInfoScript>> {
 public:
  Link<ZWTMPro> characterText{this, "characterText"}, ignitionText{this, "ignitionText"};
  Link<Node> grayBg{this, "grayBg"}, darkBg{this, "darkBg"};  // by turns
  void Init(const Ref<GachaSelectInfoScript>& pair, int index) override {
    // Rows count from 0, so the first is dark, the second gray, the third dark again.
    grayBg->SetActive(index % 2);
    darkBg->SetActive(index % 2 == 0);
    characterText->SetPlain(NameOf(pair->item1ID));
    ignitionText->SetPlain(NameOf(pair->item2ID));
  }
};
class SelectiveSummonScrollView final
    : public BaseScrollView<SelectiveSummonScrollViewItem, Ref<GachaSelectInfoScript>> {};

class PopupSelectiveSummonList final : public PopupOf<PBSelectiveSummonList> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<SelectiveSummonScrollView> scrollView{this, "scrollView"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    scrollView->SetItemList(Tables().GachaSelectInfo.All(&GachaSelectInfoScript::gachaType, arg->gachaType));
  }
};

// Makes an example argument for a popup, with gachaType set to the given banner. As a template
// argument, banner can be used in the lambda without a capture.
template <class Arg, int banner>
constexpr auto OfBanner = Examples::Of<Arg>([](auto& arg) { arg.gachaType = banner; });

using PopupGachaSelectUnit = PopupGachaSelect<Kind::Unit>;
using PopupGachaSelectWeapon = PopupGachaSelect<Kind::Weapon>;
using PopupGachaMultiSelectUnit = PopupGachaMultiSelect<Kind::Unit, PBGachaMultiSelectUnit>;
using PopupGachaMultiSelectWeapon = PopupGachaMultiSelect<Kind::Weapon, PBGachaMultiSelectWeapon>;
// The two single choices share one argument type and differ in Kind, name and example banner: 201
// for units, 202 for weapons.
static const RegisteredPopup<PopupGachaSelectUnit> unit(
    "PopupGachaSelectUnit", {.example = OfBanner<PBGachaSelectItem, 201>});
static const RegisteredPopup<PopupGachaSelectWeapon> weapon(
    "PopupGachaSelectWeapon", {.example = OfBanner<PBGachaSelectItem, 202>});
// Unlike the single choices, these two have an argument type each, which is why
// PopupGachaMultiSelect takes Arg as a parameter.
static const RegisteredPopup<PopupGachaMultiSelectUnit> units(
    "PopupGachaMultiSelectUnit", {.example = OfBanner<PBGachaMultiSelectUnit, 401>});
static const RegisteredPopup<PopupGachaMultiSelectWeapon> weapons(
    "PopupGachaMultiSelectWeapon", {.example = OfBanner<PBGachaMultiSelectWeapon, 402>});
static const RegisteredPopup<PopupGachaResultSelect> ticket(
    "PopupGachaResultSelect", {.example = OfBanner<PBGachaResultSelect, 401>});
static const Registered<SelectiveSummonScrollViewItem> pair("SelectiveSummonScrollViewItem");
static const Registered<SelectiveSummonScrollView> pairs("SelectiveSummonScrollView");
static const RegisteredPopup<PopupSelectiveSummonList> list(
    "PopupSelectiveSummonList", {.example = OfBanner<PBSelectiveSummonList, 301>});

}  // namespace
