// What a friend remembers: stories that are played, and lines that he says.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "screens/units/friendship_page.hpp"
#include "screens/units/friendship_voices.hpp"
#include "state/content_open.hpp"
#include "state/icons.hpp"
#include "state/server_events.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/partners.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/units/voices.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

namespace {

// Progress is kept as one number, the highest stage cleared: with 3, stages 1 to 3 count as
// cleared and stage 4 doesn't. A friend who isn't owned has cleared nothing.
bool IsCleared(const FriendShipStoryInfoScript& story) {
  auto unit = ZKUserInfo::GetUnitInfo(story.unitID);
  return unit && unit->friendShipStoryClear >= story.stage;
}
// Both must hold: the story's own condition, and that the account has this kind of content open at
// all.
bool IsOpen(const FriendShipStoryInfoScript& story) {
  return ZKUserInfo::CheckFriendShipSubStoryOpen(story) &&
         ZKUserInfo::CheckContentOpen(ContentsOpenType::FriendShipSubStory);
}

class FriendShipSubStoryScrollViewItem final : public BaseScrollViewItem<Ref<FriendShipStoryInfoScript>> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"},
      lockDescText{this, "lockDescText"};  // its number; the grade that opens it
  Link<Node> redDot{this, "redDot"}, lockObj{this, "lockObj"}, clearObj{this, "clearObj"}, selectObj{this, "selectObj"};
  Ref<FriendShipStoryInfoScript> Info;
  void Init(const Ref<FriendShipStoryInfoScript>& story, int index) override {
    // Kept so that the page can tell from a clicked item which story was meant.
    Info = story;
    bool open = IsOpen(*story), clear = IsCleared(*story);
    // The number is the place in the list, counted from 1, not the stage from the table.
    titleText->SetText(index + 1);
    lockDescText->node().SetActive(!open);
    lockDescText->SetText(story->openValue);
    lockObj->SetActive(!open);
    // The lock wins over the clear mark, so an item never shows both.
    clearObj->SetActive(open && clear);
    // A freshly filled item starts unmarked; the page sets the mark when a story is chosen.
    selectObj->SetActive(false);
    redDot->SetActive(open && !clear && ZKUserInfo::HasFriendshipStory(story->unitID));
  }
};
static const Registered<FriendShipSubStoryScrollViewItem> item("FriendShipSubStoryScrollViewItem");

class FriendShipSubStoryScrollView final
    : public BaseScrollView<FriendShipSubStoryScrollViewItem, Ref<FriendShipStoryInfoScript>> {
  // Passes a click on, together with the item it fell on. The story is read from the item at the
  // click, so an item that was refilled since then gives its new story.
  void InitFirstItem(FriendShipSubStoryScrollViewItem& item) override {
    item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
  }
};
static const Registered<FriendShipSubStoryScrollView> list("FriendShipSubStoryScrollView");

// Who remembers, and how good a friend he is.
class FriendHead final : public Component {
 public:
  Link<Image> profileImg{this, "profileImg"};
  Link<ZWTMPro> unitNameText{this, "unitNameText"}, friendShipGradeText{this, "friendShipGradeText"},
      friendShipLevelText{this, "friendShipLevelText"};
  Link<Node> gradeObj{this, "gradeObj"};
  // A friend who isn't owned is shown in grey with his name only. The grade and level are hidden
  // before the early return, so nothing of a friend drawn earlier remains.
  void Init(int unitID) {
    auto own = ZKUserInfo::GetUnitInfo(unitID);
    if (auto row = DataManager::GetUnitInfo(unitID)) unitNameText->SetStringID(row->nameID);
    profileImg->material = own ? nullptr : Material::Gray();
    Run(Icons::LoadUnitProfileIcon(profileImg, unitID, "3"));
    for (auto* part : {gradeObj.get(), &friendShipLevelText->node()}) part->SetActive(bool(own));
    if (!own) return;
    friendShipGradeText->SetText(own->friendshipGrade);
    friendShipLevelText->SetText(DataManager::GetFriendShipLevel(*own));
  }
};
static const Registered<FriendHead> head("FriendHead");

