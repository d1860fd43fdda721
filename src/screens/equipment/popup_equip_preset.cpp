// Sets of equipment: a unit's things are kept under a name, and any unit puts them on at once.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "engine/utf16.hpp"
#include "engine/world/particles.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/items.hpp"
#include "model/rules/items.hpp"
#include "model/rules/texts.hpp"
#include "screens/equipment/unit_panel.hpp"
#include "state/equipment/presets.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// Shows a unit's equipment beside the numbered sets and sends the requests that store, rename or
// put on a set. A press on a set travels from its list item through one of the list's two events
// to the popup, which asks for confirmation and sends the request only after that. Storing over a
// set needs a save mode first, in which stored sets offer to be replaced and not to be worn. A
// stored or renamed set is reported by a server event, which closes the question and builds the
// list again. One kind of slot row draws the unit, the sets and the question alike.
constexpr float NoticeSeconds = 2.5f;
constexpr int LastSlot = int(ItemEquipType::Earring);        // ignition weapons and artifacts are in no set
// The position of a field stands for the slot number that EquipSlotRow passes to Get, so the order
// has to follow ItemEquipType. A field moved here would show its item in another slot.
constexpr Numbered presetFields{&EquipPresetData::weapon, &EquipPresetData::helmet, &EquipPresetData::armor,
                                &EquipPresetData::gloves, &EquipPresetData::boots,  &EquipPresetData::necklace,
                                &EquipPresetData::ring,   &EquipPresetData::earring};

std::string UsualName(int presetID) {
  constexpr int Unnamed = 41221;
  return Format(Managers::String().GetString(Unnamed), presetID);
}
// Falls back to the numbered name both for a set that isn't stored and for one stored without a
// name. That is why clearing a name brings the usual one back.
std::string NameOf(int presetID) {
  auto preset = ZKUserInfo::GetEquipPreset(presetID);
  return preset && !preset->presetName.empty() ? std::string(preset->presetName) : UsualName(presetID);
}

// A moment that is seen and heard
void Celebrate(const Link<Particles>& effect, const Setting<Ref<AudioClip>>& sound) {
  if (effect) {
    // The node may have been switched off, as a set's Init does with its effect, so it is
    // activated before playing.
    effect->node().SetActive(true);
    effect->Play();
  }
  if (sound.value) Managers::Sound().Play(sound, Define::Sound::Effect);
}

}  // namespace

// Eight things side by side. A tap tells more about one.
class EquipSlotRow final : public Component {
 public:
  Link<EquipItemSlotUI> origin{this, "origin"};

  // Without a unit each slot gets 0, so the row is emptied and doesn't keep the things of the last
  // one. The version for sets does the same.
  void Show(const Ref<UnitData>& unit) {
    Fill([&](int slot) { return unit ? ExtendedHelper::GetEquipItemUID(*unit, ItemEquipType(slot)) : 0; });
  }
  void Show(const Ref<EquipPresetData>& preset) {
    Fill([&](int slot) { return preset ? presetFields.Get(*preset, slot) : 0; });
  }

 private:
  void Fill(const std::function<std::int64_t(int)>& itemIn) {
    // The slots are made on the first call only; later calls just fill them again, so each button
    // is wired once.
    if (slots_.size() == 0) {
      slots_.Clear();
      for (int slot = 1; slot <= LastSlot; ++slot) {
        auto& shown = slots_.Add();
        places_.push_back(&shown);
        // The slot is captured and not its item: SelectUID is read on the tap and so names
        // whatever the slot holds by then.
        shown.node().GetOrAdd<Button>().clicked.Subscribe(
            this, [&shown] { Explain(ZKUserInfo::GetItemInfo(shown.SelectUID)); });
      }
    }
    // Slots are numbered from 1 and the vector from 0, so slot 1 is found at index 0.
    for (int slot = 1; slot <= LastSlot; ++slot)
      places_[std::size_t(slot - 1)]->Init(ItemEquipType(slot), itemIn(slot));
  }
  static void Explain(const Ref<ItemData>& item) {
    // A tap on an empty slot finds no item and does nothing.
    if (!item) return;
    auto arg = New<PBDetailToolTipCommon>();
    arg->itemData = item;
    arg->itemType = item->ItemType;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDetailToolTipCommon, arg);
  }
  Copies<EquipItemSlotUI> slots_{origin};
  std::vector<EquipItemSlotUI*> places_;
};
static const Registered<EquipSlotRow> row("EquipSlotRow");

// A set -----------------------------------------------------------------------------------------

