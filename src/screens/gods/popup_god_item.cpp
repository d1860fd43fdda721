// A slot of the god inventory: what it asks for, where that comes from, and what the player can do: grow his own until
// it fits, and give it away.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/gods.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/materials.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/gods/god_lists.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/item_drops.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/items/equip_item_list.hpp"
#include "ui/items/featured_item.hpp"
#include "ui/items/fixed_enhancement.hpp"
#include "ui/items/item_farming_ui.hpp"
#include "ui/items/item_popup.hpp"
#include "ui/items/stat_desc_basic_ui.hpp"
#include "ui/popup/examples.hpp"
#include "ui/widgets/awaken_marks.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Items = List<Ref<ItemData>>;

namespace {

// Both the state of the collection button and Register go by this list, so a button enabled by an
// item leads to that same item.
Items Fitting(const GodInventoryItemScript& slot) {
  return GodInventoryInfo::GetEquipItemList(ZKUserInfo::my.Items, slot.itemType, slot.awake);
}

// The popups here close with the answer.
Task<> Give(RequestGuard& asked, const GodInventoryItemScript& slot, GodInventoryType type, std::int64_t item) {
  // Event slots have a request of their own; both kinds carry the slot's id and the unique id of
  // the item given.
  if (type == GodInventoryType::Event) co_await asked.Send(CollectionGodInventoryEventReq(slot.godInventoryID, item));
  else co_await asked.Send(CollectionGodInventoryReq(slot.godInventoryID, item));
}

// What the slot asks for -----------------------------------------------------------------------------------

class PopupGodInventoryItemInfo final : public PopupOf<PBGodInventoryItemInfo> {
 public:
  Link<ResourceIconUI> resourceIcon{this, "resourceIcon"};
  Link<ZWTMPro> itemTitleText{this, "itemTitleText"}, rarityText{this, "rarityText"}, enhanceText{this, "enhanceText"};
  Link<Image> gradeImage{this, "gradeImage"};                // copied for each awakening
  Link<Button> awakeBtn{this, "awakeBtn"}, enhancedBtn{this, "enhancedBtn"}, collectionBtn{this, "collectionBtn"},
      closeBtn{this, "closeBtn"};
  Link<StatDescBasicUI> statUI{this, "statUI"};
  Link<Node> myItemObj{this, "myItemObj"}, scriptItemObj{this, "scriptItemObj"}, clearedItemObj{this, "clearedItemObj"};
  Link<Node> farmingTitle{this, "farmingTitle"};
  Link<ItemFarmingUI> farmingOrigin{this, "farmingOrigin"};  // copied for each source

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    enhancedBtn->clicked.SubscribeFirst(1, this, [this] { Enhance(); });
    awakeBtn->clicked.SubscribeFirst(1, this, [this] {
      // The same call decides in ShowActions whether this button is shown, so the choice opens
      // with the items that made it appear.
      OpenChoice(GodInventoryInfo::GetFindItemList(Slot().itemType, Slot().awake, false), false);
    });
    collectionBtn->clicked.SubscribeFirst(1, this, [this] { Run(Register()); });
    auto& events = Managers::Server().Events();
    // This closes the popup after a successful gift, which is why Register does not close it after
    // Give.
    events.OnCollectionGodInventoryAck.Subscribe(this, [this](int) { Close(); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });  // a source may have brought it
    UpdateUI();
    // Done once, outside UpdateUI: the sources depend on the slot's item type alone, not on what
    // the player owns.
    ShowSources();
  }
  // With the player's own item that costs him least, or with one as the gods want it
  void UpdateUI() {
    // The results are kept in arg, where ShowItem and ShowActions read them, so they must be
    // settled before either runs. isCleared comes first because isMyItem is derived from it.
    arg->isCleared = ZKUserInfo::IsGodSlotFilled(Slot(), arg->type);
    auto possible = GodInventoryInfo::GetFindItemList(Slot().itemType, Slot().awake);
    auto exact = GodInventoryInfo::GetEquipItemList(possible, Slot().itemType, Slot().awake);
    // A filled slot does not show an item of the player's, even if he still has one that would do.
    arg->isMyItem = !arg->isCleared && !possible.empty();
    // Taking the first element holds because isMyItem means that possible is not empty, and exact
    // is used only when it has something. An item that fits already goes before one that still has
    // to grow.
    if (arg->isMyItem) arg->itemData = GodInventoryInfo::SortItemPriority(exact.empty() ? possible : exact)[0];
    else {
      // With nothing of his own to show, an item is made from the slot's type and given the slot's
      // awakening, so the popup still shows what is wanted.
      arg->itemData = ExtendedHelper::ItemOf(Slot().itemType, 0);
      arg->itemData->awake = Slot().awake;
    }
    ShowItem();
    ShowActions();
  }
  const GodInventoryItemScript& Slot() const { return *arg->info; }
  // The selection popup asks the same check before it lets the hammer be switched on.
  bool CanUseHammer() const { return ZKUserInfo::CheckGodInventoryUseHammert(arg->info, arg->type); }

