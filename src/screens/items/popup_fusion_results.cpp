// What came of four pieces each: ignition weapons, the jewels of pets, citizens of the house.
#include "model/popups/equipment.hpp"
#include "model/popups/house.hpp"
#include "model/popups/pets.hpp"
#include "state/icons.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "ui/popup/examples.hpp"
#include "ui/rewards/card_reveal.hpp"
#include "ui/widgets/reward_cell.hpp"

using Defines::ItemRarity;

namespace {

class FusedItem final : public TurnedCard {
 public:
  Link<Image> ignitionBackImage{this, "ignitionBackImage"}, ignitionImage{this, "ignitionImage"};
  Link<Image> resultBack{this, "resultBack", Optional};      // its back

  void Init(std::int64_t item, ItemRarity pieces) {
    auto rarity = DataManager::GetItemRarityEnum(item);
    // Strictly above the pieces: Hero pieces that give a Hero item are no grade up.
    bGradeUp = rarity > pieces;
    Run(Icons::LoadIgnitionGradeImage(ignitionBackImage, int(rarity)));
    Run(Icons::LoadResourceIconAsync(ignitionImage, item, Icons::Scale::Medium));
    // The back is an optional link, hence the check before hiding it once the card is opened.
    opened.Subscribe(this, [this] { if (resultBack) resultBack->SetEnabled(false); });
  }
};

// One body for the two popups below. Arg needs a rarity, that of the pieces, and a
// fusionResultList whose entries have a resultItem.
template <class Arg>
class PopupFusedItems final : public CardReveal<Arg, FusedItem> {
  // this-> is needed because the base depends on Arg, and the compiler doesn't look there for
  // plain names. Results that are null or have no item get no card, so there may be fewer cards
  // than results.
  void Deal() override {
    for (auto& result : this->arg->fusionResultList)
      if (result && result->resultItem) this->AddCard().Init(result->resultItem->ItemType, this->arg->rarity);
  }
};
using PopupIgnitionFusionResult = PopupFusedItems<PBIgnitionFusionResult>;
using PopupAgitCitizenFusionResult = PopupFusedItems<PBAgitCitizenFusionResult>;

class JewelFusionResultItem final : public TurnedCard {
 public:
  Link<ResourceRewardUI> jewelReward{this, "jewelReward"};

  void Init(const Ref<ItemData>& jewel, ItemRarity pieces) {
    bGradeUp = DataManager::GetItemRarityEnum(jewel->ItemType) > pieces;
    jewelReward->Init(jewel);
  }
};

// The result brings a UID, so the jewel is looked up among the player's items; one that isn't
// found gets no card.
class PopupPetJewelFusionResult final : public CardReveal<PBPetJewelFusionResult, JewelFusionResultItem> {
  void Deal() override {
    for (auto& result : arg->fusionResultList)
      if (auto jewel = ZKUserInfo::GetItemInfo(result->jewelUid)) AddCard().Init(jewel, arg->rarity);
  }
};

// Fills an example argument with one result per item. With pieces of Hero rarity, a card counts as
// a grade up when its item is rarer than Hero.
template <class Arg>
void Fused(Arg& arg, std::initializer_list<std::int64_t> items) {
  arg.rarity = ItemRarity::Hero;
  for (auto item : items) {
    arg.fusionResultList.push_back(New<FusionResult>());
    // The entry was just added at the end, so size() - 1 is its index.
    arg.fusionResultList[arg.fusionResultList.size() - 1]->resultItem = Examples::Unowned(item);
  }
}

static const Registered<FusedItem> fusedItem("FusedItem");
static const Registered<JewelFusionResultItem> fusedJewel("JewelFusionResultItem");
static const RegisteredPopup<PopupIgnitionFusionResult> weapons("PopupIgnitionFusionResult", {
    .example = Examples::Of<PBIgnitionFusionResult>([](auto& arg) { Fused(arg, {3'009'002, 3'009'003, 3'009'004}); })});
static const RegisteredPopup<PopupAgitCitizenFusionResult> citizens(
    "PopupAgitCitizenFusionResult", {.example = Examples::Of<PBAgitCitizenFusionResult>([](auto& arg) {
                                       Fused(arg, {Examples::Keeper, Examples::Fisher});
                                     })});
static const RegisteredPopup<PopupPetJewelFusionResult> jewels("PopupPetJewelFusionResult", {
    .example = Examples::Of<PBPetJewelFusionResult>([](auto& arg) {
      // Fused doesn't fit here, since this popup reads jewelUid and not resultItem.
      arg.fusionResultList.push_back(New<PetJewelData>());
      arg.fusionResultList[0]->jewelUid = Examples::JewelUID;
    })});

}  // namespace
