// Citizens who belong together. Who has them all, awakened far enough, registers the set for a reward and a
// stat.
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "core/zelv_setting.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "state/house/citizens.hpp"
#include "state/icons.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/server_events.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/reward_cell.hpp"
#include "ui/widgets/tab_choice.hpp"

using Define::EPOPUP_TYPE;
using Category = Defines::CitizenCollectionCategory;
using Set = CitizenCollectionInfoScript;

// Shows sets of citizens by category and lets the player register the complete ones. The window
// makes the tabs and fills the list with the sets that Open returns for the chosen one. Each row
// counts the citizens that the player has, draws a cell for each and shows its button when none is
// missing. After a registration, the row and the red dots on the tabs read their state again from
// ZKUserInfo.
class AgitCitizenCollectionItem final : public Component {
 public:
  Link<Image> rarityImage{this, "rarityImage"}, resourceIcon{this, "resourceIcon"};
  Link<Image> transcendObj{this, "transcendObj"};  // copied for each awakening that it takes
  Link<Node> clearedItemImage{this, "clearedItemImage"};

  void Init(std::int64_t citizen, int awake, bool registered) {
    citizen_ = citizen;
    clearedItemImage->SetActive(registered);
    auto row = DataManager::GetItemInfoScriptData(citizen);
    // A citizen without a row in the item tables hides its cell, and nothing below is loaded.
    if (!row) return node().SetActive(false);
    // No material means the normal look; grey marks a citizen who is missing or not awakened far
    // enough. In a registered set nobody is grey, even if the player no longer has him.
    auto look = registered || ZKUserInfo::CheckHaveAgitCitizenItem(citizen, awake) ? nullptr : Material::Gray();
    rarityImage->material = look;
    resourceIcon->material = look;
    // The background stops at rarity 6, while the stars below use the full value: rarity 8 takes
    // background 6 and the star icon for 8.
    Run(Icons::LoadGradebxImage(rarityImage.get(), std::min(6, int(row->rarity))));
    Run(Icons::LoadResourceIconAsync(resourceIcon.get(), citizen, Icons::Scale::Medium));
    stars_.Clear();
    // One star for each awakening: three for awake 3, none for 0. The old ones are cleared above,
    // or they would add up when the cell is filled again.
    for (int i = 0; i < awake; ++i)
      Run(Icons::LoadWeaponGradeIconAsync(&stars_.Add(), int(row->rarity), Icons::GradeSize::M));
  }

 private:
  void Start() override {
    node().Get<Button>()->clicked.SubscribeFirst(0.5, this, [this] {
      auto tip = New<PBAgitCitizenToolTip>();
      tip->itemData = New<ItemData>();
      // citizen_ is read at the tap, so the tooltip fits whatever Init set last.
      tip->itemData->ItemType = citizen_;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitCitizenToolTip, tip);
    });
  }
  std::int64_t citizen_ = 0;
  Copies<Image> stars_{transcendObj};
};

class AgitCitizenCollectionScrollViewItem final : public BaseScrollViewItem<Ref<Set>> {
 public:
  Link<ZWTMPro> groupNameText{this, "groupNameText"}, groupClearCount{this, "groupClearCount"},
      statText1{this, "statText1"}, statValue1{this, "statValue1"};
  Link<ResourceRewardUI> rewardIcon{this, "rewardIcon"};
  Link<AgitCitizenCollectionItem> origin{this, "origin"};
  Link<Node> groupClearObj{this, "groupClearObj"}, getRewardEffect{this, "getRewardEffect"};
  Link<Button> getReward{this, "getReward"};
  Setting<Color> clearColor{this, "clearColor"};  // of the count, once it is registered

  void Init(const Ref<Set>& info, int) override {
    info_ = info;
    groupNameText->SetStringID(info->citizenCollectionName);
    rewardIcon->Init(info->completeRewardType, info->completeRewardVal);
    // Turned off on each filling, so that the effect of one claim doesn't show on another set that
    // the row takes on.
    getRewardEffect->SetActive(false);
    UpdateUI();
  }