  void ShowItem() {
    auto& item = *arg->itemData;
    resourceIcon->Init(item.ItemType);
    constexpr int Bound = 27374, Unbound = 29118;
    bool known = ShowItemName(item.ItemType, *itemTitleText, *rarityText);
    // SetPlain replaces the name that ShowItemName has just written, so it must come after it. The
    // suffix tells whether the player's own item is bound; an item he does not own gets none.
    if (known && arg->isMyItem)
      itemTitleText->SetPlain(NameOf(item.ItemType) +
                              Managers::String().GetString(item.bindType == ItemBindType::Bind ? Bound : Unbound));
    marks_.ShowItem(item);
    enhanceText->node().SetActive(arg->isMyItem);
    enhanceText->SetText(item.enhance);
    statUI->Init(item, 0);
    // Exactly one of these three is active. isMyItem implies that the slot is not cleared, so an
    // own item gives the first, an open slot without one the second, and a filled slot the third.
    myItemObj->SetActive(arg->isMyItem);
    scriptItemObj->SetActive(!arg->isMyItem && !arg->isCleared);
    clearedItemObj->SetActive(!arg->isMyItem && arg->isCleared);
  }
  void ShowActions() {
    bool open = !arg->isCleared;
    enhancedBtn->node().SetActive(arg->isMyItem && !DataManager::IsMaxEquipEnhance(arg->itemData));
    // Only the presence of candidates matters here; the list itself is fetched again when the
    // button is clicked.
    awakeBtn->node().SetActive(arg->isMyItem &&
                               !GodInventoryInfo::GetFindItemList(Slot().itemType, Slot().awake, false).empty());
    // Showing and enabling are separate. An own item that does not fit yet shows the button but
    // leaves it disabled, which tells the player that it must grow first; a fitting item or a
    // usable hammer enables it. The test of open matters for the hammer, since isMyItem already
    // implies it.
    collectionBtn->node().SetActive(open && (arg->isMyItem || CanUseHammer()));
    collectionBtn->interactable = !Fitting(Slot()).empty() || CanUseHammer();
  }
  void ShowSources() {                                       // one for each kind, and one for all dungeons
    sources_.Clear();
    auto places = DataManager::GetItemDropInfo(Slot().itemType);
    // Holds the kinds already listed. All places for which IsDropType holds share the key -1, so
    // two of those and one of another kind 7 give the keys -1, -1 and 7, and thus two lines.
    // insert().second is true only for the first of each key, and places that fail IsGetType never
    // reach the set.
    std::set<int> told;
    for (auto& place : places) {
      constexpr int Dungeons = -1;
      if (DataManager::IsGetType(*place) &&
          told.insert(DataManager::IsDropType(*place) ? Dungeons : int(place->dropType)).second)
        sources_.Add().Init(place, true);
    }
    // Without a source the heading goes too.
    farmingTitle->SetActive(sources_.size());
  }

