// What the player's memberships pay today, and how long each still runs.
#include "model/popups/shop.hpp"
#include "state/house/agit.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/rewards/reward_show.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

class PopupGetMonthlyMembershipReward final : public RewardShow<PBGetMonthlyMembershipReward> {
 public:
  Link<Button> OkBtn{this, "OkBtn"}, extendPeriodBtn{this, "extendPeriodBtn"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"}, membershipText{this, "membershipText"};
  Setting<int> remainWarnDays{this, "remainWarnDays", 1};
  Setting<Color> warningColor{this, "warningColor", {0.89f, 0.4f, 0.31f, 1}};

 private:
  void Start() override {
    if (!arg->resourceList.empty()) UserAgitData::CheckAgitCitizenAwake(arg->resourceList);
    if (arg->titleStringID) titleText->SetStringID(arg->titleStringID);
    origin->node().SetActive(false);
    // Counts only the rewards that are shown, so a skipped entry leaves no gap: item counts of 5,
    // 0 and 3 give the places 0 and 1.
    int place = 0;
    for (auto& change : arg->resourceList)
      if (change->changeData && change->changeData->ItemCount)
        AddReward(*change->changeData, place++, change->changeData->ItemUID);
    place = 0;
    for (auto& item : arg->resourceItemDataList) AddReward(*item, place++, -1);
    // An ID of 0 or less hides the description. A given descString is set after the text of the ID
    // and so takes its place, but without a positive ID it is not shown at all.
    descText->node().SetActive(arg->descStringID > 0);
    if (arg->descStringID > 0) {
      descText->SetStringID(arg->descStringID);
      if (!arg->descString.empty()) descText->SetPlain(arg->descString);
    }
    // Both are hidden before the memberships are gone through, because ShowMembership turns the
    // button on again for one that is about to end. The text stays hidden as the origin of the
    // copied lines.
    extendPeriodBtn->node().SetActive(false);
    membershipText->node().SetActive(false);
    for (auto& membership : arg->membershipRewardDatas) ShowMembership(*membership);
    OkBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    // The handler reads subTab_ at the press, so the shop opens on the tab that ShowMembership
    // chose last.
    extendPeriodBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto shop = New<PBShopData>();
      shop->selectMainType = ShopType::MonthlyMembership;
      shop->selectSubType = subTab_;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop, shop);
      Close();
    });
    // Comes last, when all rewards and lines have been added.
    Run(Show());
  }
  void InitPopupbox(Ref<PopupArg> given) override {
    RewardShow::InitPopupbox(given);
    // A sound in the argument replaces the present one; without it, that one stays.
    if (arg->alarmAudioSource) alarmAudioSource = Ref<AudioClip>(arg->alarmAudioSource);
  }
  // Adds a line for each membership whose goods are in the shop table and skips the others. One
  // with remainDays at or below remainWarnDays also gets the warning colour and brings up the
  // button to extend it. With the default of 1, a membership with 1 day left warns and one with 2
  // does not.
  void ShowMembership(const MembershipRewardData& membership) {
    auto row = DataManager::GetShopInfoScript(membership.goodsID);
    if (!row) return;
    auto& line = lines_.Add();
    line.SetText(Managers::String().GetString(row->title), membership.remainDays);
    if (membership.remainDays > remainWarnDays) return;
    line.SetColor(warningColor);
    extendPeriodBtn->node().SetActive(true);
    // There is one button for all memberships, so if several are about to end, the last in the
    // list decides the tab. Any type other than the two named here leads to the Dasko tab.
    subTab_ = membership.membershipType == MembershipType::Mirelo     ? ShopSubTab::MembershipMireloGoods
              : membership.membershipType == MembershipType::Vessmira ? ShopSubTab::MembershipVessmiraGoods
                                                                      : ShopSubTab::MembershipDaskoGoods;
  }
  // The base closes first, then the shop data gets its check, and the caller's onClose, which may
  // be empty, runs last.
  void OnClosePopup() override {
    RewardShow::OnClosePopup();
    ZKUserInfo::my.shopData->CheckAndSendPopupShopDataForFirstSummon();
    if (arg->onClose) arg->onClose();
  }
  // Set in the same step that shows the button, so the starting value is not what a player's press
  // relies on.
  ShopSubTab subTab_ = ShopSubTab::MembershipDaskoGoods;
  Copies<ZWTMPro> lines_{membershipText};
};

}  // namespace

static const RegisteredPopup<PopupGetMonthlyMembershipReward> registered(
    "PopupGetMonthlyMembershipReward", {.example = Examples::Of<PBGetMonthlyMembershipReward>([](auto& arg) {
                                          arg.resourceItemDataList = Examples::Rewards();
                                          for (auto& row : Tables().MonthlyMembershipPk) {
                                            auto membership = New<MembershipRewardData>();
                                            membership->goodsID = row->goodsID;
                                            membership->membershipType = row->membershipType;
                                            // The size is read before the push, so the examples
                                            // have 1, 10, 19 and so on days left. With the default
                                            // remainWarnDays only the first is drawn as a warning.
                                            membership->remainDays = int(arg.membershipRewardDatas.size()) * 9 + 1;
                                            arg.membershipRewardDatas.push_back(membership);
                                          }
                                        })});
