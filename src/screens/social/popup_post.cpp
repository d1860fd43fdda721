// The mailbox: letters of the game, of the guild and of the membership, and what came with them. One letter pays for an
// advert.
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "core/service_info.hpp"
#include "engine/quiet.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/one_of.hpp"
#include "model/rules/rewards.hpp"
#include "model/text_forms.hpp"
#include "state/adverts.hpp"
#include "state/clock.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/shop/memberships.hpp"
#include "state/social/posts.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/widgets/reward_cell.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using Letter = Ref<PostData>;

// Shows the player's letters by tab, draws the chosen one in a panel, and sends the requests that
// collect what came with them. PopupPost::UpdateUI is the centre: it gets the tab's letters from
// LettersOf, which reads ZKUserInfo::my.Posts, hands them to the scroll view and picks one for the
// panel. Taking a letter changes nothing here by itself; a request goes out, and the server's
// events lead back to UpdateUI, through Refresh where the chosen letter should stay open. Rows,
// panel and popup tell letters apart by recv and postType, so both must be set on whatever enters
// the list.
constexpr int FromTheTeam = 25940, Advert = 58115;

namespace {

bool Opened(const PostData& post) { return post.recv == UserPostRecvType::Reward; }
bool OfGuild(const PostData& post) { return post.postType == UserPostType::GuildMessage; }

// A letter of the guild is one text: title, what is said, a mark, and who wrote it.
struct GuildLetter {
  std::string text, writer;

  explicit GuildLetter(std::string whole) {
    // Both strings come from the server's texts and may be empty; the two guards below handle
    // that. An empty title would be found at every position without erasing anything, and the loop
    // would never end.
    auto title = Title(), mark = Managers::ServiceInfo().GetServerString(621);
    // The search goes on from where the last title was cut, so repeated titles all go. This comes
    // before the mark is looked for, because erasing would shift its position.
    for (std::size_t at = 0; !title.empty() && (at = whole.find(title, at)) != whole.npos;)
      whole.erase(at, title.size());
    // The last mark counts, so a mark inside the message doesn't cut it short. With title "T" and
    // mark "#", "THi #1#Ann" gives the text "Hi #1" and the writer "Ann". With no mark, text and
    // writer are both the whole string.
    auto end = mark.empty() ? whole.npos : whole.rfind(mark);
    text = whole.substr(0, end);
    writer = end == whole.npos ? whole : whole.substr(end + mark.size());
  }
  static std::string Title() { return Managers::ServiceInfo().GetServerString(599); }
};

// The advert's letter is the client's own.
constexpr std::int64_t AdvertUID = -1, AdvertItem = 11'000'021;
Letter AdvertLetter() {
  // No server letter stands behind this one, so its id must not go out in a reward request;
  // ReceiveAll and the panel leave it out by its recv, not by its id.
  auto post = New<PostData>();
  post->PostUID = AdvertUID;
  post->AccountID = ZKUserInfo::GetAccountID();
  post->postType = UserPostType::ADMob;
  post->recv = UserPostRecvType::AD;
  post->itemType1 = AdvertItem;
  post->count1 = -1;
  return post;
}

// Rows ----------------------------------------------------------------------------------------------

class PostScrollViewItem final : public BaseScrollViewItem<Letter> {
 public:
  Link<Button> rowBtn{this, "rowBtn"}, adBtn{this, "adBtn"};
  Link<ResourceRewardUI> rewardIcon{this, "rewardIcon"};
  Link<ZWTMPro> titleText{this, "titleText"}, writerText{this, "writerText"};
  Link<ZWTMPro> remainTimer{this, "remainTimer"}, completeTime{this, "completeTime"}, adText{this, "adText"};
  Link<Node> completeObj{this, "completeObj"}, selectObj{this, "selectObj"}, newObj{this, "newObj"};
  // Kept after Init because selection, the advert's event and the popup's click handler read it
  // later.
  Letter post;