  // Looks the items up by type alone, without the slot's awakening. The player is asked only when
  // it matters: levels 0 and 3 open the choice, while 0 and 0, or a single item at 3, go straight
  // to enhancing the first.
  void Enhance() {
    auto own = GodInventoryInfo::GetFindItemList(Slot().itemType);
    bool chooses = own.size() > 1 && std::any_of(own.begin(), own.end(), [](auto& item) { return item->enhance >= 1; });
    if (chooses) return OpenChoice(own, true);
    if (own.empty()) return;
    auto enhance = New<PBEquipAutoEnhance>();
    enhance->itemData = own[0];
    // The slot and its type travel with the item to the enhancing popup.
    enhance->info = arg->info;
    enhance->type = arg->type;
    Leave(EPOPUP_TYPE::PopupEquipAutoEnhance, enhance);
  }
  // The enhances flag sets what the next popup offers: true for its enhancing buttons, false for
  // the awakening one.
  void OpenChoice(Items items, bool enhances) {
    auto choice = New<PBGodInventoryItemSelectForUpgrade>();
    choice->itemList = std::move(items);
    choice->info = arg->info;
    choice->type = arg->type;
    choice->isEnhanced = enhances;
    Leave(EPOPUP_TYPE::PopupGodInventoryItemSelectForUpgrade, choice);
  }
  // The items are looked up anew, as the inventory may have changed since the button was drawn.
  // One fitting item and no hammer is given at once; no item and no hammer does nothing; otherwise
  // the player chooses. With a usable hammer even a single item, or none, leads to the choice.
  Task<> Register() {
    auto items = Fitting(Slot());
    if (items.size() == 1 && !CanUseHammer()) co_return co_await Give(gives_, Slot(), arg->type, items[0]->ItemUID);
    if (items.empty() && !CanUseHammer()) co_return;
    auto choice = New<PBGodInventoryItemSelect>();
    choice->itemList = items;
    choice->godInventory = arg->info;
    choice->type = arg->type;
    Leave(EPOPUP_TYPE::PopupGodInventoryItemSelect, choice);
  }
  // Opens the next popup first and then closes this one; what the next one needs must be in its
  // argument by then.
  void Leave(EPOPUP_TYPE next, const Ref<PopupArg>& with) {
    Managers::Popup().ShowPopupBox(next, with);
    Close();
  }

  // Ties the gift request to the collection button. It is built from that link, so it must stay
  // declared after it.
  RequestGuard gives_{collectionBtn};
  AwakenMarks marks_{gradeImage, Icons::GradeSize::M};
  Copies<ItemFarmingUI> sources_{farmingOrigin};
};

// Which one he gives, or a hammer instead --------------------------------------------------------------------

class PopupGodInventoryItemSelect final : public PopupOf<PBGodInventoryItemSelect> {
 public:
  Link<EquipItemSelectScrollView> scrollView{this, "scrollView"};
  Link<Node> noneItemListObj{this, "noneItemListObj"}, hammerObj{this, "hammerObj"},
      unUseEnhanceObj{this, "unUseEnhanceObj"};
  Link<Toggle> hammerToggle{this, "hammerToggle"};
  Link<ResourceIconUI> resourceIconUI{this, "resourceIconUI"};
  Link<ZWTMPro> itemCountText{this, "itemCountText"};        // what the player has, and what it takes
  Link<Button> cancelBtn{this, "cancelBtn"}, collectionBtn{this, "collectionBtn"};

