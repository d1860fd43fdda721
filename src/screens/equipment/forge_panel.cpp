// Forging gives a piece of equipment random stats; forged again, it gets others. A protecting stone keeps some of them.
#include "model/lists.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/items.hpp"
#include "screens/equipment/forging.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/server_events.hpp"
#include "ui/items/option_stats.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// Used both to recognise the chosen stone in Protects and as the material named in the request.
constexpr std::int64_t ProtectStone = Extension::ToID(ItemMaterialType::ProtectForgeStone);

// Draw works out whole_, open_, stone_ and kept_ from the item and the player's choice, and
// forging then relies on them. A changed choice therefore has to go through UpdateUI before the
// next press.
class EquipItemForgeUI final : public GrowthPanel {
 public:
  Link<EquipItemForgeOptionUI> forgeOptionUI{this, "forgeOptionUI"};
  Link<ZWTMPro> forgeText{this, "forgeText"};                // on its button: for the first time, or anew
  // The other tells which stats there can be.
  Link<Button> autoForgeBtn{this, "autoForgeBtn"}, helpBtn{this, "helpBtn"};
  Link<Button> changeForgeStoneBtn{this, "changeForgeStoneBtn"}, materialSelectBtn{this, "materialSelectBtn"};
  Link<Node> costObj{this, "costObj"};                       // seen once a stone was chosen

 private:
  void Start() override {
    GrowthPanel::Start();
    autoForgeBtn->clicked.SubscribeFirst(0.5, this, [this] { ForgeByItself(); });
    // Checked once. Draw changes only whether the button can be pressed, so a locked one stays
    // hidden.
    if (!ZKUserInfo::GetClientLockEvent(ServerEventType::AutoForgeLock).empty()) autoForgeBtn->node().SetActive(false);
    helpBtn->clicked.Subscribe(this,
                               [this] { OpenFor<PBForgeRandStatList>(EPOPUP_TYPE::PopupForgeRandStatList, item_); });
    // Both open the same chooser; Draw shows one or the other, depending on whether a stone is
    // chosen yet.
    for (auto* button : {&changeForgeStoneBtn, &materialSelectBtn})
      (*button)->clicked.SubscribeFirst(0.5, this, [this] { ChooseStone(); });
  }

  void Draw(const Ref<ItemData>& item, const ItemInfoScript& row) override {
    constexpr int ForgeAgain = 25593, Forge = 25594, ChooseStoneFirst = 905081;
    // exchange stores the new UID and gives back the old one. Another item drops the stone and the
    // kept lines, while a redraw of the same item preserves them.
    if (std::exchange(drawn_, item->ItemUID) != item->ItemUID) stone_ = nullptr, kept_.clear();
    auto forged = ZKUserInfo::GetForgeDataByItemUID(item->ItemUID);
    // False without forge data as well as with a stat still unidentified.
    whole_ = forged && !DataManager::IsUnidentifiedForgeStat(*forged);
    forgeText->SetStringID(whole_ ? ForgeAgain : Forge);
    forgeOptionUI->Init(*item);
    open_ = DataManager::GetEquipForgeSlotCount(
        ExtendedHelper::GetItemEquipGroupType(item->ItemType), row.rarity, row.itemTier);
    auto stones = DataManager::GetUseableForgeStone(ExtendedHelper::GetItemEquipGroupType(item->ItemType), row.rarity);
    bool choice = whole_ && stones.size() > 1;
    // Without a choice the first stone is taken, or none if the list is empty. It remains chosen
    // when a first forging makes the item whole and opens the choice.
    if (!choice) stone_ = stones.empty() ? nullptr : stones[0], kept_.clear();
    forgeOptionUI->SetProtectImage(kept_);
    materialSelectBtn->node().SetActive(choice && !stone_);
    changeForgeStoneBtn->node().SetActive(choice && stone_);
    costObj->SetActive(bool(stone_));
    // Material and gold are both multiplied: with 2 kept lines, 3 stones and 1000 gold become 6
    // and 2000. Gold is widened before the product so it can't overflow a smaller type.
    bool payable = stone_ && cost.Show({{stone_->materialItemType, stone_->costMaterialVal * Times()}},
                                       std::int64_t(stone_->gold) * Times());
    for (auto* button : {&delayButton, &autoForgeBtn}) (*button)->interactable = payable;
    TellWhyOff(*delayButton, choice && !stone_ ? ChooseStoneFirst : 0);
  }
  bool Protects() const { return stone_ && stone_->materialItemType == ProtectStone; }
  int Times() const { return Protects() ? int(kept_.size()) : 1; }  // each kept stat costs

