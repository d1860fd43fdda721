// The workshop: recipes by what they make, the chosen one, and what comes of it.
#include "core/request_guard.hpp"
#include "core/tutorial_lock.hpp"
#include "model/lists.hpp"
#include "model/popups/items.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/tutorial/check_popup_tutorial.hpp"
#include "scenes/tutorial/help_overlay.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "screens/items/craft_info.hpp"
#include "screens/items/craft_result.hpp"
#include "state/bookmarks.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/recipes.hpp"
#include "state/user_info.hpp"
#include "ui/lists/copies.hpp"
#include "ui/lists/scroll_to_item.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/unfold.hpp"

using namespace Defines;

namespace {

// What each tab lists -------------------------------------------------------------------------------

struct Kinds {  // of a category of items, from one to another
  ItemType category;
  // The defaults span each kind that Holds can work out from a positive item number, so
  // {T::Material} alone takes the whole category.
  int from = 0, to = 999;
  bool Holds(std::int64_t item) const {
    // The thousands of the number, without the millions: 3'009'002 % 1'000'000 is 9'002, and 9'002
    // / 1000 is kind 9.
    int kind = int(item % 1'000'000 / 1000);
    return ExtendedHelper::GetItemType(item) == category && kind >= from && kind <= to;
  }
};
enum class ETAB_TYPE { NORMAL, EVENT, FAVORITE, TRANSMISSION };
struct CraftTab {
  ETAB_TYPE type;
  int category, subCategory = -1;  // their texts; tabs of one category stand together
  std::vector<Kinds> kinds = {};   // none: whatever the others of its type leave

  bool Makes(std::int64_t item) const;
  // Event and favourite tabs don't look at kinds, so a recipe can stand in more than one tab: a
  // bookmarked normal recipe is in Favorites and in its normal tab.
  bool Lists(const ItemCraftScript& recipe) const {
    switch (type) {
      case ETAB_TYPE::EVENT: return recipe.craftViewType == CraftType::Event;
      case ETAB_TYPE::FAVORITE: return ZKUserInfo::IsItemCraftBookMark(recipe.craftID);
      case ETAB_TYPE::TRANSMISSION: return recipe.craftViewType == CraftType::Transmission && Makes(recipe.resultType);
      default: return recipe.craftViewType == CraftType::Normal && Makes(recipe.resultType);
    }
  }
};
// The text shown as the subcategory for a tab that has none.
constexpr int Everything = 20059;

// The order matters. MakeTabs starts a new category wherever the category differs from the row
// before, so rows of one category must be neighbours; OpenFirst takes row 0 by default and
// otherwise the first row that lists the target. The table is static because tabs are kept and
// compared by address.
const std::vector<CraftTab>& Tabs() {
  constexpr int Equipment = 931010, Materials = 931011, Others = 931012, Events = 931013, Favorites = 931014,
                Transmission = 931015;
  constexpr int Weapons = 931016, Armour = 931017, Jewellery = 931018;
  using enum ETAB_TYPE;
  using T = ItemType;
  static const std::vector<CraftTab> tabs = {
      {NORMAL, Equipment, Weapons, {{T::Equipment, 1, 1}, {T::Equipment, 9, 9}}},
      {NORMAL, Equipment, Armour, {{T::Equipment, 2, 5}}},
      {NORMAL, Equipment, Jewellery, {{T::Equipment, 6, 8}, {T::Equipment, 10, 10}}},
      {NORMAL, Materials, -1, {{T::Material}}},
      {NORMAL, Others},
      {TRANSMISSION, Transmission, Weapons, {{T::Equipment, 1, 1}}},
      {TRANSMISSION, Transmission, Armour, {{T::Equipment, 2, 5}}},
      {EVENT, Events},
      {FAVORITE, Favorites}};
  return tabs;
}
// Tabs without kinds take what is left. Equipment of kind 11 fits neither Weapons (1, 9), Armour
// (2 to 5) nor Jewellery (6 to 8, 10), so Others gets it. Skipping tabs with empty kinds also
// stops the recursion: Others would otherwise ask itself without end.
bool CraftTab::Makes(std::int64_t item) const {
  if (!kinds.empty()) return std::ranges::any_of(kinds, [=](auto& kind) { return kind.Holds(item); });
  return std::ranges::none_of(
      Tabs(), [this, item](auto& tab) { return tab.type == type && !tab.kinds.empty() && tab.Makes(item); });
}

// A category. What it is divided into unfolds below it while it is chosen.
class ItemCraftTabUI final : public Component {
 public:
  Link<Toggle> tabToggle{this, "tabToggle"}, subTabToggle{this, "subTabToggle"};  // the latter is copied
  Link<ZWTMPro> categoryText{this, "categoryText"};
  Link<Node> childTab{this, "childTab"};

