// A vending machine: each page holds prizes that can be won once, and one of them opens the next page. When all are
// empty there is one that never ends.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/minigames.hpp"
#include "screens/minigames/game_parts.hpp"
#include "state/events/event_records.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/minigames/vending_machine.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/resource_bars.hpp"

using namespace DataManagerExtension;
using Define::EPOPUP_TYPE;
using Defines::TimeEventType;
using Prize = Ref<EventVendingMachinePageScript>;
// The order of the numbers matters: Draw keeps the highest as the best prize, and ShowPrizes sorts
// by them from the highest down.
enum AddEffectType { NormalReward = 0, MagicBook = 1, MainReward = 2 };  // a magic book opens the next page

namespace {

// A row of the table together with whether the player has it. On the repeating page won stays
// false, since its prizes don't run out.
struct PagePrize {
  Prize row;
  bool won = false;
  bool operator==(const PagePrize&) const = default;
};
class EventVendingMachineRewardScrollViewItem final : public BaseScrollViewItem<PagePrize> {
 public:
  Link<ResourceRewardUI> reward{this, "reward"};
  Link<Node> mainObj{this, "mainObj"}, bookObj{this, "bookObj"}, wonObj{this, "wonObj"};

  void Init(const PagePrize& prize, int) override {
    reward->Init(prize.row->rewardType, prize.row->rewardValue);
    mainObj->SetActive(prize.row->addEffect == MainReward);
    bookObj->SetActive(prize.row->addEffect == MagicBook);
    wonObj->SetActive(prize.won);
  }
};
class EventVendingMachineRewardScrollView final
    : public BaseScrollView<EventVendingMachineRewardScrollViewItem, PagePrize> {};

struct EventVendingPageData {
  int page = 0;
  bool open = false, empty = false, wonMain = false;
  Prize main;                                                // its best prize
};
// One line of the panel with all pages: the main prize, if the page has one, whether it was won,
// whether the page is empty, and a button that leads there.
class EventVendingMachineRewardInfoScrollViewItem final : public BaseScrollViewItem<EventVendingPageData> {
 public:
  Link<ZWTMPro> pageText{this, "pageText"};
  Link<ResourceRewardUI> reward{this, "reward"};
  Link<Node> checkMainRewardObj{this, "checkMainRewardObj"}, checkBoxObj{this, "checkBoxObj"};
  Link<Button> openPageBTN{this, "openPageBTN"};

  void Init(const EventVendingPageData& info, int) override {
    // Kept because a tap passes on only the row, and the popup reads the page from it.
    page = info.page;
    pageText->SetText(info.page);
    reward->node().SetActive(bool(info.main));
    if (info.main) reward->Init(info.main->rewardType, info.main->rewardValue);
    checkMainRewardObj->SetActive(info.wonMain);
    checkBoxObj->SetActive(info.empty);
    openPageBTN->interactable = info.open;
  }
  int page = 0;
};
class EventVendingMachineRewardInfoScrollView final
    : public BaseScrollView<EventVendingMachineRewardInfoScrollViewItem, EventVendingPageData> {
  // The row itself is handed over, not its page. When a row is filled with other data later, a tap
  // still leads to the page it shows at that moment.
  void InitFirstItem(EventVendingMachineRewardInfoScrollViewItem& item) override {
    item.openPageBTN->clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
  }
};

// Shows one page at a time and draws from it. page_ is the page in view and drawing_ locks the
// popup from the request until the prizes have been seen; UpdateUI derives everything else from
// these two and from the player's records, so it must follow each change of them.
class PopupEventVendingMachine final : public PopupOf<PBEventSubID> {
 public:
  Link<ZWTMPro> remaningTime{this, "remaningTime"}, curPageText{this, "curPageText"};
  Link<UserResourceInfoUI> resourceCount{this, "resourceCount"};
  Link<EventVendingMachineRewardScrollView> lineCompleteRewardScrollView{this, "lineCompleteRewardScrollView"};
  Link<Node> pavrekLock{this, "pavrekLock"};                 // over a page that isn't open yet
  Link<ZWTMPro> pavrekLockText{this, "pavrekLockText"};
  Link<Machine> pavrekAnime{this, "pavrekAnime"};            // who looks after the machine
  Link<Button> magicOneTimeBTN{this, "magicOneTimeBTN"}, magicTenTimeBTN{this, "magicTenTimeBTN"};
  Link<ZWTMPro> magicOneTimeText{this, "magicOneTimeText"}, magicTenTimeText{this, "magicTenTimeText"};
  Link<ZWTMPro> magicOneTimeTicketCountText{this, "magicOneTimeTicketCountText"},
      magicTenTimeTicketCountText{this, "magicTenTimeTicketCountText"};
  Link<Button> btnClose{this, "btnClose"}, prevPageBTN{this, "prevPageBTN"}, nextPageBTN{this, "nextPageBTN"},
      openPopupRewardInfo{this, "openPopupRewardInfo"};
  Link<Node> popupEventVendingMachineRewardInfo{this, "popupEventVendingMachineRewardInfo"};  // all pages
  Link<EventVendingMachineRewardInfoScrollView> pages{this, "pages"};
  Link<Button> confirmBtn{this, "confirmBtn"};

