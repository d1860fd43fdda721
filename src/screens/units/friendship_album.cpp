// The picture book of a friend. Its pages open with the grade of the friendship, and turn like paper.
#include "core/sound_manager.hpp"
#include "engine/tween.hpp"
#include "screens/units/friendship_page.hpp"
#include "state/icons.hpp"
#include "state/units/partners.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "ui/lists/copies.hpp"

namespace {

// One page of the book, which keeps its row and whether it is open, so that the album can read
// both back when it comes to the front.
class FriendShipAlbumItem final : public Component {
 public:
  Link<Image> albumImage{this, "albumImage"};
  Link<Node> lockObj{this, "lockObj"};
  Link<ZWTMPro> remoteText{this, "remoteText"};  // what is written on the picture
  Ref<FriendshipAlbumScript> Info;
  bool isOpen = false;

  void Init(const Ref<FriendshipAlbumScript>& page, bool open) {
    Info = page;
    isOpen = open;
    lockObj->SetActive(!open);
    remoteText->node().SetActive(open);
    // A closed page stops here, before the row is read. The album relies on this when it adds a
    // closed page whose row may be null.
    if (!open) return;
    remoteText->SetStringID(page->albumComment);
    Run(Icons::LoadFriendshipAlbumImage(albumImage, page->friendshipUnitPrefabName, page->imgName));
  }
};
static const Registered<FriendShipAlbumItem> item("FriendShipAlbumItem");

class PageIconItem final : public Component {
 public:
  Link<Node> selectImage{this, "selectImage"}, lockImage{this, "lockImage"};
};
static const Registered<PageIconItem> icon("PageIconItem");

// Tells that a finger has moved far enough to turn a page: 1 forward, -1 back.
class FriendShipAlbumDrag final : public Component, public DragHandler {
 public:
  Setting<float> nextPageDistance{this, "nextPageDistance", 100};
  Event<int> OnChangePage;
  void OnBeginDrag(PointerEvent& event) override { from_ = event.position; }
  void OnEndDrag(PointerEvent& event) override {
    // Start minus end, so a finger that moves left gives a positive x: from 400 to 250 at the same
    // height is 150, past the default 100, and turns forward.
    auto way = from_ - event.position;
    if (way.Length() >= nextPageDistance) OnChangePage.Fire(way.x > 0 ? 1 : -1);
  }

