// The book of the story's movies: by season and chapter, each to be seen again once its story is told. Those that the
// player has not watched yet have a red dot, and so has every way that leads to them.
#include "core/missions.hpp"
#include "core/notices.hpp"
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"

using Define::EPICTURE_BOOK_TAB, Define::EPOPUP_TYPE;
using Movie = Ref<StoryVideoInfoScript>;

namespace {

// Passed to the lookups below where season, chapter or movie is not to narrow the result.
constexpr int Any = -1;
constexpr double PressPause = 0.5;

// The lock on an item, the right to play a movie and the marking in Turn all rest on this one
// test.
bool IsTold(const StoryVideoInfoScript& movie) { return ZKUserInfo::IsClearDungeon(movie.subStoryUID); }
bool SeasonWaits(int season) { return ZKUserInfo::CheckPictureBookRedDot(season, Any, Any); }
bool BookWaits() {
  // The seasons are taken from the movies themselves, so a season without movies is not asked
  // about, and an empty list gives false.
  return std::ranges::any_of(DataManager::GetStoryVideoInfoList(),
                             [](auto& movie) { return SeasonWaits(movie->season); });
}

// Its parts ---------------------------------------------------------------------------------------

class PictureToggleUI final : public Component, public HasCompanions {
 public:
  // Its number is also the season that the lookups are given.
  Setting<EPICTURE_BOOK_TAB> currentTab{this, "currentTab"};
  Link<Node> redDot{this, "redDot"};

  Toggle& toggle() const { return *node().Get<Toggle>(); }
  // Tabs that Awake has hidden are left out.
  void UpdateRedDot() { if (node().Active()) redDot->SetActive(SeasonWaits(int(currentTab.value))); }

 private:
  void AddCompanions() override { node().GetOrAdd<Toggle>(); }
  void Awake() override {                                    // seasons to come aren't there
    // Despite its name, told only says that the season has movies, not that the player has cleared
    // their stories.
    bool told = !DataManager::GetStoryVideoInfoList(int(currentTab.value), Any).empty();
    // The prologue's tab stays even if its list is empty.
    if (currentTab != EPICTURE_BOOK_TAB::PROLOGUE && !told) node().SetActive(false);
  }
};
const Registered<PictureToggleUI> season("PictureToggleUI");

class PictureBookChapterScrollViewItem final : public BaseScrollViewItem<int>, public HasCompanions {
 public:
  Link<ZWTMPro> chapterText{this, "chapterText"};
  Link<Node> redDot{this, "redDot"};
  int chapterID = 0;

  void Init(const int& chapter, int) override {
    chapterID = chapter;
    chapterText->SetText(chapter);
    // Needs chapterID, so it comes after the assignment.
    UpdateRedDot();
  }
  void UpdateRedDot() { redDot->SetActive(ZKUserInfo::CheckPictureBookRedDot(Any, chapterID, Any)); }

 private:
  void AddCompanions() override { node().GetOrAdd<Toggle>(); }
};
const Registered<PictureBookChapterScrollViewItem> chapter("PictureBookChapterScrollViewItem");

class PictureBookChapterScrollView final : public BaseScrollView<PictureBookChapterScrollViewItem, int> {
 public:
  // Set by PopupPictureBook::Start. It must be there before the first item is made, since
  // InitFirstItem puts the item's toggle into it.
  Handle<ToggleGroup> group;                                 // one chapter, or all

 private:
  void InitFirstItem(PictureBookChapterScrollViewItem& item) override {
    item.node().Get<Toggle>()->SetGroup(group.get());
    item.node().Get<Toggle>()->isOn.Changed().Subscribe(this, [this, &item](bool on) {
      // Choosing one toggle of a group turns the former one off, which is reported here too with
      // false. Only the one that went on may fire.
      if (on) OnItemClick.Fire(&item);
    });
  }
};
const Registered<PictureBookChapterScrollView> chapters("PictureBookChapterScrollView");

class PictureBookScrollViewItem final : public BaseScrollViewItem<Movie> {
 public:
  Link<ZWTMPro> nameText{this, "nameText"}, chapterText{this, "chapterText"}, NotOpenText{this, "NotOpenText"};
  Link<Image> image{this, "image"};
  Link<Node> LockObj{this, "LockObj"}, redDot{this, "redDot"};
  Link<Button> shortcutBtn{this, "shortcutBtn"};             // to where the story goes on
  Movie videoInfo;