  // The panel with all pages lies inside this popup, so going back closes it first and the popup
  // only the next time.
  void PressBackButton() override {
    if (popupEventVendingMachineRewardInfo->ActiveSelf()) return popupEventVendingMachineRewardInfo->SetActive(false);
    PopupBase::PressBackButton();
  }

 private:
  void Start() override {
    constexpr double Pause = 0.3;
    btnClose->clicked.Subscribe(this, [this] { PressBackButton(); });
    popupEventVendingMachineRewardInfo->SetActive(false);
    pavrekLock->SetActive(false);
    // The event and the machine are both needed. The checks only write to the log and stop
    // nothing.
    auto event = ZKUserInfo::GetUserTimeEvent(TimeEventType::VendingMahcine, arg->subID);
    auto machine = Tables().EventVendingMachine.Find(&EventVendingMachineScript::subEventID, arg->subID);
    Check(Tables().EventInfo.Find(&EventInfoScript::eventType, TimeEventType::VendingMahcine,
                                  [&](auto& row) { return row.eventSubID == arg->subID; }), "eventInfoScript");
    Check(machine, "EventVendingMachineScript");
    Check(ZKUserInfo::GetVendingMachinePlayData(arg->subID), "VendingMachinePlayData");
    Check(event, "eventData");
    // machine_ is set only while the event runs. Left null, it disables the buttons and ends Start
    // early, so the methods below can use it without asking.
    if (event) machine_ = machine;
    for (auto* button : {magicOneTimeBTN.get(), magicTenTimeBTN.get(), prevPageBTN.get(), nextPageBTN.get(),
                         openPopupRewardInfo.get()})
      button->interactable = bool(machine_);
    if (!machine_) return;
    prevPageBTN->clicked.SubscribeFirst(Pause, this, [this] { Turn(page_ - 1); });
    nextPageBTN->clicked.SubscribeFirst(Pause, this, [this] { Turn(page_ + 1); });
    openPopupRewardInfo->clicked.SubscribeFirst(Pause, this, [this] { ShowPages(); });
    pages->OnItemClick.Subscribe(this, [this](EventVendingMachineRewardInfoScrollViewItem* item) {
      popupEventVendingMachineRewardInfo->SetActive(false);
      Turn(item->page);
    });
    confirmBtn->clicked.SubscribeFirst(1, this, [this] { popupEventVendingMachineRewardInfo->SetActive(false); });
    magicOneTimeBTN->clicked.SubscribeFirst(1, this, [this] { Run(Draw(1)); });
    magicTenTimeBTN->clicked.SubscribeFirst(1, this, [this] { Run(Draw(MostAtOnce())); });
    Minigames::ShowTimeLeft(*remaningTime, *event, [this] { return drawing_; });
    // The tickets and records change as soon as the answer arrives. Updating then would give away
    // the result before it is shown, so Draw does it at its end.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { if (!drawing_) UpdateUI(); });
    // Opens on the farthest page, where the player left off, or on the repeating one when all
    // others are empty.
    page_ = FarthestPage();
    UpdateUI();
  }

  // Logs which of the needed data is missing, together with the event's sub ID.
  void Check(const auto& there, const char* what) const {
    if (!there) LogError("{}가 Null 입니다. (arg.subID = {})", what, arg->subID);
  }
  Ref<EventVendingMachinePlayData> Mine() const {            // an empty one before the first draw
    auto mine = ZKUserInfo::GetVendingMachinePlayData(arg->subID);
    return mine ? mine : New<EventVendingMachinePlayData>();
  }
  std::int64_t Tickets() const { return ZKUserInfo::GetResourceValue(machine_->coinItemType); }
  static int PrizesOfPage() { return int(DataManager::GetConstValue(Defines::ConstDefType::VendingMachineItemCount)); }
  // Counts the prizes won on the page against the fixed number per page, which thus holds for all
  // regular pages.
  bool IsEmpty(int page) const { return CheckGetRewardCountVendingMachinePage(*Mine(), page) >= PrizesOfPage(); }
  // Speaks of the page in view, and so does Left; other pages have to be asked about with IsEmpty.
  bool Repeats() const { return page_ == machine_->repeatPage; }

