// The level and the grade of a friendship, and the gifts that raise it.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "core/zelv_setting.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "screens/units/friendship_page.hpp"
#include "state/icons.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/friendship_gifts.hpp"
#include "state/units/friendship_progress.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/lists/copies.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/reward_cell.hpp"

using namespace Defines;

namespace {

// What a new grade costs is counted in these two; the same IDs serve to show the price and to
// check that the player can pay it.
constexpr std::int64_t Gold = Extension::ToID(ItemCoinType::Gold),
                       GradeStone = Extension::ToID(ItemMaterialType::FriendshipGradeUp);

// A gift that the player has. A tap chooses one more, the small button takes one back.
class FriendShipGiftItemUI final : public Component {
 public:
  Link<ZWTMPro> useCountTxt{this, "useCountTxt"};
  Link<ResourceRewardUI> curCountTxt{this, "curCountTxt"};  // the gift, with how many are left
  Link<Button> clearBtn{this, "clearBtn"};
  Link<Node> bonusObj{this, "bonusObj"}, selectObj{this, "selectObj"};
  Link<ZWTMPro> bonusPer{this, "bonusPer"};
  Link<Image> bonusTarget{this, "bonusTarget"};  // who likes it
  Setting<Color> chosenColor{this, "chosenColor", Color::Hex(0xfffde4ff)},
      heldColor{this, "heldColor", Color::Hex(0xcb7c47ff)};  // of how many are left, with and without a chosen one
  Ref<ItemData> itemData;
  // SetCount keeps UseCount between 0 and HaveCount. HaveCount includes the chosen ones; the
  // number on the cell is what remains.
  std::int64_t HaveCount = 0, UseCount = 0, each = 0;  // and the points of one

  // Both arguments must be set, as they are dereferenced at once. UseCount is cleared before
  // Renew, which would otherwise carry an old choice over.
  void Init(const Ref<ItemData>& gift, const Ref<UnitInfoScript>& unit) {
    each = DataManager::GetGiftPoint(*gift, *unit);
    UseCount = 0;
    Renew(gift);
    ShowBonus(unit);
  }
  void Renew(const Ref<ItemData>& gift) {  // more or fewer are left; those that are chosen stay so
    itemData = gift;
    HaveCount = ExtendedHelper::GetAvailableCount(*gift);
    // With 5 chosen and a stock that has fallen to 3, the choice shrinks to 3. HaveCount has to be
    // renewed first, since SetCount checks against it.
    SetCount(std::min(UseCount, HaveCount));
  }
  void SetCount(std::int64_t count) {
    // A count out of range is ignored, not trimmed: with 3 in stock, asking for a fourth leaves
    // the choice at 3, and one less than none changes nothing.
    if (count < 0 || count > HaveCount) return;
    UseCount = count;
    useCountTxt->SetText(count);
    useCountTxt->node().SetActive(count > 0);
    clearBtn->node().SetActive(count > 0);
    // With 5 in stock and 2 chosen, the cell shows 3.
    curCountTxt->Init(itemData->ItemType, HaveCount - count);
    curCountTxt->SetColor(count > 0 ? chosenColor : heldColor);
  }
  std::int64_t GetGiftPoint() const { return UseCount * each; }

