// All pets of a rarity at once: fused by fours, or taken apart.
#include "model/popups/common.hpp"
#include "model/popups/pets.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/pets/pet_growth.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"
#include "state/user_info.hpp"
#include "ui/pets/pet_inventory.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;

namespace {

// counts_ says how many of each pet may take part, and every view is derived from it. Count fills
// it from the player's pets, TakeLess lowers it, and Chosen picks the part that belongs to the
// toggled rarity. UpdateUI then shows the list, its numbers and the cost. Both modes share this
// path and differ in step, limit, buttons and request.
class PopupPetFusion final : public PopupOf<PBPetFusion> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"};
  Link<Toggle> normalToggle{this, "normalToggle"}, higherToggle{this, "higherToggle"},
      rareToggle{this, "rareToggle"}, heroToggle{this, "heroToggle"}, legendToggle{this, "legendToggle"};
  Link<PetInventoryScrollView> scrollView{this, "scrollView"};
  Link<Node> noneObj{this, "noneObj"};
  Link<ResourceRewardUI> resourceCost{this, "resourceCost"};
  Link<Button> closeBtn{this, "closeBtn"}, fusionBtn{this, "fusionBtn"}, decompositionBtn{this, "decompositionBtn"};

 private:
  static constexpr int MostAtOnce = 100;  // of each pet that is taken apart