  // A single regular page with prizes left is enough to keep the repeating one shut, even if a
  // book has opened pages beyond it. Only when all from 1 to lastPage are empty does this return
  // repeatPage.
  int FarthestPage() const {
    for (int page = 1; page <= machine_->lastPage; ++page)
      if (!IsEmpty(page)) return CheckLastOpenVendingMachinePage(arg->subID);
    return machine_->repeatPage;
  }
  // The repeating page always counts as full, so there only the tickets and the limit of ten hold
  // a draw back.
  int Left() const {
    return Repeats() ? PrizesOfPage() : PrizesOfPage() - CheckGetRewardCountVendingMachinePage(*Mine(), page_);
  }
  // The least of prizes left, affordable draws and ten. With 7 prizes left and 23 tickets at 5
  // each it is 4. A cost of zero gives 0 and avoids the division.
  int MostAtOnce() const {
    constexpr std::int64_t Most = 10;
    return int(
        std::min({std::int64_t(Left()), machine_->coinCostCount > 0 ? Tickets() / machine_->coinCostCount : 0, Most}));
  }

  // Pages -------------------------------------------------------------------------------------------

  void Turn(int page) {
    // The number isn't checked here. The arrows are hidden at both ends, and the panel offers only
    // pages that exist.
    page_ = page;
    Minigames::PlaySound("page");
    UpdateUI();
  }
  // Pages that aren't open can be looked at but not drawn from: the lock covers them and both draw
  // buttons are off.
  void UpdateUI() {
    constexpr int Page = 40440, Closed = 40441, EndlessPage = 40739, EndlessClosed = 40740;
    bool open = page_ <= FarthestPage();
    // The second button never offers fewer than two. If only one draw is possible it shows 2 and
    // the price of two, but can't be pressed.
    int several = std::max(2, MostAtOnce());
    resourceCount->Init(machine_->coinItemType);
    curPageText->SetStringID(Repeats() ? EndlessPage : Page);
    curPageText->SetText(page_);
    pavrekLockText->SetStringID(Repeats() ? EndlessClosed : Closed);
    pavrekLock->SetActive(!open);
    magicOneTimeText->SetText(1);
    magicOneTimeTicketCountText->SetText(machine_->coinCostCount);
    magicTenTimeText->SetText(several);
    magicTenTimeTicketCountText->SetText(machine_->coinCostCount * several);
    magicOneTimeBTN->interactable = !drawing_ && open && Left() > 0 && Tickets() >= machine_->coinCostCount;
    magicTenTimeBTN->interactable = !drawing_ && open && MostAtOnce() >= 2;
    prevPageBTN->node().SetActive(page_ > 1);
    // One step beyond lastPage is allowed, which leads to the repeating page. The arrows move by
    // one, so they reach it only if its number follows directly.
    nextPageBTN->node().SetActive(page_ <= machine_->lastPage);
    // Draw looks up the prizes by the page it began with and may turn the page at its end, so
    // nobody else may turn it meanwhile.
    for (auto* button : {prevPageBTN.get(), nextPageBTN.get(), openPopupRewardInfo.get()})
      button->interactable = !drawing_;
    ShowPrizes();
  }
  void ShowPrizes() {                                        // the main one first
    std::vector<PagePrize> prizes;
    // The effect is negated to put high values first: the main prize sorts as -2, the book as -1
    // and normal ones as 0, and equals follow their index.
    for (auto& row : SortedByKey(Tables().EventVendingMachinePage.All(&EventVendingMachinePageScript::page, page_),
                                 [](auto& prize) { return std::pair(-prize.addEffect, prize.index); }))
      prizes.push_back({row, !Repeats() && CheckGetRewardVendingMachinePage(*Mine(), page_, row->index)});
    lineCompleteRewardScrollView->SetItemList(prizes);
  }
  // Lists the regular pages only. A page without a main prize gets a null one, which hides the
  // reward in its row and counts as not won.
  void ShowPages() {
    std::vector<EventVendingPageData> all;
    for (int page = 1; page <= machine_->lastPage; ++page) {
      auto main = Tables().EventVendingMachinePage.Find(
          &EventVendingMachinePageScript::page, page, [](auto& row) { return row.addEffect == MainReward; });
      all.push_back({page, page <= FarthestPage(), IsEmpty(page),
                     main && CheckGetRewardVendingMachinePage(*Mine(), page, main->index), main});
    }
    pages->SetItemList(all);
    popupEventVendingMachineRewardInfo->SetActive(true);
  }

  // Drawing -----------------------------------------------------------------------------------------

