/*
 * Draws the places for friendship skills and the list they are filled from. FriendShipSkillSlotUI
 * is told what to do by its owner, while FriendShipSkillUI follows the editor's values: a new
 * party reloads the skill and then the marks, a newly chosen place moves only the marks. The list
 * publishes a learnt skill through selectSkill and wears nothing itself; for one not learnt it
 * offers the way to the unit's growth popup. Taking a skill off goes through the editor's
 * WearSkill.
 */
#include "screens/party/party_skills.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/zelv_setting.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/stats.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/party/party_skills.hpp"
#include "state/units/levels.hpp"
#include "state/units/skills.hpp"
#include "state/units/units.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/skill_icon.hpp"

using namespace Defines;

constexpr int FriendshipSkillTitle = 16675;

static const Registered<FriendShipSkillSlotUI> slot("FriendShipSkillSlotUI");
static const Registered<FriendShipSkillUI> place("FriendShipSkillUI");
static const Registered<FriendShipSkillScrollViewItem> item("FriendShipSkillScrollViewItem");
static const Registered<FriendShipSkillScrollView> list("FriendShipSkillScrollView");

// A place ---------------------------------------------------------------------------------------

int SkillSlotName(ZubEquipSkillSlot slot) {
  // Each place that can be named needs a line here. Callers must pass one of these seven; the
  // value for no place has no title.
  static constexpr std::pair<ZubEquipSkillSlot, int> titles[] = {
      {ZubEquipSkillSlot::activeSkill1, 16548}, {ZubEquipSkillSlot::activeSkill2, 16549},
      {ZubEquipSkillSlot::activeSkill3, 21572}, {ZubEquipSkillSlot::activeSkill4, 21573},
      {ZubEquipSkillSlot::activeSkill5, 21574}, {ZubEquipSkillSlot::passiveSkill1, 16546},
      {ZubEquipSkillSlot::passiveSkill2, 16547}};
  return std::ranges::find(titles, slot, &std::pair<ZubEquipSkillSlot, int>::first)->second;
}

void ShowSkillSlotOpens(int level) {
  constexpr int OpensAt = 21558;
  ShowPush(Format(Managers::String().GetString(OpensAt), level));
}

void FriendShipSkillSlotUI::ShowLock() {
  auto row = Tables().FriendshipSkillSlotOpen.Find(&FriendshipSkillSlotOpenScript::zubequipSlot, slotID.value);
  openLevel_ = row ? row->openLevel : 0;
  // The level itself already opens the place: with openLevel 30 a player of level 30 is let in.
  // Without a row the place stays locked and shows level 0.
  open_ = row && ZKUserInfo::GetUserLevel() >= openLevel_;
  lockObj->SetActive(!open_);
  lockText->SetText(openLevel_);
}
// ShowLock has to come first: while open_ is false, InterractOff returns at once and would leave
// old swap and remove marks standing.
void FriendShipSkillSlotUI::Init(int zubID, PartyType party) {
  DeSelect();
  InterractOff();
  int skill = ZKUserInfo::GetZubEquipSkill(zubID, slotID, party);
  // Skill 0 means an empty place, and skill_ is then null; the marks below test that pointer.
  skill_ = skill ? Tables().Skillinfo.Find(&SkillinfoScript::skillID, skill) : nullptr;
  skillObj->SetActive(bool(skill_));
  if (skill_) ShowFriendshipSkill(*skill_, skillIcon, regionIcon, "b");
}
void FriendShipSkillSlotUI::Select() {
  // An empty place can be chosen too, but has nothing to remove.
  removeBtn->node().SetActive(bool(skill_));
  selectObj->SetActive(true);
}
void FriendShipSkillSlotUI::InterractOn() {
  if (!open_) return;
  // Removing belongs to the chosen place alone, so it is hidden while this one is offered for an
  // exchange.
  removeBtn->node().SetActive(false);
  swapObj->SetActive(bool(skill_));
}
void FriendShipSkillSlotUI::InterractOff() {
  if (!open_) return;
  removeBtn->node().SetActive(false);
  swapObj->SetActive(false);
}
bool FriendShipSkillSlotUI::SameKind(const FriendShipSkillSlotUI& other) const {
  // Compares the places, not the skills in them, so two empty ones can be of the same kind.
  return ExtendedHelper::GetSkillType(slotID) == ExtendedHelper::GetSkillType(other.slotID);
}

