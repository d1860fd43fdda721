// A help panel of pages that are swiped, on the tutorial canvas. Who reads it for the first time can close it
// from the last page on; that saves it as read.
#include "engine/ui/input.hpp"
#include "engine/ui/scroll.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/story/tutorials.hpp"

class PopupTutorialContents final : public Component, public TutorialContentsPart {
 public:
  Link<PageSnapper> snap{this, "snap"};
  Link<Button> prevButton{this, "prevButton"}, nextButton{this, "nextButton"}, closeButton{this, "closeButton"};
  Link<Node> iconParentTrans{this, "iconParentTrans"};                // holds a dot for each page,
  Link<Image> iconNormalObj{this, "iconNormalObj"}, iconSelectObj{this, "iconSelectObj"};  // which look like these
  Setting<int> tutorialID{this, "tutorialID", -1};
  Setting<bool> saveTutorialServer{this, "saveTutorialServer", true};

 private:
  void Start() override;
  void MakeDots(int count);
  void SwipeChanged(int index);
  void PopupClose();
  static void Paint(Image& dot, const Image& like) { dot.sprite = like.sprite, dot.color = like.color.value; }

  // One dot per page, in page order. SwipeChanged indexes it with at(), so MakeDots must have run
  // before the first page change.
  std::vector<Handle<Image>> iconDisplay;
  // The page whose dot looks selected; 0 fits MakeDots, which copies the selected look for the
  // first dot.
  int prevIndex = 0;
  bool clearedTutorial = false;
};

void PopupTutorialContents::Start() {
  clearedTutorial = ZKUserInfo::CheckTutorialClearList(tutorialID);
  closeButton->node().SetActive(clearedTutorial);
  closeButton->clicked.Subscribe(this, [this] { PopupClose(); });
  prevButton->clicked.Subscribe(this, [this] { snap->PrevItem(); });
  nextButton->clicked.Subscribe(this, [this] { snap->NextItem(); });
  // The key closes the panel only while the close button shows, so a first reading can't be cut
  // short by it.
  BackKey::Subscribe(this, [this] {
    if (closeButton->node().Active()) PopupClose();
    return true;
  }, 1);
  snap->pageCount.Watch(this, [this](int count) { if (count) MakeDots(count); });  // known after the first layout
  snap->currentPage.Changed().Subscribe(this, [this](int page) { SwipeChanged(page); });
}

void PopupTutorialContents::MakeDots(int count) {
  for (int i = 0; i < count; ++i) {
    auto& like = i ? *iconNormalObj : *iconSelectObj;
    iconDisplay.push_back(like.node().Copy(iconParentTrans.get()).Get<Image>());
  }
  iconNormalObj->node().SetActive(false);
  iconSelectObj->node().SetActive(false);
  prevButton->node().SetActive(false);
  nextButton->node().SetActive(count > 1);
  // A single page has nothing to swipe to, so the close button is offered here instead of in
  // SwipeChanged.
  if (count == 1) closeButton->node().SetActive(true);
}

// Repaints the old dot before the new one, so a dot that is both ends up selected. With three
// dots, index 2 gives 2 + 1 == 3: next is hidden, while previous and close are shown.
void PopupTutorialContents::SwipeChanged(int index) {
  Paint(*iconDisplay.at(std::size_t(prevIndex)), *iconNormalObj);
  prevIndex = index;
  Paint(*iconDisplay.at(std::size_t(index)), *iconSelectObj);
  bool last = index + 1 == int(iconDisplay.size());
  prevButton->node().SetActive(index > 0);
  nextButton->node().SetActive(!last);
  // Not hidden again when the reader swipes back.
  if (last) closeButton->node().SetActive(true);
}

void PopupTutorialContents::PopupClose() {
  // An id of -1 must stop here, because SaveTutorialServer would take it for the tutorial that is
  // playing and end that one.
  if (saveTutorialServer && tutorialID != -1 && !clearedTutorial) Managers::Tutorial().SaveTutorialServer(tutorialID);
  node().Destroy();
}

static const Registered<PopupTutorialContents> registered("PopupTutorialContents");
