// Pieces that fit every legendary companion, or every legendary ignition weapon: which those are, with the
// others darkened.
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/equipment/ignition.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "ui/popup/examples.hpp"
#include "ui/widgets/reward_list.hpp"

namespace {

// The frame that both popups share: a derived class only says in Served what is listed. Served is
// called from Start and not from a constructor, so the override of the derived class is already in
// force.
template <class Arg>
class LegendPieceInfo : public PopupOf<Arg> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ResourceRewardScrollView> scrollView{this, "scrollView"};

 protected:
  virtual List<Ref<ItemData>> Served() const = 0;  // without a uid: not the player's
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { this->Close(); });
    scrollView->SetItemList(Served());
    // Comes after SetItemList, so that the entries are there to be darkened.
    scrollView->SetDarkForUnitResource();
  }
  static Ref<ItemData> Entry(std::int64_t itemType, std::int64_t uid) {
    auto entry = New<ItemData>();
    entry->ItemType = itemType;
    entry->ItemUID = uid;
    entry->ItemCount = -1;  // nothing that is counted
    return entry;
  }
};

class PopupLegendUnitPieceInfo final : public LegendPieceInfo<PBLegendUnitPieceInfo> {
  List<Ref<ItemData>> Served() const override {
    auto units = List<Ref<ItemData>>::Empty();
    // Two passes over the same list put the owned units first and keep the list's order within
    // each half: of A, B, C with only B owned it makes B, A, C. An owned unit gets uid 0, which
    // merely sets it apart from the -1 of a missing one.
    for (bool owned : {true, false})
      for (auto& unit : DataManager::GetLegendUnitPieceInfoList())
        if (bool(ZKUserInfo::GetUnitInfo(unit->unitID)) == owned)
          units.push_back(Entry(ExtendedHelper::GetUnitItemTypeNum(*unit), owned ? 0 : -1));
    return units;
  }
  void OnClosePopup() override {
    // The base does its part of the closing first; onClose may be empty and is then skipped.
    LegendPieceInfo::OnClosePopup();
    if (arg->onClose) arg->onClose();
  }
};

// Here the order of the source list is kept, held or not, and a held weapon carries its real uid
// instead of 0.
class PopupLegendIgnitionPieceInfo final : public LegendPieceInfo<PopupArg> {
  List<Ref<ItemData>> Served() const override {
    auto weapons = List<Ref<ItemData>>::Empty();
    for (auto& weapon : DataManager::GetIgnitionItemListByRarity(Defines::ItemRarity::Legend)) {
      // These weapons get no entry at all, not even a darkened one.
      if (DataManager::IsCollaboIgnitionWeapon(weapon->ItemType)) continue;
      auto held = ZKUserInfo::GetItemInfoByItemType(weapon->ItemType);
      weapons.push_back(Entry(weapon->ItemType, held ? held->ItemUID : -1));
    }
    return weapons;
  }
};

static const RegisteredPopup<PopupLegendUnitPieceInfo> units(
    "PopupLegendUnitPieceInfo", {.example = Examples::Of<PBLegendUnitPieceInfo>([](auto&) {})});
static const RegisteredPopup<PopupLegendIgnitionPieceInfo> weapons(
    "PopupLegendIgnitionPieceInfo", {.example = Examples::Of<PopupArg>([](auto&) {})});

}  // namespace
