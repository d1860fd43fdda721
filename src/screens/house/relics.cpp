/*
 * Puts relics on the places of the house, works out what each row of three gives, and gathers the
 * materials for fusion. AgitRoomRelicEquipUI draws the places first and then hands each full row
 * to its title, which reads the relics back from them. A relic picked in the list is offered to
 * all places, and those it fits show a button to mount it. Mounting, removing and fusing only send
 * a request here; the places and materials are drawn from new data when Init is called again.
 */
#include "screens/house/relics.hpp"

#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/house/agit.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "tables/constants.hpp"
#include "ui/text/game_texts.hpp"

using Defines::ItemRarity;

constexpr int ChooseFourRelics = 22329;

// Rows count from 1, so 2 means that rows 1 and 2 are open and 3 is locked. A level without an
// entry opens none.
static int OpenRows() {
  auto open = DataManager::GetAgitSlotInfo(ZKUserInfo::my.agitData->agitData->agitLevel);
  return open ? open->slot : 0;
}

// Places ----------------------------------------------------------------------------------------

void AgitRelicInfoSlot::Start() {
  removeBtn->clicked.Subscribe(this, [this] {
    if (place_) asked_.Send(ReleseAgitRelicReq(place_->slotType, place_->slotIndex));
  });
  equipBtn->clicked.Subscribe(this, [this] { Mount(); });
}
void AgitRelicInfoSlot::Init(int row, int kind) {
  place_ = Find(ZKUserInfo::my.agitData->agitRelic, &AgitRelic::slotType, row, &AgitRelic::slotIndex, kind);
  auto item = place_ && place_->itemUID > 0 ? ZKUserInfo::GetItemInfo(place_->itemUID) : nullptr;
  relic_ = item ? DataManager::GetItemInfoScriptData(item->ItemType) : nullptr;
  locked_ = row > OpenRows();
  lockObj->SetActive(locked_);
  equipObj->SetActive(bool(relic_));
  emptyObj->SetActive(!relic_);
  removeBtn->node().SetActive(bool(relic_));
  if (!relic_) return;
  relicName->SetStringID(relic_->nameID, GameTexts::GetEquipItemRarityToStringColor(int(relic_->rarity)));
  relicIcon->Init(relic_->ItemType, true, Define::AgitRelicResult::None);
}
void AgitRelicInfoSlot::OnMount(std::int64_t uid, std::int64_t itemType) {
  // The kind of the place must be the one that the relic's type asks for. uid is tested first, so
  // OffMount, which passes -1, ends there: offered_ becomes -1 and the button goes away.
  bool fits = uid > 0 && !locked_ && place_ && place_->slotIndex == DataManager::GetRelicSlotType(itemType);
  offered_ = fits ? uid : -1;
  equipBtn->node().SetActive(fits);
}
void AgitRelicInfoSlot::Mount() {
  if (!place_ || offered_ < 1) return;
  // The uid is copied, as offered_ may change while the question is open, and the place is held by
  // a handle, as it may be gone by the answer.
  auto mount = [self = Handle<AgitRelicInfoSlot>(this), uid = offered_] {
    if (self) self->asked_.Send(MountAgitRelicReq(self->place_->slotType, self->place_->slotIndex, uid));
  };
  if (!relic_) return mount();
  auto question = New<PBAgitRelicChangeUI>();
  question->relicItemType = relic_->ItemType;
  question->subjectYes = mount;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupAgitRelicChangeUI, question);
}

void AgitRelicInfoSlot::ShowSetEffect(const std::string& name) {
  // A redraw passes the same name again; returning here keeps the effect running instead of
  // loading it anew.
  if (name == setEffect_) return;
  setEffect_ = name;
  if (shining_) shining_->Destroy();
  if (!name.empty()) Run(AddSetEffect(name));
}
Task<> AgitRelicInfoSlot::AddSetEffect(std::string name) {
  auto effect = co_await Managers::Resource().Instantiate("ui_effect/agit", name, setEffectParent);
  // By the time it is loaded the row may want another effect, or none. With A, none, A in quick
  // succession two loads of A are under way: the first to arrive stays, and shining_ tells the
  // second to go.
  if (effect && (shining_ || name != setEffect_)) effect->Destroy();  // it came late
  else shining_ = effect;
}

// Three relics of one set count as the least rare of them, and as no more than legendary.
void AgitRoomRelicSetTitle::Init(int row, const std::vector<AgitRelicInfoSlot*>& places) {
  bool open = row <= OpenRows();
  lockObj->SetActive(!open);
  if (auto needs = Tables().AgitRelicSlotInfo.Find(&AgitRelicSlotInfoScript::slot, row))
    lockSet->SetText(needs->openAgitLevel);
  auto first = places[0]->Relic();
  auto rarity = ItemRarity::Legend;
  bool complete = open && first && first->setID > 0;
  for (auto* place : places) {
    auto relic = place->Relic();
    // complete is tested first, so the set of first is not read when the first place is empty. A
    // locked row is never complete, whatever stands in it.
    complete = complete && relic && relic->setID == first->setID;
    if (complete) rarity = std::min(rarity, relic->rarity);
  }
  auto set = complete ? Tables().RelicSetStat.Find(&RelicSetStatScript::setID, first->setID,
                                                   [=](auto& row) { return row.rarity == rarity; })
                      : nullptr;
  emptySetText->SetActive(open && !set);
  for (auto* text : {&setNameText, &setStatNameText, &setStatValueText}) (*text)->node().SetActive(bool(set));
  // Has to come before the return: an empty name is what puts out the effect of a set that was
  // broken up.
  for (auto* place : places) place->ShowSetEffect(set ? set->setEffect.str() : "");
  if (!set) return;
  auto color = rarity == ItemRarity::Normal ? Color() : GameTexts::GetEquipItemRarityToStringColor(int(rarity));
  setNameText->SetStringID(set->setName, GameTexts::GetEquipItemRarityToStringColor(int(rarity)));
  setStatNameText->SetPlain(GameTexts::GetStatTypeString(set->statType));
  setStatValueText->SetPlain(GameTexts::GetStatValueToString(set->statType, set->value));
  setStatNameText->SetColor(color);
  setStatValueText->SetColor(color);
}