  void Init(const Movie& movie, int) override {
    videoInfo = movie;
    nameText->SetStringID(movie->title);
    chapterText->SetText(movie->chapter, movie->stage);
    NotOpenText->SetText(movie->chapter, movie->stage);
    LockObj->SetActive(!IsTold(*movie));
    // The picture arrives later; the texts, the lock and the dot don't wait for it.
    Run(ShowPicture(movie));
    UpdateRedDot();
  }
  void UpdateRedDot() { redDot->SetActive(ZKUserInfo::CheckPictureBookRedDot(Any, Any, videoInfo->videoIndex)); }

 private:
  void Start() override {
    shortcutBtn->clicked.SubscribeFirst(PressPause, this, [] {
      // Presses are ignored while a PopupYesNo is open.
      if (Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNo)) return;
      // Null when no event follows the player's progress, and then the press does nothing.
      // Otherwise the shortcut gets the uid of the event, which is the stage's uid plus EventID.
      auto next = DataManager::GetNextSubStoryEvent(ZKUserInfo::my.gameProgressInfo->completeStoryUID);
      if (next)
        Managers::Mission().MissionShortcut(
            Defines::ShortCut::Story,
            DataManagerExtension::ConvertStoryUid(1, 1, next->Chapter, next->Stage) + next->EventID);
    });
  }
  // The movie is taken by value, so that it stays valid while the coroutine waits for its picture.
  Task<> ShowPicture(Movie movie) {
    constexpr auto Bundle = "ui/scene/picturebook";
    auto& resources = Managers::Resource();
    // Season 2 with chapterIndex 7 asks for picturebook_maincut_2-7; if there is no such sprite,
    // picturebook_maincut_0 takes its place.
    auto picture = co_await resources.LoadSpriteAsync(
        Bundle, fmt::format("picturebook_maincut_{}-{}", movie->season, movie->chapterIndex));
    if (!picture) picture = co_await resources.LoadSpriteAsync(Bundle, "picturebook_maincut_0");
    // The item may have been given another movie during the loading. A late picture is then
    // dropped, so it can't replace that of the newer movie.
    if (videoInfo == movie) image->sprite = picture;
  }
};
const Registered<PictureBookScrollViewItem> movieItem("PictureBookScrollViewItem");

class PictureBookScrollView final : public BaseScrollView<PictureBookScrollViewItem, Movie> {
  void InitFirstItem(PictureBookScrollViewItem& item) override {
    item.node().GetOrAdd<Button>().clicked.SubscribeFirst(PressPause, this, [this, &item] { OnItemClick.Fire(&item); });
  }
};
const Registered<PictureBookScrollView> movies("PictureBookScrollView");

// The book ----------------------------------------------------------------------------------------

class PopupPictureBook final : public PopupOf<PBAction> {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Links<PictureToggleUI> seasonToggleList{this, "seasonToggleList"};
  Link<Toggle> allChapterBtn{this, "allChapterBtn"};
  Link<Node> allBtnRedDot{this, "allBtnRedDot"};
  Link<PictureBookChapterScrollView> chapterScrollView{this, "chapterScrollView"};
  Link<PictureBookScrollView> scrollView{this, "scrollView"};