  Task<> Draw(int count) {
    // The button for several draws passes what is possible at the moment of the tap, which can be
    // zero.
    if (drawing_ || count < 1) co_return;
    // Remembered before the request, because the answer changes the records from which
    // FarthestPage is worked out.
    int before = FarthestPage(), drawnFrom = page_;
    // Set before UpdateUI, so that the buttons are locked before the request goes out.
    drawing_ = true;
    UpdateUI();
    auto answer = co_await asked_.Send(ItemVendingMachinePlayReq(arg->subID, page_, count));
    if (answer == Errors::S_OK) {
      int best = NormalReward;
      bool book = false;
      for (auto index : answer->getItemIndex) {
        auto prize = Tables().EventVendingMachinePage.Find(&EventVendingMachinePageScript::page, drawnFrom,
                                                           [&](auto& row) { return row.index == index; });
        // An index that the table doesn't know is only left out of the reaction; the rewards shown
        // come from the answer itself.
        if (!prize) {
          LogError("보상으로 받은 인덱스 값이 스크립트리스트에 존재하지않습니다.. [index: {}]", index);
          continue;
        }
        best = std::max(best, int(prize->addEffect));
        // Noted apart from the best prize, because in a draw of several the main prize can outrank
        // the book, and the next page must still be announced.
        book |= prize->addEffect == MagicBook;
      }
      // First the reaction, then the prizes, each waited for, so the result isn't covered before
      // the animation has played.
      co_await React(best);
      co_await ShowWon(answer->rewards, book, before);
    }
    // Reached after a failed request as well, so the buttons come back. It must precede UpdateUI,
    // which would otherwise keep them locked.
    drawing_ = false;
    // Turns the page only if this draw opened a new one. Someone who drew from an earlier page
    // stays there.
    if (FarthestPage() != before) page_ = FarthestPage();
    UpdateUI();
  }
  // The rummaging plays before anything hints at the result. The main prize brings a cheer or a
  // clap by chance, a book a clap, and normal prizes a nod without a sound.
  Task<> React(int best) {
    co_await pavrekAnime->Play("rummage");
    bool excellent = best == MainReward && Random::Range(0, 2) == 0;
    if (best != NormalReward) Minigames::PlaySound(best == MainReward ? "great_prize" : "small_prize");
    co_await pavrekAnime->Play(excellent ? "cheer" : best != NormalReward ? "clap" : "nod");
    pavrekAnime->Rest();
  }
  // The next page comes once all of this has been seen.
  Task<> ShowWon(List<Ref<ItemData>> items, bool book, int before) {
    constexpr int Title = 1504, NextPageOpens = 40442, EndlessPageOpens = 40744;
    auto rewards = New<PBGetReward>();
    rewards->resourceItemDataList = items;
    rewards->titleStringID = Title;
    co_await Seen(EPOPUP_TYPE::PopupGetReward, rewards);
    // True only for the draw that emptied the last regular page, not for later draws on the
    // repeating page, where the farthest page no longer changes.
    bool endless = FarthestPage() != before && FarthestPage() == machine_->repeatPage;
    if (!book && !endless) co_return;
    auto notice = New<PBPush>();
    // If a book was drawn, its text is used even when the repeating page opens with the same draw.
    notice->strDesc = Managers::String().GetString(book ? NextPageOpens : EndlessPageOpens);
    co_await Seen(EPOPUP_TYPE::PopupPush, notice);
    Minigames::PlaySound("page");
  }
  // Waits until no popup of this type is active, and returns at once if it couldn't be opened, so
  // that Draw doesn't hang.
  static Task<> Seen(EPOPUP_TYPE type, Ref<PopupArg> arg) {
    if (co_await OpenPopup(type, arg)) co_await Until([type] { return !Managers::Popup().IsPopupActive(type); });
  }

  Ref<EventVendingMachineScript> machine_;
  RequestGuard asked_{magicOneTimeBTN, magicTenTimeBTN};
  // Pages count from 1. This value holds only until Start picks the farthest page.
  int page_ = 1;
  bool drawing_ = false;
};

const Registered<EventVendingMachineRewardScrollViewItem> prize("EventVendingMachineRewardScrollViewItem");
const Registered<EventVendingMachineRewardScrollView> prizes("EventVendingMachineRewardScrollView");
const Registered<EventVendingMachineRewardInfoScrollViewItem> page("EventVendingMachineRewardInfoScrollViewItem");
const Registered<EventVendingMachineRewardInfoScrollView> pages("EventVendingMachineRewardInfoScrollView");
const RegisteredPopup<PopupEventVendingMachine> popup(
    "PopupEventVendingMachine", {.example = Examples::Of<PBEventSubID>([](auto& arg) { arg.subID = 1; })});

}  // namespace