// Shows one of three views at a time: a chosen story, the voices or the celebration voices. Draw
// fills the lists and opens the voices, Choose opens a story, and Show does the switching. The
// chosen story lives in story_, which is null after a draw, is set by Choose and is read by
// ShowSkills and Enter.
class FriendShipSubStoryUI final : public FriendshipPage {
 public:
  Link<FriendHead> friendHead{this, "friendHead", Optional};
  Link<FriendShipSubStoryScrollView> scrollview{this, "scrollview"};
  Link<FriendShipVoiceUI> voiceUI{this, "voiceUI"};
  Link<FriendShipCelebrationVoiceUI> celebrationVoiceUI{this, "celebrationVoiceUI"};
  Link<Button> voiceBtn{this, "voiceBtn"}, celebrationVoiceBtn{this, "celebrationVoiceBtn"},
      enterBtn{this, "enterBtn"}, reEnterBtn{this, "reEnterBtn"};
  Link<Node> voiceSelectObj{this, "voiceSelectObj"},
      celebrationVoiceSelectObj{this, "celebrationVoiceSelectObj"};  // which of the two lists is open
  Link<Node> enterRedDot{this, "enterRedDot"};
  Link<Node> subStoryDescObj{this, "subStoryDescObj"};  // the chosen story:
  Link<ZWTMPro> storyTitleText{this, "storyTitleText"}, skillDesc{this, "skillDesc"},
      zubAcquisitionText{this, "zubAcquisitionText"};
  Link<Node> openTextObj{this, "openTextObj", Optional};  // nobody lacks for it

 private:
  enum View { Story, Voices, Celebrations };

  void Wire() override {
    scrollview->OnItemClick.Subscribe(this, [this](auto* item) { Choose(*item); });
    voiceBtn->clicked.SubscribeFirst(1, this, [this] { Show(Voices); });
    celebrationVoiceBtn->clicked.SubscribeFirst(1, this, [this] { Show(Celebrations); });
    // Both buttons lead to the same Enter; whether the story was cleared before only decides which
    // of them is seen.
    for (auto* button : {&enterBtn, &reEnterBtn}) (*button)->clicked.SubscribeFirst(1, this, [this] { Run(Enter()); });
  }
  bool Draw(int unitID) override {
    bool locked = ZKUserInfo::IsUnitFriendShipBuffLock(unitID);
    // Forgets the story of the friend drawn before, so that Enter finds nothing to start until one
    // is chosen again.
    story_ = nullptr;
    if (friendHead) friendHead->Init(unitID);
    // For a locked friend the list is emptied and both voice panels get 0 in place of his id, so
    // nothing of the last friend stays behind.
    if (locked) scrollview->SetItemList(nullptr);
    else scrollview->SetItemList(DataManager::GetFriendShipStoryInfoList(unitID));
    scrollview->node().SetActive(!scrollview->GetItem().empty());  // only some have stories
    voiceUI->Init(locked ? 0 : unitID);
    celebrationVoiceUI->Init(locked ? 0 : unitID);
    // The button for celebrations needs a friend who isn't locked, no lock event from the server
    // and at least one such voice.
    bool celebrates = !locked && ZKUserInfo::GetClientLockEvent(ServerEventType::CelebrationVoiceLock).empty() &&
                      !DataManager::GetUnitCelebrationVoiceListsByUnit(unitID).empty();
    celebrationVoiceBtn->node().SetActive(celebrates);
    // Each redraw ends on the voices, so a change of friend or tab also closes a story that was
    // open. It comes last because it clears the marks on the items that were just set.
    Show(Voices);
    return true;
  }
  void Show(View view) {
    subStoryDescObj->SetActive(view == Story);
    for (auto* part : {&voiceUI->node(), voiceSelectObj.get()}) part->SetActive(view == Voices);
    for (auto* part : {&celebrationVoiceUI->node(), celebrationVoiceSelectObj.get()})
      part->SetActive(view == Celebrations);
    // For a story the buttons and marks are left to Choose, which sets them right after. The other
    // two views have no story to enter, so both buttons and all marks go.
    if (view == Story) return;
    enterBtn->node().SetActive(false);
    reEnterBtn->node().SetActive(false);
    for (auto& item : scrollview->GetItem()) item->selectObj->SetActive(false);
    if (view == Voices) voiceUI->CheckGetNewVoice();
  }