void AgitRoomRelicEquipUI::Init() {
  int place = 0;
  std::vector<AgitRelicInfoSlot*> row;
  for (auto& slot : slots) {
    // Both numbers count from 1: the fifth slot has place 4 and gets row 4 / 3 + 1 = 2 and kind 4
    // % 3 + 1 = 2. After the sixth, place is 6, and relicSets[6 / 3 - 1], the second title, gets
    // row 2.
    slot->Init(place / 3 + 1, place % 3 + 1);
    row.push_back(slot.get());
    if (++place % 3) continue;
    relicSets[std::size_t(place / 3 - 1)]->Init(place / 3, row);
    row.clear();
  }
  UnEquipItem();
}
void AgitRoomRelicEquipUI::EquipItem(const ItemData& relic) {
  for (auto& slot : slots) slot->OnMount(relic.ItemUID, relic.ItemType);
}
void AgitRoomRelicEquipUI::UnEquipItem() {
  for (auto& slot : slots) slot->OffMount();
}

void AgitRoomRelicScrollView::Mark(const std::vector<Ref<ItemData>>& chosen) {
  for (auto& item : GetItem())
    item->selectObj->SetActive(std::any_of(chosen.begin(), chosen.end(),
                                           [&](auto& one) { return one->ItemUID == item->info->ItemUID; }));
}

// Fusion ----------------------------------------------------------------------------------------

static ItemRarity RarityOf(const ItemData& relic) { return DataManager::GetItemRarityEnum(relic.ItemType); }

void AgitRoomRelicCombineUI::Start() {
  for (int place = 0; place < int(materialSlotList.size()); ++place)
    materialSlotList[std::size_t(place)]->materialBtn->clicked.Subscribe(this, [this, place] {
      if (auto top = FusionPlace::Top(materials, place)) Toggle(top);
    });
  combineBtn->clicked.SubscribeFirst(0.5, this, [this] { Fuse(); });
  autoSelect->clicked.SubscribeFirst(0.5, this, [this] { AutoSelect(); });
}
void AgitRoomRelicCombineUI::Init(const List<Ref<ItemData>>& relics) {
  relics_ = relics;
  MaterialAllRemove();
}
void AgitRoomRelicCombineUI::MaterialAllRemove() {
  materials.clear();
  Redraw();
}
void AgitRoomRelicCombineUI::Toggle(const Ref<ItemData>& relic) {
  // erase_if returns how many went: anything but 0 means that the relic was chosen before and is
  // now out.
  if (std::erase_if(materials, [&](auto& one) { return one->ItemUID == relic->ItemUID; })) return Redraw();
  // The first material fixes the rarity; taking all of them out frees it again.
  if (!materials.empty() && RarityOf(*materials[0]) != RarityOf(*relic)) return;
  materials.push_back(relic);
  Redraw();
}
void AgitRoomRelicCombineUI::Redraw() {
  combineCount->SetText(int(materials.size() / 4));
  int place = 0;
  for (auto& slot : materialSlotList) slot->Show(materials, place++);
  changed.Fire();
}

// Of the rarity that was begun with, else of the lowest that has enough, as many fours as may be.
void AgitRoomRelicCombineUI::AutoSelect() {
  // The limit is given in fusions of four relics each. With a limit of 10 and 11 relics of one
  // rarity, min(40, 11 / 4 * 4) = 8 are gone through, and 3 stay behind.
  auto most = std::size_t(DataManager::GetConstValue(Defines::ConstDefType::RelicFusionMax)) * 4;
  int from = materials.empty() ? int(ItemRarity::Normal) : int(RarityOf(*materials[0]));
  int to = materials.empty() ? int(ItemRarity::Legend) : from;
  for (int rarity = from; rarity <= to; ++rarity) {
    auto same = FindAll(relics_, [=](auto& relic) { return int(RarityOf(relic)) == rarity; });
    // If no rarity has four, the loop runs out and the choice stays as it was.
    if (same.size() < 4) continue;
    for (std::size_t i = 0; i < std::min(most, same.size() / 4 * 4); ++i)
      if (std::none_of(materials.begin(), materials.end(), [&](auto& one) { return one == same[i]; }))
        materials.push_back(same[i]);
    return Redraw();
  }
}
void AgitRoomRelicCombineUI::Fuse() {
  if (materials.size() < 4) return ShowPush(ChooseFourRelics, 1);
  auto chosen = List<Ref<ItemData>>::Empty();
  for (auto& relic : materials) chosen.push_back(relic);
  // materials is kept after sending; the popup's redraw after the answer empties it through Init.
  asked_.Send(FusionAgitRelicReq(chosen));
}

static const Registered<AgitRelicInfoSlot> slot("AgitRelicInfoSlot");
static const Registered<AgitRoomRelicSetTitle> title("AgitRoomRelicSetTitle");
static const Registered<AgitRoomRelicEquipUI> equip("AgitRoomRelicEquipUI");
static const Registered<AgitRoomRelicScrollViewItem> item("AgitRoomRelicScrollViewItem");
static const Registered<AgitRoomRelicScrollView> list("AgitRoomRelicScrollView");
static const Registered<AgitRoomRelicCombineUI> combine("AgitRoomRelicCombineUI");
