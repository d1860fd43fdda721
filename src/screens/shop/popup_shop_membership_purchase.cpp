// Asks before a monthly membership is bought, for the first time or for longer.
#include "model/popups/shop.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/memberships.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/popup/examples.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/widgets/reward_cell.hpp"

// One entry for each membership type; ShowMembership uses the first entry whose type matches.
struct MembershipColorSetting {
  Defines::MembershipType membershipType{};
  Color color;
  int salesStringID = 0;                         // on the offer for the first purchase
  template <class V>
  void Fields(V& v) {
    v("membershipType", membershipType);
    v("color", color);
    v("salesStringID", salesStringID);
  }
};

// Serves two cases, told apart by isFirstBuy: a first purchase shows the sales button with two
// prices, while a later one shows the plain button and says whether the membership is bought or
// extended. Both share the texts and colours set by ShowMembership.
class PopupShopMembershipPurchase final : public PopupOf<PBShopMemebershipPurchase> {
 public:
  Link<Button> purchaseBtn{this, "purchaseBtn"}, cancelBtn{this, "cancelBtn"};
  Link<ShopBuyButton> shopBuyButton{this, "shopBuyButton"};
  Link<ShopBuySalesButton> shopBuySalesButton{this, "shopBuySalesButton"};
  Link<ZWTMPro> productNameText{this, "productNameText"}, firstSalesText{this, "firstSalesText"},
      bonusText{this, "bonusText"};
  Link<ZWTMPro> membershipNoticeText{this, "membershipNoticeText"}, noticeText{this, "noticeText"};
  Link<Node> firstBuyObj{this, "firstBuyObj"}, extendObj{this, "extendObj"}, buyObj{this, "buyObj"};
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<Image> bonusImg{this, "bonusImg"};
  Setting<std::vector<MembershipColorSetting>> membershipColorSettings{this, "membershipColorSettings", {
      {Defines::MembershipType::Dasko, {0.94f, 0.7f, 0.29f, 1}, 941073},
      {Defines::MembershipType::Mirelo, {0.35f, 0.66f, 0.9f, 1}, 941073},
      {Defines::MembershipType::Vessmira, {0.72f, 0.55f, 0.95f, 1}, 941073}}};

 private:
  void Start() override {
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    // The goods are looked up again from the argument at the click, so this doesn't rest on the
    // local variables of Start.
    purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { ZKUserInfo::my.shopData->OnPurchase(arg->shopUID); });
    CloseOnceBought(*this);
    auto& shop = *ZKUserInfo::my.shopData;
    auto goods = shop.GetShopInfo(arg->shopUID);
    // A missing piece of goods makes both lookups null, which the one check below catches.
    auto row = goods ? DataManager::GetShopInfoScript(goods->goodsID) : nullptr;
    auto regular = goods ? shop.GetOriginFirstSalesGoods(*goods) : nullptr;
    auto membership = DataManager::GetMonthlyMembershipInfo(arg->membershipType);
    // The regular goods are required even when this isn't a first purchase. Leaving here keeps the
    // texts as they were laid out, with the buttons already wired.
    if (!row || !regular || !membership) return;

    productNameText->SetStringID(row->title);
    firstBuyObj->SetActive(arg->isFirstBuy);
    firstSalesText->node().SetActive(arg->isFirstBuy);
    ShowMembership(*membership);
    shopBuyButton->node().SetActive(!arg->isFirstBuy);
    // A first purchase ends here: the sales button gets the offer together with the regular goods,
    // and buyObj and extendObj are left untouched.
    if (arg->isFirstBuy) return DataManager::SetGoodsPriceButton(*shopBuySalesButton, *goods, *regular);
    DataManager::SetGoodsPriceButton(*shopBuyButton, *goods);
    auto held = shop.GetMonthlyMembershipData(goods->goodsID);
    // Data for these goods isn't enough to call it an extension; it must also pass
    // IsMonthlyMembership. Exactly one of the two objects below is then active.
    bool extends = held && ShopData::IsMonthlyMembership(*held);
    buyObj->SetActive(!extends);
    extendObj->SetActive(extends);
  }

  void ShowMembership(const MonthlyMembershipPkScript& membership) {
    rewardUI->Init(membership.immediatelyRewardType, membership.immediatelyRewardValue);
    auto item = DataManager::GetItemInfoScriptData(membership.immediatelyRewardType);
    // The notice takes the item's name, the amount given at once and the term, in this order. A
    // missing item row doesn't hold back the amount and the term.
    membershipNoticeText->SetText(item ? Managers::String().GetString(item->nameID) : "",
                                  membership.immediatelyRewardValue, membership.membershipTerm);
    noticeText->node().SetActive(arg->showNoticeText);
    // The maximum is filled in only when the notice is visible.
    if (arg->showNoticeText) noticeText->SetText(membership.membershipMax);
    // For Mirelo the first entry is passed over, the second gives {0.35, 0.66, 0.9, 1} to picture,
    // text and reward, and the break leaves the third unread. A type without an entry keeps the
    // colours it had.
    for (auto& setting : membershipColorSettings.value)
      if (setting.membershipType == arg->membershipType) {
        bonusImg->color = setting.color;
        bonusText->SetColor(setting.color);
        rewardUI->SetColor(setting.color);
        if (arg->isFirstBuy) firstSalesText->SetStringID(setting.salesStringID);
        break;
      }
  }
};

static const RegisteredPopup<PopupShopMembershipPurchase> registered("PopupShopMembershipPurchase", {
    .example = Examples::Of<PBShopMemebershipPurchase>([](auto& arg) {
      arg.shopUID = 71;
      // Taking the type from the first row ensures that the lookup in Start finds a membership;
      // the table must have at least one row.
      arg.membershipType = Tables().MonthlyMembershipPk.Rows()[0]->membershipType;
    })});
