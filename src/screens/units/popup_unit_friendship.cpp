// The friends of the protagonists: how close each has become, and what he tells.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "screens/units/friendship_page.hpp"
#include "state/icons.hpp"
#include "state/story/event_story.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/partners.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/scroll_to_item.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/unit_profile.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using ZKUserInfo::FriendOrder;

namespace {

// Shows the friends as a list and, beside it, pages about the chosen one. The popup owns screen_,
// which holds the chosen unit and the open tab: taps only write to it, and the handlers that
// listen to these values redraw the marks, the profile and the pages. Start depends on its order,
// as the list must follow the unit before it is filled, and unit and tab are set before the pages
// get screen_. When the player's data change, Refresh renews the rows in place and does not build
// the list anew.
class FriendsUnitScrollViewItem final : public BaseScrollViewItem<Ref<UnitData>> {
 public:
  Link<Image> profileImg{this, "profileImg"}, rarityIcon{this, "rarityIcon"};
  Link<Image> seasonaIImg{this, "seasonaIImg"},
      collaboImg{this, "collaboImg"};  // he came with a season, or from elsewhere
  Link<ZWTMPro> friendShipLevelText{this, "friendShipLevelText"}, friendShipGradeText{this, "friendShipGradeText"};
  Link<Node> notOwnText{this, "notOwnText"}, friendShipObj{this, "friendShipObj"}, selectObj{this, "selectObj"},
      redDot{this, "redDot"};
  Ref<UnitData> info;

  void Init(const Ref<UnitData>& unit, int) override {
    // Set before the table is asked, since Mark, Renew and the tap read it even when the unit has
    // no row there.
    info = unit;
    auto row = DataManager::GetUnitInfo(unit->UnitID);
    if (!row) return;
    // An AccountID of -1 marks a unit that the player doesn't own. It shows a text in place of
    // level and grade, and its pictures turn grey.
    bool owned = unit->AccountID != -1;
    seasonaIImg->node().SetActive(row->UnitUseType == 1);
    collaboImg->node().SetActive(row->UnitUseType == 2);
    notOwnText->SetActive(!owned);
    friendShipObj->SetActive(owned);
    friendShipLevelText->SetText(DataManager::GetFriendShipLevel(*unit));
    friendShipGradeText->SetText(unit->friendshipGrade);
    for (auto* image : {profileImg.get(), seasonaIImg.get(), collaboImg.get()})
      image->material = owned ? nullptr : Material::Gray();
    Run(Icons::LoadUnitProfileIcon(profileImg, unit->UnitID, "1"));
    // The number in the name is one below the rarity and stops at 5: a rarity of 4 loads
    // friendship_gradebx_3, and 7 loads friendship_gradebx_5.
    Run(Icons::Show(rarityIcon, Icons::Named("ui/scene/friendship-hd", "friendship_gradebx_{}",
                                             std::min(5, DataManager::GetUnitRarityToInt(unit->UnitID) - 1))));
    ShowDot();
  }
  void Select(bool selected) {
    // Comes before ShowDot, so the dot is worked out after the visit has been noted. A story that
    // waits still keeps it lit.
    if (selected) ZKUserInfo::SeeFriend(info->UnitID);
    selectObj->SetActive(selected);
    ShowDot();
  }
  void ShowDot() {
    redDot->SetActive(ZKUserInfo::IsNewFriend(info->UnitID) || ZKUserInfo::HasFriendshipStory(info->UnitID));
  }
};
static const Registered<FriendsUnitScrollViewItem> item("FriendsUnitScrollViewItem");

class FriendsUnitScrollView final : public BaseScrollView<FriendsUnitScrollViewItem, Ref<UnitData>> {
 public:
  // Keeps a pointer, not a copy, so the value must live as long as the list uses it. Until this
  // has run unit_ is null, and Mark, ShowSelected and a tap would fail.
  void Follow(Value<int>& unit) {  // a tap sets it
    unit_ = &unit;
    unit.Changed().Subscribe(this, [this](int) { Mark(); });
  }
  // Goes through all rows, so the one chosen before loses its mark in the same pass.
  void Mark() {
    for (auto& item : GetItem()) item->Select(item->info->UnitID == unit_->Get());
  }
  void ShowSelected() {
    for (auto& item : GetItem())
      if (item->info->UnitID == unit_->Get()) Run(ScrollToItem(View(), item->node(), 0.5f));
  }
  void Renew() {  // as the player has them now, each in its place
    // Rows of units that the player doesn't have stay as they are. A level that has risen changes
    // the text but not the place; only the next Fill sorts again.
    for (auto& item : GetItem())
      if (auto own = ZKUserInfo::GetUnitInfo(item->info->UnitID)) item->Init(own, 0);
  }

