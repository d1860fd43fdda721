// What was drawn, a card for each. New companions and weapons are presented; then the player draws again, or leaves.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/summon.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "ui/items/featured_item.hpp"
#include "screens/summon/result_card.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/local_temp_data.hpp"
#include "state/shop/shop.hpp"
#include "state/story/lessons.hpp"
#include "state/summon/banners.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/widgets/resource_bars.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

constexpr const char* PresentsOnlyNew = "newfirstitemshow";

bool IsPresented(const GachaItemInfo& drawn) {
  auto kind = ExtendedHelper::GetItemType(drawn.itemData);
  return (kind == ItemType::Unit || kind == ItemType::Equipment) && (drawn.isNew || !Prefs::GetInt(PresentsOnlyNew, 1));
}

class PopupGachaResult final : public PopupOf<PBGachaResult> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, confirmBtn{this, "confirmBtn"}, allConfirmBtn{this, "allConfirmBtn"};
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<UserResourceInfoUI> coinUI{this, "coinUI"};
  Link<Node> resultObj{this, "resultObj"};
  Link<GachaResultUI> originUI{this, "originUI"};
  Link<Node> repurchaseObj{this, "repurchaseObj"};
  Link<Button> repurchaseBtn{this, "repurchaseBtn"};
  Link<ResourceIconUI> costIcon{this, "costIcon"};
  Link<ZWTMPro> countText{this, "countText"}, costText{this, "costText"}, originCostText{this, "originCostText"}, discountRateText{this, "discountRateText"};
  Link<Button> selctionDecideBtn{this, "selctionDecideBtn"}, selectionSummonBtn{this, "selectionSummonBtn"};
  Link<Node> gachaMileageObj{this, "gachaMileageObj"};
  Link<ZWTMPro> gachaMileageText{this, "gachaMileageText"};
  Link<ResourceIconUI> mileageRewardUI{this, "mileageRewardUI"};
  Link<Toggle> newFirstItemShowToggle{this, "newFirstItemShowToggle"}, gachaMovieSkipBtn{this, "gachaMovieSkipBtn"};
  Setting<Ref<AudioClip>> resultSFX{this, "resultSFX"};

  void PressBackButton() override;

 private:
  void Start() override;
  void Deal();
  Task<> ShowCards();
  Task<> Present();
  void Present(const GachaItemInfo& drawn);
  void CardOpened(const GachaItemInfo& drawn);
  int Covered() const { return int(std::ranges::count_if(cards_, [](auto& card) { return !card->IsOpen(); })); }
  void OpenAll() { for (auto& card : cards_) card->Open(); }
  void ShowButtons();
  void ShowPrice();
  void DrawAgain();
  Task<> Decide();
  Task<> LeaveUndecided();

  Copies<GachaResultUI> copies_{originUI};
  std::vector<Handle<GachaResultUI>> cards_;
  std::vector<std::int64_t> toPresent_;
  bool presents_ = false, entered_ = false, turned_ = false, warned_ = false;
  RequestGuard decides_{selctionDecideBtn, selectionSummonBtn};
};

void PopupGachaResult::Start() {
  constexpr double Unlock = 1.5;                             // so that a late tap doesn't draw again
  for (auto* button : {&closeBtn, &confirmBtn}) (*button)->clicked.Subscribe(this, [this] { PressBackButton(); });
  allConfirmBtn->clicked.SubscribeFirst(0.5, this, [this] { OpenAll(); });
  repurchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { DrawAgain(); });
  selctionDecideBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Decide()); });
  selectionSummonBtn->clicked.SubscribeFirst(0.5, this, [this] { arg->onReSelection ? arg->onReSelection->Fire(arg->script, false) : Close(); });
  for (auto* button : {&repurchaseBtn, &selectionSummonBtn}) (*button)->LockUntil([opened = Clock::Real()] { return Clock::Real() - opened > Unlock; });

  titleText->SetStringID(arg->isFreeEvent ? 68962 : 1515);
  newFirstItemShowToggle->isOn.Set(Prefs::GetInt(PresentsOnlyNew, 1));
  newFirstItemShowToggle->isOn.Changed().Subscribe(this, [](bool on) { Prefs::SetInt(PresentsOnlyNew, on); });
  gachaMovieSkipBtn->node().SetActive(!arg->isBoxType && !arg->isFreeEvent);
  gachaMovieSkipBtn->isOn.Set(LocalTempDataManager::GachaMovieSkip);
  gachaMovieSkipBtn->isOn.Changed().Subscribe(this, [](bool on) { LocalTempDataManager::GachaMovieSkip = on; });
  coinUI->node().SetActive(arg->script && !arg->isSelection && ZKUserInfo::Learnt(ZKUserInfo::GuideMissions));
  if (arg->script) ShowPrice();
  gachaMileageObj->SetActive(arg->script && arg->script->gachaEventType == GachaEventType::Fixed);
  Deal();
  ShowButtons();
  Run(ShowCards());
}

