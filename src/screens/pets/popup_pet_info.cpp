// Pets: the chosen one with what can be done for it, what four of it become, and the jewels for its sockets.
#include "core/character_manager.hpp"
#include "core/notices.hpp"
#include "core/scene/base_scene.hpp"
#include "core/tutorial_lock.hpp"
#include "model/popups/pets.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/tutorial/check_popup_tutorial.hpp"
#include "scenes/tutorial/help_overlay.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "screens/pets/pet_fusion.hpp"
#include "screens/pets/pet_info.hpp"
#include "screens/pets/pet_jewels.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"
#include "state/user_info.hpp"
#include "ui/items/collection_info_ui.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using Page = PetInfoUI::Page;

namespace {

// currentState decides which panel is seen, and pet_ is the pet that all panels are about.
// Choosing a pet or switching a tab ends in UpdateUI, which fills the panel in view. The jewel
// view's selectJewelUID is the link between list and sockets: setting it marks the sockets, and a
// tap on a socket reads it.
class PopupPetInfo final : public PopupOf<PBPetInfo> {
 public:
  Link<ZWTMPro> titleTxt{this, "titleTxt"};
  Link<Button> closeBtn{this, "closeBtn"}, semiTutoBtn{this, "semiTutoBtn"}, closeSemiTutoBtn{this, "closeSemiTutoBtn"};
  Link<Node> semiTutoObject{this, "semiTutoObject"};
  Link<CheckPopupTutorial> checkPopupTutorial{this, "checkPopupTutorial"};
  Link<Toggle> infoToggle{this, "infoToggle"}, fusionToggle{this, "fusionToggle"}, socketToggle{this, "socketToggle"};
  Link<PetInventoryScrollView> inventoryUI{this, "inventoryUI"};
  Link<PetInfoUI> petInfoUI{this, "petInfoUI"};
  Link<PetFusionUI> fusionUI{this, "fusionUI"};
  Link<PetJewelUI> jewelUI{this, "jewelUI"};
  Link<Node> collectionObj{this, "collectionObj"};
  Link<CollectionInfoUI> collectionUI{this, "collectionUI"};  // what all pets give the account

 private:
  enum class Tab { Default, Fusion, Socket };

  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    help_.Wire(*this, *semiTutoBtn, *closeSemiTutoBtn);
    WireSockets();
    inventoryUI->OnItemClick.Subscribe(this, [this](auto* item) { Choose(*item); });
    inventoryUI->SetItemList(DataManager::GetPetRows());
    // The first pet is chosen at once, so pet_ is set before the tabs are wired and shown;
    // UpdateUI does nothing without a pet.
    if (auto* first = inventoryUI->GetFirstItem()) Choose(*first);
    for (auto [toggle, tab] :
         {std::pair(&infoToggle, Tab::Default), {&fusionToggle, Tab::Fusion}, {&socketToggle, Tab::Socket}})
      (*toggle)->clicked.Subscribe(this, [this, tab] { currentState.Force(tab); });
    currentState.Watch(this, [this](Tab) { ShowTab(); });
    petInfoUI->page.Watch(this, [this](Page page) { ShowTitle(page); });
    fusionUI->OnFused.Subscribe(this, [this](std::int64_t pet) { inventoryUI->UpdateItem(pet, true); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { Refresh(); });
    // -1 asks for no particular pet, and the first one stays chosen.
    if (arg->petItemType != -1) inventoryUI->SelectItem(arg->petItemType);
    if (arg->petJewelUID > 0) {
      // The tab comes first, because opening it builds the jewel list in which Choose then looks
      // for the jewel.
      currentState.Set(Tab::Socket);
      jewelUI->Choose(arg->petJewelUID);
    }
    FollowTutorial();
    if (!ZKUserInfo::my.Items.empty()) checkPopupTutorial->StartTutorial();
  }

  // The chosen pet ------------------------------------------------------------------------------

