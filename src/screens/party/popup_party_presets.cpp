// Stores the party that is being edited as a preset.
#include "core/request_guard.hpp"
#include "model/operations.hpp"
#include "model/popups/party.hpp"
#include "model/rules/parties.hpp"
#include "screens/party/party_panels.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_types.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;

// Only holds links. The popup below numbers, colours and wires each slot from outside.
class PartyPresetConfirmSlotUI final : public Component {
 public:
  Link<Button> selectBtn{this, "selectBtn"};
  Link<Node> selectObj{this, "selectObj"};
  Link<ZWTMPro> indexText{this, "indexText"};
};
static const Registered<PartyPresetConfirmSlotUI> slot("PartyPresetConfirmSlotUI");

namespace {

// Start opens on slot 1. Choose marks a slot and lets ShowStored draw what its preset holds, and
// Store sends the edited party under that preset's type. The chosen number in chosen_ is what ties
// the three together.
class PopupPartyPresetConfirm final : public PopupOf<PBPartyPresetConfirm> {
 public:
  Link<PartyPresetConfirmSlotUI> slot1UI{this, "slot1UI"}, slot2UI{this, "slot2UI"}, slot3UI{this, "slot3UI"},
      slot4UI{this, "slot4UI"}, slot5UI{this, "slot5UI"}, slot6UI{this, "slot6UI"};
  Link<PartyUnitProfileUI> profile1UI{this, "profile1UI"}, profile2UI{this, "profile2UI"},
      profile3UI{this, "profile3UI"}, profile4UI{this, "profile4UI"}, profile5UI{this, "profile5UI"},
      profile6UI{this, "profile6UI"};
  Link<Node> noneObj{this, "noneObj"};
  Link<Button> cancelBtn{this, "cancelBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  std::array<PartyPresetConfirmSlotUI*, 6> Slots() const {
    return {slot1UI.get(), slot2UI.get(), slot3UI.get(), slot4UI.get(), slot5UI.get(), slot6UI.get()};
  }
  // Slot numbers count from 1 here, as in Start and Choose, and the kind of party being edited
  // decides which preset type a number leads to.
  PartyType PresetOf(int index) const { return DataManagerExtension::GetPartyPresetTypeByIndex(arg->partyType, index); }

  void Start() override {
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Store()); });
    int index = 0;
    for (auto* slot : Slots()) {
      // The increment comes first, so the handler below captures 1 for the first slot. With a
      // preset count of 5, the sixth slot gets 6 <= 5 and is hidden.
      slot->node().SetActive(++index <= DataManagerExtension::GetPartyPresetCount(arg->partyType));
      slot->selectBtn->clicked.SubscribeFirst(0.5, this, [this, index] { Choose(index); });
    }
    Choose(1);
  }
  // Also serves as a refresh: Store calls it again with the same number, so that colours and
  // profiles are read anew.
  void Choose(int chosen) {
    chosen_ = chosen;
    int index = 0;
    for (auto* slot : Slots()) {
      slot->selectObj->SetActive(++index == chosen);
      slot->indexText->SetText(index);
      // The number's colour tells whether something is stored there before the slot is chosen.
      slot->indexText->SetColor(ZKUserInfo::GetPartyInfo(PresetOf(index)) ? StoredPreset : EmptyPreset);
    }
    ShowStored();
  }
  void ShowStored() {
    auto stored = ZKUserInfo::GetPartyInfo(PresetOf(chosen_));
    noneObj->SetActive(!stored);
    // Here index counts from 0, unlike the slot numbers. A party of five leaves the sixth profile
    // hidden, since 5 < 5 fails.
    int index = 0, members = DataManagerExtension::Check6UnitParty(arg->partyType) ? 6 : 5;
    for (auto* profile : {&profile1UI, &profile2UI, &profile3UI, &profile4UI, &profile5UI, &profile6UI}) {
      (*profile)->node().SetActive(stored && index < members);
      // Without a stored party there is nothing to dereference; the profile was just hidden and
      // keeps its old content.
      if (stored) (*profile)->UpdateUI(ExtendedHelper::GetUnitID(*stored, index));
      ++index;
    }
  }
  Task<> Store() {
    constexpr int Stored = 904002;
    auto party = ZKUserInfo::GetPartyInfo(arg->partyType);
    if (!party) co_return;
    // The party ID is overwritten next, so this works on a copy and leaves the edited party under
    // its own type.
    auto preset = CopyInstance(*party);
    preset->PartyID = PresetOf(chosen_);
    // A refused request ends here, with the popup still open and the choice kept.
    if (co_await asked_.Send(SetPartyReq(preset)) != Errors::S_OK) co_return;
    Choose(chosen_);
    auto push = New<PBPush>();
    push->strDesc = Managers::String().GetString(Stored);
    // The popup may be gone by the time the message is closed, so the handle is tested before use.
    push->onClose = [popup = Handle<PopupPartyPresetConfirm>(this)] { if (popup) popup->Close(); };
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPush, push);
  }

  RequestGuard asked_{confirmBtn};
  int chosen_ = 1;
};

}  // namespace

static const RegisteredPopup<PopupPartyPresetConfirm> registered("PopupPartyPresetConfirm", {
    .example = Examples::Of<PBPartyPresetConfirm>([](auto& arg) { arg.partyType = PartyType::Story; })});