  void Start() override {
    constexpr int Fuse = 931200, TakeApart = 931201, TapFuse = 931202, TapTakeApart = 931203;
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    titleText->SetStringID(arg->isDecompose ? TakeApart : Fuse);
    descText->SetStringID(arg->isDecompose ? TapTakeApart : TapFuse);
    fusionBtn->node().SetActive(!arg->isDecompose);
    decompositionBtn->node().SetActive(arg->isDecompose);
    // Legendary pets can be picked only for taking apart, so the toggle is hidden while fusing.
    legendToggle->node().SetActive(arg->isDecompose);
    fusionBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Fusion()); });
    decompositionBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Decomposition()); });
    scrollView->OnItemClick.Subscribe(this, [this](auto* item) {
      // A tap takes one step off the pet's count and leaves the player's items alone.
      TakeLess(item->Info);
      UpdateUI();
    });
    for (auto [toggle, rarity] : {std::pair(&normalToggle, ItemRarity::Normal),
                                  {&higherToggle, ItemRarity::Higher},
                                  {&rareToggle, ItemRarity::Rare},
                                  {&heroToggle, ItemRarity::Hero},
                                  {&legendToggle, ItemRarity::Legend}})
      (*toggle)->isOn.Changed().Subscribe(this, [this, rarity](bool on) {
        // A toggle that goes off is ignored; the one that goes on decides the rarity.
        if (!on) return;
        rarity_ = rarity;
        // Changing the rarity counts afresh, which also undoes earlier taps.
        Count();
      });
    // A change in the player's resources updates only the price and the button. Counting here
    // would undo the taps.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowCost(); });
    Count();
  }

  // How many of each pet take part; a tap leaves some out.
  int Step() const { return int(arg->isDecompose ? PetFusionUIType::Decomposition : PetFusionUIType::Fusion); }
  void Count() {
    // The limit is passed only for taking apart; fusion passes 0.
    counts_ = ZKUserInfo::GetPetItemInfoDic(Step(), arg->isDecompose ? MostAtOnce : 0);
    if (!arg->isDecompose)  // some have nothing to become
      std::erase_if(counts_, [](auto& one) {
        auto row = Row(*one.first);
        return !row || row->FusionResult <= 0;
      });
    UpdateUI();
  }
  void TakeLess(const Ref<ItemInfoScript>& of) {
    // The count stops at 0: with a step of 4, a count of 6 becomes 2 and then 0 instead of -2.
    for (auto& [pet, count] : counts_)
      if (pet == of) count = std::max(0, count - Step());
  }
  List<Ref<ItemInfoScript>> Chosen() const { return DataManager::GetItemInfoListFromDicByRarity(counts_, rarity_); }
  // The pet must come from counts_, as those from Chosen do, because the entry found is read
  // directly.
  int CountOf(const Ref<ItemInfoScript>& pet) const {
    return std::ranges::find(counts_, pet, &std::pair<Ref<ItemInfoScript>, int>::first)->second;
  }
  void UpdateUI() {
    auto pets = Chosen();
    // The numbers are keyed by item type and go to the scroll view after the list they belong to.
    std::vector<std::pair<std::int64_t, int>> counts;
    for (auto& pet : pets) counts.emplace_back(pet->ItemType, CountOf(pet));
    scrollView->SetItemList(pets);
    scrollView->SetValueForPieceCount(counts);
    noneObj->SetActive(pets.empty());
    decompositionBtn->interactable = !pets.empty();
    ShowCost();
  }
  void ShowCost() {  // each pet is fused once, however many there are
    std::int64_t item = 0, sum = 0;
    // The amounts are summed but only one material type is kept, so this relies on the pets of one
    // rarity sharing a material. Three pets that need 10, 10 and 20 cost 40 together.
    for (auto& pet : Chosen())
      if (auto row = Row(*pet)) item = row->FusionMaterialType, sum += row->FusionMaterialValue;
    resourceCost->node().SetActive(!arg->isDecompose && sum > 0);
    if (sum > 0) resourceCost->Init(item, sum);
    // An empty choice has a sum of 0, so it is tested separately from whether the player can pay.
    fusionBtn->interactable = !Chosen().empty() && ZKUserInfo::CompareResourceValue(item, sum);
  }
  static int PetID(const ItemInfoScript& pet) { return ExtendedHelper::GetItemType3ID(pet.ItemType); }
  static Ref<PetInfoScript> Row(const ItemInfoScript& pet) {
    return Tables().PetInfo.Find(&PetInfoScript::petID, PetID(pet));
  }

  Task<> Fusion() {
    auto fused = Chosen();                 // the player may look at others when the answer comes
    auto pets = List<std::int32_t>::Empty();
    for (auto& pet : fused) pets.push_back(PetID(*pet));
    auto answer = co_await asked_.Send(FusionPetsReq(pets));
    if (answer != Errors::S_OK) co_return;
    ShowRewards(answer->fusionResults);
    // After a success each fused pet loses one step, which keeps what the player has tapped away.
    // A fresh count would bring that back.
    for (auto& pet : fused) TakeLess(pet);
    UpdateUI();
  }
  Task<> Decomposition() {
    // The pairs of pet and count are fixed before the question is asked, so what is sent is what
    // was on show when the button was pressed.
    auto pets = List<Ref<PairInt64>>::Empty();
    for (auto& pet : Chosen()) {
      auto pair = New<PairInt64>();
      pair->key = PetID(*pet);
      pair->value = CountOf(pet);
      pets.push_back(pair);
    }
    // A refusal ends here, before anything is sent.
    if (!co_await AskBeforeDecomposing()) co_return;
    auto answer = co_await asked_.Send(PetsDecompositionReq(pets));
    if (answer != Errors::S_OK) co_return;
    ShowRewards(answer->rewards);
    // Taking apart uses up the whole count shown, so the pets are counted anew.
    Count();
  }
  static void ShowRewards(const List<Ref<ItemData>>& rewards) {
    // No reward popup is opened for an empty result.
    if (rewards.empty()) return;
    auto shown = New<PBGetReward>();
    shown->resourceItemDataList = rewards;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupGetReward, shown);
  }

  std::vector<std::pair<Ref<ItemInfoScript>, int>> counts_;
  ItemRarity rarity_ = ItemRarity::Normal;
  RequestGuard asked_{fusionBtn, decompositionBtn};
};

static const RegisteredPopup<PopupPetFusion> registered("PopupPetFusion",
                                                        {.example = Examples::Of<PBPetFusion>([](auto&) {})});

}  // namespace
