/*
 * Collects equipment to be taken apart, previews what it returns and sends the request. The owner
 * adds items, and a click on a listed one takes it out again and reports that through
 * OnCancleDecomposition. Each change to listDecomposition_ is followed by UpdateUI, which derives
 * the list, both previews and the button from it. Decompose makes its checks first and empties the
 * panel only after the server has agreed.
 */
#include "screens/equipment/decomposition_panel.hpp"

#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/rules/records.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/equipment.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/local_data.hpp"

using namespace Defines;

void EquipItemDecompositionUI::Start() {
  auto rarity = ItemRarity::Normal;
  // Each handler captures the rarity by value, so the first button keeps Normal and each following
  // one the next rarity up.
  for (auto* button : {&grade1AllSelectBtn, &grade2AllSelectBtn, &grade3AllSelectBtn, &grade4AllSelectBtn}) {
    (*button)->clicked.Subscribe(this, [=, this] { OnAllSelect.Fire(rarity); });
    rarity = ItemRarity(int(rarity) + 1);
  }
  selectList->selectItem.Changed().Subscribe(this, [this](std::int64_t uid) {
    // 0 means that nothing is selected, so there is nothing to take out.
    if (!uid) return;
    TakeOut(uid);
    UpdateUI();
  });
  decompositionBtn->clicked.Subscribe(this, [this] { Run(Decompose()); });
  UpdateUI();
}
void EquipItemDecompositionUI::Clear() {
  // Unlike TakeOut, this does not report the items one by one.
  listDecomposition_ = List<Ref<ItemData>>::Empty();
  UpdateUI();
}
void EquipItemDecompositionUI::AddDecompositionItem(const List<Ref<ItemData>>& items) {
  for (auto& item : items)
    if (item && !Has(listDecomposition_, &ItemData::ItemUID, item->ItemUID)) listDecomposition_.push_back(item);
  UpdateUI();
}
void EquipItemDecompositionUI::UpdateUI() {
  bool any = !listDecomposition_.empty();
  noneSelectObj->SetActive(!any);
  resultObj->SetActive(any);
  decompositionBtn->interactable = any;
  // Reset so that a later click on the same item counts as a change, and silently so that the
  // reset does not call the handler from Start.
  selectList->selectItem.SetSilently(0);
  selectList->Fill(listDecomposition_);
  fixRewards->SetItemList(DataManager::GetDecompositionReturns(listDecomposition_));
  auto lucky = DataManager::GetDecompositionRatioResultItem(listDecomposition_);
  luckObj->SetActive(!lucky.empty());
  ratioRewards->SetItemList(lucky);
}

// Does not redraw, which lets TakeOutWorn remove several items and draw once. Callers must call
// UpdateUI afterwards.
void EquipItemDecompositionUI::TakeOut(std::int64_t uid) {
  RemoveAll(listDecomposition_, &ItemData::ItemUID, uid);
  OnCancleDecomposition.Fire(uid);
}
bool EquipItemDecompositionUI::TakeOutWorn() {
  // Gathered first, because TakeOut changes the list that would otherwise be walked.
  auto worn = FindAll(listDecomposition_, [](auto& item) {
    return ZKUserInfo::IsCheckEquipedItem(ExtendedHelper::GetItemEquipType(item.ItemType), item.ItemUID);
  });
  if (worn.empty()) return false;
  for (auto& item : worn) TakeOut(item->ItemUID);
  UpdateUI();
  Managers::Popup().ShowClientError(Errors::E_ItemDecomposition_Equip);
  return true;
}
Task<> EquipItemDecompositionUI::Decompose() {
  constexpr int AlreadyByItself = 31146, SomeAreValuable = 32693;
  if (listDecomposition_.empty()) co_return;
  if (Managers::Scene().CurrentSceneType() == Define::Scene::RicePotLocalScene &&
      LocalData::Get(LocalData::KeyType::RicePotAutoDecomposition))
    co_return ShowPush(AlreadyByItself);
  // Worn items are removed and the attempt ends there, so the player sees what is left before
  // pressing again.
  if (TakeOutWorn()) co_return;
  // Fixed before the question is awaited, so the request names the items that were checked.
  auto uids = ExtendedHelper::GetItemsUID(listDecomposition_);
  // One item is enough to ask: above Rare, enhanced at least once, or awakened.
  bool valuable = Has(listDecomposition_, [](auto& item) {
    return DataManager::GetItemRarityEnum(item.ItemType) > ItemRarity::Rare || item.enhance >= 1 || item.awake > 0;
  });
  if (valuable && co_await Ask(SomeAreValuable) != Answer::Yes) co_return;
  // On failure the list stays as it is, and the player can try again.
  if (co_await asked_.Send(EquipDecompositionReq(uids)) != Errors::S_OK) co_return;
  Clear();
  Done.Fire();
}

static const Registered<EquipItemDecompositionUI> registered("EquipItemDecompositionUI");
