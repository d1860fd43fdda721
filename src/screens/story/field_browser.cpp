/*
 * Lets the player pick a chapter, then one of its fields, and enter it. Choices flow one way:
 * selectChapter fills the list of fields and forces its first entry into selectField, which marks
 * the item and updates the detail panel. The panel keeps the field's ID until the enter button
 * stores it as the chosen SharedField and opens the connection popup. A field counts as unlocked
 * once its story stage is cleared.
 */
#include "screens/story/field_browser.hpp"

#include "state/icons.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "state/story/story_run.hpp"
#include "ui/menu/menu_button.hpp"

constexpr int FinishStoryFirst = 18879, HardLabel = 14397;

void FieldChapterItem::Init(int chapter) {
  chapterID = chapter;
  chapterIDText->SetText(chapter);
  lockObj->SetActive(false);
  // An entry whose chapter has no row hides itself.
  node().SetActive(bool(DataManager::GetChapterInfo(chapter)));
}

// Fields --------------------------------------------------------------------------------------------

void SubFieldScrollViewItem::Init(const Ref<SubstoryinfoScript>& stage, int) {
  info = stage;
  for (auto* title : {&noneTitle, &selectTitle}) if (*title) (*title)->SetStringID(stage->title);
  // More than a picture: GetLock reads this node's state, and the press handler ignores the item
  // while it is active.
  lockObj->SetActive(!ZKUserInfo::IsClearDungeon(stage->subStoryUID));
  lockText->SetStringID(FinishStoryFirst);
}
void SubFieldScrollViewItem::Select(bool chosen) {
  // Runs for each item at each change of the choice. Without this test the animation would start
  // again on an item that is already chosen.
  if (selectObj->ActiveSelf() == chosen) return;
  selectObj->SetActive(chosen);
  if (chosen && selectAnimation) selectAnimation->StartPlay();
}

void SubFieldScrollView::Awake() {
  BaseScrollView::Awake();
  selectField.Watch(this, [this](const Ref<SubstoryinfoScript>& field) {
    // Compared by ID, not by reference. An empty field clears the mark from all items.
    for (auto& item : GetItem()) item->Select(field && item->info->subStoryUID == field->subStoryUID);
  });
}
void SubFieldScrollView::InitFirstItem(SubFieldScrollViewItem& item) {
  // item.info is read at the press, so the handler stays right after Init has given the item
  // another stage.
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] {
    if (!item.GetLock()) selectField.Set(item.info);
  });
}

void FieldDetailUI::UpdateUI(std::int64_t storyUid, int field) {
  fieldID = field;
  // Field 7 loads the picture mainmission_field_m_7.
  Run(Icons::Show(mapImage, Icons::Named("ui/scene/mainmission", "mainmission_field_m_{}", field)));
  // Needed besides the item's lock, because ShowChapter chooses the first field without asking
  // whether it is locked.
  enterBtn->interactable = ZKUserInfo::IsClearDungeon(storyUid);
}
void FieldDetailUI::Start() {
  enterBtn->clicked.SubscribeFirst(3, this, [this] {
    // Stored before the popup opens, so that the choice is in place by then.
    Chosen<SharedField> = {fieldID};
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupConnectDedicated);
  });
}

// The screen ----------------------------------------------------------------------------------------

void PopupFieldUI::Start() {
  if (backBtn) backBtn->clicked.Subscribe(this, [this] { Close(); });
  titleDifficult->SetStringID(HardLabel);
  chapters_.Clear();
  auto all = DataManager::GetChapterInfoAllList();
  // Highest number first: chapters 1, 2, 3 are listed as 3, 2, 1.
  std::ranges::stable_sort(all, std::greater<>(), [](auto& chapter) { return chapter->chapterID; });
  for (auto& chapter : all) {
    auto& item = chapters_.Add();
    item.Init(chapter->chapterID);
    item.button->clicked.Subscribe(this, [this, id = chapter->chapterID] { selectChapter.Set(id); });
    listChapter.push_back(&item);
  }
  // Wired before selectChapter is watched, because the first ShowChapter already forces a field
  // that the detail panel has to receive.
  subFieldScrollView->selectField.Watch(this, [this](const Ref<SubstoryinfoScript>& field) {
    detailUI->node().SetActive(bool(field));
    if (field) detailUI->UpdateUI(field->subStoryUID, field->fieldID);
  });
  selectChapter.Watch(this, [this](int chapter) { ShowChapter(chapter); });
  if (sr) sr->SetVerticalPosition(0);        // the first chapter stands last
}

void PopupFieldUI::ShowChapter(int chapter) {
  for (auto& item : listChapter) if (item->selectObj) item->selectObj->SetActive(item->chapterID == chapter);
  if (auto row = DataManager::GetChapterInfo(chapter)) chapterTitle->SetStringID(row->chapterNameStringID);
  std::vector<Ref<SubstoryinfoScript>> fields;
  // A fieldID of -1 marks a stage without a field. Stages that share a field each keep their own
  // entry.
  for (auto& stage : DataManager::GetSubStoryList(1, chapter)) if (stage->fieldID != -1) fields.push_back(stage);
  subFieldScrollView->SetItemList(fields);
  // Comes after the list is filled, so that the new items can be marked. Forced to refresh the
  // marks and details for the new list; without fields the empty value hides the detail panel.
  subFieldScrollView->selectField.Force(fields.empty() ? nullptr : fields[0]);
}

static const Registered<FieldChapterItem> chapter("FieldChapterItem");
static const Registered<SubFieldScrollViewItem> item("SubFieldScrollViewItem");
static const Registered<SubFieldScrollView> list("SubFieldScrollView");
static const Registered<FieldDetailUI> detail("FieldDetailUI");
static const RegisteredPopup<PopupFieldUI> popup("PopupFieldUI");

static const MenuRow fields(
    "FieldBtn",
    {.menu = Menu::Story, .place = 20, .text = 944065, .icon = "⛰", .press = Opens(Define::EPOPUP_TYPE::PopupFieldUI)});
