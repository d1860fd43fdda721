// What can be made of an item, with the way to the workshop.
#include "model/popups/items.hpp"
#include "state/content_open.hpp"
#include "state/items/item_drops.hpp"
#include "ui/items/item_popup.hpp"
#include "ui/items/shortcuts.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/examples.hpp"

class ItemCraftShotCutScrollViewItem final : public BaseScrollViewItem<Ref<ItemDropInfo>> {
 public:
  Link<ResourceIconUI> materialRewardUI{this, "materialRewardUI"};
  Link<ZWTMPro> itemName{this, "itemName"}, rarityText{this, "rarityText"};
  Link<Button> moveBtn{this, "moveBtn"};
  Ref<ItemDropInfo> info;

  void Init(const Ref<ItemDropInfo>& recipe, int) override {
    info = recipe;
    // In these rows itemType is the material and arg1 is the thing made of it, so the icon, the
    // name and the way to the workshop go by arg1.
    materialRewardUI->Init(info->arg1);
    ShowItemName(info->arg1, *itemName, *rarityText);
  }
};

class ItemCraftShotCutScrollView final : public BaseScrollView<ItemCraftShotCutScrollViewItem, Ref<ItemDropInfo>> {
 public:
  std::function<void()> whenClosed;  // the workshop that it leads to

 private:
  void InitFirstItem(ItemCraftShotCutScrollViewItem& item) override {
    // The item's info is read when the button is pressed, not when it is wired, so the press
    // follows the recipe that the entry shows at that time.
    item.moveBtn->clicked.Subscribe(this, [this, &item] {
      // If the craft content cannot be entered, the popup stays open.
      if (!ZKUserInfo::EnterContent(Defines::ContentsOpenType::Craft)) return;
      // Called before the popup is closed, because both the item and whenClosed belong to that
      // popup.
      ItemShortcuts::Craft(item.info->arg1, whenClosed);
      Managers::Popup().ClosePopupBox(Define::EPOPUP_TYPE::PopupItemWhereToMake);
    });
  }
};

class PopupItemWhereToMake final : public ItemPopup<PBItemWhereToMake> {
 public:
  Link<ItemCraftShotCutScrollView> scrollView{this, "scrollView"};

 private:
  void Start() override {
    if (!ShowItem()) return;
    scrollView->node().SetActive(DataManager::GetItemDropInfo(arg->itemType).Present());
    // Handed over before the list is filled, so that it is in place before an entry can be
    // pressed.
    scrollView->whenClosed = arg->actionContainor;
    // The table keeps the other sources of an item under the same itemType, so only rows of the
    // material kind are taken as recipes.
    scrollView->SetItemList(Tables().ItemDropInfo.All(&ItemDropInfo::itemType, arg->itemType, [](auto& source) {
      return source.dropType == Define::EItemDropType::ITEM_CRAFT_MATERIAL;
    }));
  }
};

static const Registered<ItemCraftShotCutScrollViewItem> recipe("ItemCraftShotCutScrollViewItem");
static const Registered<ItemCraftShotCutScrollView> recipes("ItemCraftShotCutScrollView");
static const RegisteredPopup<PopupItemWhereToMake> registered("PopupItemWhereToMake", {
    .example = Examples::Of<PBItemWhereToMake>([](auto& arg) { arg.itemType = Examples::Stone; })});