 private:
  void ShowBonus(const Ref<UnitInfoScript>& unit) {
    auto row = Tables().FriendshipGiftBonusInfo.Find(&FriendshipGiftBonusInfoScript::giftID,
                                                     ExtendedHelper::GetItemType3ID(itemData));
    // A bonus for a region goes before one for a single unit: the row's unit counts only where no
    // region is given.
    bool regional = row && row->bonusResionType != UnitRegionType::None;
    bonusObj->SetActive(regional || (row && row->unitID > 0));
    // Past this point the row is known to exist, because the object is active just when one was
    // found.
    if (!bonusObj->ActiveSelf()) return;
    auto perThousand = DataManager::GetConstValue(regional ? ConstDefType::GiftPointBonusResion
                                                           : ConstDefType::GiftPointBonusUnit);
    // The constant is in thousandths and the text in percent: 200 becomes 20.
    bonusPer->SetText(double(perThousand) * 0.1);
    // The bonus is shown even where it does not apply to this unit; it is gray then.
    bonusPer->SetColor(DataManager::CheckFriendShipGiftBonus(*itemData, unit) ? Color(1, 0xE2 / 255.f, 0x75 / 255.f, 1)
                                                                              : Color(0.5f, 0.5f, 0.5f, 1));
    if (regional) Run(Icons::LoadRegionTypeAsync(bonusTarget, row->bonusResionType, "a"));
    else Run(Icons::LoadUnitProfileIcon(bonusTarget, int(row->unitID), "1"));
  }
};
static const Registered<FriendShipGiftItemUI> gift("FriendShipGiftItemUI");

// Draw takes the unit's state anew and rebuilds levels, gifts and grade from it. Taps on gifts and
// the slider both change the UseCount of a cell, and by way of ShowCount the gauge follows with
// the points of all chosen gifts. Give and RaiseGrade check, ask where needed and send; the answer
// to a gift clears the choice.
class UnitFriendShipInfoUI final : public FriendshipPage {
 public:
  Link<ZWTMPro> friendShipLevel{this, "friendShipLevel"}, friendShipGrade{this, "friendShipGrade"},
      friendShipLevelOffset{this, "friendShipLevelOffset"};
  Link<ZWTMPro> expText{this, "expText"}, awakenText{this, "awakenText"};
  Link<Image> currentExpPercent{this, "currentExpPercent"},
      nextExpPercent{this, "nextExpPercent"};  // with the chosen gifts
  Link<Node> statParent{this, "statParent"};
  Link<FriendShipStat> statOrigin{this, "statOrigin"};  // copied for each level of the grade
  Link<Button> statAllViewBtn{this, "statAllViewBtn"}, refundBtn{this, "refundBtn"};  // takes the grade's gifts back
  Link<Node> itemScrollViewObj{this, "itemScrollViewObj"}, emptyObj{this, "emptyObj"};
  Link<FriendShipGiftItemUI> origin{this, "origin"};  // copied for each gift
  Link<ZWTMPro> txt_itemName{this, "txt_itemName"}, txt_itemCount{this, "txt_itemCount"};
  CountPicker count{this, "itemCountSlider", "btnPlus", "btnMinus"};
  Link<Button> btnMax{this, "btnMax"}, giftSendBtn{this, "giftSendBtn"}, gradeUpBtn{this, "gradeUpBtn"};
  Link<Node> gradeUpObj{this, "gradeUpObj"};
  Link<ResourceRewardUI> requireGold{this, "requireGold"}, requireMaterial{this, "requireMaterial"};

 private:
  // The most of one gift that can be chosen at a time, by tap or by slider, however many the
  // player has.
  static constexpr int most = 99;