class EquipPresetScrollViewItem final : public BaseScrollViewItem<int> {
 public:
  Link<InputField> inputName{this, "inputName"};
  Link<Button> editNameBtn{this, "editNameBtn"}, equipBtn{this, "equipBtn"}, updateBtn{this, "updateBtn"},
      addBtn{this, "addBtn"};
  Link<EquipSlotRow> equipList{this, "equipList"};
  Link<Particles> savedEffect{this, "savedEffect", Optional};
  Setting<Ref<AudioClip>> saveSFX{this, "saveSFX"};
  int presetID = -1;

  void Init(const int& preset, int) override {
    presetID = preset;
    // Null when nothing is stored under this number. It has to be read before the name and the
    // buttons, which both depend on it.
    stored_ = ZKUserInfo::GetEquipPreset(preset);
    // The usual name is only the hint behind an empty field, so it is seen without being taken for
    // a name that was entered.
    if (auto* hint = inputName->placeholder->node().Get<Label>()) hint->text = UsualName(preset);
    ResetName();
    equipList->Show(stored_);
    if (savedEffect) savedEffect->node().SetActive(false);
    SetSaveMode(false);
  }
  void PlaySavedEffect() { Celebrate(savedEffect, saveSFX); }
  // Exactly one of the three buttons is visible: a stored set offers equipping, or updating while
  // saving, and an empty one offers adding in both modes. Only a stored set can be renamed.
  void SetSaveMode(bool saving) {                            // what there is can be replaced then
    equipBtn->node().SetActive(stored_ && !saving);
    updateBtn->node().SetActive(stored_ && saving);
    addBtn->node().SetActive(!stored_);
    editNameBtn->node().SetActive(bool(stored_));
  }
  void SetUnitSelect(bool chosen) {                          // without a unit a press only tells that one is missing
    for (auto* button : {&equipBtn, &updateBtn, &addBtn})
      SetOpacity((*button)->node().GetOrAdd<CanvasGroup>(), chosen ? 1 : 0.5f);
  }

 private:
  void Start() override {
    // The field accepts input only between a press on the edit button and the end of that edit.
    inputName->interactable = false;
    editNameBtn->clicked.SubscribeFirst(0.5, this, [this] {
      inputName->interactable = true;
      inputName->Focus();
    });
    // Text set by the code while the field isn't focused is left alone. Cutting a name changes the
    // text and leads here again, but the shorter name then passes the test.
    inputName->text.Changed().Subscribe(this, [this](auto&) { if (inputName->IsFocused()) CheckWidth(); });
    inputName->ended.Subscribe(this, [this](auto&) {
      inputName->interactable = false;
      SetName();
    });
  }
  void ResetName() { inputName->text.Set(stored_ ? std::string(stored_->presetName) : ""); }
  static int Widest() { return int(DataManager::GetConstValue(ConstDefType::EquipPresetNameTextCount)); }

  // Too wide a name is cut before the character that reaches the limit.
  void CheckWidth() {
    auto& name = inputName->text.Get();
    if (Extension::CountDbString(name) <= Widest()) return;
    std::size_t fits = 0;
    // If the limit were 12 and each character counted 1, a name of 12 would pass the test above,
    // while one of 13 would stop at the 12th character and keep 11. The step goes by whole
    // characters, so that the cut doesn't fall inside one of several bytes.
    for (std::size_t at = 0; at < name.size(); fits = at) {
      engine::NextCharacter(name, at);
      if (Extension::CountDbString(std::string_view(name).substr(0, at)) >= Widest()) break;
    }
    // Each further key can lead here again, so no second notice is shown while one is up.
    if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupPush)) ShowPush(WrongWidth, NoticeSeconds);
    inputName->text.Set(std::string(name.substr(0, fits)));
  }
  void SetName() {
    constexpr int WrongCharacters = 41250;
    auto name = inputName->text.Get();
    // A set that isn't stored has no name to change, and an edit that changed nothing needs no
    // request.
    if (!stored_ || name == stored_->presetName) return;
    // True for an empty name too, since the search then finds nothing either.
    bool blank = name.find_first_not_of(' ') == std::string::npos;
    int width = Extension::CountDbString(name);
    // A blank name skips the other tests and is sent as an empty one, which NameOf replaces by the
    // usual name. Any other must have allowed characters and a width from 2 up to the limit, both
    // included.
    int refusal = blank                                ? 0
                  : !Extension::CheckSpecialChar(name) ? WrongCharacters
                  : width < 2 || width > Widest()      ? WrongWidth
                                                       : 0;
    if (!refusal) return Run(Rename(blank ? "" : name));
    ShowPush(refusal, NoticeSeconds);
    ResetName();
  }
  Task<> Rename(std::string name) {
    // The same request as in Keep, filled the other way round: here a name and -1 for the unit,
    // there an empty name and a unit. If it fails, the field returns to the stored name.
    if (co_await asked_.Send(SetEquipPresetDataReq(presetID, name, -1)) != Errors::S_OK) ResetName();
  }
  static constexpr int WrongWidth = 41251;
  Ref<EquipPresetData> stored_;
  RequestGuard asked_{editNameBtn};
};
class EquipPresetScrollView final : public BaseScrollView<EquipPresetScrollViewItem, int> {
 public:
  Event<int> selectEquipPreset, selectSavePreset;

