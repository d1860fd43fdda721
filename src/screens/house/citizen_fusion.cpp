#include "screens/house/citizen_fusion.hpp"

#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/items.hpp"
#include "model/rules/records.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "tables/constants.hpp"

using Define::EPOPUP_TYPE;
using Defines::ConstDefType, Defines::ItemRarity, Defines::ItemType;

static ItemRarity RarityOf(const ItemData& piece) { return DataManager::GetItemRarityEnum(piece.ItemType); }
static std::size_t Most() {
  return std::size_t(DataManager::GetConstValue(ConstDefType::CitizenFusionMax)) * 4;
}
static bool MayBeFused(ItemRarity rarity) {
  return int(rarity) <= DataManager::GetConstValue(ConstDefType::CitizenFusionMaterialMaxRarity);
}

void AgitCitizenPieceItem::Init(const Ref<ItemData>& piece, int) {
  Info = piece;
  icon->Init(piece->ItemType);
  notHaveObj->SetActive(!ZKUserInfo::GetItemInfoByItemType(
      ExtendedHelper::GetItemTypeNum(ItemType::Citizen, 0, ExtendedHelper::GetItemType3ID(piece->ItemType))));
}
void AgitCitizenPieceItem::Show(std::int64_t left, bool locked) {
  countText->SetText(left);
  lockObj->SetActive(locked);
}

void AgitCitizenFusionUI::Start() {
  scrollView->OnItemClick.Subscribe(this, [this](auto* item) { Choose(item->Info); });
  autoSelectBtn->clicked.Subscribe(this, [this] { AutoSelect(); });
  clearBtn->clicked.Subscribe(this, [this] {
    chosen_.clear();
    UpdateUI();
  });
  fusionBtn->clicked.SubscribeFirst(2, this, [this] { Run(Fuse()); });
}
void AgitCitizenFusionUI::Init() {
  chosen_.clear();
  auto pieces =
      SortedByKey(ZKUserInfo::GetAgitCitizenPieceItem(), [](auto& piece) { return int(RarityOf(piece)); });
  scrollView->SetItemList(pieces);
  none->SetActive(pieces.empty());
  UpdateUI();
}
std::int64_t AgitCitizenFusionUI::Left(const ItemData& piece) const {
  return ExtendedHelper::GetAvailableCount(piece) -
         std::count_if(chosen_.begin(), chosen_.end(),
                       [&](auto& one) { return one->ItemType == piece.ItemType; });
}
void AgitCitizenFusionUI::UpdateUI() {
  slots_.Clear();
  for (auto& piece : chosen_) slots_.Add().Init(piece->ItemType);
  fusionCountText->SetText(int(chosen_.size() / 4));
  fusionBtn->interactable = chosen_.size() >= 4;
  for (auto& item : scrollView->GetItem())
    item->Show(Left(*item->Info), !chosen_.empty() && RarityOf(*item->Info) != RarityOf(*chosen_[0]));
}

void AgitCitizenFusionUI::Choose(const Ref<ItemData>& piece) {
  if (Left(*piece) < 1 || (!chosen_.empty() && RarityOf(*piece) != RarityOf(*chosen_[0]))) return;
  if (chosen_.size() >= Most()) return ShowPush(25851);
  if (!MayBeFused(RarityOf(*piece))) return ShowPush(34504);
  chosen_.push_back(piece);
  UpdateUI();
}
// The lowest rarity that has enough, or the one that was begun with.
void AgitCitizenFusionUI::AutoSelect() {
  int from = chosen_.empty() ? int(ItemRarity::Normal) : int(RarityOf(*chosen_[0])),
      to = chosen_.empty() ? int(ItemRarity::Ancient) : from;
  for (int rarity = from; rarity <= to && MayBeFused(ItemRarity(rarity)); ++rarity) {
    std::int64_t left = 0;
    auto same = FindAll(ZKUserInfo::GetAgitCitizenPieceItem(),
                        [=](auto& piece) { return int(RarityOf(piece)) == rarity; });
    for (auto& piece : same) left += Left(*piece);
    if (left + std::int64_t(chosen_.size()) < 4) continue;
    for (auto& piece : same)
      while (Left(*piece) > 0 && chosen_.size() < Most()) chosen_.push_back(piece);
    return UpdateUI();
  }
  ShowPush(27797);
}

Task<> AgitCitizenFusionUI::Fuse() {
  auto letters = List<Ref<ItemData>>::Empty();  // whole fours; the rest stays
  for (std::size_t i = 0; i < std::min(chosen_.size() / 4 * 4, Most()); ++i) {
    letters.push_back(New<ItemData>(*chosen_[i]));
    letters[i]->UsedCount = 1;
  }
  if (letters.empty()) co_return;
  auto rarity = RarityOf(*letters[0]);
  auto answer = co_await asked_.Send(FusionCitizenCollectionReq(letters));
  if (answer != Errors::S_OK) co_return;
  Init();
  auto shown = New<PBAgitCitizenFusionResult>();
  shown->fusionResultList = answer->result;
  shown->rarity = rarity;
  auto changes = answer->changeData->changeItems;
  if (!co_await OpenPopup(EPOPUP_TYPE::PopupAgitCitizenFusionResult, shown)) co_return;
  co_await Until([] { return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupAgitCitizenFusionResult); });
  UserAgitData::CheckAgitCitizenAwake(changes);
}

static const Registered<AgitCitizenPieceItem> item("AgitCitizenPieceItem");
static const Registered<AgitCitizenFusionScrollView> list("AgitCitizenFusionScrollView");
static const Registered<AgitCitizenFusionUI> fusion("AgitCitizenFusionUI");