  void Wire() override {
    statAllViewBtn->clicked.SubscribeFirst(0.5, this, [this] {
      auto arg = New<PBUnitFriendShipStatView>();
      arg->unitData = unit_;
      Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupUnitFriendShipStatView, arg);
    });
    refundBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(OfferRefund()); });
    btnMax->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
    giftSendBtn->clicked.SubscribeFirst(1, this, [this] { Run(Give()); });
    gradeUpBtn->clicked.SubscribeFirst(3, this, [this] { Run(RaiseGrade()); });
    // Clears the choice when the gifts have been taken, so that the same ones are not offered for
    // sending again.
    Managers::Server().Events().OnUnitFriendshipGiftAck.Subscribe(this, [this](auto&&...) { ChooseNone(); });
  }

  bool Draw(int unitID) override {
    auto owned = ZKUserInfo::GetUnitInfo(unitID);
    // Compared before unit_ is replaced below; afterwards the two would always be equal.
    bool same = unit_ && unit_->UnitID == unitID;
    unit_ = owned ? owned : DataManager::GetDummyUnitData(unitID);
    progress_.emplace(*unit_);
    friendShipLevel->SetText(progress_->Level(unit_->friendshipPoint), progress_->top);
    friendShipGrade->SetText(unit_->friendshipGrade);
    bool gifts = screen_->state == FriendshipTab::GIFT;
    itemScrollViewObj->SetActive(gifts);
    statParent->SetActive(screen_->state != FriendshipTab::ENHANCE);
    refundBtn->node().SetActive(owned && progress_->Refundable());
    ShowLevels();
    // Also draws the gauge, on whatever tab: each way through ShowGifts ends in Select, and that
    // in ShowGauge.
    ShowGifts(gifts, same);
    ShowGrade(bool(owned));
    return true;
  }
  void ShowLevels() {
    levels_.Clear();
    // Starts one past the level where the previous grade ended: with before 10 and last 20, levels
    // 11 to 20 are shown. A level without a row is skipped.
    for (int level = progress_->before + 1; level <= progress_->last; ++level) {
      auto row = Tables().FriendshipLevel.Find(&FriendshipLevelScript::unitRarity,
                                               DataManager::GetUnitRarity(unit_->UnitID),
                                               [=](auto& row) { return row.friendshipLevel == level; });
      if (row) levels_.Add().Init(*row, *unit_);
    }
  }
  void ShowGauge() {
    auto points = progress_->points, chosen = Chosen();
    // Both levels come from the same table of progress, so their difference is what the chosen
    // gifts would add: from 4 to 6 shows 2.
    int level = progress_->Level(points), next = progress_->Level(points + chosen);
    expText->SetText(Extension::ValueToString(points + chosen), Extension::ValueToString(progress_->end));
    currentExpPercent->fillAmount = progress_->Share(points);
    // With 100 points and 50 chosen, this bar stands at the share of 150 and the other at that of
    // 100; with nothing chosen it is empty.
    nextExpPercent->fillAmount = chosen > 0 ? progress_->Share(points + chosen) : 0;
    friendShipLevelOffset->node().SetActive(next > level && level > 0);
    friendShipLevelOffset->SetText(next - level);
    giftSendBtn->interactable = chosen > 0;
  }

  // Grades --------------------------------------------------------------------------------------

  void ShowGrade(bool owned) {
    bool last = unit_->friendshipGrade >= DataManager::GetConstValue(ConstDefType::FriendshipMaxGrade);
    auto& grade = progress_->grade;
    // The two buttons exclude each other: gifts are sent until the grade is full, and then the
    // grade can be raised. At the last grade, once full, neither is shown.
    giftSendBtn->node().SetActive(owned && screen_->state == FriendshipTab::GIFT && !progress_->Full());
    gradeUpObj->SetActive(owned && !last && progress_->Full() && grade);
    // The costs below are read from grade, which may be missing; the object is active only when it
    // is there.
    if (!gradeUpObj->ActiveSelf()) return;
    requireGold->Init(Gold, grade->costGold);
    requireMaterial->Init(GradeStone, grade->costMaterial);
    // A grade that asks for no awakening hides the condition.
    awakenText->node().SetActive(grade->unitAwake > 0);
    awakenText->SetText(UnitName(), grade->unitAwake);
    awakenText->SetColor(unit_->awake >= grade->unitAwake ? Color() : ZelvSetting::Instance().RED3);
  }
  std::string UnitName() const {
    auto row = DataManager::GetUnitInfo(unit_->UnitID);
    return row ? Managers::String().GetString(row->nameID) : "";
  }
  // Needs the grade's row, which the button's visibility vouches for. The price is checked first,
  // then the awakening, and the player is asked only when both are met.
  Task<> RaiseGrade() {
    constexpr int TooLittle = 24574, AwakenFirst = 64782, Question = 26502;
    auto grade = progress_->grade;
    if (!ZKUserInfo::CompareResourceValue(Gold, grade->costGold) ||
        !ZKUserInfo::CompareResourceValue(GradeStone, grade->costMaterial))
      co_return ShowPush(TooLittle, PushState::DOWN);
    if (unit_->awake < grade->unitAwake) co_return ShowPush(AwakenFirst, PushState::DOWN);
    // Taken before the question, because Draw may put another unit in unit_ while the question is
    // open.
    int unitID = unit_->UnitID;
    auto question = New<PBYesNo>();
    question->strDesc = Format(Managers::String().GetString(Question), UnitName());
    if (co_await Ask(question) == Answer::Yes) raising_.Send(UnitFriendshipGradeUpReq(unitID));
  }

  // Gifts ---------------------------------------------------------------------------------------

  std::int64_t Chosen() const {
    std::int64_t points = 0;
    for (auto& gift : list_) points += gift->GetGiftPoint();
    return points;
  }
  void ShowGifts(bool shown, bool sameUnit) {
    auto row = DataManager::GetUnitInfo(unit_->UnitID);
    // Stays empty off the gift tab, so leaving it drops the cells and whatever was chosen in them.
    std::vector<Ref<ItemData>> held;
    if (shown && row)
      for (auto& item : ZKUserInfo::my.Items)
        if (ExtendedHelper::GetItemType(item) == ItemType::FriendshipGift &&
            ExtendedHelper::GetAvailableCount(*item) > 0)
          held.push_back(item);
    // Rarest first. The sort is stable, so gifts of equal rarity keep the player's item order, and
    // an unchanged stock can match the existing cells below.
    std::ranges::stable_sort(held, std::greater(),
                             [](auto& item) { return DataManager::GetItemRarity(item->ItemType); });
    emptyObj->SetActive(shown && held.empty());
    auto typeOf = [](auto& gift) { return gift->itemData->ItemType; };
    // Only kinds and order are compared. Where they match, the cells stay and Renew takes in the
    // new counts; a gift that has run out or come in causes a rebuild.
    if (sameUnit && std::ranges::equal(held, list_, {}, &ItemData::ItemType, typeOf)) {
      for (std::size_t i = 0; i < held.size(); ++i) list_[i]->Renew(held[i]);
      return Select(selected_.get());  // the player may be choosing among them
    }
    // The cells go together with their handles, and the selection is cleared at the end, since it
    // pointed to one of them.
    gifts_.Clear();
    list_.clear();
    for (auto& item : held) AddGift(item, row);
    Select(nullptr);
  }
  void ChooseNone() {
    for (auto& gift : list_) gift->SetCount(0);
    // The limit of the slider depends on what is chosen, so the selected gift is selected again.
    Select(selected_.get());
  }
  void AddGift(const Ref<ItemData>& item, const Ref<UnitInfoScript>& row) {
    constexpr int Enough = 23790;
    auto& gift = gifts_.Add();
    gift.Init(item, row);
    list_.push_back(&gift);
    // The handlers hold the cell by reference, so it must keep its address for as long as its
    // buttons can be tapped.
    gift.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &gift] {
      // The test looks at the points before this gift, so the last one may go past the end: at 990
      // of 1000 a gift of 20 is still accepted and makes 1010. Give then asks about the surplus. A
      // tap beyond the stock is refused by SetCount.
      if (progress_->points + Chosen() < progress_->end) gift.SetCount(std::min<std::int64_t>(gift.UseCount + 1, most));
      else ShowPush(Enough, PushState::NORMAL);
      Select(&gift);
    });
    gift.clearBtn->clicked.Subscribe(this, [this, &gift] {
      gift.SetCount(gift.UseCount - 1);
      Select(&gift);
    });
  }
  void Select(FriendShipGiftItemUI* gift) {  // the slider is its
    selected_ = gift;
    for (auto& one : list_) one->selectObj->SetActive(one.get() == gift);
    txt_itemName->node().SetActive(gift);
    count.slider->interactable = bool(gift);
    if (gift) {
      auto item = DataManager::GetItemInfoScriptData(gift->itemData->ItemType);
      if (item) txt_itemName->SetStringID(item->nameID, GameTexts::GetEquipItemRarityToStringColor(int(item->rarity)));
    }
    auto now = gift ? gift->UseCount : 0;
    // The points of the other gifts enter through Chosen(), so the limit has to be worked out anew
    // at each selection.
    auto fits = gift ? progress_->Fitting(now, gift->each, Chosen()) : 0;
    // SetCount returns at once while this is null, so a report from the slider cannot overwrite
    // the gift's count, which is put back below.
    selected_ = nullptr;  // the slider starts anew: that is no wish of the player
    // The smallest of three limits: with 120 in stock, room for 35 and at most 99, the slider ends
    // at 35. Without a gift it runs from 0 to 0.
    count.Offer(0, gift ? std::min({gift->HaveCount, fits, std::int64_t(most)}) : 0,
                [this](int wished) { SetCount(wished); });
    selected_ = gift;
    count.Set(int(now));
    // Called directly, because texts and gauge must also be right when no gift is selected, where
    // SetCount does nothing.
    ShowCount();
  }
  void SetCount(int wished) {
    if (!selected_) return;
    selected_->SetCount(wished);
    ShowCount();
  }
  void ShowCount() {
    txt_itemCount->SetText(selected_ ? selected_->UseCount : 0);
    btnMax->interactable = count.Count() < count.Most();
    ShowGauge();
  }
  Task<> Give() {
    constexpr int GradeIsFull = 23888, RegionFirst = 62406, TooMuchTitle = 23791, TooMuch = 23829;
    auto row = DataManager::GetUnitInfo(unit_->UnitID);
    if (progress_->Full()) co_return ShowPush(GradeIsFull, PushState::DOWN);
    // An Ancient unit must have a region before it can be given gifts.
    if (DataManager::GetUnitRarity(unit_->UnitID) == ItemRarity::Ancient &&
        DataManagerExtension::GetUnitRegion(*row) == UnitRegionType::None)
      co_return ShowPush(RegionFirst, PushState::DOWN);
    // Points beyond the end of the grade: 950 held and 70 chosen of 1000 loses 20. At zero or
    // below nothing is lost, and no question is asked.
    auto lost = progress_->points + Chosen() - progress_->end;
    // The list is filled before the question, so what is sent is what the player saw, even if the
    // cells change while he answers.
    auto chosen = List<Ref<ItemData>>::Empty();
    for (auto& gift : list_)
      if (gift->UseCount > 0) {
        auto item = ExtendedHelper::CreateAddItemData(*ZKUserInfo::my.accountInfo, gift->itemData->ItemType);
        item->UsedCount = gift->UseCount;
        chosen.push_back(item);
      }
    int unitID = unit_->UnitID;
    if (lost > 0) {
      auto question = New<PBYesNo>();
      question->strName = TooMuchTitle;
      question->strDesc = Format(Managers::String().GetString(TooMuch), lost);
      if (co_await Ask(question) != Answer::Yes) co_return;
    }
    // After success the choice is cleared by the subscription in Wire; after other errors it
    // stays, so that the player can try again.
    if (co_await giving_.Send(UnitFriendshipGiftReq(unitID, chosen)) == Errors::E_Client_ConnectFailedServer)
      ChooseNone();                                          // they may be given
  }
  Task<> OfferRefund() {
    // Lives until the coroutine ends, so input stays blocked while the answer is awaited and is
    // released on each way out.
    InputBlock still;
    auto answer = co_await asking_.Send(FriendShipPointRefundItemViewerReq(unit_->UnitID));
    if (answer != Errors::S_OK) co_return;
    auto offer = New<PBFriendShipPointRecall>();
    offer->unitID = answer->unitID;
    offer->rewardList = answer->refundItemList;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupFriendShipPointRecall, offer);
  }

  Ref<UnitData> unit_;
  // Empty until the first Draw; the handlers and ShowGauge read it without a check and so must not
  // run before that.
  std::optional<FriendshipProgress> progress_;
  Copies<FriendShipStat> levels_{statOrigin};
  Copies<FriendShipGiftItemUI> gifts_{origin};
  // In the order in which the cells are shown, which ShowGifts compares with the sorted stock.
  std::vector<Handle<FriendShipGiftItemUI>> list_;
  Handle<FriendShipGiftItemUI> selected_;
  // Each guard is built from the link to its button, so a request is tied to the button that
  // starts it.
  RequestGuard giving_{giftSendBtn}, raising_{gradeUpBtn}, asking_{refundBtn};
};
static const Registered<UnitFriendShipInfoUI> info("UnitFriendShipInfoUI");

}  // namespace