  void Choose(FriendShipSubStoryScrollViewItem& chosen) {
    // Show comes before the rest, as it closes the voice lists; the details are then filled into a
    // panel that is already open.
    Show(Story);
    story_ = chosen.Info;
    // Compares addresses, so only the clicked item is marked and an earlier mark goes.
    for (auto& item : scrollview->GetItem()) item->selectObj->SetActive(item.get() == &chosen);
    bool clear = IsCleared(*story_), open = IsOpen(*story_), met = ZKUserInfo::IsFriendShipUnitOwnZub(story_->unitID);
    bool playing = Managers::Scene().CurrentSceneType() == Define::Scene::EventDungeon;
    // A cleared story can be entered again, and an open one that isn't cleared can be entered; the
    // two never show together. A closed one that isn't cleared has neither button, and inside the
    // EventDungeon scene both stay hidden.
    reEnterBtn->node().SetActive(clear && !playing);
    enterBtn->node().SetActive(!clear && open && !playing);
    // When the needed protagonist isn't owned, the button can be seen but not pressed, and
    // zubAcquisitionText explains why.
    enterBtn->interactable = met;
    enterRedDot->SetActive(met);
    if (openTextObj) openTextObj->SetActive(!clear && open && met);
    zubAcquisitionText->node().SetActive(!met);
    // With 0 nobody is missing and the text is left alone.
    if (int name = MissingZub(story_->unitID)) zubAcquisitionText->SetText(Managers::String().GetString(name));
    storyTitleText->SetStringID(story_->storyTitleStr);
    ShowSkills(clear);
  }
  // Tries zubID and then zubID2, and returns the name of the first who isn't owned; ids of 0 or
  // less are passed over. The friend must have at least one story, as the first is read without a
  // check. Choose meets this, since its story comes from such a list.
  static int MissingZub(int friendUnitID) {  // its name; the first story tells whom all of them need
    auto first = DataManager::GetFriendShipStoryInfoList(friendUnitID)[0];
    for (int zub : {first->zubID, first->zubID2})
      if (auto row = zub > 0 && !ZKUserInfo::CheckOwnUnit(zub) ? DataManager::GetUnitInfo(zub) : nullptr)
        return row->nameID;
    return 0;
  }
  void ShowSkills(bool clear) {
    std::string text;
    // For each of the two kinds only the first matching skill of the friend is written, and None
    // is skipped. Each entry ends with a line break and a later one begins with another, which
    // leaves an empty line between them.
    for (auto kind : {story_->skillType1, story_->skillType2}) {
      if (kind == SkillType::None) continue;
      for (auto& skill : DataManager::GetSkillList(story_->unitID)) {
        if (skill->skillType != kind) continue;
        text += fmt::format("{}<#f0c568>{}\n</color>{}\n", text.empty() ? "" : "\n",
                            Managers::String().GetString(skill->nameID),
                            GameTexts::GetSkillValueString(story_->unitID, *skill));
        break;
      }
    }
    skillDesc->SetPlain(text);
    // The skills are bright once the story is cleared and dull before.
    skillDesc->SetColor(clear ? Color(243 / 255.f, 234 / 255.f, 214 / 255.f, 1)
                              : Color(147 / 255.f, 158 / 255.f, 139 / 255.f, 1));
  }

  Task<> Enter() {
    constexpr int Question = 50121;
    // A copy is held because story_ may change while the question is open: Draw sets it to null
    // and Choose to another story. The request then still names the story that was asked about.
    auto story = story_;
    auto row = story ? DataManager::GetUnitInfo(story->unitID) : nullptr;
    // Stops when nothing is chosen, or when the story belongs to a friend other than the selected
    // one. This is tested before the question is asked.
    if (!row || story->unitID != screen_->unit) co_return;
    auto question = New<PBYesNo>();
    question->strDesc =
        Format(Managers::String().GetString(Question), Managers::String().GetString(row->nameID), story->stage);
    if (co_await Ask(question) == Answer::Yes) asked_.Send(StoryFriendShipStartReq(story->unitID, story->storyID));
  }

  Ref<FriendShipStoryInfoScript> story_;
  // One guard covers both buttons, since they send the same request.
  RequestGuard asked_{enterBtn, reEnterBtn};
};
static const Registered<FriendShipSubStoryUI> stories("FriendShipSubStoryUI");

}  // namespace