 private:
  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    collectionBtn->clicked.Subscribe(this, [this] { Run(Register()); });
    // The only place that closes this popup after a gift; Register just sends.
    Managers::Server().Events().OnCollectionGodInventoryAck.Subscribe(this, [this](int) { Close(); });
    // Keeps the hammer's count and its toggle in step with what the player owns while the popup is
    // open.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowHammer(); });
    ShowHammer();
    // Hammer and item exclude each other. Switching the hammer on drops the chosen item, and
    // clicking an item switches the hammer off. Switching it off by hand leaves nothing chosen, so
    // ShowButton disables the button.
    hammerToggle->isOn.Changed().Subscribe(this, [this](bool on) {
      if (on) Choose(nullptr);
      ShowButton();
    });
    scrollView->OnItemClick.Subscribe(this, [this](EquipItemScrollViewItem* item) {
      hammerToggle->isOn.Set(false);
      Choose(item);
    });
    scrollView->SetItemList(GodInventoryInfo::SortItemPriority(arg->itemList));
    // The list may be empty here, when the popup was opened for the hammer alone.
    noneItemListObj->SetActive(arg->itemList.empty());
    ShowButton();
  }
  // The price is the row for the item's rarity whose awakening equals the slot's. The hammer
  // appears only if there is such a row, the slot is of the normal kind and the item is not banned
  // from it.
  void ShowHammer() {
    auto& slot = *arg->godInventory;
    auto price = Tables().GodInventoryUseHammer.Find(&GodInventoryUseHammerScript::equipRarity,
                                                     DataManager::GetItemRarityEnum(slot.itemType),
                                                     [&](auto& row) { return row.equipAwaken == slot.awake; });
    hammerObj->SetActive(price && arg->type == GodInventoryType::Normal &&
                         !DataManager::IsBanHammerItem(slot.itemType));
    // What follows reads the price; without one the hammer is already hidden above.
    if (!price) return;
    bool enough = ZKUserInfo::CheckGodInventoryUseHammert(arg->godInventory, arg->type);
    resourceIconUI->Init(price->costItemType);
    itemCountText->SetText(Extension::ValueToString(ZKUserInfo::GetResourceValue(price->costItemType)),
                           Extension::ValueToString(price->costItemValue));
    // If the means fall short the hammer stays visible with its price, but cannot be switched on,
    // and the notice over it tells why.
    hammerToggle->interactable = enough;
    unUseEnhanceObj->SetActive(!enough);
  }
  // Null clears the choice, both in the list and in chosen_.
  void Choose(EquipItemScrollViewItem* item) {
    scrollView->Choose(item);
    chosen_ = item ? item->info : nullptr;
    ShowButton();
  }
  void ShowButton() { collectionBtn->interactable = chosen_ || hammerToggle->isOn; }
  // The hammer goes first and names the slot by id and index, with no item. With neither hammer
  // nor item nothing is sent.
  Task<> Register() {
    auto& slot = *arg->godInventory;
    if (hammerToggle->isOn) co_await gives_.Send(CollectionHammerGodInventoryReq(slot.godInventoryID, slot.index));
    else if (chosen_) co_await Give(gives_, slot, arg->type, chosen_->ItemUID);
  }
  // Null while nothing is chosen or the hammer is.
  Ref<ItemData> chosen_;
  RequestGuard gives_{collectionBtn};
};

// Which one he grows -----------------------------------------------------------------------------------------

class PopupGodInventoryItemSelectForUpgrade final : public PopupOf<PBGodInventoryItemSelectForUpgrade> {
 public:
  Link<EquipItemSelectScrollView> scrollView{this, "scrollView"};
  Link<Button> autoEnhanceBtn{this, "autoEnhanceBtn"}, fixEnhanceBtn{this, "fixEnhanceBtn"},
      appointedAwakenBtn{this, "appointedAwakenBtn"};
  Link<Button> cancelBtn{this, "cancelBtn"};

