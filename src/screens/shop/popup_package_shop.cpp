// Packages that go on paying: a tab and a page for each that is on offer.
#include "model/lists.hpp"
#include "screens/shop/offer_pages.hpp"
#include "screens/shop/package_pages.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/season_pass.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/package_missions.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/events/base_event_form.hpp"

using namespace Defines;

namespace {

// Beside the form of a season pass: which passes have this one.
class SeasonPassForm final : public Component {
 public:
  // Compared with the form type of a pass in GetSeasonPassUIForm. The BaseEventForm to be used has
  // to sit on the same node as this component.
  Setting<SeasonPassFormType> formType{this, "formType"};
};

// Start gathers the goods with Offers, and Add copies for each the original that fits its kind.
// goods_ runs parallel to the tabs of pages_: entry i belongs to tab i.
class PopupPackageShop final : public PopupBase {
 public:
  Link<BasePackageShop> levelPackageOrigin{this, "levelPackageOrigin"},
      dayRewardPackageOrigin{this, "dayRewardPackageOrigin"};
  Link<BasePackageShop> missionPackageOrigin{this, "missionPackageOrigin"},
      missionPackage2Origin{this, "missionPackage2Origin"};
  Link<BaseEventForm> seasonpassFormOrigin{this, "seasonpassFormOrigin"};  // of all that have no form of their own
  Links<SeasonPassForm> seasonpassFormDic{this, "seasonpassFormDic"};
  Link<TabButton> tabOrigin{this, "tabOrigin"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Awake() override {                        // an original never starts
    seasonpassFormOrigin->node().SetActive(false);
    for (auto& form : seasonpassFormDic) form->node().SetActive(false);
    for (auto* original : {&levelPackageOrigin, &dayRewardPackageOrigin, &missionPackageOrigin, &missionPackage2Origin})
      (*original)->node().SetActive(false);
  }
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    for (auto& goods : Offers()) Add(goods);
    pages_.Select(0);
    UpdateTab();
    // Later changes of the user's data renew only the marks on the tabs. The set of tabs stays as
    // Start built it.
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { UpdateTab(); });
  }
  // Of the packages with missions only those that are under way.
  static List<Ref<ShopInfo>> Offers() {
    auto offers = List<Ref<ShopInfo>>::Empty();
    auto story = Shop().GetShopListByType(ShopType::StoryMissionPackage);
    // At most one package for each of the two mission types, and only if the goods of the open one
    // are in the shop's list as well.
    for (auto type : {MissionType::MissionPackage, MissionType::MissionPackage2})
      if (auto open = DataManager::GetCurrentOpenMissionPackageInfo(type))
        if (auto goods = Find(story, &ShopInfo::goodsID, open->goodsID)) offers.push_back(goods);
    for (auto type : {ShopType::LevelUp, ShopType::DayReward})
      for (auto& goods : Shop().GetShopListByType(type)) offers.push_back(goods);
    auto elsewhere = [](auto& goods) {  // sold by its own popup
      return goods.goodsID == GetConstValue(ConstDefType::FirstPaymentGoodsID) ||
             goods.goodsID == GetConstValue(ConstDefType::AttendancePremium);
    };
    RemoveAll(offers, elsewhere);
    // Sorted over all types together, so a level package with ShopIndex 3 stands before a mission
    // package with 5.
    return SortedByKey(offers, [](auto& goods) { return goods.ShopIndex; });
  }
  // Gives the original to copy, for goods that are not a season pass. Whatever is neither LevelUp
  // nor DayReward is taken for a mission package, and of those only MissionPackage2 gets the
  // second page.
  const Link<BasePackageShop>& PageOf(const ShopInfo& goods) const {
    if (goods.shopType == ShopType::LevelUp) return levelPackageOrigin;
    if (goods.shopType == ShopType::DayReward) return dayRewardPackageOrigin;
    bool second = DataManager::GetMissionPackageMissionType(goods.goodsID) == MissionType::MissionPackage2;
    return second ? missionPackage2Origin : missionPackageOrigin;
  }
  void Add(const Ref<ShopInfo>& goods) {
    auto row = DataManager::GetShopInfoScript(goods->goodsID);
    // A missing row does not keep the goods out; the tab is then made with -1 as its title.
    int title = row ? row->title : -1;
    if (goods->buyInitType == BuyInitType::SeasonPass) {
      auto pass = ZKUserInfo::GetUserTimeEventSeasonPassByGoodsID(goods->goodsID);
      // Leaves before pages_ or goods_ has grown, so both stay in step. If the second of three
      // goods is a closed pass, tabs 0 and 1 belong to the first and the third.
      if (!IsOnSale(pass)) return;
      auto* page = pages_.Add(GetSeasonPassUIForm(DataManager::GetSeasonpassFormType(pass->eventSubID)), title);
      page->SetEventForm(pass);
      page->node().SetActive(false);
    } else {
      auto* page = pages_.Add(*PageOf(*goods), title);
      // Set before Init, so that it is in place should the page want to leave while it is being
      // filled.
      page->onLeave = [this] { Close(); };
      page->Init(goods);
    }
    // Reached only when a page was added; UpdateTab relies on this when it uses one index for both
    // lists.
    goods_.push_back(goods);
  }
  // The first form of the right type that also carries a BaseEventForm wins; otherwise the common
  // one serves. What comes back is an original, which Add copies.
  BaseEventForm& GetSeasonPassUIForm(SeasonPassFormType type) const {
    for (auto& own : seasonpassFormDic)
      if (auto* form = own->formType == type ? own->node().Get<BaseEventForm>() : nullptr) return *form;
    return *seasonpassFormOrigin;
  }
  // A pass must be open, have its event info and have a form type other than None. The check for
  // being open stands first, as the other two read eventSubID from the pass.
  static bool IsOnSale(const Ref<UserTimeEvent>& pass) {
    return ZKUserInfo::CheckOpenUserTimeEvent(pass) && DataManager::GetSeasonpassEventInfo(pass->eventSubID) &&
           DataManager::GetSeasonpassFormType(pass->eventSubID) != SeasonPassFormType::None;
  }
  void UpdateTab() {
    for (std::size_t i = 0; i < goods_.size(); ++i) pages_.Tab(i).newIcon->SetActive(ZKUserInfo::IsAlarm(*goods_[i]));
  }
  static std::int64_t GetConstValue(ConstDefType type) { return DataManager::GetConstValue(type); }

  TabPages<Component> pages_{tabOrigin};
  std::vector<Ref<ShopInfo>> goods_;
};

// The same for those that pay day by day.
class PopupShopDayRewardPackage final : public OfferPages<DayRewardPackage> {
  // Takes the goods in the order of the shop's list, without the sorting and the exclusions of
  // PopupPackageShop.
  void Start() override {
    OfferPages::Start();
    for (auto& goods : Shop().GetShopListByType(ShopType::DayReward)) {
      if (DataManager::GetDayRewardPackageByGoodsID(goods->goodsID).empty()) continue;  // has its own form
      auto* page = Add(*goods);
      page->onLeave = [this] { Close(); };
      page->Init(goods);
    }
    pages_.Select(0);
  }
};

}  // namespace

static const Registered<SeasonPassForm> passForm("SeasonPassForm");
static const RegisteredPopup<PopupPackageShop> packages("PopupPackageShop", {.stopsGame = false});
static const RegisteredPopup<PopupShopDayRewardPackage> days("PopupShopDayRewardPackage", {.stopsGame = false});