// The rarest first, and companions before weapons
void PopupGachaResult::Deal() {
  auto group = arg->gachaItemInfoGroup;
  std::vector<Ref<GachaItemInfo>> drawn;
  if (group) drawn.assign(group->listGachaItemInfo.begin(), group->listGachaItemInfo.end());
  std::ranges::stable_sort(drawn, std::greater(), [](auto& one) {
    return std::pair(DataManager::GetItemRarity(one->itemData->ItemType), ExtendedHelper::GetItemType(one->itemData) == ItemType::Unit);
  });
  copies_.Clear();
  for (auto& one : drawn) {
    auto& card = copies_.Add();
    card.Set(one, arg->script);
    card.onOpenItem.Subscribe(this, [this](const Ref<GachaItemInfo>& opened) { CardOpened(*opened); });
    cards_.push_back(&card);
    if (card.IsOpen() && DataManager::GetItemRarityEnum(one->itemData->ItemType) == ItemRarity::Hero) Present(*one);
  }
}
Task<> PopupGachaResult::ShowCards() {
  co_await Until([this] { return !presents_; });
  if (resultSFX.value) Managers::Sound().Play(resultSFX, Define::Sound::Effect);
  co_await Seconds(0.2);
  for (auto& card : cards_) {
    card->Enter();
    co_await Seconds(0.075);
  }
  entered_ = true;
  ShowButtons();
  if (!ZKUserInfo::Learnt(ZKUserInfo::GuideMissions) && Managers::Has<PlayingTutorial>())
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Fire({.tutorialEventType = TutorialEventType::NextStep});
}

// New companions and weapons are presented one after the other ----------------------------------------------

void PopupGachaResult::Present(const GachaItemInfo& drawn) {
  if (!IsPresented(drawn)) return;
  toPresent_.push_back(drawn.itemData->ItemType);
  if (!std::exchange(presents_, true)) Run(Present());
}
Task<> PopupGachaResult::Present() {
  while (!toPresent_.empty()) {
    auto item = toPresent_.front();
    toPresent_.erase(toPresent_.begin());
    bool isUnit = ExtendedHelper::GetItemType(item) == ItemType::Unit;
    auto unit = New<PBGetNewUnit>();
    auto weapon = New<PBGetNewWeapon>();
    if (isUnit) unit->newUnitList = List<std::int32_t>{ExtendedHelper::GetItemType2ID(item)};
    else weapon->newWeaponList = List<std::int64_t>{item};
    auto type = isUnit ? EPOPUP_TYPE::PopupGetNewUnit : EPOPUP_TYPE::PopupGetNewWeapon;
    if (co_await OpenPopup(type, isUnit ? Ref<PopupArg>(unit) : Ref<PopupArg>(weapon)))
      co_await Until([type] { return !Managers::Popup().IsPopupActive(type); });
  }
  presents_ = false;
  if (turned_ && !Covered()) ZKUserInfo::my.shopData->CheckAndSendPopupShopDataForFirstSummon();
}
void PopupGachaResult::CardOpened(const GachaItemInfo& drawn) {
  turned_ = true;
  Present(drawn);
  ShowButtons();
  if (!presents_ && !Covered()) ZKUserInfo::my.shopData->CheckAndSendPopupShopDataForFirstSummon();
}

// What the player can do next --------------------------------------------------------------------------------