  void Init(const Letter& letter, int) override {
    post = letter;
    bool advert = post->recv == UserPostRecvType::AD, opened = Opened(*post),
         isNew = post->recv == UserPostRecvType::New;
    // A guild letter carries no reward cell, and neither does a letter whose first item isn't in
    // the catalogue. The cell shows the first item alone; the panel lists the full rewards.
    bool reward = !OfGuild(*post) && DataManager::GetItemInfoScriptData(post->itemType1);
    rewardIcon->node().SetActive(reward);
    if (reward) rewardIcon->Init(post->itemType1, post->count1, post->enhance1, post->awake1);
    completeObj->SetActive(opened);
    if (auto at = Clock::Local(post->recvTime); opened) completeTime->SetText(at.Format("yy"), at.Month(), at.Day());
    // An opened letter shows the day it was received instead of a countdown, and the advert shows
    // neither.
    remainTimer->node().SetActive(!opened && !advert);
    if (!opened && !advert) ShowTimeLeft(post->delTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC));
    selectObj->SetActive(false);
    newObj->SetActive(isNew);
    // Drawing the row is what reports the letter as read. The new mark was decided from recv
    // beforehand, so it still shows on this drawing.
    if (isNew) ZKUserInfo::SetReadPost(post->PostUID);
    adBtn->node().SetActive(advert);
    adText->node().SetActive(advert);
    // The advert leaves here because ShowAdvert writes its own title and writer, which the lines
    // below would overwrite.
    if (advert) return ShowAdvert();
    if (OfGuild(*post)) {
      titleText->SetPlain(GuildLetter::Title());
      writerText->SetPlain(PlainText(GuildLetter(post->descData).writer));
    } else {
      titleText->SetPlain(post->titleData);
      writerText->SetStringID(FromTheTeam);
    }
  }
  // Called for the rows that lose the choice as well as for the one that gains it. The advert
  // can't be chosen, so it ignores both.
  void Select(bool selected) {
    if (post->recv == UserPostRecvType::AD) return;
    selectObj->SetActive(selected);
    if (selected) newObj->SetActive(false);
  }

 private:
  void Start() override {
    adBtn->clicked.SubscribeFirst(2, this, [this] {
      // Holders of the pass ask for the reward at once; others are shown an advert first.
      if (ZKUserInfo::CheckAdPassMembership()) asked_.Send(AdvertisingRewardReq(AdvertisingType::Post));
      else Managers::MobileAds().AdsShow(AdvertisingType::Post);
    });
    // Every row listens, and the check on recv is made when the event comes, since a row may be
    // holding another letter by then.
    Managers::Server().Events().OnAdvertisingRewardAck.Subscribe(this, [this](auto&) {
      if (post->recv == UserPostRecvType::AD) ShowAdvert();
    });
  }
  // Picks the two largest useful units: 90 minutes give 1 hour and 30 minutes, 50 hours give 2
  // days and 2 hours. Below an hour only minutes are shown, and a letter already past its time
  // shows 0 rather than a negative number.
  void ShowTimeLeft(TimeSpan left) {
    constexpr int Minutes = 25732, HoursAndMinutes = 29181, DaysAndHours = 1507;
    auto show = [this](int text, auto... values) {
      // One text widget serves three wordings, so the wording is chosen before the values are
      // filled in.
      remainTimer->stringID = text;
      remainTimer->SetText(values...);
    };
    if (left.TotalHours() < 1) show(Minutes, std::max(0, int(left.TotalMinutes())));
    else if (left.TotalDays() < 1) show(HoursAndMinutes, left.Hours(), left.Minutes());
    else show(DaysAndHours, left.Days(), left.Hours());
  }
  void ShowAdvert() {
    auto views = AdvertViews::Of(AdvertisingType::Post);
    adText->SetText(views.left, views.most);
    titleText->stringID = 58114;
    titleText->SetText(views.left, views.most);
    writerText->SetStringID(Advert);
    // With no views granted at all, or while adverts are locked, the row hides itself although its
    // letter stays in the list.
    if (!views.most || MobileAdsManager::isClientAdLockEvent()) node().SetActive(false);
  }
  RequestGuard asked_{adBtn};
};

class PostScrollView final : public BaseRemindScrollView<PostScrollViewItem, Letter> {
 public:
  void Select(std::int64_t uid) {
    // Goes through the whole list rather than just the chosen row, so the former choice loses its
    // highlight in the same pass. Entries can be null.
    for (auto& item : GetItem()) if (item) item->Select(item->post->PostUID == uid);
  }

 private:
  void InitFirstItem(PostScrollViewItem& item) override {
    // The row itself is handed over, not its letter, so the listener reads whichever letter the
    // row holds at the time of the click.
    item.rowBtn->clicked.Subscribe(&item, [this, &item] { OnItemClick.Fire(&item); });
  }
};

// The chosen letter ------------------------------------------------------------------------------------