 private:
  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    autoEnhanceBtn->clicked.Subscribe(this, [this] {
      auto enhance = New<PBEquipAutoEnhance>();
      // chosen_ is set whenever this runs, because the button stays hidden until Choose has been
      // called. The same holds for the other two buttons.
      enhance->itemData = chosen_;
      enhance->info = arg->info;
      enhance->type = arg->type;
      // The popup may be gone by the time the enhancing popup calls this, for instance after one
      // of the answers below closed it. The handle is therefore tested before use.
      enhance->closeAction = [popup = Handle(this)] { if (popup) popup->PressBackButton(); };
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipAutoEnhance, enhance);
    });
    fixEnhanceBtn->clicked.Subscribe(this, [this] { OpenFixedEnhancement(chosen_); });
    appointedAwakenBtn->clicked.Subscribe(this, [this] {
      auto awaken = New<PBEquipAppointedAwaken>();
      awaken->itemData = chosen_;
      awaken->info = arg->info;
      awaken->type = arg->type;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipAppointedAwaken, awaken);
    });
    auto& events = Managers::Server().Events();
    // Giving, awakening and fixed enhancing close the popup by their answers; automatic enhancing
    // does it through closeAction instead.
    events.OnCollectionGodInventoryAck.Subscribe(this, [this](int) { Close(); });
    events.OnEquipAwakenAck.Subscribe(this, [this](auto&&...) { Close(); });
    events.OnEquipFixEnhanceAck.Subscribe(this, [this](auto&&...) { Close(); });
    scrollView->OnItemClick.Subscribe(this, [this](EquipItemScrollViewItem* item) { Choose(*item); });
    // Nothing is chosen at first, and each of these actions needs an item.
    for (auto* button : {&autoEnhanceBtn, &fixEnhanceBtn, &appointedAwakenBtn}) (*button)->node().SetActive(false);
    scrollView->SetItemList(GodInventoryInfo::SortItemPriority(arg->itemList));
  }
  // Takes a reference, as there is no way to clear the choice here. chosen_ must be set before the
  // buttons are, since the test for a fixed enhancement item looks at it.
  void Choose(EquipItemScrollViewItem& item) {
    chosen_ = item.info;
    scrollView->Choose(&item);
    // isEnhanced splits the popup in two: enhancing, automatic or fixed, or awakening alone. The
    // fixed way also needs the player to own an item for it.
    autoEnhanceBtn->node().SetActive(arg->isEnhanced);
    fixEnhanceBtn->node().SetActive(arg->isEnhanced && ZKUserInfo::CheckOwnFixEnhanceItem(*chosen_));
    appointedAwakenBtn->node().SetActive(!arg->isEnhanced);
  }
  Ref<ItemData> chosen_;
};

static const RegisteredPopup<PopupGodInventoryItemInfo> info("PopupGodInventoryItemInfo", {
    .example = Examples::Of<PBGodInventoryItemInfo>([](auto& arg) {
      // Takes the first row of the table, so the example needs at least one slot in it.
      arg.info = Tables().GodInventoryItem.All()[0];
      arg.type = GodInventoryType::Normal;
    })});
static const RegisteredPopup<PopupGodInventoryItemSelect> select("PopupGodInventoryItemSelect", {
    .example = Examples::Of<PBGodInventoryItemSelect>([](auto& arg) {
      arg.godInventory = Tables().GodInventoryItem.All()[0];
      // The list is given one item made for the slot, so the example does not depend on what the
      // player owns.
      arg.itemList = {Examples::Unowned(arg.godInventory->itemType)};
      arg.type = GodInventoryType::Normal;
    })});
static const RegisteredPopup<PopupGodInventoryItemSelectForUpgrade> upgrade("PopupGodInventoryItemSelectForUpgrade", {
    .example = Examples::Of<PBGodInventoryItemSelectForUpgrade>([](auto& arg) {
      arg.info = Tables().GodInventoryItem.All()[0];
      arg.itemList = {Examples::Unowned(arg.info->itemType)};
      // Shows the enhancing side; with false, choosing an item would bring up the awakening button
      // instead.
      arg.isEnhanced = true;
    })});

}  // namespace