  void Init(int name, std::function<void(const CraftTab&)> onChosen) {
    category = name;
    chosen_ = std::move(onChosen);
    categoryText->SetStringID(name);
    // tabs_ is still empty at this point and is read at the click, when Add has run. A category
    // opens on its first tab: Equipment on Weapons.
    tabToggle->clicked.Subscribe(this, [this] { chosen_(*tabs_[0]); });
    subTabs_.Clear();
    Unfold(*childTab, 0, 0);
  }
  // Keeps the address of tab, so it must be a row of the static table and not a copy.
  void Add(const CraftTab& tab) {
    tabs_.push_back(&tab);
    if (tab.subCategory == -1) return;
    auto& toggle = subTabs_.Add();
    toggle.node().GetInChildren<Label>(Hidden::Include)->text = Managers::String().GetString(tab.subCategory);
    toggle.clicked.Subscribe(this, [this, &tab] { chosen_(tab); });
    toggles_.push_back(&toggle);
  }
  void Show(const CraftTab& selected) {
    bool own = selected.category == category;
    tabToggle->isOn.Set(own);
    // toggles_[i] belongs to tabs_[i] as long as a category has either a subcategory on each of
    // its tabs or just one tab without. An undivided category has no toggles and so unfolds to 0.
    for (std::size_t i = 0; i < toggles_.size(); ++i) toggles_[i]->isOn.Set(tabs_[i] == &selected);
    Unfold(*childTab, own ? toggles_.size() : 0);
  }
  int category = 0;

 private:
  std::function<void(const CraftTab&)> chosen_;
  std::vector<const CraftTab*> tabs_;
  std::vector<Toggle*> toggles_;  // none: it isn't divided
  Copies<Toggle> subTabs_{subTabToggle};
};

// Recipes ---------------------------------------------------------------------------------------

class ItemCraftListScrollViewItem final : public BaseScrollViewItem<Ref<ItemCraftScript>> {
 public:
  Link<Button> click{this, "click"};
  Link<Button> favorite{this, "favorite"};
  Link<Node> favoriteOnObj{this, "favoriteOnObj"}, favoriteOffObj{this, "favoriteOffObj"};
  Link<Image> rarityImage{this, "rarityImage"};
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<ZWTMPro> nameText{this, "nameText"};
  Link<Node> selectObj{this, "selectObj"}, lockObj{this, "lockObj"};  // lockObj: the player can't pay for it
  Ref<ItemCraftScript> info;

  void Init(const Ref<ItemCraftScript>& recipe, int) override {
    info = recipe;
    auto row = DataManager::GetItemInfoScriptData(recipe->resultType);
    if (row) {
      nameText->SetStringID(row->nameID, GameTexts::GetEquipItemRarityToStringColor(int(row->rarity)));
      // Rarity 3 gives weapon_gradebx_2; from rarity 6 on the number stays at 5.
      Run(Icons::Show(rarityImage, Icons::Named("ui/resource/weapon", "weapon_gradebx_{}",
                                                std::min(5, int(row->rarity) - 1))));
    }
    rewardUI->Init(recipe->resultType, -1, recipe->enhance, recipe->awake);
    Refresh();
  }
  // Apart from Init, because bookmarks and what the player can pay change while the cell keeps its
  // recipe.
  void Refresh() {
    bool marked = ZKUserInfo::IsItemCraftBookMark(info->craftID);
    favoriteOnObj->SetActive(marked);
    favoriteOffObj->SetActive(!marked);
    lockObj->SetActive(!Recipes::CostOf(*info).IsPayable());
  }