class PostInfoUI final : public Component {
 public:
  Link<Node> emptyObj{this, "emptyObj"}, letterObj{this, "letterObj"};
  Link<Label> titleText{this, "titleText"}, descText{this, "descText"};
  Link<ScrollView> letterView{this, "letterView"};           // what is said, and what came with it
  Link<ZWTMPro> expireText{this, "expireText"};
  Link<ResourceRewardUI> rewardOrigin{this, "rewardOrigin"};
  Link<Button> getRewardBtn{this, "getRewardBtn"};

  void Init(const Letter& post) {
    // Null and the advert both lead to the empty state. The popup passes null first on every
    // update, then the letter to show, if there is one.
    post_ = post && post->recv != UserPostRecvType::AD ? post : nullptr;
    emptyObj->SetActive(!post_);
    letterObj->SetActive(bool(post_));
    if (!post_) return;
    // Scrolls back only when another letter is shown, so a refresh leaves the reader where they
    // were. The null call made in between returns before this line and therefore doesn't disturb
    // read_.
    if (std::exchange(read_, post_->PostUID) != post_->PostUID) letterView->SetVerticalPosition(1);
    // A guild letter has no button because opening it already takes it, and an opened letter has
    // nothing left to take.
    getRewardBtn->node().SetActive(!Opened(*post_) && !OfGuild(*post_));
    titleText->text = OfGuild(*post_) ? GuildLetter::Title() : post_->titleData.str();
    // What guild members write passes through the word filter first and is then turned to plain
    // text; the game's own letters are shown as they are.
    descText->text = OfGuild(*post_) ? PlainText(Managers::String().Filter(GuildLetter(post_->descData).text))
                                     : post_->descData.str();
    auto end = Clock::Local(post_->delTime);
    expireText->SetText(end.Year(), end.Month(), end.Day(), end.Hour(), end.Minute());
    // Cleared before the guild letter returns, or it would keep the cells of the letter shown
    // before it.
    rewards_.Clear();
    if (OfGuild(*post_)) return;
    for (auto& reward : ExtendedHelper::GetRewardList(*post_))
      rewards_.Add().Init(reward.itemType, reward.count, reward.enhance, reward.awake);
  }

 private:
  void Start() override { getRewardBtn->clicked.SubscribeFirst(0.3, this, [this] { Take(); }); }
  // Counts what would need a place in the bags and asks for the reward only if the check accepts
  // it. Each comparison adds 0 or 1, so a reward entry counts once for its kind.
  void Take() {
    int equipment = 0, jewels = 0, relics = 0;
    for (auto& reward : ExtendedHelper::GetRewardList(*post_)) {
      auto item = reward.itemType;
      // Ignition weapons are equipment by type but are left out of the count here.
      equipment += ExtendedHelper::GetItemType(item) == ItemType::Equipment &&
                   ExtendedHelper::GetItemType2ID(item) != int(ItemEquipType::IgnitionWeapon);
      jewels += ExtendedHelper::GetItemType(item) == ItemType::PetJewel;
      relics += ExtendedHelper::GetItemType(item) == ItemType::AgitRelic;
    }
    if (CheckInventoryLimitSizeWhenReceiveItem(equipment, jewels, relics)) asked_.Send(PostRewardReq(post_->PostUID));
  }
  Letter post_;
  std::int64_t read_ = 0;                                    // the last that was shown
  Copies<ResourceRewardUI> rewards_{rewardOrigin};
  RequestGuard asked_{getRewardBtn};
};

// The popup --------------------------------------------------------------------------------------------

using Letters = List<Letter>;

// The letters of a tab, in its order
Letters LettersOf(UserPostType tab) {
  auto& all = ZKUserInfo::my.Posts;
  // False sorts before true, so new letters come first, and within both groups the one that
  // expires soonest leads.
  auto soonest = [](const PostData& post) { return std::pair(post.recv != UserPostRecvType::New, post.delTime); };
  switch (tab) {
    case UserPostType::GuildMessage:
      // Opened and unopened letters stay together in this tab. Negated keys put the latest expiry
      // first, and for equal times the higher id.
      return SortedByKey(FindAll(all, OfGuild),
                         [](auto& post) { return std::pair(-post.delTime.ticks, -post.PostUID); });
    case UserPostType::Client_Received:
      // Opened letters of the game and of the membership meet here, the most recently received
      // first; the guild's remain in their own tab.
      return SortedByKey(FindAll(all, [](auto& post) { return Opened(post) && !OfGuild(post); }),
                         [](auto& post) { return -post.recvTime.ticks; });
    case UserPostType::MonthlyMemberShipDailyReward:
      return SortedByKey(FindAll(all, [=](auto& post) { return !Opened(post) && post.postType == tab; }), soonest);
    default:
      return SortedByKey(FindAll(all,
                                 [](auto& post) {
                                   // Normal and OverInventoryItems both arrive here and get the
                                   // same list: every unopened letter that has no tab of its own.
                                   return !Opened(post) && !IsOneOf(post.postType, UserPostType::GuildMessage,
                                                                    UserPostType::MonthlyMemberShipDailyReward);
                                 }),
                         soonest);
  }
}