  void Choose(PetInventoryScrollViewItem& item) {
    constexpr int CantBeFused = 40943;
    // On the fusion tab a pet that can't be fused is refused with a message, and the former pet
    // stays chosen.
    if (currentState == Tab::Fusion && !MayBeFused(*item.Info)) return ShowPush(CantBeFused, PushState::DOWN);
    if (pet_ == item.Info) return;
    pet_ = item.Info;
    for (auto& one : inventoryUI->GetItem()) one->selectObj->SetActive(one.get() == &item);
    // The jewel was chosen with the former pet in view, so the choice is dropped before the list
    // is built for the new one.
    jewelUI->selectJewelUID.Set(0);
    if (currentState == Tab::Socket) jewelUI->UpdateUI(pet_);
    UpdateUI();
  }
  void UpdateUI() {
    if (!pet_) return;
    // Worked out for each pet, so the fusion tab can't be opened for one that has no result or
    // isn't owned.
    fusionToggle->interactable = MayBeFused(*pet_);
    if (currentState != Tab::Socket) collectionUI->UpdateUI(Defines::AccountStatType::Pet, true);
    // The info panel is hidden on the fusion tab, so filling it and marking its sockets is
    // skipped.
    if (currentState == Tab::Fusion) return fusionUI->Init(pet_);
    petInfoUI->Init(pet_);
    MarkSockets();
  }
  // Three things are needed: a row in the table, a result above 0, and the pet among the player's
  // items.
  static bool MayBeFused(const ItemInfoScript& pet) {
    auto row = Tables().PetInfo.Find(&PetInfoScript::petID, ExtendedHelper::GetItemType3ID(pet.ItemType));
    return row && row->FusionResult > 0 && ZKUserInfo::GetItemDataByItemType(pet.ItemType);
  }
  void Refresh() {
    if (!fusionUI->Changes()) inventoryUI->UpdateAllItem();  // else the pet that has come still shines
    UpdateUI();
  }

  // Tabs ----------------------------------------------------------------------------------------

  void ShowTab() {
    auto tab = currentState.Get();
    // All three toggles are set from the tab, so they also follow when the tab is changed by code,
    // as by the back key or a tap on a socket.
    for (auto [toggle, of] :
         {std::pair(&infoToggle, Tab::Default), {&fusionToggle, Tab::Fusion}, {&socketToggle, Tab::Socket}})
      (*toggle)->isOn.Set(of == tab);
    // The info panel stays for the socket tab as well, since it holds the sockets that the jewels
    // go into.
    petInfoUI->node().SetActive(tab != Tab::Fusion);
    fusionUI->node().SetActive(tab == Tab::Fusion);
    collectionObj->SetActive(tab != Tab::Socket);
    // A null pet hides the jewel view on the other tabs.
    jewelUI->ShowUI(tab == Tab::Socket ? pet_ : nullptr);
    petInfoUI->page.Set(Page::INFO);
    // The tab is tested first, so explained_ is set only when the socket tab really opens. The
    // hint then comes at most once while this popup lives.
    if (tab == Tab::Socket && !std::exchange(explained_, true)) TellWhenItCounts();
    UpdateUI();
  }
  void TellWhenItCounts() {  // the party in the field takes new jewels later
    constexpr int NextFight = 41414, NextEntry = 41415;
    auto scene = Managers::Scene().CurrentSceneType();
    bool trains = scene == Define::Scene::AFKTrainingScene;
    // In other scenes no party is in the field, so there is nothing to explain.
    if (!trains && scene != Define::Scene::GameScene) return;
    ShowPush(trains ? NextFight : NextEntry, 2, PushState::NORMAL, PushPlace::UP);
  }
  void ShowTitle(Page page) {
    // Indexed by the page's number, so the order has to follow the enumerators of Page, with one
    // title for each.
    constexpr int titles[] = {40774, 49726, 49772, 49729};
    titleTxt->SetStringID(titles[int(page)]);
  }

  // Sockets -------------------------------------------------------------------------------------

