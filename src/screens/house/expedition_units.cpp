/*
 * Lets the player choose units for an expedition and asks before sending them. In the panel for
 * several, Init sorts the units at home into free_ and gives both lists a card for each; taking or
 * returning a unit changes chosen_, and UpdateUI derives what is seen from it. The panel for a
 * single unit asks as soon as a card is clicked. Both end in AskToSend, which hands the sending to
 * the confirmation popup as a callback.
 */
#include "screens/house/expedition_units.hpp"

#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/house/agit.hpp"
#include "state/house/expeditions.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/text/game_texts.hpp"

using Card = AgitExpeditionUnitSelectScrollViewItem;
using Defines::ItemRarity;

constexpr int NoMoreUnits = 60354, BonusIsCertain = 60377, EverybodyAway = 71114;

// A unit ----------------------------------------------------------------------------------------

void Card::Start() {
  node().Get<Button>()->clicked.Subscribe(this, [this] { clicked.Fire(); });
}
void Card::Init(const Ref<UnitData>& unit, int) {
  Info = unit;
  auto rarity = DataManager::GetUnitRarity(unit->UnitID);
  if (auto row = DataManager::GetUnitInfo(unit->UnitID)) nameText->SetStringID(row->nameID);
  nameText->SetColor(rarity < ItemRarity::Hero ? Color() : GameTexts::GetEquipItemRarityToStringColor(int(rarity)));
  Run(Icons::GetBattleSkillIconImage(profileImage.get(), unit->UnitID, Defines::SkillType::FriendShip, "_b"));
  // Stars from an earlier Init go first, or a second call would add to them. Rarity picks the
  // icon, awake the number: with a maximum of 5, an awake of 7 still gives five stars.
  stars_.Clear();
  for (int i = 0; i < std::min(unit->awake, int(DataManager::GetConstValue(Defines::ConstDefType::UnitMaxAwaken))); ++i)
    Run(Icons::LoadWeaponGradeIconAsync(&stars_.Add(), int(rarity), Icons::GradeSize::S));
}
// Reads Info, so Init must have run on the card. The points stay on the card, where the single
// panel reads them on a click.
void Card::SetBonusScoreGroupID(int group) {
  bool knows = DataManager::CheckAgitExpeditionRecomUnit(Info->UnitID, group);
  points = DataManager::GetAgitExpeditionUnitPoint(*Info, group);
  recomeUnitEffect->SetActive(knows);
  pointText->SetText(points);
  pointText->SetColor(knows ? bonusScoreTextColor : basicScoreTextColor);
}

// Asks whether this one shall go, with others or alone.
static void AskToSend(const Expeditions::Record& request, int leader, std::int64_t points, std::function<void()> send) {
  // When no expedition may start, the popup for buying the ticket comes instead and the callback
  // is dropped, so nothing is sent.
  if (!Expeditions::MayStart()) {
    ShowResourcePurchasePopup(Extension::ToID(Defines::ItemTicketType::AgitExpedition));
    return;
  }
  // The leader speaks before the question is answered, so the voice is heard even if the player
  // then declines.
  if (auto row = DataManager::GetUnitInfo(leader))
    Managers::Sound().PlaySoundVoiceUI(Define::GameVoiceType::uExpeditionStart, row->prefabName, true);
  auto question = New<PBAgitExpeditionRequestComplete>();
  question->rewardItemType = request.bonusRewardItemType;
  question->rewardItemCount = request.bonusRewardItemCount;
  question->inputPoint = points;
  question->maxPoint = request.expeditionMaxPoint;
  question->confrimAction = std::move(send);
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupAgitExpeditionRequestComplete, question);
}

// The choice ------------------------------------------------------------------------------------

void AgitExpeditionUnitSelectUI::Start() {
  waitingUnitListScrollView->OnItemClick.Subscribe(this, [this](Card* card) { TakeByHand(card->Info); });
  selectedUnitListScrollView->OnItemClick.Subscribe(this, [this](Card* card) { Return(card->Info); });
  autoSelectBtn->clicked.SubscribeFirst(2, this, [this] { AutoSelect(); });
  startBtn->clicked.SubscribeFirst(1, this, [this] { Confirm(); });
  closeBtn->clicked.SubscribeFirst(1, this, [this] { node().Get<UIOpenAni>()->SetActive(false); });
}

