// A pet at a glance: its stats, its jewels, and whether a party takes it along.
#include "core/request_guard.hpp"
#include "model/operations.hpp"
#include "model/popups/common.hpp"
#include "model/popups/pets.hpp"
#include "state/content_open.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "state/pets/pets.hpp"
#include "ui/pets/pet_card.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/tip_at.hpp"
#include "ui/widgets/item_icon.hpp"

using Define::EPOPUP_TYPE, Defines::ItemRarity;

// Start fills the card first, because the sockets and the party buttons rely on its petID and
// owned. The party buttons change nothing locally: they send a changed copy of the party and then
// close the popup.
class PopupPetEquipInfo final : public PopupOf<PBPetEquipInfo> {
 public:
  PetCard card{this};
  Link<ResourceIconUI> heroIcon{this, "heroIcon"}, legendIcon{this, "legendIcon"};
  Link<Button> heroBtn{this, "heroBtn"}, legendBtn{this, "legendBtn"};
  Link<Node> heroLockObj{this, "heroLockObj"}, legendLockObj{this, "legendLockObj"};
  Link<Button> equipBtn{this, "equipBtn"}, releaseBtn{this, "releaseBtn"}, openBtn{this, "openBtn"};
  Link<Button> closeBtn{this, "closeBtn"}, closeFullBtn{this, "closeFullBtn"};

 private:
  void Start() override {
    // Wired before the check below, and each button is optional in the layout.
    for (auto* button : {&closeBtn, &closeFullBtn})
      if (*button) (*button)->clicked.Subscribe(this, [this] { PressBackButton(); });
    // Without a pet that the card can show, the popup closes and nothing further is wired.
    if (!arg->itemInfo || !card.Show(*arg->itemInfo)) return Close();
    card.KeepTime();
    ShowSocket(ItemRarity::Hero, *heroIcon, *heroBtn, *heroLockObj);
    ShowSocket(ItemRarity::Legend, *legendIcon, *legendBtn, *legendLockObj);
    ShowParty();
    openBtn->clicked.SubscribeFirst(3, this, [this] { OpenPets(); });
  }

  void ShowSocket(ItemRarity rarity, ResourceIconUI& icon, Button& button, Node& lock) {
    bool open = ZKUserInfo::IsSocketOpen(*arg->itemInfo, rarity);
    // A closed socket is never asked for its jewel. Closed and empty sockets both leave the icon
    // hidden and the button dead; only the lock tells them apart.
    auto jewel = open ? ZKUserInfo::GetItemInfo(ZKUserInfo::GetEquipedJewelSocket(card.petID, rarity)) : nullptr;
    lock.SetActive(!open);
    icon.node().SetActive(bool(jewel));
    button.interactable = bool(jewel);
    if (!jewel) return;
    icon.Init(jewel->ItemType);
    // The UID is copied into the handler, since the local jewel reference ends with this method.
    button.clicked.SubscribeFirst(0.5, this, [&button, uid = jewel->ItemUID] {
      auto tooltip = New<PBToolTipTouchOff>();
      tooltip->type = Define::ETOOLTIP_TYPE::PopupPetJewelTooltip;
      tooltip->itemUID = uid;
      ShowTipAt(button.node(), tooltip);
    });
  }

  void ShowParty() {
    // A party type of -1 means that the popup was opened without a party, so neither party button
    // appears.
    bool forParty = int(arg->partyType) != -1;
    auto party = forParty ? ZKUserInfo::GetPartyInfo(arg->partyType) : nullptr;
    bool inIt = party && party->PetID == card.petID;
    equipBtn->node().SetActive(forParty && card.owned && !inIt);
    releaseBtn->node().SetActive(inIt);
    equipBtn->clicked.Subscribe(this, [this] { Run(Take(card.petID)); });
    releaseBtn->clicked.Subscribe(this, [this] { Run(Take(0)); });
  }
  Task<> Take(int pet) {  // 0: none
    auto party = ZKUserInfo::GetPartyInfo(arg->partyType);
    // The party is read again at the tap, as it may have changed since the popup opened. With pet
    // 12 on the card, Take(12) does nothing if 12 is already in, and Take(0) does nothing if the
    // party now has 7, so another pet is never removed.
    if (!party || party->PetID == pet || (!pet && party->PetID != card.petID)) co_return;
    // The request is built on a copy, so the party held in the player's state stays untouched
    // while the server decides.
    auto changed = CopyInstance(*party);
    changed->PetID = pet;
    co_await asked_.Send(SetPartyReq(changed));
    PressBackButton();
  }

  void OpenPets() {
    if (!ZKUserInfo::EnterContent(Defines::ContentsOpenType::Pet)) return;
    auto pets = New<PBPetInfo>();
    // The pet is handed over before this popup closes, so the pets screen opens on the same one.
    pets->petItemType = arg->itemInfo->ItemType;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPetInfo, pets);
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupPetEquipInfo);
  }

  RequestGuard asked_{equipBtn, releaseBtn};
};

static const RegisteredPopup<PopupPetEquipInfo> registered(
    "PopupPetEquipInfo", {.example = Examples::Of<PBPetEquipInfo>([](auto& arg) {
                            arg.itemInfo = DataManager::GetItemInfoScriptData(Examples::Otter);
                          })});