  void WireSockets() {
    petInfoUI->OnSocketClick.Subscribe(this, [this](PetJewelSocketUI* socket) { Touch(*socket); });
    petInfoUI->OnSocketChanged.Subscribe(this, [this] {
      // Remembered until the popup closes, when TellTheParty needs it. The jewel is no longer
      // waiting for a socket, so the choice is cleared too.
      socketChanged_ = true;
      jewelUI->selectJewelUID.Set(0);
    });
    jewelUI->selectJewelUID.Changed().Subscribe(this, [this](std::int64_t) { MarkSockets(); });
  }
  void MarkSockets() {
    for (auto* socket : petInfoUI->Sockets()) socket->Mark(jewelUI->selectJewelUID);
  }

  // With a jewel chosen it goes in, else what is in the socket is chosen.
  void Touch(PetJewelSocketUI& socket) {
    constexpr int IsSetAlready = 41638;
    // Three cases. A chosen jewel that no pet wears goes into the socket, and that is all. A
    // chosen jewel already worn gives a message, and the choice moves to the jewel in this socket.
    // With none chosen, or from another tab, the socket tab opens and this socket's jewel is
    // chosen, or 0 if it is empty.
    std::int64_t chosen = jewelUI->selectJewelUID;
    bool choosing = currentState == Tab::Socket && chosen;
    if (choosing && !ZKUserInfo::CheakEquipedJewel(chosen)) return petInfoUI->SetJewel(socket, chosen);
    if (choosing) ShowPush(IsSetAlready, PushState::DOWN);
    // Opened before Choose, so that the list is there to scroll in.
    if (currentState != Tab::Socket) currentState.Set(Tab::Socket);
    jewelUI->Choose(socket.jewelData ? socket.jewelData->ItemUID : 0);
  }

  // Leaving -------------------------------------------------------------------------------------

  void FollowTutorial() {
    tutorial_.Hold(this, PetTutorialID, TutorialEventType::TutorialPetEnd);
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      // Index 4 is the fifth pet, so the list must hold more than four.
      constexpr std::size_t WithSockets = 4;  // the pet that it speaks of
      auto& pets = inventoryUI->GetItem();
      if (event.tutorialEventType == TutorialEventType::TutorialPetSelect && pets.size() > WithSockets)
        Choose(*pets[WithSockets]);
      if (event.tutorialEventType == TutorialEventType::TutorialPetSocketSelect) currentState.Set(Tab::Socket);
    });
  }
  // Each press undoes one layer. The tutorial and the help overlay come first, then an inner page
  // returns to INFO, then the jewel view closes its own layers, and a running fusion holds the
  // popup open. Any other tab leads back to the default one, and only from there does the popup
  // close.
  void PressBackButton() override {
    if (tutorial_.Holds() || help_.TakesBackKey()) return;
    if (currentState == Tab::Default && petInfoUI->page != Page::INFO) return petInfoUI->page.Set(Page::INFO);
    if (currentState == Tab::Socket && jewelUI->TakesBackKey()) return;
    if (currentState == Tab::Fusion && fusionUI->Busy()) return;
    if (currentState != Tab::Default) return currentState.Set(Tab::Default);
    // Told once on leaving, however many sockets were changed.
    TellTheParty();
    Close();
  }
  void TellTheParty() {  // it fights with the new jewels
    if (!socketChanged_ || Managers::Scene().CurrentSceneType() == Define::Scene::Agit) return;
    // Scenes without a character manager give null here and are passed over.
    if (auto* scene = dynamic_cast<ICharacterManager*>(Managers::Scene().CurrentScene()))
      scene->SetLockChangeParty(true);
  }

  Value<Tab> currentState = Tab::Default;
  Ref<ItemInfoScript> pet_;
  bool explained_ = false, socketChanged_ = false;
  TutorialLock tutorial_;
  HelpOverlay help_{semiTutoObject};
};

static const RegisteredPopup<PopupPetInfo> registered(
    "PopupPetInfo", {.content = Defines::ContentsOpenType::Pet,
                     .example = Examples::Of<PBPetInfo>([](auto& arg) { arg.petItemType = Examples::Otter; })});

}  // namespace