 private:
  void Start() override {
    favorite->clicked.Subscribe(this, [this] { Run(Bookmark()); });
  }
  Task<> Bookmark() {
    bool marked = ZKUserInfo::IsItemCraftBookMark(info->craftID);
    co_await asked_.Send(BookMarkItemCraftReq(info->craftID, !marked));
    // Reads info and the mark afresh after the wait, so the cell shows the state of whatever
    // recipe it holds by then.
    Refresh();
  }
  RequestGuard asked_{favorite};
};

class ItemCraftListScrollView final : public BaseScrollView<ItemCraftListScrollViewItem, Ref<ItemCraftScript>> {
 public:
  Value<int> selectUnit = -1;  // the id of the marked recipe
  void ShowSelected() {
    for (auto& item : GetItem())
      if (item->info->craftID == selectUnit) Run(ScrollToItem(View(), item->node()));
  }

 private:
  void Start() override {
    selectUnit.Changed().Subscribe(this, [this](int) {
      for (auto& item : GetItem()) Mark(*item);
    });
  }
  // The handler reads item.info at the click, so it follows the cell when InitItem gives it
  // another recipe. The selection is set before the event, so listeners find the new one.
  void InitFirstItem(ItemCraftListScrollViewItem& item) override {
    item.click->clicked.Subscribe(&item, [this, &item] {
      selectUnit.Set(item.info->craftID);
      OnItemClick.Fire(&item);
    });
  }
  void InitItem(ItemCraftListScrollViewItem& item, const Ref<ItemCraftScript>& recipe, int index) override {
    item.Init(recipe, index);
    // A cell filled after the selection was made missed its change event, so it is marked here as
    // well.
    Mark(item);
  }
  void Mark(ItemCraftListScrollViewItem& item) { item.selectObj->SetActive(item.info->craftID == selectUnit); }
};

// The screen ------------------------------------------------------------------------------------

class PopupItemCraft final : public PopupOf<PBItemCraft> {
 public:
  Link<ItemCraftTabUI> tabOrigin{this, "tabOrigin"};  // copied for each category
  Link<Node> itemCategoryObj{this, "itemCategoryObj"};
  Link<ZWTMPro> itemCategoryText{this, "itemCategoryText"}, itemSubCategoryText{this, "itemSubCategoryText"};
  Link<ItemCraftListScrollView> itemCraftListScrollView{this, "itemCraftListScrollView"};
  Link<Node> noneObj{this, "noneObj"};
  Link<ItemCraftInfoUI> craftInfoUI{this, "craftInfoUI"};
  Link<ItemCraftResultUI> resultUI{this, "resultUI"};
  Link<Button> closeBtn{this, "closeBtn"}, semiTutoBtn{this, "semiTutoBtn"}, closeSemiTutoBtn{this, "closeSemiTutoBtn"};
  Link<Node> semiTutoObject{this, "semiTutoObject"};
  Link<CheckPopupTutorial> checkPopupTutorial{this, "checkPopupTutorial"};