  void PressBackButton() override {
    // backBtn comes through here as well, so both ways of leaving run the action that OpenBook
    // passed in, which refreshes the menu button.
    if (arg->action) arg->action();
    Close();
  }

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // The toggle also changes to off, when a chapter is chosen. The chapter's own click fills the
    // list then.
    allChapterBtn->isOn.Changed().Subscribe(this, [this](bool on) { if (on) ShowMovies(Any); });
    // With the chapters in the same group as this toggle, choosing one of them turns "all" off and
    // the other way round. It is set before the tabs are watched, because Turn creates chapter
    // items.
    chapterScrollView->group = allChapterBtn->group;
    chapterScrollView->OnItemClick.Subscribe(this, [this](auto* chapter) { ShowMovies(chapter->chapterID); });
    scrollView->OnItemClick.Subscribe(this, [this](auto* movie) { Play(*movie->videoInfo); });
    for (auto& tab : seasonToggleList)
      tab->toggle().isOn.Watch(this, [this, tab](bool on) { if (on) Turn(tab->currentTab); });
  }

  // What the player leaves behind counts as seen.
  void Turn(EPICTURE_BOOK_TAB to) {
    // tab_ still names the season that is being left, so this loop must run before the assignment
    // below. Movies whose story isn't told yet are passed over and don't count as seen too early.
    for (auto& movie : DataManager::GetStoryVideoInfoList(int(tab_), Any))
      if (IsTold(*movie)) ZKUserInfo::SetPictureBookRedDot(movie->videoIndex);
    tab_ = to;
    // Setting a toggle that is already on brings no change, so the list is filled directly in that
    // case. Otherwise the change itself calls ShowMovies through the handler in Start.
    if (allChapterBtn->isOn) ShowMovies(Any);
    else allChapterBtn->isOn = true;
    std::vector<int> chapters;
    // Keeps each chapter once, in the order in which it first appears: 3, 3, 4, 3 becomes 3, 4.
    for (auto& movie : DataManager::GetStoryVideoInfoList(int(tab_), Any))
      if (std::ranges::find(chapters, movie->chapter) == chapters.end()) chapters.push_back(movie->chapter);
    chapterScrollView->SetItemList(chapters);
    UpdateRedDots();
  }
  void ShowMovies(int chapter) { scrollView->SetItemList(DataManager::GetStoryVideoInfoList(int(tab_), chapter)); }

  void Play(const StoryVideoInfoScript& movie) {
    constexpr int NotYetTold = 64737;
    // A locked movie gives a message; it is neither played nor marked as seen.
    if (!IsTold(movie)) return ShowPush(NotYetTold);
    auto video = New<PBVideo>();
    // Chapter 3, stage 12 gives the path "3-12".
    video->path = fmt::format("{}-{}", movie.chapter, movie.stage);
    video->videoName = movie.videoName;
    video->titleString = movie.title;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPlayVideo, video);
    // The movie counts as seen once its popup was asked for, not when it ends. Its tab, its
    // chapter and the "all" button may lose their dots with it, so all of them are updated.
    ZKUserInfo::SetPictureBookRedDot(movie.videoIndex);
    UpdateRedDots();
  }
  void UpdateRedDots() {
    for (auto& tab : seasonToggleList) tab->UpdateRedDot();
    for (auto& chapter : chapterScrollView->GetItem()) chapter->UpdateRedDot();
    for (auto& movie : scrollView->GetItem()) movie->UpdateRedDot();
    // Covers the whole season on show, whichever chapter is chosen.
    allBtnRedDot->SetActive(SeasonWaits(int(tab_)));
  }

  // The season on show. Turn reads it as the old season first and then replaces it.
  EPICTURE_BOOK_TAB tab_ = EPICTURE_BOOK_TAB::PROLOGUE;
};
const RegisteredPopup<PopupPictureBook> book("PopupPictureBook");

// The ways to it ----------------------------------------------------------------------------------

Task<> OpenBook(MenuButton& button) {
  auto leaving = New<PBAction>();
  // The menu button may be gone by the time the book closes, so it is held by a Handle and tested
  // before use.
  leaving->action = [button = Handle(&button)] { if (button) button->UpdateUI(); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPictureBook, leaving);
  co_return;
}
const MenuRow button("PictureBookBtn", {.menu = Menu::Story,
                                        .place = 30,
                                        .text = 901141,
                                        .icon = "☙",
                                        .press = OpenBook,
                                        .marked = BookWaits});

class PictureBookMenuRedDot final : public Component {
 public:
  Link<Node> redDot{this, "redDot"};

 private:
  void Start() override {
    // A local of Start, so both subscriptions below get a copy of it.
    auto update = [this] { redDot->SetActive(BookWaits()); };
    update();
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, update);
    Managers::Get<PopupStack>().OnClosePopupSubject.Subscribe(this, [=](bool) {
      // Other popups close too; the dot is worked out again only while the book is active, since
      // Turn and Play are where movies become seen.
      if (Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupPictureBook)) update();
    });
  }
};
const Registered<PictureBookMenuRedDot> menuDot("PictureBookMenuRedDot");

}  // namespace