 private:
  void InitFirstItem(EquipPresetScrollViewItem& item) override {
    // The number is read when the button is pressed, because the same list item can be given
    // another set by Init.
    item.equipBtn->clicked.Subscribe(this, [this, &item] { selectEquipPreset.Fire(item.presetID); });
    // Filling an empty set and replacing a stored one go the same way from here on.
    for (auto* button : {&item.updateBtn, &item.addBtn})
      (*button)->clicked.Subscribe(this, [this, &item] { selectSavePreset.Fire(item.presetID); });
  }
};
static const Registered<EquipPresetScrollViewItem> item("EquipPresetScrollViewItem");
static const Registered<EquipPresetScrollView> list("EquipPresetScrollView");

// The question before one is put on or stored: the things that it is about
class EquipPresetUpdateConfirmUI final : public Component {
 public:
  Link<ZWTMPro> txtDesc{this, "txtDesc"};
  Link<EquipSlotRow> presetEquipmentList{this, "presetEquipmentList"};
  Link<Button> confirmBtn{this, "confirmBtn"}, cancelBtn{this, "cancelBtn"};

  // A template because the things can belong to a unit or to a stored set; EquipSlotRow has a Show
  // for each.
  template <class Owner>
  void Show(int question, int presetID, const Ref<Owner>& things, std::function<void()> agreed) {
    agreed_ = std::move(agreed);
    txtDesc->SetStringID(question);
    txtDesc->SetText(NameOf(presetID));
    presetEquipmentList->Show(things);
    node().SetActive(true);
  }

 private:
  void Start() override {
    // Agreeing doesn't hide the question. That is left to the answer from the server, so after a
    // failure it is still open for another try.
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { agreed_(); });
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { node().SetActive(false); });
  }
  std::function<void()> agreed_;
};
static const Registered<EquipPresetUpdateConfirmUI> question("EquipPresetUpdateConfirmUI");

// The screen ------------------------------------------------------------------------------------

namespace {

class PopupEquipPreset final : public PopupOf<PBEquipPrest> {
 public:
  Link<Button> backBtn{this, "backBtn"}, saveBtn{this, "saveBtn"};
  Link<UnitInfoScrollView> unitScrollView{this, "unitScrollView"};
  Link<ResourceIconUI> selectedUnitImg{this, "selectedUnitImg"};
  Link<EquipSlotRow> selectedUnitEquipList{this, "selectedUnitEquipList"};
  Link<Particles> equipEffect{this, "equipEffect", Optional};
  Setting<Ref<AudioClip>> equipSFX{this, "equipSFX"};
  Link<EquipPresetScrollView> presetScrollView{this, "presetScrollView"};
  Link<EquipPresetUpdateConfirmUI> presetUpdateConfirmUI{this, "presetUpdateConfirmUI"};
  Link<Node> unitNotSelectedNotice{this, "unitNotSelectedNotice"},
      presetNotSelectedNotice{this, "presetNotSelectedNotice"};

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    saveBtn->clicked.SubscribeFirst(0.5, this, [this] { if (HasUnit()) SetSaveMode(true); });
    presetScrollView->selectEquipPreset.Subscribe(this, [this](int preset) { if (HasUnit()) AskToWear(preset); });
    presetScrollView->selectSavePreset.Subscribe(this, [this](int preset) { if (HasUnit()) AskToStore(preset); });
    unitScrollView->KeepSelectedInView();
    unitScrollView->selectUnit.Changed().Subscribe(this, [this](int unitID) {
      if (unitID > 0) arg->unitUID = unitID;  // so that he is found again where this opens anew
      ShowUnit();
    });
    ZKUserInfo::my.OnChangeUnit.SubscribeMerged(this, [this](int) { FillUnits(), ShowUnit(); });
    Managers::Server().Events().OnSetEquipPresetDataAck.Subscribe(this, [this](auto& presets) { TellStored(presets); });
    for (auto* part : {unitNotSelectedNotice.get(), &presetUpdateConfirmUI->node()}) part->SetActive(false);
    // The sets are listed before ShowUnit runs, which dims or lights the buttons of the items in
    // that list.
    ShowPresets();
    FillUnits();
    // Selected after the units are listed, so that the list already holds the one to find.
    if (arg->unitUID > 0) unitScrollView->selectUnit.Set(arg->unitUID);
    ShowUnit();
  }

