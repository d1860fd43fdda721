/*
 * Runs three panels for one pet: affection levels, timed boosts and taking spare pets apart.
 * ShowUI stores the pet in Info and calls the panel's own UpdateUI, while a null pet hides the
 * panel. Requests go through each panel's guard, and the helpers of PetPanel look up the pet's
 * row, the owned item and the cost from Info. That is why Info must be set before any of them is
 * called.
 */
#include "screens/pets/pet_growth.hpp"

#include "core/notices.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "state/clock.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "tables/sorted.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

constexpr int AskLetGo = 49789, PetsLetGo = 49790;

int PetPanel::PetID() const { return ExtendedHelper::GetItemType3ID(Info->ItemType); }
Ref<ItemData> PetPanel::Owned() const { return ZKUserInfo::GetItemDataByItemType(Info->ItemType); }
Ref<PetInfoScript> PetPanel::Row() const { return Tables().PetInfo.Find(&PetInfoScript::petID, PetID()); }
void PetPanel::ShowUI(const Ref<ItemInfoScript>& pet) {
  // Handlers that run on a timer or on changed data test Info, since it is null while the panel is
  // hidden.
  node().SetActive(bool(pet));
  Info = pet;
  if (pet) UpdateUI();
}
bool PetPanel::ShowCost(EquipAdvanceMaterialCountUI& cost, std::int64_t item, std::int64_t count) {
  auto held = ZKUserInfo::GetResourceValue(item);
  // The shown amount stops at the price: 30 held for a price of 20 shows 20 and can be paid, 5
  // held shows 5 and cannot.
  cost.Init(item, count, std::min(held, count));
  cost.NotUseClearBtn();
  return held >= count;
}

// Affection -------------------------------------------------------------------------------------

void PetAffectionUI::Start() {
  useBtn->clicked.SubscribeFirst(
      1, this, [this] { asked_.Send(PetAffectionLevelUpReq(PetID())); });  // its answer celebrates
  listBtnlistBtn->clicked.SubscribeFirst(0.5, this, [this] { ShowStatList(); });
  closeListBtn->clicked.Subscribe(this, [this] { statListPopup->SetActive(false); });
  // Affection level and material both come from the user's data, so the panel follows changes
  // there instead of waiting for its own request.
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { if (Info) UpdateUI(); });
}
void PetAffectionUI::UpdateUI() {
  // A pet that is not owned counts as level 0. At level 3 the row for level 4 is sought, and
  // finding none means the top is reached.
  int level = Owned() ? Owned()->enhance : 0;
  auto next = Tables().PetaffectionStat.Find(&PetaffectionStatScript::petID, PetID(),
                                             [=](auto& row) { return row.affectionLevel == level + 1; });
  notMaxLevelObj->SetActive(bool(next));
  maxLevelObj->SetActive(!next);
  // The test of next stands first, so the cost is neither read nor drawn at the top level.
  useBtn->interactable = next && ShowCost(*requireMaterial, next->LevelUpMaterialType, next->LevelUpMaterialValue);
  if (!next) return;
  curLevel->SetText(level);
  resultLevel->SetText(level + 1);
  newStat->Init(next->statType, next->statVal);
}
void PetAffectionUI::ShowStatList() {
  statListPopup->SetActive(true);
  // Old copies go first, or each opening would add the list again.
  stats_.Clear();
  auto levels = Tables().PetaffectionStat.All(&PetaffectionStatScript::petID, PetID());
  for (auto& level : DataManager::SortedBy(&PetaffectionStatScript::affectionLevel, levels))
    stats_.Add().Init(*level, Owned() ? Owned()->enhance : 0);
}

// Boost -----------------------------------------------------------------------------------------