// Starts a new choice for this request. The order matters: free_ fills the lists, the lists make
// the cards that need the group for their points, and UpdateUI reads all of it.
void AgitExpeditionUnitSelectUI::Init(const Ref<Expeditions::Record>& request) {
  info_ = request;
  recomeUnitParent->SetActive(ShowRecommended(request->recommendUnitGroupID, recommended_, &portraits_));
  auto row = Tables().AgitExpeditionMaxUnit.Find(&AgitExpeditionMaxUnitScript::expeditiongrade,
                                                 request->expeditionGrade);
  // A grade without a row allows 0 units. Full() then holds from the start, and nobody can be
  // taken.
  most_ = row ? row->maxUnitCount : 0;
  auto home = FindAll(ZKUserInfo::my.Units,
                      [](auto& unit) { return !ZKUserInfo::my.agitData->CheckExpeditionInProgressUnit(unit.UnitID); });
  // Both keys are negated to put the largest first: points decide, then rarity. Units with
  // (points, rarity) of (50, 3), (80, 2) and (50, 4) come out as 80, then 50 with rarity 4, then
  // 50 with rarity 3. AutoSelect relies on this order.
  auto best = SortedByKey(home, [&](auto& unit) {
    return std::pair(-DataManager::GetAgitExpeditionUnitPoint(unit, request->recommendUnitGroupID),
                     -int(DataManager::GetUnitRarity(unit.UnitID)));
  });
  free_.assign(best.begin(), best.end());
  chosen_.clear();
  for (auto* list : {&waitingUnitListScrollView, &selectedUnitListScrollView}) {
    (*list)->SetItemList(free_);
    for (auto& card : (*list)->GetItem()) card->SetBonusScoreGroupID(request->recommendUnitGroupID);
  }
  UpdateUI();
}

bool AgitExpeditionUnitSelectUI::Chosen(const UnitData& unit) const {
  return std::any_of(chosen_.begin(), chosen_.end(), [&](auto& one) { return one->UnitID == unit.UnitID; });
}
std::int64_t AgitExpeditionUnitSelectUI::Points() const {
  std::int64_t sum = 0;
  for (auto& unit : chosen_) sum += DataManager::GetAgitExpeditionUnitPoint(*unit, info_->recommendUnitGroupID);
  return sum;
}
// Either limit is enough. With room for 3 and a goal of 100 points, two units worth 60 and 45 make
// 105, so a third is refused.
bool AgitExpeditionUnitSelectUI::Full() const {
  return int(chosen_.size()) >= most_ || Points() >= info_->expeditionMaxPoint;
}

// Both lists hold all units: each is seen on the side where it is.
void AgitExpeditionUnitSelectUI::UpdateUI() {
  for (auto& card : waitingUnitListScrollView->GetItem()) card->node().SetActive(!Chosen(*card->Info));
  for (auto& card : selectedUnitListScrollView->GetItem()) card->node().SetActive(Chosen(*card->Info));
  // With nobody at home both sizes are 0, so both notes for an empty list show.
  noneWaitingListObj->SetActive(chosen_.size() == free_.size());
  noneSelectedListObj->SetActive(chosen_.empty());
  selectUnitCountText->SetText(int(chosen_.size()), most_);
  startBtn->interactable = !chosen_.empty();
  for (auto& portrait : portraits_)
    portrait->Select(std::any_of(chosen_.begin(), chosen_.end(),
                                 [&](auto& unit) { return unit->UnitID == portrait->unitID; }));
  auto chance = Expeditions::BonusChance(Points(), info_->expeditionMaxPoint);
  pointText->SetText(Points(), info_->expeditionMaxPoint);
  percentageText->SetText(chance * 100);
  Tweens::Fill(*gaugeRect, chance, 0.2f);
  // The handle travels the gauge's width less its own. With a gauge of 400 and a handle of 40 the
  // way is 360, and a chance of 0.5 moves it to 180. It takes as long as the fill, so the two move
  // together.
  float way = gaugeRect->node().rect()->Width() - handleRect->rect()->Width();
  Tweens::AnchoredX(*handleRect->rect(), chance * way, 0.2f);
}