 private:
  Vec2 from_;
};
static const Registered<FriendShipAlbumDrag> drag("FriendShipAlbumDrag");

// Draw builds a page and a dot for each picture, and ShowPage sets the texts and buttons for the
// current one. Buttons and drags both go through Turn, which refuses a step outside the book or
// during another turn, and TurnTo moves the paper and then calls ShowPage again.
class FriendShipAlbum final : public FriendshipPage {
 public:
  Link<Button> prePageBtn{this, "prePageBtn"}, nextPageBtn{this, "nextPageBtn"},
      miniAlbumBtn{this, "miniAlbumBtn"}, miniTorvPaperBtn{this, "miniTorvPaperBtn"};
  Link<Node> paperObj{this, "paperObj"};  // swings in the draught of a page
  Link<FriendShipAlbumDrag> albumDrag{this, "albumDrag"};
  Link<FriendShipAlbumItem> albumOrigin{this, "albumOrigin"};  // copied for each page
  Link<PageIconItem> pageIconItemOrigin{this, "pageIconItemOrigin"};
  Link<Image> unitBackGroundImage{this, "unitBackGroundImage"}, cardProfileImage{this, "cardProfileImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, openLevelText{this, "openLevelText"}, descText{this, "descText"};
  Setting<Ref<AudioClip>> pageSound{this, "pageSound"};
  Setting<float> pageSpeed{this, "pageSpeed", 0.5f}, textDuration{this, "textDuration", 0.3f},
      punchTime{this, "punchTime", 0.5f}, paperSpeed{this, "paperSpeed", 0.8f};

 private:
  void Wire() override {
    prePageBtn->clicked.SubscribeFirst(1, this, [this] { Turn(-1); });
    nextPageBtn->clicked.SubscribeFirst(1, this, [this] { Turn(1); });
    albumDrag->OnChangePage.SubscribeFirst(pageSpeed, this, [this](int way) { Turn(way); });
    miniAlbumBtn->clicked.SubscribeFirst(punchTime, this, [this] {
      Tween::PunchScale(miniAlbumBtn->node(), {0.1f, 0.1f, 0.1f}, punchTime, 2, 0.5f);
    });
    miniTorvPaperBtn->clicked.SubscribeFirst(0.5, this, [this] { SwingPaper(); });
  }

  bool Draw(int unitID) override {  // whatever turned has stopped
    // TurnTo looks at its token when it resumes, so a turn from the previous book ends there
    // instead of writing its page number into the new one. It then leaves turning_ set, which is
    // why the flag is cleared by hand below.
    turn_.Cancel();
    turning_ = false;
    current_ = 0;
    pages_.Clear();
    icons_.Clear();
    // The handles in shown_ and dots_ point at the copies just cleared, so they have to go with
    // them.
    shown_.clear();
    dots_.clear();
    auto row = DataManager::GetUnitInfo(unitID);
    // The book is already empty at this point, so an unknown unit leaves no pages of the previous
    // one behind.
    if (!row) return false;
    Run(Icons::LoadRegionBackGroundAImage(unitBackGroundImage, int(DataManagerExtension::GetUnitRegion(*row))));
    Run(Icons::LoadUnitProfileIcon(cardProfileImage, unitID, "2"));
    auto unit = ZKUserInfo::GetUnitInfo(unitID);
    // Rows without a picture name get no page. The others open from the required grade on: at
    // grade 3, a page that requires 3 is open and one that requires 4 is closed. Without the unit
    // they are all closed.
    for (auto& page : DataManager::GetFriendShipAlbumInfoByUnitID(unitID))
      if (!page->imgName.str().empty()) AddPage(page, unit && unit->friendshipGrade >= page->requireFriendshipGrade);
    empty_ = shown_.empty();
    // ShowPage indexes shown_ without a check, so a book with no pictures still gets one closed
    // page. Its row may be missing, which Init and ShowPage both allow for.
    if (empty_) AddPage(Tables().FriendshipAlbum.Find(&FriendshipAlbumScript::friendshipUnit, unitID), false);
    ShowPage();
    return true;
  }
  void AddPage(const Ref<FriendshipAlbumScript>& info, bool open) {
    auto& page = pages_.Add();
    page.Init(info, open);
    // True for the first page alone, because shown_ is still empty then; the test has to come
    // before the push_back.
    page.node().SetActive(shown_.empty());
    shown_.push_back(&page);
    auto& dot = icons_.Add();
    dot.lockImage->SetActive(!open);
    dots_.push_back(&dot);
  }
  // Brings everything around the page into line with current_, and so must run after that has
  // changed.
  void ShowPage() {
    constexpr int NoPictures = 72000, OpensWith = 26528;
    auto& page = *shown_[current_];
    prePageBtn->node().SetActive(current_ > 0);
    // One is added on the left rather than taken from the unsigned size, which would wrap if it
    // were zero.
    nextPageBtn->node().SetActive(current_ + 1 < shown_.size());
    for (std::size_t i = 0; i < dots_.size(); ++i) dots_[i]->selectImage->SetActive(i == current_);
    openLevelText->node().SetActive(!page.isOpen);
    openLevelText->SetStringID(empty_ ? NoPictures : OpensWith);
    titleText->node().SetActive(bool(page.Info));
    descText->node().SetActive(page.isOpen);
    // The texts below read the row, which the single page of an empty book may lack.
    if (!page.Info) return;
    openLevelText->SetText(page.Info->requireFriendshipGrade);
    titleText->SetStringID(page.Info->albumTitle);
    if (page.isOpen) descText->SetTextTyping(page.Info->albumDesc, textDuration);
  }

  void Turn(int way) {
    // Counted as a signed number, so a step back from page 0 gives -1 and is refused instead of
    // wrapping to a huge index.
    auto next = int(current_) + way;
    if (turning_ || next < 0 || next >= int(shown_.size())) return;
    // Stays set until TurnTo has finished or Draw has reset it, so taps in the meantime do not
    // start a second turn.
    turning_ = true;
    PlayPageSound();
    SwingPaper();
    Run(TurnTo(std::size_t(next), turn_.Renew()));
  }
  // The earlier of the two lies on top: forward it turns away, back it turns over the other one.
  Task<> TurnTo(std::size_t next, CancelToken cancel) {
    auto old = shown_[current_], page = shown_[next];
    bool forward = next > current_;
    // Just this one page rotates. Forward, the old page goes from 0 to 90 degrees and bares the
    // next; back, the earlier page comes from 90 to 0 and covers the old.
    auto& leaf = (forward ? old : page)->node();
    leaf.SetAsLastSibling();
    // The starting angle is set before the page is activated, or a page that turns back would
    // first appear flat.
    leaf.rotation = Quat::Euler({0, forward ? 0.f : 90.f, 0});
    page->node().SetActive(true);
    co_await Tween::Rotate(leaf, {0, forward ? 90.f : 0, 0}, pageSpeed).SetEase(Ease::InQuint).Ended();
    // After a cancel the pages may belong to another book, so nothing below may run.
    if (cancel.Cancelled()) co_return;
    old->node().SetActive(false);
    // A hidden page is left flat, because a forward turn shows the next page without setting its
    // rotation.
    old->node().rotation = {};
    current_ = next;
    turning_ = false;
    ShowPage();
  }
  void SwingPaper() {
    // A swing that is under way is left to finish, so quick page turns do not jerk the paper back
    // to its start.
    if (swinging_.Active()) return;
    PlayPageSound();
    Sequence swing(*paperObj);
    // Ends at angle 0, so the next swing starts from rest.
    for (float angle : {30.f, -30.f, 0.f}) swing.Append(Tween::Rotate(*paperObj, {0, 0, angle}, paperSpeed));
    swinging_ = swing.Play();
  }
  void PlayPageSound() {
    if (pageSound.value) Managers::Sound().PlayAudioClipEffectSound(pageSound);
  }

  Copies<FriendShipAlbumItem> pages_{albumOrigin};
  Copies<PageIconItem> icons_{pageIconItemOrigin};
  // Runs parallel to dots_: the same index means the same page in both, and current_ is an index
  // into them.
  std::vector<Handle<FriendShipAlbumItem>> shown_;
  std::vector<Handle<PageIconItem>> dots_;
  std::size_t current_ = 0;
  bool empty_ = false, turning_ = false;
  CancelSource turn_;
  Tween swinging_;
};
static const Registered<FriendShipAlbum> album("FriendShipAlbum");

}  // namespace