void PetBoostStat::Init(const PetStatScript& stat) {
  stat1TitleText->SetPlain(GameTexts::GetStatTypeString(stat.statType));
  stat1ValueText->SetPlain(GameTexts::GetStatValueToString(stat.statType, stat.statVal));
  stat1OffsetText->SetPlain(GameTexts::GetStatValueToString(stat.statType, stat.enhancestatVal));
}
void PetBoostUI::Start() {
  boostBtn->clicked.SubscribeFirst(1, this, [this] { Run(Boost()); });
  // The remaining time runs down without any new data, so it is redrawn regularly; the stat list
  // is left alone.
  Every(1, this, [this] { if (Info) ShowTimeAndCost(); });
}
void PetBoostUI::UpdateUI() {
  auto row = Row();
  if (!row) return;
  stats_.Clear();
  for (auto& stat : DataManager::SortedBy(&PetStatScript::rarity, DataManager::GetPetStatList(row->statGroup)))
    if (stat->rarity <= Info->rarity && stat->statType != EStatType::OPEN_PET_EQUIP_GEM) stats_.Add().Init(*stat);
  ShowTimeAndCost();
}
void PetBoostUI::ShowTimeAndCost() {
  auto row = Row();
  if (!row) return;
  auto boost = ZKUserInfo::GetPetEquipJewelData(PetID());
  auto now = ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  // A boost that has run out counts as zero, so the next one starts from now. With 10 minutes left
  // and 60 per boost, the texts read 0:10:00 and 1:10:00.
  auto left = boost ? std::max(boost->boostTime - now, TimeSpan()) : TimeSpan();
  auto then = left + TimeSpan::Minutes(row->enhanceMinuteTime);
  // Total hours are used so that times beyond a day stay whole: 25 hours show as 25, not 1.
  curTime->SetText(int(left.TotalHours()), left.Minutes(), left.Seconds());
  addTime->SetText(int(then.TotalHours()), then.Minutes(), then.Seconds());
  boostBtn->interactable = ShowCost(*requireMaterial, row->StatBoostItemType, row->StatBoostItemValue);
}
// The sum must stay below the limit. With a limit of 1440 and 60 per boost, 1379 minutes left
// allow another and 1380 do not. Without a boost record the limit isn't checked.
bool PetBoostUI::TakesMore() const {
  auto boost = ZKUserInfo::GetPetEquipJewelData(PetID());
  if (!boost) return true;
  auto now = ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  return (boost->boostTime - now).TotalMinutes() + Row()->enhanceMinuteTime <
         double(DataManager::GetConstValue(ConstDefType::MaxPetStatBoostMinute));
}
Task<> PetBoostUI::Boost() {
  constexpr int LongEnough = 49816, Boosted = 49831;
  // The button depends on the cost alone, so the time limit is checked here and explained by a
  // message.
  if (!TakesMore()) co_return ShowPush(LongEnough, PushState::DOWN);
  // Taken before the wait, so the result shows the pet that was boosted even if another is chosen
  // meanwhile.
  auto pet = Owned();
  if (co_await asked_.Send(PetStatBoostReq(PetID())) != Errors::S_OK) co_return;
  auto result = New<PBEquipItemResult>();
  result->type = Define::EEQUIP_RESULT_TYPE::SUCCESS;
  result->resultItem = pet;
  result->noticeStringID2 = Boosted;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupEquipItemResult, result);
}

// Taking apart ----------------------------------------------------------------------------------

Task<bool> AskBeforeDecomposing() {
  auto question = New<PBYesNo>();
  question->strName = PetsLetGo;
  question->strDesc = Managers::String().GetString(AskLetGo);
  // Any answer but Yes counts as a refusal.
  co_return co_await Ask(question) == Answer::Yes;
}

void PetDecomposeUI::Start() {
  minBtn->clicked.Subscribe(this, [this] { count.Set(1); });
  maxBtn->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
  decomposeBtn->clicked.SubscribeFirst(1, this, [this] { Run(Decompose()); });
}
void PetDecomposeUI::UpdateUI() {
  rewards_.Clear();
  for (auto& row : Tables().PetDecomposition.All(&PetDecompositionScript::petID, PetID()))
    rewards_.Add().Init(row->itemType, row->itemCount);
  auto most = [this]() -> std::int64_t {
    constexpr std::int64_t AtOnce = 100;
    // At most 100 go at once: 250 spare give 100, 30 give 30, and no pet gives 0.
    return Info && Owned() ? std::min(ExtendedHelper::GetAvailableCount(*Owned()), AtOnce) : 0;
  };
  // At 0 the minus and decompose buttons are off; at the most, plus and max are. The min button
  // needs 2 or more, since at 1 it would change nothing.
  count.Offer(0, most, [this](int chosen) {
    for (auto* button : {&count.minus, &decomposeBtn}) (*button)->interactable = chosen > 0;
    for (auto* button : {&count.plus, &maxBtn}) (*button)->interactable = chosen < count.Most();
    minBtn->interactable = chosen > 1;
    itemCountTxt->SetText(chosen, count.Most());
  });
}
Task<> PetDecomposeUI::Decompose() {
  // Read before the question, so the request carries the pet and number the player pressed for,
  // whatever changes while he decides.
  int pet = PetID(), spare = count.Count();
  if (!co_await AskBeforeDecomposing()) co_return;
  // Only success resets the count; after a refusal it stays for another try.
  if (co_await asked_.Send(PetDecompositionReq(pet, spare)) == Errors::S_OK) count.Set(0);
}

static const Registered<PetAffectionUI> affection("PetAffectionUI");
static const Registered<PetBoostStat> boostStat("PetBoostStat");
static const Registered<PetBoostUI> boost("PetBoostUI");
static const Registered<PetDecomposeUI> decompose("PetDecomposeUI");