 private:
  void Start() override {
    getReward->clicked.SubscribeFirst(0.5, this, [this] { Run(Claim()); });
  }
  // On an error the row stays unchanged and the set can be claimed again. Otherwise UpdateUI finds
  // the set registered and hides the button, and then the effect starts.
  Task<> Claim() {
    if (co_await asked_.Send(ClearCitizenCollectionReq(info_->citizenCollectionID)) != Errors::S_OK) co_return;
    UpdateUI();
    getRewardEffect->SetActive(true);
  }
  // Works out the whole row from the player's data, so it serves both Init and a finished claim.
  void UpdateUI() {
    bool registered = bool(ZKUserInfo::GetAgitCitizenCollectionData(info_->citizenCollectionID));
    auto citizens = ZKUserInfo::CitizensOf(*info_);
    int all = int(citizens.size()), met = 0;
    citizens_.Clear();
    for (auto& citizen : citizens) {
      // Adds one for each citizen who is met. With three of four the count is 3 and 4 and there is
      // no button; with the fourth the button appears. Once the set is registered everyone counts,
      // so the count stays full whatever the player still has.
      met += registered || ZKUserInfo::CheckHaveAgitCitizenItem(citizen.itemType, citizen.awake);
      citizens_.Add().Init(citizen.itemType, citizen.awake, registered);
    }
    groupClearObj->SetActive(registered);
    groupClearCount->SetText(met, all);
    groupClearCount->SetColor(registered ? clearColor.value : Color());
    getReward->node().SetActive(!registered && met == all);
    auto color = registered ? ZelvSetting::Instance().godInventoryGroupActive
                            : ZelvSetting::Instance().godInventoryGroupInactive;
    // The zero value of EStatType means that the set gives no stat. Both texts are then hidden,
    // and the return skips filling them.
    bool stat = info_->statType != Defines::EStatType{};
    for (auto* text : {&statText1, &statValue1}) (*text)->node().SetActive(stat);
    if (!stat) return;
    statText1->SetPlain(GameTexts::GetStatTypeString(info_->statType));
    statValue1->SetPlain(GameTexts::GetStatValueToString(info_->statType, info_->statVal));
    for (auto* text : {&statText1, &statValue1}) (*text)->SetColor(color);
  }
  Ref<Set> info_;
  RequestGuard asked_{getReward};
  // Stands below origin because it is initialised from it.
  Copies<AgitCitizenCollectionItem> citizens_{origin};
};
class AgitCitizenCollectionScrollView final : public BaseScrollView<AgitCitizenCollectionScrollViewItem, Ref<Set>> {};

class AgitCitizenCollectionToggle final : public Component {
 public:
  Link<ZWTMPro> title{this, "title"};
  Link<Node> RedDot{this, "RedDot"};  // some set can be registered
  void Init(const CitizenCollectionTabInfoScript& row) {
    title->SetStringID(row.citizenCollectionCategoryName);
    // Lives on in the subscription after Init has returned, so it copies the category and doesn't
    // hold on to row. It runs after a registration in whichever category, and each tab checks its
    // own.
    auto update = [this, category = row.citizenCollectionCategory](auto&&...) {
      RedDot->SetActive(ZKUserInfo::CheckForActiveCitizenCollection(category));
    };
    update();
    Managers::Server().Events().OnClearCitizenCollectionAck.Subscribe(this, update);
  }
};

class PopupAgitCitizenCollectionInfo final : public PopupBase {
 public:
  Link<AgitCitizenCollectionToggle> toggleOrigin{this, "toggleOrigin"};
  Link<AgitCitizenCollectionScrollView> scrollView{this, "scrollView"};
  Link<Button> fusionBtn{this, "fusionBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    fusionBtn->clicked.Subscribe(this, [this] {
      auto page = New<PbAgitRoomRelic>();
      page->state = Defines::PopupAgitRoomRelic_ESTATE::AGIT_FUSION;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitRoomRelic, page);
      Close();
    });
    toggles_.Clear();
    std::vector<TabChoice<Category>> tabs;
    auto open = [](auto& row) { return !Open(row.citizenCollectionCategory).empty(); };
    // With three categories of which one has an open set, one tab is made; with none open, all
    // three are.
    bool any = bool(Tables().CitizenCollectionTabInfo.Find(open));  // else all tabs are there, and empty
    for (auto& row : Tables().CitizenCollectionTabInfo) {
      if (any && !open(*row)) continue;
      auto& tab = toggles_.Add();
      tab.Init(*row);
      tabs.push_back({tab.node().Get<Toggle>(), row->citizenCollectionCategory});
    }
    // The first tab is the starting choice. The test guards tabs[0] against an empty table.
    if (!tabs.empty())
      FollowChoice(this, tabs, tabs[0].value, [this](Category one) { scrollView->SetItemList(Open(one)); });
  }
  // Gives the sets of a category that are not locked, in the order of their ids. The tabs are
  // chosen by the same function that fills the list, so the two agree on what is open.
  static List<Ref<Set>> Open(Category category) {
    auto rows = Tables().CitizenCollectionInfo.All([=](auto& row) {
      return row.citizenCollectionCategory == category && !ZKUserInfo::IsCitizenCollectionLock(row.citizenCollectionID);
    });
    return SortedByKey(rows, [](auto& row) { return row.citizenCollectionID; });
  }
  Copies<AgitCitizenCollectionToggle> toggles_{toggleOrigin};
};

static const Registered<AgitCitizenCollectionItem> citizen("AgitCitizenCollectionItem");
static const Registered<AgitCitizenCollectionScrollViewItem> item("AgitCitizenCollectionScrollViewItem");
static const Registered<AgitCitizenCollectionScrollView> list("AgitCitizenCollectionScrollView");
static const Registered<AgitCitizenCollectionToggle> toggle("AgitCitizenCollectionToggle");
static const RegisteredPopup<PopupAgitCitizenCollectionInfo> registered("PopupAgitCitizenCollectionInfo");
