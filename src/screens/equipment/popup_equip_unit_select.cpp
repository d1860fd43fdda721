// Binds a piece of equipment to a unit that its best stat will serve, and asks before something is made that may not
// fit. Neither can be undone.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/items.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_lists.hpp"
#include "state/user_info.hpp"
#include "ui/items/craft_unit.hpp"
#include "ui/items/stat_desc_basic_ui.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// Lets the player bind an item to one of the legend units, and holds two further questions that
// are asked before something is made or bound. Choosing a unit updates the stat and unlocks OK,
// which only opens a confirmation inside the same popup. Confirming sends the request directly if
// the stat has no region or the unit shares it; otherwise a second popup warns first and its
// answer decides. That warning and the crafting question share a base that remembers agreement and
// calls the matching callback when the popup closes.
class PopupEquipUnitSelect final : public PopupOf<PBEquipUnitSelect> {
 public:
  ItemHead head{this};
  Link<StatDescBasicUI> statUI{this, "statUI"};
  Link<UnitInfoScrollView> unitInfoScrollView{this, "unitInfoScrollView"};
  // The lock stands in the place of OK while nobody is chosen.
  Link<Button> closeBtn{this, "closeBtn"}, okBtn{this, "okBtn"}, lockBtn{this, "lockBtn"};

  // The question
  Link<Node> confirmObj{this, "confirmObj"};
  Link<CraftUnitStatSelectUI> unitSelectUI{this, "unitSelectUI"};
  Link<ZWTMPro> selectNameText{this, "selectNameText"};
  Link<Button> confirmBtn{this, "confirmBtn"}, cancelBtn{this, "cancelBtn"};

 private:
  void Start() override {
    constexpr int ChooseFirst = 74602;
    item_ = ZKUserInfo::GetItemInfo(arg->itemUID);
    // Leaves before any button is wired if the item is missing or its head can't be shown. The
    // later handlers rely on this when they dereference item_.
    if (!item_ || !head.Show(item_)) return Close();
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    lockBtn->clicked.SubscribeFirst(0.5, this, [] { ShowPush(ChooseFirst); });
    okBtn->clicked.SubscribeFirst(0.5, this, [this] { AskFirst(); });
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Confirm(); });
    confirmObj->SetActive(false);
    unitInfoScrollView->SetItemList(ZKUserInfo::GetLegendUnits());
    // One of OK and the lock is active at a time: unit 5 shows OK, while 0 or less shows the lock.
    // The stat is drawn again in both cases, so it also has to cope with nobody chosen.
    unitInfoScrollView->selectUnit.Watch(this, [this](int unit) {
      okBtn->node().SetActive(unit > 0);
      lockBtn->node().SetActive(unit <= 0);
      statUI->Init(*item_, unit);
    });
  }
  // Read from the list at each use, so the question, the region check and the request all follow
  // the current selection.
  int Unit() const { return unitInfoScrollView->selectUnit; }

  void AskFirst() {
    confirmObj->SetActive(true);
    unitSelectUI->Init(Unit());
    // Without a row for the unit, the name text keeps what it had.
    if (auto row = DataManager::GetUnitInfo(Unit())) selectNameText->SetStringID(row->nameID);
  }
  void Confirm() {
    auto stat = RegionStatOf(*item_);
    // Nothing to warn of, so the request goes out at once. The cast drops what Run returns, as
    // this method returns nothing.
    if (stat.region == UnitRegionType::None || stat.region == RegionOfUnit(Unit())) return void(Run(Bind()));
    auto warning = New<PBCraftUnitSelect>();
    warning->unitID = Unit();
    warning->regionStatType = {stat.stat, stat.value};
    // The callbacks run when the other popup closes, and this one may be gone by then. The handle
    // is tested first for that reason.
    warning->subjectYes = [self = Handle<PopupEquipUnitSelect>(this)] { if (self) self->Run(self->Bind()); };
    // While the confirmation is open, this only hides it, so No leads back to the choice of a
    // unit.
    warning->subjectNo = [self = Handle<PopupEquipUnitSelect>(this)] { if (self) self->PressBackButton(); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupCraftUnitSelect, warning);
  }
  Task<> Bind() {
    constexpr int Bound = 74687;
    // On any other result the popup and its confirmation stay open, and the player can try again
    // or step back.
    if (co_await asked_.Send(SelectEquipUnitStatReq(arg->itemUID, Unit())) != Errors::S_OK) co_return;
    ShowPush(Bound);
    Close();
  }
  // Steps back one layer at a time: the confirmation first, then the popup.
  void PressBackButton() override {
    if (confirmObj->ActiveSelf()) confirmObj->SetActive(false);
    else Close();
  }
  Ref<ItemData> item_;
  // Stands below confirmBtn, from which it is built, because members are initialised in the order
  // of their declaration.
  RequestGuard asked_{confirmBtn};
};