static bool HasSkillBook(int skillID) {
  // A book is an item whose number is built from the skill's id; owning one is enough.
  return ZKUserInfo::GetResourceValue(ExtendedHelper::GetItemTypeNum(ItemType::SkillBook, 0, skillID)) > 0;
}

void FriendShipSkillUI::Awake() {
  auto row = Tables().FriendshipSkillSlotOpen.Find(&FriendshipSkillSlotOpenScript::zubequipSlot, index.value);
  // A place without a row is hidden altogether, and open_ stays false, so no marks are drawn for
  // it.
  if (!row) return node().SetActive(false);
  openLevel_ = row->openLevel;
  open_ = ZKUserInfo::GetUserLevel() >= openLevel_;
  skillLockObj->SetActive(!open_);
  skillLockText->SetText(openLevel_);
}
// The handlers keep a reference to the editor, which therefore has to outlive them.
void FriendShipSkillUI::Init(IPopupPartyManage& editor) {
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &editor] {
    if (open_) editor.selectFriendShipSkillSlot.Set(index);
    else ShowSkillSlotOpens(openLevel_);
  });
  removeBtn->clicked.Subscribe(this, [this, &editor] { editor.WearSkill(index, 0); });
  editor.selectParty.Watch(this, [this, &editor](PartyType party) {
    // The skill comes before the marks, because ShowMarks reads skill_ to tell a filled place from
    // an empty one.
    ShowParty(party);
    ShowMarks(editor.selectFriendShipSkillSlot);
  });
  editor.selectFriendShipSkillSlot.Changed().Subscribe(this, [this](ZubEquipSkillSlot chosen) { ShowMarks(chosen); });
}
void FriendShipSkillUI::ShowParty(PartyType party) {
  int zub = ZKUserInfo::GetPartyZubUnitID(party);
  // A party without a Zub unit gives -1; it is treated like an empty place, without asking for a
  // skill.
  int skill = zub == -1 ? 0 : ZKUserInfo::GetZubEquipSkill(zub, index, party);
  skill_ = skill ? Tables().Skillinfo.Find(&SkillinfoScript::skillID, skill) : nullptr;
  skillObj->SetActive(bool(skill_));
  addObj->SetActive(!skill_);
  if (skill_) ShowFriendshipSkill(*skill_, profile, regionIcon, "b");
}
void FriendShipSkillUI::ShowMarks(ZubEquipSkillSlot chosen) {
  // At most one of the two holds, and neither when no place is chosen or this one is locked. With
  // activeSkill1 chosen, that place gets the select mark, another open one gets swap if it is
  // filled and equip if it is empty.
  bool here = open_ && chosen == index, other = open_ && !here && chosen != ZubEquipSkillSlot();
  selectObj->SetActive(here);
  removeBtn->node().SetActive(here && skill_);
  skillUpAbleObj->SetActive(here && skill_ && HasSkillBook(skill_->skillID));
  skillSwapObj->SetActive(other && skill_);
  skillEquipObj->SetActive(other && !skill_);
}

// A skill to choose -----------------------------------------------------------------------------