void PopupGachaResult::ShowButtons() {
  bool done = entered_ && !Covered();
  allConfirmBtn->node().SetActive(entered_ && std::ranges::any_of(cards_, [](auto& card) { return !card->IsOpen() && !card->IsTicket(); }));
  confirmBtn->node().SetActive(done && !arg->isSelection);
  repurchaseObj->SetActive(done && arg->onRepurchase && arg->script);
  selectionSummonBtn->node().SetActive(arg->isSelection);
  selctionDecideBtn->node().SetActive(arg->isSelection);
  selctionDecideBtn->interactable = done;
}
void PopupGachaResult::ShowPrice() {
  auto& banner = *arg->script;
  auto price = ZKUserInfo::SummonPrice(banner, arg->isSingle);
  auto discount = arg->isSingle ? 0 : ZKUserInfo::SummonDiscount(banner);
  coinUI->Init(banner.costType);
  costIcon->Init(banner.costType);
  costText->SetText(price);
  if (!ZKUserInfo::CompareResourceValue(banner.costType, price)) costText->SetColor({0.894f, 0.404f, 0.31f, 1});
  countText->SetStringID(arg->isSingle ? 21361 : 21362);
  discountRateText->node().SetActive(discount > 0);
  originCostText->node().SetActive(discount > 0);
  discountRateText->SetText(discount);
  originCostText->SetText(banner.cost1Count * 10);
  gachaMileageText->SetText(ZKUserInfo::GetSummonMileage(banner.gachaMileageGropup), ZKUserInfo::GetSummonCeiling(banner));
  mileageRewardUI->Init(banner.mileageReward);
}
void PopupGachaResult::DrawAgain() {
  auto& banner = *arg->script;
  bool pays = arg->isFreeEvent || ZKUserInfo::CompareResourceValue(banner.costType, ZKUserInfo::SummonPrice(banner, arg->isSingle));
  if (!pays) return void(ShowResourcePurchasePopup(banner.costType));
  arg->onRepurchase->Fire(arg->script, arg->isSingle);      // the answer takes this popup's place
}

Ref<PBYesNo> Question(int title, std::string text, int yes, int no) {
  auto question = New<PBYesNo>();
  question->strName = title;
  question->strDesc = std::move(text);
  question->strYesBtn = yes;
  question->strNoBtn = no;
  return question;
}
Task<> PopupGachaResult::Decide() {
  std::int64_t unit = 0, weapon = 0;
  for (auto& one : arg->gachaItemInfoGroup->listGachaItemInfo)
    (ExtendedHelper::GetItemType(one->itemData) == ItemType::Unit ? unit : weapon) = one->itemData->ItemType;
  auto answer = co_await Ask(Question(61639, Format(Managers::String().GetString(61659), NameOf(unit), NameOf(weapon)), 61641, 61661));
  if (answer != Answer::Yes || co_await decides_.Send(DecideSelectionGachaReq()) != Errors::S_OK) co_return;
  if (auto row = DataManager::GetUnitInfo(ExtendedHelper::GetItemType2ID(unit)))
    Prefs::SetInt("NewOwn_" + std::string(row->prefabName) + std::to_string(ZKUserInfo::GetAccountID()), 1);
}
Task<> PopupGachaResult::LeaveUndecided() {
  if (co_await Ask(Question(61639, Managers::String().GetString(61660), 13527, 61662)) == Answer::Yes) Close();
}

void PopupGachaResult::PressBackButton() {
  constexpr int ChooseFirst = 70795;
  if (!entered_ || presents_ || decides_.Waiting()) return;
  bool onlyTickets = std::ranges::all_of(cards_, [](auto& card) { return card->IsOpen() || card->IsTicket(); });
  if (!onlyTickets) return OpenAll();
  if (Covered() && !std::exchange(warned_, true)) return ShowPush(ChooseFirst);  // a ticket can wait for another time
  if (!ZKUserInfo::Learnt(ZKUserInfo::GuideMissions)) return;
  if (arg->isSelection) return Run(LeaveUndecided());
  Close();
}

Ref<GachaItemInfo> Example(std::int64_t itemType, bool isNew = false) {
  return New<GachaItemInfo>(isNew, 99, ExtendedHelper::ItemOf(itemType, 1), List<Ref<ItemData>>::Empty());
}
static const RegisteredPopup<PopupGachaResult> registered("PopupGachaResult", {
    .example = Examples::Of<PBGachaResult>([](auto& arg) {
      auto drawn = List<Ref<GachaItemInfo>>::Empty();
      for (auto item : {4'103'000, 4'105'000, 3'009'002, 4'111'000, 3'009'003, 4'107'000, 4'109'000, 3'009'004, 4'102'000, 4'106'000}) drawn.push_back(Example(item));
      arg.gachaItemInfoGroup = New<GachaItemInfoGroup>(drawn);
      arg.script = Tables().GachaInfo.Find(&GachaInfoScript::gachaType, 101);
      arg.onRepurchase = std::make_shared<Event<Ref<GachaInfoScript>, bool>>();
    })});

}  // namespace