class PopupPost final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, receiveAllBtn{this, "receiveAllBtn"};
  Links<Toggle> menu{this, "menu"};
  Link<Node> systemNewObj{this, "systemNewObj"}, guildNewObj{this, "guildNewObj"}, memberNewObj{this, "memberNewObj"};
  Link<Node> countObj{this, "countObj"}, emptyObj{this, "emptyObj"};
  Link<ZWTMPro> countText{this, "countText"};
  Link<PostScrollView> postScrollView{this, "postScrollView"};
  Link<PostInfoUI> postInfo{this, "postInfo"};

  // The close button takes this path too, so neither way closes the popup while an advert is
  // playing.
  void PressBackButton() override { if (!Managers::MobileAds().isPlayAds) Close(); }

 private:
  // Matched to the menu's toggles by position. Start reads one entry for each toggle, so the menu
  // may not hold more toggles than there are entries here.
  static constexpr UserPostType tabs_[] = {UserPostType::Normal, UserPostType::OverInventoryItems,
                                           UserPostType::GuildMessage, UserPostType::MonthlyMemberShipDailyReward,
                                           UserPostType::Client_Received};

  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    GameServerEvents::OnSignUserAck.Subscribe(this, [this] { Refresh(); });  // with what came while the line was lost
    receiveAllBtn->clicked.SubscribeFirst(3, this, [this] { ReceiveAll(); });
    postScrollView->OnItemClick.Subscribe(this, [this](auto* row) { Open(row->post); });
    auto& events = Managers::Server().Events();
    SubscribeQuiet(events.OnPostRewardAck, 0.2, this, [this] { Refresh(); });
    // Unlike its neighbours this passes no letter to keep, so the choice falls back to the first
    // one left.
    SubscribeQuiet(events.OnPostRewardAllAck, 0.2, this, [this] { UpdateUI(tab_); });
    SubscribeQuiet(events.OnChangeUserPostDataNotAck, 0.2, this, [this](auto&&...) { Refresh(); });
    SubscribeQuiet(ZKUserInfo::my.OnPostNew, 0.2, this, [this](int) { Refresh(); });  // what a full bag can't hold
    events.OnAdvertisingRewardAck.Subscribe(this, [this](auto& rewards) { ShowAdvertReward(rewards); });
    std::vector<TabChoice<UserPostType>> tabs;
    for (std::size_t i = 0; i < menu.size(); ++i) tabs.push_back({menu[i], tabs_[i]});
    FollowChoice(this, tabs, UserPostType::Normal, [this](UserPostType tab) { UpdateUI(tab); });
  }

  void UpdateUI(UserPostType tab, std::int64_t read = 0) {  // a letter that stays open if it is still there
    // Set first, because IsSystem below reads tab_ and not the argument.
    tab_ = tab;
    CheckAlarm();                                // drawing a new letter makes it a read one
    auto letters = LettersOf(tab);
    // Opened guild letters stay listed, so they have to be left out of the count; the other tabs
    // either hold unopened letters alone or show no count.
    int count = tab == UserPostType::GuildMessage ? CountOf(letters, [](auto& post) { return !Opened(post); })
                                                  : int(letters.size());
    if (IsSystem()) {
      ShowPopupPushWhenPostSizeIsAlmostFull(count);
      // Put in front after counting, so the advert neither raises the number shown nor enables the
      // button for receiving all. It does keep the list from being empty.
      if (MobileAdsManager::CheckActiveAdFreeForPost()) letters.Make().insert(letters.Make().begin(), AdvertLetter());
    }
    bool received = tab == UserPostType::Client_Received;
    postScrollView->SetItemList(letters);
    countObj->SetActive(!received);
    receiveAllBtn->node().SetActive(!received);
    receiveAllBtn->interactable = count > 0;
    if (!received) countText->SetText(count);
    emptyObj->SetActive(letters.empty());
    postInfo->node().SetActive(!letters.empty());
    postInfo->Init(nullptr);
    // The default 0 means that no letter is to be kept. With the advert, 7 and 9 listed, a read of
    // 9 shows 9 again; once 9 is gone, 7 is shown, because the advert is passed over.
    auto shown = Find(letters, &PostData::PostUID, read);
    if (!shown && tab != UserPostType::GuildMessage)             // the guild's are taken by that
      shown = Find(letters, [](auto& post) { return post.recv != UserPostRecvType::AD; });
    if (shown) Show(shown);
  }
  void Refresh() {
    // chosen_ may name a letter that has just left the tab; UpdateUI then picks another, except in
    // the guild's tab, where the panel stays empty.
    UpdateUI(tab_, chosen_);
    postScrollView->SetContentPos();
  }
  bool IsSystem() const { return IsOneOf(tab_, UserPostType::Normal, UserPostType::OverInventoryItems); }

  void CheckAlarm() {
    // Looks through all letters and not just the open tab's, so a mark can light up on a tab that
    // isn't being viewed.
    auto isNew = [](auto of) { return Has(ZKUserInfo::my.Posts, &PostData::recv, UserPostRecvType::New, of); };
    auto member = [](const PostData& post) { return post.postType == UserPostType::MonthlyMemberShipDailyReward; };
    systemNewObj->SetActive(isNew([&](const PostData& post) { return !OfGuild(post) && !member(post); }));
    guildNewObj->SetActive(isNew(OfGuild));
    memberNewObj->SetActive(isNew(member));
  }

  // Letters of the guild are taken by opening them.
  void Open(const Letter& post) {
    // The request runs on its own while the letter is shown at once, without waiting for the
    // answer.
    if (OfGuild(*post) && !Opened(*post)) Run(Take(post->PostUID));
    Show(post);
  }
  Task<> Take(std::int64_t letter) {             // once, however often it is tapped; again after a lost answer
    // An id stays in the set after success, so taps made before the refreshed letter arrives send
    // nothing more. An error removes it, which lets the next tap try again.
    if (!taken_.insert(letter).second) co_return;
    if (co_await Managers::Server().Send(PostRewardReq(letter)) != Errors::S_OK) taken_.erase(letter);
  }
  // Sends nothing itself, so UpdateUI can use it to restore a choice without taking a letter.
  void Show(const Letter& post) {
    chosen_ = post->PostUID;
    postScrollView->Select(chosen_);
    postInfo->Init(post);
  }

  void ReceiveAll() {
    int equipment = 0, jewels = 0, relics = 0;
    List<std::int64_t> letters;
    for (auto& row : postScrollView->GetItem()) {
      // The advert must be skipped here, since its id is the client's own and means nothing to the
      // server.
      if (!row || Opened(*row->post) || row->post->recv == UserPostRecvType::AD) continue;
      letters.push_back(row->post->PostUID);
      for (auto& reward : ExtendedHelper::GetRewardList(*row->post)) {
        auto kind = ExtendedHelper::GetItemType(reward.itemType);
        // Room is counted for the system tabs alone; from the guild's and the membership's tabs
        // the check gets three zeros.
        equipment += IsSystem() && kind == ItemType::Equipment;
        jewels += IsSystem() && kind == ItemType::PetJewel;
        relics += IsSystem() && kind == ItemType::AgitRelic;
      }
    }
    // With nothing gathered, neither the check nor the request is made.
    if (!letters.empty() && CheckInventoryLimitSizeWhenReceiveItem(equipment, jewels, relics))
      taking_.Send(PostRewardAllReq(letters));
  }

  void ShowAdvertReward(const List<Ref<ChangeItemData>>& rewards) {
    if (Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupGacha)) return;  // it has paid for a summon there
    if (!rewards.empty()) {
      auto box = New<PBGetReward>();
      box->resourceList = rewards;
      Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupGetReward, box);
    }
    // While views are left, the advert's row updates its own numbers from the same event. When the
    // last is used up, the list is built again, which decides anew whether the advert belongs in
    // it.
    if (AdvertViews::Of(AdvertisingType::Post).left < 1) Refresh();
  }

  UserPostType tab_ = UserPostType::Normal;
  std::int64_t chosen_ = 0;
  std::set<std::int64_t> taken_;                 // letters of the guild
  RequestGuard taking_{receiveAllBtn};
};

// These objects register the classes as they are constructed at program start. The string is
// separate from the class name, so renaming a class doesn't change the name it is registered
// under.
const Registered<PostScrollViewItem> row("PostScrollViewItem");
const Registered<PostScrollView> rows("PostScrollView");
const Registered<PostInfoUI> letter("PostInfoUI");
const RegisteredPopup<PopupPost> popup("PopupPost");

}  // namespace