  // Looked up on each call, so the callers get the present data and null when nobody is selected.
  Ref<UnitData> Unit() const { return ZKUserInfo::GetUnitInfo(unitScrollView->selectUnit); }
  // More than a test: without a unit it shows the notice and leaves the save mode, and with one it
  // hides the notice. Each action on a set passes through here first.
  bool HasUnit() {
    unitNotSelectedNotice->SetActive(!Unit());
    if (!Unit()) SetSaveMode(false);
    return bool(Unit());
  }
  void FillUnits() {                                         // the player may be looking further down
    auto units = ZKUserInfo::GetUnitRarityOrderByDescending();
    auto same = [](auto& unit, auto& item) { return unit->UnitID == item->info->UnitID; };
    // Compares the UnitIDs in order and replaces the list only when they differ, so an update of
    // the same units doesn't move it.
    if (!std::ranges::equal(units, unitScrollView->GetItem(), same)) unitScrollView->SetItemList(units);
  }
  void ShowUnit() {
    auto unit = Unit();
    for (auto& preset : presetScrollView->GetItem()) preset->SetUnitSelect(bool(unit));
    selectedUnitImg->node().SetActive(bool(unit));
    selectedUnitEquipList->Show(unit);
    // Without a unit the row above is already emptied. The notice isn't shown here but by HasUnit,
    // once the player tries something.
    if (!unit) return;
    selectedUnitImg->Init(ExtendedHelper::GetUnitItemTypeNum(*unit));
    unitNotSelectedNotice->SetActive(false);
  }
  void ShowPresets() {
    std::vector<int> presets;
    // Lists each number from 1 to the limit, stored or not, so that empty sets can be chosen for
    // storing.
    for (int preset = 1; preset <= DataManager::GetConstValue(ConstDefType::MaxEquipPresetCount); ++preset)
      presets.push_back(preset);
    presetScrollView->SetItemList(presets);
    SetSaveMode(false);
  }
  void SetSaveMode(bool on) {
    saving_ = on;
    saveBtn->node().SetActive(!on);
    presetNotSelectedNotice->SetActive(on);
    for (auto& preset : presetScrollView->GetItem()) preset->SetSaveMode(on);
  }

  void AskToWear(int preset) {
    constexpr int Wear = 41239;
    presetUpdateConfirmUI->Show(Wear, preset, ZKUserInfo::GetEquipPreset(preset),
                                [this, preset] { Run(PutOn(preset)); });
  }
  void AskToStore(int preset) {
    constexpr int Store = 41224;
    // The mode ends as soon as a set is picked, so cancelling the question leads back to the
    // normal buttons. The question shows what the unit wears now, as that is what would be stored.
    SetSaveMode(false);
    presetUpdateConfirmUI->Show(Store, preset, Unit(), [this, preset] { Keep(preset); });
  }
  Task<> PutOn(int preset) {
    // Checked again, because the unit or the set may have changed while the question was open.
    if (!Unit() || !ZKUserInfo::IsSavedEquipPreset(preset)) co_return;
    if (co_await asked_.Send(UnitItemEquipPresetMountReq(Unit()->UnitID, preset)) != Errors::S_OK) co_return;
    presetUpdateConfirmUI->node().SetActive(false);
    Celebrate(equipEffect, equipSFX);
  }
  void Keep(int preset) {
    if (Unit()) asked_.Send(SetEquipPresetDataReq(preset, "", Unit()->UnitID));
  }
  void TellStored(const List<int>& presets) {                // or renamed
    constexpr int Stored = 41240;
    presetUpdateConfirmUI->node().SetActive(false);
    // Before the effects, because building the list runs Init on the items, which switches their
    // effects off.
    ShowPresets();
    for (int preset : presets) {
      for (auto& item : presetScrollView->GetItem()) if (item->presetID == preset) item->PlaySavedEffect();
      ShowPush(Format(Managers::String().GetString(Stored), NameOf(preset)), NoticeSeconds);
    }
  }

  // Each press takes back one thing, in this order: the question, the save mode, the notice, and
  // at last the popup itself.
  void PressBackButton() override {
    if (presetUpdateConfirmUI->node().ActiveSelf()) presetUpdateConfirmUI->node().SetActive(false);
    else if (saving_) SetSaveMode(false);
    else if (unitNotSelectedNotice->ActiveSelf()) unitNotSelectedNotice->SetActive(false);
    else Close();
  }
  RequestGuard asked_{this};
  bool saving_ = false;                                      // the next tap on a set replaces it
};

static const RegisteredPopup<PopupEquipPreset> registered(
    "PopupEquipPreset", {.example = Examples::Of<PBEquipPrest>([](auto& arg) { arg.unitUID = Examples::Aren; })});

}  // namespace