// The answer is told when the popup has closed.
template <class Arg>
class AnsweredOnClosing : public PopupOf<Arg> {
 public:
  Link<Button> OkBtn{this, "OkBtn"}, CancelBtn{this, "CancelBtn"};

 protected:
  void Start() override {
    OkBtn->clicked.SubscribeFirst(0.5, this, [this] { Agree(); });
    CancelBtn->clicked.SubscribeFirst(0.5, this, [this] { this->PressBackButton(); });
  }
  // The flag is set before Close, since closing leads to the answer and would otherwise take the
  // No branch. An override has to end by calling this.
  virtual void Agree() { agreed_ = true, this->Close(); }
  // Any way of closing that didn't go through Agree counts as No. A callback that wasn't given is
  // skipped.
  void OnClosePopup() override {
    PopupOf<Arg>::OnClosePopup();
    if (auto& answer = agreed_ ? this->arg->subjectYes : this->arg->subjectNo) answer();
  }

 private:
  bool agreed_ = false;
};

// The unit is of another region than the item's stat.
class PopupCraftUnitSelect final : public AnsweredOnClosing<PBCraftUnitSelect> {
 public:
  Link<CraftUnitStatSelectUI> unitSelectUI{this, "unitSelectUI"};
  Link<BaseStatDesc> awakeOrigin{this, "awakeOrigin"};

 private:
  void Start() override {
    // Wires both buttons; without it neither would respond.
    AnsweredOnClosing::Start();
    unitSelectUI->Init(arg->unitID);
    awakeOrigin->Init(arg->regionStatType.first, arg->regionStatType.second);
  }
};

// Who doesn't want to be asked again this week, isn't.
class PopupCraftYesNo final : public AnsweredOnClosing<PBCraftYesNo> {
 public:
  Link<ZWTMPro> textTitle{this, "textTitle"}, textDesc{this, "textDesc"}, textOkBtn{this, "textOkBtn"},
      textCancelBtn{this, "textCancelBtn"};
  Link<Toggle> weekToggle{this, "weekToggle"};

 private:
  void Start() override {
    constexpr int TemplateTitle = 10269, MakeIt = 74478;
    AnsweredOnClosing::Start();
    // With this particular id the title keeps the text it already has.
    if (arg->strName != TemplateTitle) textTitle->SetStringID(arg->strName);
    textOkBtn->SetStringID(arg->strYesBtn);
    textCancelBtn->SetStringID(arg->strNoBtn);
    textDesc->SetStringID(MakeIt);
    textDesc->SetText(arg->craftItemName, arg->craftCount);
  }
  void Agree() override {
    auto week = weekToggle->isOn ? ZKUserInfo::GetSeasonData(SeasonType::Week) : nullptr;
    // Stores the number of the current week rather than a bare flag, so a reader can tell which
    // week the choice was made in. If the season data is missing nothing is stored, though the
    // callback below still receives the toggle's state.
    if (week) Prefs::SetInt(ZKUserInfo::CRAFT_WEEK_KEY, week->seasonCount);
    if (arg->actionWhenClose) arg->actionWhenClose(weekToggle->isOn);
    // Comes last because it closes the popup, so actionWhenClose is called before subjectYes.
    AnsweredOnClosing::Agree();
  }
  // Cancel lands here as well. Even a ticked toggle is reported as false and not stored, and
  // closing then calls subjectNo.
  void PressBackButton() override {
    if (arg->actionWhenClose) arg->actionWhenClose(false);
    Close();
  }
};

static const RegisteredPopup<PopupEquipUnitSelect> unit("PopupEquipUnitSelect", {
    .example = Examples::Of<PBEquipUnitSelect>([](auto& arg) { arg.itemUID = Examples::SwordUID; })});
static const RegisteredPopup<PopupCraftUnitSelect> region(
    "PopupCraftUnitSelect", {.example = Examples::Of<PBCraftUnitSelect>([](auto& arg) {
                               arg.unitID = Examples::Aren, arg.regionStatType = {EStatType::ATK, 45};
                             })});
static const RegisteredPopup<PopupCraftYesNo> craft(
    "PopupCraftYesNo", {.example = Examples::Of<PBCraftYesNo>([](auto& arg) {
                          arg.craftItemName = Managers::String().GetString(DataManager::GetItemName(Examples::Sword));
                          arg.craftCount = 1;
                        })});

}  // namespace