void FriendShipSkillScrollViewItem::Start() {
  // Only a skill not yet learnt shows a book, so the others need no new look at the player's
  // items.
  Managers::Server().Events().OnUnitFriendshipGradeUpAck.Subscribe(this, [this](auto&&...) { if (bDark) ShowBook(); });
}
void FriendShipSkillScrollViewItem::Init(const Ref<SkillinfoScript>& skill, int) {
  constexpr int Level = 21569, NotLearnt = 21568;
  const Color grey(0.5f, 0.5f, 0.5f, 1);
  infoScript = skill;
  auto learnt = ZKUserInfo::GetSkillDataInfo(skill->skillID);
  int level = learnt ? learnt->skillLevel : 0;
  // A skill without data and one at level 0 count alike as not learnt.
  bDark = level == 0;
  ShowFriendshipSkill(*skill, profile, regionIcon, "a");
  Run(Icons::GetBattleSkillBackIconImage(frame, skill->skillType, Define::IconFrameDependUIType::PartyInfoUI));
  // Both cases are set, so an item filled anew with a learnt skill loses the grey.
  profile->material = bDark ? Material::Gray() : nullptr;
  lockImg->node().SetActive(bDark);
  ShowBook();
  titleText->SetStringID(skill->nameID, bDark ? grey : ZelvSetting::Instance().CREAM);
  titleDesc->SetColor(bDark ? grey : Color());
  titleDesc->SetPlain(GameTexts::GetSkillDesc(
      skill->descID, Tables().UnitSkillArg.All(&UnitSkillArgScript::skillID, skill->skillID), level, 0));
  levelText->SetStringID(bDark ? NotLearnt : Level, bDark ? Color(1, 0, 0, 1) : Color());
  if (!bDark) levelText->SetText(level);
  // The list's selectSkill puts the mark back on; filling an item always begins without it.
  selectObj->SetActive(false);
}
void FriendShipSkillScrollViewItem::ShowBook() {
  skillUpAbleObj->SetActive(bDark && HasSkillBook(infoScript->skillID));
}

// The list --------------------------------------------------------------------------------------

void FriendShipSkillScrollView::Start() {
  selectSkill.Watch(this, [this](int skill) {
    // Goes through all items, so the mark of the former choice goes out in the same pass.
    for (auto& item : GetItem()) item->selectObj->SetActive(item->infoScript->skillID == skill);
  });
}
void FriendShipSkillScrollView::SetEquip(const std::vector<int>& skills) {
  // Items whose skill is not among those given lose their mark, so the full set has to be passed
  // each time.
  for (auto& item : GetItem()) item->equipedSkillObj->SetActive(std::ranges::count(skills, item->infoScript->skillID));
}
void FriendShipSkillScrollView::InitFirstItem(FriendShipSkillScrollViewItem& item) {
  constexpr int GoAndImprove = 27335, GoAndLearn = 17526;
  // The item is captured by reference and its infoScript read at the touch, so the handler acts on
  // the skill shown then, not on the one from the first filling.
  item.friendShipMoveBtn->clicked.Subscribe(this, [this, &item] { Run(OfferGrowth(GoAndImprove, item.infoScript)); });
  item.node().GetOrAdd<Button>().clicked.SubscribeFirst(1, this, [this, &item] {
    if (item.bDark) Run(OfferGrowth(GoAndLearn, item.infoScript));
    else selectSkill.Force(item.infoScript->skillID);        // also again, after a refusal
  });
}
// The skill is held by value: the coroutine waits for an answer, and the item may show another
// skill by then.
Task<> FriendShipSkillScrollView::OfferGrowth(int text, Ref<SkillinfoScript> skill) {
  auto question = New<PBYesNo>();
  question->strName = FriendshipSkillTitle;
  question->strDesc = Managers::String().GetString(text);
  if (co_await Ask(question) != Answer::Yes) co_return;
  // Looked up after the answer, from the party chosen at that moment. editor_ must have been set
  // by Init.
  int zub = ZKUserInfo::GetPartyZubUnitID(editor_->selectParty);
  // Without a Zub unit in the party, or an owner for the skill, there is nowhere to lead the
  // player and nothing opens.
  if (zub == -1 || !DataManager::GetSkillOwner(*skill)) co_return;
  auto growth = New<PBUnitInfo>();
  growth->unitID = zub;
  // Opens the popup on its growth page with this skill already chosen.
  growth->firstState = PopupUnitInfo_ESTATE::SKILL_GROW_UP;
  growth->selectSkillID = skill->skillID;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupUnitInfo, growth);
}
