/*
 * Shows a pet with its two jewel sockets and switches between the pages that work on it. Init
 * stores the pet, redraws card, buttons and sockets, and decides whether the open page still
 * suits. A page change runs ShowPage, which hands the pet to one panel and hides the others. Jewel
 * changes go through SetJewel, which may ask for a price first, and end in OnSocketChanged once
 * the server has accepted them.
 */
#include "screens/pets/pet_info.hpp"

#include "core/sound_manager.hpp"
#include "model/popups/pets.hpp"
#include "model/rules/records.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// A socket --------------------------------------------------------------------------------------

void PetJewelSocketUI::Init(const ItemInfoScript& pet) {
  bool owned = bool(ZKUserInfo::GetItemDataByItemType(pet.ItemType)), open = ZKUserInfo::IsSocketOpen(pet, rarity);
  // The equipped jewel is looked up only for an owned pet with an open socket; otherwise the
  // socket counts as holding none.
  jewelData = owned && open ? ZKUserInfo::GetItemInfo(ZKUserInfo::GetEquipedJewelSocket(
                                  ExtendedHelper::GetItemType3ID(pet.ItemType), rarity))
                            : nullptr;
  // The lock depends on the socket alone, so a pet the player lacks can show an open socket that
  // is neither marked empty nor clickable.
  lockObj->SetActive(!open);
  emptyObj->SetActive(owned && open && !jewelData);
  jewelResourceIcon->node().SetActive(bool(jewelData));
  if (jewelData) jewelResourceIcon->Init(jewelData->ItemType);
  unequipBtn->node().SetActive(bool(jewelData));
  socketBtn->interactable = owned && open;
}
void PetJewelSocketUI::Mark(std::int64_t chosenJewel) {
  selectedObj->SetActive(chosenJewel && jewelData && jewelData->ItemUID == chosenJewel);
  // Reads the empty mark that Init set, so Init has to run first. A chosen jewel of 0 clears both
  // marks.
  selectableEffect->SetActive(chosenJewel && emptyObj->ActiveSelf());
}

// The pet ---------------------------------------------------------------------------------------

void PetInfoUI::Start() {
  card.KeepTime();
  for (auto [button, to] :
       {std::pair(&decomposeBtn, Page::DECOMPOSE), {&affectionBtn, Page::AFFECTION}, {&boostBtn, Page::BOOST}})
    (*button)->clicked.SubscribeFirst(0.3, this, [this, to] { page.Set(to); });
  decomposeAllBtn->clicked.SubscribeFirst(0.3, this, [] {
    auto all = New<PBPetFusion>();
    all->isDecompose = true;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPetFusion, all);
  });
  for (auto* socket : Sockets()) {
    socket->socketBtn->clicked.SubscribeFirst(0.5, this, [this, socket] { OnSocketClick.Fire(socket); });
    socket->unequipBtn->clicked.SubscribeFirst(1, this, [this, socket] { SetJewel(*socket, 0); });
  }
  page.Changed().Subscribe(this, [this](Page) { ShowPage(); });
}

void PetInfoUI::Init(const Ref<ItemInfoScript>& pet) {
  // Compares with the former pet while storing the new one, which ShowPage reads when the page is
  // forced below.
  bool other = std::exchange(info_, pet) != pet;
  if (!card.Show(*pet)) return;
  auto spare = card.owned ? ExtendedHelper::GetAvailableCount(*card.owned) : 0;
  decomposeBtn->interactable = spare > 0;
  decomposeAllBtn->interactable = card.owned && !DataManager::GetFilteredPetItemList(1).empty();
  affectionBtn->interactable = bool(card.owned);
  boostBtn->interactable = card.owned && pet->rarity > ItemRarity::Hero;
  for (auto* socket : Sockets()) socket->Init(*pet);
  // Decides whether the open page still makes sense. Taking apart the last spare pet makes it
  // false on DECOMPOSE and leads back to INFO, as does a pet of Hero rarity or lower on BOOST.
  bool stays = card.owned && (page != Page::DECOMPOSE || spare > 0) &&
               (page != Page::BOOST || pet->rarity > ItemRarity::Hero);
  // Another pet may keep the same page, yet ShowPage must still run to hand it to the open panel.
  // The same pet on a fitting page needs nothing.
  if (other || !stays) page.Force(stays ? page.Get() : Page::INFO);  // the pages follow all else by themselves
}
void PetInfoUI::ShowPage() {
  infoUI->SetActive(page == Page::INFO);
  // A null pet hides the panel and empties its Info.
  decomposeUI->ShowUI(page == Page::DECOMPOSE ? info_ : nullptr);
  affectionUI->ShowUI(page == Page::AFFECTION ? info_ : nullptr);
  boostUI->ShowUI(page == Page::BOOST ? info_ : nullptr);
}

void PetInfoUI::SetJewel(PetJewelSocketUI& socket, std::int64_t jewelUID) {
  // This may run long after the call, from the question's answer. It therefore copies the rarity
  // instead of holding the socket, and tests the handle before use.
  auto change = [self = Handle<PetInfoUI>(this), rarity = socket.rarity.value, jewelUID] {
    if (self) self->Run(self->Send(rarity, jewelUID));
  };
  // An empty socket costs nothing to fill, so the request goes out at once.
  if (!socket.jewelData) return change();
  auto price = Tables().PetJewelUnEquipCost.Find(&PetJewelUnEquipCostScript::rarity,
                                                 DataManager::GetItemRarityEnum(socket.jewelData->ItemType));
  if (!price) return;
  auto question = New<PBUnequipJewel>();
  // Tells a swap for another jewel from simply taking one out.
  question->isShift = jewelUID != 0;
  question->costInfo = price;
  question->subjectYes = change;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUnequipJewel, question);
}
Task<> PetInfoUI::Send(ItemRarity socket, std::int64_t jewelUID) {
  // A failed request leaves without sound or event, so listeners hear only of real changes.
  if (co_await asked_.Send(SetPetEquipJewelReq(card.petID, socket, jewelUID)) != Errors::S_OK) co_return;
  auto& sound = jewelUID ? jewelEquipeSfx : jewelUnequipeSfx;
  if (sound.value) Managers::Sound().Play(sound, Define::Sound::Effect);
  OnSocketChanged.Fire();
}

static const Registered<PetJewelSocketUI> socket("PetJewelSocketUI");
static const Registered<PetInfoUI> info("PetInfoUI");
