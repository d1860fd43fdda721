// Forging gives a piece of equipment random stats; forged again, it gets others. A protecting stone keeps some of them.
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/items.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/equipment.hpp"
#include "state/equipment/growth_needs.hpp"
#include "ui/items/option_stats.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

constexpr std::int64_t ProtectStone = 6'043'000;

class EquipItemForgeUI final : public GrowthPanel {
 public:
  Link<EquipItemForgeOptionUI> forgeOptionUI{this, "forgeOptionUI"};
  Link<ZWTMPro> forgeText{this, "forgeText"};                // on its button: for the first time, or anew
  Link<Button> autoForgeBtn{this, "autoForgeBtn"};
  Link<Button> changeForgeStoneBtn{this, "changeForgeStoneBtn"}, materialSelectBtn{this, "materialSelectBtn"};
  Link<Node> costObj{this, "costObj"};                       // seen once a stone was chosen

 private:
  void Start() override {
    GrowthPanel::Start();
    autoForgeBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto arg = New<PBAutoForge>();
      arg->itemData = item_;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAutoForge, arg);
    });
    for (auto* button : {&changeForgeStoneBtn, &materialSelectBtn}) (*button)->clicked.SubscribeFirst(0.5, this, [this] { ChooseStone(); });
  }

  void Draw(const Ref<ItemData>& item, const ItemInfoScript& row) override {
    constexpr int ForgeAgain = 25593, Forge = 25594;
    if (std::exchange(drawn_, item->ItemUID) != item->ItemUID) stone_ = nullptr, kept_.clear();
    auto forged = ZKUserInfo::GetForgeDataByItemUID(item->ItemUID);
    whole_ = forged && !DataManager::IsUnidentifiedForgeStat(*forged);
    forgeText->SetStringID(whole_ ? ForgeAgain : Forge);
    forgeOptionUI->Init(*item);
    auto stones = DataManager::GetUseableForgeStone(ExtendedHelper::GetItemEquipGroupType(item->ItemType), row.rarity);
    bool choice = whole_ && stones.size() > 1;
    if (!choice) stone_ = stones.empty() ? nullptr : stones[0], kept_.clear();
    materialSelectBtn->node().SetActive(choice && !stone_);
    changeForgeStoneBtn->node().SetActive(choice && stone_);
    costObj->SetActive(bool(stone_));
    bool payable = stone_ && cost.Show({{stone_->materialItemType, stone_->costMaterialVal * Times()}}, std::int64_t(stone_->gold) * Times());
    for (auto* button : {&delayButton, &autoForgeBtn}) (*button)->interactable = payable;
  }
  bool Protects() const { return stone_ && stone_->materialItemType == ProtectStone; }
  int Times() const { return Protects() ? int(kept_.size()) : 1; }  // each kept stat costs

  void ChooseStone() {
    auto arg = New<PBSelectForgeStone>();
    arg->itemUID = item_->ItemUID;
    auto row = Tables().ItemInfo.Find(&ItemInfoScript::ItemType, item_->ItemType);
    auto stones = DataManager::GetUseableForgeStone(ExtendedHelper::GetItemEquipGroupType(item_->ItemType), row->rarity);
    for (auto& stone : stones) arg->materialList.push_back(stone->materialItemType);
    arg->selectAction = [self = Handle<EquipItemForgeUI>(this), stones](std::int64_t chosen, const List<std::int32_t>& kept) {
      if (!self) return;
      self->stone_ = Find(stones, [=](auto& stone) { return stone.materialItemType == chosen; });
      self->kept_.assign(kept.begin(), kept.end());
      self->UpdateUI();
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectForgeStone, arg);
  }

  Task<> Grow(Ref<ItemData> item) override {
    Managers::Popup().CloseBlockInputUI();                   // a question may come first
    if (co_await Agreed(*item)) {
      auto kept = List<std::int32_t>::Empty();
      for (int line : kept_) kept.push_back(line);
      if (Protects()) co_await asked_.Send(EquipmentSelectStatForgeReq(item->ItemUID, stone_->materialItemType, kept, false));
      else co_await asked_.Send(EquipmentForgeReq(item->ItemUID, false));
    }
    ReactiveUI();
    screen_->Changed.Fire();
  }
  // A rare stat would be gone.
  Task<bool> Agreed(const ItemData& item) {
    constexpr int LoseIt = 60548;
    if (!whole_ || !ZKUserInfo::CheckForgeOptionRarity(item, int(ItemRarity::Legend), kept_)) co_return true;
    auto question = New<PBYesNo>();
    question->strDesc = Format(Managers::String().GetString(LoseIt), GameTexts::GetEquipItemRarityToString(int(ItemRarity::Legend), 0));
    co_return co_await Ask(question) == Answer::Yes;
  }

  std::int64_t drawn_ = 0;
  bool whole_ = false;                                       // each place for a stat has one
  Ref<EquipForgeCostScript> stone_;
  std::vector<int> kept_;                                    // lines that a protecting stone keeps
};

static const Registered<EquipItemForgeUI> registered("EquipItemForgeUI");