  void ChooseStone() {
    auto arg = New<PBSelectForgeStone>();
    arg->itemUID = item_->ItemUID;
    auto row = DataManager::GetItemInfoScriptData(item_->ItemType);
    auto stones =
        DataManager::GetUseableForgeStone(ExtendedHelper::GetItemEquipGroupType(item_->ItemType), row->rarity);
    for (auto& stone : stones) arg->materialList.push_back(stone->materialItemType);
    // The popup answers later, when the panel may be gone, so it holds a handle and tests it. The
    // offered stones are captured to look the answer up in the same list.
    arg->selectAction = [self = Handle<EquipItemForgeUI>(this), stones](
                            std::int64_t chosen, const List<std::int32_t>& kept) {
      if (!self) return;
      self->stone_ = Find(stones, [=](auto& stone) { return stone.materialItemType == chosen; });
      // Cleared for every stone, so lines kept under a protecting one don't linger when another is
      // picked.
      self->kept_.clear();
      if (self->Protects()) self->kept_.assign(kept.begin(), kept.end());
      self->UpdateUI();
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectForgeStone, arg);
  }

  void ForgeByItself() {
    // Stays off while the popup is open; the Draw behind the action's UpdateUI sets it again.
    autoForgeBtn->interactable = false;
    auto arg = New<PBAutoForge>();
    arg->itemData = item_;
    arg->protectForgeIndex = List<std::pair<bool, std::int32_t>>::Empty();
    for (int line : kept_) arg->protectForgeIndex.push_back({Protects(), line});
    // Afterwards this panel shows what the run left to pay with.
    arg->action = [self = Handle<EquipItemForgeUI>(this)] { if (self) self->UpdateUI(); };
    // Below 0 no popup has opened that could call the action, so it is called here, or the button
    // would stay off.
    if (Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAutoForge, arg) < 0) arg->action();
  }

  Task<> Grow(Ref<ItemData> item) override {
    UnblockInput();                                          // a question may come first
    // An item that isn't whole is forged without a question, since only its empty lines are to be
    // filled.
    if (!whole_ || co_await MayForge(item, kept_)) {
      // Taken before the request: afterwards the empty lines hold stats and could no longer be
      // told apart.
      auto fresh = Fresh(*item);
      // The player may have chosen another item during the wait; its panel must not show these
      // lines.
      if (co_await Forge(*item) && item_ && item_->ItemUID == item->ItemUID) {  // still the chosen one
        forgeOptionUI->Init(*item);
        forgeOptionUI->Appear(fresh);
        co_await Seconds(1.5);                               // to see what has come
      }
    }
    // Reached after a refusal, an error and a success alike, so growing is cleared each time.
    ReactiveUI();
  }
  // The item is held by reference across the wait; it lives on through the Ref that Grow keeps.
  Task<bool> Forge(const ItemData& item) {
    if (!Protects()) co_return co_await asked_.Send(EquipmentForgeReq(item.ItemUID, false)) == Errors::S_OK;
    auto kept = List<std::int32_t>::Empty();
    for (int line : kept_) kept.push_back(line);
    co_return co_await asked_.Send(EquipmentSelectStatForgeReq(item.ItemUID, ProtectStone, kept, false)) ==
        Errors::S_OK;
  }
  // The lines that will hold another stat: empty ones first, else all that aren't kept
  std::vector<int> Fresh(const ItemData& item) const {
    auto forged = ZKUserInfo::GetForgeDataByItemUID(item.ItemUID);
    std::vector<int> fresh;
    for (int line = 1; line <= open_; ++line) {
      bool empty = !forged || DataManager::GetEquipmentForgeStatValue(*forged, line).first == EStatType::NONE;
      if (empty || (whole_ && !std::ranges::count(kept_, line))) fresh.push_back(line);
    }
    return fresh;
  }

  // UID of the item last drawn, by which Draw tells a new item from a redraw.
  std::int64_t drawn_ = 0;
  int open_ = 0;                                             // places for stats
  bool whole_ = false;                                       // each of them has one
  Ref<EquipForgeCostScript> stone_;
  std::vector<int> kept_;                                    // lines that a protecting stone keeps
};

static const Registered<EquipItemForgeUI> registered("EquipItemForgeUI");
