#pragma once
// The chosen pet: what it gives, its two sockets, and what can be done with it.
#include "engine/audio/clip.hpp"
#include "screens/pets/pet_growth.hpp"
#include "ui/pets/pet_card.hpp"

class PetJewelSocketUI final : public Component {
 public:
  Setting<Defines::ItemRarity> rarity{this, "rarity", Defines::ItemRarity::Hero};
  Link<ResourceIconUI> jewelResourceIcon{this, "jewelResourceIcon"};
  Link<Node> lockObj{this, "lockObj"}, emptyObj{this, "emptyObj"};
  Link<Button> socketBtn{this, "socketBtn"}, unequipBtn{this, "unequipBtn"};
  Link<Node> selectedObj{this, "selectedObj"};            // it holds the chosen jewel,
  Link<Node> selectableEffect{this, "selectableEffect"};  // or could

  Ref<ItemData> jewelData;
  void Init(const ItemInfoScript& pet);
  void Mark(std::int64_t chosenJewel);  // 0: none is chosen
};

class PetInfoUI final : public Component {
 public:
  enum class Page { INFO, DECOMPOSE, AFFECTION, BOOST };

  PetCard card{this};
  Link<Node> infoUI{this, "infoUI"};  // hidden by the other pages
  Link<PetJewelSocketUI> heroSocket{this, "heroSocket"}, legendSocket{this, "legendSocket"};
  Link<Button> decomposeBtn{this, "decomposeBtn"}, decomposeAllBtn{this, "decomposeAllBtn"},
      affectionBtn{this, "affectionBtn"}, boostBtn{this, "boostBtn"};
  Link<PetDecomposeUI> decomposeUI{this, "decomposeUI"};
  Link<PetAffectionUI> affectionUI{this, "affectionUI"};
  Link<PetBoostUI> boostUI{this, "boostUI"};
  Setting<Ref<AudioClip>> jewelEquipeSfx{this, "jewelEquipeSfx"}, jewelUnequipeSfx{this, "jewelUnequipeSfx"};

  Value<Page> page = Page::INFO;
  Event<PetJewelSocketUI*> OnSocketClick;
  Event<> OnSocketChanged;

  void Init(const Ref<ItemInfoScript>& pet);
  void SetJewel(PetJewelSocketUI& socket,
                std::int64_t jewelUID);  // 0 takes it out. What is in it leaves for a price.
  std::array<PetJewelSocketUI*, 2> Sockets() const { return {heroSocket.get(), legendSocket.get()}; }

 private:
  void Start() override;
  void ShowPage();
  Task<> Send(Defines::ItemRarity socket, std::int64_t jewelUID);
  Ref<ItemInfoScript> info_;
  RequestGuard asked_{this};
};
