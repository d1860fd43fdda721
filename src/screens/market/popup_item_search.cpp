// Finds an item by part of its name, as it is written.
#include "core/service_info.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/utf16.hpp"
#include "model/popups/items.hpp"
#include "state/icons.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

using Row = Ref<ItemInfoScript>;

namespace {

class ItemSearchScrollViewItem final : public Component {
 public:
  Link<Button> itemBtn{this, "itemBtn"};
  Link<Image> rarityImage{this, "rarityImage"}, iconImage{this, "iconImage"};
  Link<ZWTMPro> nameText{this, "nameText"};
  Row info;

  void Init(const Row& row) {
    info = row;
    nameText->SetStringID(row->nameID);
    // The number in the picture's name is the rarity less one, but at most 5: rarity 3 takes
    // weapon_gradebx_2, and rarity 9 takes weapon_gradebx_5.
    Run(Icons::Show(rarityImage,
                    Icons::Named("ui/resource/weapon", "weapon_gradebx_{}", std::min(5, int(row->rarity) - 1))));
    Run(Icons::LoadResourceIconAsync(iconImage, row->ItemType, Icons::Scale::Medium));
  }
};
class ItemSearchScrollView final : public BaseRecycleAbleScrollView<ItemSearchScrollViewItem, Row> {
  void SetItem(ItemSearchScrollViewItem& cell, int index) override { cell.Init(itemDataList[std::size_t(index)]); }
  void CreatePoolItem(ItemSearchScrollViewItem& cell) override {
    // Hands over the cell and not a row, because a cell is reused while scrolling and its info is
    // whatever Init put there last.
    cell.itemBtn->clicked.Subscribe(&cell, [this, &cell] { OnItemClick.Fire(&cell); });
  }
};

std::string WithoutSpaces(std::string_view text) {
  std::string out;
  // The cast is needed because isspace is undefined for negative values, and the bytes of letters
  // outside ASCII are negative where char is signed.
  for (char c : text) if (!std::isspace(std::uint8_t(c))) out += c;
  return out;
}
// While a letter is still being put together, there is nothing to look for.
bool IsSearchable(std::string_view text) {
  // English needs at least one ASCII letter, so "12" is not looked up but "a1" is. Korean needs a
  // consonant or a whole syllable. Other languages are looked up as they are.
  auto language = Managers::ServiceInfo().Language();
  auto units = ToUtf16(text);
  if (language == Defines::SystemLanguage::English)
    return std::ranges::any_of(units, [](char16_t c) { return c < 128 && std::isalpha(c); });
  if (language != Defines::SystemLanguage::Korean) return true;
  // A lone ㄱ or a finished 가 passes, but a lone vowel such as ㅏ lies outside both ranges.
  return std::ranges::any_of(units, [](char16_t c) { return (c >= u'ㄱ' && c <= u'ㅎ') || (c >= u'가' && c <= u'힣'); });
}

class PopupItemSearch final : public PopupOf<PBItemSearchArg> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<InputField> input{this, "input"};
  Link<ItemSearchScrollView> itemSearchScroll{this, "itemSearchScroll"};
  Link<Node> noneObj{this, "noneObj"};
  Link<ZWTMPro> noneText{this, "noneText"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    input->text.Changed().Subscribe(this, [this](auto& text) { Search(text); });
    // The end of the input comes here too, with a text that has often been searched already;
    // shown_ keeps Search from doing it twice.
    input->ended.Subscribe(this, [this](auto& text) { Search(text); });
    itemSearchScroll->OnItemClick.Subscribe(this, [this](auto* cell) { Select(*cell->info); });
  }
  void Search(const std::string& text) {
    if (shown_ == text || !IsSearchable(text)) return;  // who taps a find leaves the field: it must not be made anew
    shown_ = text;
    constexpr int Type = 25849, NothingFound = 25850;
    // Spaces are dropped on both sides but case counts: "IronSw" finds "Iron Sword", while
    // "ironsw" does not.
    auto wanted = WithoutSpaces(text);
    auto rows = Tables().ItemInfo.All([&](auto& row) {
      // Unless the caller asks for ALL, items that cannot be traded are left out.
      bool offered =
          arg->type == Define::ITEM_SEARCH_TYPE::ALL || row.tradeItemCategory != Defines::TradeItemCategory::NotTrade;
      return offered && WithoutSpaces(Managers::String().GetString(row.nameID)).find(wanted) != std::string::npos;
    });
    // The same place serves for two messages, a request to type and the news that nothing was
    // found. It is visible only while the list is empty.
    noneText->SetStringID(text.empty() ? Type : NothingFound);
    noneObj->SetActive(rows.empty());
    itemSearchScroll->SetItemList(rows);
    itemSearchScroll->ReloadData();
  }
  void Select(const ItemInfoScript& row) {
    if (arg->isMulti) return selected_.push_back(row.ItemType);
    // The callback gets the shown name and a list with the one item type, and it runs before the
    // popup closes.
    if (arg->callback) arg->callback->Fire(Managers::String().GetString(row.nameID), {row.ItemType});
    Close();
  }
  // Has no value until the first search, so the first text that can be searched differs from it.
  std::optional<std::string> shown_;  // the text whose finds are listed
  List<std::int64_t> selected_ = List<std::int64_t>::Empty();
};

const Registered<ItemSearchScrollViewItem> cell("ItemSearchScrollViewItem");
const Registered<ItemSearchScrollView> cells("ItemSearchScrollView");
const RegisteredPopup<PopupItemSearch> popup("PopupItemSearch");

}  // namespace
