/*
 * Keeps what was said in a cutscene and shows it as a list whose lines can be translated.
 * AddSpeech and AddSubTitle just store entries; the rows are filled from them in
 * SetInitScrollView. A row writes its translated flag into the shared entry, so a row filled later
 * from the same entry asks for the translation again by itself. InitTitle sets the heading once
 * the scene has loaded.
 */
#include "scenes/scenario/log.hpp"

#include "battle/mode.hpp"
#include "battle/scene.hpp"
#include "core/translation.hpp"
#include "core/zelv_setting.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story_places.hpp"
#include "state/user_info.hpp"

// A line ----------------------------------------------------------------------------------------------

static Color ColorOf(SpeechColorIndex index) {
  auto& colors = ZelvSetting::Instance();
  if (index == SpeechColorIndex::Color1) return colors.YELLOW2;
  return index == SpeechColorIndex::Color2 ? colors.ORANGE2 : colors.IVORY;
}

void ScenarioScriptScrollViewItem::Init(const Ref<ScenarioSpeechInfo>& info, int) {
  info_ = info;
  nameText->SetStringID(info->nameId, ColorOf(info->color));
  ShowLine(Managers::String().GetString(info->descId));
  bool possible = Managers::Has<TranslationManager>();
  translateBtn->node().SetActive(possible && !info->translated);
  translateSuccessObj->SetActive(info->translated);
  if (info->translated) Translate();
}

// The text goes in first, as the height is measured from it: with an originHeight of 40, a text 30
// high gives a row of 70.
void ScenarioScriptScrollViewItem::ShowLine(const std::string& text) {
  descText->SetPlain(text);
  node().rect()->SetHeight(originHeight + TextHeight());
}

void ScenarioScriptScrollViewItem::Mark(bool translated) {
  info_->translated = translated;
  translateBtn->node().SetActive(!translated);
  translateSuccessObj->SetActive(translated);
}
// Marks the line before the answer is there, which hides the button while the request runs; an
// empty answer takes the mark back. The handle covers the case that the row is destroyed in the
// meantime.
void ScenarioScriptScrollViewItem::Translate(std::function<void()> shown) {
  Mark(true);
  auto line = Managers::String().GetString(info_->descId);
  Managers::Get<TranslationManager>().HandleTranslate(
      line,
      [self = Handle(this), line, shown](const std::string& translation) {
        if (!self) return;
        if (translation.empty()) return self->Mark(false);  // it can be asked for again
        self->ShowLine(line + "\n\n " + translation);
        if (shown) shown();
      },
      Define::TranslationType::GoogleAPIFree, Define::TranslationOrderType::Scenario);
}

// The list --------------------------------------------------------------------------------------------

void ScenarioScriptScrollView::AddSpeech(int nameId, int descId) {
  auto speech = New<ScenarioSpeechInfo>();
  speech->nameId = nameId;
  speech->descId = descId;
  auto first = [this](auto test) {
    auto found = std::ranges::find_if(scripts_, test);
    return found == scripts_.end() ? nullptr : found->get();
  };
  auto taken = [&](SpeechColorIndex color) { return first([=](auto& other) { return other->color == color; }); };
  using enum SpeechColorIndex;
  // A known speaker keeps the colour of its first entry, so names 10, 20, 10, 30 get Color1,
  // Color2, Color1, DefaultColor. The entry is added after the search, or a new speaker would find
  // itself and stay at None.
  if (auto* before = first([=](auto& other) { return other->nameId == nameId; })) speech->color = before->color;
  else speech->color = !taken(Color1) ? Color1 : !taken(Color2) ? Color2 : DefaultColor;
  scripts_.push_back(speech);
}
void ScenarioScriptScrollView::AddSubTitle(int textId) {
  auto subtitle = New<ScenarioSpeechInfo>();
  subtitle->descId = textId;
  scripts_.push_back(subtitle);
}

void ScenarioScriptScrollView::SetInitScrollView() {
  scriptLogObj->SetActive(true);
  ClearItem();
  SetItemList(scripts_);
  // The row heights have to be settled before scrolling, since the position depends on the height
  // of the whole content.
  Layout::Settle();
  View().SetVerticalPosition(0);
}

void ScenarioScriptScrollView::InitFirstItem(ScenarioScriptScrollViewItem& item) {
  item.translateBtn->clicked.SubscribeFirst(1, &item, [this, &item] {
    // Taken before the translation is appended, so a text 30 high moves the content by 30, however
    // long its translation is.
    float height = item.TextHeight();
    item.Translate([this, height] {        // so that the longer line stays in view
      auto& content = *View().content;
      content.SetAnchoredPosition(content.AnchoredPosition() + Vec2{0, height});
    });
  });
}

void ScenarioScriptScrollView::Start() {
  if (auto scene = CurrentScene<IGameData>()) scene->OnLoadingComplete.Subscribe(this, [this](bool) { InitTitle(); });
}
// The prologue title goes before the others, then the fixed title for modes without a chapter.
// Otherwise the heading names the next sub story, and is hidden if there is none or if the table
// has no stage up to the present one.
void ScenarioScriptScrollView::InitTitle() {
  constexpr int Prologue = 54059;
  auto& progress = *ZKUserInfo::my.gameProgressInfo;
  if (progress.completeStoryUID < DataManager::GetPrologueLastScenarioUID()) return chapterText->SetStringID(Prologue);
  if (!CurrentScene<IGameData>()->Mode().chapter) return chapterText->SetStringID(eventLogTitleString);
  auto next = DataManager::GetNextSubStoryEvent(progress.currentStoryUID);
  auto begun = Tables().Substoryinfo.Find([&](auto& stage) { return stage.subStoryUID <= progress.currentStoryUID; });
  chapterText->node().SetActive(begun && next);
  if (begun && next) chapterText->SetText(next->Chapter, next->Stage);
}

static const Registered<ScenarioScriptScrollViewItem> item("ScenarioScriptScrollViewItem");
static const Registered<ScenarioScriptScrollView> list("ScenarioScriptScrollView");
