// What decorations have brought to the account, the guardians' gifts, and the buffs of the week.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/zelv_setting.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "scenes/house/house_images.hpp"
#include "state/clock.hpp"
#include "state/house/agit.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/pref_flag.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "ui/items/collection_info_ui.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/tip_at.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/tab_choice.hpp"
#include "ui/widgets/weekly_buffs.hpp"

using Row = AgitCollectionStatScript;
using Tab = Define::EAGIT_COLLECTION_TAB;

constexpr int AddedToCollection = 20303;

namespace {

const PrefFlag agitCollectionHide{"AgitCollectionHide"};

Ref<ItemInfoScript> ItemOf(const Row& row) { return DataManager::GetItemInfoScriptData(row.collectionItemID); }
// Returns the loan's entry while it counts, otherwise null. The end time is compared in UTC and
// the exact moment still counts. For an item with a level limit the date isn't looked at, so its
// entry counts as long as it is there.
Ref<AgitCollectionEventData> Lent(const Row& row) {  // until a day has come, or a level
  auto own = Find(House().agitCollectionEventData, &AgitCollectionEventData::agitCollectionID, row.agitCollectionID);
  auto item = ItemOf(row);
  bool byLevel = item && item->limitedExpItem > 0;
  return own && (byLevel || own->endTime >= ZKUserInfo::GetTime(Define::TimeType::UTC)) ? own : nullptr;
}
// Looks only at the lasting collection; loans are kept in a separate list that Lent searches.
bool Owned(const Row& row) {
  return Has(House().agitCollectionData, &AgitCollectionData::agitCollectionID, row.agitCollectionID);
}
bool Collected(const Row& row) { return Owned(row) || Lent(row); }

}  // namespace

// One row of the collection: the decoration, whether it is there, its limit and up to two stats.
// Lasting and lent ones both get the check mark and the active colour, since Init asks Collected.
class AgitCollectionScrollViewItem final : public BaseScrollViewItem<Ref<Row>> {
 public:
  Link<Image> itemUI{this, "itemUI"};
  Link<ZWTMPro> nameText{this, "nameText"}, eventTimeText{this, "eventTimeText"};
  Link<ZWTMPro> statText1{this, "statText1"}, statValue1{this, "statValue1"}, statText2{this, "statText2"},
      statValue2{this, "statValue2"};
  Link<Node> checkImage{this, "checkImage"}, notHaveImage{this, "notHaveImage"};

  void Init(const Ref<Row>& row, int) override {
    row_ = row;
    auto item = ItemOf(*row);
    if (!item) return;
    Run(Icons::Show(itemUI.get(), HouseImages::Decoration(row->collectionItemID)));
    nameText->SetStringID(item->nameID, GameTexts::GetEquipItemRarityToStringColor(int(item->rarity)));
    bool own = Collected(*row);
    checkImage->SetActive(own);
    notHaveImage->SetActive(!own);
    ShowLimit(*item, Lent(*row));
    auto color = own ? ZelvSetting::Instance().godInventoryGroupActive
                     : ZelvSetting::Instance().godInventoryGroupInactive;
    ShowStat(*statText1, *statValue1, row->reward1statType, row->reward1statVal, color);
    ShowStat(*statText2, *statValue2, row->reward2statType, row->reward2statVal, color);
  }