 private:
  void InitFirstItem(FriendsUnitScrollViewItem& item) override {
    // Reads info when the tap comes, not now, so the row may be given other data by Init and still
    // choose the right unit.
    item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { unit_->Set(item.info->UnitID); });
  }
  Value<int>* unit_ = nullptr;
};
static const Registered<FriendsUnitScrollView> list("FriendsUnitScrollView");

class PopupUnitFriendShip final : public PopupOf<PBUnitFriendShip> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, constellationBtn{this, "constellationBtn"};
  Link<Node> constellationReddotObj{this, "constellationReddotObj"},
      alarmObj{this, "alarmObj"};  // a story can be told
  Link<FriendsUnitScrollView> friendsUnitScrollView{this, "friendsUnitScrollView"};
  Links<Button> sortToggles{this, "sortToggles"};  // by rarity, by level; again: the other way round
  Links<ZWTMPro> sortArrows{this, "sortArrows"};   // which of them, and which way
  Links<Toggle> tabToggles{this, "tabToggles"};    // info, gifts, album, memories, skill
  Link<ResourceProfileUI> unitProfile{this, "unitProfile"};
  Link<UIOpenAni> unitProfileAni{this, "unitProfileAni"};
  Link<ZWTMPro> unitNameText{this, "unitNameText"};
  Link<Image> unitPositionIcon{this, "unitPositionIcon"}, unitRegionIcon{this, "unitRegionIcon"};
  Link<Node> infoUI{this, "infoUI"}, friendShipAlbum{this, "friendShipAlbum"},
      friendshipSubStoryUI{this, "friendshipSubStoryUI"};
  Link<Node> skillUI{this, "skillUI"};    // the skill that he teaches
  Link<Node> rewardUI{this, "rewardUI"};  // of the protagonist whose friend it is

 private:
  // The order must match that of tabToggles, as the index of a button picks its tab here: button 1
  // opens GIFT. There may be no more buttons than entries.
  static constexpr FriendshipTab tabs[] = {FriendshipTab::DEFAULT, FriendshipTab::GIFT, FriendshipTab::ALBUM,
                                           FriendshipTab::MEMORY, FriendshipTab::ENHANCE};

  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    constellationBtn->clicked.SubscribeFirst(
        1, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConstellation); });
    friendsUnitScrollView->Follow(screen_.unit);
    for (std::size_t i = 0; i < tabToggles.size(); ++i)
      tabToggles[i]->clicked.Subscribe(this, [this, i] { screen_.state.Set(tabs[i]); });
    for (std::size_t i = 0; i < sortToggles.size(); ++i)
      sortToggles[i]->clicked.Subscribe(this, [this, i] { Sort(i == 1); });
    Fill();
    ChooseFirst();
    friendsUnitScrollView->ShowSelected();
    screen_.unit.Watch(this, [this](int unitID) { ShowUnit(unitID); });
    // The tab asked for is set before the pages get Init, so they find both unit and tab in place.
    // A node without a FriendshipPage is passed over.
    screen_.state.Set(arg->tabType);
    for (auto* page : {infoUI.get(), friendShipAlbum.get(), friendshipSubStoryUI.get(), skillUI.get(), rewardUI.get()})
      if (auto* panel = page->Get<FriendshipPage>()) panel->Init(screen_);
    screen_.state.Watch(this, [this](FriendshipTab) { ShowTab(); });

    auto& events = Managers::Server().Events();
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { Refresh(); });
    // A refused claim refreshes the dots just as a successful one does.
    events.OnOpenRewardConstellationAck.Subscribe(this, [this](auto&&...) { ShowDots(); });
    events.OnOpenRewardConstellationErrorAck.Subscribe(this, [this](auto&&...) { ShowDots(); });
  }
  // Both must hold for the way home: the EventDungeon scene and a fight chosen from a sub story.
  // In other scenes the chosen fight isn't even looked up. closeBtn comes through here too.
  void PressBackButton() override {  // after a story the way leads home
    if (Managers::Scene().CurrentSceneType() == Define::Scene::EventDungeon &&
        EnsureChosen<EventStoryFight>().content == Define::ECONTENT_TYPE::SUB_STORY_DUNGEON)
      return Managers::Scene().ReturnAfkScene();
    Close();
  }

  void Fill() {
    using enum FriendOrder;
    friendsUnitScrollView->SetItemList(ZKUserInfo::GetFriends(order_));
    // The chosen unit hasn't changed, so no signal from it would mark the new rows.
    friendsUnitScrollView->Mark();
    bool byLevel = order_ == HighestLevel || order_ == LowestLevel;
    for (std::size_t i = 0; i < sortArrows.size(); ++i) {
      // Arrow 0 belongs to rarity and arrow 1 to level. With LowestLevel only arrow 1 is shown,
      // and it points up.
      sortArrows[i]->node().SetActive(byLevel == (i == 1));
      sortArrows[i]->SetPlain(order_ == Rarity || order_ == HighestLevel ? "↓" : "↑");
    }
  }
  void Refresh() {
    friendsUnitScrollView->Renew();
    ShowDots();
    // The album and the memories are not renewed here but at the next change of tab, in ShowTab.
    for (auto* page : {infoUI.get(), skillUI.get(), rewardUI.get()})
      if (auto* panel = page->Get<FriendshipPage>()) panel->UpdateUI();
  }
  // A unit that was asked for is taken without a look at whether it is owned. If none is owned the
  // first of the list is chosen, and an empty list leaves the choice as it was.
  void ChooseFirst() {  // who was asked for, else the first that is there
    if (arg->friendUnitID > 0) return screen_.unit.Set(arg->friendUnitID);
    auto friends = ZKUserInfo::GetFriends(order_);
    auto first = std::ranges::find_if(friends, [](auto& unit) { return unit->AccountID != -1; });
    if (first == friends.end()) first = friends.begin();
    if (first != friends.end()) screen_.unit.Set((*first)->UnitID);
  }
  void Sort(bool byLevel) {
    // A second press on the same button turns the order round, and a press on the other starts
    // with its first order. From Rarity, the level button gives HighestLevel, then LowestLevel,
    // then HighestLevel again.
    auto first = byLevel ? FriendOrder::HighestLevel : FriendOrder::Rarity,
         second = byLevel ? FriendOrder::LowestLevel : FriendOrder::RarityReversed;
    order_ = order_ == first ? second : first;
    Fill();
  }

  void ShowUnit(int unitID) {
    auto row = DataManager::GetUnitInfo(unitID);
    // An unknown unit leaves the profile and the dots of the last one standing.
    if (!row) return;
    // Set ahead of Init, so that it already holds when the profile is filled.
    unitProfile->spineOn = ZKUserInfo::CheckOwnUnit(unitID);
    unitProfile->Init(unitID);
    unitProfileAni->StartPlay();
    unitNameText->SetStringID(row->nameID);
    Run(Icons::LoadClassTypeIconAsync(unitPositionIcon, row->classType, "a"));
    Run(Icons::LoadRegionTypeAsync(unitRegionIcon, DataManagerExtension::GetUnitRegion(*row), "a"));
    ShowDots();
  }
  void ShowDots() {
    alarmObj->SetActive(ZKUserInfo::HasFriendshipStory(screen_.unit));
    constellationReddotObj->SetActive(ZKUserInfo::HasConstellationReward());
  }
  void ShowTab() {
    auto tab = screen_.state.Get();
    // The toggles follow the state, so a tab that was opened through arg->tabType is marked as
    // well, without a tap.
    for (std::size_t i = 0; i < tabToggles.size(); ++i) tabToggles[i]->isOn.Set(tabs[i] == tab);
    bool album = tab == FriendshipTab::ALBUM, memory = tab == FriendshipTab::MEMORY,
         skill = tab == FriendshipTab::ENHANCE;
    // Info and gifts share infoUI, which is why it shows for whatever is not one of the other
    // three. rewardUI is not switched here and stays as it is.
    for (auto [page, shown] : {std::pair(infoUI.get(), !album && !memory && !skill),
                               {friendShipAlbum.get(), album},
                               {friendshipSubStoryUI.get(), memory},
                               {skillUI.get(), skill}}) {
      page->SetActive(shown);
      // The hidden pages are updated too, each after its own switch, so a page can go by whether
      // it is shown.
      if (auto* panel = page->Get<FriendshipPage>()) panel->UpdateUI();
    }
  }

  FriendSelection screen_;
  FriendOrder order_ = FriendOrder::Rarity;
};

static const RegisteredPopup<PopupUnitFriendShip> registered(
    "PopupUnitFriendShip",
    {.staysCurrent = true,
     .content = ContentsOpenType::RelationSkill,
     .example = Examples::Of<PBUnitFriendShip>([](auto& arg) { arg.friendUnitID = Examples::Mir; })});

}  // namespace