// Checks neither room nor duplicates and redraws nothing; that is left to the callers. A click
// can't take a unit twice, because its waiting card is hidden once it is chosen.
void AgitExpeditionUnitSelectUI::Take(const Ref<UnitData>& unit) { chosen_.push_back(unit); }
void AgitExpeditionUnitSelectUI::TakeByHand(const Ref<UnitData>& unit) {
  // The count is tested first, so when both limits are reached the player hears that no more units
  // may go.
  if (Full()) return ShowPush(int(chosen_.size()) >= most_ ? NoMoreUnits : BonusIsCertain, PushState::DOWN);
  Take(unit);
  UpdateUI();
}
void AgitExpeditionUnitSelectUI::Return(const Ref<UnitData>& unit) {
  std::erase_if(chosen_, [&](auto& one) { return one->UnitID == unit->UnitID; });
  UpdateUI();
}
// Adds to what was chosen by hand instead of replacing it. With a goal of 80 and units worth 50,
// 40 and 30, it takes 50 and 40; if 30 was already chosen, it adds 50 and stops at 80.
void AgitExpeditionUnitSelectUI::AutoSelect() {
  if (free_.empty()) return ShowPush(EverybodyAway, PushState::DOWN);
  for (auto& unit : free_) {
    if (Full()) break;
    if (!Chosen(*unit)) Take(unit);
  }
  UpdateUI();
}

void AgitExpeditionUnitSelectUI::Confirm() {
  if (chosen_.empty()) return;
  // The first one chosen acts as leader. The panel may be gone when the popup answers, hence the
  // handle; the units are read from chosen_ only then.
  AskToSend(*info_, chosen_[0]->UnitID, Points(), [self = Handle<AgitExpeditionUnitSelectUI>(this)] {
    if (!self) return;
    auto units = List<std::int32_t>::Empty();
    for (auto& unit : self->chosen_) units.push_back(unit->UnitID);
    self->asked_.Send(StartAgitExpeditionReq(self->info_->expeditionIndex, units));
  });
}

// A single one ----------------------------------------------------------------------------------

void AgitExpeditionRoomSelectUI::Start() {
  closeBtn->clicked.SubscribeFirst(1, this, [this] { node().SetActive(false); });
  scrollView->OnItemClick.Subscribe(this, [this](Card* card) {
    // The unit's number is copied into the callback, which therefore doesn't need the card to stay
    // as it is.
    AskToSend(*info_, card->Info->UnitID, card->points,
              [self = Handle<AgitExpeditionRoomSelectUI>(this), unit = card->Info->UnitID] {
                if (self) self->asked_.Send(StartAgitExpeditionReq(self->info_->expeditionIndex, {unit}));
              });
  });
}
// Offers units that are placed in the house and not away. Placed objects carry an item number,
// from which the unit's own number is taken for the comparison. The units keep their order here,
// with no sorting by points.
void AgitExpeditionRoomSelectUI::Init(const Ref<Expeditions::Record>& request) {
  info_ = request;
  auto living = House().Placed(Defines::AgitObjectType::Unit);
  auto home = FindAll(ZKUserInfo::my.Units, [&](auto& unit) {
    return !House().CheckExpeditionInProgressUnit(unit.UnitID) &&
           Has(living, [&](auto& one) { return ExtendedHelper::GetItemType2ID(one.objectUID) == unit.UnitID; });
  });
  scrollView->SetItemList(home);
  for (auto& card : scrollView->GetItem()) card->SetBonusScoreGroupID(request->recommendUnitGroupID);
  noneUnitObj->SetActive(home.empty());
}

static const Registered<Card> card("AgitExpeditionUnitSelectScrollViewItem");
static const Registered<AgitExpeditionUnitSelectScrollView> list("AgitExpeditionUnitSelectScrollView");
static const Registered<AgitExpeditionUnitSelectUI> panel("AgitExpeditionUnitSelectUI");
static const Registered<AgitExpeditionRoomSelectUI> single("AgitExpeditionRoomSelectUI");