 private:
  void Start() override {
    node().Get<Button>()->clicked.Subscribe(this, [this] {
      if (!row_ || row_->collectionItemID <= 0) return;
      auto tip = New<PBToolTipTouchOff>();
      tip->type = Define::ETOOLTIP_TYPE::PopupToolTipCommon;
      tip->itemType = row_->collectionItemID;
      ShowTipAt(node(), tip);
    });
  }
  // A level limit wins over a date and shows even when nothing is lent, because its text comes
  // from the item. The date comes from the loan's entry, so without a level limit the text is
  // hidden unless there is a loan.
  void ShowLimit(const ItemInfoScript& item, const Ref<AgitCollectionEventData>& lent) {
    constexpr int UpToLevel = 1, UpToDay = 19556;
    bool byLevel = item.limitedExpItem > 0;
    eventTimeText->node().SetActive(byLevel || lent);
    // The string is chosen before its values are filled in, since the two strings take different
    // ones: a level text, or year, month and day.
    eventTimeText->SetStringID(byLevel ? UpToLevel : UpToDay);
    if (byLevel) eventTimeText->SetText(ZKUserInfo::GetLevelOverString(item.limitedExpItem));
    else if (lent) eventTimeText->SetText(lent->endTime.Year(), lent->endTime.Month(), lent->endTime.Day());
  }
  // The value-initialised stat type means that this place is unused. Both texts are then hidden,
  // and nothing is looked up for them.
  static void ShowStat(ZWTMPro& name, ZWTMPro& value, Defines::EStatType type, std::int64_t amount, Color color) {
    bool any = type != Defines::EStatType{};
    name.node().SetActive(any);
    value.node().SetActive(any);
    if (!any) return;
    name.SetPlain(GameTexts::GetStatTypeString(type));
    value.SetPlain(GameTexts::GetStatValueToString(type, amount));
    name.SetColor(color);
    value.SetColor(color);
  }
  Ref<Row> row_;
};
class AgitCollectionScrollView final : public BaseScrollView<AgitCollectionScrollViewItem, Ref<Row>> {};