 private:
  // Handlers come before the first selection, and MakeTabs before OpenFirst, since SelectTab goes
  // through categories_.
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    itemCraftListScrollView->OnItemClick.Subscribe(this, [this](auto* item) { Choose(item->info); });
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {  // crafting, too, changes what he can pay for
      for (auto& item : itemCraftListScrollView->GetItem()) item->Refresh();
    });
    craftInfoUI->OnCrafted.Subscribe(this, [this](auto& results) {
      craftInfoUI->node().SetActive(false);
      resultUI->Init(results, recipe_);
    });
    resultUI->OnClose = [this] { ShowRecipe(); };
    help_.Wire(*this, *semiTutoBtn, *closeSemiTutoBtn);
    semiTutoBtn->clicked.Subscribe(this, [this] { ChooseFirst(); });
    FollowTutorial();
    tabs_.Clear();
    MakeTabs();
    itemCategoryObj->SetActive(false);
    // Sets a plain start with no recipe. This is what stays on screen when OpenFirst finds no
    // target, or no tab that lists it, and returns without selecting.
    ShowRecipe();
    OpenFirst();
    if (!ZKUserInfo::my.Items.empty()) checkPopupTutorial->StartTutorial();
  }

  // Tabs ----------------------------------------------------------------------------------------

  void MakeTabs() {
    // Nine rows make six categories: the three rows of Equipment share one, as do the two of
    // Transmission.
    for (auto& tab : Tabs()) {
      if (categories_.empty() || categories_.back()->category != tab.category) {
        categories_.push_back(&tabs_.Add());
        categories_.back()->Init(tab.category, [this](auto& selected) { SelectTab(selected); });
      }
      categories_.back()->Add(tab);
    }
  }
  Ref<ItemCraftScript> Target() const {  // what it was opened for
    if (arg->resultType <= 0) return nullptr;
    return Tables().ItemCraft.Find(&ItemCraftScript::resultType, arg->resultType);
  }
  void OpenFirst() {
    if (arg->resultType <= 0) return SelectTab(Tabs()[0]);
    auto target = Target();
    if (!target) return;
    // Events and Favorites come last in the table, so a bookmarked normal recipe opens in its
    // normal tab.
    for (auto& tab : Tabs())
      if (tab.Lists(*target)) return SelectTab(tab, target);
  }
  void SelectTab(const CraftTab& selected, const Ref<ItemCraftScript>& target = nullptr) {
    // Each category is told, so that the one chosen before folds up.
    for (auto* category : categories_) category->Show(selected);
    itemCategoryObj->SetActive(true);
    itemCategoryText->SetStringID(selected.category);
    itemSubCategoryText->SetStringID(selected.subCategory == -1 ? Everything : selected.subCategory);

    auto recipes = Recipes::Sorted(Tables().ItemCraft.All([&](auto& recipe) { return selected.Lists(recipe); }));
    noneObj->SetActive(recipes.empty());
    // Set before the list is filled, as InitItem marks cells by it; ShowSelected comes after, when
    // there are cells to look through. A tab opened without a target ends with no recipe chosen.
    itemCraftListScrollView->selectUnit.Set(target ? target->craftID : 0);
    itemCraftListScrollView->SetItemList(recipes);
    itemCraftListScrollView->ShowSelected();
    Choose(target);
  }

  // The chosen recipe -----------------------------------------------------------------------------

  void Choose(const Ref<ItemCraftScript>& recipe) {
    recipe_ = recipe;
    arg->resultType = recipe ? recipe->resultType : 0;  // so that it is found again where this opens anew,
    // If recipes 1 and 2 make the same item and Target finds 1, choosing 2 clears resultType, and
    // with this argument the screen next opens on the first tab.
    if (Target() != recipe) arg->resultType = 0;        // and no other one that makes the same
    if (!resultUI->node().ActiveSelf()) ShowRecipe();  // else it follows when that is over
  }
  void ChooseFirst() {
    // Goes through the cell's own click, so the mark moves and OnItemClick fires as for a player;
    // an empty list does nothing.
    if (auto* first = itemCraftListScrollView->GetFirstItem()) first->click->Click();
  }
  void ShowRecipe() {
    resultUI->node().SetActive(false);
    craftInfoUI->node().SetActive(true);
    // recipe_ may be null, so Init has to take that: it is so at the start and after a tab is
    // opened without a target.
    craftInfoUI->Init(recipe_);
  }

  void FollowTutorial() {
    tutorial_.Hold(this, ItemCraftTutorialID, TutorialEventType::TutorialItemCraftEnd);
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      if (event.tutorialEventType == TutorialEventType::TutorialItemCraft) ChooseFirst();
      if (event.tutorialEventType == TutorialEventType::TutorialItemCraftSelect) craftInfoUI->OpenTutorialTooltip();
    });
  }
  // The close button comes here too. While the tutorial holds or the help takes the key, nothing
  // else happens; a result on screen is skipped, which leaves the popup open; otherwise it closes
  // and then runs the opener's action.
  void PressBackButton() override {
    if (tutorial_.Holds() || help_.TakesBackKey()) return;
    if (resultUI->node().ActiveSelf()) return resultUI->Skip();
    Close();
    if (arg->actionWhenClose) arg->actionWhenClose();
  }

  Ref<ItemCraftScript> recipe_;
  Copies<ItemCraftTabUI> tabs_{tabOrigin};
  // Points at the copies held by tabs_, in table order; MakeTabs adds to the last one.
  std::vector<ItemCraftTabUI*> categories_;
  TutorialLock tutorial_;
  HelpOverlay help_{semiTutoObject};
};

static const Registered<ItemCraftTabUI> tab("ItemCraftTabUI");
static const Registered<ItemCraftListScrollViewItem> cell("ItemCraftListScrollViewItem");
static const Registered<ItemCraftListScrollView> list("ItemCraftListScrollView");
// The example names a sword, so OpenFirst takes the way through Target.
static const RegisteredPopup<PopupItemCraft> registered(
    "PopupItemCraft", {.content = ContentsOpenType::Craft,
                       .example = Examples::Of<PBItemCraft>([](auto& arg) { arg.resultType = Examples::Sword; })});

}  // namespace