// The chosen tab leads to SetTab, which filters and sorts the rows, and then to ShowPage, which
// cuts one page out of them for the list. ShowTotals stands apart from the tabs and runs at the
// start and after each new addition.
class PopupAgitCollection final : public PopupBase {
 public:
  Link<Toggle> trophyToggle{this, "trophyToggle"}, frameToggle{this, "frameToggle"},
      guardianToggle{this, "guardianToggle"}, weeklyBuffToggle{this, "weeklyBuffToggle"};
  Link<Toggle> hideBtn{this, "hideBtn"};  // only what is there
  Link<Button> backBtn{this, "backBtn"}, prePageBtn{this, "prePageBtn"}, nextPageBtn{this, "nextPageBtn"};
  Link<ZWTMPro> pageText{this, "pageText"}, progressPercentText{this, "progressPercentText"},
      progressCountText{this, "progressCountText"};
  Link<Image> fillRect{this, "fillRect"};
  Link<AgitCollectionScrollView> scrollView{this, "scrollView"};
  Link<WeeklyBuffUI> weeklyBuffUI{this, "weeklyBuffUI"};
  Link<Node> guardianBuffObj{this, "guardianBuffObj"}, noneObj{this, "noneObj"};
  Link<CollectionInfoUI> collectionUI{this, "collectionUI"};
  Setting<int> displayItemCount{this, "displayItemCount", 10};

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    prePageBtn->clicked.SubscribeFirst(0.5, this, [this] { ShowPage(page_ - 1); });
    nextPageBtn->clicked.SubscribeFirst(0.5, this, [this] { ShowPage(page_ + 1); });
    // Set before the subscription below, so restoring the saved choice neither saves it again nor
    // rebuilds the list.
    hideBtn->isOn = bool(agitCollectionHide);
    hideBtn->isOn.Changed().Subscribe(this, [this](bool hide) {
      agitCollectionHide = hide;
      // The filter changes how many rows there are, so the list starts again at the first page.
      SetTab(tab_);
    });
    FollowChoice<Tab>(this,
                      {{trophyToggle, Tab::TROPHY},
                       {frameToggle, Tab::FRAME},
                       {guardianToggle, Tab::GUARDIAN},
                       {weeklyBuffToggle, Tab::WEEKLY_BUFF}},
                      Tab::TROPHY, [this](Tab tab) { SetTab(tab); });
    ShowTotals();
    Managers::Server().Events().OnCollectionGodInventoryAck.Subscribe(this, [this](int) {
      // The player stays on the same page. If the rows no longer reach that far, ShowPage falls
      // back to the last one.
      SetTab(tab_, page_);
      ShowTotals();
      ShowPush(AddedToCollection);
    });
  }

  void SetTab(Tab tab, int page = 0) {
    tab_ = tab;
    bool lists = tab == Tab::TROPHY || tab == Tab::FRAME;
    hideBtn->node().SetActive(lists);
    scrollView->node().SetActive(lists);
    weeklyBuffUI->node().SetActive(tab == Tab::WEEKLY_BUFF);
    guardianBuffObj->SetActive(tab == Tab::GUARDIAN);
    if (tab == Tab::WEEKLY_BUFF) weeklyBuffUI->Init();
    auto rows = DataManager::GetAgitCollectionInfoByCategory(tab);
    auto there = tab == Tab::TROPHY ? Collected : Owned;  // a picture that is only lent counts for nothing
    // Rows with unhide 1 stay in the list even when the player doesn't have them.
    if (hideBtn->isOn) rows = FindAll(rows, [=](auto& row) { return row.unhide == 1 || there(row); });
    // false sorts before true, so what is there comes first, and the ID decides within each group.
    // If 3 is missing and 7 is there, the keys are (true, 3) and (false, 7), and 7 leads. With the
    // filter on, the first part is false for all rows and only the ID counts.
    rows_ = SortedByKey(
        rows, [&](auto& row) { return std::pair(!hideBtn->isOn && !there(row), row.agitCollectionID); });
    ShowPage(page);
  }
  void ShowPage(int page) {
    // Read from the node, so SetTab has to switch the list on or off before it calls this.
    bool lists = scrollView->node().ActiveSelf();
    // Pages count from 0. With 10 to a page, 25 rows give 24 / 10 = 2 as the last page and 20 rows
    // give 1. Without rows the numerator is -1, and max keeps the result from going below 0, as it
    // would with one row to a page. The divisor must not be 0.
    int last = std::max(0, (int(rows_.size()) - 1) / displayItemCount);
    // Callers may pass a page that is out of range, such as page_ - 1 on the first page.
    page_ = std::clamp(page, 0, last);
    prePageBtn->node().SetActive(lists && page_ > 0);
    nextPageBtn->node().SetActive(lists && page_ < last);
    pageText->node().SetActive(lists && last > 0);
    pageText->SetText(page_ + 1, last + 1);
    std::vector<Ref<Row>> shown;
    // The last page may be short: page 2 of 25 rows takes indices 20 to 24.
    for (int i = page_ * displayItemCount; i < std::min(int(rows_.size()), (page_ + 1) * displayItemCount); ++i)
      shown.push_back(rows_[std::size_t(i)]);
    scrollView->SetItemList(shown);
    noneObj->SetActive(lists && rows_.empty());
  }
  void ShowTotals() {  // what is only lent doesn't count for the progress
    collectionUI->UpdateUI(Defines::AccountStatType::AgitCollection);
    // The total leaves out items with a time limit. Those with only a level limit stay in it,
    // because limitedExpItem isn't asked here.
    auto lasting = Tables().AgitCollectionStat.All([](auto& row) {
      auto item = ItemOf(row);
      return item && item->limitedTimeItem == Defines::LimitedTimeItemType::Not;
    });
    int own = CountOf(lasting, Owned);
    // With 3 owned of 12 the share is 0.25: the text gets 25, the count 3 and 12, and the bar
    // fills to a quarter. An empty table gives 0 instead of a division by zero.
    float share = lasting.empty() ? 0 : float(own) / float(lasting.size());
    progressPercentText->SetText(share * 100);
    progressCountText->SetText(own, int(lasting.size()));
    Tweens::Fill(*fillRect, share, 1);
  }
  Tab tab_ = Tab::TROPHY;
  List<Ref<Row>> rows_;
  int page_ = 0;
};

static const Registered<AgitCollectionScrollViewItem> item("AgitCollectionScrollViewItem");
static const Registered<AgitCollectionScrollView> list("AgitCollectionScrollView");
static const RegisteredPopup<PopupAgitCollection> registered("PopupAgitCollection");
